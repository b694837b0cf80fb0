#pragma once
// How components and tables name content: a category, an id, and which of the assets under it.
//
//     PrefabSelector Splash{"effects", "splash", 2};
//     AudioSelector Grunt{"people", "grunt"};             // any of them
#include "engine/core/Fresh.h"
#include "game/foundation/assets/AssetRegistry.h"

namespace game {

struct AssetKeys {
    std::string category, id;
};

class SelectorUtil {
public:
    /// Names nothing: its id is empty or blank.
    static bool isNull(const AssetKeys& selector) {
        return selector.id.find_first_not_of(" \t\r\n") == std::string::npos;
    }
};

template <class THolder>
class AssetSelector : public AssetKeys {
public:
    using HolderType = THolder;
    using AssetType = typename THolder::AssetType;

    int index = THolder::RandomIndex;

    AssetSelector() = default;
    AssetSelector(std::string Category, std::string ID, int Index = THolder::RandomIndex)
        : AssetKeys{std::move(Category), std::move(ID)}, index(Index) {}

    /// Looked up once: a random one stays the same until `Reset`, and so does a missing one. Copies of an object pick
    /// their own.
    const AssetType& Asset() const {
        if (!_isFetched) {
            if (!id.empty() && !category.empty())
                _cachedAsset = AssetRegistry::GetAssetFrom<THolder>(category, id, index);
            _isFetched = true;
        }
        return _cachedAsset;
    }
    /// The next `Asset` is looked up again if it is a random one, or in any case.
    void Reset(bool force = false) {
        if (force || index == THolder::RandomIndex) _isFetched = false;
    }
    /// Everything under its id.
    std::span<const AssetType> FetchArray_ID() const { return AssetRegistry::GetAssetArrayFrom<THolder>(category, id); }

private:
    mutable Fresh<AssetType> _cachedAsset;
    mutable Fresh<bool> _isFetched{false};
};

/// Names everything under an id.
template <class THolder>
class AssetSelectorArray : public AssetKeys {
public:
    using AssetType = typename THolder::AssetType;

    AssetSelectorArray() = default;
    AssetSelectorArray(std::string Category, std::string ID) : AssetKeys{std::move(Category), std::move(ID)} {}

    /// Looked up once, until `Refresh`.
    std::span<const AssetType> Assets() const {
        if (!_isFetched) {
            _cachedAssets = {};
            if (!id.empty() && !category.empty())
                _cachedAssets = AssetRegistry::GetAssetArrayFrom<THolder>(category, id);
            _isFetched = true;
        }
        return _cachedAssets;
    }
    void Refresh() { _isFetched = false; }

private:
    mutable std::span<const AssetType> _cachedAssets;
    mutable bool _isFetched = false;
};

}  // namespace game
