/*
 * Opens a straight tunnel of 8 m cells through a building while somebody flies along it. Into
 * finds the face that is hit and puts an object there whose z axis is the tunnel; Pass then opens
 * walls in rising order as the flyer nears them. Opening a wall shows the room behind it, throws
 * broken pieces and dust, and at both facades cuts a hole into a copy of the building. With n
 * rooms there are n + 1 walls, and their order matters: a wall reaches back into the room that the
 * wall before it has added.
 */
#include "content/destruction/WayThrough.h"

#include "content/city/BuildingForms.h"
#include "content/city/Buildings.h"
#include "content/destruction/Rooms.h"
#include "content/effects/Effects.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/render/Texture.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/session/GameManager.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace content {

using namespace engine;

namespace {

// The cut has a radius of 2 * 1.65 = 3.3 m. The radii in Edge are chosen around it: its collar
// runs from 3.24 m to at least 3.36 m, so the round cut stays hidden under it. Change one and the
// other has to follow.
constexpr float HoleSize = 2;       // in the shader; the wall is cut at 1.65 times as much
constexpr float Thickness = 0.55f;  // of a facade
constexpr float Lead = 0.05f;       // seconds before he reaches a wall inside
const PropertyId Wall("Wall"), Accent("Accent"), Seed("Seed"), Motion("Motion"), Gaps("Gaps"), Lamps("Lamps"),
    Indoors("Indoors");

// ---- the edge of a hole ----

/// The wall itself is cut in a circle; its thickness, bent steel and the cracks that run on are this mesh. It looks
/// along -z. `bursts`: plates of the wall stand out like petals; else it is pressed in.
struct Edge {
    Masonry Outside, Inside;  ///< Lit by the street; lit by the room.

