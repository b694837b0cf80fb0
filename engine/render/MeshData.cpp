/*
 * Joins, moves, facets, measures and checks the plain lists of a mesh. A list beside Positions is
 * either empty or just as long, and entry i of each belongs to vertex i; the helpers keep to that.
 * Three corners in a row make a triangle, and their order decides which way it faces.
 */
#include "engine/render/MeshData.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float Open = 1;

/// Joins two lists that stand beside positions; whoever has none gets `filling` for each of his vertices.
template <class T>
void Join(std::vector<T>& list, size_t had, const std::vector<T>& other, size_t adds, const T& filling) {
    if (list.empty() && other.empty()) return;
    // Fills up a list that was missing here, so that the other's entries land beside their own
    // vertices. With 4 vertices here and 3 there, an empty list gets 4 fillings, then the 3
    // entries.
    list.resize(had, filling);
    if (other.empty())
        list.resize(had + adds, filling);
    else
        list.insert(list.end(), other.begin(), other.end());
}

void JoinShapes(MeshData& mesh, const MeshData& other) {
    const size_t had = mesh.VertexCount(), adds = other.VertexCount();
    // Shapes meet by name. One that only the other mesh has starts with a zero move for each
    // vertex that is already here.
    for (const BlendShape& shape : other.BlendShapes)
        if (mesh.FindBlendShape(shape.Name) < 0) mesh.BlendShapes.push_back({shape.Name, std::vector<Vec3>(had), {}});
    for (BlendShape& shape : mesh.BlendShapes) {
        const int at = other.FindBlendShape(shape.Name);
        static const std::vector<Vec3> none;
        Join(shape.Turns, had, at < 0 ? none : other.BlendShapes[size_t(at)].Turns, adds, Vec3(0));
        Join(shape.Moves, had, at < 0 ? none : other.BlendShapes[size_t(at)].Moves, adds, Vec3(0));
        // Join leaves the moves empty if neither side has some, as when this mesh has a shape but
        // no vertices yet. Fault wants one for each vertex; turns may stay empty.
        shape.Moves.resize(had + adds, Vec3(0));
    }
}

/// Submesh by submesh.
void JoinCorners(MeshData& mesh, const MeshData& other) {
    const uint32_t had = uint32_t(mesh.VertexCount());
    std::vector<uint32_t> corners;
    std::vector<MeshData::Submesh> parts;
    const auto add = [&corners](const MeshData& from, size_t part, uint32_t shift) {
        if (part >= from.SubmeshCount()) return;
        const MeshData::Submesh run = from.Part(part);
        for (uint32_t i = 0; i < run.Count; ++i) corners.push_back(from.Corners[run.First + i] + shift);
    };
    // With parts of 6 and 3 corners here and a single one of 12 there, the first part becomes {0,
    // 18} and the second {18, 3}.
    for (size_t part = 0; part < std::max(mesh.SubmeshCount(), other.SubmeshCount()); ++part) {
        const uint32_t first = uint32_t(corners.size());
        add(mesh, part, 0);
        // The other's vertices will lie behind those of this mesh: with 4 here, its corner 2
        // becomes 6.
        add(other, part, had);
        parts.push_back({first, uint32_t(corners.size()) - first});
    }
    mesh.Corners = std::move(corners);
    if (parts.size() == 1) parts.clear();
    mesh.Submeshes = std::move(parts);
}

/// Normals go by the inverse transpose, so that they stay upright on what is scaled unevenly.
Mat3 ForNormals(const Mat4& m) {
    const Mat3 axes(m);
    // A matrix that flattens has no inverse, so its plain axes must do. Scaled by (2, 1, 1), a
    // normal (1, 1, 0) becomes (0.5, 1, 0) before it is made unit length.
    return glm::determinant(axes) == 0 ? axes : glm::transpose(glm::inverse(axes));
}

// Entry i of the result is the old entry from[i], so one that is named several times is repeated.
// An empty list stays empty.
template <class T>
void Pick(std::vector<T>& list, const std::vector<uint32_t>& from) {
    if (list.empty()) return;
    std::vector<T> picked;
    picked.reserve(from.size());
    for (uint32_t i : from) picked.push_back(list[i]);
    list = std::move(picked);
}

}  // namespace

Bounds MeshData::Measure() const {
    if (Positions.empty()) return {};
    // Starts at a real point: starting at zero would draw the origin into every box.
    Vec3 low = Positions[0], high = low;
    for (Vec3 p : Positions) {
        low = glm::min(low, p);
        high = glm::max(high, p);
    }
    return Bounds::Between(low, high);
}

int MeshData::FindBlendShape(std::string_view name) const {
    for (size_t i = 0; i < BlendShapes.size(); ++i)
        if (BlendShapes[i].Name == name) return int(i);
    return -1;
}

