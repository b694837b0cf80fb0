/*
 * Times a city of boxes in three ways: changing it, asking it with rays, boxes and spheres, and
 * moving a capsule or traffic in frames. The city is made on first use and shared by the
 * benchmarks after that. Those that don't need its reference still call City, so that there is
 * something to hit.
 */
#include "engine/FrameLoop.h"
#include "engine/physics/CharacterCapsule.h"
#include "engine/scene/Scene.h"
#include "tests/engine/physics/Crowded.h"

#include <benchmark/benchmark.h>

using namespace engine;

static BoxCity& City() {
    static BoxCity city;
    return city;
}

/// One block of houses goes and comes back; the next question must know.
static void SwitchBlock(benchmark::State& state) {
    BoxCity& city = City();
    size_t next = 0;
    for (auto _ : state) {
        const Ref<SceneObject>& group = city.Groups[next++ % city.Groups.size()];
        group->SetActive(false);
        // A short ray upwards from a height of 500 is cheap in itself. It is there to make the
        // switch take effect, so that this cost falls inside the measured round.
        Physics::CastRay({0, 500, 0}, Up, 1);
        group->SetActive(true);
        Physics::CastRay({0, 500, 0}, Up, 1);
    }
}
BENCHMARK(SwitchBlock)->Unit(benchmark::kMicrosecond);

static void MoveBlock(benchmark::State& state) {
    const Ref<SceneObject>& group = City().Groups[7];
    for (auto _ : state) {
        // The shifts add up: 100 rounds move the block by one metre.
        group->SetPosition(group->Position() + Vec3(0.01f, 0, 0));
        Physics::CastRay({0, 500, 0}, Up, 1);
    }
}
BENCHMARK(MoveBlock)->Unit(benchmark::kMicrosecond);

static void Ray(benchmark::State& state) {
    City();
    const float length = float(state.range(0));
    for (auto _ : state)
        benchmark::DoNotOptimize(Physics::CastRay(
            {Random::Range(-1000.f, 1000.f), Random::Range(1.f, 40.f), Random::Range(-1000.f, 1000.f)},
            Vec3(Random::Range(-1.f, 1.f), Random::Range(-0.1f, 0.1f), Random::Range(-1.f, 1.f)), length));
}
BENCHMARK(Ray)->Arg(2)->Arg(50)->Arg(500);

// The box stays level, as it is turned about the upright axis alone. Drawing the random numbers is
// part of the measured time, here as in the rays and spheres.
static void BoxAhead(benchmark::State& state) {
    City();
    for (auto _ : state)
        benchmark::DoNotOptimize(Physics::CastBox(
            {Random::Range(-1000.f, 1000.f), 1.5f, Random::Range(-1000.f, 1000.f)}, {0.9f, 0.6f, 0.5f},
            AngleAxis(Random::Range(0.f, 360.f), Up), Vec3(Random::Range(-1.f, 1.f), 0, Random::Range(-1.f, 1.f)), 10));
}
BENCHMARK(BoxAhead);

static void SphereAhead(benchmark::State& state) {
    City();
    for (auto _ : state)
        benchmark::DoNotOptimize(
            Physics::CastSphere({Random::Range(-1000.f, 1000.f), 10, Random::Range(-1000.f, 1000.f)}, 0.5f,
                                Vec3(Random::Range(-1.f, 1.f), 0, Random::Range(-1.f, 1.f)), 50));
}
BENCHMARK(SphereAhead);

/// Eight moves, as the hero makes in a frame: on foot, or in flight at 200 m/s.
static void EightMoves(benchmark::State& state) {
    City();
    const Ref<SceneObject> hero = NewObject("hero");
    const Ref<CharacterCapsule> capsule = hero->Add<CharacterCapsule>();
    capsule->SetCenter({0, 0.92f, 0});
    const float speed = float(state.range(0));
    Vec3 way(1, 0, 0.3f);
    for (auto _ : state) {
        const Vec3 before = hero->Position();
        // Eight moves of 1/480 s make one frame of 1/60 s. On foot a pull of 8 downwards keeps the
        // capsule on the ground; in flight there is none.
        for (int i = 0; i < 8; ++i) capsule->Move((way * speed + Vec3(0, speed > 50 ? 0 : -8, 0)) * (1 / 480.f));
        // A free frame covers a little over speed / 60, so less than half of that means something
        // is in the way: at 200 m/s, less than 1.67 m. Turning by 77 degrees, which doesn't divide
        // 360, tries ever new directions instead of a few in a circle.
        if (Distance(before, hero->Position()) < speed / 120) way = AngleAxis(77, Up) * way;
        // Back to the middle before the hero leaves the houses behind and has nothing left to
        // touch.
        if (glm::length(hero->Position()) > 1000) hero->SetPosition({0, speed > 50 ? 5 : 0, 0});
    }
    DestroyNow(hero);
}
BENCHMARK(EightMoves)->Arg(5)->Arg(200)->Unit(benchmark::kMicrosecond);

/// A whole frame with one step: 100 loose bodies and 30 cars on rays.
static void StepTraffic(benchmark::State& state) {
    City();
    static Traffic traffic({0, 0, 1300});
    const Ref<SceneObject> floor = NewObject("floor");
    // A thickness of 1 around a centre at -0.5 puts the top at height 0. Along z the floor reaches
    // from 1250 to 1550, so the traffic at 1300 stands on it.
    floor->SetPosition({0, -0.5f, 1400});
    floor->Add<BoxCollider>()->SetSize({500, 1, 300});
    // Lets the bodies drop and settle first, so that the measured steps show steady traffic.
    for (int i = 0; i < 100; ++i) FrameLoop::Run(Time::Step);
    for (auto _ : state) {
        FrameLoop::Run(Time::Step);
        // Bodies at rest would fall asleep and cost next to nothing, so they are woken after each
        // step.
        traffic.KeepAwake();
    }
}
BENCHMARK(StepTraffic)->Unit(benchmark::kMicrosecond);
