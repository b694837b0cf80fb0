#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Component.h"

namespace engine {

/// What a very bright light leaves in the lens: a star around it, and coloured rings on the way to the middle of the
/// picture. Its object shines along its z axis, as the sun does. What stands before the light hides it softly.
class LensFlare : public Component {
public:
    std::shared_ptr<Material> Flare;  ///< None: the ordinary one.
    engine::Color Color = White;
    float Brightness = 1;  ///< 0 costs nothing.

private:
    void OnLateFrame() override;
};

}  // namespace engine
