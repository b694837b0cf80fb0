// When hooks run, in which order, and what happens when they switch, destroy and spawn in the middle of it.
#include "engine/FrameLoop.h"
#include "engine/core/Event.h"
#include "engine/core/Time.h"
#include "engine/scene/CallOrder.h"
#include "engine/scene/OnlyOne.h"
#include "engine/scene/Scene.h"

#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// The default of 0.02 s brings exactly one physics step in these tests, and 0 brings none.
void Frame(double seconds = 0.02) { FrameLoop::Run(seconds); }

/// Tells of its hooks, and does what a test wants in them.
struct Teller : Component {
    Delegate<void(Teller&)> InCreated, InEnabled, InStarted, InFrame, InDestroyed;

    // Notes first and reacts afterwards, so a hook's own entry stands before whatever its reaction
    // sets off. Object "a" with "+" gives "a+".
    void Tell(const char* what, const Delegate<void(Teller&)>& then = {}) {
        Note(Object()->Name + what);
        if (then) then(*this);
    }

private:
    void OnCreated() override { Tell("+", InCreated); }
    void OnEnabled() override { Tell("on", InEnabled); }
    void OnStarted() override { Tell("!", InStarted); }
    void OnPhysicsStep() override { Tell("p"); }
    void OnFrame() override { Tell("f", InFrame); }
    void OnLateFrame() override { Tell("l"); }
    void OnDisabled() override { Tell("off"); }
    void OnDestroyed() override { Tell("-", InDestroyed); }
};

Ref<Teller> New(const char* name, Ref<SceneObject> parent = nullptr) { return NewObject(name, parent)->Add<Teller>(); }
// The hooks' lambdas capture nothing and reach their target through this. It is a Ref, so it turns
// false once the object is gone.
Ref<SceneObject> Other;  // what hooks act on

// Notes whether Instance already names it inside its own OnCreated.
struct Sea : Component, OnlyOne<Sea> {
    void OnCreated() override { Note(Instance() == Ref<Sea>(this) ? "known" : "unknown"); }
};
// Unlike Sea, it asks whether there is one already and then destroys itself.
struct Clock : Component, OnlyOne<Clock> {
    void OnCreated() override {
        if (IsSurplus()) Destroy(Ref<Component>(this));
    }
};

struct Life : testing::Test {
    void TearDown() override {
        while (!Scene::Roots().empty()) DestroyNow(Scene::Roots().front());
        Frame(0);
        // Destroying the roots writes entries as well; they are thrown away so that the next test
        // starts with an empty journal.
        TakeJournal();
    }
};

}  // namespace

// Creating and enabling happen at once inside Add, while OnStarted waits for the next frame and
// precedes even the physics step. With a time scale of 0 the physics step falls away, but the
// frame and late calls go on.
TEST_F(Life, FirstFrameCallsComeBeforeAllOthers) {
    New("a");
    EXPECT_EQ(TakeJournal(), "a+, aon");
    Frame();
    EXPECT_EQ(TakeJournal(), "a!, ap, af, al");
    Time::Scale = 0;
    Frame();
    Time::Scale = 1;
    EXPECT_EQ(TakeJournal(), "af, al");
}

TEST_F(Life, HooksWaitForTheFirstActivation) {
    const auto parent = NewObject("parent");
    parent->SetActive(false);
    const auto a = New("a", parent);
    New("b", parent);
    Frame();
    EXPECT_EQ(TakeJournal(), "");
    parent->SetActive(true);
    // Each component is created and enabled before the next one's turn; it isn't all creations
    // first and then all enablings.
    EXPECT_EQ(TakeJournal(), "a+, aon, b+, bon");
    a->SetEnabled(false);
    Frame();
    // Switched off before its first frame, "a" never gets its OnStarted.
    EXPECT_EQ(TakeJournal(), "aoff, b!, bp, bf, bl");
    parent->SetActive(false);
    Destroy(parent);
    Frame();
    // Only "b" reports off, since "a" was disabled already. Both were created, so both get their
    // OnDestroyed.
    EXPECT_EQ(TakeJournal(), "boff, a-, b-");
}

