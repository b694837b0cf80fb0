#include "content/figures/Hero.h"
#include "content/figures/HeroStates.h"
#include "content/figures/Person.h"
#include "content/scenes/game/GameScene.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnController.h"
#include "game/view/CameraAnimationData.h"

namespace content {

using engine::NewObject;

/// The camera goes round him as he falls, and leaves him.
static std::shared_ptr<game::CameraAnimationData> Death() {
    using engine::Curve;
    const auto death = std::make_shared<game::CameraAnimationData>();
    death->Name = "death";
    death->duration = 3.5f;
    death->yawCurve = Curve::EaseInOut(0, 0, 1, 160);
    death->pitchCurve = Curve::EaseInOut(0, 12, 1, 24);
    death->distanceCurve = Curve::EaseInOut(0, 3.4f, 1, 7);
    death->fovCurve = Curve::EaseInOut(0, 56, 1, 48);
    return death;
}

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
    hero->DeadCameraAnimation = Death();

    const Ref<SceneObject> figure = NewObject("figure", object);
    figure->SetLocalPosition({0, -Middle, 0});
    const Person body = Embody(figure, HeroLook());
    body.Animator->Graph = HeroStates();
    hero->AnimatedBody = body.Animator;
    return hero;
}

}  // namespace content
