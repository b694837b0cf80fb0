/*
 * Builds the playable city in a scene from a CityPlan, the land and the landmarks. AddCity runs
 * the whole sequence over several frames: first the managers, then the ground map, the land, the
 * planned buildings and props, the landmarks one a frame, and at last what needs all of these.
 * Ground map, land and landmarks are costly and are kept in function statics for the whole run;
 * scenes get copies of the land and landmark templates, while what is planned is made anew by each
 * call of AddToCity. Most planned things become objects with a pose and a tag, which other code
 * can find by that tag.
 */
#include "content/city/CityScene.h"

#include "content/city/BuildingForms.h"
#include "content/city/GroundMap.h"
#include "content/city/HidingHouses.h"
#include "content/city/Land.h"
#include "content/city/Walkable.h"
#include "content/destruction/Destruction.h"
#include "content/destruction/Landmarks.h"
#include "content/destruction/Materials.h"
#include "content/modelling/Inks.h"
#include "content/places/PlaceObjects.h"
#include "content/props/Furnishings.h"
#include "content/props/PropRenderers.h"
#include "engine/physics/Collider.h"
#include "engine/render/Environment.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "game/city/CityTags.h"
#include "game/city/drawing/StaticLODManager.h"
#include "game/city/grid/ChunkLOD_Local.h"
#include "game/city/grid/TavroChunkLOD.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/city/levels/TavroLODManager.h"
#include "game/destruction/SingleBuilding.h"

#include <map>

