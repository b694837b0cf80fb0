#include "engine/platform/Desktop.h"

#include "engine/core/Log.h"
#include "engine/platform/Address.h"
#include "engine/platform/Window.h"

#include <SDL.h>

namespace engine {

static std::string ClipboardWithoutDisplay;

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

std::string Desktop::Clipboard() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return ClipboardWithoutDisplay;
    char* const text = SDL_GetClipboardText();
    std::string copy(text ? text : "");
    SDL_free(text);
    return copy;
}

void Desktop::SetClipboard(const std::string& text) {
    if (SDL_WasInit(SDL_INIT_VIDEO))
        SDL_SetClipboardText(text.c_str());
    else
        ClipboardWithoutDisplay = text;
}

}  // namespace engine
