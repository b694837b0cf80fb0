// A plane burns above the city and draws a dark line behind it. Then it breaks up, and somebody falls.
#include "content/Offered.h"
#include "content/effects/Emitter.h"
#include "content/incidents/Incidents.h"
#include "content/modelling/Shapes.h"
#include "content/staging/Film.h"
#include "content/texts/Texts.h"
#include "engine/scene/Scene.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hud/MapMarker.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/RuntimeManualSpawner.h"
#include "game/quests/Onlookers.h"
#include "game/quests/PlaneFallQuest.h"
#include "game/quests/SideQuestManager.h"
#include "game/traffic/AirWheeler.h"

namespace content {

using namespace engine;

namespace {

// clang-format off
const Emitter Burns{.Name = "flames", .Count = 34, .Streams = true, .Radius = 0.5f, .Spread = 180, .Speed = {0.3f, 1.5f},
                    .Life = {0.25f, 0.55f}, .Size = {0.6f, 1.1f}, .Growth = Curve{{0, 0.7f}, {0.3f, 1}, {1, 0.5f}},
                    .Wear = Curve{{0, 0.2f}, {1, 0.95f}}, .Heat = Curve{{0, 1.1f}, {0.6f, 0.7f}, {1, 0.2f}},
                    .From = Color::Hex(0x403333), .To = Color::Hex(0x332E2E)};
// Each spark lives 0.16 seconds at most, against 18 seconds and more for the smoke of DarkLine.
const Emitter Star{.Name = "glow", .Of = Emitter::Stuff::Sparks, .Count = 24, .Streams = true, .Radius = 0.3f, .Speed = {0.1f, 0.3f},
                   .Life = {0.1f, 0.16f}, .Size = {0.9f, 1.4f}, .Heat = Curve{{0, 7}, {1, 2}}, .From = Color::Hex(0xFFB060),
                   .To = Color::Hex(0xFF6A20)};
const Emitter DarkLine{.Name = "line of smoke", .Count = 13, .Streams = true, .Radius = 0.6f, .Spread = 180,
                       .Speed = {0.2f, 1.2f}, .Life = {18, 25}, .Size = {3.4f, 4.8f}, .Drag = 0.3f,
                       .Growth = Curve{{0, 0.5f}, {0.06f, 1}, {1, 3.6f}}, .Wear = Curve{{0, 0.1f}, {0.6f, 0.25f}, {1, 0.98f}},
                       .Heat = Curve{{0, 0.5f}, {0.03f, 0.2f}, {0.05f, 0}}, .From = Color::Hex(0x3C3638), .To = Color::Hex(0x8A868C)};
// Doesn't ask for streaming, as DarkLine does. Both end in the same grey, so the old smoke and the
// new match as they fade.
const Emitter OldLine{.Name = "older smoke", .Count = 34, .Spread = 180, .Speed = {0.2f, 1}, .Life = {7, 17},
                      .Size = {6.5f, 9}, .Growth = Curve{{0, 1}, {1, 1.8f}},
                      .Wear = Curve{{0, 0.12f}, {0.6f, 0.3f}, {1, 0.98f}}, .From = Color::Hex(0x575154),
                      .To = Color::Hex(0x8A868C)};
const Emitter Signal{.Name = "signal smoke", .Count = 24, .Streams = true, .Radius = 0.2f, .Spread = 180,
                     .Speed = {0, 0.5f}, .Life = {7, 9}, .Size = {1.3f, 1.8f},
                     .Growth = Curve{{0, 0.2f}, {0.08f, 0.5f}, {0.35f, 1.7f}, {1, 3.4f}},
                     .Wear = Curve{{0, 0.1f}, {0.6f, 0.2f}, {1, 0.97f}}, .From = Color::Hex(0xFF5A1E),
                     .To = Color::Hex(0xFFA070), .Bulk = 0.4f};
// clang-format on

constexpr int Corners = 10;    // of its way,
// The quest's waypoints and the length of the older smoke are both worked out from Corners and
// Radius, so a change here keeps them in step.
constexpr float Radius = 250;  // in metres, which goes round

// Serves twice: the quest names it as its trail, and Double hangs a copy on the plane of the film.
// The centres are in the plane's own space, with the fire in front and the smoke behind.
Ref<SceneObject> MakeTrail() {
    const Ref<SceneObject> trail = NewTemplate("burning engine");
    Add(Burns, trail)->Shape.Center = {0, 1, 2.2f};
    Add(DarkLine, NewObject("line", trail))->Shape.Center = {0, 0.8f, -0.5f};
    Add(Star, NewObject("glow", trail))->Shape.Center = {0, 1.2f, 2.6f};
    return trail;
}
/// What it left between two corners before anybody called.
Ref<SceneObject> MakePastTrail() {
    // The straight line between two neighbouring corners of the ring: 2 * 250 * sin(18 degrees) is
    // about 154.5 m.
    const float side = 2 * Radius * std::sin(Pi / Corners);
    const Ref<SceneObject> trail = NewTemplate("older smoke");
    const Ref<ParticleSystem> line = Add(OldLine, trail);
    line->Shape.Kind = ParticleShape::Form::Box;
    // The long side lies along local z, so whoever places it has to turn it from one corner
    // towards the next.
    line->Shape.Size = {3, 3, side};
    return trail;
}
Ref<SceneObject> MakePassengerTrail() {
    const Ref<SceneObject> trail = NewTemplate("signal of who falls");
    Add(Signal, trail)->Shape.Center = Up * 2.f;  // it mustn't hide him
    return trail;
}

// Declared ahead because MakeParts lists it, while its body needs Write, which comes further down.
Ref<SceneObject> MakePlaneFall();

// The selectors in MakePlaneFall, Double and AddTo ask for these keys as plain strings. Rename one
// here and it has to be renamed there too.
std::vector<game::PrefabHolder::Container> MakeParts() {
    return {{"trail", {MakeTrail()}},
            {"past", {MakePastTrail()}},
            {"passenger", {MakePassengerTrail()}},
            {"quest", {MakePlaneFall()}},
            {"bar", {MakeIncidentBar({.Stages = {"plane", "help", "cross"}})}}};
}
const Category<game::PrefabHolder> Parts{"plane fall", MakeParts};

void AddTo(game::SideQuestManager& manager) {
    constexpr float AboveRoofs = 255, Wide = 300;  // metres
    // Names the category and the key under which MakeParts offers the quest.
    manager.PlaneFallPreset = {"plane fall", "quest", 0};
    manager.PlaneSpawnArea = MakeIncidentArea(manager, Wide, AboveRoofs);
}
const Incident Added{game::SideQuestType::PlaneFall, AddTo};

// ---- how it breaks up ----

constexpr float Speed = 30;  // m/s

/// What one sees of the plane: it is away while the sequence plays.
Ref<SceneObject> Double(const game::AirWheeler& plane, const Ref<SceneObject>& stage) {
    // The copy starts at the real plane's pose and belongs to the stage. Just LOD0 is taken, not
    // the object that carries the AirWheeler.
    const Ref<SceneObject> shell = Instantiate(plane.LOD0, plane.Object()->Pose(), stage);
    // The plane is away during the film, so what was copied may be switched off.
    shell->SetActive(true);
    Instantiate(game::SelectorSpawner::GetPrefab("plane fall", "trail"), shell);
    return shell;
}

/// Its engine bursts before our eyes; then, from below, somebody against the sky.
void Write(staging::Screenplay& s) {
    // Together they make a film of 4 seconds: the burst at 1.5, the fall from 2 to 4.
    constexpr float Bursts = 1.5f, Throws = 0.5f, Falls = 2;  // seconds, one after the other
    const auto quest = Scene::First<game::PlaneFallQuest>();
    // Without a quest or its plane nothing is written, and the screenplay stays empty.
    if (!quest || !quest->biPlane) return;
    const Pose begins = quest->biPlane->Object()->Pose();
    // The height is dropped, so the film flies level even if the plane was climbing. It needs a
    // nose that doesn't point straight up or down, or there would be no direction left.
    const Vec3 ahead = Normalised(Vec3(1, 0, 1) * (begins.Rotation * Forward));
    const float heading = Degrees(std::atan2(ahead.x, ahead.z));
    // The pose depends on the film's time alone, so it can be asked for any second, as the
    // explosion and the fall below do. At t = 2 the engine has been hurt for 0.5 s: the plane is
    // 60 m ahead and 0.375 m lower. Everything is captured by value, since the film may ask after
    // Write has returned.
    const auto flies = [=](float t) {
        const float hurt = std::max(t - Bursts, 0.f);
        const Vec3 tilt(6 * hurt, heading, -9 * hurt + 1.5f * std::sin(5 * t));
        return Pose{begins.Position + ahead * (Speed * t) - Up * (1.5f * hurt * hurt), FromEuler(tilt)};
    };
    const staging::Thing& plane = s.Brings(Double(*quest->biPlane, s.Stage()), flies);
    // A plane model without a part of this name simply flies without a turning propeller. 1900
    // degrees a second are a little over five turns.
    if (const auto propeller = plane.Object()->Find("propeller"))
        s.Always([propeller](float t) { propeller->SetLocalRotation(FromEuler(0, 0, 1900 * t)); });
    s.Sound("traffic/propeller-loop", 0.5f, Bursts + Throws);

    s.Cut("the engine", staging::Frame(plane.Place({0, 1.4f, 0.6f}), 7)
                            .Lens(35)
                            .From(heading + 38)
                            .Above(1.2f)
                            .Frame(0.5f, 0.5f)
                            .Pushes(0.15f)
                            .Shaky(0.8f)
                            .Stop(8));
    // Moves the screenplay's clock on; whatever is written next happens at that second.
    s.Wait(Bursts);
    // A point in the world and not on the plane: the burst stays where the engine was at 1.5 s, 45
    // m along the way, while the plane flies on.
    s.Shows("explosion", flies(Bursts).ToWorld({0, 1.4f, 2.6f}), 0.5f);
    s.Sound("destruction/explosion-2", 0.9f);
    s.Wait(Throws);

    // The spawner has to be at the plane before it spawns. From then on the film moves the person
    // it made.
    quest->Victim->Object()->SetPose(begins);
    quest->Victim->Spawn();
    const Ref<SceneObject> person = quest->Victim->SpawnedObject();
    // If nobody was made, the film ends here with its first shot, after 2 seconds.
    if (!person) return;
    person->Get<game::GenericPedestrian>()->FallState(true);
    // Read after both waits, so it is 2 seconds; falls takes it as the moment when he leaves the
    // plane.
    const float thrown = s.Now;
    // Until he is thrown he keeps to the plane's side. Then flies is held at that moment, and he
    // goes his own way at 18 m/s, slower than the plane. After 2 seconds he is 36 m further, 16 m
    // lower and turned by 100 degrees.
    const auto falls = [=](float t) {
        const float since = std::max(t - thrown, 0.f);
        const Vec3 place = flies(std::min(t, thrown)).ToWorld({1.4f, 0.4f, 0});
        const Vec3 way = ahead * (0.6f * Speed * since) - Up * (2 * since + 3 * since * since);
        return Pose{place + way, FromEuler(0, heading + 50 * since, 0)};
    };
    const staging::Thing& body = s.Brings(person, falls);
    s.Cut("out of it", staging::Frame(body.Place(Up), 6)
                           .Lens(28)
                           .From(heading + 150)
                           .Above(-4)
                           .Frame(0.5f, 0.45f)
                           .Shaky(0.8f)
                           .Stop(8));
    s.Sound("hero/wind", 0.5f, Falls);
    // Gives the last shot its length; without it the film would end as he leaves the plane.
    s.Wait(Falls);
}

// ---- all of it ----

Ref<SceneObject> MakePlaneFall() {
    const Ref<SceneObject> object = NewTemplate("plane fall");
    const auto quest = object->Add<game::PlaneFallQuest>();
    quest->Fault = Say("call/hospital");
    quest->airWaypoint = NewObject("way of the plane", object)->Add<game::TavroWaypoint>();
    quest->airWaypoint->Type = game::TavroWaypoint::WaypointType::Airway;
    // Ten points, 36 degrees apart, around the quest's own origin. The last one stands at 324
    // degrees; the first isn't repeated to close the ring.
    for (int i = 0; i < Corners; ++i)
        quest->airWaypoint->Waypoints.push_back(modelling::Polar(Radius, modelling::FullTurn * float(i) / Corners));
    quest->Trail = {"plane fall", "trail", 0};
    quest->PastTrail = {"plane fall", "past", 0};
    quest->PassengerTrail = {"plane fall", "passenger", 0};
    quest->questBarPrefab = {"plane fall", "bar", 0};
    quest->cutscene = AddFilm(object, "plane breaks up", Write);
    quest->cutscene->CameraEndTransition = 0;  // the camera is behind him at once, and sees who falls
    // Write moves this spawner to the plane and has it spawn, in the middle of the film.
    quest->Victim = NewObject("who falls", object)->Add<game::RuntimeManualSpawner>();
    quest->Victim->AutoDestroy = false;
    quest->Victim->NoHoldingProp = true;
    quest->Medics = object->Add<game::Onlookers>();
    // AddMarker gives back the marker for the screen. The one for the map sits on the same object,
    // and the quest wants that one here.
    quest->QuestMarker = AddMarker(object, "where it flies", "plane")->Object()->Get<game::MapMarker>();
    quest->QuestMarker->Selectable = true;
    // This sign and the next are also the second and third stage of the quest's bar.
    quest->fallScreenMarker = AddMarker(object, "where he falls", "help");
    quest->medicScreenMarker = AddMarker(object, "hospital", "cross");
    return object;
}

}  // namespace
}  // namespace content
