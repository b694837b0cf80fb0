#pragma once
#include "engine/core/Fresh.h"
#include "engine/render/Camera.h"
#include "engine/render/InstancedBatch.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

namespace game {

class TavroCloudControl;
class TavroSkyControl;

/// What the clouds look like that the hero flies through.
struct CloudPreset {
    std::string PresetName;
    std::shared_ptr<engine::Mesh> Mesh;
    std::shared_ptr<engine::Material> Material;
};

/// The clouds that the hero flies through, high above the city: always the same ones, which come again ahead of the
/// camera when they are left behind. They cost nothing below and above.
class CloudSpawner : public Component, public OnlyOne<CloudSpawner> {
public:
    bool cull = false;  ///< None are drawn.
    int seed = 99999;
    Ref<TavroSkyControl> sky;
    Ref<TavroCloudControl> CloudControl;               ///< Its higher layer comes and goes with them.
    float MinimumHeight = 500, MaximumHeight = 1000;   ///< Metres.
    Vec2 BottomBlend{300, 500}, TopBlend{1200, 1500};  ///< Heights of the camera at which they come, and go.
    std::vector<CloudPreset> presets;
    int currentPresetIndex = 0;

    int cloudCount = 500;
    Vec3 areaSize{100, 20, 100};  ///< Half the width of the field; its height doesn't count.
    float opacity = 0.75f;
    Vec3 minScale{5}, maxScale{15};
    float scaleStartDistance = 0, scaleEndDistance = 1000;  ///< Between them they grow, from and to these shares:
    float startSizeMultiplier = 0.1f, endSizeMultiplier = 1;
    float forwardOffset = 20;       ///< Metres from the camera to the middle of the field.
    float cullBehindDistance = 10;  ///< Metres behind it at which they are left out.
    float LightningFlashStrength = 1;
    Color LightningColor = White;

    /// Negative: no clouds. 0: the beautiful ones, 1: the cheap ones.
    static void SetPreset(int index) {
        if (Instance()) Instance()->ApplyPreset(index);
    }
    void ApplyPreset(int index);

    struct CloudInstanceData {
        Mat4 Matrix{0};
        float DistanceSq = -1;  ///< −1: behind the camera.
    };
    std::span<const CloudInstanceData> Clouds() const { return *_instanceData; }  ///< As drawn, the farthest first.

private:
    struct CloudProcessJob;

    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override;
    void OnLateFrame() override;
    void OnDisabled() override;

    void AllocateAndScatter();
    void Paint(float fade);
    void Place(const Transform& camera);

    std::shared_ptr<engine::Mesh> _cloudMesh;
    Fresh<std::shared_ptr<engine::Material>> _cloudMaterial;  // a copy
    Fresh<std::vector<Vec3>> _basePositions, _randomScales;
    Fresh<std::vector<float>> _randomRotations;  // degrees
    Fresh<std::vector<CloudInstanceData>> _instanceData;
    Fresh<std::vector<Mat4>> _renderMatrices;
    Fresh<bool> _isStarted{false};
    bool _lightningOn = false;
};

}  // namespace game
