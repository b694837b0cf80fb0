// The rules of a director, by the order of its calls. A frame lasts 0.1 s; noted times are in tenths.
#include "engine/core/Time.h"
#include "engine/timeline/Director.h"
#include "engine/timeline/Tracks.h"

#include "tests/Journal.h"
#include "tests/Near.h"

using namespace engine;

namespace {

// Rounds, because times added up from steps of 0.1 s can fall just short and would be cut to the
// tenth below.
std::string Tenths(double seconds) { return std::to_string(int(std::lround(seconds * 10))); }

struct NotedClip {
    std::string Name;
    void Created() { Note("+" + Name); }
    void Started() { Note(Name + " starts"); }
    void Stopped() { Note(Name + " stops"); }
    void Destroyed() { Note("-" + Name); }
};
// Frame is noted only when Verbose; the text is the time, then each clip that counts with its
// weight in percent, as in "2 a50 b50".
struct NotedMixer {
    static inline bool Verbose = false;
    void Frame(const TrackFrame& frame, std::span<ClipInput<NotedClip>> clips) {
        if (!Verbose) return;
        std::string text = Tenths(frame.Time) + (frame.Playing ? "" : " held");
        for (const auto& clip : clips)
            if (clip.Weight > 0.001f)
                text += " " + clip.Clip.Name + std::to_string(int(std::lround(clip.Weight * 100)));
        Note(text);
    }
    void Paused() { Note("mixer paused"); }
    void Stopped() { Note("mixer stops"); }
    void Destroyed() { Note("-mixer"); }
};
using NotedTrack = TrackOf<NotedClip, NotedMixer>;

/// What happens within a frame: among the per-frame calls, or after the step of animation.
struct Calls : Component {
    std::function<void()> Early, Late;
    void OnFrame() override {
        // The call is taken out before it runs, so it happens once, and a new one set meanwhile is
        // kept for the next frame.
        if (auto call = std::exchange(Early, nullptr)) call();
    }
    void OnLateFrame() override {
        if (auto call = std::exchange(Late, nullptr)) call();
    }
};

struct Audience : Component {
    bool PlaysAgain = false;
    void OnStopped(Director& director) {
        Note("stopped at " + Tenths(director.Time()));
        // Reset before playing, or every later end would start another round.
        if (std::exchange(PlaysAgain, false)) director.Play(), Note("plays again");
    }
};

// Builds a director with two clips and three markers, a listener for its end, and a separate
// object whose calls happen inside a frame. Early and Late set such a call and run the one frame
// that makes it.
class Directors : public testing::Test {
protected:
    void SetUp() override {
        Stage = NewObject("sequence");
        Sequence = Stage->Add<Director>();
        Viewer = Stage->Add<Audience>();
        Now = NewObject("calls")->Add<Calls>();
        Sequence->Timeline = TwoClips();
        Sequence->Stopped.Add(Viewer.Raw(), &Audience::OnStopped);
        // Static, so a test that switched it on would leave it on for the next.
        NotedMixer::Verbose = false;
        // Tearing down a director that still plays writes to the journal after the test's last
        // look.
        Journal.clear();
    }
    void TearDown() override {
        if (Stage) DestroyNow(Stage);
        DestroyNow(Now->Object());
    }

    Signal Tell(const char* what) {
        return {Now.Raw(), [what] { Note(what); }};
    }
    Timeline TwoClips() {
        // Clip b begins exactly where a ends, at 0.2, with a marker at that same moment; the order
        // of the three is what the tests pin down.
        return Timeline(NotedTrack("a", {{0, 0.2, {"a"}}, {0.2, 0.4, {"b"}}}),
                        MarkerTrack("m", {{0, Tell("m0")}, {0.2, Tell("m2")}, {0.4, Tell("m4")}}));
    }
    void Early(std::function<void()> call) { Now->Early = std::move(call), RunFrames(1); }
    void Late(std::function<void()> call) { Now->Late = std::move(call), RunFrames(1); }
    void NoteWhetherItPlays() { Note(Sequence->IsPlaying() ? "late: plays" : "late: stopped"); }

    Ref<SceneObject> Stage;
    Ref<Director> Sequence;
    Ref<Audience> Viewer;
    Ref<Calls> Now;
};

constexpr const char* Ends = "b stops, mixer stops, -a, -b, -mixer, stopped at 4";
constexpr const char* Begins = "+a, +b, a starts, m0";

}  // namespace

