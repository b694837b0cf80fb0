#pragma once
// What makes quarters differ at street level: one sees it from close by only.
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

enum class Furniture : uint8_t {
    // clang-format off
    Planter, Kiosk, CafeTable, FlowerBox, LifeguardTower, Signal, Pennants, Banner, Stall, Gravestone,
    Count,
    // clang-format on
};

struct FurnitureDesign {
    const char* Name;
    void (*Build)(Model& model);
    float Middle, End;  ///< Metres at which the plainer form takes over, and at which it is gone.
    bool CastsShadows;
    /// What somebody runs into.
    std::span<const engine::Bounds> Boxes;

    /// As it stands in the street; `InPieces` for what breaks.
    Model Make(DetailLevel level, Model::Build build = Model::Build::Whole) const;
    std::shared_ptr<engine::Mesh> Mesh(DetailLevel level) const;  ///< Near or middle; made once.
};
const FurnitureDesign& DesignOf(Furniture kind);

/// Colours each copy by its place.
std::shared_ptr<engine::Material> PropMaterial(Furniture kind);

}  // namespace content
