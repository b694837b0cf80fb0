#include "engine/platform/Desktop.h"

#include "engine/core/Log.h"
#include "engine/platform/Address.h"
#include "engine/platform/Window.h"

#include <SDL.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <thread>

namespace engine {

bool Desktop::OpenLink(std::string_view address) {
    if (!IsWebAddress(address)) {
        Log::Warning("not a web address, not opened: ", address);
        return false;
    }
    if (!Window::HasDisplay()) {
        Log::Info("would open ", address.substr(0, address.find('?')));  // what follows may be a secret
        return false;
    }
    return SDL_OpenURL(std::string(address).c_str()) == 0;  // starts the browser's program directly
}

void Desktop::Notify(const std::string& title, const std::string& text) {
    if (!Window::HasDisplay()) return;
    // The desktop's own program for it; no shell sees the words.
    const char* const arguments[] = {"notify-send", "--app-name=Vantrel", "--", title.c_str(), text.c_str(), nullptr};
    pid_t process = 0;
    if (posix_spawnp(&process, arguments[0], nullptr, nullptr, const_cast<char* const*>(arguments), environ) != 0)
        return;
    std::thread([process] { waitpid(process, nullptr, 0); }).detach();
}

std::string Desktop::Locale() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})  // the first one counts
        if (const char* const locale = std::getenv(variable); locale && *locale) return locale;
    return {};
}

}  // namespace engine
