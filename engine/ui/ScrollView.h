#pragma once
#include "engine/ui/EventSystem.h"

namespace engine {

/// Moves content that is larger than what shows of it: by finger, mouse, wheel, and after the selected element.
/// Put a Mask on the viewport.
class ScrollView : public Component, public DragHandler, public ScrollHandler {
public:
    Ref<RectTransform> Content;
    Ref<RectTransform> Viewport;        ///< Its own rectangle when there is none.
    bool Horizontal = false, Vertical = true;
    float WheelStep = 90;               ///< Canvas units for each step of the wheel.
    float Slowing = 3;                  ///< How much of its speed it loses each second once it was let go.

    /// 0..1: 0 at the left and lower end, 1 at the right and upper end.
    Vec2 NormalizedPosition();
    void SetNormalizedPosition(Vec2 position);
    void StopMovement() { _velocity = Vec2(0); }
    /// Scrolls just as far as it needs to show the whole element.
    void Reveal(Ref<RectTransform> element);

private:
    void OnLateFrame() override;
    bool TakesDrag(Vec2 way) const override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;
    void OnScroll(const PointerEvent& event, Vec2 steps) override;

    Vec2 Overflow();
    RectTransform& Window();

    Vec2 _velocity{0};                  // canvas units a second
    bool _dragged = false;
};

}  // namespace engine
