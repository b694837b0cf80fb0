/*
 * Compares the hero's state with that of the last frame and plays a sound when he lands, takes off
 * or starts his turbo. Begins finds those moments in the remembered flags, while the turbo loop
 * fades in and out with its flag.
 */
#include "content/ambience/Ambience.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/VyrnState.h"

#include <utility>

namespace content {

using game::VyrnState;

// True in the one frame in which the flag turns on. It also stores the new value, so a second call
// for the same flag in a frame gives false.
static bool Begins(bool& was, bool is) { return !std::exchange(was, is) && is; }

void Feats::OnStarted() {
    _turbo = engine::NewObject("turbo", Object())->Add<engine::AudioSource>();
    _turbo->Resource = engine::Resources::Load<engine::Sound>("sounds/hero/turbo-loop");
    _turbo->Loop = true;
    _turbo->Volume = 0;
    _height = Object()->Position().y;
}

void Feats::Hear(const char* what, float volume) const {
    game::AudioPlayer::PlayAudio("hero", what, game::AudioHolder::RandomIndex, Object()->Position(), volume, 1, 12,
                                 320);
}

void Feats::OnLateFrame() {
    constexpr float Jump = 7;                      // m/s down; less is a step
    constexpr float Loudness = 0.7f, Fade = 2.5f;  // of turbo; per second
    const float seconds = engine::Time::Delta(), height = Object()->Position().y;
    const engine::Ref<VyrnState> state = VyrnState::TryGetInstance();
    if (!state || seconds <= 0) return;
    // Positive when he falls: from 20 m to 19.8 m in 0.02 s is 10 m/s. What is used is the speed
    // of the frame before, since the ground may already have slowed him in this one.
    const float falls = std::exchange(_fallSpeed, (std::exchange(_height, height) - height) / seconds);
    const bool wasOnGround = _isOnGround, flies = state->state == VyrnState::State::Flight;
    const bool touchesDown = Begins(_isOnGround, state->isGrounded && !flies);
    if (Begins(_landsHard, state->isHeroLanding))
        Hear("land-hero", 0.5f);
    else if (Begins(_crashes, state->isCrashLanding))
        Hear("land-crash", 0.5f);
    else if (touchesDown && falls > Jump)
        Hear("land-soft", 0.5f);
    // Begins stands first so that _flies is kept up to date even when he was in the air already.
    if (Begins(_flies, flies) && wasOnGround) Hear("take-off", 0.7f);
    if (Begins(_hasTurbo, state->isFlightBoostAbs)) Hear("turbo-start", 0.7f);

    _turbo->Volume = engine::MoveTowards(_turbo->Volume, _hasTurbo ? Loudness : 0, Fade * seconds);
    const bool isHeard = _turbo->Volume > 0;
    if (isHeard != _turbo->IsPlaying()) isHeard ? _turbo->Play() : _turbo->Stop();
}

}  // namespace content
