#pragma once
// Everything on a keyboard, a mouse and a gamepad that can be pressed or moved.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// clang-format off
/// Keys by their place on the keyboard, with the letter of the American layout. Gamepad buttons by their place too.
enum class Control : uint16_t {
    None,

    A = 4, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Digit0,
    Enter, Escape, Backspace, Tab, Space, Minus, Equals, LeftBracket, RightBracket, Backslash,
    Semicolon = 51, Apostrophe, Grave, Comma, Period, Slash, CapsLock,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, PrintScreen,
    Insert = 73, Home, PageUp, Delete, End, PageDown, Right, Left, Down, Up,
    PadEnter = 88,
    LeftControl = 224, LeftShift, LeftAlt, LeftSystem, RightControl, RightShift, RightAlt, RightSystem,

    MouseLeft = 256, MouseMiddle, MouseRight, MouseBack, MouseForward,
    MouseX, MouseY,                 ///< Movement in counts, right and up, while the mouse is captured.

    PadSouth = 288, PadEast, PadWest, PadNorth,
    PadMap, PadMenu,                ///< The two small buttons in the middle, left and right.
    PadLeftStick, PadRightStick,    ///< Pressing the sticks down.
    PadL, PadR,                     ///< The shoulders; the triggers below them are `PadLT` and `PadRT`.
    PadUp, PadDown, PadLeft, PadRight,
    PadLT, PadRT, PadLeftX, PadLeftY, PadRightX, PadRightY,     ///< Sticks: right and up are positive.

    Count
};
// clang-format on

enum class Device : uint8_t { Keys, Pad, Touch };  ///< `Keys` stands for keyboard and mouse.

/// What is printed on a pad. The letters are those of its four buttons, in the order of `PadSouth` and so on; shapes
/// are cross, circle, square and triangle.
enum class PadLabels : uint8_t { ABXY, BAYX, Shapes };

constexpr Device DeviceOf(Control control) { return control >= Control::PadSouth ? Device::Pad : Device::Keys; }
constexpr bool IsKey(Control control) { return control > Control::None && control < Control::MouseLeft; }

/// The names above, as scripts write them: "Space", "MouseLeft", "PadSouth".
std::string_view NameOf(Control control);
std::optional<Control> ControlNamed(std::string_view name);

/// What is printed on a key of this player's keyboard: "Z" where an American one has "Y".
std::string LabelOf(Control key);

}  // namespace engine
