/*
 * Draws the whole city in batches, without an object for each house or prop. OnCreated turns the
 * plan into Forms: a matrix for each thing, ordered by chunk, and an empty batch for each design
 * and level. Sort picks a level for each thing by its distance from the camera and fills the
 * batches; chunks far away are drawn as one merged mesh instead of their houses. OnLateFrame draws
 * the batches every frame but sorts again only when the camera has gone far enough or the view is
 * marked stale.
 */
#include "content/city/CityView.h"

#include "content/city/CityPlan.h"
#include "content/city/GroundMap.h"
#include "content/city/Land.h"
#include "content/city/Palette.h"
#include "content/props/Props.h"
#include "engine/render/Environment.h"
#include "engine/render/MeshRenderer.h"

#include <algorithm>
#include <map>

namespace content {

namespace {

using engine::InstancedBatch, engine::Mat4, engine::Material, engine::Mesh, engine::Shadows;

constexpr int Kinds = int(StaticRendererType::Count), Levels = 3;
constexpr float SortStep = 10;  // metres that the camera moves before everything is sorted anew

std::shared_ptr<Material> WallMaterial(bool frames) {
    const auto material = Material::Create("Building");
    // SkylineOf asks the same functions for its colours, so the two forms of a house match when
    // its chunk changes from one to the other.
    material->SetByPlace("Wall", [](Vec3 place) -> engine::Vec4 { return WallColorAt(place); });
    material->SetByPlace("Accent", [](Vec3 place) -> engine::Vec4 { return AccentColorAt(place); });
    material->SetByPlace("Seed", [](Vec3 place) { return engine::Vec4(CityMap::ChanceAt(place, 5)); });
    material->SetKeyword("WINDOW_FRAMES", frames);
    return material;
}

void AddMesh(engine::SceneObject& parent, std::string_view name, MeshData data, std::shared_ptr<Material> material) {
    const auto object = engine::NewObject(std::string(name), &parent);
    const auto renderer = object->Add<engine::MeshRenderer>();
    renderer->Mesh = Mesh::Create(std::move(data), std::string(name));
    renderer->Materials = {std::move(material)};
    renderer->CastShadows = Shadows::Off;
    renderer->IsEndless = true;
}

/// What stands at one place, ready to be drawn.
struct Standing {
    // For props their scale is already in it.
    Mat4 Place;
    // Distances are measured from here. For a house it is the point halfway up, for a prop simply
    // its place.
    Vec3 Middle;
};

/// Places that are being gathered for a batch, the nearest first.
struct Gathering {
    InstancedBatch Batch;
    // Points into the lists of the chunks. Those must not grow after Forms is built, or the
    // pointers would dangle.
    std::vector<std::pair<float, const Standing*>> Chosen;

    // With nothing chosen the batch gets an empty list, and so loses the places from the sorting
    // before. `clear` keeps the memory for the next time.
    void Send() {
        std::ranges::sort(Chosen, {}, &std::pair<float, const Standing*>::first);
        std::vector<Mat4> places;
        for (const auto& [distance, thing] : Chosen) places.push_back(thing->Place);
        Batch.SetPlaces(places);
        Chosen.clear();
    }
};

}  // namespace

struct CityView::Forms {
    struct Chunk {
        engine::Bounds Bounds;
        std::vector<std::pair<int, Standing>> Houses;  // by design
        std::vector<std::pair<int, Standing>> Props;   // by kind
        // Only its batch is used. ForEach leaves it out on purpose: `Send` would replace its one
        // fixed place with an empty list.
        Gathering Skyline;
    };
    // Held by pointer, so that a chunk stays where it is while the list grows; `SkylineSeen` and
    // the constructor keep plain pointers to them.
    std::vector<std::unique_ptr<Chunk>> Chunks;
    std::vector<std::array<Gathering, Levels>> Houses;  // by design and level
    // Index 0 has the mesh of level 1, index 1 that of level 2.
    std::vector<std::array<Gathering, 2>> Shades;       // what throws their shadows: one level coarser
    std::array<std::array<Gathering, Levels>, Kinds> Props;
    std::shared_ptr<Material> NearWalls = WallMaterial(true), FarWalls = WallMaterial(false);

