// The hero strikes, lifts, throws, fires and suffers, with the timing of the rules: each act is a scene of its own,
// seen by the game's camera, from the side or from the front.
#include "content/hero/clips/Blows.h"
#include "content/city/CityScene.h"
#include "content/effects/Effects.h"
#include "content/figures/People.h"
#include "content/figures/Person.h"
#include "content/figures/Shaping.h"
#include "content/figures/clips/Mishaps.h"
#include "content/figures/clips/Standing.h"
#include "content/gallery/Gallery.h"
#include "content/hero/clips/Feats.h"
#include "content/modelling/Masonry.h"
#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"
#include "content/vehicles/Vehicles.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/lines/Ribbon.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"

namespace content {

using namespace engine;
using acting::f;

namespace {

using State = game::VyrnState::State;
using Layers = game::AnimatorLayers;
constexpr Vec3 Place{75, 0, -126};
constexpr float Middle = 0.9f, Hips = 0.985f;  // of the hero's object and of a person, above their soles

// ---- who is hit: 80 kg that fly as if they were 60 ----

class Dummy : public Component {
public:
    Ref<Animator> Body;
    Ref<SceneObject> Pivot;  ///< In his hips: he turns about it in the air.
    float Height = 0;        ///< Of his soles above the ground.

    void Struck(const char* how, Vec3 velocity, Vec3 spin, float stops) {
        _velocity = velocity, _spin = spin, _stops = stops, _shakes = stops;
        _falls = _flies || velocity.y < 0 ? 0 : 1;
        _flies = velocity.y > 0.5f || Height > 0.2f;
        _lies = 0;
        if (_flies && spin.x > -100) Pivot->SetLocalRotation(Slerp(Pivot->LocalRotation(), NoRotation, 0.85f));
        Body->Play(how, 0, {.Seconds = 2 * f});  // the picture stands still in his strongest pose, not at the touch
        Body->Speed = 0;
        _calm = 0;
    }
    bool Held = false;

private:
    void OnFrame() override {
        const float dt = Time::Delta();
        if (Held) return;
        if (_stops > 0) {  // he trembles in the fist, less and less
            _stops -= dt;
            const float far = 0.035f * std::max(0.f, _stops) / _shakes * (_odd ? 1.f : -1.f);
            _odd = !_odd;
            Pivot->SetLocalPosition({far, Hips, 0});
            if (_stops > 0) return;
            Pivot->SetLocalPosition({0, Hips, 0});
            Body->Speed = 1;
        }
        Vec3 place = Object()->Position() + _velocity * dt;
        Height = place.y;
        if (_flies) {
            const float gravity = std::lerp(5.f, 20.f, Rising(0.35f, 0.7f, _falls += dt));  // he hangs before the fists
            _velocity.y -= gravity * dt;
            Pivot->SetLocalRotation(AngleAxis(glm::length(_spin) * dt, Normalised(_spin)) * Pivot->LocalRotation());
            if (place.y < -0.5f && _velocity.y < 0) Land(place);
        } else {
            _velocity *= std::exp(-6 * dt);
            if (_lies > 0) {
                _lies -= dt;
                Pivot->SetLocalRotation(Slerp(Pivot->LocalRotation(), NoRotation, 1 - std::exp(-18 * dt)));
                place.y = std::lerp(place.y, 0.f, 1 - std::exp(-18 * dt));
                if (_lies <= 0) Body->CrossFade("Rise", 0.1f, 0);
            } else if (_calm >= 0 && (_calm += dt) > 0.5f) {
                Body->CrossFade("Stand", 0.25f, 0);
                _calm = -1;
            }
        }
        Object()->SetPosition(place);
    }
    void Land(Vec3& place) {
        const bool hard = _velocity.y < -14;
        const Vec3 ground(place.x, 0.03f, place.z);
        Destroy(Instantiate(Effect(hard ? "landing" : "stamp"), {ground, NoRotation}), 3);
        if (hard) game::GameManager::CrackGround(ground + Up * 0.3f), game::GameManager::CameraShake("hero", "jolt", 0);
        _flies = false;
        _velocity = {_velocity.x * 0.6f, 0, _velocity.z * 0.6f};
        _lies = 1.4f;
        Body->CrossFade("Lie", 0.08f, 0, {.Lengths = 0.66f});
    }

