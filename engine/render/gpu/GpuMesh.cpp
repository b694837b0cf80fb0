#include "engine/render/gpu/GpuMesh.h"

#include "engine/core/Byte.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <map>

namespace engine::detail {

namespace {

struct FixedVertex {
    Vec2 Uv;
    uint32_t Color;
    MeshData::Traits Details;
};

uint32_t SignedByte(float value) {
    return uint8_t(int8_t(std::clamp(value, -1.f, 1.f) * 127 + std::copysign(0.5f, value)));
}

void WriteMoving(const MeshData& data, MovingVertex* to) {
    for (size_t i = 0; i < data.VertexCount(); ++i)
        to[i] = {data.Positions[i],
                 PackNormal(data.Normals.empty() ? Up : data.Normals[i], data.Openness.empty() ? 1 : data.Openness[i])};
}

GLuint NewBuffer(const void* data, size_t bytes) {
    GLuint name = 0;
    glGenBuffers(1, &name);
    glBindBuffer(GL_COPY_WRITE_BUFFER, name);
    glBufferData(GL_COPY_WRITE_BUFFER, GLsizeiptr(bytes), data, GL_STATIC_DRAW);
    return name;
}

/// The same for all meshes. See engine/render/shaders/Mesh.glsl.
GLuint NewLayout() {
    GLuint name = 0;
    glGenVertexArrays(1, &name);
    Gl::BindLayout(name);
    glVertexAttribFormat(0, 3, GL_FLOAT, GL_FALSE, offsetof(MovingVertex, Position));
    glVertexAttribIFormat(1, 1, GL_UNSIGNED_INT, offsetof(MovingVertex, Normal));
    glVertexAttribFormat(2, 2, GL_FLOAT, GL_FALSE, offsetof(FixedVertex, Uv));
    glVertexAttribIFormat(3, 1, GL_UNSIGNED_INT, offsetof(FixedVertex, Color));
    glVertexAttribIFormat(4, 2, GL_UNSIGNED_INT, offsetof(FixedVertex, Details));
    for (GLuint i = 0; i < 3; ++i) glVertexAttribFormat(5 + i, 4, GL_FLOAT, GL_FALSE, i * sizeof(Vec4));
    for (GLuint i = 0; i < 4; ++i) glVertexAttribIFormat(8 + i, 4, GL_UNSIGNED_INT, i * 16);
    constexpr GLuint bindings[] = {VertexBinding::Moving,  VertexBinding::Moving,  VertexBinding::Fixed,
                                   VertexBinding::Fixed,   VertexBinding::Fixed,   VertexBinding::Places,
                                   VertexBinding::Places,  VertexBinding::Places,  VertexBinding::Numbers,
                                   VertexBinding::Numbers, VertexBinding::Numbers, VertexBinding::Numbers};
    for (GLuint i = 0; i < std::size(bindings); ++i) {
        glVertexAttribBinding(i, bindings[i]);
        glEnableVertexAttribArray(i);
    }
    glVertexBindingDivisor(VertexBinding::Places, 1);
    glVertexBindingDivisor(VertexBinding::Numbers, 1);
    return name;
}

/// Adds the triangles that are left when points that stand together become one of them. Those of cloth move too much:
/// they stand together where they have the same place on it.
void AddCoarse(const MeshData& data, bool isCloth, float cell, std::vector<uint32_t>& corners,
               std::vector<MeshData::Submesh>& parts) {
    const Vec3 low = isCloth ? Vec3(0) : data.Measure().Min();
    const auto placeOf = [&](uint32_t i) {
        const glm::u64vec3 at(((isCloth ? Vec3(data.Uvs[i], 0) : data.Positions[i]) - low) / cell);
        uint64_t movesWith = 0;  // a bone, or a cell of what breaks
        if (!data.Weights.empty()) {
            const SkinWeights& weights = data.Weights[i];
            movesWith = weights.Bones[size_t(std::ranges::max_element(weights.Shares) - weights.Shares.begin())];
        } else if (!data.Details.empty())
            movesWith = uint64_t(data.Details[i][6]) | uint64_t(data.Details[i][7]) << 8;
        return (at.x & 0xFFFF) << 48 | (at.y & 0xFFFF) << 32 | (at.z & 0xFFFF) << 16 | movesWith;
    };
    std::vector<std::pair<uint64_t, uint32_t>> standing(data.VertexCount());
    for (uint32_t i = 0; i < standing.size(); ++i) standing[i] = {placeOf(i), i};
    std::ranges::sort(standing);
    std::vector<uint32_t> leader(standing.size());
    for (size_t i = 0, first = 0; i < standing.size(); ++i) {
        if (standing[i].first != standing[first].first) first = i;
        leader[standing[i].second] = standing[first].second;
    }
    for (size_t i = 0; i < data.SubmeshCount(); ++i) {
        const MeshData::Submesh whole = data.Part(i);
        const auto first = uint32_t(corners.size());
        for (uint32_t at = whole.First; at + 2 < whole.First + whole.Count; at += 3) {
            const uint32_t a = leader[data.Corners[at]], b = leader[data.Corners[at + 1]],
                           c = leader[data.Corners[at + 2]];
            if (a != b && b != c && c != a) corners.insert(corners.end(), {a, b, c});
        }
        parts.push_back({first, uint32_t(corners.size()) - first});
    }
}

}  // namespace

uint32_t PackNormal(Vec3 n, float openness) {
    return SignedByte(n.x) | SignedByte(n.y) << 8 | SignedByte(n.z) << 16 | SignedByte(openness) << 24;
}

uint32_t PackColor(const Vec4& c) { return ToBytes(Color::From(c)); }

GpuMesh::GpuMesh() {
    static int serials = 0;
    _serial = ++serials;
}

GpuMesh::Drawable GpuMesh::Of(const Mesh& mesh) {
    GpuMesh& gpu = mesh.Gpu();
    if (!gpu._layout) gpu.Send(mesh.Data());
    const int cornerSize = gpu._cornerType == GL_UNSIGNED_SHORT ? 2 : 4;
    if (!gpu._isMoving) return {gpu._layout, gpu._moving, 0, gpu._cornerType, cornerSize};
    if (gpu._frame != FrameMemory::Frame()) {
        gpu._frame = FrameMemory::Frame();
        gpu._room = FrameMemory::Take(mesh.Data().VertexCount() * sizeof(MovingVertex));
        WriteMoving(mesh.Data(), reinterpret_cast<MovingVertex*>(gpu._room.Memory));
    }
    return {gpu._layout, gpu._room.Buffer, gpu._room.Offset, gpu._cornerType, cornerSize};
}

MeshData::Submesh GpuMesh::Part(const Mesh& mesh, size_t submesh, Detail detail) {
    const std::vector<MeshData::Submesh>& coarse = mesh.Gpu()._coarse;
    if (detail == Detail::Full || coarse.empty()) return mesh.Data().Part(submesh);
    const size_t kind = size_t(detail) - size_t(Detail::Shadow);
    return coarse[kind * mesh.Data().SubmeshCount() + submesh];
}

void GpuMesh::Send(const MeshData& data) {
    _layout = NewLayout();

    std::vector<FixedVertex> fixed(data.VertexCount());
    for (size_t i = 0; i < fixed.size(); ++i)
        fixed[i] = {data.Uvs.empty() ? Vec2(0) : data.Uvs[i], data.Colors.empty() ? ~0u : PackColor(data.Colors[i]),
                    data.Details.empty() ? MeshData::Traits{} : data.Details[i]};
    _fixed = NewBuffer(fixed.data(), fixed.size() * sizeof(FixedVertex));
    glBindVertexBuffer(VertexBinding::Fixed, _fixed, 0, sizeof(FixedVertex));
    // Most shaders read no numbers, but drivers may refuse a draw, or crash, when what is switched on has no buffer.
    glBindVertexBuffer(VertexBinding::Numbers, _fixed, 0, sizeof(FixedVertex));

    if (!_isMoving) {
        std::vector<MovingVertex> moving(data.VertexCount());
        WriteMoving(data, moving.data());
        _moving = NewBuffer(moving.data(), moving.size() * sizeof(MovingVertex));
    }

    // Metres: half a texel of the near map, two, and one of the next map.
    constexpr float Cells[] = {0.05f, 0.2f, 0.5f}, CellsOfCloth[] = {1 / 16.f, 1 / 8.f, 1 / 4.f};
    constexpr size_t Worthwhile = 100;  // triangles
    const bool isCloth = _isMoving && !data.Uvs.empty();
    std::vector<uint32_t> all = data.Corners;
    _coarse.clear();
    if ((isCloth || !_isMoving) && data.TriangleCount() >= Worthwhile)
        for (const float cell : isCloth ? CellsOfCloth : Cells) AddCoarse(data, isCloth, cell, all, _coarse);
    if (data.VertexCount() <= 0xFFFF) {
        const std::vector<uint16_t> corners(all.begin(), all.end());
        _corners = NewBuffer(corners.data(), corners.size() * 2);
        _cornerType = GL_UNSIGNED_SHORT;
    } else {
        _corners = NewBuffer(all.data(), all.size() * 4);
        _cornerType = GL_UNSIGNED_INT;
    }
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _corners);  // becomes part of the layout
}

void GpuMesh::Forget() {
    Gl::Drop(Gl::Kind::VertexArray, std::exchange(_layout, 0));
    Gl::Drop(Gl::Kind::Buffer, std::exchange(_moving, 0));
    Gl::Drop(Gl::Kind::Buffer, std::exchange(_fixed, 0));
    Gl::Drop(Gl::Kind::Buffer, std::exchange(_corners, 0));
    _frame = -1;
}

}  // namespace engine::detail
