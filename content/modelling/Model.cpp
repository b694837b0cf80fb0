/*
 * Gathers solids in named parts and turns them into meshes. Begin opens a part, += and Piece add
 * forms, and Mesh or MeshesOfParts then send the parts through a Mesher: it splits and
 * triangulates faces, sets normals, adds the light in corners unless the level of detail is far,
 * and hands the mesh over. The level in force counts both while building and while meshing.
 */
#include "content/modelling/Model.h"

#include "content/modelling/CornerLight.h"
#include "engine/jobs/Jobs.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <optional>

namespace content::modelling {

namespace {

using engine::MeshData;

/// A place that counts as the same as others within half a millimetre.
using Spot = std::array<int, 3>;
Spot SpotOf(Vec3 p) {
    return {engine::RoundToInt(p.x * 2000), engine::RoundToInt(p.y * 2000), engine::RoundToInt(p.z * 2000)};
}

/// Cuts corners off an outline, the best-shaped ones first, until nothing is left.
std::vector<std::array<size_t, 3>> Triangulate(const std::vector<Vec3>& points, Vec3 normal) {
    std::vector<size_t> left(points.size());
    for (size_t i = 0; i < left.size(); ++i) left[i] = i;
    const auto area = [&](Vec3 a, Vec3 b, Vec3 c) { return glm::dot(glm::cross(b - a, c - a), normal); };
    const auto worth = [&](Vec3 a, Vec3 b, Vec3 c) {  // 0: no corner that can go
        const float size = area(a, b, c);
        if (size <= 1e-9f) return 0.f;
        for (const size_t other : left) {
            const Vec3 p = points[other];
            // Compares places, not indices: an outline that touches itself has two corners in one
            // place, and the twin must not block the cut.
            if (p != a && p != b && p != c && area(a, b, p) > 0 && area(b, c, p) > 0 && area(c, a, p) > 0) return 0.f;
        }
        // Prefers compact triangles to slivers: two legs of 1 at a right angle give 1 / 4, a base
        // of 1 with a height of 0.01 less than 0.01.
        return size / (glm::dot(b - a, b - a) + glm::dot(c - b, c - b) + glm::dot(a - c, a - c));
    };
    std::vector<std::array<size_t, 3>> triangles;
    while (left.size() >= 3) {
        size_t best = 0;
        float most = 0;
        const size_t count = left.size();
        for (size_t i = 0; i < count; ++i) {
            const float value =
                worth(points[left[(i + count - 1) % count]], points[left[i]], points[left[(i + 1) % count]]);
            if (value > most) most = value, best = i;
        }
        // No corner can go, for example because the remaining points lie on one line. The rest
        // stays without triangles.
        if (most == 0) break;
        triangles.push_back({left[(best + count - 1) % count], left[best], left[(best + 1) % count]});
        left.erase(left.begin() + std::ptrdiff_t(best));
    }
    return triangles;
}

/// Turns solids into triangles, with smooth normals where they ask for it.
class Mesher {
public:
    MeshData Mesh;

    void Add(const Model::Part& part) {
        const Solid& form = part.Form;
        // Normals are gathered from the whole part before any face is added, as a corner needs
        // those of its neighbours. Clearing keeps parts from smoothing into each other.
        _round.clear();
        for (const Solid::Face& face : form.Faces)
            if (face.Crease > 0)
                for (const Vec3& p : face.Points) _round[SpotOf(p)].push_back(WeightedNormal(face.Points));
        const size_t first = Mesh.VertexCount();
        for (const Solid::Face& face : form.Faces) AddFace(face);
        FadeFrom(part.Pivot, first);
    }

    /// Light in the air is drawn with a material of its own: it becomes the second submesh.
    MeshData Finish() {
        if (!_beams.empty()) {
            const uint32_t count = uint32_t(Mesh.Corners.size());
            Mesh.Submeshes = {{0, count}, {count, uint32_t(_beams.size())}};
            Mesh.Corners.insert(Mesh.Corners.end(), _beams.begin(), _beams.end());
        }
        // Leaves the mesher without its mesh, so this has to be the last call.
        return std::move(Mesh);
    }

