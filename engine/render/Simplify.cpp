// Takes triangles away by pulling points into their neighbours, the least visible first. Points only ever go where
// another one stood, so that skin weights, colours and blend shapes stay exact.
#include "engine/render/MeshData.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <queue>
#include <set>
#include <tuple>

namespace engine {

namespace {

/// Sum of squared distances to planes.
struct Quadric {
    // The upper half of a symmetric 4 by 4 matrix; At counts the mixed terms twice to make up for
    // the other half.
    double XX = 0, XY = 0, XZ = 0, XW = 0, YY = 0, YZ = 0, YW = 0, ZZ = 0, ZW = 0, WW = 0;

    // The normal must have length one, or distances come out scaled. The plane z = 2 with weight 3
    // gives ZZ = 3, ZW = -6 and WW = 12; At for a point with z = 5 is then 75 + 12 - 60 = 27,
    // three times the squared distance 9.
    void AddPlane(Vec3 n, Vec3 through, double weight) {
        const double x = n.x, y = n.y, z = n.z, w = -glm::dot(n, through);
        XX += weight * x * x, XY += weight * x * y, XZ += weight * x * z, XW += weight * x * w, YY += weight * y * y;
        YZ += weight * y * z, YW += weight * y * w, ZZ += weight * z * z, ZW += weight * z * w, WW += weight * w * w;
    }
    void Add(const Quadric& q) {
        XX += q.XX, XY += q.XY, XZ += q.XZ, XW += q.XW, YY += q.YY, YZ += q.YZ, YW += q.YW, ZZ += q.ZZ, ZW += q.ZW,
            WW += q.WW;
    }
    double At(Vec3 p) const {
        const double x = p.x, y = p.y, z = p.z;
        return x * x * XX + y * y * YY + z * z * ZZ + WW +
               2 * (x * y * XY + x * z * XZ + y * z * YZ + x * XW + y * YW + z * ZW);
    }
};

constexpr double HemWeight = 40,
                 SeamWeight = 12;   // how much dearer it is to move an edge of the mesh, or between two colours
// About 75 degrees; MayPull refuses a pull that would turn a remaining face further.
constexpr float LeastTurn = 0.25f;  // cosine by which a triangle may turn

// Points decide shape and neighbourhood, Looks only the appearance. Kept apart, they let several
// vertices on one place, as along a texture seam, move together without losing their own looks.
struct Face {
    std::array<uint32_t, 3> Points;  ///< Places; several vertices may lie on one.
    std::array<uint32_t, 3> Looks;   ///< The vertices whose colours and so on it wears.
    uint32_t Part;
    // A face that is gone stays in the list, because _facesOf refers to faces by index.
    bool IsFlat, IsGone = false;
};

struct Pull {
    double Cost;
    uint32_t From, To;
    uint32_t Stamp;  ///< Of both points when it was reckoned.
    // Turned round, since a priority queue gives out its largest element first and the cheapest
    // pull is wanted.
    bool operator<(const Pull& other) const { return Cost > other.Cost; }
};

// The constructor's steps build on each other: faces need the point of each vertex, and measuring
// needs the faces. The mesh is held by reference and must outlive this object.
class Simplifier {
public:
    explicit Simplifier(const MeshData& mesh) : _mesh(mesh) {
        FindPoints();
        FindFaces();
        Measure();
    }

    // Takes the cheapest pull until few enough faces are left. It may stop above the goal when no
    // permitted pull remains, or just below it, since one pull can remove two faces: from 11 with
    // a goal of 10 it goes to 9.
    void Reduce(size_t triangles) {
        for (uint32_t p = 0; p < _places.size(); ++p) Offer(p);
        while (_left > triangles && !_pulls.empty()) {
            const Pull pull = _pulls.top();
            _pulls.pop();
            // Outdated pulls are not searched for in the queue but dropped here. Stamps only grow,
            // so the sum matches only if neither point has changed since the offer.
            if (pull.Stamp != _stamps[pull.From] + _stamps[pull.To] || !MayPull(pull.From, pull.To)) continue;
            Apply(pull.From, pull.To);
        }
    }

