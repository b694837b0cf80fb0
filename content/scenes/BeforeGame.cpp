#include "content/scenes/BeforeGame.h"

#include "engine/core/Routine.h"
#include "engine/scene/Scene.h"
#include "game/foundation/progress/VariablePass.h"

namespace content {

namespace {

/// There are no menus yet: the game begins at once, in free mode.
class LeadsToGame : public engine::Component {
    void OnStarted() override {
        game::VariablePass::Current()->_freeMode = true;
        engine::Scene::Load("Game");
    }
};

}  // namespace

engine::Routine BuildStart() {
    engine::NewObject("Way in")->Add<LeadsToGame>();
    co_return;
}

engine::Routine BuildMenu() { return BuildStart(); }

}  // namespace content
