/*
 * Turns a finger on the screen into two axes, and can lock itself so that the hero runs on without
 * it. While the finger is down, `OnDrag` writes the axes; once it is up, `OnFrame` writes them, as
 * straight ahead if locked and zero if not. Letting go far enough above the starting point locks
 * the stick; a new touch, a key, pulling back or `ForceUnlockAll` frees it. Positions are anchored
 * ones, and `_intermediateStickPosition` is the centre from which the push is measured.
 */
#include "game/foundation/control/SimpleLockJoystick.h"

#include "engine/scene/SceneObject.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/control/JoysticBaseShader.h"

#include <algorithm>

namespace game {

namespace {

std::vector<Ref<SimpleLockJoystick>> ActiveJoysticks;

RectTransform& RectOf(const Ref<Image>& image) { return *image->Object()->Get<RectTransform>(); }

/// Where in its parent the element is once it has come to a point of the screen.
Vec2 MoveTo(RectTransform& element, Vec2 screenPoint) {
    // The element really moves there; callers that only want the coordinates must set its final
    // place afterwards.
    element.Object()->SetPosition({screenPoint, element.Object()->Position().z});
    return element.AnchoredPosition();
}

void Activate(const Ref<Image>& image, bool active) {
    if (image) image->Object()->SetActive(active);
}

// The input is made once and reused, so enabling the stick again registers the same object.
std::shared_ptr<ScreenInput> Join(std::shared_ptr<ScreenInput> input, const std::string& name) {
    if (!input) input = std::make_shared<ScreenInput>(Name(name));
    engine::Input::Register(input);
    return input;
}

}  // namespace

// ---- its life ----

void SimpleLockJoystick::OnCreated() {
    _initialStickPosition = _intermediateStickPosition = RectOf(Stick).AnchoredPosition();
    _initialBasePosition = RectOf(JoystickBase).AnchoredPosition();
    if (LockIcon) {
        _originalLockColor = LockIcon->Object()->Get<Image>()->Color;
        LockIcon->Object()->SetActive(false);
    }
    if (HideOnRelease) Hide(true);
}

void SimpleLockJoystick::OnEnabled() {
    ActiveJoysticks.push_back(this);
    HorizintalAxis = Join(HorizintalAxis, HorizontalAxisName);
    VerticalAxis = Join(VerticalAxis, VerticalAxisName);
    AutoRunButton = Join(AutoRunButton, AutoRunButtonName);
}

void SimpleLockJoystick::OnDisabled() {
    std::erase(ActiveJoysticks, Ref<SimpleLockJoystick>(this));
    // With the finger still down no release may follow, so the axes are cleared here.
    if (!released) HorizintalAxis->Value = VerticalAxis->Value = 0;
    AutoRunButton->Release();
    for (const auto& input : {*HorizintalAxis, *VerticalAxis, *AutoRunButton}) engine::Input::Unregister(input);
}

void SimpleLockJoystick::OnFrame() {
    if (released) {
        // Comes before the axes are written, so that a key that locks or frees the stick takes
        // effect in the same frame.
        FollowKeys();
        HorizintalAxis->Value = 0;
        VerticalAxis->Value = isLocked ? 1 : 0;
    }
    if (JoystickBaseShader)
        JoystickBaseShader->SetValue(RectOf(JoystickBase).AnchoredPosition(),
                                     {HorizintalAxis->Value, VerticalAxis->Value}, released && !isLocked, isLocked,
                                     HighlightLock, AutoRunButtonName);
}

/// Without touches a button locks it, and frees it again; so does pulling back.
void SimpleLockJoystick::FollowKeys() {
    const Ref<InputManager> manager = InputManager::Existing();
    const bool isPressed = engine::Input::WasPressed(Controls::AutoRun);
    // The limit is half of what the stick itself gives: 0.5 while it is locked and gives 1.
    const bool pullsBack = engine::Input::Axis(Name(VerticalAxisName)) < VerticalAxis->Value / 2;
    if (isLocked) {
        if (isPressed || pullsBack) ForceUnlock();
    } else if (isPressed && lockEnabled && (!manager || manager->LStickAvailable())) {
        // No finger has set a starting point here, so the stick locks at its resting place.
        _touchStartBasePosition = _initialBasePosition;
        Lock();
    }
}

// ---- touches ----

void SimpleLockJoystick::OnPointerDown(const PointerEvent& event) {
    // Must come before `released = false`, because `ForceUnlock` sets `released` to true.
    if (isLocked) ForceUnlock();
    released = false;
    if (SnapsToFinger) {
        _touchStartBasePosition = MoveTo(RectOf(JoystickBase), event.Position);
        _intermediateStickPosition = MoveTo(RectOf(Stick), event.Position);
    } else {
        _touchStartBasePosition = _initialBasePosition;
        OnDrag(event);
    }
    // Read back from the stick, so for a base that stays put this is the point limited to
    // `MovementRange`, not the finger's own.
    _currentPointerPosition = RectOf(Stick).AnchoredPosition();
    if (LockIcon) LockIcon->Object()->SetActive(lockEnabled);
    if (HideOnRelease) Hide(false);
}

void SimpleLockJoystick::OnDrag(const PointerEvent& event) {
    RectTransform &stick = RectOf(Stick), &base = RectOf(JoystickBase);
    // The finger's place is kept before axis and range limit it, since the lock zone is measured
    // by the finger and not by the stick.
    Vec2 position = _currentPointerPosition = MoveTo(stick, event.Position);
    if (JoystickMoveAxis == MoveAxis::Vertical) position.x = _intermediateStickPosition.x;
    if (JoystickMoveAxis == MoveAxis::Horizontal) position.y = _intermediateStickPosition.y;

    const Vec2 offset = position - _intermediateStickPosition;
    if (const float distance = glm::length(offset); distance > MovementRange) {
        const Vec2 direction = offset / distance;
        // The base trails the finger by the excess: with a range of 50 and a finger 80 away, base
        // and centre move 30 towards it. Otherwise the stick stops at the edge.
        if (MoveBase && SnapsToFinger) {
            const Vec2 beyond = direction * (distance - MovementRange);
            base.SetAnchoredPosition(base.AnchoredPosition() + beyond);
            _intermediateStickPosition += beyond;
        } else {
            position = _intermediateStickPosition + direction * MovementRange;
        }
    }
    stick.SetAnchoredPosition(position);

    HighlightLock = IsInLockZone();
    if (LockIcon) LockIcon->Object()->Get<Image>()->Color = HighlightLock ? LockHoverColor : _originalLockColor;
    // Each axis is clamped by itself, so a diagonal can be longer than 1: an offset of (40, 40)
    // with a range of 50 gives (0.8, 0.8).
    const Vec2 axes = glm::clamp(offset / MovementRange, Vec2(-1), Vec2(1));
    HorizintalAxis->Value = axes.x;
    VerticalAxis->Value = axes.y;
}

void SimpleLockJoystick::OnPointerUp(const PointerEvent&) {
    released = true;
    HideLockIcon();
    if (IsInLockZone())
        Lock();
    else
        ResetJoystickPosition();
}

// ---- the lock ----

bool SimpleLockJoystick::IsInLockZone() const {
    // Counted from where the touch began, even if the base has moved since. With a start at y 200
    // and a `LockDistance` of 150 the zone begins at 350.
    return lockEnabled && _currentPointerPosition.y - _touchStartBasePosition.y >= LockDistance;
}

void SimpleLockJoystick::Lock() {
    isLocked = true;
    AutoRunButton->Press();
    RectOf(JoystickBase).SetAnchoredPosition(_touchStartBasePosition);
    // Drawn pushed fully ahead, to match the axis value that `OnFrame` gives while locked.
    RectOf(Stick).SetAnchoredPosition(_touchStartBasePosition + Vec2(0, MovementRange));
    _intermediateStickPosition = _touchStartBasePosition;
}

void SimpleLockJoystick::ForceUnlock() {
    // A finger is steering, so the touch isn't ended: `released` stays false and later drags still
    // count.
    if (!released && !isLocked) {
        BeginAnew();
        return;
    }
    released = true;
    isLocked = false;
    AutoRunButton->Release();
    HorizintalAxis->Value = VerticalAxis->Value = 0;
    HideLockIcon();
    ResetJoystickPosition();
}

/// The finger that lies on it goes on from where it is, and must go all the way again to lock.
void SimpleLockJoystick::BeginAnew() {
    // The axes stay at zero until the next `OnDrag`, as `OnFrame` leaves them alone while a finger
    // is down.
    HorizintalAxis->Value = VerticalAxis->Value = 0;
    _touchStartBasePosition = _currentPointerPosition;
    HighlightLock = false;
    // A base that stays put keeps its centre; only the start for the lock distance has moved.
    if (!SnapsToFinger) return;
    _intermediateStickPosition = _currentPointerPosition;
    for (const Ref<Image>& part : {JoystickBase, Stick}) RectOf(part).SetAnchoredPosition(_currentPointerPosition);
}

void SimpleLockJoystick::ForceUnlockAll() {
    // Goes backwards by index, so that a stick that drops out of the list while being freed
    // doesn't make the loop skip another.
    for (size_t i = ActiveJoysticks.size(); i-- > 0;)
        if (ActiveJoysticks[i]) ActiveJoysticks[i]->ForceUnlock();
}

void SimpleLockJoystick::SetLockEnabled(bool enabled) {
    // Only switching from allowed to forbidden has work to do: a locked stick is freed, and
    // otherwise the icon is hidden.
    if (std::exchange(lockEnabled, enabled) == enabled || enabled) return;
    HighlightLock = false;
    if (isLocked)
        ForceUnlock();
    else if (LockIcon)
        LockIcon->Object()->SetActive(false);
}

void SimpleLockJoystick::HideLockIcon() {
    HighlightLock = false;
    if (!LockIcon) return;
    LockIcon->Object()->Get<Image>()->Color = _originalLockColor;
    LockIcon->Object()->SetActive(false);
}

// ---- at rest ----

void SimpleLockJoystick::ResetJoystickPosition() {
    RectOf(JoystickBase).SetAnchoredPosition(_initialBasePosition);
    RectOf(Stick).SetAnchoredPosition(_initialStickPosition);
    _intermediateStickPosition = _initialStickPosition;
    if (HideOnRelease) Hide(true);
}

void SimpleLockJoystick::Hide(bool isHidden) {
    Activate(JoystickBase, !isHidden);
    Activate(Stick, !isHidden);
}

}  // namespace game
