/*
 * Lets what is left of a broken thing live for a while, then draws its shader's fade distance in
 * to zero and destroys the object. `UpdateMe` goes through its phases in order: it waits for age
 * or for distance from the camera, then fades, then, if particle systems were found at the start,
 * waits until none of them lives. The renderers and particle systems are gathered once, so each is
 * tested again before use.
 */
#include "game/destruction/props/PropFadeout.h"

#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/foundation/tables/ShaderIds.h"

#include <algorithm>

namespace game {

void PropFadeout::OnStarted() {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return SetEnabled(false);
    _camera = camera->Object();
    Object()->InChildren<MeshRenderer>(*_renderers);
    Object()->InChildren<ParticleSystem>(*_particles);
    ShowDistance(FadeDistance);
}

void PropFadeout::SetMaterialPropertyBlock(const PropertyBlock& block) {
    for (const Ref<MeshRenderer>& renderer : Object()->InChildren<MeshRenderer>(true)) renderer->SetBlock(block);
    // The caller's block has just taken the place of the one that held the fade distance, so it is
    // written anew.
    ShowDistance(_distance);
}

void PropFadeout::ShowDistance(float metres) {
    _distance = metres;
    for (const Ref<MeshRenderer>& renderer : *_renderers) {
        if (!renderer) continue;
        PropertyBlock block = renderer->Block();  // others write to it as well
        block.Set(ShaderIds::_FadeDistance, metres);
        renderer->SetBlock(block);
    }
}

void PropFadeout::UpdateMe() {
    if (_waitsForParticles) {
        const auto lives = [](const Ref<ParticleSystem>& system) { return system && system->IsAlive(); };
        if (std::ranges::none_of(*_particles, lives)) Destroy(Object());
        return;
    }
    _accumulated += Time::Delta();
    // The mask needs a power of two: with a stride of 4 it is 3, and frames 0, 4, 8 pass. The time
    // of the skipped frames gathers in `_accumulated`, so the durations stay in true seconds.
    if (Time::Frame() & (FrameStride - 1)) return;
    const float passed = std::exchange(_accumulated, 0.f);
    if (_fades) return Fade(passed);
    _life += passed;
    if (_life < LifeDuration &&
        SquaredDistance(_camera->Position(), Object()->Position()) <= FadeDistance * FadeDistance)
        return;
    _fadeTime = 0;
    _fades = true;
}

void PropFadeout::Fade(float seconds) {
    _fadeTime += seconds;
    const float share = Clamp01(_fadeTime / FadeDuration);
    // With a distance of 100 and a duration of 1, a quarter of a second shows 75 metres.
    ShowDistance(FadeDistance * (1 - share));
    if (share < 1) return;
    if (_particles->empty()) return Destroy(Object());
    _fades = false;
    // `UpdateMe` tests this flag first, so neither age nor fading runs again.
    _waitsForParticles = true;
    EndParticles();
}

void PropFadeout::EndParticles() {
    for (const Ref<ParticleSystem>& system : *_particles)
        if (system) system->Stop();
    for (const Ref<MeshRenderer>& renderer : *_renderers)
        if (renderer) renderer->SetEnabled(false);
}

}  // namespace game
