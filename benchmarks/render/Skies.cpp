// What sky and weather add to a frame of the city at 1280 × 720: each row has one thing more than `Plain`.
#include "benchmarks/render/Frames.h"
#include "content/sky/Sky.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/sky/CloudSpawner.h"
#include "game/sky/clouds/TavroCloudControl.h"
#include "game/view/effects/TAVROGraphicsEnhancer.h"

using namespace engine;

namespace {

using game::TavroSkyControl;

// Adds nothing: the row that the others are compared with.
void Plain() {}
void CloudLayer() { Scene::First<game::TavroCloudControl>()->SkyClouds.CloudMesh->SetEnabled(true); }
void SunFlare() { TavroSkyControl::Instance()->sunFlare->SetEnabled(true); }
void Colors() { Camera::Main()->Object()->Add<game::TAVROGraphicsEnhancer>()->profile = content::CameraColors(); }
// Like Colors but without automatic exposure, so the difference between the two rows is what that
// exposure costs.
void ColorsOfSteadyEye() {
    Colors();
    Camera::Main()->Object()->Get<game::TAVROGraphicsEnhancer>()->Current().useAutoExposureMode = false;
}
void Night() { TavroSkyControl::SetTimeOfDay(0); }
// Sets the weight to 1 at once, so the measured frames have full rain.
void Rain() {
    TavroSkyControl::Instance()->Rain = true;
    TavroSkyControl::Instance()->RainWeight = 1;
}
// The keyword outlives the scene, which is why DrawSky clears it at its end.
void Snow() {
    content::AddSnow();
    Shader::SetKeyword("SNOW", true);
}
// Brings back the clouds that DrawSky took away with preset -1, and puts the camera at their
// height.
void AmongClouds() {
    game::CloudSpawner::SetPreset(0);
    Camera::Main()->Object()->SetPosition({-900, 780, -700});
}
void InSpace() { Camera::Main()->Object()->SetPosition({0, 2500, 0}); }

// Loads the city afresh for each row and strips it to a plain afternoon, so that a row differs
// from Plain by what its function adds and by nothing left over from the row before.
void DrawSky(benchmark::State& state, void (*add)()) {
    Graphics::Open();
    Scene::Load("City");
    FrameLoop::Run(1 / 60.0);
    Scene::Find("tour")->SetActive(false);
    Camera::Main()->Object()->SetPose({{-520, 118, -420}, FromEuler(4, 232, 0)});  // over the roofs, against the sun
    TavroSkyControl::SetTimeOfDay(15);
    game::CloudSpawner::SetPreset(-1);
    Scene::First<game::TavroCloudControl>()->SkyClouds.CloudMesh->SetEnabled(false);
    TavroSkyControl::Instance()->sunFlare->SetEnabled(false);
    // Has to come after the plain state is set, because several of these functions override it:
    // Night replaces the 15 hours by 0, and InSpace moves the camera.
    add();
    // The camera may just have jumped, so what is drawn is chosen anew before the measuring
    // begins.
    game::GPURendererManager::ForceRender();
    MeasureFrames(state);
    Shader::SetKeyword("SNOW", false);
}
BENCHMARK_CAPTURE(DrawSky, Plain, Plain)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(DrawSky, CloudLayer, CloudLayer)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(DrawSky, SunFlare, SunFlare)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(DrawSky, Colors, Colors)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(DrawSky, ColorsOfSteadyEye, ColorsOfSteadyEye)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(DrawSky, Night, Night)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(DrawSky, Rain, Rain)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(DrawSky, Snow, Snow)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(DrawSky, AmongClouds, AmongClouds)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(DrawSky, InSpace, InSpace)->Apply(InMilliseconds);

}  // namespace