TEST_F(Directors, PlayToTheEnd) {
    Early([&] { Sequence->Play(), Note("after"); });
    EXPECT_EQ(TakeJournal(), std::string(Begins) + ", after") << "its beginning shows at once, for this whole frame";
    // The frame in which Play is called shows time 0; time moves from the next frame on.
    EXPECT_EQ(Sequence->Time(), 0);
    RunFrames(2);
    EXPECT_EQ(TakeJournal(), "a stops, b starts, m2") << "what ends is told first";
    RunFrames(1);
    // Time was 0.3, so this frame reaches the end at 0.4 but does not yet stop.
    Late([&] { NoteWhetherItPlays(); });
    EXPECT_EQ(TakeJournal(), "m4, late: plays") << "the last frame keeps its clip and plays on for the late calls";
    Time::Scale = 0;
    RunFrames(3);
    EXPECT_TRUE(Sequence->IsPlaying()) << "a paused game holds the last frame too";
    Time::Scale = 1;
    RunFrames(1);
    EXPECT_EQ(TakeJournal(), Ends) << "all is torn down before it is told";
    EXPECT_EQ(Sequence->Time(), 0.4) << "the time stays";
    Sequence->Play();
    EXPECT_EQ(TakeJournal(), Begins) << "and begins at 0 again";
}

TEST_F(Directors, StopWhenAsked) {
    Early([&] { Sequence->Play(); });
    // The second frame brought the time to 0.1, hence "stopped at 1"; all notes of the end come
    // before "after".
    Late([&] { TakeJournal(), Sequence->Stop(), Note("after"); });
    EXPECT_EQ(TakeJournal(), "a stops, mixer stops, -a, -b, -mixer, stopped at 1, after")
        << "done when it returns, also in a late call";

    Sequence->Play();
    RunFrames(1);
    Sequence->Pause();
    RunFrames(2);
    TakeJournal();
    Sequence->Stop();
    EXPECT_EQ(TakeJournal(), "a stops, mixer stops, -a, -b, -mixer, stopped at 1") << "from a pause too";

    Sequence->Play();
    TakeJournal();
    // The clips are torn down as after Stop, but the Stopped event is not raised, so "stopped at"
    // is missing below.
    Stage->SetActive(false);
    EXPECT_EQ(TakeJournal(), "a stops, mixer stops, -a, -b, -mixer") << "switched off, nobody is told";
}

TEST_F(Directors, PlayAgainInsideStopped) {
    Early([&] { Sequence->Play(); });
    RunFrames(4);
    TakeJournal();
    Viewer->PlaysAgain = true;
    Late([&] { EXPECT_EQ(Sequence->Time(), 0) << "its beginning shows for a whole frame"; });
    EXPECT_EQ(TakeJournal(), std::string(Ends) + ", " + Begins + ", plays again");
}

TEST_F(Directors, HoldAndPause) {
    Sequence->AtEnd = Director::Wrap::Hold;
    Sequence->Play();
    RunFrames(9);
    EXPECT_EQ(TakeJournal(), std::string(Begins) + ", a stops, b starts, m2, m4");
    EXPECT_TRUE(Sequence->IsPlaying());
    Sequence->AtEnd = Director::Wrap::None;
    RunFrames(1);
    EXPECT_EQ(TakeJournal(), Ends) << "it holds until it need not";

    NotedMixer::Verbose = true;
    Sequence->Play();
    RunFrames(1);
    TakeJournal();
    Sequence->Pause();
    RunFrames(1);
    Sequence->Play();
    RunFrames(1);
    // Paused at 0.1, the frame still calls the mixer with a at full weight; after Play the time
    // goes on to 0.2 rather than from 0.
    EXPECT_EQ(TakeJournal(), "mixer paused, 1 held a100, a stops, b starts, 2 b100, m2")
        << "a pause keeps what is shown, and Play goes on";
}

TEST_F(Directors, MovedInTime) {
    Sequence->SetTime(0.3);
    Early([&] { Sequence->Play(); });
    EXPECT_EQ(TakeJournal(), "+a, +b, b starts, m0, m2") << "a late start tells the markers before it";
    Sequence->SetTime(0.1);
    EXPECT_EQ(Sequence->Time(), 0.1) << "the time reads back as set";
    // From 0.1 this frame reaches 0.2, where b belongs again, so no clip changes and only m2 is
    // told.
    RunFrames(1);
    EXPECT_EQ(TakeJournal(), "m2") << "after a jump back what is passed again is told again";
    Sequence->SetTime(0.05);
    Sequence->Evaluate();
    EXPECT_EQ(TakeJournal(), "b stops, a starts") << "shown by hand, markers wait";
    Sequence->Stop();

    Early([&] { Sequence->Play(); });
    TakeJournal();
    // Two jumps without a frame in between; the frames then go from 0.25 to 0.35 and to the end,
    // so m2 at 0.2 is not passed by playing.
    Sequence->SetTime(0.2);
    Sequence->SetTime(0.25);
    RunFrames(2);
    EXPECT_EQ(TakeJournal(), "a stops, b starts, m4") << "a jump forward leaves markers out";
    Sequence->SetTime(0);
    RunFrames(1);
    EXPECT_EQ(TakeJournal(), "b stops, a starts, m0")
        << "set back after its last frame it goes on; a marker at that time is told";
}

