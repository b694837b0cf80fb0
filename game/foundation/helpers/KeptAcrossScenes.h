#pragma once
#include "engine/scene/OnlyOne.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// The only one of its kind. Whoever asks first makes it, on an object of its own that outlives scenes.
template <class T>
Ref<T> KeptAcrossScenes(const char* name) {
    if (const Ref<T> one = OnlyOne<T>::Instance()) return one;
    const Ref<SceneObject> object = NewObject(name);
    object->KeepAcrossScenes();
    return object->template Add<T>();
}

}  // namespace game