    Vec3 _velocity{0}, _spin{0};
    float _falls = 0, _stops = 0, _shakes = 1, _lies = 0, _calm = -1;
    bool _flies = false, _odd = false;
};

Ref<Dummy> AddDummy(Vec3 place, float turn, uint64_t seed = 5) {
    static const auto states = std::make_shared<const StateGraph>(
        StateGraph{.Layers = {{.Name = "Base",
                               .States = {{"Stand", clips::Stand()},
                                          {"Back", victims::Reels(victims::Reel::Back)},
                                          {"Side", victims::Reels(victims::Reel::Side)},
                                          {"Spin", victims::Reels(victims::Reel::Spin)},
                                          {"Up", victims::Reels(victims::Reel::Up)},
                                          {"Down", victims::Reels(victims::Reel::Down)},
                                          {"Folded", victims::Reels(victims::Reel::Folded)},
                                          {"Lie", clips::LieDown(clips::From::Front)},
                                          {"Held", clips::Carried()},
                                          {"InArms", clips::CarriedInArms()},
                                          {"Falls", clips::Falling()},
                                          {"Rise", clips::StandUp(clips::From::Front), {}, {"Stand", 0.2f}}}}}});
    const Ref<Dummy> dummy = NewObject("dummy")->Add<Dummy>();
    dummy->Object()->SetPose({place, FromEuler(0, turn, 0)});
    dummy->Pivot = NewObject("hips", dummy->Object());
    dummy->Pivot->SetLocalPosition({0, Hips, 0});
    const Person person = Embody(NewObject("body", dummy->Pivot), RandomPerson(seed, Crowd::Thugs));
    person.Object->SetLocalPosition({0, -Hips, 0});
    person.Animator->Graph = states;
    dummy->Body = person.Animator;
    return dummy;
}

Ref<SceneObject> AddCar(Vec3 place, float turn) {
    const Ref<SceneObject> car = NewObject("car");
    car->SetPose({place, FromEuler(0, turn, 0)});
    const auto shown = car->Add<MeshRenderer>();
    modelling::Model model = VehicleDesigns().front().Make(modelling::DetailLevel::Near);
    std::erase_if(model.Parts, [](const modelling::Model::Part& part) { return part.Name == "beam"; });
    shown->Mesh = Mesh::Create(model.Mesh(), "car");
    shown->Materials = {Material::Create("Model")};
    shown->Materials[0]->Set("Paint", Color::Hex(0xD8402E));
    shown->Materials[0]->Set("Trim", White);
    return car;
}

Ref<SceneObject> AddLamp(Vec3 place) {
    Masonry form;
    const Facing iron{.Color = Color::Hex(0x2E4A52)};
    form.Drum({0, 0, 0}, 0.2f, 0.16f, 0.5f, 10, iron);
    form.Drum({0, 0.5f, 0}, 0.08f, 0.06f, 4.3f, 8, iron);
    form.Ball({0, 5, 0}, Vec3(0.24f), {.Color = Color::Hex(0xFFE9B8)}, 2);
    const auto shown = NewObject("lamp")->Add<MeshRenderer>();
    shown->Object()->SetPosition(place);
    shown->Mesh = Mesh::Create(form.Mesh, "lamp");
    shown->Materials = {Material::Create("Thing")};
    return shown->Object();
}

// ---- who does it all ----

enum class Act { Chain, Charged, Car, Beam, Person, Catch, Hits, Wall, Nullite, Smash };
constexpr const char* ActNames[] = {"BlowsChain", "BlowsCharged", "BlowsCar",    "BlowsBeam",    "BlowsPerson",
                                    "BlowsCatch", "BlowsHits",    "BlowsAtWall", "BlowsNullite", "BlowsSmash"};

class Stuntman : public Component {
public:
    Ref<game::VyrnController> Hero;
    Ref<game::CamControl> Camera;
    content::Act Act;
    int View = 0;  ///< 0 the game's, 1 from his right, 2 from the front.
    Ref<engine::Camera> Eye;
    Ref<Dummy> Other;
    Ref<SceneObject> Car;

private:
    Animator& Body() { return *Hero->AnimatedBody; }
    Vec3 At() { return Hero->Object()->Position(); }

