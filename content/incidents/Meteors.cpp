// Burning stones come out of the sky, each with a dark line behind it. Where one will strike, a ring closes.
#include "content/Offered.h"
#include "content/effects/Effects.h"
#include "content/effects/Emitter.h"
#include "content/effects/Flash.h"
#include "content/foes/Tells.h"
#include "content/incidents/Incidents.h"
#include "content/modelling/Assembly.h"
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/staging/Film.h"
#include "content/texts/Texts.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/SoundClip.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Scene.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/MapMarker.h"
#include "game/hud/ScreenMarker.h"
#include "game/quests/HousesAround.h"
#include "game/quests/MeteorInstance.h"
#include "game/quests/MeteorQuest.h"
#include "game/quests/Onlookers.h"
#include "game/quests/SideQuestManager.h"
#include "game/sky/fog/TAVROFogZone.h"

namespace content {

using namespace engine;

namespace {

constexpr float Speed = 60;              // m/s: one has nine seconds to reach it
constexpr float High = 430, Steep = 52;  // metres above the streets; degrees below the horizon
constexpr Vec2 Wide{240, 150};           // metres of the sky that they come from
constexpr Color Ember = Color::Hex(0xFF7A24);

// clang-format off
const Emitter Burns{.Name = "flames", .Count = 70, .Streams = true, .Radius = 2.6f, .Spread = 180, .Speed = {0.5f, 4},
                    .Life = {0.2f, 0.42f}, .Size = {2.2f, 3.6f}, .Growth = Curve{{0, 0.8f}, {0.3f, 1}, {1, 0.4f}},
                    .Wear = Curve{{0, 0.1f}, {1, 0.95f}}, .Heat = Curve{{0, 1.3f}, {0.6f, 0.8f}, {1, 0.25f}},
                    .From = Color::Hex(0x403333), .To = Color::Hex(0x332E2E)};
// A puff lives 6 to 8.5 seconds, and in that time the stone flies 360 to 510 metres, which sets
// how long the line grows. The heat is gone after an eighth of its life, so just the part next to
// the stone glows.
const Emitter DarkLine{.Name = "line of smoke", .Count = 17, .Streams = true, .Radius = 0.8f, .Spread = 180,
                       .Speed = {0.2f, 1.5f}, .Life = {6, 8.5f}, .Size = {3, 4.4f}, .Drag = 0.3f,
                       .Growth = Curve{{0, 0.7f}, {0.06f, 1}, {1, 2.6f}}, .Wear = Curve{{0, 0.05f}, {0.6f, 0.25f}, {1, 0.98f}},
                       .Heat = Curve{{0, 0.9f}, {0.07f, 0.3f}, {0.12f, 0}}, .From = Color::Hex(0x3C3638), .To = Color::Hex(0x8A868C)};
const Emitter Glints{.Name = "sparks", .Of = Emitter::Stuff::Sparks, .Count = 30, .Streams = true, .Radius = 2.5f, .Spread = 60,
                     .Speed = {4, 14}, .Life = {0.5f, 1.3f}, .Size = {0.08f, 0.16f}, .Drag = 0.8f,
                     .Heat = Curve{{0, 8}, {0.6f, 3}, {1, 0}}, .From = Color::Hex(0xFFC978), .To = Color::Hex(0xFF8038)};
// clang-format on

// ---- a stone ----

modelling::Model Stone() {
    using modelling::Ink, modelling::Finish;
    constexpr Ink crust{0x3A302E}, hot{0xFF8A34, Finish::Gem}, white{0xFFE2A0, Finish::Glow};
    modelling::Model stone;
    // White is dyed last because its faces pass the first test as well: a normal with z at 0.8 is
    // above both 0.25 and 0.75. The glowing side looks along z, the way the stone flies.
    stone += modelling::Rock({6.4f, 5.6f, 6.8f}, 5, crust, 18)
                 .Dye(hot, [](Vec3 normal, Vec3) { return normal.z > 0.25f; })
                 .Dye(white, [](Vec3 normal, Vec3) { return normal.z > 0.75f; });
    return stone;
}

/// Turns over and over.
class Tumbles : public Component {
    // Takes the angle from the clock instead of adding to it, so frame rate does not matter and a
    // full turn takes about 3.3 seconds. It overwrites the local rotation, which is why it sits on
    // the rock and not on the object that has to keep its course.
    void OnFrame() override {
        constexpr float Rolls = 110;  // degrees a second; its hot side stays ahead
        Object()->SetLocalRotation(FromEuler(0, 0, Rolls * float(Time::Now())));
    }
};

struct Looks {
    Ref<SceneObject> Stone;
    Ref<ParticleSystem> Trail;
};
// Hangs the rock and the trail below the object, with flames and sparks below the trail. The rock
// has to be added first, because GoOut takes the first child for it.
Looks AddLooks(const Ref<SceneObject>& object) {
    // Static, so the surfaces are made once and shared by every stone built here.
    static const modelling::Surfaces surfaces("meteor");
    Looks looks;
    looks.Stone = modelling::Assemble(Stone(), surfaces, object.Raw());
    looks.Stone->Add<Tumbles>();
    const Ref<SceneObject> trail = NewObject("trail", object);
    looks.Trail = Add(DarkLine, trail);
    Add(Burns, NewObject("flames", trail));
    // Turned against the flight, so the sparks fly off behind.
    Add(Glints, NewObject("sparks", trail))->Shape.Axis = -Forward;
    return looks;
}

// Looks alone, with no body, collider or health. The omens and the films move such stones
// themselves, and nothing can hit them.
Ref<SceneObject> MakeLooks() {
    const Ref<SceneObject> object = NewTemplate("falling stone");
    AddLooks(object);
    return object;
}

/// Says where it will strike, as long as it falls.
class Announces : public Component {
    // Uses the MeteorInstance at once and without a test, so that has to be on the object before
    // this component is added.
    void OnCreated() override {
        const auto meteor = Object()->Get<game::MeteorInstance>();
        meteor->OnAimed.Add(this, &Announces::Mark);
        meteor->OnExploded.Add(this, [this](bool) { Forget(); });
    }
    // Takes the ring away also when the stone is removed without exploding, as when the quest is
    // cleared.
    void OnDestroyed() override { Forget(); }
    void Mark(Vec3 place, float seconds) {
        constexpr float Radius = 14;  // metres
        // A stone that is aimed a second time would otherwise leave its first ring on the ground.
        Forget();
        _mark = foes::MarkGround(place, Radius, seconds, Ember);
    }
    // Can be called again at any time, since the reference is cleared after the ring is destroyed;
    // an explosion followed by OnDestroyed does just that.
    void Forget() {
        if (_mark) Destroy(_mark->Object());
        _mark = nullptr;
    }
    Ref<foes::GroundMark> _mark;
};

// Size scales the object and its health, not its mass: at 1.9 the health is 70 * 1.9 = 133.
Ref<SceneObject> MakeMeteor(float size) {
    constexpr float Size = 3.2f, Flames = 8, Mass = 5000;  // metres, kg
    constexpr float Holds = 70;                            // health: less than a second of his beam
    const Ref<SceneObject> object = NewTemplate("meteor");
    object->SetLocalScale(size);
    const Looks looks = AddLooks(object);
    const auto body = object->Add<RigidBody>();
    body->Mass = Mass;
    // The nine seconds rest on an even speed along a straight line, which gravity would change.
    body->UsesGravity = false;
    object->Add<SphereCollider>()->SetRadius(Size);

    const auto target = object->Add<game::VyrnCombatTarget>();
    target->Health = Holds * size;
    target->Priority = 2;
    const auto burns = object->Add<game::VyrnLaserTarget>();
    // Brings in the wider sphere of flames, which sits on the rock, a child of this object.
    // Without it the beam would have to meet the small sphere of the body.
    burns->SyncWithVyrnCombat = burns->IncludeChildColliders = true;
    const auto flames = looks.Stone->Add<SphereCollider>();  // no eye follows a small thing that is so fast
    flames->SetRadius(Flames);
    // A trigger, so that the flames can be aimed at but do not bump into houses 8 metres from the
    // middle.
    flames->SetTrigger(true);

    const auto meteor = object->Add<game::MeteorInstance>();
    meteor->ExplodeParticle = {"meteors", "bursts", 0};
    meteor->MeteorMesh = looks.Stone;
    meteor->MeteorParticles = looks.Trail;
    meteor->Speed = Speed;
    object->Add<Announces>();

    const auto roar = object->Add<AudioSource>();
    roar->Resource = Resources::Load<Sound>("sounds/destruction/fire-loop");
    roar->Loop = roar->PlayWhenEnabled = roar->Positional = true;
    roar->Pitch = 0.6f;
    roar->MinDistance = 40;
    roar->MaxDistance = 500;
    return object;
}

/// Fire, and a wide rain of sparks.
Ref<SceneObject> MakeBurst() {
    // clang-format off
    static const Emitter Rain{.Name = "rain of sparks", .Of = Emitter::Stuff::Sparks, .Count = 220, .Over = 0.1f, .Radius = 2,
                              .Speed = {18, 55}, .Life = {1, 2.6f}, .Size = {0.1f, 0.22f}, .Drag = 0.9f, .Gravity = 0.7f,
                              .Heat = Curve{{0, 9}, {0.6f, 4}, {1, 0}}, .From = Color::Hex(0xFFD890), .To = Color::Hex(0xFF7A24)};
    // clang-format on
    constexpr float Larger = 2.6f;
    const Ref<SceneObject> burst = NewTemplate("meteor bursts");
    Add(Rain, burst);
    // Only the explosion is enlarged. The sparks belong to the parent, which keeps its scale, so
    // their sizes and speeds hold as written above.
    Instantiate(Effect("explosion"), burst)->SetLocalScale(Larger);
    return burst;
}

// ---- before anybody is there ----

/// One sees from everywhere that something is wrong with the sky: small stones that burn up above the roofs, one after
/// the other, until it begins in earnest.
class Omens : public Component {
    static constexpr int Count = 3;
    // In 5.2 seconds a stone flies 312 metres and sinks about 246 of them, so one from the middle
    // of the launch plane goes out some 184 metres up. Rests has to stay longer than Lasts, or a
    // slot would be filled anew while its stone still flies.
    static constexpr float Lasts = 5.2f,
                           Rests = 9;  // seconds: it burns up high above the roofs; its line stays a while

