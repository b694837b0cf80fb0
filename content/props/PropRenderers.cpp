#include "content/props/PropRenderers.h"

#include "engine/core/Enum.h"
#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"

namespace content {

namespace {

using enum StaticRendererType;
using game::NearestScoreMode, game::StaticGenericRenderer, game::StaticLODType;

/// Metres at which the city ends with the option for high detail; a kind's distances are shares of it.
constexpr float FullDistance = 900;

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

}  // namespace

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
            form.Distance = (level == design.Levels - 1 ? design.End : ends[level]) / FullDistance * 100;
        }
        const Solidity solidity = SolidityOf(kind);
        static std::array<engine::Ref<engine::SceneObject>, size_t(Count)> colliders;
        engine::Ref<engine::SceneObject>& collider = colliders[size_t(kind)];
        if (!collider) collider = ColliderOf(design, solidity.Width);
        renderer->ColliderFilterType = solidity.Nearest;
        renderer->colliderPrefab = collider;
        city.staticRenderers.push_back({kind, renderer});
    }
}

}  // namespace content
