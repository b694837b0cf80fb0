/*
 * Prepares a mesh at one scale for collisions, in one of two forms: a small set of outer corners
 * for a convex hull, or an index of its triangles. `Of` hands out shared forms, and the
 * constructor does the work once. `At` and `CastRay` belong to the triangle form, since `MakeHull`
 * empties the corners that they read.
 */
#include "engine/physics/shapes/MeshForm.h"

#include <map>
#include <tuple>

namespace engine::physics {

std::shared_ptr<const MeshForm> MeshForm::Of(const std::shared_ptr<const MeshData>& mesh, Vec3 scale, bool asHull) {
    if (!mesh || mesh->Positions.empty()) return {};
    using Key = std::tuple<const MeshData*, float, float, float, bool>;
    // Weak, so that a form lives only as long as someone holds it. A living form holds its mesh
    // too, so the address in its key can't pass to another mesh meanwhile.
    static std::map<Key, std::weak_ptr<const MeshForm>> forms;
    std::weak_ptr<const MeshForm>& known = forms[{mesh.get(), scale.x, scale.y, scale.z, asHull}];
    if (auto form = known.lock()) return form;
    const auto form = std::make_shared<const MeshForm>(mesh, scale, asHull);
    known = form;
    // Runs after the new form is entered, or its own empty entry would be swept out as well.
    std::erase_if(forms, [](const auto& entry) { return entry.second.expired(); });
    return form;
}

// Needs at least one position, which `Of` makes sure of. An odd number of negative scales, such as
// (-1, 1, 1), mirrors the mesh.
MeshForm::MeshForm(std::shared_ptr<const MeshData> mesh, Vec3 scale, bool asHull)
    : _mesh(std::move(mesh)), _isMirrored(scale.x * scale.y * scale.z < 0) {
    _corners.reserve(_mesh->Positions.size());
    for (const Vec3& position : _mesh->Positions) _corners.push_back(position * scale);
    _bounds = {_corners[0], _corners[0]};
    for (const Vec3& corner : _corners) _bounds = _bounds + Box{corner, corner};
    if (asHull) {
        MakeHull();
        return;
    }
    for (uint32_t i = 0; i < _mesh->TriangleCount(); ++i) {
        const Triangle triangle = At(i);
        const Vec3 front = triangle.Front();
        // Without a surface there is no normal to work with. Being left out of the index, such a
        // triangle never reaches a visitor; the others keep their numbers from the mesh.
        if (glm::dot(front, front) < 1e-16f) continue;  // no surface
        const auto& [a, b, c] = triangle.Corners;
        _index.Add(i, {glm::min(a, glm::min(b, c)), glm::max(a, glm::max(b, c))});
    }
}

/// The outermost corners in many directions: exact for boxes and simple rocks, and never more than solvers like.
void MeshForm::MakeHull() {
    std::vector<Vec3> directions;
    // All sides, edges and corners of a cube; number 13 would be (0, 0, 0).
    for (int i = 0; i < 27; ++i)
        if (i != 13) directions.push_back(Vec3(i % 3 - 1, i / 3 % 3 - 1, i / 9 - 1));
    constexpr int Spread = 80;
    for (int i = 0; i < Spread; ++i) {
        // Winds down a sphere from y = 0.9875 to -0.9875. With the 26 above that makes 106
        // directions, and so at most 106 corners.
        const float y = 1 - (2 * i + 1.f) / Spread, around = float(i) * 2.39996323f, level = std::sqrt(1 - y * y);
        directions.push_back({std::cos(around) * level, y, std::sin(around) * level});
    }
    const Vec3 size = glm::max(_bounds.Max - _bounds.Min, Vec3(1e-4f));
    std::vector<bool> taken(_corners.size());
    for (const Vec3& direction : directions) {
        // For a box 10 long and 0.1 high, (1, 1) becomes (0.1, 10), and both sides weigh the same.
        // The lower limit of `size` keeps a flat mesh from dividing by zero.
        const Vec3 towards = direction / size;  // flat and long shapes keep their corners too
        size_t best = 0;
        for (size_t i = 1; i < _corners.size(); ++i)
            if (glm::dot(_corners[i] - _corners[best], towards) > 0) best = i;
        if (!taken[best]) _hull.push_back(_corners[best]);
        taken[best] = true;
    }
    _corners.clear();
}

MeshForm::Triangle MeshForm::At(uint32_t triangle) const {
    const uint32_t* corners = &_mesh->Corners[triangle * 3];
    // Mirroring reverses the order of the corners; swapping two of them makes `Front` point
    // outwards again.
    return {{_corners[corners[0]], _corners[corners[_isMirrored ? 2 : 1]], _corners[corners[_isMirrored ? 1 : 2]]}};
}

bool MeshForm::CastRay(Vec3 from, Vec3 direction, float length, bool alsoFromBehind, MeshRayHit& hit) const {
    bool met = false;
    _index.Cast(from, direction, Vec3(0), length, [&](uint32_t number) {
        const Triangle triangle = At(number);
        const dvec3 a(triangle.Corners[0]), ab = dvec3(triangle.Corners[1]) - a, ac = dvec3(triangle.Corners[2]) - a;
        const dvec3 front = glm::cross(ab, ac), way(direction), start = dvec3(from) - a;
        const double against = -glm::dot(way, front);
        if (against == 0 || (against < 0 && !alsoFromBehind)) return;
        const double along = glm::dot(start, front) / against;
        if (along < 0 || along > length) return;
        // A hair beyond the edges counts, so that no ray slips through between two triangles.
        const dvec3 at = start + way * along;
        const double surface = glm::dot(front, front);
        // The shares of the second and third corner; the first has the rest.
        const double b = glm::dot(glm::cross(at, ac), front) / surface,
                     c = glm::dot(glm::cross(ab, at), front) / surface;
        if (b < -1e-6 || c < -1e-6 || b + c > 1 + 1e-6) return;
        met = true;
        // Shortens the search itself, so that later triangles count only if they are no farther.
        length = float(along);
        hit.Distance = length;
        hit.Normal = Vec3(glm::normalize(against > 0 ? front : -front));
        if (_mesh->Uvs.empty()) return;
        const uint32_t* corners = &_mesh->Corners[number * 3];
        // The same swap as in `At`, or the shares would go to the wrong corners.
        const Vec2 uvA = _mesh->Uvs[corners[0]], uvB = _mesh->Uvs[corners[_isMirrored ? 2 : 1]],
                   uvC = _mesh->Uvs[corners[_isMirrored ? 1 : 2]];
        hit.Uv = uvA + (uvB - uvA) * float(b) + (uvC - uvA) * float(c);
    });
    return met;
}

}  // namespace engine::physics
