#include "content/props/Furnishings.h"

#include "content/props/PropRenderers.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Shader.h"
#include "game/city/Signals.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"

namespace content {

using engine::Ref, engine::SceneObject;
using game::StaticGenericRenderer;

static Ref<SceneObject> ColliderOf(const FurnitureDesign& design) {
    const Ref<SceneObject> collider = engine::NewTemplate("furniture");
    collider->SetTag(game::GameConstants::PROPCOLLIDER_TAG);
    collider->SetLayer(game::Layers::Prop);
    for (const engine::Bounds& box : design.Boxes) {
        const auto shape = collider->Add<engine::BoxCollider>();
        shape->SetCenter(box.Center);
        shape->SetSize(box.Size());
    }
    return collider;
}

void Furnishings::OnCreated() {
    for (size_t kind = 0; kind < Kinds; ++kind) {
        const FurnitureDesign& design = DesignOf(Furniture(kind));
        const auto renderer = engine::NewObject("furniture", Object())->Add<StaticGenericRenderer>();
        renderer->lODType = game::StaticLODType::HighMedium;
        renderer->ditherFade = true;
        const float ends[] = {design.Middle, design.End};
        for (size_t level = 0; level < 2; ++level)
            renderer->Forms[level] = {.mesh = design.Mesh(DetailLevel(level)),
                                      .material = FurnitureMaterial(),
                                      .shadowCasting = design.CastsShadows ? engine::Shadows::On : engine::Shadows::Off,
                                      .Distance = ShareOfDistance(ends[level])};
        if (!design.Boxes.empty()) {
            renderer->ColliderFilterType = game::NearestScoreMode::Top5;
            renderer->colliderPrefab = ColliderOf(design);
        }
        _renderers[kind] = renderer;
    }
}

void Furnishings::Add(Furniture kind, const engine::Pose& pose) {
    _places[size_t(kind)].push_back(engine::ToMatrix(pose));
    _gatheredAround = Vec3(1e9f);
}

void Furnishings::OnFrame() {
    using game::Signals;
    static const engine::PropertyId lights("SignalLights");
    const auto lamp = [](int set) { return float(Signals::OfSet(set, engine::Time::Now())); };
    engine::Shader::Globals().Set(lights, engine::Vec4(lamp(0), lamp(1), 0, 0));

    constexpr float Stride = 50;
    const Ref<engine::Camera> camera = engine::Camera::Main();
    if (camera && engine::Distance(camera->Object()->Position(), _gatheredAround) > Stride)
        Gather(camera->Object()->Position());
}

/// The rest of the city's furniture is never looked at.
void Furnishings::Gather(Vec3 around) {
    constexpr float Margin = 100;
    for (size_t kind = 0; kind < Kinds; ++kind) {
        const float reach = DesignOf(Furniture(kind)).End * std::max(StaticGenericRenderer::BIAS, 1.f) + Margin;
        _renderers[kind]->Clear();
        for (const engine::Mat4& place : _places[kind])
            if (engine::SquaredDistance(Vec3(place[3]), around) < reach * reach) _renderers[kind]->Add({&place, 1});
    }
    _gatheredAround = around;
}

}  // namespace content
