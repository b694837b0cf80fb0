#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

namespace content {

/// Turns for ever: wheels, lamps, radars. All forms of a thing, near and far, stand at the same angle.
class Turning : public engine::Component {
public:
    engine::Vec3 Axis = engine::Up;
    float Speed = 30;           ///< Degrees a second.
    bool HangsUpright = false;  ///< What hangs on it keeps its own head up, like the cabins of a big wheel.

private:
    void OnFrame() override;
};

}  // namespace content
