/*
 * Keeps a mesh's data together with what is derived from it: normals, bounds and the boxes of its
 * bones. SetData checks and replaces everything, while SetVertices only overwrites the lists of a
 * mesh whose vertex count stays. Both tell GpuMesh at the end, when the data is complete.
 */
#include "engine/render/Mesh.h"

#include "engine/core/Log.h"
#include "engine/render/gpu/GpuMesh.h"

#include <algorithm>

namespace engine {

namespace {

std::vector<Bounds> MeasureBones(const MeshData& data) {
    std::vector<Bounds> bounds(data.BindPoses.size(), {Vec3(0), Vec3(-1)});
    for (size_t i = 0; i < data.Weights.size(); ++i)
        for (size_t k = 0; k < 4; ++k) {
            // Bones without a share are skipped before their number is used, since Fault checks
            // only the numbers of those with one.
            if (data.Weights[i].Shares[k] <= 0) continue;
            const size_t bone = data.Weights[i].Bones[k];
            const Vec3 point = TransformPoint(data.BindPoses[bone], data.Positions[i]);
            // A negative extent marks a bone that has no point yet. Its first point makes a box of
            // no size there, which later ones widen.
            if (bounds[bone].Extents.x < 0)
                bounds[bone] = {point, Vec3(0)};
            else
                bounds[bone].Include(point);
        }
    return bounds;
}

}  // namespace

Mesh::Mesh(MeshData data, std::string name) : _name(std::move(name)), _gpu(std::make_unique<detail::GpuMesh>()) {
    SetData(std::move(data));
}
Mesh::~Mesh() = default;
std::shared_ptr<Mesh> Mesh::Create(MeshData data, std::string name) {
    return std::make_shared<Mesh>(std::move(data), std::move(name));
}

void Mesh::SetData(MeshData data) {
    if (const std::string fault = data.Fault(); !fault.empty()) {
        Log::Error("mesh ", _name, ": ", fault);
        // Faulty data leaves an empty mesh. The steps below use corners and bone numbers as
        // indices without checking them again.
        data = {};
    }
    if (data.Normals.empty()) data.RecalculateNormals();
    _data = std::move(data);
    _bounds = _data.Measure();
    _boneBounds = MeasureBones(_data);
    _gpu->Forget();
}

void Mesh::SetVertices(std::span<const Vec3> positions, std::span<const Vec3> normals,
                       std::span<const float> openness) {
    // The copies below write into lists of the old length, so any other count is turned down
    // before anything has changed.
    if (positions.size() != _data.VertexCount() || (!normals.empty() && normals.size() != positions.size()) ||
        (!openness.empty() && openness.size() != positions.size()))
        return Log::Error("mesh ", _name, " has ", _data.VertexCount(), " vertices, not ", positions.size());
    std::ranges::copy(positions, _data.Positions.begin());
    // Needs the new positions, so it comes after they are copied.
    if (normals.empty())
        _data.RecalculateNormals();
    else
        std::ranges::copy(normals, _data.Normals.begin());
    if (!openness.empty()) _data.Openness.assign(openness.begin(), openness.end());
    _bounds = _data.Measure();
    _gpu->Move();
}

}  // namespace engine
