// A window on the desktop through SDL, with the context that SDL picks for it.
#include "engine/platform/Windows.h"

#include <SDL.h>

#include <cstdlib>
#include <stdexcept>

namespace engine {

namespace {

[[noreturn]] void Fail(const char* step) {
    throw std::runtime_error(std::string("no window: ") + step + ": " + SDL_GetError());
}

class DesktopWindow final : public Window {
public:
    explicit DesktopWindow(const Settings& settings) {
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("SDL_InitSubSystem");
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 2);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
        _window = SDL_CreateWindow(settings.Title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                   settings.Width, settings.Height,
                                   SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        if (!_window) Fail("SDL_CreateWindow");
        _context = SDL_GL_CreateContext(_window);
        if (!_context) Fail("SDL_GL_CreateContext");
        SetVSync(true);
    }

    ~DesktopWindow() override {
        SDL_GL_DeleteContext(_context);
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    void MakeCurrent() override {
        if (SDL_GL_MakeCurrent(_window, _context) != 0) Fail("SDL_GL_MakeCurrent");
    }
    void Release() override { SDL_GL_MakeCurrent(_window, nullptr); }
    void Swap() override { SDL_GL_SwapWindow(_window); }

    int Width() const override { return PixelSize().first; }
    int Height() const override { return PixelSize().second; }
    void Resize(int width, int height) override { SDL_SetWindowSize(_window, width, height); }
    bool IsFullScreen() const override { return SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN; }
    void SetFullScreen(bool on) override { SDL_SetWindowFullscreen(_window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0); }
    void SetVSync(bool on) override {
        if (on && SDL_GL_SetSwapInterval(-1) == 0) return;  // a late frame shows at once
        SDL_GL_SetSwapInterval(on ? 1 : 0);
    }
    bool IsHeadless() const override { return false; }

private:
    std::pair<int, int> PixelSize() const {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(_window, &width, &height);
        return {width, height};
    }

    SDL_Window* _window = nullptr;
    SDL_GLContext _context = nullptr;
};

}  // namespace

bool Window::HasDisplay() {
    if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) return false;
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return driver == "x11" || driver == "wayland";  // SDL also offers drivers that show nothing
}

std::unique_ptr<Window> OpenOnDesktop(const Window::Settings& settings) {
    return std::make_unique<DesktopWindow>(settings);
}

}  // namespace engine
