#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Makes an element smaller the wider the picture is.
class UIScaleByAspect : public Component {
public:
    float referenceAspectRatio = 16 / 9.f;  ///< Here it has its base scale.
    Vec3 baseScale{1};
    Vec2 scaleLimits{0.5f, 2};  ///< So many times wider than the reference, at least and at most.

private:
    void OnEnabled() override;
    void OnFrame() override { Apply(); }
    void Apply();

    Vec2 _size{0};  // of the picture, for which it was scaled
    Vec3 _scale{0};
};

}  // namespace game
