#pragma once

namespace content {

/// He flies with an ice cream in his hand. On the white roof two wait for it, at the other end of the city; there is no
/// clock and nothing to lose.
void BeginLastMinute();
/// On that morning the sun rises where the avenue ends, between the needles of the bridge. 0: as on all others.
void TurnSunToBridge(float share);
/// On any later day: whenever he comes he is early. Nothing while the first one lasts.
void LetThemWait();

}  // namespace content
