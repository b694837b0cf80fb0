/*
 * Finds the words for a choice in the current language, from an asset that pairs labels with
 * sentences. If the sentence is missing or empty there, an English text takes its place, so a
 * choice isn't left blank for want of a translation. Sync keeps the list in step with the enum.
 */
#include "game/settings/GameOptionLabels.h"

#include "engine/core/Enum.h"
#include "game/language/LanguageManager.h"

#include <algorithm>

namespace game {

std::shared_ptr<GameOptionLabels> GameOptionLabels::Data() {
    static std::shared_ptr<GameOptionLabels> data;
    // A missing asset isn't remembered as missing: each later call tries to load it again until
    // one succeeds.
    if (!data) data = Resources::Load<GameOptionLabels>(ASSET_NAME);
    return data;
}

std::shared_ptr<Sentence> GameOptionLabels::Get(OptionChoice label) const {
    const auto entry = std::ranges::find(Labels, label, &GO_LabelEntry::Label);
    return entry == Labels.end() ? nullptr : entry->Sentence;
}

std::string GameOptionLabels::GetText(OptionChoice label) const {
    const std::shared_ptr<Sentence> sentence = Get(label);
    const std::string text = sentence ? sentence->GetSentence(LanguageManager::CurrentLanguage()) : std::string();
    return text.empty() ? DefaultTextOf(label) : text;
}

std::string GameOptionLabels::DefaultTextOf(OptionChoice label) {
    switch (label) {
        case OptionChoice::VeryLow: return "Very low";
        case OptionChoice::VeryHigh: return "Very high";
        case OptionChoice::OnlyCutscene: return "In films";
        case OptionChoice::OnlyGameplay: return "In play";
        case OptionChoice::OnBoth: return "Always";
        case OptionChoice::VerySmall: return "Very small";
        case OptionChoice::NativeAA: return "Native";
        case OptionChoice::UltraQuality: return "Ultra quality";
        case OptionChoice::UltraPerformance: return "Ultra performance";
        // A label whose name reads well enough needs no case of its own.
        default: return std::string(EnumName(label));
    }
}

void GameOptionLabels::Sync() {
    // New entries have no sentence, so they show the default text until content gives them one.
    for (const OptionChoice label : EnumValues<OptionChoice>())
        if (std::ranges::find(Labels, label, &GO_LabelEntry::Label) == Labels.end()) Labels.push_back({label, nullptr});
    std::erase_if(Labels, [](const GO_LabelEntry& entry) { return EnumName(entry.Label).empty(); });
}

}  // namespace game
