// A turret falls from the sky, or from under a dome, digs its claws in and unfolds. It can't be moved, but it turns
// slowly: who flies round it is not hit. Switched off it folds up again.
#include "content/effects/Effects.h"
#include "content/foes/Figure.h"
#include "content/foes/Frightens.h"
#include "content/foes/Remains.h"
#include "content/foes/machines/Machines.h"
#include "content/modelling/Assembly.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/lines/Ribbon.h"
#include "game/enemies/DeployedTurret.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"

#include <array>

namespace content::foes {

using namespace engine;

namespace {

constexpr float Size = 1.5f, Reach = 90;  // metres

// Plays what is seen and heard of the turret. Arrive drops and unfolds it and only then enables
// the DeployedTurret; from then on OnLateFrame turns it after the hero, and Rest folds it up once
// that component is disabled. _folded keeps the two folding paths apart: it stays 1 through a
// first Arrive, so Rest leaves the claws alone although the turret is still disabled, and it
// becomes 0 just before the turret is enabled.
class TurretLooks : public Component {
public:
    Ref<game::DeployedTurret> Turret;
    Ref<SceneObject> Model, Cradle, Barrel;
    std::array<Ref<SceneObject>, 3> Claws;
    Ref<Glow> Light;
    Ref<Line> Thread;

private:
    void OnStarted() override { Turret->OnAim.Add(this, &TurretLooks::Aim); }
    void OnEnabled() override {
        if (!Turret->IsEnabled()) StartRoutine(Arrive());  // again, if it was switched off meanwhile
    }

    Routine Arrive() {
        constexpr float Highest = 90, Tall = 6, Falls = 1;  // metres, seconds
        // The ray starts 6 m up, so the distance is counted from there: under a roof 40 m high the
        // fall begins at 34 m, which leaves the turret room below it. With no roof it begins at 90
        // m.
        const Hit roof = Physics::CastRay(Object()->Position() + Up * Tall, Up, Highest, game::GlobalAssets::GroundMask,
                                          Triggers::Ignored);
        const float height = roof ? roof.Distance : Highest;
        Fold(1);
        MarkGround(Object()->Position(), 3.5f, Falls, AcidLight);
        Sound("missile-start", 0.7f);
        for (float t = 0; t < 1; t += Time::Delta() / Falls) {
            // Steady acceleration: from 90 m it is still 67.5 m up after half the time. Only the
            // figure moves; the object with its collider and target stands on the ground from the
            // start.
            Model->SetLocalPosition(Up * (height * (1 - t * t)));
            co_await NextFrame();
        }
        // The loop's last pose is still a little above the ground, so the figure is set down
        // exactly.
        Model->SetLocalPosition(Vec3(0));
        Land();
        co_await Seconds(0.35);
        Sound("turret-unfolds", 1);
        for (float t = 0; t < 1; t += Time::Delta() / Unfolds) {
            // Eases in and out: folded is 1 at the start, 0.5 half way and 0 at the end.
            Fold(1 - t * t * (3 - 2 * t));
            co_await NextFrame();
        }
        Fold(_folded = 0);
        Turret->SetEnabled(true);
        // Ends the immunity that MakeTurret gave it with a multiplier of 0.
        Turret->Object()->Get<game::VyrnCombatTarget>()->IncomingDamageMultiplier = 1;
    }
    void Land() {
        const Vec3 ground = OnGround(Object()->Position());
        ShowEffect("giant slam", ground, 0.8f);
        game::GameManager::CrackGround(ground + 0.3f * Up);
        game::CameraFeel::CameraShake("impact", "flash", 4);
        game::AudioPlayer::PlayAudio({"destruction", "wall"}, ground, 1, 0.9f, 12, 260);
    }
    /// 1: claws up round the barrel, which looks up.
    void Fold(float folded) {
        for (size_t i = 0; i < Claws.size(); ++i) {
            // The hinges point to 60, 180 and 300 degrees round the upright axis, so the order of
            // Claws has to match the way the model places them.
            const Vec3 hinge = FromEuler(0, 120 * float(i) + 60, 0) * Right;
            Claws[i]->SetLocalRotation(AngleAxis(-105 * folded, hinge));
        }
        Barrel->SetLocalRotation(FromEuler(-88 * folded, 0, 0));
    }

    void Aim() {
        _aimed = 0;
        Sound("machine-aims", 0.9f);
    }
    void OnLateFrame() override {
        _aimed += Time::Delta();
        // Aim sets _aimed to 0, so this climbs to 1 over AimTime while the light grows, to 0.3 at
        // half way, and then goes out. The starting value of 100 keeps it dark before the first
        // aim. It stands before the test for a disabled turret, so an aim that was cut short still
        // runs out.
        const float aims = _aimed / Turret->AimTime;
        Light->Size = aims < 1 ? 0.6f * aims : 0;
        ShowThread(*Thread, Light->Object()->Position(), aims);
        constexpr float Turns = 50;  // degrees a second
        if (!Turret->IsEnabled()) return Rest();
        const Vec3 way = game::GameManager::Instance()->VyrnPosition() - Object()->Position();
        // A squared distance is compared with y, so y has to hold a squared radius. When the hero
        // is within 0.1 m of the upright axis there is no heading to turn to.
        if (SquaredLength(way) > Turret->DetectionRadius.y || SquaredLength(game::VectorExtensions::X0Z(way)) < 0.01f)
            return;
        const Quat wanted = LookRotation(game::VectorExtensions::X0Z(way));
        // The direction was flattened, so only the heading changes here; a half turn takes 3.6
        // seconds.
        Cradle->SetRotation(RotateTowards(Cradle->Rotation(), wanted, Turns * Time::Delta()));
    }
    void Rest() {
        if (_folded >= 1) return;
        // _folded is exactly 0 only in the first frame of folding, so the sound plays once.
        if (_folded == 0) Sound("turret-unfolds", 0.7f);
        Fold(_folded = std::min(_folded + Time::Delta() / Unfolds, 1.f));
    }
    void Sound(const char* id, float pitch) {
        game::AudioPlayer::PlayAudio({"foe", id}, Object()->Position(), 1, pitch, 12, 220);
    }

