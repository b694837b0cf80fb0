#pragma once
#include "engine/core/Maths.h"
#include "game/Game.h"

#include <optional>

namespace game {

/// Another one in the air or in space who is about to come too close.
struct Encounter {
    Vec3 Closest;         ///< Where he will be then, seen from here.
    float Weight;         ///< 0..1, the closer the more.
    bool IsAhead, Nears;  ///< Of who looks `forward`; the way between them grows shorter.

    struct Care {
        float Radius, Separation, LookAhead;  ///< Metres in which others count; metres to keep; seconds.
    };
    /// `to`, `speed`: his place and velocity, seen from here. None while he keeps away.
    static std::optional<Encounter> With(Vec3 to, Vec3 speed, Vec3 forward, const Care& care);
};

}  // namespace game
