/*
 * Fills the city with people, vehicles, birds and enemies round the hero. A single
 * CityAliveManager holds it all: its spawners say how near and how far each kind appears, and its
 * zones say which kinds belong where. A zone on top holds the list of presets, and the zones below
 * it hold only indices into that list, so presets must be in place before quarters and groups are
 * made. AddPopulation is a routine because wrecks and townsfolk are made piece by piece, with a
 * frame between the pieces.
 */
#include "content/modelling/Inks.h"
#include "content/modelling/Model.h"
#include "content/people/Birds.h"
#include "content/people/DistantWalkers.h"
#include "content/people/Pedestrian.h"
#include "content/people/Townsfolk.h"
#include "content/scenes/game/GameScene.h"
#include "content/traffic/DistantTraffic.h"
#include "content/traffic/ParkedCars.h"
#include "content/traffic/SwatHelicopter.h"
#include "content/traffic/Traffic.h"
#include "content/traffic/Wrecks.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/SoundClip.h"
#include "engine/navigation/NavAgent.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "game/enemies/EnemyManager.h"
#include "game/foundation/assets/CollideSFXData.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/GroundMasks.h"
#include "game/hero/VyrnController.h"
#include "game/population/CityAliveManager.h"
#include "game/population/Patrols.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace content {

using game::AISpawner, game::AISpawnerZone, game::CityAliveManager, game::Layers, game::LODProfile;

