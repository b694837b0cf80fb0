#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/Game.h"

namespace game {

/// What flies off something while his breath reaches it: leaves, paper, snow.
class BlowParticles : public DispatchedBehaviour {
public:
    Ref<ParticleSystem> particle;

    void Play() { _requested = true; }  ///< For this frame.

private:
    void LateUpdateMe() override;

    Fresh<bool> _requested{false}, _playing{false};
};

}  // namespace game
