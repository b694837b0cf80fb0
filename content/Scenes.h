#pragma once

namespace content {

/// Tells the engine which scenes there are. The game counts on the numbers of the first ones.
void RegisterScenes();

/// F3 and F4 show what developers want to see and change. They would cost a player his story, so they are there only
/// when the game was started with a scene or a script.
inline bool HasTools = false;

}  // namespace content
