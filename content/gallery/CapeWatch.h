#pragma once
#include "engine/scene/SceneObject.h"

namespace content {

/// Counts, frame by frame, where a hero's body comes through his cape as seen from behind, and how much of the cape
/// stands higher than its collar while he is upright. Writes a line for each bad frame and the sums.
///
/// Only with VANTREL_CAPE_WATCH=FILE in the environment. VANTREL_CAPE_VIEW="YAW PITCH METRES" draws him from there:
/// 0 is behind him, 90 beside him; "blind" draws nothing, which is quick. VANTREL_CAPE_OFFSET=METRES counts the cape as
/// so much nearer, as its shader draws it.
void WatchCape(engine::Ref<engine::SceneObject> hero);

}  // namespace content
