#pragma once
#include "engine/scene/Resources.h"
#include "game/Game.h"

#include <vector>

namespace engine {
class Material;
}

namespace game {

/// What the city's buildings are made of.
class MaterialHolder : public DataAsset {
public:
    static constexpr const char* Path = "tables/BuildingMaterials";
    static Ref<MaterialHolder> Instance();  ///< Loaded by the first who asks; none if content has none.

    std::vector<std::shared_ptr<Material>> BuildingMaterials;
};

}  // namespace game
