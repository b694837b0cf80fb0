/*
 * Gathers the shape of the city into a plan, turns it into a navigation mesh and hangs that mesh
 * into the scene as a surface. PlanOf fills the plan in layers: one flat sheet of road, pavements
 * marked on it, the solid triangles of land and places, and last the outlines that get cut out.
 * The plan's fingerprint tells GroundOf whether bytes kept earlier still fit. Reading the scene
 * comes first and stays outside the background task, which works on the finished plan alone. The
 * mesh is held for the life of the program, so later scenes reuse it.
 */
#include "content/city/Walkable.h"

#include "content/Kept.h"
#include "content/city/CityPlan.h"
#include "content/places/Places.h"
#include "content/props/Props.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/tables/GroundMasks.h"

namespace content {

using engine::NavMesh, engine::NavPlan;
using game::NavAreaKinds;

namespace {

// Goes round the rectangle corner by corner, never across it: low (0, 0) and high (2, 1) give (0,
// 0), (0, 1), (2, 1), (2, 0).
std::vector<Vec2> Box(Vec2 low, Vec2 high) { return {low, {low.x, high.y}, high, {high.x, low.y}}; }

// The whole square is road at height 0, in two triangles; whatever a marking covers becomes
// pavement afterwards.
void AddStreets(NavPlan& plan) {
    constexpr float E = CityMap::StreetsEnd;
    plan.Grounds.push_back(
        {{{-E, 0, -E}, {-E, 0, E}, {E, 0, E}, {-E, 0, -E}, {E, 0, E}, {E, 0, -E}}, NavAreaKinds::Road});
    // Begins one chunk before FirstChunk and takes in EndChunk itself, which puts a ring of extra
    // chunks round the city.
    for (int z = CityMap::FirstChunk - 1; z <= CityMap::EndChunk; ++z)  // with the pavements along the shore
        for (int x = CityMap::FirstChunk - 1; x <= CityMap::EndChunk; ++x) {
            // Only a side with a street gives up the width of the kerb. On the other sides the
            // inset is 0, so the pavements of neighbouring chunks meet without a gap.
            const auto edge = [&](Border border) { return CityMap::HasStreet({x, z}, border) ? CityMap::Kerb : 0; };
            const Vec2 low = Vec2(x, z) * CityMap::Chunk, high = low + CityMap::Chunk;
            plan.Markings.push_back({Box(low + Vec2(edge(Border::West), edge(Border::South)),
                                         high - Vec2(edge(Border::East), edge(Border::North))),
                                     -1, 3, NavAreaKinds::Pavement});
        }
}

// Every mesh collider becomes a ground of its own. A ground has no index list, so shared corners
// are written out again for each triangle; each collider must have its mesh by now.
void AddSolids(NavPlan& plan, const engine::SceneObject& root) {
    for (const auto& solid : root.InChildren<engine::MeshCollider>(true)) {
        NavPlan::Ground& ground = plan.Grounds.emplace_back();
        ground.Area = NavAreaKinds::Pavement;
        const engine::MeshData& mesh = *solid->Mesh();
        const engine::Pose pose = solid->Object()->Pose();
        ground.Corners.reserve(mesh.Corners.size());
        // Mesh positions are relative to the collider's object, while the plan is in world space.
        for (const uint32_t corner : mesh.Corners) ground.Corners.push_back(pose.ToWorld(mesh.Positions[corner]));
    }
}

/// Cuts out where something stands: a box in its own space, turned with it.
void AddObstacle(NavPlan& plan, const engine::Pose& pose, const engine::Bounds& box) {
    const Vec3 low = box.Min(), high = box.Max();
    NavPlan::Region& region = plan.Obstacles.emplace_back();
    for (const Vec2& corner : Box({low.x, low.z}, {high.x, high.z})) {
        // Only x and z of the turned corner are kept, which is the true footprint as long as the
        // thing is turned about the vertical alone.
        const Vec3 at = pose.ToWorld({corner.x, 0, corner.y});
        region.Outline.push_back({at.x, at.z});
    }
    // The height of the box plays no part: from 1 m below the foot to 2 m above it is cut. A hedge
    // at height 0 thus leaves a bridge 5 m above it walkable.
    region.Bottom = pose.Position.y - 1;
    region.Top = pose.Position.y + 2;
}

/// Trees and lamps are so thin that people step round them by themselves.
bool IsInTheWay(StaticRendererType kind) {
    using enum StaticRendererType;
    // A kind that is not listed here cuts nothing out of the ground.
    return kind == Container || kind == Hedge || kind == Fence || kind == Dumpster || kind == Bench || kind == Debrie;
}

void AddObstacles(NavPlan& ground, const CityPlan& city) {
    for (const CityPlan::Building& building : city.Buildings) {
        // Bounds are a middle and half a size, so a building 20 m high gets its middle at 10 m,
        // with its origin at the foot.
        const Vec3 size = BuildingDesigns()[size_t(building.Design)].Size();
        AddObstacle(ground, building.Pose(), {{0, size.y / 2, 0}, size / 2.f});
    }
    for (const CityPlan::Prop& prop : city.Props)
        if (IsInTheWay(prop.Kind))
            AddObstacle(ground, prop.Pose(), DesignOf(prop.Kind).Mesh(DetailLevel::Near)->Bounds());
    // The first box of a design stands for the whole thing, so each kind of furniture except the
    // pennants needs at least one.
    for (const CityPlan::Furnishing& thing : city.Furniture)
        if (thing.Kind != Furniture::Pennants) AddObstacle(ground, thing.Pose(), DesignOf(thing.Kind).Boxes[0]);
    // Nobody wades deeper than to his knees.
    constexpr float Far = 5000, Knees = 0.5f;
    // A square of 10 km takes away all ground lying more than half a metre under the sea: 0.4 m
    // deep stays, 0.6 m goes.
    ground.Obstacles.push_back({Box(Vec2(-Far), Vec2(Far)), -100, CityMap::SeaLevel - Knees});
}

// Both places looked up by name must exist, as the results are used unchecked.
NavPlan PlanOf(const engine::SceneObject& land, const engine::SceneObject& places) {
    NavPlan plan;
    AddStreets(plan);
    AddSolids(plan, land);
    AddSolids(plan, places);
    AddObstacles(plan, CityPlan::Whole());
    // One on each island, one behind the graveyard's gate, and one on the roof where the rescued are put down.
    plan.Starts = {{0, 0, 75},
                   {2240, 0, 133},
                   FindPlace("statue")->At + Vec3(34, 4, 0),
                   {-825, 0, -870},
                   FindPlace("hospital")->At + places::HospitalDeck * engine::Up};
    return plan;
}

// Corners go in one after another, so the order in which the plan is filled is part of the print.
// For regions the top goes in as the height of each corner.
Fingerprint FingerprintOf(const NavPlan& plan) {
    Fingerprint print({"content/city/Walkable", "engine/navigation/"});
    for (const NavPlan::Ground& ground : plan.Grounds)
        for (const Vec3& corner : ground.Corners) print.Add(corner);
    for (const auto* regions : {&plan.Obstacles, &plan.Markings})
        for (const NavPlan::Region& region : *regions)
            for (const Vec2& corner : region.Outline) print.Add({corner.x, region.Top, corner.y});
    return print;
}

// Building is handed over as a function, to run only when it is called for. A new mesh goes
// through bytes just like a kept one, so both come out of the same reading code.
std::shared_ptr<const NavMesh> GroundOf(const NavPlan& plan) {
    const auto make = [&] { return NavMesh::Build(plan)->ToBytes(); };
    return NavMesh::FromBytes(Kept("city/walkable.ground", FingerprintOf(plan), make));
}

}  // namespace

engine::Routine AddWalkableGround(engine::Ref<engine::SceneObject> land, engine::Ref<engine::SceneObject> places) {
    // Filled by the first scene that gets this far; from then on the wait is skipped.
    static std::shared_ptr<const NavMesh> ground;
    if (!ground) {
        // The task and this routine both own this holder, so the result has somewhere to go
        // whichever of them ends first.
        const auto made = std::make_shared<std::shared_ptr<const NavMesh>>();
        co_await engine::Scene::WaitFor(
            engine::RunInBackground([made, plan = PlanOf(*land, *places)] { *made = GroundOf(plan); }));
        ground = *made;
    }
    engine::NewObject("walkable ground")->Add<engine::NavSurface>()->SetMesh(ground);
}

}  // namespace content
