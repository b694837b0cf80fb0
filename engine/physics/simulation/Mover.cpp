/*
 * Moves a capsule by a wanted motion through whatever stands around it: along walls, over steps
 * and down to the ground. Go gathers the obstacles once, lets those pass that already hold the
 * capsule's axis, and then goes straight, slides, or walks on level and down. All of these ask
 * Sweep how far a straight way is free and record what they travel with Walk. The outcome is in
 * At, Way and Touches; the obstacles and the marks on them serve for a single Go.
 */
#include "engine/physics/simulation/Mover.h"

#include "engine/physics/simulation/Space.h"

#include <algorithm>

namespace engine::physics {

constexpr float Room = 0.02f;   ///< Kept to everything. It also carries him over the seams of flush boxes.
constexpr float Near = 0.001f;  ///< Nearer than this, beyond that room: touched.
// How near to a holder the point of a stop must lie for the two to count as joined.
constexpr float Adjoining = 0.03f;

static Vec3 Level(Vec3 v) { return {v.x, 0, v.z}; }

void Mover::Go(const Solid& self, Vec3 motion, float stepHeight, float steepest) {
    _self = &self;
    _capsule = self.Now.Core;
    // The room is part of the capsule from here on, so every sweep keeps it without further
    // thought.
    _capsule.Radius += Room;
    _stepHeight = stepHeight;
    _steepest = steepest;
    At = _capsule.Center;
    Way.clear();
    Touches.clear();
    const float length = glm::length(motion);
    if (length < 1e-7f) return;
    // Gather comes first and alone fills the obstacles: the holders are pointers into that list,
    // which would go stale if it grew.
    Gather(length);
    FindHolders();

    Stop stop;
    if (!Sweep(At, motion, stop)) {
        At = Walk(At, At + motion);
        return;
    }
    Note(stop, motion / length);
    At = Walk(At, At + motion * stop.Share);
    // If (3, -1, 0) is stopped at a share of 0.4, (1.8, -0.6, 0) is left: 1.8 to go on level and
    // 0.6 down.
    const Vec3 rest = motion * (1 - stop.Share), level = Level(rest);
    if (rest.y > 1e-6f) {
        At = Slide(At, rest, false);
        return;
    }
    WalkOn(level, -rest.y);
}

/// On foot: along the ground, or over a step if that leads farther; then down as far as he would have come.
void Mover::WalkOn(Vec3 level, float down) {
    if (SquaredLength(level) > 1e-12f) {
        const Vec3 start = At;
        const size_t wayBefore = Way.size();
        bool wasStopped = false;
        At = Slide(start, level, true, &wasStopped);
        if (wasStopped && _stepHeight > 0) {
            const size_t plainEnd = Way.size();
            // Progress is measured along `level`. The small extra keeps a step from being taken
            // when it leads no farther than the plain way.
            const Vec3 stepped = StepOver(start, level, down, glm::dot(At - start, level) + 1e-4f);
            if (stepped != start) {  // then he never went the plain way
                // Way now holds what came before, the plain try and the step try, in this order.
                // One of the two tries has to go: here the plain one is cut from the middle, below
                // the other is cut from the end.
                Way.erase(Way.begin() + ptrdiff_t(wayBefore), Way.begin() + ptrdiff_t(plainEnd));
                At = stepped;
                return;
            }
            Way.resize(plainEnd);
        }
    }
    Landing landing;
    At = Drop(At, down, landing);
}

// ---- what could be in the way ----

void Mover::Gather(float reach) {
    _obstacles.clear();
    _triangles.clear();
    // Wide enough for the whole move, as nothing is gathered again on the way: the capsule, the
    // length of the motion and the height of a step.
    const Vec3 around = _capsule.HalfExtents() + Vec3(reach) + Up * _stepHeight;
    const Box region = Box::Around(At, around);
    Space::Overlap(region, false, [&](const Solid* solid) {
        if (solid == _self || !Space::MayMeet(*_self, *solid) || solid->Object->IsBelow(*_self->Object)) return;
        if (solid->Now.HasTriangles())
            GatherTriangles(*solid, region);
        else
            _obstacles.push_back({.Of = solid, .Bounds = solid->Bounds});
    });
}

void Mover::GatherTriangles(const Solid& solid, const Box& region) {
    const Pose& at = solid.Now.At;
    // The region is turned into the space of the mesh and boxed again there, which makes it
    // larger. So each triangle found is tested once more in world space.
    const Convex local = Convex::Box(at.ToLocal(region.Center()), region.HalfSize(), Inverse(at.Rotation));
    solid.Now.Mesh->InRegion(Box::Around(local.Center, local.HalfExtents()), [&](uint32_t number) {
        MeshForm::Triangle triangle = solid.Now.Mesh->At(number);
        for (Vec3& corner : triangle.Corners) corner = at.ToWorld(corner);
        const auto& [a, b, c] = triangle.Corners;
        const Box bounds{glm::min(a, glm::min(b, c)), glm::max(a, glm::max(b, c))};
        if (!bounds.Overlaps(region)) return;
        // An index and not a pointer, because `_triangles` may still move as it grows. It is taken
        // before the triangle is added, so it names the right one.
        _obstacles.push_back({.Of = &solid,
                              .Bounds = bounds,
                              .Triangle = int(_triangles.size()),
                              .Front = glm::normalize(triangle.Front())});
        _triangles.push_back(triangle);
    });
}

/// Whatever his axis is in when a move begins lets him out.
void Mover::FindHolders() {
    _holders.clear();
    Convex axis = _capsule;
    axis.Radius = 0;
    const Box bounds = Box::Around(axis.Center, axis.HalfExtents());
    for (Obstacle& obstacle : _obstacles) {
        // A triangle has no inside to be in, so it is never a holder.
        if (obstacle.Triangle >= 0 || !obstacle.Bounds.Overlaps(bounds)) continue;
        Gap gap;
        if (FindGap(axis, obstacle.Of->Now.Core, gap) && gap.Distance > 0) continue;
        obstacle.IsPassed = true;
        _holders.push_back(&obstacle);
    }
}

Convex Mover::ShapeOf(const Obstacle& obstacle) const {
    return obstacle.Triangle < 0 ? obstacle.Of->Now.Core : Convex::Hull(_triangles[obstacle.Triangle].Corners);
}

// ---- one straight way ----

bool Mover::SweepAt(const Obstacle& obstacle, Vec3 from, Vec3 motion, Stop& stop) const {
    const Convex shape = ShapeOf(obstacle);
    // `_capsule` stays where Go began; only this offset from its centre moves. In doubles, since
    // the steps may be far smaller than the coordinates.
    const dvec3 way(motion), start = dvec3(from) - dvec3(_capsule.Center);
    const double length = glm::length(way);
    Gap gap;
    double share = 0;
    // Goes forward by as much as the gap surely allows, then measures again. With a way of 2
    // straight at a wall 1 away, the first turn gives (1 - 0.0005) / 2 = 0.49975; the gap is then
    // 0.0005, less than Near, and that is the stop.
    for (int turn = 0; turn < 32; ++turn) {
        if (!FindGap(_capsule, shape, gap, start + way * share)) {
            if (turn == 0) return false;  // he is in the middle of it
            break;
        }
        const double closing = -glm::dot(way, dvec3(gap.Normal));
        // Moving away from it or along it: it is never met.
        if (closing <= 1e-6 * length) return false;
        if (gap.Distance <= Near) break;  // also when it overlaps him already: out, but no deeper
        share += (gap.Distance - Near * 0.5) / closing;
        // `stop` comes in with the nearest share so far, so only something nearer may replace it.
        if (share >= stop.Share) return false;
    }
    stop.Share = float(share);
    stop.Normal = gap.Normal;
    stop.Point = gap.OnSecond;
    return true;
}

bool Mover::SweepAll(Vec3 from, Vec3 motion, Stop& stop) {
    stop = {};
    const Vec3 half = _capsule.HalfExtents();
    const Box swept = Box::Around(from, half) + Box::Around(from + motion, half);
    for (Obstacle& obstacle : _obstacles) {
        if (obstacle.IsPassed || !obstacle.Bounds.Overlaps(swept)) continue;
        // Triangles stop him from the front only; whoever comes from behind goes through.
        if (obstacle.Triangle >= 0 && glm::dot(motion, obstacle.Front) >= 0) continue;
        if (SweepAt(obstacle, from, motion, stop)) stop.By = &obstacle;
    }
    return stop.By;
}

/// As houses do, wall to wall. Somebody who has flown into him opens no roof.
bool Mover::AdjoinsHolder(const Stop& stop) const {
    Gap gap;
    return std::ranges::any_of(_holders, [&](const Obstacle* holder) {
        if (holder->Of->Layer != stop.By->Of->Layer) return false;
        return !FindGap(Convex::Sphere(stop.Point, 0), holder->Of->Now.Core, gap) || gap.Distance < Adjoining;
    });
}

bool Mover::Sweep(Vec3 from, Vec3 motion, Stop& stop) {
    if (SquaredLength(motion) < 1e-14f) return false;
    // Each further turn marks one more obstacle as passed, so this comes to an end. The mark lasts
    // for the rest of the move.
    while (SweepAll(from, motion, stop)) {
        // What can be stood on stops him even where it adjoins a holder, or he would fall through
        // the floor of a house he is let out of.
        if (_holders.empty() || stop.Normal.y >= _steepest || !AdjoinsHolder(stop)) return true;
        stop.By->IsPassed = true;
    }
    return false;
}

Vec3 Mover::Walk(Vec3 from, Vec3 to) {
    if (SquaredDistance(from, to) > 1e-12f) Way.push_back({from, to});
    return to;
}

void Mover::Note(const Stop& stop, Vec3 direction) {
    // One touch for each collider, the first. Several triangles of one mesh count as one.
    for (const Touched& touched : Touches)
        if (touched.Other == stop.By->Of) return;
    Touches.push_back({stop.By->Of, stop.Point, stop.Normal, direction});
}

// ---- along walls, over steps, down ----

/// `isLevel`: whatever is no floor counts as an upright wall, so that he doesn't creep up it.
Vec3 Mover::Slide(Vec3 from, Vec3 motion, bool isLevel, bool* wasStopped) {
    // `motion` must not be zero here; the callers see to that.
    const Vec3 direction = glm::normalize(motion);
    Vec3 walls[6];
    int wallCount = 0;
    while (SquaredLength(motion) > 1e-10f) {
        Stop stop;
        if (!Sweep(from, motion, stop)) return Walk(from, from + motion);
        Note(stop, direction);
        if (wasStopped) *wasStopped = true;
        from = Walk(from, from + motion * stop.Share);
        motion *= 1 - stop.Share;
        Vec3 wall = stop.Normal;
        // A slope with the normal (0.8, 0.6, 0), if too steep, becomes a wall with (1, 0, 0). A
        // normal that is nearly vertical has no level part to use and stays.
        if (isLevel && wall.y < _steepest && SquaredLength(Level(wall)) > 1e-4f) wall = glm::normalize(Level(wall));
        walls[wallCount++] = wall;

        const Vec3 wanted = motion;
        // Takes away what leads into the wall: (1, 0, 1) against a wall with the normal (-1, 0, 0)
        // becomes (0, 0, 1).
        motion -= wall * glm::dot(motion, wall);
        // The new direction may lead back into a wall met earlier, so those are asked again.
        for (int i = 0; i < wallCount - 1; ++i) {
            if (glm::dot(motion, walls[i]) >= -1e-5f) continue;
            // Between two walls only the way along their edge is left, in a corner of three none.
            const Vec3 edge = Normalised(glm::cross(walls[i], wall));
            motion = edge * glm::dot(wanted, edge);
            for (int k = 0; k < wallCount - 1; ++k)
                if (k != i && glm::dot(motion, walls[k]) < -1e-5f) motion = Vec3(0);
            break;
        }
        // Never back against the way he wanted to go, which would have him tremble in corners; and
        // `walls` has room for six.
        if (glm::dot(motion, direction) <= 0 || wallCount == 6) break;
    }
    return from;
}

/// Up, along and down again. Where he started, unless this leads farther and onto something he can stand on.
Vec3 Mover::StepOver(Vec3 from, Vec3 level, float down, float farther) {
    Stop ceiling;
    const float lift = Sweep(from, Up * _stepHeight, ceiling) ? _stepHeight * ceiling.Share : _stepHeight;
    const Vec3 raised = Walk(from, from + Up * lift);
    Landing landing;
    const Vec3 to = Drop(Slide(raised, level, true), lift + down, landing);
    // The height of his real feet, without the room, plus a step. With his centre at 1, half
    // extents of 0.92 and a step of 0.3 that is 1 - 0.92 + 0.02 + 0.3 = 0.4.
    const float highestStep = from.y - _capsule.HalfExtents().y + Room + _stepHeight;
    const bool isStep = landing.On == Ground::Floor && landing.Point.y <= highestStep;
    // A floor within reach, nothing underfoot, or no higher than before. This keeps him from
    // climbing steep slopes step by step.
    const bool isAllowed = isStep || landing.On == Ground::None || to.y <= from.y + 0.01f;
    return isAllowed && glm::dot(to - from, level) > farther ? to : from;
}

/// The round foot meets a step at its edge, with a steep normal; what counts is the face behind the edge.
bool Mover::IsFloor(const Stop& stop) const {
    if (stop.Normal.y >= _steepest) return true;
    if (stop.Normal.y < 0.2f) return false;
    // From 0.02 behind the edge and 0.05 above it, a point is sent down by 0.1, so it meets faces
    // down to 0.05 below the edge.
    const Vec3 from = stop.Point - glm::normalize(Level(stop.Normal)) * 0.02f + Up * 0.05f;
    Impact nearest;
    float length = 0.1f;
    bool met = false;
    for (const Obstacle& obstacle : _obstacles) {
        if (obstacle.IsPassed || !obstacle.Bounds.Overlaps(Box{from - Up * length, from})) continue;
        Impact here;
        if (Cast(Convex::Sphere(from, 0), -Up, length, ShapeOf(obstacle), here, 1e-4) != CastResult::Hit) continue;
        nearest = here;
        // Shortened with each hit, so that the last one kept is the nearest.
        length = here.Distance;
        met = true;
    }
    return met && nearest.Normal.y >= _steepest;
}

Vec3 Mover::Drop(Vec3 from, float height, Landing& landing) {
    for (int turn = 0; turn < 4 && height > 1e-5f; ++turn) {
        Stop stop;
        if (!Sweep(from, -Up * height, stop)) return Walk(from, from - Up * height);
        Note(stop, -Up);
        from = Walk(from, from - Up * (height * stop.Share));
        height *= 1 - stop.Share;
        landing = {IsFloor(stop) ? Ground::Floor : Ground::Steep, stop.Point};
        if (landing.On == Ground::Floor) return from;
        // Too steep to stand on: down along it.
        const Vec3 down = -Up * height, along = down - stop.Normal * glm::dot(down, stop.Normal);
        // A free way along the slope ends the drop with the landing still steep, so StepOver
        // doesn't take it for a step.
        if (!Sweep(from, along, stop)) return Walk(from, from + along);
        from = Walk(from, from + along * stop.Share);
        landing = {IsFloor(stop) ? Ground::Floor : Ground::Steep, stop.Point};
        if (landing.On == Ground::Floor) return from;
        // Half of what is left is given up after each slope. Of 0.4, stopped at a share of 0.25,
        // 0.3 remains; a slide stopped at 0.5 leaves 0.3 * 0.5 * 0.5 = 0.075.
        height *= (1 - stop.Share) * 0.5f;
    }
    return from;
}

}  // namespace engine::physics
