#pragma once
#include "engine/core/Event.h"
#include "engine/core/RoutineHandle.h"
#include "engine/render/Material.h"
#include "engine/scene/OnlyOne.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <vector>

namespace game {

class NulliteStone;
class VyrnState;

/// Feels how deep the hero stands in the reach of nullite stones, and lets all crystals pulse.
class NulliteManager : public DispatchedBehaviour, public OnlyOne<NulliteManager> {
public:
    static bool isInside() { return Instance() && Instance()->isPlayerInAnyStone; }  ///< He is weakened.
    Event<> OnHoldsDown;  ///< In each frame in which he tries to fly, and can't.

    float checkInterval = 0.1f;                 ///< Seconds.
    std::shared_ptr<Material> NulliteMaterial;  ///< Of all crystals.
    float nightAlphaPingPongSpeed = 1;          ///< Pulses a second.

    bool isPlayerInAnyStone = false;  ///< At the last look, like the next.
    std::vector<Ref<NulliteStone>> currentStones;
    Ref<NulliteStone> DeepestStone;  ///< Of those the one that weakens him most.

    void RegisterStone(Ref<NulliteStone> stone) { _allStones.push_back(stone); }
    void UnregisterStone(Ref<NulliteStone> stone);

private:
    void OnCreated() override;
    void OnStarted() override;
    void UpdateMe() override;
    Routine CheckLoop();
    void CheckStones();

    Ref<Transform> _heroTransform;
    Ref<VyrnState> _heroState;
    std::vector<Ref<NulliteStone>> _allStones;
};

}  // namespace game
