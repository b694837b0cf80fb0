#pragma once
#include "engine/core/Bounds.h"
#include "engine/render/Renderer.h"
#include "game/Game.h"

namespace game {

enum class ReflectionApplyMode { SharedMaterials, PropertyBlock };

/// Gives surfaces a picture of the room around them to mirror, and tells them where its walls are, so that it lies
/// right on every floor. It stands upright, however its object is turned.
class ReflectionBox : public Component {
public:
    // From its object, in metres.
    Vec3 boundsCenter{0}, boundsSize{20, 6, 20};
    Vec3 captureOffset{0, 1.6f, 0};  ///< Where the picture was taken.

    // How `Bake` takes it.
    int faceResolution = 128;  ///< Pixels along a side.
    float nearClip = 0.05f, farClip = 200;
    uint32_t cullingMask = ~0u;
    bool hideTargetsWhileBaking = true;
    bool bakeOnStart = false;  ///< Once, when the scene begins.

    std::shared_ptr<const Texture> bakedCubemap;  ///< None: the targets keep what they have.
    ReflectionApplyMode applyMode = ReflectionApplyMode::SharedMaterials;
    std::vector<Ref<Renderer>> targetRenderers;
    std::vector<std::shared_ptr<Material>> targetMaterials;

    Vec3 BoundsCenterWorld() const;
    Vec3 CapturePositionWorld() const;
    Bounds WorldBounds() const { return {BoundsCenterWorld(), boundsSize * 0.5f}; }

    void ApplyToTargets();
    void FitBoundsToChildren();  ///< The box becomes that of everything seen here and below.
    Routine Bake();              ///< Takes the picture with the next frame, and applies it.

private:
    void OnEnabled() override { ApplyToTargets(); }
    void OnStarted() override;
    void Write(ShaderValues& values) const;
    void ApplyTo(const std::shared_ptr<Material>& material) const;
};

}  // namespace game
