// What the interface costs a frame. Laying out a menu of 300 elements in which one text changed must stay below 0.2
// ms; drawing the look in play at 1280 × 720 takes about 0.5 ms in the software renderer.
#include "benchmarks/Graphics.h"
#include "content/interface/Panel.h"
#include "engine/FrameLoop.h"
#include "engine/core/Text.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ShownInterface.h"

#include <GLES3/gl32.h>
#include <benchmark/benchmark.h>

using namespace engine;

namespace {

struct Menu {
    content::Panel Screen = content::Panel::Screen("menu", 0);
    std::vector<Ref<Text>> Texts;

    Menu() {
        const content::Panel rows = Screen.Column("rows", {}, {.Spacing = 2});
        for (int y = 0; y < 30; ++y) {
            const content::Panel row = rows.Row("row", {content::C, 0, 0, content::Fit, 30}, {.Spacing = 8});
            for (int x = 0; x < 10; ++x)
                Texts.push_back(row.Text("text", {content::C, 0, 0, content::Fit, 30}, Concat("Cell ", y * 10 + x),
                                         content::type::Small));
        }
        Canvas::UpdateAll();
    }
    ~Menu() { DestroyNow(Screen.Object()); }
};

void LayOutAfterOneTextChanged(benchmark::State& state) {
    Menu menu;
    int number = 0;
    for (auto _ : state) {
        menu.Texts[137]->Set(Concat("New ", ++number));  // never seen before: shaped as well
        Canvas::UpdateAll();
    }
}
BENCHMARK(LayOutAfterOneTextChanged)->Unit(benchmark::kMicrosecond);

void LayOutUnchanged(benchmark::State& state) {
    Menu menu;
    for (auto _ : state) Canvas::UpdateAll();
}
BENCHMARK(LayOutUnchanged)->Unit(benchmark::kMicrosecond);

void Gather300Texts(benchmark::State& state) {
    Menu menu;
    for (auto _ : state) ShownInterface::Gather();
}
BENCHMARK(Gather300Texts)->Unit(benchmark::kMicrosecond);

void DrawScreen(benchmark::State& state, const char* scene) {
    Graphics::Open();
    Scene::Load(scene);
    for (int frame = 0; frame < 3; ++frame) FrameLoop::Run(1 / 60.0);
    for (auto _ : state) {
        const double begin = CpuSeconds();
        ShownInterface::Draw();
        glFinish();
        state.SetIterationTime(CpuSeconds() - begin);
        Rendering::FinishCameras();  // gives the frame's memory back
    }
}
BENCHMARK_CAPTURE(DrawScreen, InPlay, "Hud")->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(DrawScreen, Widgets, "Widgets")->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
