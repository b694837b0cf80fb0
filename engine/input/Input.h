#pragma once
// What the player does, asked once a frame by whoever needs it. Inputs have names ("MoveX", "Attack"); one table says
// what feeds them on each device, and on-screen controls feed them under the same names.
#include "engine/core/Maths.h"
#include "engine/core/Name.h"
#include "engine/input/Control.h"

#include <initializer_list>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

namespace engine {

/// One control of a binding, and how much it counts.
struct Source {
    Source(Control from, float scale = 1) : From(from), Scale(scale) {}
    /// A stick that sets a speed: each frame gets its share. Above 1, `power` makes it gentle near its middle.
    static Source Speed(Control from, float perSecond, float power) {
        Source source(from, perSecond);
        source.Power = power;
        source.IsSpeed = true;
        return source;
    }

    Control From;
    float Scale = 1;
    float Power = 1;
    bool IsSpeed = false;
};

struct Binding {
    std::string_view Input;
    std::vector<Source> Sources;
    bool OnlyInPlay = false;  ///< The same keys serve menus; there they must not move the hero.
};

/// What an on-screen control feeds while it is registered: a stick's axis, or a button.
class ScreenInput {
public:
    explicit ScreenInput(Name input) : Input(input) {}
    void Press();  ///< Nothing when it is pressed.
    void Release();

    const Name Input;
    float Value = 0;  ///< -1..1; 1 while pressed.
    bool IsPressed = false;
    static constexpr uint32_t Never = UINT32_MAX;
    uint32_t PressedFrame = Never, ReleasedFrame = Never;  ///< As counted by `Time::Frame()`.
};

enum class TouchPhase : uint8_t { Began, Moved, Resting, Ended };

struct Touch {
    int Finger = 0;  ///< The same from its beginning to its end.
    TouchPhase Phase = TouchPhase::Began;
    Vec2 Position{};  ///< Pixels from the window's lower left corner.
    Vec2 Delta{};     ///< Since the last frame.
};

class Input {
public:
    // ---- named inputs ----

    static void Bind(std::span<const Binding> table);
    static std::span<const Source> SourcesOf(Name input);
    static bool Exists(Name input);  ///< Something can feed it: a binding or an on-screen control.

    /// Sticks and keys give -1..1. What follows the mouse gives its movement in this frame, without limits.
    static float Axis(Name input);
    static bool IsHeld(Name input);
    static bool WasPressed(Name input);  ///< In this frame.
    static bool WasReleased(Name input);

    /// On-screen controls join while they can be touched. One that is freed has left.
    static void Register(const std::shared_ptr<ScreenInput>& control);
    static void Unregister(const std::shared_ptr<ScreenInput>& control);

    // ---- devices ----

    static Device LastDevice();  ///< What the player used last.
    static bool ByTouch() { return LastDevice() == Device::Touch; }
    static PadLabels LabelsOnPad();  ///< On the one in the player's hands.

    /// While play has the input, the mouse looks around and its buttons feed named inputs. Otherwise it points.
    static void SetInPlay(bool inPlay);
    static bool IsInPlay();

    /// Oldest first; an ended one stays for one frame. Outside play, the mouse is touch 0 while its left button is
    /// down, and its wheel a pinch of two.
    static std::span<const Touch> Touches();

    /// How far the view turns for a count of the mouse, at sensitivity 1.
    static constexpr float MouseDegrees = 0.055f;
    static Vec2 MousePosition();  ///< Pixels from the window's lower left corner.
    static Vec2 MouseDelta();     ///< In this frame, in or out of play.
    static float Wheel();         ///< Notches in this frame, away from the player is positive.
    static bool IsHeld(Control control);
    static bool WasPressed(Control control);
    static bool WasReleased(Control control);

    // ---- writing ----

    struct Keystroke {
        Control Key;
        bool Shift, Ctrl;
    };
    /// While a text is written, the keyboard feeds no named input.
    static void SetWriting(bool writing);
    static bool IsWriting();
    static std::string_view Typed();                 ///< In this frame, UTF-8.
    static std::span<const Keystroke> Keystrokes();  ///< In this frame, with those that a held key repeats.
};

/// How devices, scripts and tests reach `Input`. What they feed counts from the next `BeginFrame` on. A press that is
/// over at once is still held for one frame, so that nobody misses it.
class InputFeed {
public:
    static void Set(Control control, float value);  ///< Keys and buttons 0 or 1, sticks -1..1.
    static void Set(Name input, float value);       ///< As an on-screen control would.
    static void Repeat(Control key);
    static void Write(std::string_view text);
    static void MoveMouse(Vec2 position, Vec2 delta);
    static void TurnWheel(float notches);
    static void TouchDown(int finger, Vec2 position);
    static void TouchMove(int finger, Vec2 position);
    static void TouchUp(int finger);
    static void TakePad(PadLabels labels);  ///< The player has another one in his hands.
    static void ReleaseAll();               ///< The window lost the player's attention.

    static void BeginFrame();  ///< Called by the frame loop, after time has moved on.
    static void Reset();       ///< As after the start, bindings included. For tests.
};

}  // namespace engine
