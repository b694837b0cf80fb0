/*
 * Pushes a capsule out of overlapping colliders, one frame at a time: the deepest overlap gives
 * the direction, and the others wait for later frames.
 */
#include "game/hero/movement/CharacterControllerXFix.h"

#include "engine/core/Time.h"

namespace game {

void CharacterControllerXFix::OnFrame() {
    const Vec3 way = DeepestWayOut();
    isColliding = way != Vec3(0);
    if (isColliding) motor->Move(way * speed * Time::Delta());
}

/// Out of what holds him most; of length 1 or 0.
Vec3 CharacterControllerXFix::DeepestWayOut() {
    const Bounds around = capsuleCollider->WorldBounds();
    Physics::OverlapBox(_touched, around.Center, around.Extents, NoRotation, collisionMask, Triggers::Ignored);
    Vec3 deepest(0);
    for (const Ref<Collider>& other : _touched) {
        if (other->Object() == capsuleCollider->Object()) continue;
        // The box search is coarser than the capsule, so a collider it found may not overlap at
        // all.
        const std::optional<Vec3> way = Physics::Penetration(*capsuleCollider, *other);
        if (way && SquaredLength(*way) > SquaredLength(deepest)) deepest = *way;
    }
    return Normalised(deepest);
}

}  // namespace game