    void OnStarted() override {
        Hero->SetEnabled(false);
        Camera->SetYawPitch(0, 6, true);
        Hero->VyrnAnimator = Hero->AnimatedBody->Object()->Get<game::Vyrn_Animator>();
        StartRoutine(Play());
    }
    void OnFrame() override {
        const float dt = Time::Delta();
        game::VyrnState& state = *game::VyrnState::Instance();
        state.state = _inAir ? _flying ? State::Flight : State::Hover : State::Locomotion;
        state.isGrounded = !_inAir;
        Body().Set("Grounded", !_inAir);
        Body().Set("Mode", _inAir ? 1 : 0);
        Body().SetLayerWeight(Layers::Air, MoveTowards(Body().LayerWeight(Layers::Air), _inAir ? 1 : 0, 6 * dt));
        if (_stops > 0) _stops -= dt;
        const StateInfo& blow =
            Body().Next(Layers::Attack).Name ? Body().Next(Layers::Attack) : Body().Current(Layers::Attack);
        const bool waits = _aims && state.isMovingToTarget && blow.Time * blow.Length > 3 * f &&
                           Distance(At(), Other->Object()->Position() + Up * Middle) > 2;
        Body().Speed = _stops > 0 || waits ? 0 : 1;  // the wind-up lasts as long as the dash
        if (_velocity != Vec3(0) && _stops <= 0) {
            Hero->Object()->SetPosition(At() + _velocity * dt);
            _velocity = MoveTowards(_velocity, Vec3(0), _brakes * dt);
        }
        if (Other && _aims) Aim();
    }
    /// Where the other one's face is, seen from his soles. It stays there once he is hit: the fist must not follow it.
    void Aim() {
        const Ref<SceneObject> head = Other->Body->Bone(HumanBone::Head);
        const Vec3 face = head->Position() + head->Rotation() * Vec3(0, 0.02f, 0.09f);
        const Vec3 seen = glm::conjugate(Hero->Object()->Rotation()) * (face - At() + Up * Middle) /
                          Body().Object()->Get<Rig>()->LegLength;
        Body().Set("Target", std::max(0.01f, seen.z)), Body().Set("TargetUp", seen.y),
            Body().Set("TargetAside", seen.x);
    }
    void OnLateFrame() override {
        if (View == 0) return;
        Eye->FieldOfView = View == 1 ? 21 : 24;
        if (Act == content::Act::Car) Eye->FieldOfView = 34;
        const Vec3 middle = Lerp(_looks, At() + Vec3(0, 0.1f, 0.7f), 1 - std::exp(-12 * Time::Delta()));
        _looks = _looks == Vec3(0) ? At() + Vec3(0, 0.1f, 0.7f) : middle;
        const Vec3 from = View == 1 ? Vec3(8.5f, 0.5f, 0) : Vec3(5, 0.7f, 7);
        Eye->Object()->SetPosition(_looks + from);
        Eye->Object()->LookAt(_looks);
    }

    /// The picture of a blow stands still for both; light, dust and camera go on.
    void Stop(float seconds) { _stops = seconds, Body().Speed = 0; }

    void Land(const hero::Blow blow, Vec3 fist) {
        using enum hero::Blow;
        struct Does {
            const char* How;
            Vec3 Throws, Spins;
            float Stops;
            int Shake;
            const char* Effect;
        };
        const bool inAir = _inAir;
        const Does does = blow == Cross      ? Does{"Back", {0, 0, 3.6f}, {1, 0, 0}, 2 * f, 0, "blow"}
                          : blow == Hook     ? Does{"Side", {1.4f, 0, 2.6f}, {0, 1, 0}, 2.5f * f, 0, "blow"}
                          : blow == BackFist ? Does{"Spin", {2, 0, 3.2f}, {0, 1, 0}, 3 * f, 0, "blow"}
                          : blow == Uppercut ? Does{"Up", {0, 12.5f, 1.2f}, {-45, 0, 0}, 4 * f, 1, "heavy blow"}
                                             : Does{"Down", {0, -30, 5}, {240, 0, 0}, 4 * f, 1, "heavy blow"};
        Vec3 throws = does.Throws;
        if (inAir && blow != Hammer) throws = throws * 0.35f + Vec3(0, 2.6f, 0);  // he floats before the fists
        Other->Struck(does.How, Hero->Object()->Rotation() * throws,
                      inAir && blow != Hammer ? does.Spins * 20.f : does.Spins, does.Stops);
        Stop(does.Stops);
        _aims = false;
        Destroy(Instantiate(Effect(does.Effect), {fist, Hero->Object()->Rotation() * FromEuler(blow == Uppercut ? -70
                                                                                               : blow == Hammer ? 70
                                                                                                                : 0,
                                                                                               0, 0)}),
                2);
        game::GameManager::CameraShake("impact", "punch", does.Shake);
        if (does.Shake) game::GameManager::FOVModifier(-7, 0.12f, "blow");
    }

