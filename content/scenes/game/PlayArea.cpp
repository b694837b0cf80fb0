#include "content/scenes/game/GameScene.h"
#include "engine/render/MeshRenderer.h"
#include "game/hero/movement/Vyrn_Boundary.h"

namespace content {

/// Far out at sea. He is held there, but not turned round: the view is the player's.
void AddPlayArea() {
    const Ref<SceneObject> object = engine::NewObject("edge of the play area");
    const auto edge = object->Add<game::Vyrn_Boundary>();
    edge->Points = {{-1700, 0, -1900}, {-1700, 0, 1700}, {2700, 0, 1700}, {2700, 0, -1900}};
    edge->minimumHeight = -10;
    edge->maximumHeight = 2000;  // of the wall that one sees; he may fly higher
    edge->ContactSFX = {"menu", "boundary", 0};
    edge->boundaryMaterial = engine::Material::Create("PlayAreaEdge");
    edge->boundaryMaterial->Set(game::Vyrn_Boundary::DurationId, 1.25f);

    const auto wall = object->Add<engine::MeshRenderer>();
    wall->Mesh = edge->CreateBoundaryMesh();
    wall->Materials = {edge->boundaryMaterial};
    wall->CastShadows = engine::Shadows::Off;
}

}  // namespace content