    Edge(uint64_t seed, bool bursts, float thickness) : _random(seed) {
        const Facing wall{.Paint = Paint::Wall}, core{Color::Hex(0xCCC2B3)}, brick{Color::Hex(0xB87056)},
            steel{Color::Hex(0x573B33)}, dark{Color::Hex(0x292121)};
        constexpr int N = 24;
        std::array<float, N> inner, outer, lift;
        // Odd corners reach into the hole, to between 2.3 and 2.75 m, and even ones stand back, so
        // the rim is jagged; N is even, so this goes on across the seam. `lift` is negative for
        // bursting plates, which bend out along -z, and positive for those pressed in.
        for (size_t i = 0; i < N; ++i) {
            inner[i] = i % 2 ? _random.Range(2.3f, 2.75f) : _random.Range(2.85f, 3.15f);
            outer[i] = i % 2 ? _random.Range(3.36f, 3.52f) : _random.Range(3.6f, i % 3 ? 4.1f : 4.8f);
            lift[i] = bursts ? -_random.Range(0.25f, 0.75f) : _random.Range(0.10f, 0.24f);
        }
        // The sine shifts a corner by at most 0.35 of a step, so neighbours stay at least 0.3
        // steps apart and don't swap. `i % N` gives corner 24 the shift of corner 0, a full turn
        // later, so the ring closes without a gap.
        const auto angle = [&](int i) {
            return (float(i) + 0.35f * std::sin(float(i % N) * 2.4f + float(seed))) * 2 * Pi / N;
        };
        for (int i = 0; i < N; ++i) {
            // `j` wraps to 0 for the arrays, but the angle takes i + 1 unwrapped: at i = 23 the
            // middle (a + c) / 2 would else lie on the far side of the hole, and `inward` would
            // point the wrong way.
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
            if (bursts) {
                Face(Outside, {At(a, 3.2f, 0.02f), i0, i1, At(c, 3.2f, 0.02f)}, Forward, core, 0.8f);
                i0 = At(a, 3.05f, 0.02f);
                i1 = At(c, 3.05f, 0.02f);
            }
            Face(Inside, {i0, e0, e1, i1}, inward, i % 3 ? Tinted(brick, i) : core, 0.75f);
            const Vec3 x0 = At(a, 3.28f, thickness + 0.02f), x1 = At(c, 3.28f, thickness + 0.02f);
            Face(Inside, {e0, x0, x1, e1}, Forward, Tinted(core, i), 0.8f);
            Face(Inside, {x0, At(a, outer[k], thickness + 0.02f), At(c, outer[j], thickness + 0.02f), x1}, Forward,
                 i % 5 ? Tinted(wall, i, 0.08f) : core, 0.9f);
            if (i % 3 == 0) Crack(a, outer[k], dark);
            if (i % 2 == 0) Rod(a, inner[k], bursts ? -1.f : 1.f, steel, i % 6 == 0 ? &core : nullptr, i);
        }
    }

private:
    static Vec3 At(float angle, float radius, float z) {
        return {std::sin(angle) * radius, std::cos(angle) * radius, z};
    }
    // i * 7 % 5 runs 0, 2, 4, 1, 3, so neighbours differ in shade: with `by` = 0.1, piece 2 keeps
    // 90% of its colour and piece 0 the whole of it. Alpha is set to 1 after the scaling.
    static Facing Tinted(Facing facing, int i, float by = 0.1f) {
        facing.Color = (facing.Color * (1 - by * float(i * 7 % 5) / 4)).WithAlpha(1);
        return facing;
    }
    static void Face(Masonry& to, std::array<Vec3, 4> p, Vec3 away, const Facing& facing, float openness = 1) {
        for (const auto& [b, c] : {std::pair(p[1], p[2]), std::pair(p[2], p[3])})
            to.Triangle(p[0], b, c, (p[0] + b + c) / 3.f - away, facing, openness);
    }
    void Crack(float a, float from, const Facing& dark) {
        const float length = _random.Range(0.8f, 2.8f), end = a + _random.Range(-0.2f, 0.2f),
                    bend = a + (end - a) * 0.3f + _random.Range(-0.05f, 0.05f);
        const auto piece = [&](Vec3 p, Vec3 q, Vec3 tip) {
            Outside.Triangle(p, q, tip, (p + q + tip) / 3.f + Forward, dark);
        };
        piece(At(a - 0.022f, from - 0.1f, -0.02f), At(a + 0.022f, from - 0.1f, -0.02f),
              At(bend, from + length * 0.45f, -0.02f));
        piece(At(bend - 0.01f, from + length * 0.4f, -0.02f), At(bend + 0.01f, from + length * 0.4f, -0.02f),
              At(end, from + length, -0.02f));
    }
    // A bent bar in two straight pieces, from inside the thickness of the wall into the hole and
    // on to r. `side` turns the tip out to the street at -1 and into the building at 1; `lump` may
    // be null, and then the tip stays bare.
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

// ---- the piece of wall that was there ----

/// Thrown along z; a few pieces fly back to whoever comes behind.
void Throw(Fracture& wall, uint64_t seed, float back) {
    constexpr float Step = 1 / 60.f;
    struct Body {
        Vec3 Place, Speed, Spin;
        Quat Turn = NoRotation;
    };
    RandomSource random(seed);
    wall.BeginMotion(41, 20);
    std::vector<Body> bodies;
    for (const Fracture::Cell& cell : wall.Cells) {
        const Vec3 p = cell.Middle;
        const float off = glm::length(Vec2(p));
        // Pieces near the axis are fastest: the factor is 1.25 in the middle and 0.55 at 2.8 m
        // from it. Sideways speed grows with the distance from the axis, so the pieces spread out
        // like a cone.
        const bool flies = !random.Chance(back);
        const float ahead = flies ? random.Range(12.f, 26.f) * (1.25f - 0.25f * off) : -random.Range(3.f, 9.f);
        bodies.push_back({p,
                          {p.x * random.Range(1.5f, 4.f), p.y * random.Range(1.5f, 4.f) + 2, ahead},
                          {random.Range(-9.f, 9.f), random.Range(-9.f, 9.f), random.Range(-5.f, 5.f)}});
    }
    // Three steps of 1/60 s go by between two frames, so frames are 1/20 s apart. Writing comes
    // before moving, so frame 0 shows the pieces still in place. With 41 frames the size is 1 up
    // to frame 28 and falls to 0 at frame 40, so nothing is left lying when the motion ends.
    for (int step = 0, frame = 0; frame < wall.Frames; ++step) {
        if (step % 3 == 0) {
            const float size = std::min(1.f, float(wall.Frames - 1 - frame) / 12);
            for (size_t i = 0; i < bodies.size(); ++i) wall.Write(frame, int(i), bodies[i].Place, bodies[i].Turn, size);
            ++frame;
        }
        for (Body& b : bodies) {
            b.Speed.y -= 9.8f * Step;
            b.Speed *= 1 - 0.3f * Step;
            b.Place += b.Speed * Step;
            b.Turn = glm::normalize(glm::angleAxis(glm::length(b.Spin) * Step, glm::normalize(b.Spin)) * b.Turn);
        }
    }
}

constexpr float PlugHalf = 2.8f;

Fracture BreakWall(const MeshData& skin, float from, float to, uint64_t seed, float back) {
    Cutter cutter;
    RandomSource random(seed);
    constexpr int Pieces = 44;
    for (int i = 0; i < Pieces; ++i) {
        const float a = float(i) * 2.39996f,
                    r = PlugHalf * std::pow((float(i) + 0.5f) / Pieces, 0.68f);  // small ones in the middle
        cutter.Seeds.emplace_back(std::cos(a) * r + random.Range(-0.2f, 0.2f),
                                  std::sin(a) * r + random.Range(-0.2f, 0.2f), (from + to) / 2);
    }
    Fracture wall = cutter.Cut(skin, {{{-PlugHalf, -PlugHalf, from}, {PlugHalf, PlugHalf, to}}}, 9);
    Throw(wall, seed, back);
    return wall;
}

std::shared_ptr<Mesh> Placed(const Masonry& form, const Pose& at, const char* name) {
    MeshData data = form.Mesh;
    data.Transform(ToMatrix(at));
    return Mesh::Create(std::move(data), name);
}

/// The city's walls: plain, with "HOLES" or "BROKEN".
const std::shared_ptr<Material>& Walls(const char* keyword) {
    static std::map<std::string, std::shared_ptr<Material>> made;
    std::shared_ptr<Material>& material = made[keyword ? keyword : ""];
    if (material) return material;
    material = WallMaterial(true);
    if (keyword) material->SetKeyword(keyword, true);
    return material;
}

/// Its motion leaves the place where it lay: what is out of the picture there may fly into it.
void Widen(MeshData& mesh, Vec3 low, Vec3 high) {
    for (const Vec3& corner : {low, high}) {
        mesh.Positions.push_back(corner);
        mesh.Normals.push_back(Up);
        mesh.Openness.push_back(1);
        mesh.Uvs.emplace_back(0);
        mesh.Colors.push_back(White);
        mesh.Details.push_back({});
    }
}

/// On its way to the graphics card.
struct BrokenWall {
    std::shared_ptr<Mesh> Skin, Inside;
    std::shared_ptr<Texture> Motion;
    float Frames = 1, Rate = 20;

