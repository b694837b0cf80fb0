// How objects and components end: hooks first, for everything that goes together, then routines, then memory.
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/BeforeDestruction.h"
#include "engine/scene/World.h"

#include <algorithm>

namespace engine {
namespace detail {

namespace {

struct Doomed {
    Ref<SceneObject> Object;  // one of both
    Ref<Component> Part;
    double Due;  // game time
};
std::vector<Doomed> Dying;

/// Their hooks ran; the memory stays until no method of theirs can still be running.
std::vector<Referable*> Buried;

}  // namespace

void World::DestroyLater(const Ref<SceneObject>& object, const Ref<Component>& component, float delay) {
    if (!object && !component) return;
    const bool atOnce = delay <= 0;
    if (atOnce && object) object->_doomed = true;
    if (atOnce && component) component->_doomed = true;
    // A delay of 2 at game time 10 is due at 12. One without delay gets 0, and its mark keeps
    // World::RunStarted from starting it in the meantime.
    Dying.push_back({object, component, atOnce ? 0 : Time::Now() + delay});
}

// ---- what goes together ----

struct World::Funeral {
    std::vector<SceneObject*> Objects;
    std::vector<Component*> Components;

    void Add(Component& c) {
        // The mark lets each in once, so a second walk over the same tree finds only what came
        // since.
        if (!std::exchange(c._gone, true)) Components.push_back(&c);
    }
    void Add(SceneObject& o) {
        if (!std::exchange(o._gone, true)) Objects.push_back(&o);
        for (Component* c : o._components) Add(*c);
        for (SceneObject* child : o._children) Add(*child);
    }
};

// Runs the hooks and takes the roots out of their lists, but frees nothing: that is left to
// FreeBuried.
void World::Bury(std::span<SceneObject* const> roots, std::span<Component* const> single) {
    for (const SceneObject* root : roots) BeforeDestruction(*root);
    while (true) {  // what the hooks put below something that goes, goes with it
        Funeral going;
        for (Component* c : single) going.Add(*c);
        for (SceneObject* root : roots) going.Add(*root);
        if (going.Objects.empty() && going.Components.empty()) break;

        for (Component* c : going.Components) {
            // Settle alone would leave the calls of one that is off already, or that keeps them
            // when disabled. Being gone now counts as switched off, so OnDisabled runs here, for
            // all of the round, before its first OnDestroyed.
            EndCalls(*c);
            Settle(*c);
        }
        // What never was active had no OnCreated, so it gets no OnDestroyed either.
        for (Component* c : going.Components)
            if (c->_created) Guarded(*c, "OnDestroyed", [&] { c->OnDestroyed(); });
        for (SceneObject* o : going.Objects) EndRoutinesOf(*o);
        for (Component* c : going.Components) EndRoutinesOf(*c);
        Buried.insert(Buried.end(), going.Components.begin(), going.Components.end());
        Buried.insert(Buried.end(), going.Objects.begin(), going.Objects.end());
    }
    TakeOut(roots, single);
}

/// Each list is searched once, however many leave it.
void World::TakeOut(std::span<SceneObject* const> roots, std::span<Component* const> single) {
    // Only the roots leave their lists; what is below them stays in the lists of parents that go
    // too. A hundred children of one parent give one list and one pass.
    std::vector<std::vector<SceneObject*>*> lists;
    for (const SceneObject* root : roots) lists.push_back(&Siblings(*root));
    std::ranges::sort(lists);
    lists.erase(std::unique(lists.begin(), lists.end()), lists.end());
    for (auto* list : lists) std::erase_if(*list, [](const SceneObject* o) { return o->_gone; });
    for (const Component* c : single) std::erase(c->_object->_components, c);
}

void World::DestroyNow(SceneObject* object, Component* component) {
    if (object ? object->_gone : !component || component->_gone) return;  // on its way already
    // Hooks may bury others in the same way, so all from here on belong to this call. They lose
    // their slots at once, while their memory waits for FreeBuried.
    const size_t before = Buried.size();
    Bury({&object, size_t(object != nullptr)}, {&component, size_t(component != nullptr)});
    for (size_t i = before; i < Buried.size(); ++i) Buried[i]->GiveUpSlot();
}

// ---- the end of a frame ----

void World::RunDestruction() {
    std::vector<SceneObject*> roots;
    std::vector<Component*> single;
    auto waits = [now = Time::Now()](const Doomed& d) { return d.Due > now; };
    while (!std::ranges::all_of(Dying, waits)) {  // hooks destroy others
        const auto due = std::ranges::stable_partition(Dying, waits);
        roots.clear();
        single.clear();
        for (const Doomed& d : due) {
            // It may have gone since it was noted, by a call of DestroyNow or with its parent.
            if (SceneObject* o = d.Object.Raw(); o && !o->_gone) roots.push_back(o);
            if (Component* c = d.Part.Raw(); c && !c->_gone) single.push_back(c);
        }
        // Before the hooks run, for they may add to this list, and due points into it.
        Dying.erase(due.begin(), due.end());
        Bury(roots, single);
    }
    FreeBuried();
}

void World::FreeBuried() {
    if (Buried.empty()) return;
    const std::vector<Referable*> gone = std::exchange(Buried, {});
    // This list holds plain pointers, which must go before the memory does.
    std::erase_if(Starting, [](const Component* c) { return c->_gone; });
    // All lose their slots before the first destructor runs. For what DestroyNow took, this is the
    // second time.
    for (Referable* r : gone) r->GiveUpSlot();
    for (Referable* r : gone) delete r;
}

void World::Discard(Stage& stage) {
    for (SceneObject* root : std::exchange(stage.Roots, {})) {
        // No hook runs here: the objects leave the stage at once and end with the next
        // RunDestruction.
        Attach(*root, nullptr, Discarded);
        DestroyLater(root, nullptr, 0);
    }
}

void World::Clear(Stage& stage, bool keptToo) {
    constexpr int MostRounds = 100;
    for (int round = 0; round < MostRounds; ++round) {  // what the hooks create goes too
        std::vector<SceneObject*> leaving;
        for (SceneObject* root : stage.Roots)
            if (keptToo || !root->_kept) leaving.push_back(root);
        if (leaving.empty()) break;
        if (round == MostRounds - 1)
            Log::Error("hooks that create ", leaving.front()->Name, " again and again as it goes");
        // Bury takes them out of the roots, so the next round finds only what the hooks added. The
        // last round still clears, after the message.
        Bury(leaving, {});
        RunDestruction();
    }
}

}  // namespace detail

void Destroy(Ref<SceneObject> object, float delay) { detail::World::DestroyLater(object, nullptr, delay); }
void Destroy(Ref<Component> component, float delay) { detail::World::DestroyLater(nullptr, component, delay); }
void DestroyNow(Ref<SceneObject> object) { detail::World::DestroyNow(object.Raw(), nullptr); }
void DestroyNow(Ref<Component> component) { detail::World::DestroyNow(nullptr, component.Raw()); }

}  // namespace engine
