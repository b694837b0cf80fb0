// A place to practise: people who take a blow and get up again, and a car to lift. All that happens follows the rules
// of the game; `./play --scene Blows`.
#include "content/city/CityScene.h"
#include "content/effects/Effects.h"
#include "content/effects/Nullite.h"
#include "content/figures/People.h"
#include "content/figures/Person.h"
#include "content/figures/Shaping.h"
#include "content/figures/clips/Mishaps.h"
#include "content/figures/clips/Standing.h"
#include "content/gallery/Gallery.h"
#include "content/hero/clips/Feats.h"
#include "content/scenes/game/GameScene.h"
#include "content/sky/Sky.h"
#include "content/traffic/Traffic.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/traffic/GenericVehicleVisual.h"
#include "game/view/CamControl.h"
#include "game/view/CameraFeel.h"

namespace content {

using namespace engine;
using acting::f;

namespace {

constexpr Vec3 Place{75, 0, -126};
constexpr float Hips = 0.985f;  // above the soles

/// How somebody of 80 kg answers a blow: the way that he flies as the hero sees it (right, up, ahead), and his pose.
struct Answer {
    // Compared with the row of the hero's last blow, so the spelling has to match the name of that
    // row.
    const char* Blow;  ///< The state of the hero's attack.
    // A state of SparringStates, played by this name.
    const char* Pose;
    Vec3 Flies;  ///< m/s
    Vec3 Turns;  ///< Degrees a second.
};
// clang-format off
constexpr Answer Answers[] = {
    {"Punch1",      "Back",   {0, 0, 3.6f},       {0, 0, 0}},
    {"Punch2",      "Side",   {1.4f, 0, 2.6f},    {0, 0, 0}},
    {"Punch3",      "Spin",   {2, 0, 3.2f},       {0, 0, 0}},
    {"Punch4",      "Up",     {0, 12.5f, 1.2f},   {-45, 0, 0}},
    {"AirPunch1",   "Back",   {0, 2.6f, 1.3f},    {20, 0, 0}},
    {"AirPunch2",   "Side",   {0.5f, 2.6f, 0.9f}, {0, 20, 0}},
    {"AirPunch3",   "Spin",   {0.7f, 2.6f, 1.1f}, {0, 20, 0}},
    {"AirPunch4",   "Down",   {0, -30, 5},        {240, 0, 0}},
    {"ChargedBlow", "Folded", {0, 5, 30},         {-200, 60, 0}},
};
// clang-format on

class Sparring : public Component {
public:
    Ref<Animator> Body;
    Ref<SceneObject> Pivot;  ///< In his hips: he turns about it in the air.

private:
    // AddSparring adds the target, and sets Body and Pivot, only after it has added this
    // component, so the start has to come later than Add.
    void OnStarted() override { Object()->Get<game::VyrnCombatTarget>()->OnHit.Add(this, &Sparring::Take); }

    // Ignores the number that the event brings and reads the blow from the hero's combat state. It
    // only sets up the answer: OnFrame plays it, first the trembling, then the flight or the
    // slide.
    void Take(float) {
        const game::Vyrn_Combat::Blow& blow = game::VyrnState::Instance()->vyrn->Combat.LastBlow();
        const auto found = std::ranges::find_if(Answers, [&](const Answer& a) { return Name(a.Blow) == blow.Row; });
        // A blow without a row in the table is answered like Punch1.
        const Answer& answer = found == std::end(Answers) ? Answers[0] : *found;
        // Turns the table's right, up, ahead into world directions: if the blow goes along x, the
        // 3.6 ahead of Punch1 becomes (3.6, 0, 0).
        _velocity = LookRotation(blow.Ahead) * answer.Flies;
        _spin = answer.Turns;
        // Never 0, because Tremble divides by _shakes. It also has to run at least once, since it
        // is what sets the speed of the clip back to 1.
        _stops = _shakes = std::max(blow.StandsStill, 0.001f);
        // He flies if the blow lifts him or if he is already more than 20 cm up. So Punch1 only
        // makes him slide on the ground, but carries him on through the air if it meets him there.
        _flies = _velocity.y > 0.5f || Object()->Position().y > 0.2f;
        // Starting at 0 gives a rising body the weak gravity first; starting at 1 is past that
        // span, so AirPunch4 has full gravity at once.
        _floats = _velocity.y > 0 ? 0 : 1;
        _lies = 0;
        Object()->SetRotation(LookRotation(-blow.Ahead));
        // Takes back 85% of the tilt left from earlier spins, so that a row of blows does not add
        // up to a body upside down. ChargedBlow, at -200, keeps its tilt.
        if (_flies && answer.Turns.x > -100) Pivot->SetLocalRotation(Slerp(Pivot->LocalRotation(), NoRotation, 0.85f));
        Body->Play(answer.Pose, 0, {.Seconds = 2 * f});  // the picture stands still in his strongest pose
        Body->Speed = 0;
        _calm = 0;
    }

