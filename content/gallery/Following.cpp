// The camera behind the hero, who is led through streets, along walls, round corners and over the roofs. `state.jsonl`
// tells how far it jumped, seen from him.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Watch.h"
#include "engine/render/Light.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/view/CamControl.h"

namespace content {
namespace {

using engine::NewObject, engine::Quat;
using State = game::VyrnState::State;

/// Where he goes next, and how.
struct Leg {
    Vec3 To;
    float Speed;  // m/s
    game::VyrnState::State State;
};

/// Close round a house, through the avenues, and back over the roofs.
std::vector<Leg> WayAround(const CityPlan::Building& house) {
    // Off is the gap kept to the walls and Middle the height at which the legs on foot run.
    constexpr float Running = 12, Flying = 60, Off = 0.6f, Middle = 0.9f;
    const Vec2 half = house.HalfSize() + Off;
    std::vector<Leg> way;
    // The first corner comes again at the end to close the round; without it one side of the house
    // would be left out.
    for (const Vec2& corner : {Vec2(-1, -1), Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1), Vec2(-1, -1)})
        way.push_back({house.Place + Vec3(corner.x * half.x, Middle, corner.y * half.y), Running, State::Locomotion});
    // Straight up from the last corner, so he is clear of the walls before he flies off.
    way.push_back({way.back().To + Vec3(0, 25, 0), 14, State::Hover});
    for (const Vec3& place : {Vec3(150, 30, 150), Vec3(150, 30, 300), Vec3(300, 30, 300), Vec3(300, 160, 150)})
        way.push_back({place, Flying, State::Flight});
    way.push_back({way.front().To + Vec3(0, 25, 0), Flying, State::Flight});
    // Back at the first corner. Guide then starts over with leg 0, which has the same goal, so he
    // passes on to the second corner almost at once.
    way.push_back({way.front().To, 14, State::Hover});
    return way;
}

/// Leads him, and watches the camera.
class Guide : public engine::Component {
public:
    Ref<game::VyrnController> Hero;
    Ref<game::CamControl> Camera;
    std::vector<Leg> Way;  ///< Round and round.

private:
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void ShowMoving(const Leg& leg);
    // Reading it also clears it, so each answer covers just the time since the previous question.
    // Turn does the same.
    float Jump() { return std::exchange(_jump, 0.f); }
    float Turn() { return std::exchange(_turn, 0.f); }

