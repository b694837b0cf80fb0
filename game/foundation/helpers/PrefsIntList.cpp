#include "game/foundation/helpers/PrefsIntList.h"

#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"

namespace game {

std::vector<int> PrefsIntList::GetIntList(std::string_view key) {
    const std::string stored = Preferences::Text(key);
    std::vector<int> list;
    for (size_t begin = 0; begin < stored.size();) {
        const size_t end = std::min(stored.find(',', begin), stored.size());
        if (const auto value = ToWholeNumber(std::string_view(stored).substr(begin, end - begin)))
            list.push_back(*value);
        begin = end + 1;
    }
    return list;
}

void PrefsIntList::SetIntList(std::span<const int> list, std::string_view key) {
    std::string stored;
    for (const int value : list) stored += Concat(stored.empty() ? "" : ",", value);
    Preferences::Set(key, std::string_view(stored));
    Preferences::Flush();
}

void PrefsIntList::DeleteIntList(std::string_view key) {
    Preferences::Delete(key);
    Preferences::Flush();
}

}  // namespace game
