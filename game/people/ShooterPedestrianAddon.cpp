/*
 * Runs one pedestrian's gunfight with the hero: whether he may fire, how a burst goes and where he
 * should stand. Shoot checks his own state and sight, then a pause that all shooters share through
 * static times, and starts BurstRoutine, whose handle keeps Ducks false meanwhile. FindCover first
 * closes the distance and only then looks for something low; the _isInCover it leaves decides
 * whether he ducks and whether a burst waits for him to rise. Initailize must come first, as it
 * hands over the hero, animator and muzzle.
 */
#include "game/people/ShooterPedestrianAddon.h"

#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/enemies/EnemyManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/GroundMasks.h"
#include "game/foundation/tables/Layers.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hud/AimWarning.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/NPCBehaviourLimits.h"
#include "game/people/NPCUtils.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"

#include <algorithm>
#include <utility>

namespace game {

using Layer = PedestrianAnimHashes::PedestrianAnimLayers;

static constexpr LayerMask LowThings = 1u << Layers::Default | 1u << Layers::Prop;

void ShooterPedestrianAddon::Initailize(Ref<VyrnController> hero, Ref<Animator> animator, Ref<Transform> gun,
                                        Ref<GenericPedestrian> pedestrian) {
    _hero = hero;
    _animator = animator;
    _pedestrian = pedestrian;
    if (gun && !gun->Children().empty()) _muzzle = gun->Children().front();
    for (const int layer : {Layer::UpperLayer, Layer::Additive}) animator->SetLayerWeight(layer, 1);
    // Comes last because Mark reads _animator.
    Mark();
}

/// Officers come in numbers and are no aim of his: they show on the map only.
void ShooterPedestrianAddon::Mark() {
    constexpr float OverHead = 2.25f;  // metres
    _marker = SelectorSpawner::SpawnSelector(GlobalAssets::GenericEnemyMarker, Object()->Pose(), _animator->Object());
    if (!_marker) return;
    GameManager::SetMarkerTarget(_marker, Object(), Up * OverHead);
    const auto person = Object()->Get<AIPedestrianController>();
    const auto onScreen = _marker->Get<ScreenMarker>();
    if (onScreen && person && person->gender == NPCGender::Police) onScreen->SetEnabled(false);
}

void ShooterPedestrianAddon::SetShooting(bool on) {
    _isOn = on;
    if (_marker) _marker->SetActive(on);
}

Vec3 ShooterPedestrianAddon::TowardsHero(Vec3 from) const {
    return _hero ? Normalised(_hero->Object()->Position() - from) : Object()->Forward();
}

void ShooterPedestrianAddon::UpdateAimOffset() {
    // The dot product of two unit vectors is the sine of the aim's height: 0 is level, and a hero
    // 3 metres up and 4 metres away gives 3/5 = 0.6.
    _animator->Set(PedestrianAnimHashes::AimOffset, glm::dot(TowardsHero(Object()->Position()), Object()->Up()));
}

Vec3 ShooterPedestrianAddon::ShootPoint(Vec3 targetDirection, float range) const {
    return NPCUtils::GenerateShootPoint(*Object(), targetDirection, range);
}

/// Who stands behind a house would take the turn of those who don't.
bool ShooterPedestrianAddon::SeesHero(Vec3 from) const {
    constexpr float Eyes = 1.5f;  // metres
    if (!_hero || _hero->state->IsSpared) return false;
    const Vec3 eyes = from + Up * Eyes, way = _hero->Object()->Position() - eyes;
    // The ray ends a metre before the hero, so that what he touches or stands on does not hide
    // him; closer than that its length stays at 0 instead of going negative.
    return !Physics::CastRay(eyes, way, std::max(glm::length(way) - 1, 0.f), GlobalAssets::GroundMask,
                             Triggers::Ignored);
}

void ShooterPedestrianAddon::Shoot() {
    constexpr Vec2 Pause{2, 5};
    constexpr double BetweenAll[] = {1.8, 1.8, 1, 0.65};  // seconds from one's burst to another's, by heat
    const double now = Time::Now();
    if (!_isOn || _burst || !_muzzle || now < _nextBurst || EnemyManager::HoldsFire() ||
        !SeesHero(Object()->Position()))
        return;
    // The flag is set even if somebody else's warning still holds, so one who comes during those
    // seconds fires without a word and does not warn later either.
    if (!std::exchange(_hasWarned, true) && now > _nextWarning) return Warn();
    if (now < _nextOfAll) return;
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    // The table has four entries, so HeatLevel must stay within 0 to 3. At 3 somebody may start
    // every 0.65 seconds, though each waits 2 to 5 seconds for his own next burst.
    _nextOfAll = now + BetweenAll[city ? city->Pursuit.HeatLevel : 0];
    _nextBurst = now + double(Random::Range(Pause));
    constexpr float Noticed = 2.5f;  // seconds: as long as he fires, and a little more
    AimWarning::Show(Object(), Noticed);
    StartRoutine(_burst, BurstRoutine());
}

// ---- cover ----

/// Something as high as his hips stands before it, and nothing higher.
bool ShooterPedestrianAddon::IsCover(Vec3 place) const {
    // The low ray runs level and only 1.8 metres far, so the thing must be close to the place; the
    // high one goes on towards the hero and must find the way open to shoot over it. _hero must be
    // set, which FindCover sees to.
    constexpr float Hips = 0.6f, Eyes = 1.5f, Near = 1.8f;  // metres
    const Vec3 way = _hero->Object()->Position() - place;
    return Physics::CastRay(place + Up * Hips, X0Z_Normalize(way), Near, LowThings, Triggers::Ignored) &&
           !Physics::CastRay(place + Up * Eyes, way, glm::length(way) - 1, LowThings | GlobalAssets::GroundMask,
                             Triggers::Ignored);
}

/// Who is far away or behind a house comes, each to a place of his own.
std::optional<Vec3> ShooterPedestrianAddon::ComeNearer() const {
    constexpr float Far = 24, Aside = 35, Slack = 4;  // metres, degrees
    constexpr Vec2 Near{11, 19};
    constexpr int Draws = 6;
    const Vec3 here = Object()->Position(), hero = _hero->Object()->Position(), off = X0Z(here - hero);
    const bool sees = SeesHero(here);
    if (sees && glm::length(off) < Far) return {};
    // If he sees the hero and is only too far off, he keeps to his side, within 35 degrees either
    // way. If he sees nothing, the whole circle around the hero is open to him.
    const float aside = sees ? Aside : 180;
    for (int i = 0; i < Draws; ++i) {
        const Vec3 way = AngleAxis(Random::Range(-aside, aside), Up) * Normalised(off);
        // 19 metres and 4 of slack make 23, still under Far, so that arriving ends the approach
        // unless the hero moves on.
        const auto place = Navigation::NearestPoint(X0Z(hero) + way * Random::Range(Near) + Up * here.y, Slack,
                                                    GroundMasks::NavAreaMasks::PavementMask);
        if (place && SeesHero(*place)) return place;
    }
    return {};
}

/// Behind the nearest car, kiosk or whatever else stands between him and the hero.
std::optional<Vec3> ShooterPedestrianAddon::FindCover() {
    constexpr float Around = 13, Behind = 0.55f, OnGround = 1.2f;  // metres
    constexpr Vec2 Pause{3, 6};
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!_hero || !city) return {};
    if (const auto place = ComeNearer()) {
        _isInCover = false;
        return place;
    }
    const Vec3 here = Object()->Position(), hero = _hero->Object()->Position();
    // Judged before the pause below, so that a hero who walks around the car ends the ducking at
    // once, not only at the next search.
    _isInCover = IsCover(here);
    if (_isInCover || Time::Now() < _nextSearch) return {};
    // Set before the search, so one that finds nothing also waits 3 to 6 seconds before the next
    // overlap query.
    _nextSearch = Time::Now() + double(Random::Range(Pause));
    std::vector<Ref<Collider>> things;
    Physics::OverlapSphere(things, here, Around, LowThings, Triggers::Ignored);
    std::optional<Vec3> nearest;
    for (const Ref<Collider>& thing : things) {
        const Bounds box = thing->WorldBounds();
        const Vec3 away = X0Z_Normalize(box.Center - hero);
        // Half the box's depth along the line from the hero. Extents of 2 and 1 with a direction
        // of (0.6, 0.8) give 1.2 + 0.8 = 2, so the place lies 2.55 metres behind the centre.
        const float deep = std::abs(away.x) * box.Extents.x + std::abs(away.z) * box.Extents.z;
        const auto place = Navigation::NearestPoint(X0Z(box.Center) + away * (deep + Behind) + Up * here.y, OnGround,
                                                    GroundMasks::NavAreaMasks::PavementMask);
        if (!place || (nearest && Distance(*place, here) > Distance(*nearest, here))) continue;
        // The rays of IsCover are left for last, for places that are nearer than the best so far
        // and free.
        if (city->PedestrianSpawner.OverlapsOtherSpawn(*place) || !IsCover(*place)) continue;
        nearest = place;
    }
    return nearest;
}

