#pragma once
#include "engine/ui/EventSystem.h"

namespace engine {

/// Moves content that is larger than what shows of it: after fingers, mouse, wheel and what keys select. Its own or its
/// viewport's graphic must stop pointers, and the viewport wants a Mask. Runs in real time.
class ScrollView : public Component, public DragHandler, public ScrollHandler {
public:
    Ref<RectTransform> Content;   ///< Hangs right below the viewport.
    Ref<RectTransform> Viewport;  ///< Its own rectangle when none is set.
    bool Horizontal = false, Vertical = true;
    float WheelStep = 100;  ///< Canvas units for each notch.
    float Lean = 0;  ///< So far right goes the content for each step up, as a leaning mask does. Not with `Horizontal`.

    /// 0 at the left and lower end, 1 at the right and upper end; 1 when all of it shows.
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(Vec2 position);
    void StopMovement();
    /// Glides just as far as it takes to show the element.
    void Reveal(const Ref<RectTransform>& element);

private:
    void OnLateFrame() override;
    bool TakesDrag(Vec2 way) const override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;
    void OnScroll(const PointerEvent& event, float notches) override;

    const RectTransform& Window() const;
    Vec2 Hidden() const;
    Rect HiddenRange() const;
    void SetHidden(Vec2 hidden);
    void KeepToSlope();
    void GlideTo(Vec2 hidden);

    Vec2 _speed{0};                   // canvas units a second, of what is hidden
    Vec2 _goal{0};                    // where it glides to
    Vec2 _grabbed{0}, _grabbedAt{0};  // what was hidden when the drag began, and where it did
    enum class Moving : uint8_t { Freely, ToGoal, WithPointer } _moving = Moving::Freely;
};

}  // namespace engine
