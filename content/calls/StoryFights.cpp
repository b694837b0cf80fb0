// For scripts: a fight of the story, put where it belongs and switched on, without its chapter. `2 call fight golem`
// also takes the hero there, `call leave fight` takes it away. `20 call win fight` strikes what still lives, in a
// chapter, too; `20 call fight back` sends somebody who plays it, `20 call stand there` one who does nothing.
#include "content/foes/Fights.h"
#include "content/foes/Figure.h"
#include "content/players/Sparring.h"
#include "content/story/chapter3/statue/Fight.h"
#include "engine/core/Log.h"
#include "engine/input/Script.h"
#include "game/enemies/InfantBoss.h"
#include "game/enemies/LarvaBunch.h"
#include "game/enemies/Nullem.h"
#include "game/enemies/SuperMutant.h"
#include "game/hero/VyrnController.h"
#include "game/hero/VyrnState.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/view/CamControl.h"

namespace content {

namespace {

using namespace engine;

/// Owns what is offered, as long as the program runs.
const struct StoryFights : Referable {
    StoryFights() {
        const auto offer = [this](const char* name, auto call) { Script::Offer(name, {this, call}); };
        offer("fight mutant", [this] {
            const auto fight = PutMutant({{-300, 0, 345}, FromEuler(0, 180, 0)});
            Begin(fight.All, fight.Foe->onDead, {-300, 1, 318}, false);
        });
        offer("fight golem", [this] {
            const auto fight = PutGolem({{-900, 25, 898}, FromEuler(0, 180, 0)});
            Begin(fight.All, fight.Foe->OnDead, {-900, 40, 875}, false);
        });
        offer("fight infant", [this] {
            const auto fight = PutStatueFight();
            Begin(fight.All, fight.Foe->OnDead, {0, 52, -1600}, true);
        });
        offer("fight larvae", [this] {
            const auto fight = PutLarvae({0, 2600, 0});
            Begin(fight.All, fight.Foe->OnDead, {0, 2600, 0}, true);
        });
        offer("win fight", [] {
            const Ref<SceneObject> fight = FightPutLast();
            if (!fight) return;  // it is won already
            for (const auto& target : foes::Callable::TargetsOf(*fight)) target->TakeDamage(1e6f, false);
        });
        offer("fight back", [] { FightBack(FightPutLast(), false); });
        offer("stand there", [] { FightBack(FightPutLast(), true); });
        offer("leave fight", [this] { Destroy(_all); });
    }

    void Begin(const Ref<SceneObject>& all, Event<>& ends, Vec3 hero, bool hovers) {
        _all = all;
        ends.Add(this, [] { Log::Info("the fight is won"); });
        game::VyrnController::Instance()->SetPositionForced(hero);
        game::VyrnController::Instance()->SetRotationForced(NoRotation);
        if (hovers) game::VyrnState::Instance()->state = game::VyrnState::State::Hover;
        game::CamControl::Instance()->SuddenCenter();
        all->SetActive(true);
    }

    Ref<SceneObject> _all;
} Offered;

}  // namespace
}  // namespace content
