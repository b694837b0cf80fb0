/*
 * Advances a phase each frame and turns it into a blend of two colours for all targets; switching
 * off can restore their first colours.
 */
#include "game/menus/widgets/ImageColorPingPong.h"

#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Graphic.h"

#include <utility>

namespace game {

void ImageColorPingPong::OnCreated() {
    if (targets.empty())
        if (const Ref<Graphic> own = Object()->Get<Graphic>()) targets.push_back(own);
    _initialColors.clear();
    // An empty target gets a colour too, so both lists keep the same indices.
    for (const Ref<Graphic>& target : targets) _initialColors.push_back(target ? target->Color : White);
}

void ImageColorPingPong::OnEnabled() {
    if (resetOnEnable) _phase = startOffset;
    Apply();
}

void ImageColorPingPong::OnDisabled() {
    if (!restoreOnDisable) return;
    for (size_t i = 0; i < std::min(targets.size(), _initialColors.size()); ++i)
        if (targets[i]) targets[i]->Color = _initialColors[i];
}

void ImageColorPingPong::OnFrame() {
    _phase += (useUnscaledTime ? Time::UnscaledDelta() : Time::Delta()) * speed;
    Apply();
}

void ImageColorPingPong::ResetCycle() {
    _phase = startOffset;
    Apply();
}

void ImageColorPingPong::SwapColors() {
    std::swap(colorA, colorB);
    Apply();
}

void ImageColorPingPong::Apply() {
    // Before the curve, a phase of 0.25 gives 0.5, 0.5 gives 1, 0.75 gives 0.5 again and 1 gives
    // 0.
    _blend = curve.At(PingPong(2 * _phase, 1));
    for (const Ref<Graphic>& target : targets)
        if (target) target->Color = colorA + (colorB - colorA) * _blend;
}

}  // namespace game
