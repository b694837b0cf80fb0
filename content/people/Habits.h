#pragma once
#include "content/people/Stride.h"

namespace content {

/// What hands, trunk and head do for a habit, on top of what they do already. `t` seconds.
void Show(Habit habit, engine::Controls& body, float t);
/// Moves `onto` towards `to`; a hand that reaches for a place takes the place over whole.
void Mix(engine::Controls& onto, const engine::Controls& to, float share);

}  // namespace content
