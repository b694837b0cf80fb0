#pragma once
#include "content/figures/clips/Gait.h"

/// People who stay where they are. Nobody stands still: all breathe and sway, each in his own time (`Clip::OutOfStep`).
namespace content::clips {

/// `pride` 1 is how the hero stands: upright on both feet.
engine::Controls Standing(float seconds, float female = 0, float pride = 0);

engine::Clip Stand(const Manner& manner = {}, float pride = 0);

// What one does while standing; all loop.
engine::Clip HandOnHip(const Manner& manner = {});
engine::Clip HandsFolded(const Manner& manner = {});
engine::Clip ArmsCrossed(const Manner& manner = {});
engine::Clip Telephone(const Manner& manner = {});   ///< Looks at it.
engine::Clip Photograph(const Manner& manner = {});  ///< Holds it up with both hands.
engine::Clip Wave(const Manner& manner = {});
engine::Clip Talk(const Manner& manner = {});  ///< With both hands.

// Reactions of a crowd. The variants differ, so that neighbours don't move alike.
constexpr int CheerVariants = 3, BooVariants = 3, ScaredVariants = 2;
engine::Clip Cheer(int variant);
engine::Clip Boo(int variant);
engine::Clip Scared(int variant);

}  // namespace content::clips
