#pragma once
#include "engine/core/Maths.h"

#include <span>
#include <utility>

namespace content {

using engine::Int2, engine::Vec2, engine::Vec3, engine::Vec4;

/// Which family of buildings and colours a quarter has.
enum class District : uint8_t { Downtown, Midtown, Gardens };

/// What a chunk is for. Landmarks bring their own ground: see content/places.
enum class Use : uint8_t { Built, Harbour, Green, Square, Landmark };

/// The sides of a chunk, as quarter turns from the south.
enum class Border : uint8_t { South, West, North, East };
inline constexpr Border Borders[] = {Border::South, Border::West, Border::North, Border::East};

/// Where the city lies and what belongs where. Metres; x east, z north.
class CityMap {
public:
    static constexpr float Chunk = 150;  ///< Avenues run along the borders of chunks.
    static constexpr int FirstChunk = -8, EndChunk = 8;
    static constexpr float Edge = 1200;        ///< The outermost avenues run along it,
    static constexpr float StreetsEnd = 1212;  ///< and their outer pavements end here.
    static constexpr float SeaLevel = -3;
    static constexpr Vec2 SquareMiddle{75, -75};  ///< Where the game begins.

    static constexpr float RailSide = 600;  ///< The raised railway runs over the avenues so far from the middle.

    // From the middle of an avenue. What stands on the pavement keeps to the kerb or to the walls; people walk between.
    static constexpr float Lane = 2.6f, Parking = 6.75f, Kerb = 8, Trees = 9.3f, Walk = 11.2f, Walls = 12;

    static Int2 ChunkAt(Vec3 place);
    static Vec2 MiddleOf(Int2 chunk) { return (Vec2(chunk) + 0.5f) * Chunk; }
    /// Its low and its high corner; at the shore with the outer half of the last avenue.
    static std::pair<Vec2, Vec2> GroundOf(Int2 chunk);
    /// A place by its way along a border of a chunk and its distance from it.
    static Vec2 Beside(Int2 chunk, Border border, float along, float in);
    static District DistrictOf(Int2 chunk);
    static District DistrictAt(Vec3 place) { return DistrictOf(ChunkAt(place)); }
    static Use UseOf(Int2 chunk);
    /// How high one stands there: places have paving of their own on the city's ground.
    static float FloorOf(Use use) { return use == Use::Square || use == Use::Landmark ? 0.06f : 0; }
    /// Park and hill take four chunks each; no street runs through them, nor where the ramp of the great bridge rises.
    static bool HasStreet(Int2 chunk, Border border);
    static Int2 Beyond(Int2 chunk, Border border);

    /// Whether the trees of that street bear blossom.
    static bool HasBlossoms(Vec3 place);

    /// Metres inside the water line; negative in the sea.
    static float ShoreDistance(Vec2 place);
    static float MainShoreDistance(Vec2 place);  ///< Of the main island alone.
    static constexpr Vec2 EastIsland{2100, 0}, StatueIslet{0, -1650};
    static float EastIslandShore(float angle);  ///< Metres from its middle; the angle in radians from north.
    /// Of the land outside the streets: lawn, dunes, the hills of the capes, the sea's ground.
    static float HeightAt(Vec2 place);

    /// Random by place, 0..1: the same for everybody who asks for it.
    static float ChanceAt(Vec3 place, int salt);
};

}  // namespace content
