/*
 * Walks the player through a few pages of options before his first game and stores that he has
 * done so. Wire runs once, looks up the options and ties buttons to them; from then on a click
 * changes an option, Keep saves its page, and Refresh draws the controls again from the options'
 * own values. The menu calls OnScreenOpened when the screen comes up, which sets the page and the
 * screen to return to. Continue saves all options, marks the setup as done and leads back there.
 */
#include "game/menus/InitialSetupManager.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/platform/Preferences.h"
#include "engine/render/Rendering.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "game/cinematics/subtitles/SubtitlePlayer.h"
#include "game/language/LanguageInfo.h"
#include "game/language/LanguageManager.h"
#include "game/language/LocalizedText.h"
#include "game/menus/MainMenuManager.h"
#include "game/settings/ChoiceButton.h"
#include "game/settings/GO_DisplaySettings.h"
#include "game/settings/GO_GameSettings.h"
#include "game/settings/GO_GraphicsSettings.h"
#include "game/settings/GameOptionsManager.h"
#include "game/settings/UITextWriter.h"
#include "game/view/effects/DynamicResolution.h"

#include <algorithm>

namespace game {

// Keeps the font size above zero when content sets a scale of 0 or less.
constexpr float SmallestPreview = 0.01f;

// Highlights may be shorter than Buttons or have gaps; the button's target graphic steps in, then
// a graphic on its object. The index must lie below Count(), as Buttons is read without a check.
Ref<Graphic> InitialSetupManager::ChoiceGroup::HighlightOf(int index) const {
    if (size_t(index) < Highlights.size() && Highlights[size_t(index)]) return Highlights[size_t(index)];
    const Ref<Button>& button = Buttons[size_t(index)];
    if (!button) return nullptr;
    return button->TargetGraphic ? button->TargetGraphic : button->Object()->Get<Graphic>();
}

// Only exactly 1 counts as done; a key that was never set must read as something else.
bool InitialSetupManager::Completed() { return Preferences::Int(COMPLETED_KEY) == 1; }
void InitialSetupManager::SetCompleted(bool completed) {
    Preferences::Set(COMPLETED_KEY, int(completed));
    Preferences::Flush();
}

// ---- its controls and the options behind them ----

void InitialSetupManager::OnEnabled() {
    // Paired with the removal in OnDisabled. Refresh follows at once because a change of language
    // while this was disabled went unheard.
    LanguageManager::OnLanguageChanged.Add(this, &InitialSetupManager::RefreshOnLanguage);
    Refresh();
    StartRoutine(FitCard());
}
void InitialSetupManager::OnDisabled() {
    LanguageManager::OnLanguageChanged.Remove(this, &InitialSetupManager::RefreshOnLanguage);
}

// Whichever comes first of OnCreated, Open, OnScreenOpened and Continue does the wiring. The flag
// turns later calls away; without it every click would be handled twice.
void InitialSetupManager::Wire() {
    if (std::exchange(_wired, true)) return;
    if (!Options) Options = Scene::First<GameOptionsManager>(true);
    if (!Menu) Menu = MainMenuManager::Instance();
    WirePages();
    if (Options)
        WireOptions();
    else
        Log::Warning(*Object(), " finds no options to set up");
}

// The last page's Next ends the setup, and Back on the first page does nothing. With three pages,
// last is 2: Next on page 1 opens page 2, Next on page 2 calls Continue.
void InitialSetupManager::WirePages() {
    const int last = int(Pages.size()) - 1;
    for (int i = 0; i <= last; ++i) {
        const Page& page = Pages[size_t(i)];
        if (page.Next) page.Next->OnClick.Add(this, [this, i, last] { i < last ? GoToPage(i + 1) : Continue(); });
        if (page.Back && i > 0) page.Back->OnClick.Add(this, [this, i] { GoToPage(i - 1); });
    }
}

void InitialSetupManager::WireOptions() {
    using Game = GO_GameSettings;
    // Comes before the binds, since each of them looks up its option through a page.
    Options->ResolvePages();
    Bind(Language, Game::PAGE_KEY, Game::TEXT_LANGUAGE, true);
    Bind(SubtitleLanguage, Game::PAGE_KEY, Game::SUBTITLE_LANGUAGE, true);
    Bind(Subtitles, Game::PAGE_KEY, Game::SUBTITLES, false);
    Bind(SubtitleSize, Game::PAGE_KEY, Game::SUBTITLE_SIZE_KEY, false);
    Bind(GraphicsPreset, GO_GraphicsSettings::PAGE_KEY, GO_GraphicsSettings::PRESET);
    Bind(ColorPreset, GO_DisplaySettings::PAGE_KEY, GO_DisplaySettings::PRESET);

    // The preview is written here, in the language of subtitles.
    const Ref<LocalizedText> line = SubtitlePreview ? SubtitlePreview->Object()->Get<LocalizedText>() : nullptr;
    // The component would write the line in the language of texts, so its sentence is borrowed,
    // unless content set one, and it is switched off.
    if (!line) return;
    if (!SubtitlePreviewLine) SubtitlePreviewLine = line->Sentence;
    line->SetEnabled(false);
}

// A missing page or option gives null and a warning. Its row or group is then not Valid, so clicks
// on it change nothing.
Ref<GO_Option> InitialSetupManager::OptionOf(const char* pageKey, const OptionKey& key) const {
    const Ref<GO_SettingsPage> page = Options->PageOf(pageKey);
    const Ref<GO_Option> option = page ? page->Find(key) : nullptr;
    if (!option) Log::Warning("nothing to set up: there is no option ", pageKey, " ", key.Key);
    return option;
}

// The handlers hold the row by reference, so it has to be a member of this object and not a copy.
// A click on a language opens the selector, while a step from a ChoiceButton cycles it directly.
void InitialSetupManager::Bind(ValueRow& row, const char* pageKey, const OptionKey& key, bool isLanguage) {
    if (!row.Button) return;
    row.Option = OptionOf(pageKey, key);
    if (!row.ValueText) row.ValueText = row.Button->Object()->FirstInChildren<LocalizedText>(true);
    if (!row.ValueText) row.ValueText = row.Button->Object()->FirstInChildren<Text>(true);
    row.Button->OnClick.Add(this, [this, &row, isLanguage] { isLanguage ? PickLanguage(row) : Step(row, 1); });
    if (const Ref<ChoiceButton> both = row.Button->Object()->Get<ChoiceButton>())
        both->OnStep.Add(this, [this, &row](int direction) { Step(row, direction); });
}

// A missing button is skipped but still uses up its index, so the others keep matching the
// option's values.
void InitialSetupManager::Bind(ChoiceGroup& group, const char* pageKey, const OptionKey& key) {
    if (group.Buttons.empty()) return;
    group.Option = OptionOf(pageKey, key);
    for (int i = 0; i < group.Count(); ++i)
        if (const Ref<Button>& button = group.Buttons[size_t(i)])
            button->OnClick.Add(this, [this, &group, i] { Choose(group, i); });
}

// ---- changing them ----

void InitialSetupManager::Keep(const Ref<GO_Option>& option) {
    // Saved first, then the rows of the options menu and the controls here are redrawn, so that
    // both show the new value.
    if (option->Page) option->Page->Save(false);
    if (Options) Options->RefreshRows();
    Refresh();
}

void InitialSetupManager::Choose(ChoiceGroup& group, int index) {
    if (!group.Valid()) return;
    group.Option->SetIndex(index, true, true);
    Keep(group.Option);
}

/// A card that is too slow for what all cards begin with gets less, before he has read that it suits his machine.
Routine InitialSetupManager::FitCard() {
    // About 33.3 ms, or 30 pictures a second.
    constexpr float TooLong = 1000 / 30.f;  // milliseconds for a whole picture
    // A scale below 1 means that the resolution has already been lowered to keep up. On a card
    // that is fast enough the routine just goes on waiting here.
    co_await Until([] { return DynamicResolution::ScaleFactor() < 1; });
    // Checked after the wait, because the player may have picked a preset in the meantime. A
    // picture of 40 ms goes on, one of 25 ms ends the routine.
    if (engine::Rendering::GpuTime() < TooLong || GO_GraphicsSettings::IsChosen() || !GraphicsPreset.Valid()) co_return;
    // One step and no more, since the routine ends here: preset 2 becomes 1.
    Choose(GraphicsPreset, GraphicsPreset.Option->Index() - 1);
}

void InitialSetupManager::Step(ValueRow& row, int direction) {
    if (!row.Valid()) return;
    row.Option->Cycle(direction, true);
    Keep(row.Option);
}

// The option's index is the number of the language, hence the casts both ways. The selector gets
// the choice as a callback bound to this component; if it can't open, the button moves on by one
// language instead.
void InitialSetupManager::PickLanguage(ValueRow& row) {
    if (!row.Valid()) return;
    const auto take = [this, &row](game::Language picked) {
        row.Option->SetIndex(int(picked), true, true);
        Keep(row.Option);
    };
    if (!Options->OpenLanguageSelector(game::Language(row.Option->Index()), {this, take})) Step(row, 1);
}

// ---- what shows ----

void InitialSetupManager::Refresh() {
    // Languages are shown by their native names, so that a player finds his own whatever the texts
    // are set to.
    for (const ValueRow* row : {&Language, &SubtitleLanguage})
        if (row->Option && row->ValueText)
            UITextWriter::Set(row->ValueText, nullptr,
                              LanguageInfo::ToNativeName(game::Language(row->Option->Index())));
    for (const ValueRow* row : {&Subtitles, &SubtitleSize})
        if (row->Option && row->ValueText)
            UITextWriter::Set(row->ValueText, row->Option->GetValueSentence(), row->Option->GetValueText());
    ShowPreview();
    ShowGroup(GraphicsPreset);
    ShowGroup(ColorPreset);
}

// Without an option for subtitles the preview counts as on, and a missing size counts as small.
// When subtitles are off the root is hidden and the rest is skipped.
void InitialSetupManager::ShowPreview() {
    if (!SubtitlePreview) return;
    const Ref<SceneObject> root = SubtitlePreviewRoot ? SubtitlePreviewRoot : Ref(SubtitlePreview->Object());
    const bool shows = !Subtitles.Option || Subtitles.Option->Index() != GO_GameSettings::Off;
    root->SetActive(shows);
    if (!shows) return;
    const int size = SubtitleSize.Option ? SubtitleSize.Option->Index() : GO_GameSettings::Small;
    SubtitlePreview->SetFontSize(SubtitlePlayer::FontSizeOf(size) * std::max(SubtitlePreviewScale, SmallestPreview));
    if (!SubtitlePreviewLine) return;
    // Falls back to the stored setting when there is no row for it.
    const int language =
        SubtitleLanguage.Option ? SubtitleLanguage.Option->Index() : GO_GameSettings::Get_SubtitleLanguageValue();
    SubtitlePreview->SetLanguage(std::string(LanguageInfo::TextCode(game::Language(language))));
    SubtitlePreview->Set(SubtitlePreviewLine->ToShow(game::Language(language)));
}

// Without an option, chosen is -1, which matches no index, so nothing is highlighted.
void InitialSetupManager::ShowGroup(const ChoiceGroup& group) const {
    const int chosen = group.Option ? group.Option->Index() : -1;
    for (int i = 0; i < group.Count(); ++i)
        if (const Ref<Graphic> highlight = group.HighlightOf(i))
            highlight->Color.a = i == chosen ? SelectedAlpha : UnselectedAlpha;
}

// ---- from page to page ----

void InitialSetupManager::GoToPage(int index) {
    // The index is clamped, so with three pages 5 opens page 2, and Previous on page 0 stays
    // there. Without pages only the controls are refreshed.
    if (!Pages.empty()) {
        CurrentPage = std::clamp(index, 0, int(Pages.size()) - 1);
        for (int i = 0; i < int(Pages.size()); ++i)
            if (Pages[size_t(i)].Root) Pages[size_t(i)].Root->SetActive(i == CurrentPage);
        // Gives keys and gamepads a place to start from on the new page.
        if (const Ref<Button> next = Pages[size_t(CurrentPage)].Next) EventSystem::Select(next->Object());
    }
    Refresh();
}

// With no pages at all this goes straight to Continue.
void InitialSetupManager::Next() {
    if (CurrentPage + 1 < int(Pages.size()))
        GoToPage(CurrentPage + 1);
    else
        Continue();
}

void InitialSetupManager::Continue() {
    Wire();
    // The options are saved before the setup is marked as done. It counts as done even when there
    // is no menu to return to.
    if (Options) Options->SaveAll();
    SetCompleted(true);
    if (!Menu) Menu = MainMenuManager::Instance();
    if (Menu) Menu->SetScreen(_returnScreen);
}

void InitialSetupManager::Open() {
    Wire();
    if (!Menu) Menu = MainMenuManager::Instance();
    if (!Menu) return Log::Warning("no menu here could show the setup");
    const MenuScreen from = Menu->CurrentScreen();
    // Opened from the setup itself, it would lead back to itself; the main menu takes that place.
    _returnScreen = from == MenuScreen::InitialSetup ? MenuScreen::MainMenu : from;
    Menu->SetScreen(MenuScreen::InitialSetup);
}

// SetScreen reaches this through EnterScreen, also when the setup was opened by Open, and it then
// has the last word on where to return. The setup starts from its first page each time.
void InitialSetupManager::OnScreenOpened(MenuScreen returnTo) {
    Wire();
    _returnScreen = returnTo;
    GoToPage(0);
}

}  // namespace game
