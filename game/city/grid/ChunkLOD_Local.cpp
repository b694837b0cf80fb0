/*
 * Switches the forms of a thing so that at most one is seen, following the level of its chunk or
 * the best level among several. On destruction a thing takes itself out of its chunks' lists.
 */
#include "game/city/grid/ChunkLOD_Local.h"

#include "game/city/grid/SingleChunk.h"

#include <algorithm>

namespace game {

void LocalForms::Show(ChunkLODLevel level) const {
    Ref<SceneObject> shown;
    if (level != ChunkLODLevel::Cull || IsLandmark) {
        shown = level == ChunkLODLevel::High ? lod0 : level == ChunkLODLevel::Medium ? lod1 : lod2;
        // With lod0 alone, Low shows lod0 as well.
        if (!shown) shown = lod1 ? lod1 : lod0;
    }
    // An empty `shown` switches all forms off.
    for (const Ref<SceneObject>& form : {lod0, lod1, lod2})
        if (form && form->IsSwitchedOn() != (form == shown)) form->SetActive(form == shown);
}

void ChunkLOD_Local::SetVisibility(ChunkLODLevel level) {
    activeLevel = level;
    Show(level);
}

void ChunkLOD_Local::OnDestroyed() {
    if (chunk) chunk->RemoveLocal(this);
    chunk = nullptr;
}

void ChunkLOD_MultiLocal::AddChunk(const Ref<SingleChunk>& chunk) {
    if (chunk && std::ranges::find(chunks, chunk) == chunks.end()) chunks.push_back(chunk);
}

void ChunkLOD_MultiLocal::OnChunkLODChanged() {
    // Without chunks the level stays; the search below would end at Cull.
    if (chunks.empty()) return;
    ChunkLODLevel best = ChunkLODLevel::Cull;
    // Chunks at Low, Cull and Medium give Medium.
    for (const Ref<SingleChunk>& chunk : chunks)
        if (chunk) best = std::max(best, chunk->CurrentLOD);
    if (best != activeLevel) SetVisibility(best);
}

void ChunkLOD_MultiLocal::SetVisibility(ChunkLODLevel level) {
    activeLevel = level;
    Show(level);
}

void ChunkLOD_MultiLocal::OnDestroyed() {
    for (const Ref<SingleChunk>& chunk : chunks)
        if (chunk) chunk->RemoveMultiLocal(this);
    chunks.clear();
}

}  // namespace game
