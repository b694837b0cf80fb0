#pragma once
// What pointers and keys do to the interface. A pointer is the mouse or a finger.
#include "engine/ui/RectTransform.h"

#include <vector>

namespace engine {

struct PointerEvent {
    static constexpr int Mouse = -1;

    int Pointer = Mouse;                ///< The mouse, or the number of a finger.
    Vec2 Position{0};                   ///< Window pixels.
    Vec2 Delta{0};                      ///< Since the event before.
    Vec2 PressPosition{0};
    Ref<SceneObject> Pressed;           ///< The element that it was put down on; it keeps the pointer until that is lifted.

    bool IsMouse() const { return Pointer == Mouse; }
};

// Whatever wants pointers derives from one of these, beside Component. An event goes to the nearest one at or above the
// element that is topmost under the pointer.

class PressHandler {
public:
    virtual ~PressHandler() = default;
    virtual void OnPointerDown(const PointerEvent& event) = 0;
    virtual void OnPointerUp(const PointerEvent& event) {}      ///< Wherever it was lifted.
};

/// Pressed and lifted on the same element, without having been dragged away.
class ClickHandler {
public:
    virtual ~ClickHandler() = default;
    virtual void OnPointerClick(const PointerEvent& event) = 0;
};

class DragHandler {
public:
    virtual ~DragHandler() = default;
    /// Which ways it goes. What moves in one way only leaves the others to a drag handler above it.
    virtual bool TakesDrag(Vec2 way) const { return true; }
    virtual void OnDragBegin(const PointerEvent& event) {}
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual void OnDragEnd(const PointerEvent& event) {}
};

/// The mouse, or a pressed finger, is over it.
class HoverHandler {
public:
    virtual ~HoverHandler() = default;
    virtual void OnPointerEnter(const PointerEvent& event) = 0;
    virtual void OnPointerExit(const PointerEvent& event) = 0;
};

class ScrollHandler {
public:
    virtual ~ScrollHandler() = default;
    virtual void OnScroll(const PointerEvent& event, Vec2 steps) = 0;   ///< Steps of the wheel, up and right.
};

/// One selected element, the elements under a point, and the way from input to all of them.
class EventSystem {
public:
    /// What keys and pad act on. Pointing with the mouse selects, and so does pressing.
    static Ref<SceneObject> Selected();
    static void Select(Ref<SceneObject> element);       ///< None: nothing is selected.
    static Event<> OnSelected;                          ///< Another element is selected, or none.

    /// Everything that stops pointers there, topmost first, as it was last drawn.
    static void Under(Vec2 screenPoint, std::vector<Ref<RectTransform>>& found);
    static bool IsOverInterface(Vec2 screenPoint);
    /// Whether this pointer was put down on an element and still belongs to it.
    static bool IsTaken(int pointer);

    // What the frame loop does with the window's input; tests and demonstrations call them, too.
    static void PointerDown(int pointer, Vec2 position);
    static void PointerMove(int pointer, Vec2 position);
    static void PointerUp(int pointer, Vec2 position);
    static void Scroll(Vec2 position, Vec2 steps);
    /// To the nearest element that can be selected in this direction, or to the first of all when none is.
    static void Navigate(Vec2 direction);
    static void Confirm();                              ///< Clicks what is selected.
};

}  // namespace engine
