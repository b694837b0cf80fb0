// A short film: the hero walks, turns, takes off, flies a bend, hovers and lands on one knee.
#include "content/city/CityScene.h"
#include "content/figures/People.h"
#include "content/figures/Person.h"
#include "content/figures/clips/Gait.h"
#include "content/figures/clips/Standing.h"
#include "content/gallery/Gallery.h"
#include "content/hero/Hero.h"
#include "content/hero/HeroStates.h"
#include "content/hero/clips/HeroClips.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/scene/Scene.h"

namespace content {
namespace {

using engine::NewObject, engine::Quat, engine::Ref, engine::SceneObject, engine::Seconds;

enum AnimatorLayer { Base, Air };

/// Where the camera stands, seen from the hero: right, up, ahead of the way he goes.
struct Shot {
    Vec3 From;
    float FieldOfView;
    float Follows;  ///< How fast it turns with him, per second.
};
constexpr Shot Strolling{{1.7f, 0.25f, 3.6f}, 38, 0.35f}, Leaping{{2.4f, -0.35f, 2.6f}, 46, 0.6f},
    Climbing{{-2.3f, 0.5f, 2.2f}, 46, 2}, Beside{{-2.9f, 0.4f, 1.4f}, 44, 2.4f}, Before{{1.4f, 0.35f, 3.2f}, 42, 3},
    Hovering{{1.2f, 0.15f, 3.6f}, 38, 2}, Landing{{1.5f, -0.35f, 2.7f}, 42, 1};

/// Plays the hero as a stuntman would: the script says what to do next, the rest is momentum.
class HeroFilm : public engine::Component {
public:
    Ref<engine::Animator> Body;
    Ref<SceneObject> Hero;  ///< The middle of his body; he turns about it in the air.
    Ref<engine::Camera> Camera;
    Ref<engine::SkinnedMeshRenderer> Face;
    float Yaw = 0;  ///< Where he looks at first, in degrees.

private:
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;

    engine::Routine Play();
    engine::Routine FlyTo(Vec3 place, float speed);
    void Walk();
    void Fly();
    void Fall();
    // Also the height of the body's middle when he stands, as the ground of this film is at 0.
    float HipHeight() const { return Body->Object()->Get<engine::Rig>()->LegLength; }

    // Decides which of Walk, Fly and Fall moves him in OnFrame. Play starts the flight and the
    // fall, and Fall itself puts him back on foot.
    enum { OnFoot, InFlight, InFall } _moves = OnFoot;
    float _pace = 0;   // 0 stands, 1 walks, 2 runs
    Vec3 _goal{0};     // of the flight
    float _speed = 0;  // metres a second
    Shot _shot = Strolling;

