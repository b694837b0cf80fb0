// Orderlies: what a laboratory has in place of guards. They balance on one wheel like a tumbler, so every blow rocks
// them, and they carry what they do in their outline: one fist over the head means that it will come down.
#include "content/effects/Effects.h"
#include "content/foes/Figure.h"
#include "content/foes/Remains.h"
#include "content/foes/machines/Machines.h"
#include "content/modelling/Assembly.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/Touch.h"
#include "game/enemies/Orderly.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/view/CameraFeel.h"

#include <cmath>
#include <utility>

namespace content::foes {

using namespace engine;

namespace {

modelling::Model Form() { return FoeDesign{"orderly", Orderly}.Make(modelling::DetailLevel::Near); }
modelling::Model ShieldForm() { return FoeDesign{"shield", Shield}.Make(modelling::DetailLevel::Near); }

// ---- how it moves ----

class OrderlyLooks : public Component {
public:
    // MakeOrderly fills these in when it builds the template; Plate stays empty for the ones
    // without a shield, and Pose asks it whether the hands are full.
    Ref<game::Orderly> Machine;
    Ref<SceneObject> Wheel, Trunk, Head, Plate;
    std::array<Ref<SceneObject>, 2> Arms;
    Ref<Glow> Light;

private:
    using Act = game::Orderly::Act;

    void OnStarted() override {
        // Without this the first frame would measure a leap from the origin as speed and throw the
        // trunk over.
        _was = Object()->Position();
        Machine->OnShieldRings.Add(this, [this] { _rings = 1; });
    }

    void OnLateFrame() override {
        const float dt = Time::Delta();
        // Balance divides by it, and a stopped clock gives 0.
        if (dt <= 0) return;
        Balance(dt);
        Pose(dt);
    }

    /// A tumbler: speed leans it, blows rock it, and it swings until it stands.
    void Balance(float dt) {
        // A damped spring: 90 pulls towards the wanted lean, 6 brakes the swing. That is far below
        // the brake at which it would no longer overshoot, about 19, so it rocks to and fro at
        // some 0.7 seconds a swing. At the 5.2 m/s of an orderly the wanted lean is 13.5 degrees;
        // whatever blows add, it ends at 48.
        constexpr float Stiff = 90, Calms = 6, Leans = 2.6f, Rocks = 5.5f, Most = 48;
        const Vec3 here = Object()->Position(), velocity = (here - _was) / dt;
        _was = here;
        const Vec3 moves = Object()->DirectionToLocal(velocity), struck = Object()->DirectionToLocal(Machine->Struck());
        // Rolling without slipping: way divided by radius is the angle in radians. Only the way
        // ahead counts, so sideways drift does not turn the wheel.
        _turned += Degrees(moves.z * dt / OrderlyWheel);
        Wheel->SetLocalRotation(FromEuler(_turned, 0, 0));
        const Vec2 wanted = Vec2(moves.z, -moves.x) * Leans + Vec2(struck.z, -struck.x) * Rocks;
        _swing += ((wanted - _lean) * Stiff - _swing * Calms) * dt;
        _lean += _swing * dt;
        _lean = glm::clamp(_lean, Vec2(-Most), Vec2(Most));
    }

    /// Degrees: of the arm that strikes and the other one, of its trunk and its head; how fast it gets there.
    struct Posture {
        float Arm, Other, Bows, Twists, Nods, Rate;
    };
    Posture Wanted() const {
        const float idle = std::sin(float(Time::Now()) * 4 + _phase) * 6;
        switch (Machine->Doing()) {
            case Act::Sleeps: return {32, 32, 10, 0, 34, 5};
            case Act::Comes: return {-18 + idle, -18 - idle, 0, 0, 0, 9};
            case Act::Draws: return {-168, 12, -16, 30, -8, 11};
            case Act::Strikes: return {-24, 34, 30, -34, 4, 45};
            case Act::Recovers: return {22, 20, 22, -8, 30, 7};
            case Act::Reels: return {-70, -84, -8, 14, -20, 18};
        }
        // A rate of 0 makes the share in Pose 0 as well, so the limbs would stay as they are.
        return {};
    }

