/*
 * Animates its object each frame in two ways. Turning and drifting add speed times elapsed seconds
 * to the present pose. Bobbing, pulsing and swinging are computed afresh from the clock and the
 * pose stored at the start, so they overwrite what else has set that value.
 */
#include "game/foundation/scenery/AutoRotMove.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

#include <cmath>

namespace game {

static bool IsZero(Vec3 v) { return Approximately(v, Vec3(0)); }

void AutoRotMove::OnStarted() {
    _position = Object()->LocalPosition();
    _size = Object()->LocalScale();
    if (randomStart) _offset = Random::Range(0.05f, 5.f);
    if (!IsZero(Degree)) Object()->Rotate(Degree * (_offset * 360));
    // Read after the random turn above, so the swing is centred on the turned pose.
    if (!IsZero(axis)) _angles = Object()->LocalEulerAngles();
}

void AutoRotMove::OnFrame() {
    SceneObject& object = *Object();
    const float seconds = unscaledTime ? Time::UnscaledDelta() : Time::Delta();
    if (!IsZero(Degree)) object.Rotate(Degree * seconds);
    if (!IsZero(move)) object.SetLocalPosition(_position + move * Clamp01(Way(moveLength) / moveLength.y));
    if (!IsZero(scale)) object.SetLocalScale(_size + scale * Clamp01(Way(scaleLength) / scaleLength.y));
    // With axis 10 and rotateLength.y 4 the angle runs from -20 to 20 degrees.
    if (!IsZero(axis)) object.SetLocalEulerAngles(_angles + axis * (Way(rotateLength) - rotateLength.y / 2));
    if (IsZero(Translate)) return;
    if (Space == Axes::Self)
        object.TranslateLocal(Translate * seconds);
    else
        object.Translate(Translate * seconds);
}

float AutoRotMove::Way(Vec2 length) const {
    if (length.x == 0 || length.y == 0) return 0;
    // Cut down to one round trip as a double, since a float would be coarse late in a long run.
    // With x 2 and y 3, second 8 gives 4 units, which is 2 on the way back.
    const double time = (unscaledTime ? Time::UnscaledNow() : Time::Now()) + _offset;
    return PingPong(float(std::fmod(time / length.x, 2. * length.y)), length.y);
}

}  // namespace game
