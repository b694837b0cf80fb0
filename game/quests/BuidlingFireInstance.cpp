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

void BuidlingFireInstance::OnCreated() {
    Object()->Get<VyrnLaserTarget>()->OnProjectileHit.Add(this, &BuidlingFireInstance::OnBeamHit);
    if (BlownSmoke) BlownSmoke->Stop();
    Rescale();
}

void BuidlingFireInstance::UpdateMe() {
    if (_isOut || _isBlown || Health >= GrowsTo) return;
    Health += Grows * Time::Delta();
    Rescale();
}

void BuidlingFireInstance::Rescale() { Object()->SetLocalScale(Health / 100 * 0.7f + 0.3f); }

void BuidlingFireInstance::OnBeamHit(Vec3, Vec3, LaserType type) {
    constexpr float Feeds = 75, Air = 200, Frost = 300;  // a second
    if (_isOut) return;
    Health = std::clamp(Health, 0.f, Strongest);
    switch (type) {
        case LaserType::Normal:
        case LaserType::Fire:
            Health += Feeds * Time::Delta();
            CelebrationBox::UseForceBlow();
            break;
        case LaserType::Air:
        case LaserType::Freeze:
            Health -= (type == LaserType::Air ? Air : Frost) * Time::Delta();
            BlowAside();
            break;
        case LaserType::Posion: return;
    }
    if (Health < 0) return Extinguish();
    Rescale();
}

void BuidlingFireInstance::BlowAside() {
    if (!std::exchange(*_isBlown, true)) {
        if (Fire) Fire->PlayingSpeed = 1.5f;
        if (BlownSmoke) BlownSmoke->Play();
        if (NormalSmoke) NormalSmoke->Stop();
    }
    StartRoutine(_smoke, RestoreSmokeAfterDelay());
}

Routine BuidlingFireInstance::RestoreSmokeAfterDelay() {
    co_await Seconds(0.2);
    if (_isOut) co_return;
    _isBlown = false;
    if (Fire) Fire->PlayingSpeed = 1;
    if (BlownSmoke) BlownSmoke->Stop();
    if (NormalSmoke) NormalSmoke->Play();
}

void BuidlingFireInstance::Extinguish() {
    constexpr float Above = 0.12f, StainSize = 4, Steams = 5;  // metres; seconds
    if (std::exchange(*_isOut, true)) return;
    if (const Ref<Collider> collider = Object()->Get<Collider>()) Destroy(collider);
    for (const Ref<ParticleSystem>& system : Object()->InChildren<ParticleSystem>(true)) system->Stop();
    for (const Ref<MeshRenderer>& flame : Object()->InChildren<MeshRenderer>()) flame->SetEnabled(false);
    for (const Ref<AudioSource>& sound : Object()->InChildren<AudioSource>(true)) sound->Stop();
    const Pose wall{Object()->Position() + Object()->Forward() * Above, Object()->Rotation()};
    SelectorSpawner::SpawnSelector(OutEffect, wall, Steams);
    if (const Ref<SceneObject> stain = SelectorSpawner::SpawnSelector(Stain, wall, Wall))
        stain->SetLocalScale(StainSize);
    AudioPlayer::PlayAudio("beam", "fire-stop", 0, wall.Position, 1, Random::Range(1.2f, 1.5f), 20, 200);
    OnFinish();
    Destroy(Object(), Steams);
}

}  // namespace game
