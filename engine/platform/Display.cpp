/*
 * A new picture size resets safe area, cutouts and orientation; an equal one leaves them alone.
 */
#include "engine/platform/Display.h"

namespace engine {

void Display::SetSize(Int2 pixels) {
    if (pixels == Size) return;
    Size = pixels;
    SafeArea = {{0, 0}, Vec2(pixels)};
    Cutouts.clear();
    Orientation = pixels.y > pixels.x ? engine::Orientation::Portrait : engine::Orientation::LandscapeLeft;
}

}  // namespace engine
