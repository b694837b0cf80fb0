/*
 * Opens house walls along the way that the object has gone since the last frame.
 */
#include "game/enemies/BreaksWalls.h"

#include "engine/physics/Physics.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/tables/Layers.h"

#include <utility>

namespace game {

void BreaksWalls::OnFrame() {
    // The old position is replaced even while it is held, so that being let go does not count the
    // carried way.
    const Vec3 here = Object()->Position(), way = here - std::exchange(_was, here);
    const bool isHeld = Object()->Parent();
    if (isHeld || way == Vec3(0)) return;
    Break(here - way, way, glm::length(way));
    // The ray back from the new position meets the far wall from its outer side.
    Break(here, -way, glm::length(way));  // on its way out
}

void BreaksWalls::Break(Vec3 from, Vec3 way, float length) {
    constexpr LayerMask Houses = 1u << Layers::Building;
    const Hit wall = Physics::CastRay(from, way, length, Houses, Triggers::Ignored);
    if (!wall) return;
    if (const auto house = wall.Collider->Object()->InParents<SingleBuilding>())
        house->MakeHole(wall.Point, wall.Normal, false);
}

}  // namespace game
