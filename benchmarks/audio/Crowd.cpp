// What a frame of sound costs, mixing included. 300 sources must cost what 32 do.
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioOutput.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/SceneObject.h"

#include <benchmark/benchmark.h>

#include <cmath>

using namespace engine;

namespace {

// A sine of which one period takes about 126 samples (2π / 0.05). Its height of 1000, out of
// 32767, leaves room for many sources to add up.
std::shared_ptr<SoundClip> Hum() {
    Samples samples{.Frames = 44100};
    const std::shared_ptr<int16_t[]> values(new int16_t[samples.Frames]);
    for (size_t i = 0; i < samples.Frames; ++i) values[i] = int16_t(1000 * std::sin(double(i) * 0.05));
    samples.Values = values;
    return std::make_shared<SoundClip>("hum", samples);
}

/// Engines all around somebody who flies over them.
void Engines(benchmark::State& state) {
    AudioOutput::OpenSilent();
    const Ref<SceneObject> root = NewObject("street"), ears = NewObject("ears", root);
    ears->Add<AudioListener>();
    const std::shared_ptr<SoundClip> hum = Hum();
    for (int i = 0; i < state.range(0); ++i) {
        const Ref<SceneObject> car = NewObject("car", root);
        // Rows of 20, 15 apart: x runs from -150 to 135, and 300 engines fill 15 rows with z from
        // -110 to 100.
        car->SetPosition({float(i % 20) * 15 - 150, 0, float(i / 20) * 15 - 110});
        const Ref<AudioSource> engine = car->Add<AudioSource>();
        engine->Resource = hum;
        engine->Positional = engine->Loop = true;
        engine->Pitch = 1 + float(i % 7) * 0.1f;
        engine->Play();
    }
    float time = 0;
    for (auto _ : state) {
        // Circles at a radius of 100 and a height of 20, by one radian a second, so which engines
        // are near keeps changing.
        ears->SetPosition({100 * std::sin(time), 20, 100 * std::cos(time)});
        time += 1 / 60.f;
        AudioOutput::Update(1 / 60.f);
    }
    DestroyNow(root);
    AudioOutput::Close();
}
// Counts the time of the whole process, so mixing on another thread is included. The row with 0
// sources shows the fixed cost.
BENCHMARK(Engines)->Arg(0)->Arg(32)->Arg(300)->Arg(1000)->MeasureProcessCPUTime()->Unit(benchmark::kMicrosecond);

}  // namespace