    // Spreads the three evenly over one round, at -2.6, 0.4 and 3.4 seconds from now. The first is
    // thus half way down its path as soon as the quest starts.
    void OnStarted() override {
        for (int i = 0; i < Count; ++i) {
            _stones[size_t(i)].Begins = Time::Now() + double(i) * Rests / Count - Lasts / 2;
            _stones[size_t(i)].From = Place();
        }
    }
    void OnFrame() override {
        const auto quest = Object()->Get<game::MeteorQuest>();
        // The flag is touched only once it rains, and exchange sets it while returning the old
        // value, so the message comes a single time.
        if (quest->IsRaining() && !std::exchange(_hasBegun, true)) SayHow();
        for (Falling& one : _stones) {
            const double age = Time::Now() - one.Begins;
            // No new omens once it rains, but those in the air finish their fall. The age is still
            // the old one in this frame, so a renewed stone appears in the next.
            if (age > Rests && !quest->IsRaining()) one = {.From = Place(), .Begins = Time::Now()};
            // A negative age means that its turn has not come yet; nothing is there to put out.
            if (age < 0 || age > Lasts) {
                if (one.Stone && age > 0) GoOut(one);
                continue;
            }
            if (!one.Stone) one.Stone = Begin(one.From);
            const Quat way = quest->MeteorLaunchPosition->Rotation();
            // Worked out from the age and not step by step, so a slow frame does not shorten the
            // path: at 2.6 seconds it is 156 metres along.
            one.Stone->SetPosition(one.From + way * Forward * (Speed * float(age)));
        }
    }
    // Begin gives the stones no parent, so those still flying have to be put out here when the
    // quest goes.
    void OnDestroyed() override {
        for (Falling& one : _stones)
            if (one.Stone) GoOut(one);
    }

