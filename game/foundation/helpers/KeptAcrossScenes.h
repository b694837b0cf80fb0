#pragma once
#include "engine/scene/SceneObject.h"

namespace game {

/// The only one of its kind. Whoever asks first makes it, on an object of its own that outlives scenes.
template <class T>
const Ref<T>& KeptAcrossScenes(Ref<T>& one, const char* name) {
    if (!one) {
        const Ref<SceneObject> object = NewObject(name);
        object->KeepAcrossScenes();
        one = object->template Add<T>();
    }
    return one;
}

}  // namespace game
