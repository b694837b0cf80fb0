#pragma once
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"

namespace game {

/// Copies templates of content into the scene. What is missing is reported, and none comes back.
///
///     SelectorSpawner::SpawnSelector(Splash, {point, NoRotation}, 2);     // gone after two seconds
///
/// A random selector gives another template each time.
class SelectorSpawner {
public:
    /// Below the scene's root for such things.
    static Ref<SceneObject> SpawnSelector(const PrefabSelector& selector, const Pose& pose, float destroyTime = 0);
    static Ref<SceneObject> SpawnSelector(const PrefabSelector& selector, const Pose& pose, Ref<Transform> parent,
                                          float destroyTime = 0);
    static Ref<SceneObject> SpawnSelector(std::string_view category, std::string_view id, const Pose& pose,
                                          Ref<Transform> parent = nullptr, int index = 0, float destroyTime = 0);

    /// Placed in its parent as the template says, or with `worldPositionStays` where the template stands in the world.
    static Ref<SceneObject> SpawnChildSelector(Ref<Transform> parent, const PrefabSelector& selector,
                                               bool worldPositionStays = false);
    static Ref<SceneObject> SpawnChildSelector(Ref<Transform> parent, std::string_view category, std::string_view id,
                                               int index = 0, bool worldPositionStays = false);

    static Ref<SceneObject> GetPrefab(std::string_view category, std::string_view id, int index = 0);
    /// A component on the template's root.
    template <class TComponent>
    static Ref<TComponent> GetPrefab(std::string_view category, std::string_view id, int index = 0) {
        const Ref<SceneObject> prefab = GetPrefab(category, id, index);
        if (!prefab) return {};
        const Ref<TComponent> component = prefab->Get<TComponent>();
        if (!component) Log::Warning("no ", TypeName<TComponent>(), " on the template ", category, " / ", id);
        return component;
    }
    template <class TComponent>
    static Ref<TComponent> GetPrefab(const PrefabSelector& selector) {
        return GetPrefab<TComponent>(selector.category, selector.id, selector.index);
    }
};

}  // namespace game
