#pragma once
// What makes quarters differ at street level: one sees it from close by only, and it never breaks.
#include "content/modelling/Model.h"

#include <memory>
#include <span>

namespace engine {
class Material;
class Mesh;
}  // namespace engine

namespace content {

enum class Furniture : uint8_t {
    Planter,
    Kiosk,
    CafeTable,
    FlowerBox,
    LifeguardTower,
    GreenSignal,
    RedSignal,
    Pennants,
    Count
};

std::shared_ptr<engine::Mesh> MeshOf(Furniture kind);
/// Whether it stands in people's way.
inline bool IsSolid(Furniture kind) { return kind < Furniture::GreenSignal; }
/// Colours each copy by its place.
std::shared_ptr<engine::Material> FurnitureMaterial();

}  // namespace content