    void AddLight(const CornerLight& light) {
        // Vertices at one spot with nearly the same normal share one answer, which saves asking
        // the light again. Normals are told apart in steps of 0.01, as 0.05 * 2000 makes 100 steps
        // to a unit.
        std::map<std::pair<Spot, Spot>, size_t> known;
        std::vector<size_t> first, same(Mesh.VertexCount());
        for (size_t i = 0; i < same.size(); ++i) {
            const auto [entry, isNew] =
                known.try_emplace({SpotOf(Mesh.Positions[i]), SpotOf(Mesh.Normals[i] * 0.05f)}, first.size());
            if (isNew) first.push_back(i);
            same[i] = entry->second;
        }
        // The key covers the light and the places asked about, so that another shape gets another
        // key. Whatever else LightAt comes to depend on has to go in here too.
        Fingerprint madeOf = light.MadeOf();
        for (const size_t i : first) {
            madeOf.Add(Mesh.Positions[i]);
            madeOf.Add(Mesh.Normals[i]);
        }
        const std::string open =
            Kept("light/" + std::to_string(madeOf.Value()), madeOf, [&] { return LightAt(first, light); });
        // Beams keep the fade that Add gave them. The cast to uint8_t matters where char is
        // signed: 200 would come back as -56.
        for (size_t i = 0; i < same.size(); ++i)
            if (Mesh.Details[i][0] != uint8_t(modelling::Finish::Beam))
                Mesh.Openness[i] = float(uint8_t(open[same[i]])) / 255;
    }

private:
    /// A byte for each vertex.
    std::string LightAt(const std::vector<size_t>& vertices, const CornerLight& light) const {
        std::string open(vertices.size(), 0);
        engine::ParallelFor(int(vertices.size()), 32, [&, this](int i) {
            const size_t vertex = vertices[size_t(i)];
            open[size_t(i)] = char(uint8_t(light.At(Mesh.Positions[vertex], Mesh.Normals[vertex]) * 255 + 0.5f));
        }).Complete();
        return open;
    }

    static Vec3 WeightedNormal(const std::vector<Vec3>& points) {
        Vec3 sum(0);
        // The sum is twice the area long, so large faces weigh more in SmoothNormal: a square of 2
        // by 2 gives 8.
        for (size_t i = 0; i < points.size(); ++i) sum += glm::cross(points[i], points[(i + 1) % points.size()]);
        return sum;
    }

    /// Light in the air is strongest at its lamp. A pool of it on the ground fades from its middle to all of its rim.
    void FadeFrom(Vec3 lamp, size_t first) {
        const auto isLight = [this](size_t i) { return Mesh.Details[i][0] == uint8_t(modelling::Finish::Beam); };
        float farthest = 0;
        for (size_t i = first; i < Mesh.VertexCount(); ++i)
            if (isLight(i)) farthest = std::max(farthest, glm::distance(Mesh.Positions[i], lamp));
        for (size_t i = first; i < Mesh.VertexCount(); ++i) {
            if (!isLight(i)) continue;
            const float away = glm::distance(Mesh.Positions[i], lamp);
            const bool isOnGround = Mesh.Normals[i].y > 0.95f;
            // A pool on the ground needs a vertex at the pivot, since those farther away than 0.01
            // get 0. In the air a vertex 2 m away gets 0.75 when the farthest is at 8 m.
            Mesh.Openness[i] = isOnGround ? float(away < 0.01f) : 1 - away / farthest;
        }
    }

    void AddFace(const Solid::Face& face) {
        constexpr float OneFacet = 0.978f;  // a fold of less than 12 degrees doesn't show
        const auto halves = Fold(face.Points, 1e-4f);
        const bool isBent = halves.size() == 2;
        if (isBent && face.Crease <= 0) {
            Solid::Face first{halves[0]}, second{halves[1]};
            const bool folds = glm::dot(first.Normal(), second.Normal()) < OneFacet;
            for (const auto& half : halves) AddOutline(half, folds ? Solid::Face{half}.Normal() : face.Normal(), face);
        } else if (isBent) {
            for (const auto& half : halves) AddOutline(half, face.Normal(), face);
        } else {
            AddOutline(face.Points, face.Normal(), face);
        }
    }

