#pragma once
#include "engine/core/Event.h"
#include "game/story/PersonInDanger.h"

namespace game {

enum class SwimNPCResult { Picked, Lost, TimedOut };

/// Somebody struggles in the water, and the hero must pick him up, perhaps before a time is up.
class SwimNPCQuest : public PersonInDanger {
public:
    bool snapToWaterLevel = true;        ///< However high the place is.
    Ref<ScreenMarker> swimScreenMarker;  ///< Points at him.
    Vec3 markerOffset{0, 2, 0};          ///< Metres from him.
    bool useTimer = false;
    float timerDuration = 60;  ///< Seconds.
    PrefabSelector timerBarPrefab;
    Event<SwimNPCResult> OnSwimResolved;

    using Listener = Delegate<void(SwimNPCResult)>;
    void Begin(Listener onSwimResolved = {});
    void Begin(Vec3 swimPosition, Listener onSwimResolved = {});
    void Begin(const Ref<GenericPedestrian>& victim, Vec3 swimPosition, Listener onSwimResolved = {});
    void Cancel();  ///< Tells nobody. Whom it was given lives his own life again.

    const Ref<GenericPedestrian>& SwimmingNPC() const { return _victim; }
    float RemainingTime() const { return _remainingTime; }  ///< Seconds; 0 without a timer.

private:
    void OnCreated() override;
    void OnStarted() override;
    void UpdateMe() override;
    void RefreshTimerBar();
    void Resolve(SwimNPCResult result);
    void ClearDisplays();

    float _remainingTime = 0;
};

}  // namespace game
