#pragma once
#include <memory>

namespace engine {
class Mesh;
}

namespace content {

/// What stays of a building: 32 m across, z up, as heaps of rubble are laid.
const std::shared_ptr<engine::Mesh>& RubbleMesh();
const std::shared_ptr<engine::Mesh>& FarRubbleMesh();

}  // namespace content
