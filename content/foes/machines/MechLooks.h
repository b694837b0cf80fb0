#pragma once
#include "content/foes/machines/Machines.h"
#include "engine/animation/Animator.h"
#include "game/enemies/MechShooter.h"

namespace content::foes {

/// Lights where an attack of the mech will come from; feet that follow its turret; fire when it is half broken. When it
/// dies, its figure stays for a moment.
class MechLooks : public engine::Component {
public:
    // ---- for its clips ----
    void Tread(engine::HumanBone foot);  ///< What it steps on is flat.
    void Smash();

    static constexpr engine::Name Moving = "Moving";  ///< Tells its figure that it walks.

private:
    void OnStarted() override;
    void OnFrame() override;
    void AddLights();
    void TakeHit(float damage);
    void Overheat();

    void Die();
    engine::Routine End();
    void Kneel();
    void Explode();

    engine::Ref<engine::Animator> _figure;
    engine::Ref<game::MechShooter> _mech;
    bool _turns = false, _isHot = false;
    float _fullHealth = 0;
};

}  // namespace content::foes
