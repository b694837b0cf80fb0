#pragma once

namespace content {

/// He flies with an ice cream in his hand. On the white roof two wait for it, at the other end of the city; there is no
/// clock and nothing to lose.
void BeginLastMinute();
/// On any later day: whenever he comes he is early. Nothing while the first one lasts.
void LetThemWait();

}  // namespace content
