/*
 * Scatters a fixed set of clouds from a seed, then each late frame wraps them around a point ahead
 * of the camera, sizes them by distance, sorts them and draws them as instances of one mesh. Base
 * positions, scales and rotations stay as scattered, while instance data and matrices are rebuilt
 * for every drawn frame. Presets choose the mesh and material. Disabling drops all buffers, and
 * enabling fills them again with the same clouds.
 */
#include "game/sky/CloudSpawner.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/jobs/Jobs.h"
#include "game/sky/TavroSkyControl.h"
#include "game/sky/clouds/CloudColors.h"
#include "game/sky/clouds/TavroCloudControl.h"

#include <algorithm>

namespace game {

namespace {

float PartOf(Vec2 range, float value) { return engine::InverseLerp(range.x, range.y, value); }

/// The same place in a field that is laid out again and again.
float Wrapped(float at, float middle, float halfWidth) {
    // With middle 20 and half width 100 the result lies from -80 up to 120: a cloud at 130 comes
    // back at -70, one whole width of 200 behind.
    return Repeat(halfWidth + (at - middle), 2 * halfWidth) - halfWidth + middle;
}

}  // namespace

/// Brings each cloud to the nearest of its places, and gives it the size that it has at that distance.
struct CloudSpawner::CloudProcessJob {
    std::span<const Vec3> BasePos, RandomScales;
    std::span<const float> RandomRotations;
    std::span<CloudInstanceData> InstanceData;
    Vec3 CamPos, CamForward, SimulationCenter;
    Vec2 BoundsXZ;
    float CullMargin, MinY, MaxY, MinScaleDist, MaxScaleDist, StartSizeMult, EndSizeMult;

