#pragma once

namespace content {

/// Tells the engine which scenes there are. The game counts on the numbers of the first ones.
void RegisterScenes();

}  // namespace content
