#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/MeshRenderer.h"
#include "game/Game.h"

namespace engine {
class ParticleSystem;
}

namespace game {

/// What is left of a broken thing: after a while, or from afar, it fades and is gone.
class PropFadeout : public DispatchedBehaviour {
public:
    float LifeDuration = 10;   ///< Seconds.
    float FadeDistance = 100;  ///< Metres at which it is gone.
    float FadeDuration = 1;    ///< Seconds.
    int FrameStride = 4;       ///< It works in one frame out of so many; a power of two.

    void SetMaterialPropertyBlock(const PropertyBlock& block);  ///< What it is drawn with, but for its distance.

    void UpdateMe() override;

private:
    void OnStarted() override;
    void ShowDistance(float metres);
    void EndParticles();
    void Fade(float seconds);

    Ref<Transform> _camera;
    Fresh<std::vector<Ref<MeshRenderer>>> _renderers;
    Fresh<std::vector<Ref<ParticleSystem>>> _particles;
    float _distance = FadeDistance;                    // metres, as it is shown
    float _life = 0, _fadeTime = 0, _accumulated = 0;  // seconds
    bool _fades = false, _waitsForParticles = false;
};

}  // namespace game
