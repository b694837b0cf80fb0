/*
 * Turns a closed round of corner points into samples about a metre apart, and works out from them
 * how sharp each place is, how fast one may be there and where the stop lines lie. The constructor
 * does this in a fixed order: sample, shift aside, smooth, then bends, speeds and lines, since
 * each step reads what the one before has left. Later the queries only read, and go through Index,
 * which closes the round.
 */
#include "content/traffic/Lane.h"

#include "engine/core/Maths.h"

#include <algorithm>
#include <cmath>

namespace content {

using engine::Distance, engine::Lerp, engine::Normalised;

Lane::Lane(const std::vector<Vec3>& round, float aside, int width, float sideways) {
    constexpr float Braking = 2, Fastest = 40;
    // A point each metre.
    float left = 0;
    for (size_t i = 0; i < round.size(); ++i) {
        const Vec3 from = round[i], to = round[(i + 1) % round.size()];
        const float length = Distance(from, to);
        // What is left of a metre carries over to the next side. A side of 10.4 m gives points at
        // 0 to 10 and leaves 0.6, so the next side starts 0.6 m after its corner.
        for (; left < length; left += 1) _points.push_back(Lerp(from, to, left / length));
        left -= length;
    }
    const int count = int(_points.size());
    const auto at = [&](int i) -> Vec3& { return _points[size_t((i % count + count) % count)]; };
    if (aside != 0) {
        // The shift goes to a second array, as each direction is taken from neighbours that must
        // not have moved yet.
        std::vector<Vec3> moved(_points.size());
        for (int i = 0; i < count; ++i) {
            const Vec3 along = Normalised(at(i + 1) - at(i - 1));
            moved[size_t(i)] = at(i) + Vec3(along.z, 0, -along.x) * aside;
        }
        _points = std::move(moved);
    }
    for (int pass = 0; pass < width; ++pass) {
        std::vector<Vec3> smooth(_points.size());
        for (int i = 0; i < count; ++i) smooth[size_t(i)] = (at(i - 1) + at(i) * 2.f + at(i + 1)) / 4.f;
        _points = std::move(smooth);
    }

    // Bends, the speeds that they allow, and braking before them.
    for (int i = 0; i < count; ++i) {
        const Vec3 before = at(i) - at(i - 2), after = at(i + 2) - at(i);
        const float turn = (before.z * after.x - before.x * after.z) / (glm::length(before) * glm::length(after));
        _bends.push_back(turn / 2);
        // A curve of 20 m radius gives a turn of 0.1 over two metres, so a bend of 0.05; with 3
        // m/s² sideways that allows 7.7 m/s. The tiny floor keeps a straight from dividing by
        // zero.
        _speeds.push_back(std::min(std::sqrt(sideways / std::max(std::abs(turn) / 2, 1e-5f)), Fastest));
    }
    // Backwards, as a slow place limits those before it: 5 m/s here allows the square root of 25 +
    // 4, or 5.4, one metre earlier. The second time round carries limits across the seam.
    for (int i = 2 * count; i-- > 0;) {
        float& speed = _speeds[size_t(i % count)];
        const float next = _speeds[size_t((i + 1) % count)];
        speed = std::min(speed, std::sqrt(next * next + 2 * Braking));
    }

    // The paint stops 14.6 m before the middle of each crossing.
    constexpr float Paint = 15.2f;
    for (int i = 0; i < count; ++i) {
        const Vec3 here = at(i), along = Normalised(at(i + 1) - here);
        const bool alongZ = std::abs(along.z) > 0.98f;
        if (!alongZ && std::abs(along.x) < 0.98f) continue;
        const float from = alongZ ? here.z : here.x, way = alongZ ? along.z : along.x;
        const float crossing = way > 0 ? std::ceil(from / CityMap::Chunk) : std::floor(from / CityMap::Chunk);
        const float toCrossing = std::abs(crossing * CityMap::Chunk - from);
        if (toCrossing < Paint || toCrossing >= Paint + 1 || here.y > 1) continue;
        const int across = int(std::round((alongZ ? here.x : here.z) / CityMap::Chunk));
        const Int2 node = alongZ ? Int2(across, int(crossing)) : Int2(int(crossing), across);
        const Vec2 middle = Vec2(node) * CityMap::Chunk;
        // It starts near the middle of the crossing, as the stop line itself already lies outside
        // the 14 m. The end may run past the length of the lane; Index wraps it.
        int end = i + 16;
        while (std::max(std::abs(at(end).x - middle.x), std::abs(at(end).z - middle.y)) < 14) ++end;
        // Lines are added in rising order of At, which the binary search in Next relies on.
        _stops.push_back({float(i), node, alongZ, float(end)});
    }
}

size_t Lane::Index(float way) const {
    const int count = int(_points.size());
    return size_t((int(std::floor(way)) % count + count) % count);
}

Vec3 Lane::At(float way) const { return Lerp(_points[Index(way)], _points[Index(way + 1)], way - std::floor(way)); }

Vec3 Lane::Along(float way) const {
    const Vec3 along = _points[Index(way + 1)] - _points[Index(way)];
    return Normalised(Vec3(along.x, 0, along.z));
}

const Lane::StopLine* Lane::Next(float way, float& distance) const {
    if (_stops.empty()) return nullptr;
    const auto next = std::ranges::lower_bound(_stops, way, {}, &StopLine::At);
    if (next != _stops.end()) {
        distance = next->At - way;
        return &*next;
    }
    // Behind the last line the first one comes again: on 900 m, from 880 to a line at 40 it is 60
    // m.
    distance = _stops[0].At + Length() - way;
    return &_stops[0];
}

float Lane::Nearest(Vec3 place, float way) const {
    // A narrow window keeps the search from jumping to another part of the round that passes close
    // by, so `way` must be recent.
    const int from = way < 0 ? 0 : int(way) - 4, end = way < 0 ? int(_points.size()) : int(way) + 9;
    float least = INFINITY;
    int nearest = from;
    for (int i = from; i < end; ++i) {
        const Vec3 to = _points[Index(float(i))] - place;
        const float distance = to.x * to.x + to.z * to.z;
        if (distance < least) least = distance, nearest = i;
    }
    const float exact = float(nearest) + glm::dot(place - _points[Index(float(nearest))], Along(float(nearest)));
    // Near the seam the window can reach below zero; adding the length brings -2 back to two
    // metres before the end.
    return std::fmod(exact + Length(), Length());
}

}  // namespace content
