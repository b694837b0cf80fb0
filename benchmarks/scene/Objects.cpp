// What the layer under everything costs, each beside the plainest C++ that does the same work.
#include "engine/FrameLoop.h"
#include "engine/core/Event.h"
#include "engine/core/Routine.h"
#include "engine/scene/Scene.h"

#include <benchmark/benchmark.h>

#include <functional>

using namespace engine;

// Asks for the roots anew each time, because destroying one changes the list. The benchmarks call
// it before and after their work, so that objects of one do not weigh on the frames of the next.
static void Empty() {
    while (!Scene::Roots().empty()) DestroyNow(Scene::Roots().front());
    FrameLoop::Run(0);
}

// ---- calls ----

static void EmptyFrame(benchmark::State& state) {
    // The floor under the other benchmarks that run whole frames: their results contain this too.
    Empty();
    for (auto _ : state) FrameLoop::Run(0);
}
BENCHMARK(EmptyFrame)->Unit(benchmark::kMicrosecond);

// The plain counterpart of WorkingBehaviour: the same sum behind a virtual call, with each object
// allocated by itself.
struct Worker {
    virtual ~Worker() = default;
    // Every result builds on the one before, 0, 1, 2.5, 4.75, so no call can be left out.
    virtual void Work() { Sum += Sum * 0.5f + 1; }
    // One pointer is taken off, since Worker has its own to its virtual table.
    char Others[sizeof(DispatchedBehaviour) - sizeof(void*)]{};  // as large as what it is compared with
    float Sum = 0;
};
struct WorkingBehaviour : DispatchedBehaviour {
    float Sum = 0;
    void UpdateMe() override { Sum += Sum * 0.5f + 1; }
};
// Divide a result by this for the cost of one: 50 µs are 5 ns each.
constexpr int Many = 10'000;

static void PlainVirtualCalls(benchmark::State& state) {
    std::vector<std::unique_ptr<Worker>> workers;
    for (int i = 0; i < Many; ++i) workers.push_back(std::make_unique<Worker>());
    for (auto _ : state)
        for (const auto& worker : workers) worker->Work();
}
BENCHMARK(PlainVirtualCalls)->Unit(benchmark::kMicrosecond);

static void DispatchedBehaviours(benchmark::State& state) {
    Empty();
    for (int i = 0; i < Many; ++i) NewObject("worker")->Add<WorkingBehaviour>();
    // One frame ahead of the measuring takes whatever happens only in the first frame of new
    // objects.
    FrameLoop::Run(0);
    for (auto _ : state) FrameLoop::Run(0);
    Empty();
}
BENCHMARK(DispatchedBehaviours)->Unit(benchmark::kMicrosecond);

// ---- copying ----

struct Wheel : Component {
    // Points at another object of the same tree, so a copy has references within itself to deal
    // with.
    Ref<Wheel> Opposite;
    float Radius = 0.3f;
};
// Has a reference to the root of the tree and a vector with memory of its own, which cannot be
// copied as plain bytes.
struct Lamp : Component {
    Ref<Transform> Holder;
    std::vector<float> Flicker{1, 2, 3};

private:
    void OnCreated() override { Flicker[0] = 0; }
};

// Builds a template of 30 objects, each with a Wheel and a Lamp: 60 components. Every wheel but
// the first refers to the one before it, and every lamp to the body.
static Ref<SceneObject> Vehicle() {
    const Ref<SceneObject> body = NewTemplate("body");
    Ref<Wheel> last;
    for (int i = 0; i < 30; ++i) {
        // Parts 1, 4, 7 and so on hang on the body, the others on the part before them. So 2 is
        // under 1 and 3 under 2, which gives ten short chains of up to three parts.
        const Ref<SceneObject> part = i == 0 ? body : NewObject("part", i % 3 == 1 ? body : last->Object());
        const Ref<Wheel> wheel = part->Add<Wheel>();
        wheel->Opposite = last;
        part->Add<Lamp>()->Holder = body;
        last = wheel;
    }
    return body;
}

static void Copy30ObjectsWith60Components100Times(benchmark::State& state) {
    Empty();
    const Ref<SceneObject> body = Vehicle();
    for (auto _ : state) {
        for (int i = 0; i < 100; ++i) Instantiate(body);
        // Clearing away the 100 copies is not part of what is measured.
        state.PauseTiming();
        Empty();
        state.ResumeTiming();
    }
    // The template has outlived the Empty of every round, as the next one copies it again, so it
    // has to be destroyed by itself.
    DestroyNow(body);
    Empty();
}
BENCHMARK(Copy30ObjectsWith60Components100Times)->Unit(benchmark::kMicrosecond);

// ---- routines ----

struct Waiter : Component {
    // About thirty years, so none of them wakes while it is measured.
    Routine Sleep() { co_await Seconds(1e9); }
    Routine Blink() {
        while (true) co_await NextFrame();
    }
};

