// Thousands of components whose hooks, calls, listeners and routines create, copy, switch, move, stop and destroy each
// other at random. Whatever happens, each one lives its life in order, and the sanitizer finds nothing.
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/core/Random.h"
#include "engine/core/RefSet.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/Scene.h"

#include "tests/Journal.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

RandomSource Dice(11);
// The upper end is left out, so !Roll(n) is true about once in n rolls, and Roll(size) is a valid
// index as long as size isn't 0.
int Roll(int sides) { return Dice.Range(0, sides); }

struct Imp;
// Gets an entry when an imp is created. Entries of destroyed imps stay until the end of the
// frame's round in the test, so whoever picks one must check it.
std::vector<Ref<Imp>> Imps;
// Existing follows memory, Alive the span from OnCreated to OnDestroyed. Lived only grows and
// shows at the end that enough has happened.
int Existing = 0, Alive = 0, Lived = 0;
constexpr int Most = 600;

/// Counts who has memory, also those that never woke.
struct Counted {
    Counted() { ++Existing; }
    // Instantiating an imp copies this member too. If copies weren't counted, their destructors
    // would push Existing below zero.
    Counted(const Counted&) { ++Existing; }
    ~Counted() { --Existing; }
};

void Mischief();

// Checks its own life as a small state machine: New, Created, Enabled, back to Created as often as
// it is switched, and at last back to New. Almost every hook ends with a chance of Mischief, so
// hooks nest inside the hooks of other imps.
struct Imp : Component {
    enum Stage { New, Created, Enabled };
    // Fresh gives a copy the initial value. With a plain member, the copy of an enabled imp would
    // begin as Enabled and fail the first Pass.
    Fresh<Stage> Now = New;
    Fresh<bool> HasStarted = false;
    Ref<Imp> Friend;
    RefSet<Imp> Known;
    Event<> OnPoke;
    RoutineHandle Busy;
    Counted Count;

    void Poke() {
        if (!Roll(3)) Mischief();
    }
    // Waits in a random way, then goes deeper into itself. The depth grows with each nested call,
    // whether on a friend or on itself, so the chain comes to an end.
    Routine Wander(int depth) {
        // Runs when the coroutine's frame goes, so mischief can also strike while a routine is
        // being stopped or ends by an exception.
        const Finally end([] {
            if (!Roll(10)) Mischief();
        });
        switch (Roll(7)) {
            case 0: co_await NextFrame(); break;
            case 1: co_await Seconds(Roll(3) * 0.05); break;
            case 2: co_await NextPhysicsStep(); break;
            case 3: co_await EndOfFrame(); break;
            case 4:
                co_await Until([] {
                    if (!Roll(20)) Mischief();
                    return !Roll(3);
                });
                break;
            default:
                if (depth < 4 && Friend) co_await Friend->Wander(depth + 1);
        }
        Mischief();
        if (depth < 3) co_await Wander(depth + 1);
        if (!Roll(3)) co_await Answer();
        // Calling through an empty reference throws, so now and then a routine ends by an
        // exception.
        if (!Roll(10)) Ref<Imp>()->Poke();
    }
    Task<int> Answer() {
        co_await NextFrame();
        Mischief();
        co_return 1;
    }

private:
    // The step is recorded before any mischief in the hooks, because a nested hook of the same imp
    // must already find the new stage.
    void Pass(Stage from, Stage to) {
        EXPECT_EQ(Now, from);
        Now = to;
    }
    void OnCreated() override {
        Pass(New, Created);
        ++Alive, ++Lived;
        Imps.push_back(this);
        if (!Roll(8)) Mischief();
    }
    void OnEnabled() override {
        Pass(Created, Enabled);
        EXPECT_TRUE(Object()->IsActive());
        if (!Roll(8)) Mischief();
    }
    void OnStarted() override {
        EXPECT_TRUE(Now == Enabled && !HasStarted);
        HasStarted = true;
        StartRoutine(Busy, Wander(0));
        if (!Roll(4)) Mischief();
    }
    // Shared by the three calls of a frame: none of them may reach an imp that is disabled,
    // inactive or not yet started.
    void Called() {
        EXPECT_TRUE(Now == Enabled && HasStarted && Object()->IsActive() && IsEnabled());
        if (!Roll(100)) Mischief();
        if (!Roll(100)) OnPoke();
    }
    void OnPhysicsStep() override { Called(); }
    void OnFrame() override { Called(); }
    void OnLateFrame() override { Called(); }
    void OnDisabled() override {
        Pass(Enabled, Created);
        if (!Roll(8)) Mischief();
    }
    // Expects Created, so an enabled imp must have had its OnDisabled before this.
    void OnDestroyed() override {
        Pass(Created, New);
        --Alive;
        if (!Roll(8)) Mischief();
    }
};

