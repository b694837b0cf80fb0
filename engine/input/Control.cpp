#include "engine/input/Control.h"

#include <SDL.h>

#include <algorithm>

namespace engine {

namespace {

struct Row {
    Control What;
    std::string_view Name;
};

// clang-format off
constexpr Row Names[] = {
#define ROW(name) {Control::name, #name}
    ROW(A), ROW(B), ROW(C), ROW(D), ROW(E), ROW(F), ROW(G), ROW(H), ROW(I), ROW(J), ROW(K), ROW(L), ROW(M), ROW(N),
    ROW(O), ROW(P), ROW(Q), ROW(R), ROW(S), ROW(T), ROW(U), ROW(V), ROW(W), ROW(X), ROW(Y), ROW(Z),
    ROW(Digit1), ROW(Digit2), ROW(Digit3), ROW(Digit4), ROW(Digit5), ROW(Digit6), ROW(Digit7), ROW(Digit8),
    ROW(Digit9), ROW(Digit0),
    ROW(Enter), ROW(Escape), ROW(Backspace), ROW(Tab), ROW(Space), ROW(Minus), ROW(Equals), ROW(LeftBracket),
    ROW(RightBracket), ROW(Backslash), ROW(Semicolon), ROW(Apostrophe), ROW(Grave), ROW(Comma), ROW(Period), ROW(Slash),
    ROW(CapsLock), ROW(F1), ROW(F2), ROW(F3), ROW(F4), ROW(F5), ROW(F6), ROW(F7), ROW(F8), ROW(F9), ROW(F10), ROW(F11),
    ROW(F12), ROW(PrintScreen), ROW(Insert), ROW(Home), ROW(PageUp), ROW(Delete), ROW(End), ROW(PageDown), ROW(Right),
    ROW(Left), ROW(Down), ROW(Up), ROW(PadEnter), ROW(LeftControl), ROW(LeftShift), ROW(LeftAlt), ROW(LeftSystem),
    ROW(RightControl), ROW(RightShift), ROW(RightAlt), ROW(RightSystem),
    ROW(MouseLeft), ROW(MouseMiddle), ROW(MouseRight), ROW(MouseBack), ROW(MouseForward), ROW(MouseX), ROW(MouseY),
    ROW(PadSouth), ROW(PadEast), ROW(PadWest), ROW(PadNorth), ROW(PadMap), ROW(PadMenu), ROW(PadLeftStick),
    ROW(PadRightStick), ROW(PadL), ROW(PadR), ROW(PadUp), ROW(PadDown), ROW(PadLeft), ROW(PadRight), ROW(PadLT),
    ROW(PadRT), ROW(PadLeftX), ROW(PadLeftY), ROW(PadRightX), ROW(PadRightY),
#undef ROW
};
// clang-format on

/// Keyboards with other letters have the Latin ones beside them. A Cyrillic A looks like the Latin one and lies where F
/// does.
bool HasOnlyLatinLetters() {
    constexpr SDL_Keycode FirstGreek = 0x370;  // the Latin letters end before it
    const SDL_Keycode letter = SDL_GetKeyFromScancode(SDL_SCANCODE_F);
    return letter < FirstGreek || letter & SDLK_SCANCODE_MASK;
}

}  // namespace

std::string_view NameOf(Control control) {
    const Row* row = std::ranges::find(Names, control, &Row::What);
    return row == std::end(Names) ? "None" : row->Name;
}

std::optional<Control> ControlNamed(std::string_view name) {
    const Row* row = std::ranges::find(Names, name, &Row::Name);
    return row == std::end(Names) ? std::nullopt : std::optional(row->What);
}

std::string LabelOf(Control key) {
    const bool isLetter = key >= Control::A && key <= Control::Z;
    if (!IsKey(key) || (isLetter && !HasOnlyLatinLetters())) return std::string(NameOf(key));
    // The numbers of keys are those of the USB standard, which SDL uses too. Before a window is open it knows the
    // American layout only.
    const std::string label = SDL_GetKeyName(SDL_GetKeyFromScancode(SDL_Scancode(key)));
    return label.empty() ? std::string(NameOf(key)) : label;
}

}  // namespace engine
