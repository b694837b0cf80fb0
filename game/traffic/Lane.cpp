/*
 * Turns a closed path of waypoints into points about a metre apart, so that a place on the lane is
 * an index with a fraction. The constructor lays the points out, shifts and smooths them, then
 * derives speeds and stop lines from the final shape, so its order matters. `Of` shares finished
 * lanes between drivers. The queries wrap around the end through `Index`, which needs at least one
 * point.
 */
#include "game/traffic/Lane.h"

#include "game/city/grid/TavroChunksGlobal.h"

#include <algorithm>
#include <cmath>

namespace game {

static constexpr float Block = TavroChunksGlobal::CELLSIZE;  // from crossing to crossing

std::shared_ptr<const Lane> Lane::Of(const Ref<TavroWaypoint>& path, const Manner& manner) {
    struct Known {
        Ref<TavroWaypoint> Path;
        Lane::Manner Manner;
        std::shared_ptr<const Lane> Lane;
    };
    static std::vector<Known> all;
    for (const Known& known : all)
        if (known.Path == path && known.Manner == manner) return known.Lane;
    // Only a miss gets here. Drivers who still hold the lane of a vanished path keep it through
    // their `shared_ptr`.
    std::erase_if(all, [](const Known& known) { return !known.Path; });
    std::vector<Vec3> round;
    for (int i = 0; i < path->TotalWaypoints(); ++i) round.push_back(path->GetPath(i));
    return all.emplace_back(Known{path, manner, std::make_shared<Lane>(round, manner)}).Lane;
}

Lane::Lane(const std::vector<Vec3>& round, const Manner& manner) {
    float left = 0;
    for (size_t i = 0; i < round.size(); ++i) {
        const size_t next = (i + 1) % round.size();
        const float length = Distance(round[i], round[next]);
        // `left` is how far into this stretch the next point lies, so the metre steps carry on
        // over corners: stretches of 2.5 m and 3 m get points at 0, 1, 2 and then at 0.5, 1.5,
        // 2.5. A stretch of no length gets none, which also avoids dividing by zero.
        for (; left < length; left += 1) {
            _points.push_back(Lerp(round[i], round[next], left / length));
            _pointsAfter.push_back(int(next));
        }
        left -= length;
    }
    if (manner.Aside != 0) {
        std::vector<Vec3> moved(_points);
        for (int i = 0; i < int(_points.size()); ++i) {
            const Vec3 along = Normalised(Point(i + 1) - Point(i - 1));
            moved[size_t(i)] += Vec3(along.z, 0, -along.x) * manner.Aside;
        }
        _points = std::move(moved);
    }
    Smooth(manner.Smoothing);
    FindSpeeds();
    FindStopLines();
}

void Lane::Smooth(int passes) {
    for (int pass = 0; pass < passes; ++pass) {
        // Neighbours are weighed 1:2:1 from the untouched list: a corner (0, 0) between (-1, 0)
        // and (0, 1) moves to (-0.25, 0.25).
        std::vector<Vec3> smooth(_points);
        for (int i = 0; i < int(_points.size()); ++i)
            smooth[size_t(i)] = (Point(i - 1) + Point(i) * 2.f + Point(i + 1)) / 4.f;
        _points = std::move(smooth);
    }
}

/// What bends allow, and braking before them.
void Lane::FindSpeeds() {
    constexpr float Sideways = 3.2f, Braking = 2, Fastest = 40;  // m/s², m/s², m/s
    const int count = int(_points.size());
    for (int i = 0; i < count; ++i) {
        // The cross product over the lengths is the sine of the turn between two chords whose
        // middles lie 2 m apart, hence the halving. A sine of 0.2 is a bend of 0.1 per metre and
        // allows √32 ≈ 5.7 m/s.
        const Vec3 before = Point(i) - Point(i - 2), after = Point(i + 2) - Point(i);
        const float turn =
            (before.z * after.x - before.x * after.z) / std::max(glm::length(before) * glm::length(after), 0.01f);
        _bends.push_back(turn / 2);
        _speeds.push_back(std::min(std::sqrt(Sideways / std::max(std::abs(turn) / 2, 1e-5f)), Fastest));
    }
    // Backwards, since braking depends on what comes next: 5.7 m/s here allows √(32 + 4) = 6 m/s
    // one metre earlier. It takes two rounds because a slow place near the start also limits the
    // end.
    for (int i = 2 * count; i-- > 0;) {
        float& speed = _speeds[size_t(i % count)];
        const float next = _speeds[size_t((i + 1) % count)];
        speed = std::min(speed, std::sqrt(next * next + 2 * Braking));
    }
}

void Lane::FindStopLines() {
    constexpr float Line = 15.2f, Middle = 14;  // metres from the middle of a crossing
    constexpr float Lowest = -1, Highest = 1;   // bridges and ramps have no crossings
    for (int i = 0; i < int(_points.size()); ++i) {
        const Vec3 here = Point(i), along = Along(float(i));
        const bool alongZ = std::abs(along.z) > 0.98f;
        if ((!alongZ && std::abs(along.x) < 0.98f) || here.y < Lowest || here.y > Highest) continue;
        const float from = alongZ ? here.z : here.x, way = alongZ ? along.z : along.x;
        const float crossing = way > 0 ? std::ceil(from / Block) : std::floor(from / Block);
        const float toCrossing = std::abs(crossing * Block - from);
        // The window is as wide as the step between points: of points 16.9, 15.9 and 14.9 m before
        // the middle only the second becomes a line.
        if (toCrossing < Line || toCrossing >= Line + 1) continue;
        const int across = int(std::nearbyint((alongZ ? here.x : here.z) / Block));
        const Int2 node = alongZ ? Int2(across, int(crossing)) : Int2(int(crossing), across);
        const Vec2 middle = Vec2(node) * Block;
        const auto isOnCrossing = [&](int point) {
            return std::max(std::abs(Point(point).x - middle.x), std::abs(Point(point).z - middle.y)) < Middle;
        };
        // Begins near the middle, as the line itself lies outside the square and would end the
        // search at once. `Clear` may exceed the lane's length.
        int end = i + 16;
        while (isOnCrossing(end) && end < i + int(_points.size())) ++end;
        _stops.push_back({float(i), node, alongZ, float(end)});
    }
}

size_t Lane::Index(float way) const {
    const int count = int(_points.size());
    // % keeps the sign, so with 100 points -1 becomes 99.
    return size_t((int(std::floor(way)) % count + count) % count);
}
Vec3& Lane::Point(int i) { return _points[Index(float(i))]; }

Vec3 Lane::At(float way) const { return Lerp(_points[Index(way)], _points[Index(way + 1)], way - std::floor(way)); }

Vec3 Lane::Along(float way) const {
    const Vec3 along = _points[Index(way + 1)] - _points[Index(way)];
    return Normalised(Vec3(along.x, 0, along.z));
}
Vec3 Lane::RightOf(float way) const {
    const Vec3 along = Along(way);
    return {along.z, 0, -along.x};
}

bool Lane::IsStraight(float way) const { return std::abs(Bend(way)) < 0.02f; }

float Lane::WayOf(int point) const {
    // Gives the start of the stretch that leads to the point, not the point's own place.
    const auto found = std::ranges::find(_pointsAfter, point);
    return found == _pointsAfter.end() ? 0 : float(found - _pointsAfter.begin());
}

const Lane::StopLine* Lane::Next(float way, float& distance) const {
    if (_stops.empty()) return nullptr;
    way = std::fmod(way + Length(), Length());
    // Works because `_stops` was filled in order of `At`. A line exactly at `way` counts, at
    // distance 0.
    const auto next = std::ranges::lower_bound(_stops, way, {}, &StopLine::At);
    if (next != _stops.end()) {
        distance = next->At - way;
        return &*next;
    }
    // The next round's first line: from 95 on a lane of 100 m, one at 10 is 15 m away.
    distance = _stops[0].At + Length() - way;
    return &_stops[0];
}

float Lane::Nearest(Vec3 place, float way, float before, float beyond) const {
    float least = INFINITY, nearest = way;
    for (float at = std::floor(way) - before; at < way + beyond; ++at) {
        const Vec3 to = _points[Index(at)] - place;
        const float distance = to.x * to.x + to.z * to.z;
        if (distance < least) least = distance, nearest = at;
    }
    // Adds the fraction of a metre by projecting onto the lane's direction.
    const float exact = nearest + glm::dot(place - _points[Index(nearest)], Along(nearest));
    return std::fmod(exact + Length(), Length());
}

}  // namespace game