    /// The rules: the dash begins at an event of the clip, 80 m/s, to `near` metres.
    Routine Dash(float near) {
        auto& state = *game::VyrnState::Instance();
        state.isMovingToTarget = true;
        for (;;) {
            const Vec3 to = Other->Object()->Position() + Up * Middle - At(), flat(to.x, 0, to.z);
            if (glm::length(flat) > 0.01f) Hero->Object()->SetRotation(LookRotation(flat));
            const float rises = to.y, dt = Time::Delta();
            const bool there = glm::length(flat) <= near, high = std::abs(rises) < 0.3f;
            if (there && high) break;
            Vec3 step = there ? Vec3(0) : Normalised(flat) * std::min(80 * dt, glm::length(flat) - near + 0.001f);
            if (!high) step.y = std::clamp(rises, -40 * dt, 40 * dt);
            Hero->Object()->SetPosition(At() + step);
            if (_aims) Aim();  // after the step: a frame of the dash is more than a metre
            co_await NextFrame();
        }
        state.isMovingToTarget = false;
    }
    /// Until the attack layer is so far in a state: what events of its clip would tell.
    Routine Reaches(Name row, float seconds) {
        for (;;) {
            const StateInfo& next = Body().Next(Layers::Attack);
            const StateInfo& state = next.Row == row ? next : Body().Current(Layers::Attack);
            if (state.Row == row && state.Time * state.Length >= seconds - 0.001f) break;
            co_await NextFrame();
        }
    }
    Routine Strike(hero::Blow blow, Name row, float near = 1.35f) {
        const hero::BlowTimes& times = hero::TimesOf(blow);
        _aims = true;
        Body().Fire("Attack");
        co_await Reaches(row, times.Dashes);
        StartRoutine(Dash(near));
        co_await Reaches(row, times.Hits);
        const HumanBone hand = blow == hero::Blow::Hook ? HumanBone::LeftHand : HumanBone::RightHand;
        const Ref<SceneObject> fist = Body().Bone(hand);
        Land(blow, fist->Position() + Hero->Object()->Forward() * 0.12f);
        co_await Reaches(row, times.Hits + 2 * f);  // a quick player taps before the next blow may begin
    }

    Routine Play() {
        co_await Seconds(0.5);
        auto& state = *game::VyrnState::Instance();
        state.CombatModeCamera = Act == Act::Chain || Act == Act::Charged;
        co_await Seconds(0.5);
        switch (Act) {
            case Act::Chain: co_await Chain(); break;
            case Act::Charged: co_await Charge(); break;
            case Act::Car: co_await LiftCar(); break;
            case Act::Beam: co_await Fire(); break;
            case Act::Person: co_await HoldPerson(); break;
            case Act::Catch: co_await CatchPerson(); break;
            case Act::Hits: co_await Suffer(); break;
            case Act::Wall: co_await MeetWall(); break;
            case Act::Nullite: co_await BreakFree(); break;
            case Act::Smash: co_await Smash(); break;
        }
    }

    Routine Chain() {
        using enum hero::Blow;
        co_await Strike(Cross, "Punch1");
        co_await Strike(Hook, "Punch2");
        co_await Strike(BackFist, "Punch3");
        co_await Strike(Uppercut, "Punch4", 1.1f);
        co_await Seconds(0.3);
        _inAir = true;  // after him
        Body().Play("Hover", Layers::Air);
        Body().Set("Grounded", 0);
        co_await Strike(Cross, "AirPunch1");
        co_await Strike(Hook, "AirPunch2");
        co_await Strike(BackFist, "AirPunch3");
        co_await Strike(Hammer, "AirPunch4");
        co_await Seconds(1.2);
    }

