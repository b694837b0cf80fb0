#include "content/rooms/Wing.h"

#include "content/rooms/Confines.h"
#include "content/rooms/Fragile.h"
#include "content/rooms/Indoors.h"
#include "content/rooms/Kit.h"
#include "content/rooms/Rooms.h"
#include "content/rooms/Way.h"
#include "game/hero/VyrnController.h"
#include "game/rooms/SpawnRoomQuest.h"
#include "game/story/LabChapter.h"
#include "game/view/CamControl.h"

namespace content::laboratory {

using namespace engine;

namespace {

constexpr Mood Red{{1, 0.86f, 0.80f}, {0.115f, 0.10f, 0.13f}, 0.42f},
    Deep{{0.60f, 0.80f, 1}, {0.06f, 0.10f, 0.17f}, 0.32f}, Dim{{0.75f, 0.95f, 1}, {0.09f, 0.15f, 0.17f}, 0.42f};

std::vector<Vec2> TankPlaces() {
    std::vector<Vec2> places;
    for (const float z : {-46.f, -37.6f, -35.f, -26.5f})
        for (const float side : {-1.f, 1.f}) places.push_back({side * 6.3f, z});
    return places;
}
std::vector<Vec2> ColumnPlaces() {
    std::vector<Vec2> places;
    for (int i = 0; i < 8; ++i) {
        const Vec3 at = modelling::Polar(15.2f, (float(i) + 0.5f) * modelling::FullTurn / 8);
        places.push_back({at.x, at.z});
    }
    return places;
}

void AddWalkableFloor(const Ref<SceneObject>& wing) {
    Floor floor;
    floor.Add(Arrival), floor.Add(Tanks), floor.Add(Niches), floor.AddRound(Hall - 0.3f);
    for (const float door : DoorsAt) floor.AddDoor(door);
    for (const Vec2 place : TankPlaces()) floor.Leave(place, 1.3f);
    for (const Vec2 place : ColumnPlaces()) floor.Leave(place, 0.9f);
    floor.Leave({-6.4f, -67}, 2);
    floor.Lay(wing);
}

/// Red where it is shut, and a warm one before each door.
void AddLamps(const Ref<SceneObject>& wing) {
    constexpr Color Red = Color::Hex(0xFF4A34), Warm = Color::Hex(0xFFD9A0), Teal = Color::Hex(0x7CF0E4);
    for (const float z : {-70.f, -60.f})
        for (const float side : {-1.f, 1.f}) AddLamp(wing, {side * 7.6f, 4.4f, z}, Red, 8, 2.2f);
    AddLamp(wing, {0, 1.2f, DoorsAt[0] - 4.5f}, Warm, 7.5f, 1.9f);
    AddLamp(wing, {0, 1.2f, DoorsAt[1] - 4.5f}, Teal, 8, 1.9f);
}

/// First one, alone, then those who saw it. A door that gets up, then a full aisle. Three whom no fist reaches, and
/// what they have called.
std::vector<Wave> Waves() {
    return {
        {0, {{"orderly", 2, {}, 6}}},  // he reads first
        {0, {{"orderly", 0, {}, 0.2f}, {"orderly", 3, {}, 1.6f}}},
        {0, {{"orderly", 1, {}, 0.2f}, {"orderly", 2, {}, 0.9f}, {"orderly", 0, {}, 3}, {"orderly", 3, {}, 4}}, true},
        {1, {{"porter", -1, {0, 0, -24}, 0.3f, 17}}},
        {1, {{"orderly", 6, {}, 0.2f}, {"orderly", 7, {}, 0.9f}, {"porter", 4, {}, 2.5f}}},
        {1, {{"porter", 6, {}, 0.2f}, {"orderly", 5, {}, 1}, {"orderly", 7, {}, 1.8f}, {"orderly", 4, {}, 3}}, true},
        {2, {{"drone", -1, {-7, 0, 6}}, {"drone", -1, {7, 0, 6}}}},
        {2, {{"drone", -1, {-9, 0, 4}}, {"drone", -1, {9, 0, 4}}, {"drone", -1, {0, 0, 12}}}, false, true},
        {2, {{"mech", -1, {0, 0, 3}}}, true}};
}

void PutThings(const Ref<SceneObject>& wing) {
    static const Ref<SceneObject> tank =
        MakeFragile({"tank", Tank, BrokenTank, {2.4f, 5, 2.4f}, "splash", Color::Hex(0x5AA8FF), 0.8f});
    static const Ref<SceneObject> column = MakeFragile(
        {"column of light", Column, BrokenColumn, {1.8f, 5.6f, 1.8f}, "power sparks", Color::Hex(0x5AA8FF), 0.8f});
    static const Ref<SceneObject> film =
        MakeFragile({"light box", LightBox, BrokenLightBox, {4, 3, 0.3f}, "power sparks", Color::Hex(0xA8DCFF), 1.2f});
    const auto put = [&](const Ref<SceneObject>& thing, Vec2 at, float turn = 0) {
        const Ref<SceneObject> copy = Instantiate(thing, wing);
        copy->SetLocalPosition({at.x, 0, at.y});
        copy->SetLocalRotation(FromEuler(0, turn, 0));
    };
    for (const Vec2 place : TankPlaces()) put(tank, place);
    for (const Vec2 place : ColumnPlaces()) put(column, place);
    for (const float side : {-1.f, 1.f}) put(film, {side * 5.4f, -59});
    Build(NoBlows, wing, {2.3f, 3.9f, -60});
    Build(NoRage, wing, {2.3f, 4.6f, -43});
    Build(NoBeams, wing, {2.6f, 4.6f, -23.5f});
}

}  // namespace

Wing Wing::Latest;

/// Who falls fights again only what has come since the last rest.
void Wing::Add(Chain& chain, const std::vector<Wave>& waves, const std::vector<float>& begins) {
    bool hasRested = true;
    for (const Wave& wave : waves) {
        const auto room = chain.Add(wave);
        if (!std::exchange(hasRested, wave.OpensDoor || wave.LetsRest)) continue;
        First.push_back(room);
        Begins.push_back(Object->ToWorld({0, 0, begins[size_t(wave.Room)]}));
    }
    LastRoom = chain.Waves().back();
}

/// Those of the first room have come already, while he watched the film.
void Wing::BeginIn(size_t room) const {
    for (Ref<game::SpawnRoomQuest> before = First[0]; before != First[room]; before = before->ConnectedRoom) {
        before->DespawnAll();
        before->Object()->SetActive(false);
    }
    game::VyrnController::Instance()->SetPositionForced(Begins[room] + Up);
    game::CamControl::Instance()->SuddenCenter();  // not through all doors from where a film left it
    First[room]->Object()->SetActive(true);
    First[room]->StartRoom();
}

void Wing::GiveTo(game::LabChapter& chapter) const {
    chapter.LabLighting = Lighting;
    chapter.LastRoom = LastRoom;
    chapter.OnBeginsInRoom.Add(Object.Raw(), [wing = *this](int room) { wing.BeginIn(size_t(room)); });
    for (size_t room = 0; room < First.size(); ++room)
        First[room]->OnRoomStarted.Add(&chapter, [&chapter, room] { chapter.ReachRoom(int(room)); });
}

Wing AddWing() {
    Wing made;
    made.Turn = -90;
    const Ref<SceneObject> wing = made.Object = NewWing("laboratory fights", made.Turn);

    for (const auto form : {ArrivalHall, TankHall, PupilHall, Ceilings, Surroundings}) Build(form, wing);
    AddWalkableFloor(wing);
    PutThings(wing);
    AddLamps(wing);
    Chain chain(wing, Niches,
                {{{0, 1, -62}, {22, 8, 24.6f}}, {{0, 1, -33.5f}, {25, 8, 24}}, {{0, 1, 1.5f}, {40, 12, 34}}},
                {DoorsAt.begin(), DoorsAt.end()});
    made.Add(chain, Waves(), {Arrival.From + 5, Tanks.From + 4, -Hall + 4});
    const auto confines = wing->Add<Confines>();
    confines->Rooms = {Arrival, Tanks};
    confines->Hall = Hall;
    confines->LastRoom = made.LastRoom;
    const auto indoors = wing->Add<Indoors>();
    indoors->Moods = {Red, Deep, Dim};
    indoors->Doors = {DoorsAt.begin(), DoorsAt.end()};
    made.Lighting = indoors->Lighting;
    made.Beyond = Build(Beyond, wing);
    made.Lift = Build(Lift, wing);
    AddWay(indoors, Build(Blades, wing), made.Lift, made.Beyond, made.LastRoom);
    made.First[0]->AutoStart = true;
    return Wing::Latest = made;
}

}  // namespace content::laboratory
