#pragma once
#include "engine/render/particles/ParticleSystem.h"
#include "game/Game.h"

#include <vector>

namespace game {

/// Copies of one effect that take turns, for what bursts often: nothing is made while the game runs.
class ParticlePool : public Component {
public:
    Ref<ParticleSystem> Template;  ///< With all effects below it.
    int size = 10;                 ///< As many can be seen at once.

    /// Cuts the oldest one short when all are playing. `hasAudio`: the effect brings a sound of its own.
    void Play(Vec3 position, Quat rotation, bool hasAudio = false);

private:
    void OnCreated() override;

    Fresh<std::vector<Ref<ParticleSystem>>> _effects;
    Fresh<size_t> _next{0};
};

}  // namespace game
