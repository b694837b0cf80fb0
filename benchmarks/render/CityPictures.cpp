// A frame of the city at 1280 × 720 in the software renderer, with everything on and with the lowest settings: aims
// are 50 and 16.6 ms.
#include "benchmarks/Graphics.h"
#include "content/city/CityView.h"
#include "engine/FrameLoop.h"
#include "engine/render/Quality.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/render/effects/DepthOfField.h"
#include "engine/render/effects/Sharpen.h"
#include "engine/scene/Scene.h"

#include <GLES3/gl32.h>
#include <benchmark/benchmark.h>

using namespace engine;

namespace {

enum class Effects { None, Usual, All };

void SetEffects(Effects effects) {
    const Ref<SceneObject> camera = Camera::Main()->Object();
    camera->Get<Bloom>()->SetEnabled(effects != Effects::None);
    camera->Get<AntiAliasing>()->SetEnabled(effects != Effects::None);
    if (effects != Effects::All) return;
    camera->Get<AntiAliasing>()->Kind = AntiAliasing::Method::Smaa;
    camera->Add<DepthOfField>();
    camera->Add<Sharpen>();
}

void DrawCity(benchmark::State& state, bool isLowest, Effects effects) {
    Graphics::Open();
    Scene::Load("City");
    FrameLoop::Run(1 / 60.0);
    SetEffects(effects);
    if (isLowest) {
        Quality::Current.Shadows = Light::Edge::None;
        Shader::SetKeyword("CLOUD_SHADOWS_OFF", true);
        const auto city = Scene::First<content::CityView>();
        city->Detail = content::CityDetail::Lowest;
        city->Refresh();
    }
    for (int i = 0; i < 4; ++i) FrameLoop::Run(0.001);
    for (auto _ : state) {
        const double begin = CpuSeconds();
        FrameLoop::Run(0.001);
        glFinish();
        state.SetIterationTime(CpuSeconds() - begin);
    }
    Quality::Current = {};
    Shader::SetKeyword("CLOUD_SHADOWS_OFF", false);
}
void Measure(benchmark::internal::Benchmark* benchmark) {
    benchmark->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(40);
}
BENCHMARK_CAPTURE(DrawCity, Everything, false, Effects::Usual)->Apply(Measure);
BENCHMARK_CAPTURE(DrawCity, EveryEffect, false, Effects::All)->Apply(Measure);
BENCHMARK_CAPTURE(DrawCity, LowestSettings, true, Effects::None)->Apply(Measure);

}  // namespace
