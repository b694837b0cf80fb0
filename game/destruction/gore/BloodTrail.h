#pragma once
#include "game/foundation/assets/LayerDatabase.h"
#include "game/hero/laser/ScorchTrail.h"

namespace game {

/// A strip of blood on the ground below somebody who is dragged along.
class BloodTrail : public ScorchTrail {
public:
    Ref<Transform> Follow;
    Vec3 Offset{0};    ///< Of the wound, as he sees it.
    float Length = 2;  ///< Metres down to the ground.
    LayerMask Layer = 0;
    float UpdateInterval = 1;  ///< Seconds between two points.

    void Detatch();  ///< It ends when it has dried up.

    void FixedUpdateMe() override;

private:
    Fresh<float> _timer{0.f};
};

}  // namespace game
