/*
 * Plays the rumble and the crash of one piece of a train, and derails the train when its engine is
 * destroyed. Every use of the rumble passes `HasLoopTrack` first, which finds the source and notes
 * its normal volume before a fade can change it.
 */
#include "game/traffic/RailWheeler.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/scene/Scene.h"
#include "game/traffic/AIRailController.h"

namespace game {

/// Cars whose engine was shot off the rails go after it, or new trains would run through them.
void RailWheeler::OnDestroyed() {
    GenericVehicleVisual::OnDestroyed();
    // Cars have no controller, as `RailwayManager::CreateTrain` removes it, so only the engine's
    // end derails the train.
    const auto drives = Object()->Get<AIRailController>();
    if (drives && !Scene::Leaving()) drives->DerailTrain();
}

bool RailWheeler::HasLoopTrack() {
    if (!LoopTrack) LoopTrack = Object()->Get<AudioSource>();
    if (LoopTrack && baseLoopVolume < 0) baseLoopVolume = LoopTrack->Volume;
    return bool(LoopTrack);
}

void RailWheeler::StartLoopTrack() {
    if (!HasLoopTrack()) return;
    LoopTrack->Loop = true;
    LoopTrack->Volume = baseLoopVolume;
    // A random start keeps cars that set off together from rumbling in step.
    if (const auto clip = LoopTrack->Clip()) LoopTrack->SetClipTime(Random::Range(0.f, clip->Length()));
    LoopTrack->Play();
}

void RailWheeler::FadeLoopTrack(bool fadeIn) {
    if (!HasLoopTrack()) return;
    // Two fades at once would both write the volume.
    loopFadeRoutine.Stop();
    StartRoutine(loopFadeRoutine, LoopFadeRoutine(fadeIn));
}

Routine RailWheeler::LoopFadeRoutine(bool fadeIn) {
    if (fadeIn && !LoopTrack->IsPlaying()) {
        LoopTrack->Loop = true;
        LoopTrack->Volume = 0;
        LoopTrack->Play();
    }
    // Starts from the present volume, so a fade turned round halfway does not jump.
    const float from = LoopTrack->Volume, to = fadeIn ? baseLoopVolume : 0;
    for (float time = 0; time < LoopTrackFadeDuration;) {
        co_await NextFrame();
        time += Time::Delta();
        LoopTrack->Volume = Lerp(from, to, Clamp01(time / LoopTrackFadeDuration));
    }
    LoopTrack->Volume = to;
    if (!fadeIn) LoopTrack->Stop();
}

void RailWheeler::StartFall() {
    FadeLoopTrack(false);
    PlayFallTrack();
}
void RailWheeler::PlayFallTrack() {
    if (!FallTrack) return;
    FallTrack->Loop = false;
    FallTrack->Play();
}

}  // namespace game
