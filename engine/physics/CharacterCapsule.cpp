/*
 * Moves an upright capsule through the physics space at once. `Move` lets a `Mover` find the way,
 * shifts the object by the result, derives the velocity and finally tells the listeners.
 */
#include "engine/physics/CharacterCapsule.h"

#include "engine/core/Time.h"
#include "engine/physics/simulation/Calls.h"
#include "engine/physics/simulation/Mover.h"
#include "engine/physics/simulation/Space.h"

#include <cmath>

namespace engine {

using physics::Space;

void CharacterCapsule::SetCenter(Vec3 center) {
    _center = center;
    Reshaped();
}
void CharacterCapsule::SetRadius(float radius) {
    _radius = radius;
    Reshaped();
}
void CharacterCapsule::SetHeight(float height) {
    _height = height;
    Reshaped();
}

physics::Shape CharacterCapsule::ShapeAt(const Pose& at, Vec3 scale) const {
    const Vec3 size = glm::abs(scale);
    const float radius = std::abs(_radius) * std::max(size.x, size.z);
    if (radius < 1e-4f) return {};
    // Half the distance between the round ends' centres: height 1.8 and radius 0.35 give 0.9 -
    // 0.35 = 0.55. A capsule lower than its width becomes a sphere.
    const Vec3 center = at.ToWorld(_center * scale),
               half = Up * std::max(std::abs(_height) * size.y * 0.5f - radius, 0.f);
    return {.Core = physics::Convex::Capsule(center - half, center + half, radius)};
}

void CharacterCapsule::Move(Vec3 motion) {
    Space::Refresh();
    physics::Solid* const solid = Space::SolidOf(*this);
    if (!solid || !solid->In || !IsFinite(motion)) return;
    static physics::Mover mover;
    mover.Go(*solid, motion, StepHeight, std::cos(Radians(SlopeLimit)));
    const Vec3 moved = mover.At - solid->Now.Core.Center;
    const double now = Time::Now();
    // Moves at the same game time add up: 0.1 m and 0.2 m in a frame of 0.02 s make 15 m/s. A new
    // time starts over.
    _way = std::exchange(*_movedAt, now) == now ? *_way + moved : moved;
    _velocity = Time::Delta() > 0 ? *_way / Time::Delta() : Vec3(0);
    solid->Way.insert(solid->Way.end(), mover.Way.begin(), mover.Way.end());
    Object()->SetPosition(Object()->Position() + moved);

    // Whoever is told may move the capsule again: what is still to be told lies on a stack.
    static std::vector<CapsuleTouch> touches;
    // A nested call appends behind this mark and cuts back to its own, leaving the outer entries
    // intact.
    const size_t first = touches.size();
    for (const auto& [other, point, normal, direction] : mover.Touches)
        touches.push_back({other->Owner, point, normal, direction});
    const size_t end = touches.size();
    for (size_t i = first; i < end; ++i) {
        // A copy, since a nested move may reallocate the list.
        const CapsuleTouch touch = touches[i];
        physics::Tell<CapsuleListener>(*Object(), [&](CapsuleListener& listener) {
            if (touch.Other) listener.OnCapsuleTouched(touch);
        });
    }
    touches.resize(first);
}

}  // namespace engine
