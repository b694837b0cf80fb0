#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <vector>

namespace game {

/// A floor with openings: what its colliders are made from.
class PlaneHoleColliderAuthoring : public Component {
public:
    struct Hole {
        Vec2 center{0}, size{1};  ///< x and z in the plane.
    };
    Vec2 planeSize{10};              ///< x and z, around the object.
    float colliderYOffset = -0.25f;  ///< Of the colliders' middle,
    float colliderYSize = 0.5f;      ///< and their thickness.
    float minimumHoleSize = 0.1f;    ///< Smaller ones are closed.
    std::vector<Hole> holes;
    Ref<Transform> generatedColliders;  ///< They lie below this object.

    Vec2 PlaneSize() const { return glm::max(glm::abs(planeSize), Vec2(0.01f)); }
    void FitPlaneSizeToMesh();  ///< That of the `MeshRenderer` beside it.

    /// Covers the plane with boxes that leave the holes open, in place of those made before.
    void GenerateColliders();
};

}  // namespace game