namespace {

// One bit for each layer. People and cars are both checked against it before they are put
// somewhere.
constexpr engine::LayerMask Solid = 1u << Layers::Building | 1u << Layers::Prop | 1u << Layers::Npc;

std::shared_ptr<LODProfile> Profile(float maxDistance, float radius) {
    const auto profile = std::make_shared<LODProfile>();
    profile->MaxDistance = maxDistance;
    profile->Radius = radius;
    return profile;
}

/// Room that people leave round the hero when he stands or walks among them.
class HeroesRoom : public engine::Component {
    // Looks for the hero until he is found, then keeps him. His position is in the middle of his
    // body, so the room is put lower by his scale: at a scale of 1 it lies 1 m below that, near
    // his soles.
    void OnFrame() override {
        if (!_hero) _hero = engine::Scene::First<game::VyrnController>();
        if (_hero) Object()->SetPosition(_hero->Object()->Position() - engine::Up * _hero->Object()->LocalScale().y);
    }
    Ref<game::VyrnController> _hero;
};

/// The bubble of nullite that some wear; one sees, hears and feels it when it is hit. A metre across.
Ref<game::ShieldShaderControl> ShieldTemplate() {
    // Made at the first call; later calls return the same template, so its mesh and material exist
    // once.
    static const Ref<game::ShieldShaderControl> made = [] {
        const Ref<SceneObject> object = engine::NewTemplate("shield");
        std::vector<engine::Vec2> outline;
        constexpr int Rings = 12;
        for (int i = 0; i <= Rings; ++i) {
            // The angle runs from 0 to Pi in 12 steps and gives 13 points of a half circle with
            // radius 0.5: from (0, -0.5) at the bottom through (0.5, 0) at i = 6 to (0, 0.5) at
            // the top. Turned about the upright axis, it becomes a ball.
            const float angle = float(i) / Rings * engine::Pi;
            outline.push_back(engine::Vec2(std::sin(angle), -std::cos(angle)) * 0.5f);
        }
        modelling::Model model;
        model += modelling::Lathe(outline, 20, modelling::Ink(0xFFFFFF));
        const auto renderer = object->Add<engine::MeshRenderer>();
        renderer->Mesh = engine::Mesh::Create(model.Mesh(), "shield");
        const auto material = engine::Material::Create("Shield");
        material->Set("Tint", engine::Color::Hex(0x59E0C0));
        renderer->Materials = {material};
        renderer->CastShadows = engine::Shadows::Off;
        const auto shield = object->Add<game::ShieldShaderControl>();
        shield->deactivateAfterRipple = true;
        shield->shake = {"impact", "flash", 2};
        const auto sound = object->Add<engine::AudioSource>();
        sound->Resource = engine::Resources::Load<engine::Sound>("sounds/foe/shield");
        sound->Positional = true;
        sound->MinDistance = 6;
        sound->MaxDistance = 80;
        return shield;
    }();
    return made;
}

/// What moves through free air or over water: no ground to stand on, nobody else close by.
void SetOpen(AISpawner& spawner, float from, float to, float apart) {
    spawner.LODProfile = Profile(to, 10);
    spawner.DontSpawnRadius = from;
    spawner.AreaMask = 0;
    spawner.UseCheckCollision = false;
    spawner.CheckOtherSpawnOverlap = spawner.AlsoCheckPointSpawnOverlap = true;
    spawner.OverlapRadius = apart;
    spawner.UseNearFilter = false;
    // Rounded up, so that the ring reaches at least as far as `to`: 900 gives 6, 700 gives 5 and
    // 1800 gives 12.
    spawner.ChunkRing = int(std::ceil(to / 150));  // the nearest lanes are often farther than one
}

Ref<AISpawnerZone> Zones(const char* name, const Ref<SceneObject>& parent) {
    return engine::NewObject(name, parent)->Add<AISpawnerZone>();
}

/// Some of them, for missions and police. It lies below the ground, where nobody is.
Ref<AISpawnerZone> Group(const char* name, const std::vector<int>& indices, AISpawnerZone& all) {
    // The group has no presets of its own: its indices count in the list of `all`, and reordering
    // that list would change who belongs to it.
    const Ref<AISpawnerZone> zone = Zones(name, all.Object());
    zone->Object()->SetLocalPosition({0, -5000, 0});
    zone->PresetIndices = indices;
    return zone;
}

// ---- who belongs where ----

/// Metres; x east, z north.
struct Quarter {
    const char* Name;
    engine::Vec2 From, To;
};
// Park and Downtown overlap between x -450 and -135 and z 285 and 450. Looks and road traffic both
// add Park before Downtown; keep that order when changing either list.
constexpr Quarter Downtown{"downtown", {-450, -450}, {450, 450}}, Harbour{"harbour", {150, -1500}, {1050, -900}},
    Beach{"beach", {-1500, -450}, {-1125, 450}}, Park{"park", {-465, 285}, {-135, 615}};

/// Each of these words brings all whose names have it. Who is named twice comes twice as often.
using Names = std::vector<std::string_view>;

// Turns the two corners into a centre and a size: Harbour, from (150, -1500) to (1050, -900), gets
// its middle at (600, -1200) and measures 900 by 600.
void AddQuarter(AISpawnerZone& all, const Quarter& quarter, const Names& names) {
    constexpr float High = 4000;  // metres, half of them above the ground
    const engine::Vec2 middle = (quarter.From + quarter.To) / 2.f, size = quarter.To - quarter.From;
    const Ref<AISpawnerZone> zone = Zones(quarter.Name, all.Object());
    zone->Object()->SetLocalPosition({middle.x, 0, middle.y});
    zone->Object()->SetLocalScale({size.x, High, size.y});
    // The set drops repeated indices of the parent, so only repeated words add weight here: "suit"
    // given twice enters each matching preset twice. The search is for part of a name, so "shirt"
    // also finds a "band shirt", and a preset that fits two different words enters once for each.
    // A word that fits nothing adds nothing.
    for (const std::string_view name : names)
        for (const int i : std::set(all.PresetIndices.begin(), all.PresetIndices.end()))
            if (all.Presets[size_t(i)]->Name.find(name) != std::string::npos) zone->PresetIndices.push_back(i);
}

// Needs the townsfolk to be complete, for the figures and all index lists are copied from them
// here.
void AddLooks(CityAliveManager& city, const Ref<SceneObject>& parent) {
    const Townsfolk& townsfolk = Townsfolk::Everybody();
    city.PedestrainZones = Zones("people", parent);
    AISpawnerZone& all = *city.PedestrainZones;
    all.Presets = townsfolk.Figures;
    // Citizens is also the choice from which the quarters pick. The groups below bring their own
    // indices, so police or thugs need not be among the citizens.
    all.PresetIndices = townsfolk.Citizens;
    const Names atLeisure{"sporty", "sporty", "sporty", "dress", "band shirt", "sweater", "hoodie", "cap", "blouse"};
    AddQuarter(all, Park, atLeisure);  // it reaches into downtown
    AddQuarter(all, Downtown, {"suit", "suit", "blazer", "blazer", "elegant", "coat", "shirt", "dress", "hoodie"});
    AddQuarter(all, Harbour, {"worker", "worker", "worker", "worker", "cap", "cap", "hoodie", "shirt", "sweater"});
    AddQuarter(all, Beach, atLeisure);
    city.FemaleOnly = Group("women", townsfolk.Women, all);
    city.MaleOnly = Group("men", townsfolk.Men, all);
    city.SwatPreset = Group("police", townsfolk.Swat, all);
    city.ThugsPreset = Group("thugs", townsfolk.Thugs, all);
    city.ResearchersPreset = Group("researchers", townsfolk.Researchers, all);
    city.DoctorBPreset = Group("doctors", townsfolk.Doctors, all);
}

/// Pigeons in the streets, gulls wherever one sees the sea.
void AddBirds(CityAliveManager& city, const Ref<SceneObject>& parent) {
    // Gulls, index 1, belong to the outer zone. The inner one, 1900 m wide about the origin and so
    // reaching 950 m to each side, has pigeons, index 0.
    city.BirdsZones = Zones("birds", parent);
    city.BirdsZones->Presets = {FlockOf(Bird::Pigeon), FlockOf(Bird::Gull)};
    city.BirdsZones->PresetIndices = {1};
    const Ref<AISpawnerZone> inland = Zones("pigeons", city.BirdsZones->Object());
    inland->Object()->SetLocalScale({1900, 2000, 1900});
    inland->PresetIndices = {0};
}

/// How far round him each kind lives.
void SetSpawners(CityAliveManager& city) {
    // For each kind, DontSpawnRadius is the inner limit and the profile's MaxDistance the outer
    // one: people from 6 to 58 m, cars from 38 to 135 m.
    AISpawner& people = city.PedestrianSpawner;
    people.LODProfile = Profile(58, 1);
    people.DontSpawnRadius = 6;
    people.AreaMask = game::GroundMasks::NavAreaMasks::PavementMask;
    people.CheckRadius = 0.6f;
    people.CollisionCheckMask = Solid;
    people.CheckOtherSpawnOverlap = true;
    people.FilterNearestListCount = 10;
    people.ChecksPerFrame = 4;

    AISpawner& cars = city.TrafficSpawner;
    cars.LODProfile = Profile(135, 4);  // few, but where he is
    cars.DontSpawnRadius = 38;
    cars.AreaMask = 0;        // lanes and bays are where they should be
    cars.CheckRadius = 1.1f;  // trees and lamps stand beside the bays
    cars.CollisionCheckMask = Solid;
    cars.DontSpawnOnCorner = true;
    cars.CheckOtherSpawnOverlap = cars.AlsoCheckPointSpawnOverlap = true;
    cars.OverlapRadius = 11;

    // Nearest distance, farthest distance and the gap between two of a kind, in metres.
    SetOpen(city.AirTrafficSpawner, 220, 900, 150);
    SetOpen(city.WaterTrafficSpawner, 120, 700, 90);
    SetOpen(city.SpaceTrafficSpawner, 250, 1800, 150);
    SetOpen(city.BirdsSpawner, 30, 130, 25);  // farther off one sees none
    city.BirdsSpawner.ChunkRing = 1;
}

// Shares are indices into Templates; an index that stands there more than once gives its vehicle a
// larger share.
Ref<AISpawnerZone> AddFleet(const char* name, const Fleet& fleet, const Ref<SceneObject>& parent) {
    const Ref<AISpawnerZone> zones = Zones(name, parent);
    zones->Presets = fleet.Templates;
    zones->PresetIndices = fleet.Shares;
    return zones;
}

void AddRoadTraffic(CityAliveManager& city, const Ref<SceneObject>& life) {
    city.VehicleZones = AddFleet("road vehicles", RoadVehicles(), life);
    AISpawnerZone& all = *city.VehicleZones;
    const Names toLeisure{"bicycle",   "bicycle", "motorbike", "sports car", "hatchback",
                          "hatchback", "sedan",   "pick-up",   "taxi",       "bus"};
    AddQuarter(all, Park, toLeisure);
    AddQuarter(all, Downtown,
               {"sedan", "sedan", "sedan", "taxi", "taxi", "taxi", "sports car", "sports car", "hatchback", "bus",
                "off-roader", "van", "motorbike", "bicycle", "police car"});
    AddQuarter(
        all, Harbour,
        {"lorry", "lorry", "lorry", "van", "van", "van", "pick-up", "pick-up", "sedan", "off-roader", "bicycle"});
    AddQuarter(all, Beach, toLeisure);
    const std::vector<Ref<SceneObject>>& fleet = RoadVehicles().Templates;
    // The place of the police car in the fleet is also its index in the zone's presets, which were
    // taken from the same list. It has to be in the fleet: find would otherwise return the end,
    // and the index would be one past the last.
    life->Add<game::Patrols>()->Car = int(std::ranges::find(fleet, RoadVehicle("police car")) - fleet.begin());
    life->Add<ParkedCars>();
    city.MostParked = 0;  // these are enough
    city.GenericVehicleCollideSFX = engine::Resources::Load<game::CollideSFXData>("tables/impacts/vehicle");
}

void AddAircraft(CityAliveManager& city, const Ref<SceneObject>& life) {
    city.AirVehicleZones = AddFleet("aircraft", Aircraft(), life);
    // The size before the helicopter is added is the index that it will get: with 5 aircraft it is
    // 5. PresetIndices is left as it was, so the helicopter is reached through its own group and
    // not through ordinary air traffic. Adding it at the end also keeps PLANE_INDEX and the shares
    // valid.
    const int police = int(city.AirVehicleZones->Presets.size());
    city.AirVehicleZones->Presets.push_back(SwatHelicopter());
    city.AirPlanePreset = Group("aeroplanes", {game::GameConstants::PLANE_INDEX}, *city.AirVehicleZones);
    city.SwatCopterPreset = Group("police helicopters", {police}, *city.AirVehicleZones);
    city.AeroplaneRunwayTemplate = AddRunwayPlane();
    city.RunwayPlaneSpawnInterval = 25;
}

void AddHeroesRoom(const Ref<SceneObject>& life) {
    const Ref<SceneObject> room = engine::NewObject("hero's room", life);
    room->Add<HeroesRoom>();
    const auto place = room->Add<engine::NavAgent>();
    place->Radius = 0.7f;
    // The agent only takes up room. HeroesRoom sets its position, so it must neither turn nor
    // steer out of the way of the people who are to go round it.
    place->TurnsItself = place->AvoidsOthers = false;
}

}  // namespace

