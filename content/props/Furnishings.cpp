/*
 * Keeps one list of the street furniture and fills one renderer per kind with the unbroken things
 * around the camera. `Add` and `Mend` change the list and put `_gatheredAround` far away, which
 * makes the next frame with a camera gather afresh. Things break through a struck collider, a
 * broken pole or a buried street; these paths find their thing by position and end in `Break`.
 */
#include "content/props/Furnishings.h"

#include "content/destruction/BrokenProps.h"
#include "content/props/PropRenderers.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Shader.h"
#include "game/city/Signals.h"
#include "game/city/WorldManager.h"
#include "game/city/drawing/CityRenderers.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/view/CameraFeel.h"

#include <cmath>

namespace content {

using engine::Ref, engine::SceneObject;
using game::StaticGenericRenderer;

static Ref<SceneObject> ColliderOf(Furniture kind) {
    const FurnitureDesign& design = DesignOf(kind);
    const Ref<SceneObject> collider = engine::NewTemplate(design.Name);
    collider->SetTag(game::GameConstants::PROPCOLLIDER_TAG);
    collider->SetLayer(game::Layers::Prop);
    for (const engine::Bounds& box : design.Boxes) {
        const auto shape = collider->Add<engine::BoxCollider>();
        shape->SetCenter(box.Center);
        shape->SetSize(box.Size());
    }
    // Has to leave a `PropDestruction` on the template, which `OnCreated` relies on.
    BrokenProp::MakeBreakable(*collider, kind);
    return collider;
}

void Furnishings::OnCreated() {
    for (size_t kind = 0; kind < Kinds; ++kind) {
        const FurnitureDesign& design = DesignOf(Furniture(kind));
        const auto renderer = engine::NewObject(design.Name, Object())->Add<StaticGenericRenderer>();
        renderer->lODType = game::StaticLODType::HighMedium;
        renderer->ditherFade = true;
        // Metres at which each level ends: a kiosk shows its near form up to 70 and its middle
        // form up to 350.
        const float ends[] = {design.Middle, design.End};
        for (size_t level = 0; level < 2; ++level)
            renderer->Forms[level] = {.mesh = design.Mesh(DetailLevel(level)),
                                      .material = PropMaterial(Furniture(kind)),
                                      .shadowCasting = design.CastsShadows ? engine::Shadows::On : engine::Shadows::Off,
                                      .Distance = ShareOfDistance(ends[level])};
        renderer->ColliderFilterType = game::NearestScoreMode::Top5;
        renderer->colliderPrefab = ColliderOf(Furniture(kind));
        renderer->colliderPrefab->Get<game::PropDestruction>()->DestructionLinkSource = this;
        _renderers[kind] = renderer;
    }
}

void Furnishings::OnStarted() {
    OnPropDestroy = {this, &Furnishings::BreakStruck};
    OnPropDestroyInstance = {this, &Furnishings::DropPennants};
    if (const auto city = game::CityRenderers::Instance()) city->TellOfBroken(game::StaticRendererType::Pole, this);
    game::BuildingDestructionSystem::OnStreetBuried.Add(this, &Furnishings::Bury);
    game::WorldManager::OnReset.Add(this, &Furnishings::Mend);
}

void Furnishings::Add(Furniture kind, const engine::Pose& pose) {
    _things.push_back({kind, engine::ToMatrix(pose)});
    _gatheredAround = Vec3(1e9f);
}

void Furnishings::OnFrame() {
    using game::Signals;
    static const engine::PropertyId lights("SignalLights"), treesEnd("TreesEnd");
    const auto lamp = [](int set) { return float(Signals::OfSet(set, engine::Time::Now())); };
    engine::Shader::Globals().Set(lights, engine::Vec4(lamp(0), lamp(1), 0, 0));
    const Ref<game::CityRenderers> city = game::CityRenderers::Instance();
    // The renderer keeps squared distances, hence the root. Without a city or a tree renderer
    // nothing is set here.
    if (const auto trees = city ? city->GetStaticRenderer(game::StaticRendererType::Tree) : nullptr)
        engine::Shader::Globals().Set(treesEnd, std::sqrt(trees->LodDistSq().z));

    BreakUnderRuins();

    constexpr float Stride = 50;
    const Ref<engine::Camera> camera = engine::Camera::Main();
    if (camera && engine::Distance(camera->Object()->Position(), _gatheredAround) > Stride)
        Gather(camera->Object()->Position());
}

/// The rest of the city's furniture is never looked at.
void Furnishings::Gather(Vec3 around) {
    constexpr float Margin = 100;
    std::array<float, Kinds> reach;
    for (size_t kind = 0; kind < Kinds; ++kind) {
        // The margin has to exceed the 50 m the camera may move before the next gathering. With a
        // bias of at most 1, flower boxes, which end at 160 m, are taken in up to 260 m, so those
        // that come into range after 50 m of travel are already there.
        reach[kind] = DesignOf(Furniture(kind)).End * std::max(StaticGenericRenderer::BIAS, 1.f) + Margin;
        _renderers[kind]->Clear();
    }
    for (const Thing& thing : _things)
        if (!thing.IsBroken && engine::Distance(Vec3(thing.Place[3]), around) < reach[size_t(thing.Kind)])
            _renderers[size_t(thing.Kind)]->Add({&thing.Place, 1});
    _gatheredAround = around;
}

// ---- what breaks ----

static constexpr float SamePlace = 0.1f;  // metres

// Narrows `within` to each closer find, so one pass leaves the nearest; null means nothing whole
// was in reach. The pointer goes into `_things`, so do not keep it across an `Add`.
Furnishings::Thing* Furnishings::FindStanding(Vec3 place, float within, std::optional<Furniture> kind) {
    Thing* nearest = nullptr;
    for (Thing& thing : _things) {
        if (thing.IsBroken || (kind && thing.Kind != kind)) continue;
        const float distance = engine::Distance(Vec3(thing.Place[3]), place);
        if (distance > within) continue;
        within = distance;
        nearest = &thing;
    }
    return nearest;
}

bool Furnishings::Stands(Vec3 place) const {
    return std::ranges::any_of(_things, [&](const Thing& thing) {
        return !thing.IsBroken && engine::Distance(Vec3(thing.Place[3]), place) < SamePlace;
    });
}

void Furnishings::Break(Thing& thing) {
    // Keeps later gatherings and searches from finding it again; without it a ruin would never run
    // out of things to break.
    thing.IsBroken = true;
    _renderers[size_t(thing.Kind)]->Remove(thing.Place);
    game::SelectorSpawner::SpawnSelector({"broken props", DesignOf(thing.Kind).Name}, engine::PoseOf(thing.Place));
}

/// The collider that was struck will stand for another one.
void Furnishings::BreakStruck(Ref<game::PropDestruction> struck) {
    const Vec3 place = struck->Object()->Position();
    // Done before the search, so the collider is reset and switched off even when no thing is
    // found here.
    struck->ResetHealth();
    struck->Object()->SetActive(false);
    Thing* const thing = FindStanding(place, SamePlace);
    if (!thing) return;
    Break(*thing);
    game::CameraFeel::CameraShake(struck->CameraShake.Asset(), place, struck->CameraShakeRadius);
}

/// They hang from lamp to lamp.
void Furnishings::DropPennants(Vec3 post, engine::Quat) {
    // A line reaches 8.8 m either way from its middle, so a post at its end is within 12.
    constexpr float Tied = 12;  // metres from their middle
    if (Thing* const line = FindStanding(post, Tied, Furniture::Pennants)) Break(*line);
}

/// From near to far, one a frame.
void Furnishings::BreakUnderRuins() {
    // The predicate breaks as it asks. A lone ruin over three things breaks one in each of three
    // frames and leaves the list in the fourth, when its search comes back empty.
    std::erase_if(_ruins, [this](const Ruin& ruin) {
        Thing* const next = FindStanding(ruin.Foot, ruin.Radius);
        if (next) Break(*next);
        return !next;
    });
}

void Furnishings::Mend() {
    for (Thing& thing : _things) thing.IsBroken = false;
    // A ruin left here would break the mended furniture again.
    _ruins.clear();
    _gatheredAround = Vec3(1e9f);
}

}  // namespace content
