/*
 * Projects a place in the world onto the screen after each frame's movement and converts it to the
 * parent's units; the element must be anchored at the parent's lower left corner.
 */
#include "content/scenes/menu/gifts/StandsAt.h"

#include "engine/render/Camera.h"

namespace content {

using namespace engine;

void StandsAt::OnLateFrame() {
    const Ref<RectTransform> page = Object()->Parent()->Get<RectTransform>();
    const Vec2 seen(Camera::Main()->WorldToScreen(Place));
    Object()->Get<RectTransform>()->SetAnchoredPosition(page->FromScreen(seen) - page->Area().Min + Beside);
}

}  // namespace content
