#pragma once
#include "engine/render/InstancedBatch.h"
#include "engine/render/frame/DrawList.h"

namespace engine {

/// Everything that can be drawn in this frame: renderers that are on, batches and passing draws that were asked for.
class RenderList {
public:
    static void Add(Renderer& renderer);
    static void Remove(Renderer& renderer);
    static void Add(InstancedBatch& batch);
    static void Remove(InstancedBatch& batch);
    static void Add(std::span<const Mat4> places, const PassingDraw& draw);

    /// What the view sees, or what throws a shadow there.
    static void Collect(const detail::View& view, const Camera* camera, detail::DrawList& list);
    static std::span<Renderer* const> Renderers();
    /// Batches and passing draws are asked for anew in each frame.
    static void EndFrame();

private:
    static void CollectRenderers(const detail::View& view, detail::DrawList& list);
    static void CollectBatches(const detail::View& view, detail::DrawList& list);
    static void CollectPassing(const detail::View& view, const Camera* camera, detail::DrawList& list);
};

}  // namespace engine
