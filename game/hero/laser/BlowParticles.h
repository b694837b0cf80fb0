#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/Game.h"

namespace game {

/// What flies off something while his breath reaches it: leaves, paper, snow.
class BlowParticles : public DispatchedBehaviour {
public:
    BlowParticles() { RegisterWhenEnabled = false; }

    Ref<ParticleSystem> particle;  ///< A template: it is made for the first breath.
    Vec3 Middle{0};                ///< From where it flies, in metres.

    void Play();  ///< For this frame.

private:
    void LateUpdateMe() override;
    void MakeOwn();

    Fresh<bool> _requested{false}, _playing{false};
};

}  // namespace game
