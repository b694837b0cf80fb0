/*
 * Turns the renderers, batches and passing draws of a frame into draw items, for one view at a
 * time. Renderers stay listed until they are removed; the other two kinds are gone after EndFrame.
 * Collect leaves the lists as they are, so the shadow maps and the picture of a frame can read the
 * same ones. Passing items point into these lists, so adding must be over before collecting
 * begins, and EndFrame must wait until the items are no longer read.
 */
#include "engine/render/frame/RenderList.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/lines/Ribbon.h"
#include "engine/render/particles/ParticlePictures.h"

#include <algorithm>

namespace engine {

namespace {

/// A draw for this frame with copies of what the caller need not keep. The places of all lie in one list.
struct Passing {
    PassingDraw Draw;
    PropertyBlock Block;
    // The slice of PassingPlaces that belongs to this draw: after one of 3 places, the next has
    // First 3.
    size_t First, Count;
};

// In no lasting order, as removal moves the last one. A renderer's _place is its index here, or
// negative while it is off the list.
std::vector<Renderer*> On;
std::vector<InstancedBatch*> Batches;
std::vector<Passing> PassingDraws;
size_t PassingCount = 0;  // those behind keep their memory for the next frame
std::vector<Mat4> PassingPlaces;

// The view must have the layer's bit. Then a shadow map refuses what throws no shadow, and a
// picture refuses what is there only for its shadow.
bool IsShown(const detail::View& view, Shadows shadows, int layer) {
    if (!(view.Layers >> layer & 1)) return false;
    return shadows != (view.Stage == detail::ShaderCode::Stage::ShadowMap ? Shadows::Off : Shadows::Only);
}

detail::MaterialCache::Sun SunOn(bool receivesShadows) {
    return receivesShadows ? detail::MaterialCache::Sun::Shadowed : detail::MaterialCache::Sun::Even;
}

/// Only opaque things throw shadows, and only complete ones are drawn.
bool IsDrawn(const detail::View& view, const Material* material) {
    return material && material->Shader() &&
           (view.Stage == detail::ShaderCode::Stage::Picture || material->Queue() < Material::Sky);
}

}  // namespace

void RenderList::Add(Renderer& renderer) {
    if (renderer._place >= 0) return;
    renderer._place = int(On.size());
    On.push_back(&renderer);
}

void RenderList::Remove(Renderer& renderer) {
    if (renderer._place < 0) return;
    // The last one fills the gap, so nothing is searched or shifted: of five, removing place 1
    // moves 4 to 1. If the renderer is itself the last, these lines write to it, so its own -1 has
    // to come at the end.
    On[size_t(renderer._place)] = On.back();
    On.back()->_place = renderer._place;
    On.pop_back();
    renderer._place = -1;
}

std::span<Renderer* const> RenderList::Renderers() { return On; }

void RenderList::Add(InstancedBatch& batch) {
    // The flag keeps a batch from being listed twice, however often it is asked for before
    // EndFrame.
    if (std::exchange(batch.Gpu().IsWanted, true)) return;
    Batches.push_back(&batch);
}

// EndFrame writes through these pointers, so a batch has to leave before it dies. One that isn't
// listed changes nothing.
void RenderList::Remove(InstancedBatch& batch) { std::erase(Batches, &batch); }

void RenderList::Add(std::span<const Mat4> places, const PassingDraw& draw) {
    if (places.empty() || !draw.Mesh || !draw.Material) return;
    if (PassingCount == PassingDraws.size()) PassingDraws.emplace_back();
    Passing& passing = PassingDraws[PassingCount++];
    passing.Draw = draw;
    // The slot may still hold the properties of an earlier frame's draw.
    passing.Block.Clear();
    if (draw.Block) passing.Block = *draw.Block;
    // An index, not a pointer: the list may move in memory as it grows.
    passing.First = PassingPlaces.size();
    passing.Count = places.size();
    PassingPlaces.insert(PassingPlaces.end(), places.begin(), places.end());
}

void RenderList::EndFrame() {
    for (InstancedBatch* batch : Batches) batch->Gpu().IsWanted = false;
    Batches.clear();
    // Lets go of the mesh and material, while the slot stays for reuse.
    for (size_t i = 0; i < PassingCount; ++i) PassingDraws[i].Draw = {};
    PassingCount = 0;
    PassingPlaces.clear();
}

void RenderList::Collect(const detail::View& view, const Camera* camera, detail::DrawList& list) {
    CollectRenderers(view, list);
    CollectBatches(view, list);
    CollectPassing(view, camera, list);
    if (view.Stage != detail::ShaderCode::Stage::Picture || !camera) return;
    ParticlePictures::Collect(view, *camera, list);
    Ribbon::Collect(view, *camera, list);
}

void RenderList::CollectRenderers(const detail::View& view, detail::DrawList& list) {
    const bool isPicture = view.Stage == detail::ShaderCode::Stage::Picture;
    for (Renderer* renderer : On) {
        const SceneObject& object = *renderer->Object();
        if (!IsShown(view, renderer->CastShadows, object.Layer())) continue;
        const Bounds bounds = renderer->WorldBounds();
        if (view.Volume.Holds(bounds, renderer->IsEndless) == detail::ViewVolume::Answer::Outside) continue;
        // Comes after the tests of layer and volume, so what this view can't see is not prepared
        // for it.
        const Renderer::Look look = renderer->Prepare();
        if (!look.Mesh) continue;
        // Being in a shadow map alone doesn't count as seen.
        if (isPicture) renderer->_seenFrame = int(Time::Frame());
        detail::DrawItem item;
        item.Mesh = look.Mesh;
        item.Block = renderer->Block().IsEmpty() ? nullptr : &renderer->Block();
        item.Place = look.Place;
        item.Skinned = {look.SkinnedBuffer, look.SkinnedOffset};
        item.Sun = SunOn(renderer->ReceiveShadows);
        const float distance = Distance(bounds.Center, view.Eye);
        // Walls around the camera stand behind what is in the room, wherever its middle is.
        const float solid = isPicture && bounds.Contains(view.Eye) ? glm::length(bounds.Extents) : distance;
        for (size_t i = 0; i < look.Mesh->SubmeshCount(); ++i) {
            item.Material = renderer->Material(i).get();
            item.Submesh = int(i);
            // Take a room with extents 4, 3 and 12 and the camera inside, 2 from its middle: its
            // opaque parts count as 13 away, the length of the extents, its transparent ones still
            // as 2. Shadow maps use the plain distance for both.
            item.Distance = item.Material && item.Material->Queue() < Material::Transparent ? solid : distance;
            if (IsDrawn(view, item.Material)) list.Add(item);
        }
    }
}

void RenderList::CollectBatches(const detail::View& view, detail::DrawList& list) {
    for (InstancedBatch* batch : Batches) {
        if (!batch->Mesh || !IsShown(view, batch->CastShadows, batch->Layer)) continue;
        if (!batch->Gpu().Look(view.Volume, *batch->Mesh, batch->IsEndless)) continue;
        detail::DrawItem item;
        item.Mesh = batch->Mesh.get();
        item.Batch = &batch->Gpu();
        item.Distance = batch->Gpu().DistanceFrom(view.Eye);
        item.Sun = SunOn(batch->ReceiveShadows);
        for (const InstancedBatch::Part& part : batch->Parts) {
            item.Submesh = part.Submesh;
            item.Material = part.Material.get();
            item.Block = part.Block.get();
            // A part may name a submesh the mesh doesn't have; it is left out, and the other parts
            // are still drawn.
            if (IsDrawn(view, item.Material) && size_t(part.Submesh) < batch->Mesh->SubmeshCount()) list.Add(item);
        }
    }
}

void RenderList::CollectPassing(const detail::View& view, const Camera* camera, detail::DrawList& list) {
    for (size_t i = 0; i < PassingCount; ++i) {
        const Passing& passing = PassingDraws[i];
        // Shadow maps are collected with their camera too, so a draw meant for one camera throws
        // its shadow only there.
        if (passing.Draw.Only && passing.Draw.Only.Raw() != camera) continue;
        if (!IsShown(view, passing.Draw.CastShadows, passing.Draw.Layer) || !IsDrawn(view, passing.Draw.Material.get()))
            continue;
        // Without bounds nothing is known of its extent, so the draw is kept for the view.
        if (const auto& around = passing.Draw.Around;
            around && view.Volume.Holds(*around, false) == detail::ViewVolume::Answer::Outside)
            continue;
        detail::DrawItem item;
        item.Mesh = passing.Draw.Mesh.get();
        item.Submesh = passing.Draw.Submesh;
        item.Material = passing.Draw.Material.get();
        item.Block = passing.Block.IsEmpty() ? nullptr : &passing.Block;
        // Looks straight into the shared list. Another Add could move that memory and leave this
        // span pointing at nothing.
        item.Places = std::span(PassingPlaces).subspan(passing.First, passing.Count);
        item.InOrder = true;
        item.Sun = SunOn(passing.Draw.ReceiveShadows);
        list.Add(item);
    }
}

}  // namespace engine
