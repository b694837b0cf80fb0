// `2 call detail levels`, or the same in the debug panel, paints whoever is in the streets by how much of him is drawn:
// green, yellow, orange, red from near to far.
#include "engine/input/Script.h"
#include "engine/scene/Scene.h"
#include "game/city/levels/LODComponent.h"
#include "game/tools/drawing/TestLOD.h"

namespace content {
namespace {

void Paint() {
    for (const auto& levels : engine::Scene::All<game::LODComponent>())
        if (!levels->Object()->Get<game::TestLOD>()) levels->Object()->Add<game::TestLOD>()->lODComponent = levels;
}

const bool Added = (engine::Script::Offer("detail levels", &Paint), true);

}  // namespace
}  // namespace content
