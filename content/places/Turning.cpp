/*
 * Sets an object's rotation from the clock each frame instead of adding up steps.
 */
#include "content/places/Turning.h"

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

#include <cmath>

namespace content {

void Turning::OnFrame() {
    // Wrapped as a double, so that the angle stays fine after long running.
    const float angle = float(std::fmod(double(engine::Time::Now()) * Speed, 360));
    const engine::Quat turn = engine::AngleAxis(angle, Axis);
    Object()->SetLocalRotation(turn);
    if (!HangsUpright) return;
    // Cancels the parent's turn, and overwrites any local rotation the child had.
    for (engine::SceneObject* const child : Object()->Children()) child->SetLocalRotation(engine::Inverse(turn));
}

}  // namespace content
