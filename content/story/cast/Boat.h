#pragma once
// With what Mira gets away: the same boat, the same coat and the same somebody under it, in films and in the chase.
#include "content/figures/Person.h"
#include "engine/scene/SceneObject.h"

#include <array>

namespace content::cast {

/// Larger than those of traffic: she must be seen from afar.
engine::Ref<engine::SceneObject> Speedboat(const engine::Ref<engine::SceneObject>& parent);
engine::Vec3 AtWheel();  ///< Where her soles stand in it.

/// The front of her coat, over somebody: one sees that it is too wide for her.
class Lap {
public:
    explicit Lap(const Person& mira);
    void Open(float share) const;  ///< 0: shut. 1: one sees who it is.

private:
    std::array<engine::Ref<engine::SceneObject>, 2> _halves;
    engine::Ref<engine::SceneObject> _jumper;  // below the coat
};

}  // namespace content::cast
