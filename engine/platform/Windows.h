#pragma once
// The two kinds of window; only `Window::Open` chooses between them.
#include "engine/platform/Window.h"

namespace engine {

constexpr const char* FullScreenKey = "FULL_SCREEN";  ///< Among the preferences: what the player chose last.

std::unique_ptr<Window> OpenOnDesktop(const Window::Settings& settings);
std::unique_ptr<Window> OpenHeadless(const Window::Settings& settings);

}  // namespace engine
