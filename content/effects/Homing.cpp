/*
 * Sets a projectile's turning speed each frame, while it has a target: zero at first, then
 * `Turns`, then zero for good.
 */
#include "content/effects/Homing.h"

#include "engine/core/Time.h"
#include "game/hero/projectiles/ProjectileBase.h"

namespace content {

void Homing::OnStarted() { _shot = Object()->Get<game::ProjectileBase>(); }

void Homing::OnFrame() {
    _age += engine::Time::Delta();
    if (!_shot->Target) return;
    const engine::Vec3 way = _shot->Target->Position() - Object()->Position();
    // Once true it stays true, so a target that slips away is not chased again. With `Aimed` at -1
    // practically any heading passes and the distance decides.
    _isSure |= glm::length(way) < GivesUp && glm::dot(engine::Normalised(way), Object()->Forward()) > Aimed;
    _shot->AngularSpeed = _age < Straight || _isSure ? 0 : Turns;
}

}  // namespace content
