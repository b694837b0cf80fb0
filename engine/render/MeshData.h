#pragma once
// A mesh in plain memory: what content builds, what physics collides with, what the renderer draws.
#include "engine/core/Bounds.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

/// The bones that carry a vertex, and their shares. Unused places have share 0.
struct SkinWeights {
    std::array<uint16_t, 4> Bones{};
    std::array<float, 4> Shares{};
};

/// Where each vertex goes when the shape is worn whole (weight 100).
struct BlendShape {
    std::string Name;
    std::vector<Vec3> Moves;
    std::vector<Vec3> Turns;  ///< What is added to the normals; may be empty.
};

struct MeshData {
    /// A run of corners that is drawn with a material of its own.
    struct Submesh {
        uint32_t First = 0, Count = 0;
    };
    /// Eight bytes a vertex that only the material's shader understands: the windows of a wall, the cell of a fracture.
    using Traits = std::array<uint8_t, 8>;

    std::vector<Vec3> Positions;
    // Each of these is empty or as long as Positions.
    std::vector<Vec3> Normals;
    std::vector<float> Openness;  ///< Light from all around that reaches the vertex: 1 in the open, 0 in a hollow.
    std::vector<Vec2> Uvs;
    std::vector<Color> Colors;
    std::vector<Traits> Details;
    std::vector<SkinWeights> Weights;
    std::vector<BlendShape> BlendShapes;

    std::vector<Mat4> BindPoses;  ///< For each bone: from the mesh into the bone, as they stood when it was modelled.

    std::vector<uint32_t> Corners;   ///< Three a triangle, clockwise as seen from its front.
    std::vector<Submesh> Submeshes;  ///< Without any, all corners are one.

    size_t VertexCount() const { return Positions.size(); }
    size_t TriangleCount() const { return Corners.size() / 3; }
    size_t SubmeshCount() const { return Submeshes.empty() ? 1 : Submeshes.size(); }
    Submesh Part(size_t submesh) const {
        return Submeshes.empty() ? Submesh{0, uint32_t(Corners.size())} : Submeshes[submesh];
    }
    Bounds Measure() const;
    int FindBlendShape(std::string_view name) const;  ///< -1: none.

    void AddTriangle(uint32_t a, uint32_t b, uint32_t c) { Corners.insert(Corners.end(), {a, b, c}); }

    /// Joins another mesh to this one, made for the same bones. Submeshes join by their number, blend shapes by their
    /// name. What only one of the two has is filled up for the other: white, open, unmoved.
    void Append(const MeshData& other, const Mat4& placed = Mat4(1));
    /// Moves, turns, scales. Mirrored triangles are turned round, so that they still face outward.
    void Transform(const Mat4& by);
    /// Smooth ones: each vertex averages the triangles that use it.
    void RecalculateNormals();
    /// Gives each triangle corners of its own that look where it looks, for the cut-stone look.
    void Facet();

    /// What is wrong with it: lists of unequal length, corners beyond the last vertex, numbers that are none. Empty:
    /// nothing.
    std::string Fault() const;
};

/// The same thing with about `triangles` triangles. Outlines, seams between colours, hems, skin weights and blend
/// shapes stay as they are as long as possible; submeshes keep their numbers.
MeshData Simplified(const MeshData& mesh, size_t triangles);

}  // namespace engine
