#include "game/hero/laser/BlowParticles.h"

namespace game {

void BlowParticles::LateUpdateMe() {
    const bool plays = std::exchange(*_requested, false);
    if (!particle || plays == *_playing) return;
    _playing = plays;
    if (plays)
        particle->Play();
    else
        particle->Stop();
}

}  // namespace game
