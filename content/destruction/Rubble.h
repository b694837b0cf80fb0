#pragma once
#include <memory>

namespace engine {
class Mesh;
struct MeshData;
}  // namespace engine

namespace content {

/// What stays of a building: 32 m across, z up, as heaps of rubble are laid.
const std::shared_ptr<engine::Mesh>& RubbleMesh();
const std::shared_ptr<engine::Mesh>& FarRubbleMesh();
/// What one walks on. Between its slabs somebody would be caught.
std::shared_ptr<const engine::MeshData> RubbleGround();

}  // namespace content
