#pragma once
#include "content/foes/Tells.h"
#include "game/enemies/Nullem.h"

namespace content::foes {

/// What one sees of the golem's condition: threads of light bind him to his stones, and blows ring on him while one is
/// left; then he sags, and his core burns. Half dead he is angry: nullite breaks out of his back, and he is faster.
class GolemLooks : public engine::Component {
public:
    static constexpr engine::Name Turning = "Turning";  ///< Of his animator: he turns where he stands.

    // For his clips.
    void MarkThrow();  ///< The rock will come down there.

private:
    void OnStarted() override;
    void OnLateFrame() override;
    void AddLights();
    engine::Routine ShowAim(Vec3 target, float seconds);
    void TakeHit(float damage);
    void BindStones();
    void FeelTurn();
    void GrowAngry();

    engine::Ref<game::Nullem> _golem;
    engine::Ref<engine::Animator> _figure;
    float _yaw = 0;    // a frame ago
    float _rings = 0;  // 0..1: a blow has just done nothing
    float _fullHealth = 0;
    bool _wasProtected = false, _isAngry = false;
};

}  // namespace content::foes