    size_t _leg = 0;
    Vec3 _velocity{0};
    Vec3 _seenFrom{0};  // the camera's place, from him
    Quat _looked{1, 0, 0, 0};
    // Counts up for the whole run; unlike the jump and the turn, asking doesn't reset it.
    int _framesInWall = 0;
    float _jump = 0, _turn = 0;  // metres and degrees in one frame, the most since somebody asked
};

void Guide::OnStarted() {
    Hero->SetEnabled(false);  // he does nothing by himself
    engine::Watch::Add("camera jump", this, &Guide::Jump);
    engine::Watch::Add("camera turn", this, &Guide::Turn);
    engine::Watch::Add("frames in a wall", this, [this] { return _framesInWall; });
    engine::Watch::Add("view", this, [this] { return Camera->currentProperties.name; });
}

void Guide::OnFrame() {
    const float dt = engine::Time::Delta();
    // No time has passed, so nothing may move. In a first frame like this the velocity would still
    // be zero and give LookRotation no direction.
    if (dt == 0) return;
    const Leg& leg = Way[_leg];
    const Vec3 way = leg.To - Hero->Object()->Position();
    // The reach grows with speed: 15 m at 60 m/s, 3 m at 12 m/s, never below 1 m. A fast hero
    // would otherwise circle a goal he can't hit. The rest of this frame still uses the old leg.
    if (glm::length(way) < std::max(1.f, 0.25f * leg.Speed)) _leg = (_leg + 1) % Way.size();

    // The exchange writes the new state and returns the old one, so the fade starts only in the
    // frame in which the state changes. Walking needs none, since ShowMoving takes the Air layer
    // away.
    if (std::exchange(Hero->state->state, leg.State) != leg.State && leg.State != State::Locomotion)
        Hero->AnimatedBody->CrossFade(leg.State == State::Flight ? game::AnimHashes::Flight : game::AnimHashes::Hover,
                                      0.3f, game::AnimatorLayers::Air);
    // Takes over a share of 3 * dt of the wanted velocity each frame, which rounds the corners of
    // the way.
    _velocity = engine::Lerp(_velocity, engine::Normalised(way) * leg.Speed, 3 * dt);
    Hero->Move(_velocity * dt);
    // In flight his body follows the climb; otherwise height is left out and he stays upright.
    const Vec3 ahead = leg.State == State::Flight ? _velocity : Vec3(_velocity.x, 0, _velocity.z);
    Hero->Object()->SetRotation(engine::Slerp(Hero->Object()->Rotation(), engine::LookRotation(ahead), 5 * dt));
    ShowMoving(leg);

    // As a player would, he looks where he wants to go.
    const Quat look = engine::Slerp(Camera->Object()->Rotation(), engine::LookRotation(way), 2.5f * dt);
    const Vec3 angles = engine::ToEuler(look);
    // DeltaAngle turns a pitch of 350 degrees into -10 before the clamp; taken as it is, 350 would
    // end up as 30, looking the wrong way.
    Camera->SetYawPitch(angles.y, std::clamp(engine::DeltaAngle(0, angles.x), -30.f, 30.f), false);
}

// Sets by hand what the animator needs to know, because the hero's own controller is switched off.
void Guide::ShowMoving(const Leg& leg) {
    using game::AnimHashes, game::AnimatorLayers;
    const bool flies = leg.State == State::Flight, walks = leg.State == State::Locomotion;
    engine::Animator& body = *Hero->AnimatedBody;
    // 2 above 6 m/s, 1 below, 0 in the air.
    body.Set(AnimHashes::Y, walks ? leg.Speed > 6 ? 2.f : 1.f : 0.f);
    body.Set(AnimHashes::Mode, walks ? 0 : 1);
    body.Set(AnimHashes::Flight, flies);
    body.Set(AnimHashes::BrakeVelocity, flies ? std::min(1.f, glm::length(_velocity) / 60) : 0);
    body.SetLayerWeight(AnimatorLayers::Air, engine::MoveTowards(body.LayerWeight(AnimatorLayers::Air), walks ? 0 : 1,
                                                                 5 * engine::Time::Delta()));
}

void Guide::OnLateFrame() {
    // Measured from the hero, so his own travel doesn't count as a jump of the camera.
    const Vec3 from = Camera->Object()->Position() - Hero->Object()->Position();
    const Quat looks = Camera->Object()->Rotation();
    // Zero means that no frame has been seen yet; the first one has nothing to be compared with.
    if (_seenFrom != Vec3(0)) {
        _jump = std::max(_jump, engine::Distance(from, _seenFrom));
        _turn = std::max(_turn, engine::Angle(looks, _looked));
    }
    static const engine::LayerMask walls = game::LayerDatabase::GetMask("Camera");
    if (!engine::Physics::IsFree(Camera->Object()->Position(), 0.15f, walls)) ++_framesInWall;
    _seenFrom = from;
    _looked = looks;
}

engine::Routine Build() {
    AddSky(12);
    const auto guide = NewObject("guide")->Add<Guide>();
    // Needs a plan with at least one building here.
    guide->Way = WayAround(CityPlan::Of({0, 0}, {1, 1}).Buildings.front());
    const Vec3 start = guide->Way.front().To;
    // Eight metres short of the first corner, on the ground.
    guide->Hero = AddHero({start.x, 0, start.z - 8});
    guide->Camera = AddCamera(guide->Hero);
    // Way, hero and camera are all set before this wait, since Guide uses them without checks.
    co_await AddCity();
}

const GalleryScene Added{"Following", Build};

}  // namespace
}  // namespace content
