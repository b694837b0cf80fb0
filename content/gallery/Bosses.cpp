// Those who fight the hero, in the city that is played: `./play --scene Golem`. Scripts can call them into any scene
// with him, see content/foes/Figure.h.
#include "content/foes/Figure.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "engine/core/Routine.h"
#include "game/hero/VyrnController.h"

namespace content {
namespace {

class Challenge : public engine::Component {
public:
    std::string Foe;
    Vec3 Place = HeroStart;  ///< Of the hero.

private:
    void OnStarted() override {
        game::VyrnController::Instance()->SetPositionForced(Place + engine::Up);
        foes::Callable::Find(Foe).Call();
    }
};

engine::Routine Build(std::string foe, Vec3 place = HeroStart) {
    co_await BuildGame();
    const auto challenge = engine::NewObject("challenge")->Add<Challenge>();
    challenge->Foe = foe;
    challenge->Place = place;
}

constexpr Vec3 Runway{1780, 0, -225};  // room for a giant

const GalleryScene Scenes[] = {
    {"Golem", +[] { return Build("Golem"); }},
    {"Mutant", +[] { return Build("Mutant"); }},
    {"Mech", +[] { return Build("Mech"); }},
    {"Drones", +[] { return Build("Drones"); }},
    {"Turret", +[] { return Build("Turret"); }},
    {"Carrier", +[] { return Build("Carrier"); }},
    {"Bats", +[] { return Build("Bats"); }},
    {"Larvae", +[] { return Build("Larvae"); }},
    {"Infant", +[] { return Build("Infant", Runway); }},
};

}  // namespace
}  // namespace content
