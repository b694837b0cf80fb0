#pragma once
#include "engine/core/Delegate.h"
#include "game/settings/GO_OptionText.h"
#include "game/settings/OptionChoice.h"

namespace game {

class GO_SettingsPage;

enum class OptionType { Choice, Slider, Separator };

/// Something that the player sets: a choice, a slider, or a gap between two groups of them. Its page declares it, keeps
/// its value in the preferences, and applies it to the game.
class GO_Option {
public:
    // How sliders show their values.
    static constexpr const char *NoSuffix = "", *Percent = " %", *Times = " ×";
    static constexpr const char *TwoDecimals = "0.00", *OneDecimal = "0.0", *WholeNumber = "0";

    std::string Key;  ///< Of its own on its page.
    OptionType Type{};
    std::shared_ptr<GO_OptionText> Text;
    std::vector<OptionChoice> Choices;
    std::vector<std::string> RawChoices;  ///< In place of `Choices`: names that no language changes.
    float Min = 0, Max = 1;
    float Step = 0;            ///< 0: any value between the two.
    float TextMultiplier = 1;  ///< Of the value that is shown.
    std::string Suffix = NoSuffix, NumberFormat = TwoDecimals;
    float DefaultValue = 0;
    float Value = 0;                           ///< Of a choice: the place of the chosen one.
    Delegate<void(GO_Option&)> OnApply;        ///< Hands the value to those in the game who use it.
    Delegate<void(GO_Option&)> OnUserChanged;  ///< After that, if the player changed it himself.
    Delegate<std::string(GO_Option&)> ValueTextOverride;
    /// The player chooses from a list of its own instead of going on to the next value. Who shows that list calls the
    /// second one after a change.
    Delegate<void(GO_Option&, Delegate<void()>)> Picker;
    Ref<GO_SettingsPage> Page;

    const std::string& SaveKey() const { return _saveKey; }  ///< Empty: it is not kept.

    std::shared_ptr<Sentence> Label() const { return Text ? Text->Label : nullptr; }
    std::shared_ptr<Sentence> Description() const { return Text ? Text->Description : nullptr; }
    std::shared_ptr<const Sprite> Preview() const { return Text ? Text->Preview : nullptr; }
    bool isHidden() const { return Text && Text->Skip; }
    bool isSlider() const { return Type == OptionType::Slider; }
    bool isChoice() const { return Type == OptionType::Choice; }
    bool isSeparator() const { return Type == OptionType::Separator; }

    int ChoiceCount() const { return int(Choices.empty() ? RawChoices.size() : Choices.size()); }
    int Index() const { return ToIndex(Value); }
    int DefaultIndex() const { return ToIndex(DefaultValue); }
    float Normalized() const;  ///< 0..1 between the ends.

    float Clamp(float value) const;  ///< The nearest value that it can have.
    void SetValue(float value, bool fromUser = false, bool apply = false);
    void SetIndex(int index, bool fromUser = false, bool apply = false);
    void Cycle(int direction, bool fromUser = false);  ///< From the last choice on to the first.

    void Load();  ///< The stored value, else the default. Doesn't apply it.
    void Save() const;
    void RevertToDefault(bool apply);
    void Apply();

    std::shared_ptr<Sentence> GetValueSentence() const;  ///< None when the value is a number or a raw choice.
    std::string GetValueText();

    SlotId Slot() const { return _life.Slot(); }  ///< So that a `Ref` can name it.

private:
    friend class GO_SettingsPage;
    int ToIndex(float value) const;

    struct Life : Referable {};
    Life _life;
    std::string _saveKey;
};

}  // namespace game
