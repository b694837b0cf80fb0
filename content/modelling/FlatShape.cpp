/*
 * Reads a flat shape from a line of text and tells how far a point is from its edge, negative
 * inside. Read turns away shapes with too few numbers, and Distance relies on that, as it takes
 * them by index without a check. What a number means depends on the kind.
 */
#include "content/modelling/FlatShape.h"

#include "engine/core/Text.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <sstream>

namespace content::modelling {

using namespace engine;

namespace {

float ToSegment(Vec2 point, Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    // A segment of no length counts as its first point, which avoids dividing by zero.
    const float length = glm::dot(way, way), t = length > 0 ? Clamp01(glm::dot(point - from, way) / length) : 0;
    return glm::distance(point, from + way * t);
}

// Sees the numbers as pairs without copying them, so the list must outlive the span. An odd one at
// the end is dropped.
std::span<const Vec2> Points(const std::vector<float>& numbers, size_t first) {
    return {reinterpret_cast<const Vec2*>(numbers.data() + first), (numbers.size() - first) / 2};
}

float ToBox(Vec2 point, Vec2 center, Vec2 size, float radius) {
    // For a box 4 by 2 with radius 0.5 and a point 3 to the right of its centre, q is (1.5, -0.5),
    // and the distance 1.5 - 0.5 = 1.
    const Vec2 q = glm::abs(point - center) - size * 0.5f + radius;
    return std::min(std::max(q.x, q.y), 0.f) + glm::length(glm::max(q, Vec2(0))) - radius;
}

float ToLine(Vec2 point, std::span<const Vec2> line, float width) {
    float nearest = 1e9f;
    for (size_t i = 1; i < line.size(); ++i) nearest = std::min(nearest, ToSegment(point, line[i - 1], line[i]));
    return nearest - width / 2;
}

float ToArc(Vec2 point, Vec2 center, float radius, float width, float from, float to) {
    const Vec2 way = point - center;
    const float middle = Radians((from + to) / 2), half = Radians((to - from) / 2);
    // Brings the angle into half a turn either way, so an arc may cross 180 degrees. From 170 to
    // 190, a point at -175 is 5 off the middle and within the 10 allowed.
    const float off = std::remainder(std::atan2(way.y, way.x) - middle, 2 * Pi);
    if (std::fabs(off) <= half) return std::fabs(glm::length(way) - radius) - width / 2;
    // Beyond the arc the nearer end counts, which rounds it off.
    const float end = middle + std::copysign(half, off);
    return glm::distance(way, radius * Vec2(std::cos(end), std::sin(end))) - width / 2;
}

float ToPolygon(Vec2 point, std::span<const Vec2> corners) {
    float nearest = 1e9f;
    bool inside = false;
    for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
        const Vec2 a = corners[i], b = corners[j];
        nearest = std::min(nearest, ToSegment(point, a, b));
        // Every edge crossed to the right of the point flips the side, whichever way the corners
        // run. The first condition rules out level edges and with them a division by zero.
        if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
            inside = !inside;
    }
    return inside ? -nearest : nearest;
}

size_t LeastNumbers(char kind) {
    switch (kind) {
        case 'c': return 3;
        case 'o': return 4;
        case 'b':
        case 'l': return 5;
        case 'p':
        case 'a': return 6;
        // No list is that long, so Read refuses unknown kinds.
        default: return ~size_t(0);
    }
}

}  // namespace

std::optional<FlatShape> FlatShape::Read(const std::string& text) {
    std::istringstream words(text);
    std::string kind, word;
    words >> kind;
    // The last letter is the kind and a minus in front makes it cut: "-c 3,4 2" is a cutting
    // circle round (3, 4) with radius 2.
    FlatShape shape{kind.empty() ? ' ' : kind.back(), kind.starts_with('-'), {}};
    while (words >> word) {
        std::ranges::replace(word, ',', ' ');
        std::istringstream numbers(word);
        // What isn't a number becomes 0 and keeps its place, so those after it don't shift.
        for (std::string number; numbers >> number;) shape.Numbers.push_back(float(ToNumber(number).value_or(0)));
    }
    if (shape.Numbers.size() < LeastNumbers(shape.Kind)) return {};
    return shape;
}

float FlatShape::Distance(Vec2 point) const {
    constexpr float Corner = 0.35f;  // polygons reach so much further than their corners
    const std::vector<float>& n = Numbers;
    switch (Kind) {
        case 'c': return glm::distance(point, Vec2(n[0], n[1])) - n[2];
        case 'o': return std::fabs(glm::distance(point, Vec2(n[0], n[1])) - n[2]) - n[3] / 2;
        case 'b': return ToBox(point, {n[0], n[1]}, {n[2], n[3]}, n[4]);
        case 'l': return ToLine(point, Points(n, 1), n[0]);
        case 'a': return ToArc(point, {n[0], n[1]}, n[2], n[3], n[4], n[5]);
        // A point 0.2 outside a filled polygon gets -0.15 and so counts as inside; one that cuts
        // keeps its exact edge.
        default: return ToPolygon(point, Points(n, 0)) - (Cuts ? 0 : Corner);
    }
}

}  // namespace content::modelling
