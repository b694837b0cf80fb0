// A plane burns above the city and draws a dark line behind it. Then it breaks up, and somebody falls.
#include "content/Offered.h"
#include "content/effects/Emitter.h"
#include "content/incidents/Incidents.h"
#include "content/interface/hud/Markers.h"
#include "content/modelling/Shapes.h"
#include "content/sequences/Sequences.h"
#include "content/staging/Film.h"
#include "engine/scene/Scene.h"
#include "game/foundation/assets/Holders.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/GenericPedestrian.h"
#include "game/quests/Onlookers.h"
#include "game/quests/PlaneFallQuest.h"
#include "game/quests/SideQuestManager.h"
#include "game/traffic/AirWheeler.h"

namespace content {

using namespace engine;

namespace {

// clang-format off
const Emitter Burns{.Name = "flames", .Count = 34, .Streams = true, .Radius = 0.5f, .Spread = 180, .Speed = {0.3f, 1.5f},
                    .Life = {0.25f, 0.55f}, .Size = {0.7f, 1.3f}, .Growth = Curve{{0, 0.7f}, {0.3f, 1}, {1, 0.5f}},
                    .Wear = Curve{{0, 0.2f}, {1, 0.95f}}, .Heat = Curve{{0, 1.1f}, {0.6f, 0.7f}, {1, 0.2f}},
                    .From = Color::Hex(0x403333), .To = Color::Hex(0x332E2E)};
const Emitter DarkLine{.Name = "line of smoke", .Count = 13, .Streams = true, .Radius = 0.6f, .Spread = 180,
                       .Speed = {0.2f, 1.2f}, .Life = {18, 25}, .Size = {2.8f, 3.9f}, .Drag = 0.3f,
                       .Growth = Curve{{0, 0.5f}, {0.06f, 1}, {1, 3.6f}}, .Wear = Curve{{0, 0.1f}, {0.6f, 0.25f}, {1, 0.98f}},
                       .Heat = Curve{{0, 0.5f}, {0.02f, 0}}, .From = Color::Hex(0x3C3638), .To = Color::Hex(0x8A868C)};
const Emitter OldLine{.Name = "older smoke", .Count = 34, .Spread = 180, .Speed = {0.2f, 1}, .Life = {7, 17},
                      .Size = {4.5f, 6.5f}, .Growth = Curve{{0, 1}, {1, 1.8f}},
                      .Wear = Curve{{0, 0.12f}, {0.6f, 0.3f}, {1, 0.98f}}, .From = Color::Hex(0x575154),
                      .To = Color::Hex(0x8A868C)};
const Emitter Signal{.Name = "signal smoke", .Count = 16, .Streams = true, .Radius = 0.2f, .Spread = 180,
                     .Speed = {0, 0.4f}, .Life = {5, 7}, .Size = {0.9f, 1.3f}, .Growth = Curve{{0, 0.4f}, {1, 2.6f}},
                     .Wear = Curve{{0, 0.1f}, {0.5f, 0.2f}, {1, 0.97f}}, .From = Color::Hex(0xFF5A1E),
                     .To = Color::Hex(0xFFA070), .Bulk = 0.4f};
// clang-format on

constexpr int Corners = 10;    // of its way,
constexpr float Radius = 250;  // in metres, which goes round

Ref<SceneObject> MakeTrail() {
    const Ref<SceneObject> trail = NewTemplate("burning engine");
    Add(Burns, trail)->Shape.Center = {0, 0.4f, 2.2f};
    Add(DarkLine, NewObject("line", trail));
    return trail;
}
/// What it left between two corners before anybody called.
Ref<SceneObject> MakePastTrail() {
    const float side = 2 * Radius * std::sin(Pi / Corners);
    const Ref<SceneObject> trail = NewTemplate("older smoke");
    const Ref<ParticleSystem> line = Add(OldLine, trail);
    line->Shape.Kind = ParticleShape::Form::Box;
    line->Shape.Size = {3, 3, side};
    return trail;
}
Ref<SceneObject> MakePassengerTrail() {
    const Ref<SceneObject> trail = NewTemplate("signal of who falls");
    Add(Signal, trail)->Shape.Center = Up;
    return trail;
}

Ref<SceneObject> MakePlaneFall();

std::vector<game::PrefabHolder::Container> MakeParts() {
    return {{"trail", {MakeTrail()}},
            {"past", {MakePastTrail()}},
            {"passenger", {MakePassengerTrail()}},
            {"quest", {MakePlaneFall()}},
            {"bar", {MakeIncidentBar({.Stages = {"plane", "help", "cross"}})}}};
}
const Category<game::PrefabHolder> Parts{"plane fall", MakeParts};

void AddTo(game::SideQuestManager& manager) {
    constexpr float AboveRoofs = 255, Wide = 620;  // metres
    manager.PlaneFallPreset = {"plane fall", "quest", 0};
    manager.PlaneSpawnArea = MakeIncidentArea(manager, Wide, AboveRoofs);
}
const Incident Added{game::SideQuestType::PlaneFall, AddTo};

/// Its engine bursts before our eyes; then from below, somebody against the sky.
void Write(staging::Screenplay& s) {
    const auto quest = Scene::First<game::PlaneFallQuest>();
    const Ref<SceneObject> plane = quest && quest->biPlane ? quest->biPlane->Object() : nullptr;
    const Vec3 ahead = plane ? plane->Forward() : Forward;
    const float heading = Degrees(std::atan2(ahead.x, ahead.z));
    const auto atPlane = [plane](float) { return plane ? plane->Position() : Vec3(0); };
    const auto atPassenger = [quest, plane](float) {
        if (quest && quest->FallingNPC) return quest->FallingNPC->Object()->Position() + Up;
        return plane ? plane->Position() : Vec3(0);
    };
    s.Cut("the engine", staging::Frame(atPlane, 11).Lens(35).From(heading + 38).Above(2.5f).Frame(0.5f, 0.5f).Stop(8));
    s.Wait(1.5f);
    s.Cut("out of it", staging::Frame(atPassenger, 9).Lens(28).From(heading + 150).Above(-6).Frame(0.5f, 0.5f).Stop(8));
    s.Wait(1.5f);
}

Ref<game::SequenceInstance> MakeBreakUp() {
    const Ref<game::SequenceInstance> film = staging::MakeSequence("plane breaks up", Write);
    film->LetterboxStart = true;
    film->EndAnimationType = game::SequenceEndAnimation::Flight;
    film->CameraEndTransition = 1.6f;
    return film;
}
const Sequence Film{"plane breaks up", MakeBreakUp, "incidents"};

Ref<game::ScreenMarker> AddMarker(const Ref<SceneObject>& quest, const char* name, const char* icon) {
    const Ref<SceneObject> object = NewObject(name, quest);
    const auto marker = object->Add<game::ScreenMarker>();
    marker->Settings = MarkerWith(icon);
    PutOnMap(object, icon);
    return marker;
}

Ref<SceneObject> MakePlaneFall() {
    const Ref<SceneObject> object = NewTemplate("plane fall");
    const auto quest = object->Add<game::PlaneFallQuest>();
    quest->airWaypoint = NewObject("way of the plane", object)->Add<game::TavroWaypoint>();
    quest->airWaypoint->Type = game::TavroWaypoint::WaypointType::Airway;
    for (int i = 0; i < Corners; ++i)
        quest->airWaypoint->Waypoints.push_back(modelling::Polar(Radius, modelling::FullTurn * float(i) / Corners));
    quest->Trail = {"plane fall", "trail", 0};
    quest->PastTrail = {"plane fall", "past", 0};
    quest->PassengerTrail = {"plane fall", "passenger", 0};
    quest->BurstEffect = {"effects", "explosion", 0};
    quest->BarPreset = {"plane fall", "bar", 0};
    quest->CutsceneKey = "plane breaks up";
    quest->Medics = object->Add<game::Onlookers>();
    quest->planeScreenMarker = AddMarker(object, "where it flies", "plane");
    quest->fallScreenMarker = AddMarker(object, "who falls", "help");
    quest->medicScreenMarker = AddMarker(object, "hospital", "cross");
    return object;
}

}  // namespace

}  // namespace content
