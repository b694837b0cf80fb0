// The camera behind the hero, who is led through streets, along walls, round corners and over the roofs. `state.jsonl`
// tells how far it jumped, seen from him.
#include "content/city/CityPlan.h"
#include "content/city/CityView.h"
#include "content/city/Daylight.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/Camera.h"
#include "content/scenes/Hero.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Watch.h"
#include "engine/render/Light.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/foundation/tables/Layers.h"

namespace content {
namespace {

using engine::NewObject, engine::Quat, engine::Ref, engine::SceneObject;
using State = game::VyrnState::State;

/// Where he goes next, and how.
struct Leg {
    Vec3 To;
    float Speed;                                // m/s
    game::VyrnState::State State;
};
constexpr Leg Way[] = {
    {{75, 0.9f, -100}, 2.6f, State::Locomotion},
    {{139, 0.9f, -100}, 12, State::Locomotion},                 // to a house, and along its wall
    {{139, 0.9f, 60}, 12, State::Locomotion},
    {{139, 30, 80}, 14, State::Hover},
    {{150, 40, 160}, 40, State::Flight},
    {{150, 30, 300}, 60, State::Flight},                        // up an avenue, and round its corner
    {{300, 30, 300}, 60, State::Flight},
    {{300, 160, 150}, 60, State::Flight},
    {{75, 30, -40}, 60, State::Flight},
    {{75, 0.9f, -100}, 14, State::Hover},
};

/// Leads him, and watches the camera.
class Guide : public engine::Component {
public:
    Ref<game::VyrnController> Hero;
    Ref<game::CamControl> Camera;

private:
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void ShowMoving(const Leg& leg);
    float Jump() { return std::exchange(_jump, 0.f); }
    float Turn() { return std::exchange(_turn, 0.f); }

    size_t _leg = 0;
    Vec3 _velocity{0};
    Vec3 _seenFrom{0};                          // the camera's place, from him
    Quat _looked{1, 0, 0, 0};
    float _jump = 0, _turn = 0;                 // metres and degrees in one frame, the most since somebody asked
};

void Guide::OnStarted() {
    engine::Watch::Add("camera jump", this, &Guide::Jump);
    engine::Watch::Add("camera turn", this, &Guide::Turn);
    engine::Watch::Add("view", this, [this] { return Camera->currentProperties.name; });
}

void Guide::OnFrame() {
    const float dt = engine::Time::Delta();
    if (dt == 0) return;
    const Leg& leg = Way[_leg];
    const Vec3 way = leg.To - Hero->Object()->Position();
    if (glm::length(way) < std::max(1.f, 0.25f * leg.Speed)) _leg = (_leg + 1) % std::size(Way);

    Hero->state->state = leg.State;
    _velocity = engine::Lerp(_velocity, engine::Normalised(way) * leg.Speed, 3 * dt);
    Hero->Move(_velocity * dt);
    const Vec3 ahead = leg.State == State::Flight ? _velocity : Vec3(_velocity.x, 0, _velocity.z);
    Hero->Object()->SetRotation(engine::Slerp(Hero->Object()->Rotation(), engine::LookRotation(ahead), 5 * dt));
    ShowMoving(leg);

    // As a player would, he looks where he wants to go.
    const Quat look = engine::Slerp(Camera->Object()->Rotation(), engine::LookRotation(way), 2.5f * dt);
    const Vec3 angles = engine::ToEuler(look);
    Camera->SetYawPitch(angles.y, std::clamp(engine::DeltaAngle(0, angles.x), -30.f, 30.f), false);
}

void Guide::ShowMoving(const Leg& leg) {
    using game::AnimHashes, game::AnimatorLayers;
    const bool flies = leg.State == State::Flight, walks = leg.State == State::Locomotion;
    engine::Animator& body = *Hero->AnimatedBody;
    body.Set(AnimHashes::Y, walks ? leg.Speed > 6 ? 2.f : 1.f : 0.f);
    body.Set(AnimHashes::Mode, walks ? 0 : 1);
    body.Set(AnimHashes::Flight, flies);
    body.Set(AnimHashes::BrakeVelocity, flies ? std::min(1.f, glm::length(_velocity) / 60) : 0);
    body.SetLayerWeight(AnimatorLayers::Air, engine::MoveTowards(body.LayerWeight(AnimatorLayers::Air), walks ? 0 : 1,
                                                                 5 * engine::Time::Delta()));
}

void Guide::OnLateFrame() {
    const Vec3 from = Camera->Object()->Position() - Hero->Object()->Position();
    const Quat looks = Camera->Object()->Rotation();
    if (_seenFrom != Vec3(0)) {
        _jump = std::max(_jump, engine::Distance(from, _seenFrom));
        _turn = std::max(_turn, engine::Angle(looks, _looked));
    }
    _seenFrom = from;
    _looked = looks;
}

/// Streets and houses that one can run into.
void AddWalls() {
    const Ref<SceneObject> ground = NewObject("ground");
    ground->SetLayer(game::Layers::Ground);
    ground->SetPosition({0, -5, 0});
    ground->Add<engine::BoxCollider>()->SetSize({2500, 10, 2500});
    for (const CityPlan::Building& building : CityPlan::Of({-2, -2}, {4, 4}).Buildings) {
        const Vec3 size = BuildingDesigns()[size_t(building.Design)].Size();
        const Ref<SceneObject> house = NewObject("house");
        house->SetLayer(game::Layers::Building);
        house->SetPose(building.Pose());
        const auto box = house->Add<engine::BoxCollider>();
        box->SetSize(size);
        box->SetCenter({0, size.y / 2, 0});
    }
}

engine::Routine Build() {
    Daylight::Noon.Apply(*NewObject("sun")->Add<engine::Light>());
    NewObject("city")->Add<CityView>();
    AddWalls();
    const auto guide = NewObject("guide")->Add<Guide>();
    guide->Hero = AddHero({{75, 0, -126}, {1, 0, 0, 0}});
    guide->Camera = AddCamera();
    co_return;
}

const GalleryScene Added{"Following", Build};

}  // namespace
}  // namespace content
