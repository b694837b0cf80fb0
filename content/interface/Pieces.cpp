/*
 * Puts together the parts that screens share: menu lines, buttons, tiles, rows of options and key
 * prompts. Panel makes the objects, and MakeButton turns one into something that can be pressed
 * and clicks. ChoiceRow and SliderRow both start from OptionRow, add their own control and finish
 * with TakeRow, which hands the selection of the row over to that control. Two small components
 * work every late frame on what was built: one dims the inside of a button, the other clears
 * prompts away by touch.
 */
#include "content/interface/Pieces.h"

#include "content/texts/Texts.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/Controls.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/GenericUIComponent.h"
#include "game/settings/ChoiceButton.h"

namespace content {

using namespace engine;

namespace {

constexpr float RowHeight = 72, PromptHeight = 44;

/// The disabled look, without any other change: where the player is, the cape shows.
constexpr Selectable::StateTints Calm{.Disabled = {1, 1, 1, 0.45f}};

/// Words and icon of a button that would do nothing now.
class DimsWithButton : public Component {
    // The group is made here because OnLateFrame uses it without a check.
    void OnCreated() override { Object()->GetOrAdd<CanvasGroup>(); }
    void OnLateFrame() override {
        // The button is looked up on the parent, so this component belongs on a direct child of
        // the button, as "Inside" is in PutButton.
        const bool isReady = Object()->Parent()->Get<Button>()->Interactable;
        Object()->Get<CanvasGroup>()->Alpha = isReady ? 1 : Calm.Disabled.a;
    }
};

/// By touch there are no keys to explain.
class HidesByTouch : public Component {
    void OnLateFrame() override {
        // By touch a part stays only if it has a Button. In the row of PutBackPrompt the confirm
        // hint goes and the way back stays, so the plate stays too; a row with nothing but hints
        // loses its plate.
        bool any = false;
        for (SceneObject* part : Object()->Children()) {
            part->SetActive(!Input::ByTouch() || part->Get<Button>());
            any |= part->IsSwitchedOn();
        }
        Object()->Get<content::Plate>()->SetEnabled(any);
    }
};

Panel PutPrompt(const Panel& panel, const Spot& spot, const Prompt& prompt) {
    const Panel part = panel.Row("Prompt", spot, {.Spacing = 12});
    KeyHint::Put(part, {C, 0, 0, Fit, PromptHeight}, prompt.Input);
    part.Text("Words", {C, 0, 0, Fit, PromptHeight}, prompt.Words, type::Small, {.Color = Glove.WithAlpha(0.85f)});
    return part;
}

/// A row of options with its name; what changes the value is still missing.
Panel OptionRow(const Panel& list, std::string name, const Words& words) {
    const Panel row = list.Group(std::move(name), {C, 0, 0, 0, RowHeight});
    const Ref<content::Plate> plate = row.Add<content::Plate>();
    plate->Color = Glove.WithAlpha(0.07f);
    plate->Opens = true;
    MakeButton(row);
    Localized(row.Text("Name", {L, 40, 0, 290, RowHeight}, words, type::Label));
    return row;
}

/// Who changes the value is selected, and the cape lies under the whole row.
void TakeRow(const Panel& row, const Ref<Selectable>& control) {
    // Needs the Button that OptionRow has put on the row. A selection that lands on the row goes
    // on to the control, while the seat, which sits on the control, takes its measure from the
    // row.
    row.Object()->Get<Button>()->SelectInstead = control;
    const Ref<CapeSeat> seat = control->Object()->Add<CapeSeat>();
    seat->Of = row.Rect();
}

}  // namespace

// A second call for the same text gives back the component that is there already.
Ref<game::LocalizedGlyvex> Localized(const Ref<Text>& text) {
    return text->Object()->GetOrAdd<game::LocalizedGlyvex>();
}

Ref<CapeFocus> PutCape(const Panel& screen) { return screen.Group("Cape", {}).Add<CapeFocus>(); }

// ---- menus and buttons ----

Panel Menu(const Panel& panel, const Spot& spot) { return panel.Column("Menu", spot, {.Spacing = 14, .Across = 0}); }

Ref<Button> MenuLine(const Panel& menu, std::string name, const Words& words, const TextStyle& style,
                     std::string_view icon) {
    // Both follow the size of the letters: at size 50 the line is 68 high and the icon 40.
    const float height = float(Round(style.Size * 1.36f)), iconSize = style.Size * 0.8f;
    const Panel line = menu.Row(std::move(name), {TL, 0, 0, Fit, height}, {.Spacing = 20});
    if (!icon.empty()) line.Icon("Icon", {C, 0, 0, iconSize, iconSize}, icon);
    line.Text("Words", {C, 0, 0, Fit, height}, words, style);
    line.Add<Image>()->Color = Transparent;  // the whole line can be pressed
    const Ref<CapeSeat> seat = line.Add<CapeSeat>();
    seat->Right = 44;
    seat->FromWindowEdge = true;
    seat->Wind = 1;
    return MakeButton(line);
}

// A Button that is there already is kept, but the clicking component is added with each call, so
// call it once per panel.
Ref<Button> MakeButton(const Panel& panel) {
    const Ref<Button> button = panel.Object()->GetOrAdd<Button>();
    button->Tints = Calm;
    panel.Add<game::GenericUIComponent>();  // it clicks
    return button;
}

Ref<Button> PutTile(const Panel& panel, std::string name, const Spot& spot) {
    return MakeButton(Panel(panel.Plate(std::move(name), spot, Quiet)->Object()));
}

Ref<Button> PutButton(const Panel& panel, std::string name, const Spot& spot, const Words& words,
                      std::string_view icon) {
    // The tile is the button itself; icon and words go into a row inside it, one level lower,
    // where DimsWithButton finds the button as its parent.
    const Ref<Button> button = PutTile(panel, std::move(name), spot);
    const Panel inside =
        Panel(Ref<SceneObject>(button->Object())).Row("Inside", {C, 22, 0, All, All}, {.Spacing = 12, .Along = 0.5f});
    inside.Add<DimsWithButton>();
    if (!icon.empty()) inside.Icon("Icon", {C, 0, 0, 34, 34}, icon);
    // All and Fit are negative marks, not heights. A spot 60 high gives a text 60 high; with All
    // the text gets 72.
    inside.Text("Words", {C, 0, 0, Fit, spot.Height > 0 ? spot.Height : RowHeight}, words, type::Label);
    return button;
}

// ---- options ----

Ref<Button> ChoiceRow(const Panel& list, std::string name, const Words& words, const Words& value) {
    const Panel row = OptionRow(list, std::move(name), words);
    const Panel choice = row.Group("Choice", {R, 24, 0, 336, RowHeight});
    choice.Icon("Less", {L, 10, 0, 26, 26}, "back", Glove.WithAlpha(0.8f));
    choice.Icon("More", {R, 10, 0, 26, 26}, "next", Glove.WithAlpha(0.8f));
    // The margin of 44 keeps the value clear of the arrows: they end 10 + 26 = 36 from the sides,
    // and 336 - 88 = 248 units remain for the text.
    Localized(choice.Text("Value", {C, 44, 0, All, RowHeight}, value, type::Label, {.Align = TextAlign::Center}));
    choice.Add<Image>()->Color = Transparent;
    // The control is a ChoiceButton, so the tints and the click that MakeButton would bring are
    // set by hand.
    const Ref<Button> button = choice.Add<game::ChoiceButton>();
    button->Tints = Calm;
    choice.Add<game::GenericUIComponent>();  // it clicks
    TakeRow(row, button);
    return button;
}

Ref<Slider> SliderRow(const Panel& list, std::string name, const Words& words, float share, std::string_view value) {
    const Panel row = OptionRow(list, std::move(name), words);
    const Panel control = row.Group("Slider", {R, 130, 0, 206, RowHeight});
    control.Add<Image>()->Color = Transparent;
    const Ref<Slider> slider = control.Add<Slider>();
    slider->Tints = Calm;
    slider->Fill = control.Bar("Fill", {C, 0, 0, All, 10});
    // A spot at L brings a pivot at the left edge with it. With the pivot in the centre, the
    // handle's position means its middle.
    const Ref<Ring> handle = control.Ring("Handle", {L, 0, 0, 26, 26}, Ring::Disc);
    slider->Handle = handle->Object()->Get<RectTransform>();
    slider->Handle->SetPivot(Vec2(0.5f));
    // Set after Fill and Handle, so both are in place when the first value arrives.
    slider->SetValue(share);
    // A negative x at R leads out of the control: the text ends 130 - 96 = 34 from the row's right
    // edge and begins at 118, which leaves 12 units to the slider.
    control.Text("Value", {R, -96, 0, 84, RowHeight}, value, type::Small, {.Align = TextAlign::Right});
    TakeRow(row, slider);
    return slider;
}

// ---- hints ----

Panel PutPrompts(const Panel& screen, std::span<const Prompt> prompts) {
    // Anchored at the lower right with a width that follows the content, so the row grows to the
    // left with each prompt.
    const Panel row = screen.Row("Prompts", {BR, 34, 30, Fit, 56}, {.Padding = {28, 28}, .Spacing = 32});
    row.Add<content::Plate>()->Color = Ink.WithAlpha(0.5f);
    row.Add<HidesByTouch>();
    for (const Prompt& prompt : prompts) PutPrompt(row, {C, 0, 0, Fit, PromptHeight}, prompt);
    return row;
}

Ref<Button> PutPromptButton(const Panel& panel, const Spot& spot, const Prompt& prompt) {
    const Panel part = PutPrompt(panel, spot, prompt);
    part.Add<Image>()->Color = Transparent;
    const Ref<Button> button = MakeButton(part);
    button->SelectInstead = button;                                // only pointers come here
    // The prompt is 44 high, so the area reaches 28 beyond it above and below. It must be ignored
    // by the layout, or the row would make room for its 200 units.
    const Panel reach = part.Group("Reach", {C, 0, 0, 200, 100});  // fingers need more than the word
    reach.Add<LayoutElement>()->Set({.Ignored = true});
    const Ref<Image> area = reach.Add<Image>();
    area->Color = Transparent;
    area->StopsPointers = true;
    // Relies on MakeButton having added the GenericUIComponent above.
    if (prompt.Input == Name(game::Controls::Back))
        part.Object()->Get<game::GenericUIComponent>()->Sfx = game::UISound::Back;
    return button;
}

Ref<Button> PutBackPrompt(const Panel& screen) {
    // The array lives until the end of this statement. That is enough, because PutPrompts reads
    // the span during the call and doesn't keep it.
    const Panel row = PutPrompts(screen, std::array{Prompt{game::Controls::Confirm, Say("ui/choose")}});
    return PutPromptButton(row, {C, 0, 0, Fit, PromptHeight}, {game::Controls::Back, Say("ui/back")});
}

}  // namespace content
