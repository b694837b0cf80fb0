/*
 * Bakes the plan into one picture with four channels, seen from above with x along the columns and
 * z along the rows. Houses, lamps and tree crowns are first drawn into fields of numbers; the
 * heights of the houses then tell how much sky each pixel sees. Sky and shore are worked out in
 * parallel, the sky is spread under the houses, and all four are packed into bytes. Bake hands
 * this work to Kept together with a fingerprint of what went into it.
 */
#include "content/city/GroundMap.h"

#include "content/Kept.h"
#include "engine/core/Byte.h"
#include "engine/core/Text.h"
#include "engine/jobs/Jobs.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

namespace content {

namespace {

using game::StaticRendererType;

constexpr int Size = GroundMap::Size;
// 4480 m over 2560 pixels make 1.75 m for each.
constexpr float Pixel = GroundMap::Width / float(Size);  // metres

// Rounds down, also below zero, so places outside the picture get columns outside it and not
// column 0. The western edge, x = -1820, gives 0, and the middle, x = 420, gives 1280.
int ToColumn(float x) { return engine::FloorToInt((x - GroundMap::Middle.x + GroundMap::Width / 2) / Pixel); }
int ToRow(float z) { return engine::FloorToInt((z - GroundMap::Middle.y + GroundMap::Width / 2) / Pixel); }
// The middle of the pixel and not its corner: column 1280 gives x = 420.875.
Vec2 ToPlace(int x, int y) { return (Vec2(x, y) + 0.5f) * Pixel - GroundMap::Width / 2 + GroundMap::Middle; }

/// A number for each pixel.
struct Field {
    std::vector<float> Values = std::vector<float>(size_t(Size) * size_t(Size));
    float& At(int x, int y) { return Values[size_t(y) * size_t(Size) + size_t(x)]; }
    float At(int x, int y) const { return Values[size_t(y) * size_t(Size) + size_t(x)]; }

