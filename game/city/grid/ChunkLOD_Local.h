#pragma once
#include "engine/scene/SceneObject.h"
#include "game/city/grid/ChunkLOD.h"

#include <vector>

namespace game {

class SingleChunk;

/// Up to three forms of one thing, as child objects. A missing one is replaced by the next better one.
struct LocalForms {
    Ref<SceneObject> lod0, lod1, lod2;  ///< Full, medium and low detail.
    bool IsLandmark = false;            ///< The last form is also seen where its chunk shows nothing else.

    void Show(ChunkLODLevel level) const;
};

/// A thing that is as detailed as the chunk it stands in: a pavilion, a crane.
class ChunkLOD_Local : public Component, public LocalForms {
public:
    ChunkLODLevel activeLevel = ChunkLODLevel::High;
    Ref<SingleChunk> chunk;

    void SetVisibility(ChunkLODLevel level);
    void SetChunk(const Ref<SingleChunk>& newChunk) { chunk = newChunk; }

private:
    void OnStarted() override { SetVisibility(activeLevel); }
    void OnDestroyed() override;
};

/// The same for what reaches over several chunks, like a bridge: as detailed as the best of them.
class ChunkLOD_MultiLocal : public Component, public LocalForms {
public:
    ChunkLODLevel activeLevel = ChunkLODLevel::High;
    std::vector<Ref<SingleChunk>> chunks;

    void AddChunk(const Ref<SingleChunk>& chunk);
    void OnChunkLODChanged();
    void SetVisibility(ChunkLODLevel level);

private:
    void OnStarted() override { SetVisibility(activeLevel); }
    void OnDestroyed() override;
};

}  // namespace game
