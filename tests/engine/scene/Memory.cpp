// A frame in which nothing comes or goes takes no memory.
#include "engine/FrameLoop.h"
#include "engine/core/Event.h"
#include "engine/core/Routine.h"
#include "engine/scene/Scene.h"
#include "tests/Allocations.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Each frame it moves, switches its neighbour, raises an event and searches its children, while
// Live goes through the different waits, so the count covers all these paths together.
struct Busy : Component {
    Event<int> OnFrameDone;
    Ref<Busy> Neighbour;
    std::vector<Ref<Busy>> Found;

    void Hear(int) {}
    Routine Live() {
        while (true) {
            co_await NextFrame();
            co_await Seconds(0.01);
            co_await NextPhysicsStep();
            co_await EndOfFrame();
            co_await Until([] { return true; });
        }
    }

private:
    void OnStarted() override { StartRoutine(Live()); }
    void OnFrame() override {
        Object()->SetPosition(Object()->Position() + Vec3(1));
        Neighbour->Object()->SetActive(!Neighbour->Object()->IsSwitchedOn());  // its first object stays on
        OnFrameDone(1);
        // Clearing keeps the capacity, so the search can fill the same storage frame after frame.
        Found.clear();
        Object()->InChildren(Found);
    }
};

}  // namespace

TEST(Memory, AQuietFrameTakesNone) {
    const Ref<SceneObject> root = NewObject("root");
    for (int i = 0; i < 50; ++i) {
        const Ref<Busy> busy = NewObject("busy", root)->Add<Busy>(),
                        other = NewObject("other", busy->Object())->Add<Busy>();
        busy->Neighbour = other;
        other->Neighbour = NewObject("idle", other->Object())->Add<Busy>();
        // Its own Neighbour is empty and OnFrame goes through Neighbour unasked, so this last one
        // in the chain must not get frames.
        other->Neighbour->SetEnabled(false);
        busy->OnFrameDone.Add(other.Raw(), &Busy::Hear);
    }
    // Containers such as Found grow to their lasting size in these frames, so counting begins only
    // after them.
    for (int i = 0; i < 20; ++i) FrameLoop::Run(1 / 60.);
    {
        const Allocations taken;
        for (int i = 0; i < 50; ++i) FrameLoop::Run(1 / 60.);
        EXPECT_EQ(taken.Count(), 0);
    }
    DestroyNow(root);
    FrameLoop::Run(0);
}