    MeshData Result() const;

private:
    // Vertices at exactly the same position become one point; there is no tolerance. The first
    // vertex found there stands for the point and later supplies its position, bone weights and
    // blend shape moves.
    void FindPoints() {
        std::map<std::tuple<float, float, float>, uint32_t> known;
        for (uint32_t v = 0; v < _mesh.VertexCount(); ++v) {
            const Vec3 p = _mesh.Positions[v];
            const auto [place, isNew] = known.emplace(std::tuple(p.x, p.y, p.z), uint32_t(_places.size()));
            if (isNew) _places.push_back(v);
            _pointOf.push_back(place->second);
        }
        _quadrics.resize(_places.size());
        _facesOf.resize(_places.size());
        _stamps.resize(_places.size());
    }

    void FindFaces() {
        for (size_t part = 0; part < _mesh.SubmeshCount(); ++part)
            for (uint32_t i = _mesh.Part(part).First; i + 2 < _mesh.Part(part).First + _mesh.Part(part).Count; i += 3) {
                Face face{{}, {_mesh.Corners[i], _mesh.Corners[i + 1], _mesh.Corners[i + 2]}, uint32_t(part), false};
                for (size_t k = 0; k < 3; ++k) face.Points[k] = _pointOf[face.Looks[k]];
                // A triangle with two corners on one point has no area and would spoil the count
                // of faces on an edge. It is left out, so _left may start below the mesh's own
                // number of triangles.
                if (face.Points[0] == face.Points[1] || face.Points[1] == face.Points[2] ||
                    face.Points[2] == face.Points[0])
                    continue;
                face.IsFlat = !_mesh.Normals.empty() && SameNormal(face.Looks[0], face.Looks[1]) &&
                              SameNormal(face.Looks[1], face.Looks[2]);
                for (const uint32_t p : face.Points) _facesOf[p].push_back(uint32_t(_faces.size()));
                _faces.push_back(face);
            }
        _left = _faces.size();
    }
    // For normals of length one this allows about 0.8 degrees between them.
    bool SameNormal(uint32_t a, uint32_t b) const { return glm::dot(_mesh.Normals[a], _mesh.Normals[b]) > 0.9999f; }

    Vec3 At(uint32_t point) const { return _mesh.Positions[_places[point]]; }
    // The length is twice the area of the triangle and the direction follows the order of its
    // corners.
    Vec3 AreaNormal(const std::array<uint32_t, 3>& p) const {
        return glm::cross(At(p[1]) - At(p[0]), At(p[2]) - At(p[0]));
    }

    /// Whether two faces differ along their common edge in more than the way they look.
    bool IsSeam(const Face& a, const Face& b) const {
        if (a.Part != b.Part) return true;
        return !_mesh.Colors.empty() && !(_mesh.Colors[a.Looks[0]] == _mesh.Colors[b.Looks[0]]);
    }