    Routine Charge() {
        auto& state = *game::VyrnState::Instance();
        state.isChargeAttacking = true;
        Body().CrossFade(game::AnimHashes::ChargePunch, 0.1f);
        for (float full = 0; full < 1; full += Time::Delta() / 1.2f) {
            Body().Set("Charge", full);
            if (full * 4 > float(_puffs)) {
                ++_puffs;
                Destroy(Instantiate(Effect("stamp"), {At() - Up * 0.88f, NoRotation}), 2);
            }
            co_await NextFrame();
        }
        state.isChargeAttacking = false;
        Body().Fire("Attack");
        game::GameManager::FOVModifier(100, 0.2f, "release");
        game::GameManager::FOVModifier(20, 1.2f, "rush");
        game::GameManager::RadialBlurModifier(1, 0.75f, "release");
        game::GameManager::CameraShake("impact", "punch", 1);
        Destroy(Instantiate(Effect("wind blast"), {At() - Up * 0.2f, Hero->Object()->Rotation()}), 2);
        Destroy(Instantiate(Effect("landing"), {At() - Up * 0.88f, NoRotation}), 3);
        StartRoutine(Dash(1.9f));
        co_await Seconds(hero::ChargedHits);
        const Vec3 fist = Body().Bone(HumanBone::RightHand)->Position() + Hero->Object()->Forward() * 0.15f;
        Other->Struck("Folded", Hero->Object()->Rotation() * Vec3(0, 5, 30), {-200, 60, 0}, 6 * f);
        Stop(6 * f);
        Destroy(Instantiate(Effect("heavy blow"), {fist, Hero->Object()->Rotation()}), 2);
        game::GameManager::ShockWave(fist, 4, true);
        game::GameManager::CameraShake("hero", "flight", 1);
        _velocity = Hero->Object()->Forward() * 5.f, _brakes = 14;
        co_await Seconds(1.6);
    }

    Routine LiftCar() {
        const Ref<SceneObject> chest = Body().Bone(HumanBone::UpperChest);
        Body().CrossFade("CarLift", 0.1f, Layers::BothArms);
        Hero->PlayOneShotAdditive("CarLift", 0.5f, true, 0.1f);
        game::GameManager::FOVModifier(25, 1.2f, "lift");
        const Pose ground = Pose{Car->Position(), Car->Rotation()};
        const auto overhead = [&] {
            return Pose{chest->Position() + chest->Rotation() * Vec3(0, 0.60f, 0.05f),
                        chest->Rotation() * FromEuler(0, 90, 0)};  // as the rules anchor it: it sways with him
        };
        for (float t = 0; t < 1; t += Time::Delta() * 1.5f) {
            const float rises = feats::CarRises(t);
            const Pose to = overhead();
            Car->SetPose({Lerp(ground.Position, to.Position, rises) +
                              Hero->Object()->Forward() * (0.9f * rises * (1 - std::min(rises, 1.f))),
                          Slerp(ground.Rotation, to.Rotation, std::min(rises, 1.f)) *
                              FromEuler(0, 0, 16 * std::sin(Pi * std::min(1.f, t * 1.4f)))});
            if (t > 0.36f && _puffs++ == 0) Destroy(Instantiate(Effect("stamp"), {At() - Up * 0.88f, NoRotation}), 2);
            co_await NextFrame();
        }
        Hero->PlayOneShotAdditive("CarLift_Impact", 0.35f, true, 0);
        game::GameManager::CameraShake("hero", "jolt", 1);
        for (float t = 0; t < 1.2f; t += Time::Delta()) Car->SetPose(overhead()), co_await NextFrame();
        Body().CrossFade("CarLift_End", 0.2f, Layers::BothArms);
        Hero->PlayOneShotAdditive("CarLift_End", 0.5f, true, 0.1f);
        game::GameManager::FOVModifier(45, 0.5f, "throw");
        for (float t = 0; t < feats::CarLeaves; t += Time::Delta()) Car->SetPose(overhead()), co_await NextFrame();
        game::GameManager::RadialBlurModifier(1, 0.5f, "throw");
        game::GameManager::CameraShake("hero", "jolt", 2);
        Destroy(Instantiate(Effect("wind blast"), {Car->Position(), Hero->Object()->Rotation()}), 2);
        Vec3 flies = Hero->Object()->Forward() * 32.f + Up * 3.f;
        while (Car->Position().y > 0) {
            flies.y -= 9.8f * Time::Delta();
            Car->SetPose(
                {Car->Position() + flies * Time::Delta(), FromEuler(0, 0, -260 * Time::Delta()) * Car->Rotation()});
            co_await NextFrame();
        }
        Destroy(Instantiate(Effect("explosion"), {Car->Position() + Up * 0.5f, NoRotation}), 4);
        game::GameManager::CameraShake("explosion");
        Car->SetActive(false);
        co_await Seconds(1);
    }

