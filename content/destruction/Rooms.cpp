/*
 * Builds one template for each kind of room and works out in advance how its things fly when it
 * breaks. Make furnishes a room through MakeThings, which cuts the furniture into cells and lets
 * Burst simulate three motions and write them into tables. After that nothing is simulated any
 * more: Bursting waits until the room is broken, chooses one of the tables and starts the player.
 * Lengths are in metres, with z along the room; the blast runs from -half to +half, and things may
 * leave through the end at +half.
 */
#include "content/destruction/Rooms.h"

#include "content/city/CityMap.h"
#include "content/destruction/FlyingPiece.h"
#include "content/destruction/Fracture.h"
#include "content/destruction/Furniture.h"
#include "content/destruction/Materials.h"
#include "engine/core/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "game/destruction/fracture/FractureCellVATPlayer.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace content {

using namespace engine;
using namespace furniture;

namespace {

// ---- how a room breaks ----

struct Thing : FlyingPiece {
    bool IsFixed = false, IsLoose = false;
    float Flown = 0;  // seconds
};

/// By its weight; what hangs in his way is thrown aside.
void Throw(Thing& b, RandomSource& random) {
    const Vec3 out(b.Place.x, b.Place.y, 0);
    // Falls with the half diagonal: 0.9 m gives 1.1 / 1.1 = 1, while 3 m would give 0.34 and is
    // held at 0.35.
    const float away = glm::length(out), light = std::clamp(1.1f / (glm::length(b.Half) + 0.2f), 0.35f, 1.6f);
    b.IsLoose = true;
    // The small addition keeps normalize from dividing by zero for a thing right on the axis.
    b.Speed = glm::normalize(out + 1e-3f) * random.Range(3.f, 7.f) * light +
              Vec3(0, random.Range(2.f, 6.f), random.Range(7.f, 17.f)) * light * (1.4f - 0.12f * away);
    b.Spin = Vec3(random.Range(2.f, 12.f), random.Range(-5.f, 5.f), random.Range(-6.f, 6.f)) * light;
}

/// One moment of what flies between the walls of a room.
void Fly(Thing& b, float half, float seconds) {
    constexpr float Passing = 0.7f, WayRadius = 2, OnFloor = 0.35f, OnWalls = 0.05f, Side = 3.88f;
    b.Flown += seconds;
    b.Fall(seconds);
    const Vec3 aside(b.Place.x, b.Place.y, 0);
    // At 1 m from the axis this is 70 m/s² outwards, and nothing from 2 m on. Below 0.01 m there
    // is no usable direction to push in.
    if (const float off = glm::length(aside); b.Flown < Passing && off < WayRadius && off > 0.01f)
        b.Speed += aside / off * (70 * (WayRadius - off) * seconds);  // his way stays free
    b.Move(seconds);
    b.Meet(Right, -Side, OnWalls);
    b.Meet(-Right, -Side, OnWalls);
    b.Meet(-Up, -Ceiling, OnWalls);
    // Near the far end a thing may pass if it fits whole within 3 m of the axis; otherwise the end
    // walls hold it. Once beyond `half` it isn't tested against them any more.
    const bool leaves = b.Place.z > half - 1.5f && glm::length(Vec2(b.Place)) + glm::length(b.Half) < 3;
    if (!leaves && b.Place.z < half) {
        b.Meet(Forward, 0.55f - half, OnWalls);
        b.Meet(-Forward, 0.55f - half, OnWalls);
    }
    b.Meet(Up, F, OnFloor);
    b.Spin *= 1 - 0.8f * seconds;
    if (b.Place.z > half) b.Size = std::max(0.f, b.Size - seconds * 1.1f);
}

/// A blast runs through at 45 m/s and throws every thing. They have come to rest when the motion ends.
void Burst(Fracture& room, std::span<const size_t> fixed, float half, uint64_t seed) {
    constexpr int Frames = 90, Rate = 20, StepsEach = 6;
    // 540 steps of 1/120 s make 4.5 s. In a room with a half of 4 the front reaches the middle
    // after 4 / 45 = 0.09 s, in step 11.
    constexpr float Step = 1.f / Rate / StepsEach, Front = 45;
    RandomSource random(seed);
    room.BeginMotion(Frames, Rate);
    std::vector<Thing> bodies;
    for (const Fracture::Cell& cell : room.Cells) bodies.push_back({{.Place = cell.Middle, .Half = cell.Size / 2.f}});
    // The first cell is the shell of the room, which holds still. So there must be at least one
    // cell, and `fixed` counts cells in the same order.
    bodies.front().IsFixed = true;
    for (const size_t thing : fixed) bodies[thing].IsFixed = true;

    for (int step = 0; step < Frames * StepsEach; ++step) {
        // Written before anything moves, so frame 0 shows the room untouched.
        if (step % StepsEach == 0)
            for (size_t i = 0; i < bodies.size(); ++i)
                room.Write(step / StepsEach, int(i), bodies[i].Place, bodies[i].Turn, bodies[i].Size);
        for (Thing& b : bodies) {
            if (b.IsFixed) continue;
            if (!b.IsLoose && float(step) * Step * Front >= b.Place.z + half) Throw(b, random);
            if (b.IsLoose) Fly(b, half, Step);
        }
    }
}

/// Its things begin to fly as soon as it has broken.
class Bursting : public engine::Component {
public:
    std::vector<std::shared_ptr<game::FractureCellVATAsset>> Ways;  ///< In which it may break. Its place decides.

private:
    // Asks each frame until the room is broken, then turns itself off, so a way is chosen once.
    // With three ways a chance of 0.5 gives 1.5 and so way 1; the remainder catches a chance of 1.
    // `Ways` must not be empty.
    void OnFrame() override {
        if (!Object()->Get<game::BuildingRoom>()->IsBroken()) return;
        const auto player = Object()->Get<game::FractureCellVATPlayer>();
        player->asset = Ways[size_t(CityMap::ChanceAt(Object()->Position(), 31) * float(Ways.size())) % Ways.size()];
        player->playOnRuntime = true;
        SetEnabled(false);
    }
};

struct Kind {
    const char* Name;
    Color Lamps, Walls;
    void (*Furnish)(Furnisher&);
    // The ways of a kind use Seed, Seed + 100 and Seed + 200, so kinds with different seeds below
    // 100 share no motion seed.
    uint64_t Seed;
    float Half = Short;
    bool IsShop = false;
};

std::vector<std::shared_ptr<game::FractureCellVATAsset>> MakeThings(const Kind& kind) {
    constexpr uint64_t WaysToBreak = 3;
    Furnisher furnisher{.Half = kind.Half};
    kind.Furnish(furnisher);
    Fracture things;
    things.Skin = std::move(furnisher.Model.Mesh);
    // An end mark: thing i owns the vertices from First[i] up to First[i + 1], and this makes it
    // true for the last one.
    furnisher.First.push_back(things.Skin.VertexCount());
    things.Cells.resize(furnisher.First.size() - 1);
    for (size_t i = 0; i < things.Cells.size(); ++i) {
        Vec3 low(1e9f), high(-1e9f);
        for (size_t v = furnisher.First[i]; v < furnisher.First[i + 1]; ++v) {
            low = glm::min(low, things.Skin.Positions[v]);
            high = glm::max(high, things.Skin.Positions[v]);
            Fracture::SetCell(things.Skin, v, int(i));
        }
        // The shell keeps the origin as its middle, the others get the centre of their box. Each
        // thing needs at least one vertex, or low and high keep their start values.
        things.Cells[i] = {i ? (low + high) / 2.f : Vec3(0), high - low, glm::length(high - low) / 2};
    }
    // Walls last: what stands before them spares their pixels.
    std::vector<uint32_t>& corners = things.Skin.Corners;
    // This counts on the shell's triangles coming first in the list: the first corner beyond its
    // vertices marks where they end.
    const auto shellEnds = std::ranges::find_if(corners, [&](uint32_t c) { return c >= furnisher.First[1]; });
    std::rotate(corners.begin(), shellEnds, corners.end());
    std::vector<std::shared_ptr<game::FractureCellVATAsset>> ways;
    for (uint64_t way = 0; way < WaysToBreak; ++way) {
        Burst(things, furnisher.Fixed, kind.Half, kind.Seed + 100 * way);
        if (ways.empty()) {
            // The box reaches 8 m beyond the end, for what flies out: with a half of 4, z runs
            // from -4 to 12.
            ways.push_back(things.ToAsset(nullptr, {-4, F, -kind.Half}, {4, Ceiling, kind.Half + 8}));
            continue;
        }
        // Copied from the first, with only the table exchanged, so Bursting can change the asset
        // and leave the renderer's mesh alone.
        ways.push_back(std::make_shared<game::FractureCellVATAsset>(*ways.front()));
        ways.back()->animationTexture = things.Table();
    }
    return ways;
}

/// Where somebody can stand: along the middle.
Ref<SceneObject> AddFloor(SceneObject& room, float half) {
    constexpr float Aisle = 1.2f;
    const float end = half - 0.6f;
    const Vec3 a(-Aisle, F, -end), b(-Aisle, F, end), c(Aisle, F, end), d(Aisle, F, -end);
    const Ref<SceneObject> floor = NewObject("floor", &room), place = NewObject("somebody's place", floor);
    floor->SetActive(false);
    floor->Add<NavSurface>()->SetMesh(NavMesh::Build({.Grounds = {{{a, b, c, a, c, d}}}, .CellSize = 0.1f}));
    place->SetLocalPosition({0, F, half / 2});
    return floor;
}

Ref<game::BuildingRoom> Make(const Kind& kind) {
    constexpr float Width = 7.2f, Before = 3.5f;  // he touches it that much before its end
    const Ref<SceneObject> object = NewTemplate(kind.Name);
    const Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
    renderer->Materials = {RoomMaterial(false)};
    renderer->CastShadows = Shadows::Off;
    PropertyBlock block;
    block.Set("Wall", kind.Walls);
    block.Set("Lamps", Vec4(kind.Lamps.r, kind.Lamps.g, kind.Lamps.b, 1));
    block.Set(HalfLengthId, kind.Half);
    renderer->SetBlock(block);

    const Ref<BoxCollider> touch = object->Add<BoxCollider>();
    touch->SetTrigger(true);
    touch->SetSize({Width, Width, Before});
    // For a half of 4 the box reaches from z = 0.5 to 4.
    touch->SetCenter({0, 0, kind.Half - Before / 2});

    const auto player = object->Add<game::FractureCellVATPlayer>();
    const Ref<Bursting> bursting = object->Add<Bursting>();
    bursting->Ways = MakeThings(kind);
    player->asset = bursting->Ways.front();
    player->targetRenderer = renderer;
    // Holds still until Bursting sets playOnRuntime.
    player->playOnRuntime = player->loop = false;
    renderer->Mesh = player->asset->mesh;

    const auto room = object->Add<game::BuildingRoom>();
    room->DoubleSized = kind.Half == Long;
    room->IsShop = kind.IsShop;
    room->RoomMesh = room->RoomRenderer = renderer;
    room->DamgedRoom = player->asset->mesh;
    room->NavMesh = AddFloor(*object, kind.Half);
    return room;
}

}  // namespace

