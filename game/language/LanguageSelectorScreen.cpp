/*
 * Builds a list with one button for each language and reports a pick to the callback given to Open
 * and to OnLanguageSelect. OnStarted and Open both call Initiate, and whichever comes first builds
 * the list. The vectors buttons and codes grow together, and Focus relies on an index in one
 * fitting the other. A pick by itself leaves the language of the game alone; SelectAndApply also
 * hands it to the manager.
 */
#include "game/language/LanguageSelectorScreen.h"

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "game/language/LanguageInfo.h"
#include "game/language/LanguageManager.h"
#include "game/language/LocalizedText.h"

#include <algorithm>

namespace game {

/// Its own name, whatever the language of the game.
static void WriteName(const SceneObject& button, Language code) {
    const std::span<SceneObject* const> children = button.Children();
    Ref<Text> label = (children.empty() ? button : *children.front()).Get<Text>();
    if (!label) label = button.FirstInChildren<Text>(true);
    if (!label) return;
    // A localized text on the label would write its sentence over the name at the next change of
    // language. Without a sentence it leaves the label alone.
    if (const Ref<LocalizedText> sentence = label->Object()->Get<LocalizedText>()) sentence->Sentence = nullptr;
    // The label follows the rules of the language that it names, so an Arabic name is joined
    // properly while the game is in English.
    label->SetLanguage(std::string(LanguageInfo::TextCode(code)));
    label->Set(LanguageInfo::ToNativeName(code));
}

// ---- the list ----

void LanguageSelectorScreen::Initiate() {
    if (initiated) return;
    if (!Template) return Log::Error(*Object(), " has no button to copy for each language");
    // Set only once a template is there, so a call that failed for want of one can be repeated.
    initiated = true;
    if (BackButton) BackButton->OnClick.Add(this, &LanguageSelectorScreen::Close);
    const Ref<SceneObject> parent = Container ? Container : Ref<SceneObject>(Template->Object()->Parent());
    // Only the copies are to be seen. AddEntry switches each of them on, since they are made from
    // a template that is now inactive.
    Template->Object()->SetActive(false);
    for (const Language code : LanguageInfo::AllCodes()) AddEntry(parent, code);
}

void LanguageSelectorScreen::AddEntry(const Ref<SceneObject>& parent, Language code) {
    const Ref<Button> button = Instantiate(Template, parent);
    button->Object()->Name = Concat("Language ", EnumName(code));
    button->Object()->SetLocalScale(1);
    button->Object()->SetActive(true);
    WriteName(*button->Object(), code);
    button->OnClick.Add(this, [this, code] { Select(code); });
    buttons.push_back(button);
    codes.push_back(code);
}

void LanguageSelectorScreen::Rebuild() {
    for (const Ref<Button>& button : buttons)
        if (button) Destroy(button->Object());
    buttons.clear();
    codes.clear();
    initiated = false;
    // Initiate adds this handler again, so without the removal it would be registered twice.
    if (BackButton) BackButton->OnClick.Remove(this, &LanguageSelectorScreen::Close);
    Initiate();
}

void LanguageSelectorScreen::OnStarted() {
    Initiate();
    StartRoutine(FocusOnceShown());
}

/// What has no place on the screen yet can't keep the focus.
Routine LanguageSelectorScreen::FocusOnceShown() {
    co_await NextFrame();
    Focus();
}

void LanguageSelectorScreen::Focus() {
    if (!FocusSelected) return;
    // A language that isn't in the list gives the size of codes, which the check below refuses.
    const auto at = size_t(std::ranges::find(codes, Selected) - codes.begin());
    if (at < buttons.size() && buttons[at]) EventSystem::Select(buttons[at]->Object());
}

// ---- opening and picking ----

void LanguageSelectorScreen::Open() { Open(LanguageManager::CurrentLanguage()); }

void LanguageSelectorScreen::Open(Language current, Delegate<void(Language)> callback) {
    onSelected = std::move(callback);
    Selected = current;
    Object()->SetActive(true);
    // The first opening can come before OnStarted, and Focus needs the buttons, so the list is
    // built here if it isn't yet.
    Initiate();
    Focus();
}

void LanguageSelectorScreen::SetSelected(Language code) {
    Selected = code;
    Focus();
}

void LanguageSelectorScreen::Select(Language code) {
    Selected = code;
    const bool closes = CloseOnSelect || DestroyOnClose;
    // A copy is called because the callback may replace or clear onSelected while it runs, by Open
    // or Close. If the screen is about to close, the member is cleared beforehand, so that a pick
    // made from within the callback doesn't call it again.
    const Delegate<void(Language)> callback = onSelected;
    if (closes) onSelected = nullptr;
    if (callback) callback(code);
    OnLanguageSelect(code);
    if (closes)
        Close();
    else
        Focus();
}

// Counts in the order of AllCodes, which is also that of the buttons. An index outside is ignored.
void LanguageSelectorScreen::Select(int index) {
    const std::span<const Language> all = LanguageInfo::AllCodes();
    if (index >= 0 && size_t(index) < all.size()) Select(all[size_t(index)]);
}

void LanguageSelectorScreen::SelectAndApply(Language code) {
    Select(code);
    // Select may have closed or even destroyed this screen by now, so nothing of its members is
    // used from here on.
    if (const Ref<LanguageManager> manager = Scene::First<LanguageManager>(true)) manager->SetLanguage(code);
}

void LanguageSelectorScreen::Close() {
    // Closing without a pick calls no callback; only OnClose tells of it.
    onSelected = nullptr;
    OnClose();
    if (DestroyOnClose)
        Destroy(Object());
    else
        Object()->SetActive(false);
}

}  // namespace game
