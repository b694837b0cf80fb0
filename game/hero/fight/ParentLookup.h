#pragma once
#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// The nearest target above an object that counts what lies below it as itself.
template <class T>
Ref<T> TargetAbove(const Ref<Transform>& transform) {
    for (const SceneObject* object = transform ? transform->Parent() : nullptr; object; object = object->Parent())
        if (const Ref<T> target = object->Get<T>(); target && target->IncludeChildColliders) return target;
    return {};
}

/// The one beside a collider, else the one above.
template <class T>
Ref<T> TargetOf(const Ref<Collider>& collider) {
    if (!collider) return {};
    if (const Ref<T> own = collider->Object()->Get<T>()) return own;
    return TargetAbove<T>(collider->Object());
}

}  // namespace game
