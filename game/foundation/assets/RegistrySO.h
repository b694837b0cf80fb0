#pragma once
#include "engine/core/Log.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

#include <algorithm>
#include <map>
#include <vector>

namespace game {

/// A list of data assets that are found by their names, in capitals or not.
template <class T>
class RegistrySO : public DataAsset {
public:
    std::vector<std::shared_ptr<T>> items;  ///< Of two with the same name the first counts.

    /// None for an empty id; an unknown one is reported.
    std::shared_ptr<T> GetById(std::string_view id) {
        if (id.empty()) return {};
        if (_cache.empty())
            for (const std::shared_ptr<T>& item : items)
                if (item) _cache.emplace(Lower(item->Name), item);
        const auto found = _cache.find(Lower(id));
        if (found != _cache.end()) return found->second;
        Log::Warning(Name, " has no \"", id, "\"");
        return {};
    }
    /// Needed after `items` changed.
    virtual void ClearCache() { _cache.clear(); }

private:
    static std::string Lower(std::string_view text) {
        std::string lower(text);
        std::ranges::transform(lower, lower.begin(),
                               [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c; });
        return lower;
    }

    std::map<std::string, std::shared_ptr<T>> _cache;
};

}  // namespace game
