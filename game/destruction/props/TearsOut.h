#pragma once
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace game {

/// Makes a kind of prop one that the hero can tear out of the ground and use. Stands beside its `PropDestruction`.
class TearsOut : public Component {
public:
    PrefabSelector InHands;  ///< Has a `GenericVehicleVisual`: it is lifted and thrown like a vehicle.
    Pose Stands;             ///< Of that, as the prop has it: so that one doesn't see the change.
    bool Buries = false;     ///< Somebody lies under it: he takes it before whoever stands around.

    /// The prop that stands here now goes, and this comes. None: there is no prop any more.
    Ref<SceneObject> TearOut() const;
};

}  // namespace game