namespace content {

namespace {

using engine::Material, engine::Mesh, engine::MeshRenderer, engine::NewObject, engine::Ref, engine::SceneObject;
using game::CityTags, game::GameConstants, game::Layers;

// ---- buildings ----

/// What stands on a roof is taken for part of the building up to this height, in metres.
constexpr float RoofHeight = 40;

/// Parents for what is planned: one in each chunk, so that none has thousands of children.
class Plots {
public:
    // Makes the plot when something first falls into its chunk, so chunks without anything get
    // none. Plots are never moved from where they are made, which is why callers may set a pose
    // from the plan as a local pose.
    SceneObject* At(Vec3 place) {
        const Int2 chunk = CityMap::ChunkAt(place);
        // The map puts in an empty reference for a chunk it doesn't know yet; being held by
        // reference, it is filled in place by the next line.
        Ref<SceneObject>& plot = _plots[{chunk.x, chunk.y}];
        if (!plot) plot = NewObject("plot");
        return &*plot;
    }

private:
    std::map<std::pair<int, int>, Ref<SceneObject>> _plots;
};

// The object's origin is the middle of the floor, as in the plan. All boxes below are in the
// building's own directions, so a quarter turn needs no swapping of width and depth.
Ref<SceneObject> AddBuilding(const CityPlan::Building& plan, SceneObject* parent) {
    const BuildingDesign& design = BuildingDesigns()[size_t(plan.Design)];
    const Vec3 size = design.Size();
    const Ref<SceneObject> object = NewObject(design.Name, parent);
    object->SetPose(plan.Pose());
    object->SetTag(CityTags::Building);
    object->SetLayer(Layers::Building);

    const auto renderer = object->Add<MeshRenderer>();
    renderer->Mesh = design.Mesh(DetailLevel::Near);
    renderer->Materials = {NearWalls(), ShopFronts()};

    const auto collider = object->Add<engine::BoxCollider>();
    // Raised by half the height, since the origin lies on the floor: a house 30 m high has its
    // centre at 15 and reaches from 0 to 30.
    collider->SetCenter({0, size.y / 2, 0});
    collider->SetSize(size);
    const auto building = object->Add<game::SingleBuilding>();
    building->widthCount = design.Width;
    building->heightCount = design.Height;
    building->depthCount = design.Depth;
    // Centre and half size, unlike `Between` below, which takes two corners.
    building->localBounds = {collider->Center(), size / 2.f};
    building->PiercedWalls = PiercedWalls();
    building->HasShops = design.District != District::Gardens;
    // One metre wider than the walls on each side, and higher by what may stand on the roof. A
    // house of 20 by 30 by 20 m gets a box from (-11, 0, -11) to (11, 70, 11).
    building->propCheckBounds = engine::Bounds::Between({-size.x / 2 - 1, 0, -size.z / 2 - 1},
                                                        {size.x / 2 + 1, size.y + RoofHeight, size.z / 2 + 1});
    return object;
}

/// What stands out of its box; one mesh for all buildings of a design.
void AddCrown(SceneObject& building, const std::shared_ptr<const MeshData>& crown) {
    // A design with nothing standing out gets no child, and the building's `Crown` is left as it
    // was.
    if (crown->Corners.empty()) return;
    const Ref<SceneObject> object = NewObject("crown", &building);
    object->SetLayer(Layers::Building);
    const auto solid = object->Add<engine::MeshCollider>();
    solid->SetMesh(crown);
    // Needs the component that AddBuilding has put on the object, so a crown can't be added to
    // just any object.
    building.Get<game::SingleBuilding>()->Crown = solid;
}

void AddBuildings(std::span<const CityPlan::Building> buildings, Plots& plots) {
    // In the order of `BuildingDesigns()`, so that the number in the plan finds the right crown.
    // The pointers are shared: a thousand houses of one design still hold one mesh.
    std::vector<std::shared_ptr<const MeshData>> crowns;
    for (const BuildingDesign& design : BuildingDesigns())
        crowns.push_back(std::make_shared<const MeshData>(design.Crown()));
    for (const CityPlan::Building& plan : buildings)
        AddCrown(*AddBuilding(plan, plots.At(plan.Place)), crowns[size_t(plan.Design)]);
}

// A mark is an object without name, renderer or collider; its tag and its pose are all that it
// tells.
void AddMarks(std::span<const engine::Pose> poses, engine::Name tag, Plots& plots) {
    for (const engine::Pose& pose : poses) {
        const Ref<SceneObject> mark = NewObject({}, plots.At(pose.Position));
        mark->SetLocalPose(pose);
        mark->SetTag(tag);
    }
}

// ---- land ----

Ref<SceneObject> AddMesh(std::string name, MeshData data, std::shared_ptr<Material> material, SceneObject* parent) {
    const Ref<SceneObject> object = NewObject(std::move(name), parent);
    const auto renderer = object->Add<MeshRenderer>();
    // `name` has been moved away two lines above, so the name is read back from the object.
    renderer->Mesh = Mesh::Create(std::move(data), object->Name);
    renderer->Materials = {std::move(material)};
    renderer->CastShadows = engine::Shadows::Off;
    renderer->IsEndless = true;
    return object;
}

/// Lawns; of the landmarks only the hospital stands on a paved yard.
bool IsGreen(engine::Int2 chunk) {
    // Looks up a place called "hospital" and uses it unchecked: renaming that place means changing
    // this too.
    const Use use = CityMap::UseOf(chunk);
    return use == Use::Green || (use == Use::Landmark && chunk != CityMap::ChunkAt(FindPlace("hospital")->At));
}

/// A slab below each chunk tells what one stands on.
void AddPavement(SceneObject* parent) {
    constexpr float Thickness = 2;
    for (int z = CityMap::FirstChunk; z < CityMap::EndChunk; ++z)
        for (int x = CityMap::FirstChunk; x < CityMap::EndChunk; ++x) {
            const Use use = CityMap::UseOf({x, z});
            // Corners on the ground: their `y` runs along the world's z, here and in the size of
            // the slab.
            const auto [low, high] = CityMap::GroundOf({x, z});
            const Vec2 middle = (low + high) / 2.f, size = high - low;
            const Ref<SceneObject> slab = NewObject("ground", parent);
            // The centre lies half a thickness below the floor, so the top is level with it: for a
            // floor at 0 the slab reaches from -2 to 0.
            slab->SetLocalPosition({middle.x, CityMap::FloorOf(use) - Thickness / 2, middle.y});
            slab->SetLayer(Layers::Ground);
            slab->SetTag(IsGreen({x, z}) ? GameConstants::TERRAIN_TAG : GameConstants::GROUND_TAG);
            slab->Add<engine::BoxCollider>()->SetSize({size.x, Thickness, size.y});
        }
}

/// Sand, or what is green: the shader "Coast" paints them by the same height.
std::shared_ptr<const MeshData> CoastOf(const MeshData& land, bool isSand) {
    // Compared with the mean height of a triangle's corners, so a triangle is never cut in two.
    // Corners at -1, -0.5 and 0.3 have a mean of -0.4 and count as green. Called once with each
    // value of `isSand`, the function puts every triangle into exactly one part.
    constexpr float SandUpTo = -0.5f;  // metres
    const auto part = std::make_shared<MeshData>();
    // All positions are taken along, also those that the part doesn't use, so that the corner
    // numbers stay valid as they are.
    part->Positions = land.Positions;
    for (size_t i = 0; i < land.Corners.size(); i += 3) {
        const auto height = [&](size_t corner) { return land.Positions[land.Corners[i + corner]].y; };
        if (((height(0) + height(1) + height(2)) / 3 < SandUpTo) != isSand) continue;
        part->Corners.insert(part->Corners.end(), land.Corners.begin() + long(i), land.Corners.begin() + long(i) + 3);
    }
    return part;
}

}  // namespace

void AddCityKeepers() {
    // Switched on when everything is set, also in a scene that runs already.
    const Ref<SceneObject> city = NewObject("city");
    city->SetActive(false);
    const auto grid = city->Add<game::TavroChunksGlobal>();  // these numbers until the options say others
    std::tie(grid->LOD0, grid->LOD1, grid->CULL, grid->MAX_LEVEL) = std::tuple(1, 3, 8, 4);
    city->Add<game::TavroChunkLOD>();
    const auto manager = city->Add<game::GPURendererManager>();
    manager->ForceNotCullNearRadius = true;
    manager->THREE_QUARTER_INTERVAL = 0.02f;
    city->Add<game::StaticLODManager>();
    city->Add<game::TavroLODManager>();
    city->Add<HidingHouses>();
    const auto renderers = city->Add<game::CityRenderers>();
    // The building renderer has to be there before its forms are set, and both before the object
    // is switched on below.
    renderers->BuildingRenderer = city->Add<game::BuildingRenderer>();
    SetBuildingForms(*renderers->BuildingRenderer);
    AddPropRenderers(*renderers, *city);
    city->SetActive(true);
}

// Can be called with a small plan as well as with the whole city. It makes new plots each time, so
// a second call adds to the scene and doesn't replace anything.
void AddToCity(const CityPlan& plan) {
    Plots plots;
    AddBuildings(plan.Buildings, plots);
    AddMarks(plan.ParkingBays, CityTags::TrafficPoint, plots);
    AddMarks(plan.Perches, CityTags::BirdPoint, plots);
    for (const CityPlan::Prop& prop : plan.Props) {
        const Ref<SceneObject> object = NewObject({}, plots.At(prop.Place));
        object->SetLocalPose(prop.Pose());
        // A pose has no scale, so the prop's own is set apart from it.
        object->SetLocalScale(prop.Scale);
        object->SetTag(CityTags::Of(prop.Kind));
    }
    // All furniture goes into one component, not into an object for each piece.
    const auto furniture = NewObject("furniture")->Add<Furnishings>();
    for (const CityPlan::Furnishing& furnishing : plan.Furniture) furniture->Add(furnishing.Kind, furnishing.Pose());
    const Ref<SceneObject> ways = NewObject("ways");
    for (const CityPath& path : plan.Paths) {
        const auto way = NewObject("way", ways)->Add<game::TavroWaypoint>();
        way->Type = path.Type;
        way->Waypoints = path.Points;
        // The points are places in the city, not relative to the object of the way.
        way->worldSpacePoints = true;
        // Last, when the points and the space they are in have been set.
        way->FindChunks();
    }
}

static Ref<SceneObject> MakeLand() {
    const Ref<SceneObject> land = engine::NewTemplate("land");
    const auto coast = Material::Create("Coast"), clouds = Material::Create("Clouds");
    AddMesh("streets", Land::Streets(), Material::Create("Streets"), &*land);
    AddPavement(&*land);
    for (MeshData& piece : Land::Coast()) {
        const Ref<SceneObject> object = AddMesh("coast", std::move(piece), coast, &*land);
        for (const bool isSand : {false, true}) {
            // Read back from the renderer, because `piece` was moved into its mesh.
            const std::shared_ptr<const MeshData> solid = CoastOf(object->Get<MeshRenderer>()->Mesh->Data(), isSand);
            // A piece may lie wholly above or wholly below the border between sand and green; no
            // collider is made of nothing.
            if (solid->Corners.empty()) continue;
            const Ref<SceneObject> ground = NewObject(isSand ? "sand" : "green", object);
            ground->SetLayer(Layers::Ground);
            ground->SetTag(isSand ? GameConstants::BEACH_TAG : GameConstants::TERRAIN_TAG);
            ground->Add<engine::MeshCollider>()->SetMesh(solid);
        }
    }
    AddMesh("sea", Land::Sea(), Material::Create("Sea"), &*land);
    AddMesh("hills", Land::Hills(), Material::Create("Hills"), &*land);
    for (MeshData& cloud : Land::Clouds()) AddMesh("cloud", std::move(cloud), clouds, &*land);
    return land;
}

// Only the first call of the run bakes; later ones get that map, whatever plan they pass. So
// callers have to pass the same plan, as both here do. A call that comes while another thread is
// still baking waits for it, as C++ promises for the first pass through a static.
static const std::shared_ptr<engine::Texture>& MapOf(const CityPlan& city) {
    static const std::shared_ptr<engine::Texture> map = GroundMap::Bake(city);
    return map;
}

engine::JobHandle PaintGroundMap() {
    // The plan is fetched on the calling thread before the job starts, and the job keeps a
    // reference to it. That is sound for the whole plan, which lasts as long as the run, but
    // wouldn't be for a local one.
    static const engine::JobHandle painted = engine::RunInBackground([&city = CityPlan::Whole()] { MapOf(city); });
    return painted;
}

// Works without PaintGroundMap too, but then the map is baked right here and the caller stands
// still meanwhile.
void UseGroundMap() {
    engine::Environment::Current.World = {GroundMap::Middle, 2000};
    engine::Shader::Globals().Set("GroundMap", MapOf(CityPlan::Whole()));
}

Ref<SceneObject> AddLand() {
    static const Ref<SceneObject> made = MakeLand();  // each scene of the run gets a copy
    return Instantiate(made);
}

/// A place has walls, lawns and beaches in one mesh; what one hits is known by its tag. Paving on the city's ground
/// isn't solid: one walks on the slab below it, at one height.
static void MakeSolid(const MeshRenderer& part) {
    constexpr float Thin = 0.13f;
    const MeshData& mesh = part.Mesh->Data();
    // Takes a position in the list of corners, while `kindOf` takes the number of a vertex. A
    // triangle is left out only if all three corners pass: with heights of 0, 0.1 and 0.1 it is
    // paving, with 0, 0.1 and 0.2 it stays solid. Heights are measured in the world, so the place
    // must stand where it belongs before this runs.
    const auto isPaving = [&](size_t corner) {
        const Vec3 at = part.Object()->ToWorld(mesh.Positions[mesh.Corners[corner]]);
        return at.y >= 0 && at.y < Thin && std::max(std::abs(at.x), std::abs(at.z)) < CityMap::StreetsEnd;
    };
    std::shared_ptr<MeshData> walls, lawns, beaches;
    // Returns the variable itself, so that the loop can fill it when the first triangle of its
    // kind turns up. The finish is asked before the colour, and colours have to match exactly;
    // whatever is neither lawn, sand nor gravel is wall.
    const auto kindOf = [&](uint32_t corner) -> std::shared_ptr<MeshData>& {
        const Color& color = mesh.Colors[corner];
        if (mesh.Details[corner][0] == uint8_t(modelling::Finish::Lawn)) return lawns;
        return color == modelling::ink::Sand.Color || color == modelling::ink::Gravel.Color ? beaches : walls;
    };
    for (size_t i = 0; i + 2 < mesh.Corners.size(); i += 3) {
        if (isPaving(i) && isPaving(i + 1) && isPaving(i + 2)) continue;
        // The first corner decides for the whole triangle.
        std::shared_ptr<MeshData>& solid = kindOf(mesh.Corners[i]);
        if (!solid) solid = std::make_shared<MeshData>(MeshData{.Positions = mesh.Positions});
        solid->AddTriangle(mesh.Corners[i], mesh.Corners[i + 1], mesh.Corners[i + 2]);
    }
    // Walls stay on the part and keep its tag. Lawns and beaches need a tag of their own, and so
    // an object of their own.
    if (walls) part.Object()->Add<engine::MeshCollider>()->SetMesh(walls);
    for (const auto& [solid, tag] :
         {std::pair(lawns, GameConstants::TERRAIN_TAG), std::pair(beaches, GameConstants::BEACH_TAG)}) {
        if (!solid) continue;
        const Ref<SceneObject> ground = NewObject("ground", part.Object());
        ground->SetLayer(Layers::Ground);
        ground->SetTag(tag);
        ground->Add<engine::MeshCollider>()->SetMesh(solid);
    }
}

static void MakePlace(const Place& place, const Ref<SceneObject>& parent) {
    const auto forms = NewObject(place.Name, parent)->Add<game::ChunkLOD_MultiLocal>();
    SceneObject* const root = forms->Object();
    forms->IsLandmark = true;
    forms->lod0 = PutPlace(place, DetailLevel::Near, root);
    forms->lod1 = PutPlace(place, DetailLevel::Middle, root);
    forms->lod2 = PutPlace(place, DetailLevel::Far, root);
    // Only the nearest form gets tags and colliders; the coarser two are just for looking at.
    for (const Ref<MeshRenderer>& part : forms->lod0->InChildren<MeshRenderer>(true)) {
        if (part->Mesh->Data().Part(0).Count == 0) continue;  // light in the air
        part->Object()->SetTag(GameConstants::SPECIAL_BUILDING_TAG);
        part->Object()->SetLayer(Layers::Ground);
        if (part->Object()->Name == "flowers") continue;  // one wades through them
        MakeSolid(*part);
    }
    MakeBreakable(place, *forms);
}

// One template for the run, which MakeNextPlace fills bit by bit. It is complete only when that
// function returns 1.
static const Ref<SceneObject>& AllPlaces() {
    static const Ref<SceneObject> all = engine::NewTemplate("places");
    return all;
}

/// Together they take seconds. Returns the share that is there.
static float MakeNextPlace() {
    // Kept across scenes: a scene loaded later finds all places made and gets 1 at once.
    static size_t next = 0;
    const size_t count = Places().size();
    // Also spares the division below when there are no places at all.
    if (next == count) return 1;
    MakePlace(Places()[next++], AllPlaces());
    // Once, with the last place, because later calls return above.
    if (next == count) AddBeacons(*AllPlaces());
    // With four places the calls return 0.25, 0.5, 0.75 and 1. The last is exactly 1, as a number
    // is divided by itself, so loops that ask for less than 1 do end.
    return float(next) / float(count);
}

// Makes whatever is still lacking before it copies, for a copy taken earlier would miss the rest.
// After the loop in AddCity nothing is left to make; a scene that calls only this waits here for
// all of it.
Ref<SceneObject> AddPlaces() {
    while (MakeNextPlace() < 1) {}
    return Instantiate(AllPlaces());
}

engine::Routine AddCity() {
    AddCityKeepers();
    co_await engine::NextFrame();
    // Waiting here lets frames go on while the map is baked; UseGroundMap alone would block until
    // it is there.
    co_await engine::Scene::WaitFor(PaintGroundMap());
    UseGroundMap();
    const Ref<SceneObject> land = AddLand();
    engine::Scene::SetProgress(0.2f);
    co_await engine::NextFrame();
    AddToCity(CityPlan::Whole());
    // Runs at least once, and gives a frame back after each place. Half of the places made shows
    // as a progress of 0.5.
    for (float made = 0; made < 1; co_await engine::NextFrame()) {
        made = MakeNextPlace();
        engine::Scene::SetProgress(engine::Lerp(0.3f, 0.7f, made));
    }
    const Ref<SceneObject> places = AddPlaces();
    co_await AddWalkableGround(land, places);
    // The renderers of the copies in this scene, not of the templates. Those of the land must be
    // among them, since AddCityServices looks there for the sea.
    std::vector<Ref<MeshRenderer>> hidden = land->InChildren<MeshRenderer>(true);
    places->InChildren(hidden, true);
    AddCityServices(std::move(hidden));
    engine::Scene::SetProgress(0.9f);
    co_await engine::NextFrame();
    AddDestruction();
    co_await engine::NextFrame();
}

}  // namespace content
