/*
 * Reacts to whatever enters the sea's trigger: it sorts things by component and tag, slows falling
 * bodies, makes vehicles sink, removes limp people and shows a splash of fitting size. Others can
 * ask for a splash through the static CreateWaterSplash, which ends in the same Splash method.
 * While IsQuiet holds, splashes and their sounds are left out, but sinking, slowing and removal
 * still happen.
 */
#include "game/city/WaterManager.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnState.h"
#include "game/people/NPCRagdoll.h"
#include "game/traffic/GenericVehicleVisual.h"

#include <algorithm>

namespace game {

namespace {

constexpr float SplashTime = 2, BigSplashTime = 3;  // seconds
constexpr float DrowningTime = 4;                   // seconds until a limp body is gone

// Splashes of large things grow with the sum of their three measures.
constexpr float ThingSplash = 0.05f, BridgeSplash = 0.1f;
float Measures(const Collider& collider) {
    const Vec3 size = collider.WorldBounds().Size();
    return size.x + size.y + size.z;
}

void SlowDown(RigidBody& body, float damping, float angularDamping) {
    body.Damping = damping;
    body.AngularDamping = angularDamping;
}

}  // namespace

// Read once from the object's height, so moving the object later doesn't move the level.
void WaterManager::OnCreated() { WATER_LEVEL = Object()->Position().y; }

void WaterManager::OnStarted() {
    _warmUpEnd = Time::Now() + double(WarmUpTime);
    _heroState = VyrnState::Instance();
}

// Until OnStarted has run, the end of the warm-up is infinite, so this is true from the beginning.
bool WaterManager::IsQuiet() const { return Time::Now() < _warmUpEnd || (_heroState && _heroState->cutsceneMode); }

float WaterManager::SurfaceBelow(Vec3 from) {
    constexpr float Near = 3;  // metres
    const Hit hit = Physics::CastRay(from, -Up, Near);
    // A hit on something without the water tag counts as no lake: the sea's level is used then,
    // and also when nothing lies within 3 m.
    return hit && hit.Object->Tag() == GameConstants::WATER_TAG ? hit.Point.y : WATER_LEVEL;
}

void WaterManager::CreateWaterSplash(Vec3 from, bool big) {
    constexpr float Wades = 0.35f;  // of what something makes that falls in
    if (!Instance() || Instance()->IsQuiet()) return;
    const Ref<SceneObject> splash = Instance()->Splash(from, big, big ? 1 : Wades);
    // Someone wading gets the small splash at 0.35 of its size and, above, 0.35 of its loudness.
    if (splash && !big) splash->SetLocalScale(Wades);
}

Ref<SceneObject> WaterManager::Splash(Vec3 from, bool big, float loudness) const {
    const Pose pose{{from.x, SurfaceBelow(from), from.z}, AngleAxis(Random::Range(-180.f, 180.f), Up)};
    const Vec2 heard = big ? Vec2(15, 400) : Vec2(4, 120);  // metres: full until, silent from
    AudioPlayer::PlayAudio("hero", "splash", big ? 1 : 0, pose.Position, loudness, Random::Range(0.85f, 1.15f), heard.x,
                           heard.y);
    return SelectorSpawner::SpawnSelector(big ? WaterSplashBig : WaterSplash, pose, big ? BigSplashTime : SplashTime);
}

void WaterManager::OnTriggerEntered(const Ref<Collider>& other) {
    SceneObject& object = *other->Object();
    const Name tag = object.Tag();
    constexpr Name dry[] = {GameConstants::NO_WATER_SPLASH_TAG, GameConstants::BOAT_TAG,
                            GameConstants::PEDESTRIANS_TAG};
    if (std::ranges::find(dry, tag) != std::end(dry)) return;
    const Vec3 place = object.Position();
    const auto showSplash = [&](bool big) { return IsQuiet() ? nullptr : Splash(place, big); };
    const auto splashBySize = [&](float factor) {
        // A box of 10 x 6 x 4 m has measures of 20 in sum: as a large thing it gets a scale of 20
        // * 0.05 = 1, as a bridge 20 * 0.1 = 2.
        if (const Ref<SceneObject> splash = showSplash(true)) splash->SetLocalScale(Measures(*other) * factor);
    };

    // Comes before the body is looked at, so a vehicle's damping is left to StartSinking and isn't
    // changed here.
    if (const Ref<GenericVehicleVisual> vehicle = object.Get<GenericVehicleVisual>()) {
        vehicle->StartSinking();
        showSplash(true);
        return;
    }
    if (const Ref<RigidBody> body = other->Body(); body && body->Velocity().y < 0) {
        if (tag == GameConstants::BIGSPLASH_TAG) {
            SlowDown(*body, 2, 1);
            return splashBySize(ThingSplash);
        }
        // Falling parts of a limp body pass here as well, each before the check below lets only
        // the first of them go on. So all that fall are slowed, not just one.
        SlowDown(*body, 5, 3);
    }
    if (tag == GameConstants::RAGDOLL_TAG) {  // all its parts together are one body
        const Ref<NPCRagdoll> ragdoll = object.InParents<NPCRagdoll>();
        // The exchange sets the flag and tells whether it was set already: one splash and one
        // removal for each ragdoll, however many parts follow.
        if (!ragdoll || std::exchange(ragdoll->HasFallenIntoWater, true)) return;
        showSplash(false);
        return Destroy(ragdoll->Object(), DrowningTime);
    }
    if (tag == GameConstants::BRIDGE_TAG) return splashBySize(BridgeSplash);
    constexpr float Person = 2.7f;  // such a sum of measures
    // Something of 0.6 x 0.3 x 0.45 m sums up to 1.35, which gives half the scale and half the
    // loudness. Larger things stop at 1.
    const float size = std::min(Measures(*other) / Person, 1.f);
    if (const Ref<SceneObject> splash = IsQuiet() ? nullptr : Splash(place, false, size)) splash->SetLocalScale(size);
}

}  // namespace game