    void operator()(int cloud) {
        const size_t i = size_t(cloud);
        const Vec3 at(Wrapped(BasePos[i].x, SimulationCenter.x, BoundsXZ.x), std::clamp(BasePos[i].y, MinY, MaxY),
                      Wrapped(BasePos[i].z, SimulationCenter.z, BoundsXZ.y));
        // The dot product is the distance ahead of the camera, negative behind it. The margin
        // keeps large clouds that still reach into the picture.
        if (glm::dot(at - CamPos, CamForward) < -CullMargin) {
            // The default distance of -1 marks it as left out and sorts it behind all others.
            InstanceData[i] = {};
            return;
        }
        const float distance = Distance(CamPos, at);
        // An empty range would divide by zero, so clouds then keep the start size. With the
        // default values a cloud at 500 metres is halfway and gets 0.55 of its scale.
        const float far = MinScaleDist < MaxScaleDist ? engine::InverseLerp(MinScaleDist, MaxScaleDist, distance) : 0;
        const float size = Lerp(StartSizeMult, EndSizeMult, far);
        // The square orders clouds just as the distance does and is never negative, so it can't be
        // mistaken for the mark.
        InstanceData[i] = {ToMatrix({at, AngleAxis(RandomRotations[i], Up)}, RandomScales[i] * size),
                           distance * distance};
    }
};

void CloudSpawner::ApplyPreset(int index) {
    // The index, mesh and material stay, so a later call with a valid index only has to lift the
    // cull.
    if (index < 0) {
        cull = true;
        return;
    }
    if (size_t(index) >= presets.size()) {
        Log::Warning("no clouds number ", index, " among ", presets.size(), " on ", *this);
        return;
    }
    cull = false;
    currentPresetIndex = index;
    const CloudPreset& preset = presets[size_t(index)];
    _cloudMesh = preset.Mesh;
    // Paint writes opacity and colours every frame; the copy keeps them out of the preset's
    // material.
    _cloudMaterial = preset.Material ? preset.Material->Copy() : nullptr;
}

void CloudSpawner::OnCreated() {
    if (IsSurplus()) Destroy(Object());
}

void CloudSpawner::OnEnabled() {
    // The first enabling leaves the scattering to OnStarted. Later ones must do it here, because
    // OnDisabled has emptied the buffers.
    if (_isStarted) AllocateAndScatter();
}

void CloudSpawner::OnStarted() {
    _isStarted = true;
    AllocateAndScatter();
    // ApplyPreset lifts the cull, so it must not run if clouds were switched off before the start.
    if (!cull) ApplyPreset(currentPresetIndex);
    if (sky) sky->OnLightining.Add(this, [this](bool on) { _lightningOn = on; });
}

void CloudSpawner::OnDisabled() {
    *_basePositions = {};
    *_randomScales = {};
    *_randomRotations = {};
    *_instanceData = {};
    *_renderMatrices = {};
}

void CloudSpawner::AllocateAndScatter() {
    // The same seed gives the same sky only while the numbers are drawn in the same order:
    // position, scale, rotation, cloud by cloud.
    RandomSource random{uint64_t(seed)};
    const auto between = [&](float min, float max) { return float(min + double(max - min) * random.Share()); };
    const size_t count = size_t(std::max(cloudCount, 0));
    _basePositions->resize(count);
    _randomScales->resize(count);
    _randomRotations->resize(count);
    _instanceData->resize(count);
    _renderMatrices->resize(count);
    for (size_t i = 0; i < count; ++i) {
        Vec3& at = (*_basePositions)[i];
        at.x = between(-areaSize.x, areaSize.x);
        at.y = between(MinimumHeight, MaximumHeight);
        at.z = between(-areaSize.z, areaSize.z);
        for (int axis = 0; axis < 3; ++axis) (*_randomScales)[i][axis] = between(minScale[axis], maxScale[axis]);
        (*_randomRotations)[i] = between(0, 360);
    }
}

void CloudSpawner::OnLateFrame() {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return;
    const float height = camera->Object()->Position().y;
    // With the default ranges it is 0.5 at 400 metres on the way in and 0.5 again at 1350 on the
    // way out.
    const float fade = PartOf(BottomBlend, height) * (1 - PartOf(TopBlend, height));
    // Before the early return, so that the higher layer is also told when the fade is 0.
    if (CloudControl) CloudControl->AtmosphereClouds.SetOverallCoverage(fade);
    if (cull || fade <= 0 || !_cloudMesh || !*_cloudMaterial || _basePositions->empty()) return;
    Paint(fade);
    Place(*camera->Object());
    // Place has sorted the clouds left out to the end, so this count is the length of the part to
    // draw.
    const size_t seen =
        size_t(std::ranges::count_if(*_instanceData, [](const auto& cloud) { return cloud.DistanceSq >= 0; }));
    DrawInstances(std::span<const Mat4>(*_renderMatrices).first(seen),
                  {.Mesh = _cloudMesh, .Material = *_cloudMaterial});
}

void CloudSpawner::Paint(float fade) {
    const float flash = _lightningOn ? Clamp01(LightningFlashStrength) : 0;
    engine::Material& material = **_cloudMaterial;
    material.Set(CloudColors::Opacity, fade * opacity);
    // Without a sky the material keeps its own colours, and lightning has no effect.
    if (!sky) return;
    material.Set(CloudColors::LIGHT_COLOR, Lerp(sky->CLOUD_LIGHT_COLOR(), LightningColor, flash));
    material.Set(CloudColors::DARK_COLOR, Lerp(sky->CLOUD_DARK_COLOR(), LightningColor, flash));
}

/// The farthest come first, those behind the camera last.
void CloudSpawner::Place(const Transform& camera) {
    constexpr int Batch = 64;
    const Vec3 eye = camera.Position(), ahead = camera.Forward();
    const int count = int(_basePositions->size());
    // Each call writes only its own slot, so batches can run side by side. Complete must come
    // before the sort, which needs all distances.
    ParallelFor(count, Batch,
                CloudProcessJob{*_basePositions,
                                *_randomScales,
                                *_randomRotations,
                                *_instanceData,
                                eye,
                                ahead,
                                eye + ahead * forwardOffset,
                                {areaSize.x, areaSize.z},
                                cullBehindDistance,
                                MinimumHeight,
                                MaximumHeight,
                                scaleStartDistance,
                                scaleEndDistance,
                                startSizeMultiplier,
                                endSizeMultiplier})
        .Complete();
    // After this a slot no longer belongs to the base position of the same index. The next frame's
    // job writes every slot anew, so nothing may carry over in them.
    std::ranges::sort(*_instanceData, std::greater{}, &CloudInstanceData::DistanceSq);
    for (size_t i = 0; i < size_t(count); ++i) (*_renderMatrices)[i] = (*_instanceData)[i].Matrix;
}

}  // namespace game
