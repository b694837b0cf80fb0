#pragma once
#include "content/foes/Tells.h"

namespace game {
class InfantBoss;
class InfantMind;
class VyrnCombatTarget;
}  // namespace game

namespace content::foes {

/// What one sees of the infant's mood: cold light in his eyes and his heart, which grows with his fury, and rings where
/// his hands will strike. When he is beaten it leaves him all at once, and his bones fall apart.
class InfantLooks : public engine::Component {
public:
    engine::Ref<game::VyrnCombatTarget> Heart;  ///< Beats as long as he has armour.

    void Burst();  ///< For his clip: his light leaves him.

private:
    void OnStarted() override;
    void OnFrame() override;
    void AddLights();
    void AddMarker();
    float Fury() const;
    void ShowAim(const engine::Vec3& place, float seconds, bool isInAir);
    void TakeMarksOff();
    void Die();
    engine::Routine FallApart();

    engine::Ref<game::InfantBoss> _boss;
    engine::Ref<engine::Animator> _figure;
    std::vector<engine::Ref<Glow>> _fury;  // in his eyes and his heart
    std::vector<engine::Ref<GroundMark>> _marks;
    double _died = 0;  // game time
};

}  // namespace content::foes
