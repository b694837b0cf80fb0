/*
 * Moves two cloud meshes along with the camera and writes colours, coverage, drift and the sun's
 * place into their property blocks. Late in the frame, one snapshot of sky, light and camera is
 * taken and handed to both layers, after their meshes have been moved. Lightning comes on a second
 * path, by the event of the sky, and changes one value in the same blocks.
 */
#include "game/sky/clouds/TavroCloudControl.h"

#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "game/sky/TavroSkyControl.h"
#include "game/sky/clouds/CloudColors.h"

namespace game {

// Sets both coverages alike, and lets rain close the layer in proportion. At 0.05 or less the mesh
// is switched off, which also makes `UpdateProperties` skip it.
void CloudInstance::SetOverallCoverage(float coverage) {
    constexpr float Noticeable = 0.05f;
    TopCloudCoverage = HorizonCloudCoverage = coverage;
    CoverageWeight = Clamp01(coverage);
    if (CloudMesh) CloudMesh->SetEnabled(coverage > Noticeable);
}

void CloudInstance::Initialize() {
    if (!CloudMesh) return;
    _collider = CloudMesh->Object()->GetOrAdd<MeshCollider>();
    // This pointer aims at the mesh's data but shares ownership of the whole mesh, so the data
    // can't go while the collider holds it.
    if (!_collider->Mesh() && CloudMesh->Mesh)
        _collider->SetMesh(std::shared_ptr<const MeshData>(CloudMesh->Mesh, &CloudMesh->Mesh->Data()));
    _collider->SetEnabled(false);  // only asked where the sun shines through
}

void CloudInstance::SetLightning(bool on) {
    if (!LightningSupport || !CloudMesh) return;
    // Starts from the block that the mesh has and changes one value, so the colours and coverage
    // written by `UpdateProperties` remain.
    PropertyBlock block = CloudMesh->Block();
    block.Set(CloudColors::Lightning, on ? 1.f : 0.f);
    CloudMesh->SetBlock(block);
}

void CloudInstance::UpdateProperties(const Look& look) {
    if (!CloudMesh || !CloudMesh->IsEnabled()) return;
    PropertyBlock block = CloudMesh->Block();
    block.Set(CloudColors::LIGHT_COLOR, look.LightColor);
    block.Set(CloudColors::DARK_COLOR, look.DarkColor);
    block.Set(CloudColors::Light, look.LightIntensity);

    constexpr float All = 2;
    const float closing = CoverageWeight * look.Rain;
    // Rain pulls the coverage towards 2: with 0.8, multiplier 1 and closing 0.5 it becomes 1.4. At
    // closing 1 it is 2, whatever the static preset's multiplier says.
    block.Set(CloudColors::Coverage, Vec2(Lerp(TopCloudCoverage * look.Multiplier, All, closing),
                                          Lerp(HorizonCloudCoverage * look.Multiplier, All, closing)));
    if (UpdateOffset) {
        // The mesh travels with the camera, so the picture is shifted by its position: 500 metres
        // at a scale of 0.001 move it by 0.5. This reads the position, so the mesh must be moved
        // first.
        const Vec3 at = CloudTransform()->Position();
        block.Set(CloudColors::Offset, Vec2(at.x, at.z) * OffsetScale);
    }
    if (UpdateSunDir && _collider) {
        constexpr float Reach = 5000;
        // Where the ray finds no cloud mesh, the sun's former place in the block is left as it
        // was.
        if (const Hit sun = _collider->CastRay(look.Eye, look.ToLight, Reach)) block.Set(CloudColors::Sun, sun.Uv);
    }
    CloudMesh->SetBlock(block);
}

void TavroCloudControl::OnStarted() {
    for (CloudInstance* layer : {&SkyClouds, &AtmosphereClouds}) {
        if (!layer->CloudMesh) Log::Warning("a layer of clouds without a mesh on ", *this);
        layer->Initialize();
    }
    if (Sky) Sky->OnLightining.Add(this, &TavroCloudControl::SetLightning);
}

void TavroCloudControl::SetLightning(bool on) {
    SkyClouds.SetLightning(on);
    AtmosphereClouds.SetLightning(on);
}

float TavroCloudControl::HeightFor(float cameraHeight) const {
    // With a height of 200 and a margin of 100, the layer is level with the camera up to 100, at
    // 175 for a camera at 150, and stays at 200 from there on up.
    const float slowing = InverseLerp(CloudMaxHeight - CloudBlendMargin, CloudMaxHeight, cameraHeight);
    return SmoothStep(cameraHeight, CloudMaxHeight, slowing);
}

void TavroCloudControl::OnLateFrame() {
    const Ref<Camera> camera = Camera::Main();
    if (!camera || !Sky || !DirectionalLight) return;
    const Vec3 eye = camera->Object()->Position();
    const CloudInstance::Look look{
        .LightColor = Sky->CLOUD_LIGHT_COLOR(),
        .DarkColor = Sky->CLOUD_DARK_COLOR(),
        .LightIntensity = DirectionalLight->Intensity,
        .Rain = Sky->RainWeight,
        .Multiplier = Sky->staticPreset ? Sky->staticPreset->CloudCoverageMultiplier : 1,
        .Eye = eye,
        .ToLight = -DirectionalLight->Object()->Forward(),
    };
    if (SkyClouds.CloudMesh) SkyClouds.CloudTransform()->SetPosition({eye.x, HeightFor(eye.y), eye.z});
    if (AtmosphereClouds.CloudMesh) AtmosphereClouds.CloudTransform()->SetPosition({eye.x, CloudMaxHeight, eye.z});
    SkyClouds.UpdateProperties(look);
    AtmosphereClouds.UpdateProperties(look);
}

}  // namespace game
