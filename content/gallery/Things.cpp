// All kinds of props side by side on a table, in full and as one sees them from afar; then in the pieces into which
// they break.
#include "content/sky/Sky.h"
#include "content/gallery/Backdrop.h"
#include "content/gallery/Gallery.h"
#include "content/props/Props.h"
#include "engine/core/Routine.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"

namespace content {

namespace {

using namespace modelling;

constexpr int Columns = 7;
constexpr float Spacing = 4;

engine::Ref<engine::MeshRenderer> Show(std::shared_ptr<engine::Mesh> mesh, std::shared_ptr<engine::Material> material,
                                       const engine::Pose& pose, float scale) {
    const auto object = engine::NewObject(mesh->Name());
    object->SetPose(pose);
    object->SetLocalScale(Vec3(scale));
    const auto renderer = object->Add<engine::MeshRenderer>();
    renderer->Mesh = std::move(mesh);
    renderer->Materials = {std::move(material)};
    return renderer;
}

/// Everything as large as its neighbours.
void ShowAll(DetailLevel level, float depth) {
    for (int i = 0; i < int(StaticRendererType::Count); ++i) {
        const StaticRendererType kind = StaticRendererType(i);
        const std::shared_ptr<engine::Mesh> mesh = DesignOf(kind).Mesh(level);
        const Vec3 size = mesh->Bounds().Size();
        const float scale = 2.6f / std::max({size.x, size.y, size.z});
        const Vec3 place(float(i % Columns) * Spacing, 0, depth - float(i / Columns) * Spacing);
        Show(mesh, PropMaterial(kind), {place, engine::AngleAxis(155, engine::Up)}, scale);
    }
}

engine::Routine Build() {
    AddSky(15);
    const DetailScope scope(DetailLevel::Near);
    Model table;
    table += Box({-300, -1, -300}, {300, 0, 300}, Ink(0xD5D9DC));
    const auto ground = engine::Mesh::Create(table.Mesh(), "table");
    Show(ground, engine::Material::Create("Model"), {}, 1);
    ShowAll(DetailLevel::Near, 0);
    ShowAll(DetailLevel::Middle, 100);
    ShowAll(DetailLevel::Far, 200);
    const auto camera = PutCamera("camera", {12, 11, -26}, 0, 32);
    camera->IsMain = true;
    camera->FieldOfView = 42;
    co_return;
}

const GalleryScene Added{"Things", Build};

}  // namespace
}  // namespace content
