// A boat has turned over. Its crew struggles in the water; an orange thread of smoke stands over them, and a flare
// rises now and then.
#include "content/Offered.h"
#include "content/city/CityMap.h"
#include "content/effects/Emitter.h"
#include "content/effects/Flash.h"
#include "content/incidents/CriesForHelp.h"
#include "content/incidents/Incidents.h"
#include "content/incidents/Lingers.h"
#include "content/modelling/Assembly.h"
#include "content/modelling/Inks.h"
#include "content/texts/Texts.h"
#include "engine/core/Time.h"
#include "engine/ui/LayoutGroup.h"
#include "game/city/WaterManager.h"
#include "game/hud/ScreenMarker.h"
#include "game/quests/Onlookers.h"
#include "game/quests/SideQuestManager.h"
#include "game/quests/SwimRescueQuest.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

// Orange and Pale colour both the smoke over the boat and the trace of the flare, so the two look
// related.
constexpr Color Orange = Color::Hex(0xFF5A1E), Pale = Color::Hex(0xFFA070), Red = Color::Hex(0xFF3A2A);

// clang-format off
const Emitter Thread{.Name = "signal smoke", .Count = 22, .Streams = true, .Radius = 0.25f, .Spread = 3, .Speed = {9, 10.5f},
                     .Life = {10, 13}, .Size = {1.1f, 1.6f}, .Drag = 0.02f, .Growth = Curve{{0, 0.35f}, {0.15f, 1}, {1, 4.5f}},
                     .Wear = Curve{{0, 0.02f}, {0.6f, 0.15f}, {1, 0.97f}}, .Heat = Curve{{0, 0.4f}, {0.2f, 0.12f}, {1, 0.05f}},
                     .From = Orange, .To = Pale, .Bulk = 0.4f};
// Never added to an object here: Rocket points to it as its tail, so it has to live as long as
// Rocket does.
const Emitter Trace{.Name = "trace", .Radius = 0.1f, .Speed = {0, 0.4f}, .Life = {4, 6}, .Size = {0.7f, 1}, .Drag = 0.5f,
                    .Growth = Curve{{0, 0.6f}, {1, 2.4f}}, .Wear = Curve{{0, 0.2f}, {1, 0.97f}}, .From = Pale,
                    .To = Color::Hex(0xF4E4DC), .Opacity = 0.8f, .Bulk = 0.5f};
// A single spark that burns for 8 to 8.5 seconds. MakeFlare and the pause between flares are
// measured by that.
const Emitter Rocket{.Name = "flare", .Of = Emitter::Stuff::Sparks, .Count = 1, .Spread = 5, .Speed = {62, 66}, .Life = {8, 8.5f},
                     .Size = {7, 8}, .Drag = 0.5f, .Gravity = 0.06f, .Growth = Curve{{0, 0.4f}, {0.25f, 1}, {0.9f, 1}, {1, 0}},
                     .Heat = Curve{{0, 7}, {0.85f, 7}, {1, 0}}, .From = Red, .To = Red, .Tail = &Trace, .TailRate = 12};
// clang-format on

/// With the waves, until nobody needs it any more: then it goes down.
class Floats : public Component {
public:
    float Draught = 0;  ///< Metres of it that are in the water.

private:
    // The roll is laid upon this first rotation in each frame. Upon the current one it would add
    // up, and the boat would turn over and over.
    void OnStarted() override { _turn = Object()->Rotation(); }
    void OnFrame() override {
        constexpr float Heave = 0.16f, Roll = 4, Sinks = 0.12f;  // metres, degrees, m/s
        // Without a parent it no longer belongs to a quest. From 0.25 m it is 1.45 m deep after
        // ten seconds, more than the 1.25 m to the top of its keel.
        if (!Object()->Parent()) Draught += Sinks * Time::Delta();
        // Cut down while still a double: after hours of play a float would be too coarse for a
        // smooth sine.
        const float time = float(std::fmod(Time::Now(), 1000.));
        const Vec3 here = Object()->Position();
        // Just the height is set anew; x and z stay as they are. The three waves take about 5.7, 7
        // and 9 seconds, so the movement doesn't repeat soon.
        Object()->SetPose({{here.x, game::WaterManager::WATER_LEVEL - Draught + Heave * std::sin(time * 1.1f), here.z},
                           _turn * FromEuler(Roll * std::sin(time * 0.9f), 0, 1.5f * Roll * std::sin(time * 0.7f))});
    }
    Quat _turn = NoRotation;
};

/// Keel up.
void AddHull(const Ref<SceneObject>& place) {
    using namespace modelling;
    constexpr modelling::Ink Bottom{0xC8472F, Finish::Coat}, Band{0xF2EEE4, Finish::Coat}, Wood{0x8A5E3C};
    const Ref<SceneObject> hull = NewObject("keel", place);
    // The height given here doesn't last, as Floats sets it from the water level. The rotation
    // does: Floats keeps it as its rest position.
    hull->SetLocalPose({{6, 0, 5}, FromEuler(5, 28, 12)});
    hull->Add<Floats>()->Draught = 0.25f;
    hull->Add<Outlives>();
    // One side of a cross-section, from the middle out to the edge and back to the middle at the
    // top. Both ends lie at x = 0, where the two sides can meet.
    const auto half = [](float wide, float high) {
        return std::vector<Vec2>{
            {0, 0}, {wide, 0}, {wide * 0.94f, high * 0.45f}, {wide * 0.55f, high * 0.85f}, {0, high}};
    };
    Model boat;
    // Five sections along z make a boat of 7.7 m, broadest at -1.6 and almost a point at 4.1.
    boat += Skin({{-3.6f, half(1.1f, 0.9f)},
                  {-1.6f, half(1.4f, 1.05f)},
                  {1, half(1.3f, 1)},
                  {3, half(0.7f, 0.75f)},
                  {4.1f, half(0.05f, 0.35f)}},
                 Bottom)
                .Dye(Band, [](Vec3, Vec3 middle) { return middle.y < 0.42f; });
    // Begins at 0.7 m, below the top of the hull along its whole length, so no gap shows between
    // the two.
    boat += Box({-0.06f, 0.7f, -3.4f}, {0.06f, 1.25f, 2.6f}, Wood);
    Assemble(boat, Surfaces("keel"), hull.Raw());
}

