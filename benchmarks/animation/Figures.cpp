// What a crowd costs a frame, bones and their helpers included. 40 figures of three layers must stay below 1.5 ms.
#include "engine/animation/Animator.h"
#include "engine/animation/Cape.h"
#include "engine/timeline/Director.h"
#include "engine/timeline/Tracks.h"

#include <benchmark/benchmark.h>

using namespace engine;
using enum BodyControl;
using enum SideControl;

namespace {

// The pose at time t. Side 1 has its phase shifted by 0.5 against side 0, so arms and feet
// alternate, while trunk and elbows trail the hips and arms by 0.03 and 0.11. Only the swing of
// the arms depends on reach.
Controls Walking(float t, float reach) {
    Controls c;
    c[HipsY] = -7 * Cosine(t);
    c[TrunkY] = 13 * Cosine(t - 0.03f);
    for (int side : {0, 1}) {
        const float phase = t + 0.5f * float(side);
        c.Side(side)[ArmX] = reach * Cosine(phase);
        c.Side(side)[Elbow] = 17 - 10 * Cosine(phase - 0.11f);
        c.Side(side)[Planted] = 1;
        Plant(c.Side(side), 0.2f * Cosine(phase), 20 * Sine(phase));
    }
    return c;
}

// Y rests at 0.5, between the keys 0 and 1, so each of the three layers has two walks to blend
// instead of one to play. Arms works on a part of the body through its mask, and Shudder is added
// on top at half weight.
std::shared_ptr<const StateGraph> Walker() {
    const auto walk = [](float reach) { return Clip(1, [=](float t) { return Walking(t, reach); }); };
    return std::make_shared<const StateGraph>(
        StateGraph{{{"Y", ParameterKind::Float, 0.5f}},
                   {{.Name = "Base", .States = {{"Walk", Along("Y", {{0, walk(10)}, {1, walk(50)}})}}},
                    {.Name = "Arms",
                     .Mask = MaskFrom(HumanBone::UpperChest),
                     .States = {{"Hold", Along("Y", {{0, walk(0)}, {1, walk(90)}})}}},
                    {.Name = "Shudder",
                     .Kind = LayerKind::Additive,
                     .Weight = 0.5f,
                     .States = {{"Hit", Along("Y", {{0, walk(0)}, {1, walk(90)}})}}}}});
}

/// One layer whose pose is worked out in every frame, as flying is.
std::shared_ptr<const StateGraph> Flier() {
    // Reads Y from the figure whenever the pose is asked for, so nothing can be worked out
    // beforehand. With Y at 0.5 the reach is 20.
    const Clip fly(1, [](float t, const Animator& figure) { return Walking(t, 40 * figure.Get("Y")); });
    return std::make_shared<const StateGraph>(
        StateGraph{{{"Y", ParameterKind::Float, 0.5f}}, {{.Name = "Air", .States = {{"Fly", fly}}}}});
}

// The figures hang below Root, so destroying Root in the destructor takes them along. AdvanceAll
// is given no list of figures; ones left behind would weigh on the next benchmark.
struct Crowd {
    Ref<SceneObject> Root = NewObject("crowd");
    std::vector<Ref<Animator>> Figures;

    Crowd(int count, const std::shared_ptr<const StateGraph>& graph) {
        for (int i = 0; i < count; ++i) {
            const Ref<SceneObject> object = NewObject("figure", Root);
            Rig::Build(object, Skeleton::Standard());
            Figures.push_back(object->Add<Animator>());
            Figures.back()->Graph = graph;
            // Each figure starts 0.1 after the one before, so neighbours are at different points
            // of their walk.
            Figures.back()->Advance(float(i) * 0.1f);
        }
    }
    ~Crowd() { DestroyNow(Root); }
};

void Figures(benchmark::State& state, const std::shared_ptr<const StateGraph>& graph) {
    const Crowd crowd(40, graph);
    for (auto _ : state) {
        Animator::AdvanceAll(1 / 60.f, 1 / 60.f);
        Rig::SettleAll();
    }
}
// The capture evaluates Walker() each time it calls the benchmark, but before the timed loop, so
// building the graph isn't measured.
BENCHMARK_CAPTURE(Figures, 40_with_three_blended_layers, Walker())->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Figures, 40_posed_by_a_function, Flier())->Unit(benchmark::kMicrosecond);

void Capes(benchmark::State& state) {
    const Crowd crowd(1, Flier());
    const Ref<SceneObject> hero = crowd.Figures[0]->Object();
    MeshData collar;
    // Lays out the pinned points row by row. Columns are 12 degrees apart starting at -96, so
    // column 8 is at 0 degrees, where x is 0 and z is -0.13: the middle of the back. Each further
    // row is 0.03 lower.
    for (int i = 0; i < Cape::Columns * Cape::PinnedRows; ++i) {
        const float angle = Radians(float(i % Cape::Columns) * 12 - 96);
        collar.Positions.push_back(
            {0.18f * std::sin(angle), 1.5f - 0.03f * float(i / Cape::Columns), -0.13f * std::cos(angle)});
        // Every point hangs with full weight on bone 0, the single bone in the list given to Pin.
        collar.Weights.push_back({{0}, {1}});
    }
    // Moving by minus the bone's resting place undoes that place, which turns the collar's points
    // from the figure's space into the bone's.
    collar.BindPoses = {glm::translate(Mat4(1), -Skeleton::Standard()[HumanBone::UpperChest])};
    NewObject("cape", hero)->Add<Cape>()->Pin(collar, {crowd.Figures[0]->Bone(HumanBone::UpperChest)});
    for (auto _ : state) {
        // 0.2 in each frame of 1/60 s is 12 m/s, so the cape has a moving collar to follow.
        hero->Translate({0, 0, 0.2f});
        Cape::AdvanceAll(1 / 60.f, 1 / 60.f);
    }
}
BENCHMARK(Capes)->Name("Cape/flying")->Unit(benchmark::kMicrosecond);

// Does a single addition, so that its tracks measure the director's work of finding and calling
// clips and not the work of the clip.
struct Plain {
    float Value = 0;
    void Frame(const TrackFrame&, const ClipInput<Plain>& clip) { Value += clip.Weight; }
};

void Sequence(benchmark::State& state) {
    const Crowd crowd(4, Walker());
    const Ref<Director> director = crowd.Root->Add<Director>();
    const auto body = [&](int i) {
        const Clip walk(1, [](float t) { return Walking(t, 20); });
        return BodyTrack("body", crowd.Figures[size_t(i)], {{0, 60, walk}, {50, 110, walk}});
    };
    std::vector<TrackOf<Plain>::Row> rows;
    // 20 clips of 5 seconds end to end, from 0 to 100, so the time chosen below falls among them.
    for (int i = 0; i < 20; ++i) rows.push_back({i * 5.0, i * 5.0 + 5, {}});
    const TrackOf<Plain> plain("plain", rows);
    director->Timeline =
        Timeline(body(0), body(1), body(2), body(3), plain, plain, plain, plain, plain, plain, plain, plain);
    // Between 50 and 60 the two walks of each body overlap. 55 is the middle of that fade, so both
    // have to be worked out and mixed.
    director->SetTime(55);
    director->Play();
    for (auto _ : state) director->Evaluate();
}
BENCHMARK(Sequence)->Name("Sequence/4_bodies_in_a_fade_and_8_tracks_of_20_clips")->Unit(benchmark::kMicrosecond);

}  // namespace
