/*
 * Offers stateless helpers for rounding, chance, turning, curved paths and nearest points. Most
 * work on their arguments alone; the random ones draw from the shared generator, and
 * `RotateFromRight` reads the frame's time. The searches for the nearest compare squared
 * distances, which keeps the order and spares the roots.
 */
#include "game/foundation/helpers/GameUtils.h"

#include "engine/core/Time.h"
#include "engine/physics/CharacterCapsule.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game::GameUtils {

constexpr float GoldenRatio = 1.618034f;

// ---- numbers ----

Vec3 RoundVector(Vec3 v, float precision) {
    // With a precision of 10, 1.26 becomes 12.6, then 13, then 1.3. It must not be 0, as it is
    // also the divisor.
    const auto round = [precision](float x) { return float(Round(x * precision)) / precision; };
    return {round(v.x), round(v.y), round(v.z)};
}

int PowerOfTwoToIndex(int value) {
    if (value == 0) return 0;
    int index = 1;
    // Counts the halvings: 8 goes through 4 and 2 to 1, which gives 4. Numbers in between fall to
    // the lower power, so 6 gives 3, like 4.
    for (; value > 1; value /= 2) ++index;
    return index;
}

// ---- chance ----

int RandomInt(int& last, int min, int max) {
    int next = Random::Range(min, max);
    // A repeat moves up by one and wraps past `max`: in 1..3 a second 2 becomes 3, a second 3
    // becomes 1.
    if (next == last) next = next + 1 > max ? min : next + 1;
    return last = next;
}

float RandomViewportCorner() {
    while (true) {
        const float share = Random::Range(0.05f, 0.95f);
        // Draws from the middle are thrown away and drawn again, so both edges keep the same
        // chance.
        if (share <= 0.3f || share >= 0.7f) return share;
    }
}

Color GetRandomColor(int index) {
    // Each index moves the hue on by about 0.618 of the circle: 0, 0.618, 0.236 and so on.
    return Color::FromHsv(std::fmod(float(index) * (GoldenRatio - 1), 1.f), 0.8f, 0.45f);
}

// ---- ways ----

Vec3 WorldToDirectionSpace(Vec3 vector, Vec3 direction) { return LookRotation(direction) * vector; }

Quat RotateFromRight(Quat rotation, Vec3 direction, float speed) {
    constexpr float DegreesPerSecond = 60;
    if (Approximately(direction, Vec3(0))) return rotation;
    float way = SignedAngle(rotation * Forward, direction, Up);
    // A turn of 90 becomes one of −270, so that the way round is always negative.
    if (way > 0) way -= 360;
    const float step = std::min(-DegreesPerSecond * speed * Time::Delta(), 0.f);
    // Both are zero or less, so the larger is the shorter turn: with −6 allowed and −4 to go it
    // turns by −4 and doesn't overshoot.
    return AngleAxis(std::max(step, way), Up) * rotation;
}

Vec3 ParabolaLerp(Vec3 start, Vec3 end, float height, float t) {
    // The factor 4 makes the peak equal `height`, as t * (1 - t) is 0.25 at the middle.
    return Lerp(start, end, t) + Up * (4 * height * t * (1 - t));
}

Vec3 Parabola3D(const Curve& curve, Vec3 start, Vec3 end, Vec3 down, float t) {
    return Lerp(start, end, t) + Normalised(down) * curve.At(Clamp01(t));
}

Vec3 QuadraticBezier(Vec3 p0, Vec3 p1, Vec3 p2, float t) {
    return (1 - t) * (1 - t) * p0 + 2 * (1 - t) * t * p1 + t * t * p2;
}

std::vector<Vec3> GetSpreadDirections(int count) {
    constexpr float TowardsGround = 0.15f, Scatter = 0.02f;
    std::vector<Vec3> directions;
    for (int i = 0; i < count; ++i) {
        // A spiral of golden-ratio turns over a sphere, in equal steps of z: four directions get
        // 1, 0.5, 0 and −0.5.
        const float z = 1 - 2.f * float(i) / float(count), around = float(i) * 2 * Pi / GoldenRatio;
        const float width = std::sqrt(std::max(0.f, 1 - z * z));
        const Vec3 even{width * std::cos(around), width * std::sin(around), z};
        directions.push_back(Normalised(Slerp(even, -Up, TowardsGround) + Random::InSphere() * Scatter));
    }
    // They were made from one pole towards the other; unshuffled, the first few would all point to
    // the same side.
    Random::Shuffle(directions);
    return directions;
}

// ---- what is nearest ----

Vec3 GetClosestPointOnFiniteLine(Vec3 point, Vec3 start, Vec3 end) {
    const Vec3 way = end - start;
    const float squared = SquaredLength(way);
    // A line without length would divide by zero, so it counts as its start.
    return squared > 0 ? start + way * Clamp01(glm::dot(point - start, way) / squared) : start;
}

Vec3 ClosestPointOnVerticalCylinder(Vec3 point, Vec3 base, float height, float radius) {
    // Only points outside the radius are pulled in: 4 away from a radius of 2 halves the offset.
    // Points inside keep their place on the map.
    const float away = DistanceZX(point, base), share = away > radius ? radius / away : 1;
    return {base.x + (point.x - base.x) * share, std::clamp(point.y, base.y, base.y + height),
            base.z + (point.z - base.z) * share};
}

Vec3 ClosestPointOnCharacterController(const CharacterCapsule& controller, Vec3 point) {
    const Vec3 base = controller.WorldBounds().Center - Up * (controller.Height() / 2);
    return ClosestPointOnVerticalCylinder(point, base, controller.Height(), controller.Radius());
}

int NearestPositionIndex(Vec3 position, std::span<const Vec3> points) {
    const auto nearest =
        std::ranges::min_element(points, {}, [&](Vec3 point) { return SquaredDistance(point, position); });
    return nearest == points.end() ? -1 : int(nearest - points.begin());
}

Vec3 NearestPosition(Vec3 position, std::span<const Vec3> points) {
    const int index = NearestPositionIndex(position, points);
    return index < 0 ? position : points[size_t(index)];
}

std::array<Mat4, 3> GetTop3NearestMatrix4x4(std::span<const Mat4> places, Vec3 position) {
    std::array nearest{Mat4(1), Mat4(1), Mat4(1)};
    std::array<float, 3> distances;
    // The largest number marks an empty rank, so that real places push the identity matrices out.
    distances.fill(std::numeric_limits<float>::max());
    for (const Mat4& place : places) {
        const float distance = SquaredDistance(Vec3(place[3]), position);
        // The rank is behind equal distances, so of two equally near places the earlier stays
        // ahead. A rank of 3 is no better than what is held.
        const size_t rank = size_t(std::ranges::upper_bound(distances, distance) - distances.begin());
        if (rank == distances.size()) continue;
        // Both arrays shift by one from `rank` and drop their last entry; they must move together,
        // or distances would belong to other matrices.
        std::copy_backward(nearest.begin() + rank, nearest.end() - 1, nearest.end());
        std::copy_backward(distances.begin() + rank, distances.end() - 1, distances.end());
        nearest[rank] = place;
        distances[rank] = distance;
    }
    return nearest;
}

}  // namespace game::GameUtils
