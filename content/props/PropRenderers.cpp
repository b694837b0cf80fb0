/*
 * Sets up one renderer for each kind of prop and hands it to the city. For every kind
 * `AddPropRenderers` reads the design, fills in mesh, material and distance of each form, lets
 * rubble and billboards change what they need, and then attaches a collider template. Renderers
 * are made anew on each call, while the templates stay in a static table and serve later calls
 * too.
 */
#include "content/props/PropRenderers.h"

#include "content/city/BuildingForms.h"
#include "content/destruction/BrokenProps.h"
#include "content/destruction/Rubble.h"
#include "content/props/LampFlare.h"
#include "content/props/RunningPictures.h"
#include "engine/core/Enum.h"
#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"
#include "game/destruction/BillboardDestruction.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/props/AnimatedBillboard.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/session/PhysicsTriggerEvent.h"

namespace content {

namespace {

using enum StaticRendererType;
using game::NearestScoreMode, game::StaticGenericRenderer, game::StaticLODType;

/// What somebody runs into.
struct Solidity {
    NearestScoreMode Nearest = NearestScoreMode::Top3;
    float Width = 1;  ///< Share of what one sees: a tree is as thin as its trunk.
};
// `Nearest` is applied on every call, `Width` only when a kind's template is made.
Solidity SolidityOf(StaticRendererType kind) {
    switch (kind) {
        case Tree:
        case PalmTree: return {NearestScoreMode::Top5, 0.16f};
        case Pole: return {NearestScoreMode::Top5, 0.15f};
        case Bush:
        case GarbageBag: return {NearestScoreMode::Top3, 0.8f};
        case Umbrella: return {NearestScoreMode::Top3, 0.1f};
        case Fence:
        case Hedge:
        case Container:
        case TrainTrack:
        case Debrie: return {NearestScoreMode::Top5};
        default: return {};
    }
}

/// Where there are many of a kind, more detail shows them only a little farther away: a batch takes no more.
float CalmOf(StaticRendererType kind) { return kind == Tree ? 3.f : kind == Container ? 1.f : 0.f; }

/// A crown stops nobody, but leaves whirl up when he flies through it.
void AddLeaves(const engine::Ref<engine::SceneObject>& tree) {
    // A child of its own, since the tree's box stays solid on the prop layer while this sphere is
    // a trigger. It reaches from 2.7 to 6.5 m above the foot.
    const auto crown = engine::NewObject("crown", tree);
    crown->SetLayer(game::Layers::Unasked);
    const auto leaves = crown->Add<engine::SphereCollider>();
    leaves->SetTrigger(true);
    leaves->SetCenter({0, 4.6f, 0});
    leaves->SetRadius(1.9f);
    const auto rustle = crown->Add<game::PhysicsTriggerEvent>();
    rustle->OnlyPlayer = true;
    rustle->EnterEvent.Wire(rustle, &game::PhysicsTriggerEvent::LeavesOnPlayer);
}

engine::Ref<engine::SceneObject> ColliderOf(const PropDesign& design, float width) {
    const auto collider = engine::NewTemplate(design.Name);
    collider->SetTag(game::GameConstants::PROPCOLLIDER_TAG);
    collider->SetLayer(game::Layers::Prop);
    // Returns early: rubble gets a mesh as its ground, and neither a box nor `MakeBreakable`.
    if (design.Kind == Debrie) {  // one climbs about on it
        collider->SetTag(game::GameConstants::GROUND_TAG);
        collider->SetLayer(game::Layers::Ground);
        collider->Add<engine::MeshCollider>()->SetMesh(RubbleGround());
        return collider;
    }
    const engine::Bounds box = design.Mesh(DetailLevel::Near)->Bounds();
    const auto shape = collider->Add<engine::BoxCollider>();
    // Centre and size shrink alike, which pulls each side towards the axis at x = z = 0. With
    // 0.15, a box from -0.4 to 2 in x becomes one from -0.06 to 0.3; the height stays whole.
    shape->SetCenter(box.Center * Vec3(width, 1, width));
    shape->SetSize(box.Size() * Vec3(width, 1, width));
    BrokenProp::MakeBreakable(*collider, design.Kind);
    if (design.Kind == Tree) AddLeaves(collider);
    return collider;
}

/// What collapsed buildings leave is made of their walls.
void ShowRubble(StaticGenericRenderer& renderer) {
    // Has to come after the loop over the forms, because it replaces the level type and the first
    // two forms that the loop wrote.
    renderer.lODType = StaticLODType::HighMedium;
    renderer.Forms[0] = {.mesh = RubbleMesh(), .material = NearWalls(), .Distance = 35};
    renderer.Forms[1] = {.mesh = FarRubbleMesh(), .material = NearWalls(), .Distance = 150};
}

/// Pictures run on some of them, and holes are seen on all.
void RunPictures(const engine::Ref<StaticGenericRenderer>& boards, StaticRendererType kind) {
    const auto billboards = boards->Object()->Add<game::AnimatedBillboard>();
    billboards->StaticRenderer = boards;
    boards->useColliderLODFallback = true;  // they are large and few: his beam also finds those farther away
    for (const StaticRendererType each : {Billboard, AnimatedBillboard, CornerAnimatedBillboard})
        billboards->CrackMaterials.push_back(PropMaterial(each));
    if (kind == Billboard) return;
    billboards->textures = RunningPictures();
    billboards->framesPerSecond = 5;
    billboards->startFrameDelay = billboards->endFrameDelay = 1.5f;
}

}  // namespace

// 60 m give 6.67, and 900 m give 100.
float ShareOfDistance(float metres) {
    constexpr float CityEnds = 900;
    return metres / CityEnds * 100;
}

void AddPropRenderers(game::CityRenderers& city, engine::SceneObject& parent) {
    // What these two keep is static and would outlast the city it belongs to, so it goes before
    // new renderers come.
    game::BillboardDestruction::ResetStaticState();
    game::PropDestruction::ClearStaticHealth();
    for (const StaticRendererType kind : engine::EnumValues<StaticRendererType>()) {
        // `Count` has no row in the design table, and `DesignOf` would read past its end.
        if (kind == Count) continue;
        const PropDesign& design = DesignOf(kind);
        const auto renderer = engine::NewObject(design.Name, &parent)->Add<StaticGenericRenderer>();
        renderer->lODType = StaticLODType(design.Levels - 1);
        renderer->ditherFade = true;
        renderer->biasOffset = CalmOf(kind);
        const float ends[] = {design.Middle, design.Far, design.End};
        for (int level = 0; level < design.Levels; ++level) {
            StaticGenericRenderer::Form& form = renderer->Forms[size_t(level)];
            form.mesh = design.Mesh(DetailLevel(level));
            form.material = PropMaterial(kind);
            form.shadowCasting = design.CastsShadows ? engine::Shadows::On : engine::Shadows::Off;
            // The last form lasts until `End`. A mailbox has two, which end at 40 and 160 m, and
            // its `Far` of 120 goes unread.
            const float end = level == design.Levels - 1 ? design.End : ends[level];
            // A tree's first form ends at 60 m: 6.67 as a share, and 1.67 once divided by 1 + 3.
            form.Distance = ShareOfDistance(end) / (1 + renderer->biasOffset);
        }
        if (kind == Debrie) ShowRubble(*renderer);
        if (kind == Billboard || kind == AnimatedBillboard || kind == CornerAnimatedBillboard)
            RunPictures(renderer, kind);
        const Solidity solidity = SolidityOf(kind);
        static std::array<engine::Ref<engine::SceneObject>, size_t(Count)> colliders;
        engine::Ref<engine::SceneObject>& collider = colliders[size_t(kind)];
        // Made on the first call and then reused, so the lamp's flare must be added in here:
        // outside, each further call would hang another on the same pole.
        if (!collider) {
            collider = ColliderOf(design, solidity.Width);
            if (kind == Pole) AddFlare({1.6f, 7, 0}, *collider);  // the nearest have colliders: those one walks by
        }
        renderer->ColliderFilterType = solidity.Nearest;
        renderer->colliderPrefab = collider;
        // Appends, so a second call for the same city would leave two renderers for each kind.
        city.staticRenderers.push_back({kind, renderer});
    }
}

}  // namespace content
