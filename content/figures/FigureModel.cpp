/*
 * Builds up a figure from vertices and faces that refer to one another by index, and settles which
 * way the faces look. Vertices are added first, then joined into faces, and `Mirror` can double
 * one half; each vertex carries its own `BoneWeights`. When all is there, `Orient` has to run
 * before `SmoothNormals`, since the normals are summed from the faces' corner order.
 */
#include "content/figures/FigureModel.h"

#include <algorithm>
#include <numeric>
#include <unordered_map>

namespace content {

// Shares of the same bone are merged, and weights of zero or less are dropped. With all 16 places
// taken, a new bone is ignored.
void BoneWeights::Add(HumanBone bone, float weight) {
    if (weight <= 0) return;
    for (int i = 0; i < _count; i++)
        if (_shares[i].Bone == bone) {
            _shares[i].Weight += weight;
            return;
        }
    if (_count < int(_shares.size())) _shares[_count++] = {bone, weight};
}

void BoneWeights::Add(const BoneWeights& other, float weight) {
    for (const Share& s : other.Shares()) Add(s.Bone, s.Weight * weight);
}

void BoneWeights::Scale(float by) {
    for (int i = 0; i < _count; i++) _shares[i].Weight *= by;
}

// Example: 0.6, 0.3 and 0.1 settled to two bones keep 0.6 and 0.3, which divided by their sum of
// 0.9 become 0.67 and 0.33. Without any shares the sum is 0 and nothing is scaled.
void BoneWeights::Settle(int bones) {
    std::sort(_shares.begin(), _shares.begin() + _count,
              [](const Share& a, const Share& b) { return a.Weight > b.Weight; });
    _count = std::min(_count, bones);
    float sum = 0;
    for (const Share& s : Shares()) sum += s.Weight;
    if (sum > 0) Scale(1 / sum);
}

HumanBone BoneWeights::Strongest() const {
    const auto shares = Shares();
    const auto found = std::max_element(shares.begin(), shares.end(),
                                        [](const Share& a, const Share& b) { return a.Weight < b.Weight; });
    // Without shares there is nothing to point at, and the hips stand in.
    return found == shares.end() ? HumanBone::Hips : found->Bone;
}

const char* NameOf(FaceShape shape) {
    static constexpr const char* Names[] = {"Jaw",       "A",          "E",       "I",     "O",     "U",
                                            "BlinkLeft", "BlinkRight", "BrowsUp", "Anger", "Smile", "Grin",
                                            "Sad",       "Fright",     "Cheeks",  "Blink"};
    // Checks the number of names only; their order has to be kept in step with `FaceShape` by
    // hand.
    static_assert(std::size(Names) == FaceShapeCount);
    return Names[int(shape)];
}

int FigureModel::Add(Vec3 place, const BoneWeights& weights, Vec3 normal) {
    Vertices.push_back({place, normal, weights});
    return int(Vertices.size()) - 1;
}

int FigureModel::AddSurface(const Surface& surface) {
    Surfaces.push_back(surface);
    return int(Surfaces.size()) - 1;
}

void FigureModel::AddFace(int a, int b, int c, int d, int surface) { Faces.push_back({{a, b, c, d}, surface}); }

void FigureModel::Join(const Ring& a, const Ring& b, int surface, bool closed) {
    const size_t count = a.size();
    // Closed, four vertices give four quads, the last running back to the first; open, they give
    // three. Adding to `i` instead of subtracting from `count` keeps an empty row from wrapping
    // round.
    for (size_t i = 0; i + (closed ? 0 : 1) < count; i++) {
        const size_t next = (i + 1) % count;
        AddFace(a[i], a[next], b[next], b[i], surface);
    }
}

void FigureModel::Close(const Ring& ring, Vec3 middle, int surface) {
    BoneWeights weights;
    for (const int i : ring) weights.Add(Vertices[i].Weights, 1.f / ring.size());
    const int centre = Add(middle, weights);
    for (size_t i = 0; i < ring.size(); i++) AddFace(ring[i], ring[(i + 1) % ring.size()], centre, -1, surface);
}

BoneWeights FigureModel::Cling(Vec3 place, std::span<const int> to) const {
    struct Near {
        float Squared = 1e9f;
        int Vertex = 0;
    };
    std::array<Near, 3> nearest;
    for (const int vertex : to) {
        Near candidate{engine::SquaredDistance(Vertices[vertex].Place, place), vertex};
        // Keeps the three sorted: a nearer candidate takes the place, and the one it drives out
        // moves on to the next.
        for (Near& n : nearest)
            if (candidate.Squared < n.Squared) std::swap(candidate, n);
    }
    BoneWeights weights;
    // The 4 mm keep the weight finite at distance 0: 0 mm counts 0.25, 6 mm counts 0.1. A slot
    // left unfilled counts about 0.00003 for vertex 0, so the model must have at least one vertex.
    for (const Near& n : nearest) weights.Add(Vertices[n.Vertex].Weights, 1 / (std::sqrt(n.Squared) + 4));
    weights.Settle(8);
    return weights;
}

void FigureModel::Mirror(size_t firstVertex, size_t firstFace) {
    const auto mirrored = [](Vec3 v) { return Vec3(-v.x, v.y, v.z); };
    const size_t vertices = Vertices.size(), faces = Faces.size();
    // Everyone starts as their own twin, so mirrored faces keep the older vertices and those at x
    // = 0.
    std::vector<int> twin(vertices);
    std::iota(twin.begin(), twin.end(), 0);
    for (size_t i = firstVertex; i < vertices; i++) {
        if (Vertices[i].Place.x == 0) continue;
        // A copy, since the `push_back` below may move the vertices.
        Vertex v = Vertices[i];
        v.Place = mirrored(v.Place);
        v.Normal = mirrored(v.Normal);
        BoneWeights weights;
        for (const BoneWeights::Share& s : v.Weights.Shares()) weights.Add(engine::MirrorOf(s.Bone), s.Weight);
        v.Weights = weights;
        if (v.Moves >= 0) {
            Moves moves = FaceMoves[v.Moves];
            for (Vec3& move : moves) move = mirrored(move);
            // The lid of one eye becomes the lid of the other, so its blink has to change sides
            // too.
            std::swap(moves[int(FaceShape::BlinkLeft)], moves[int(FaceShape::BlinkRight)]);
            v.Moves = int(FaceMoves.size());
            FaceMoves.push_back(moves);
        }
        twin[i] = int(Vertices.size());
        Vertices.push_back(v);
    }
    for (size_t i = firstFace; i < faces; i++) {
        // The corner order stays as it is although mirroring turns the face over; `Orient` settles
        // that later.
        Face face = Faces[i];
        for (int c = 0; c < face.Count(); c++) face.Corners[c] = twin[face.Corners[c]];
        Faces.push_back(face);
    }
}

Vec3 FigureModel::DoubleArea(const Face& face) const {
    const Vec3 a = Vertices[face.Corners[0]].Place, b = Vertices[face.Corners[1]].Place,
               c = Vertices[face.Corners[2]].Place;
    if (face.Count() == 3) return glm::cross(b - a, c - a);
    // The cross product of the diagonals is twice the area: in a unit square (1, 1) and (-1, 1)
    // give 2.
    return glm::cross(c - a, Vertices[face.Corners[3]].Place - b);
}

bool FigureModel::LooksInward(std::span<const int> piece) const {
    const Vec3 inside = Vertices[Faces[piece.front()].Corners[0]].Place;
    // Both sums are positive when the faces look outward. Normals given with the vertices decide;
    // without them it is the signed volume, measured from a point of the piece.
    float volume = 0, alongNormals = 0;
    for (const int f : piece) {
        const Vec3 area = DoubleArea(Faces[f]);
        Vec3 middle(0), normals(0);
        for (int i = 0; i < Faces[f].Count(); i++) {
            middle += Vertices[Faces[f].Corners[i]].Place;
            normals += Vertices[Faces[f].Corners[i]].Normal;
        }
        volume += glm::dot(area, middle / float(Faces[f].Count()) - inside);
        alongNormals += glm::dot(area, normals);
    }
    return alongNormals != 0 ? alongNormals < 0 : volume < 0;  // a flat piece has no volume
}

void FigureModel::Orient() {
    struct Use {
        int Face;
        bool Rising;  // from the lower index to the higher one
    };
    const auto eachEdge = [&](int face, auto&& call) {
        const Face& f = Faces[face];
        for (int i = 0; i < f.Count(); i++) {
            const uint64_t a = f.Corners[i], b = f.Corners[(i + 1) % f.Count()];
            // The key is the same from both sides. An edge collapsed to one vertex joins nothing.
            if (a != b) call(std::min(a, b) << 32 | std::max(a, b), a < b);
        }
    };
    std::unordered_map<uint64_t, std::vector<Use>> uses;
    uses.reserve(Faces.size() * 2);
    for (int f = 0; f < int(Faces.size()); f++)
        eachEdge(f, [&](uint64_t edge, bool rising) { uses[edge].push_back({f, rising}); });

    std::vector<char> seen(Faces.size()), turned(Faces.size());
    const auto turnRound = [&](int f) {
        Face& face = Faces[f];
        std::reverse(face.Corners.begin(), face.Corners.begin() + face.Count());
    };
    std::vector<int> piece;
    for (int first = 0; first < int(Faces.size()); first++) {
        if (seen[first]) continue;
        seen[first] = 1;
        piece.assign(1, first);
        for (size_t done = 0; done < piece.size(); done++) {  // neighbours run along their common edge in opposite ways
            const int face = piece[done];
            eachEdge(face, [&](uint64_t edge, bool rising) {
                const std::vector<Use>& sides = uses[edge];
                // A border has one face and a branching seam three or more; the walk crosses
                // neither.
                if (sides.size() != 2) return;
                const Use& other = sides[0].Face == face ? sides[1] : sides[0];
                if (seen[other.Face]) return;
                seen[other.Face] = 1;
                // The bracket is the direction the edge has once this face is turned. If the
                // neighbour runs the same way it must turn: two faces that both go from 3 to 7
                // cannot both stay.
                turned[other.Face] = (rising != bool(turned[face])) == other.Rising;
                piece.push_back(other.Face);
            });
        }
        // Turned only after the walk, because `uses` holds the directions as first written.
        for (const int f : piece)
            if (turned[f]) turnRound(f);
        if (LooksInward(piece))
            for (const int f : piece) turnRound(f);
    }
}

void FigureModel::SmoothNormals() {
    std::vector<Vec3> sums(Vertices.size(), Vec3(0));
    for (const Face& face : Faces) {
        // Not normalised, so that large faces weigh more in the sum.
        const Vec3 area = DoubleArea(face);
        for (int i = 0; i < face.Count(); i++) sums[face.Corners[i]] += area;
    }
    for (size_t i = 0; i < Vertices.size(); i++)
        if (Vertices[i].Normal == Vec3(0)) Vertices[i].Normal = engine::Normalised(sums[i]);
}

}  // namespace content