TEST_F(Directors, WithoutLengthItLastsOneFrame) {
    Sequence->Timeline = Timeline(MarkerTrack("m", {{0, Tell("m0")}}));
    // Set directly, as Early runs the one frame in which both calls happen.
    Now->Late = [&] { NoteWhetherItPlays(); };
    Early([&] { Sequence->Play(); });
    EXPECT_EQ(TakeJournal(), "m0, late: plays");
    RunFrames(1);
    EXPECT_EQ(TakeJournal(), "stopped at 0");
}

TEST_F(Directors, LoopTellsEachMarkerOnceALap) {
    Sequence->AtEnd = Director::Wrap::Loop;
    Sequence->Play();
    TakeJournal();
    // Four frames reach 0.4 and tell m4 with b still shown; the fifth begins the next lap and
    // tells m0.
    RunFrames(5);
    EXPECT_EQ(TakeJournal(), "a stops, b starts, m2, m4, b stops, a starts, m0");

    Sequence->Stop();
    Sequence->Timeline = Timeline(NotedTrack("a", {{0, 0.4, {"a"}}}),
                                  MarkerTrack("m", {{0.4, Signal(Sequence.Raw(), &Director::Pause)}}));
    NotedMixer::Verbose = true;
    Sequence->Play();
    // The marker at 0.4 pauses the director in the fourth frame, at the very end of the lap.
    RunFrames(4);
    TakeJournal();
    RunFrames(1);
    EXPECT_EQ(TakeJournal(), "4 held a100") << "held at the end of a lap it still shows";
}

TEST_F(Directors, OverlappingClipsFade) {
    Sequence->Timeline = Timeline(NotedTrack("a", {{0, 0.3, {"a"}}, {0.1, 0.5, {"b"}, {.EaseOut = 0.2}}}));
    NotedMixer::Verbose = true;
    Sequence->Play();
    RunFrames(5);
    // Between 0.1 and 0.3 the weights cross: b starts at 0.1 with weight 0 and is left out, and at
    // 0.2 both have 50. Its ease-out of 0.2 makes 50 at 0.4 and nothing at 0.5.
    EXPECT_EQ(TakeJournal(), "+a, +b, a starts, 0 a100, b starts, 1 a100, 2 a50 b50, a stops, 3 b100, 4 b50, 5");
}

namespace {

// Asks its director to stop while Play is still starting clips; the end is put off until Play has
// returned.
struct StopsItsDirector {
    Ref<Director> What;
    void Started() { What->Stop(), Note("asked"); }
    void Stopped() { Note("told"); }
};
struct Stumbles {
    void Started() { Ref<SceneObject>()->SetActive(true); }  // throws
};
struct Lens : Component {
    float Angle = 60;
};
struct Waiter : Component, MarkerReceiver {
    void OnMarker(const Marker& marker, Director&) override {
        Note(*marker.As<std::string>() + " for " + Object()->Name);
    }
};

}  // namespace

TEST_F(Directors, StoppedByItsOwnClip) {
    Sequence->Timeline = Timeline(TrackOf<StopsItsDirector>("x", {{0, 1, {Sequence}}}));
    Early([&] { Sequence->Play(), Note("Play returned"); });
    EXPECT_EQ(TakeJournal(), "asked, Play returned, told, stopped at 0") << "nobody is told inside Play";
}

TEST_F(Directors, OneClipInTroubleLeavesTheOthersAlone) {
    // The throwing clip comes first, so the noted one is only reached if the error is kept to its
    // own clip.
    Sequence->Timeline = Timeline(TrackOf<Stumbles>("x", {{0, 1, {}}}), NotedTrack("a", {{0, 1, {"a"}}}));
    Sequence->Play();
    EXPECT_EQ(TakeJournal(), "+a, a starts");
}

TEST_F(Directors, MarkersReachTheBoundObjectOrTheDirectors) {
    const Ref<Waiter> waiter = NewObject("table 4", Stage)->Add<Waiter>();
    Stage->Add<Waiter>();
    Sequence->Timeline = Timeline(TrackOf<NoClip>("orders", waiter, {}, {{0, std::string("tea")}}),
                                  MarkerTrack("all", {{0, std::string("music")}}));
    Sequence->Play();
    // A marker on a bound track goes to that object alone, one on a free track to the director's
    // own; tea is not told to the Waiter on the stage.
    EXPECT_EQ(TakeJournal(), "tea for table 4, music for sequence");
}

