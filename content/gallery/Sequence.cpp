// A sequence as the game plays it, from its first frame on. `SEQUENCE=lab` in the environment names another
// one.
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "content/story/Films.h"
#include "engine/core/Routine.h"
#include "game/cinematics/SequenceInstance.h"

namespace content {
namespace {

class Projector : public engine::Component {
    void OnStarted() override {
        const char* const key = std::getenv("SEQUENCE");
        game::SequenceInstance::PlayFromKey(key ? key : films::GraveKey, false);
    }
};

engine::Routine Build() {
    co_await BuildGame();
    engine::NewObject("projector")->Add<Projector>();
}

const GalleryScene Added{"Sequence", Build};

}  // namespace
}  // namespace content
