#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// The pupil of the laboratory: eight blades that slide outward. 0 shut, 1 open; whoever opens it shuts it again.
void OpenPupil(float share);
/// The same for any other form with such blades.
void SlideBlades(const engine::SceneObject& form, float share);

}  // namespace content
