#include "content/figures/Hero.h"
#include "content/figures/HeroStates.h"
#include "content/figures/Person.h"
#include "content/scenes/game/GameScene.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnController.h"

namespace content {

using engine::NewObject;

Ref<game::VyrnController> AddHero(Vec3 place) {
    constexpr float Middle = 0.9f;  // of his body, above his soles: he turns about it in the air
    const Ref<SceneObject> object = NewObject("hero");
    object->SetPosition(place + engine::Up * Middle);
    object->SetTag(game::GameConstants::PLAYER_TAG);
    const auto capsule = object->Add<engine::CharacterCapsule>();
    capsule->SetHeight(2 * Middle);
    capsule->SetRadius(0.35f);

    const auto hero = object->Add<game::VyrnController>();
    hero->GroundCheck.transform = object;
    hero->GroundCheck.offset = 0.6f;
    hero->GroundCheck.distance = 24;  // a dive is slowed by how near the ground is
    hero->GroundCheck.layers = game::LayerDatabase::GetMask("Ground");

    const Ref<SceneObject> figure = NewObject("figure", object);
    figure->SetLocalPosition({0, -Middle, 0});
    const Person body = Embody(figure, HeroLook());
    body.Animator->Graph = HeroStates();
    hero->AnimatedBody = body.Animator;
    return hero;
}

}  // namespace content
