// The city as its map shows it: the same houses in a few boxes and blue ink. Taller is lighter, streets are lightest,
// so that gold and magenta stand out.
#include "content/Offered.h"
#include "content/city/CityPlan.h"
#include "content/city/Land.h"
#include "content/interface/hud/OnMap.h"
#include "content/places/Places.h"
#include "engine/animation/SimpleAnimation.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/MiniMapDestroyer.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/tables/Layers.h"
#include "game/hud/MinimapRenderer.h"

namespace content {

using namespace engine;

namespace {

// Builds the meshes that the map shows for the city and sets up the map that draws them. Ink and
// shade go into the corners of each mesh, so a single material serves all pieces. PutCity lays
// ground, houses by chunk, landmarks, a wide sheet and the coast as separate objects through Put.
// Houses stand below an object of their own, which also carries the template of a falling
// building. PutMapOfCity then hands the finished group to the map and measures its highest roof.
constexpr Color SeaInk{0.051f, 0.063f, 0.106f}, LandInk{0.125f, 0.15f, 0.225f}, Street{0.4f, 0.445f, 0.58f},
    Block{0.085f, 0.1f, 0.16f}, Park{0.105f, 0.19f, 0.195f}, Square{0.165f, 0.19f, 0.27f}, Low{0.14f, 0.165f, 0.25f},
    High{0.3f, 0.35f, 0.48f};
constexpr float Tallest = 140;  // metres, where it gets no lighter

Color GroundOf(Int2 chunk) {
    const Use use = CityMap::UseOf(chunk);
    return use == Use::Green ? Park : use == Use::Square || use == Use::Landmark ? Square : Block;
}

/// Corners in order round the face, clockwise from its front.
template <class ColorAt>
void AddFace(MeshData& mesh, std::initializer_list<Vec3> corners, ColorAt color) {
    // Each face gets corners of its own, so neighbours can differ in colour along a shared edge.
    // Positions and Colors must grow together, and the two triangles share the diagonal from
    // corner 0 to corner 2, so exactly four corners are expected.
    const uint32_t first = uint32_t(mesh.Positions.size());
    for (const Vec3& corner : corners) {
        mesh.Positions.push_back(corner);
        mesh.Colors.push_back(color(corner));
    }
    mesh.AddTriangle(first, first + 1, first + 2);
    mesh.AddTriangle(first, first + 2, first + 3);
}

void AddFlat(MeshData& mesh, Vec2 low, Vec2 high, float y, const Color& color) {
    AddFace(mesh, {{low.x, y, low.y}, {low.x, y, high.y}, {high.x, y, high.y}, {high.x, y, low.y}},
            [&](Vec3) { return color; });
}

// Makes a roof and four walls, but no floor. The limits are in the building's own space, and its
// pose brings each corner into the world.
void AddBox(MeshData& mesh, const Pose& place, Vec3 low, Vec3 high) {
    const Vec3 half = (high - low) / 2.f, middle = low + half;
    // Each of x, y and z picks a side by -1 or 1: for a box from (0, 0, 0) to (4, 10, 6), at(1, 1,
    // -1) is (4, 10, 0) before the pose.
    const auto at = [&](float x, float y, float z) {
        return place.Position + place.Rotation * (middle + half * Vec3(x, y, z));
    };
    const auto byHeight = [](Vec3 corner) { return Lerp(Low, High, corner.y / Tallest); };
    AddFace(mesh, {at(-1, 1, -1), at(-1, 1, 1), at(1, 1, 1), at(1, 1, -1)}, byHeight);
    for (int side = 0; side < 4; ++side) {
        const Quat turn = AngleAxis(90 * float(side), Up);
        const auto corner = [&](float x, float y) {
            const Vec3 c = turn * Vec3(x, y, -1);
            // Turning leaves tiny rounding errors in x and z; taking just their signs puts the
            // walls exactly on the corners of the roof.
            return at(std::copysign(1.f, c.x), c.y, std::copysign(1.f, c.z));
        };
        const Vec3 outward = place.Rotation * turn * -Forward;
        // Walls get 0.52 to 0.82 of their ink, so they stay darker than the roof, which keeps all
        // of it. With no turn, the one facing -x gets 0.82, since 0.83 + 0.3 is clamped to 1, and
        // the one facing +x gets 0.52.
        const float light = 0.52f + 0.3f * Clamp01(glm::dot(outward, Vec3(-0.83f, 0.21f, 0.52f)) + 0.3f);
        AddFace(mesh, {corner(-1, -1), corner(-1, 1), corner(1, 1), corner(1, -1)}, [&](Vec3 c) {
            const Color color = byHeight(c);
            return Color(color.r * light, color.g * light, color.b * light);
        });
    }
}

/// Asphalt is a street, also at the airport.
Color InkOfGround(const Color& own) {
    const float brightest = std::max({own.r, own.g, own.b}), darkest = std::min({own.r, own.g, own.b});
    // A dark grey like (0.2, 0.22, 0.25) spreads by only 0.05 and is a street; (0.2, 0.4, 0.15)
    // goes on and is green enough for a park.
    if (brightest < 0.5f && brightest - darkest < 0.12f) return Street;
    return own.g == brightest && own.g > own.r + 0.08f ? Park : Square;
}

/// A landmark in the same ink, lighter than houses.
MeshData DrawnOnMap(const Place& place) {
    const MeshData model = place.Make(DetailLevel::Far).Mesh();
    constexpr float OnBlocks = 0.6f;  // metres, so that its ground covers that of its block
    const Pose pose{place.At + Up * OnBlocks, AngleAxis(place.Turn, Up)};
    MeshData mesh;
    for (size_t i = 0; i + 2 < model.Corners.size(); i += 3) {
        const uint32_t* const corners = &model.Corners[i];
        const auto finish = modelling::Finish(model.Details[corners[0]][0]);
        if (finish == modelling::Finish::Beam) continue;  // light in the air
        std::array<Vec3, 3> points;
        for (size_t k = 0; k < 3; ++k) points[k] = pose.ToWorld(model.Positions[corners[k]]);
        const Vec3 normal = Normalised(glm::cross(points[1] - points[0], points[2] - points[0]));
        // Nearly level, within some 26 degrees, and wholly below 3 m in the world; a flat roof
        // higher up counts as building.
        const bool isGround = normal.y > 0.9f && std::max({points[0].y, points[1].y, points[2].y}) < 3;
        // Level roofs keep 1, upright walls 0.7, and undersides go down to 0.4.
        const float light = isGround ? 1 : 0.7f + 0.3f * normal.y;
        for (const Vec3& point : points) {
            // What isn't ground or water starts at High, the ink that houses reach only at
            // Tallest.
            const Color ink = finish == modelling::Finish::Water ? SeaInk
                              : isGround                         ? InkOfGround(model.Colors[corners[0]])
                                                                 : Lerp(High, Street, point.y / Tallest);
            // Taken before the point is added, so it is the point's own index. Triangles share no
            // points, as their light differs.
            mesh.Corners.push_back(uint32_t(mesh.Positions.size()));
            mesh.Positions.push_back(point);
            mesh.Colors.push_back(Color(ink.r * light, ink.g * light, ink.b * light));
        }
    }
    return mesh;
}

// Street covers the whole chunk, and the block lies half a metre above it, drawn in by Walls only
// at borders that have a street. Elsewhere it reaches the edge of the chunk.
void AddGround(MeshData& mesh, Int2 chunk) {
    const Vec2 low = Vec2(chunk) * CityMap::Chunk, high = low + CityMap::Chunk;
    const auto kerb = [&](Border border) { return CityMap::HasStreet(chunk, border) ? CityMap::Walls : 0; };
    AddFlat(mesh, low, high, 0, Street);
    AddFlat(mesh, low + Vec2(kerb(Border::West), kerb(Border::South)),
            high - Vec2(kerb(Border::East), kerb(Border::North)), 0.5f, GroundOf(chunk));
}

const std::shared_ptr<Material>& Inks() {
    static const std::shared_ptr<Material> material = Material::Create("MapCity");
    return material;
}

std::vector<game::assets::MaterialHolder::Container> MakeMaterials() { return {{"minimap materials", {Inks()}}}; }
const Category<game::assets::MaterialHolder> Added{"minimap", MakeMaterials};

void Put(const Ref<SceneObject>& parent, MeshData mesh) {
    const Ref<SceneObject> object = NewObject("Piece", parent);
    object->SetLayer(game::Layers::OnMap);
    const Ref<MeshRenderer> renderer = object->Add<MeshRenderer>();
    renderer->Mesh = Mesh::Create(std::move(mesh), "city on the map");
    renderer->Materials = {Inks()};
    renderer->CastShadows = Shadows::Off;
}

/// A building that comes down, as large as 2 m each way: its pieces fly apart and shrink.
Ref<SceneObject> MakeFall() {
    constexpr Color Bright = Color::Hex(0xF2B83D);
    constexpr float Apart = 1.6f, Seconds = 2.6f;
    const Ref<SceneObject> fall = NewTemplate("building that falls on the map");
    SimpleAnimation::Clip clip{.Name = "fall", .Length = Seconds};
    for (int i = 0; i < 8; ++i) {
        // The bits of i pick the corner: 5 gives (0.5, 0.5, 0.5). Centres are 1 m apart and cubes
        // 0.92 m wide, which leaves narrow gaps.
        const Vec3 corner(i & 1 ? 0.5f : -0.5f, i & 2 ? 1.5f : 0.5f, i & 4 ? 0.5f : -0.5f);
        MeshData piece;
        AddBox(piece, {}, Vec3(-0.46f), Vec3(0.46f));
        // Replaces the inks by height that AddBox has just written.
        piece.Colors.assign(piece.Positions.size(), Bright);
        Put(fall, std::move(piece));
        const Ref<SceneObject> object = fall->Children().back();
        object->SetLocalPosition(corner);
        clip.Changes.push_back({object, &SceneObject::LocalPosition, &SceneObject::SetLocalPosition, [corner](float t) {
                                    // Fast at first, then slower: at half the time the share is
                                    // 0.75, and the piece from (0.5, 0.5, 0.5) is at (1.1, 0.02,
                                    // 1.1).
                                    const float share = 1 - (1 - t / Seconds) * (1 - t / Seconds);
                                    return corner + Vec3(corner.x, -0.4f, corner.z) * (share * Apart);
                                }});
        clip.Changes.push_back({object, &SceneObject::LocalScale,
                                [](SceneObject& o, Vec3 scale) { o.SetLocalScale(scale); },
                                [](float t) { return Vec3(1 - t / Seconds); }});
    }
    const auto animation = fall->Add<SimpleAnimation>();
    animation->Clips = {std::move(clip)};
    animation->PlayOnAwake = true;
    return fall;
}

}  // namespace

/// All of it, below one object.
static Ref<SceneObject> PutCity() {
    const Ref<SceneObject> city = NewObject("City on the map");
    constexpr int Side = CityMap::EndChunk - CityMap::FirstChunk;
    std::vector<MeshData> chunks(Side * Side);
    const auto meshAt = [&](Int2 chunk) -> MeshData& {
        // Buildings outside the grid join the nearest chunk at its edge, which keeps the index in
        // range.
        const Int2 place = glm::clamp(chunk - CityMap::FirstChunk, 0, Side - 1);
        return chunks[size_t(place.y * Side + place.x)];
    };
    MeshData ground;
    for (int z = CityMap::FirstChunk; z < CityMap::EndChunk; ++z)
        for (int x = CityMap::FirstChunk; x < CityMap::EndChunk; ++x) AddGround(ground, {x, z});
    Put(city, std::move(ground));
    for (const CityPlan::Building& building : CityPlan::Whole().Buildings) {
        MeshData& mesh = meshAt(CityMap::ChunkAt(building.Place));
        for (const BuildingDesign::Box& box : BuildingDesigns()[size_t(building.Design)].Outline())
            if (box.High.y > box.Low.y) AddBox(mesh, building.Pose(), box.Low, box.High);
    }
    const Ref<SceneObject> houses = NewObject("Houses", city);
    for (MeshData& mesh : chunks)
        if (!mesh.Positions.empty()) Put(houses, std::move(mesh));
    static const Ref<SceneObject> fall = MakeFall();
    houses->Add<game::MiniMapDestroyer>()->FracturedCube = fall;
    for (const Place& place : Places()) Put(city, DrawnOnMap(place));
    MeshData sea;
    AddFlat(sea, Vec2(-5000), Vec2(5000), CityMap::SeaLevel - 1, LandInk);
    Put(city, std::move(sea));
    for (MeshData& coast : Land::Coast()) {
        MeshData plain{.Positions = std::move(coast.Positions), .Corners = std::move(coast.Corners)};
        // Counted in plain, as coast has given its positions away.
        plain.Colors.assign(plain.Positions.size(), LandInk);
        Put(city, std::move(plain));
    }
    return city;
}

void PutMapOfCity() {
    const auto map = NewObject("Map")->Add<game::MinimapRenderer>();
    map->m_layerMask = 1u << game::Layers::OnMap;
    map->_minimapGroup = PutCity();
    // PutCity doesn't move its pieces, so the top of a mesh is already its height in the city.
    // This has to come after the group is set.
    for (const Ref<MeshRenderer>& drawn : map->_minimapGroup->InChildren<MeshRenderer>(true))
        map->RoofHeight = std::max(map->RoofHeight, drawn->Mesh->Bounds().Max().y);
    map->PlayerIndicator = {"markers", "player", 0};
    map->WaypointMarker = {"markers", "waypoint", 0};
    map->WaypointPlaceAudio = {"Interface", "Waypoint", 0};
    map->MarkerClickAudio = {"Interface", "Waypoint", 1};
    map->_fov = 52;
    map->_offset = 500;
    map->_rotationOffset = {52, 0, 0};
    map->_positonOffset = {0, -60, -735};
    map->_zoomMinMax = {500, 2000};
    map->zoomSpeed = 0.16f;  // seven notches of the wheel from the street to the whole island
    // Needs _fov from above: with 52 degrees this is 0.975 / 2.6, about 0.375.
    map->panSpeed = 2 * std::tan(Radians(map->_fov / 2)) / (0.05f * map->_fov);  // the map stays under the finger
    map->panBounds = {Vec3(0), Vec3(CityMap::Edge, 0, CityMap::Edge)};
}

}  // namespace content
