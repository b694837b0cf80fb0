// What a body costs: built while a scene loads, its levels from afar with it.
#include "content/figures/People.h"
#include "content/hero/Hero.h"

#include <benchmark/benchmark.h>

using namespace content;

static void MakeAPerson(benchmark::State& state) {
    uint64_t seed = 0;
    for (auto _ : state) benchmark::DoNotOptimize(MakeFigure(RandomPerson(++seed)));
}
BENCHMARK(MakeAPerson)->Unit(benchmark::kMillisecond);

static void MakeLevelsFromAfar(benchmark::State& state) {
    uint64_t seed = 0;
    for (auto _ : state) benchmark::DoNotOptimize(FarLevels(RandomPerson(++seed)));
}
BENCHMARK(MakeLevelsFromAfar)->Unit(benchmark::kMillisecond);
