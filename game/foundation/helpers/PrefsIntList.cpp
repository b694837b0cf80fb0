/*
 * Stores a list of whole numbers as one text with commas between them, and flushes the preferences
 * after each write or deletion.
 */
#include "game/foundation/helpers/PrefsIntList.h"

#include "engine/core/Text.h"
#include "engine/core/TextSlices.h"
#include "engine/platform/Preferences.h"

namespace game {

std::vector<int> PrefsIntList::GetIntList(std::string_view key) {
    const std::string stored = Preferences::Text(key);
    std::vector<int> list;
    // Parts that aren't whole numbers are left out: "1,x,3" gives 1 and 3.
    for (const std::string_view part : Split(stored, ','))
        if (const auto value = ToWholeNumber(part)) list.push_back(*value);
    return list;
}

void PrefsIntList::SetIntList(std::span<const int> list, std::string_view key) {
    std::string stored;
    // An empty list is stored as an empty text; the key stays.
    for (const int value : list) stored += Concat(stored.empty() ? "" : ",", value);
    Preferences::Set(key, std::string_view(stored));
    Preferences::Flush();
}

void PrefsIntList::DeleteIntList(std::string_view key) {
    Preferences::Delete(key);
    Preferences::Flush();
}

}  // namespace game
