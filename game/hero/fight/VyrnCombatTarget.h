#pragma once
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace engine {
class Collider;
}

namespace game {

/// Something that the hero can strike. What a blow does to it is up to those who listen.
class VyrnCombatTarget : public Component {
public:
    float Health = 100;
    float IncomingDamageMultiplier = 1;
    /// He rather goes for a higher one, however far it is. Below 0: somebody who only passes by, and whom he strikes
    /// when the player looks at him.
    int Priority = 0;
    bool IncludeChildColliders = false;  ///< What lies below its object counts as it.
    bool InvokeOnHit_WhenDead = true;    ///< The last blow also raises `OnHit`.
    bool DontSnap = false;               ///< He never dashes to it.
    bool SnapClosestPoint = false;       ///< He aims at its surface, else at its place.
    Vec2 SnapRadiusOffset{2, 0.1f};      ///< Metres that he stops before it; metres that he aims above its place.
    AudioSelector HitImpact;

    Event<float> OnHit;  ///< With the damage.
    Event<> OnDead;      ///< Again with each further blow.

    Vec3 Target() const { return Object()->Position() + Up * SnapRadiusOffset.y; }
    /// Where somebody as wide as that should go from there.
    Vec3 GetTarget(Vec3 fromPosition, float characterRadius) const;
    /// Where an attack from there should hit it.
    Vec3 AimPoint(const Collider& collider, Vec3 fromPosition) const;
    void TakeDamage(float damage, bool sfx);

    /// The one that a collider belongs to.
    static bool TryGetTarget(const Ref<Collider>& collider, Ref<VyrnCombatTarget>& target);
    static Ref<VyrnCombatTarget> FindParentTarget(const Ref<Transform>& transform);
    Ref<VyrnCombatTarget> ParentTarget() const { return FindParentTarget(Object()); }
    bool HasParentTarget() const { return bool(ParentTarget()); }

    // For `OnHit` of something to practise on: it flashes red.
    void TestHit();
    void TestHit_Reset();

private:
    RoutineHandle _testHit;
};

}  // namespace game
