#pragma once
#include "engine/core/Event.h"
#include "game/foundation/assets/Holders.h"
#include "game/people/GenericAgent.h"

namespace game {

/// A ship of those who fight the hero.
class IAirShip : public DispatchedBehaviour {
protected:
    void OnStarted() override;

    Ref<VyrnController> hero;
};

/// A carrier in the sky. It lets flying enemies out, one after the other, until enough of them are on their way.
class PatrolShip : public IAirShip {
public:
    PrefabSelector HighEnemies;     ///< A template with a `FlyingEnemy`.
    Ref<Transform> SpawnPoint;      ///< They belong on the ground near it,
    Ref<Transform> FakeSpawnPoint;  ///< but are seen to leave from here.
    Vec2 SpawnCooldown{0};          ///< Seconds.
    int MaxSpawnCount = 0;          ///< At once.
    int SpawnedCount = 0;           ///< Now.
    Event<Ref<SceneObject>> OnReleased;

private:
    void OnStarted() override;
    void FixedUpdateMe() override;
    void SpawnFlyingEnemy();
    void OnSpawnedDisabled(Ref<GenericAgent>) { --SpawnedCount; }

    double nextSpawnTime = 0;  // game time
};

}  // namespace game