// One activation runs through four siblings that interfere. "b" is switched off by "a" before its
// turn and leaves no entry. "c" and "d" are already enabled when they disable or destroy
// themselves, so their off follows at once, and for "d" the end too.
TEST_F(Life, WhatAHookSwitchesOffBeforeItsTurnIsNotCreated) {
    const auto parent = NewObject("parent");
    parent->SetActive(false);
    New("a", parent)->InCreated = [](Teller&) { Other->SetActive(false); };
    Other = New("b", parent)->Object();
    New("c", parent)->InEnabled = [](Teller& self) { self.SetEnabled(false); };
    New("d", parent)->InEnabled = [](Teller& self) { DestroyNow(self.Object()); };
    parent->SetActive(true);
    EXPECT_EQ(TakeJournal(), "a+, aon, c+, con, coff, d+, don, doff, d-");
    Frame();
    EXPECT_EQ(TakeJournal(), "a!, ap, af, al");
}

TEST_F(Life, DestroyingTakesEffectAtTheEndOfTheFrame) {
    const auto a = New("a"), b = New("b");
    Frame();
    TakeJournal();
    Other = b->Object();
    a->InFrame = [](Teller& self) {
        Destroy(Other);
        Destroy(self.Object());
        EXPECT_TRUE(Other->IsActive());
        New("late");                  // lives on
        New("under", self.Object());  // goes too, before it started
    };
    a->InDestroyed = [](Teller&) { EXPECT_EQ(Other->Name, "b"); };  // all that goes can be read
    // Spawns while the destroying is under way. The newcomer belongs to an object that is going,
    // so it is created, enabled and then taken down in the same frame, after all the others.
    b->InDestroyed = [](Teller& self) { New("last", self.Object()); };
    Frame();
    // "late" comes too late for the frame call but is started before the late calls and takes part
    // in them. At the end, everything that goes is disabled first, and only then do the
    // OnDestroyed hooks begin.
    EXPECT_EQ(TakeJournal(),
              "ap, bp, af, late+, lateon, under+, underon, bf, late!, al, bl, latel, boff, aoff, underoff, b-, last+, "
              "laston, a-, under-, lastoff, last-");
    EXPECT_FALSE(a);
    EXPECT_FALSE(Other);
}

TEST_F(Life, DelayedDestructionWaitsForGameTime) {
    const auto a = New("a");
    Destroy(a->Object(), 1);
    const auto part = a->Object()->Add<Teller>();
    Destroy(Ref<Component>(part), 0.5f);
    // 24 frames make 0.48 s, just short of 0.5, and two more make 0.52. Later 49 frames make 0.98
    // s and 51 make 1.02. Staying one frame off the exact moment keeps rounding out of the result.
    for (int i = 0; i < 24; ++i) Frame();
    EXPECT_TRUE(part);
    for (int i = 0; i < 2; ++i) Frame();
    EXPECT_FALSE(part);
    for (int i = 0; i < 23; ++i) Frame();
    EXPECT_TRUE(a);
    for (int i = 0; i < 2; ++i) Frame();
    EXPECT_FALSE(a);
}

// "b" is off when its frame call is due and is skipped. Switched on again by "c", it joins at the
// end of the list: no frame call in this round, and its late call comes after that of "c".
TEST_F(Life, CallsFollowTheListAsItWasAndSkipWhoLeft) {
    const auto a = New("a"), b = New("b"), c = New("c");
    Frame();
    TakeJournal();
    Other = b->Object();
    a->InFrame = [](Teller&) { Other->SetActive(false); };
    b->InFrame = nullptr;
    c->InFrame = [](Teller&) { Other->SetActive(true); };
    Frame();
    EXPECT_EQ(TakeJournal(), "ap, bp, cp, af, boff, cf, bon, al, cl, bl");
}

TEST_F(Life, AnExceptionEndsOneCallOnly) {
    const auto a = New("a");
    New("b");
    TakeJournal();
    // Calling through an empty reference throws before "never" is noted. The entries "a!" and "af"
    // stand because Tell notes before it reacts, and "a" goes on getting its later calls.
    a->InStarted = a->InFrame = [](Teller&) { Ref<Teller>()->Tell("never"); };
    Frame();
    EXPECT_EQ(TakeJournal(), "a!, b!, ap, bp, af, bf, al, bl");
}

