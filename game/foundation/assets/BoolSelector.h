#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/core/RefSet.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

/// A switch that many may hold: it is on as long as anybody wants it so.
class BoolSelector : public DataAsset {
public:
    Event<bool> OnValueChange;  ///< Also when somebody joins or leaves while others still hold it.

    bool Value() const { return !_voters.empty(); }
    void Register(const Ref<const Referable>& caller) {
        if (_voters.insert(caller).second) OnValueChange(Value());
    }
    void Unregister(const Ref<const Referable>& caller) {
        if (_voters.erase(caller)) OnValueChange(Value());
    }

private:
    RefSet<const Referable> _voters;
};

/// One voter's hand on such a switch. Call `Release` when the voter goes.
class BoolRegistration {
public:
    std::shared_ptr<BoolSelector> selector;

    void Initialize(const Ref<const Referable>& owner) { _owner = owner; }
    void UpdateState(bool shouldBeActive) {
        if (shouldBeActive == _isRegistered) return;
        _isRegistered = shouldBeActive;
        if (!selector) return;
        if (shouldBeActive)
            selector->Register(_owner);
        else
            selector->Unregister(_owner);
    }
    void Release() {
        if (selector) UpdateState(false);
    }

private:
    Ref<const Referable> _owner;
    Fresh<bool> _isRegistered{false};
};

}  // namespace game
