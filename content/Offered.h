#pragma once
// How content gives the game what it asks for by a path or by category and id. A path is a folder that tells what the
// thing is, and its name: "sounds/hero/punch", "tables/LayerDatabase", "holders/PrefabHolder/effects".
#include "game/foundation/assets/AssetRegistry.h"

namespace content {

/// A data asset, made when somebody first asks for it:
///
///     const Offered Added{"tables/LayerDatabase", MakeLayers};
struct Offered {
    Offered(std::string path, std::function<std::shared_ptr<engine::DataAsset>()> make) {
        engine::Resources::Register(std::move(path), std::move(make));
    }
};

/// Everything of one kind and category, by id:
///
///     const Category<game::PrefabHolder> Added{"marker", MakeMarkers};
template <class THolder>
struct Category : Offered {
    using Containers = std::vector<typename THolder::Container>;

    Category(std::string_view name, Containers (*make)())
        : Offered(game::AssetRegistry::PathOf<THolder>(name), [make] {
              const auto holder = std::make_shared<THolder>();
              holder->containers = make();
              return holder;
          }) {}
};

}  // namespace content
