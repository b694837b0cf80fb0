/*
 * Finds the first mark on the ground whose landing still threatens a place, and passes on the way
 * out of it.
 */
#include "content/players/Threats.h"

#include "content/foes/Tells.h"
#include "engine/scene/Scene.h"
#include "game/foundation/helpers/VectorExtensions.h"

#include <cmath>

namespace content {

std::optional<Threat> ThreatTo(engine::Vec3 place) {
    constexpr float Reaction = 0.35f, Margin = 1, High = 26;  // seconds; metres: round it, and above it
    for (const engine::Ref<foes::GroundMark>& mark : engine::Scene::All<foes::GroundMark>()) {
        const engine::Vec3 toHim = place - mark->Object()->Position(), out = game::X0Z(toHim);
        const float inside = mark->Radius + Margin - glm::length(out), left = mark->TimeLeft();
        // Until 0.35 s of a mark's time have passed he hasn't understood it: of 2 s, it counts
        // from 1.65 left.
        if (std::abs(toHim.y) > High || inside <= 0 || left <= 0 || mark->Seconds - left < Reaction) continue;
        return Threat{out, inside, left};
    }
    return {};
}

}  // namespace content