    explicit Forms(const CityPlan& plan) {
        MakeHouses();
        MakeProps();
        std::map<std::pair<int, int>, std::pair<Chunk*, std::vector<CityPlan::Building>>> chunks;
        // Finds a chunk or makes it with the first thing that stands there. If chunks were 100 m
        // wide, number (2, -1) would cover x from 200 to 300 and z from -100 to 0.
        const auto chunkAt = [&](Vec3 place) -> auto& {
            const Int2 at = CityMap::ChunkAt(place);
            auto& entry = chunks[{at.x, at.y}];
            if (!entry.first) {
                entry.first = Chunks.emplace_back(std::make_unique<Chunk>()).get();
                const Vec2 low = Vec2(at) * CityMap::Chunk, high = low + CityMap::Chunk;
                entry.first->Bounds = engine::Bounds::Between({low.x, 0, low.y}, {high.x, 1, high.y});
            }
            return entry;
        };
        for (const CityPlan::Building& house : plan.Buildings) {
            auto& [chunk, houses] = chunkAt(house.Place);
            const Vec3 up(0, BuildingDesigns()[size_t(house.Design)].Size().y, 0);
            chunk->Houses.push_back({house.Design, {engine::ToMatrix(house.Pose()), house.Place + up / 2.f}});
            // Lifts the bounds, which begin 1 m high, to the tallest roof, so that the distance
            // from above is measured to the roofs.
            chunk->Bounds.Include(house.Place + up);
            houses.push_back(house);
        }
        for (const CityPlan::Prop& prop : plan.Props)
            chunkAt(prop.Place)
                .first->Props.push_back(
                    {int(prop.Kind), {engine::ToMatrix(prop.Pose(), Vec3(prop.Scale)), prop.Place}});
        // Only now, when each chunk has all its houses. A chunk with nothing but props gets an
        // empty skyline, which OnLateFrame skips.
        for (const auto& [at, chunk] : chunks) MakeSkyline(chunk.first->Skyline.Batch, chunk.second);
    }

    void MakeHouses() {
        const auto designs = BuildingDesigns();
        Houses = std::vector<std::array<Gathering, Levels>>(designs.size());
        Shades = std::vector<std::array<Gathering, 2>>(designs.size());
        for (size_t i = 0; i < designs.size(); ++i)
            for (int level = 0; level < Levels; ++level) {
                InstancedBatch& batch = Houses[i][size_t(level)].Batch;
                batch.Mesh = designs[i].Mesh(DetailLevel(level));
                batch.Parts = {{0, level == 0 ? NearWalls : FarWalls, {}}};
                // The batches in `Shades` throw the shadows; with both on, each house would throw
                // two.
                batch.CastShadows = Shadows::Off;
                if (level == 0) continue;
                InstancedBatch& shade = Shades[i][size_t(level - 1)].Batch;
                shade.Mesh = batch.Mesh;
                shade.Parts = {{0, FarWalls, {}}};
                shade.CastShadows = Shadows::Only;
            }
    }

    void MakeProps() {
        for (int kind = 0; kind < Kinds; ++kind) {
            const PropDesign& design = DesignOf(StaticRendererType(kind));
            // A design may have fewer levels than there are slots, but never more. `LevelAt` has
            // to stay below this number too, for the batches beyond it get no mesh.
            for (int level = 0; level < design.Levels; ++level) {
                InstancedBatch& batch = Props[size_t(kind)][size_t(level)].Batch;
                batch.Mesh = design.Mesh(DetailLevel(level));
                batch.Parts = {{0, PropMaterial(design.Kind), {}}};
                batch.CastShadows = design.CastsShadows ? Shadows::On : Shadows::Off;
            }
        }
    }

    void MakeSkyline(InstancedBatch& skyline, std::span<const CityPlan::Building> houses) {
        skyline.Mesh = Mesh::Create(SkylineOf(houses));
        skyline.Parts = {{0, FarWalls, {}}};
        // The corners are already places in the city, so a single identity matrix will do.
        skyline.SetPlaces(std::array{Mat4(1)});
        skyline.IsEndless = true;
    }

