// What one sees of a race in the city: a gate of light, and how it runs ahead to the next place when it is passed.
#include "content/races/Gates.h"

#include "content/Offered.h"
#include "content/effects/Flash.h"
#include "content/effects/LightRing.h"
#include "content/incidents/Incidents.h"
#include "content/interface/hud/Markers.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/VyrnController.h"
#include "game/hero/VyrnState.h"
#include "game/hud/ScreenMarker.h"
#include "game/population/CityAliveManager.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/PhysicsTriggerEvent.h"
#include "game/view/CameraFeel.h"

#include <cmath>

namespace content {

using namespace engine;
using game::TraversalChallengeManager;

Vec3 OnWay(const Pose& from, const Pose& to, float share) {
    constexpr float Straight = 70;  // metres over which a gate still leads the way
    const float pull = std::min(Distance(from.Position, to.Position), Straight);
    const float t = share, s = 1 - share;
    return from.Position * (s * s * (1 + 2 * t)) + to.Position * (t * t * (1 + 2 * s)) +
           from.Rotation * Forward * (pull * t * s * s) - to.Rotation * Forward * (pull * s * t * t);
}

namespace {

constexpr float Runs = 240;  // m/s of the light that runs ahead: twice as fast as he ever is
constexpr float Opens = 0.35f;

// ---- light ----

Ref<Light> PutLight(const Ref<SceneObject>& object, float range, float intensity) {
    const Ref<Light> light = object->Add<Light>();
    light->Kind = Light::Shape::Point;
    light->Color = Gold;
    light->Range = range;
    light->Intensity = intensity;
    return light;
}

/// Rays all round, for the goal.
Ref<SceneObject> PutRays(const Ref<SceneObject>& parent) {
    constexpr int Count = 12;
    const Ref<SceneObject> rays = NewObject("Goal", parent);
    for (int i = 0; i < Count; ++i) {
        const Ref<Line> ray = NewObject("Ray", rays)->Add<Line>();
        const Vec3 out = FromEuler(0, 0, 360.f * float(i) / Count) * Up;
        ray->Points = {out * (GateRadius + 1.2f), out * (GateRadius + (i % 2 ? 3.2f : 5))};
        static const std::shared_ptr<Material> light = Material::Create("Beam");
        ray->Material = light;
        ray->StartWidth = ray->EndWidth = 0.9f;
        ray->Widens = 0.003f;
        ray->StartColor = ray->EndColor = Gold;
    }
    return rays;
}

// ---- the gate that stands ----

/// It opens when the light from the last one arrives, and beats like a heart until he is there.
class OpensGate : public Component {
public:
    Ref<SceneObject> Rings, Goal;  ///< The second shows at the last one.
    std::shared_ptr<game::ScreenMarkerSettings> Sign;

private:
    void OnStarted() override {
        const Ref<TraversalChallengeManager> races = TraversalChallengeManager::Instance();
        const int passed = races ? races->checkpointsReached : 0;
        const Ref<Transform> last = passed > 0 ? races->CheckpointAt(passed - 1) : nullptr;
        _comesIn = last ? Distance(last->Position(), Object()->Position()) / Runs : 0;
        Rings->SetLocalScale(0.001f);
        Goal->SetActive(races && !races->CheckpointAt(passed + 1));
        if (passed == 0 && races && races->isInChallenge) _time = Opens;  // it has stood there since the countdown
    }
    void OnLateFrame() override {
        _time += Time::Delta();
        Sign->DisableOnScreen = !game::VyrnState::Instance()->isInsideBuilding();  // a gate can be seen, but for walls
        const float open = Clamp01((_time - _comesIn) / Opens), back = open - 1;
        constexpr float Overshoot = 1.7f;
        const float beat = 0.03f * std::sin(_time * 5);
        Goal->SetLocalEulerAngles({0, 0, 40 * _time});
        Rings->SetLocalScale(open <= 0 ? 0.001f : 1 + back * back * ((Overshoot + 1) * back + Overshoot) + beat * open);
    }
    float _time = 0, _comesIn = 0;
};

Ref<SceneObject> MakeGate() {
    const Ref<SceneObject> gate = NewTemplate("Checkpoint");
    const auto zone = gate->Add<BoxCollider>();
    zone->SetTrigger(true);
    zone->SetSize({2 * GateRadius, 2 * GateRadius, 6});
    gate->Add<game::PhysicsTriggerEvent>();
    PutOnMap(gate, "flag");
    const auto marker = gate->Add<game::ScreenMarker>();
    marker->Target = gate;
    marker->Settings = MarkerWith("flag");
    marker->Settings->Marker2D = {"markers", "urgent", 0};  // over what offers to begin again

    const Ref<SceneObject> rings = NewObject("Rings", gate);
    PutLightRing(rings, GateRadius, 1.3f, Gold);
    PutLightRing(NewObject("Inner", rings), GateRadius - 1.1f, 0.35f, Glove);
    PutLightRing(NewObject("Behind walls", rings), GateRadius, 0.5f, Gold.WithAlpha(0.8f), "SeenThroughWalls");
    PutLight(NewObject("Light", gate), 34, 1.8f);
    const auto opens = gate->Add<OpensGate>();
    opens->Rings = rings;
    opens->Goal = PutRays(rings);
    opens->Sign = marker->Settings;
    return gate;
}

// ---- the gate that was passed ----

/// He takes its ring along for a moment, it sounds a step higher than the one before, and its light runs ahead to the
/// next one.
class RunsAhead : public Component {
public:
    Ref<SceneObject> Burst, Comet;

private:
    void OnStarted() override {
        game::CameraFeel::FOVModifier(14, 0.35f, "checkpoint");
        const Ref<TraversalChallengeManager> races = TraversalChallengeManager::Instance();
        const Ref<Transform> next = races ? races->CheckpointAt(races->checkpointsReached) : nullptr;
        Sound(!next, races ? races->checkpointsReached : 0);
        Comet->SetActive(bool(next));
        if (next) _to = next->Pose();
        _from = Object()->Pose();
        _length = std::max(Distance(_from.Position, _to.Position), 1.f);
    }
    void OnLateFrame() override {
        _time += Time::Delta();
        constexpr float BurstTime = 0.5f, Ahead = 5, Leaves = 30;  // metres; m/s faster than he
        const float burst = Clamp01(_time / BurstTime), left = 1 - burst;
        Burst->SetLocalScale(0.6f + 1.5f * (1 - left * left));
        const Transform& hero = *game::VyrnController::Instance()->Object();
        Burst->SetPose({hero.Position() + hero.Forward() * (Ahead + Leaves * _time), hero.Rotation()});
        const Ref<Line> ring = Burst->Get<Line>();
        ring->StartColor.a = ring->EndColor.a = left;
        ring->StartWidth = ring->EndWidth = 1.3f * left;

        const float way = Clamp01(_time * Runs / _length);
        const Vec3 here = OnWay(_from, _to, way);
        Comet->SetPose({here, LookRotation(way < 1 ? OnWay(_from, _to, way + 0.01f) - here : _to.Rotation * Forward)});
        if (way >= 1 && !std::exchange(_isThere, true))
            for (const Ref<Trail>& line : Comet->InChildren<Trail>()) line->IsEmitting = false;
    }
    /// Each gate a step higher than the one before, and an octave up after five; the last one has a sound of its own.
    void Sound(bool isLast, int passed) const {
        constexpr float Scale[] = {1, 1.122f, 1.335f, 1.498f, 1.782f};  // E F# A B D, like all of the interface
        const int step = std::max(passed - 1, 0);
        const float pitch = Scale[size_t(step) % 5] * (step / 5 % 2 ? 2.f : 1.f);
        game::AudioPlayer::PlayAudio("menu", isLast ? "last-gate" : "gate", 0, 0.8f, isLast ? 1 : pitch);
    }
    Pose _from, _to;
    float _time = 0, _length = 1;
    bool _isThere = false;
};

Ref<SceneObject> MakePassed() {
    const Ref<SceneObject> passed = NewTemplate("Checkpoint passed");
    const Ref<RunsAhead> runs = passed->Add<RunsAhead>();
    runs->Burst = NewObject("Burst", passed);
    PutLightRing(runs->Burst, GateRadius, 1.3f, Gold);
    PutLight(runs->Burst, 30, 2.5f);
    runs->Burst->Add<Flash>();

    runs->Comet = NewObject("Comet", passed);
    for (const float side : {-1.f, 1.f}) {
        const Ref<Trail> trail = NewObject("Line", runs->Comet)->Add<Trail>();
        trail->Object()->SetLocalPosition({side * 0.75f * GateRadius, -0.55f * GateRadius, 0});
        trail->Material = Material::Create("WayAhead");
        trail->StartWidth = trail->EndWidth = 0.45f;
        trail->Widens = 0.012f;
        trail->Lifetime = 3.6f;
        trail->LeastStep = 4;
        trail->Colors = {{{0, Gold}, {0.7f, Gold}, {1, Gold.WithAlpha(0)}}};
    }
    return passed;
}

// ---- where a race begins ----

/// Films have the square for themselves.
class OnlyInPlay : public Component {
public:
    Ref<SceneObject> Shown;

private:
    void OnFrame() override {
        const bool isFilmed = game::VyrnState::Instance() && game::VyrnState::Instance()->cutsceneMode;
        if (Shown->IsActive() == isFilmed) Shown->SetActive(!isFilmed);
    }
};

Ref<SceneObject> MakeEntrance() {
    const Ref<SceneObject> entrance = NewTemplate("Race");
    const auto zone = entrance->Add<SphereCollider>();
    zone->SetTrigger(true);
    zone->SetRadius(3.5f);
    entrance->Add<game::PhysicsTriggerEvent>();
    PutPlaceOnMap(entrance, "flag");
    const Ref<SceneObject> rings = NewObject("Rings", entrance);
    PutLightRing(rings, 4, 0.8f, Gold);
    PutLightRing(NewObject("Inner", rings), 3.2f, 0.25f, Glove);
    PutLight(NewObject("Light", rings), 16, 2);
    entrance->Add<OnlyInPlay>()->Shown = rings;
    return entrance;
}

/// A red ring with a bar across. One flies through it, and nothing happens.
class ClosedRing : public Component {
public:
    Ref<SceneObject> Entrance, Ring;

private:
    void OnFrame() override {
        const Ref<game::CityAliveManager> city = game::CityAliveManager::Instance();
        const bool isClosed = !Entrance->IsSwitchedOn() && city && city->inHeat() &&
                              !TraversalChallengeManager::IsRunning() && !game::VyrnState::Instance()->cutsceneMode;
        if (Ring->IsSwitchedOn() != isClosed) Ring->SetActive(isClosed);
    }
};

std::vector<game::PrefabHolder::Container> MakeRaceThings() {
    return {{"gate", {MakeGate()}},
            {"gate passed", {MakePassed()}},
            {"entrance", {MakeEntrance()}},
            {"bar", {MakeIncidentBar({.Stages = {"flag"}})}}};
}

const Category<game::PrefabHolder> Added{"races", MakeRaceThings};

}  // namespace

void PutClosedRing(const Ref<SceneObject>& entrance) {
    constexpr Color Red = Color::Hex(0xFF3A2A, 0.85f);
    constexpr float Radius = 4, Width = 0.75f;  // metres
    const Ref<SceneObject> place = NewObject("Closed", Ref<SceneObject>(entrance->Parent()));
    place->SetPose(entrance->Pose());
    const auto closed = place->Add<ClosedRing>();
    closed->Entrance = entrance;
    closed->Ring = NewObject("Ring", place);
    closed->Ring->SetActive(false);
    PutLightRing(closed->Ring, Radius, Width, Red);
    const Vec3 across = FromEuler(0, 0, 45) * (Up * Radius);
    const auto bar = NewObject("Bar", closed->Ring)->Add<Line>();
    bar->Points = {across, Vec3(0), -across};
    bar->Material = Material::Create("Beam");
    bar->StartWidth = bar->EndWidth = Width;
    bar->StartColor = bar->EndColor = Red;
}

}  // namespace content
