/*
 * Turns what the mech does into what one sees of it, and lives on the figure rather than on the
 * machine. On start it finds the animator beside it and the shooter above it, hooks itself to hits
 * and death, and hands its lights to Tells. Each frame it turns the feet and tells the state graph
 * whether to walk; clips call back when a foot or the fist lands. Death cuts the figure loose and
 * clears the shooter, which ends the frame work, and a routine then plays the fall and puts the
 * remains in its place.
 */
#include "content/foes/machines/MechLooks.h"

#include "content/effects/Effects.h"
#include "content/foes/Acts.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/MechAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/view/CameraFeel.h"

namespace content::foes {

using namespace engine;
using game::MechAnimHashes, game::MechShooter;

void MechLooks::Tread(HumanBone foot) { Wreck(_figure->Bone(foot)->Position(), 1.6f); }

void MechLooks::Smash() { Wreck(_figure->Bone(HumanBone::LeftHand)->Position(), 3.5f); }

void MechLooks::OnStarted() {
    _figure = Object()->Get<Animator>();
    _mech = Object()->InParents<MechShooter>();
    _mech->onDead.Add(this, &MechLooks::Die);
    _mech->TargetCombat->OnHit.Add(this, &MechLooks::TakeHit);
    // Kept from the start as the measure for half broken: with the 420 of MakeMech, TakeHit
    // overheats it below 210.
    _fullHealth = _mech->TargetCombat->Health;
    AddLights();
}

void MechLooks::AddLights() {
    const auto on = [this](HumanBone bone, Vec3 at, float most) {
        return AddEmber(_figure->Bone(bone), at, AcidLight, 6, most);
    };
    const Ref<Glow> bores = on(HumanBone::RightHand, {0, 0, 1.25f}, 0.15f),
                    fist = on(HumanBone::LeftHand, {0, -0.2f, 0.3f}, 0.15f),
                    left = on(HumanBone::LeftShoulder, {0, 0.4f, 0.55f}, 0.04f),
                    right = on(HumanBone::RightShoulder, {0, 0.4f, 0.55f}, 0.04f);
    const Ref<Tells> tells = Object()->Get<Tells>();
    tells->Tint = AcidLight;
    // The first layer of the mech's state graph, Body, holds the attacks; flinches play on the
    // second.
    tells->AttackLayer = 0;
    tells->Lights = {
        {MechAnimHashes::Burst, bores, {{2, 0}, {18, 0.45f}, {mech::FiresTo, 0.45f}, {mech::FiresTo + 4, 0}}},
        {MechAnimHashes::Missile, left, {{4, 0}, {9, 0.8f}, {11, 0.1f}, {16, 0.6f}, {mech::Launches, 0}}},
        {MechAnimHashes::Missile, right, {{9, 0}, {13, 0.9f}, {15, 0.3f}, {20, 1.1f}, {mech::Launches, 0}}},
        {MechAnimHashes::Punch, fist, {{2, 0}, {18, 1.3f}, {mech::PunchHits - 1, 1.3f}, {mech::PunchHits, 0}}},
    };
}

void MechLooks::OnFrame() {
    constexpr float Walking = 0.4f, Turns = 110, Patience = 40;  // m/s, degrees a second, degrees
    if (!_mech) return;
    SceneObject& feet = *_mech->Object();
    const Vec3 velocity = _mech->Agent->Velocity(), toHero = _mech->Vyrn->Object()->Position() - feet.Position();
    const bool walks = glm::length(velocity) > Walking;
    const Vec3 way = game::X0Z_Normalize(walks ? velocity : toHero);
    const float away = Angle(feet.Forward(), way);
    // Two limits keep the feet from trembling about the right heading: they start to turn past 40
    // degrees and go on until less than 2 are left. If the mech stands and the hero is 62 degrees
    // aside, 60 of them take some 0.55 seconds at 110 a second.
    if (away > Patience) _turns = true;
    if (away < 2) _turns = false;
    const bool steps = (walks || _turns) && !_mech->IsAttacking();
    if (steps) feet.SetRotation(RotateTowards(feet.Rotation(), LookRotation(way), Turns * Time::Delta()));
    _figure->Set(Moving, steps);
}

void MechLooks::TakeHit(float) {
    if (!_isHot && _mech && _mech->TargetCombat->Health < _fullHealth / 2) Overheat();
}

/// Half broken it burns, and has nothing left to save.
void MechLooks::Overheat() {
    constexpr float Sooner = 0.75f;
    _isHot = true;
    _mech->ShootCooldown *= Sooner;
    _mech->MissileCooldown *= Sooner;
    _mech->RandomMissileTries = {1, 3};
    const Ref<SceneObject> turret = _figure->Bone(HumanBone::Chest);
    const Ref<SceneObject> fire = Instantiate(Effect("fire"), turret);
    fire->SetLocalPosition({0.7f, 1.1f, -0.5f});
    fire->SetLocalScale(0.6f);
    ShowEffect("ember blast", turret->Position() + Up);
    Object()->Get<Tells>()->Sound("destruction", "metal", 1, 0.6f);
}

void MechLooks::Die() {
    Object()->SetParent(nullptr);  // the rest of it is gone now
    // OnFrame and TakeHit check this, so neither reaches for the machine once it has died.
    _mech = nullptr;
    for (const Ref<Collider>& part : Object()->InChildren<Collider>()) part->SetEnabled(false);
    StartRoutine(End());
}

/// A leg gives, its light flickers, and it goes up.
Routine MechLooks::End() {
    const Ref<Glow> heart = AddEmber(_figure->Bone(HumanBone::Chest), {0, 0.6f, 0.6f}, AcidLight, 6, 0.2f);
    _figure->CrossFade("Dies", 0.05f);
    Object()->Get<Tells>()->Stop(4);
    constexpr float Kneels = 14, Explodes = 43;  // frames
    for (float frame = 0; frame < Explodes; frame += 30 * Time::Delta()) {
        if (frame < Kneels && frame + 30 * Time::Delta() >= Kneels) Kneel();
        // It flips every two clip frames between a small light and one that grows: 0.9 at frame
        // 10, 0.3 at frame 12, 2.5 at frame 42.
        heart->Size = int(frame / 2) % 2 ? 0.4f + 0.05f * frame : 0.3f;
        co_await NextFrame();
    }
    Explode();
}

void MechLooks::Kneel() {
    ShowEffect("landing", OnGround(Object()->Position()));
    Object()->Get<Tells>()->Sound("destruction", "metal", 1, 0.7f);
    game::CameraFeel::CameraShake("impact", "flash", 3);
}

void MechLooks::Explode() {
    const Vec3 chest = _figure->Bone(HumanBone::Chest)->Position();
    ShowEffect("explosion", chest, 1.3f);
    ShowEffect("giant slam", OnGround(chest), 0.8f);
    Object()->Get<Tells>()->Sound("destruction", "explosion", 1, 0.9f);
    game::CameraFeel::CameraShake("impact", "flash", 5);
    const Ref<SceneObject> figure = Object();
    // The pose is read while the figure is still there, for the remains must appear where it
    // knelt.
    game::SelectorSpawner::SpawnSelector({"machines", "mech remains", 0}, figure->Pose());
    Destroy(figure);
}

}  // namespace content::foes