    void OnFrame() override {
        const float dt = Time::Delta();
        // In the frame in which the trembling ends Tremble returns false, and he moves off without
        // losing a frame.
        if (_stops > 0 && Tremble(dt)) return;
        Vec3 place = Object()->Position() + _velocity * dt;
        if (_flies) {
            // Gravity is 5 until 0.35 s and grows to 20 by 0.7 s.
            const float gravity =
                std::lerp(5.f, 20.f, Rising(0.35f, 0.7f, _floats += dt));  // he hangs before the fists
            _velocity.y -= gravity * dt;
            // Without a spin there is no axis to normalise. Multiplying from the left turns him
            // about the axes of the standing object, not about those of his tilted body.
            if (_spin != Vec3(0))
                Pivot->SetLocalRotation(AngleAxis(glm::length(_spin) * dt, Normalised(_spin)) * Pivot->LocalRotation());
            // Only while falling, so a blow that lifts him off the ground does not land him at
            // once. Land corrects `place` before it is set below.
            if (place.y < 0 && _velocity.y < 0) Land(place);
        } else {
            // Friction: the speed falls by a factor e every sixth of a second, so the 3.6 m/s of
            // Punch1 carries him about 3.6 / 6 = 0.6 m.
            _velocity *= std::exp(-6 * dt);
            GetUp(dt);
        }
        Object()->SetPosition(place);
    }
    /// He trembles in the fist, less and less.
    bool Tremble(float dt) {
        _stops -= dt;
        _odd = !_odd;
        // The side changes every frame, and the width shrinks from 3.5 cm to 0 in step with the
        // time that is left.
        Pivot->SetLocalPosition({0.035f * std::max(0.f, _stops) / _shakes * (_odd ? 1.f : -1.f), Hips, 0});
        if (_stops > 0) return true;
        Pivot->SetLocalPosition({0, Hips, 0});
        Body->Speed = 1;
        return false;
    }
    void Land(Vec3& place) {
        // The 30 m/s downwards of AirPunch4 is past this limit from the start, and gravity only
        // adds to it.
        const bool hard = _velocity.y < -14;
        place.y = 0;
        Destroy(Instantiate(Effect(hard ? "landing" : "stamp"), {place + Up * 0.03f, NoRotation}), 3);
        if (hard) {
            game::GameManager::CrackGround(place + Up * 0.3f);
            game::CameraFeel::CameraShake("hero", "knee", 0);
        }
        _flies = false;
        _velocity = {_velocity.x * 0.6f, 0, _velocity.z * 0.6f};
        _lies = 1.4f;
        Body->CrossFade("Lie", 0.08f, 0, {.Lengths = 0.66f});
    }
    // Runs only on the ground. While he lies, _calm waits; after a blow that left him on his feet
    // it counts at once, and half a second after the trembling he fades back to Stand.
    void GetUp(float dt) {
        constexpr float Calms = 0.5f;  // seconds
        if (_lies > 0) {
            Pivot->SetLocalRotation(Slerp(Pivot->LocalRotation(), NoRotation, 1 - std::exp(-18 * dt)));
            if ((_lies -= dt) <= 0) Body->CrossFade("Rise", 0.1f, 0);
        } else if (_calm >= 0 && (_calm += dt) > Calms) {
            Body->CrossFade("Stand", 0.25f, 0);
            // Below 0 means nothing to wait for: the fade is not started again until the next blow
            // sets _calm to 0.
            _calm = -1;
        }
    }

