#pragma once
#include "engine/core/Fresh.h"
#include "engine/scene/Component.h"
#include "game/settings/GO_Option.h"
#include "game/settings/OptionKey.h"

#include <span>

namespace game {

/// A page of options. Derived ones say in `BuildOptions` what there is, in the order in which it shows:
///
///     void GO_AudioSettings::BuildOptions() {
///         AddSlider(MASTER_VOLUME, MasterVolume, &SetMasterVolume, 100, GO_Option::Percent, GO_Option::WholeNumber);
///         AddSeparator();
///         AddChoice(SPEAKER_MODE, SpeakerMode, OptionChoiceLists::MonoStereo, &SetSpeakerMode);
///     }
///
/// Its operations build it when that hasn't happened yet. Who changes values says when they are saved. Keep it switched
/// on while its scene starts: it applies everything once more when all have started, also those who didn't hear it
/// before.
class GO_SettingsPage : public Component {
public:
    static constexpr const char* SAVE_PREFIX = "[OPTIONS] ";
    static constexpr const char* KEY_SEPARATOR = "/";

    virtual std::string PageKey() const = 0;

    bool Built() const { return _built; }
    void Build(bool force);  ///< Forced, it makes all options anew.

    const std::vector<std::shared_ptr<GO_Option>>& Options() const { return *_options; }
    Ref<GO_Option> Find(std::string_view key);  ///< None when it has none of that key.
    Ref<GO_Option> operator[](std::string_view key) { return Find(key); }
    int GetIndex(std::string_view key);  ///< 0 without such an option.
    float GetValue(std::string_view key);
    /// Where an option is kept, for those who read it without a page.
    static std::string SaveKeyOf(std::string_view pageKey, std::string_view key);
    /// For them, too: what the page holds if this scene has it, else what is stored, as it is.
    static float Read(std::string_view pageKey, const OptionKey& option);

    virtual void Load();  ///< Doesn't apply.
    virtual void Save(bool flush);
    virtual void RevertToDefault();  ///< Applies, but doesn't save.
    virtual void ApplyChanges();     ///< All of them, in their order.
    virtual void LoadAndApply();
    virtual void OnPageShown() {}
    virtual void OnPageHidden() {}

protected:
    virtual void BuildOptions() = 0;

    // They return the new option, for what else there is to set.
    GO_Option& AddChoice(std::string key, std::shared_ptr<GO_OptionText> text, std::span<const OptionChoice> choices,
                         int defaultIndex, Delegate<void(int)> apply = nullptr);
    GO_Option& AddRawChoice(std::string key, std::shared_ptr<GO_OptionText> text, std::vector<std::string> rawChoices,
                            int defaultIndex, Delegate<void(int)> apply = nullptr);
    GO_Option& AddSlider(std::string key, std::shared_ptr<GO_OptionText> text, float min, float max, float defaultValue,
                         Delegate<void(float)> apply = nullptr, float step = 0, float textMultiplier = 1,
                         std::string suffix = GO_Option::NoSuffix, std::string numberFormat = GO_Option::TwoDecimals);
    GO_Option& AddSeparator();
    GO_Option& AddChoice(const OptionKey& option, std::shared_ptr<GO_OptionText> text,
                         std::span<const OptionChoice> choices, Delegate<void(int)> apply = nullptr) {
        return AddChoice(option.Key, std::move(text), choices, int(option.Default), std::move(apply));
    }
    GO_Option& AddSlider(const OptionKey& option, std::shared_ptr<GO_OptionText> text,
                         Delegate<void(float)> apply = nullptr, float textMultiplier = 1,
                         std::string suffix = GO_Option::NoSuffix, std::string numberFormat = GO_Option::TwoDecimals) {
        return AddSlider(option.Key, std::move(text), option.Min, option.Max, option.Default, std::move(apply),
                         option.Step, textMultiplier, std::move(suffix), std::move(numberFormat));
    }

    void OnCreated() override { Build(false); }
    void OnStarted() override;

private:
    GO_Option& Add(OptionType type, std::string key, std::shared_ptr<GO_OptionText> text, float defaultValue);
    Routine ApplyAgain();

    Fresh<std::vector<std::shared_ptr<GO_Option>>> _options;
    Fresh<bool> _built{false};
    Fresh<bool> _applied{false};
};

}  // namespace game
