// How scenes follow each other, and what outlives them.
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/jobs/Jobs.h"
#include "engine/scene/Application.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"

#include "tests/Journal.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <thread>

using namespace engine;

namespace {

struct Resident : Component {
    static inline Ref<Resident> Famous;  // statics outlive scenes

    static Ref<Resident> New(std::string name) { return NewObject(std::move(name))->Add<Resident>(); }

private:
    void OnCreated() override { Note(Object()->Name + "+"); }
    void OnDestroyed() override {
        Note(Object()->Name + (Scene::Leaving() ? "- leaving" : "-"));
        // The ghost belongs to the scene being left and goes with it, while the child below asks
        // to be kept and lives on in the next one.
        if (Object()->Name == "ghost maker") New("ghost");
        if (Object()->Name == "mother") New("child")->Object()->KeepAcrossScenes();
    }
};

Routine Village() {
    Resident::Famous = Resident::New("smith");
    EXPECT_FALSE(Scene::Find("smith") == Resident::Famous->Object());  // not found before it runs
    co_return;
}

Routine City() {
    for (int i = 0; i < 10; ++i) {
        // Ten are made but only the first stays on, and as OnCreated waits until the scene runs,
        // only "c0+" is ever noted.
        Resident::New("c" + std::to_string(i))->Object()->SetActive(i == 0);
        Scene::SetProgress(float(i + 1) / 10);
        co_await NextFrame();
    }
}

// Atomic because the test's thread writes it while the background job reads it.
std::atomic<bool> HasDocked;

Routine Harbour() {
    co_await Scene::WaitFor(RunInBackground([] {
        // Gives up after 500 rounds of 10 ms, about 5 s, so a test that never sets HasDocked fails
        // with "nobody" instead of hanging.
        for (int i = 0; i < 500 && !HasDocked; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }));
    Resident::New(HasDocked ? "ship" : "nobody");
}

Routine Ruin() {
    Resident::New("wall");
    // Going through an empty reference throws, so the builder breaks off after the wall is made.
    Ref<Resident>()->Object();
    co_return;
}

struct Scenes : testing::Test {
    void SetUp() override {
        Scene::Register("village", Village);
        Scene::Register("city", City);
        Scene::Register("harbour", Harbour);
        Scene::Register("ruin", Ruin);
        EXPECT_TRUE(Scene::Load("village"));
        RunFrames(1);
        EXPECT_EQ(Scene::Name(), "village");
        TakeJournal();
    }
    void TearDown() override {
        while (!Scene::Roots().empty()) DestroyNow(Scene::Roots().front());
        RunFrames(1);
        TakeJournal();
    }
};

}  // namespace

TEST_F(Scenes, ChangeBetweenFramesWithAllHooks) {
    Resident::New("ghost maker");
    Resident::New("mother");
    Resident::New("traveller")->Object()->KeepAcrossScenes();
    EXPECT_TRUE(Resident::Famous);
    const double before = Time::Now();

    EXPECT_TRUE(Scene::Load("city"));
    EXPECT_TRUE(Resident::Famous);  // not inside the call that asks
    TakeJournal();
    RunFrames(1);
    // The ghost, made during the clearing, goes in a further round; traveller and child are kept
    // and so not noted as leaving.
    EXPECT_EQ(TakeJournal(),
              "smith- leaving, ghost maker- leaving, ghost+, mother- leaving, child+, ghost- leaving, c0+");
    EXPECT_FALSE(Resident::Famous);
    EXPECT_FALSE(Scene::Leaving());
    EXPECT_EQ(Scene::Name(), "city");
    EXPECT_TRUE(Scene::Find("traveller") && Scene::Find("child"));
    // Ten from City, of which nine are switched off, plus traveller and child.
    EXPECT_EQ(Scene::All<Resident>(true).size(), 12u);
    EXPECT_GT(Time::Now(), before);
}

TEST_F(Scenes, AreBuiltInSlicesAndHeldBack) {
    EXPECT_FALSE(Scene::Load("atlantis"));
    EXPECT_FALSE(Scene::Load(99));
    EXPECT_FALSE(Scene::LoadInSlices("atlantis").Exists());

    SceneLoad load = Scene::LoadInSlices("city");
    EXPECT_TRUE(load.Exists());
    load.AllowActivation(false);
    RunFrames(3);
    // Held back, the load stands at 0.9 and what it builds stays out of sight: the one Resident
    // found is still smith.
    EXPECT_EQ(load.Progress(), 0.9f);
    EXPECT_EQ(Scene::All<Resident>(true).size(), 1u);
    EXPECT_EQ(TakeJournal(), "");
    load.AllowActivation(true);
    RunFrames(1);
    EXPECT_TRUE(load.IsDone());
    EXPECT_EQ(TakeJournal(), "smith- leaving, c0+");
}

TEST_F(Scenes, GoOnWhileTheNextOneWaitsForLongWork) {
    HasDocked = false;
    const SceneLoad load = Scene::LoadInSlices("harbour");
    RunFrames(3);
    EXPECT_FALSE(load.IsDone());
    HasDocked = true;
    // Makes sure the job has ended, so that a single frame is enough to finish the load.
    WaitForBackground();
    RunFrames(1);
    EXPECT_TRUE(load.IsDone());
    EXPECT_EQ(TakeJournal(), "smith- leaving, ship+");
}

TEST_F(Scenes, ALaterOneTakesThePlaceOfAnother) {
    SceneLoad dropped = Scene::LoadInSlices("city");
    dropped.AllowActivation(false);
    RunFrames(1);
    Scene::Load("ruin");  // fails half way: what there is, is shown
    RunFrames(1);
    EXPECT_EQ(TakeJournal(), "smith- leaving, wall+");
    dropped.AllowActivation(true);
    RunFrames(2);
    EXPECT_FALSE(dropped.IsDone());
    EXPECT_EQ(Scene::Name(), "ruin");
}

TEST_F(Scenes, TheProgramTellsOfItsBeginningAndItsEnd) {
    // The fixture has already shown a scene, so the program is ended and begun anew to get a first
    // scene again.
    FrameLoop::Quit();
    Application::Begin();
    TakeJournal();
    const auto before = Application::BeforeFirstScene.Add([] { Note("before"); });
    const auto after = Application::AfterFirstScene.Add([] { Note("after"); });
    // Famous still being set shows that OnQuit is raised before the objects go, even those kept
    // across scenes.
    const auto quit = Application::OnQuit.Add([] { Note(Resident::Famous ? "quit" : "too late"); });

    Scene::Load("village");
    RunFrames(1);
    Scene::Load("village");
    RunFrames(1);
    Resident::Famous->Object()->KeepAcrossScenes();
    Scene::LoadInSlices("city");  // dropped without a word
    FrameLoop::Quit();
    // Only the first of the two loads is framed by "before" and "after".
    EXPECT_EQ(TakeJournal(), "before, smith+, after, smith- leaving, smith+, quit, smith- leaving");

    // These events outlive the test, so a handler left behind would write into other journals.
    Application::BeforeFirstScene.Remove(before);
    Application::AfterFirstScene.Remove(after);
    Application::OnQuit.Remove(quit);
    Application::Begin();
}

// ---- resources ----

namespace {
struct Suit : DataAsset {
    int Worn = 0;
};
struct Song : DataAsset {};
int Made;
}  // namespace

TEST(Resources, AreMadeOnceAndShared) {
    Resources::Register("suits/red", [] {
        ++Made;
        return std::make_shared<Suit>();
    });
    AssetRequest<Suit> later = Resources::LoadLater<Suit>("suits/red");
    const AssetRequest<Suit> missing = Resources::LoadLater<Suit>("suits/blue");
    EXPECT_EQ(Made, 0);
    // Made at once for this call; the request pending since before gets the same object, as Worn
    // shows.
    Resources::Load<Suit>("suits/red")->Worn = 3;
    EXPECT_FALSE(later.IsDone());
    RunFrames(1);
    EXPECT_TRUE(later.IsDone() && missing.IsDone());
    EXPECT_EQ(later.Asset()->Worn, 3);
    // An unknown name ends as done but empty, and a known one asked for as the wrong type gives
    // nothing either.
    EXPECT_FALSE(missing.Asset());
    EXPECT_FALSE(Resources::Load<Song>("suits/red"));
    EXPECT_EQ(Made, 1);
}

// ---- time ----

TEST(Time, StepsKeepPaceWithFrames) {
    struct Case {
        int Frames;
        double Length;
        float Scale;
        int Steps;
    };
    // Steps are frames times length times scale over a step of 0.02 s: 100 frames of 1/30 s at
    // half speed give 1.67 s, or 83. One long frame is cut to 0.25 s, or 12.
    for (const Case& c : {Case{500, 0.02, 1, 500},
                          {600, 1 / 60., 1, 500},
                          {100, 1 / 30., 0.5f, 83},
                          {10, 0.1, 0, 0},
                          {1, 5, 1, 12 /* a quarter of a second */}}) {
        Time::Scale = c.Scale;
        const uint32_t before = Time::StepNumber();
        for (int i = 0; i < c.Frames; ++i) FrameLoop::Run(c.Length);
        Time::Scale = 1;
        // A row's time need not be a whole number of steps, so the count may be one off.
        EXPECT_NEAR(int(Time::StepNumber() - before), c.Steps, 1) << c.Length;
    }
}

namespace {
// Last is shared by steps and frames, so a clock that ran back on the way from one to the other
// would fail.
struct Watcher : Component {
    double Last = 0, UnscaledLast = 0, Sum = 0, UnscaledSum = 0;
    void OnPhysicsStep() override {
        EXPECT_GE(Time::Now(), Last);
        EXPECT_GE(Time::UnscaledNow(), UnscaledLast);
        EXPECT_EQ(Time::Delta(), Time::Step);
        Last = Time::Now(), UnscaledLast = Time::UnscaledNow();
        Sum += Time::Delta(), UnscaledSum += Time::UnscaledDelta();
    }
    void OnFrame() override {
        EXPECT_GE(Time::Now(), Last);
        EXPECT_GE(Time::UnscaledNow(), UnscaledLast);
        Last = Time::Now(), UnscaledLast = Time::UnscaledNow();
    }
};
}  // namespace

TEST(Time, NoClockGoesBackInOrOutOfSteps) {
    const Ref<Watcher> watcher = NewObject("watcher")->Add<Watcher>();
    Time::Scale = 0.5f;
    for (int i = 0; i < 300; ++i) FrameLoop::Run(1 / 60.);
    Time::Scale = 1;
    // 300 frames of 1/60 s are 5 s, halved to 2.5 s of game time; the margins are one and a half
    // steps.
    EXPECT_NEAR(watcher->Sum, 2.5, 0.03);
    EXPECT_NEAR(watcher->UnscaledSum, 5, 0.06);
    DestroyNow(watcher->Object());
    RunFrames(1);
}
