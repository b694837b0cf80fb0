#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// The hour of each step of the story: its films play at hours of their own, and the day between them has to fit.
void FollowTimetable(engine::SceneObject& story);

}  // namespace content
