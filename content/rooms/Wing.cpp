#include "content/rooms/Wing.h"

#include "content/effects/Effects.h"
#include "content/foes/Tells.h"
#include "content/modelling/Assembly.h"
#include "content/places/Places.h"
#include "content/rooms/Fragile.h"
#include "content/rooms/Rooms.h"
#include "content/rooms/Way.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "game/enemies/DroneShooter.h"
#include "game/enemies/MechShooter.h"
#include "game/enemies/Orderly.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GroundMasks.h"
#include "game/hero/VyrnState.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/population/RuntimeManualSpawner.h"
#include "game/rooms/SpawnRoomQuest.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"

namespace content::laboratory {

using namespace engine;
using game::SpawnRoomQuest, game::RuntimeManualSpawner;

namespace {

const modelling::Surfaces& Surfaces() {
    static const modelling::Surfaces surfaces("laboratory", "PLACE");
    return surfaces;
}

Ref<SceneObject> Build(void (*form)(Model&), const Ref<SceneObject>& wing, Vec3 at = Vec3(0)) {
    Model model;
    form(model);
    const Ref<SceneObject> built = modelling::Assemble(model, Surfaces(), wing.Raw());
    built->SetLocalPosition(at);
    for (const Ref<MeshRenderer>& part : built->InChildren<MeshRenderer>(true)) {
        part->CastShadows = Shadows::Off;  // its lamps shine from above, and stand for the sun
        SceneObject& object = *part->Object();
        if (object.Name == "paint") continue;
        object.SetLayer(game::Layers::Ground);
        object.SetTag(game::GameConstants::SPECIAL_BUILDING_TAG);
        object.Add<MeshCollider>()->SetMesh(std::make_shared<MeshData>(part->Mesh->Data()));
    }
    return built;
}

// ---- where one can walk ----

std::vector<Vec2> Square(Vec2 middle, float half) {
    return {middle + Vec2(-half, -half), middle + Vec2(-half, half), middle + Vec2(half, half),
            middle + Vec2(half, -half)};
}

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
    NavPlan plan;
    plan.CellSize = 0.15f;
    const auto floor = [&](Vec2 low, Vec2 high) {
        const Vec3 a(low.x, 0, low.y), b(low.x, 0, high.y), c(high.x, 0, high.y), d(high.x, 0, low.y);
        plan.Grounds.push_back({{a, b, c, a, c, d}, game::NavAreaKinds::Pavement});
    };
    for (const Room* room : {&Arrival, &Tanks}) floor({-room->HalfWidth, room->From}, {room->HalfWidth, room->To});
    for (const Niche& niche : Niches) {
        const float x = niche.Side * niche.In->HalfWidth, deep = niche.Side * (NicheDeep - 0.1f);
        floor({std::min(x, x + deep), niche.At - NicheWide / 2}, {std::max(x, x + deep), niche.At + NicheWide / 2});
    }
    for (const float door : DoorsAt) floor({-DoorWide / 2, door - 1}, {DoorWide / 2, door + 1.5f});
    NavPlan::Ground& hall = plan.Grounds.emplace_back();
    hall.Area = game::NavAreaKinds::Pavement;
    for (int i = 0; i < 20; ++i)
        for (const Vec3& corner : {Vec3(0), modelling::Polar(Hall - 0.3f, float(i) * modelling::FullTurn / 20),
                                   modelling::Polar(Hall - 0.3f, float(i + 1) * modelling::FullTurn / 20)})
            hall.Corners.push_back(corner);
    for (const Vec2 place : TankPlaces()) plan.Obstacles.push_back({Square(place, 1.3f)});
    for (const Vec2 place : ColumnPlaces()) plan.Obstacles.push_back({Square(place, 0.9f)});
    plan.Obstacles.push_back({Square({-6.4f, -67}, 2)});
    wing->Add<NavSurface>()->SetMesh(NavMesh::Build(plan));
}

// ---- doors ----

/// Lets out who is kept behind it.
class NicheShutter : public Component {
public:
    void Release(float after) { StartRoutine(Open(after)); }

private:
    Routine Open(float after) {
        constexpr float Takes = 0.35f, Stays = 2.6f;  // seconds
        co_await Seconds(double(after));
        game::AudioPlayer::PlayAudio({"foe", "turret-unfolds"}, Object()->Position(), 0.7f, 1.4f, 5, 50);
        for (float t = 0; t < 1; t += Time::Delta() / Takes) {
            Put(t);
            co_await NextFrame();
        }
        co_await Seconds(double(Stays));
        for (float t = 1; t > 0; t -= Time::Delta() / Takes) {
            Put(t);
            co_await NextFrame();
        }
        Put(0);
    }
    void Put(float share) {
        const Vec3 at = Object()->LocalPosition();
        Object()->SetLocalPosition({at.x, share * (NicheHigh - 0.1f), at.z});
    }
};

/// It looks at him, red, until the door may open.
class DoorEye : public Component {
public:
    Ref<SceneObject> Shut, Open;