Ref<SceneObject> MakeFlare() {
    const Ref<SceneObject> flare = NewTemplate("flare");
    Add(Rocket, flare)->Shape.Axis = Normalised(Vec3(0.08f, 1, 0.05f));
    // Longer than the rocket burns, which is 8.5 seconds at most.
    flare->Add<GoesAfter>()->Seconds = 12;
    return flare;
}

Ref<SceneObject> MakeQuest() {
    const Ref<SceneObject> object = NewTemplate("swimmers");
    const auto quest = object->Add<game::SwimRescueQuest>();
    // The boat lies about 7.8 m from the middle, so it is inside this circle.
    quest->spawnRadius = 16;
    quest->Fault = Say("call/hospital");
    quest->TimerBar = {"swimmers", "time", 0};
    quest->SwimRescueBar = {"swimmers", "count", 0};
    quest->rescueScreenMarker = AddMarker(object, "somebody in the water", "swim");
    quest->medicScreenMarker = AddMarker(object, "hospital", "cross");
    for (const auto& marker : {quest->rescueScreenMarker, quest->medicScreenMarker}) marker->Object()->SetActive(false);

    quest->Medics = object->Add<game::Onlookers>();
    const auto cries = object->Add<CriesForHelp>();
    cries->About = "adrift";
    // Asks the object it is given, and captures nothing. This way each copy of the template finds
    // its own swimmers and not those of the template.
    cries->Who = [](const SceneObject& quest) { return quest.Get<game::SwimRescueQuest>()->Swimmers(); };

    // On an object of its own, so that what is added below acts on the smoke and not on the whole
    // quest.
    const Ref<ParticleSystem> thread = Add(Thread, NewObject(Thread.Name, object));
    thread->Shape.Axis = Normalised(Vec3(0.16f, 1, 0.08f));  // the wind comes from the sea
    thread->Object()->Add<HasBegun>();
    thread->Object()->Add<Outlives>();
    AddHull(object);
    const auto horn = object->Add<Calls>();
    horn->Sound = "life/ship";
    horn->Every = {26, 34};
    // A second component of the same kind, with its own pause. The pause is longer than a rocket
    // burns, so one is out before the next rises.
    const auto flares = object->Add<Calls>();
    flares->Shows = {"swimmers", "flare", 0};
    flares->Every = {9, 11};
    return object;
}

/// Off the shore, between the two lanes of the boats. Seen from the city's middle, in degrees from north.
Vec3 OffShore(float direction) {
    constexpr float Away = 190, Step = 5;  // metres
    const Vec3 way = AngleAxis(direction, Up) * Forward;
    // Starts at the map's edge and goes outwards in steps of 5 m. The distance to the shore is
    // negative at sea, so it stops at the first step that is 190 m off or more. The direction has
    // to lead to open water, or the loop finds no end.
    float out = CityMap::Edge;
    while (CityMap::MainShoreDistance(Vec2(way.x, way.z) * out) > -Away) out += Step;
    return way * out + Up * CityMap::SeaLevel;
}
constexpr float Directions[] = {66, 116, 152, 166, 199};  // near the hospital, and not where pier and bridges are

void AddTo(game::SideQuestManager& manager) {
    manager.WaterRescuePreset = {"swimmers", "quest", 0};
    for (const float direction : Directions) {
        const Ref<SceneObject> water = NewObject("where a boat turns over", manager.Object());
        // Just a position at sea level: the direction of the place doesn't follow the coast.
        water->SetPosition(OffShore(direction));
        manager.WaterRescuePoint.push_back(water);
    }
}

Ref<SceneObject> MakeCount() {
    constexpr Vec2 Size{342, 76};  // canvas units
    const Ref<SceneObject> bar =
        MakeIncidentBar({.Stages = {"swim", "cross"}, .Lost = "skull", .HasTime = false, .HasTotal = true});
    // The bar has to have its LayoutElement already; this just changes the preferred size.
    bar->Get<LayoutElement>()->Set({.Preferred = Size});
    return bar;
}

// The quest shows two bars that complete each other: "time" has no stages, and "count" has no
// time. The keys are those that MakeQuest names.
std::vector<game::PrefabHolder::Container> MakeParts() {
    return {{"quest", {MakeQuest()}},
            {"flare", {MakeFlare()}},
            {"time", {MakeIncidentBar({.Stages = {}})}},
            {"count", {MakeCount()}}};
}

const Category<game::PrefabHolder> Parts{"swimmers", MakeParts};
const Incident Added{game::SideQuestType::WaterRescue, AddTo};

}  // namespace
}  // namespace content
