// Those who fight the hero, in the city that is played: `./play --scene Golem`. Scripts can call them into any scene
// with him, see content/foes/Figure.h.
#include "content/foes/Figure.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "engine/core/Routine.h"

namespace content {
namespace {

class Challenge : public engine::Component {
public:
    std::string Foe;

private:
    void OnStarted() override { foes::Callable::Find(Foe).Call(); }
};

engine::Routine Build(std::string foe) {
    co_await BuildGame();
    engine::NewObject("challenge")->Add<Challenge>()->Foe = foe;
}

const GalleryScene Scenes[] = {
    {"Golem", +[] { return Build("Golem"); }},     {"Mech", +[] { return Build("Mech"); }},
    {"Drones", +[] { return Build("Drones"); }},   {"Turret", +[] { return Build("Turret"); }},
    {"Carrier", +[] { return Build("Carrier"); }},
};

}  // namespace
}  // namespace content
