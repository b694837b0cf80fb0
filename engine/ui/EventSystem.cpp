/*
 * Turns touches, mouse and keys into calls on interface elements, and keeps which one is selected.
 * `Update` feeds `PointerDown`, `PointerMove` and `PointerUp`, which look up the element under a
 * point and the handlers for it. `Pointers` remembers those of the press until the pointer is
 * lifted, so that a drag and the release reach them wherever it is by then. A mouse that isn't
 * down goes to `Hover` instead, which also moves the selection. Handlers may call back into all
 * this, so state is changed or copied before they are told.
 */
#include "engine/ui/EventSystem.h"

#include "engine/core/Guard.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/Display.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/ShownInterface.h"
#include "engine/ui/TextField.h"

#include <algorithm>

namespace engine {
namespace {

constexpr float DragInches = 0.07f;                     // less than this is a click with an unsteady hand
constexpr float ScrollTime = 0.5f;                      // that a list moves after a notch of the wheel
constexpr float FirstRepeat = 0.4f, NextRepeat = 0.1f;  // seconds that a direction is held

struct Pointer {
    int Id;
    Vec2 Position, PressPosition;
    Ref<SceneObject> Pressed;  // none: it was put down beside the interface
    Ref<PressHandler> Press;
    Ref<ClickHandler> Click;
    Ref<DragHandler> Drag;  // once it is dragged

    PointerEvent Event(Vec2 delta = Vec2(0)) const { return {Id, Position, delta, PressPosition}; }
};

std::vector<Pointer> Pointers;  // that are down
Ref<SceneObject> SelectedElement;

Pointer* Find(int id) {
    const auto found = std::ranges::find(Pointers, id, &Pointer::Id);
    return found == Pointers.end() ? nullptr : &*found;
}

Ref<SceneObject> Top(Vec2 point) {
    Ref<SceneObject> top;
    ShownInterface::Under(point, [&](const ShownInterface::Element& element) {
        top = element.Rect->Object();
        return true;
    });
    return top;
}

template <class T>
Ref<T> HandlerOf(const Ref<SceneObject>& element) {
    return element ? element->InParents<T>() : Ref<T>();
}

/// A handler that fails ends its own call only.
template <class T, class... A>
void Tell(const Ref<T>& handler, void (T::*operation)(const PointerEvent&, A...), const PointerEvent& event,
          A... more) {
    // An empty handler is passed over here, so callers hand on whatever they found.
    if (!handler) return;
    try {
        ((*handler).*operation)(event, more...);
    } catch (...) { detail::Report(handler.Slot(), "a pointer event"); }
}

// ---- dragging ----

/// Who is to be dragged: the pressed element at once if it goes every way, others as soon as it is known which way.
Ref<DragHandler> DragHandlerOf(const Pointer& pointer) {
    const Vec2 way = pointer.Position - pointer.PressPosition;
    const Ref<DragHandler> own = pointer.Pressed->Get<DragHandler>();
    // Such an element has no other use for the movement, so it needs no threshold.
    if (own && own->TakesDrag({1, 0}) && own->TakesDrag({0, 1})) return own;
    // At a density of 96 this is 6.72 pixels, also where the density is unknown.
    if (glm::length(way) < DragInches * (Display::Density > 0 ? Display::Density : 96)) return {};
    // The innermost one that takes this way wins: a sideways list inside an upright one leaves
    // upward drags to the outer.
    for (const SceneObject* object = pointer.Pressed.Raw(); object; object = object->Parent())
        if (const Ref<DragHandler> handler = object->Get<DragHandler>(); handler && handler->TakesDrag(way))
            return handler;
    return {};
}

/// A list that is dragged by one of its buttons must not press it.
void BeginDrag(Pointer& pointer, const Ref<DragHandler>& handler) {
    pointer.Drag = handler;
    pointer.Click = nullptr;
    // Copied now, because the handlers told below may change `Pointers`, and `pointer` lies in it.
    const PointerEvent event = pointer.Event();
    // What is pressed and dragged by the same component keeps its press until the pointer is
    // lifted; another one is released here, and clearing `Press` keeps it from a second release.
    const Ref<PressHandler> press =
        pointer.Press.Slot() == handler.Slot() ? Ref<PressHandler>() : std::exchange(pointer.Press, {});
    Tell(press, &PressHandler::OnPointerUp, event);
    Tell(handler, &DragHandler::OnDragBegin, event);
}

// ---- the mouse without a button ----

/// What it moves onto is selected; what moves under it isn't, unless its wheel does that.
class MouseHover {
public:
    void Move(Vec2 position) {
        const PointerEvent event{PointerEvent::Mouse, position, position - _position, position};
        // Has to be found before the position and the remaining scroll time are updated.
        const bool moved = position != _position || _scrolling > 0;
        _scrolling -= Time::UnscaledDelta();
        _position = position;
        const Ref<SceneObject> top = Top(position);
        const Ref<HoverHandler> over = HandlerOf<HoverHandler>(top);
        if (over != _over) {
            // `_over` already names the new element when the old one is told, and exit comes
            // before enter.
            Tell(std::exchange(_over, over), &HoverHandler::OnPointerExit, event);
            Tell(over, &HoverHandler::OnPointerEnter, event);
        }
        // Without movement the selection stays, so keys can lead it away from a resting mouse.
        if (moved) SelectAt(top);
    }
    void Leave() {
        if (_over) Tell(std::exchange(_over, {}), &HoverHandler::OnPointerExit, {PointerEvent::Mouse, _position});
    }

