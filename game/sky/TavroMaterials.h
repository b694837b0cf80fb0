#pragma once
#include "engine/render/Material.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

#include <span>

namespace game {

/// Materials that a scene may change without changing them for everybody: it gets copies, the same for all who ask.
class TavroMaterials : public DataAsset {
public:
    std::vector<std::shared_ptr<Material>> materials;

    std::span<const std::shared_ptr<Material>> Materials();
    std::span<const std::shared_ptr<Material>> SharedMaterials() const { return materials; }
    void DisposeRuntime() { _instancedMaterials.clear(); }  ///< The next who asks gets new ones.

private:
    std::vector<std::shared_ptr<Material>> _instancedMaterials;
};

}  // namespace game
