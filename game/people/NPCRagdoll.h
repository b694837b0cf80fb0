#pragma once
#include "engine/core/Fresh.h"
#include "engine/core/Maths.h"
#include "engine/render/ShaderValues.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace engine {
class AudioSource;
class ParticleSystem;
class RigidBody;
class SkinnedMeshRenderer;
}  // namespace engine

namespace game {

/// What is left of somebody who was hit hard: a limp body that can be pushed, torn, burnt and frozen. Made by
/// `NPCUtils::CreateRagdoll`.
class NPCRagdoll : public DispatchedBehaviour {
public:
    Ref<RigidBody> Head, Hips, Spine, LeftLeg, RightLeg, LeftArm, RightArm;
    Vec3 FallTorque{0};                                  ///< rad/s² of the hips for each m/s that he falls.
    Ref<SceneObject> HeadExplodeMesh, SpineExplodeMesh;  ///< Seen when that part is gone.
    AudioSelectorArray ImpactSFX;                        ///< The second one is for a frozen body.
    PrefabSelector FreezeVFX;
    PropertyBlock MPB;
    bool HasFallenIntoWater = false;

    bool IS_FROZEN() const { return _isFrozen; }
    bool HasFrozenThrough() const { return _ice >= 1; }  ///< A second later. Whoever hits him now, breaks him.

    void Scream(std::string_view name);  ///< As the figure of that name would.
    void BodyFreeze(Vec3 from);          ///< He becomes one stiff piece.
    void BodyFire();                     ///< For five seconds from now.
    void UpdateMPB();
    /// Throws all its parts away from a point; `torque` turns it about any axis.
    void AddExplosionForce(float force, Vec3 from, float radius, float up, float torque);
    void RandomPartExplode(Vec3 from, bool includeHead);
    Ref<RigidBody> GetRandomValidPart(bool includeHead) const;  ///< One that he still has, or none.
    Ref<RigidBody> GetRandomPart(bool includeHead) const;
    void Vanish() { Destroy(Object()); }

    void UpdateMe() override;
    void FixedUpdateMe() override;

private:
    void OnCreated() override;
    void OnImpact(Vec3 point, Vec3 normal, float speed);
    void PutOut();
    bool Approach(float& amount, bool wanted, float speed, PropertyId property);

    Ref<AudioSource> _voice;
    std::vector<Ref<SkinnedMeshRenderer>> _skin;
    bool _isFrozen = false, _isBurning = false, _smokes = false;
    float _ice = 0, _burn = 0, _burnTimer = 0;
    Ref<ParticleSystem> _fire;
    double _nextImpact = 0;  // game time
};

}  // namespace game
