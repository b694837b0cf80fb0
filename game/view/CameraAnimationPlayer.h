#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/Maths.h"
#include "game/view/CameraAnimationData.h"

namespace game {

/// Plays a way of the camera. `CamControl` reads where it is.
class CameraAnimationPlayer {
public:
    bool isPlayingAnimation = false;
    Delegate<void()> OnAnimationComplete;

    /// Takes the place of one that plays, whose `onComplete` is then never called.
    void PlayCameraAnimation(std::shared_ptr<const CameraAnimationData> data, Delegate<void()> onComplete = {});
    void ProcessCameraAnimation();  ///< Once a frame.
    void StopCameraAnimation();

    // ---- where it is ----

    float CurrentYaw = 0, CurrentPitch = 0, CurrentFOV = 0;  ///< Degrees.
    Vec3 CurrentOffset{0};                                   ///< Right, up, distance, in metres.
    std::string AnimationName;

private:
    void Sample(float time);

    std::shared_ptr<const CameraAnimationData> _data;
    float _elapsed = 0;
};

}  // namespace game
