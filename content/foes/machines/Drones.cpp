// Drones: hornets that come in swarms and circle round the hero. The one that holds still will fire.
#include "content/effects/Effects.h"
#include "content/foes/Figure.h"
#include "content/foes/Frightens.h"
#include "content/foes/machines/Machines.h"
#include "content/modelling/Assembly.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/lines/Ribbon.h"
#include "engine/scene/Resources.h"
#include "game/enemies/DroneShooter.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/scenery/AutoRotMove.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/view/CamControl.h"

#include <cmath>

namespace content::foes {

using namespace engine;

namespace {

/// It drifts from side to side and leans into that, its guns hang. Before it fires it holds still, lifts its guns, and
/// a thread of light finds the hero; then it sinks back for a moment.
class DroneLooks : public Component {
public:
    Ref<game::DroneShooter> Drone;
    Ref<SceneObject> GunLeft, GunRight, Muzzle;
    Ref<Line> Thread;
    Ref<Glow> Eye;

private:
    void OnStarted() override {
        Drone->OnAim.Add(this, &DroneLooks::Aim);
        _phase = Random::Range(0.f, 60.f);
        Drone->Agent->StoppingDistance = Random::Range(9.f, 16.f);  // each has a place of its own
        Drone->PivotOffset += Random::Range(-0.5f, 2.f);
        if (Random::Chance(0.5f)) _side = -1;
    }
    void OnFrame() override { Circle(); }
    void Aim() {
        _aimed = 0;
        game::AudioPlayer::PlayAudio({"foe", "machine-aims"}, Object()->Position(), 0.8f, 1.2f, 12, 160);
    }
    void OnLateFrame() override {
        const float dt = Time::Delta();
        const bool fights = Drone->IsAttacking();
        _aimed += dt;
        _calm = MoveTowards(_calm, fights ? 1.f : 0.f, dt * (fights ? 5.f : 1.5f));
        if (_fought && !fights) _spent = 1;
        _fought = fights;
        _spent = MoveTowards(_spent, 0, dt * 1.6f);
        Sway();
        Warn();
    }
    /// Round the hero, as soon as it is near; back where a house is in its way, or where he would lose sight of it.
    void Circle() {
        constexpr float Fast = 7, Near = 6, Seen = 0.4f;  // m/s; metres beyond its place; a cosine
        NavAgent& walker = *Drone->Agent;
        const Vec3 from = walker.Object()->Position();
        const Vec3 toHero = game::VectorExtensions::X0Z(Drone->Vyrn->Object()->Position() - from);
        const float step = Fast * (1 - _calm) * Time::Delta();
        if (step <= 0 || glm::length(toHero) > walker.StoppingDistance + Near) return;
        const Vec3 ahead = game::CamControl::Instance()->Object()->Forward(), inward = Normalised(toHero);
        const Vec3 along = glm::cross(Up, inward);
        if (-glm::dot(inward, ahead) < Seen) _side = glm::dot(along, ahead) < 0 ? -1.f : 1.f;
        walker.Move(along * (_side * step));
        if (Distance(from, walker.Object()->Position()) < step / 2) _side = -_side;
    }
    void Sway() {
        constexpr Vec3 Reach{1.6f, 0, 0.8f}, SinksBack{0, -0.8f, -2.2f};  // metres
        constexpr float Leans = 16, GunsHang = 26;                        // degrees
        _phase += Time::Delta() * (1 - _calm);
        const float back = std::sin(_spent * Pi);
        const Vec3 drift = Reach * Vec3(std::sin(_phase * 1.3f), 0, std::sin(_phase * 0.9f));
        Object()->SetLocalPosition(drift + SinksBack * back);
        Object()->SetLocalRotation(FromEuler(-20 * back, 0, -Leans * std::cos(_phase * 1.3f) * (1 - _calm)));
        for (const Ref<SceneObject>& gun : {GunLeft, GunRight})
            gun->SetLocalRotation(FromEuler(GunsHang * (1 - _calm), 0, 0));
    }
    void Warn() {
        const float aims = Drone->AimTime > 0 ? _aimed / Drone->AimTime : 1;
        const bool isAiming = aims < 1 && Drone->IsAttacking();
        Eye->Size = isAiming ? 0.7f * aims : 0;
        ShowThread(*Thread, Muzzle->Position(), isAiming ? aims : 1);
    }

