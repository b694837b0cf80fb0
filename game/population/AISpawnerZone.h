#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/chance/ShuffleBag.h"

namespace game {

/// Says which templates belong to a part of the city. The root has all of them; zones right below it pick some by their
/// indices. A zone is a cube of one metre, placed, turned and scaled by its object.
class AISpawnerZone : public Component {
public:
    std::vector<Ref<SceneObject>> Presets;  ///< Only those of the root count.
    std::vector<int> PresetIndices;         ///< Into them; one that stands here twice comes twice as often.

    void InitializeCache();  ///< Once; it does so itself when it is created.

    std::vector<Ref<SceneObject>> GetAllSpawnables() const;
    Ref<SceneObject> GetRandomPreset() { return _spawnables.GetNext(); }
    int GetRandomPresetIndex() { return _indices.GetNext(); }  ///< 0 without any.
    bool ContainsIndex(int targetValue) const;
    bool Contains(const Ref<SceneObject>& preset) const;
    bool IsInside(Vec3 worldPos) const;

    /// One for that place: of the first zone below that holds it, else of this one. None when there is none.
    Ref<SceneObject> GetPreset(Vec3 worldPos);
    Ref<SceneObject> GetPreset(Vec3 worldPos, int& index);  ///< −1: none.

private:
    void OnCreated() override { InitializeCache(); }
    const AISpawnerZone& Root() const { return _parent ? *_parent : *this; }

    Ref<AISpawnerZone> _parent;
    std::vector<Ref<AISpawnerZone>> _children;
    ShuffleBag<Ref<SceneObject>> _spawnables;
    ShuffleBag<int> _indices;
    bool _initialized = false;
};

}  // namespace game
