#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/physics/Touch.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace engine {
class ParticleSystem;
class RigidBody;
}  // namespace engine

namespace game {

class MeteorQuest;
class SingleBuilding;
class VyrnCombatTarget;

/// A stone that falls out of the sky, straight ahead, until it strikes something or the hero breaks it: with a blow, a
/// beam, or by flying into it. Needs a body, a collider and a `VyrnCombatTarget` beside it.
class MeteorInstance : public DispatchedBehaviour, public ContactListener {
public:
    PrefabSelector ExplodeParticle;
    Ref<SceneObject> MeteorMesh;
    Ref<ParticleSystem> MeteorParticles;  ///< Its trail.
    float Speed = 5;                      ///< m/s
    Ref<MeteorQuest> meteorQuest;

    Event<Vec3, float> OnAimed;  ///< Where it will come down, and in how many seconds. Again if that house is gone.
    Event<bool> OnExploded;      ///< Whether the hero did it.

private:
    void OnCreated() override;
    void OnStarted() override;
    void FixedUpdateMe() override;
    void OnContactBegan(const Contact& contact) override;
    void Aim();
    void Strike(const Ref<SingleBuilding>& house);
    bool IsRammed() const;
    void OnKilled() { Explode(true); }
    void Explode(bool destroyedByHero);
    void LeaveTrail();

    Ref<RigidBody> body;
    Fresh<bool> hasExploded{false};
    Ref<VyrnCombatTarget> _target;
    Ref<SingleBuilding> _house;  // on its way; it may have no collider
    float _toHouse = 0;          // metres
};

}  // namespace game
