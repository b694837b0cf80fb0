/*
 * Times the building of navigation meshes, for a city and for one room, and then the use of the
 * city's mesh: looking for the nearest ground and moving people over it. The city's surface is
 * made once and stays for the rest of the run, so a benchmark that asks Navigation has to call
 * City first.
 */
#include "engine/FrameLoop.h"
#include "engine/navigation/NavAgent.h"
#include "engine/scene/SceneObject.h"
#include "tests/engine/navigation/Streets.h"

#include <benchmark/benchmark.h>

using namespace engine;

static const NavPlan& Plan() {
    static const NavPlan plan = Streets(16);
    return plan;
}
static void City() {
    static Ref<SceneObject> city;
    if (city) return;
    city = NewObject("city");
    city->Add<NavSurface>()->SetMesh(NavMesh::Build(Plan()));
}

static void BuildCity(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(NavMesh::Build(Plan()));
}
// Two rounds are fixed because one is long, and the time of all threads counts, so spreading the
// work doesn't make it look cheaper.
BENCHMARK(BuildCity)->Unit(benchmark::kMillisecond)->Iterations(2)->MeasureProcessCPUTime();

static void BuildRoom(benchmark::State& state) {
    NavPlan room;
    // Two triangles that share a diagonal make a floor of 16 by 16. With cells of 0.1 that is 160
    // cells along each side.
    room.Grounds.push_back({{{0, 0, 0}, {0, 0, 16}, {16, 0, 16}, {0, 0, 0}, {16, 0, 16}, {16, 0, 0}}});
    room.Obstacles.push_back({.Outline = Rectangle({4, 4}, {6, 9})});
    room.CellSize = 0.1f;
    for (auto _ : state) benchmark::DoNotOptimize(NavMesh::Build(room));
}
BENCHMARK(BuildRoom)->Unit(benchmark::kMicrosecond);

static Vec3 Anywhere() {
    return {Random::Range(-1150.f, 1150.f), Random::Range(0.f, 100.f), Random::Range(-1150.f, 1150.f)};
}

static void NearestGround(benchmark::State& state) {
    City();
    for (auto _ : state) benchmark::DoNotOptimize(Navigation::NearestPoint(Anywhere(), 200));
}
BENCHMARK(NearestGround);

static void NearestPavement(benchmark::State& state) {
    City();
    // The last argument is a mask with one bit for each kind of ground; this one leaves just the
    // pavement.
    for (auto _ : state) benchmark::DoNotOptimize(Navigation::NearestPoint(Anywhere(), 200, 1 << Pavement));
}
BENCHMARK(NearestPavement);

/// A frame in which 60 people walk; each one gets a new destination about every five seconds.
static void SixtyPeople(benchmark::State& state) {
    City();
    static std::vector<Ref<NavAgent>> people;
    // The people are static and outlive a call, so when the library calls this again to find its
    // number of rounds, none are added. The star below relies on there being pavement within 50 of
    // each point drawn.
    while (people.size() < 60) {
        const Ref<SceneObject> person = NewObject("person");
        person->SetPosition(
            *Navigation::NearestPoint({Random::Range(-70.f, 70.f), 0, Random::Range(-70.f, 70.f)}, 50, 1 << Pavement));
        people.push_back(person->Add<NavAgent>());
    }
    size_t frame = 0;
    for (auto _ : state) {
        // One person in turn every fifth frame: 5 × 60 is 300 frames, or 5 seconds, until the same
        // one is due again.
        if (++frame % 5 == 0)
            people[frame / 5 % people.size()]->SetDestination(
                {Random::Range(-150.f, 150.f), 0, Random::Range(-150.f, 150.f)});
        FrameLoop::Run(1 / 60.);
    }
}
BENCHMARK(SixtyPeople)->Unit(benchmark::kMicrosecond);