    // Gives each point the planes of its faces, weighed by area, then adds walls to edges that
    // should keep their line. The edge map puts the smaller point first, so neighbouring faces
    // meet under one key whichever way they run.
    void Measure() {
        std::map<std::pair<uint32_t, uint32_t>, std::vector<uint32_t>> edges;
        for (uint32_t f = 0; f < _faces.size(); ++f) {
            const Face& face = _faces[f];
            const Vec3 n = AreaNormal(face.Points);
            const float area = glm::length(n);
            for (size_t k = 0; k < 3; ++k) {
                // Without the test a face of no area would divide by zero, and the resulting NaN
                // would spread to every point that later takes over this sum.
                if (area > 0) _quadrics[face.Points[k]].AddPlane(n / area, At(face.Points[k]), area);
                edges[std::minmax(face.Points[k], face.Points[(k + 1) % 3])].push_back(f);
            }
        }
        for (const auto& [edge, faces] : edges) {
            // An edge with one face is a hem. One with two faces gets a wall only if it is a seam,
            // and one with three or more gets none.
            const bool isHem = faces.size() == 1;
            if (!isHem && !(faces.size() == 2 && IsSeam(_faces[faces[0]], _faces[faces[1]]))) continue;
            // A wall along the edge, upright on its face, holds the line where it is.
            const Vec3 along = At(edge.second) - At(edge.first);
            // Square to both edge and face, this plane contains the edge: sliding along it costs
            // nothing, leaving it sideways does. A hem of length 2 weighs 4 * 40 = 160, so a step
            // of 0.1 off the line costs 1.6.
            const Vec3 wall = glm::cross(along, AreaNormal(_faces[faces[0]].Points));
            const float length = glm::length(wall);
            if (length == 0) continue;
            for (const uint32_t p : {edge.first, edge.second})
                _quadrics[p].AddPlane(wall / length, At(edge.first),
                                      glm::dot(along, along) * (isHem ? HemWeight : SeamWeight));
            // Only hems are remembered as a hard limit for MayPull; seams merely cost more.
            if (isHem) _hems.insert({edge.first, edge.second});
        }
        for (const auto& [a, b] : _hems) _onHem.insert(a), _onHem.insert(b);
    }

    /// How differently two points are carried by bones and moved by blend shapes.
    double Difference(uint32_t a, uint32_t b) const {
        double difference = 0;
        const uint32_t va = _places[a], vb = _places[b];
        if (!_mesh.Weights.empty()) {
            const SkinWeights &wa = _mesh.Weights[va], &wb = _mesh.Weights[vb];
            // Bones are matched by number, not by slot, as two points may list the same bones in a
            // different order. Shares of 0.7 and 0.3 against 0.4 and 0.6 on the same two bones add
            // 0.3 + 0.3.
            for (size_t i = 0; i < 4; ++i) {
                float other = 0;
                for (size_t k = 0; k < 4; ++k)
                    if (wb.Bones[k] == wa.Bones[i]) other += wb.Shares[k];
                difference += std::fabs(wa.Shares[i] - other);
            }
        }
        for (const BlendShape& shape : _mesh.BlendShapes)
            difference += glm::distance(shape.Moves[va], shape.Moves[vb]) * 4;
        return difference;
    }

    // Offers each edge of the point both ways, since the cost depends on which end stays. An edge
    // between two faces is offered once for each; after one of these pulls is applied, the stamps
    // rule out the rest.
    void Offer(uint32_t point) {
        for (const uint32_t f : _facesOf[point]) {
            if (_faces[f].IsGone) continue;
            for (const uint32_t to : _faces[f].Points) {
                if (to == point) continue;
                for (const auto& [a, b] : {std::pair(point, to), std::pair(to, point)}) {
                    Quadric both = _quadrics[a];
                    both.Add(_quadrics[b]);
                    // Like the planes, which weigh by their area: a tower and a finger are simplified alike.
                    const double length = SquaredDistance(At(a), At(b)), area = length * length;
                    // Rounding can bring the sum of squares slightly below zero, hence the max. On
                    // level ground that sum is about zero, and the small share of area then makes
                    // short edges go first.
                    _pulls.push({std::max(both.At(At(b)), 0.0) + area * (1e-4 + 0.01 * Difference(a, b)), a, b,
                                 _stamps[a] + _stamps[b]});
                }
            }
        }
    }

