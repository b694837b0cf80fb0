#pragma once
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// Closed things throw shadows, and sheets with a two-sided material. Only: the thing itself is not seen.
enum class Shadows : uint8_t { Off, On, Only };

/// What `MeshRenderer` and `SkinnedMeshRenderer` have in common. Renderers with equal mesh and materials are drawn
/// together.
class Renderer : public Component {
public:
    std::vector<std::shared_ptr<Material>> Materials;  ///< One for each submesh; where one is missing, the last.
    Shadows CastShadows = Shadows::On;
    bool ReceiveShadows = true;
    bool IsEndless = false;  ///< Seen at any distance: skyline, hills, clouds.

    const std::shared_ptr<Material>& Material(size_t submesh = 0) const;  ///< None when there is none at all.
    /// A copy of that material for this renderer alone, made at the first call.
    std::shared_ptr<engine::Material> OwnMaterial(size_t submesh = 0);

    /// Values for this renderer alone. The block is copied: read it, change it, set it again.
    const PropertyBlock& Block() const { return _block; }
    void SetBlock(const PropertyBlock& block) { _block = block; }
    void ClearBlock() { _block.Clear(); }

    /// The upright box around it in the world, also while it is switched off.
    virtual Bounds WorldBounds() const = 0;
    /// Whether a camera drew it in the last frame.
    bool WasSeen() const;

protected:
    Renderer() = default;
    Renderer(const Renderer& other);

    void OnEnabled() override;
    void OnDisabled() override;

    /// What a picture needs of it.
    struct Look {
        const engine::Mesh* Mesh = nullptr;
        const Mat4* Place = nullptr;
        unsigned SkinnedBuffer = 0;  ///< Vertices of this frame, in place of the mesh's own.
        size_t SkinnedOffset = 0;
    };

private:
    friend class RenderList;
    virtual Look Prepare() = 0;  ///< Made ready if it is not yet.

    PropertyBlock _block;
    uint32_t _ownMaterials = 0;  // a bit for each submesh
    int _place = -1;             // among the renderers that are on
    int _seenFrame = -10;
};

}  // namespace engine
