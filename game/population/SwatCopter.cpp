/*
 * Flies in, then lets officers down and fires missiles by turns. FixedUpdateMe decides on each
 * physics step: a crash goes first, then the flight, then Shoot while the rope is busy or the
 * street is full, otherwise Spawn. Spawn sets _rappelBusy and starts LetDown, a routine over many
 * frames that clears it at its end, so officers come one at a time. The body is kinematic and
 * follows the pose that Hover works out from _flight, until Fall hands it to the physics.
 */
#include "game/population/SwatCopter.h"

#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Scene.h"
#include "game/enemies/EnemyManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/hud/AimWarning.h"
#include "game/people/NPCUtils.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"

namespace game {

static constexpr float Comes = 5;  // seconds that it flies

void SwatCopter::OnStarted() {
    _body = Object()->Get<AirWheeler>();
    _rigidBody = Object()->Get<RigidBody>();
    _rigidBody->IsKinematic = true;
    // Taken before the pose changes below, because Hover measures the whole approach from here.
    _place = Object()->Pose();
    if (Approach > 0) Object()->SetPose(Hover());
    if (const auto target = Object()->Get<VyrnCombatTarget>()) target->OnDead.Add(this, &SwatCopter::OnShotDown);
}

void SwatCopter::OnShotDown() {
    // Only a flag: the next FixedUpdateMe sees it and goes to Fall instead of flying, shooting or
    // spawning.
    _body->ConfirmCrash = true;
    if (const auto target = Object()->Get<VyrnCombatTarget>()) Destroy(target);
}

void SwatCopter::FixedUpdateMe() {
    if (_body->ManualBreak || _body->ConfirmCrash) return Fall();
    if (Approach > 0) Fly();
    // With Approach 0 it counts as arrived from the first step.
    if (Approach > 0 && _flight < Comes) return;
    if (_rappelBusy || CityAliveManager::Instance()->PedestrianSpawner.ReachedMaxCount())
        Shoot();
    else
        Spawn();
}

/// It comes in a curve, nose down, and rears when it stops. Then the wind rocks it, and it keeps its eye on the hero.
Pose SwatCopter::Hover() const {
    constexpr float Climb = 0.2f, Bend = 0.5f, Dive = 16, Rears = 14, Leans = 20;  // shares of the way; degrees
    constexpr float Rocks = 0.5f, Rolls = 1.5f;                                    // metres, degrees
    // left runs from 1 to 0, and brakes peaks halfway. With Approach 100 it starts 50 to the side,
    // 20 up and 100 behind, pitched by 16 degrees. After 2.5 seconds left is 0.5 and brakes is 1:
    // 6.25, 5 and 25 before the rocking, pitched by 8 − 14 = −6. After 5 seconds only the rocking
    // remains.
    const float left = 1 - std::min(_flight / Comes, 1.f), brakes = 4 * left * (1 - left),
                away = Approach * left * left;
    const Vec3 rock = Up * (Rocks * std::sin(_flight * 0.9f));
    const float roll = Rolls * std::sin(_flight * 0.7f) - Leans * left;
    return {_place.ToWorld({Bend * away * left, Climb * away, -away}) + rock,
            _place.Rotation * FromEuler(Dive * left - Rears * brakes * brakes, 0, roll)};
}

void SwatCopter::Fly() {
    constexpr float Turns = 25;  // degrees a second
    // Counts on past Comes, because the rocking runs on it; only the approach is clamped.
    _flight += Time::Step;
    // Flattened so that height doesn't tilt it, and skipped within a metre, where there is hardly
    // a direction. Turning _place swings the whole approach curve too.
    if (const Vec3 way = X0Z(GameManager::Instance()->VyrnPosition() - _place.Position); glm::length(way) > 1)
        _place.Rotation = RotateTowards(_place.Rotation, LookRotation(way), Turns * Time::Step);
    const Pose pose = Hover();
    _rigidBody->MoveTo(pose.Position);
    _rigidBody->TurnTo(pose.Rotation);
}

/// Nose first, turning faster and faster.
void SwatCopter::Fall() {
    _body->ConfirmCrash = true;
    _rigidBody->IsKinematic = false;
    _rigidBody->UsesGravity = true;
    _rigidBody->Damping = 0.01f;
    _rigidBody->CenterOfMass = Vec3(0, 0, 3);
    // Fall runs again on each physics step, so these pushes add up.
    _rigidBody->AddTorque(5.f * Up, Push::VelocityChange);
}

void SwatCopter::Shoot() {
    constexpr double Aims = 1.5;  // seconds before it fires
    // While fire is held, the next missile stays at least 3 seconds away. Afterwards there are 1.5
    // quiet seconds at least, then 1.5 of warning.
    if (EnemyManager::HoldsFire()) _nextMissileTime = std::max(_nextMissileTime, Time::Now() + 2 * Aims);
    if (!MuzzlePoint || Time::Now() < _nextMissileTime - Aims) return;
    AimWarning::Show(Object(), float(Aims));
    if (Time::Now() < _nextMissileTime) return;
    // Set before the missile is made, so a failed one costs a cooldown too. Fired at 20 with 6
    // drawn: the next comes at 26, its warning at 24.5.
    _nextMissileTime = Time::Now() + double(Random::Range(MissileCooldown));
    const Ref<SceneObject> missile = SelectorSpawner::SpawnSelector(GlobalAssets::Missile, MuzzlePoint->Pose());
    if (!missile) return;
    if (const auto flies = missile->Get<ProjectileBase>())
        flies->Target = GameManager::Instance()->VyrnController->Object();
}

// ---- the rope ----

void SwatCopter::Spawn() {
    constexpr float Search = 200, Speed = 25;  // metres, m/s
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    Vec3 ground;
    // Without ground _rappelBusy stays false, and a later physics step tries again.
    if (!city->GetNavSpawnPoint(spawnPoint->Position(), 0, GameConstants::HumanoidAgentId(), ground, 0, 0, Search))
        return;
    const Vec3 towardsHero = X0Z_Normalize(GameManager::Instance()->VyrnPosition() - Object()->Position());
    // People so far from the hero would leave the city again; the pursuit takes care of him.
    _rappeller = city->ManualSpawnPedestrian(ground, LookRotation(towardsHero), false,
                                             city->SwatPreset->GetRandomPresetIndex(), false, true);
    if (_rappeller) _rappeller->AlwaysHighestLOD = true;  // far above where he stands
    // Set even if nobody was made; LetDown then clears it after the end of the frame.
    _rappelBusy = true;
    StartRoutine(_rappel, LetDown(_rappeller, Speed));
}

/// He stands on the ground from the beginning; only his figure comes down.
Routine SwatCopter::LetDown(Ref<GenericPedestrian> officer, float speed) {
    constexpr float Below = 2;  // metres under the helicopter
    co_await EndOfFrame();
    if (!officer || !officer->Animator) {
        if (officer) officer->UnRegisterDestroy();
        _rappelBusy = false;
        co_return;
    }
    const auto mind = officer->Object()->Get<AIPedestrianController>();
    if (mind) mind->dontMoveRot = true;
    const Ref<Transform> figure = officer->Animator->Object();
    const Ref<CapsuleCollider> capsule = officer->Object()->Get<CapsuleCollider>();
    const Vec3 center = capsule ? capsule->Center() : Vec3(0), ground = officer->Object()->Position();
    const Quat rotation = figure->LocalRotation();
    // The collider goes along with the figure, since the officer's own object already stands
    // below.
    const auto put = [&](Vec3 place) {
        figure->SetLocalPosition(place);
        if (capsule) capsule->SetCenter(center + place);
    };
    figure->SetPosition(spawnPoint->Position() - Below * Up);
    const Vec3 start = figure->LocalPosition();
    // From 50 metres it takes 2 seconds. After one, put gets half of start; at the end it gets
    // zero, his place on the ground.
    const float time = glm::length(start) / speed;
    if (Rope) Rope->SetEnabled(true);
    for (float passed = 0; passed < time && figure;) {
        passed += Time::Delta();
        put(start * (1 - std::min(passed / time, 1.f)));
        const float swing = float(Time::Now()) * wiggleFrequency;
        figure->SetLocalRotation(rotation * AngleAxis(std::sin(1.5f * swing) * agentTwistAngle, Up));
        ShowRope(figure->Position(), swing);
        co_await NextFrame();
    }
    if (figure) {
        put(Vec3(0));
        figure->SetLocalRotation(rotation);
    }
    if (mind) mind->dontMoveRot = mind->AlwaysHighestLOD = false;
    if (officer) officer->ToggleNavmesh(true);  // from now on he walks, and turns to the hero
    // He has landed, so OnDestroyed must spare him, though the rope is still busy.
    _rappeller = nullptr;
    for (float passed = 0; Rope && passed < time; passed += Time::Delta()) {  // it is drawn in
        const Vec3 top = spawnPoint->Position();
        Rope->Points = {top, Lerp(ground, top, passed / time)};
        co_await NextFrame();
    }
    if (Rope) Rope->SetEnabled(false);
    _rappelBusy = false;
}

void SwatCopter::ShowRope(Vec3 end, float swing) const {
    if (!Rope) return;
    // At least two points, or the division below would be by zero. The sine makes the slack zero
    // at both ends, so the rope stays fixed to the helicopter and the officer.
    const int last = std::max(ropeResolution, 2) - 1;
    Rope->Points.resize(size_t(last) + 1);
    for (int i = 0; i <= last; ++i) {
        const float along = float(i) / float(last), slack = wiggleAmplitude * std::sin(Pi * along);
        Rope->Points[size_t(i)] = Lerp(spawnPoint->Position(), end, along) +
                                  slack * Vec3(std::sin(swing + float(i)), 0, std::cos(0.8f * swing + float(i)));
    }
}

/// Who hangs on the rope does not survive it.
void SwatCopter::OnDestroyed() {
    if (!Scene::Leaving() && _rappeller) NPCUtils::CreateBloodSplash(_rappeller, Vec3(0), true, false, false, true);
}

}  // namespace game
