#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/SceneObject.h"

namespace content {

/// A word of a crane driver to whoever carries a load: by radio, and no longer than it must be.
struct RadioWord {
    const char *Key, *Words;
};
/// For who flies at that speed and has that way before him. None: he comes as he should, or isn't going anywhere.
const RadioWord* WordFor(engine::Vec3 way, engine::Vec3 speed);

/// Between whoever looks and the yellow star over that roof stands a house.
bool HidesBehindTowers(engine::Vec3 roof);

/// Again and again a yellow light goes up there and sinks slowly. One sees it over the towers, from the other end of
/// the city; whoever is near needs none. It ends with `parent`.
void SendUpStars(engine::Vec3 from, engine::SceneObject& parent);

}  // namespace content