    Routine Fire() {
        auto& state = *game::VyrnState::Instance();
        state.isLaserBlasting = true;
        Hero->PlayOneShotAdditive("LaserStart", 1, true, 0);
        game::GameManager::CameraShake("impact", "flash", 0);
        const Ref<SceneObject> head = Body().Bone(HumanBone::Head);
        for (float t = 0; t < feats::BeamComes; t += Time::Delta()) {
            Hero->VyrnAnimator->LaserInfluence = t / feats::BeamComes;
            co_await NextFrame();
        }
        game::GameManager::CameraShake("impact", "punch", 1);
        game::GameManager::FOVModifier(8, 0.15f, "beam");
        std::vector<Ref<Line>> beams;
        for (const float width : {0.11f, 0.045f})
            for (int side = 0; side < 2; ++side) {
                const Ref<Line> beam = NewObject("beam")->Add<Line>();
                beam->InWorld = true;
                beam->Material = Material::Create("Beam");
                beam->StartWidth = width * 0.5f, beam->EndWidth = width * 3;  // thin at the eye, broad where it hurts
                beam->StartColor = beam->EndColor = width > 0.05f ? Color::Hex(0xFF3018) : Color::Hex(0xFFE0B0);
                beams.push_back(beam);
            }
        const Vec3 hit = Other->Object()->Position() + Vec3(0, 1.2f, 0);
        const Ref<SceneObject> sparks = Instantiate(Effect("laser hit"), {hit, LookRotation(At() - hit)});
        Other->Struck("Folded", Hero->Object()->Forward() * 3.f, {1, 0, 0}, 0.01f);
        for (float t = 0; t < 1.4f; t += Time::Delta()) {
            const Vec3 end = Other->Object()->Position() + Vec3(0, 1.15f, 0);
            sparks->SetPosition(end);
            for (size_t i = 0; i < beams.size(); ++i) {
                const Ref<SceneObject> eye = Body().Bone(i % 2 ? HumanBone::LeftEye : HumanBone::RightEye);
                beams[i]->Points = {eye->Position() + eye->Forward() * 0.03f, end};
            }
            Hero->VyrnAnimator->LaserInfluence = 1;
            co_await NextFrame();
        }
        for (const auto& beam : beams) Destroy(beam->Object());
        Destroy(sparks);
        state.isLaserBlasting = false;
        Hero->PlayOneShotAdditive("Null", 1, true, 0.2f);
        co_await Seconds(0.8);
    }

    /// His collar is in the right hand.
    void HoldByCollar(float share) {
        const Ref<SceneObject> hand = Body().Bone(HumanBone::RightHand),
                               neck = Other->Body->Bone(HumanBone::UpperChest);
        const Vec3 collar = neck->Position() + Up * 0.16f;
        Other->Object()->SetPosition(Other->Object()->Position() +
                                     (hand->Position() + Hero->Object()->Forward() * 0.1f - collar) * share);
    }
    Routine HoldPerson() {
        Other->Held = true;
        Body().CrossFade("Lift_NPC_E", 0.1f, Layers::RightArm);
        game::GameManager::FOVModifier(25, 0.5f, "grab");
        co_await Seconds(5 * f);
        Other->Body->CrossFade("Held", 0.1f, 0);
        game::GameManager::CameraShake("hero", "jolt", 1);
        for (float t = 0; t < 2; t += Time::Delta()) HoldByCollar(std::min(1.f, t / 0.2f)), co_await NextFrame();
        Body().CrossFade("Lift_NPC_E_Kill", 0.1f, Layers::RightArm);
        for (float t = 0; t < 1.4f; t += Time::Delta()) HoldByCollar(1), co_await NextFrame();
        Other->Held = false;
        Other->Struck("Back", Vec3(0, 1, 0.5f), {-60, 0, 0}, 0.01f);
        co_await Seconds(1);
    }
    Routine CatchPerson() {
        Other->Held = true;
        Other->Body->Play("Falls", 0);
        Other->Object()->SetRotation(Hero->Object()->Rotation() * FromEuler(0, 90, 0));  // he lies across
        const auto arms = [&] {
            const Vec3 hands =
                (Body().Bone(HumanBone::RightHand)->Position() + Body().Bone(HumanBone::LeftHand)->Position()) / 2.f;
            return hands - Up * (Hips + 0.34f);
        };
        for (float fall = 10; fall > 0.4f;) {
            fall -= 14 * Time::Delta();
            if (fall < 1.7f && _puffs++ == 0) Body().CrossFade("Lift_NPC_G", 0.1f, Layers::RightArm);
            Other->Object()->SetPosition(arms() + Up * std::max(0.f, fall));
            co_await NextFrame();
        }
        Other->Body->CrossFade("InArms", 0.12f, 0);
        Hero->PlayOneShotAdditive("CarLift_Impact", 0.35f, true, 0);
        game::GameManager::CameraShake("hero", "jolt", 1);
        for (float t = 0; t < 2; t += Time::Delta()) Other->Object()->SetPosition(arms()), co_await NextFrame();
    }

