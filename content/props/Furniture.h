#pragma once
// What makes quarters differ at street level: one sees it from close by only, and it never breaks.
#include "content/modelling/Model.h"
#include "engine/core/Bounds.h"

#include <memory>
#include <span>

namespace engine {
class Material;
class Mesh;
}  // namespace engine

namespace content {

using modelling::DetailLevel, modelling::Model;

enum class Furniture : uint8_t { Planter, Kiosk, CafeTable, FlowerBox, LifeguardTower, Signal, Pennants, Count };

struct FurnitureDesign {
    void (*Build)(Model& model);
    float Middle, End;  ///< Metres at which the plainer form takes over, and at which it is gone.
    bool CastsShadows;
    /// What somebody runs into.
    std::span<const engine::Bounds> Boxes;

    std::shared_ptr<engine::Mesh> Mesh(DetailLevel level) const;  ///< Near or middle; made once.
};
const FurnitureDesign& DesignOf(Furniture kind);

/// Colours each copy by its place.
std::shared_ptr<engine::Material> FurnitureMaterial();

}  // namespace content
