/*
 * Every spawn ends in one of the two overloads that take category and id: they fetch the template
 * through GetPrefab, which logs a missing one, and copy it with Instantiate. The overloads with a
 * selector only take it apart and pass its keys on.
 */
#include "game/foundation/assets/SelectorSpawner.h"

namespace game {

namespace {

/// Goes with the scene in which it was made.
Ref<SceneObject> SpawnRoot() {
    static Ref<SceneObject> root;
    // Checked at each call and not just at the first, so that a new root is made once the old one
    // went with its scene.
    if (!root) root = NewObject("Spawned");
    return root;
}

}  // namespace

Ref<SceneObject> SelectorSpawner::SpawnSelector(const PrefabSelector& selector, const Pose& pose, float destroyTime) {
    return SpawnSelector(selector, pose, nullptr, destroyTime);
}

Ref<SceneObject> SelectorSpawner::SpawnSelector(const PrefabSelector& selector, const Pose& pose, Ref<Transform> parent,
                                                float destroyTime) {
    // Hands on the index rather than the selector's Asset, which would keep its first random pick.
    return SpawnSelector(selector.category, selector.id, pose, parent, selector.index, destroyTime);
}

Ref<SceneObject> SelectorSpawner::SpawnSelector(std::string_view category, std::string_view id, const Pose& pose,
                                                Ref<Transform> parent, int index, float destroyTime) {
    const Ref<SceneObject> prefab = GetPrefab(category, id, index);
    if (!prefab) return {};
    const Ref<SceneObject> spawned = Instantiate(prefab, pose, parent ? parent : SpawnRoot());
    // With a time of 0 or less nothing is scheduled, and the copy stays until something else
    // removes it.
    if (destroyTime > 0) Destroy(spawned, destroyTime);
    return spawned;
}

Ref<SceneObject> SelectorSpawner::SpawnChildSelector(Ref<Transform> parent, const PrefabSelector& selector,
                                                     bool worldPositionStays) {
    return SpawnChildSelector(parent, selector.category, selector.id, selector.index, worldPositionStays);
}

Ref<SceneObject> SelectorSpawner::SpawnChildSelector(Ref<Transform> parent, std::string_view category,
                                                     std::string_view id, int index, bool worldPositionStays) {
    const Ref<SceneObject> prefab = GetPrefab(category, id, index);
    if (!prefab) return {};
    // The pose given here is the template's own; the parent's pose is not asked for.
    return worldPositionStays ? Instantiate(prefab, prefab->Pose(), parent) : Instantiate(prefab, parent);
}

Ref<SceneObject> SelectorSpawner::GetPrefab(std::string_view category, std::string_view id, int index) {
    return AssetRegistry::GetAssetOrWarn<PrefabHolder>("no template for ", category, id, index);
}

}  // namespace game