const std::vector<Ref<game::BuildingRoom>>& RoomTemplates() {
    static std::vector rooms{
        Make({"office", {1, 0.93f, 0.80f}, Color::Hex(0xF3E7D3), Office, 3}),
        Make({"library", {1, 0.88f, 0.62f}, Color::Hex(0x2F5D50), Library, 7}),
        Make({"diner", {1, 0.84f, 0.60f}, Color::Hex(0xF4CF9C), Diner, 11, Short, true}),
        Make({"flat", {1, 0.86f, 0.66f}, Color::Hex(0xE9866A), Loft, 5}),
        Make({"shop", {1, 0.95f, 0.86f}, Color::Hex(0x2FA39A), Shop, 13, Short, true}),
        Make({"stairwell", {1, 0.93f, 0.78f}, Color::Hex(0xF2B83D), Stairwell, 17}),
        Make({"greengrocer", {1, 0.93f, 0.76f}, Color::Hex(0xF6E7C6), Greengrocer, 23, Short, true}),
        Make({"laundry", {1, 0.97f, 0.92f}, Color::Hex(0x8FC7D6), Laundry, 29, Short, true}),
        Make({"playroom", {1, 0.90f, 0.72f}, Color::Hex(0xF7D774), Playroom, 31}),
        Make({"studio", {1, 0.95f, 0.86f}, Color::Hex(0xF3EFE6), Studio, 37}),
        Make({"museum", {1, 0.88f, 0.70f}, Color::Hex(0x8C3B4A), Museum, 19, Long}),
        Make({"bowling", {1, 0.80f, 0.92f}, Color::Hex(0x5C66C0), Bowling, 41, Long}),
        Make({"baths", {0.95f, 1, 1}, Color::Hex(0xBFE3E6), Baths, 43, Long}),
        Make({"cinema", {1, 0.84f, 0.66f}, Color::Hex(0x7A2E3C), Cinema, 47, Long}),
    };
    return rooms;
}

}  // namespace content
