#pragma once
#include "content/city/CityMap.h"
#include "content/city/Masonry.h"

#include <memory>
#include <span>

namespace content {

/// How much of a building is there: everything, what one sees from 300 m, what one sees from 900 m.
enum class Level : uint8_t { Near, Far, Skyline };
inline constexpr int Levels = 3;

/// One design, of which the city has many buildings. Its origin is the middle of its floor; the street lies at -z.
struct BuildingDesign {
    const char* Name;
    int Width, Height, Depth;  ///< In cells of 8 m.
    content::District District;
    void (*Build)(class Architect& architect);

    Vec3 Size() const { return Vec3(Width, Height, Depth) * 8.f; }
    MeshData Model(Level level) const;
};

/// All designs; buildings name theirs by its place in this table.
std::span<const BuildingDesign> BuildingDesigns();
int FindDesign(std::string_view name);

/// What a building at that place wears. Every form of it asks for the same place, so all have the same colours.
Color WallColorAt(Vec3 place);
Color AccentColorAt(Vec3 place);

}  // namespace content
