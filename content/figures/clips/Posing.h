#pragma once
#include "engine/animation/Controls.h"

#include <utility>

/// Small words with which poses are written, beside those of engine/animation/Controls.h.
namespace content::clips {

using engine::Controls;

/// What the middle of the body does: `Pose(c, {{HipsX, 56}, {TrunkX, 26}})`.
inline void Pose(Controls& body, std::initializer_list<std::pair<engine::BodyControl, float>> values) {
    for (const auto& [control, value] : values) body[control] = value;
}
/// What an arm and a leg do.
inline void Pose(Controls::Limbs& side, std::initializer_list<std::pair<engine::SideControl, float>> values) {
    for (const auto& [control, value] : values) side[control] = value;
}

/// The same on top of what they do already.
inline void Bend(Controls& body, std::initializer_list<std::pair<engine::BodyControl, float>> values) {
    for (const auto& [control, value] : values) body[control] += value;
}
inline void Bend(Controls::Limbs& side, std::initializer_list<std::pair<engine::SideControl, float>> values) {
    for (const auto& [control, value] : values) side[control] += value;
}

/// All fingers: 0 straight, 1 a fist.
inline void Curl(Controls::Limbs& side, float amount) {
    using enum engine::SideControl;
    Pose(side, {{Fingers, amount}, {Index, 0.9f * amount}, {Thumb, 0.8f * amount}});
}

}  // namespace content::clips