    float _phase = 0, _calm = 0, _spent = 0, _aimed = 100, _side = 1;
    bool _fought = false;
};

Ref<SceneObject> Below(const Ref<SceneObject>& parent, const char* name, const Ref<SceneObject>& at) {
    const Ref<SceneObject> object = NewObject(name, parent);
    object->SetPosition(at->Position());
    return object;
}

void AddHum(const Ref<SceneObject>& drone) {
    const auto hum = drone->Add<AudioSource>();
    hum->Resource = Resources::Load<Sound>("sounds/foe/drone-loop");
    hum->Loop = hum->PlayWhenEnabled = hum->Positional = true;
    hum->MinDistance = 8;
    hum->MaxDistance = 90;
    hum->Volume = 0.6f;
}

Ref<SceneObject> MakeDrone(const Ref<SceneObject>& wreck) {
    const Ref<SceneObject> object = NewTemplate("drone"), pivot = NewObject("pivot", object);
    const Ref<SceneObject> body =
        modelling::Assemble(FoeDesign{"drone", Drone}.Make(modelling::DetailLevel::Near), Coat(), pivot.Raw());
    const Ref<SceneObject> shell = body->Find("recoil");
    for (const char* rotor : {"rotor left", "rotor right"})
        shell->Find(rotor)->Add<game::AutoRotMove>()->Degree = {0, 1500, 0};
    const Ref<SceneObject> left = shell->Find("gun left/muzzle left"), right = shell->Find("gun right/muzzle right");

    const auto walker = object->Add<NavAgent>();
    walker->Speed = 20;
    walker->Acceleration = 16;
    walker->Radius = 2.2f;  // they need room beside each other
    walker->Height = 1;
    AddDetail(*object, 400);
    body->Add<BoxCollider>()->SetSize({2.6f, 1, 2});
    const Ref<game::VyrnCombatTarget> target = AddTarget(*body, 40, 0.2f);
    target->SnapRadiusOffset = {1.6f, 0};
    target->Priority = 1;  // he doesn't strike passers-by instead
    AddHum(pivot);

    object->Add<Frightens>();
    const auto drone = object->Add<game::DroneShooter>();
    drone->Pivot = pivot;
    drone->PivotOffset = 1;
    drone->AssendSpeed = 2.2f;
    drone->Marker = game::GlobalAssets::GenericEnemyMarker;
    drone->MarkerOffset = {0, 1.4f, 0};
    drone->Marked = body;  // it drifts metres beside the pivot
    drone->layerMask = game::GlobalAssets::GroundMask;
    drone->CollisionOffset = 1;
    drone->CollisionCheckDistance = 3;  // or it would let go of a roof as soon as it keeps away from it
    drone->SwayStrength = 0.7f;
    drone->TargetCombat = target;
    drone->PivotAnimate = shell;
    drone->MuzzleFlash = {"machines", "drone fires", 0};
    // Below the guns: what lies beside its parent fires as far beside the hero.
    drone->LeftShooter = Below(shell->Find("gun left"), "shooter left", left);
    drone->RightShooter = Below(shell->Find("gun right"), "shooter right", right);
    drone->ShootCooldown = {2.5f, 5};
    drone->ShootRange = {120, 45 * 45};
    drone->AimTime = Frames(18);
    drone->DestroyedPrefab = wreck;

    const auto looks = body->Add<DroneLooks>();
    looks->Drone = drone;
    looks->GunLeft = shell->Find("gun left");
    looks->GunRight = shell->Find("gun right");
    looks->Muzzle = right;
    looks->Thread = AddThread(body);
    looks->Eye = AddEmber(shell, {0, 0.1f, 1.1f}, AcidLight, 5, 0.1f);
    return object;
}

/// It goes with the last of them.
class Band : public Component {
    void OnFrame() override {
        if (Object()->Children().empty()) Destroy(Object());
    }
};

/// The boldest of them fires soon after they have come.
Ref<SceneObject> MakeSwarm(const Ref<SceneObject>& drone) {
    constexpr int Count = 5;
    constexpr float Radius = 5;  // metres
    const Ref<SceneObject> swarm = NewTemplate("drones");
    swarm->Add<Band>();
    for (int i = 0; i < Count; ++i)
        Instantiate(drone, swarm)->SetLocalPosition(FromEuler(0, 360.f / Count * float(i), 0) * Forward * Radius);
    swarm->Children().front()->Get<game::DroneShooter>()->ShootCooldown = {0.6f, 1.3f};
    return swarm;
}

// ---- its end ----

/// It burns as it falls, and bursts on what it meets.
class DroneWreck : public Component, public ContactListener {
public:
    void OnContactBegan(const Contact&) override {
        if (Time::Now() > _free) Burst();
    }

private:
    void OnStarted() override {
        constexpr double Flies = 0.25, Most = 6;  // seconds; not into his face
        _free = Time::Now() + Flies;
        After(Most, {this, &DroneWreck::Burst});
    }
    void Burst() {
        if (std::exchange(_isBurst, true)) return;
        const Vec3 here = Object()->Position();
        ShowEffect("ember blast", here, 0.8f);
        ShowEffect("landing", OnGround(here), 0.7f);
        game::AudioPlayer::PlayAudio({"destruction", "explosion"}, here, 0.8f, 1.3f, 12, 250);
        Destroy(Object());
    }
    double _free = 0;  // game time
    bool _isBurst = false;
};

Ref<SceneObject> MakeDroneWreck() {
    const Ref<SceneObject> object = NewTemplate("drone wreck");
    object->SetLayer(game::Layers::DestroyedProp);
    modelling::Assemble(FoeDesign{"drone", Drone}.Make(modelling::DetailLevel::Near), Coat(), object.Raw());
    Instantiate(Effect("ember trail"), object);
    object->Add<BoxCollider>()->SetSize({2.2f, 0.8f, 1.6f});
    const auto body = object->Add<RigidBody>();
    body->Mass = 150;
    body->Damping = 0.8f;
    body->IsInterpolated = true;
    object->Add<DroneWreck>();
    return object;
}

}  // namespace

static const Callable Called{"Drones", {"machines", "drones", 0}, 20, 6};

std::vector<game::PrefabHolder::Container> MakeDrones() {
    const Ref<SceneObject> wreck = MakeDroneWreck(), flash = NewTemplate("drone fires");
    Instantiate(Effect("acid flash"), flash)->SetLocalScale(0.45f);
    const Ref<SceneObject> drone = MakeDrone(wreck);
    return {{"drone", {drone}}, {"drones", {MakeSwarm(drone)}}, {"drone fires", {flash}}};
}

}  // namespace content::foes