    void Clear() {
        Shut->SetActive(false);
        Open->SetActive(true);
        game::AudioPlayer::PlayAudio({"foe", "machine-aims"}, Object()->Position(), 1, 0.6f, 10, 80);
    }

private:
    void OnFrame() override {
        constexpr float Aside = 1, Up = 0.16f, Turns = 7;  // metres; a second
        const SceneObject& leaf = *Object()->Parent();
        const Vec3 to = leaf.ToLocal(game::GameManager::Instance()->VyrnPosition()) - Middle;
        const Vec3 way = Normalised(to);
        const Vec3 wanted = Middle + Vec3(way.x * Aside * 1.6f, way.y * Up * 2, 0);
        const Vec3 held = glm::clamp(wanted, Middle - Vec3(Aside, Up, 0), Middle + Vec3(Aside, Up, 0));
        Object()->SetLocalPosition(Lerp(Object()->LocalPosition(), held, Turns * Time::Delta()));
    }
    static constexpr Vec3 Middle{0, 3.2f, 0};
};

Ref<DoorEye> AddEye(const Ref<SceneObject>& leaf) {
    const Ref<SceneObject> iris = Build(EyeOfDoor, leaf, {0, 3.2f, 0});
    const auto eye = iris->Add<DoorEye>();
    eye->Shut = iris->Find("shut");
    eye->Open = iris->Find("open");
    eye->Open->SetActive(false);
    return eye;
}

void AddLamp(const Ref<SceneObject>& wing, Vec3 at, Color color, float range, float strength) {
    const auto lamp = NewObject("lamp", wing)->Add<Light>();
    lamp->Object()->SetLocalPosition(at);
    lamp->Kind = Light::Shape::Point;
    lamp->Color = color;
    lamp->Range = range;
    lamp->Intensity = strength;
}

/// Red where it is shut, and a warm one before each door.
void AddLamps(const Ref<SceneObject>& wing) {
    constexpr Color Red = Color::Hex(0xFF4A34), Warm = Color::Hex(0xFFD9A0), Teal = Color::Hex(0x7CF0E4);
    for (const float z : {-70.f, -60.f})
        for (const float side : {-1.f, 1.f}) AddLamp(wing, {side * 7.6f, 4.4f, z}, Red, 8, 2.2f);
    AddLamp(wing, {0, 1.2f, DoorsAt[0] - 4.5f}, Warm, 7.5f, 1.9f);
    AddLamp(wing, {0, 1.2f, DoorsAt[1] - 4.5f}, Teal, 8, 1.9f);
}

// ---- who comes ----

struct Comer {
    const char* Foe;
    int Niche = -1;  ///< Where it is kept; −1: it stands at `Place`.
    Vec3 Place{0};
    float After = 0, Within = 100;  ///< Seconds until it moves; metres from which it notices him.
};
struct Wave {
    int Room;  ///< 0 to 2.
    std::vector<Comer> Comers;
    bool OpensDoor = false;
};

/// First one, alone, then those who saw it. A door that gets up, then a full aisle. Three whom no fist reaches, and
/// what they have called.
std::vector<Wave> Waves() {
    return {
        {0, {{"orderly", 2, {}, 1.2f}}},
        {0, {{"orderly", 0, {}, 0.2f}, {"orderly", 3, {}, 1.6f}}},
        {0, {{"orderly", 1, {}, 0.2f}, {"orderly", 2, {}, 0.9f}, {"orderly", 0, {}, 3}, {"orderly", 3, {}, 4}}, true},
        {1, {{"porter", -1, {0, 0, -24}, 0.3f, 17}}},
        {1, {{"orderly", 6, {}, 0.2f}, {"orderly", 7, {}, 0.9f}, {"porter", 4, {}, 2.5f}}},
        {1, {{"porter", 6, {}, 0.2f}, {"orderly", 5, {}, 1}, {"orderly", 7, {}, 1.8f}, {"orderly", 4, {}, 3}}, true},
        {2, {{"drone", -1, {-7, 0, 6}}, {"drone", -1, {7, 0, 6}}}},
        {2, {{"drone", -1, {-9, 0, 4}}, {"drone", -1, {9, 0, 4}}, {"drone", -1, {0, 0, 12}}}},
        {2, {{"mech", -1, {0, 0, 3}}}, true}};
}

/// Falls out of the dark of the dome.
class Falls : public Component {
    void OnStarted() override { StartRoutine(Fall()); }
    Routine Fall() {
        constexpr float High = 21, Takes = 1.1f;
        const Ref<SceneObject> figure = Object()->Find("figure");
        const auto mech = Object()->Get<game::MechShooter>();
        mech->SetEnabled(false);
        foes::MarkGround(Object()->Position(), 3.2f, Takes, foes::Acid);
        for (float t = 0; t < 1; t += Time::Delta() / Takes) {
            figure->SetLocalPosition(Up * (High * (1 - t * t)));
            co_await NextFrame();
        }
        figure->SetLocalPosition(Vec3(0));
        foes::ShowEffect("giant slam", foes::OnGround(Object()->Position()), 0.9f);
        game::CameraFeel::CameraShake("impact", "flash", 4);
        game::AudioPlayer::PlayAudio({"destruction", "wall"}, Object()->Position(), 1, 0.8f, 12, 200);
        co_await Seconds(0.5);
        mech->SetEnabled(true);
    }
};

/// Waits under the dome until he is there, and stays there: over a lower room it would hang above the ceiling, where
/// nobody can end the fight.
class StaysInHall : public Component {
public:
    Ref<SceneObject> Wing;

private:
    void OnStarted() override {
        constexpr float High = 6;  // metres
        const auto drone = Object()->Get<game::DroneShooter>();
        drone->SetEnabled(false);
        drone->Pivot->SetLocalPosition(Up * High);
        drone->SetInstantAssend(drone->Pivot->Position().y - drone->PivotOffset);
    }
    void OnFrame() override {
        constexpr float Most = 15, Back = 14, Begins = -15;  // metres; m/s
        const auto drone = Object()->Get<game::DroneShooter>();
        const float hero = Wing->ToLocal(game::GameManager::Instance()->VyrnPosition()).z;
        if (!drone->IsEnabled() && hero > Begins) drone->SetEnabled(true);
        const Vec3 off = Object()->Position() - Wing->Position(), level(off.x, 0, off.z);
        if (drone->IsEnabled() && glm::length(level) > Most)
            drone->Agent->Move(-Normalised(level) * (Back * Time::Delta()));
    }
};

void Prepare(const Ref<SceneObject>& wing, const Ref<SceneObject>& foe, float after, float within, bool isKept) {
    if (const auto machine = foe->Get<game::Orderly>()) {
        machine->IsKept = isKept;
        machine->WakesAfter = after;
        machine->WakesWithin = within;
    }
    if (const auto drone = foe->Get<game::DroneShooter>()) {  // over his head: fists don't get there
        drone->PivotOffset = 3.6f;
        drone->Agent->Speed = 5;
        drone->TargetCombat->DontSnap = true;
        drone->TargetCombat->Health = 70;
        foe->Add<StaysInHall>()->Wing = wing;
    }
    if (const auto mech = foe->Get<game::MechShooter>()) {
        mech->TargetCombat->Health = 320;  // the first one that he ever meets
        foe->Add<Falls>();
    }
}

/// A room that is won gives back some of what it took.
void CatchBreath() {
    constexpr float Heals = 25;
    foes::SlowDown();
    game::VyrnState& hero = *game::VyrnState::Instance();
    if (!hero.IsDead()) hero.Health = std::min(hero.Health + Heals, game::VyrnState::MaxHealth);
}

struct Chain {
    Ref<SceneObject> Wing;
    std::array<Ref<SceneObject>, 2> Doors;
    std::vector<Ref<NicheShutter>> Shutters;
    std::vector<Ref<SpawnRoomQuest>> Rooms;

