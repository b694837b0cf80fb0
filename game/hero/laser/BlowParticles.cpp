/*
 * Plays particles for as long as Play is called anew before each LateUpdateMe. That uses up the
 * request, so the first update without one stops them and unregisters the object until the next
 * Play.
 */
#include "game/hero/laser/BlowParticles.h"

#include "game/hero/VyrnController.h"

namespace game {

void BlowParticles::Play() {
    _requested = true;
    Register();
}

void BlowParticles::LateUpdateMe() {
    const bool plays = std::exchange(*_requested, false);
    if (!particle || plays == *_playing) return;
    _playing = plays;
    if (plays) {
        MakeOwn();
        particle->Play();
    } else {
        particle->Stop();
        Unregister();
    }
}

/// It flies the way that he breathes.
void BlowParticles::MakeOwn() {
    // The copy takes the template's place in `particle`, so later breaths find it and make no
    // other.
    if (particle->Object()->IsTemplate()) particle = Instantiate(particle, Ref<SceneObject>(Object()));
    const Vec3 middle = Object()->ToWorld(Middle);
    const Ref<VyrnController> hero = VyrnController::Instance();
    // From the hero through the middle, taken once at each start.
    const Vec3 way = hero ? middle - hero->Object()->Position() : Forward;
    particle->Object()->SetPose({middle, LookRotation(way)});
}

}  // namespace game
