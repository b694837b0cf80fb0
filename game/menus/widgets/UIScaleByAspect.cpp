/*
 * Divides the base scale by how much wider the display is than the reference, checking each frame
 * but writing only after a change.
 */
#include "game/menus/widgets/UIScaleByAspect.h"

#include "engine/platform/Display.h"
#include "engine/scene/SceneObject.h"

namespace game {

void UIScaleByAspect::OnEnabled() {
    _size = Vec2(0);
    Apply();
}

void UIScaleByAspect::Apply() {
    const Vec2 size(Display::Size);
    if (size.x <= 0 || size.y <= 0) return;
    // The scale is compared too, so one changed from outside is put back.
    if (size == _size && Approximately(Object()->LocalScale(), _scale)) return;
    _size = size;
    // With a reference of 16:9, a picture of 2560 by 1080 is 1.33 times wider, which makes a base
    // scale of 1 into 0.75.
    const float wider = size.x / size.y / std::max(referenceAspectRatio, 0.01f);
    _scale = baseScale / std::clamp(wider, scaleLimits.x, scaleLimits.y);
    Object()->SetLocalScale(_scale);
}

}  // namespace game
