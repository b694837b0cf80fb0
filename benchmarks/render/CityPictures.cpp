// A frame of the city at 1280 × 720 in the software renderer, with everything on and with the lowest settings: aims are
// 50 and 16.6 ms.
#include "benchmarks/Graphics.h"
#include "engine/FrameLoop.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/city/grid/TavroChunksGlobal.h"

#include <GLES3/gl32.h>
#include <benchmark/benchmark.h>

using namespace engine;

namespace {

/// A row of the option for detail.
struct Detail {
    game::CHUNK_LOD_PROFILE Chunks;
    float Bias;
};
constexpr Detail Lowest{{1, 2, 8, 3}, 0.6f}, Normal{{1, 3, 8, 4}, 0.7f}, Highest{{4, 5, 12, 6}, 1.5f};

void DrawCity(benchmark::State& state, const Detail& detail, bool withShadows) {
    Graphics::Open();
    Scene::Load("City");
    FrameLoop::Run(1 / 60.0);
    if (!withShadows) {
        Quality::Current.Shadows = Light::Edge::None;
        Shader::SetKeyword("CLOUD_SHADOWS_OFF", true);
    }
    game::TavroChunksGlobal::APPLY_LOD_PROFILE(detail.Chunks);
    game::GPURendererManager::OnLODBiasChanged(detail.Bias);
    game::TavroChunksGlobal::Instance->Recalculate_ChuckCollector();
    for (int i = 0; i < 2; ++i) FrameLoop::Run(0.001);
    game::GPURendererManager::ForceRender();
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
BENCHMARK_CAPTURE(DrawCity, HighestDetail, Highest, true)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(40);
BENCHMARK_CAPTURE(DrawCity, Everything, Normal, true)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(40);
BENCHMARK_CAPTURE(DrawCity, LowestSettings, Lowest, false)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(40);

}  // namespace
