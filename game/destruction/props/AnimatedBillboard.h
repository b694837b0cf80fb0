#pragma once
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

class StaticGenericRenderer;

/// Runs the pictures on all billboards of one kind, back and forth, and shows the holes in them.
class AnimatedBillboard : public Component {
public:
    std::vector<std::shared_ptr<Material>> material;  ///< What plays them beside the renderer's own.
    std::vector<std::shared_ptr<Texture>> textures;   ///< The pictures, in order.
    float framesPerSecond = 10;
    float startFrameDelay = 0, endFrameDelay = 0;  ///< Seconds that the first and the last one stay longer.
    int cyclesPerBannerOffset = 3;                 ///< Rounds until the next banner.
    Ref<game::StaticGenericRenderer> StaticRenderer;
    std::vector<std::shared_ptr<Material>> CrackMaterials;

    void SetMaterialProperties(std::span<const Vec4> crackParams, int count, float radius);
    void OnColliderBind(const Ref<Transform>& target);

    int FrameAt(double seconds) const;
    int CycleAt(double seconds) const;  ///< −1: nothing runs.

private:
    static inline const PropertyId cycleIndexProperty = "CycleIndex", bannerIndexProperty = "BannerIndex",
                                   frameTextureProperty = "Picture";

    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;

    bool Runs() const { return textures.size() > 1 && framesPerSecond > 0; }
    struct Cycle {
        float Frame, First, Middle, Last, Length;  // seconds
    };
    Cycle Timing() const;
    void CountCycles(int cycle);
    const std::vector<std::shared_ptr<Material>>& AnimatedMaterials();

    int currentFrame = -1, lastCycle = -1, cycleCount = 0;
    std::vector<std::shared_ptr<Material>> animatedMaterials;
};

}  // namespace game
