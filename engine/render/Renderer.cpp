/*
 * Holds what all renderers share: their materials, their place in the render list while they are
 * enabled, and the test whether they were seen. Materials are shared until `OwnMaterial` copies
 * one and marks it by a bit in `_ownMaterials`. Copying a renderer reads these bits to decide
 * which materials to copy again.
 */
#include "engine/render/Renderer.h"

#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/frame/RenderList.h"

#include <algorithm>

namespace engine {

// `_place` and `_seenFrame` are left at their defaults: the copy is not yet in the list and was
// never seen.
Renderer::Renderer(const Renderer& other)
    : Component(other),
      Materials(other.Materials),
      CastShadows(other.CastShadows),
      ReceiveShadows(other.ReceiveShadows),
      IsEndless(other.IsEndless),
      _block(other._block),
      _ownMaterials(other._ownMaterials) {
    for (size_t i = 0; i < Materials.size(); ++i)  // what was the original's own becomes the copy's own
        if (_ownMaterials >> i & 1) Materials[i] = Materials[i]->Copy();
}

void Renderer::OnEnabled() { RenderList::Add(*this); }
void Renderer::OnDisabled() { RenderList::Remove(*this); }

const std::shared_ptr<Material>& Renderer::Material(size_t submesh) const {
    static const std::shared_ptr<engine::Material> none;
    return Materials.empty() ? none : Materials[std::min(submesh, Materials.size() - 1)];
}

std::shared_ptr<Material> Renderer::OwnMaterial(size_t submesh) {
    if (Materials.empty()) return nullptr;
    // With two materials, submesh 5 gets material 1, and so changes every submesh that falls back
    // on it.
    submesh = std::min(submesh, Materials.size() - 1);
    if (!(_ownMaterials >> submesh & 1)) Materials[submesh] = Materials[submesh]->Copy();
    _ownMaterials |= 1u << submesh;
    return Materials[submesh];
}

// The subtraction is unsigned: in frame 0 the starting value -10 gives 10, which counts as not
// seen.
bool Renderer::WasSeen() const { return Time::Frame() - uint32_t(_seenFrame) <= 1; }

Bounds MeshRenderer::WorldBounds() const {
    return Mesh ? Mesh->Bounds().Transformed(Object()->ToWorldMatrix()) : Bounds{Object()->Position(), Vec3(0)};
}

}  // namespace engine
