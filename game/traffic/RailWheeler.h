#pragma once
#include "game/traffic/GenericVehicleVisual.h"

namespace game {

class AIRailController;

/// The body of an engine or of a car behind it: rolls with a rumble, and falls with a crash.
class RailWheeler : public GenericVehicleVisual {
public:
    Ref<AIRailController> engine;        ///< That draws it; none for the engine itself.
    Ref<AudioSource> LoopTrack;          ///< By default the one beside it.
    float LoopTrackFadeDuration = 1.5f;  ///< Seconds.
    Ref<AudioSource> FallTrack;          ///< May be none.

    void StartLoopTrack();
    void FadeLoopTrack(bool fadeIn);
    void StartFall();
    void PlayFallTrack();

protected:
    void UpdateMe() override { TickDamageEffects(Time::Delta()); }
    void OnDestroyed() override;

private:
    bool HasLoopTrack();
    Routine LoopFadeRoutine(bool fadeIn);

    float baseLoopVolume = -1;  // not yet taken
    RoutineHandle loopFadeRoutine;
};

}  // namespace game
