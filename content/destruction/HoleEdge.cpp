/*
 * Gives every hole in a building the broken rims that its walls need. Edge draws a rim from seeded
 * random numbers into two forms, one for the light of the street and one for that of a room, and
 * EdgeMeshes puts both in place and makes meshes of them. Five variants for each kind of wall are
 * kept in function statics and shared by all holes. A starting edge learns its kind from its
 * parents and direction, takes a variant, and hands what lies in a room to child objects that
 * borrow that room's shader values.
 */
#include "content/destruction/HoleEdge.h"

#include "content/city/Buildings.h"
#include "content/city/CityMap.h"
#include "content/destruction/Materials.h"
#include "content/destruction/Rooms.h"
#include "engine/core/Random.h"
#include "game/destruction/BuildingRoom.h"
#include "game/destruction/buildings/BuildingHole.h"
#include "game/session/GameManager.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace content {

using namespace engine;
using game::BuildingHole, game::BuildingRoom;

namespace {

/// The wall itself is cut in a circle; its thickness, bent steel and the cracks that run on are this mesh. It looks
/// along -z. `bursts`: plates of the wall stand out like petals; else it is pressed in.
struct Edge {
    Masonry Outside, Inside;  ///< Lit by the street; lit by the room.

    // Goes round the circle in 24 steps and builds faces from the front ring over the chips and
    // through the wall to a ring at its back. The order of the calls to _random decides the shape,
    // so one more call changes what follows.
    Edge(uint64_t seed, bool bursts, float thickness) : _random(seed) {
        const Facing wall{.Paint = Paint::Wall}, core{Color::Hex(0xCCC2B3)}, brick{Color::Hex(0xB87056)},
            steel{Color::Hex(0x573B33)}, dark{Color::Hex(0x292121)};
        constexpr int N = 24;
        std::array<float, N> inner, outer, lift;
        bool isTooth = false, isCorner = false;
        for (size_t i = 0; i < N; ++i) {
            // Flips three times in four, so teeth and gaps mostly take turns, but now and then two
            // alike stand side by side.
            isTooth ^= _random.Chance(0.75f);
            isCorner ^= _random.Chance(0.75f);
            inner[i] = isTooth ? _random.Range(2.3f, 2.75f) : _random.Range(2.85f, 3.15f);
            outer[i] = isCorner ? _random.Range(3.6f, _random.Chance(0.3f) ? 4.8f : 4.1f) : _random.Range(3.36f, 3.52f);
            lift[i] = bursts ? -_random.Range(0.25f, 0.75f) : _random.Range(0.10f, 0.24f);
        }
        // The sine shifts a corner by at most 0.35 of a step, so neighbours stay at least 0.3
        // steps apart and keep their order. It takes i % N, which makes angle(24) equal angle(0)
        // plus a full turn and closes the ring.
        const auto angle = [&](int i) {
            return (float(i) + 0.35f * std::sin(float(i % N) * 2.4f + float(seed))) * 2 * Pi / N;
        };
        for (int i = 0; i < N; ++i) {
            const size_t k = size_t(i), j = size_t((i + 1) % N);
            const float a = angle(i), c = angle(i + 1);
            const Vec3 o0 = At(a, outer[k], -0.015f), o1 = At(c, outer[j], -0.015f), m0 = At(a, 3.24f, -0.07f),
                       m1 = At(c, 3.24f, -0.07f), e0 = At(a, inner[k] + 0.12f, thickness),
                       e1 = At(c, inner[j] + 0.12f, thickness), inward = -At((a + c) / 2, 1, 0);
            Vec3 i0 = At(a, inner[k], lift[k]), i1 = At(c, inner[j], lift[j]);
            const Facing chip = bursts      ? (i % 4 == 1 ? core : Tinted(wall, i, 0.15f))
                                : i * 5 % 3 ? Tinted(wall, i, 0.3f)
                                            : Tinted(core, i);
            Face(Outside, {o0, m0, m1, o1}, -Forward, i % 5 ? Tinted(wall, i, 0.08f) : core);
            Face(Outside, {m0, i0, i1, m1}, -Forward, chip);
            LightLikeWall(Outside.Mesh);
            // The back of a plate that stands out is seen from the room, too. Then the corners go
            // back to the wall, so that the cut through its thickness starts at radius 3.05 and
            // not at the tips of the plates.
            if (bursts) {
                Face(Inside, {At(a, 3.2f, 0.02f), i0, i1, At(c, 3.2f, 0.02f)}, Forward, core, 0.8f);
                i0 = At(a, 3.05f, 0.02f);
                i1 = At(c, 3.05f, 0.02f);
            }
            Face(Inside, {i0, e0, e1, i1}, inward, i % 3 ? Tinted(brick, i) : core, 0.75f);
            const Vec3 x0 = At(a, 3.28f, thickness + 0.02f), x1 = At(c, 3.28f, thickness + 0.02f);
            Face(Inside, {e0, x0, x1, e1}, Forward, Tinted(core, i), 0.8f);
            Face(Inside, {x0, At(a, outer[k], thickness + 0.02f), At(c, outer[j], thickness + 0.02f), x1}, Forward,
                 i % 5 ? Tinted(wall, i, 0.08f) : core, 0.9f);
            if (_random.Chance(0.33f)) Crack(a, outer[k], dark);
            if (_random.Chance(0.45f))
                Rod(a, inner[k], bursts ? -1.f : 1.f, steel, _random.Chance(0.3f) ? &core : nullptr, i);
        }
    }

private:
    static Vec3 At(float angle, float radius, float z) {
        return {std::sin(angle) * radius, std::cos(angle) * radius, z};
    }
    static Facing Tinted(Facing facing, int i, float by = 0.1f) {
        facing.Color = (facing.Color * (1 - by * float(i * 7 % 5) / 4)).WithAlpha(1);
        return facing;
    }
    static void Face(Masonry& to, std::array<Vec3, 4> p, Vec3 away, const Facing& facing, float openness = 1) {
        // A fan from the first corner, so the four must go round in order. The point passed along
        // lies behind the face, opposite to `away`.
        for (const auto& [b, c] : {std::pair(p[1], p[2]), std::pair(p[2], p[3])})
            to.Triangle(p[0], b, c, (p[0] + b + c) / 3.f - away, facing, openness);
    }
    /// The last two chips. When the sun shines along the wall, they would show the teeth of its shadow.
    static void LightLikeWall(MeshData& mesh) {
        // Two faces of two triangles with three corners each: 2 * 2 * 3. It has to be called right
        // after those two are added.
        constexpr size_t Corners = 12;
        for (Vec3& normal : std::span(mesh.Normals).last(Corners)) normal = glm::normalize(normal - 1.5f * Forward);
    }
    void Crack(float a, float from, const Facing& dark) {
        constexpr float Corner = 3.95f, Shortest = 0.4f;  // the building may end there
        // Dividing by the sine keeps the crack within 3.95 metres to the side. Straight sideways
        // from 3.4 that leaves 0.55 metres; from 3.6 it leaves 0.35, below the shortest, and there
        // is no crack. Near the top and bottom the sine is small and the random length wins.
        const float length = std::min(_random.Range(0.6f, 1.5f), Corner / std::abs(std::sin(a)) - from);
        if (length < Shortest) return;
        const float end = a + _random.Range(-0.2f, 0.2f) * std::abs(std::cos(a)),
                    bend = a + (end - a) * 0.3f + _random.Range(-0.05f, 0.05f);
        const auto piece = [&](Vec3 p, Vec3 q, Vec3 tip) {
            Outside.Triangle(p, q, tip, (p + q + tip) / 3.f + Forward, dark);
        };
        // Starts 0.1 metres inside the outer ring, 5 millimetres in front of it. The second piece
        // begins at 0.4 of the length, before the first ends at 0.45, so the bend has no gap.
        piece(At(a - 0.022f, from - 0.1f, -0.02f), At(a + 0.022f, from - 0.1f, -0.02f),
              At(bend, from + length * 0.45f, -0.02f));
        piece(At(bend - 0.016f, from + length * 0.4f, -0.02f), At(bend + 0.016f, from + length * 0.4f, -0.02f),
              At(end, from + length, -0.02f));
    }
    void Rod(float a, float from, float side, const Facing& steel, const Facing* lump, int seed) {
        const float u = a + _random.Range(-0.1f, 0.1f);
        const Vec3 p = At(u, from + 0.15f, 0.25f), q = At(u, from - _random.Range(0.2f, 0.55f), 0.25f + side * 0.15f),
                   r = q + Vec3(_random.Range(-0.25f, 0.25f), _random.Range(-0.3f, 0.05f),
                                side * _random.Range(0.3f, 0.8f));
        for (const auto& [x, y] : {std::pair(p, q), std::pair(q, r)}) {
            const Vec3 way = glm::normalize(y - x), s = glm::normalize(glm::cross(way, Vec3(0.3f, 0.2f, 1))) * 0.03f,
                       v = glm::normalize(glm::cross(way, s)) * 0.03f;
            const std::array<Vec3, 3> round{s, s * -0.5f + v * 0.87f, s * -0.5f - v * 0.87f};
            for (size_t i = 0; i < 3; ++i) {
                const Vec3 g = round[i], h = round[(i + 1) % 3];
                Face(Outside, {x + g, y + g, y + h, x + h}, g + h, steel);
            }
        }
        if (lump) Outside.Ball(r, {0.17f, 0.22f, 0.16f}, *lump, seed, 0.3f, true);
    }

