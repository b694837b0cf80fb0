/*
 * Binds each named action to the keys, mouse and gamepad inputs that trigger it, in one constant
 * table that Table() hands out. Rows that end in InPlay are limited to play, while the others
 * leave that field at its default. One key can therefore appear under two names: E stands for Lift
 * in play and for TabRight in menus. AnythingPressed() goes past the table and asks the input
 * itself.
 */
#include "game/foundation/Controls.h"

#include <algorithm>

namespace game {

using engine::Binding, engine::Control, engine::Input, engine::Source;

namespace {

// The look axes count in units of 6.25 degrees at sensitivity 1: five of those by which the camera turns.
constexpr float Degrees = 1 / 6.25f;
// Plain degrees, which the rows multiply by Degrees to get axis units: 190 / 6.25 = 30.4 units a
// second aside, and 105 / 6.25 = 16.8 up. Mouse and stick go through the same factor, so both feed
// the look axes in one unit.
constexpr float StickDegreesAside = 190, StickDegreesUp = 105;  // a second, stick pushed over
constexpr float StickPower = 1.7f;

// The last field of a row. Leaving it out of a row for play would let that action through while a
// menu is open, where the same key often means something else.
constexpr bool InPlay = true;  // and not while a menu is open

// clang-format off
const Binding Bindings[] = {
    // In play       keyboard and mouse                                     gamepad
    {Controls::MoveX, {Control::D, {Control::A, -1},                        Control::PadLeftX}, InPlay},
    {Controls::MoveY, {Control::W, {Control::S, -1},                        Control::PadLeftY}, InPlay},
    {Controls::LookX, {{Control::MouseX, Input::MouseDegrees * Degrees},
                       Source::Speed(Control::PadRightX, StickDegreesAside * Degrees, StickPower)}, InPlay},
    {Controls::LookY, {{Control::MouseY, Input::MouseDegrees * Degrees},
                       Source::Speed(Control::PadRightY, StickDegreesUp * Degrees, StickPower)}, InPlay},
    {Controls::Attack,      {Control::MouseLeft,                            Control::PadWest}, InPlay},
    {Controls::Turbo,       {Control::LeftShift, Control::RightShift,       Control::PadRT}, InPlay},
    {Controls::Walk,        {Control::LeftControl}, InPlay},
    {Controls::Laser,       {Control::MouseRight,                           Control::PadLT}, InPlay},
    {Controls::Lift,        {Control::E,                                    Control::PadNorth}, InPlay},
    {Controls::Interaction, {Control::R,                                    Control::PadEast}, InPlay},
    {Controls::Hover,       {Control::Space,                                Control::PadSouth}, InPlay},
    {Controls::Boost,       {Control::F, Control::MouseBack,                Control::PadR}, InPlay},
    {Controls::AutoRun,     {Control::C,                                    Control::PadLeftStick}, InPlay},
    {Controls::HeroMenu,    {Control::Tab,                                  Control::PadL}},
    {Controls::Map,         {Control::M,                                    Control::PadMap}},
    {Controls::Pause,       {Control::Escape, Control::P,                   Control::PadMenu}},

    // In menus
    {Controls::Up,          {Control::Up, Control::W,                       Control::PadUp, Control::PadLeftY}},
    {Controls::Down,        {Control::Down, Control::S,                     Control::PadDown, {Control::PadLeftY, -1}}},
    {Controls::Left,        {Control::Left, Control::A,                     Control::PadLeft, {Control::PadLeftX, -1}}},
    {Controls::Right,       {Control::Right, Control::D,                    Control::PadRight, Control::PadLeftX}},
    {Controls::Confirm,     {Control::Enter, Control::PadEnter,             Control::PadSouth}},
    {Controls::Back,        {Control::Escape,                               Control::PadEast}},
    {Controls::NextTip,     {Control::T,                                    Control::PadNorth}},
    {Controls::MapX,        {Control::D, {Control::A, -1}, Control::Right, {Control::Left, -1}, Control::PadRightX}},
    {Controls::MapY,        {Control::W, {Control::S, -1}, Control::Up, {Control::Down, -1}, Control::PadRightY}},
    {Controls::MapZoom,     {Control::Equals, {Control::Minus, -1},         Control::PadRT, {Control::PadLT, -1}}},
    {Controls::MapPin,      {Control::F,                                    Control::PadWest}},
    {Controls::TabLeft,     {Control::Q,                                    Control::PadL}},
    {Controls::TabRight,    {Control::E,                                    Control::PadR}},
};
// clang-format on

}  // namespace

// A view of the constant array, which lives as long as the program, so a caller may keep it.
std::span<const Binding> Controls::Table() { return Bindings; }

// Asks about controls whether or not a row uses them, so a key that is bound to nothing counts as
// well.
bool Controls::AnythingPressed() {
    // Starts at 1, so the control with value 0 is left out, and Count is the end marker. A new
    // control has to stand before Count to be seen here.
    for (int control = 1; control < int(Control::Count); ++control)
        if (Input::WasPressed(Control(control))) return true;
    // A finger counts only while its phase is Began; one that is merely held doesn't. Reaching the
    // end of the list means that no touch is in that phase.
    return std::ranges::find(Input::Touches(), engine::TouchPhase::Began, &engine::Touch::Phase) !=
           Input::Touches().end();
}

}  // namespace game
