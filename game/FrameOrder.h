#pragma once

namespace game {

/// The one place that says whose turn comes before others' in a frame. Add a row only where a wrong order can be seen.
void SetFrameOrder();

}  // namespace game
