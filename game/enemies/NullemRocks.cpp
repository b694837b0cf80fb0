// The golem throws rocks.
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "game/cinematics/attachments/PropAttatchment.h"
#include "game/enemies/Nullem.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/motion/RoutineUtils.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/VyrnController.h"
#include "game/session/GameManager.h"
#include "game/view/CameraFeel.h"

#include <algorithm>

namespace game {

// Compared with squared lengths, so for a distance it stands for about 3 cm; anything shorter
// gives no usable direction.
static constexpr float Tiny = 0.001f;  // m²
static constexpr std::string_view RockDamage = "golem rock";

Vec3 Nullem::AimOfRock() const { return Vyrn->Object()->Position() + Up * rockTargetHeight; }
// With LockTargetOnSpawn the rock goes where the hero was when it was grabbed, so he can walk out
// of its way; the other modes read his place anew. AimOfRock doesn't test Vyrn, so callers must.
Vec3 Nullem::AimedAt() const { return rockAimMode == RockAimMode::LockTargetOnSpawn ? lockedRockTarget : AimOfRock(); }

void Nullem::SpawnRockOnHand() {
    if (!Vyrn || !animator || !rockAttachment) return;
    if (heldRock) Destroy(heldRock);
    Log::Info(Object()->Name, " tears a rock out of the ground");
    lockedRockTarget = AimOfRock();
    heldRock = rockAttachment->InstantiateAndAttach(animator);
    AudioPlayer::PlayAudio(RockGrab_SFX, Object()->Position(), 0.65f, 1, 1, 100);
}

void Nullem::RotateToThrowTarget() {
    constexpr float Duration = 0.5f;  // seconds
    if (!Vyrn) return;
    const Vec3 way = X0Z(AimedAt() - Object()->Position());
    if (SquaredLength(way) > Tiny) StartRoutine(RoutineUtils::RotateRoutine(Object(), LookRotation(way), Duration));
}

void Nullem::ThrowRockAtVyrn() {
    if (!heldRock || !Vyrn) return;
    // Emptying heldRock hands the rock over to the flight: a second call returns early, and the
    // next grab doesn't destroy the rock in the air.
    const Ref<SceneObject> rock = std::exchange(heldRock, nullptr);
    rock->SetParent(nullptr);
    // MoveRock probes the very spot where the rock is, so its own colliders must not be there to
    // be met.
    for (const Ref<Collider>& collider : rock->InChildren<Collider>(true)) collider->SetEnabled(false);
    _flyingRock = rock;
    StartRoutine(RockFlight(rock, AimedAt(), rockAimMode));
    AudioPlayer::PlayAudio(Throw_SFX, Object()->Position(), 0.8f, 1, 1, 100);
}

Routine Nullem::RockFlight(Ref<SceneObject> rock, Vec3 target, RockAimMode mode) {
    constexpr float ShortestFlight = 0.1f;  // seconds
    const Vec3 from = rock->Position();
    const bool homes = mode == RockAimMode::AbsoluteHit, mayMiss = mode == RockAimMode::AbsoluteHitButMayMiss;
    // The lower limit keeps duration above zero for a target at arm's length; it is divided by
    // below.
    const float distance = Distance(from, target), duration = std::max(distance / rockSpeed, ShortestFlight);
    const float arc = distance / 10 * rockArcHeight;
    for (float elapsed = 0; elapsed < duration && rock; co_await NextFrame()) {
        elapsed = std::min(elapsed + Time::Delta(), duration);
        // Only the end of the curve follows the hero. Start, duration and arc stay as they were at
        // the throw.
        if (homes && Vyrn) target = AimOfRock();
        const float u = elapsed / duration;
        // A parabola on top of the straight line: 4u(1-u) is 0 at both ends and 1 halfway. Over 20
        // m with rockArcHeight 2 the arc is 4 m, reached at u = 0.5. Without mayMiss nothing in
        // between stops the rock.
        if (MoveRock(*rock, LerpUnclamped(from, target, u) + Up * (4 * u * (1 - u) * arc), mayMiss)) {
            RockImpact(rock, false);
            co_return;
        }
    }
    if (!rock) co_return;
    if (!mayMiss) {
        // A homing rock strikes wherever the hero is; one with a locked target must still come
        // within rockHitRadius of him.
        RockImpact(rock, homes);
        co_return;
    }
    constexpr float LeastGravity = 9.81f;  // m/s²
    // 8 * arc / duration² is the pull that the parabola had, and 4 * arc / duration its fall at
    // the end, so a miss flies on without a kink. An arc of 4 m in 1 s gives 32 m/s² and 16 m/s
    // downwards. Flat throws get at least LeastGravity.
    const float gravity = std::max(LeastGravity, 8 * arc / (duration * duration));
    for (Vec3 velocity = (target - from) / duration - Up * (4 * arc / duration); rock; co_await NextFrame()) {
        velocity.y -= gravity * Time::Delta();
        if (MoveRock(*rock, rock->Position() + velocity * Time::Delta(), true)) {
            RockImpact(rock, false);
            co_return;
        }
        if (rock->Position().y < GameConstants::OUTOFBOUND_Y_LOW) Destroy(rock);
    }
}

/// Tumbling. Whether it met something there, if it can.
bool Nullem::MoveRock(SceneObject& rock, Vec3 place, bool probe) {
    constexpr float TumblePerSecond = 350;  // degrees
    // Needs the old position, so it comes before SetPosition. A way straight up or down has no
    // such axis, and the rock then keeps its rotation.
    const Vec3 axis = glm::cross(Up, Normalised(place - rock.Position()));
    if (SquaredLength(axis) > Tiny)
        rock.SetRotation(AngleAxis(TumblePerSecond * Time::Delta(), Normalised(axis)) * rock.Rotation());
    rock.SetPosition(place);
    return probe && !Physics::IsFree(place, rockHitRadius, rockCollisionMask, Triggers::Ignored);
}

void Nullem::RockImpact(Ref<SceneObject> rock, bool direct) {
    constexpr float DustLasts = 4;  // seconds
    const Vec3 at = rock->Position();
    if (Vyrn && !isDead) {  // the dead don't strike
        const Vec3 hero = Vyrn->Object()->Position();
        // Measured to the surface of his capsule, so that a rock at his feet or head counts as
        // near; his position is the fallback.
        const Vec3 nearest = Vyrn->CapsuleController ? Vyrn->CapsuleController->ClosestPoint(at) : hero;
        if (direct || SquaredDistance(nearest, at) <= rockHitRadius * rockHitRadius) {
            const Vec3 flat = X0Z(hero - at);
            // A rock right above him gives no sideways direction, so he is pushed the way the
            // golem faces.
            const Vec3 way = SquaredLength(flat) > Tiny ? Normalised(flat) : Object()->Forward();
            Vyrn->TriggerNulliteState();
            Vyrn->BigHitReaction(at, way * rockHitForce, true, false, RockDamage);
        }
    }
    SelectorSpawner::SpawnSelector(rockDestruction, {at, NoRotation}, DustLasts);
    CameraFeel::ShockWave(at, rockHitRadius, true);
    GameManager::ExplodeRadius(at, rockHitRadius, true, true, true, false);
    Destroy(rock);
}

}  // namespace game
