#pragma once
#include "engine/core/Fresh.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Lets a bone swing after its animated pose: hair, a strap, a pouch. In a chain each follows the one above it.
class SpringBone : public Component {
public:
    Vec3 springEnd{-1, 0, 0};  ///< The tip, in the space of the bone.
    bool useSpecifiedRotation = false;
    Vec3 customRotation{0};  ///< Degrees: where it rests then, whatever the animation says.
    float stiffness = 1;     ///< Pull straight out along the bone.
    float bounciness = 40;   ///< Pull back to where the tip rests.
    float dampness = 0.1f;

private:
    void OnStarted() override;
    void OnLateFrame() override { UpdateSpring(); }
    void UpdateSpring();

    Ref<SpringBone> _above;
    Fresh<Vec3> _tip{Vec3(0)}, _velocity{Vec3(0)};  // in the world
    Fresh<int64_t> _updated{-1};                    // frame
};

}  // namespace game
