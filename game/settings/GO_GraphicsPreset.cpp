/*
 * Looks up values in graphics presets, lists their names for a choice, and finds which preset a
 * set of values amounts to.
 */
#include "game/settings/GO_GraphicsPreset.h"

#include <algorithm>
#include <cmath>

namespace game {

std::optional<float> GO_GraphicsPreset::Preset::TryGet(std::string_view key) const {
    const auto entry = std::ranges::find(Values, key, &Entry::Key);
    return entry == Values.end() ? std::nullopt : std::optional(entry->Value);
}

std::vector<OptionChoice> GO_GraphicsPreset::BuildChoices() const {
    std::vector<OptionChoice> choices;
    for (const Preset& preset : Presets) choices.push_back(preset.Label);
    choices.push_back(OptionChoice::Custom);
    return choices;
}

int GO_GraphicsPreset::Match(const std::function<float(std::string_view key)>& valueOf, float tolerance) const {
    if (!valueOf) return CustomIndex();
    const auto matches = [&](const Preset& preset) {
        return !preset.Values.empty() && std::ranges::all_of(preset.Values, [&](const Entry& entry) {
            // An entry without a key is passed over, but a preset with no entries at all doesn't
            // match.
            return entry.Key.empty() || std::fabs(valueOf(entry.Key) - entry.Value) <= tolerance;
        });
    };
    // If none matches, the distance to the end is the number of presets, which is CustomIndex.
    return int(std::ranges::find_if(Presets, matches) - Presets.begin());
}

}  // namespace game