    bool MayPull(uint32_t from, uint32_t to) const {
        // An inner point may still be pulled onto a hem; only points of the hem itself are bound
        // to its edges.
        if (_onHem.contains(from) && !_hems.contains(std::minmax(from, to)))
            return false;  // a hem only slides along itself
        std::set<uint32_t> around;
        for (const uint32_t f : _facesOf[from])
            if (!_faces[f].IsGone) around.insert(_faces[f].Points.begin(), _faces[f].Points.end());
        std::set<uint32_t> common;
        size_t shared = 0;
        for (const uint32_t f : _facesOf[to]) {
            if (_faces[f].IsGone) continue;
            for (const uint32_t p : _faces[f].Points)
                if (p != from && p != to && around.contains(p)) common.insert(p);
            shared += std::ranges::find(_faces[f].Points, from) != _faces[f].Points.end();
        }
        // Each face on the edge accounts for one neighbour common to both ends. With two such
        // faces but three common neighbours, the third is joined to both without a face between,
        // and the pull would fold separate parts of the surface together.
        if (common.size() != shared) return false;  // two sheets would be glued together
        for (const uint32_t f : _facesOf[from]) {
            const Face& face = _faces[f];
            if (face.IsGone || std::ranges::find(face.Points, to) != face.Points.end()) continue;
            std::array<uint32_t, 3> moved = face.Points;
            std::ranges::replace(moved, from, to);
            const Vec3 before = AreaNormal(face.Points), after = AreaNormal(moved);
            // Both sides keep the lengths, so nothing is divided and a face without area does no
            // harm to the comparison. A face that would shrink to nothing is refused by the second
            // test.
            if (glm::dot(before, after) < LeastTurn * glm::length(before) * glm::length(after) ||
                glm::length(after) == 0)
                return false;
        }
        return true;
    }

    // Expects a pull that MayPull has allowed. The faces on the edge go first, because they tell
    // which vertex of the target each remaining face shall wear.
    void Apply(uint32_t from, uint32_t to) {
        // Say a seam runs along the edge: one vanishing face wears vertices 7 and 12 at its ends,
        // the other 8 and 13. Remaining faces that wore 7 then wear 12, and those with 8 wear 13.
        // A vertex without a partner keeps its look at the new place.
        std::map<uint32_t, uint32_t> looks;  // along the edges that vanish, one vertex follows the other
        for (const uint32_t f : _facesOf[from]) {
            Face& face = _faces[f];
            const auto there = std::ranges::find(face.Points, to);
            if (face.IsGone || there == face.Points.end()) continue;
            const auto here = std::ranges::find(face.Points, from);
            looks.emplace(face.Looks[size_t(here - face.Points.begin())],
                          face.Looks[size_t(there - face.Points.begin())]);
            face.IsGone = true;
            --_left;
        }
        for (const uint32_t f : _facesOf[from]) {
            Face& face = _faces[f];
            if (face.IsGone) continue;
            const size_t corner = size_t(std::ranges::find(face.Points, from) - face.Points.begin());
            face.Points[corner] = to;
            if (const auto look = looks.find(face.Looks[corner]); look != looks.end())
                face.Looks[corner] = look->second;
            _facesOf[to].push_back(f);
        }
        _facesOf[from].clear();
        // The target inherits all planes of the vanished point, so later costs still measure the
        // distance from the original surface and errors cannot creep in step by step.
        _quadrics[to].Add(_quadrics[from]);
        std::set<std::pair<uint32_t, uint32_t>> joined;
        if (_onHem.contains(from)) {
            // The hem closes up over the vanished point. With hem edges 3-5 and 5-9, pulling 5
            // into 9 drops 5-9 and turns 3-5 into 3-9. The target was on the hem already, or
            // MayPull would have refused, so _onHem needs no new entry.
            for (auto hem = _hems.begin(); hem != _hems.end();) {
                if (hem->first != from && hem->second != from) {
                    ++hem;
                    continue;
                }
                const uint32_t other = hem->first == from ? hem->second : hem->first;
                if (other != to) joined.insert(std::minmax(other, to));
                hem = _hems.erase(hem);
            }
            _hems.merge(joined);
        }
        // Makes all waiting pulls of both points outdated. Offer must come afterwards, so that the
        // new ones carry the new stamps.
        ++_stamps[from];
        ++_stamps[to];
        Offer(to);
    }