    Vec3 _velocity{0}, _spin{0};
    float _floats = 0, _stops = 0, _shakes = 1, _lies = 0, _calm = -1;  // seconds
    bool _flies = false, _odd = false;
};

// Answers and the CrossFade calls ask for these states by name, so a new name has to be changed
// there too.
std::shared_ptr<const StateGraph> SparringStates() {
    using enum victims::Reel;
    return std::make_shared<const StateGraph>(
        StateGraph{.Layers = {{.Name = "Base",
                               .States = {{"Stand", clips::Stand()},
                                          {"Back", victims::Reels(Back)},
                                          {"Side", victims::Reels(Side)},
                                          {"Spin", victims::Reels(Spin)},
                                          {"Up", victims::Reels(victims::Reel::Up)},
                                          {"Down", victims::Reels(Down)},
                                          {"Folded", victims::Reels(Folded)},
                                          {"Lie", clips::LieDown(clips::From::Front)},
                                          {"Rise", clips::StandUp(clips::From::Front), {}, {"Stand", 0.2f}}}}}});
}

void AddSparring(Vec3 place, float turn, uint64_t seed) {
    // Built at the first call and shared by all the sparring partners.
    static const std::shared_ptr<const StateGraph> states = SparringStates();
    const auto sparring = NewObject("sparring")->Add<Sparring>();
    const Ref<SceneObject> object = sparring->Object();
    object->SetPose({place, FromEuler(0, turn, 0)});
    object->SetLayer(game::Layers::Npc);
    const auto body = object->Add<CapsuleCollider>();
    body->SetCenter({0, 0.9f, 0});
    body->SetRadius(0.3f);
    body->SetHeight(1.8f);
    body->SetTrigger(true);
    const auto target = object->Add<game::VyrnCombatTarget>();
    target->Health = 1e6f;
    target->SnapRadiusOffset = {1.35f, 0.9f};

    sparring->Pivot = NewObject("hips", object);
    sparring->Pivot->SetLocalPosition({0, Hips, 0});
    const Person person = Embody(NewObject("body", sparring->Pivot), RandomPerson(seed, Crowd::Thugs));
    // Hangs the body as far below the pivot as the pivot is above the ground, so his soles are at
    // the object's origin while turns go through his hips.
    person.Object->SetLocalPosition({0, -Hips, 0});
    person.Animator->Graph = states;
    sparring->Body = person.Animator;
}

Ref<SceneObject> AddCar(Vec3 place, float turn) {
    const Ref<SceneObject> car = Instantiate(RoadVehicle("sedan"), engine::Pose{place, FromEuler(0, turn, 0)});
    car->Get<game::GenericVehicleVisual>()->SetMaterialProperty();
    return car;
}

/// What the population offers to the hero, though nobody else is about.
class Offers : public Component {
public:
    std::vector<Ref<SceneObject>> Cars;

private:
    // Reads Cars at the start, so Build has to fill the list before then.
    void OnStarted() override {
        for (const Ref<SceneObject>& car : Cars) {
            car->Get<game::GenericVehicleVisual>()->DisableAIControls();
            game::CityAliveManager::Instance()->TrafficSpawner.AddManualSpawned(car, true, false);
        }
    }
};

Routine Build() {
    AddSession();
    AddSky(14.5f);
    AddCamera(AddHero(Place));
    co_await AddPopulation();
    AddNulliteSense();
    AddHud();
    AddSparring(Place + Vec3(0, 0, 4.5f), 180, 5);
    AddSparring(Place + Vec3(-6, 0, 7), 150, 8);
    AddSparring(Place + Vec3(5, 0, 8), 200, 11);
    co_await AddCity();
    const auto offers = NewObject("offers")->Add<Offers>();
    offers->Cars = {AddCar(Place + Vec3(0, 0, -16), 90), AddCar(Place + Vec3(7, 0, -20), 20)};
}

const GalleryScene Added{"Blows", Build};

}  // namespace
}  // namespace content
