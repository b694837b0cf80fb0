/*
 * Blends wind and cape velocity of the clips with neutral values and passes them to the hero's
 * visuals and animator. The hero is looked up anew each frame, and a change of visuals resets what
 * was bound. The clips themselves reset or hide the cape when they start.
 */
#include "game/cinematics/tracks/CapeControlTrack.h"

#include "engine/animation/Cape.h"
#include "game/cinematics/tracks/WeightedSum.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/body/Vyrn_Visuals.h"
#include "game/session/GameManager.h"

namespace game {
namespace {

// The defaults of a clip; they fill in where the clips weigh less than 1 and are applied on
// unbinding.
const CapeControlClip Neutral;

Vec4 WindOf(const CapeControlClip& clip) { return {clip.Main, clip.AngleX, clip.AngleY, clip.Turbulence}; }

Ref<VyrnController> Hero() { return GameManager::IsInitiated() ? GameManager::Instance()->VyrnController : nullptr; }

Ref<Cape> HisCape() {
    const Ref<VyrnController> hero = Hero();
    return hero && hero->VyrnAnimator ? hero->VyrnAnimator->cape : nullptr;
}

}  // namespace

void CapeControlClip::Started() {
    const Ref<Cape> cape = HisCape();
    if (!cape) return;
    if (ResetOnStart) cape->Reset();
    // Only a cloth that was on is remembered, so ShowAgain never switches on one that something
    // else had hidden.
    if (const Ref<Renderer> cloth = cape->ClothRenderer(); HideCape && cloth && cloth->IsEnabled()) {
        cloth->SetEnabled(false);
        Hidden = cloth;
    }
}

void CapeControlClip::ShowAgain() {
    if (Hidden) Hidden->SetEnabled(true);
    Hidden = nullptr;
}

void CapeControlMixerBehaviour::Frame(const TrackFrame&, std::span<ClipInput<CapeControlClip>> clips) {
    const Ref<VyrnController> hero = Hero();
    const Ref<Vyrn_Visuals> visuals = hero ? hero->Visuals() : nullptr;
    if (visuals != _visuals) {
        Unbind();
        _visuals = visuals;
    }
    if (!visuals) return;

    const WeightedSum<Vec4> wind(clips, WindOf);
    const WeightedSum<float> velocity(clips, &CapeControlClip::CapeVelocity);
    // A clip with Main 13 at weight 0.25 leaves a rest of 0.75, which gives 13 * 0.25 + 5 * 0.75 =
    // 7. Weights above 1 leave no rest and are divided by their sum.
    const float rest = std::max(1 - wind.Weight, 0.f), all = wind.Weight + rest;
    Apply((wind.Sum + WindOf(Neutral) * rest) / all, (velocity.Sum + Neutral.CapeVelocity * rest) / all);
}

void CapeControlMixerBehaviour::Apply(Vec4 wind, float velocity) {
    _visuals->SetSequenceWindProperties(wind.x, wind.y, wind.z, wind.w);
    velocity = Clamp01(velocity);
    // HisCape also proves that hero and animator exist for the call below. The initial -1 lies
    // outside 0..1, so the first velocity always passes.
    if (SuppressCapeVelocity || !HisCape() || Approximately(velocity, _lastCapeVelocity)) return;
    _lastCapeVelocity = velocity;
    Hero()->VyrnAnimator->SetCapeVelocity(velocity, 0);
}

void CapeControlMixerBehaviour::Unbind() {
    // Apply needs _visuals, so it runs before they are cleared.
    if (_visuals) Apply(WindOf(Neutral), Neutral.CapeVelocity);
    _visuals = nullptr;
    _lastCapeVelocity = -1;
}

}  // namespace game
