#include "engine/platform/Window.h"

#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Windows.h"

#include <stdlib.h>

namespace engine {

std::unique_ptr<Window> Window::Open(const Settings& settings) {
    // Mesa's drivers then work through our calls on a thread of their own, beside the game. Others don't look at it.
    setenv("mesa_glthread", "true", 0);
    constexpr uintmax_t ForShaders = 20;  // megabytes; on a full disk those that Mesa keeps would end the program
    if (!Files::HasRoomToCache(ForShaders)) setenv("MESA_SHADER_CACHE_DISABLE", "true", 0);
    return settings.Headless ? OpenHeadless(settings) : OpenOnDesktop(settings);
}

void Window::ShowAsBefore() { SetFullScreen(Preferences::Int(FullScreenKey, 1) != 0); }

}  // namespace engine
