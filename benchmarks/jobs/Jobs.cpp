/*
 * Compares filling 100,000 floats in a plain loop with the same work split up by ParallelFor, and
 * times a job with one empty step. Rows go by real time, because the calling thread's own time
 * would leave out what other threads do for it.
 */
#include "engine/jobs/Jobs.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <vector>

using namespace engine;

namespace {

constexpr int Count = 100'000;

float Step(int i) { return std::sqrt(float(i)) * 0.5f; }

void PlainLoop(benchmark::State& state) {
    std::vector<float> results(Count);
    for (auto _ : state) {
        for (int i = 0; i < Count; ++i) results[size_t(i)] = Step(i);
        // Without these two lines the compiler may see that nobody reads the results and drop the
        // loop.
        benchmark::DoNotOptimize(results.data());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(PlainLoop)->Unit(benchmark::kMicrosecond)->UseRealTime();

void LoopOnAllCores(benchmark::State& state) {
    std::vector<float> results(Count);
    // The job writes through a bare pointer into results, so each round has to complete before the
    // next one starts or the vector goes away.
    for (auto _ : state) ParallelFor(Count, 4096, [out = results.data()](int i) { out[i] = Step(i); }).Complete();
}
BENCHMARK(LoopOnAllCores)->Unit(benchmark::kMicrosecond)->UseRealTime();

/// What handing over costs.
void SmallestJob(benchmark::State& state) {
    for (auto _ : state) ParallelFor(1, 1, [](int) {}).Complete();
}
BENCHMARK(SmallestJob)->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace
