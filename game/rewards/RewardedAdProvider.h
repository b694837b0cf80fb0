#pragma once
#include "engine/core/Delegate.h"

#include <functional>
#include <string>

namespace game {

/// Who shows the player a short film and gives him something for it. There is nobody where no scene offers it.
class RewardedAdProvider {
public:
    using Granted = engine::Delegate<void()>;

    /// For a placement. False: no film was asked for.
    static inline std::function<bool(const std::string& placement, Granted granted)> Provider;

    static bool IsReady() { return bool(Provider); }
    static bool ShowRewarded(const std::string& placement, Granted granted) {
        return IsReady() && Provider(placement, std::move(granted));
    }
};

}  // namespace game
