#include "content/hero/Hero.h"
#include "content/ambience/Ambience.h"
#include "content/figures/Person.h"
#include "content/hero/HeroLooks.h"
#include "content/hero/HeroStates.h"
#include "content/scenes/game/GameScene.h"
#include "engine/core/Time.h"
#include "game/cinematics/face/ShapeKeyAnimatorMediator.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/VyrnLerpPose.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/movement/CharacterControllerXFix.h"
#include "game/view/CameraAnimationData.h"

#include <cmath>

namespace content {

using engine::Curve, engine::NewObject;

constexpr float Middle = 0.9f;  // of his body, above his soles: he turns about it in the air
constexpr float Knee = 0.6f;    // metres: what is no higher he steps on

static void AddCapsule(SceneObject& hero) {
    const auto capsule = hero.Add<engine::CharacterCapsule>();
    capsule->SetHeight(2 * Middle);
    capsule->SetRadius(0.35f);
    capsule->StepHeight = Knee;
    const auto keepsOut = hero.Add<game::CharacterControllerXFix>();
    keepsOut->motor = capsule;
    keepsOut->capsuleCollider = capsule;
    keepsOut->collisionMask = game::LayerDatabase::GetMask("PushesHero");
}

/// His capsule is on a step at once; his body follows in a moment.
class SoftSteps : public engine::Component {
public:
    Ref<game::VyrnController> Hero;

private:
    void OnLateFrame() override {
        constexpr float Kerb = 0.08f, Follows = 12;  // metres that are no slope; per second
        const game::VyrnState& state = *Hero->state;
        const Vec3 here = Hero->Object()->Position(), way = here - std::exchange(_was, here);
        const float slope = glm::length(Vec2(way.x, way.z)) * std::tan(engine::Radians(Hero->GroundCheck._groundAngle));
        const float step = std::abs(way.y) - slope;
        if (state.isGrounded && step > Kerb && step < Knee + Kerb) _behind -= way.y;
        _behind *= std::exp(-Follows * engine::Time::Delta());
        if (state.state != game::VyrnState::State::Locomotion || state.cutsceneMode) _behind = 0;
        Object()->SetLocalPosition(engine::Up * (_behind - Middle));
    }
    Vec3 _was{0};
    float _behind = 0;  // metres that his body is too high
};

/// The camera goes round him as he falls, and leaves him.
static std::shared_ptr<game::CameraAnimationData> Death() {
    const auto death = std::make_shared<game::CameraAnimationData>();
    death->Name = "death";
    death->duration = 3.5f;
    death->yawCurve = Curve::EaseInOut(0, 0, 1, 160);
    death->pitchCurve = Curve::EaseInOut(0, 12, 1, 24);
    death->distanceCurve = Curve::EaseInOut(0, 3.4f, 1, 7);
    death->fovCurve = Curve::EaseInOut(0, 56, 1, 48);
    return death;
}

static void Feel(game::GroundCheck& ground, const Ref<SceneObject>& hero) {
    ground.transform = hero;
    ground.offset = 0.6f;  // he measures 1 m when he stands
    ground.distance = 24;  // a dive is slowed by how near the ground is
    ground.layers = game::LayerDatabase::GetMask("HeroGround");
}

/// What his fist reaches: all before him, as far as he stops before somebody.
static Ref<game::HitBox> AddReach(const Ref<SceneObject>& hero) {
    const Ref<SceneObject> reach = NewObject("reach", hero);
    reach->SetLocalPosition({0, 0.1f, 1.2f});
    reach->SetLocalScale({1.4f, 1.9f, 2.2f});
    const auto box = reach->Add<game::HitBox>();
    box->m_LayerMask = game::LayerDatabase::GetMask("Blows");
    return box;
}

/// What stands there until he has put on a suit.
static Person AddBody(const Ref<SceneObject>& parent) {
    const Person body = Embody(NewObject("body", parent), HeroLook());
    body.Animator->Graph = HeroStates();
    const auto bridge = body.Object->Add<game::Vyrn_Animator>();
    bridge->FaceMesh = body.Face;
    bridge->cape = body.Cape;
    body.Face->Object()->Add<game::ShapeKeyAnimatorMediator>()->SetEnabled(false);
    return body;
}

Ref<game::VyrnController> AddHero(Vec3 place) {
    const Ref<SceneObject> object = NewObject("hero");
    object->SetPosition(place + engine::Up * Middle);
    object->SetTag(game::GameConstants::PLAYER_TAG);
    object->SetLayer(game::Layers::Hero);
    AddCapsule(*object);
    const auto hero = object->Add<game::VyrnController>();
    Feel(hero->GroundCheck, object);
    hero->DeadCameraAnimation = Death();
    hero->Combat.HitBox = AddReach(object);
    AddGrips(*hero);
    AddWallAhead(Ref<SceneObject>(hero->Object()));
    hero->Laser.LaserShake = game::ShakeLoopSelector("effects", "flight", 1).Asset();
    object->Add<game::VyrnLerpPose>();

    const Ref<SceneObject> feet = NewObject("feet", object);
    feet->SetLocalPosition({0, -Middle, 0});
    feet->Add<SoftSteps>()->Hero = hero;
    const Person body = AddBody(feet);
    hero->AnimatedBody = body.Animator;
    AddHeroSounds(object);
    object->Add<Airflow>();
    object->Add<Collisions>();
    object->Add<Feats>();
    AddHeroEffects(feet);
    hero->Combat.TrailEffect = AddDashTrail(feet);
    AddHeroSuits(object, body);
    AddHoldingStone(object);
    return hero;
}

}  // namespace content
