/*
 * Lays models out in rows of seven on one long slab, scales them to the same greatest extent and
 * flies a camera from table to table. Begin opens a table and Put fills it, so Begin has to come
 * before the first Put. Both keep the row counts in the component on the camera up to date, and
 * from these it works out each frame where to stand. It needs nothing else from Tables, which may
 * therefore be a local variable of the routine that fills it.
 */
#include "content/gallery/Tables.h"

#include "content/gallery/Backdrop.h"
#include "content/sky/Sky.h"
#include "engine/core/Time.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"

#include <algorithm>

namespace content {

namespace {

using namespace modelling;

constexpr int Columns = 7;
// A full row is 30 m wide, so 200 m between tables keeps the neighbours far off. Eight tables fit
// on the slab, the last one starting at x = 1400.
constexpr float Spacing = 5, Size = 4, Apart = 200;  // metres

}  // namespace

class TableTour : public engine::Component {
public:
    std::vector<int> Rows;  ///< On each table.

private:
    void OnStarted() override { _begin = engine::Time::UnscaledNow(); }
    void OnFrame() override {
        // Whole seconds choose the table, starting over after the last. The added millisecond
        // keeps a frame at 2.9995 s from still showing the table before.
        const size_t table = size_t(engine::Time::UnscaledNow() - _begin + 1e-3) % std::max(Rows.size(), size_t(1));
        // More rows push the camera back. Three rows give a distance of 29 and a middle at z = -5,
        // hence a camera at height 16.8 and z = -27.3.
        const float away = 17 + 4 * float(Rows[table]), middle = Spacing * float(Rows[table] - 1) / -2;
        Object()->SetPosition(
            {(Columns - 1) * Spacing / 2 + Apart * float(table), away * 0.58f, middle - away * 0.77f});
    }

    double _begin = 0;
};

Tables::Tables() {
    AddSky(15);
    const DetailScope scope(DetailLevel::Near);
    Model top;
    top += Box({-600, -1, -600}, {1600, 0, 600}, Ink(0xD5D9DC));
    const auto renderer = engine::NewObject("table")->Add<engine::MeshRenderer>();
    renderer->Mesh = engine::Mesh::Create(top.Mesh());
    renderer->Materials = {engine::Material::Create("Model")};
    const auto camera = PutCamera("camera", Vec3(0), 0, 40);
    camera->IsMain = true;
    camera->FieldOfView = 40;
    _tour = camera->Object()->Add<TableTour>();
}

void Tables::Begin() {
    ++_table;
    _count = 0;
    _tour->Rows.push_back(0);
}

void Tables::Put(const Model& model, std::shared_ptr<engine::Material> material) {
    // Beams and wakes are drawn but not measured, or a long beam of light would make the thing
    // that casts it tiny.
    Solid whole;
    for (const Model::Part& part : model.Parts)
        if (part.Name != "beam" && part.Name != "wake") whole += part.Form;
    const Vec3 size = whole.High() - whole.Low();
    // The greatest extent becomes 4 m: a thing of 16 m is scaled by 0.25, one of 2 m by 2. The
    // measured parts must have some extent.
    const float scale = Size / std::max({size.x, size.y, size.z});
    const auto object = engine::NewObject("thing");
    // Lifted so that the lowest point touches the slab at height 0. The ninth thing, with a count
    // of 8, goes to column 1 of row 1: x = 5, z = -5.
    object->SetPose({{float(_count % Columns) * Spacing + float(_table) * Apart, -whole.Low().y * scale,
                      -float(_count / Columns) * Spacing},
                     engine::AngleAxis(205, engine::Up)});
    object->SetLocalScale(scale);
    const auto renderer = object->Add<engine::MeshRenderer>();
    renderer->Mesh = engine::Mesh::Create(model.Mesh());
    renderer->Materials = {std::move(material), engine::Material::Create("LightCone")};
    // Counts rows begun, not rows filled: the seventh thing still gives 1, the eighth 2.
    _tour->Rows.back() = _count++ / Columns + 1;
}

}  // namespace content
