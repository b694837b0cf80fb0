#pragma once
#include "engine/animation/Animator.h"
#include "engine/core/Event.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/hud/BossHealthBar.h"
#include "game/people/GenericAgent.h"

namespace game {

class PropAttatchment;
class VyrnLaserTarget;

/// The golem. He walks to the hero, punches who stands at his feet, slams the ground, and throws rocks at who keeps
/// away. A ring of nullite stones protects him until the hero has broken them. His attacks are states of his animator,
/// whose clips call back when a fist lands or a rock leaves the hand. Sits beside his `NavAgent`, his
/// `VyrnCombatTarget` and his `VyrnLaserTarget`; the object above it is all of him, and goes when he has fallen apart.
class Nullem : public GenericAgent {
public:
    static constexpr int AttackLayer = 1;  ///< Of the animator: attacks, calling stones, dying.
    static constexpr Name MovingParamId = "Moving";
    static constexpr float Reach = 10;  ///< Metres above his feet from which on the hero is out of it.

    enum class RockAimMode {
        AbsoluteHit,           ///< It follows the hero and always hits him.
        LockTargetOnSpawn,     ///< It comes down where he was when it was torn out of the ground.
        AbsoluteHitButMayMiss  ///< It flies to where he is at the throw, and breaks on whatever comes between.
    };

    Ref<Animator> animator;          ///< By default the one below.
    float turnSpeed = 5;             ///< Towards the hero, of the way per second.
    float repathInterval = 0.25f;    ///< Seconds.
    float globalAttackCooldown = 5;  ///< Seconds after any attack; never less than 5.
    ShakeSelector FootStep;
    PrefabSelector FootstepParticle;
    float footstepDamageRadius = 5;  ///< Metres.
    BossHealthBar healthBar;
    Name deathState = "Dies";
    PrefabSelector deadVFX;
    Event<> OnDead;               ///< Once.
    Event<> OnNullemStoneErruct;  ///< A ring of stones begins to grow.
    ShakeSelector DeadShake;

    // ---- attacks; ranges are level, in metres ----
    Name groundSlamState = "Slam";
    float groundSlamRange = 6;
    float groundSlamCooldown = 6;   ///< Seconds, like the others.
    float groundSlamForce = 35;     ///< m/s that the hero is knocked back, like the others.
    float groundSlamHeight = 2.5f;  ///< The shock runs through the ground: who is higher up doesn't feel it.
    ShakeSelector SlamShake;
    Name nearAttackState = "Punch";
    float nearAttackRange = 3.25f;
    float nearAttackCooldown = 2;
    float nearAttackForce = 22;
    ShakeSelector AttackShake;

    // ---- rocks ----
    Name rockThrowState = "Throw";
    float rockThrowMinDistance = 10;
    float rockThrowCooldown = 5;  ///< Seconds that the hero must keep away.
    std::shared_ptr<PropAttatchment> rockAttachment;
    PrefabSelector rockDestruction;
    RockAimMode rockAimMode = RockAimMode::LockTargetOnSpawn;
    float rockArcHeight = 6;  ///< Metres for each 10 m of its way.
    float rockSpeed = 18;     ///< m/s along the ground.
    float rockHitRadius = 2;
    float rockHitForce = 25;
    float rockTargetHeight = 1;  ///< Metres above the hero's place.
    LayerMask rockCollisionMask = EveryLayer;

    // ---- stones ----
    bool enableNulliteStones = true;
    Name agroState = "Summon";
    PrefabSelector nulliteStonePrefab;  ///< It needs a `VyrnCombatTarget`.
    PrefabSelector nulliteSpawnEffect;
    Int2 nulliteStoneCount{3, 5};                    ///< Both included.
    std::vector<Ref<Transform>> nulliteSpawnPoints;  ///< Used first.
    Vec2 nulliteSpawnRadius{5, 10};                  ///< Metres around him, for the others.
    LayerMask nulliteGroundMask = EveryLayer;
    float nulliteGroundRayHeight = 20, nulliteGroundRayDistance = 50;
    float protectedDamageMultiplier = 0.05f;  ///< While a stone stands.
    float nulliteRespawnDelay = 5;            ///< Seconds without protection.
    Vec2 nulliteSpawnInterval{0.5f, 2};       ///< Seconds between two stones.

    AudioSelector Throw_SFX, Foley_SFX, RockGrab_SFX, Dead_SFX;

    // ---- called by his clips ----
    void GroundSlamHit();
    void ShakeHouses();  ///< Walls near him open.
    void NearAttackHit();
    void SpawnRockOnHand();
    void RotateToThrowTarget();
    void ThrowRockAtVyrn();
    void Footstep(ClipEvent event, int right);
    void Foley(ClipEvent event);
    void SpawnNulliteStones();
    void DeadEffect();

    // ---- for what shows him ----
    bool IsDead() const { return isDead; }
    bool IsProtected() const;
    Vec3 RockTarget() const { return lockedRockTarget; }
    std::span<const Ref<SceneObject>> Stones() const { return stones; }

    void UpdateMe() override;

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    bool Acts() const;
    void FollowAction();
    void Choose(Vec3 toHero);
    void StartAttack(Name state);
    void Stand();
    void HitInRange(float range, float height, float force, bool fly, std::string_view key);
    void ShowHealth(bool shake);
    void TakeHit(float damage);
    void Die();

    Vec3 AimOfRock() const;
    Vec3 AimedAt() const;
    Routine RockFlight(Ref<SceneObject> rock, Vec3 target, RockAimMode mode);
    bool MoveRock(SceneObject& rock, Vec3 place, bool probe);
    void RockImpact(Ref<SceneObject> rock, bool direct);

    void StartProtection();
    void EndStones();
    void SetProtected(bool isProtected);
    Routine Protect();
    Routine GrowStones();
    std::optional<Vec3> PlaceOfStone();
    void GrowStone(Vec3 place);
    void StoneBroke(const Ref<SceneObject>& stone);

    Ref<SceneObject> stoneSpawnEffect, heldRock, _flyingRock;
    Ref<VyrnLaserTarget> laserTarget;
    Ref<Transform> leftFoot, rightFoot;
    double nextRepathTime = 0, slamReadyTime = 0, nearAttackReadyTime = 0, attackGateTime = 0;  // game time
    float rockTimer = 0;                                                                        // seconds
    bool isActing = false, isDead = false;
    Vec3 lockedRockTarget{0};
    std::vector<Ref<SceneObject>> stones;
    std::vector<Ref<Transform>> stoneSpawnQueue;
    RoutineHandle protectionRoutine, _growing;
    bool isSpawningStones = false, isSummoning = false;
    bool respawnPending = false;  // stones are due: he calls them as soon as he can
    float baseDamageMultiplier = 1, maxHealth = 0;
};

}  // namespace game
