#pragma once
#include "engine/core/Maths.h"
#include "engine/core/Name.h"
#include "game/foundation/chance/NoRepeatPicker.h"

#include <utility>

namespace game {

/// Parameters and states of people in the street.
class PedestrianAnimHashes : public NoRepeatPicker<PedestrianAnimHashes> {
public:
    // ---- parameters ----
    static constexpr Name LayerMode = "LayerMode", RunMode = "RunMode", WalkMode = "WalkMode";
    static constexpr Name AimOffset = "AimOffset";  ///< −1: aims straight down, 1: up.

    // ---- states ----
    static constexpr Name Scared = "Scared", Photo = "Photo", Throw = "Throw", Reaction = "Reaction", Shoot = "Shoot";
    static constexpr Name LegsGone_Front = "LegsGone_Front", LegsGone_Back = "LegsGone_Back",
                          RagdollFall = "RagdollFall";
    static constexpr Name Jetski = "Jetski", Stuck = "Stuck", StandF = "StandF", StruggleSwim = "StruggleSwim";
    // Bumped into hard and softly.
    static constexpr Name Bump_H_Left = "Bump_H_Left", Bump_H_Right = "Bump_H_Right";
    static constexpr Name Bump_H_Front = "Bump_H_Front", Bump_H_Back = "Bump_H_Back";
    static constexpr Name Bump_S_Left = "Bump_S_Left", Bump_S_Right = "Bump_S_Right";
    static constexpr Name Bump_S_Front = "Bump_S_Front", Bump_S_Back = "Bump_S_Back";

    // ---- another one each time ----
    static Name Boo() { return Name(Pick("boo")); }
    static Name Cheer() { return Name(Pick("cheer")); }
    static Name ScaredShit() { return Name(Pick("scared")); }
    static Name Stumble() { return Name(Pick("stumble")); }
    static int LooseLegs() { return Pick("lose legs"); }  ///< A `RunMode`.
    static bool RandomRunMode() { return std::exchange(RunModeToggle, !RunModeToggle); }

    /// What somebody does who looks along `forward` when something hits him that stands in `impactDirection`, a level
    /// unit vector.
    static Name BumpReaction(Vec3 impactDirection, Vec3 forward, bool small);

    struct PedestrianAnimLayers {
        enum Layer : int { UpperLayer = 1, HoldLayer = 2, Bump = 3, Override = 4, Additive = 5, BlowBlock = 6 };
    };

private:
    const Table& Variants() const override;

    static inline bool RunModeToggle = false;
};

}  // namespace game