    void AddOutline(const std::vector<Vec3>& points, Vec3 normal, const Solid::Face& face) {
        const uint32_t first = uint32_t(Mesh.VertexCount());
        for (const Vec3& p : points) {
            Mesh.Positions.push_back(p);
            Mesh.Normals.push_back(face.Crease > 0 ? SmoothNormal(p, normal, face.Crease) : normal);
            Mesh.Openness.push_back(1);
            Mesh.Colors.push_back(face.Ink.Color);
            Mesh.Details.push_back({uint8_t(face.Ink.Finish)});
        }
        std::vector<uint32_t>& corners = face.Ink.Finish == modelling::Finish::Beam ? _beams : Mesh.Corners;
        // Cuts by the outline's own plane; the normal passed in is for shading and may be that of
        // the whole bent face.
        for (const auto& triangle : Triangulate(points, Solid::Face{points}.Normal()))
            for (const size_t corner : triangle) corners.push_back(first + uint32_t(corner));
    }

    Vec3 SmoothNormal(Vec3 place, Vec3 normal, float crease) {
        // A neighbour joins in up to this angle: with a crease of 60, a face turned by 90 degrees
        // has a cosine of 0, below 0.5, and stays out.
        const float closest = std::cos(engine::Radians(crease));
        Vec3 sum(0);
        for (const Vec3& other : _round[SpotOf(place)])
            if (glm::dot(engine::Normalised(other * 1e4f), normal) >= closest) sum += other;
        return glm::length(sum) > 1e-9f ? glm::normalize(sum) : normal;
    }

    std::vector<uint32_t> _beams;
    std::map<Spot, std::vector<Vec3>> _round;  // normals of the smooth faces at each place, as long as these are large
};

}  // namespace

Model::Model(Build build) : _build(build) { Parts.push_back({"body", -1, Vec3(0), {}}); }

int Model::Sides(int near) const {
    switch (Detail()) {
        case DetailLevel::Near: return near;
        // 16 sides become 10 here and 5 from afar, but no fewer than 4.
        case DetailLevel::Middle: return std::max(4, near * 5 / 8);
        default: return std::max(4, near * 5 / 16);
    }
}

Model& Model::operator+=(const Solid& form) {
    Parts.back().Form += form;
    return *this;
}

Model& Model::Begin(std::string name, Vec3 pivot, std::string_view parent) {
    // The parent is looked up before the new part exists, so it must have been begun earlier; an
    // unknown name gives -1.
    Parts.push_back({std::move(name), Find(parent), pivot, {}});
    return *this;
}

void Model::Piece(std::string_view name, const Solid& form, int pieces, Ink inside) {
    if (_build == Build::Whole) {
        Parts[0].Form += form;
        return;
    }
    // Depends on the number of parts so far and the length of the name, so the same steps give the
    // same seed: 3 parts and a name of 4 letters make 25.
    const int seed = int(Parts.size()) * 7 + int(name.size());
    const std::vector<Solid> chunks = pieces > 1 ? form.Shatter(pieces, seed, inside) : std::vector{form};
    // Each chunk becomes a part under the same name, and Find gives the first of them. Afterwards
    // += adds to the last chunk, so call Begin before adding anything else.
    for (const Solid& chunk : chunks) {
        Begin(std::string(name), (chunk.Low() + chunk.High()) / 2.f);
        *this += chunk;
    }
}

int Model::Find(std::string_view name) const {
    for (size_t i = 0; i < Parts.size(); ++i)
        if (Parts[i].Name == name) return int(i);
    return -1;
}

MeshData Model::Mesh() const {
    Mesher mesher;
    for (const Part& part : Parts) mesher.Add(part);
    if (!IsFar()) mesher.AddLight(CornerLight(*this));
    return mesher.Finish();
}

std::vector<MeshData> Model::MeshesOfParts() const {
    // One light made from the whole model serves all its parts, so that each is lit as it stands
    // among the others.
    std::optional<CornerLight> light;
    if (!IsFar()) light.emplace(*this);
    std::vector<MeshData> meshes;
    for (const Part& part : Parts) {
        Mesher mesher;
        mesher.Add(part);
        if (light) mesher.AddLight(*light);
        // Comes after AddLight, which needs places in the model's own space, and before Finish,
        // which gives the mesh away.
        for (Vec3& p : mesher.Mesh.Positions) p -= part.Pivot;
        meshes.push_back(mesher.Finish());
    }
    return meshes;
}

}  // namespace content::modelling
