#pragma once
#include "content/city/Buildings.h"
#include "content/city/CityPaths.h"
#include "content/props/Furniture.h"
#include "game/foundation/tables/StaticRendererType.h"

#include <vector>

namespace content {

/// What stands in the city and who goes where: the same every time, since each chunk draws its chances from its own
/// number. Landmarks are not in here: see content/places.
struct CityPlan {
    struct Building {
        int Design;        ///< In `BuildingDesigns()`.
        Vec3 Place;        ///< The middle of its floor.
        int QuarterTurns;  ///< Its front faces south, west, north or east.

        engine::Pose Pose() const { return {Place, engine::AngleAxis(90 * float(QuarterTurns), engine::Up)}; }
        Vec2 HalfSize() const;  ///< On the ground, east and north.
    };
    struct Prop {
        game::StaticRendererType Kind;
        Vec3 Place;
        float Turn = 0;  ///< Degrees.
        float Scale = 1;

        engine::Pose Pose() const { return {Place, engine::AngleAxis(Turn, engine::Up)}; }
    };

    struct Furnishing {
        content::Furniture Kind;
        Vec3 Place;
        float Turn = 0;

        engine::Pose Pose() const { return {Place, engine::AngleAxis(Turn, engine::Up)}; }
    };

    std::vector<Building> Buildings;
    std::vector<Prop> Props;  ///< At most 100 a chunk.
    std::vector<Furnishing> Furniture;
    std::vector<engine::Pose> ParkingBays;  ///< One for each; a car stands there in the direction of its lane.
    std::vector<engine::Pose> Perches;      ///< Where birds sit.
    std::vector<CityPath> Paths;

    /// A rectangle of chunks, `end` not included, with its own streets and nothing beyond them. Tests are content with
    /// three by three.
    static CityPlan Of(Int2 first, Int2 end);
    /// All of it, shores and islands included. Made once.
    static const CityPlan& Whole();
};

}  // namespace content
