// Where the hero gets well again for money.
#include "content/interface/hud/Markers.h"
#include "content/modelling/Masonry.h"
#include "content/scenes/game/GameScene.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "game/session/HealthRestorePoint.h"

namespace content {

using namespace engine;

namespace {

/// Where nobody fights or is thrown: each stands with its back to a house.
struct Niche {
    Vec3 Place;
    float Turn;  ///< Degrees: the way it opens.
};
constexpr Niche Niches[] = {
    {{39.8f, 0, -203.85f}, 180},  // between two houses south of the square where he starts
    {{349.85f, 0, -271.4f}, 90},  // near the hospital
    {{-241.85f, 0, 273}, 270},    // behind the shops at the park
    {{-1166.55f, 0, 18.6f}, 90},  // behind the first houses at the pier
    {{616.15f, 0, -1181}, 270},   // between the sheds of the harbour
};

constexpr float Half = 1.15f, Deep = 0.8f, Height = 2.7f, Wall = 0.12f;  // metres: people still get past
constexpr Facing Green{.Color = Color::Hex(0x2FCB86), .Glow = 0.8f}, White{.Color = Color::Hex(0xF4F7F5)};

void AddCross(Masonry& form, Vec3 middle, float size) {
    const auto bar = [&](float aside, float height) {
        form.Box(middle + Vec3(aside, -height / 2, 0) * size, Vec3(0.33f, height, 0.22f) * size, Green, Masonry::All);
    };
    bar(0, 1);
    for (const float side : {-0.33f, 0.33f}) bar(side, 0.33f);
}

/// A cabin without a front, and a small cross over it.
MeshData ModelCabin() {
    Masonry form;
    for (const float side : {-1.f, 1.f}) form.Box({side * Half, 0, 0}, {Wall, Height, 2 * Deep}, White, Masonry::All);
    form.Box({0, 0, -Deep}, {2 * Half, Height, Wall}, White, Masonry::All);
    form.Box({0, Height, 0}, {2 * Half + 0.3f, Wall, 2 * Deep + 0.2f}, Green, Masonry::All);
    form.Box({0, 0.45f, -0.5f}, {1.7f, 0.1f, 0.45f}, Green, Masonry::All);  // a bench
    AddCross(form, {0, Height + 0.45f, Deep}, 0.7f);
    return form.Mesh;
}

MeshData ModelCross() {
    Masonry form;
    AddCross(form, {0, 1.6f, -Deep + 0.2f}, 1.1f);
    return form.Mesh;
}

/// One enters it by its front only.
void AddWalls(SceneObject& cabin) {
    const auto add = [&](Vec3 middle, Vec3 size) {
        const auto wall = cabin.Add<BoxCollider>();
        wall->SetCenter(middle);
        wall->SetSize(size);
    };
    for (const float side : {-1.f, 1.f}) add({side * Half, Height / 2, 0}, {Wall, Height, 2 * Deep});
    add({0, Height, 0}, {2 * Half, Wall, 2 * Deep});
}

Ref<SceneObject> Show(const char* name, const Ref<SceneObject>& parent, const std::shared_ptr<Mesh>& form) {
    const Ref<SceneObject> object = NewObject(name, parent);
    const auto renderer = object->Add<MeshRenderer>();
    renderer->Mesh = form;
    renderer->Materials = {Material::Create("Thing")};
    return object;
}

}  // namespace

void AddRestorePoints() {
    const std::shared_ptr<Mesh> cabin = Mesh::Create(ModelCabin(), "first aid"),
                                cross = Mesh::Create(ModelCross(), "cross");
    for (const auto& [place, turn] : Niches) {
        const Ref<SceneObject> object = NewObject("First aid");
        object->SetPose({place, AngleAxis(turn, Up)});
        object->SetActive(false);  // until all is set
        const auto point = object->Add<game::HealthRestorePoint>();
        point->Radius = 1.7f;                                       // also for who comes to its side or lands on it
        object->Add<SphereCollider>()->SetCenter({0, 1.5f, 0.7f});  // not behind the wall at its back
        point->OfferMessage = {"shop", "restore health"};
        PutPlaceOnMap(object, "cross", Glove);
        AddWalls(*Show("Cabin", object, cabin));
        point->Visual = Show("Cross", object, cross);
        object->SetActive(true);
    }
}

}  // namespace content