    // For this time a resting mouse selects what the list moves under it.
    void Scroll() { _scrolling = ScrollTime; }

    static void SelectAt(const Ref<SceneObject>& element) {
        Ref<Selectable> selectable = HandlerOf<Selectable>(element);
        // Followed for one step only; whether it can be used is asked of the replacement.
        if (selectable && selectable->SelectInstead) selectable = selectable->SelectInstead;
        if (selectable && selectable->IsInteractable()) EventSystem::Select(selectable->Object());
    }

private:
    Ref<HoverHandler> _over;
    Vec2 _position{-1};
    float _scrolling = 0;
} Hover;

// ---- keys ----

/// A direction that is held goes on after a moment.
class HeldDirection {
public:
    // Gives the direction at the press, again after 0.4 seconds and then every 0.1 while it is
    // held, at most once per frame. Opposite keys cancel out: Left and Right together give 0.
    Vec2 Take() {
        Vec2 pressed(0), held(0);
        for (const auto& [input, way] : Ways) {
            if (Input::WasPressed(input)) pressed += way;
            if (Input::IsHeld(input)) held += way;
        }
        _left -= Time::UnscaledDelta();
        if (pressed != Vec2(0)) {
            // A new press starts the long wait afresh, also while another direction is held.
            _left = FirstRepeat;
            return pressed;
        }
        if (held == Vec2(0) || _left > 0) return Vec2(0);
        _left = NextRepeat;
        return held;
    }

private:
    static constexpr std::pair<Name, Vec2> Ways[] = {
        {"Left", {-1, 0}}, {"Right", {1, 0}}, {"Up", {0, 1}}, {"Down", {0, -1}}};
    float _left = 0;
} Direction;

void UpdateKeys() {
    TextField* const field = TextField::Edited();
    // While a field is edited, letters and keys belong to it alone: no navigation, no confirming,
    // no shortcuts.
    if (field && Input::LastDevice() != Device::Pad) {  // which has no letters, but leads on to other elements
        field->Type(Input::Typed());
        for (const Input::Keystroke& stroke : Input::Keystrokes())
            if (field->IsEditing()) field->Press(stroke.Key);
        return;
    }
    if (const Vec2 way = Direction.Take(); way != Vec2(0)) EventSystem::Navigate(way);
    // Comes after the navigation, which may just have led the selection away from the field.
    if (field && SelectedElement != Ref<SceneObject>(field->Object())) field->StopEditing();
    if (Input::WasPressed("Confirm")) EventSystem::Confirm();
    Button::ClickShortcuts();
}

void UpdateFingers() {
    for (const Touch& touch : Input::Touches()) {
        if (touch.Phase == TouchPhase::Began) EventSystem::PointerDown(touch.Finger, touch.Position);
        if (touch.Phase == TouchPhase::Moved) EventSystem::PointerMove(touch.Finger, touch.Position);
        if (touch.Phase == TouchPhase::Ended) EventSystem::PointerUp(touch.Finger);
    }
}

void UpdateMouse() {
    const Vec2 position = Input::MousePosition();
    // `PointerUp` takes no position, so the move comes first for a release to count where the
    // mouse is now.
    EventSystem::PointerMove(PointerEvent::Mouse, position);
    if (Input::WasPressed(Control::MouseLeft)) EventSystem::PointerDown(PointerEvent::Mouse, position);
    if (Input::WasReleased(Control::MouseLeft)) EventSystem::PointerUp(PointerEvent::Mouse);
    if (Input::Wheel() != 0) EventSystem::Scroll(position, Input::Wheel());
}

// Used when a device no longer drives the interface: presses and drags end properly, but without
// `Click` nothing is clicked.
void LiftAll(bool mouse) {
    for (size_t i = Pointers.size(); i-- > 0;)
        if (i < Pointers.size() && (Pointers[i].Id == PointerEvent::Mouse) == mouse) {
            Pointers[i].Click = nullptr;
            EventSystem::PointerUp(Pointers[i].Id);
        }
}

}  // namespace

// ---- selection ----

Ref<SceneObject> EventSystem::Selected() { return SelectedElement; }

void EventSystem::Select(Ref<SceneObject> element) {
    if (element == SelectedElement) return;
    // Set before the call, so that whoever it reaches reads the new selection.
    SelectedElement = element;
    OnSelected();
}

void EventSystem::Navigate(Vec2 direction) {
    const Ref<Selectable> from = SelectedElement ? SelectedElement->Get<Selectable>() : Ref<Selectable>();
    // If the selected element can't be reached any more, or there is none, a direction starts over
    // at the first one.
    if (from && from->IsReachable()) {
        bool isTaken = false;
        // If this throws, `isTaken` stays false and the selection moves on as usual.
        Guarded(*from, "a direction", [&] { isTaken = from->OnNavigate(direction); });
        if (isTaken) return;
        if (const Ref<Selectable> next = from->Neighbour(direction)) Select(next->Object());
    } else if (const Ref<Selectable> first = Selectable::First()) {
        Select(first->Object());
    }
    if (!SelectedElement) return;
    const Ref<RectTransform> rect = SelectedElement->Get<RectTransform>();
    // Also done where there is no neighbour, which brings a selected element that was scrolled
    // away back into view.
    if (const Ref<ScrollView> view = SelectedElement->InParents<ScrollView>(); view && rect) view->Reveal(rect);
}

void EventSystem::Confirm() {
    const Ref<Selectable> selected = SelectedElement ? SelectedElement->Get<Selectable>() : Ref<Selectable>();
    if (selected && selected->IsReachable()) Guarded(*selected, "confirming", [&] { selected->OnConfirm(); });
}

// ---- elements under a point ----

void EventSystem::Under(Vec2 screenPoint, std::vector<Ref<RectTransform>>& found) {
    found.clear();
    ShownInterface::Under(screenPoint, [&](const ShownInterface::Element& element) {
        found.push_back(element.Rect);
        return false;
    });
}

bool EventSystem::IsOverInterface(Vec2 screenPoint) { return bool(Top(screenPoint)); }

bool EventSystem::IsTaken(int pointer) {
    const Pointer* const down = Find(pointer);
    // False also for a pointer that was put down beside the interface, though `PressedAt` has a
    // place for it.
    return down && down->Pressed;
}

std::optional<Vec2> EventSystem::PressedAt(int pointer) {
    const Pointer* const down = Find(pointer);
    return down ? std::optional(down->PressPosition) : std::nullopt;
}

// ---- pointers ----

void EventSystem::Update() {
    // When input changes away from touch, fingers that are still down are lifted.
    if (Input::ByTouch())
        UpdateFingers();
    else
        LiftAll(false);
    if (!Input::ByTouch() && !Input::IsInPlay()) {
        UpdateMouse();
    } else {
        LiftAll(true);
        Hover.Leave();
    }
    if (!Input::IsInPlay()) UpdateKeys();
}

void EventSystem::PointerDown(int pointer, Vec2 position) {
    // A second press without a release would leave two entries of one id, and `Find` sees only the
    // first.
    if (Find(pointer)) PointerUp(pointer);
    const Ref<SceneObject> top = Top(position);
    // The three are looked up separately, so a press and a click may go to different objects.
    const Pointer down{pointer, position, position, top, HandlerOf<PressHandler>(top), HandlerOf<ClickHandler>(top),
                       {}};
    Pointers.push_back(down);
    // A press inside the edited field keeps it open.
    if (TextField* field = TextField::Edited(); field && HandlerOf<TextField>(top).Raw() != field) field->StopEditing();
    MouseHover::SelectAt(top);
    // Told last, when the pointer is registered and the selection made; `down` is a copy of its
    // own, so changes to `Pointers` don't touch it.
    Tell(down.Press, &PressHandler::OnPointerDown, down.Event());
}

void EventSystem::PointerMove(int pointer, Vec2 position) {
    Pointer* const down = Find(pointer);
    if (!down) {
        // Fingers have no hover, so their moves count only while they are down.
        if (pointer == PointerEvent::Mouse) Hover.Move(position);
        return;
    }
    const Vec2 delta = position - down->Position;
    if (delta == Vec2(0)) return;
    down->Position = position;
    // Its position is still kept up to date, but it drags nothing.
    if (!down->Pressed) return;
    if (!down->Drag)
        if (const Ref<DragHandler> handler = DragHandlerOf(*down)) BeginDrag(*down, handler);
    // Looked up again, because handlers told in `BeginDrag` may have lifted the pointer or moved
    // the entries.
    if (const Pointer* const still = Find(pointer)) Tell(still->Drag, &DragHandler::OnDrag, still->Event(delta));
}

void EventSystem::PointerUp(int pointer) {
    const Pointer* const down = Find(pointer);
    if (!down) return;
    // Copied and erased before any handler is told, so that to them the pointer is already up.
    const Pointer lifted = *down;
    Pointers.erase(Pointers.begin() + (down - Pointers.data()));
    const PointerEvent event = lifted.Event();
    // Decided before the calls below, which may move or hide the element. The click counts only if
    // the pointer is lifted over the same handler it went down on.
    const bool isOnIt = lifted.Click && HandlerOf<ClickHandler>(Top(lifted.Position)) == lifted.Click;
    Tell(lifted.Drag, &DragHandler::OnDragEnd, event);
    Tell(lifted.Press, &PressHandler::OnPointerUp, event);
    if (isOnIt) Tell(lifted.Click, &ClickHandler::OnPointerClick, event);
}

void EventSystem::Scroll(Vec2 position, float notches) {
    // Before the handler is told, so that the selection follows the list once it moves.
    Hover.Scroll();
    Tell(HandlerOf<ScrollHandler>(Top(position)), &ScrollHandler::OnScroll,
         {PointerEvent::Mouse, position, Vec2(0), position}, notches);
}

}  // namespace engine
