#pragma once
// What pointers and keys do to the interface. A pointer is the mouse or a finger.
#include "engine/ui/RectTransform.h"

#include <optional>
#include <vector>

namespace engine {

struct PointerEvent {
    static constexpr int Mouse = -1;

    int Pointer = Mouse;  ///< The mouse, or the number of a finger.
    Vec2 Position{0};     ///< Window pixels.
    Vec2 Delta{0};        ///< Since the event before.
    Vec2 PressPosition{0};

    bool IsMouse() const { return Pointer == Mouse; }
};

// Whatever wants pointers derives from one of these beside Component. An event goes to the nearest one at or above the
// topmost element under the pointer. Who was pressed keeps the pointer until it is lifted.

class PressHandler {
public:
    virtual ~PressHandler() = default;
    virtual void OnPointerDown(const PointerEvent& event) = 0;
    virtual void OnPointerUp(const PointerEvent&) {}  ///< Wherever it was lifted, or when a drag took the pointer away.
};

/// Pressed and lifted on it, without having been dragged away.
class ClickHandler {
public:
    virtual ~ClickHandler() = default;
    virtual void OnPointerClick(const PointerEvent& event) = 0;
};

class DragHandler {
public:
    virtual ~DragHandler() = default;
    /// What moves in one direction only leaves the others to a drag handler above it.
    virtual bool TakesDrag(Vec2 /*way*/) const { return true; }
    virtual void OnDragBegin(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent& event) = 0;
    virtual void OnDragEnd(const PointerEvent&) {}
};

/// The mouse moves onto it and away.
class HoverHandler {
public:
    virtual ~HoverHandler() = default;
    virtual void OnPointerEnter(const PointerEvent& event) = 0;
    virtual void OnPointerExit(const PointerEvent& event) = 0;
};

class ScrollHandler {
public:
    virtual ~ScrollHandler() = default;
    virtual void OnScroll(const PointerEvent& event, float notches) = 0;  ///< Away from the player is positive.
};

/// One selected element, the elements under a point, and the way from input to all of them.
class EventSystem {
public:
    /// What keys and pad act on. Pointing with the mouse selects, and so does pressing.
    static Ref<SceneObject> Selected();
    static void Select(Ref<SceneObject> element);  ///< None: nothing is selected.
    static inline Event<> OnSelected;              ///< Another element is selected, or none.

    /// Everything that stops pointers there, as it was last shown, topmost first.
    static void Under(Vec2 screenPoint, std::vector<Ref<RectTransform>>& found);
    static bool IsOverInterface(Vec2 screenPoint);
    static bool IsTaken(int pointer);                   ///< It was put down on the interface and not yet lifted.
    static std::optional<Vec2> PressedAt(int pointer);  ///< Where it was put down; none: it isn't.

    /// Once a frame: hands on what the player did.
    static void Update();

    // What `Update` calls; tests and demonstrations do, too.
    static void PointerDown(int pointer, Vec2 position);
    static void PointerMove(int pointer, Vec2 position);
    static void PointerUp(int pointer);
    static void Scroll(Vec2 position, float notches);
    /// To the nearest element in this direction that can be selected, or to the first of all when none is.
    static void Navigate(Vec2 direction);
    static void Confirm();  ///< As a click on what is selected.
};

}  // namespace engine
