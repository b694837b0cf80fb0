#pragma once
// What happened in a step, and who is told. Calls come when the step is over, so that whoever is called may destroy,
// switch and move anything; what is gone by then hears nothing and is not spoken of. Internal to physics.
#include "engine/core/Guard.h"
#include "engine/physics/Touch.h"
#include "engine/physics/simulation/Solid.h"
#include "engine/scene/SceneObject.h"

namespace engine::physics {

/// Calls each listener on an object; what escapes from one ends only that call. They may add, destroy and move
/// anything, and cause further calls.
template <class Listener, class Call>
void Tell(const SceneObject& object, Call&& call) {
    static std::vector<Ref<Listener>> listeners;
    const size_t first = listeners.size();
    object.ForEach<Listener>([&](const Ref<Listener>& listener) { listeners.push_back(listener); });
    const size_t end = listeners.size();
    for (size_t i = first; i < end; ++i) {
        const Ref<Listener> listener = listeners[i];
        if (listener) Guarded(object, "hearing what it touched", [&] { call(*listener); });
    }
    listeners.resize(first);
}

class Calls {
public:
    static constexpr size_t MaxPoints = 4;

    /// `points` have the normals out of the second one; none when the contact ended.
    static void NoteContact(const Solid& first, const Solid& second, Vec3 velocity,
                            std::span<const ContactPoint> points);
    /// Compares who is in which trigger with the step before.
    static void NoteTriggers();
    static void Deliver();
};

}  // namespace engine::physics
