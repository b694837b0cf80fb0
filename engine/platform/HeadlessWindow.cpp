// A picture without a display: Mesa's surfaceless platform, with an off-screen buffer in place of the window.
#include "engine/platform/Display.h"
#include "engine/platform/Windows.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl32.h>

#include <stdexcept>

namespace engine {

namespace {

[[noreturn]] void Fail(const char* step) {
    throw std::runtime_error(std::string("no off-screen picture: ") + step + " failed with EGL error " +
                             std::to_string(eglGetError()));
}

class HeadlessWindow final : public Window {
public:
    explicit HeadlessWindow(const Settings& settings) {
        _display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        if (!eglInitialize(_display, nullptr, nullptr)) Fail("eglInitialize");
        eglBindAPI(EGL_OPENGL_ES_API);
        const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT,
                                 EGL_RED_SIZE, 8, EGL_GREEN_SIZE, 8, EGL_BLUE_SIZE, 8, EGL_ALPHA_SIZE, 8,
                                 EGL_DEPTH_SIZE, 24, EGL_NONE};
        EGLint count = 0;
        if (!eglChooseConfig(_display, wanted, &_config, 1, &count) || count == 0) Fail("eglChooseConfig");
        const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 2, EGL_NONE};
        _context = eglCreateContext(_display, _config, EGL_NO_CONTEXT, version);
        if (!_context) Fail("eglCreateContext");
        Resize(settings.Width, settings.Height);
    }

    ~HeadlessWindow() override {
        if (_lastFrame) glDeleteSync(_lastFrame);
        Release();
        eglDestroySurface(_display, _surface);
        eglDestroyContext(_display, _context);
    }

    void MakeCurrent() override {
        if (!eglMakeCurrent(_display, _surface, _surface, _context)) Fail("eglMakeCurrent");
    }
    void Release() override { eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT); }

    /// Nothing to show, but like a window it lets the program run ahead by one frame at most.
    void Swap() override {
        const GLsync frame = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
        glFlush();
        if (_lastFrame) {
            glClientWaitSync(_lastFrame, 0, GL_TIMEOUT_IGNORED);
            glDeleteSync(_lastFrame);
        }
        _lastFrame = frame;
    }

    void Poll() override { Display::SetSize({_width, _height}); }
    bool WantsToClose() const override { return false; }
    bool IsInForeground() const override { return true; }

    int Width() const override { return _width; }
    int Height() const override { return _height; }
    void Resize(int width, int height) override {
        const EGLint size[] = {EGL_WIDTH, width, EGL_HEIGHT, height, EGL_NONE};
        const EGLSurface surface = eglCreatePbufferSurface(_display, _config, size);
        if (!surface) Fail("eglCreatePbufferSurface");
        const EGLSurface old = std::exchange(_surface, surface);
        MakeCurrent();
        if (old) eglDestroySurface(_display, old);
        _width = width;
        _height = height;
        Poll();
    }
    bool IsFullScreen() const override { return _fullScreen; }
    void SetFullScreen(bool on) override { _fullScreen = on; }
    void SetVSync(bool) override {}
    bool IsHeadless() const override { return true; }

private:
    EGLDisplay _display = EGL_NO_DISPLAY;
    EGLConfig _config = nullptr;
    EGLContext _context = EGL_NO_CONTEXT;
    EGLSurface _surface = EGL_NO_SURFACE;
    GLsync _lastFrame = nullptr;
    int _width = 0, _height = 0;
    bool _fullScreen = false;
};

}  // namespace

std::unique_ptr<Window> OpenHeadless(const Window::Settings& settings) {
    return std::make_unique<HeadlessWindow>(settings);
}

}  // namespace engine
