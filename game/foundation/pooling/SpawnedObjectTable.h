#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <map>

namespace game {

/// Copies of one template, known by number. A number is never given twice.
template <class T>
class SpawnedObjectTable {
public:
    explicit SpawnedObjectTable(const Ref<T>& original, const Ref<Transform>& parent = nullptr)
        : _template(original), _parent(parent) {}

    int Add(Vec3 position, Quat rotation) {
        _instances[_nextKey] = Instantiate(_template, Pose{position, rotation}, _parent);
        return _nextKey++;
    }
    Ref<T> Get(int id) const {
        const auto found = _instances.find(id);
        return found == _instances.end() ? nullptr : found->second;
    }
    /// After `delay` seconds. False for an unknown number.
    bool Dispose(int id, float delay = 0) {
        const auto found = _instances.find(id);
        if (found == _instances.end()) return false;
        if (found->second) Destroy(found->second->Object(), delay);
        _instances.erase(found);
        return true;
    }
    void DisposeAll() {
        while (!_instances.empty()) Dispose(_instances.begin()->first);
    }

private:
    Ref<T> _template;
    Ref<Transform> _parent;
    std::map<int, Ref<T>> _instances;
    int _nextKey = 0;
};

}  // namespace game
