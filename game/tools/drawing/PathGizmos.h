#pragma once
// Ways that show themselves while their component is there.
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <utility>
#include <vector>

namespace engine {
class MeshRenderer;
struct MeshData;
}  // namespace engine

namespace game {

/// A way through places in the world, as a navigation query gives it.
class NavMeshPathContainer : public Component {
public:
    std::vector<Vec3> pathPoints;

private:
    void OnLateFrame() override;
};

/// The lowest edges of the mesh on its object: where something stands on the ground.
class MeshPathExtractor : public Component {
public:
    std::vector<std::pair<Vec3, Vec3>> extractedPathSegments;  ///< Seen from its object.

private:
    void OnLateFrame() override;
    void Extract(const MeshData& mesh);

    Ref<MeshRenderer> _meshFilter;
};

}  // namespace game
