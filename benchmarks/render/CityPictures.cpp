// A frame of the city at 1280 × 720 in the software renderer, with everything on and with the lowest settings: aims
// are 50 and 16.6 ms.
#include "benchmarks/render/Frames.h"
#include "engine/render/Quality.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/render/effects/DepthOfField.h"
#include "engine/render/effects/Sharpen.h"
#include "engine/scene/Scene.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/city/grid/TavroChunksGlobal.h"

using namespace engine;

namespace {

enum class Effects { None, Usual, All };

// Fields at the end may be left out of a row: Usual names only chunks and bias and so gets soft
// shadows and the usual effects. The last field has the name of its own type, which is why the
// type is written with ::.
struct Settings {
    game::CHUNK_LOD_PROFILE Chunks;
    float Bias;
    Light::Edge Shadows = Light::Edge::Soft;
    ::Effects Effects = Effects::Usual;
};
// Rows of the option for detail.
constexpr Settings Lowest{{1, 2, 8, 3}, 0.6f, Light::Edge::None, Effects::None}, Usual{{1, 3, 8, 4}, 0.7f},
    EveryEffect{{1, 3, 8, 4}, 0.7f, Light::Edge::Soft, Effects::All}, HighestDetail{{4, 5, 12, 6}, 1.5f};

// Works on the camera of the loaded scene, which must already have bloom and anti-aliasing. None
// switches these two off, Usual leaves them on, and All also changes the method and adds two more
// effects.
void SetEffects(Effects effects) {
    const Ref<SceneObject> camera = Camera::Main()->Object();
    camera->Get<Bloom>()->SetEnabled(effects != Effects::None);
    camera->Get<AntiAliasing>()->SetEnabled(effects != Effects::None);
    if (effects != Effects::All) return;
    camera->Get<AntiAliasing>()->Kind = AntiAliasing::Method::Smaa;
    camera->Add<DepthOfField>();
    camera->Add<Sharpen>();
}

// The collector is recalculated after the profile is applied, so that it works with the new
// distances. ForceRender comes last, when profile and bias are both in place.
void SetDetail(const Settings& settings) {
    game::TavroChunksGlobal::APPLY_LOD_PROFILE(settings.Chunks);
    game::TavroChunksGlobal::Instance()->Recalculate_ChuckCollector();
    game::GPURendererManager::OnLODBiasChanged(settings.Bias);
    game::GPURendererManager::ForceRender();
}

void DrawCity(benchmark::State& state, const Settings& settings) {
    Graphics::Open();
    Scene::Load("City");
    FrameLoop::Run(1 / 60.0);
    SetEffects(settings.Effects);
    SetDetail(settings);
    Quality::Current.Shadows = settings.Shadows;
    Shader::SetKeyword("CLOUD_SHADOWS_OFF", settings.Shadows == Light::Edge::None);
    MeasureFrames(state);
    // Quality and shader keywords belong to the whole program and not to the scene, so they are
    // put back for the benchmark that follows.
    Quality::Current = {};
    Shader::SetKeyword("CLOUD_SHADOWS_OFF", false);
}
// The second word is just the label in the report and the third is the row of settings, so
// Everything runs with Usual.
BENCHMARK_CAPTURE(DrawCity, Everything, Usual)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(DrawCity, EveryEffect, EveryEffect)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(DrawCity, HighestDetail, HighestDetail)->Apply(InMilliseconds);
BENCHMARK_CAPTURE(DrawCity, LowestSettings, Lowest)->Apply(InMilliseconds);

}  // namespace
