/*
 * Moves a projectile along its forward axis, turns it towards a target and ends it at the first
 * hit, a beam or the timeout. UpdateMe steers and moves it, while FixedUpdateMe feels ahead with a
 * ray. A hit is announced through OnHit before ExecuteDestruction, so listeners still find the
 * object in place. The fireball and the missile add only their listener for that event.
 */
#include "game/hero/projectiles/ProjectileBase.h"

#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Application.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/VyrnController.h"
#include "game/population/Terror.h"

namespace game {

// In the table of damage.
static constexpr const char *FireballDamage = "fireball", *MissileDamage = "missile";

void ProjectileBase::OnStarted() {
    _timeout = After(double(Timeout), {this, &ProjectileBase::ExecuteDestruction});
    const Vec3 turn = Object()->EulerAngles();
    // Takes out the roll and keeps pitch and yaw.
    Object()->SetEulerAngles({turn.x, turn.y, 0});
}

void ProjectileBase::UpdateMe() {
    constexpr float TooNear = 0.1f;  // squared metres
    // Closer than about 0.32 metres it keeps its course, since the direction to a point so near is
    // unsteady or has no length.
    if (Target && SquaredDistance(Target->Position(), Object()->Position()) > TooNear) {
        const Quat wanted = LookRotation(Target->Position() - Object()->Position());
        // The turn is limited: at 10 degrees a second, a frame of 0.02 seconds allows 0.2 degrees.
        // A quick target can therefore get out of its way.
        Object()->SetRotation(RotateTowards(Object()->Rotation(), wanted, AngularSpeed * Time::Delta()));
    }
    Object()->Translate(Object()->Forward() * (Speed * Time::Delta()));
}

void ProjectileBase::FixedUpdateMe() {
    if (*_destroyed || Application::IsQuitting()) return;
    const Hit hit = Physics::CastRay(Object()->ToWorld(Offset), Object()->Forward(), Distance, m_LayerMask);
    if (!hit) return;
    OnHit(hit);
    ExecuteDestruction();
}

void ProjectileBase::ExecuteDestruction() {
    constexpr float Lifetime = 5;
    if (*_destroyed || Application::IsQuitting()) return;
    // Set before anything else happens, so that a hit, a beam and the timeout can't end it twice.
    _destroyed = true;
    _timeout.Stop();
    if (!SelectorUtil::isNull(destroyParticle))
        SelectorSpawner::SpawnSelector(destroyParticle, Object()->Pose(), Lifetime);
    Destroy();
}

void ProjectileBase::Destroy() { engine::Destroy(Object()); }

void ProjectileBase::OnLaserHit(int damage) {
    if (*_destroyed || Application::IsQuitting()) return;
    OnLaserHitAction(damage);
    ExecuteDestruction();
}

std::string_view ProjectileBase::DamageLookupValue() const {
    // A key of nothing but white space counts as none, and the fireball's key stands in.
    const bool isBlank = DamageLookup.find_first_not_of(" \t\r\n") == std::string::npos;
    return isBlank ? std::string_view(FireballDamage) : DamageLookup;
}

void FireballTrail::OnStarted() {
    // The base must run too, or there would be no timeout.
    ProjectileBase::OnStarted();
    OnHit.Add(this, &FireballTrail::Strike);
}

void FireballTrail::Strike(const Hit& hit) {
    const Ref<VyrnController> hero = hit.Object->Get<VyrnController>();
    if (hero && SmallReaction) hero->SmallHitReaction(-1, DamageLookupValue());
    if (hero && !SmallReaction) hero->BigHitReaction(Object()->Position(), Vec3(0), false, false, DamageLookupValue());
}

void MissileTrail::OnStarted() {
    ProjectileBase::OnStarted();
    OnHit.Add(this, &MissileTrail::Strike);
}

void MissileTrail::Strike(const Hit& hit) {
    // The blast comes whatever was hit; the reaction below needs the hero.
    Terror::Blast(Object()->Position());
    if (const Ref<VyrnController> hero = hit.Object->Get<VyrnController>())
        hero->BigHitReaction(Object()->Position(), Vec3(0), false, false,
                             DamageLookup.empty() ? MissileDamage : DamageLookup.c_str());
}

}  // namespace game
