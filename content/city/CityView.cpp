#include "content/city/CityView.h"

#include "content/city/GroundMap.h"
#include "content/city/Land.h"
#include "content/city/Palette.h"
#include "content/city/PropModels.h"
#include "engine/render/Environment.h"
#include "engine/render/MeshRenderer.h"

#include <algorithm>

namespace content {

namespace {

using engine::InstancedBatch, engine::Mat4, engine::Material, engine::Mesh, engine::Shadows;

struct PropRow {
    float Seen, Near;
    bool Shadows;
};  // metres; within the second in full detail
constexpr PropRow PropRows[Props] = {{620, 90, true}, {620, 90, true}, {350, 90, true},
                                     {700, 50, true}, {120, 90, true}, {260, 50, true}};
constexpr float SortStep = 10;  // metres that the camera moves before everything is sorted anew

std::shared_ptr<Material> WallMaterial(bool frames) {
    const auto material = Material::Create("Building");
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
    Mat4 Place;
    Vec3 Middle;
    engine::Vec4 Paint;
};

/// Places that are being gathered for a batch, the nearest first.
struct Gathering {
    InstancedBatch Batch;
    std::vector<std::pair<float, const Standing*>> Chosen;

    void Send(bool painted) {
        std::ranges::sort(Chosen, {}, &std::pair<float, const Standing*>::first);
        std::vector<Mat4> places;
        std::vector<Color> paints;
        for (const auto& [distance, thing] : Chosen) {
            places.push_back(thing->Place);
            paints.push_back(Color::From(thing->Paint));
        }
        Batch.SetPlaces(places);
        if (painted) Batch.SetValues("Wall", std::span<const Color>(paints));
        Chosen.clear();
    }
};

}  // namespace

struct CityView::Forms {
    struct Chunk {
        engine::Bounds Bounds;
        std::vector<std::pair<int, Standing>> Houses;  // by design
        std::array<std::vector<Standing>, Props> Things;
        Gathering Skyline;
    };
    std::vector<std::unique_ptr<Chunk>> Chunks;
    std::vector<std::array<Gathering, Levels>> Houses;  // by design and level
    std::vector<std::array<Gathering, 2>> Shades;       // what throws their shadows: one level coarser
    std::array<std::array<Gathering, 2>, Props> Things;
    std::shared_ptr<Material> NearWalls = WallMaterial(true), FarWalls = WallMaterial(false),
                              ThingMaterial = Material::Create("Thing");
    int HouseCount = 0;

    explicit Forms(std::span<const ChunkPlan> plans) {
        MakeBatches();
        for (const ChunkPlan& plan : plans) Chunks.push_back(MakeChunk(plan));
    }

    void MakeBatches() {
        const auto designs = BuildingDesigns();
        Houses = std::vector<std::array<Gathering, Levels>>(designs.size());
        Shades = std::vector<std::array<Gathering, 2>>(designs.size());
        for (size_t i = 0; i < designs.size(); ++i)
            for (int level = 0; level < Levels; ++level) {
                const auto mesh = Mesh::Create(designs[i].Model(Level(level)), designs[i].Name);
                InstancedBatch& batch = Houses[i][size_t(level)].Batch;
                batch.Mesh = mesh;
                batch.Parts = {{0, level == 0 ? NearWalls : FarWalls, {}}};
                batch.CastShadows = Shadows::Off;
                if (level == 0) continue;
                InstancedBatch& shade = Shades[i][size_t(level - 1)].Batch;
                shade.Mesh = mesh;
                shade.Parts = {{0, FarWalls, {}}};
                shade.CastShadows = Shadows::Only;
            }
        for (int prop = 0; prop < Props; ++prop)
            for (const Level level : {Level::Near, Level::Far}) {
                InstancedBatch& batch = Things[size_t(prop)][size_t(level)].Batch;
                batch.Mesh = Mesh::Create(PropModel(Prop(prop), level));
                batch.Parts = {{0, ThingMaterial, {}}};
                batch.CastShadows = PropRows[prop].Shadows ? Shadows::On : Shadows::Off;
            }
    }

    std::unique_ptr<Chunk> MakeChunk(const ChunkPlan& plan) {
        auto chunk = std::make_unique<Chunk>();
        const Vec2 low = Vec2(plan.Chunk) * CityMap::Chunk;
        chunk->Bounds = engine::Bounds::Between({low.x, 0, low.y}, {low.x + CityMap::Chunk, 1, low.y + CityMap::Chunk});
        for (const ChunkPlan::Building& house : plan.Buildings) {
            const Vec3 size = BuildingDesigns()[size_t(house.Design)].Size();
            chunk->Houses.push_back({house.Design, {PlaceOf(house), house.Place + Vec3(0, size.y / 2, 0), {}}});
            chunk->Bounds.Include(house.Place + Vec3(0, size.y, 0));
        }
        for (size_t prop = 0; prop < Props; ++prop)
            for (const ChunkPlan::Thing& thing : plan.Things[prop])
                chunk->Things[prop].push_back({PlaceOf(thing), thing.Place, thing.Paint});
        HouseCount += int(plan.Buildings.size());

        InstancedBatch& skyline = chunk->Skyline.Batch;
        skyline.Mesh = Mesh::Create(SkylineOf(plan));
        skyline.Parts = {{0, FarWalls, {}}};
        skyline.SetPlaces(std::array{Mat4(1)});
        skyline.IsEndless = true;
        return chunk;
    }

