#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

namespace engine {
class Bloom;
}

namespace game {

/// Lets a sequence decide how bright things shine. Stands beside the camera's `Bloom`, whose own values come back when
/// the sequence needs it no more. Whether anything shines at all is the player's choice.
class CamBloom : public DispatchedBehaviour, public OnlyOne<CamBloom> {
public:
    static inline bool IsOverriding = false;  ///< A sequence decides.

    float Intensity = 0, Threshold = 0;  ///< As in `Bloom`, whose values they have at the start.
    float FadeOutDuration = 0.5f;        ///< Seconds of real time.

    void SetValues(float intensity, float threshold);
    void SetDefault();
    void SetAvailable(bool available);  ///< By the player's options.
    bool Available() const { return _available; }

    void EnableBloom();
    void DisableBloom();
    void FadeOutAndDisableBloom();

private:
    void OnCreated() override;
    void LateUpdateMe() override;
    void OnDestroyed() override;

    void RestoreBloomDefaults();
    Routine BloomFadeOut();

    Ref<Bloom> _bloom;
    float _defaultIntensity = 0, _defaultThreshold = 0;
    bool _dirty = false, _available = true, _requested = false;
    RoutineHandle _fade;
};

}  // namespace game
