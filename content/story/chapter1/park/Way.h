#pragma once
#include "engine/scene/SceneObject.h"

namespace content::park {

/// What he meets between the bay and the park, on the heels of who took the ice cream: the doctor's helicopter, burning
/// roofs, and whatever can be thrown. It belongs to `parent`, and goes when he is there.
void PutWay(const engine::Ref<engine::SceneObject>& parent);

}  // namespace content::park
