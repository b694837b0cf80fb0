#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/Camera.h"
#include "engine/scene/OnlyOne.h"
#include "game/city/grid/SingleChunk.h"

#include <unordered_map>

namespace game {

class TavroChunkLOD;

/// The city cut into squares of 150 m. Knows each chunk by its place, and which of them lie around the camera.
/// Needs a `TavroChunkLOD` on the same object, which fills it when the game begins.
class TavroChunksGlobal : public DispatchedBehaviour, public OnlyOne<TavroChunksGlobal> {
public:
    using ChunkLODLevel = game::ChunkLODLevel;

    static constexpr int CELLSIZE = 150;  ///< Metres.
    static constexpr int MAX_CHUNK_MEMORY_LENGTH = 256, MAX_FAR_CHUNK_MEMORY_LENGTH = 2048;
    static constexpr Vec3 BASE_CELL_EXTENDS{75, 18.5f, 75};  ///< Half the box of a new chunk.

    static inline Ref<TavroChunkLOD> LOD;
    static inline float GROUND_LEVEL = 0;
    static inline float MAX_DISTANCE = 0;  ///< Metres that the chunks around the camera reach.

    Ref<Transform> Camera;                              ///< By default the main one.
    float GroundLevel = 0;                              ///< Metres.
    int LOD0 = 4, LOD1 = 8, CULL = 25, MAX_LEVEL = 10;  ///< See `CHUNK_LOD_PROFILE`.

    // ---- places ----

    static Int2 WorldToGridIndex(Vec3 position);
    static Vec3 GridIndexToWorldCenter(Int2 index);
    /// Whether there is a chunk or not. From level 0 on the centre stands among the others, with `includeCenter` also
    /// before them.
    static std::vector<Int2> GetChunksInRing(Int2 centerIndex, int fromLevel, int toLevel, bool includeCenter);
    static std::vector<Int2> GetChunksInRing(Vec3 position, int fromLevel, int toLevel, bool includeCenter);
    /// Moved on by one towards where somebody near the edge of his chunk looks.
    static Int2 GetBiasedCenterIndex(Vec3 position, Vec3 forward);

    // ---- chunks ----

    Ref<SingleChunk> GetOrCreateChunk(Int2 index);
    static Ref<SingleChunk> GetChunkAt(Int2 index);  ///< None where the city has nothing.
    static Ref<SingleChunk> GetChunkAt(Vec3 position);
    Ref<SingleChunk> GetChunk(Int2 index) const;
    std::span<const Ref<SingleChunk>> AllChunks() const { return *_allChunks; }

    // ---- levels ----

    static void APPLY_LOD_PROFILE(const CHUNK_LOD_PROFILE& profile);
    void RecalculateMaxDist(float bias = 1);

    static void CullAll();
    void Force_RefreshLOD();
    static void ResetAllCull();                                  ///< All that was destroyed is back.
    static bool CullBuilding(const Ref<SceneObject>& building);  ///< It has collapsed. False for an unknown one.
    void Recalculate_ChuckCollector();                           ///< Sorts the chunks into near and far anew.
    /// The first one on a way, which gets no longer than that; also where it is only drawn, as all are from afar.
    static Ref<SingleBuilding> BuildingOnWay(Vec3 from, Vec3 way, float& length);
    static void WakeBuildingAhead(Vec3 from, Vec3 way, float reach);  ///< Solid until this finds another one.

    /// The ground where a ray through the map meets the city; zero when it meets nothing.
    static Vec3 WaypointCollision(const Ray& ray);

    void UpdateMe() override;

private:
    friend class TavroChunkLOD;

    /// Chunks with their boxes beside them, for the jobs that look at all of them.
    struct ChunkList {
        std::vector<Ref<SingleChunk>> Chunks;
        std::vector<LODInstance> Boxes;

        void Clear();
        void Add(const Ref<SingleChunk>& chunk);
    };

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void RecenterRing();
    void CollectNearbyChunks(Int2 center, int fromLevel, int toLevel);
    void CollectFarChunks();
    void ClearRings();

    struct IndexHash {
        size_t operator()(Int2 i) const { return size_t(uint32_t(i.x)) << 32 | uint32_t(i.y); }
    };
    Fresh<std::unordered_map<Int2, Ref<SingleChunk>, IndexHash>> _chunkMap;
    Fresh<std::vector<Ref<SingleChunk>>> _allChunks;
    Fresh<ChunkList> _nearbyChunks, _farChunks;
    Ref<SingleBuilding> _woken;
    Int2 _lastCenter{0};
    Fresh<bool> _areListsValid{false};
};

}  // namespace game
