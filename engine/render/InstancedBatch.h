#pragma once
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

#include <optional>

namespace engine {

class Camera;
namespace detail {
class GpuInstances;
}

/// One mesh at many places in a single draw: the city. Fill it, and call `Draw` in every frame in which it shall be
/// there. The places lie on the graphics card until they are set again.
class InstancedBatch {
public:
    /// A submesh with the material that it is drawn with. The block is read live.
    struct Part {
        int Submesh = 0;
        std::shared_ptr<engine::Material> Material;
        std::shared_ptr<const PropertyBlock> Block;
    };

    explicit InstancedBatch(std::shared_ptr<engine::Mesh> mesh = {}, std::shared_ptr<engine::Material> material = {});
    InstancedBatch(const InstancedBatch&) = delete;
    ~InstancedBatch();

    std::shared_ptr<engine::Mesh> Mesh;
    std::vector<Part> Parts;
    int Layer = 0;
    Shadows CastShadows = Shadows::On;
    bool ReceiveShadows = true;
    bool IsEndless = false;  ///< Seen at any distance.

    /// All places at once. Call it only when they changed.
    void SetPlaces(std::span<const Mat4> places);
    /// One value for each place, for what the shader declares as `instanced`.
    void SetValues(PropertyId property, std::span<const float> values);
    void SetValues(PropertyId property, std::span<const Vec4> values);
    void SetValues(PropertyId property, std::span<const Color> values);
    size_t Count() const;
    /// For what its shader moves: where each of them is in this frame, or `Nowhere`. What no camera sees is then left
    /// out. Until the places are set again.
    void SetBounds(std::span<const Bounds> bounds);
    static constexpr Bounds Nowhere{Vec3(0), Vec3(-1)};

    /// In this frame, for every camera and shadow that sees its layer. Twice in a frame counts once.
    void Draw();

    detail::GpuInstances& Gpu() const { return *_gpu; }

private:
    std::unique_ptr<detail::GpuInstances> _gpu;
};

/// For what moves in every frame: rain, flares, birds. Drawn in the given order, in this frame only.
struct PassingDraw {
    std::shared_ptr<const Mesh> Mesh;
    int Submesh = 0;
    std::shared_ptr<const Material> Material;
    const PropertyBlock* Block = nullptr;  ///< Copied. Its arrays give one value for each place.
    int Layer = 0;
    Shadows CastShadows = Shadows::Off;
    bool ReceiveShadows = true;
    Ref<Camera> Only;              ///< None: for all cameras.
    std::optional<Bounds> Around;  ///< All of them are in there. None: they are drawn wherever one looks.
};
void DrawInstances(std::span<const Mat4> places, const PassingDraw& draw);

}  // namespace engine
