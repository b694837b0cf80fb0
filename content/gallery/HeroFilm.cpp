// A short film: the hero walks, turns, takes off, flies a bend, hovers and lands on one knee.
#include "content/figures/Hero.h"
#include "content/figures/HeroStates.h"
#include "content/figures/Person.h"
#include "content/figures/clips/Gait.h"
#include "content/figures/clips/HeroClips.h"
#include "content/gallery/Gallery.h"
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
    float Follows;              ///< How fast it turns with him, per second.
};
constexpr Shot Walking{{2.6f, 0.35f, 3.4f}, 40, 1.2f}, Leaving{{3.4f, -0.2f, 2.2f}, 48, 0.8f}, Flying{{2.8f, 0.9f, 1.9f}, 46, 2.6f},
    Rushing{{-2.2f, 0.3f, 3.2f}, 44, 3}, Hovering{{1.8f, 0.2f, 3.9f}, 38, 2}, Landing{{2.8f, 0.1f, 3.1f}, 42, 1};

/// Plays the hero as a stuntman would: the script says what to do next, the rest is momentum.
class HeroFilm : public engine::Component {
public:
    Ref<engine::Animator> Body;
    Ref<SceneObject> Hero;                      ///< The middle of his body; he turns about it in the air.
    Ref<engine::Camera> Camera;
    Ref<engine::SkinnedMeshRenderer> Face;

private:
    static constexpr float Ground = 0;

    void OnStarted() override { StartRoutine(Play()); }
    void OnFrame() override;
    void OnLateFrame() override;
    engine::Routine Play();
    void Walk();
    void Fly();

    float HipHeight() const { return Ground + Body->Object()->Get<engine::Rig>()->LegLength; }

    // What the script asks for.
    float _pace = 0;                            // 0 stands, 1 walks, 2 runs
    float _yaw = 0, _pitch = 0;                 // degrees; up is negative
    float _speed = 0;                           // metres a second in the air
    bool _flies = false, _falls = false;
    Shot _shot = Walking;

    // How far it has come.
    float _nowPace = 0, _heading = 0, _airborne = 0, _bend = 0;
    Vec3 _velocity{0};
    Quat _cameraTurn{1, 0, 0, 0};
    Vec3 _cameraFrom = Walking.From;
};

engine::Routine HeroFilm::Play() {
    co_await Seconds(1.0);                      // stands
    _pace = 1;
    co_await Seconds(1.7);                      // walks
    _yaw = 80;
    co_await Seconds(1.5);                      // turns
    _pace = 0;
    co_await Seconds(0.7);

    _shot = Leaving;
    Body->Play("LandBoost", Air);               // crouches and shoots up
    _airborne = 1;
    co_await Seconds(hero::CrouchLeaps);
    _flies = true, _pitch = -74, _speed = 13;
    Body->Set("Flight", 1);
    co_await Seconds(0.9);

    _shot = Flying;
    _pitch = -12, _speed = 24;                  // over the roofs, into a bend
    co_await Seconds(1.1);
    _yaw = 250;
    co_await Seconds(1.7);
    _shot = Rushing;
    _speed = 38, _pitch = -2;
    co_await Seconds(1.2);

    Body->Set("Brake", 1);                      // rears up, hovers
    _speed = 0;
    co_await Seconds(0.9);
    _shot = Hovering;
    Body->Set("Brake", 0), Body->Set("Flight", 0), Body->Set("Mode", 1);
    _pitch = 0;
    co_await Seconds(1.9);

    _shot = Landing;                            // drops like a stone
    Body->CrossFade("Fall", 0.15f, Air);
    _falls = true;
    while (_falls) co_await engine::NextFrame();
    Body->Play("HeroLand", Base);
    co_await Seconds(2.4);
}

void HeroFilm::OnFrame() {
    const float dt = engine::Time::Delta();
    if (_flies) Fly();
    else Walk();
    Body->SetLayerWeight(Air, engine::MoveTowards(Body->LayerWeight(Air), _airborne, dt * (_airborne > 0 ? 8.f : 20.f)));
    const float blink = std::max(0.f, 1 - std::abs(std::fmod(float(engine::Time::Now()), 3.1f) - 1.5f) / 0.07f);
    Face->SetBlendWeight(int(FaceShape::BlinkLeft), 100 * blink);
    Face->SetBlendWeight(int(FaceShape::BlinkRight), 100 * blink);
}

