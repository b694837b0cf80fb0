#pragma once
#include "engine/core/Event.h"
#include "engine/core/Held.h"
#include "engine/scene/OnlyOne.h"
#include "game/foundation/tables/AnimatorStateSnapshot.h"

#include <span>

namespace engine {
class RigidBody;
}

namespace game {

class GenericPedestrian;
class SingleBuilding;
class VyrnCombatTarget;
class VyrnController;
class VyrnProjectile;

/// The hero's condition: how he moves, his health and energy, what he is doing right now. His abilities write it, the
/// whole game reads it. The first who asks for it makes it; it goes with the scene.
class VyrnState : public Component, public OnlyOne<VyrnState> {
public:
    enum class State { Locomotion, Hover, Flight };  ///< On foot or falling, floating, flying.

    static constexpr float MaxHealth = 100, MaxEnergy = 100;
    static constexpr float ENERGY_RECOVERY_SPEED = 10;       ///< Per second.
    static constexpr float ENERGY_FULL_DRAIN_WAIT_TIME = 5;  ///< Seconds that an emptied bar stays empty.
    static constexpr float BUILDING_HOLE_EXIT_GRACE = 0.1f;  ///< Seconds.
    /// Degrees off the wall's normal within which he breaks through it.
    static constexpr float FRONT_SURFACE_BUILDING_HOLE_ANGLE_THRESHOLD = 45;

    static Ref<VyrnState> Instance();
    static Ref<VyrnState> TryGetInstance() { return OnlyOne::Instance(); }  ///< None if nobody has asked for it.

    // ---- how he moves ----

    Ref<VyrnController> vyrn;
    Event<State> OnStateChange;  ///< At most once a frame, with what it is then.
    State state = State::Locomotion;
    bool cutsceneMode = false;  ///< A sequence leads him.
    Held IsSpared;              ///< Nothing hurts or throws him: a sequence is about to begin, or he has just got up.
    bool isGrounded = true, isWater = false;  ///< What is under his feet.
    bool isCrashLanding = false, isHeroLanding = false;
    Vec2 FlightLean{0};                  ///< How far he has turned off his way: aside, up; −1..1.
    Ref<SceneObject> FlightHitObstucle;  ///< What lies right ahead in flight.
    bool isFlightWallSlide = false;

    // ---- what his body does; `…Abs`: also while it begins or ends ----

    AnimatorStateSnapshot AnimatorState;
    bool isTurn180 = false, isTurn180Abs = false, isLandBoost = false, isLocomotionClip = false;
    bool isSprintStopClip = false, isFlightClip = false, isFlightClipAbs = false, isFlightBoostAbs = false;
    bool isBreakAbs = false, isWallHitClipAbs = false, isBothArmsNull = false;
    bool isAttacking = false, isInteractionClipAbs = false, isChargeAttacking = false;

    // ---- what he does ----

    Held isDoingAction;  ///< Lifts, lets go, hugs, catches: what must end first.
    bool isLiftingSomething() const;
    bool isGroundSmash = false, isFlyGrab = false;
    bool isLaserBlasting = false;
    Ref<VyrnCombatTarget> LastCombatTarget;
    bool isMovingToTarget = false;  ///< Dashes to whom he strikes.
    float ChargeAttackWeight = 0;   ///< Of the punch that he holds back, 0..1.
    bool CombatModeCamera = false;
    static bool isChargeAttackSuccess() { return TryGetInstance() && TryGetInstance()->ChargeAttackWeight > 0.75f; }
    Ref<RigidBody> CurrentLiftingVehicle() const;
    Ref<GenericPedestrian> CurrentLiftingPedestrian() const;

    // ---- kind or cruel ----

    static inline Event<bool> OnGoodModeChanged;
    bool GoodMode() const { return _goodMode; }
    void SetGoodMode(bool good);

    // ---- health ----

    float Health = MaxHealth;
    bool RevivedOnce = false;  ///< There is one second life in each scene.
    Event<bool> OnDead;        ///< False: he lives again.
    bool IsDead() const { return Health <= 0; }
    float Health01() const { return Clamp01(Health / MaxHealth); }
    void TakeDamage(float damage);
    void Revive();  ///< Once in each scene.
    void GetUp();   ///< The story needs him: as often as it likes.

    bool CanBePursuit = true;  ///< The police may come for him.
    static bool InPursuit();

    // ---- energy ----

    float Energy = MaxEnergy;
    bool isEnergyDrained() const;        ///< It was emptied; for a while nothing comes back.
    bool ConsumeEnergy(float value);     ///< False: there is not that much, and none is taken.
    static void HealthEnergyBarShake();  ///< Tells the player that there is too little.
    bool isCooldown() const;             ///< No boost yet.
    void AddCooldown(float seconds);     ///< From now on, whatever was left.

    // ---- nullite ----

    bool isNulliteState = false;      ///< Trapped: he must struggle free.
    float NulliteStateInfluence = 0;  ///< Of stones around him, 0..1.
    void SetNulliteState(bool trapped, bool forceClear);

    // ---- in the tunnel that he broke through a building ----

    Vec3 BuildingHoleDirection{0}, BuildingHoleA{0}, BuildingHoleB{0};  ///< Its way and its ends.
    Ref<SingleBuilding> InsideBuildingOf;
    bool isInsideBuilding() const;
    void SetInsideBuilding(bool inside);  ///< True holds for 0.2 s.
    Vec3 GetPointOnBuildingHole(Vec3 targetPosition) const;
    void RegisterBuildingHoleExit(Vec3 direction);
    bool IsLeavingBuildingHole(Vec3 heading) const;  ///< Just now, and `heading` leads away from it.

    /// What his powers cost and how fast they grow, by the level of their skills.
    struct SkillEnergy {
        static constexpr const char* FLIGHT_SKILL_ID = "_flight";
        static constexpr const char* CHARGE_PUNCH_SKILL_ID = "_charge_punch";
        static constexpr float FLIGHT_BOOST_LEVEL[] = {50, 45, 40, 35, 30, 25};  ///< Per second.
        static constexpr float CHARGE_PUNCH_LEVEL[] = {0.12f, 0.135f, 0.145f,
                                                       0.16f, 0.18f,  0.2f};  ///< Gained per second.
        static constexpr float CHARGE_PUNCH = 40;

        static float LevelValue(std::span<const float> table, std::string_view skillId);
        /// Also empties the bar when there is too little.
        static bool SpendEnergy(float value);
        static bool FlightBoost();  ///< For this frame, like the next and `Laser`.
        static float ChargePunch_Speed();
        static bool ChargePunch_Check();
        static bool ChargePunch();
        static bool Laser(const std::shared_ptr<VyrnProjectile>& projectile);
    };

private:
    void OnCreated() override;
    void OnFrame() override;
    void RecoverEnergy();
    void DrainEnergy();

    bool _goodMode = false;
    State _lastReportedState = State::Locomotion;
    // In game time.
    double _insideBuildingUntil = 0, _holeExitTime = -1, _cooldownUntil = 0, _energyDrainedUntil = 0;
    Vec3 _holeExitDirection{0};
};

}  // namespace game