// ---- the order table and dispatched behaviours ----

namespace {

// These add nothing to Teller; they are types of their own so that the order table can name them.
struct Early : Teller {};
struct Last : Teller {};
struct Dispatched : DispatchedBehaviour {
private:
    void UpdateMe() override { Note(Object()->Name + "u"); }
    void LateUpdateMe() override { Note(Object()->Name + "lu"); }
};

}  // namespace

// The components are added as z, b, d, a, yet they are created and enabled as a, b, z: the table
// also rules the order of activation.
TEST_F(Life, TheOrderTableComesBeforeTheOrderOfEnabling) {
    const auto parent = NewObject("parent");
    parent->SetActive(false);
    NewObject("z", parent)->Add<Last>();
    New("b", parent);
    const auto dispatched = NewObject("d", parent)->Add<Dispatched>();
    NewObject("a", parent)->Add<Early>();
    // Others marks the place of types that aren't listed. The late table has no such mark, and
    // there the listed type comes first, so "zl" precedes "al". The former table is returned and
    // has to be put back, as it holds for all tests.
    const CallOrder before = SetCallOrder({
        .Calls = {CallOrder::Of<Early>(), CallOrder::Others(), CallOrder::Of<Last>()},
        .LateCalls = {CallOrder::Of<Last>()},
    });
    parent->SetActive(true);
    EXPECT_EQ(TakeJournal(), "a+, aon, b+, bon, z+, zon");
    Frame();
    EXPECT_EQ(TakeJournal(), "a!, b!, z!, ap, bp, zp, af, bf, du, zf, zl, al, bl, dlu");

    // With this off, disabling alone doesn't end the calls: "du" and "dlu" keep coming until
    // Unregister.
    dispatched->UnregisterWhenDisabled = false;
    dispatched->SetEnabled(false);
    Frame(0);
    EXPECT_EQ(TakeJournal(), "af, bf, du, zf, zl, al, bl, dlu");
    dispatched->Unregister();
    SetCallOrder(before);  // also while everybody runs
    Frame(0);
    // Putting the former table back leaves the order of those already running as it was, with "zl"
    // still before "al".
    EXPECT_EQ(TakeJournal(), "af, bf, zf, zl, al, bl");
}

struct CanRing {
    virtual ~CanRing() = default;
    virtual int Rings() const = 0;
};
struct Bell : Component, CanRing {
    int Count = 3;
    int Rings() const override { return Count; }
};

TEST_F(Life, AnInterfaceIsReachedThroughWhoHasIt) {
    const Ref<Bell> bell = NewObject("bell")->Add<Bell>();
    const Ref<CanRing> rings = bell;
    // The interface knows nothing of components, so the reference must hold the address of the
    // CanRing base inside the bell.
    EXPECT_EQ(rings.Raw(), &*bell);
    EXPECT_EQ(rings->Rings(), 3);
}

TEST_F(Life, WhatThereIsOneOfIsFoundWhileItLives) {
    const Ref<SceneObject> sleeping = NewObject("sleeping");
    sleeping->SetActive(false);
    const Ref<Sea> sea = sleeping->Add<Sea>();
    EXPECT_FALSE(Sea::Instance()) << "it isn't created yet";
    sleeping->SetActive(true);
    EXPECT_EQ(Sea::Instance(), sea);
    const Ref<Sea> newer = NewObject("newer")->Add<Sea>();
    // Sea doesn't ask about a surplus, so the newest one takes over.
    EXPECT_EQ(Sea::Instance(), newer);
    EXPECT_EQ(TakeJournal(), "known, known");
    DestroyNow(newer->Object());
    // The older sea still lives, but the place doesn't fall back to it.
    EXPECT_FALSE(Sea::Instance());

    const Ref<Clock> clock = NewObject("clock")->Add<Clock>();
    const Ref<Clock> surplus = NewObject("another")->Add<Clock>();
    EXPECT_EQ(Clock::Instance(), clock);
    // Destroy takes effect at the end of a frame, so the surplus clock exists until this one has
    // run.
    Frame();
    EXPECT_TRUE(clock && !surplus);
}
