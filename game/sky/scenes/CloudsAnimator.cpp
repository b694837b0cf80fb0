/*
 * Leads the clouds from one random mix of two states to the next, in legs of random length. Each
 * leg starts where the last was heading, so nothing jumps. Apply passes the mix to the controller
 * and also tints the scene's fog, which is shared by everything.
 */
#include "game/sky/scenes/CloudsAnimator.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/render/Environment.h"
#include "game/sky/scenes/CloudsController.h"

namespace game {

void CloudsAnimator::OnStarted() {
    // BeginLeg takes the old target as its start, so one has to be there first.
    _target = Random::Value();
    BeginLeg();
}

void CloudsAnimator::BeginLeg() {
    _duration = Random::Range(minChangeDuration, maxChangeDuration);
    _start = _target;
    _target = Random::Value();
    _progress = 0;
    Apply(_start);
}

void CloudsAnimator::OnFrame() {
    // A duration of 0 ends the leg at once instead of dividing by it.
    _progress += _duration > 0 ? Time::Delta() / _duration : 1;
    if (_progress >= 1) return BeginLeg();
    const float x = _progress, rest = 1 - x;
    // This equals 3x² - 2x³: a quarter of the way through, the mix has moved by about 0.16.
    Apply(Lerp(_start, _target, x * x * rest + x * (1 - rest * rest)));  // leaves and arrives gently
}

void CloudsAnimator::Apply(float weight) {
    const auto mix = [&](auto value) { return Lerp(State1.*value, State2.*value, weight); };
    cloudsController->SetClouds(mix(&CloudState::CloudsTop));
    cloudsController->SetCloudsHorizon(mix(&CloudState::CloudsHorizon));
    cloudsController->SetThickness(mix(&CloudState::Thickness));
    cloudsController->SetLightColor(mix(&CloudState::Light));
    cloudsController->SetDarkColor(mix(&CloudState::Dark));
    cloudsController->SetFogColor(mix(&CloudState::FogColor));
    cloudsController->SetFogIntensity(mix(&CloudState::FogIntensity));
    cloudsController->SetFadeOut(mix(&CloudState::FadeOut));
    Environment::Current.Fog.ColorStart = mix(&CloudState::SceneFogColor);
}

}  // namespace game
