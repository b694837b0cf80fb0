/*
 * Checks who hears an Event when listeners are added twice, removed, destroyed or added during a
 * raise, and when the event itself is deleted. Each listener belongs to a component and writes to
 * the journal, so the strings show both who was called and in which order.
 */
#include "engine/core/Event.h"
#include "engine/scene/Scene.h"

#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Ear : Component {
    void Hear(int what) { Note(Object()->Name + std::to_string(what)); }
    // Missing is left empty, so the call throws, and the listeners after this one must still get
    // their turn.
    void Fail(int) { Missing->Hear(0); }
    Ref<Ear> Missing;
};
Ref<Ear> New(const char* name) { return NewObject(name)->Add<Ear>(); }

struct Events : testing::Test {
    Event<int> Call;
    Ref<Ear> A = New("a"), B = New("b"), C = New("c");
    void TearDown() override {
        for (const auto& ear : {A, B, C})
            if (ear) DestroyNow(ear->Object());
        RunFrames(1);
    }
};

}  // namespace

TEST_F(Events, AListenerListensOnce) {
    for (int i = 0; i < 3; ++i) {
        Call.Remove(B.Raw(), &Ear::Hear);
        for (const auto& ear : {A, B}) Call.Add(ear.Raw(), &Ear::Hear);
    }
    const auto lambda = Call.Add(A.Raw(), [](int) { Note("lambda"); });
    Call(1);
    EXPECT_EQ(TakeJournal(), "a1, b1, lambda");
    Call.Remove(lambda);
    Call.Remove(C.Raw(), &Ear::Hear);
    DestroyNow(A->Object());
    Call(2);
    EXPECT_EQ(TakeJournal(), "b2");
}

TEST_F(Events, ARaiseRunsOverTheListAsItWasWithoutWhoLeft) {
    Call.Add(A.Raw(), [this](int what) {
        Note("first");
        Call.Remove(B.Raw(), &Ear::Hear);
        DestroyNow(C->Object());
        Call.Add(A.Raw(), &Ear::Hear);
        if (what == 1) Call(2);  // the inner raise knows the newcomer
    });
    Call.Add(A.Raw(), &Ear::Fail);
    Call.Add(B.Raw(), &Ear::Hear);
    Call.Add(C.Raw(), &Ear::Hear);
    // The outer raise notes "first" and starts the inner one, which notes "first" and "a2". B and
    // C are gone by then, and the outer raise does not call the newcomer, so there is no "a1".
    Call(1);
    EXPECT_EQ(TakeJournal(), "first, first, a2");
    Call(3);
    EXPECT_EQ(TakeJournal(), "first, a3");
}

TEST_F(Events, TheEventItselfMayGoWhileItIsRaised) {
    auto event = std::make_unique<Event<int>>();
    event->Add(A.Raw(), [&](int depth) {
        if (depth < 2) (*event)(depth + 1);
    });
    // This first runs at depth 2, with two outer raises still under way. Those must stop too
    // without touching the deleted list.
    event->Add(A.Raw(), [&](int) { event.reset(); });
    event->Add(A.Raw(), [](int) { Note("too late"); });
    (*event)(0);
    EXPECT_FALSE(event);
    EXPECT_EQ(TakeJournal(), "");
}
