// Directors and animators whose clips, markers, events and `Stopped` handlers play, stop, move, switch, copy and
// destroy each other at random. Each clip must hear its calls in order, and nobody is told of an end inside Play.
#include "engine/core/Random.h"
#include "engine/timeline/Director.h"
#include "engine/timeline/Tracks.h"

#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// A fixed seed, so every run throws the same dice and a failure can be repeated.
RandomSource Dice(1);
int Roll(int sides) { return Dice.Range(0, sides); }

std::vector<Ref<Director>> Cast;
// Used as a stack: a clip started by Play may play another director, or the same one, before the
// first call returns.
std::vector<Director*> Beginning;  // those whose Play is running
int ClipsAlive = 0, Ends = 0, Hits = 0;

void Mischief() {
    // Held by value, because a call below may add to Cast and move its entries, or destroy the
    // director.
    const Ref<Director> director = Cast[Roll(int(Cast.size()))];
    if (!director) return;
    const Ref<SceneObject> object = director->Object();
    const Ref<Animator> animator = object->Get<Animator>();
    switch (Roll(18)) {
        case 0:
        case 1:
        case 2:
            Beginning.push_back(director.Raw());
            director->Play();
            Beginning.pop_back();
            break;
        case 3: director->Stop(); break;
        case 4: director->Pause(); break;
        case 5: director->Resume(); break;
        case 6: director->SetTime(Roll(12) * 0.1); break;
        case 7: director->Evaluate(); break;
        case 8: object->SetActive(!object->IsSwitchedOn()); break;
        // A chance of 1 in 8 on top of 1 in 18, so that objects live long enough to get into
        // trouble.
        case 9:
            if (!Roll(8)) Destroy(object);
            break;
        case 10:
            if (!Roll(8)) DestroyNow(object);
            break;
        // Copies an object in whatever state it is, even in the middle of its own calls; the limit
        // keeps copies from multiplying without end.
        case 11:
            if (Cast.size() < 40) Cast.push_back(Instantiate(object)->Get<Director>());
            break;
        case 12: director->AtEnd = Director::Wrap(Roll(3)); break;
        case 13: animator->CrossFade(Roll(2) ? "hit" : "Null", Dice.Range(0.f, 0.3f)); break;
        case 14: animator->Fire("Go"); break;
        case 15:
            if (!Roll(2)) animator->Advance(0.1f);
            break;
        case 16:
            // Same contents at a new address, so the animator has its graph exchanged while it may
            // be in use.
            if (!Roll(4)) animator->Graph = std::make_shared<const StateGraph>(*animator->Graph);
            break;
        default:
            if (!Roll(4)) Ref<SceneObject>()->SetActive(true);  // throws
    }
}

// A clip may go to and fro between Made and On, but it has to be created first and can be
// destroyed only from Made; any other order fails in Pass.
struct Clown {
    enum { Content, Made, On } Stage = Content;
    void Created() { Pass(Content, Made), ++ClipsAlive; }
    void Started() {
        // The stage changes before the mischief, which may lead back into calls on this same clip.
        Pass(Made, On);
        if (!Roll(4)) Mischief();
    }
    void Stopped() {
        Pass(On, Made);
        if (!Roll(4)) Mischief();
    }
    void Destroyed() { Pass(Made, Content), --ClipsAlive; }
    void Pass(int from, decltype(Stage) to) {
        EXPECT_EQ(Stage, from);
        Stage = to;
    }
};

struct Audience : Component {
    void OnStopped(Director& director) {
        EXPECT_FALSE(std::ranges::count(Beginning, &director)) << "told inside Play";
        ++Ends;
        if (!Roll(2)) Mischief();
    }
    void OnMarker() { Mischief(); }
    void OnHit() {
        ++Hits;
        if (!Roll(3)) Mischief();
    }
    void OnFrame() override {
        if (!Roll(3)) Mischief();
    }
    void OnLateFrame() override {
        if (!Roll(3)) Mischief();
    }
};

Ref<SceneObject> Circus() {
    const Ref<SceneObject> object = NewTemplate("circus");
    const auto director = object->Add<Director>();
    const auto audience = object->Add<Audience>();
    const auto animator = object->Add<Animator>();
    const Clip hit = Clip(0.3f, [](float) { return BodyPose(); }).Once().On(0.1f, &Audience::OnHit);
    animator->Graph =
        std::make_shared<const StateGraph>(StateGraph{{{"Go", ParameterKind::Trigger}},
                                                      {{.States = {{"Null"}, {"hit", hit, {}, {"Null", 0.1f}}},
                                                        .Transitions = {{"Null", "hit", 0.1f, Fired("Go")}}}}});
    const Signal mischief(audience.Raw(), &Audience::OnMarker);
    // On the first track two clips overlap from 0.2 to 0.3 and the next two meet at 0.7, so fades
    // and sharp changes both occur.
    director->Timeline = Timeline(TrackOf<Clown>("a", {{0, 0.3, {}}, {0.2, 0.7, {}}, {0.7, 1, {}}}),
                                  BodyTrack("body", animator, {{0.1, 0.6, hit}}), TrackOf<Clown>("b", {{0.1, 1, {}}}),
                                  MarkerTrack("m", {{0, mischief}, {0.5, mischief}}));
    director->Stopped.Wire(audience.Raw(), &Audience::OnStopped);
    return object;
}

}  // namespace

TEST(Chaos, EveryClipHearsItsCallsInOrder) {
    const Ref<SceneObject> circus = Circus();
    for (int frame = 0; frame < 6000; ++frame) {
        std::erase(Cast, nullptr);
        while (Cast.size() < 12) Cast.push_back(Instantiate(circus)->Get<Director>());
        // Frames last 0, 0.05, 0.1, 0.15 or 0.2 s; in those of 0 everything is called without time
        // moving.
        RunFrames(1, float(Roll(5)) * 0.05f);
    }
    for (const Ref<Director>& director : Cast)
        if (director) DestroyNow(director->Object());
    EXPECT_EQ(ClipsAlive, 0);
    // Lower bounds that show the dice did lead to endings and hits, not just to quiet frames.
    EXPECT_GT(Ends, 1000);
    EXPECT_GT(Hits, 1000);
}
