#pragma once
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/pooling/GlobalPoolManager.h"

#include <utility>

namespace game {

/// Copies of a template made in advance, each switched off again after a while: tracers, sparks, blood. Its owner keeps
/// it in a `Fresh<std::unique_ptr<…>>`, so that a copied owner makes its own.
template <class T>
class TimedObjectPool : public ITimedPool {
public:
    /// `lifetime` in seconds of game time; 0: until `DisableAll`.
    TimedObjectPool(const Ref<T>& original, int count, float lifetime, const Ref<Transform>& parent = nullptr)
        : _slots(size_t(count)), _lifetime(lifetime) {
        for (Slot& slot : _slots) {
            slot.Item = Instantiate(original, parent);
            slot.Item->Object()->SetActive(false);
        }
        if (lifetime > 0) GlobalPoolManager::Instance()->Register(this);
    }
    TimedObjectPool(const TimedObjectPool&) = delete;
    ~TimedObjectPool() override { Dispose(); }

    /// They take turns. One that is still active stays so, with its time renewed. None from an empty pool.
    Ref<T> Get() {
        if (_slots.empty()) return {};
        Slot& slot = _slots[_next];
        _next = (_next + 1) % _slots.size();
        slot.IsActive = true;
        slot.Expiry = Time::Now() + _lifetime;
        slot.Item->Object()->SetActive(true);
        return slot.Item;
    }
    void DisableAll() {
        for (Slot& slot : _slots) Disable(slot);
    }
    void Tick(double currentTime) override {
        for (Slot& slot : _slots)
            if (slot.IsActive && slot.Expiry <= currentTime) Disable(slot);
    }
    /// Its time stands still from here on; the copies stay.
    void Dispose() {
        if (const Ref<GlobalPoolManager> manager = GlobalPoolManager::Existing()) manager->Unregister(this);
    }

private:
    struct Slot {
        Ref<T> Item;
        bool IsActive = false;
        double Expiry = 0;  // game time
    };
    static void Disable(Slot& slot) {
        if (!std::exchange(slot.IsActive, false)) return;
        if (slot.Item) slot.Item->Object()->SetActive(false);
    }

    std::vector<Slot> _slots;
    size_t _next = 0;
    float _lifetime;
};

}  // namespace game
