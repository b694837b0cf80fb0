#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// The sea rises to both sides of a place, and closes behind whoever slips through. Then it stands still for some
/// seconds, until it remembers that it is water. One flies through it, over it, or past it.
void RaiseWave(const engine::Pose& where);

/// Seconds from its first swell until it closes.
inline constexpr float WaveCloses = 1.4f;

}  // namespace content