// What routines cost a frame in which none of them has anything to do; the next benchmark wakes
// all of them in each frame.
static void RoutinesWaitingForTheirTime(benchmark::State& state) {
    Empty();
    const Ref<Waiter> waiter = NewObject("waiter")->Add<Waiter>();
    for (int i = 0; i < Many; ++i) waiter->StartRoutine(waiter->Sleep());
    for (auto _ : state) FrameLoop::Run(0);
    Empty();
}
BENCHMARK(RoutinesWaitingForTheirTime)->Unit(benchmark::kMicrosecond);

static void RoutinesGoingOnInEveryFrame(benchmark::State& state) {
    Empty();
    const Ref<Waiter> waiter = NewObject("waiter")->Add<Waiter>();
    for (int i = 0; i < Many; ++i) waiter->StartRoutine(waiter->Blink());
    for (auto _ : state) FrameLoop::Run(0);
    Empty();
}
BENCHMARK(RoutinesGoingOnInEveryFrame)->Unit(benchmark::kMicrosecond);

// ---- events ----

struct Listener : Component {
    int Heard = 0;
    void Hear(int what) { Heard += what; }
};

static void PlainFunctionList(benchmark::State& state) {
    std::vector<std::function<void(int)>> list;
    // Has its full size from the start: the functions keep references to its elements, which
    // growing would break.
    std::vector<int> heard(100);
    for (int& h : heard) list.push_back([&h](int what) { h += what; });
    for (auto _ : state)
        for (const auto& call : list) call(1);
}
BENCHMARK(PlainFunctionList);

static void EventWith100Listeners(benchmark::State& state) {
    Empty();
    Event<int> event;
    // Each listener is an object of its own with one component, and each adds to its own number,
    // as in the plain list.
    for (int i = 0; i < 100; ++i) event.Add(NewObject("listener")->Add<Listener>().Raw(), &Listener::Hear);
    for (auto _ : state) event(1);
    Empty();
}
BENCHMARK(EventWith100Listeners);

// ---- looking up ----

struct Sought {
    // Is no Component, so what has it as a base can only be found by asking each component for its
    // type at run time.
    virtual void Found() {}
};
struct Special : Component, Sought {};

// Adds nine components that are not Sought, then the one that is. A search in the order of adding
// has to pass all nine.
static Ref<SceneObject> WithTenComponents() {
    Empty();
    const Ref<SceneObject> object = NewObject("object");
    for (int i = 0; i < 3; ++i) object->Add<Wheel>(), object->Add<Lamp>(), object->Add<Waiter>();
    object->Add<Special>();
    return object;
}

// Goes on after a match, but the match was added last, so stopping there would save next to
// nothing.
static void PlainDynamicCasts(benchmark::State& state) {
    const Ref<SceneObject> object = WithTenComponents();
    for (auto _ : state)
        for (Component* c : object->Components())
            if (auto* found = dynamic_cast<Sought*>(c)) benchmark::DoNotOptimize(found);
    Empty();
}
BENCHMARK(PlainDynamicCasts);

static void GetTheTenthByBaseClass(benchmark::State& state) {
    const Ref<SceneObject> object = WithTenComponents();
    for (auto _ : state) benchmark::DoNotOptimize(object->Get<Sought>());
    Empty();
}
BENCHMARK(GetTheTenthByBaseClass);

static void FindTheLastAmong20000Objects(benchmark::State& state) {
    Empty();
    // 2000 blocks with 9 houses each are 20,000 objects; the only Special is added after them all.
    for (int i = 0; i < 2000; ++i) {
        const Ref<SceneObject> block = NewObject("block");
        for (int j = 0; j < 9; ++j) NewObject("house", block)->Add<Wheel>();
    }
    NewObject("last")->Add<Special>();
    for (auto _ : state) benchmark::DoNotOptimize(Scene::First<Special>());
    Empty();
}
BENCHMARK(FindTheLastAmong20000Objects)->Unit(benchmark::kMicrosecond);

// ---- transforms ----

static void Turn100BonesAndReadThem(benchmark::State& state) {
    Empty();
    std::vector<Ref<SceneObject>> bones{NewObject("bone")};
    // A tree with up to four children to a bone: 1 to 3 hang on bone 0, 4 to 7 on bone 1, and 99
    // on 24, which is under 6, 1 and 0. The parent's index is always the smaller, so it exists
    // already.
    for (int i = 1; i < 100; ++i) bones.push_back(NewObject("bone", bones[size_t(i) / 4]));
    float angle = 0;
    for (auto _ : state) {
        // The angle grows in each round, so no bone is ever given the rotation that it has.
        const Quat turn = AngleAxis(angle += 1, Up);
        // All are turned before the first is read, so each position has to take in the new turns
        // of all the bones above it.
        for (const auto& bone : bones) bone->SetLocalRotation(turn);
        for (const auto& bone : bones) benchmark::DoNotOptimize(bone->Position());
    }
    Empty();
}
BENCHMARK(Turn100BonesAndReadThem)->Unit(benchmark::kMicrosecond);
