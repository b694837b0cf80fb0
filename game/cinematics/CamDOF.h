#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

namespace engine {
class DepthOfField;
}

namespace game {

/// Lets a sequence decide what the camera sees sharply. Stands beside the camera's `DepthOfField`, which rests while
/// the hero is played.
class CamDOF : public DispatchedBehaviour, public OnlyOne<CamDOF> {
public:
    float FocusDistance = 20, Aperture = 20, FocalLength = 300;  ///< As in `DepthOfField`.
    float FadeOutDuration = 0.5f;                                ///< Seconds of real time.

    void SetValues(float focusDistance, float aperture, float focalLength);
    void SetDefault() { SetValues(20, 20, 300); }  ///< Sharp from some 15 metres on.
    void SetAvailable(bool available);             ///< By the player's options.
    bool Available() const { return _available; }

    void EnableDOF();
    void DisableDOF();
    void FadeOutAndDisableDOF();

private:
    void OnCreated() override;
    void LateUpdateMe() override;

    void SwitchOffDOF();
    Routine DOFFadeOut();

    Ref<DepthOfField> _depthOfField;
    bool _dirty = false, _available = true, _requested = false;
    RoutineHandle _fade;
};

}  // namespace game