TEST_F(Directors, ACopyPlaysWithItsOwnThings) {
    struct Lamp {
        Ref<SceneObject> Light;
        void Started() { Light->SetActive(false); }
    };
    // A field of a clip, a track's binding, a signal's target and a lambda's capture all name
    // objects of the template; in the copy each has to lead to the copy's own.
    const Ref<SceneObject> scene = NewTemplate("scene"), light = NewObject("light", scene),
                           door = NewObject("door", scene);
    NewObject("peephole", door)->Add<Lens>();
    // clang-format off
    scene->Add<Director>()->Timeline = Timeline(
        TrackOf<Lamp>("lamp", {{0, 1, {light}}}),
        ActTrack<SceneObject>("door", door, {{0, 1, [](SceneObject& o, float t) { o.SetLocalPosition({0, t, 0}); }}}),
        ActTrack<Lens>("lens", door, {{0, 1, [](Lens& lens, float t) { lens.Angle = 60 - 100 * t; }}}),
        MarkerTrack("m", {{0, Signal(door.Raw(), [door] { door->SetLocalScale(3); })}}));
    // clang-format on
    const Ref<SceneObject> copy = Instantiate(scene);
    const Ref<Director> director = copy->Get<Director>();
    director->Play();
    RunFrames(3);
    EXPECT_FALSE(copy->Children()[0]->IsSwitchedOn());
    // Three frames of a clip lasting 1 s give t = 0.3, hence a height of 0.3 and an angle of 60 -
    // 30 = 30.
    ExpectNear(copy->Children()[1]->LocalPosition(), {0, 0.3f, 0});
    ExpectNear(copy->Children()[1]->LocalScale(), Vec3(3));
    EXPECT_NEAR(copy->InChildren<Lens>()[0]->Angle, 30, 0.01f) << "it looks below the bound object";
    EXPECT_TRUE(light->IsSwitchedOn());
    ExpectNear(door->LocalScale(), Vec3(1));
    EXPECT_NE(director->Timeline.Tracks[0]->Id(), scene->Get<Director>()->Timeline.Tracks[0]->Id());
    DestroyNow(copy);
}

TEST_F(Directors, BodiesFollowTheirTrackAndRaiseEvents) {
    struct Walker : Component {
        void Step() { Note("step"); }
    };
    const auto turn = [](float degrees) {
        return [=](float) {
            BodyPose pose;
            pose[HumanBone::Spine] = AngleAxis(degrees, Up);
            return pose;
        };
    };
    const Ref<Animator> hero = NewObject("hero", Stage)->Add<Animator>();
    hero->Object()->Add<Walker>();
    // The animator's own state bends the spine by 10 degrees, which tells it apart from the
    // track's 50 and 90.
    hero->Graph = std::make_shared<const StateGraph>(StateGraph{{}, {{.States = {{"Idle", Clip(1, turn(10))}}}}});
    // clang-format off
    Sequence->Timeline = Timeline(BodyTrack("hero", hero, {
        {0,     0.4,    {Clip(0.2f, turn(50)).On(0.05f, &Walker::Step), [](float t) { return Pose{{0, 0, t}}; }}},
        {0.2,   0.6,    Clip(1, turn(90))},
    }));
    // clang-format on
    const auto spine = [&] { return Angle(hero->Pose()[HumanBone::Spine], NoRotation); };
    Early([&] { Sequence->Play(); });
    EXPECT_NEAR(spine(), 50, 0.1f) << "shown over what the animator gives, from the first frame on";
    RunFrames(3);
    // At 0.3 the overlap from 0.2 to 0.4 is half over: (50 + 90) / 2 = 70. The offset of 0.3 is
    // halved likewise, to 0.15.
    EXPECT_NEAR(spine(), 70, 1) << "an overlap is a cross-fade";
    ExpectNear(hero->Object()->LocalPosition(), {0, 0, 0.15f}, 0.001f);
    // The clip of 0.2 s repeats, so its event at 0.05 comes again at 0.25.
    EXPECT_EQ(TakeJournal(), "step, step");
    RunFrames(3);
    // At 0.6 the last clip is still held for its final frame.
    EXPECT_NEAR(spine(), 90, 0.1f);
    RunFrames(1);
    EXPECT_NEAR(spine(), 10, 0.1f) << "then its own movement shows again";
}