    const MeshData& _mesh;
    std::vector<uint32_t> _pointOf, _places;  // by vertex; and a vertex on each point
    std::vector<Face> _faces;
    // By point. The lists may still name faces that are gone, so readers test IsGone.
    std::vector<std::vector<uint32_t>> _facesOf;
    std::vector<Quadric> _quadrics;
    std::vector<uint32_t> _stamps;
    // The smaller point comes first in each pair; lookups must order theirs with minmax too.
    std::set<std::pair<uint32_t, uint32_t>> _hems;
    std::set<uint32_t> _onHem;
    std::priority_queue<Pull> _pulls;
    size_t _left = 0;
};

// Builds new vertices as corners ask for them, so unused ones vanish. Position, weights and blend
// shape moves come from the place, the other attributes from the look, since a pull may have
// parted the two.
MeshData Simplifier::Result() const {
    MeshData result;
    result.BindPoses = _mesh.BindPoses;
    for (const BlendShape& shape : _mesh.BlendShapes) result.BlendShapes.push_back({shape.Name, {}, {}});

    std::map<std::tuple<uint32_t, uint32_t, uint32_t>, uint32_t> known;  // by place, looks and, where it is flat, face
    const auto vertexOf = [&](uint32_t face, size_t corner) {
        const Face& f = _faces[face];
        const uint32_t place = _places[f.Points[corner]], look = f.Looks[corner];
        // Smooth faces share a vertex under 0, while a flat face uses its index plus one, so that
        // face 0 is not taken for smooth. Flat faces thus never share vertices with others.
        const auto [vertex, isNew] =
            known.emplace(std::tuple(place, look, f.IsFlat ? face + 1 : 0), uint32_t(result.Positions.size()));
        if (!isNew) return vertex->second;
        result.Positions.push_back(_mesh.Positions[place]);
        // A flat face may have tilted when its corners moved, so its normal is reckoned anew; a
        // smooth one keeps that of its vertex.
        if (!_mesh.Normals.empty())
            result.Normals.push_back(f.IsFlat ? Normalised(AreaNormal(f.Points) * 1e3f) : _mesh.Normals[look]);
        if (!_mesh.Openness.empty()) result.Openness.push_back(_mesh.Openness[look]);
        if (!_mesh.Uvs.empty()) result.Uvs.push_back(_mesh.Uvs[look]);
        if (!_mesh.Colors.empty()) result.Colors.push_back(_mesh.Colors[look]);
        if (!_mesh.Details.empty()) result.Details.push_back(_mesh.Details[look]);
        if (!_mesh.Weights.empty()) result.Weights.push_back(_mesh.Weights[place]);
        for (size_t i = 0; i < _mesh.BlendShapes.size(); ++i) {
            result.BlendShapes[i].Moves.push_back(_mesh.BlendShapes[i].Moves[place]);
            if (!_mesh.BlendShapes[i].Turns.empty())
                result.BlendShapes[i].Turns.push_back(_mesh.BlendShapes[i].Turns[look]);
        }
        return vertex->second;
    };
    // Corners are written part by part, so each submesh is one unbroken run. A part that lost all
    // its faces still gets an entry with count 0, which keeps the numbers of later parts.
    for (uint32_t part = 0; part < _mesh.SubmeshCount(); ++part) {
        const uint32_t first = uint32_t(result.Corners.size());
        for (uint32_t f = 0; f < _faces.size(); ++f)
            if (!_faces[f].IsGone && _faces[f].Part == part)
                for (size_t k = 0; k < 3; ++k) result.Corners.push_back(vertexOf(f, k));
        if (!_mesh.Submeshes.empty()) result.Submeshes.push_back({first, uint32_t(result.Corners.size()) - first});
    }
    return result;
}

}  // namespace

// A mesh that is small enough already comes back as a plain copy, with its vertices in their old
// order.
MeshData Simplified(const MeshData& mesh, size_t triangles) {
    if (mesh.TriangleCount() <= triangles) return mesh;
    Simplifier simplifier(mesh);
    simplifier.Reduce(triangles);
    return simplifier.Result();
}

}  // namespace engine
