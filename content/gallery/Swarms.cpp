// Bats and larvae fight the hero: `./play --scene Bats`, `--scene Larvae`. A script calls them into any scene that is
// played: `5 call Bats`, `5 call Larvae`.
#include "content/foes/Swarms.h"

#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/input/Script.h"
#include "engine/platform/Watch.h"
#include "game/enemies/BatBunch.h"
#include "game/enemies/LarvaBunch.h"
#include "game/hero/VyrnController.h"

namespace content {

namespace {

using game::VyrnState;

// The closures hold a Ref to the swarm and ask it at each reading, so the numbers stay current.
void Show(const Ref<game::Swarm>& swarm) {
    engine::Watch::Add("alive", swarm.Raw(), [swarm] { return swarm->CurrentCount(); });
    engine::Watch::Add("killed", swarm.Raw(), [swarm] { return swarm->KilledCount(); });
}

// Needs a scene in which the hero already exists: neither the instance nor its controller is
// tested for null.
game::VyrnController& Hero() { return *VyrnState::Instance()->vyrn; }

void CallBats() { Show(AddBats(Hero().Object()->Position())); }
// Any state but Locomotion counts as flying. Then the larvae are called to his very position;
// otherwise to his feet, half the capsule's height lower: 0.9 m for a capsule of 1.8 m. The same
// flag is passed on to AddLarvae.
void CallLarvae() {
    const bool flies = VyrnState::Instance()->state != VyrnState::State::Locomotion;
    const Vec3 here = Hero().Object()->Position();
    Show(AddLarvae(flies ? here : here - engine::Up * (Hero().CapsuleController->Height() / 2), flies));
}

engine::Routine BuildSquare() {
    AddSession();
    AddSky(14.5f);
    AddCamera(AddHero());
    AddHud();
    co_await AddCity();
}

// The function is a template argument, so each swarm has a component type of its own without a
// field to fill.
template <void Call()>
class Caller : public engine::Component {
    void OnStarted() override { Call(); }
};
template <void Call()>
engine::Routine Build() {
    co_await BuildSquare();
    // Added only after the square has been awaited, so the swarm is called into a finished city.
    engine::NewObject("caller")->Add<Caller<Call>>();
}

// Its constructor runs while statics are initialised, so both names are on offer whichever scene
// is then chosen.
const struct Offers {
    Offers() {
        engine::Script::Offer("Bats", &CallBats);
        engine::Script::Offer("Larvae", &CallLarvae);
    }
} Offered;
const GalleryScene Bats{"Bats", Build<CallBats>}, Larvae{"Larvae", Build<CallLarvae>};

}  // namespace
}  // namespace content
