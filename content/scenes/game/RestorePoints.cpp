// Where the hero gets well again for money.
#include "content/interface/hud/Markers.h"
#include "content/modelling/Masonry.h"
#include "content/scenes/game/GameScene.h"
#include "engine/render/MeshRenderer.h"
#include "game/session/HealthRestorePoint.h"

namespace content {

using namespace engine;

namespace {

constexpr Vec3 Places[] = {
    {88, 0, -98},        // on the square where he starts
    {330, 0, -330},      // beside the hospital's gardens
    {-290, 0, 322},      // in the park, where one comes in from the south
    {-1230, 0.1f, 12},   // where the pier begins
    {296, 0.15f, -1222}  // beside the quay
};

/// A cross as on first-aid boxes, 2 m high, and a ring on the ground as wide as the place.
MeshData ModelCross() {
    constexpr Facing Green{.Color = Color::Hex(0x2FCB86), .Glow = 0.8f},
        White{.Color = Color::Hex(0xF4F7F5), .Glow = 0.5f};
    Masonry form;
    form.Box({0, 1.1f, 0}, {0.66f, 2, 0.45f}, Green, Masonry::All);
    for (const float side : {-0.66f, 0.66f}) form.Box({side, 1.77f, 0}, {0.66f, 0.66f, 0.45f}, Green, Masonry::All);
    constexpr int Stones = 16;
    for (int i = 0; i < Stones; ++i)
        form.Ball(FromEuler(0, 360.f * float(i) / Stones, 0) * Vec3(0, 0.05f, 2.6f), Vec3(0.16f), White, 1, 0, true);
    return form.Mesh;
}

}  // namespace

void AddRestorePoints() {
    const std::shared_ptr<Mesh> cross = Mesh::Create(ModelCross(), "first aid");
    for (const Vec3& place : Places) {
        const auto point = NewObject("First aid")->Add<game::HealthRestorePoint>();
        point->Object()->SetPosition(place);
        point->OfferMessage = {"shop", "restore health"};
        PutOnMap(point->Object(), "cross", Glove);
        point->Visual = NewObject("Cross", point->Object());
        const auto renderer = point->Visual->Add<MeshRenderer>();
        renderer->Mesh = cross;
        renderer->Materials = {Material::Create("Thing")};
    }
}

}  // namespace content