    template <class Act>
    void ForEach(Act act) {
        for (auto& levels : Houses) std::ranges::for_each(levels, act);
        for (auto& levels : Shades) std::ranges::for_each(levels, act);
        for (auto& levels : Props) std::ranges::for_each(levels, act);
    }
    // Chunks that the last sorting found beyond `Detail.Houses`; whether the camera looks their
    // way isn't asked.
    std::vector<Chunk*> SkylineSeen;
};

void CityView::OnCreated() {
    const CityPlan& plan = CityPlan::Whole();
    engine::Shader::Globals().Set("GroundMap", GroundMap::Bake(plan));
    _forms = std::make_shared<Forms>(plan);

    engine::SceneObject& here = *Object();
    const auto coast = Material::Create("Coast"), clouds = Material::Create("Clouds");
    AddMesh(here, "streets", Land::Streets(), Material::Create("Streets"));
    for (MeshData& piece : Land::Coast()) AddMesh(here, "coast", std::move(piece), coast);
    AddMesh(here, "sea", Land::Sea(), Material::Create("Sea"));
    AddMesh(here, "hills", Land::Hills(), Material::Create("Hills"));
    for (MeshData& cloud : Land::Clouds()) AddMesh(here, "cloud", std::move(cloud), clouds);
    engine::Environment::Current.Sky = Material::Create("CitySky");
}

void CityView::OnLateFrame() {
    const engine::Ref<engine::Camera> camera = engine::Camera::Main();
    if (!camera) return;
    const Vec3 eye = camera->Object()->Position();
    // Between sortings the batches keep their places, so standing still costs only the drawing.
    if (_isStale || engine::Distance(eye, _eye) > SortStep) Sort(eye);
    Forms& forms = **_forms;
    forms.ForEach([](Gathering& g) {
        if (g.Batch.Count()) g.Batch.Draw();
    });
    for (Forms::Chunk* chunk : forms.SkylineSeen)
        if (!chunk->Houses.empty()) chunk->Skyline.Batch.Draw();
}

/// Chooses for everything the form that it has at this distance.
void CityView::Sort(Vec3 eye) {
    _eye = eye;
    _isStale = false;
    Forms& forms = **_forms;
    forms.SkylineSeen.clear();
    for (const auto& chunk : forms.Chunks) {
        // Zero when the eye is within the chunk's bounds.
        const float toChunk = engine::Distance(chunk->Bounds.ClosestPoint(eye), eye);
        if (toChunk > Detail.Houses)
            forms.SkylineSeen.push_back(chunk.get());
        else
            for (const auto& [design, house] : chunk->Houses) {
                // Measured to the nearest height on the house's middle axis, not to its centre, or
                // a tower would look coarse from its own foot. Twice the middle is the roof for a
                // floor at height 0. For a house of 60 m and an eye 30 m to the side, an eye at 40
                // m is 30 m away; at 100 m the roof counts, and the distance is 50.
                const float distance =
                    engine::Distance({house.Middle.x, std::min(eye.y, house.Middle.y * 2), house.Middle.z}, eye);
                const size_t level = distance < Detail.NearHouses ? 0 : distance < Detail.FarHouses ? 1 : 2;
                forms.Houses[size_t(design)][level].Chosen.push_back({distance, &house});
                // Near houses take the shade of level 1, all others that of level 2, as there is
                // nothing coarser.
                forms.Shades[size_t(design)][level == 0 ? 0 : 1].Chosen.push_back({distance, &house});
            }
        // Also for chunks whose houses have become a skyline; each prop ends at its own distance.
        for (const auto& [kind, prop] : chunk->Props) {
            const PropDesign& design = DesignOf(StaticRendererType(kind));
            // With `Detail.Props` at 2, a prop 80 m away is treated as if it were at 40. The value
            // must not be 0.
            const float distance = engine::Distance(prop.Middle, eye) / Detail.Props;
            if (distance < design.End)
                forms.Props[size_t(kind)][size_t(design.LevelAt(distance))].Chosen.push_back({distance, &prop});
        }
    }
    // Set with each sorting, so a change of the option shows only after the next one.
    for (auto& levels : forms.Houses)
        levels[0].Batch.Parts[0].Material = Detail.WindowFrames ? forms.NearWalls : forms.FarWalls;
    // All of them, also those for which nothing was chosen, to empty what they held before.
    forms.ForEach([](Gathering& g) { g.Send(); });
}

MeshData SkylineOf(std::span<const CityPlan::Building> buildings) {
    Masonry masonry;
    for (const CityPlan::Building& building : buildings) {
        Facing walls{WallColorAt(building.Place)};
        walls.WindowWidth = walls.WindowHeight = 0.6f;
        walls.Bay = 4;
        walls.Glass = 0.4f;
        for (const BuildingDesign::Box& box : BuildingDesigns()[size_t(building.Design)].Outline()) {
            // Boxes without height are left out.
            if (box.High.y == 0) continue;
            // Turning can swap which corner is the lower one, so both are sorted again. At a half
            // turn (-5, 0, -3) and (5, 20, 3) become (5, 0, 3) and (-5, 20, -3). This is right
            // only because houses turn by quarters; at other angles the block would no longer fit
            // the house.
            const Vec3 a = building.Pose().ToWorld(box.Low), b = building.Pose().ToWorld(box.High);
            masonry.Block(glm::min(a, b), glm::max(a, b), walls,
                          {box.HasAccentRoof ? AccentColorAt(building.Place) : palette::PaleRoof});
        }
    }
    // A member of a local variable isn't moved by itself on return; without the `move` the mesh
    // would be copied.
    return std::move(masonry.Mesh);
}

}  // namespace content
