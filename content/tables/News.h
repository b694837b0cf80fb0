#pragma once

namespace content {

/// The servers inside the program have something to tell.
void PrintNews();

/// What the code for the suit in lost property is worth; no number of credits.
inline constexpr int LostSuit = 0;

}  // namespace content
