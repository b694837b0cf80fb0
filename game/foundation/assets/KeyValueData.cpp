/*
 * Looks numbers up in a map that GetValue fills from the entries while it is empty; once filled,
 * it no longer notices changes to them.
 */
#include "game/foundation/assets/KeyValueData.h"

#include "engine/core/Log.h"

namespace game {

float KeyValueData::GetValue(std::string_view key) {
    if (_table.empty())
        for (const Entry& entry : entries)
            if (!_table.emplace(entry.key, entry.value).second)
                Log::Warning(Name, " has two values for \"", entry.key, "\"");
    const auto found = _table.find(key);
    if (found != _table.end()) return found->second;
    Log::Warning(Name, " has no value for \"", key, "\"");
    return 0;
}

}  // namespace game
