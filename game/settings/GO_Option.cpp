/*
 * Keeps the value of a single option within what it can be, stores it in the preferences, and
 * hands it to the game through callbacks. New, loaded and default values pass through Clamp before
 * they are held, so Index can be used to look up a choice as long as there is one. Loading and
 * saving don't apply anything; that is a step of its own.
 */
#include "game/settings/GO_Option.h"

#include "engine/core/Maths.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"
#include "game/settings/GO_SettingsPage.h"
#include "game/settings/GameOptionLabels.h"

#include <algorithm>
#include <cmath>

namespace game {

/// "0.00" has two.
static int DecimalsOf(std::string_view format) {
    const size_t point = format.find('.');
    return point == std::string_view::npos ? 0 : int(format.size() - point - 1);
}

int GO_Option::ToIndex(float value) const {
    // The check for finite numbers comes first because NaN has no place in a list. The inner max
    // keeps the upper end at 0 when there are no choices, since clamp needs ends in order.
    return std::isfinite(value) ? std::clamp(RoundToInt(value), 0, std::max(ChoiceCount() - 1, 0)) : 0;
}

float GO_Option::Normalized() const { return Max > Min ? Clamp01((Value - Min) / (Max - Min)) : 0; }

float GO_Option::Clamp(float value) const {
    if (isSeparator()) return value;
    if (isChoice()) return float(ToIndex(value));
    if (!std::isfinite(value)) value = std::isfinite(DefaultValue) ? DefaultValue : Min;
    // Steps are counted from Min. With Min 0, Max 1 and Step 0.6, a value of 1 becomes two steps,
    // 1.2, which the next line brings back to 1.
    if (Step > 0) value = Min + Step * float(Round((value - Min) / Step));
    return std::max(Min, std::min(value, Max));
}

void GO_Option::SetValue(float value, bool fromUser, bool apply) {
    if (isSeparator()) return;
    Value = Clamp(value);
    if (apply) Apply();
    // Comes last, so that the listener finds the value clamped and already applied.
    if (fromUser && OnUserChanged) OnUserChanged(*this);
}

void GO_Option::SetIndex(int index, bool fromUser, bool apply) { SetValue(float(index), fromUser, apply); }

void GO_Option::Cycle(int direction, bool fromUser) {
    const int count = ChoiceCount();
    if (!isChoice() || count == 0) return;
    const int next = Index() + direction;
    SetIndex(next >= count ? 0 : next < 0 ? count - 1 : next, fromUser, true);
}

// ---- keeping and applying ----

void GO_Option::Load() {
    if (!isSeparator() && !_saveKey.empty()) Value = Clamp(Preferences::Float(_saveKey, DefaultValue));
}

void GO_Option::Save() const {
    if (!isSeparator() && !_saveKey.empty()) Preferences::Set(_saveKey, Value);
}

void GO_Option::RevertToDefault(bool apply) {
    if (isSeparator()) return;
    Value = Clamp(DefaultValue);
    if (apply) Apply();
}

void GO_Option::Apply() {
    if (!isSeparator() && OnApply) OnApply(*this);
}

// ---- how the value shows ----

std::shared_ptr<Sentence> GO_Option::GetValueSentence() const {
    if (!isChoice() || Choices.empty() || ValueTextOverride) return nullptr;
    const std::shared_ptr<GameOptionLabels> labels = GameOptionLabels::Data();
    return labels ? labels->Get(Choices[size_t(Index())]) : nullptr;
}

std::string GO_Option::GetValueText() {
    if (ValueTextOverride) return ValueTextOverride(*this);
    if (isSlider()) return ToText(double(Value * TextMultiplier), DecimalsOf(NumberFormat)) + Suffix;
    if (!isChoice() || ChoiceCount() == 0) return {};
    if (Choices.empty()) return RawChoices[size_t(Index())];
    const OptionChoice label = Choices[size_t(Index())];
    const std::shared_ptr<GameOptionLabels> labels = GameOptionLabels::Data();
    return labels ? labels->GetText(label) : GameOptionLabels::DefaultTextOf(label);
}

}  // namespace game
