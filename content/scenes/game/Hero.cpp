#include "content/figures/Hero.h"
#include "content/figures/HeroStates.h"
#include "content/figures/Person.h"
#include "content/scenes/game/GameScene.h"
#include "game/foundation/tables/GameConstants.h"

namespace content {

Ref<SceneObject> AddHero() {
    const Ref<SceneObject> hero = engine::NewObject("Hero");
    hero->SetTag(game::GameConstants::PLAYER_TAG);
    const Person body = Embody(engine::NewObject("Body", hero), HeroLook());
    body.Animator->Graph = HeroStates();
    hero->SetPosition(HeroStart);
    return hero;
}

}  // namespace content