    static void SayHow() {
        constexpr float Stays = 3;  // seconds
        if (const auto messages = game::CelebrationBox::Instance())
            messages->CreateBox(Say("call/Meteor/how"), {}, {}, Stays, -1);
    }
    Vec3 Place() const { return Object()->Get<game::MeteorQuest>()->GetRandomPositionInPlane(); }
    Ref<SceneObject> Begin(Vec3 from) const {
        const Quat way = Object()->Get<game::MeteorQuest>()->MeteorLaunchPosition->Rotation();
        return game::SelectorSpawner::SpawnSelector({"meteors", "looks", 0}, {from, way});
    }
    // One slot for a stone that comes again and again. Stone is null while none is in the air, and
    // Begins may lie ahead of now.
    struct Falling {
        Vec3 From{0};
        double Begins = 0;
        Ref<SceneObject> Stone;
    };
    // Removes the rock at once but leaves the smoke hanging. Nine seconds is just longer than the
    // 8.5 that a puff can live, so the line fades before its object is destroyed. The slot is
    // cleared so that the next frame does not repeat it.
    static void GoOut(Falling& one) {
        constexpr float Hangs = 9;  // seconds
        for (const Ref<ParticleSystem>& part : one.Stone->InChildren<ParticleSystem>()) part->Stop();
        Destroy(Ref<SceneObject>(one.Stone->Children().front()));
        Destroy(one.Stone, Hangs);
        one.Stone = nullptr;
    }
    std::array<Falling, Count> _stones;
    bool _hasBegun = false;
};

// ---- how it begins ----

/// A stone of the film; `aside` metres to the right of the middle of the sky, so many seconds later than the first.
staging::Thing& Falls(staging::Screenplay& s, const Pose& sky, Vec2 aside, float later) {
    const Ref<SceneObject> stone = Instantiate(game::SelectorSpawner::GetPrefab("meteors", "looks"), s.Stage());
    // Captures by copy, since the film asks for the pose long after this function has returned.
    return s.Brings(stone, [=](float t) {
        // Films run the stones at 1.3 * 60 = 78 m/s. Before its time a stone is already moving,
        // only further back: with a delay of 0.4 it starts 31 metres behind its point in the sky.
        return Pose{sky.ToWorld({aside.x, aside.y, 1.3f * Speed * (t - later)}), sky.Rotation};
    });
}

// Zero along z and 90 along x, the same sense in which FromEuler turns Forward in FreeSide.
float CompassOf(Vec3 way) { return Degrees(std::atan2(way.x, way.z)); }

/// With the first one down to the roofs.
void WithTheFirst(staging::Screenplay& s) {
    const auto quest = Scene::First<game::MeteorQuest>();
    if (!quest) return;
    const Pose sky{quest->MeteorLaunchPosition->Position(), quest->MeteorLaunchPosition->Rotation()};
    const staging::Thing& first = Falls(s, sky, {0, 0}, 0.4f);
    Falls(s, sky, {60, 30}, 1.2f);
    Falls(s, sky, {-80, 10}, 0.9f);
    // Looks from the side the stone comes from, 14 degrees off its path, so that one sees past it
    // towards the ground.
    s.Cut("with it", staging::Frame(first.Place(), 34)
                         .Lens(24)
                         .From(CompassOf(sky.Rotation * -Forward) + 14)
                         .Above(16)
                         .Frame(0.5f, 0.55f)
                         .Circles(20)
                         .Shaky(0.9f)
                         .Stop(11));
    s.Sound("destruction/fire-loop", 0.9f, 3.2f);
    // As long as the sound. By then the first stone is 78 * 2.8, about 218 metres, past its point
    // in the sky.
    s.Wait(3.2f);
}

/// From where one sees a place in the sky past the towers, so far off and so far below it; best from that side.
float FreeSide(Vec3 place, float compass, float away, float below) {
    constexpr float Room = 30;  // metres beside the camera
    // Ordered from the wanted side outwards, left and right in turn, so the first free one is also
    // among those that turn the least.
    for (const float turn : {0.f, 15.f, -15.f, 30.f, -30.f, 45.f, -45.f, 60.f, -60.f, 90.f, -90.f}) {
        const Vec3 eye = place + FromEuler(0, compass + turn, 0) * Forward * away - Up * below;
        float free = Distance(eye, place);
        // Both have to hold: no house within 30 metres of the camera, and no building between it
        // and the place.
        if (!game::HousesAround::At(eye, Room) &&
            !game::TavroChunksGlobal::BuildingOnWay(eye, Normalised(place - eye), free))
            return compass + turn;
    }
    // Nothing was free, so the wanted side is used even though a house may be in the picture.
    return compass;
}

/// From a street of that quarter: they come straight towards us.
void FromBelow(staging::Screenplay& s) {
    const auto quest = Scene::First<game::MeteorQuest>();
    if (!quest) return;
    const Pose sky{quest->MeteorLaunchPosition->Position(), quest->MeteorLaunchPosition->Rotation()};
    // 200 metres down the path is about 158 metres lower than the launch point, so the stones pass
    // through the picture during the shot.
    const Vec3 middle = sky.Position + sky.Rotation * Forward * 200.f;
    // The third number is the delay in seconds, not a length; the first two are metres across the
    // sky.
    for (const Vec3 stone : {Vec3(0, 0, 0.2f), Vec3(70, 40, 0.8f), Vec3(-60, 60, 1.1f), Vec3(-20, -50, 1.7f)})
        Falls(s, sky, {stone.x, stone.y}, stone.z);
    constexpr float Tall = 190, Below = 150;  // metres; with this lens it is as far off as it is tall
    // Holds a fixed point while the stones move through it. The compass is taken along the flight
    // and not against it, so the camera stands ahead of them and they grow larger.
    s.Cut("below it", staging::Frame([middle](float) { return middle; }, Tall)
                          .Lens(24)
                          .From(FreeSide(middle, CompassOf(sky.Rotation * Forward), Tall, Below))
                          .Above(-Below)
                          .Frame(0.5f, 0.55f)
                          .Pushes(0.05f)
                          .Shaky(0.6f)
                          .Stop(11));
    s.Sound("destruction/fire-loop", 0.7f, 3.2f);
    s.Wait(3.2f);
}

// ---- all of it ----

Ref<SceneObject> MakeMeteors() {
    const Ref<SceneObject> object = NewTemplate("meteors");
    const auto quest = object->Add<game::MeteorQuest>();
    quest->MeteorPrefab = {"meteors", "meteor"};  // one in four is large
    quest->MeteorLaunchPosition = NewObject("where they come from", object);
    // Set back by 430 / tan 52, about 336 metres, so that a stone from the middle of the plane
    // comes down at the quest's own place. Height, angle and distance belong together.
    quest->MeteorLaunchPosition->SetLocalPose({{0, High, -High / std::tan(Radians(Steep))}, FromEuler(Steep, 0, 0)});
    // The scale carries the size of the plane, 240 by 150 metres, within which the stones begin.
    quest->MeteorLaunchPosition->SetLocalScale({Wide.x, Wide.y, 1});
    quest->Cutscenes = {AddFilm(object, "with the first stone", WithTheFirst),
                        AddFilm(object, "stones from below", FromBelow)};
    quest->fogZone = AddAir(object, 900, 250,  // the light of fires under a dark sky
                            {.fogColorStart = {0.42f, 0.26f, 0.16f},
                             .fogColorEnd = {0.30f, 0.17f, 0.12f},
                             .fogDistanceEnd = 2600,
                             .fogHeightEnd = 700});
    quest->MeteorBar = {"meteors", "bar", 0};
    quest->Onlookers = object->Add<game::Onlookers>();
    // Reads the MeteorQuest and its launch position as soon as it starts, so both have to be set
    // up on this object.
    object->Add<Omens>();

    // The map marker is looked up on the object that AddMarker made and also handed to
    // PutCallOnMap.
    quest->QuestMarker = AddMarker(object, "where they fall from", "meteor")->Object()->Get<game::MapMarker>();
    quest->QuestMarker->Selectable = true;
    return object;
}

// The names here are the second part of the selectors used above, so renaming one means changing
// both. The usual meteor is built once and listed three times beside the large one, which sets the
// odds.
std::vector<game::PrefabHolder::Container> MakeParts() {
    const Ref<SceneObject> usual = MakeMeteor(1), large = MakeMeteor(1.9f);
    return {{"looks", {MakeLooks()}},
            {"meteor", {usual, usual, usual, large}},
            {"bursts", {MakeBurst()}},
            {"quest", {MakeMeteors()}},
            {"bar", {MakeIncidentBar({.Stages = {"meteor"}, .Lost = "bricks", .HasTime = false})}}};
}
const Category<game::PrefabHolder> Parts{"meteors", MakeParts};

const Incident Added{game::SideQuestType::Meteor, [](game::SideQuestManager& manager) {
                         // Half the side of the square, so it measures 840 metres across. It hides
                         // the outer Wide, which is the size of the launch plane.
                         constexpr float Wide = 420;  // metres
                         manager.MeteorPreset = {"meteors", "quest", 0};
                         manager.MeteorSpawnArea = MakeIncidentArea(manager, Wide, 0);
                     }};

}  // namespace
}  // namespace content
