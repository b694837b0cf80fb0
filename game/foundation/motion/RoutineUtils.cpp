/*
 * Moves, turns and scales transforms in routines that add the frame's time step, set the new state
 * and wait for the next frame. The plain movements share `Approach` and differ in the getter and
 * setter they pass to it; the others run loops of their own. `DestructionAnimation` and
 * `ShakeUIRoutine` also check after each wait whether their object still exists, and end early if
 * not.
 */
#include "game/foundation/motion/RoutineUtils.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

// These overloads let `Approach` blend positions along a line and rotations along an arc with the
// same code.
Vec3 Between(Vec3 from, Vec3 to, float share) { return Lerp(from, to, share); }
Quat Between(Quat from, Quat to, float share) { return Slerp(from, to, share); }

/// Evenly from what it is when this begins.
template <class T, class Get, class Set>
Routine Approach(Ref<Transform> target, T end, float duration, Get get, Set set) {
    const T start = ((*target).*get)();
    // A duration of 0 or less skips the loop and sets the end at once. Otherwise the last step
    // rarely falls exactly on the duration, which is why the end is set once more afterwards.
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += Time::Delta();
        ((*target).*set)(Between(start, end, elapsed / duration));
        co_await NextFrame();
    }
    ((*target).*set)(end);
}

}  // namespace

Routine RoutineUtils::MoveRoutine(Ref<Transform> target, Vec3 endPosition, float duration) {
    return Approach(target, endPosition, duration, &Transform::Position, &Transform::SetPosition);
}

Routine RoutineUtils::MoveLocalRoutine(Ref<Transform> target, Vec3 endLocalPosition, float duration) {
    return Approach(target, endLocalPosition, duration, &Transform::LocalPosition, &Transform::SetLocalPosition);
}

Routine RoutineUtils::RotateRoutine(Ref<Transform> target, Quat endRotation, float duration) {
    return Approach(target, endRotation, duration, &Transform::Rotation, &Transform::SetRotation);
}

Routine RoutineUtils::ThrowInArc(Ref<Transform> item, Vec3 start, Delegate<Vec3()> target, float height, float speed,
                                 bool shrinkOvertime) {
    constexpr float ShortestFlight = 0.1f, TumblePerSecond = 350;
    // Measured once: a target that moves later changes neither the height of the arc nor the
    // flight time. Over 5 metres a `height` of 2 gives an arc of 1 metre.
    const float distance = Distance(start, target()), arc = distance / 10 * height;
    // The lower limit also keeps the division by `duration` valid when the target lies at the
    // start.
    const float duration = std::max(distance / speed, ShortestFlight);
    const Vec3 scale = item->LocalScale();
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += Time::Delta();
        const float t = elapsed / duration;
        // The target is asked again in each frame, so the path bends after it. The factor for the
        // height is 0 at both ends and 1 halfway.
        const Vec3 place = LerpUnclamped(start, target(), t) + Up * (4 * t * (1 - t) * arc);
        // A step of no length has no direction to normalise, so the tumbling skips that frame.
        // Otherwise the item rolls forward about a level axis across its way.
        if (const Vec3 way = place - item->Position(); !Approximately(way, Vec3(0)))
            item->SetRotation(AngleAxis(TumblePerSecond * Time::Delta(), glm::cross(Up, Normalised(way))) *
                              item->Rotation());
        item->SetPosition(place);
        // Full size up to t = 0.875, then down to nothing: at 0.95 it is 0.4 of the scale.
        if (shrinkOvertime) item->SetLocalScale(scale * Clamp01((1 - t) * 8));
        co_await NextFrame();
    }
}

Routine RoutineUtils::DestructionAnimation(Ref<Transform> object, float distance, float duration,
                                           float rotationStrength, float startDelay) {
    constexpr float TremblePerSecond = 5;
    if (startDelay > 0) co_await Seconds(startDelay);
    // The object may have gone during the delay, so this comes before its pose is read.
    if (!object) co_return;
    const Vec3 start = object->Position(), end = start - Up * distance;
    const Quat upright = object->Rotation();
    for (float elapsed = 0; object && elapsed < duration;) {
        elapsed += Time::Delta();
        object->SetPosition(Slerp(start, end, elapsed / duration));  // not quite straight down
        const float x = Random::Range(-rotationStrength, rotationStrength);
        const float z = Random::Range(-rotationStrength, rotationStrength);
        // Goes a share of the way to a new random tilt, a tenth at a step of 0.02 seconds. The
        // tilts start from `upright`, so the trembling doesn't drift away.
        object->SetRotation(Slerp(object->Rotation(), upright * FromEuler(x, 0, z), TremblePerSecond * Time::Delta()));
        co_await NextFrame();
    }
}

Routine RoutineUtils::ShakeUIRoutine(Ref<Transform> target, float duration, float strength, float frequency,
                                     float restRotation) {
    // Picks another row of the noise, so that elements shaken together don't swing alike.
    const float seed = Random::Range(0.0f, 100.0f);
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += Time::Delta();
        // Rises from 0 to 1 and falls back, so the rocking begins and ends without a jump.
        const float swelling = std::sin(Pi * Clamp01(elapsed / duration));
        // Moves noise around 0.5 to either side of 0: 0.75 with a strength of 10 gives 5 degrees
        // at the height of the swelling.
        const float swing = (PerlinNoise(seed, elapsed * frequency) - 0.5f) * 2 * strength * swelling;
        if (!target) co_return;
        target->SetLocalRotation(FromEuler(0, 0, restRotation + swing));
        co_await NextFrame();
    }
    if (target) target->SetLocalRotation(FromEuler(0, 0, restRotation));
}

}  // namespace game
