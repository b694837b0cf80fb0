// The other wing, on the day on which a child has hidden there. It begins loudly and ends without a sound.
#include "content/rooms/Wing.h"
#include "content/effects/Effects.h"
#include "content/foes/Tells.h"
#include "content/modelling/Assembly.h"
#include "content/players/Hands.h"
#include "content/rooms/Confines.h"
#include "content/rooms/Fragile.h"
#include "content/rooms/Indoors.h"
#include "content/rooms/Kit.h"
#include "content/rooms/Rooms.h"
#include "content/rooms/west/Crane.h"
#include "content/rooms/west/Held.h"
#include "content/rooms/west/Rooms.h"
#include "content/rooms/west/Shells.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Routine.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Scene.h"
#include "game/enemies/Orderly.h"
#include "game/foundation/Controls.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/VyrnState.h"
#include "game/people/CityAmbience.h"
#include "game/rooms/SpawnRoomQuest.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"

namespace content::laboratory {

using namespace engine;
using namespace west;
using game::VyrnState;

namespace {

constexpr Mood Alarmed{{1, 0.88f, 0.84f}, {0.13f, 0.115f, 0.14f}, 0.46f},
    Lilac{{0.74f, 0.70f, 1}, {0.13f, 0.125f, 0.21f}, 0.46f}, Violet{{0.80f, 0.78f, 1}, {0.11f, 0.11f, 0.19f}, 0.46f},
    Hushed{{0.50f, 0.56f, 1}, {0.035f, 0.045f, 0.09f}, 0.16f};

/// As soon as he has said that one should be quiet, it comes towards him, and who has struck it stands behind.
class LoudDoor : public Component {
public:
    std::vector<Ref<SceneObject>> Behind;

private:
    void OnStarted() override { StartRoutine(Burst()); }

    Routine Burst() {
        constexpr double Whispers = 5.4;  // seconds
        constexpr float Near = 16;        // metres
        co_await Until([this] {
            const Vec3 hero = game::GameManager::Instance()->VyrnPosition();
            return !game::VyrnState::Instance()->cutsceneMode && Distance(hero, Object()->Position()) < Near;
        });
        // The first wait is 5.4 - 1.1 = 4.3 seconds, the second 1.1, and each ends with a blow. So
        // the second blow falls together with the flight of the door, 5.4 seconds after he came
        // near.
        for (const double knocks : {Whispers - 1.1, 1.1}) {
            co_await Seconds(knocks);
            game::AudioPlayer::PlayAudio({"destruction", "metal"}, Object()->Position() + Up, 1, 0.6f, 12, 90);
            game::CameraFeel::CameraShake("impact", "punch", 0);
        }
        Fly();
        for (const Ref<SceneObject>& machine : Behind)
            if (machine) machine->Get<game::Orderly>()->SetEnabled(true);
        Object()->SetActive(false);
    }

