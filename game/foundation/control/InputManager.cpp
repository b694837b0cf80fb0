/*
 * Turns keys, pads, mouse and touches into answers for gameplay, and withholds those that someone
 * has taken away. The `SetDisable…` calls end in `SetFlag`, which tells listeners only of a real
 * change; `OnFrame` catches the controls that come back because their holder is gone. Sticks and
 * buttons look at the flags when they are asked. Of the buttons only attack keeps a history
 * between frames, so its answers depend on being asked steadily. `OnFrame` also decides anew
 * whether the mouse belongs to the game or to a menu.
 */
#include "game/foundation/control/InputManager.h"

#include "engine/core/Time.h"
#include "engine/platform/Display.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/Controls.h"
#include "game/foundation/control/ScreenButton.h"
#include "game/foundation/control/SimpleLockJoystick.h"
#include "game/foundation/helpers/KeptAcrossScenes.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/settings/GO_ControlSettings.h"

#include <algorithm>

namespace game {

namespace {

using Device = engine::Input;  // the class has an operation of that name

constexpr Vec2 LookPerPixel{1 / 3.f, -1 / 3.5f};  // of a finger
constexpr Vec2 LookPerAxis{5, -5};
constexpr float UsualDensity = 96;  // pixels per inch, of a screen that doesn't tell

float CachedSensitivity = -1;  // below 0: to be read from the options

float Density() { return Display::Density > 0 ? Display::Density : UsualDensity; }

// Only touches in the right half of the screen count, and of several the last in the list wins;
// they aren't added up. A finger that moves by (30, 7) pixels gives (10, −2).
Vec2 LookByTouch() {
    Vec2 look(0);
    for (const Touch& touch : Device::Touches())
        if (touch.Position.x > float(Display::Size.x / 2)) look = touch.Delta * LookPerPixel;
    return look;
}

// Keys do only what the buttons on the screen could do now.
bool IsHeld(Name input) { return Device::IsHeld(input) && ScreenButton::Allows(input); }
bool WasPressed(Name input) { return Device::WasPressed(input) && ScreenButton::Allows(input); }

/// With this table the mouse and a stick turn the view equally far on every machine.
Vec2 LookByAxes() { return Vec2(Device::Axis(Controls::LookX), Device::Axis(Controls::LookY)) * LookPerAxis; }

}  // namespace

Ref<InputManager> InputManager::Input() { return KeptAcrossScenes<InputManager>("Input"); }

Ref<InputManager> InputManager::Existing() { return Instance(); }

// ---- taking controls away ----

void InputManager::SetFlag(Held& flag, bool value, const Held::Holder& holder, bool unlocks) {
    // A holder can join or leave while others still hold the control, so only a flip of the flag
    // goes on from here.
    const bool before = bool(flag);
    flag.Set(value, holder);
    if (before == bool(flag)) return;
    if (value && unlocks) ForceUnlockInputs();
    // Noted before the event, so that `OnFrame` doesn't report the same change again.
    _told = Taken();
    OnInputAvailabilityChanged();
}

// A new flag needs a place here and in the array's size; otherwise listeners don't hear of it when
// its holder vanishes.
std::array<bool, 8> InputManager::Taken() const {
    return {DisableInputs(), DisableLStick(), DisableLift(),  DisableLaser(),
            DisableVyrn(),   DisableTurbo(),  DisableBoost(), DisableAttack()};
}

void InputManager::OnFrame() {
    if (std::exchange(_told, Taken()) != Taken()) OnInputAvailabilityChanged();  // who held something is gone
    GiveMouse();
}

void InputManager::SetDisableInputs(bool disable, const Held::Holder& holder) {
    // Only on the way from free to taken: the time held so far is dropped and doesn't count
    // towards a hold afterwards.
    if (disable && !disableInputs) ForgetAttack();
    SetFlag(disableInputs, disable, holder, true);
}

void InputManager::SetDisableAttack(bool disable, const Held::Holder& holder) {
    if (disable && !disableAttack) ForgetAttack();
    // Giving attack back keeps the mark, so a button still held from before yields `None` until it
    // is let go or pressed afresh.
    _isAttackSpent = _isAttackSpent || disable;
    SetFlag(disableAttack, disable, holder);
}

void InputManager::ForgetAttack() {
    attackHoldTime = 0;
    attackHoldStarted = _isAttackDown = false;
}

// Each control that really comes back raises the event by itself, so a listener may be called
// several times and find some controls still taken.
void InputManager::EnableAllInputs() {
    SetDisableAttack(false);
    SetDisableBoost(false);
    SetDisableTurbo(false);
    SetDisableVyrn(false);
    SetDisableLaser(false);
    SetDisableLift(false);
    SetDisableLStick(false);
}

void InputManager::ForceUnlockInputs() { SimpleLockJoystick::ForceUnlockAll(); }

// ---- who has the mouse and the keys ----

void InputManager::PlayFor(Ref<Component> hero) {
    _hero = hero;
    GiveMouse();
}

void InputManager::PointFor(Ref<Component> menu) {
    if (!std::ranges::count(_menus, menu)) _menus.push_back(menu);
    GiveMouse();
}

void InputManager::GiveMouse() {
    // Menus that are gone must drop out first, because `isOpen` reads through each reference.
    std::erase(_menus, nullptr);
    const auto isOpen = [](const Ref<Component>& menu) { return menu->IsActiveAndEnabled(); };
    const bool isInPlay = _hero && std::ranges::none_of(_menus, isOpen) && !TavroTimeManager::isTimeFrozen();
    if (std::exchange(_isInPlay, isInPlay) != isInPlay) Device::SetInPlay(isInPlay);
}

/// The menu that follows needs the mouse.
void InputManager::OnDestroyed() {
    if (_isInPlay) Device::SetInPlay(false);
}

// ---- sticks ----

Vec2 InputManager::LStick() const {
    if (!LStickAvailable()) return Vec2(0);
    return {Device::Axis(Controls::MoveX), Device::Axis(Controls::MoveY)};
}

Vec2 InputManager::RStick() const {
    if (disableInputs) return Vec2(0);
    return (Device::ByTouch() ? LookByTouch() : LookByAxes()) * LookSensitivity();
}

float InputManager::LookSensitivity() {
    // The options are read at first use. The clamp to 0.5..4 keeps the cached value above the −1
    // that means unread.
    if (CachedSensitivity < 0) SetLookSensitivity(GO_ControlSettings::Get_SensitivityValue());
    return CachedSensitivity;
}

void InputManager::SetLookSensitivity(float sensitivity) {
    CachedSensitivity = std::clamp(sensitivity, MIN_SENSITIVITY, MAX_SENSITIVITY);
}

// ---- buttons ----

bool InputManager::Laser() const { return LaserAvailable() && IsHeld(Controls::Laser); }
bool InputManager::Boost() const { return BoostAvailable() && IsHeld(Controls::Boost); }
bool InputManager::Turbo() const { return TurboAvailable() && IsHeld(Controls::Turbo); }
bool InputManager::Lift() const { return LiftAvailable() && WasPressed(Controls::Lift); }
// This one and `Hover` have no flag of their own; only `DisableInputs` stops them.
bool InputManager::Interaction() const { return !disableInputs && WasPressed(Controls::Interaction); }
bool InputManager::Hover() const { return !disableInputs && WasPressed(Controls::Hover); }
bool InputManager::VyrnMenu() const { return VyrnAvailable() && WasPressed(Controls::HeroMenu); }

// Reading adds to the hold time and moves the state on, so it happens once a frame; whoever asks
// later in that frame gets the same answer.
int InputManager::Attack() {
    if (std::exchange(_attackFrame, Time::Frame()) != Time::Frame()) _attack = ReadAttack();
    return _attack;
}

// With frames of 0.125 s a long press gives `Pressed`, `None` at 0.125 and 0.25, `HoldStarted` at
// 0.375, then `Holding`, and `ReleasedHold` at the end. Let go after 0.25 s, it is a
// `ReleasedTap`.
InputManager::AttackCode InputManager::ReadAttack() {
    if (disableInputs || disableAttack) return None;
    if (WasPressed(Controls::Attack)) {
        attackHoldTime = 0;
        attackHoldStarted = _isAttackSpent = false;
        _isAttackDown = true;
        return Pressed;
    }
    const bool isHeld = IsHeld(Controls::Attack);
    // The frame that finds the button up clears the mark but still answers `None`, so the end of a
    // spent press isn't taken for a tap.
    if (_isAttackSpent) return _isAttackSpent = isHeld, None;
    const bool wentUnseen = std::exchange(_isAttackDown, isHeld) && !isHeld;  // a menu took the mouse away
    if (wentUnseen || Device::WasReleased(Controls::Attack))
        return attackHoldTime > AttackHoldThreshold ? ReleasedHold : ReleasedTap;
    if (!isHeld) return None;
    attackHoldTime += Time::Delta();
    if (attackHoldTime <= AttackHoldThreshold) return None;
    return std::exchange(attackHoldStarted, true) ? Holding : HoldStarted;
}

// ---- two fingers, or the mouse ----

Vec3 InputManager::GetPanAmount() const {
    if (disableInputs) return Vec3(0);
    if (Device::ByTouch()) {
        const std::span<const Touch> touches = Device::Touches();
        // The mean of both fingers: if each moves 48 pixels to the right at 96 pixels per inch,
        // the result is 0.5.
        return touches.size() == 2 ? Vec3((touches[0].Delta + touches[1].Delta) / 2.f / Density(), 0) : Vec3(0);
    }
    const bool isDragging = Device::IsHeld(Control::MouseRight) || Device::IsHeld(Control::MouseMiddle);
    return isDragging ? Vec3(Device::MouseDelta() / Density(), 0) : Vec3(0);
}

float InputManager::GetZoomAmount() const {
    if (disableInputs) return 0;
    if (!Device::ByTouch()) return Device::Wheel();
    const std::span<const Touch> touches = Device::Touches();
    if (touches.size() != 2) return 0;
    // `apart - change` is how the fingers lay before this frame. Going from 96 to 192 pixels apart
    // at 96 per inch gives +1; pinching gives a negative number.
    const Vec2 apart = touches[0].Position - touches[1].Position, change = touches[0].Delta - touches[1].Delta;
    return (glm::length(apart) - glm::length(apart - change)) / Density();
}

}  // namespace game