    BrokenWall() = default;
    explicit BrokenWall(Fracture wall) : Motion(wall.Table()), Frames(float(wall.Frames)), Rate(wall.Rate) {
        for (MeshData* part : {&wall.Skin, &wall.Inside}) Widen(*part, {-12, -12, -12}, {12, 12, 40});
        Skin = Mesh::Create(std::move(wall.Skin), "wall pieces");
        Inside = Mesh::Create(std::move(wall.Inside), "wall pieces");
    }
};

}  // namespace

// ---- the way ----

Ref<WayThrough> WayThrough::Into(const Ref<SceneObject>& building, Vec3 from, Vec3 way) {
    const Ref<BoxCollider> box = building->Get<BoxCollider>();
    const Vec3 low = box->Center() - box->Size() / 2.f, high = box->Center() + box->Size() / 2.f;
    const Vec3 local = building->ToLocal(from), ahead = building->DirectionToLocal(way);
    const int axis = std::abs(ahead.x) > std::abs(ahead.z) ? 0 : 2, other = 2 - axis;
    Vec3 entrance = local, straight(0);
    straight[axis] = ahead[axis] > 0 ? 1 : -1;
    entrance[axis] = ahead[axis] > 0 ? low[axis] : high[axis];
    // Height and side are tested where `from` is, not where a slanting flight would meet the wall;
    // outside the box there is no way, and nothing has been made yet. Else they snap to a cell:
    // with low = -12 and local = 3, floor(15 / 8) = 1 and the middle is -12 + 8 * 1.5 = 0.
    for (const int i : {1, other}) {  // in the middle of a cell
        if (local[i] < low[i] || local[i] > high[i]) return {};
        entrance[i] = low[i] + Cell * (std::floor((local[i] - low[i]) / Cell) + 0.5f);
    }
    const Ref<SceneObject> object = NewObject("way through");
    object->SetPose({building->ToWorld(entrance), LookRotation(building->DirectionToWorld(straight))});
    const Ref<WayThrough> made = object->Add<WayThrough>();
    made->_building = building;
    Rooms();  // made by now
    // Rounding takes up small errors in the box: 23.9 m still make 3 rooms, and so walls 0 to 3.
    made->_rooms = int(std::lround(box->Size()[axis] / Cell));
    return made;
}

bool WayThrough::Holds(Vec3 who) const {
    const float along = Object()->ToLocal(who).z;
    return along > -1 && along < Length() + 1;
}

// At 60 m/s the flyer is 60 * 0.05 + 1 = 4 m early, so wall 1 at 8 m opens once he is past 4 m.
// The loop opens several walls in one call if he is fast. _open is already one higher when Open
// runs, and AddPart and PierceFacade count on that.
void WayThrough::Pass(Vec3 who, float speed) {
    const float along = Object()->ToLocal(who).z;
    while (_open <= _rooms && along + speed * Lead + 1 > float(_open) * Cell) Open(_open++);
}

void WayThrough::Open(int wall) {
    if (wall > 0)
        for (const Ref<MeshRenderer>& part : _shown[size_t(wall - 1)]->GetAll<MeshRenderer>()) {
            // Changes the block that is there instead of starting a new one, so the colour, motion
            // and lamps set by AddPart survive. The second number says that the far wall of the
            // room is open.
            PropertyBlock block = part->Block();
            block.Set(Gaps, Vec4(1, 1, 0, 0));
            part->SetBlock(block);
        }
    if (wall < _rooms)
        AddRoom(wall);
    else
        AddExit();
    ThrowWall(wall);
    ThrowDust(wall);
    if (IsFacade(wall)) PierceFacade();
}

/// A building with holes leaves the batches of its chunk: from near and far one of its own stands there, in a variant
/// of the walls that drops their pixels.
void WayThrough::PierceFacade() {
    if (!_pierced) {
        const Ref<SceneObject> object = NewObject("pierced building", Object());
        object->SetPose(_building->Pose());
        _pierced = object->Add<MeshRenderer>();
        _pierced->Mesh = _building->Get<MeshRenderer>()->Mesh;
        _pierced->Materials = {Walls("HOLES")};
        const Ref<game::SingleChunk> chunk = game::TavroChunksGlobal::Instance()->GetChunkAt(_building->Position());
        const bool isNear = _building->IsActive();
        chunk->CullBuilding(_building);
        if (!isNear) chunk->Force_RefreshLOD();  // the batch that it stands in doesn't notice by itself
    }
    // _open exceeds _rooms only after the last wall, so the second hole has size 0 until then.
    // Both centres lie 3 cm outside the facades.
    const float far = _open > _rooms ? HoleSize : 0;
    const std::array<Vec4, 2> holes{Vec4(Entrance() - Way() * 0.03f, HoleSize),
                                    Vec4(Entrance() + Way() * (Length() + 0.03f), far)};
    PropertyBlock block;
    block.Set(game::GameManager::HoleShaderIds::HOLE_CENTER, std::span<const Vec4>(holes));
    block.Set(game::GameManager::HoleShaderIds::HOLE_COUNT, 2);
    _pierced->SetBlock(block);
}

const std::shared_ptr<Material>& RoomMaterial(bool isEdge) {
    static const std::array made = [] {
        std::array both{Material::Create("Room"), Material::Create("Room")};
        both[1]->SetKeyword("EDGE", true);
        return both;
    }();
    return made[isEdge];
}

/// Each building begins with another kind.
const Room& WayThrough::RoomAt(int number) const {
    // The kind depends on the place of the building and the number, so repeated calls agree. If
    // `first` is 40 and there are 6 kinds, rooms 0, 1 and 2 get kinds 4, 5 and 0.
    const int first = int(CityMap::ChanceAt(_building->Position(), 6) * 97);
    return Rooms()[size_t(first + number) % Rooms().size()];
}

Ref<MeshRenderer> WayThrough::AddPart(int room, const std::shared_ptr<Mesh>& mesh,
                                      const std::shared_ptr<Material>& material, Color wall) {
    const Room& kind = RoomAt(room);
    const Ref<MeshRenderer> part = _shown[size_t(room)]->Add<MeshRenderer>();
    part->Mesh = mesh;
    part->Materials = {material};
    part->CastShadows = Shadows::Off;
    PropertyBlock block;
    block.Set(Wall, wall);
    block.Set(Motion, kind.Motion);
    block.Set(Lamps, Vec4(kind.Lamps.r, kind.Lamps.g, kind.Lamps.b, 1));
    // A part may join a room whose far wall is open by now: while wall 1 opens, _open is 2, so the
    // edge added to room 0 gets 1 and the parts of room 1 get 0. Open has gone through the older
    // parts before.
    block.Set(Gaps, Vec4(1, room + 1 < _open ? 1 : 0, 0, 0));
    part->SetBlock(block);
    return part;
}

void WayThrough::AddRoom(int number) {
    const Room& room = RoomAt(number);
    const Ref<SceneObject> object = _shown.emplace_back(NewObject(room.Name, Object()));
    object->SetLocalPosition({0, 0, (float(number) + 0.5f) * Cell});
    AddPart(number, room.Mesh, RoomMaterial(false), room.Walls);
    static const Edge struck(3, false, Thickness), between(5, false, 1.04f);
    if (number == 0) {
        static const auto outside = Placed(struck.Outside, {{0, 0, -4}, NoRotation}, "edge"),
                          inside = Placed(struck.Inside, {{0, 0, -4}, NoRotation}, "edge");
        AddPart(number, outside, Walls(nullptr), WallColorAt(_building->Position()));
        AddPart(number, inside, RoomMaterial(true), room.Walls);
    } else {
        // One edge, 1.04 m thick, placed twice: at 3.48 in the room before and at 3.48 - 8 = -4.52
        // in this one, which is the same spot. So it is centred on the border, and each half takes
        // the colours and lamps of the room that sees it.
        static const auto outside = Placed(between.Outside, {{0, 0, 3.48f}, NoRotation}, "edge"),
                          inside = Placed(between.Inside, {{0, 0, -4.52f}, NoRotation}, "edge");
        AddPart(number - 1, outside, RoomMaterial(true), RoomAt(number - 1).Walls);
        AddPart(number, inside, RoomMaterial(true), room.Walls);
    }
    const Ref<BrokenThing> motion = object->Add<BrokenThing>();
    motion->Frames = float(room.Things.Frames);
    motion->Rate = room.Things.Rate;
    motion->Ends = false;
}

void WayThrough::AddExit() {
    // An edge looks along -z, so it is turned round to face the street at the far end, 4 m from
    // the middle of the last room.
    static const Edge burst(8, true, Thickness);
    static const Pose end{{0, 0, 4}, AngleAxis(180, Up)};
    static const auto outside = Placed(burst.Outside, end, "edge"), inside = Placed(burst.Inside, end, "edge");
    AddPart(_rooms - 1, outside, Walls(nullptr), WallColorAt(_building->Position()));
    AddPart(_rooms - 1, inside, RoomMaterial(true), RoomAt(_rooms - 1).Walls);
}

void WayThrough::ThrowWall(int wall) {
    const Vec3 middle = Entrance() + Way() * (float(wall) * Cell);
    const Ref<SceneObject> object = NewObject("wall pieces");
    object->SetPose({middle, Object()->Rotation()});
    // The facade lies within the building on both sides: from 0 to 0.55 at the entrance, and from
    // -0.55 to 0 at the exit.
    const float from = wall ? -Thickness : 0;

    BrokenWall own;
    if (IsFacade(wall)) {  // with their windows, as they were
        MeshData skin = _building->Get<MeshRenderer>()->Mesh->Data();
        skin.Transform(glm::inverse(object->ToWorldMatrix()) * _building->ToWorldMatrix());
        skin = Within(skin, {-PlugHalf, -PlugHalf, -0.6f}, {PlugHalf, PlugHalf, 0.6f});
        own = BrokenWall(BreakWall(skin, from, from + Thickness, uint64_t(wall) + 4, wall ? 0 : 0.3f));
    }
    static const BrokenWall inner = [] {
        Masonry skin;
        skin.Block({-PlugHalf, -PlugHalf, -0.25f}, {PlugHalf, PlugHalf, 0.3f}, {.Paint = Paint::Wall}, Masonry::All);
        return BrokenWall(BreakWall(skin.Mesh, -0.25f, 0.3f, 5, 0.15f));
    }();
    const BrokenWall& pieces = IsFacade(wall) ? own : inner;
    static const std::shared_ptr<Material> broken = Walls("BROKEN");
    const Vec3 home = _building->Position();
    for (const std::shared_ptr<Mesh>& part : {pieces.Skin, pieces.Inside}) {
        const Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
        renderer->Mesh = part;
        renderer->Materials = {broken};
        PropertyBlock block;
        // wall - 1 is valid here, as wall 0 is a facade. Behind the exit there is no room, so the
        // index for the lamps is clamped and Indoors stays unset.
        block.Set(Wall, IsFacade(wall) ? WallColorAt(home) : RoomAt(wall - 1).Walls);
        block.Set(Accent, AccentColorAt(home));
        block.Set(Seed, CityMap::ChanceAt(home, 5));
        block.Set(Motion, pieces.Motion);
        const Color lamps = RoomAt(std::min(wall, _rooms - 1)).Lamps;
        if (wall < _rooms) block.Set(Indoors, Vec4(lamps.r, lamps.g, lamps.b, wall ? 0.9f : 0.6f));
        renderer->SetBlock(block);
    }
    const Ref<BrokenThing> player = object->Add<BrokenThing>();
    player->Frames = pieces.Frames;
    player->Rate = pieces.Rate;
}

void WayThrough::ThrowDust(int wall) {
    const Vec3 middle = Entrance() + Way() * (float(wall) * Cell);
    const auto put = [&](std::string_view effect, Vec3 way, float seconds) {
        Destroy(Instantiate(Effect(effect), Pose{middle, LookRotation(way)}), seconds);
    };
    // The dust of the first wall flies back against the flight, that of the last one ahead. Paper
    // comes from walls with a room behind them, so not from the exit. The copies are destroyed
    // after the seconds given, so the emitters have to be done by then.
    if (wall == 0) put("wall in", -Way(), 4);
    if (wall == _rooms) put("wall out", Way(), 5);
    if (wall < _rooms) put("paper", Way(), 5);
    using Shakes = game::GlobalAssets::CameraShakes;
    game::GameManager::CameraShake((IsFacade(wall) ? Shakes::BuildingHole : Shakes::BuildingRoomHole).Asset(), middle,
                                   Shakes::BuildingHoleRadius);
    if (!IsFacade(wall)) return;
    game::GameManager::ShockWave(middle, 3, true);
    game::GameManager::FOVModifier(9, 0.5f, "wall");
    game::GameManager::RadialBlurModifier(0.5f, 0.35f, "wall");
}

}  // namespace content
