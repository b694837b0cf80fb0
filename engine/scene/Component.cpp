/*
 * Passes what a component or a plain part asks for on to World and to the object that runs its
 * routines. A part keeps only its distance from the component around it: the component's
 * constructor names itself as owner in detail::Building, and the parts among its members, built
 * after it, measure from there.
 */
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/scene/World.h"

namespace engine {

using detail::World;

Component::Component() { detail::Building.Owner = this; }

std::string Component::Description() const {
    return Concat(_object ? _object->Name : "no object", " (", _class ? _class->Name : "component", ")");
}

void Component::SetEnabled(bool enabled) {
    _enabled = enabled;
    World::Settle(*this);
}

RoutineHandle Component::StartRoutine(Routine routine) {
    RoutineHandle handle;
    StartRoutine(handle, std::move(routine));
    return handle;
}

void Component::StartRoutine(RoutineHandle& handle, Routine routine) {
    if (!routine.CanRun()) return;
    if (!routine.Get().OfComponent.IsIn()) routine.Get().BelongTo(*this);  // a free one goes with who started it
    _object->StartRoutine(handle, std::move(routine));
}

void DispatchedBehaviour::Register() {
    _callsWanted = true;
    // Before the start only the wish is noted; World::RunStarted reads it and begins the calls.
    if (_started) World::BeginCalls(*this);
}
void DispatchedBehaviour::Unregister() {
    _callsWanted = false;
    World::EndCalls(*this);
}

// ---- plain parts ----

Part::Part() {
    const auto* here = reinterpret_cast<std::byte*>(this);
    const detail::Site& site = detail::Building;
    // A part outside the memory under construction gets no distance; Owner takes 0 for having
    // none.
    if (here >= site.Begin && here < site.End) _fromOwner = int32_t(here - reinterpret_cast<std::byte*>(site.Owner));
}

Component* Part::Owner() const {
    auto* here = reinterpret_cast<std::byte*>(const_cast<Part*>(this));
    return _fromOwner ? reinterpret_cast<Component*>(here - _fromOwner) : nullptr;
}

SlotId Part::Slot() const { return _fromOwner ? Owner()->Slot() : SlotId{}; }

RoutineHandle Part::StartRoutine(Routine routine) {
    RoutineHandle handle;
    StartRoutine(handle, std::move(routine));
    return handle;
}
void Part::StartRoutine(RoutineHandle& handle, Routine routine) {
    if (!_fromOwner) detail::ThrowMissing("component of this part");
    Owner()->StartRoutine(handle, std::move(routine));
}

}  // namespace engine
