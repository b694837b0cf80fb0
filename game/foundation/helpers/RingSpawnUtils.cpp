/*
 * Works out evenly spaced places on a level circle and puts a copy of the template at each;
 * without a template or with a count below 1 the result is empty.
 */
#include "game/foundation/helpers/RingSpawnUtils.h"

#include "engine/core/Log.h"

#include <cmath>

namespace game {

std::vector<Ref<SceneObject>> RingSpawnUtils::SpawnCircularRing(const Ref<SceneObject>& prefab, Quat rotationOffset,
                                                                int count, Vec3 center, float radius) {
    if (!prefab) Log::Warning("no template for a ring of copies");
    std::vector<Ref<SceneObject>> copies;
    for (int i = 0; prefab && i < count; ++i) {
        // Dividing by the count keeps the last copy off the first: four stand at 0, 90, 180 and
        // 270 degrees.
        const float angle = float(i) * 2 * Pi / float(count);
        const Vec3 way = Vec3(std::cos(angle), 0, std::sin(angle)) * radius;
        copies.push_back(Instantiate(prefab, Pose{center + way, LookRotation(way) * rotationOffset}));
    }
    return copies;
}

}  // namespace game
