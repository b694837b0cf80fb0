#pragma once
#include "engine/audio/AudioSource.h"
#include "engine/core/Fresh.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/hero/laser/ILaserInstance.h"

namespace engine {
class Camera;
}

namespace game {

/// His breath: wind or fire that follows his head and goes where the player looks.
class BlowInstance : public ILaserInstance {
public:
    Ref<ParticleSystem> LoopVFX;
    Ref<ParticleSystem> StartVFX;  ///< May be missing.
    Ref<AudioSource> LoopSFX, StartSFX;

    void SetTarget(Vec3 point) override;
    void ReleaseEffect() override { _blowing = false; }
    void ManualUpdate() override;

private:
    void OnCreated() override;
    void OnDestroyed() override;
    void Switch(bool on);

    Fresh<bool> _blowing{false}, _appliedBlowing{false};
    Ref<Camera> _mainCamera;
    Vec3 _loopLocalPosition{0};
};

}  // namespace game