    // What he does now; it follows the wishes above with a delay.
    float _nowPace = 0, _heading = 0, _bend = 0;
    Vec3 _velocity{0};
    Quat _cameraTurn{1, 0, 0, 0};
    Vec3 _cameraFrom = Strolling.From;
};

void HeroFilm::OnStarted() {
    _heading = Yaw;
    // Starts the camera already turned with him, so that it doesn't swing round in the first
    // seconds.
    _cameraTurn = engine::FromEuler(0, Yaw, 0);
    Camera->FieldOfView = _shot.FieldOfView;
    StartRoutine(Play());
}

// The script: it sets wishes such as pace, goal and shot, then waits, while OnFrame and
// OnLateFrame turn them into movement.
engine::Routine HeroFilm::Play() {
    const Vec3 square = Hero->Position();
    co_await Seconds(1);
    _pace = 1;  // walks
    co_await Seconds(1.8);
    Yaw += 75;  // and turns
    co_await Seconds(1.4);
    _pace = 0;
    co_await Seconds(0.6);

    _shot = Leaping;
    Body->Play("LandBoost", Air);  // crouches and shoots up
    // The crouch belongs to the clip, so he stays on the ground until the moment it leaps.
    co_await Seconds(hero::CrouchLeaps);
    Body->Set("Flight", 1);
    _moves = InFlight;
    co_await FlyTo(Hero->Position() + Vec3(0, 13, -3), 14);
    _shot = Climbing;
    co_await FlyTo(square + Vec3(-22, 21, -16), 22);
    _shot = Beside;  // round the square
    co_await FlyTo(square + Vec3(-34, 24, 14), 26);
    co_await FlyTo(square + Vec3(-14, 24, 34), 28);
    _shot = Before;
    co_await FlyTo(square + Vec3(-4, 19, 4), 30);

    // Set directly and not through FlyTo, which would wait for him to arrive. With no speed
    // wanted, Fly lets his momentum run out: 30 m/s are down to about 0.8 after 0.9 seconds. The
    // goal still tells him where to turn.
    _goal = square + Vec3(2, 14, -18);  // rears up, hovers
    _speed = 0;
    Body->Set("Brake", 1);
    co_await Seconds(0.9);
    _shot = Hovering;
    Body->Set("Brake", 0), Body->Set("Flight", 0), Body->Set("Mode", 1);
    co_await Seconds(1.6);

    _shot = Landing;  // drops like a stone
    Body->CrossFade("Fall", 0.15f, Air);
    // From here Fall has the say; the loop below ends when it sets OnFoot on touching the ground.
    _moves = InFall;
    while (_moves == InFall) co_await engine::NextFrame();
    // Played on Base, which shows because OnFrame takes the Air layer away within a twentieth of a
    // second.
    Body->Play("HeroLand", Base);
}

// Returns 6 m before the place and leaves his speed as it is, so the next goal bends his way and
// doesn't stop him.
engine::Routine HeroFilm::FlyTo(Vec3 place, float speed) {
    constexpr float Near = 6;
    _goal = place, _speed = speed;
    while (engine::Distance(Hero->Position(), place) > Near) co_await engine::NextFrame();
}

void HeroFilm::OnFrame() {
    const float dt = engine::Time::Delta();
    if (_moves == OnFoot)
        Walk();
    else if (_moves == InFlight)
        Fly();
    else
        Fall();
    // The leap is played on the Air layer while he still stands. Without this check the layer
    // would have no weight and the crouch wouldn't be seen. Next counts too, for the time of a
    // transition.
    const bool crouches =
        Body->Current(Air).Name == engine::Name("LandBoost") || Body->Next(Air).Name == engine::Name("LandBoost");
    const float airborne = _moves != OnFoot || crouches ? 1 : 0;
    Body->SetLayerWeight(Air, engine::MoveTowards(Body->LayerWeight(Air), airborne, dt * (airborne > 0 ? 9.f : 20.f)));

    // Every 3.1 seconds a peak at 1.5, falling to nothing within 0.07 seconds on both sides. At
    // 1.535 it is 0.5, so the eyes are half shut.
    const float blink = std::max(0.f, 1 - std::abs(std::fmod(float(engine::Time::Now()), 3.1f) - 1.5f) / 0.07f);
    Face->SetBlendWeight(int(FaceShape::BlinkLeft), 100 * blink);
    Face->SetBlendWeight(int(FaceShape::BlinkRight), 100 * blink);
    Face->SetBlendWeight(int(FaceShape::Smile), 35);
}

void HeroFilm::Walk() {
    const float dt = engine::Time::Delta();
    _nowPace = engine::MoveTowards(_nowPace, _pace, dt * 3.5f);
    // Turns by 100 degrees a second at walking pace, more slowly when he is slower, and not at all
    // when he stands, as his feet wouldn't move.
    _heading = engine::MoveTowards(_heading, Yaw, dt * 100 * std::min(_nowPace, 1.f));
    Hero->SetRotation(engine::FromEuler(0, _heading, 0));
    // The length of the step comes from the clip's own speed and his legs, which keeps the feet
    // from sliding.
    Vec3 place = Hero->Position() + Hero->Forward() * (clips::WalkSpeed() * HipHeight() * _nowPace * dt);
    place.y = HipHeight();
    Hero->SetPosition(place);
    Body->Set("Y", _nowPace);
}

void HeroFilm::Fly() {
    constexpr float FastestTurn = 150, TopSpeed = 30;
    const float dt = engine::Time::Delta();
    const Vec3 way = _goal - Hero->Position();
    const float wanted = engine::Degrees(std::atan2(way.x, way.z)), before = _heading;
    _heading = engine::MoveTowardsAngle(_heading, wanted,
                                        FastestTurn * dt * engine::InverseLerp(2, 14, glm::length(_velocity)));
    // This frame's turn as a share of the fastest possible, from -1 to 1, and smoothed. It ends up
    // in the animator's X.
    _bend = std::lerp(_bend, engine::DeltaAngle(before, _heading) / (dt * FastestTurn), 1 - std::exp(-5 * dt));
    // The lower limit of 0.1 keeps the division sound when he is right at the goal.
    const float climb = std::asin(std::clamp(way.y / std::max(glm::length(way), 0.1f), -1.f, 1.f));
    // He flies along his heading and not straight at the goal, which is what makes the bends; only
    // the climb is aimed directly.
    const Vec3 goal = engine::FromEuler(-engine::Degrees(climb), _heading, 0) * Vec3(0, 0, _speed);
    // The exponential makes the approach the same at any frame rate.
    _velocity += (goal - _velocity) * (1 - std::exp(-4 * dt));
    Hero->SetPosition(Hero->Position() + _velocity * dt);

    // His body lies along his way; going straight up he never leans back.
    const float speed = glm::length(_velocity),
                lean = std::lerp(40.f, 74.f, engine::InverseLerp(0.45f * TopSpeed, TopSpeed, speed));
    // Almost at rest the velocity has no useful direction, so he counts as level.
    const float rises = speed > 1 ? engine::Degrees(std::asin(std::clamp(_velocity.y / speed, -1.f, 1.f))) : 0;
    // Limits climbing alone; a dive passes as it is. Taking off straight up at 14 m/s he rises by
    // 90 degrees, but his body tilts by only about 41. Below 8 m/s the tilt fades towards upright.
    const Quat along = engine::FromEuler(-std::min(rises, lean) * engine::InverseLerp(1, 8, speed), _heading, 0);
    Hero->SetRotation(engine::Slerp(Hero->Rotation(), along, 1 - std::exp(-8 * dt)));
    Body->Set("BrakeVelocity", std::min(1.f, speed / TopSpeed));
    Body->Set("X", -0.6f * _bend);
}

void HeroFilm::Fall() {
    constexpr float Gravity = 24;
    const float dt = engine::Time::Delta();
    // Drops what he had of sideways and upward speed, so he comes down plumb from where he
    // hovered.
    _velocity = {0, std::min(_velocity.y, 0.f) - Gravity * dt, 0};
    Vec3 place = Hero->Position() + _velocity * dt;
    if (place.y <= HipHeight()) {
        place.y = HipHeight();
        _moves = OnFoot;
        _pace = _nowPace = 0;
        // Yaw still holds the direction of his walk before the flight; without this he would turn
        // back to it on his next steps.
        Yaw = _heading;
        Body->Set("Mode", 0);
    }
    Hero->SetPosition(place);
    Hero->SetRotation(engine::FromEuler(0, _heading, 0));
}

void HeroFilm::OnLateFrame() {
    const float dt = engine::Time::Delta(), soon = 1 - std::exp(-2.5f * dt);
    // A share per second: at 0.35 about 30 percent of the turn is made up after one second, at 3
    // about 95. The offset is eased separately, so a new shot glides into place and doesn't cut.
    _cameraTurn = engine::Slerp(_cameraTurn, engine::FromEuler(0, _heading, 0), 1 - std::exp(-_shot.Follows * dt));
    _cameraFrom = engine::Lerp(_cameraFrom, _shot.From, soon);
    Camera->FieldOfView = std::lerp(Camera->FieldOfView, _shot.FieldOfView, soon);
    Vec3 eye = Hero->Position() + _cameraTurn * _cameraFrom;
    // Keeps the camera above the ground in the low shots.
    eye.y = std::max(eye.y, 0.4f);
    Camera->Object()->SetPosition(eye);
    Camera->Object()->LookAt(Hero->Position());
}

/// People on the square who have come to see him.
void AddOnlookers(Vec3 square) {
    static constexpr engine::Clip (*Pastimes[])(const clips::Manner&) = {clips::Photograph, clips::Talk, clips::Wave,
                                                                         clips::ArmsCrossed, clips::Telephone};
    constexpr int Onlookers = 44;
    for (int i = 0; i < Onlookers; ++i) {
        const Person person = Embody(NewObject("onlooker"), RandomPerson(uint64_t(i)));
        // 44 people in a spiral, from 11 m to about 41 m away.
        const float around = 137.5f * float(i), away = 11 + 0.7f * float(i);  // evenly, and never in a row
        person.Object->SetPosition(square + engine::FromEuler(0, around, 0) * Vec3(0, 0, away));
        // 180 would face the middle exactly; this gives 160 to 199, so they look roughly at him
        // but not all alike.
        person.Object->SetRotation(engine::FromEuler(0, around + 160 + float(i * 17 % 40), 0));
        person.Animator->Graph = std::make_shared<engine::StateGraph>(engine::StateGraph{
            .Layers = {{.Name = "Base", .States = {{"Only", Pastimes[size_t(i) % std::size(Pastimes)]({})}}}}});
    }
}

engine::Routine Build() {
    AddSky(12);
    // The film is made only after the city, so the hero doesn't start before it stands.
    co_await AddCity();

    const auto film = NewObject("film")->Add<HeroFilm>();
    film->Hero = NewObject("hero");
    film->Hero->SetPosition({86, 0, -62});  // on the square in the middle of the city, the sun in his face
    // Taken while he is still at height 0; once he walks, his position is that of his hips and the
    // people would float.
    AddOnlookers(film->Hero->Position());
    film->Yaw = 165;
    const Person hero = Embody(NewObject("body", film->Hero), HeroLook());
    // Hangs the body a leg's length lower, so that the parent, about which he turns, sits at his
    // hips.
    hero.Object->SetLocalPosition({0, -hero.Object->Get<engine::Rig>()->LegLength, 0});
    hero.Animator->Graph = HeroStates();
    film->Body = hero.Animator;
    film->Face = hero.Face;
    film->Camera = NewObject("camera")->Add<engine::Camera>();
    film->Camera->IsMain = true;
    co_return;
}

const GalleryScene Added{"HeroFilm", Build};

}  // namespace
}  // namespace content