    static constexpr float Unfolds = 0.7f;  // seconds
    float _aimed = 100, _folded = 1;        // seconds, a share
};

modelling::Model Form() { return FoeDesign{"turret", Turret}.Make(modelling::DetailLevel::Near); }

// ---- its end ----

Ref<SceneObject> MakeParts() {
    const Ref<SceneObject> parts = MakeRemains("turret remains", Form(), {});
    // The same scale as the standing turret's figure, or the wreck would differ in size from what
    // it replaces.
    parts->Children().front()->SetLocalScale(Size);
    return parts;
}

/// Appears where its barrel was, however that was turned.
class TurretBurst : public Component {
    void OnStarted() override {
        constexpr float Axle = 2.15f;  // metres above the ground
        const Vec3 here = Object()->Position();
        // The axle is 2.15 * 1.5 = 3.225 m up, so the remains are set that far below the burst to
        // stand on the ground. Only the heading is kept, since the pitch of a raised barrel would
        // tip the whole wreck.
        game::SelectorSpawner::SpawnSelector({"machines", "turret remains", 0},
                                             {here - Up * (Axle * Size), FromEuler(0, Object()->EulerAngles().y, 0)});
        game::AudioPlayer::PlayAudio({"destruction", "explosion"}, here, 1, 1, 12, 400);
        game::CameraFeel::CameraShake("impact", "flash", 4);
    }
};

Ref<SceneObject> MakeBurst() {
    const Ref<SceneObject> burst = NewTemplate("turret bursts");
    for (const char* effect : {"explosion", "giant slam"}) Instantiate(Effect(effect), burst);
    burst->Add<TurretBurst>();
    return burst;
}

Ref<SceneObject> MakeTurret() {
    const Ref<SceneObject> object = NewTemplate("turret"), figure = NewObject("figure", object);
    // The figure is scaled and not the object, so the collider below is given in final metres: 4
    // high from the ground up, 2.6 wide.
    figure->SetLocalScale(Size);
    const Ref<SceneObject> body = modelling::Assemble(Form(), Coat(), figure.Raw());
    const Ref<SceneObject> cradle = body->Find("cradle"), barrel = cradle->Find("barrel");
    const auto box = object->Add<BoxCollider>();
    box->SetCenter({0, 2, 0});
    box->SetSize({2.6f, 4, 2.6f});
    const Ref<game::VyrnCombatTarget> target = AddTarget(*object, 160, 0.15f);
    target->SnapRadiusOffset = {2.6f, 1};
    target->IncomingDamageMultiplier = 0;  // until it has unfolded

    object->Add<Frightens>();
    const auto turret = object->Add<game::DeployedTurret>();
    turret->UpdateInterval = 0.25f;
    turret->DetectionRadius = game::Within(Reach);
    turret->RecoilSize = 1.6f;  // in each step, until it has settled
    turret->DestroyEffect = {"machines", "turret bursts", 0};
    for (const char* bore : {"muzzle 0", "muzzle 1", "muzzle 2"}) turret->ShootPoint.push_back(barrel->Find(bore));
    turret->ShootCooldown = {1.3f, 2};
    turret->Projectile = HomingMissile;
    turret->MuzzleFlash = {"effects", "wind blast", 0};
    turret->RotationClamp = {-80, 8};
    turret->AngularSpeed = 70;
    turret->AngularOffset = 0;
    turret->Pivot = barrel;
    turret->AimTime = Frames(20);
    // This is also what TurretLooks::OnEnabled tests: while the turret is disabled, enabling the
    // object starts the arrival.
    turret->SetEnabled(false);  // until it has unfolded

    const auto looks = object->Add<TurretLooks>();
    looks->Turret = turret;
    looks->Model = figure;
    looks->Cradle = cradle;
    looks->Barrel = barrel;
    for (size_t i = 0; i < looks->Claws.size(); ++i) looks->Claws[i] = body->Find("claw " + std::to_string(i));
    looks->Light = AddEmber(barrel, {0, 0, 2.1f}, AcidLight, 6, 0.12f);
    looks->Thread = AddThread(object);
    return object;
}

const Callable Called{"Turret", {"machines", "turret", 0}, 22, 4};

}  // namespace

// The names are the links of a chain: the turret's DestroyEffect asks for "turret bursts", and
// TurretBurst then spawns "turret remains". Renaming one here means changing its selector too.
std::vector<game::PrefabHolder::Container> MakeTurrets() {
    return {{"turret", {MakeTurret()}}, {"turret bursts", {MakeBurst()}}, {"turret remains", {MakeParts()}}};
}

}  // namespace content::foes