bool ShooterPedestrianAddon::Ducks() const { return _isInCover && _isOn && !_burst && Time::Now() > _standsUntil; }

/// Everybody hears it, whoever else has just spoken. It holds for those who come later.
void ShooterPedestrianAddon::Warn() {
    constexpr double Patience = 2.5, Holds = 25;  // seconds
    // _nextOfAll is shared, so a warning holds back every shooter's next burst for 2.5 seconds,
    // not only his own.
    _nextBurst = _nextOfAll = Time::Now() + Patience;
    _nextWarning = Time::Now() + Holds;
    NPCBehaviourLimits::SetCAN_SPEAK(false);
    _pedestrian->PlayVoice(VoiceKind::Curse, true);
}

Routine ShooterPedestrianAddon::BurstRoutine() {
    constexpr float Spread = 0.02f, FlashTime = 2, Near = 20, Far = 200;
    constexpr Vec2 Pitch{0.9f, 1.1f}, Pause{0.09f, 0.14f};
    constexpr double Rises = 0.5, StaysUp = 0.6;
    constexpr float Heard = 40;  // metres
    // _burst is already set, so Ducks has turned false and he gets this half second to stand up.
    // The gun or the order to shoot may be gone after it, hence the check that follows.
    if (_isInCover) co_await Seconds(Rises);
    if (!_muzzle || !_isOn) co_return;
    Terror::Frighten(Object()->Position(), Heard);
    // Taken once for the whole burst, so a hero who keeps moving gets out of its line. Spread
    // shifts a shot by 0.02 at most, about a metre at 50 metres.
    const Vec3 aim = TowardsHero(_muzzle->Position());
    // The counter starts at 1, so the first burst is silent and the second comes with a curse. The
    // draw then gives 1 or 2, which is the number of silent bursts before the next curse.
    if (_untilCurse-- < 1) {
        _untilCurse = Random::Range(1, 3);
        _pedestrian->PlayVoice(VoiceKind::Curse, false);
    }
    // Three to five shots, as the upper end is left out. Both conditions are read again after each
    // pause, so SetShooting(false) cuts a burst short.
    for (int shots = Random::Range(3, 6); shots > 0 && _isOn && _muzzle; --shots) {
        EnemyManager::CreateBulletTrail(_muzzle->Position(), aim + Random::Direction() * Random::Range(0.f, Spread));
        SelectorSpawner::SpawnSelector(GlobalAssets::MuzzleFlash, _muzzle->Pose(), FlashTime);
        AudioPlayer::PlayAudio("weapons", "gunshot", 1, Object()->Position(), 0.5f, Random::Range(Pitch), Near, Far);
        _animator->Play(PedestrianAnimHashes::Shoot, Layer::Additive);
        co_await Seconds(double(Random::Range(Pause)));
    }
    // Without this Ducks would turn true as soon as the routine ends, right on the last shot.
    _standsUntil = Time::Now() + StaysUp;
}

}  // namespace game