    Routine Suffer() {
        Hero->PlayOneShotAdditive("PropHit", 0.5f, true, 0);
        game::GameManager::CameraShake("hero", "jolt", 1);
        co_await Seconds(0.9);
        Body().CrossFade("Push_Back_Ground", 0.1f, Layers::Attack);
        game::GameManager::CameraShake("hero", "jolt", 2);
        _velocity = Hero->Object()->Forward() * -11.f, _brakes = 15;
        co_await Seconds(1.7);
        _inAir = true;
        Body().Play("Hover", Layers::Air);
        for (float t = 0; t < 0.6f; t += Time::Delta())
            Hero->Object()->SetPosition(At() + Up * (5 * Time::Delta())), co_await NextFrame();
        Body().CrossFade("Push_Back_Air", 0.1f, Layers::Attack);
        game::GameManager::CameraShake("hero", "jolt", 2);
        _velocity = Hero->Object()->Forward() * -14.f, _brakes = 15;
        co_await Seconds(1.4);
        Body().CrossFade("HitFly", 0.1f, Layers::Attack);
        game::GameManager::CameraShake("hero", "jolt", 2);
        _velocity = Hero->Object()->Forward() * -20.f, _brakes = 18;
        co_await Seconds(1.4);
    }
    Routine MeetWall() {
        _inAir = _flying = true;
        Hero->Object()->SetPosition(At() + Up * 2.f);
        Body().Set("Flight", 1), Body().Set("BrakeVelocity", 1);
        Body().SetLayerWeight(Layers::Air, 1);
        Body().Play("Flight", Layers::Air);
        for (float left = 12; left > 0.62f; left -= 30 * Time::Delta())
            Hero->Object()->SetPosition(At() + Vec3(0, 0, 30 * Time::Delta())), co_await NextFrame();
        Body().CrossFade("WallHit", 0.1f, Layers::Air);
        _flying = false;
        Body().Set("Flight", 0);
        game::GameManager::CameraShake("hero", "flight", 1);
        Destroy(Instantiate(Effect("heavy blow"), {At() + Vec3(0, 0.3f, 0.45f), FromEuler(0, 180, 0)}), 3);
        for (int i = 0; i < 3; ++i)
            Destroy(Instantiate(Effect("smoke puff"), {At() + Vec3(0.5f * float(i - 1), 0.2f, 0.4f), NoRotation}), 3);
        co_await Seconds(14 * f);
        _velocity = Vec3(0, 0.5f, -7), _brakes = 9;
        co_await Seconds(1.4);
    }
    Routine BreakFree() {
        auto& state = *game::VyrnState::Instance();
        state.isNulliteState = true;
        Body().Play("NulliteState", Layers::Base);
        Body().Set("NulliteState", 1);
        co_await Seconds(1.2);
        Body().Set("NulliteState", 0);
        co_await Seconds(feats::BreaksFreeAt);
        state.isNulliteState = false;
        Destroy(Instantiate(Effect("landing"), {At() - Up * 0.88f, NoRotation}), 3);
        game::GameManager::ShockWave(At(), 3, true);
        game::GameManager::CameraShake("hero", "jolt", 0);
        game::GameManager::FOVModifier(12, 0.15f, "free");
        co_await Seconds(1.4);
    }
    Routine Smash() {
        _inAir = _flying = true;
        Other->Held = true;
        Other->Body->Play("Held", 0);
        Body().Set("Flight", 1), Body().Set("BrakeVelocity", 0.8f);
        Body().SetLayerWeight(Layers::Air, 1);
        Body().Play("Flight", Layers::Air);
        Body().Play("Lift_NPC_E/holds", Layers::RightArm);
        Hero->Object()->SetPosition(At() + Up * 1.6f);
        Hero->PlayOneShotAdditive("SmashNPCGround", 1, true, 0.15f);
        game::GameManager::FOVModifier(-40, 0.5f, "smash");
        Ref<SceneObject> trail;
        for (float t = 0; t < 2.6f; t += Time::Delta()) {
            const float down = Rising(0.3f, 0.6f, t);
            Hero->Object()->SetPosition({At().x, Middle + 1.6f - 1.85f * down, At().z + 16 * Time::Delta()});
            HoldByCollar(1);
            Other->Pivot->SetLocalRotation(FromEuler(-86 * Rising(0.42f, 0.6f, t), 0, 0));
            if (t > 0.6f && !trail) {
                trail = Instantiate(Effect("wall drag"), {At(), FromEuler(-90, 0, 0)});
                Destroy(Instantiate(Effect("landing"), {At() * Vec3(1, 0, 1) + Up * 0.03f, NoRotation}), 3);
                game::GameManager::CameraShake("hero", "jolt", 0);
            }
            if (trail) trail->SetPosition(Other->Object()->Position() * Vec3(1, 0, 1) + Up * 0.05f);
            co_await NextFrame();
        }
    }

