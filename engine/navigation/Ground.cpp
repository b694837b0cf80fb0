/*
 * Puts questions to a Detour mesh that may lie moved and turned in the world, and keeps a Detour
 * crowd for the agents on it. Places are in mesh space: world points go through ToMesh first, and
 * ray hits come back through ToWorld. An agent is a number in the crowd. Add gives it, Tune sets
 * its parameters, SendTo writes a path straight into its corridor and Advance moves it. The crowd
 * is made by the first Add, so methods that take an agent need a number from there.
 */
#include "engine/navigation/Ground.h"

#include <recastnavigation/DetourCommon.h>

#include <algorithm>
#include <cmath>

namespace engine::navigation {

constexpr int MaxAgents = 256;
/// The crowd looks for neighbours in cells of three of these, and at 32 of them at most: larger cells hide some.
constexpr float UsualRadius = 0.6f;
constexpr int MaxPath = 256;       ///< Polygons.
constexpr int SearchNodes = 8192;  ///< Enough for any way through the city.

std::vector<Ground*> Ground::All;

static dtQueryFilter FilterOf(NavAreas areas) {
    dtQueryFilter filter;
    filter.setIncludeFlags((unsigned short)areas);
    return filter;
}

Ground::Ground(const NavSurface& surface, std::shared_ptr<const NavMesh> mesh)
    : _surface(surface), _mesh(std::move(mesh)) {
    _query.init(Mesh().Mesh.get(), SearchNodes);
    All.push_back(this);
}

Vec3 Ground::ToMesh(Vec3 world) const {
    const SceneObject& object = *_surface.Object();
    return Inverse(object.Rotation()) * (world - object.Position()) + Up * Mesh().Lift;
}
Vec3 Ground::ToWorld(Vec3 inMesh) const {
    const SceneObject& object = *_surface.Object();
    return object.Position() + object.Rotation() * (inMesh - Up * Mesh().Lift);
}

// ---- questions ----

/// Looks ever farther around, then once more where something could be nearer in a corner of the last square.
Place Ground::Nearest(Vec3 inMesh, float radius, NavAreas areas) const {
    const dtQueryFilter filter = FilterOf(areas);
    Place best;
    float distance = radius;
    auto look = [&](float around) {
        const Vec3 half(around, radius, around);
        dtPolyRef polygon = 0;
        Vec3 point;
        _query.findNearestPoly(&inMesh.x, &half.x, &filter, &polygon, &point.x);
        // The box reaches farther at its corners than the radius, so what lies beyond the best
        // distance so far is refused; that distance starts as the radius.
        if (!polygon || Distance(point, inMesh) > distance) return;
        distance = Distance(point, inMesh);
        best = {polygon, point};
    };
    constexpr float First = 2, Growth = 5;
    // With a radius of 20 this looks 2, 10 and then 20 around, and stops at the first find. A
    // small box is cheap, and most polygons are never touched.
    float around = std::min(First, radius);
    for (look(around); !best && around < radius; look(around)) around = std::min(around * Growth, radius);
    if (!best) return best;
    // The level distance to the find, without the height. A find at 1.9 by 1.9 in the box of 2 is
    // 2.7 away, while something straight to the side at 2.1 was outside the box; looking 2.7
    // around settles it.
    const float gap = best.Point.y - inMesh.y, level = std::sqrt(std::max(distance * distance - gap * gap, 0.f));
    if (level > around) look(level);
    return best;
}

Place Ground::Under(Vec3 feet, NavAreas areas, int agentKind, Ground*& under) {
    constexpr float StandsOn = 1;  // metres
    Place best;
    float distance = StandsOn;
    for (Ground* ground : All) {
        if (ground->Mesh().AgentKind != agentKind) continue;
        const Vec3 inMesh = ground->ToMesh(feet);
        const Place place = ground->Nearest(inMesh, distance, areas);
        if (!place) continue;
        best = place;
        under = ground;
        // The next ground has to be at least as near. Distances in different meshes compare
        // because ToMesh only moves and turns.
        distance = Distance(place.Point, inMesh);
    }
    return best;
}

std::optional<NavHit> Ground::CastRay(const Place& from, Vec3 to, NavAreas areas) const {
    const dtQueryFilter filter = FilterOf(areas);
    float share = 0;
    Vec3 normal(0);
    dtPolyRef path[MaxPath];
    int count = 0;
    if (dtStatusFailed(
            _query.raycast(from.Polygon, &from.Point.x, &to.x, &filter, &share, &normal.x, path, &count, MaxPath)))
        return {};
    NavHit hit;
    // Detour gives a huge share when the ray gets to its end unhindered, which the line below cuts
    // to 1. A share of 0.25 on a ray of 8 metres stops it after 2.
    hit.IsObstacle = share <= 1;
    Vec3 end = from.Point + (to - from.Point) * std::min(share, 1.f);
    float height = end.y;
    // The ray runs on the level and ignores heights, so the height comes from the last polygon it
    // crossed, or stays on the straight line if there is none.
    if (count && dtStatusSucceed(_query.getPolyHeight(path[count - 1], &end.x, &height))) end.y = height;
    hit.Point = ToWorld(end);
    hit.Normal = hit.IsObstacle ? Turn() * normal : Vec3(0);
    hit.Distance = Distance(end, from.Point);
    return hit;
}

// ---- agents ----

int Ground::FilterFor(NavAreas areas) {
    // Agents with the same areas share a filter. Its number is its place in this list and agents
    // keep it in their parameters, so entries must not move.
    const auto known = std::ranges::find(_filters, areas);
    if (known != _filters.end()) return int(known - _filters.begin());
    if (_filters.size() == DT_CROWD_MAX_QUERY_FILTER_TYPE) return 0;
    _filters.push_back(areas);
    const int number = int(_filters.size()) - 1;
    *_crowd->getEditableFilter(number) = FilterOf(areas);
    return number;
}

int Ground::Add(const NavAgent& agent, const Place& place) {
    if (!_crowd) {
        _crowd = std::make_unique<dtCrowd>();
        _crowd->init(MaxAgents, UsualRadius, Mesh().Mesh.get());
    }
    dtCrowdAgentParams params{};
    params.radius = agent.Radius;
    const int number = _crowd->addAgent(&place.Point.x, &params);
    if (number < 0) return number;
    Tune(number, agent, agent.Speed);
    if (At(number).state == DT_CROWDAGENT_STATE_INVALID) {  // one that is off the mesh never joins by itself
        _crowd->removeAgent(number);
        return -1;
    }
    ++_agentCount;
    return number;
}

void Ground::Remove(int agent) {
    _crowd->removeAgent(agent);
    --_agentCount;
}

void Ground::Tune(int agent, const NavAgent& like, float maxSpeed) {
    dtCrowdAgentParams params{};
    params.radius = like.Radius;
    params.height = like.Height;
    params.maxAcceleration = like.Acceleration;
    params.maxSpeed = maxSpeed;
    params.collisionQueryRange = params.radius * 6;
    params.pathOptimizationRange = params.radius * 30;
    params.separationWeight = 1;
    params.updateFlags = DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OPTIMIZE_VIS | DT_CROWD_OPTIMIZE_TOPO;
    if (like.AvoidsOthers) params.updateFlags |= DT_CROWD_OBSTACLE_AVOIDANCE;
    // The exact comparison works because NavAgent passes its own Speed unchanged until it has to
    // brake; a lower speed means that it is stopping or near its goal.
    if (like.AvoidsOthers && maxSpeed == like.Speed)
        params.updateFlags |= DT_CROWD_SEPARATION;  // it would keep it from its goal
    params.obstacleAvoidanceType = 0;
    params.queryFilterType = (unsigned char)FilterFor(like.Areas);
    _crowd->updateAgentParameters(agent, &params);
}

/// The crowd plans a little for everybody in each update, and one who asks often never gets a way. It is found here.
bool Ground::SendTo(int number, const Place& place) {
    dtCrowdAgent& agent = At(number);
    if (agent.targetState == DT_CROWDAGENT_TARGET_VALID && Distance(place.Point, FromMesh(agent.targetPos)) < 0.05f)
        return true;
    const dtQueryFilter& filter = *_crowd->getFilter(agent.params.queryFilterType);
    dtPolyRef path[MaxPath - 1];  // the crowd remembers as many, and a longer way up to there
    int count = 0;
    _query.findPath(agent.corridor.getFirstPoly(), place.Polygon, agent.npos, &place.Point.x, &filter, path, &count,
                    int(std::size(path)));
    if (!count) return false;
    Vec3 to = place.Point;
    // The path ends elsewhere when the goal can't be reached or is more than 255 polygons away.
    // The target must lie on the last polygon, so it becomes the point there that is closest to
    // the goal.
    if (path[count - 1] != place.Polygon) _query.closestPointOnPoly(path[count - 1], &place.Point.x, &to.x, nullptr);
    _crowd->requestMoveTarget(number, path[count - 1], &to.x);
    // Comes after requestMoveTarget, which records the target but marks it as still to be planned.
    // With the corridor filled and the state set to valid, the crowd follows this path at once. It
    // begins at the polygon where the agent stands, as the corridor needs.
    agent.corridor.setCorridor(&to.x, path, count);
    agent.targetState = DT_CROWDAGENT_TARGET_VALID;
    return true;
}

void Ground::Shift(int number, Vec3 to) {
    dtCrowdAgent& agent = At(number);
    agent.corridor.movePosition(&to.x, &_query, _crowd->getFilter(agent.params.queryFilterType));
    // The corridor may have stopped at an edge of the mesh, so its position counts and not `to`.
    // The crowd goes on from npos.
    dtVcopy(agent.npos, agent.corridor.getPos());
}

void Ground::DropPath(int agent) { _crowd->resetMoveTarget(agent); }

float Ground::WayLeft(int number) const {
    dtCrowdAgent& agent = const_cast<Ground*>(this)->At(number);
    if (agent.targetState != DT_CROWDAGENT_TARGET_VALID) return 0;
    constexpr int MaxCorners = 64;
    float corners[MaxCorners * 3];
    int count = 0;
    _query.findStraightPath(agent.npos, agent.corridor.getTarget(), agent.corridor.getPath(),
                            agent.corridor.getPathCount(), corners, nullptr, nullptr, &count, MaxCorners);
    float left = 0;
    // The first corner is the agent itself. Corners at (0, 0, 0), (3, 0, 0) and (3, 0, 4) make 3 +
    // 4 = 7.
    for (int i = 1; i < count; ++i) left += dtVdist(&corners[3 * (i - 1)], &corners[3 * i]);
    return left;
}

void Ground::Advance(float seconds) {
    if (_agentCount) _crowd->update(seconds, nullptr);
}

}  // namespace engine::navigation