void HeroFilm::Walk() {
    const float dt = engine::Time::Delta();
    _nowPace = engine::MoveTowards(_nowPace, _pace, dt * 3.5f);
    _heading = engine::MoveTowards(_heading, _yaw, dt * 110 * std::min(_nowPace, 1.f));
    const float speed = clips::WalkSpeed() * Body->Object()->Get<engine::Rig>()->LegLength * _nowPace;
    Hero->SetRotation(engine::FromEuler(0, _heading, 0));
    Vec3 place = Hero->Position() + Hero->Forward() * (speed * dt);
    place.y = HipHeight();
    Hero->SetPosition(place);
    Body->Set("Y", _nowPace);
}

void HeroFilm::Fly() {
    constexpr float Gravity = 22, FastestTurn = 130, TopSpeed = 30;
    const float dt = engine::Time::Delta();
    if (_falls) _velocity = Vec3(0, _velocity.y - Gravity * dt, 0);
    else {
        const Vec3 wanted = engine::FromEuler(_pitch, _yaw, 0) * Vec3(0, 0, _speed);
        const float before = _heading;
        _heading = engine::MoveTowards(_heading, _yaw, FastestTurn * dt * engine::InverseLerp(0, 12, glm::length(_velocity)));
        _bend = std::lerp(_bend, engine::DeltaAngle(before, _heading) / (dt * FastestTurn), 1 - std::exp(-5 * dt));
        const Vec3 goal = engine::FromEuler(_pitch, _heading, 0) * Vec3(0, 0, glm::length(wanted));
        _velocity += (goal - _velocity) * (1 - std::exp(-dt * (_speed > 0 ? 4.f : 3.2f)));
    }
    Vec3 place = Hero->Position() + _velocity * dt;
    if (_falls && place.y <= HipHeight()) {
        place.y = HipHeight();
        _falls = _flies = false;
        _airborne = 0, _velocity = Vec3(0), _pace = _nowPace = 0;
        Body->Set("Mode", 0);
    }
    Hero->SetPosition(place);

    const float speed = glm::length(_velocity), level = 1 - engine::InverseLerp(1, 8, speed);
    const float climb = speed > 1 ? -engine::Degrees(std::asin(std::clamp(_velocity.y / speed, -1.f, 1.f))) : 0;
    const Quat along = engine::FromEuler(_falls ? 0 : std::lerp(climb, 0.f, level), _heading, 0);
    Hero->SetRotation(engine::Slerp(Hero->Rotation(), along, 1 - std::exp(-8 * dt)));
    Body->Set("BrakeVelocity", std::min(1.f, speed / TopSpeed));
    Body->Set("X", -0.5f * _bend);
}

void HeroFilm::OnLateFrame() {
    const float dt = engine::Time::Delta();
    _cameraTurn = engine::Slerp(_cameraTurn, engine::FromEuler(0, _heading, 0), 1 - std::exp(-_shot.Follows * dt));
    _cameraFrom = engine::Lerp(_cameraFrom, _shot.From, 1 - std::exp(-2.5f * dt));
    Camera->FieldOfView = std::lerp(Camera->FieldOfView, _shot.FieldOfView, 1 - std::exp(-2.5f * dt));
    Vec3 eye = Hero->Position() + _cameraTurn * _cameraFrom;
    eye.y = std::max(eye.y, Ground + 0.4f);
    Camera->Object()->SetPosition(eye);
    Camera->Object()->LookAt(Hero->Position() + Vec3(0, 0.12f, 0));
}

engine::Routine Build() {
    const Ref<engine::Light> sun = NewObject("sun")->Add<engine::Light>();
    sun->Object()->SetEulerAngles({38, -140, 0});

    const auto film = NewObject("film")->Add<HeroFilm>();
    film->Hero = NewObject("hero");
    const Person hero = Embody(NewObject("body", film->Hero), HeroLook());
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
