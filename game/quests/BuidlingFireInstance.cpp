/*
 * Burns on a wall until air or frost has taken its `Health` below 0. Hits arrive through the
 * `VyrnLaserTarget` beside it and change `Health` by a rate times the frame's duration; size,
 * flames and smoke follow from that. It goes out once: `isOut` is set first, then `OnFinish` tells
 * whoever listens, and the object itself stays a few seconds longer.
 */
#include "game/quests/BuidlingFireInstance.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/hud/CelebrationBox.h"

namespace game {

static constexpr float Strongest = 300;
static constexpr float Steams = 5;  // seconds

void BuidlingFireInstance::OnCreated() {
    Object()->Get<VyrnLaserTarget>()->OnProjectileHit.Add(this, &BuidlingFireInstance::OnBeamHit);
    if (BlownSmoke) BlownSmoke->Stop();
    if (NormalSmoke) NormalSmoke->Play();
}

void BuidlingFireInstance::OnBeamHit(Vec3, Vec3, LaserType type) {
    constexpr float Air = 200, Frost = 300;  // a second
    if (isOut) return;
    // Feeding can pass 300 by a frame's worth, so the next hit trims it before it counts.
    Health = std::clamp(Health, 0.f, Strongest);
    switch (type) {
        case LaserType::Normal:
        case LaserType::Fire: return Feed();
        case LaserType::Air: return Blow(Air);
        case LaserType::Freeze: return Blow(Frost);
        case LaserType::Posion: return;
    }
}

void BuidlingFireInstance::Feed() {
    constexpr float Feeds = 75;  // a second
    Health += Feeds * Time::Delta();
    Rescale();
    CelebrationBox::UseForceBlow();
}

// With one hit a frame, a fire of 100 is out after half a second of air (200 a second) or a third
// of a second of frost (300).
void BuidlingFireInstance::Blow(float strength) {
    Health -= strength * Time::Delta();
    Rescale();
    if (Health > 0 && !_isBlown) ShowBlown(true);
    StartRoutine(smokeRoutine, RestoreSmokeAfterDelay());
    if (Health < 0) Extinguish();
}

// Health 0 gives a scale of 0.3, 100 gives 1 and 300 gives 2.4, so a fire that is almost out
// doesn't shrink to nothing.
void BuidlingFireInstance::Rescale() { Object()->SetLocalScale(Health / 100 * 0.7f + 0.3f); }

void BuidlingFireInstance::ShowBlown(bool blown) {
    _isBlown = blown;
    if (Fire) Fire->PlayingSpeed = blown ? 1.5f : 1;
    if (const auto begins = blown ? BlownSmoke : NormalSmoke) begins->Play();
    if (const auto ends = blown ? NormalSmoke : BlownSmoke) ends->Stop();
}

/// Each hit begins it anew.
Routine BuidlingFireInstance::RestoreSmokeAfterDelay() {
    co_await Seconds(0.2);
    // The last blow starts this wait too; without the check the normal smoke would begin again on
    // a fire that is out.
    if (!isOut) ShowBlown(false);
}

void BuidlingFireInstance::Extinguish() {
    if (std::exchange(*isOut, true)) return;
    if (const Ref<Collider> collider = Object()->Get<Collider>()) Destroy(collider);
    for (const Ref<ParticleSystem>& system : Object()->InChildren<ParticleSystem>(true)) system->Stop();
    for (const Ref<MeshRenderer>& flame : Object()->InChildren<MeshRenderer>()) flame->SetEnabled(false);
    for (const Ref<AudioSource>& sound : Object()->InChildren<AudioSource>(true)) sound->Stop();
    LeaveMark();
    OnFinish();
    Destroy(Object(), Steams);
}

void BuidlingFireInstance::LeaveMark() {
    constexpr float Above = 0.12f, StainSize = 4;  // metres
    const Pose wall{Object()->Position() + Object()->Forward() * Above, Object()->Rotation()};
    SelectorSpawner::SpawnSelector(OutEffect, wall, Steams);
    // The stain hangs on the house and not on this object, which is gone after five seconds.
    if (const Ref<SceneObject> stain = SelectorSpawner::SpawnSelector(Stain, wall, Wall))
        stain->SetLocalScale(StainSize);
    AudioPlayer::PlayAudio("beam", "fire-stop", 0, wall.Position, 1, Random::Range(1.2f, 1.5f), 20, 200);
}

}  // namespace game
