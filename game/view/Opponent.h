#pragma once
#include "engine/scene/Roster.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Somebody whom the hero fights and who towers above him: the camera steps back and aside, and keeps both in the
/// picture while they are near each other.
class Opponent : public Component {
public:
    float Height = 8;     ///< Metres up to his raised fists.
    float Distance = 40;  ///< Metres to the hero within which he counts.

    static Ref<Opponent> Nearest(Vec3 hero);  ///< None: nobody that large is near.

private:
    void OnEnabled() override { All.Add(*this); }
    void OnDisabled() override { All.Remove(*this); }

    static inline Roster<Opponent> All;
};

}  // namespace game
