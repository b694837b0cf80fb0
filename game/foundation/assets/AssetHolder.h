#pragma once
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

#include <algorithm>
#include <map>
#include <span>
#include <string>
#include <vector>

namespace game {

/// Content of one category. Under each id lie a few assets of which any will do: three cracks of the ground, five
/// grunts. Game code names them by category, id and index; see `AssetSelector`.
template <class T>
class AssetHolderBase : public DataAsset {
public:
    using AssetType = T;  ///< How the game holds one: none when it is missing.
    static constexpr int RandomIndex = -1;

    struct Container {
        std::string ID;
        std::vector<T> Assets;
    };
    std::vector<Container> containers;  ///< Of two with the same id the first counts.

    /// Below 0 is the first one, beyond the end the last. An unknown id is reported.
    T GetAsset(std::string_view id, int index) {
        const std::span<const T> assets = GetAssetArray(id);
        if (assets.empty()) return {};
        const int count = int(assets.size());
        if (index == RandomIndex) index = Random::Range(0, count);
        return assets[size_t(std::clamp(index, 0, count - 1))];
    }

    /// All of them. An unknown id is reported.
    std::span<const T> GetAssetArray(std::string_view id) {
        if (_cache.empty()) RebuildCache();
        const auto found = _cache.find(id);
        if (found != _cache.end()) return containers[found->second].Assets;
        Log::Warning(Name, " has nothing under the id \"", id, "\"");
        return {};
    }

    /// Needed after `containers` changed.
    void RebuildCache() {
        _cache.clear();
        for (size_t i = 0; i < containers.size(); ++i)
            if (!containers[i].ID.empty()) _cache.emplace(containers[i].ID, i);
    }

private:
    std::map<std::string, size_t, std::less<>> _cache;
};

}  // namespace game