engine::Routine AddPopulation() {
    const Ref<SceneObject> life = engine::NewObject("city life");
    const auto city = life->Add<CityAliveManager>();
    // The spawners are set before the first wait, because the manager is already in the scene
    // while frames pass.
    SetSpawners(*city);
    AddRoadTraffic(*city, life);
    while (Wreck::MakeNext()) co_await engine::NextFrame();
    game::AssetRegistry::GetAssetArrayFrom<game::PrefabHolder>("wrecks", "sedan");  // made before the first one bursts
    AddAircraft(*city, life);
    city->WaterVehicleZones = AddFleet("boats", Boats(), life);
    city->SpaceTrafficZones = AddFleet("space craft", SpaceCraft(), life);
    AddRailway();
    life->Add<DistantTraffic>();
    life->Add<DistantWalkers>();

    AddBirds(*city, life);
    while (Townsfolk::MakeNext()) co_await engine::NextFrame();
    // Stands after the loop that makes the townsfolk, since AddLooks copies their lists once and
    // would miss anybody made later.
    AddLooks(*city, life);
    city->Pedestrain_Controller = PedestrianTemplate();
    city->PedestrainAlertRadius = game::Within(15);
    AddHeroesRoom(life);

    const auto enemies = life->Add<game::EnemyManager>();
    enemies->BulletTrail = game::GlobalAssets::BulletTracer;
    // Enemies get the one shared template here, and this call is what makes it.
    enemies->ShieldPreset = ShieldTemplate();

    city->Pursuit.HeatZone = engine::NewObject("heat zone", life)->Add<game::ZoneInstance>();
    city->Pursuit.HeatZone->Radius = 0;
    city->Pursuit.HeatZone->_2DMode = true;
}

}  // namespace content
