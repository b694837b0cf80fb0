#pragma once
#include "engine/core/Text.h"
#include "game/foundation/assets/AssetHolder.h"

#include <memory>

namespace game {

/// Finds the holders of content by their type and category. Each is loaded once and stays for the whole run.
class AssetRegistry {
public:
    /// Where content registers a holder: "holders/PrefabHolder/effects".
    template <class THolder>
    static std::string PathOf(std::string_view category) {
        constexpr std::string_view type = TypeName<THolder>();
        return Concat("holders/", type.substr(type.rfind(':') + 1), "/", category);
    }

    /// None, with an error in the log, when there is no such category.
    template <class THolder>
    static std::shared_ptr<THolder> GetCategory(std::string_view categoryName) {
        static std::map<std::string, std::shared_ptr<THolder>, std::less<>> holders;
        if (const auto found = holders.find(categoryName); found != holders.end()) return found->second;
        const std::string path = PathOf<THolder>(categoryName);
        const std::shared_ptr<THolder> holder = Resources::Load<THolder>(path);
        if (holder)
            holders.emplace(categoryName, holder);
        else
            Log::Error("no content at ", path);
        return holder;
    }

    template <class THolder>
    static typename THolder::AssetType GetAssetFrom(std::string_view categoryName, std::string_view assetID,
                                                    int index = THolder::RandomIndex) {
        const std::shared_ptr<THolder> holder = GetCategory<THolder>(categoryName);
        if (holder) return holder->GetAsset(assetID, index);
        return {};
    }

    /// Everything under the id.
    template <class THolder>
    static std::span<const typename THolder::AssetType> GetAssetArrayFrom(std::string_view categoryName,
                                                                          std::string_view assetID) {
        const std::shared_ptr<THolder> holder = GetCategory<THolder>(categoryName);
        if (holder) return holder->GetAssetArray(assetID);
        return {};
    }

    /// The same as `GetAssetFrom`, for those who cannot go on without: `wanted` tells the log what was to happen.
    template <class THolder>
    static typename THolder::AssetType GetAssetOrWarn(std::string_view wanted, std::string_view categoryName,
                                                      std::string_view assetID, int index) {
        const auto asset = GetAssetFrom<THolder>(categoryName, assetID, index);
        if (!asset) Log::Warning(wanted, categoryName, " / ", assetID);
        return asset;
    }
};

}  // namespace game
