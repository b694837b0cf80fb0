#pragma once
#include "engine/scene/Resources.h"
#include "game/Game.h"

#include <map>
#include <string>
#include <vector>

namespace game {

/// A small table of numbers.
class KeyValueData : public DataAsset {
public:
    struct Entry {
        std::string key;
        float value = 0;
    };
    std::vector<Entry> entries;  ///< Of two with the same key the first counts, and that is reported.

    float GetValue(std::string_view key);  ///< 0 for an unknown key, which is reported.

private:
    std::map<std::string, float, std::less<>> _table;
};

}  // namespace game