    bool _inAir = false, _flying = false, _aims = false;
    Vec3 _velocity{0}, _looks{0};
    float _brakes = 10, _stops = 0;
    int _puffs = 0;
};

Routine Build(Act act, int view) {
    AddSession();
    AddSky(14.5f);
    const auto stunt = NewObject("stuntman")->Add<Stuntman>();
    stunt->Hero = AddHero(Place);
    stunt->Camera = AddCamera(stunt->Hero);
    stunt->Camera->combatOffset = -1.4f;  // near enough to see a fist, and beside him, not behind him
    stunt->Camera->properties[game::CamControl::OnFoot].offset.x = 0.95f;
    stunt->Camera->properties[game::CamControl::Hovering].offset.x = 1.05f;
    stunt->Camera->properties[game::CamControl::Trapped].offset = {0.4f, -0.1f, 2.8f};  // he kneels: 1 m high
    stunt->Act = act;
    stunt->View = view;
    if (act != Act::Car && act != Act::Nullite && act != Act::Wall && act != Act::Hits)
        stunt->Other = AddDummy(Place + Vec3(0, 0,
                                             act == Act::Chain     ? 4.5f
                                             : act == Act::Charged ? 8
                                             : act == Act::Beam    ? 7
                                                                   : 1.3f),
                                180);
    if (act == Act::Wall) {
        Masonry form;
        form.Ball({0, 0, 0}, Vec3(0.001f), {.Color = White}, 1);
        const Facing stone{.Color = Color::Hex(0xC9B79C)};
        form.Drum({0, 0, 0}, 3, 3, 7, 4, stone, true, 45);
        const auto wall = NewObject("wall")->Add<MeshRenderer>();
        wall->Object()->SetPosition(Place + Vec3(0, 0, 12.3f + 2.12f));
        wall->Mesh = Mesh::Create(form.Mesh, "wall");
        wall->Materials = {Material::Create("Thing")};
    }
    if (act == Act::Car) stunt->Car = AddCar(Place + Vec3(0, 0, 2.0f), 90);
    AddLamp(Place + Vec3(3.5f, 0, 14));
    if (view) {
        stunt->Eye = NewObject("eye")->Add<Camera>();
        for (Camera* const other : Camera::All()) other->IsMain = false;
        stunt->Eye->DrawOrder = 5;
        stunt->Eye->Object()->SetPosition(Place);
    }
    NewObject("ground")->Add<BoxCollider>()->SetSize({4000, 0.02f, 4000});
    co_await AddCity();
}

template <int Number>
Routine BuildOne() {
    return Build(Act(Number / 3), Number % 3);
}

template <int... Numbers>
int AddAll(std::integer_sequence<int, Numbers...>) {
    static constexpr const char* Views[] = {"", "Side", "Front"};
    static std::string names[sizeof...(Numbers)];
    ((names[Numbers] = std::string(ActNames[Numbers / 3]) + Views[Numbers % 3],
      GalleryScene(names[Numbers].c_str(), BuildOne<Numbers>)),
     ...);
    return 0;
}
const int Added = AddAll(std::make_integer_sequence<int, 3 * int(std::size(ActNames))>());

}  // namespace
}  // namespace content
