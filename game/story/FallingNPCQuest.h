#pragma once
#include "engine/core/Event.h"
#include "game/story/PersonInDanger.h"

namespace game {

enum class FallingNPCResult { Caught, Lost };

/// Somebody falls from high up, and the hero must catch him.
class FallingNPCQuest : public PersonInDanger {
public:
    float dropHeight = 50;               ///< Metres above the place at which he begins.
    Ref<ScreenMarker> fallScreenMarker;  ///< Points at him.
    Vec3 markerOffset{0, 3.5f, 0};       ///< Metres from him.
    PrefabSelector questBarPrefab;       ///< Shows how far it still is.
    Event<FallingNPCResult> OnFallResolved;

    using Listener = Delegate<void(FallingNPCResult)>;
    void Begin(Listener onFallResolved = {});
    void Begin(Vec3 dropPosition, Listener onFallResolved = {});
    void Begin(const Ref<GenericPedestrian>& victim, Vec3 dropPosition, Listener onFallResolved = {});
    void Cancel();  ///< Tells nobody.

    const Ref<GenericPedestrian>& FallingNPC() const { return _victim; }
    float RemainingDistance() const { return _remainingDistance; }  ///< Metres to the ground.

private:
    void OnCreated() override;
    void OnStarted() override;
    void UpdateMe() override;
    void UpdateDistance();
    void Resolve(FallingNPCResult result);
    void ClearDisplays();

    float _remainingDistance = 0;
};

}  // namespace game
