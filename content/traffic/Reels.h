#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/SceneObject.h"

namespace content {

/// What flies or floats keeps to its way when the hero strikes it. But one sees that he did: it heels over and comes
/// back, loses a piece, and smokes for a while; somebody in it screams.
class Reels : public engine::Component {
public:
    engine::Ref<engine::SceneObject> Shell;  ///< What heels.
    float Most = 35;                         ///< Degrees.

private:
    void OnStarted() override;
    void TakeBlow(engine::Vec3 way);
    void LosePiece(engine::Vec3 way) const;
    engine::Routine Heel(float side);

    engine::RoutineHandle _heels;
    engine::Quat _upright{1, 0, 0, 0};
};

}  // namespace content
