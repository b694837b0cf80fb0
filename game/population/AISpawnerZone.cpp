/*
 * Draws templates for a place in the city. Creation caches the parent, the child zones and two
 * bags, one of templates and one of indices; `GetPreset` then asks the first child that holds the
 * place and falls back on its own bag. Later changes to `PresetIndices` reach `Contains` and
 * `ContainsIndex`, but not the bags.
 */
#include "game/population/AISpawnerZone.h"

#include <algorithm>

namespace game {

void AISpawnerZone::InitializeCache() {
    if (_initialized) return;
    if (const SceneObject* parent = Object()->Parent()) _parent = parent->Get<AISpawnerZone>();
    for (const SceneObject* child : Object()->Children())
        if (const Ref<AISpawnerZone> zone = child->Get<AISpawnerZone>()) _children.push_back(zone);
    // `_parent` has to be set by now: `GetAllSpawnables` reads `Presets` through `Root()`.
    _spawnables.Initialize(GetAllSpawnables());
    _indices.Initialize(PresetIndices);
    _initialized = true;
}

std::vector<Ref<SceneObject>> AISpawnerZone::GetAllSpawnables() const {
    const std::vector<Ref<SceneObject>>& presets = Root().Presets;
    std::vector<Ref<SceneObject>> found;
    // Indices out of range and empty templates fall out; duplicates stay, as weights.
    for (const int index : PresetIndices)
        if (index >= 0 && index < int(presets.size()) && presets[size_t(index)])
            found.push_back(presets[size_t(index)]);
    return found;
}

bool AISpawnerZone::ContainsIndex(int targetValue) const {
    return std::ranges::find(PresetIndices, targetValue) != PresetIndices.end();
}
bool AISpawnerZone::Contains(const Ref<SceneObject>& preset) const {
    return preset && std::ranges::any_of(PresetIndices, [&](int index) {
               const std::vector<Ref<SceneObject>>& presets = Root().Presets;
               return index >= 0 && index < int(presets.size()) && presets[size_t(index)] == preset;
           });
}
bool AISpawnerZone::IsInside(Vec3 worldPos) const {
    // In local space the turned and scaled cube reaches half a unit to each side.
    const Vec3 at = glm::abs(Object()->ToLocal(worldPos));
    return at.x <= 0.5f && at.y <= 0.5f && at.z <= 0.5f;
}

Ref<SceneObject> AISpawnerZone::GetPreset(Vec3 worldPos) {
    for (const Ref<AISpawnerZone>& child : _children)
        if (child && child->IsInside(worldPos)) return child->GetRandomPreset();
    return GetRandomPreset();
}
Ref<SceneObject> AISpawnerZone::GetPreset(Vec3 worldPos, int& index) {
    const Ref<SceneObject> preset = GetPreset(worldPos);
    const std::vector<Ref<SceneObject>>& presets = Root().Presets;
    // A template that stands twice in `Presets` yields its first index.
    index = preset ? int(std::ranges::find(presets, preset) - presets.begin()) : -1;
    return preset;
}

}  // namespace game
