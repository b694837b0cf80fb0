/*
 * Measures whole frames in CPU time from CpuSeconds instead of the clock; InMilliseconds has to be
 * applied too, since it makes the library use that time.
 */
#pragma once
#include "benchmarks/Graphics.h"
#include "engine/FrameLoop.h"

#include <GLES3/gl32.h>
#include <benchmark/benchmark.h>

/// Frames of the scene, each until its picture is there.
inline void MeasureFrames(benchmark::State& state) {
    // Four frames go unmeasured, so that work done once after loading doesn't count.
    for (int i = 0; i < 4; ++i) engine::FrameLoop::Run(0.001);
    for (auto _ : state) {
        const double begin = CpuSeconds();
        engine::FrameLoop::Run(0.001);
        glFinish();
        state.SetIterationTime(CpuSeconds() - begin);
    }
}
inline void InMilliseconds(benchmark::internal::Benchmark* benchmark) {
    benchmark->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(40);
}