void MeshData::Append(const MeshData& other, const Mat4& placed) {
    if (placed != Mat4(1)) {
        // Works on a copy, as the other mesh must stay where it is.
        MeshData moved = other;
        moved.Transform(placed);
        return Append(moved);
    }
    const size_t had = VertexCount(), adds = other.VertexCount();
    // When only one side has normals, the other's are worked out from its triangles, as a filling
    // would light them wrongly. A side without vertices needs none.
    if (Normals.empty() != other.Normals.empty() && had && adds) {
        if (Normals.empty())
            RecalculateNormals();
        else {
            MeshData withNormals = other;
            withNormals.RecalculateNormals();
            return Append(withNormals);
        }
    }

    Join(Normals, had, other.Normals, adds, Up);
    Join(Openness, had, other.Openness, adds, Open);
    Join(Uvs, had, other.Uvs, adds, Vec2(0));
    Join(Colors, had, other.Colors, adds, White);
    Join(Details, had, other.Details, adds, Traits{});
    // Vertices without weights hang wholly on bone 0.
    Join(Weights, had, other.Weights, adds, SkinWeights{{}, {1, 0, 0, 0}});
    // Bone numbers are not shifted. If both have bind poses, this mesh's stay, so both must number
    // their bones alike.
    if (BindPoses.empty()) BindPoses = other.BindPoses;

    JoinShapes(*this, other);
    JoinCorners(*this, other);
    // Positions come last: the joins above take the old vertex count from them.
    Positions.insert(Positions.end(), other.Positions.begin(), other.Positions.end());
}

void MeshData::Transform(const Mat4& by) {
    for (Vec3& p : Positions) p = TransformPoint(by, p);
    const Mat3 forNormals = ForNormals(by);
    for (Vec3& n : Normals) n = Normalised(forNormals * n);
    for (BlendShape& shape : BlendShapes) {
        for (Vec3& move : shape.Moves) move = TransformVector(by, move);
        // Not normalised, unlike the normals: a turn may be zero, and its length counts.
        for (Vec3& turn : shape.Turns) turn = forNormals * turn;
    }
    if (!BindPoses.empty()) {
        // Undoes the move before the old pose applies, so each vertex keeps its place in the space
        // of its bone. It takes a matrix that can be inverted.
        const Mat4 back = glm::inverse(by);
        for (Mat4& pose : BindPoses) pose = pose * back;
    }
    // A mirroring matrix, such as a scale of (-1, 1, 1), turns triangles inside out. Swapping two
    // corners, 0 1 2 to 0 2 1, turns them back.
    if (glm::determinant(Mat3(by)) < 0)
        for (size_t i = 0; i + 2 < Corners.size(); i += 3) std::swap(Corners[i + 1], Corners[i + 2]);
}

void MeshData::RecalculateNormals() {
    Normals.assign(VertexCount(), Vec3(0));
    for (size_t i = 0; i + 2 < Corners.size(); i += 3) {
        const uint32_t a = Corners[i], b = Corners[i + 1], c = Corners[i + 2];
        // Left at its length, twice the triangle's area, so that large triangles count for more:
        // legs of 1 and 1 at a right angle give 1, legs of 2 and 2 give 4.
        const Vec3 byArea = glm::cross(Positions[b] - Positions[a], Positions[c] - Positions[a]);
        Normals[a] += byArea;
        Normals[b] += byArea;
        Normals[c] += byArea;
    }
    for (Vec3& n : Normals) {
        const float length = glm::length(n);
        // Up stands in for vertices without a triangle, or whose triangles have no area or cancel
        // out; dividing by zero would give no number.
        n = length > 0 ? n / length : Up;
    }
}

// Gives each corner a vertex of its own, so that no normal is averaged across an edge: a cube of 8
// vertices and 36 corners ends with 36 vertices.
void MeshData::Facet() {
    const std::vector<uint32_t> from = Corners;
    Pick(Positions, from);
    Pick(Openness, from);
    Pick(Uvs, from);
    Pick(Colors, from);
    Pick(Details, from);
    Pick(Weights, from);
    for (BlendShape& shape : BlendShapes) {
        Pick(shape.Moves, from);
        shape.Turns.clear();
    }
    // The number and order of corners stay, so the submeshes still fit. The normals have to wait
    // for this, as they read the new corners.
    for (size_t i = 0; i < Corners.size(); ++i) Corners[i] = uint32_t(i);
    RecalculateNormals();
}

// Gives the first fault found, or an empty string when there is none.
std::string MeshData::Fault() const {
    const size_t n = VertexCount();
    const auto fits = [n](const auto& list) { return list.empty() || list.size() == n; };
    if (!fits(Normals) || !fits(Openness) || !fits(Uvs) || !fits(Colors) || !fits(Details) || !fits(Weights))
        return "a list is not as long as Positions";
    for (const BlendShape& shape : BlendShapes)
        if (shape.Moves.size() != n || !fits(shape.Turns))
            return "blend shape " + shape.Name + " has not one move for each vertex";
    if (Corners.size() % 3 != 0) return "the corners are no whole triangles";
    for (uint32_t c : Corners)
        if (c >= n) return "a corner names vertex " + std::to_string(c) + " of " + std::to_string(n);
    // Added as size_t, because 32 bits could wrap round: 4294967295 + 2 would become 1 and pass.
    for (const Submesh& part : Submeshes)
        if (size_t(part.First) + part.Count > Corners.size()) return "a submesh reaches beyond the corners";
    for (Vec3 p : Positions)
        if (!IsFinite(p)) return "a position is no number";
    for (const SkinWeights& w : Weights)
        for (int i = 0; i < 4; ++i)
            if (w.Shares[size_t(i)] > 0 && w.Bones[size_t(i)] >= BindPoses.size())
                return "a weight names a bone without a bind pose";
    return {};
}

}  // namespace engine