Ref<Imp> Any() { return Imps.empty() ? nullptr : Imps[size_t(Roll(int(Imps.size())))]; }

// Does one random thing to one or two random imps, which may be the same one or the caller itself.
// Most of these run hooks, and those may come back here.
void Mischief() {
    static int depth = 0;
    const Ref<Imp> imp = Any(), other = Any();
    // Stops the nesting: calls at depth 0 to 20 go on, a deeper one returns. Finally lowers the
    // depth even when an exception leaves the switch.
    if (!imp || !other || depth > 20) return;
    ++depth;
    const Finally out([] { --depth; });
    const Ref<SceneObject> object = imp->Object();
    switch (Roll(22)) {
        case 0:
        case 1: object->SetActive(!object->IsSwitchedOn()); break;
        case 2: imp->SetEnabled(!imp->IsEnabled()); break;
        case 3: Destroy(object); break;
        case 4: Destroy(object, Roll(10) * 0.02f); break;
        case 5: Roll(2) ? Destroy(Ref<Component>(imp)) : DestroyNow(Ref<Component>(imp)); break;
        case 6:
            if (!Roll(2)) DestroyNow(object);
            break;
        case 7: object->SetParent(other->Object(), Roll(2)); break;
        case 8: object->SetParent(nullptr); break;
        case 9:
        case 10:
        case 11:
            // The limit is checked before the copy, and a copied tree can hold many imps, so
            // Existing may still pass Most. The test then loads the scene anew.
            if (Existing < Most) Instantiate(object, Roll(2) ? Ref(other->Object()) : nullptr);
            break;
        case 12:
            if (Existing < Most) NewObject("imp", object)->Add<Imp>()->Friend = other;
            break;
        case 13:
            if (Existing < Most) object->Add<Imp>();
            break;
        case 14: imp->OnPoke.Add(other.Raw(), &Imp::Poke); break;
        case 15: imp->OnPoke.Wire(other.Raw(), &Imp::Poke); break;
        case 16: imp->OnPoke.Remove(other.Raw(), &Imp::Poke); break;
        case 17: imp->OnPoke(); break;
        case 18: imp->Busy.Stop(); break;
        // The routine is a member of the other imp but is started by this one, so either of the
        // two may go while it runs.
        case 19: imp->StartRoutine(imp->Busy, other->Wander(2)); break;
        case 20:
            imp->Friend = other;
            imp->Known.insert(other);
            break;
        case 21: After(Roll(3) * 0.05, {imp.Raw(), &Imp::Poke}); break;
    }
}

Routine Hell() {
    for (int i = 0; i < 20; ++i) NewObject("imp")->Add<Imp>();
    co_return;
}

}  // namespace

TEST(Chaos, EveryLifeIsInOrder) {
    Scene::Register("hell", Hell);
    for (int frame = 0; frame < 1500; ++frame) {
        if (frame % 300 == 0) Scene::Load("hell");
        if (Alive < 20) NewObject("imp")->Add<Imp>();
        if (Existing > Most) Scene::Load("hell");  // too many asleep
        // Game time stands still for 5 of every 50 frames, so waiting, starting and destroying
        // also meet a pause.
        Time::Scale = frame % 50 < 5 ? 0 : 1;
        RunFrames(1, 1 / 60.f);
        std::erase_if(Imps, [](const Ref<Imp>& imp) { return !imp; });
    }
    Time::Scale = 1;
    EXPECT_GT(Lived, 1000);
    while (!Scene::Roots().empty()) DestroyNow(Scene::Roots().front());
    RunFrames(1);
    // Imps is cleared only after this check, so references that are still held must not keep an
    // imp's memory.
    EXPECT_EQ(Alive + Existing, 0);
    Imps.clear();
}