    RandomSource _random;
};

/// Meshes of an edge, the inner half as seen from the middle of the room that lights it.
struct EdgeMeshes {
    std::shared_ptr<Mesh> Outside, Inside;

    EdgeMeshes(const Edge& edge, const Pose& outside, const Pose& inside)
        : Outside(Placed(edge.Outside, outside)), Inside(Placed(edge.Inside, inside)) {}

private:
    static std::shared_ptr<Mesh> Placed(const Masonry& form, const Pose& at) {
        MeshData data = form.Mesh;
        data.Transform(ToMatrix(at));
        return Mesh::Create(std::move(data), "edge of a hole");
    }
};

constexpr float Thickness = 0.55f, Between = 1.04f;  // metres, of a front and of the walls between two rooms

constexpr size_t Variants = 5;
using Edges = std::vector<EdgeMeshes>;

Edges MakeEdges(uint64_t seed, bool bursts, float thickness, const Pose& outside, const Pose& inside) {
    Edges made;
    // The three kinds start at 3, 8 and 5, so with steps of 10 no two edges share a seed.
    for (size_t i = 0; i < Variants; ++i) made.emplace_back(Edge(seed + 10 * i, bursts, thickness), outside, inside);
    return made;
}
const Edges& StruckFronts() {
    // The shift by 4 undoes the step of Half that AddLit takes from the end of a room, so it must
    // agree with BASESIZE.
    static const Edges made = MakeEdges(3, false, Thickness, {}, {{0, 0, -4}, NoRotation});
    return made;
}
const Edges& BurstFronts() {
    static const Edges made = MakeEdges(8, true, Thickness, {}, {{0, 0, 4}, AngleAxis(180, Up)});
    return made;
}
const Edges& InnerWalls() {
    // The wall is centred on the border of two rooms: 4 - 1.04 / 2 = 3.48 from the middle of the
    // one before, -4 - 0.52 = -4.52 from that of the one behind. Both mean the same plane.
    static const Edges made = MakeEdges(5, false, Between, {{0, 0, 3.48f}, NoRotation}, {{0, 0, -4.52f}, NoRotation});
    return made;
}

/// Places decide, and walls that follow each other differ.
const EdgeMeshes& ChosenFor(const BuildingHole& hole, const Edges& edges, size_t wall) {
    // If the first is 3, walls 0, 1 and 2 get variants 3, 4 and 0.
    const size_t first = size_t(CityMap::ChanceAt(hole.Object()->Position(), 37) * Variants);
    return edges[(first + wall) % Variants];
}

}  // namespace

