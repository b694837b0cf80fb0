#pragma once
#include "engine/ui/RectTransform.h"

namespace content {

/// An element of a page that stays at a place in the world, wherever the camera goes. It counts from the page's lower
/// left corner.
class StandsAt : public engine::Component {
public:
    engine::Vec3 Place{0};
    engine::Vec2 Beside{0};  ///< Canvas units from there.

private:
    void OnLateFrame() override;
};

}  // namespace content
