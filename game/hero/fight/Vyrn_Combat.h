#pragma once
#include "engine/render/particles/ParticleSystem.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/hero/HeroAbility.h"
#include "game/hero/fight/HitBox.h"

namespace game {

/// The hero's fists: blows, the one that he charges, and the dash to whom he strikes. His clips tell when he dashes
/// (`MoveToTarget`) and for how long his fist hurts (`Hit`).
class Vyrn_Combat : public HeroAbility {
public:
    // ---- set in content ----

    Ref<ParticleSystem> TrailEffect;     ///< While he dashes.
    LayerSelector m_LayerMask{"Blows"};  ///< Where he looks for somebody to strike,
    float SnapRadius = 10;               ///< within so many metres.
    Ref<game::HitBox> HitBox;            ///< What his fist reaches.
    PrefabSelector LightBlow{"effects", "blow", 0}, HeavyBlow{"effects", "heavy blow", 0};
    /// Seconds that the picture of a blow stands still: of a light one, one that ends a chain, a charged one.
    float LightStop = 0.08f, HeavyStop = 0.13f, ChargedStop = 0.2f;

    void UpdateState(VyrnState::State state);
    void SetCutsceneMode(bool on) override;

    void TriggerCombatMode();  ///< The camera comes near for ten seconds.
    void ResetCombatMode() { _combatModeEndTime = 0; }
    bool CanAttack() const;

    void TryMoveToTarget(bool charged);
    void TryHit(float time);  ///< His fist hurts for so many seconds.
    void InitiateChargePunch();
    void MoveToTarget(Ref<VyrnCombatTarget> target, float speed, float timeoutSeconds);
    void CancelMoveToTarget();
    void ResetCharge();  ///< What he held back is lost.
    void Interrupt();    ///< Nothing is left of what he was about to do.

    Ref<VyrnCombatTarget> FindClosestTarget();

    /// How the last blow met its target: for those who fly from it.
    struct Blow {
        Name Row;               ///< Of the state that his attack was in: "Punch1".
        Vec3 Ahead{0, 0, 1};    ///< Where he looked.
        float StandsStill = 0;  ///< Seconds before anybody moves.
        bool Charged = false;
    };
    const Blow& LastBlow() const { return _blow; }

private:
    void HandleButton(int code, VyrnState& state);
    void BeginCharge(VyrnState& state);
    void KeepCharging(VyrnState& state);

    bool IsOnScreen(Vec3 point) const;
    bool IsMeant(const VyrnCombatTarget& target) const;
    bool IsOccluded(Vec3 point, const Ref<Collider>& collider) const;

    Routine ApproachAcross(Ref<VyrnCombatTarget> target, float speed, float timeoutSeconds);
    Routine ApproachInHeight(Ref<VyrnCombatTarget> target, float speed, float timeoutSeconds);
    void EndDash();

    Routine HitWindow(float time);
    bool StrikeWhatIsInReach(float damage);
    Ref<Collider> AimUnderfoot() const;
    bool StrikeWall();
    void ShowBlow(const Collider& met);

    void AimFist();
    Vec3 FaceOf(const VyrnCombatTarget& target) const;
    void HoldPose();

    RoutineHandle _approachRoutine, _verticalRoutine, _hitRoutine;
    double _combatModeEndTime = 0;  // game time, like the next
    double _standsStillUntil = 0;
    bool _chargeReleased = false, _chargeFullSoundPlayed = false;
    bool _hasStepped = false;    // in this chain of blows
    Ref<VyrnCombatTarget> _aim;  // whom the fist looks for, until it is there
    bool _holdsPose = false;
    Blow _blow;
    std::vector<Ref<Collider>> _found;
};

}  // namespace game
