#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/render/Renderer.h"
#include "game/foundation/assets/Holders.h"

namespace game {

class VyrnCombatTarget;

/// Many small foes who surround the hero and fire at him. The swarm moves them all and draws them together: each has an
/// object of its own, its proxy, only for what can be hit. Each keeps away from each other one, so keep to hundreds.
///
/// What derives from this says what one of them does: `BatBunch`, `LarvaBunch`.
class Swarm : public Component {
public:
    // ---- what is drawn, as seen from the proxy ----

    Vec3 VisualOffset{0}, VisualEulerOffset{0}, VisualScale{1};  ///< Metres, degrees, factors.
    Shadows ShadowCasting = Shadows::Off;
    bool ReceiveShadows = false;

    // ---- who comes ----

    std::vector<Ref<Transform>> SpawnPoints;  ///< Without any they come from the swarm's own place.
    float SpawnInterval = 0.25f;              ///< Seconds between two.
    int MaxCount = 60;                        ///< At once.
    int TargetCount = 0;                      ///< In all, and to be killed; below 1 it never ends.
    bool ForceKinematicProxies = true;

    // ---- how they move ----

    Ref<Transform> Target;                     ///< Whom they surround; by default the hero.
    float MoveSpeed = 12;                      ///< m/s,
    Vec2 MoveSpeedMultiplier{0.8f, 1.3f};      ///< a factor that each has for itself,
    float Acceleration = 30;                   ///< m/s², with the same factor.
    float TurnSpeed = 360;                     ///< Degrees a second, towards the target.
    float InnerRadius = 15, OuterRadius = 40;  ///< Metres from the target at which they have their places,
    Vec2 VerticalOffsetRange{-8, 12};          ///< and so much higher than it.
    float ArrivalDistance = 0.35f;             ///< Metres from its place at which one rests.
    float AvoidanceStrength = 10;              ///< m/s away from those who are too near.
    float GoesRound = 0;                       ///< Metres round the target that none of them crosses.
    float ScatterRadius = 0;                   ///< Metres round one that dies in which the others are blown apart.
    float ScatterSpeed = 18;                   ///< m/s of those beside it.

    // ---- how they fire ----

    int MaxProjectileCount = 10;                ///< In the air, from all swarms of the kind; 0: none fires.
    float ProjectileLimitRetryDelay = 0.5f;     ///< Seconds until one tries again who met that limit.
    Vec2 ProjectileCooldown{3, 6};              ///< Seconds between two of one,
    Vec2 GlobalProjectileCooldown{0.6f, 1.6f};  ///< and of all.
    float ProjectileRange = 80;                 ///< Metres to the target.
    float ProjectileSpawnHeight = 0.2f, ProjectileForwardOffset = 0.8f;  ///< Metres from who fires.
    bool FireUnseen = true;                                              ///< Else only those fire whom the player sees.

    Event<> OnDead;  ///< Once: `TargetCount` of them were killed.

    bool IsNear(Vec3 place, float radius) const;  ///< At least one of them.
    void Gather(Vec3 place);                      ///< All who live are there at once, each a little beside it.
    int CurrentCount() const { return int(_members->size()); }
    int TotalSpawned() const { return _totalSpawned; }
    int KilledCount() const { return _killedCount; }
    int CurrentProjectileCount() const { return _projectileCount; }  ///< Of all swarms of the kind.

protected:
    /// One of them.
    struct Member {
        Ref<SceneObject> Proxy;
        Ref<VyrnCombatTarget> CombatTarget;
        Vec3 Velocity{0};
        Vec3 RingOffset{0};  // its place about the target; level
        float HeightOffset = 0, MoveSpeedMultiplier = 1;
        double NextProjectileTime = 0;  // game time, like all of them
        double NextRepositionTime = 0;
        bool IsKilled = false;  // it goes in the next frame
        bool IsFiring = false;  // or warns that it will
        float ClipTime = 0;     // seconds since that began

        // Of those who keep the height at which they came.
        float SpawnY = 0;
        // Of those with clips.
        bool HasReleased = false;
        float FlyPhase = 0;  // 0..1
        Pose Blast;
    };
    /// What all swarms of a kind have fired.
    struct Shots {
        std::vector<Ref<SceneObject>> Live;
        double NextTime = 0;
    };
    struct Kind {
        const PrefabSelector &Proxy, &Projectile;
        const AudioSelector &IdleSound, &ShotSound;
        Vec2 IdleCooldown, IdlePitch;
        float Radius;
        Shots& Fired;
    };

    virtual Kind What() const = 0;
    virtual int WantedCount() const;
    virtual void Equip(Member& member) = 0;                       ///< One has come: it gets what can kill it.
    virtual Vec3 PlaceOf(Member& member, Vec3 target) const = 0;  ///< Where it wants to be now.
    virtual Vec3 Kept(Vec3 place) const { return place; }         ///< Where it may be, nearest to that.
    /// What counts of a way between two of them, or to the target.
    virtual Vec3 Counted(Vec3 way) const { return way; }
    virtual void Act(Member& member) = 0;
    virtual void HasKilled(Member&) {}
    virtual void ShowDeath(const Member& member) const = 0;

    void OnFrame() override;
    void BeginSpawning();
    void Clear();  ///< All go without a sound.
    void ResetCounts();
    void Kill(const Ref<SceneObject>& proxy);

    void TakePlace(Member& member) const;
    bool MayFire(Member& member);
    void Fire(const Member& member);
    std::vector<Member>& Members() { return *_members; }
    /// Where it is drawn.
    Mat4 Shown(const Member& member) const;

private:
    /// Those who are too near to one.
    struct Crowd {
        Vec3 Pushes{0};
        int Count = 0;
    };

    bool FindTarget();
    void RemoveDead();
    void SpawnNext();
    void Move();
    void KeepApart();
    void Steer(Member& member, Vec3 away, Vec3 target) const;
    Vec3 RoundTarget(Vec3 here, Vec3 place, Vec3 target) const;
    void Scatter(Vec3 from);
    void PlayIdleSound();
    bool IsSeen(const Member& member) const;

    Fresh<std::vector<Member>> _members;
    // Of each, worked out in every frame:
    Fresh<std::vector<Vec3>> _places;
    Fresh<std::vector<Crowd>> _crowd;
    Fresh<int> _totalSpawned{0}, _killedCount{0}, _projectileCount{0};
    Fresh<double> _nextSpawnTime{0.}, _nextIdleSoundTime{0.};
    Fresh<bool> _deadRaised{false};
};

}  // namespace game