void HoleEdge::MakeMeshes() {
    StruckFronts();
    BurstFronts();
    InnerWalls();
}

// Under a room, the edge stands between rooms. Else it is on a front: looking the way the hole
// runs means the way in, against it the way out. It must then sit below a BuildingHole, as that is
// used without a check.
WallKind HoleEdge::Kind() const {
    if (Object()->InParents<BuildingRoom>()) return WallKind::Inner;
    const Vec3 way = Object()->InParents<BuildingHole>()->Object()->Forward();
    return glm::dot(way, Object()->Forward()) > 0 ? WallKind::Struck : WallKind::Burst;
}

void HoleEdge::OnStarted() {
    const WallKind kind = Kind();
    const BuildingHole& hole = *Object()->InParents<BuildingHole>();
    const std::vector<Ref<BuildingRoom>>& rooms = hole.Rooms();
    if (kind == WallKind::Inner) {
        // The index of the room doubles as the number of the wall. The room has to be in the
        // hole's list.
        const auto room = std::ranges::find(rooms, Object()->InParents<BuildingRoom>());
        const EdgeMeshes& meshes = ChosenFor(hole, InnerWalls(), size_t(room - rooms.begin()));
        // The outer half is lit by the room before, at its far end. The first room has none before
        // it.
        if (room != rooms.begin()) AddLit(**(room - 1), meshes.Outside, false, 2);
        AddLit(**room, meshes.Inside, true, 1);
        return;
    }
    const bool isStruck = kind == WallKind::Struck;
    const EdgeMeshes& meshes = ChosenFor(hole, isStruck ? StruckFronts() : BurstFronts(), 0);
    const Ref<MeshRenderer> outside = Object()->Get<MeshRenderer>();
    outside->Mesh = meshes.Outside;
    PropertyBlock block = outside->Block();
    block.Set("Wall", WallColorAt(hole.Building()->Object()->Position()));
    outside->SetBlock(block);
    // The way in belongs to the first room and the way out to the last, so the hole needs at least
    // one.
    AddLit(isStruck ? *rooms.front() : *rooms.back(), meshes.Inside, isStruck, isStruck ? 1 : 2);
}

/// What the lamps of a room shine on. `openEnds`: so many of its walls are open.
void HoleEdge::AddLit(const BuildingRoom& room, const std::shared_ptr<Mesh>& mesh, bool atEntrance, int openEnds) {
    constexpr float Half = BuildingHole::BASESIZE;  // of a short room, for which the meshes are made
    const Vec3 way = room.Object()->Forward();
    const Ref<SceneObject> object = NewObject("edge in the light of a room", Object());
    // Stands where the middle of a short room would be, counted from this end, so that the mesh
    // meets the wall however long the room is.
    object->SetPose({room.GetPoint(atEntrance) + way * (atEntrance ? Half : -Half), room.Object()->Rotation()});
    const Ref<MeshRenderer> part = object->Add<MeshRenderer>();
    part->Mesh = mesh;
    part->Materials = {RoomMaterial(true)};
    part->CastShadows = Shadows::Off;
    // Starts from the room's own values, so that its lamps count here as well. The half length is
    // replaced because the mesh is laid out around a short room.
    PropertyBlock block = room.RoomRenderer->Block();
    block.Set(HalfLengthId, Half);
    block.Set(game::GameManager::HoleShaderIds::HOLE_COUNT, openEnds);
    part->SetBlock(block);
}

}  // namespace content
