#pragma once
#include "content/city/Buildings.h"

#include <array>
#include <vector>

namespace content {

enum class Prop : uint8_t { Tree, Fir, Lamp, Car, Bench, Person, Count };
inline constexpr int Props = int(Prop::Count);

/// What stands in one chunk. The same every time: each chunk draws its chances from its own number.
struct ChunkPlan {
    struct Building {
        int Design;  ///< In `BuildingDesigns()`.
        Vec3 Place;
        int QuarterTurns;  ///< Its front faces south, west, north or east.
    };
    struct Thing {
        Vec3 Place;
        float Turn = 0;  ///< Degrees.
        float Scale = 1;
        Color Paint = engine::White;
    };

    Int2 Chunk{0};
    std::vector<Building> Buildings;
    std::array<std::vector<Thing>, Props> Things;

    static ChunkPlan Make(Int2 chunk);
    static std::vector<ChunkPlan> MakeAll();
};

engine::Mat4 PlaceOf(const ChunkPlan::Building& building);
engine::Mat4 PlaceOf(const ChunkPlan::Thing& thing);

}  // namespace content
