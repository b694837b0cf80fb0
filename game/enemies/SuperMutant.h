#pragma once
#include "engine/render/particles/ParticleSystem.h"
#include "game/enemies/FlyingEnemy.h"
#include "game/foundation/chance/LimitedTrigger.h"
#include "game/hud/BossHealthBar.h"

namespace engine {
class Animator;
class AudioSource;
}  // namespace engine

namespace game {

class ProjectileBase;

/// The mutant. He floats at the hero's height and keeps his distance: throws balls of fire, lunges at him, bursts when
/// he stays near, and brings down the house in which he hides. Blows push him back; after some he answers, after more
/// he staggers.
class SuperMutant : public FlyingEnemy {
public:
    PrefabSelector Fireball;         ///< Something with a `ProjectileBase`.
    float AttackRange = 50;          ///< Metres.
    Ref<engine::Animator> Animator;  ///< Its object lunges, too.
    BossHealthBar HealthBar;
    float NearBlastDistance = 0;  ///< Metres within which he bursts,
    float NearBlastCooldown = 0;  ///< after so many seconds.
    AudioSelector BlastStartSFX, BlastSFX;
    Ref<ParticleSystem> NearBlastGatherParticle, NearBlastParticle;
    ShakeSelector NearBlastShake;
    float FireBlastCooldown = 0;  ///< Seconds between attacks from afar.
    ShakeSelector FireBlastShake;
    float InsideBuildingCooldown = 0;  ///< Seconds that the hero may hide in a house.

    // How large he is, in metres.
    float Middle = 0;  ///< Of his body, above his animator's object. His reach counts from there.
    float BlastReach = 4, PunchReach = 4;
    Vec2 PunchStop{0.75f, 1.3f};  ///< A lunge ends so far before the hero, and so far below him.

    // ---- states of his animator ----
    static constexpr int HitLayer = 1;
    static constexpr Name HitLeft = "Hit_Left", HitRight = "Hit_Right", StaggerState = "Stagger";
    static constexpr Name ShotState = "Shot", BarrageState = "Barrage", BarrageEndState = "BarrageEnd";
    static constexpr Name BlastState = "Blast", PunchState = "Punch", DeathState = "Dies";

    bool IsDead = false;
    float DiesFor = 0;  ///< Seconds in which one sees it, before `onDead`.
    Event<> OnBeaten;   ///< Once, at the last blow.
    bool IsBusy() const { return isBusy; }
    bool IsLeapDue = false;  ///< He lunges next, whatever his turn would be.
    bool IsLeapMet = false;  ///< His next lunge ends at the hero's fist.

    void TakeDamage(float damage);
    void Dead();

private:
    void OnStarted() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void UpdateMe() override;
    void FixedUpdateMe() override;

    void ShowLocomotion();
    void Choose(float distance);
    void Flinch(Vec3 away);
    void Stagger(Vec3 away);
    void BackOff(Vec3 away, float metres, double seconds);

    Routine Punch(float delay);
    Routine NearBlast();
    Routine FireBlast();
    Routine BuildingBlast();
    void GatherFire();
    void Burst();
    void ShootFireball(Vec3 from);
    void Aim(SceneObject& fireball);
    void MeetFist(Vec3 way);  // he came that way
    bool HitHero(float reach, std::string_view damageKey);

    float nearBlastTimer = 0, fireBlastTimer = 0, insideBuildingTimer = 0, tickTimer = 0;  // seconds
    double holdPathUntil = 0;                                                              // game time
    Ref<Transform> rightHand;
    int counterPunchCountdown = 0, staggerCountdown = 0;  // hits
    LimitedTrigger punchTrigger{3, 1}, barrageTrigger{3, 1};
    Vec3 flatToHero{0};
    float maxHealth = 0;
    bool hitSide = false;
    RoutineHandle _attack;
    Ref<AudioSource> _charge;
    std::vector<Ref<ProjectileBase>> _fireballs;  // in the air
};

}  // namespace game
