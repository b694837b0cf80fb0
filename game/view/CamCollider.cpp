#include "game/view/CamCollider.h"

#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "game/city/WaterManager.h"

#include <algorithm>
#include <cmath>

namespace game {

static constexpr float Nothing = 0.001f;  // metres: no way at all
static constexpr size_t MostAtOnce = 8;   // colliders that one pass of pushing looks at

static Vec2 HalfNearPlane(const Camera& camera) {
    const float up = camera.Near * std::tan(Radians(camera.FieldOfView) / 2);
    const Vec2 size = camera.PixelSize();
    return {up * (camera.Aspect > 0 ? camera.Aspect : size.x / size.y), up};
}

Vec3 CamCollider::CheckCollisionFast(const Camera& camera, Vec3 from, Vec3 to) {
    const float length = Distance(from, to);
    Colliding = false;
    if (length < Nothing) return from;

    const Vec3 way = (to - from) / length;
    const float radius = glm::length(Vec3(HalfNearPlane(camera), camera.Near)) + skinWidth;
    const float free = FreeWay(from, way, length, radius);
    const Vec3 reached = from + way * free;
    Vec3 position = PushOut(reached, radius);
    Colliding = free < length || position != reached;

    if (stopAtWaterLevel && WaterManager::Instance) {
        const float lowest = WaterManager::WATER_LEVEL + waterLevelOffset;
        if (from.y >= WaterManager::WATER_LEVEL && position.y < lowest) {
            position.y = lowest;
            Colliding = true;
        }
    }
    return position;
}

/// How far a ball of that radius gets, without touching anything right beside the head.
float CamCollider::FreeWay(Vec3 from, Vec3 way, float length, float radius) const {
    float free = length;
    if (const Hit hit = Physics::CastSphere(from - way * radius, radius, way, length + radius, mask, Triggers::Ignored))
        free = std::min(free, hit.Distance - radius);
    if (const Hit hit = Physics::CastRay(from, way, radius + free, mask, Triggers::Ignored))
        free = std::min(free, hit.Distance - radius);
    return std::max(free, 0.f);
}

Vec3 CamCollider::PushOut(Vec3 position, float radius) const {
    static const Ref<SphereCollider> probe = NewTemplate("camera's probe")->Add<SphereCollider>();
    static std::vector<Ref<Collider>> touched;
    probe->SetRadius(radius);
    for (int pass = 0; pass < depenetrationPasses; ++pass) {
        const Vec3 before = position;
        Physics::OverlapSphere(touched, position, radius, mask, Triggers::Ignored);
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
        if (const Hit hit = Physics::CastRay(from, way, glm::length(way), mask, Triggers::Ignored))
            free = std::min(free, hit.Distance);
    };
    look(Vec3(0));
    for (const Vec3 corner : _corners) look(corner);
    for (size_t i = 0; i < _corners.size(); ++i) look((_corners[i] + _corners[(i + 1) % _corners.size()]) / 2.f);

    Colliding = free < length;
    return from + (to - from) * (free / length);
}

}  // namespace game
