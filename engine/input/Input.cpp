/*
 * Turns queued device events into what the game asks about in a frame. `InputFeed` puts nearly
 * everything into one queue; `BeginFrame` applies it in order to the shared state `Now`, then
 * works out bindings and touches, and the `Input` queries read the result. An event that would
 * undo a change made in the same frame stops the queue until the next one. Time must have moved on
 * before `BeginFrame`, because presses and releases are recognised by their frame number.
 * Switching play or writing on or off skips the queue and works at once.
 */
#include "engine/input/Input.h"

#include "engine/core/Time.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

namespace engine {

namespace {

// Stands for "not yet": no press or release matches the current frame until one has happened.
constexpr uint32_t Never = ScreenInput::Never;
constexpr float PressedFrom = 0.5f;     // what moves gradually counts as a button from here on
constexpr float HeldFrom = 0.4f;        // and until here, or a finger half way would press again and again
constexpr float DeadZone = 0.15f;       // of a stick; worn ones rest at up to 0.1
constexpr float MouseCountsAsUsed = 4;  // pixels in a frame; a table that shakes moves it less

// The wheel as two fingers, left and right of the pointer.
constexpr float PinchPerNotch = 60, PinchStart = 600, PinchLeast = 60;
constexpr int PinchRest = 5;  // frames without the wheel until they are lifted

// One struct serves all kinds. Fields that a kind doesn't use keep their defaults, so `AreOfSame`
// can compare them without asking for the kind.
struct Event {
    enum Kind : uint8_t {
        SetControl,
        SetNamed,
        KeyRepeat,
        Text,
        MouseMove,
        Wheel,
        // `AreOfSame` tests the three touch kinds as a range, so they must stay next to each
        // other, down first and up last.
        TouchDown,
        TouchMove,
        TouchUp,
        AllUp
    };
    Kind What;
    Control Which = Control::None;
    Name Input{};
    int Finger = 0;
    float Value = 0;
    Vec2 Position{}, Delta{};
    std::string Written{};
};

// `Value` follows each event, while `IsDown` and the frame numbers change only when a threshold is
// crossed.
struct ControlState {
    float Value = 0;
    bool IsDown = false;
    uint32_t PressedFrame = Never, ReleasedFrame = Never;
    bool IsSpent = false;  ///< Its press changed who has the input; it feeds nothing until it is released.
};

// A press or release of a binding is the difference between `WasHeld`, taken at the start of the
// frame, and `IsHeld`.
struct BindingState {
    Name Input;
    std::vector<Source> Sources;
    bool OnlyInPlay = false;
    bool IsHeld = false, WasHeld = false;
};

// A lifted finger stays in the list with `IsDown` false until the next `BeginFrame`, so that its
// end can be seen for one frame.
struct Finger {
    Touch Shown;
    bool IsDown = true;
    // Set when it lands and when it lifts, not when it moves; `MustWait` relies on that.
    uint32_t ChangedFrame = 0;
};

struct State {
    std::vector<Event> Queue;
    std::array<ControlState, size_t(Control::Count)> Controls;
    std::vector<BindingState> Bindings;
    // Weak, so registering keeps no control alive. Those that named events create need an owner,
    // which is `Fed`.
    std::vector<std::weak_ptr<ScreenInput>> OnScreen;
    std::vector<std::shared_ptr<ScreenInput>> Fed;  ///< By tests and scripts.

    std::vector<Finger> Fingers;
    std::vector<Touch> Touches;
    // `PinchDue` is how much the distance still has to grow or, below zero, shrink.
    float Pinch = 0, PinchDue = 0;  ///< Distance of the wheel's two fingers; 0: lifted.
    int PinchResting = 0;

    Vec2 MousePosition{}, MouseDelta{};
    float Wheel = 0;
    Device LastDevice = Device::Keys;
    PadLabels LabelsOnPad = PadLabels::ABXY;
    bool IsInPlay = false, IsWriting = false;
    std::string Typed;
    std::vector<Input::Keystroke> Keystrokes;

