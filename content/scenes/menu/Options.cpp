// The same options as in play, and what a new player is asked first.
#include "content/interface/Arrives.h"
#include "content/interface/SpokenWords.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/texts/Texts.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "game/foundation/Controls.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/InitialSetupManager.h"
#include "game/menus/MainMenuManager.h"
#include "game/settings/GameOptionLabels.h"
#include "game/settings/GameOptionsManager.h"

namespace content {

using namespace engine;
using game::InitialSetupManager, game::OptionChoice;

void PutMenuOptions(const Panel& screen, game::MainMenuManager& menu) {
    const auto [page, group] = PutMenuPage(screen, "Options");
    menu.OptionsCanvas = group;
    menu.OptionsCameraAnimation = "Menu";
    page.Veil(0.8f);
    PutCape(page);
    page.Text("Title", {TL, 150, 50, Fit, 76}, Say("tab/options"), type::Heading);
    // The page gets the way back as a call, so it needn't know the menu. What it returns is kept
    // in the manager, where PutFirstSetup finds it.
    menu.GameOptions = PutOptionsPage(page.Group("Page", {}), {&menu, &game::MainMenuManager::Back});
    menu.OptionsBackButton = PutBackPrompt(page);
    const Ref<Button> again = PutButton(page, "Setup", {TR, 64, 50, 340, 64}, Say("setup/again"));
    again->OnClick.Wire(&menu, &game::MainMenuManager::OpenInitialSetup);
}

namespace {

/// The city's first picture takes long on a new machine. Whoever pressed on meanwhile answers nothing unseen.
class TakesNothingUnseen : public Component {
    void OnLateFrame() override {
        constexpr float Seen = 1.5f;  // seconds
        // Counted in unscaled time and never set back: the wait of 1.5 seconds happens once, and a
        // later visit in the same menu is answered at once.
        _time += Time::UnscaledDelta();
        Object()->Get<CanvasGroup>()->Interactable = _time >= Seen;
    }
    float _time = 0;
};

/// Whoever has answered before comes from the options, and goes back there.
class KnowsWhereFrom : public Component {
public:
    Ref<Button> Back, Done;
    Ref<SceneObject> Chosen;  ///< Words that are true only the first time.

private:
    // Asked at each opening, because the answer changes while the menu lives. The first time there
    // is no way back, the hint shows and the button says that the setup is done; later it is the
    // other way round.
    void OnEnabled() override {
        const bool again = InitialSetupManager::Completed();
        Back->Object()->SetActive(again);
        Chosen->SetActive(!again);
        Done->Object()->FirstInChildren<game::LocalizedText>(true)->SetSentence(Say(again ? "ui/okay" : "setup/done"));
    }
};

/// Title, a line below it, and the way on at its lower end.
struct Step {
    // Root is what is switched from step to step, Middle is the block of words in it from which
    // the rows and choices count their places. Page holds the handles that the setup gets.
    Panel Root{nullptr}, Middle{nullptr};
    InitialSetupManager::Page Page;
};
Step PutStep(const Panel& page, const char* title, const char* hint, const char* next) {
    const Panel root = page.Group(title, {});
    const Panel left = root.Group("Words", {L, 150, -10, 900, 860});
    TextStyle question = type::Title;
    // A copy is made smaller; the shared style keeps its size.
    question.Size *= 0.8f;  // it is a whole sentence
    left.Text("Title", {TL, 0, 0, Fit, 130}, Say(title), question);
    left.Text("Hint", {TL, 4, 140, Fit, 50}, Say(hint), type::Body, {.Color = Glove.WithAlpha(0.85f)});
    const Panel buttons = left.Row("Buttons", {BL, 0, 90, Fit, 78}, {.Spacing = 16});
    Step step{root, left, {.Root = root.Object()}};
    step.Page.Next = PutButton(buttons, "Next", {C, 0, 0, 380, 78}, Say(next));
    // The keys go to the way on whenever the step is switched on, so that a player content with
    // the values can simply press on.
    step.Page.Next->Object()->Add<TakesKeys>();
    step.Page.Back = PutButton(buttons, "Back", {C, 0, 0, 240, 78}, Say("ui/back"));
    step.Page.Back->Shortcut = game::Controls::Back;
    return step;
}

Panel PutRows(const Step& step) {
    // The hint ends at 190, so the rows begin 46 below it.
    return step.Middle.Column("Rows", {TL, 0, 236, 760, 500}, {.Spacing = 12, .Stretches = true, .Lean = Slope});
}

/// A row of the options page, bound by the setup instead.
InitialSetupManager::ValueRow PutRow(const Panel& rows, const char* option) {
    const Ref<Button> button = ChoiceRow(rows, option, Say(Concat("option/", option)), "");
    // Relies on the value being the first localized text below the button. It starts empty and is
    // filled through this handle.
    return {.Button = button, .ValueText = button->Object()->FirstInChildren<game::LocalizedText>(true)};
}

/// A button for each value, side by side; the game makes the chosen one's plate show.
InitialSetupManager::ChoiceGroup PutChoices(const Panel& step, float y, const char* option,
                                            std::initializer_list<OptionChoice> choices) {
    step.Text("Name", {TL, 4, y, Fit, 44}, Say(Concat("option/", option)), type::Label, Secondary);
    // The name is 44 high and the row begins 52 below its top. With y at 230 the buttons reach
    // from 282 to 360, which leaves 50 before the next choice at 410.
    const Panel row = step.Row(option, {TL, 0, y + 52, Fit, 78}, {.Spacing = 10});
    InitialSetupManager::ChoiceGroup group;
    for (const OptionChoice choice : choices) {
        const Panel button(PutTile(row, std::string(EnumName(choice)), {C, 0, 0, 190, 78})->Object());
        // Put before the words, so that it lies behind them. Plates and buttons are pushed in the
        // same order: the same index in both lists means the same choice.
        group.Highlights.push_back(button.Plate("Chosen", {}, Set));
        button.Text("Name", {C, 0, 0, 170, 78}, Say(Concat("choice/", EnumName(choice))), type::Label,
                    {.Align = TextAlign::Center});
        group.Buttons.push_back(button.Object()->Get<Button>());
    }
    return group;
}

}  // namespace

void PutFirstSetup(const Panel& screen, game::MainMenuManager& menu) {
    const auto [page, group] = PutMenuPage(screen, "First setup");
    menu.InitialSetupCanvas = group;
    menu.InitialSetupCameraAnimation = "Menu";
    page.Plate("Shade", {L, -160, 0, 1450, All}, {.Color = Ink.WithAlpha(0.92f), .Fade = {1, 0, 1, 1}});
    PutCape(page);
    page.Object()->SetActive(false);  // until it knows its parts
    const Ref<InitialSetupManager> setup = page.Add<InitialSetupManager>();
    // PutMenuOptions must have run, or there is nothing here to set.
    setup->Options = menu.GameOptions;
    setup->SelectedAlpha = 0.3f;

    const Step look = PutStep(page, "setup/look", "setup/look/text", "ui/next");
    // There is no step before this one, so its way back leaves the setup. The second step's button
    // isn't wired here; the setup gets it with the pages.
    look.Page.Back->OnClick.Wire(&menu, &game::MainMenuManager::OpenOptions);
    // Shut from the start, because the component below first speaks in a late frame and a press
    // could come before it.
    look.Root.Add<CanvasGroup>()->Interactable = false;
    look.Root.Add<TakesNothingUnseen>();
    using enum OptionChoice;
    setup->GraphicsPreset = PutChoices(look.Middle, 230, "PRESET", {Low, Medium, High, Ultra});
    setup->ColorPreset = PutChoices(look.Middle, 410, "COLOURS", {Default, Soft, Vivid, Movie});

    const Step words = PutStep(page, "setup/words", "setup/words/text", "setup/done");
    // The page is still switched off, so the three fields are set before this component is first
    // enabled and uses them.
    const auto way = page.Add<KnowsWhereFrom>();
    way->Back = look.Page.Back;
    way->Done = words.Page.Next;
    // Found by the name that PutStep gives it; both must change together.
    way->Chosen = look.Middle.Object()->Find("Hint");
    const Panel rows = PutRows(words);
    setup->Language = PutRow(rows, "TEXT_LANGUAGE");
    setup->SubtitleLanguage = PutRow(rows, "SUBTITLE_LANGUAGE");
    setup->Subtitles = PutRow(rows, "SUBTITLES");
    setup->SubtitleSize = PutRow(rows, "SUBTITLE_SIZE");
    setup->SubtitleSize.Button->NextDown = words.Page.Next;  // not back
    // Below the root of the second step and not among its rows: it comes and goes with the step,
    // but lies at the foot of the window.
    const Panel preview = words.Root.Group("Subtitle", {B, 0, 64, All, 90});
    setup->SubtitlePreview = PutSpokenWords(preview);
    setup->SubtitlePreviewLine = Say("subtitle/sample/hold_on");
    setup->SubtitlePreviewRoot = preview.Object();
    // Their order is the order of the steps. The handles are copied, so the buttons must be in
    // them by now.
    setup->Pages = {look.Page, words.Page};
    menu.InitialSetup = setup;
}

}  // namespace content