    template <class Act>
    void ForEach(Act act) {
        for (auto& levels : Houses)
            for (Gathering& g : levels) act(g, false);
        for (auto& levels : Shades)
            for (Gathering& g : levels) act(g, false);
        for (auto& levels : Things)
            for (Gathering& g : levels) act(g, true);
    }
    std::vector<Chunk*> SkylineSeen;
};

void CityView::OnCreated() {
    const std::vector<ChunkPlan> plans = ChunkPlan::MakeAll();
    engine::Shader::Globals().Set("GroundMap", GroundMap::Bake(plans));
    _forms = std::make_shared<Forms>(plans);

    engine::SceneObject& here = *Object();
    const auto coast = Material::Create("Coast"), clouds = Material::Create("Clouds");
    AddMesh(here, "streets", Land::Streets(), Material::Create("Streets"));
    for (MeshData& piece : Land::Coast()) AddMesh(here, "coast", std::move(piece), coast);
    AddMesh(here, "sea", Land::Sea(), Material::Create("Sea"));
    AddMesh(here, "hills", Land::Hills(), Material::Create("Hills"));
    for (MeshData& cloud : Land::Clouds()) AddMesh(here, "cloud", std::move(cloud), clouds);
    engine::Environment::Current.Sky = Material::Create("CitySky");
}

int CityView::HouseCount() const { return _forms->HouseCount; }

void CityView::OnLateFrame() {
    const engine::Ref<engine::Camera> camera = engine::Camera::Main();
    if (!camera) return;
    const Vec3 eye = camera->Object()->Position();
    if (_isStale || engine::Distance(eye, _eye) > SortStep) Sort(eye);
    Forms& forms = **_forms;
    forms.ForEach([](Gathering& g, bool) {
        if (g.Batch.Count()) g.Batch.Draw();
    });
    for (Forms::Chunk* chunk : forms.SkylineSeen) chunk->Skyline.Batch.Draw();
}

/// Chooses for everything the form that it has at this distance.
void CityView::Sort(Vec3 eye) {
    _eye = eye;
    _isStale = false;
    Forms& forms = **_forms;
    forms.SkylineSeen.clear();
    for (const auto& chunk : forms.Chunks) {
        const float toChunk = engine::Distance(chunk->Bounds.ClosestPoint(eye), eye);
        if (toChunk > Detail.Houses)
            forms.SkylineSeen.push_back(chunk.get());
        else
            for (const auto& [design, house] : chunk->Houses) {
                const float distance =
                    engine::Distance({house.Middle.x, std::min(eye.y, house.Middle.y * 2), house.Middle.z}, eye);
                const size_t level = distance < Detail.NearHouses ? 0 : distance < Detail.FarHouses ? 1 : 2;
                forms.Houses[size_t(design)][level].Chosen.push_back({distance, &house});
                forms.Shades[size_t(design)][level == 0 ? 0 : 1].Chosen.push_back({distance, &house});
            }
        for (size_t prop = 0; prop < Props; ++prop) {
            const PropRow& row = PropRows[prop];
            if (toChunk > row.Seen * Detail.Props) continue;
            for (const Standing& thing : chunk->Things[prop]) {
                const float distance = engine::Distance(thing.Middle, eye);
                if (distance < row.Seen * Detail.Props)
                    forms.Things[prop][distance < row.Near ? 0 : 1].Chosen.push_back({distance, &thing});
            }
        }
    }
    for (auto& levels : forms.Houses)
        levels[0].Batch.Parts[0].Material = Detail.WindowFrames ? forms.NearWalls : forms.FarWalls;
    forms.ForEach([](Gathering& g, bool painted) { g.Send(painted); });
}

MeshData SkylineOf(const ChunkPlan& chunk) {
    Masonry masonry;
    for (const ChunkPlan::Building& house : chunk.Buildings) {
        const BuildingDesign& design = BuildingDesigns()[size_t(house.Design)];
        const Vec3 size =
            house.QuarterTurns % 2 ? Vec3(design.Size().z, design.Size().y, design.Size().x) : design.Size();
        Facing walls{WallColorAt(house.Place)};
        walls.WindowWidth = walls.WindowHeight = 0.6f;
        walls.Bay = 4;
        walls.Glass = 0.4f;
        const bool isTiled = design.District == District::Gardens;
        const Facing roof{isTiled ? AccentColorAt(house.Place) : palette::PaleRoof};
        const bool isStepped = size.y > 100;
        const float height = isStepped ? size.y * 0.62f : isTiled ? size.y * 0.72f : size.y - 4;
        masonry.Box(house.Place, {size.x, height, size.z}, walls, roof);
        if (isStepped)
            masonry.Box(house.Place + Vec3(0, height, 0), {size.x * 0.55f, size.y * 0.95f - height, size.z * 0.55f},
                        walls, roof);
    }
    return std::move(masonry.Mesh);
}

}  // namespace content
