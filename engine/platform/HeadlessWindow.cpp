// A picture without a display: Mesa's surfaceless platform, with an off-screen buffer in place of the window.
#include "engine/platform/Display.h"
#include "engine/platform/Windows.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl32.h>

#include <stdexcept>

namespace engine {

namespace {

// The number is decimal while EGL's headers count in hexadecimal: 12291 is 0x3003, EGL_BAD_ALLOC.
// Asking also resets the error, so it can be read only once.
[[noreturn]] void Fail(const char* step) {
    throw std::runtime_error(std::string("no off-screen picture: ") + step + " failed with EGL error " +
                             std::to_string(eglGetError()));
}

/// One context serves all windows, one after the other: shaders, textures and meshes that a first one drew with are
/// still good for the next. Each has its own surface.
class Context {
public:
    // Made when the first window opens and kept until the process ends. If the constructor throws,
    // the next call tries again.
    static const Context& Get() {
        static const Context context;
        return context;
    }
    EGLDisplay Display;
    EGLConfig Config = nullptr;
    EGLContext Name;

private:
    Context() {
        Display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        if (!eglInitialize(Display, nullptr, nullptr)) Fail("eglInitialize");
        eglBindAPI(EGL_OPENGL_ES_API);
        // The sizes are minimums. A pbuffer is asked for because this platform has no windows to
        // draw in.
        const EGLint wanted[] = {EGL_SURFACE_TYPE,
                                 EGL_PBUFFER_BIT,
                                 EGL_RENDERABLE_TYPE,
                                 EGL_OPENGL_ES3_BIT,
                                 EGL_RED_SIZE,
                                 8,
                                 EGL_GREEN_SIZE,
                                 8,
                                 EGL_BLUE_SIZE,
                                 8,
                                 EGL_ALPHA_SIZE,
                                 8,
                                 EGL_DEPTH_SIZE,
                                 24,
                                 EGL_NONE};
        EGLint count = 0;
        // Finding nothing that matches is no error to EGL, so the count must be checked as well.
        if (!eglChooseConfig(Display, wanted, &Config, 1, &count) || count == 0) Fail("eglChooseConfig");
        const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 2, EGL_NONE};
        Name = eglCreateContext(Display, Config, EGL_NO_CONTEXT, version);
        if (!Name) Fail("eglCreateContext");
    }
};

class HeadlessWindow final : public Window {
public:
    explicit HeadlessWindow(const Settings& settings) : _context(Context::Get()) {
        // Makes the first surface, too: there is no old one to destroy yet, and the context ends
        // up current on this thread.
        Resize(settings.Width, settings.Height);
    }

    ~HeadlessWindow() override {
        // EGL puts off destroying a surface while it is current, so it is let go first. The shared
        // context stays for the next window.
        Release();
        eglDestroySurface(_context.Display, _surface);
    }

    void MakeCurrent() override {
        if (!eglMakeCurrent(_context.Display, _surface, _surface, _context.Name)) Fail("eglMakeCurrent");
    }
    void Release() override { eglMakeCurrent(_context.Display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT); }

    void Swap() override { glFlush(); }  // nothing to show

    // SetSize ignores an equal size, so cutouts that a test has put into Display survive this call
    // in every frame.
    void Poll() override { Display::SetSize({_width, _height}); }
    bool WantsToClose() const override { return false; }
    bool IsInForeground() const override { return true; }
    bool IsMinimized() const override { return false; }
    void Hide() override {}

    int Width() const override { return _width; }
    int Height() const override { return _height; }
    void Resize(int width, int height) override {
        const EGLint size[] = {EGL_WIDTH, width, EGL_HEIGHT, height, EGL_NONE};
        // A pbuffer cannot change its size, so a new one replaces it. If that fails, the old one
        // is still in place and the size unchanged.
        const EGLSurface surface = eglCreatePbufferSurface(_context.Display, _context.Config, size);
        if (!surface) Fail("eglCreatePbufferSurface");
        const EGLSurface old = std::exchange(_surface, surface);
        // Before the old surface goes, since that one may be current. So every Resize leaves the
        // context current on the calling thread.
        MakeCurrent();
        if (old) eglDestroySurface(_context.Display, old);
        _width = width;
        _height = height;
        // Display is right at once and doesn't wait for the next frame.
        Poll();
    }
    // Only remembers what was asked for; the picture keeps its size.
    bool IsFullScreen() const override { return _fullScreen; }
    void SetFullScreen(bool on) override { _fullScreen = on; }
    void SetVSync(bool) override {}
    bool IsHeadless() const override { return true; }

private:
    const Context& _context;
    EGLSurface _surface = EGL_NO_SURFACE;
    int _width = 0, _height = 0;
    bool _fullScreen = false;
};

}  // namespace

std::unique_ptr<Window> OpenHeadless(const Window::Settings& settings) {
    return std::make_unique<HeadlessWindow>(settings);
}

}  // namespace engine
