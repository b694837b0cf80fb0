/*
 * Moves a stone along its own forward axis and ends it at most once. `Aim` looks ahead for ground,
 * water and a house; `FixedUpdateMe` then counts the distance down, since a house without a
 * collider can't report a contact. Water, contact, countdown and the hero's hits all end in
 * `Explode`, which tells the quest who did it and takes the stone apart. `meteorQuest` must be set
 * before that, or the result isn't counted.
 */
#include "game/quests/MeteorInstance.h"

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/city/WaterManager.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/quests/MeteorQuest.h"
#include "game/session/GameManager.h"

namespace game {

void MeteorInstance::OnCreated() {
    body = Object()->Get<RigidBody>();
    _target = Object()->Get<VyrnCombatTarget>();
    _target->OnDead.Add(this, &MeteorInstance::OnKilled);
}

void MeteorInstance::OnStarted() { Aim(); }

/// Houses that are far from the hero can't be touched, so it has to know what stands in its way.
void MeteorInstance::Aim() {
    constexpr float Farthest = 2000;  // metres
    const Vec3 from = Object()->Position(), way = Object()->Forward();
    const Hit ground = Physics::CastRay(from, way, Farthest, GlobalAssets::GroundMask);
    float length = ground ? ground.Distance : Farthest;
    // Measured along the slanted way, not straight down: water 300 m below with `way.y` at -0.5 is
    // 600 m off. A level or rising way never gets there, and level would divide by zero.
    if (way.y < 0) length = std::min(length, (WaterManager::WATER_LEVEL - from.y) / way.y);
    _house = TavroChunksGlobal::BuildingOnWay(from, way, length);
    _toHouse = length;
    OnAimed(from + way * length, length / Speed);
}

void MeteorInstance::FixedUpdateMe() {
    if (hasExploded) return;
    if (Object()->Position().y < WaterManager::WATER_LEVEL) return Explode(false);
    // Damage as great as its health makes ramming a kill like any other: it goes through `OnDead`
    // and counts for the hero.
    if (IsRammed()) return _target->TakeDamage(_target->Health, true);
    body->SetVelocity(Object()->Forward() * Speed);
    _toHouse -= Speed * Time::Step;
    if (!_house) return;
    // The house it was heading for fell in the meantime. Without a new aim the countdown would
    // burst the stone where nothing stands any more.
    if (_house->isDestroyed())
        Aim();
    else if (_toHouse <= 0)
        Strike(_house);
}

/// Who flies into it, or into its flames, has struck it.
bool MeteorInstance::IsRammed() const {
    constexpr float Arms = 3.5f, Flames = 8;  // metres from the middle of each
    // The flames grow with the stone, the arms don't: at scale 2 the reach is 3.5 + 8 * 2 = 19.5
    // m.
    const float reach = Arms + Flames * Object()->WorldScale().x;
    const Ref<VyrnController> hero = VyrnController::Instance();
    return hero && hero->state->state == VyrnState::State::Flight &&
           Distance(hero->Object()->Position(), Object()->Position()) < reach;
}

void MeteorInstance::OnContactBegan(const Contact& contact) {
    if (!hasExploded) Strike(contact.Other ? contact.Other->Object()->InParents<SingleBuilding>() : nullptr);
}

void MeteorInstance::Strike(const Ref<SingleBuilding>& house) {
    // This comes first, so that `hasExploded` is already set when the falling house touches the
    // stone.
    Explode(false);
    if (house) house->DestroyBuilding(true, false);
}

void MeteorInstance::Explode(bool destroyedByHero) {
    constexpr float EffectLasts = 5, Remains = 4;  // seconds
    constexpr float Reach = 25, Heard = 900;       // metres
    // Several causes can meet in one step; the first decides who did it, and the quest counts the
    // stone once.
    if (std::exchange(*hasExploded, true)) return;
    if (meteorQuest) meteorQuest->OnMeteorInstanceDestroy(destroyedByHero);
    if (MeteorMesh) Destroy(MeteorMesh);
    body->IsKinematic = true;
    if (const Ref<Collider> collider = Object()->Get<Collider>()) collider->SetEnabled(false);
    LeaveTrail();
    const Pose pose = Object()->Pose();
    SelectorSpawner::SpawnSelector(ExplodeParticle, pose, EffectLasts);
    AudioPlayer::PlayAudio("destruction", "explosion", 2, pose.Position, 1, destroyedByHero ? 1.2f : 0.8f, 90, Heard);
    OnExploded(destroyedByHero);
    Destroy(Object(), Remains);
    GameManager::ExplodeRadius(pose.Position, Reach, true, true, true);
}

/// It hangs in the sky for a while, also when all is over.
void MeteorInstance::LeaveTrail() {
    constexpr float Hangs = 9;  // seconds
    if (!MeteorParticles) return;
    for (const Ref<ParticleSystem>& part : MeteorParticles->Object()->InChildren<ParticleSystem>(true)) part->Stop();
    // The stone's object is destroyed after 4 seconds and would take its children along; set
    // loose, the trail keeps its 9.
    MeteorParticles->Object()->SetParent(nullptr);
    Destroy(MeteorParticles->Object(), Hangs);
}

}  // namespace game
