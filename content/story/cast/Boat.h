#pragma once
// With what Mira gets away: the same boat, the same coat and the same somebody under it, in films and in the chase.
#include "content/figures/Person.h"
#include "engine/scene/SceneObject.h"

#include <array>

namespace content::cast {

/// Larger than those of traffic: she must be seen from afar.
engine::Ref<engine::SceneObject> Speedboat(const engine::Ref<engine::SceneObject>& parent);
engine::Vec3 AtWheel();  ///< Where her soles stand in it.

/// What one sees of somebody under her coat: that it is too wide for her.
class Lap {
public:
    explicit Lap(const Person& mira);
    void Open(float share) const;  ///< 0: shut. 1: one sees who it is.

    static constexpr engine::Vec3 Middle{-0.02f, 1.16f, 0.12f};  ///< As seen from between her feet.

private:
    std::array<engine::Ref<engine::SceneObject>, 2> _halves;
};

}  // namespace content::cast
