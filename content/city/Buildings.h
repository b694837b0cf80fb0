#pragma once
#include "content/city/CityMap.h"
#include "content/modelling/Masonry.h"
#include "content/modelling/Shapes.h"
#include "game/foundation/tables/StaticRendererType.h"

#include <array>
#include <memory>
#include <span>

namespace engine {
class Mesh;
}

namespace content {

using modelling::DetailLevel;

/// One design, of which the city has many buildings. Its origin is the middle of its floor; the street lies at -z.
///
/// Up to its height it fills its cells, so that holes, rooms and its collider end where its walls stand. Steps, spires
/// and pitched roofs rise above them.
struct BuildingDesign {
    static constexpr float Cell = 8;  ///< Metres, each way.

    const char* Name;
    int Width, Height, Depth;  ///< In cells.
    content::District District;
    void (*Build)(class Architect& architect);

    Vec3 Size() const { return Vec3(Width, Height, Depth) * Cell; }

    /// What one sees from the street, and from some hundred metres. Shops are a submesh of their own, the last one.
    std::shared_ptr<engine::Mesh> Mesh(DetailLevel level) const;
    /// What stands out of its cells, for whoever lands or walks there: parapets, spires, balconies, awnings.
    const engine::MeshData& Crown() const;

    /// Its outline in a few boxes: what is left of it from afar. Unused ones have no size.
    struct Box {
        Vec3 Low{0}, High{0};
        bool IsSpire = false;  ///< Without windows, all in one colour.
    };
    const std::array<Box, 4>& Outline() const;

    /// A prop on its roof, in its own space.
    struct RoofProp {
        game::StaticRendererType Kind;
        Vec3 Place;
        float Turn;
    };
    const std::vector<RoofProp>& RoofProps() const;
};

/// All designs; buildings name theirs by its place in this table.
std::span<const BuildingDesign> BuildingDesigns();
int FindDesign(std::string_view name);

/// What a building at that place wears. Every form of it asks for the same place, so all have the same colours.
Color WallColorAt(Vec3 place);
Color AccentColorAt(Vec3 place);

}  // namespace content
