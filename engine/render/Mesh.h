#pragma once
#include "engine/render/MeshData.h"

#include <memory>
#include <span>

namespace engine {

namespace detail {
class GpuMesh;
}

/// A mesh that can be drawn, shared by all that show it. It keeps its data in memory for colliders, baking and
/// simplification; the first draw sends it to the graphics card.
class Mesh {
public:
    explicit Mesh(MeshData data, std::string name = {});
    static std::shared_ptr<Mesh> Create(MeshData data, std::string name = {});
    Mesh(const Mesh&) = delete;
    ~Mesh();

    const std::string& Name() const { return _name; }
    const MeshData& Data() const { return _data; }
    const engine::Bounds& Bounds() const { return _bounds; }
    size_t SubmeshCount() const { return _data.SubmeshCount(); }

    /// Replaces everything.
    void SetData(MeshData data);
    /// For what moves in each frame: a cape, waves. Goes to the graphics card without waiting for what is being drawn.
    /// Without normals these are averaged from the triangles; without openness it stays as it was.
    void SetVertices(std::span<const Vec3> positions, std::span<const Vec3> normals = {},
                     std::span<const float> openness = {});

    /// What each bone carries, in the bone's own space; extents are negative where it carries nothing.
    const std::vector<engine::Bounds>& BoneBounds() const { return _boneBounds; }

    detail::GpuMesh& Gpu() const { return *_gpu; }

private:
    std::string _name;
    MeshData _data;
    engine::Bounds _bounds;
    std::vector<engine::Bounds> _boneBounds;
    std::unique_ptr<detail::GpuMesh> _gpu;
};

}  // namespace engine