    // Builds a second leaf as a body of its own instead of loosening the one that stands, which
    // carries this component and its routine. Door and hero are both thrown against the door's
    // forward axis, towards the corridor.
    void Fly() const {
        constexpr float Lies = 40;  // seconds
        const Vec3 back = -Object()->Forward(), middle = Object()->Position() + Up * (DoorHigh / 2);
        modelling::Model leaf;
        DoorLeaf(leaf);
        static const modelling::Surfaces surfaces("a door that flies", "PLACE");
        const Ref<SceneObject> door = NewObject("door");
        door->SetPose({Object()->Position() + back * 0.4f, Object()->Rotation()});
        door->SetLayer(game::Layers::DestroyedProp);
        modelling::Assemble(leaf, surfaces, door.Raw());
        const auto box = door->Add<BoxCollider>();
        box->SetCenter({0, DoorHigh / 2, 0});
        box->SetSize({DoorWide - 0.3f, DoorHigh - 0.2f, 0.4f});
        const auto body = door->Add<RigidBody>();
        body->Mass = 400;
        body->IsInterpolated = true;
        // Set as a velocity, so the mass of 400 doesn't slow the start; it counts only when the
        // leaf hits something.
        body->SetVelocity(back * 9.f + Up * 3.5f);
        body->SetAngularVelocity(Object()->Right() * 1.6f);
        // The wreck hangs under no wing, so it has to be removed by itself.
        Destroy(door, Lies);
        foes::ShowEffect("smoke puff", middle, 1.1f), foes::ShowEffect("power sparks", middle, 1.6f);
        foes::SlowDown();
        game::AudioPlayer::PlayAudio({"destruction", "wall"}, middle, 1, 0.9f, 14, 150);
        game::CameraFeel::CameraShake("impact", "flash", 4);
        game::VyrnController::Instance()->AddForce(back * 7.f);
    }
};

/// Among the shells nobody runs or hovers, and one hears nothing of the city. He doesn't know why.
class OnTiptoe : public Component {
    // Hush is called only when he crosses z = 21, in either direction, but hovering is undone in
    // each frame, since he can begin it at any time.
    void OnFrame() override {
        const bool isAmongThem = Object()->ToLocal(game::GameManager::Instance()->VyrnPosition()).z > Quiet.From;
        if (isAmongThem != _isHushed) Hush(isAmongThem);
        VyrnState& hero = *game::VyrnState::Instance();
        if (isAmongThem && hero.state == VyrnState::State::Hover) hero.state = VyrnState::State::Locomotion;
    }
    // Gives back what Hush has taken if the wing is switched off while he is inside. When the
    // scene itself is being left, no sound is faded or destroyed any more, but the held control is
    // let go in any case.
    void OnDisabled() override {
        if (_isHushed && !Scene::Leaving()) Hush(false);
        _feet.Rest();
    }

    // Works both ways: true holds the walking control, fades the city to 0 within 1.6 seconds
    // unless a film runs, and starts the loop; false undoes this. The source is kept, since the
    // loop ends only when its object is destroyed.
    void Hush(bool hushed) {
        constexpr float Takes = 1.6f, Loudness = 0.5f;  // seconds
        _isHushed = hushed;
        _feet.Hold(game::Controls::Walk, hushed);
        const bool isFilm = game::VyrnState::Instance()->cutsceneMode;  // it brings the city back itself
        if (const auto city = game::CityAmbience::Instance(); city && !isFilm)
            city->FadeAllAmbience(hushed ? 0.f : 1.f, Takes);
        if (hushed)
            _stillness = game::AudioPlayer::PlayAudioLoop("film", "stillness", 0, Loudness);
        else if (_stillness)
            Destroy(_stillness->Object());
    }

