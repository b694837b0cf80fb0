#pragma once
#include "game/city/grid/SingleChunk.h"

namespace game {

/// Sorts what content has put into the scene into the chunks, and finds props in them again.
///
/// Thousands of props are objects only until then: a chunk keeps their places, and the objects go.
struct ChunkCollector {
    // ---- when the game begins ----

    /// `encapsulate`: the chunk's box grows around what one sees of them.
    static void GatherTaggedObjects_DestroyImmediate(Name tag, StaticRendererType entityType, bool encapsulate);
    static void GatherPointsTaggedObjects_DestroyImmediate(Name tag, TavroWaypoint::PointEntity SingleChunk::*entity);
    static void GatherWaypoints(TavroWaypoint::WaypointType pathType,
                                TavroWaypoint::WaypointEntity SingleChunk::*entity);
    static void GatherBuildings();
    static void GatherAllChunkLOD_Locals();
    static void GatherAllChunkLOD_MultiLocal();
    static void GatherTaggedObjects_And_ParentBuilding(Name tag);  ///< To the one that they stand on.
    static void GatherTaggedObjects_And_ParentData(Name tag);

    // ---- later ----

    /// The prop that stands exactly there vanishes. False: none does.
    static bool Cull_StaticRendererEntity(Vec3 position, StaticRendererType staticEntityType);
    /// The same; also looks in the chunks around.
    static bool CullAbs_StaticRendererEntity(Vec3 from, StaticRendererType staticEntityType);

    /// What stands on a building that comes down; see `CityRenderers::DestroyPropFromDistance`.
    static void DestroyRooftopProps(const SingleBuilding& building, StaticRendererType staticEntityType, bool elseCull,
                                    bool cullOnly);
    static void DestroyRooftopLocalProp(const SingleBuilding& building);

    struct StandingProp {
        StaticRendererType Kind;
        Pose At;
    };
    /// Those in the street around a place, the nearest first.
    static std::vector<StandingProp> GatherStreetProps(Vec3 place, float radius);

    /// The ways around a place; those of its own chunk come twice.
    static void GatherNearbyWaypoints(Vec3 from, TavroWaypoint::WaypointEntity SingleChunk::*entity,
                                      std::vector<Ref<TavroWaypoint>>& results);

    /// The first and the last chunk that a box reaches into. Ending at a border it doesn't reach beyond.
    struct ChunkRange {
        Int2 Min, Max;
        static ChunkRange Of(const Bounds& box);
    };
    static ChunkRange GetBuildingChunkRange(const SingleBuilding& building);
};

}  // namespace game
