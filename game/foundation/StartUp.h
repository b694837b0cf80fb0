#pragma once

namespace game {

/// Sets up what runs by itself around the first scene.
void PrepareStartUp();

}  // namespace game
