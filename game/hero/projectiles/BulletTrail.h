#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/physics/Hit.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace engine {
class AudioSource;
class Trail;
}  // namespace engine

namespace game {

/// The light that a bullet draws, on an object with an `engine::Trail`. It is used again and again: it switches itself
/// off when it has arrived.
class BulletTrail : public Component {
public:
    float Speed = 100;  ///< m/s
    float MaxTravelDistance = 500;
    PrefabSelector ImpactSpark, ImpactGround;  ///< On the hero; on all else.
    AudioSelector BulletPassby;

    /// What it meets there is hit if it is still there when the bullet arrives.
    void Shoot(Vec3 from, Vec3 direction);

private:
    void OnCreated() override;
    Routine TracerRoutine(Vec3 point, Ref<SceneObject> target, Vec3 localPoint, Vec3 direction);
    void PassbyCheck();
    void SpawnImpact();

    Ref<Trail> _trail;
    Ref<Transform> _camera;
    Ref<AudioSource> _passbySource;
    RoutineHandle _tracer;
    Hit _shotHit;
};

}  // namespace game
