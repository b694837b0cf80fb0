// What choosing levels of detail costs while somebody flies through the whole city at 100 m/s: the longest of each of
// the three steps, in milliseconds of the main thread's work. Aim: none above 2.
#include "benchmarks/Graphics.h"
#include "engine/FrameLoop.h"
#include "engine/scene/Scene.h"
#include "game/city/drawing/GPURendererManager.h"
#include "game/city/grid/TavroChunksGlobal.h"

#include <benchmark/benchmark.h>

#include <algorithm>

using namespace engine;
using game::GPURendererManager;

namespace {

double MainThread() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

void FlyThroughCity(benchmark::State& state) {
    Graphics::Open();
    Scene::Load("City");
    FrameLoop::Run(1 / 60.0);
    const Camera& camera = *Camera::Main();
    constexpr float Speed = 100, Interval = 0.06f;  // a turn of all three steps
    GPURendererManager::Callback* const steps[] = {&GPURendererManager::PreRenderLoop_Tick1,
                                                   &GPURendererManager::PreRenderLoop_Tick2,
                                                   &GPURendererManager::PreRenderLoop_Tick3};
    std::array<double, 3> longest{};
    float way = 0;
    for (auto _ : state) {
        way += Speed * Interval;
        // Across the city and back, turning all the time.
        const float angle = way / 90;
        camera.Object()->SetPose(
            {{PingPong(way, 2400) - 1200, 60, 400 * std::sin(way / 700)}, FromEuler(5, Degrees(angle), 0)});
        game::FrustumMath::Extract(GPURendererManager::CameraFrustom, camera);
        GPURendererManager::CamWorldToLocal = glm::inverse(camera.Object()->ToWorldMatrix());
        for (size_t i = 0; i < 3; ++i) {
            const double begin = MainThread();
            (*steps[i])(camera, false);
            longest[i] = std::max(longest[i], MainThread() - begin);
        }
    }
    state.counters["chunks"] = longest[0];
    state.counters["begin_props"] = longest[1];
    state.counters["end_props"] = longest[2];
}
BENCHMARK(FlyThroughCity)->Unit(benchmark::kMillisecond)->Iterations(2000);

/// The frame in which the whole city comes back, as on the way down from space.
void ShowCityAgain(benchmark::State& state) {
    Graphics::Open();
    Scene::Load("City");
    FrameLoop::Run(1 / 60.0);
    for (auto _ : state) {
        GPURendererManager::SET_CULL(true);
        GPURendererManager::PreRenderLoop_Tick1(*Camera::Main(), true);
        GPURendererManager::SET_CULL(false);
        const double begin = MainThread();
        GPURendererManager::PreRenderLoop_Tick1(*Camera::Main(), false);
        state.SetIterationTime((MainThread() - begin) / 1000);
    }
}
BENCHMARK(ShowCityAgain)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(50);

}  // namespace
