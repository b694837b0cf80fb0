#pragma once
#include "content/foes/Tells.h"

namespace engine {
class ParticleSystem;
}
namespace game {
class SuperMutant;
}

namespace content::foes {

/// The mutant's fire: it carries him, burns on his back, gathers where he will strike, and is out for a while after he
/// has burst: now he can be struck. Half dead he burns hotter and strikes sooner. Dead he falls out of the air.
class MutantLooks : public engine::Component {
public:
    void BurnOut(bool isOut);  ///< For his clip.

private:
    void OnStarted() override;
    void OnLateFrame() override;
    void AddLights();
    void AddFire(engine::HumanBone on, engine::Vec3 at);
    void Hover();
    void TakeHit(float damage);
    void Fall();
    void Land();
    engine::Routine Vanish();  ///< He sinks into the ground.

    engine::Ref<game::SuperMutant> _mutant;
    engine::Ref<engine::Animator> _figure;
    std::vector<engine::Ref<engine::ParticleSystem>> _fires;  // on his back, later on his shoulders, too
    std::vector<engine::Ref<engine::ParticleSystem>> _soles;  // what carries him
    engine::Ref<engine::ParticleSystem> _dust;                // below him
    float _fullHealth = 0, _falls = 0;                        // m/s
    bool _isHot = false, _isDown = false;
};

}  // namespace content::foes
