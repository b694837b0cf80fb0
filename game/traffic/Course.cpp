/*
 * Heads for one point of a closed round of waypoints at a time; the caller keeps the index, which
 * steps on at arrival or when the point was overshot.
 */
#include "game/traffic/Course.h"

#include "game/foundation/helpers/VectorExtensions.h"

#include <algorithm>

namespace game {

Vec3 Course::Aim(const TavroWaypoint& path, int& point, Vec3 here) const {
    const int count = path.TotalWaypoints();
    const auto away = [&] { return glm::length(X0Z(path.GetPath(point) - here)); };
    const Vec3 way = path.GetPath(point) - path.GetPath((point + count - 1) % count);
    const bool isPast = away() < Corner && glm::dot(X0Z(here - path.GetPath(point)), X0Z(way)) > 0;
    if (isPast || away() < Arrival) point = (point + 1) % count;
    // With Arrival 10 and Corner 50, 30 m away gives left = 0.5: the aim lies halfway between this
    // point and the next.
    const float left = (away() - Arrival) / std::max(Corner - Arrival, 0.1f);
    return Lerp(path.GetPath(point), path.GetPath((point + 1) % count), 1 - Clamp01(left));
}

}  // namespace game
