// How objects and components come to life, are switched, and get their calls.
#include "engine/core/Guard.h"
#include "engine/scene/OnlyOne.h"
#include "engine/scene/World.h"

#include <algorithm>

namespace engine {
namespace detail {

static void CallHook(Component& c, void (Component::*hook)(), std::string_view name) {
    Guarded(c, name, [&] { (c.*hook)(); });
}

/// Stable, and free when nothing is out of order.
template <class Place>
static void SortBy(Place place, std::span<Component*> components) {
    if (!std::ranges::is_sorted(components, {}, place)) std::ranges::stable_sort(components, {}, place);
}

// ---- hierarchy ----

Stage& World::StageOf(const SceneObject& o) { return o._parent ? StageOf(*o._parent) : *o._stage; }

std::vector<SceneObject*>& World::Siblings(const SceneObject& o) {
    return o._parent ? o._parent->_children : o._stage->Roots;
}

void World::Attach(SceneObject& o, SceneObject* parent, Stage& stage) {
    o._parent = parent;
    o._stage = &stage;
    // Siblings reads the parent and the stage, so both are set by now.
    Siblings(o).push_back(&o);
    if (parent && parent->_gone) DestroyLater(&o, nullptr, 0);  // what is put below something that goes, goes too
    o.Changed(MoveWatch::Moved | MoveWatch::Scaled | MoveWatch::Reparented);
}

// To be called while the old parent is still set, for that is where it looks.
void World::Detach(SceneObject& o) { std::erase(Siblings(o), &o); }

SceneObject* World::New(std::string name, SceneObject* parent, Stage& stage) {
    auto* o = new SceneObject(std::move(name));
    Attach(*o, parent, stage);
    Activate(*o);
    return o;
}

// ---- switching ----

// Hooks switch other objects in the middle of this, so both lists are stacks: each pass takes from its own beginning
// on.
static std::vector<Component*> Turning;
static std::vector<SceneObject*> Resting;  // switched off, with routines to end

void World::CollectChanged(SceneObject& o, bool activeAbove) {
    const bool active = activeAbove && o._active;
    // Nothing below can have changed either: a child depends on this value and its own switch, and
    // SetActive settles that one as soon as it is set.
    if (active == o._activeInHierarchy) return;
    o._activeInHierarchy = active;
    Turning.insert(Turning.end(), o._components.begin(), o._components.end());
    if (!active && o._runs) Resting.push_back(&o);
    for (SceneObject* child : o._children) CollectChanged(*child, active);
}

void World::Activate(std::span<SceneObject* const> roots) {
    const size_t firstTurning = Turning.size(), firstResting = Resting.size();
    for (SceneObject* root : roots)
        CollectChanged(*root, root->_parent ? root->_parent->_activeInHierarchy : root->_stage->Live);

    SortBy([](const Component* c) { return c->_class->Place; }, std::span(Turning).subspan(firstTurning));
    // If this pass has the entries 0 to 4, a hook that switches another object puts its own at 5
    // and on, and cuts the list back to 5 before it returns. So the end holds, but the list may
    // move in memory: hence the index.
    for (size_t i = firstTurning, end = Turning.size(); i < end; ++i) Settle(*Turning[i]);
    Turning.resize(firstTurning);

    // After the hooks, and asked again, since one of them may have switched the object back on.
    for (size_t i = firstResting, end = Resting.size(); i < end; ++i)
        if (SceneObject* o = Resting[i]; !o->_activeInHierarchy) EndRoutinesOf(*o);
    Resting.resize(firstResting);
}

void World::Activate(SceneObject& root) {
    SceneObject* one = &root;
    Activate({&one, 1});
}

// Brings a component in line with its switch, its object and whether it goes. Hooks may come back
// in here, so each mark is set before the hook that it stands for: one that disables itself in
// OnEnabled gets its OnDisabled from the inner call.
void World::Settle(Component& c) {
    auto awake = [&] { return c._object->_activeInHierarchy && !c._gone; };
    if (awake() && !c._created) {
        c._created = true;
        if (auto* onlyOne = As<OneOfAKind>(&c, c._class->Id)) onlyOne->BecomeInstance();
        CallHook(c, &Component::OnCreated, "OnCreated");
    }
    const bool on = awake() && c._enabled;  // the hook may have switched it
    if (on == c._on) return;
    c._on = on;
    const auto* dispatched = c._class->IsDispatched ? static_cast<const DispatchedBehaviour*>(&c) : nullptr;
    if (on) {
        // The first time it waits for RunStarted, which begins its calls; later it gets them back
        // here, unless its type registers by itself.
        if (!c._started)
            Starting.push_back(&c);
        else if (!dispatched || dispatched->RegisterWhenEnabled)
            BeginCalls(c);
        CallHook(c, &Component::OnEnabled, "OnEnabled");
    } else {
        if (!dispatched || dispatched->UnregisterWhenDisabled) EndCalls(c);
        CallHook(c, &Component::OnDisabled, "OnDisabled");
    }
}

void World::RunStarted() {
    static std::vector<Component*> due;
    auto isDoomed = [](const Component& c) {
        for (const SceneObject* o = c._object; o; o = o->_parent)
            if (o->_doomed || o->_gone) return true;
        return c._doomed || c._gone;
    };
    while (!Starting.empty()) {  // what they bring to life starts before its first call too
        due.clear();
        // The hooks below note newcomers in Starting, so the list walked here has to be another
        // one.
        due.swap(Starting);
        SortBy([](const Component* c) { return c->_class->Place; }, due);
        for (Component* c : due) {
            // Switched on, off and on again before its start, it is in the list twice; the second
            // time it is passed over. One that is off now is noted anew when it is enabled.
            if (c->_started || !c->_on || isDoomed(*c)) continue;
            c->_started = true;
            const auto* dispatched = c->_class->IsDispatched ? static_cast<const DispatchedBehaviour*>(c) : nullptr;
            // Before the hook, so that one that disables itself in OnStarted finds its calls begun
            // and can end them.
            if (!dispatched || dispatched->RegisterWhenEnabled || dispatched->_callsWanted) BeginCalls(*c);
            CallHook(*c, &Component::OnStarted, "OnStarted");
        }
    }
}

// ---- calls ----

void World::BeginCalls(Component& c) {
    // A component has one index in each list, so it must not be added twice.
    if (c._called || c._gone) return;
    c._called = true;
    for (int i = 0; i < CallCount; ++i)
        if (c._class->Has[i]) Calls[i].Add(c);
}

void World::EndCalls(Component& c) {
    if (!c._called) return;
    c._called = false;
    for (int i = 0; i < CallCount; ++i)
        if (c._class->Has[i]) Calls[i].Remove(c);
}

World::CallList::Place& World::CallList::PlaceOf(const Component& c) {
    // Physics steps and frames share one order; late calls have their own.
    return _places[_which == LateFrame ? c._class->LatePlace : c._class->Place];
}

void World::CallList::Add(Component& c) {
    Place& place = PlaceOf(c);
    c._callIndex[_which] = uint32_t(place.Members.size());
    place.Members.push_back({&c, c._class->IsDispatched});
}

void World::CallList::Remove(Component& c) {
    Place& place = PlaceOf(c);
    // Only emptied: closing the gap here would shift the members under a running CallAll.
    place.Members[c._callIndex[_which]].Who = nullptr;
    place.Holes = true;
}

void World::CallList::CloseHoles(Place& place) {
    std::erase_if(place.Members, [](const Member& member) { return !member.Who; });
    // Of A, gap, C there remain A, C, still in the order of enabling, and the index of C goes from
    // 2 to 1.
    for (uint32_t i = 0; i < place.Members.size(); ++i) place.Members[i].Who->_callIndex[_which] = i;
    place.Holes = false;
}

template <void (Component::*Own)(), void (DispatchedBehaviour::*Dispatched)()>
void World::CallList::CallAll(std::string_view what) {
    for (Place& place : _places) {
        if (place.Holes) CloseHoles(place);
        // Set for all places before the first call. With 3 members, a fourth added by a call has
        // its first turn in the next run.
        place.Due = place.Members.size();
    }
    for (Place& place : _places)
        for (size_t i = 0; i < place.Due; ++i) {  // by index: the list grows under the calls
            // A copy, since a call that adds to this place may move the members in memory.
            const Member member = place.Members[i];
            if (!member.Who) continue;
            Guarded(*member.Who, what, [&] {
                if (member.IsDispatched)
                    (static_cast<DispatchedBehaviour*>(member.Who)->*Dispatched)();
                else
                    (member.Who->*Own)();
            });
        }
}

void World::CallList::Run() {
    switch (_which) {
        case PhysicsStep:
            return CallAll<&Component::OnPhysicsStep, &DispatchedBehaviour::FixedUpdateMe>("physics step");
        case Frame: return CallAll<&Component::OnFrame, &DispatchedBehaviour::UpdateMe>("frame call");
        default: return CallAll<&Component::OnLateFrame, &DispatchedBehaviour::LateUpdateMe>("late call");
    }
}

void World::CallList::Arrange(size_t places) {
    std::vector<Component*> all;
    for (const Place& place : _places)
        for (const Member& member : place.Members)
            if (member.Who) all.push_back(member.Who);
    // There are never fewer places than before; spare ones stay empty. Add then reads the place
    // from each class, so the classes must have their new places by now, and gives each member a
    // new index.
    _places.assign(std::max(places, _places.size()), {});
    for (Component* c : all) Add(*c);
}

}  // namespace detail

// ---- what others ask for ----

using detail::World;

Component* SceneObject::Adopt(Component* c, const detail::Class& type) {
    c->_class = &type;
    c->_object = this;
    _components.push_back(c);
    // Put on an object that goes, it may still get its first hooks from Settle, but the mark keeps
    // it from being started.
    if (_gone) World::DestroyLater(nullptr, c, 0);
    World::Settle(*c);
    return c;
}

bool SceneObject::IsTemplate() const { return &World::StageOf(*this) == &World::Templates; }
void SceneObject::KeepAcrossScenes() { Root()->_kept = true; }

void SceneObject::SetActive(bool active) {
    if (_active == active) return;
    _active = active;
    // Below an inactive parent this changes nothing yet; the switch counts once the parent is
    // active.
    World::Activate(*this);
}

static detail::Stage& CurrentStage() { return World::Building ? *World::Building : World::Running; }

Ref<SceneObject> NewObject(std::string name, Ref<SceneObject> parent) {
    return World::New(std::move(name), parent.Raw(), CurrentStage());
}
Ref<SceneObject> NewTemplate(std::string name) { return World::New(std::move(name), nullptr, World::Templates); }

static Ref<SceneObject> InstantiateAt(const Ref<SceneObject>& original, const Pose* pose,
                                      const Ref<SceneObject>& parent) {
    SceneObject* copy = World::Copy(*original);
    // Copy runs no hooks. Parent and pose are set before Activate, so OnCreated and OnEnabled find
    // both in place. The original must exist.
    World::Attach(*copy, parent.Raw(), CurrentStage());
    if (pose) copy->SetPose(*pose);
    World::Activate(*copy);
    return copy;
}
Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<SceneObject> parent) {
    return InstantiateAt(original, nullptr, parent);
}
Ref<SceneObject> Instantiate(Ref<SceneObject> original, const Pose& pose, Ref<SceneObject> parent) {
    return InstantiateAt(original, &pose, parent);
}

}  // namespace engine
