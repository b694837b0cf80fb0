#pragma once
#include "engine/core/Maths.h"

namespace content {

/// In the last picture, from the middle of the white roof's spot. There they are when the player has him again.
constexpr engine::Vec3 HisPlace{0, 0, 0.75f}, HerPlace{0, 0, -0.65f}, TheChilds{0.1f, 0, 0.05f};

/// He flies with an ice cream in his hand. On the white roof two wait for it, at the other end of the city; there is no
/// clock and nothing to lose.
void BeginLastMinute();
bool IsLastMinute();  ///< Until he has been there and has left them.
/// On that morning the sun rises where the avenue ends, between the needles of the bridge. 0: as on all others.
void TurnSunToBridge(float share);
/// On any later day: whenever he comes he is early. Nothing while the first one lasts.
void LetThemWait();

}  // namespace content
