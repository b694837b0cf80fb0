/*
 * Finds how far a camera can go by sweeping a ball that encloses its near plane through the
 * physics scene. CheckCollisionFast and Room both measure with FreeWay; the former then pushes the
 * ball out of what it still touches and lifts it above the water. Slide instead follows the
 * surfaces it meets. CheckCollision does without the ball and casts thin rays. The layer masks are
 * read afresh in each query, so a change to them counts from the next call.
 */
#include "game/view/CamCollider.h"

#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "game/city/WaterManager.h"

#include <algorithm>
#include <cmath>

namespace game {

static constexpr float Nothing = 0.001f;  // metres: no way at all
static constexpr size_t MostAtOnce = 8;   // colliders that one pass of pushing looks at

// The field of view spans the height: at 90 degrees and Near 0.1, half the height is 0.1. A
// positive Aspect overrides the ratio of the pixel size.
static Vec2 HalfNearPlane(const Camera& camera) {
    const float up = camera.Near * std::tan(Radians(camera.FieldOfView) / 2);
    const Vec2 size = camera.PixelSize();
    return {up * (camera.Aspect > 0 ? camera.Aspect : size.x / size.y), up};
}

/// From the eye to the corners of the near plane.
float CamCollider::Radius(const Camera& camera) const {
    return glm::length(Vec3(HalfNearPlane(camera), camera.Near)) + skinWidth;
}

Vec3 CamCollider::CheckCollisionFast(const Camera& camera, Vec3 from, Vec3 to) {
    const float length = Distance(from, to);
    Colliding = false;
    if (length < Nothing) return from;

    const Vec3 way = (to - from) / length;
    const float radius = Radius(camera);
    const float free = FreeWay(from, way, length, radius);
    const Vec3 reached = from + way * free;
    const Vec3 position = AboveWater(from, PushOut(reached, radius));
    // Exact comparison is enough: both steps hand back the same position when they change nothing.
    Colliding = free < length || position != reached;
    return position;
}

static Hit Nearer(const Hit& a, const Hit& b) { return b && (!a || b.Distance < a.Distance) ? b : a; }

// Doesn't take out Ignored by itself, so callers pass ~Ignored, or Ignored to ask for just those
// layers. Closed counts even outside mask.
Hit CamCollider::Between(Vec3 from, Vec3 to, LayerMask layers) const {
    const float length = Distance(from, to);
    const Hit solid = Physics::CastRay(from, to - from, length, mask & layers, Triggers::Ignored);
    return Closed & layers ? Nearer(solid, Physics::CastRay(from, to - from, length, Closed & layers)) : solid;
}

Hit CamCollider::CastSphere(Vec3 center, float radius, Vec3 way, float length) const {
    const Hit solid = Physics::CastSphere(center, radius, way, length, Solid(), Triggers::Ignored);
    // A layer in both masks stays ignored.
    const LayerMask closed = Closed & ~Ignored;
    return closed ? Nearer(solid, Physics::CastSphere(center, radius, way, length, closed)) : solid;
}

// Only ever raises y, and not at all while the head is below the water level.
Vec3 CamCollider::AboveWater(Vec3 head, Vec3 position) const {
    if (stopAtWaterLevel && WaterManager::Instance() && head.y >= WaterManager::WATER_LEVEL)
        position.y = std::max(position.y, WaterManager::WATER_LEVEL + waterLevelOffset);
    return position;
}

/// How far a ball gets. It begins behind `from`, so that it also meets what is right beside the head.
float CamCollider::FreeWay(Vec3 from, Vec3 way, float length, float radius) const {
    float free = length;
    // The start lies one radius back, so that is taken off again: with radius 0.3, a hit at 2.3
    // leaves 2 metres. A hit within the first radius would give less than zero, hence the clamp at
    // the end.
    if (const Hit hit = CastSphere(from - way * radius, radius, way, length + radius))
        free = std::min(free, hit.Distance - radius);
    if (const Hit hit = Between(from, from + way * (radius + free), ~Ignored))
        free = std::min(free, hit.Distance - radius);
    return std::max(free, 0.f);
}

float CamCollider::Room(const Camera& camera, Vec3 from, Vec3 to) const {
    const float length = Distance(from, to);
    return length < Nothing ? 0 : FreeWay(from, (to - from) / length, length, Radius(camera));
}

Vec3 CamCollider::Slide(const Camera& camera, Vec3 from, Vec3 to) const {
    // The sweep uses the slimmer ball, the final push the full radius.
    const float radius = Radius(camera), slim = radius - skinWidth / 2;  // what it touches is still ahead of it
    Vec3 place = from, way = to - from;
    for (int corner = 0; corner < 3 && glm::length(way) > Nothing; ++corner) {
        const Hit hit = CastSphere(place, slim, way, glm::length(way));
        if (!hit) return PushOut(place + way, radius);
        // The small step along the normal lifts it off the surface before the next sweep; what
        // remains of the way is then flattened onto that surface.
        place += Normalised(way) * hit.Distance + hit.Normal * Nothing;
        way = ProjectOnPlane(to - place, hit.Normal);
    }
    return PushOut(place, radius);
}

Vec3 CamCollider::PushOut(Vec3 position, float radius) const {
    // Probe and list are shared by all calls, so the radius must be set anew each time.
    static const Ref<SphereCollider> probe = NewTemplate("camera's probe")->Add<SphereCollider>();
    static std::vector<Ref<Collider>> touched;
    probe->SetRadius(radius);
    for (int pass = 0; pass < depenetrationPasses; ++pass) {
        const Vec3 before = position;
        Physics::OverlapSphere(touched, position, radius, Solid(), Triggers::Ignored);
        // Each push starts from where the last one left it, though the list dates from the start
        // of the pass.
        for (size_t i = 0; i < std::min(touched.size(), MostAtOnce); ++i)
            if (const auto out =
                    Physics::Penetration(*probe, {position, NoRotation}, *touched[i], touched[i]->Object()->Pose()))
                position += *out;
        if (position == before) break;
    }
    return position;
}

Vec3 CamCollider::CheckCollision(const Camera& camera, Vec3 from, Vec3 to) {
    const float length = Distance(from, to);
    if (length < Nothing) return from;

    const Vec2 half = HalfNearPlane(camera);
    _corners = {{{-half.x, -half.y, camera.Near},
                 {-half.x, half.y, camera.Near},
                 {half.x, half.y, camera.Near},
                 {half.x, -half.y, camera.Near}}};
    float free = length;
    const auto look = [&](Vec3 besides) {
        const Vec3 way = to + camera.Object()->DirectionToWorld(besides) - from;
        if (const Hit hit = Physics::CastRay(from, way, glm::length(way), Solid(), Triggers::Ignored))
            free = std::min(free, hit.Distance);
    };
    look(Vec3(0));
    for (const Vec3& corner : _corners) look(corner);
    for (size_t i = 0; i < _corners.size(); ++i) look((_corners[i] + _corners[(i + 1) % _corners.size()]) / 2.f);

    Colliding = free < length;
    // The shortest hit on any ray limits the middle way: 3 metres free of 4 gives three quarters
    // of it.
    return from + (to - from) * (free / length);
}

}  // namespace game
