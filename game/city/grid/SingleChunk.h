#pragma once
#include "game/city/TavroWaypoint.h"
#include "game/city/drawing/StaticRendererEntity.h"
#include "game/city/grid/ChunkLOD.h"

#include <array>

namespace engine {
class Renderer;
}

namespace game {

class BuildingRenderer;
class ChunkLOD_Local;
class ChunkLOD_MultiLocal;
class CityRenderers;
class SingleBuilding;

/// One square of the city with all that stands in it, in the forms that it has from near and from far. `ChunkCollector`
/// fills it; `TavroChunkLOD` says which forms are shown.
class SingleChunk : public Component {
public:
    /// All buildings of one design. Entry i of each list is about the same building.
    struct Variation {
        std::vector<Mat4> Buildings;
        std::vector<Mat4> Buildings_Low_Bound;  ///< A cube of one metre becomes the building's box.
        std::vector<uint64_t> Buildings_ID;
        std::vector<char> Buildings_Cull;  ///< 1: collapsed.
    };

    std::vector<Ref<SingleBuilding>> BuildingsData;  ///< Some may be none.
    std::vector<Variation> Variations;               ///< By the numbers of `BuildingRenderer`.

    // Ways through this chunk, and places in it.
    TavroWaypoint::WaypointEntity PedestrianPaths, TrafficPaths, AirTrafficPaths, WaterTrafficPaths, SpaceTrafficPaths,
        BirdPaths;
    TavroWaypoint::PointEntity TrafficPoints, BirdsPoints;

    LODInstance bounds;
    ChunkLODLevel CurrentLOD = ChunkLODLevel::Cull;
    int LastUpdatedFrame = -1;

    StaticRendererEntity& GetEntity(StaticRendererType type) { return _entities[size_t(type)]; }
    StaticRendererEntity& Debrie() { return GetEntity(StaticRendererType::Debrie); }
    bool BuildingsAvailable() const { return !BuildingsData.empty(); }

    // ---- filling it ----

    void AddBuilding(const Ref<SceneObject>& building);
    void AddLocal(const Ref<ChunkLOD_Local>& lod);
    void RemoveLocal(const Ref<ChunkLOD_Local>& lod);
    void AddMultiLocal(const Ref<ChunkLOD_MultiLocal>& lod);
    void RemoveMultiLocal(const Ref<ChunkLOD_MultiLocal>& lod);
    void AddToDataNode(const Ref<SceneObject>& object);
    std::span<const Ref<ChunkLOD_Local>> Locals() const { return _locals; }

    void EncapsulateBound(const Renderer& renderer);
    void TryEncapsulateBound(const SceneObject& object);
    void EncapsulateMaxHeight(const Bounds& volume);  ///< Only its top.

    // ---- destruction ----

    void AddDebries(std::span<const Mat4> points);  ///< What a collapsed building leaves.
    void ClearDebries();
    /// It has collapsed and is seen in no form any more. False when it is none of this chunk's.
    bool CullBuilding(const Ref<SceneObject>& building);
    void ResetCull();  ///< Everything is whole again.
    /// It has holes, which only its own mesh can show: from afar, too, no other form takes its place.
    void ShowAlwaysItself(const Ref<SceneObject>& building, bool always);

    // ---- levels ----

    void OnLODChange(ChunkLODLevel TargetLOD);
    void Force_RefreshLOD();  ///< Shows all forms anew.
    void Force_Cull();

    /// The ground straight below or above a point; zero when there is none.
    Vec3 WaypointCollisionCheck(Vec3 from);

private:
    void OnCreated() override;
    void OnDestroyed() override;
    char* CullMarkOf(const SceneObject& building);  // in `Variations`; none when it is none of this chunk's
    void ShowBuildings();
    void RedrawBuildings();
    Ref<BuildingRenderer> Drawer() const;

    std::array<StaticRendererEntity, size_t(StaticRendererType::Count)> _entities;
    Ref<CityRenderers> _renderers;
    Ref<SceneObject> _dataNode;
    std::vector<Ref<SceneObject>> _culledBuildings, _alwaysThemselves;
    std::vector<Ref<ChunkLOD_Local>> _locals;
    std::vector<Ref<ChunkLOD_MultiLocal>> _multiLocals;
    bool _inBatches = false, _inBoxes = false;  // where `BuildingRenderer` has its buildings
};

}  // namespace game
