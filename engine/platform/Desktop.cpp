#include "engine/platform/Desktop.h"

#include "engine/core/Log.h"
#include "engine/platform/Address.h"
#include "engine/platform/Window.h"

#include <SDL.h>

namespace engine {

bool Desktop::OpenLink(std::string_view address) {
    if (!IsWebAddress(address)) {
        Log::Warning("not a web address, not opened: ", address);
        return false;
    }
    if (!Window::HasDisplay()) {
        Log::Info("would open ", address);
        return false;
    }
    return SDL_OpenURL(std::string(address).c_str()) == 0;  // starts the browser's program directly
}

}  // namespace engine
