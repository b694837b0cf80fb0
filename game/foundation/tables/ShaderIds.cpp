/*
 * Writes the values that all shaders share: unscaled time, the camera's matrix and the sphere of
 * the hero's breath. The breath's radius is kept between frames, so `SetBlowWind` and
 * `ResetBlowWind` continue from where the other left it.
 */
#include "game/foundation/tables/ShaderIds.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Shader.h"

#include <algorithm>

namespace game {

void ShaderIds::UpdateShaderProperties(const Camera& camera) {
    Shader::Globals().Set(_UNSCALED_TIME, float(Time::UnscaledNow()));
    Shader::Globals().Set(_WorldToCameraMatrix, camera.View());
}

// ---- the hero's breath ----

static float BlowWindRadius = 0;
static Vec4 BlowWindVector{0};  // its origin, and the radius that shaders know

static void PushBlowWind(float radius) {
    BlowWindVector.w = radius;
    Shader::Globals().Set(ShaderIds::_GlobalBlowPosRadius, BlowWindVector);
}

void ShaderIds::SetBlowWind(Vec3 origin, float radius) {
    constexpr float GrowthPerSecond = 5;
    BlowWindVector = Vec4(origin, 0);
    // The origin jumps at once, the radius closes a part of the gap: from 0 towards 10 in a frame
    // of 0.02 s, it becomes 1, then 1.9.
    BlowWindRadius = Lerp(BlowWindRadius, radius, GrowthPerSecond * Time::Delta());
    PushBlowWind(BlowWindRadius);
}

void ShaderIds::ResetBlowWind() {
    constexpr float ShrinkingPerSecond = 2, BelowNothing = -1;  // so that it reaches nothing in the end
    if (BlowWindRadius <= 0) return;
    // Aiming at 0 would only ever come nearer to it. Aiming at −1 crosses it, shaders get a last
    // 0, and later calls return early.
    BlowWindRadius = Lerp(BlowWindRadius, BelowNothing, ShrinkingPerSecond * Time::Delta());
    PushBlowWind(std::max(BlowWindRadius, 0.f));
}

}  // namespace game
