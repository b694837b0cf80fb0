#include "content/scenes/game/GameScene.h"
#include "content/texts/Texts.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "game/hero/movement/Vyrn_Boundary.h"

#include <algorithm>

namespace content {

namespace {

constexpr engine::Vec2 From(-1700, -1900), To(2700, 1700);  // east and north

/// From inside, its wall would lie over the whole sky with nothing to see on it.
class SeenFromNear : public engine::Component {
    void OnLateFrame() override {
        constexpr float Reach = 100;  // of its light, and what one flies in a few frames
        const Ref<engine::Camera> camera = engine::Camera::Main();
        if (!camera) return;
        const engine::Vec3 place = camera->Object()->Position();
        const float away = std::min({place.x - From.x, To.x - place.x, place.z - From.y, To.y - place.z});
        Object()->Get<engine::MeshRenderer>()->SetEnabled(away < Reach);
    }
};

}  // namespace

/// Far out at sea. He is held there, but not turned round: the view is the player's.
void AddPlayArea() {
    const Ref<SceneObject> object = engine::NewObject("edge of the play area");
    const auto edge = object->Add<game::Vyrn_Boundary>();
    edge->Points = {{From.x, 0, From.y}, {From.x, 0, To.y}, {To.x, 0, To.y}, {To.x, 0, From.y}};
    edge->minimumHeight = -10;
    edge->maximumHeight = 6000;  // of the wall that one sees; he may fly higher
    edge->ContactSFX = {"menu", "boundary", 0};
    edge->Message = Say("hud/edge");
    edge->boundaryMaterial = engine::Material::Create("PlayAreaEdge");
    edge->boundaryMaterial->Set(game::Vyrn_Boundary::DurationId, 1.25f);

    const auto wall = object->Add<engine::MeshRenderer>();
    wall->Mesh = edge->CreateBoundaryMesh();
    wall->Materials = {edge->boundaryMaterial};
    wall->CastShadows = engine::Shadows::Off;
    edge->boundaryRenderer = wall;
    object->Add<SeenFromNear>();
}

}  // namespace content
