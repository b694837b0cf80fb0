#include "engine/platform/Window.h"

#include "engine/platform/Windows.h"

namespace engine {

std::unique_ptr<Window> Window::Open(const Settings& settings) {
    return settings.Headless ? OpenHeadless(settings) : OpenOnDesktop(settings);
}

}  // namespace engine
