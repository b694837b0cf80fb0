#pragma once
#include "game/hero/VyrnState.h"
#include "game/hero/fight/HitBox.h"

namespace game {

/// The hero's fists: blows, the one that he charges, and the dash to whom he strikes.
class Vyrn_Combat : public Part {
public:
    LayerMask m_LayerMask = 0;  ///< Where he looks for somebody to strike,
    float SnapRadius = 10;      ///< within so many metres.
    Ref<game::HitBox> HitBox;   ///< What his fist reaches.

    void Initialize(Ref<VyrnController> controller) {}
    void UpdateState(VyrnState::State state) {}
    void SetCutsceneMode(bool on) {}

    void TriggerCombatMode() {}
    void ResetCombatMode() {}
    bool CanAttack() const { return false; }
    void TryMoveToTarget(bool charged) {}
    void TryHit(float time) {}  ///< His fist hurts for so many seconds.
    void CancelMoveToTarget() {}
};

}  // namespace game