    ControlState& At(Control control) { return Controls[size_t(control)]; }
};
State Now;

bool IsDown(Control control) { return Now.At(control).IsDown; }
bool IsDownAt(float value, bool wasDown) { return value >= (wasDown ? HeldFrom : PressedFrom); }

// ---- what a binding reads ----

/// How far the stick that this axis belongs to is tilted in all, 0..1.
float TiltOf(Control axis) {
    // Any axis that isn't one of the left stick's is taken for the right stick's, so only pass
    // axes of sticks.
    const bool left = axis == Control::PadLeftX || axis == Control::PadLeftY;
    const Vec2 stick = left ? Vec2(Now.At(Control::PadLeftX).Value, Now.At(Control::PadLeftY).Value)
                            : Vec2(Now.At(Control::PadRightX).Value, Now.At(Control::PadRightY).Value);
    // A stick that reports 1 on both axes has a length of about 1.41; the limit keeps the curve in
    // `ReadStick` within 0..1.
    return std::min(glm::length(stick), 1.0f);
}

/// Without the dead zone, and in the direction in which the thumb pushes.
float ReadStick(Control axis, float power) {
    // The dead zone applies to the tilt of the whole stick, not to each axis, so a slight sideways
    // part of a strong push survives. With one axis at 0.575 and the other at 0, `beyond` is 0.425
    // / 0.85 = 0.5, and a power of 2 makes that 0.25.
    const float tilt = TiltOf(axis);
    // Also keeps the division by `tilt` below away from zero.
    if (tilt <= DeadZone) return 0;
    const float beyond = (tilt - DeadZone) / (1 - DeadZone);
    return Now.At(axis).Value / tilt * std::pow(beyond, power);
}

// Writing holds back the keys, being out of play holds back the mouse, and a spent press holds
// back its control whatever it is. This relies on the order of `Control`: what comes before
// `PadSouth` and is no key counts as the mouse.
bool IsHeldBack(Control control) {
    if (Now.At(control).IsSpent) return true;
    if (IsKey(control)) return Now.IsWriting;
    return control < Control::PadSouth && !Now.IsInPlay;  // the mouse points
}

float Read(const BindingState& binding, const Source& source) {
    if (IsHeldBack(source.From) || (binding.OnlyInPlay && !Now.IsInPlay)) return 0;
    // Everything from `PadLeftX` on is read as a stick, so the axes must stay at the end of
    // `Control`.
    const bool isStick = source.From >= Control::PadLeftX;
    return source.Scale * (isStick ? ReadStick(source.From, source.Power) : Now.At(source.From).Value);
}

// Finds the first binding of that name. The pointer goes into `Now.Bindings` and is good until the
// next `Bind` or `Reset`.
const BindingState* FindBinding(Name input) {
    const auto found = std::ranges::find(Now.Bindings, input, &BindingState::Input);
    return found == Now.Bindings.end() ? nullptr : &*found;
}

/// The part that has limits; speeds and the mouse come on top.
float ReadLimited(const BindingState& binding) {
    // Opposite keys cancel out, as 1 and -1 give 0. The sum is not clamped here; `Axis` does that
    // once the on-screen controls are added.
    float sum = 0;
    for (const Source& source : binding.Sources)
        if (!source.IsSpeed && source.From != Control::MouseX && source.From != Control::MouseY)
            sum += Read(binding, source);
    return sum;
}

// A speed is multiplied by the length of the frame: 180 a second at full tilt gives 3 in a frame
// of 1/60 s. The mouse already reports what it moved in this frame, so time doesn't enter there.
float ReadMovement(const BindingState& binding) {
    float sum = 0;
    for (const Source& source : binding.Sources) {
        if (source.IsSpeed)
            sum += Read(binding, source) * Time::UnscaledDelta();
        else if (source.From == Control::MouseX || source.From == Control::MouseY)
            sum += Read(binding, source);
    }
    return sum;
}

// Only a positive sum holds a binding, so an axis pushed to -1 isn't held, nor is one that only
// the mouse or a speed feeds. `WasHeld` stays as it is, which lets `SetInPlay` and `SetWriting`
// call this in the middle of a frame.
void UpdateBindings() {
    for (BindingState& binding : Now.Bindings) binding.IsHeld = IsDownAt(ReadLimited(binding), binding.IsHeld);
}

// Several controls may share a name, and each gets the call. `call` must not register or
// unregister anything, as that changes the list being walked.
template <class F>
void ForOnScreen(Name input, F call) {
    for (const std::weak_ptr<ScreenInput>& weak : Now.OnScreen)
        if (const std::shared_ptr<ScreenInput> control = weak.lock(); control && control->Input == input)
            call(*control);
}

// ---- what came in ----

void Use(Device device) { Now.LastDevice = device; }

// Shift and Ctrl are taken as they are when the event is applied, so the order of the queue
// decides whether a letter counts as shifted.
void AddKeystroke(Control key) {
    Now.Keystrokes.push_back({key, IsDown(Control::LeftShift) || IsDown(Control::RightShift),
                              IsDown(Control::LeftControl) || IsDown(Control::RightControl)});
}

void SetControl(Control which, float value, uint32_t frame) {
    ControlState& control = Now.At(which);
    const bool wasDown = control.IsDown;
    control.Value = value;
    // The absolute value lets a stick pushed to -0.6 count as down, too.
    control.IsDown = IsDownAt(std::abs(value), wasDown);
    // Twice the dead zone, 0.3, so that a stick at rest doesn't take over as the last device.
    if (std::abs(value) > 2 * DeadZone) Use(DeviceOf(which));
    // Steps that cross no threshold end here: a trigger going from 0.6 to 0.9 is no second press.
    if (control.IsDown == wasDown) return;
    (wasDown ? control.ReleasedFrame : control.PressedFrame) = frame;
    if (wasDown) control.IsSpent = false;
    if (!wasDown && IsKey(which)) AddKeystroke(which);
}

// Feeds a control of its own, made at the first use of the name and kept until `Reset`.
void SetNamed(Name input, float value) {
    auto control = std::ranges::find(Now.Fed, input, &ScreenInput::Input);
    if (control == Now.Fed.end()) {
        Now.Fed.push_back(std::make_shared<ScreenInput>(input));
        control = std::prev(Now.Fed.end());
        Input::Register(*control);
    }
    // `Press` and `Release` set `Value` to 1 or 0, so the real value must be written after them.
    // An axis fed with 0.3 or -1 is not pressed but still counts with that value.
    if (value >= PressedFrom)
        (*control)->Press();
    else
        (*control)->Release();
    (*control)->Value = value;
}

// Skips lifted fingers, because a number can be down again in the frame in which it was lifted;
// the list then holds both.
Finger* FindFinger(int id) {
    const auto found =
        std::ranges::find_if(Now.Fingers, [&](const Finger& f) { return f.IsDown && f.Shown.Finger == id; });
    return found == Now.Fingers.end() ? nullptr : &*found;
}

void MoveFinger(Finger& finger, Vec2 position) {
    // Adds up, since a finger may move several times in one frame.
    finger.Shown.Delta += position - finger.Shown.Position;
    finger.Shown.Position = position;
    // A finger that lands and moves in the same frame still shows `Began`, so nobody misses its
    // start.
    if (finger.Shown.Phase == TouchPhase::Resting) finger.Shown.Phase = TouchPhase::Moved;
}

void LiftFinger(Finger& finger, uint32_t frame) {
    finger.IsDown = false;
    finger.ChangedFrame = frame;
    finger.Shown.Phase = TouchPhase::Ended;
}

// Goes through `SetControl`, so whatever was down reports its release in this frame.
void ReleaseEverything(uint32_t frame) {
    for (size_t i = 0; i < Now.Controls.size(); ++i) SetControl(Control(i), 0, frame);
    for (Finger& finger : Now.Fingers)
        if (finger.IsDown) LiftFinger(finger, frame);
}

void Apply(const Event& event, uint32_t frame) {
    switch (event.What) {
        case Event::SetControl: SetControl(event.Which, event.Value, frame); break;
        case Event::SetNamed: SetNamed(event.Input, event.Value); break;
        case Event::KeyRepeat: AddKeystroke(event.Which); break;
        case Event::Text: Now.Typed += event.Written; break;
        case Event::MouseMove:
            // The last position wins, while the movements add up.
            Now.MousePosition = event.Position;
            Now.MouseDelta += event.Delta;
            // Tests the sum of the frame: four moves of one pixel in the same direction count as
            // use.
            if (glm::length(Now.MouseDelta) >= MouseCountsAsUsed) Use(Device::Keys);
            break;
        case Event::Wheel:
            Now.Wheel += event.Value;
            Use(Device::Keys);
            break;
        case Event::TouchDown:
            Now.Fingers.push_back({{event.Finger, TouchPhase::Began, event.Position, {}}, true, frame});
            Use(Device::Touch);
            break;
        case Event::TouchMove:
            if (Finger* finger = FindFinger(event.Finger)) MoveFinger(*finger, event.Position);
            break;
        case Event::TouchUp:
            if (Finger* finger = FindFinger(event.Finger)) LiftFinger(*finger, frame);
            break;
        case Event::AllUp: ReleaseEverything(frame); break;
    }
}

/// Whether it would undo what this frame has just begun: then it waits for the next, with all that came after it.
bool MustWait(const Event& event, uint32_t frame) {
    switch (event.What) {
        case Event::SetControl: {
            const ControlState& control = Now.At(event.Which);
            // A press and its release that arrive together are split: the press applies now, the
            // release in the next frame. The same goes for a release followed by a press. Values
            // that cross no threshold pass.
            const bool changes = control.IsDown != IsDownAt(std::abs(event.Value), control.IsDown);
            return changes && (control.PressedFrame == frame || control.ReleasedFrame == frame);
        }
        case Event::SetNamed: {
            const auto control = std::ranges::find(Now.Fed, event.Input, &ScreenInput::Input);
            return control != Now.Fed.end() && (*control)->IsPressed != (event.Value >= PressedFrom) &&
                   ((*control)->PressedFrame == frame || (*control)->ReleasedFrame == frame);
        }
        case Event::TouchUp: {
            const Finger* finger = FindFinger(event.Finger);
            // For a finger that is still down, `ChangedFrame` is the frame in which it landed.
            return finger && finger->ChangedFrame == frame;
        }
        default: return false;
    }
}

/// Of the same key, button or finger.
bool AreOfSame(const Event& a, const Event& b) {
    const auto isTouch = [](const Event& event) {
        return event.What >= Event::TouchDown && event.What <= Event::TouchUp;
    };
    return (a.What == b.What || (isTouch(a) && isTouch(b))) && a.Which == b.Which && a.Finger == b.Finger &&
           a.Input.Hash() == b.Input.Hash();
}

bool IsPush(const Event& event) {
    return event.What == Event::TouchDown || event.What == Event::TouchMove || std::abs(event.Value) >= PressedFrom;
}

/// Who taps faster than frames come would strike on for seconds, or tap pages that he hasn't seen yet, and whatever he
/// presses next would wait as long. So of many taps that wait the oldest are left out, each of them whole.
void LeaveOutTaps(std::vector<Event>& waiting) {
    // Counts changes between pushed and not pushed, not events.
    constexpr int MostChanges = 4;  // two taps
    if (waiting.empty()) return;
    // A copy, because erasing moves the elements. It is the event at which `BeginFrame` stopped,
    // so only its key, button or finger is thinned out here.
    const Event first = waiting[0];
    int changes = 0;  // from here to the last event
    bool isPushLater = false;
    // Backwards, so that the newest are kept and erasing doesn't shift the indices still to come.
    for (size_t i = waiting.size(); i-- > 0;) {
        if (!AreOfSame(waiting[i], first)) continue;
        const bool isPush = IsPush(waiting[i]);
        if (changes == 0 || isPush != isPushLater) ++changes;  // triggers and fingers take many steps for one
        isPushLater = isPush;
        // What is kept must begin with the same kind as `first`, or it wouldn't fit the present
        // state of the control. With up, down, up, down, up, down, up waiting, the fourth change
        // from the end is a down, so it goes too, and up, down, up remain.
        if (changes > MostChanges || (changes == MostChanges && isPush != IsPush(first)))
            waiting.erase(waiting.begin() + ptrdiff_t(i));
    }
}

// ---- touches ----

void SettleFingers() {
    // Runs before the new events are applied, so it only drops fingers whose end the last frame
    // has shown.
    std::erase_if(Now.Fingers, [](const Finger& finger) { return !finger.IsDown; });
    for (Finger& finger : Now.Fingers) {
        finger.Shown.Phase = TouchPhase::Resting;
        finger.Shown.Delta = {};
    }
}

void ShowMouseAsTouch(uint32_t frame) {
    const ControlState& button = Now.At(Control::MouseLeft);
    // On release the button is no longer down, yet the touch has to appear once more with its end.
    const bool ended = button.ReleasedFrame == frame;
    if (!IsDown(Control::MouseLeft) && !ended) return;
    const bool moved = Now.MouseDelta != Vec2(0);
    const TouchPhase phase = ended                          ? TouchPhase::Ended
                             : button.PressedFrame == frame ? TouchPhase::Began
                             : moved                        ? TouchPhase::Moved
                                                            : TouchPhase::Resting;
    // Movement from before the press is no part of the drag, so a new touch starts with no delta.
    Now.Touches.push_back({0, phase, Now.MousePosition, phase == TouchPhase::Began ? Vec2(0) : Now.MouseDelta});
}

// Each finger takes half: at a distance of 600 they stand 300 left and right of the pointer, and a
// growth of 60 moves each by 30.
void ShowPinch(TouchPhase phase, float growth) {
    const Vec2 half(Now.Pinch / 2, 0), moved(growth / 2, 0);
    Now.Touches.push_back({0, phase, Now.MousePosition - half, -moved});
    Now.Touches.push_back({-1, phase, Now.MousePosition + half, moved});
}

// One notch makes 60 due. The first frame shows the fingers begin at 600, the second moves them to
// 660, five more let them rest, and the one after that lifts them.
void ShowWheelAsPinch() {
    Now.PinchDue += Now.Wheel * PinchPerNotch;
    if (Now.Pinch == 0) {
        if (Now.PinchDue == 0) return;
        Now.Pinch = PinchStart;
        Now.PinchResting = 0;
        ShowPinch(TouchPhase::Began, 0);  // who compares with the frame before needs one
        return;
    }
    // Never closer than `PinchLeast`. With -600 due at a distance of 600, growth stops at -540;
    // the -60 left over end this pinch, and a new one starts from 600 in the next frame to carry
    // on.
    const float growth = std::max(Now.PinchDue, PinchLeast - Now.Pinch);
    Now.PinchDue -= growth;
    Now.Pinch += growth;
    Now.PinchResting = growth == 0 ? Now.PinchResting + 1 : 0;
    // The left button ends a pinch, too, because both use touch 0.
    const bool ends = Now.PinchResting > PinchRest || Now.PinchDue != 0 || IsDown(Control::MouseLeft);
    ShowPinch(ends ? TouchPhase::Ended : growth != 0 ? TouchPhase::Moved : TouchPhase::Resting, growth);
    if (ends) Now.Pinch = 0;
}

void ShowTouches(uint32_t frame) {
    Now.Touches.clear();
    for (const Finger& finger : Now.Fingers) Now.Touches.push_back(finger.Shown);
    if (!Now.Touches.empty() || Now.IsInPlay) {
        // Drops what the wheel still has due, so that turning it in play doesn't zoom a menu
        // afterwards.
        Now.Pinch = Now.PinchDue = 0;
        return;
    }
    // A running pinch goes first: the mouse would add a second touch with the number 0.
    if (Now.Pinch == 0) ShowMouseAsTouch(frame);
    if (Now.Touches.empty()) ShowWheelAsPinch();
}

}  // namespace

// ---- on-screen controls ----

void ScreenInput::Press() {
    // Pressing again must not renew `PressedFrame`, or `WasPressed` would be true once more.
    if (IsPressed) return;
    IsPressed = true;
    Value = 1;
    PressedFrame = Time::Frame();
}

void ScreenInput::Release() {
    if (!IsPressed) return;
    IsPressed = false;
    Value = 0;
    ReleasedFrame = Time::Frame();
}

void Input::Register(const std::shared_ptr<ScreenInput>& control) {
    // Taking the control out first keeps it from being listed twice, which would count its value
    // twice in `Axis`.
    std::erase_if(Now.OnScreen, [&](const auto& other) { return other.expired() || other.lock() == control; });
    Now.OnScreen.push_back(control);
}

void Input::Unregister(const std::shared_ptr<ScreenInput>& control) {
    std::erase_if(Now.OnScreen, [&](const auto& other) { return other.expired() || other.lock() == control; });
}

// ---- named inputs ----

void Input::Bind(std::span<const Binding> table) {
    // Replaces the whole table. The new bindings start as not held, so a key that is down
    // throughout counts as a new press in the next frame.
    Now.Bindings.clear();
    for (const Binding& binding : table) Now.Bindings.push_back({binding.Input, binding.Sources, binding.OnlyInPlay});
}

// The span looks into the binding and ends with the next `Bind` or `Reset`; an unknown name gives
// an empty one.
std::span<const Source> Input::SourcesOf(Name input) {
    const BindingState* binding = FindBinding(input);
    return binding ? std::span<const Source>(binding->Sources) : std::span<const Source>();
}

bool Input::Exists(Name input) {
    bool onScreen = false;
    ForOnScreen(input, [&](const ScreenInput&) { onScreen = true; });
    return onScreen || FindBinding(input);
}

float Input::Axis(Name input) {
    const BindingState* binding = FindBinding(input);
    // Key, stick and on-screen control share one limit: 1 and 0.5 give 1. Mouse movement is added
    // after the clamp, so 12 stay 12.
    float limited = binding ? ReadLimited(*binding) : 0;
    ForOnScreen(input, [&](const ScreenInput& control) { limited += control.Value; });
    return std::clamp(limited, -1.0f, 1.0f) + (binding ? ReadMovement(*binding) : 0);
}

bool Input::IsHeld(Name input) {
    const BindingState* binding = FindBinding(input);
    bool held = binding && binding->IsHeld;
    ForOnScreen(input, [&](const ScreenInput& control) { held |= control.IsPressed; });
    return held;
}

// A second key of the same binding is no new press while the first is held. On-screen controls are
// judged one by one, by their frame.
bool Input::WasPressed(Name input) {
    const BindingState* binding = FindBinding(input);
    bool pressed = binding && binding->IsHeld && !binding->WasHeld;
    ForOnScreen(input, [&](const ScreenInput& control) { pressed |= control.PressedFrame == Time::Frame(); });
    return pressed;
}

bool Input::WasReleased(Name input) {
    const BindingState* binding = FindBinding(input);
    bool released = binding && !binding->IsHeld && binding->WasHeld;
    ForOnScreen(input, [&](const ScreenInput& control) { released |= control.ReleasedFrame == Time::Frame(); });
    return released;
}

// ---- devices ----

Device Input::LastDevice() { return Now.LastDevice; }
PadLabels Input::LabelsOnPad() { return Now.LabelsOnPad; }
bool Input::IsInPlay() { return Now.IsInPlay; }

void Input::SetInPlay(bool inPlay) {
    // A call that changes nothing must not spend the presses of this frame.
    if (Now.IsInPlay == inPlay) return;
    Now.IsInPlay = inPlay;
    // The button that closes a menu must not also make the hero jump.
    for (ControlState& control : Now.Controls)
        if (control.PressedFrame == Time::Frame()) control.IsSpent = true;
    // The rules of `IsHeldBack` and `OnlyInPlay` have just changed, and the rest of this frame
    // already has to go by them.
    UpdateBindings();
    // What is held all the while goes on, but it isn't a new press.
    if (inPlay)
        for (BindingState& binding : Now.Bindings) binding.WasHeld |= binding.IsHeld;
}

// The next `BeginFrame` rewrites the list, so don't keep the span.
std::span<const Touch> Input::Touches() { return Now.Touches; }
Vec2 Input::MousePosition() { return Now.MousePosition; }
Vec2 Input::MouseDelta() { return Now.MouseDelta; }
float Input::Wheel() { return Now.Wheel; }
// Queries by control ask the device itself: neither writing, nor play, nor a spent press holds
// them back.
bool Input::IsHeld(Control control) { return IsDown(control); }
bool Input::WasPressed(Control control) { return Now.At(control).PressedFrame == Time::Frame(); }
bool Input::WasReleased(Control control) { return Now.At(control).ReleasedFrame == Time::Frame(); }

void Input::SetWriting(bool writing) {
    Now.IsWriting = writing;
    // A key that is down stops feeding its named input at once, not in the next frame.
    UpdateBindings();
}
bool Input::IsWriting() { return Now.IsWriting; }
std::string_view Input::Typed() { return Now.Typed; }
std::span<const Input::Keystroke> Input::Keystrokes() { return Now.Keystrokes; }

// ---- the feed ----

void InputFeed::Set(Control control, float value) {
    // Nothing changes yet; all kinds share one queue, so their order is kept.
    Now.Queue.push_back({.What = Event::SetControl, .Which = control, .Value = value});
}
void InputFeed::Set(Name input, float value) {
    Now.Queue.push_back({.What = Event::SetNamed, .Input = input, .Value = value});
}
void InputFeed::Repeat(Control key) { Now.Queue.push_back({.What = Event::KeyRepeat, .Which = key}); }
void InputFeed::Write(std::string_view text) {
    // Copied, since the caller's text may be gone by the time `BeginFrame` reads it.
    Now.Queue.push_back({.What = Event::Text, .Written = std::string(text)});
}
void InputFeed::MoveMouse(Vec2 position, Vec2 delta) {
    Now.Queue.push_back({.What = Event::MouseMove, .Position = position, .Delta = delta});
}
void InputFeed::TurnWheel(float notches) { Now.Queue.push_back({.What = Event::Wheel, .Value = notches}); }
void InputFeed::TouchDown(int finger, Vec2 position) {
    Now.Queue.push_back({.What = Event::TouchDown, .Finger = finger, .Position = position});
}
void InputFeed::TouchMove(int finger, Vec2 position) {
    Now.Queue.push_back({.What = Event::TouchMove, .Finger = finger, .Position = position});
}
void InputFeed::TouchUp(int finger) { Now.Queue.push_back({.What = Event::TouchUp, .Finger = finger}); }
// Not queued: the labels change at once.
void InputFeed::TakePad(PadLabels labels) { Now.LabelsOnPad = labels; }
void InputFeed::ReleaseAll() { Now.Queue.push_back({.What = Event::AllUp}); }

void InputFeed::BeginFrame() {
    const uint32_t frame = Time::Frame();
    Now.MouseDelta = {};
    Now.Wheel = 0;
    Now.Typed.clear();
    Now.Keystrokes.clear();
    SettleFingers();
    // Must come before the events and `UpdateBindings`, or no press or release of a binding would
    // show.
    for (BindingState& binding : Now.Bindings) binding.WasHeld = binding.IsHeld;

    size_t applied = 0;
    while (applied < Now.Queue.size() && !MustWait(Now.Queue[applied], frame)) Apply(Now.Queue[applied++], frame);
    // The event that has to wait and all that follow it stay, in order, for the next frame.
    Now.Queue.erase(Now.Queue.begin(), Now.Queue.begin() + ptrdiff_t(applied));
    if (!Now.IsWriting) LeaveOutTaps(Now.Queue);  // each letter that he takes back counts
    // Written directly and not by `SetControl`, so mouse movement never counts as a press. The
    // sums are complete only after the events.
    Now.At(Control::MouseX).Value = Now.MouseDelta.x;
    Now.At(Control::MouseY).Value = Now.MouseDelta.y;
    UpdateBindings();
    ShowTouches(frame);
}

// Also drops the queue and forgets the on-screen controls, which have to register again.
void InputFeed::Reset() { Now = State(); }

}  // namespace engine
