#include "engine/render/Mesh.h"

#include "engine/core/Log.h"
#include "engine/render/gpu/GpuMesh.h"

#include <algorithm>

namespace engine {

Mesh::Mesh(MeshData data, std::string name) : _name(std::move(name)), _gpu(std::make_unique<detail::GpuMesh>()) { SetData(std::move(data)); }
Mesh::~Mesh() = default;
std::shared_ptr<Mesh> Mesh::Create(MeshData data, std::string name) { return std::make_shared<Mesh>(std::move(data), std::move(name)); }

void Mesh::SetData(MeshData data) {
    if (const std::string fault = data.Fault(); !fault.empty()) {
        Log::Error("mesh ", _name, ": ", fault);
        data = {};
    }
    if (data.Normals.empty()) data.RecalculateNormals();
    _data = std::move(data);
    _bounds = _data.Measure();
    _gpu->Forget();
}

void Mesh::SetVertices(std::span<const Vec3> positions, std::span<const Vec3> normals) {
    if (positions.size() != _data.VertexCount() || (!normals.empty() && normals.size() != positions.size()))
        return Log::Error("mesh ", _name, " has ", _data.VertexCount(), " vertices, not ", positions.size());
    std::ranges::copy(positions, _data.Positions.begin());
    if (normals.empty()) _data.RecalculateNormals();
    else std::ranges::copy(normals, _data.Normals.begin());
    _bounds = _data.Measure();
    _gpu->Move();
}

}  // namespace engine
