#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Blurs the picture from a point outward, as speed does.
class RadialBlurEffect : public Component {
public:
    float strength = 0.4f;
    Vec2 center{0.5f};  ///< In the picture, 0..1.
};

}  // namespace game
