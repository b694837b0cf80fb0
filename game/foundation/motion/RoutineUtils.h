#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/Maths.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Movements that run by themselves once a component starts them, in game time:
///
///     co_await RoutineUtils::MoveRoutine(door, open, 0.5f);
class RoutineUtils {
public:
    static Routine MoveRoutine(Ref<Transform> target, Vec3 endPosition, float duration);
    static Routine MoveLocalRoutine(Ref<Transform> target, Vec3 endLocalPosition, float duration);
    static Routine RotateRoutine(Ref<Transform> target, Quat endRotation, float duration);

    /// Throws it towards a place that may move, tumbling along an arc. `height` is that of the arc over ten metres,
    /// `speed` in metres per second; with `shrinkOvertime` it vanishes just before it arrives.
    static Routine ThrowInArc(Ref<Transform> item, Vec3 start, Delegate<Vec3()> target, float height, float speed,
                              bool shrinkOvertime);

    /// Lets something large sink by `distance` metres, trembling by `rotationStrength` degrees.
    static Routine DestructionAnimation(Ref<Transform> object, float distance, float duration, float rotationStrength,
                                        float startDelay);

    /// Rocks an element of the interface by up to `strength` degrees about `restRotation`, where it ends.
    static Routine ShakeUIRoutine(Ref<Transform> target, float duration, float strength, float frequency,
                                  float restRotation);
};

}  // namespace game
