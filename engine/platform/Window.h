#pragma once
// The picture's place: a window on the desktop, or none at all on a machine without a display. Either way framebuffer 0
// of a GL ES 3.2 context is the final picture; the renderer need not know which it is.
#include <memory>
#include <string>

namespace engine {

class Window {
public:
    struct Settings {
        int Width = 1280, Height = 720;  ///< Pixels.
        bool Headless = false;           ///< Nothing is shown; drawing works as ever.
        std::string Title = "Vantrel";
    };
    /// Opens it with its context current on the calling thread. Throws when this machine cannot.
    static std::unique_ptr<Window> Open(const Settings& settings);
    /// Whether a window could be shown at all.
    static bool HasDisplay();

    /// The one that is open; none where nothing is drawn.
    static Window* Main() { return _main; }

    virtual ~Window() { _main = nullptr; }

    /// The context belongs to one thread at a time: release it there before another takes it.
    virtual void MakeCurrent() = 0;
    virtual void Release() = 0;
    virtual void Swap() = 0;  ///< Shows what was drawn.

    /// Once a frame: takes in what the player did (it goes to `InputFeed`) and what befell the window (`Display`).
    virtual void Poll() = 0;
    virtual bool WantsToClose() const = 0;
    virtual bool IsInForeground() const = 0;  ///< The player looks at it.
    virtual bool IsMinimized() const = 0;
    virtual void Hide() = 0;  ///< For good.

    virtual int Width() const = 0;  ///< Of the picture, in pixels.
    virtual int Height() const = 0;
    virtual void Resize(int width, int height) = 0;
    virtual bool IsFullScreen() const = 0;
    virtual void SetFullScreen(bool on) = 0;
    void ShowAsBefore();  ///< Full screen, unless the player has last gone back to a window.
    virtual void SetVSync(bool on) = 0;
    virtual bool IsHeadless() const = 0;

protected:
    Window() { _main = this; }

private:
    static inline Window* _main = nullptr;
};

}  // namespace engine
