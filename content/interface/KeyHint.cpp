/*
 * Draws the key, mouse button or pad button for a named input, and writes such names into
 * sentences. Both start from the device used last and, except by touch, take the first source of
 * the input on it. A hint switches between three parts that Put has built, while Named replaces
 * braces with words. A hint compares device and pad labels at each late frame and shows itself
 * anew when they change; a text from Named does not follow, so its caller has to ask again.
 */
#include "content/interface/KeyHint.h"

#include "content/interface/Icons.h"
#include "content/texts/Texts.h"
#include "engine/core/Letters.h"
#include "engine/core/Text.h"
#include "game/foundation/Controls.h"
#include "game/language/LanguageManager.h"

#include <algorithm>
#include <array>

namespace content {

using namespace engine;

namespace {

constexpr float Height = 34, PadSize = 44;

/// The four buttons of a pad in the order of its dots.
constexpr Control PadButtons[] = {Control::PadNorth, Control::PadEast, Control::PadSouth, Control::PadWest};
// Spot counts y downward from the middle, so -11 is the upper dot. The order must be that of
// PadButtons, since Show pairs them by number.
constexpr Vec2 PadPlaces[] = {{0, -11}, {11, 0}, {0, 11}, {-11, 0}};

/// What is printed on it, on the pad in the player's hands.
const char* PadLabel(Control control) {
    static constexpr Control Printed[] = {Control::PadSouth, Control::PadEast, Control::PadWest, Control::PadNorth,
                                          Control::PadL,     Control::PadR,    Control::PadLT,   Control::PadRT};
    // For each of PadLabels. The cross alone would touch its neighbours.
    static constexpr const char* Names[][std::size(Printed)] = {
        {"A", "B", "X", "Y", "LB", "RB", "LT", "RT"},
        {"B", "A", "Y", "X", "L", "R", "ZL", "ZR"},
        {"\u202F╳\u202F", "○", "□", "△", "L1", "R1", "L2", "R2"}};
    // The row is the kind of labels, so Names must follow the order of PadLabels; the column is
    // the control's place in Printed. A control that is not in Printed gives null, and ShortLabel
    // looks further.
    const auto at = std::ranges::find(Printed, control);
    return at == std::end(Printed) ? nullptr : Names[int(Input::LabelsOnPad())][at - Printed];
}

std::string ShortLabel(Control control) {
    static constexpr std::pair<Control, const char*> Known[] = {
        {Control::Enter, "Enter"},      {Control::Escape, "Esc"},       {Control::LeftShift, "Shift"},
        {Control::RightShift, "Shift"}, {Control::LeftControl, "Ctrl"}, {Control::PadMap, "Map"},
        {Control::PadMenu, "Menu"}};
    if (const char* printed = PadLabel(control)) return printed;
    for (const auto& [known, label] : Known)
        if (known == control) return label;
    return LabelOf(control);
}

const char* MouseIcon(Control control) {
    return control == Control::MouseLeft ? "mouseL" : control == Control::MouseRight ? "mouseR" : "mouse";
}

/// The first source of the input on that device.
Control ControlOn(Device device, Name input) {
    for (const Source& source : Input::SourcesOf(input))
        if (DeviceOf(source.From) == device) return source.From;
    return Control::None;
}

std::string InWords(std::string_view text) { return Say(text)->ToShow(game::LanguageManager::CurrentLanguage()); }

/// What the button on the screen does. Its sign says the same.
std::string NameByTouch(Name input) {
    static constexpr std::pair<const char*, const char*> Buttons[] = {
        {game::Controls::Attack, "hud/punch"}, {game::Controls::Turbo, "skill/turbo"},
        {game::Controls::Laser, "power/beam"}, {game::Controls::Lift, "hud/lift"},
        {game::Controls::Hover, "hud/hover"},  {game::Controls::HeroMenu, "hud/powers"}};
    for (const auto& [known, words] : Buttons)
        if (known == input) return InWords(words);
    return "II";  // the pause
}

// Off the touch screen, an input without a source on the device is named by the sign of the stick.
std::string NameOf(Name input) {
    constexpr const char* Stick = "▲";
    const Device device = Input::LastDevice();
    if (device == Device::Touch) return NameByTouch(input);
    const Control control = ControlOn(device, input);
    if (control == Control::None) return Stick;
    if (control == Control::MouseLeft) return InWords("key/mouse-left");
    if (control == Control::MouseRight) return InWords("key/mouse-right");
    return ShortLabel(control);
}

}  // namespace

std::string KeyHint::Named(std::string words, std::string_view before, std::string_view after) {
    // Fingers fly by the stick, and nothing is held.
    if (engine::Input::LastDevice() == Device::Touch && words.find("{Boost}") != std::string::npos)
        return InWords("card/fly/touch");
    // In "Hold {Boost}." from is 5 and to is 11: the five letters from 6 are the name, and the
    // seven from 5 are replaced. The search then starts again at the front, so neither the key nor
    // the marks around it may hold an opening brace. A brace that is never closed ends the loop
    // and stays in the words.
    for (size_t from; (from = words.find('{')) != std::string::npos;) {
        const size_t to = words.find('}', from);
        if (to == std::string::npos) break;
        std::string key = NameOf(Name(words.substr(from + 1, to - from - 1)));
        // Done before the marks are put around it, or a tag would get the capital in place of the
        // key.
        if (from == 0) key = Capitalised(std::move(key));
        words.replace(from, to + 1 - from, Concat(before, key, after));
    }
    return words;
}

Ref<KeyHint> KeyHint::Put(const Panel& panel, const Spot& spot, Name input) {
    const Panel key = panel.Row("Key", spot);
    const Ref<KeyHint> hint = key.Add<KeyHint>();
    hint->Input = input;

    const Panel plate = key.Row("Plate", {C, 0, 0, Fit, Height}, {.Padding = {9, 9}});
    const Ref<content::Plate> back = plate.Add<content::Plate>();
    back->Color = Glove;
    back->Radius = 3;
    plate.Text("Name", {C, 0, 0, Fit, Height}, "", type::Small, {.Color = Ink});
    hint->_plate = plate.Object();

    hint->_icon = key.Icon("Mouse", {C, 0, 0, 38, 38}, "mouse")->Object();

    const Panel pad = key.Group("Pad", {C, 0, 0, PadSize, PadSize});
    pad.Ring("Disc", {}, Ring::Disc, Ink.WithAlpha(0.85f));
    // The disc is child 0 and the dots are 1 to 4; Show finds a dot by that number.
    for (const Vec2& place : PadPlaces) pad.Ring("Dot", {C, place.x, place.y, 8, 8}, Ring::Disc);
    hint->_pad = pad.Object();
    hint->Show();
    return hint;
}

void KeyHint::OnLateFrame() {
    if (engine::Input::LastDevice() != _device || engine::Input::LabelsOnPad() != _labels) Show();
}

void KeyHint::Show() {
    // OnEnabled may come before Put has made the parts. Put calls Show itself once they stand.
    if (!_plate) return;
    _device = engine::Input::LastDevice();
    _labels = engine::Input::LabelsOnPad();
    const Control control = _device == Device::Touch ? Control::None : ControlOn(_device, Input);
    // Rests on the order of Control: from MouseLeft up to PadSouth is the mouse, from PadSouth to
    // PadNorth are the buttons drawn as dots. A control put between them in the enum would be
    // taken for one of these.
    const bool isMouse = control >= Control::MouseLeft && control < Control::PadSouth;
    const bool isPad = control >= Control::PadSouth && control <= Control::PadNorth;
    _plate->SetActive(control != Control::None && !isMouse && !isPad);
    _icon->SetActive(isMouse);
    _pad->SetActive(isPad);
    Object()->GetOrAdd<LayoutElement>()->Set({.Ignored = control == Control::None});  // or a gap would stay by touch
    if (isMouse)
        _icon->Get<Image>()->Sprite = Icons::Get(MouseIcon(control));
    else if (isPad)
        for (int i = 0; i < 4; ++i) {
            const bool isIt = PadButtons[i] == control;
            SceneObject& dot = *_pad->Children()[size_t(i + 1)];
            dot.Get<RectTransform>()->SetSize(Vec2(isIt ? 18 : 8));
            dot.Get<Ring>()->Color = Glove.WithAlpha(isIt ? 1 : 0.55f);
        }
    else
        _plate->Children()[0]->Get<Text>()->Set(ShortLabel(control));
}

}  // namespace content
