#pragma once
#include "game/city/drawing/GPURendererManager.h"

namespace game {

class SingleChunk;

/// One design of buildings in all its forms. Every building of the city wears the first mesh of one of them.
struct BuildingInstance {
    std::shared_ptr<Mesh> LOD0;    ///< In full. The same mesh as on the building objects: it tells them apart.
    std::shared_ptr<Mesh> LOD1;    ///< From some hundred metres.
    int LOD2_Index = 0;            ///< Which of the renderer's boxes stands for it from afar.
    Ref<SceneObject> DESTRUCTION;  ///< A template that falls apart.

    GPURenderBatch_Dynamic* LOD1_GPU = nullptr;  ///< Made with the renderer.
};

/// The boxes that stand for far buildings, all designs together.
class FakeBuildingBatch {
public:
    static constexpr int GROUP_SIZE = GPURendererManager::MAX_INSTANCES;  ///< In one draw.

    FakeBuildingBatch(std::shared_ptr<Mesh> mesh, std::shared_ptr<Material> material, int capacity,
                      const BatchLook& look);

    void Add(uint64_t id, const Mat4& matrix, int tileID);  ///< Grows when it must.
    void RemoveById(uint64_t id);
    void Clear();
    void Draw();

    int Count() const { return _slots.Count(); }
    std::span<const Mat4> Matrices() const { return _matrices; }
    std::span<const float> TileIds() const { return _tileIds; }

private:
    struct Group {
        InstancedBatch Batch;
        bool IsChanged = true;
    };
    Group& GroupOf(int slot);

    std::shared_ptr<Mesh> _mesh;
    std::shared_ptr<Material> _material;
    BatchLook _look;
    SlotTable _slots;
    std::vector<Mat4> _matrices;
    std::vector<float> _tileIds;  ///< The designs, as the shader reads them.
    std::vector<std::unique_ptr<Group>> _groups;
};

/// Draws the buildings of chunks that are too far away for real ones: simpler meshes at first, boxes farther out.
/// Needs a `GPURendererManager` that was there before.
class BuildingRenderer : public Component {
public:
    static inline int BuildingVariationCount = 0;
    static constexpr int LOD1_CAPACITY = 256;  ///< Buildings of one design that are seen at medium detail.

    std::vector<BuildingInstance> buildingInstances;
    int layer = 0;
    std::shared_ptr<Material> LODMaterial;
    std::shared_ptr<Material> ShopMaterial;  ///< Of the second part of those meshes that have one.
    /// Cubes of one metre, or what the material makes buildings of: its instanced property "Index" tells the design.
    /// Several, so that plain buildings don't pay for the steps of towers.
    std::vector<std::shared_ptr<Mesh>> LOD2Mesh;
    std::shared_ptr<Material> LOD2Material;

    // ---- for chunks ----

    void Add(const SingleChunk& chunk);  ///< At medium detail,
    void Remove(const SingleChunk& chunk);
    void AddFake(const SingleChunk& chunk);  ///< and as boxes.
    void RemoveFake(const SingleChunk& chunk);

    /// The design of a building object; -1 when its mesh belongs to none.
    int GetBuildingIndex(const SceneObject& building) const;
    int GetLOD2BuildingIndex(const SceneObject& building) const;
    void RecalculateLOD_Distance();
    int BoxCount() const;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void DrawFake(const engine::Camera& camera, bool cull);
    FakeBuildingBatch& BoxesOf(int design) const {
        return *(*_fakeBuildings)[size_t(buildingInstances[size_t(design)].LOD2_Index)];
    }

    Fresh<std::vector<std::shared_ptr<FakeBuildingBatch>>> _fakeBuildings;  // for each of the meshes
    std::unordered_map<const Mesh*, int> _variationOfMesh;
};

}  // namespace game