    Hands _feet;
    Ref<AudioSource> _stillness;
    bool _isHushed = false;
};

/// Whoever comes with the door waits behind it.
std::function<void(const Ref<SceneObject>&)> Behind(const Ref<LoudDoor>& door) {
    // Called with the machine that has arrived: it disables it and lists it with the door, whose
    // routine enables it again when the leaf flies. Without a door the machine stays awake.
    return [door](const Ref<SceneObject>& machine) {
        if (!door) return;
        machine->Get<game::Orderly>()->SetEnabled(false);
        door->Behind.push_back(machine);
    };
}

// Adds the rooms, niches, hall and doorways first, then leaves out spots round what stands on
// them, and lays the floor last, when the list is complete.
void LayFloor(const Ref<SceneObject>& wing) {
    Floor floor;
    for (const Room* room : {&Corridor, &Reception, &Nursery, &Quiet}) floor.Add(*room);
    floor.Add(west::Niches), floor.AddRound(west::Hall - 0.3f), floor.AddDoor(Entrance);
    for (const float door : west::DoorsAt) floor.AddDoor(door);
    // The two light boxes of PutThings stand at these points; both places have to change together.
    for (const float side : {-1.f, 1.f}) floor.Leave({side * 5.6f, -53}, 2);
    for (const Vec2& frost : FrostPlaces) floor.Leave(frost, 1.1f);
    for (const Vec2& cot : CotPlaces) floor.Leave(cot, 1.2f);
    for (const Vec2& turret : TurretPlaces) floor.Leave(turret, 2);
    floor.Lay(wing);
}

void PutLamps(const Ref<SceneObject>& wing) {
    constexpr Color Red = Color::Hex(0xFF4A34), Warm = Color::Hex(0xFFD9A0), Cold = Color::Hex(0xB9A8FF);
    AddLamp(wing, {0, 4.2f, -70}, Red, 9, 1.9f);
    for (const float side : {-1.f, 1.f}) AddLamp(wing, {side * 8.4f, 4.4f, -53}, Red, 9, 2);
    AddLamp(wing, {0, 1.2f, west::DoorsAt[0] - 4.5f}, Warm, 7.5f, 1.8f);
    AddLamp(wing, {0, 7, 0}, Cold, 22, 1.4f);
    AddLamp(wing, {0, 2.6f, Quiet.To - 0.6f}, Cold, 15, 2.8f);
}

void PutThings(const Ref<SceneObject>& wing) {
    static const Ref<SceneObject> film = MakeFragile(
        {"two hearts", TwoHearts, BrokenLightBox, {4, 3, 0.3f}, "power sparks", Color::Hex(0xA8DCFF), 1.2f});
    for (const float side : {-1.f, 1.f}) Instantiate(film, wing)->SetLocalPosition({side * 5.6f, 0, -53});
    for (int i = 0; i < 5; ++i)
        for (const float side : {-1.f, 1.f}) {
            // The pairs stand at z = 25, 30.6, 36.2, 41.8 and 47.4, all short of the room's end at
            // 52.
            const float z = Quiet.From + 4 + 5.6f * float(i);
            Build(EmptyTank, wing, {side * 6.1f, 0, z});
            // Odd pairs stand half a metre further out, and the right shell 1.8 m further along
            // than the left, so they don't face each other exactly. For i = 1 on the right: x =
            // 3.9, z = 30.6 + 2.2 = 32.8, turned by -90 towards the middle.
            PutShell(wing, {side * (3.4f + 0.5f * float(i % 2)), 0, z + (side > 0 ? 2.2f : 0.4f)}, -90 * side);
        }
    HangCraneHook(wing, {1.8f, 23.9f, -4});
}

/// Two who come with the door, and whoever heard it. Then those who hang over a child's footprints: he decides whom he
/// wakes, and when. Under the dome two turrets, which no fist reaches as long as others stand before them. At last what
/// the laboratory keeps for stars.
std::vector<Wave> WavesOf(const Ref<SceneObject>& wing, const Ref<LoudDoor>& door) {
    // Not a mere lookup: each call puts a frost into the wing. So it is called once for each
    // place, and the machines that hang there share what it returned.
    const auto frost = [&](int i) {
        return PutFrost(wing, {FrostPlaces[size_t(i)].x, 0, FrostPlaces[size_t(i)].y}, i + 1)->Holds();
    };
    const auto first = frost(0), second = frost(1), third = frost(2);
    const auto hangs = [](const char* foe, Vec2 at, float turn, const auto& held) {
        return Comer{foe, -1, {at.x, 0, at.y}, 0, 100, turn, held};
    };
    const auto turret = [](Vec2 at) { return Comer{"turret", -1, {at.x, 0, at.y}, 0, 100, 180, {}, true}; };
    // The number at the head of a wave counts the three volumes of the chain: 0 is corridor and
    // reception, 1 the nursery, 2 the hall. A comer with -1 brings its own place; one with 0 to 3
    // has none and takes that entry of the niches.
    return {{0,
             {{"porter", -1, {-1.3f, 0, -60.2f}, 0.4f, 100, 180, Behind(door)},
              {"porter", -1, {1.3f, 0, -59.6f}, 0.9f, 100, 180, Behind(door)}}},
            {0,
             {{"orderly", 0, {}, 0.2f}, {"orderly", 1, {}, 0.8f}, {"orderly", 2, {}, 1.8f}, {"orderly", 3, {}, 3}},
             true},
            {1,
             {hangs("orderly", {-3.4f, -39.2f}, 110, first), hangs("orderly", {-3.1f, -35.8f}, 70, first),
              hangs("orderly", {3.7f, -33.9f}, 250, second), hangs("porter", {3.9f, -30.2f}, 290, second),
              hangs("orderly", {-2.6f, -28.2f}, 120, third), hangs("orderly", {-2.2f, -24.6f}, 75, third),
              hangs("orderly", {2.4f, -24.9f}, 270, third)},
             true},
            {2,
             {turret(TurretPlaces[0]),
              turret(TurretPlaces[1]),
              {"orderly", -1, {-5, 0, -1}, 1.2f, 17},
              {"orderly", -1, {5, 0, -1}, 1.6f, 17},
              {"orderly", -1, {2, 0, 5}, 3, 19},
              {"orderly", -1, {-2, 0, 6}, 5, 19}},
             false,
             true},
            {2, {{"mech", -1, {0, 0, 4}}}, false, true},
            {2, {{"mech", -1, {-5, 0, 6}}, {"drone", -1, {8, 0, 6}}}, true}};
}

}  // namespace

// Places are given in the wing's own space, before its turn of 90 degrees, so z runs along the
// walk throughout. The entrance has to exist before WavesOf, which ties the first two porters to
// it, and the fights have to be added before the first of them can be told to start.
Wing AddWestWing() {
    Wing made;
    made.Turn = 90;
    made.Until = Quiet.To - 1;
    const Ref<SceneObject> wing = made.Object = NewWing("laboratory fights, west", made.Turn);
    for (const auto form : {west::Walls, west::Chalk, Cots, west::Ceilings, Footprints, west::Surroundings, LastLight})
        Build(form, wing);
    made.Beyond = Build(Beyond, wing);
    LayFloor(wing);
    PutLamps(wing);
    PutThings(wing);
    const Ref<SceneObject> leaf = Build(DoorLeaf, wing, {0, 0, Entrance});
    Build(EyeOfDoor, leaf, {0, 3.2f, 0})->Find("open")->SetActive(false);
    const auto entrance = leaf->Add<LoudDoor>();
    // Middle and size of each fight's volume. Along z they cover -70.5 to -43.5, -42.5 to -20.5
    // and -15.5 to 18.5, so the first two end exactly at their doors.
    Chain chain(wing, west::Niches,
                {{{0, 1, -57}, {24, 8, 27}}, {{0, 1, -31.5f}, {27, 8, 22}}, {{0, 1, 1.5f}, {40, 12, 34}}},
                {west::DoorsAt.begin(), west::DoorsAt.end()});
    // The last three numbers are z = -69, -40 and -16, each a few metres inside its room.
    made.Add(chain, WavesOf(wing, entrance), {Corridor.From + 5, Nursery.From + 3, -west::Hall + 4});
    wing->Add<OnTiptoe>();
    const auto confines = wing->Add<Confines>();
    confines->Rooms = {Corridor, Reception, Nursery, Quiet};
    confines->Hall = west::Hall;
    confines->LastRoom = made.LastRoom;
    const auto indoors = wing->Add<Indoors>();
    // Four moods for three doors: one for each stretch between them, in the order in which one
    // walks through.
    indoors->Moods = {Alarmed, Lilac, Violet, Hushed};
    indoors->Doors = {west::DoorsAt.begin(), west::DoorsAt.end()};
    made.Lighting = indoors->Lighting;
    made.First[0]->AutoStart = true;
    return Wing::Latest = made;
}

}  // namespace content::laboratory
