/*
 * Builds a page's list of options once, on demand, and then loads, saves, reverts or applies them
 * in the order in which they were declared. A derived page adds its options in BuildOptions; only
 * after that does each get its page and its storage key. Loading and applying are separate passes,
 * so that an option which looks at another while it is applied finds that one's new value. What
 * LoadAndApply did is repeated once at the end of the first frame.
 */
#include "game/settings/GO_SettingsPage.h"

#include "engine/core/Guard.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"
#include "game/settings/GameOptionsManager.h"

#include <algorithm>

namespace game {

std::string GO_SettingsPage::SaveKeyOf(std::string_view pageKey, std::string_view key) {
    return Concat(SAVE_PREFIX, pageKey, KEY_SEPARATOR, key);
}

float GO_SettingsPage::Read(std::string_view pageKey, const OptionKey& option) {
    const Ref<GameOptionsManager> screen = GameOptionsManager::Instance();
    // The page comes first because it may hold a change that isn't saved yet.
    if (const Ref<GO_SettingsPage> page = screen ? screen->PageOf(pageKey) : nullptr) return page->GetValue(option);
    return Preferences::Float(SaveKeyOf(pageKey, option), option.Default);
}

void GO_SettingsPage::Build(bool force) {
    // A forced build drops the old options, and the new ones hold their defaults until Load.
    // Whoever shows rows for the old ones has to make them anew, as ForceReInitiate does.
    if (_built && !force) return;
    _options->clear();
    _built = true;  // what looks up options while they are being declared finds those so far
    BuildOptions();
    for (const std::shared_ptr<GO_Option>& option : *_options) {
        option->Page = this;
        // Without a key of its own an option gets no storage key, and its Load and Save then do
        // nothing.
        if (!option->isSeparator() && !option->Key.empty()) option->_saveKey = SaveKeyOf(PageKey(), option->Key);
    }
}

// ---- declaring options ----

GO_Option& GO_SettingsPage::Add(OptionType type, std::string key, std::shared_ptr<GO_OptionText> text,
                                float defaultValue) {
    // The list holds pointers, so the returned reference stays good while more options are added.
    GO_Option& option = *_options->emplace_back(std::make_shared<GO_Option>());
    option.Type = type;
    option.Key = std::move(key);
    option.Text = std::move(text);
    option.DefaultValue = option.Value = defaultValue;
    return option;
}

GO_Option& GO_SettingsPage::AddRawChoice(std::string key, std::shared_ptr<GO_OptionText> text,
                                         std::vector<std::string> rawChoices, int defaultIndex,
                                         Delegate<void(int)> apply) {
    GO_Option& option = Add(OptionType::Choice, std::move(key), std::move(text), float(defaultIndex));
    option.RawChoices = std::move(rawChoices);
    // The callback gets the clamped index and not the raw float. Without one OnApply stays empty,
    // and Apply passes the option over.
    if (apply) option.OnApply = {this, [apply](GO_Option& changed) { apply(changed.Index()); }};
    return option;
}

GO_Option& GO_SettingsPage::AddChoice(std::string key, std::shared_ptr<GO_OptionText> text,
                                      std::span<const OptionChoice> choices, int defaultIndex,
                                      Delegate<void(int)> apply) {
    // The raw names stay empty here; ChoiceCount and GetValueText go by Choices as soon as that
    // has entries.
    GO_Option& option = AddRawChoice(std::move(key), std::move(text), {}, defaultIndex, std::move(apply));
    option.Choices.assign(choices.begin(), choices.end());
    return option;
}

GO_Option& GO_SettingsPage::AddSlider(std::string key, std::shared_ptr<GO_OptionText> text, float min, float max,
                                      float defaultValue, Delegate<void(float)> apply, float step, float textMultiplier,
                                      std::string suffix, std::string numberFormat) {
    GO_Option& option = Add(OptionType::Slider, std::move(key), std::move(text), defaultValue);
    option.Min = min;
    option.Max = max;
    option.Step = step;
    option.TextMultiplier = textMultiplier;
    option.Suffix = std::move(suffix);
    option.NumberFormat = std::move(numberFormat);
    if (apply) option.OnApply = {this, [apply](GO_Option& changed) { apply(changed.Value); }};
    return option;
}

GO_Option& GO_SettingsPage::AddSeparator() { return Add(OptionType::Separator, {}, nullptr, 0); }

// ---- finding them ----

Ref<GO_Option> GO_SettingsPage::Find(std::string_view key) {
    Build(false);
    // Of two options with the same key the first is found, and the second can't be reached by its
    // key.
    const auto found =
        std::ranges::find(*_options, key, [](const auto& option) -> std::string_view { return option->Key; });
    return found == _options->end() ? nullptr : found->get();
}

int GO_SettingsPage::GetIndex(std::string_view key) {
    const Ref<GO_Option> option = Find(key);
    return option ? option->Index() : 0;
}

float GO_SettingsPage::GetValue(std::string_view key) {
    const Ref<GO_Option> option = Find(key);
    return option ? option->Value : 0;
}

// ---- all of them ----

void GO_SettingsPage::Load() {
    Build(false);
    for (const std::shared_ptr<GO_Option>& option : *_options) option->Load();
}

void GO_SettingsPage::Save(bool flush) {
    Build(false);
    for (const std::shared_ptr<GO_Option>& option : *_options) option->Save();
    if (flush) Preferences::Flush();
}

void GO_SettingsPage::RevertToDefault() {
    Build(false);
    // All values go back before the first is applied. If each were applied at once, an option that
    // reads a later one would still see the old value.
    for (const std::shared_ptr<GO_Option>& option : *_options) option->RevertToDefault(false);
    ApplyChanges();
}

void GO_SettingsPage::ApplyChanges() {
    Build(false);
    for (const std::shared_ptr<GO_Option>& option : *_options)  // one may need what this scene lacks
        Guarded(*this, option->Key, [&] { option->Apply(); });
}

void GO_SettingsPage::LoadAndApply() {
    Load();
    ApplyChanges();
    // Tells ApplyAgain that there is something to repeat. A page that was only loaded isn't
    // applied at the end of the frame.
    _applied = true;
}

/// Options were applied while the scene was being created. Whoever took his first values after that gets the player's
/// now.
void GO_SettingsPage::OnStarted() { StartRoutine(ApplyAgain()); }

Routine GO_SettingsPage::ApplyAgain() {
    // By the end of the frame the others in the scene have started, so those who set their own
    // first values in OnStarted are overruled here.
    co_await EndOfFrame();
    if (_applied) ApplyChanges();
}

}  // namespace game