    void Pose(float dt) {
        // Changes hands once, on the first frame of a draw, so blows come from alternate sides;
        // the strike and the recovery after it keep the same hand.
        if (Machine->Doing() == Act::Draws && _before != Act::Draws) _hand = 1 - _hand;
        _before = Machine->Doing();
        const Posture wanted = Wanted();
        // This way the pace does not depend on the frame rate. At 60 frames a second a strike with
        // rate 45 covers 53 percent of what is left in each frame, a draw with 11 only 17.
        const float share = 1 - std::exp(-wanted.Rate * dt);
        const auto near = [share](float& value, float to) { value += (to - value) * share; };
        const bool carries = bool(Plate);
        near(_angles[size_t(_hand)], carries ? -30 : wanted.Arm);
        near(_angles[size_t(1 - _hand)], carries ? -30 : wanted.Other);
        near(_now.Bows, wanted.Bows);
        near(_now.Twists, wanted.Twists * (_hand ? -1.f : 1.f));
        near(_now.Nods, wanted.Nods);
        Trunk->SetLocalRotation(FromEuler(_lean.x + _now.Bows, _now.Twists, _lean.y));
        // The head takes back part of what the trunk does, so it keeps looking ahead: of a twist
        // of 30 degrees 21 are undone, and of the lean one half.
        Head->SetLocalRotation(FromEuler(_now.Nods - _lean.x * 0.5f, -_now.Twists * 0.7f, -_lean.y * 0.5f));
        for (size_t i = 0; i < 2; ++i) Arms[i]->SetLocalRotation(FromEuler(_angles[i], 0, 0));
        // A struck plate calms from 1 to 0 in a third of a second; its swing is at most 9 degrees
        // and shrinks with it.
        _rings = MoveTowards(_rings, 0, dt * 3);
        if (Plate) Plate->SetLocalRotation(FromEuler(0, std::sin(_rings * 50) * 9 * _rings, 0));
        const bool draws = Machine->Doing() == Act::Draws;
        // From nothing it takes 0.42 seconds to grow to full size, a warning before the blow, and
        // 0.14 to go out.
        Light->Size = MoveTowards(Light->Size, draws ? 0.42f : 0, dt * (draws ? 1 : 3));
    }

