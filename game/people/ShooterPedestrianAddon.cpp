#include "game/people/ShooterPedestrianAddon.h"

#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/enemies/EnemyManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/people/GenericPedestrian.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/people/NPCUtils.h"

#include <utility>

namespace game {

using Layer = PedestrianAnimHashes::PedestrianAnimLayers;

void ShooterPedestrianAddon::Initailize(Ref<VyrnController> hero, Ref<Animator> animator, Ref<Transform> gun,
                                        Ref<GenericPedestrian> pedestrian) {
    _hero = hero;
    _animator = animator;
    _pedestrian = pedestrian;
    if (gun && !gun->Children().empty()) _muzzle = gun->Children().front();
    for (const int layer : {Layer::UpperLayer, Layer::Additive}) animator->SetLayerWeight(layer, 1);
    SelectorSpawner::SpawnSelector(GlobalAssets::GenericEnemyMarker, Object()->Pose(), animator->Object());
}

Vec3 ShooterPedestrianAddon::TowardsHero(Vec3 from) const {
    return _hero ? Normalised(_hero->Object()->Position() - from) : Object()->Forward();
}

void ShooterPedestrianAddon::UpdateAimOffset() {
    _animator->Set(PedestrianAnimHashes::AimOffset, glm::dot(TowardsHero(Object()->Position()), Object()->Up()));
}

Vec3 ShooterPedestrianAddon::ShootPoint(Vec3 targetDirection, float range) const {
    return NPCUtils::GenerateShootPoint(*Object(), targetDirection, range);
}

void ShooterPedestrianAddon::Shoot() {
    constexpr Vec2 Pause{2, 5};
    if (!_isOn || _burst || !_muzzle || Time::Now() < _nextBurst) return;
    if (!std::exchange(_hasWarned, true)) return Warn();
    _nextBurst = Time::Now() + double(Random::Range(Pause));
    StartRoutine(_burst, BurstRoutine());
}

/// Everybody hears it, whoever else has just spoken.
void ShooterPedestrianAddon::Warn() {
    constexpr double Patience = 3;  // seconds
    _nextBurst = Time::Now() + Patience;
    NPCBehaviourLimits::SetCAN_SPEAK(false);
    _pedestrian->PlayVoice(VoiceKind::Curse, true);
}

Routine ShooterPedestrianAddon::BurstRoutine() {
    constexpr float Spread = 0.02f, FlashTime = 2, Near = 20, Far = 200;
    constexpr Vec2 Pitch{0.9f, 1.1f}, Pause{0.09f, 0.14f};
    const Vec3 aim = TowardsHero(_muzzle->Position());
    if (_untilCurse-- < 1) {
        _untilCurse = Random::Range(1, 3);
        _pedestrian->PlayVoice(VoiceKind::Curse, false);
    }
    for (int shots = Random::Range(3, 6); shots > 0 && _isOn && _muzzle; --shots) {
        EnemyManager::CreateBulletTrail(_muzzle->Position(), aim + Random::Direction() * Random::Range(0.f, Spread));
        SelectorSpawner::SpawnSelector(GlobalAssets::MuzzleFlash, _muzzle->Pose(), FlashTime);
        AudioPlayer::PlayAudio("weapons", "gunshot", 1, Object()->Position(), 0.5f, Random::Range(Pitch), Near, Far);
        _animator->Play(PedestrianAnimHashes::Shoot, Layer::Additive);
        co_await Seconds(double(Random::Range(Pause)));
    }
}

}  // namespace game
