/*
 * Flies a visible bullet towards a point found by a ray at the moment of firing. Shoot casts the
 * ray and starts TracerRoutine, which moves the object, checks for a near pass and, on arrival,
 * asks whether the target is still there. If so, SpawnImpact shows the effect and makes the hero
 * react; if not, the bullet flies on. Damage and sparks thus come at arrival, not at firing.
 */
#include "game/hero/projectiles/BulletTrail.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/lines/Ribbon.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/view/CameraFeel.h"

namespace game {

static constexpr const char* BulletDamage = "bullet";  // in the table of damage

void BulletTrail::OnCreated() {
    _trail = Object()->Get<Trail>();
    _passbySource = Object()->Get<AudioSource>();
    if (const Ref<Camera> camera = Camera::Main()) _camera = camera->Object();
}

void BulletTrail::Shoot(Vec3 from, Vec3 direction) {
    // The object is reused, so a flight that still runs must end before it moves this one as well.
    _tracer.Stop();
    const Vec3 way = Normalised(direction);
    Object()->SetPose({from, LookRotation(way)});
    // Cleared after the jump to the muzzle, or the trail would stretch from the last place to
    // here.
    if (_trail) _trail->Clear();
    _shotHit = way == Vec3(0) ? Hit{} : Physics::CastRay(from, way, MaxTravelDistance, GlobalAssets::EnemyShootMask);
    // The point is also kept in the target's own space, so that its movement during the flight can
    // be measured.
    if (_shotHit)
        StartRoutine(_tracer,
                     TracerRoutine(_shotHit.Point, _shotHit.Object, _shotHit.Object->ToLocal(_shotHit.Point), way));
    else
        StartRoutine(_tracer, TracerRoutine(from + way * MaxTravelDistance, nullptr, Vec3(0), way));
}

Routine BulletTrail::TracerRoutine(Vec3 point, Ref<SceneObject> target, Vec3 localPoint, Vec3 direction) {
    constexpr float Arrived = 0.01f, Dodged = 0.5f;  // metres
    for (bool fliesPast = false;;) {
        const Vec3 from = Object()->Position();
        // In seconds: 50 metres at speed 100 take 0.5.
        const float length = engine::Distance(from, point) / Speed;
        if (length * Speed > Arrived)
            for (float time = 0; time < length; co_await NextFrame()) {
                time += Time::Delta();
                Object()->SetPosition(Lerp(from, point, Clamp01(time / length)));
            }
        Object()->SetPosition(point);
        PassbyCheck();
        if (!target || fliesPast) break;
        // The struck point is carried along with the target. If it has moved 0.3 metres, the
        // bullet hits; at 0.8 he has dodged.
        if (engine::Distance(target->ToWorld(localPoint), point) <= Dodged) {
            SpawnImpact();
            break;
        }
        // A second and last leg: the loop breaks at its end without an impact.
        fliesPast = true;
        point = Object()->Position() + direction * MaxTravelDistance;
    }
    Object()->SetActive(false);
}

void BulletTrail::PassbyCheck() {
    constexpr float Near = 30;
    if (SelectorUtil::isNull(BulletPassby) || !_camera || !_passbySource) return;
    const Vec3 toCamera = _camera->Position() - Object()->Position();
    // Needs the camera within 30 metres and ahead of the bullet.
    if (glm::length(toCamera) >= Near || glm::dot(Object()->Forward(), toCamera) <= 0) return;
    _passbySource->Resource = BulletPassby.Asset();
    _passbySource->Play();
    CameraFeel::CameraShake("bullet passes");
}

void BulletTrail::SpawnImpact() {
    constexpr float Lifetime = 2, OffSurface = 0.05f;
    if (!_shotHit.Object) return;
    if (const Ref<VyrnController> hero = _shotHit.Object->Get<VyrnController>()) {
        const Vec3 spark = GameUtils::ClosestPointOnCharacterController(*hero->CapsuleController, Object()->Position());
        SelectorSpawner::SpawnSelector(ImpactSpark, {spark, Object()->Rotation()}, Lifetime);
        hero->SmallHitReaction(1, BulletDamage);
        return;
    }
    const Pose place{_shotHit.Point + _shotHit.Normal * OffSurface, LookRotation(-_shotHit.Normal)};
    SelectorSpawner::SpawnSelector(ImpactGround, place, Lifetime);
}

}  // namespace game