    Vec3 _was{0};
    Vec2 _lean{0}, _swing{0};  // degrees ahead and aside; a second
    float _turned = 0, _rings = 0, _phase = Random::Range(0.f, 6.f);
    int _hand = 0;
    Act _before = Act::Sleeps;
    std::array<float, 2> _angles{32, 32};
    Posture _now{};
};

// ---- its end ----

/// Flies as a whole until it meets something, and takes that along.
class OrderlyWreck : public Component, public ContactListener {
public:
    void OnContactBegan(const Contact& contact) override {
        constexpr float Hurts = 45, Flat = 0.6f, Least = 4;  // damage; height of a floor's normal; m/s
        if (_isBurst || glm::length(contact.Velocity) < Least || contact.Points.empty()) return;
        // A normal that points up more than 0.6, so less than about 53 degrees from straight up,
        // counts as floor and does not end the flight. Against walls and bodies it bursts, whether
        // or not there was something to hurt.
        if (contact.Points.front().Normal.y > Flat) return;
        Ref<game::VyrnCombatTarget> target;
        if (game::VyrnCombatTarget::TryGetTarget(contact.Other, target)) target->TakeDamage(Hurts, true);
        Burst();
    }

private:
    void OnStarted() override {
        // Taken at the start, for an impact changes the velocity and the pieces are to fly on the
        // old way.
        _way = Object()->Get<RigidBody>()->Velocity();
        // One that meets nothing still ends after 1.1 seconds.
        After(1.1, {this, &OrderlyWreck::Burst});
    }
    void Burst() {
        // Contacts and the timer both come here, and several contacts may arrive before the object
        // is gone; just the first call goes through.
        if (std::exchange(_isBurst, true)) return;
        const Vec3 here = Object()->ToWorld({0, 1.1f, 0});
        ShowEffect("power sparks", here, 1.2f);
        ShowEffect("ember hit", here, 0.9f);
        ShowEffect("smoke puff", here, 0.5f);
        game::AudioPlayer::PlayAudio({"destruction", "metal"}, here, 1, 0.9f, 8, 90);
        game::CameraFeel::CameraShake("impact", "punch", 0);
        // On along its way: what flies back covers the whole picture in a room.
        const Vec3 way = _way * 0.35f;
        const Ref<SceneObject> parts =
            game::SelectorSpawner::SpawnSelector({"machines", "orderly remains", 0}, Object()->Pose());
        for (const Ref<RigidBody>& part : parts->InChildren<RigidBody>()) part->SetVelocity(way + Random::InSphere());
        Destroy(Object());
    }
    Vec3 _way{0};  // m/s
    bool _isBurst = false;
};

Ref<SceneObject> MakeWreck() {
    const Ref<SceneObject> object = NewTemplate("orderly wreck");
    object->SetLayer(game::Layers::DestroyedProp);
    modelling::Assemble(Form(), Coat(), object.Raw());
    const auto box = object->Add<BoxCollider>();
    // The box reaches from 0.35 to 1.85 metres, and Burst puts its effects at the same middle.
    box->SetCenter({0, 1.1f, 0});
    box->SetSize({0.8f, 1.5f, 0.7f});
    const auto body = object->Add<RigidBody>();
    body->Mass = 90;
    body->IsInterpolated = true;
    object->Add<OrderlyWreck>();
    return object;
}

Ref<SceneObject> MakeLostShield() {
    const Ref<SceneObject> object = NewTemplate("lost shield");
    object->SetLayer(game::Layers::DestroyedProp);
    modelling::Assemble(ShieldForm(), Coat(), object.Raw());
    const auto box = object->Add<BoxCollider>();
    box->SetCenter({0, 1.25f, 0.85f});
    box->SetSize({1.7f, 2, 0.16f});
    const auto body = object->Add<RigidBody>();
    body->Mass = 120;
    body->IsInterpolated = true;
    return object;
}

Ref<SceneObject> MakeOrderly(const Ref<SceneObject>& wreck, bool carriesShield) {
    const Ref<SceneObject> object = NewTemplate(carriesShield ? "porter" : "orderly"),
                           figure = NewObject("figure", object);
    const Ref<SceneObject> body = modelling::Assemble(Form(), Coat(), figure.Raw());
    // Only the figure grows: the capsule below has the same size for both kinds.
    if (carriesShield) figure->SetLocalScale(Vec3(1.25f));
    const auto capsule = object->Add<CapsuleCollider>();
    capsule->SetCenter({0, 1, 0});
    capsule->SetRadius(0.45f);
    capsule->SetHeight(2);
    const Ref<game::VyrnCombatTarget> target = AddTarget(*object, 60, 0.2f);
    target->SnapRadiusOffset = {carriesShield ? 2.5f : 1.45f, 1.15f};  // else he stands in the plate
    target->Priority = 1;

    const auto walker = object->Add<NavAgent>();
    walker->Speed = 5.2f;
    walker->Acceleration = 15;
    walker->Radius = 0.7f;
    walker->TurnsItself = false;

    const auto machine = object->Add<game::Orderly>();
    machine->Walker = walker;
    machine->Target = target;
    machine->Wreck = wreck;

    const auto looks = object->Add<OrderlyLooks>();
    looks->Machine = machine;
    looks->Wheel = body->Find("wheel");
    looks->Trunk = body->Find("trunk");
    looks->Head = body->Find("trunk/head");
    looks->Arms = {body->Find("trunk/arm left"), body->Find("trunk/arm right")};
    looks->Light = AddEmber(looks->Head, {0, 0.18f, 0.3f}, AcidLight, 4, 0.12f);
    if (!carriesShield) return object;

    // Hung on the trunk, the plate leans and twists with it.
    looks->Plate = modelling::Assemble(ShieldForm(), Coat(), looks->Trunk.Raw());
    looks->Plate->SetLocalPosition({0, -OrderlyWheel, 0});
    machine->Shield = looks->Plate;
    // One template for all porters, made with the first of them.
    static const Ref<SceneObject> lost = MakeLostShield();
    machine->LostShield = lost;
    machine->Weight = 2.5f;
    machine->Draws = 0.85f;
    target->IncomingDamageMultiplier = 0;
    // Slower than the 5.2 from above, so it also leans less: 8.3 degrees instead of 13.5.
    walker->Speed = 3.2f;
    return object;
}

const Callable Called{"Orderly", {"machines", "orderly", 0}, 8, 2};

}  // namespace

std::vector<game::PrefabHolder::Container> MakeOrderlies() {
    // Both kinds share one wreck, and its Burst asks for the third entry by name, so the names
    // must agree.
    const Ref<SceneObject> wreck = MakeWreck();
    return {{"orderly", {MakeOrderly(wreck, false)}},
            {"porter", {MakeOrderly(wreck, true)}},
            {"orderly remains", {MakeRemains("orderly remains", Form(), {}, Vec3(0), modelling::UsualBones, 2.5f)}}};
}

}  // namespace content::foes