    /// Calls `paint(value, distance in metres)` for the pixels around a place.
    template <class Paint>
    void Around(Vec2 place, float reach, Paint paint) {
        // Cut to the picture, so places near its edge are allowed. The pixels form a square, whose
        // corners lie farther away than `reach`: `paint` has to cope with such distances.
        for (int y = std::max(ToRow(place.y - reach), 0); y <= std::min(ToRow(place.y + reach), Size - 1); ++y)
            for (int x = std::max(ToColumn(place.x - reach), 0); x <= std::min(ToColumn(place.x + reach), Size - 1);
                 ++x)
                paint(At(x, y), glm::distance(ToPlace(x, y), place));
    }
};

Field Heights(const CityPlan& plan) {
    Field heights;
    for (const CityPlan::Building& building : plan.Buildings) {
        const float height = BuildingDesigns()[size_t(building.Design)].Size().y;
        const Vec2 half = building.HalfSize(), at(building.Place.x, building.Place.z);
        // The shift by half a pixel takes just the pixels whose middle lies under the house. Edges
        // 3 and 10 m from the picture's border give rows 2 to 5, with middles from 4.4 to 9.6 m.
        // Footprints have to lie within the picture, as nothing is cut off here.
        for (int y = ToRow(at.y - half.y + Pixel / 2); y < ToRow(at.y + half.y + Pixel / 2); ++y)
            for (int x = ToColumn(at.x - half.x + Pixel / 2); x < ToColumn(at.x + half.x + Pixel / 2); ++x)
                heights.At(x, y) = std::max(heights.At(x, y), height);
    }
    return heights;
}

Field LampLight(const CityPlan& plan) {
    constexpr float Reach = 20, Arm = 1.6f;
    Field light;
    for (const CityPlan::Prop& lamp : plan.Props) {
        if (lamp.Kind != StaticRendererType::Pole) continue;
        // Light falls from the end of the arm, so the turn of the pole matters.
        const Vec3 head = lamp.Pose().ToWorld({Arm, 0, 0});
        light.Around({head.x, head.z}, Reach, [](float& value, float distance) {
            // Fades to nothing at 20 m without a visible edge, and stays 0 beyond. At 10 m the
            // fade is 0.75, and 0.56 / 2.67 leaves 0.21. Lamps that overlap add up.
            const float fade = std::max(1 - distance * distance / (Reach * Reach), 0.f);
            value += fade * fade / (1 + distance * distance / 60);
        });
    }
    // Shops shine onto their pavement.
    constexpr float ShopReach = 7;
    for (const CityPlan::Building& building : plan.Buildings) {
        if (BuildingDesigns()[size_t(building.Design)].District == District::Gardens) continue;
        const Vec2 half = building.HalfSize(), at(building.Place.x, building.Place.z);
        for (int y = ToRow(at.y - half.y - ShopReach); y <= ToRow(at.y + half.y + ShopReach); ++y)
            for (int x = ToColumn(at.x - half.x - ShopReach); x <= ToColumn(at.x + half.x + ShopReach); ++x) {
                // Distance to the nearest point of the footprint: 0 inside, rounded at the
                // corners. The full 0.55 holds at the wall, and a quarter of it 3.5 m away.
                const Vec2 out = glm::max(glm::abs(ToPlace(x, y) - at) - half, Vec2(0));
                const float fade = std::max(1 - glm::length(out) / ShopReach, 0.f);
                light.At(x, y) += 0.55f * fade * fade;
            }
    }
    return light;
}

Field Crowns(const CityPlan& plan) {
    Field crowns;
    for (const CityPlan::Prop& tree : plan.Props) {
        if (tree.Kind != StaticRendererType::Tree) continue;
        const float radius = 2.9f * tree.Scale;
        // Full up to 0.6 of the radius, half at 0.925, nothing from 1.25 on. The larger value
        // wins, so crowns that overlap don't grow beyond 1.
        crowns.Around({tree.Place.x, tree.Place.z}, radius * 1.25f, [&](float& value, float distance) {
            value = std::max(value, glm::smoothstep(1.25f, 0.6f, distance / radius));
        });
    }
    return crowns;
}

/// Where one looks from a pixel in each of some directions, from near to far.
struct Glance {
    int X, Y;
    float Distance;  // pixels
};
constexpr int Directions = 12;
std::array<std::vector<Glance>, Directions> AllAround() {
    std::array<std::vector<Glance>, Directions> all;
    for (int i = 0; i < Directions; ++i) {
        // The extra 0.2 keeps every direction off the rows and columns.
        const float angle = float(i) * 2 * engine::Pi / Directions + 0.2f;
        // Steps grow with distance, as near houses need finer looks: ten of them, from 1.2 to 34
        // pixels, which is about 60 m.
        for (float step = 1.2f; step < 40; step *= 1.45f)
            all[size_t(i)].push_back(
                {engine::RoundToInt(std::cos(angle) * step), engine::RoundToInt(std::sin(angle) * step), step});
    }
    return all;
}

/// Share of the sky between the houses around.
float SkySeen(const Field& heights, int x, int y) {
    // Built once, at the first call; C++ makes the other threads wait for it.
    static const auto around = AllAround();
    float seen = 0;
    for (const std::vector<Glance>& glances : around) {
        float steepest = 0;
        for (const Glance& glance : glances) {
            const int u = x + glance.X, v = y + glance.Y;
            // Farther glances in this direction lie outside too.
            if (u < 0 || v < 0 || u >= Size || v >= Size) break;
            steepest = std::max(steepest, heights.At(u, v) / (glance.Distance * Pixel));
        }
        // The slope to the highest roof becomes the sine of its angle. A house 17.5 m high, 10
        // pixels away, has slope 1 and leaves 0.29 of this direction.
        seen += 1 - steepest / std::sqrt(1 + steepest * steepest);
    }
    return seen / Directions;
}

/// Under houses the value of the ground around them grows inward, so that walls never pick up a bright roof.
void SpreadUnderHouses(Field& sky, const Field& heights) {
    // Each step moves one pixel inward, together 5.25 m; what lies deeper keeps its value.
    constexpr int Steps = 3;
    std::vector<uint8_t> isKnown(sky.Values.size());
    for (size_t i = 0; i < isKnown.size(); ++i) isKnown[i] = heights.Values[i] <= 0;
    for (int step = 0; step < Steps; ++step) {
        // Reads from copies, so that a value moves by one pixel in a step and doesn't run along
        // with the loop.
        const Field before = sky;
        const std::vector<uint8_t> wasKnown = isKnown;
        for (int y = 1; y < Size - 1; ++y)
            for (int x = 1; x < Size - 1; ++x) {
                if (wasKnown[size_t(y * Size + x)]) continue;
                float sum = 0;
                int count = 0;
                for (int v = y - 1; v <= y + 1; ++v)
                    for (int u = x - 1; u <= x + 1; ++u)
                        if (wasKnown[size_t(v * Size + u)]) sum += before.At(u, v), ++count;
                if (!count) continue;
                sky.At(x, y) = sum / float(count);
                isKnown[size_t(y * Size + x)] = true;
            }
    }
}

// Whatever the painters read from the plan has to be added here, or a changed plan would look
// unchanged. Of the props only lamps and trees leave a mark: a lamp's turn moves its light, a
// tree's scale widens its crown.
Fingerprint FingerprintOf(const CityPlan& plan) {
    Fingerprint print({"content/city/GroundMap", "content/city/CityMap", "content/city/Buildings"});
    for (const CityPlan::Building& building : plan.Buildings) {
        print.Add(building.Place);
        // One number for both, unique for turns from 0 to 3: design 5 with 2 turns gives 22.
        print.Add(uint32_t(building.Design * 4 + building.QuarterTurns));
    }
    for (const CityPlan::Prop& prop : plan.Props) {
        if (prop.Kind != StaticRendererType::Pole && prop.Kind != StaticRendererType::Tree) continue;
        print.Add(prop.Place);
        print.Add(prop.Kind == StaticRendererType::Pole ? prop.Turn : prop.Scale);
    }
    return print;
}

std::string PaintMap(const CityPlan& plan) {
    const Field heights = Heights(plan), lamps = LampLight(plan), crowns = Crowns(plan);
    Field sky, shore;
    // Rows can run in parallel, since each writes only its own pixels and the heights are
    // finished. Complete has to come before the spreading, which reads neighbouring rows.
    engine::ParallelFor(Size, 8, [&](int y) {
        for (int x = 0; x < Size; ++x) {
            // The root gives dark places more of the 256 steps: 0.09 becomes 0.3.
            sky.At(x, y) = heights.At(x, y) > 0 ? 1 : std::sqrt(SkySeen(heights, x, y));
            // The distance is negative in the sea: -260 m gives 1, and 87 m inland gives about 0.
            shore.At(x, y) = 0.25f - CityMap::ShoreDistance(ToPlace(x, y)) / 260 * 0.75f;
        }
    }).Complete();
    SpreadUnderHouses(sky, heights);

    std::string pixels;
    pixels.reserve(sky.Values.size() * 4);
    for (size_t i = 0; i < sky.Values.size(); ++i)
        for (const float value : {sky.Values[i], std::sqrt(lamps.Values[i] * 0.8f), shore.Values[i], crowns.Values[i]})
            pixels += char(engine::ToByte(value));
    return pixels;
}

}  // namespace

/// Looking at the sky from six million places takes seconds.
std::shared_ptr<engine::Texture> GroundMap::Bake(const CityPlan& plan) {
    const std::string pixels = Kept("city/ground.map", FingerprintOf(plan), [&] { return PaintMap(plan); });
    return engine::Texture::Create({.Width = Size, .Height = Size}, std::as_bytes(std::span<const char>(pixels)));
}

}  // namespace content
