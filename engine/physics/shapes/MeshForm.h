#pragma once
// What a mesh is for collisions, made once for all colliders that show it at the same scale.
#include "engine/physics/shapes/Convex.h"
#include "engine/physics/shapes/Tree.h"
#include "engine/render/MeshData.h"

#include <memory>

namespace engine::physics {

struct MeshRayHit {
    float Distance = 0;
    Vec3 Normal{0};
    Vec2 Uv{0};
};

class MeshForm {
public:
    /// None when the mesh has nothing to touch.
    static std::shared_ptr<const MeshForm> Of(const std::shared_ptr<const MeshData>& mesh, Vec3 scale, bool asHull);

    MeshForm(std::shared_ptr<const MeshData> mesh, Vec3 scale, bool asHull);

    const Box& Bounds() const { return _bounds; }
    /// The corners of the hull; empty when it is to be taken triangle by triangle.
    std::span<const Vec3> Hull() const { return _hull; }

    struct Triangle {
        Vec3 Corners[3];
        Vec3 Front() const { return glm::cross(Corners[1] - Corners[0], Corners[2] - Corners[0]); }
    };
    Triangle At(uint32_t triangle) const;
    template <class Visit>
    void InRegion(const Box& region, Visit&& visit) const {  // visit(number)
        _index.Overlap(region, visit);
    }
    /// The triangles that a box of this half size may meet on its way; `visit(number)` may shorten `length`.
    template <class Visit>
    void AlongLine(Vec3 from, Vec3 direction, Vec3 halfSize, const float& length, Visit&& visit) const {
        _index.Cast(from, direction, halfSize, length, visit);
    }
    bool CastRay(Vec3 from, Vec3 direction, float length, bool alsoFromBehind, MeshRayHit& hit) const;

private:
    void MakeHull();

    std::shared_ptr<const MeshData> _mesh;
    bool _isMirrored;  ///< The scale turned all triangles round.
    std::vector<Vec3> _corners, _hull;
    Tree<uint32_t> _index;
    Box _bounds;
};

}  // namespace engine::physics
