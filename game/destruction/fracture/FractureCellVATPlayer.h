#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/fracture/FractureCellVATAsset.h"

namespace engine {
class SimpleAnimation;
}

namespace game {

/// Plays a thing that breaks: by itself, or led by a sequence. It only tells the material which frame it is.
class FractureCellVATPlayer : public Component {
public:
    std::shared_ptr<FractureCellVATAsset> asset;
    Ref<MeshRenderer> targetRenderer;      ///< Wears the asset's mesh and material; by default the one beside it.
    bool useDirectSharedMaterial = false;  ///< All who wear the material show the same frame.
    bool playOnRuntime = true;
    bool loop = true;
    float playbackSpeed = 1;
    float startTime = 0, startDelay = 0;  ///< Seconds.
    bool autoDestroy = false;             ///< Its object goes when it is over,
    float autoDestroyDelay = 0;           ///< so many seconds later.
    bool syncWithLegacyAnimation = false;
    Ref<SimpleAnimation> legacyAnimation;  ///< Posed at the same moment; by default the one beside or above it.

    // From a share of its length to another one the distance shrinks to nothing within which it is seen.
    bool useFadeDistance = false;
    std::string fadeDistanceProperty = "FadeDistance";
    float fadeDistance = 100;  ///< Metres.
    float fadeStartNormalized = 0.7f, fadeEndNormalized = 1;

    void ApplyAsset();  ///< Puts mesh and material on.
    void UpdateFrame();

    float GetDuration() const;  ///< Seconds.
    void SetTime(float seconds);
    void SetFrame(float frame);
    float GetTime() const { return _time; }
    float GetCurrentFrame() const { return asset ? _time * Rate() : 0; }
    float GetMaxFrame() const { return asset ? float(std::max(asset->frameCount - 1, 0)) : 0; }
    void SimulateParticles(float seconds);  ///< Effects below it show that moment and pause.
    void SetMaterialFloat(PropertyId id, float value);

private:
    static inline const PropertyId animationTextureProperty = "Motion", cellCountProperty = "CellCount",
                                   frameCountProperty = "FrameCount", frameProperty = "Frame";

    void OnEnabled() override;
    void OnFrame() override;

    float Rate() const { return std::max(asset->fps, 1.f); }
    bool Advance(float seconds);  // false: nothing has moved
    void End();
    float FadeDistanceAt(float seconds) const;
    void Write(ShaderValues& values) const;
    void SyncLegacyAnimation();

    Fresh<float> _time{0.f}, _delayLeft{0.f};
    Fresh<bool> _destroyScheduled{false};
};

}  // namespace game
