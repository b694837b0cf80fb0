/*
 * Works out the shared values that need code: falling speeds per frame, smoothed curves and the
 * number of the humanoid navigation agent.
 */
#include "game/foundation/tables/GameConstants.h"

#include "engine/core/Time.h"
#include "engine/navigation/Navigation.h"

#include <algorithm>

namespace game {

constexpr float FastestFall = 500;

float GameConstants::APPLY_GRAVITY(float velocityY) {
    return std::max(velocityY - GRAVITY * Time::Delta(), -FastestFall);
}

// Not added up over frames, unlike `APPLY_GRAVITY`: a frame of 0.02 s gives −10 each time.
float GameConstants::IDLE_GRAVITY() { return -FastestFall * Time::Delta(); }

Curve GameConstants::SmoothCurve(std::vector<Curve::Key> keys) {
    const auto slopeAfter = [&](size_t i) {
        return (keys[i + 1].Value - keys[i].Value) / (keys[i + 1].Time - keys[i].Time);
    };
    for (size_t i = 0; i < keys.size() && keys.size() > 1; ++i) {
        // At either end both slopes are those of the only neighbouring stretch. `SmoothUCurve`
        // thus gets 2, 0 and −2. Neighbouring keys need different times, since the slope divides
        // by their distance.
        const float before = slopeAfter(i > 0 ? i - 1 : 0), after = slopeAfter(std::min(i, keys.size() - 2));
        keys[i].In = keys[i].Out = (before + after) / 2;
    }
    return Curve(std::move(keys));
}

const Curve GameConstants::SmoothUCurve = SmoothCurve({{0, 0}, {0.5f, 1}, {1, 0}});

int GameConstants::HumanoidAgentId() {
    // Looked up once and kept, so the kinds of agents must be known before the first call.
    static const int id = [] {
        const std::span<const NavAgentKind> kinds = Navigation::AgentKinds();
        const auto found = std::ranges::find(kinds, HUMANOID_AGENT_NAME, &NavAgentKind::Name);
        return found == kinds.end() ? 0 : int(found - kinds.begin());
    }();
    return id;
}

}  // namespace game
