#include "content/props/PropRenderers.h"

#include "engine/core/Enum.h"
#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/view/flares/TavroFlare.h"

namespace content {

namespace {

using enum StaticRendererType;
using game::NearestScoreMode, game::StaticGenericRenderer, game::StaticLODType;

/// What somebody runs into.
struct Solidity {
    NearestScoreMode Nearest = NearestScoreMode::Top3;
    float Width = 1;  ///< Share of what one sees: a tree is as thin as its trunk.
};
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

engine::Ref<engine::SceneObject> ColliderOf(const PropDesign& design, float width) {
    const engine::Bounds box = design.Mesh(DetailLevel::Near)->Bounds();
    const auto collider = engine::NewTemplate(design.Name);
    collider->SetTag(game::GameConstants::PROPCOLLIDER_TAG);
    collider->SetLayer(game::Layers::Prop);
    const auto shape = collider->Add<engine::BoxCollider>();
    shape->SetCenter(box.Center * Vec3(width, 1, width));
    shape->SetSize(box.Size() * Vec3(width, 1, width));
    return collider;
}

/// The lamps that one walks by shine in the lens at night. The nearest poles have colliders; the flare goes with them.
void AddFlare(engine::SceneObject& pole) {
    static const auto preset = [] {
        const auto made = std::make_shared<game::TavroFlarePreset>();
        made->elements = {
            {.scale = 0.0016f}, {.position = 0.6f, .scale = 0.0003f}, {.position = 1.4f, .scale = 0.0005f}};
        return made;
    }();
    static const auto material = engine::Material::Create("LampFlare");
    const auto flare = engine::NewObject("flare", &pole)->Add<game::TavroFlare>();
    flare->Object()->SetLocalPosition({1.6f, 7, 0});
    flare->flare = preset;
    flare->flareMat = material;
    flare->occlusionMask = game::LayerDatabase::GetMask("Camera");
    flare->maxDistance = 60;
    flare->intensity = 1;
}

}  // namespace

float ShareOfDistance(float metres) {
    constexpr float CityEnds = 900;
    return metres / CityEnds * 100;
}

void AddPropRenderers(game::CityRenderers& city, engine::SceneObject& parent) {
    for (const StaticRendererType kind : engine::EnumValues<StaticRendererType>()) {
        if (kind == Count) continue;
        const PropDesign& design = DesignOf(kind);
        const auto renderer = engine::NewObject(design.Name, &parent)->Add<StaticGenericRenderer>();
        renderer->lODType = StaticLODType(design.Levels - 1);
        renderer->ditherFade = true;
        const float ends[] = {design.Middle, design.Far, design.End};
        for (int level = 0; level < design.Levels; ++level) {
            StaticGenericRenderer::Form& form = renderer->Forms[size_t(level)];
            form.mesh = design.Mesh(DetailLevel(level));
            form.material = PropMaterial(kind);
            form.shadowCasting = design.CastsShadows ? engine::Shadows::On : engine::Shadows::Off;
            form.Distance = ShareOfDistance(level == design.Levels - 1 ? design.End : ends[level]);
        }
        const Solidity solidity = SolidityOf(kind);
        static std::array<engine::Ref<engine::SceneObject>, size_t(Count)> colliders;
        engine::Ref<engine::SceneObject>& collider = colliders[size_t(kind)];
        if (!collider) {
            collider = ColliderOf(design, solidity.Width);
            if (kind == Pole) AddFlare(*collider);
        }
        renderer->ColliderFilterType = solidity.Nearest;
        renderer->colliderPrefab = collider;
        city.staticRenderers.push_back({kind, renderer});
    }
}

}  // namespace content
