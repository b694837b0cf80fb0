/*
 * Measures an element at its home position and moves it one way past the cutouts it overlaps.
 * OnFrame repeats this when the safe area or orientation changes, and a resize does so too.
 */
#include "game/menus/widgets/CutoutAvoider.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace game {

void CutoutAvoider::OnCreated() {
    _rect = Object()->Get<RectTransform>();
    _canvas = Object()->InParents<Canvas>();
    if (!_canvas) return Log::Warning(*Object(), " hangs below no canvas, so it can't avoid cutouts");
    _home = _rect->AnchoredPosition();
    _rect->OnResized.Add(this, &CutoutAvoider::Refresh);
    Refresh();
}

void CutoutAvoider::OnFrame() {
    if (!_canvas || (_safeArea == Display::SafeArea && _orientation == Display::Orientation)) return;
    _safeArea = Display::SafeArea;
    _orientation = Display::Orientation;
    Refresh();
}

void CutoutAvoider::Refresh() {
    if (!_canvas) return;
    // Measured where an earlier shift had put it, the element would seem clear and jump back.
    _rect->SetAnchoredPosition(_home);
    const Rect element = _rect->ScreenArea();
    Vec2 shift{0};
    for (const Rect& cutout : Display::Cutouts)
        if (cutout.Overlaps(element)) shift += ShiftFrom(cutout, element);
    if (Approximately(shift, Vec2(0))) return;
    // The shift is in pixels, the position in canvas units: 40 pixels at a scale of 2 are 20
    // units.
    const float pixelsPerUnit = _canvas->ScaleFactor();
    _rect->SetAnchoredPosition(_home + shift / (pixelsPerUnit > 0 ? pixelsPerUnit : 1));
}

/// In pixels.
Vec2 CutoutAvoider::ShiftFrom(const Rect& cutout, const Rect& element) const {
    switch (moveDirection) {
        case MoveDirection::Up: return {0, cutout.Max.y - element.Min.y + padding};
        case MoveDirection::Down: return {0, cutout.Min.y - element.Max.y - padding};
        case MoveDirection::Left: return {cutout.Min.x - element.Max.x - padding, 0};
        // A cutout up to 80, an element from 50 and a padding of 10 give 40: the element then
        // starts at 90.
        case MoveDirection::Right: return {cutout.Max.x - element.Min.x + padding, 0};
    }
    return Vec2(0);
}

}  // namespace game
