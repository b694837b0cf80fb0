#pragma once
#include "engine/render/particles/ParticleSystem.h"
#include "game/Game.h"

namespace game {

/// Its particles are drops: where one lands, a small pool spreads.
class BloodDropParticle : public Component {
protected:
    virtual bool Counts(const ParticleHit& hit) const { return true; }

private:
    void OnCreated() override;
    void Land(const ParticleHit& hit);
};

}  // namespace game