    void AddComer(const Ref<SpawnRoomQuest>& room, const Comer& comer) {
        const Ref<SceneObject> place = NewObject(comer.Foe, room->Object());
        const auto spawner = place->Add<RuntimeManualSpawner>();
        spawner->Type = game::ManualSpawnType::Foe;
        spawner->Foe = {"machines", comer.Foe, 0};
        place->SetLocalPosition(comer.Place);
        place->SetLocalRotation(FromEuler(0, 180, 0));
        Ref<NicheShutter> shutter;
        if (comer.Niche >= 0) {
            const Niche& niche = Niches[size_t(comer.Niche)];
            place->SetLocalPosition({niche.Side * (niche.In->HalfWidth + 0.8f), 0, niche.At});
            place->SetLocalRotation(FromEuler(0, niche.Side * -90, 0));
            shutter = Shutters[size_t(comer.Niche)];
        }
        spawner->OnSpawned.Wire(
            spawner.Raw(), [wing = Wing, shutter, after = comer.After, within = comer.Within](Ref<SceneObject> foe) {
                Prepare(wing, foe, after + (shutter ? 0.3f : 0), within, bool(shutter));
                if (shutter) shutter->Release(after);
            });
    }

    void Add(const Wave& wave) {
        constexpr Vec3 Middles[] = {{0, 1, -62}, {0, 1, -33.5f}, {0, 1, 1.5f}},
                       Sizes[] = {{22, 8, 24.6f}, {25, 8, 24}, {40, 12, 34}};
        const auto room = NewObject(Concat("wave ", Rooms.size() + 1), Wing)->Add<SpawnRoomQuest>();
        const Ref<SceneObject> area = NewObject("area", room->Object());
        area->SetLocalPosition(Middles[wave.Room]);
        room->AreaCenter = area;
        room->BoxSize = Sizes[wave.Room];
        room->CloseBehindVyrn = wave.OpensDoor;
        room->CloseTimeout = 600;  // no door shuts before he has gone through it
        if (wave.OpensDoor && wave.Room < 2) {
            room->Door.Door = Doors[size_t(wave.Room)];
            room->Door.OpenPosition = room->Door.Door->LocalPosition() + Up * (DoorHigh - 0.1f);
            room->Door.MoveDuration = 1.3f;
            room->OnRoomCleared.Wire(AddEye(room->Door.Door), &DoorEye::Clear);
        }
        if (wave.OpensDoor) room->OnRoomCleared.Wire(&CatchBreath);
        for (const Comer& comer : wave.Comers) AddComer(room, comer);
        if (!Rooms.empty()) Rooms.back()->ConnectedRoom = room;
        Rooms.push_back(room);
    }
};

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

Wing AddWing() {
    const Place& eye = *FindPlace("laboratory");
    Wing made;
    made.Turn = -90;
    const Ref<SceneObject> wing = made.Object = NewObject("laboratory fights");
    wing->SetActive(false);
    wing->SetPosition(eye.At + Up * 0.2f);
    wing->SetRotation(FromEuler(0, made.Turn, 0));
    made.Begins = {wing->ToWorld({0, 0, Arrival.From + 5}), wing->ToWorld({0, 0, Tanks.From + 4}),
                   wing->ToWorld({0, 0, -Hall + 4})};

    for (const auto form : {ArrivalHall, TankHall, PupilHall, Ceilings, Surroundings}) Build(form, wing);
    AddWalkableFloor(wing);
    PutThings(wing);
    AddLamps(wing);
    Chain chain{wing};
    for (size_t i = 0; i < DoorsAt.size(); ++i) chain.Doors[i] = Build(DoorLeaf, wing, {0, 0, DoorsAt[i]});
    for (const Niche& niche : Niches) {
        const Ref<SceneObject> shutter =
            Build(Shutter, wing, {niche.Side * (niche.In->HalfWidth + 0.12f), 0, niche.At});
        shutter->SetLocalRotation(FromEuler(0, 90, 0));
        chain.Shutters.push_back(shutter->Add<NicheShutter>());
        // Machines pass; he doesn't, nor does the camera.
        const Ref<SceneObject> mouth = NewObject("mouth of a niche", wing);
        mouth->SetLayer(game::Layers::Unasked);
        mouth->SetLocalPosition({niche.Side * (niche.In->HalfWidth + 0.25f), NicheHigh / 2, niche.At});
        mouth->Add<BoxCollider>()->SetSize({0.5f, NicheHigh, NicheWide});
    }
    for (const Wave& wave : Waves()) {
        chain.Add(wave);
        if (!made.First[size_t(wave.Room)]) made.First[size_t(wave.Room)] = chain.Rooms.back();
    }
    made.LastRoom = chain.Rooms.back();
    made.Lighting = AddWay(wing, Build(Blades, wing), Build(Lift, wing), made.LastRoom);
    made.First[0]->AutoStart = true;
    return Wing::Latest = made;
}

}  // namespace content::laboratory
