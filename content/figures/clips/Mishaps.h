#pragma once
#include "engine/animation/Clip.h"
#include "engine/animation/Controls.h"

/// What happens to people: hit, flung, fallen, lifted.
namespace content::clips {

enum class From { Front, Back, Left, Right };

/// Flinches, and stands again: a shove, or a blow that nearly fells.
engine::Clip Bump(From from, bool hard);
engine::Clip Stumble(int variant);
constexpr int StumbleVariants = 2;

engine::Clip Falling();           ///< Through the air; arms and legs search for hold.
engine::Clip LieDown(From from);  ///< Felled from the front or the back; stays down.
engine::Clip StandUp(From from);  ///< From where `LieDown` ends.

/// Raises a body that lies or kneels until none of it is in the ground.
void RestOnGround(engine::Controls& c);

engine::Clip Carried();        ///< Held up by the collar.
engine::Clip Dragged();        ///< On his back, by the collar.
engine::Clip CarriedInArms();  ///< Lies across the arms of who holds on.
engine::Clip PinnedDown();     ///< On his chest, where `LieDown(From::Back)` ends, with something heavy on him.
engine::Clip TreadingWater();

}  // namespace content::clips
