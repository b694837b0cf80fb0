// A frame in which nothing comes or goes takes no memory. The sanitizer counts.
#include "engine/FrameLoop.h"
#include "engine/core/Event.h"
#include "engine/core/Routine.h"
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>

using namespace engine;

namespace {

int Taken = 0;
thread_local bool IsCounting = false;  // what others do meanwhile is no part of the frame
void Count(const volatile void*, size_t) { Taken += IsCounting; }
void Ignore(const volatile void*) {}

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
        Found.clear();
        Object()->InChildren(Found);
    }
};

}  // namespace

TEST(Memory, AQuietFrameTakesNone) {
    __sanitizer_install_malloc_and_free_hooks(Count, Ignore);
    const Ref<SceneObject> root = NewObject("root");
    for (int i = 0; i < 50; ++i) {
        const Ref<Busy> busy = NewObject("busy", root)->Add<Busy>(),
                        other = NewObject("other", busy->Object())->Add<Busy>();
        busy->Neighbour = other;
        other->Neighbour = NewObject("idle", other->Object())->Add<Busy>();
        other->Neighbour->SetEnabled(false);
        busy->OnFrameDone.Add(other.Raw(), &Busy::Hear);
    }
    for (int i = 0; i < 20; ++i) FrameLoop::Run(1 / 60.);
    IsCounting = true;
    for (int i = 0; i < 50; ++i) FrameLoop::Run(1 / 60.);
    IsCounting = false;
    EXPECT_EQ(Taken, 0);
    DestroyNow(root);
    FrameLoop::Run(0);
}
#endif
