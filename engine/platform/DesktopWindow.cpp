// A window on the desktop through SDL, with the context that SDL picks for it.
#include "engine/input/Input.h"
#include "engine/platform/Display.h"
#include "engine/platform/FrameRate.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Windows.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <map>
#include <stdexcept>

namespace engine {

namespace {

// SDL keeps only its latest error text, so call this straight after the step that failed, before
// another SDL call can replace the reason.
[[noreturn]] void Fail(const char* step) {
    throw std::runtime_error(std::string("no window: ") + step + ": " + SDL_GetError());
}

/// In the middle of what panels leave of the screen, and no larger: else they would hide its lower edge or its frame.
SDL_Rect Fitting(Int2 size) {
    // Subtracted from the usable area before anything else is worked out, so that title bar and
    // borders still find room around the picture.
    constexpr Int2 Frame{16, 48};  // at most, also in large fonts
    SDL_Rect free;
    // Without known bounds SDL centres the window itself and the wanted size stays uncut.
    if (SDL_GetDisplayUsableBounds(0, &free) != 0)
        return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y};
    // A free area of 1920x1040 at (0, 40) leaves a room of 1904x992. A wanted 1280x720 fits and
    // goes to (312, 176); a wanted 2560x1440 shrinks to 1904x992 and goes to (0, 40).
    const Int2 room = Int2(free.w, free.h) - Frame, fitting = glm::min(size, room);
    const Int2 at = Int2(free.x, free.y) + (room - fitting) / 2;
    return {at.x, at.y, fitting.x, fitting.y};
}

// Any type that is not in the table, an unknown one included, gets the ABXY labels.
PadLabels LabelsOn(SDL_JoystickID pad) {
    static constexpr std::pair<SDL_GameControllerType, PadLabels> Known[] = {
        {SDL_CONTROLLER_TYPE_PS3, PadLabels::Shapes},
        {SDL_CONTROLLER_TYPE_PS4, PadLabels::Shapes},
        {SDL_CONTROLLER_TYPE_PS5, PadLabels::Shapes},
        {SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_PRO, PadLabels::BAYX},
        {SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_JOYCON_PAIR, PadLabels::BAYX}};
    const SDL_GameControllerType type = SDL_GameControllerGetType(SDL_GameControllerFromInstanceID(pad));
    for (const auto& [known, labels] : Known)
        if (known == type) return labels;
    return PadLabels::ABXY;
}

// Poll drives it once a frame: it settles vertical sync, mouse capture and text input first, then
// drains SDL's events through Take, which turns them into InputFeed calls or into flags that the
// getters report. The rest of the class converts between the desktop's units, from the top, and
// pixels from the bottom.
class DesktopWindow final : public Window {
public:
    // The order matters: hints before the subsystems start, attributes before the window whose
    // pixel format they choose, the window before its context. Afterwards the context is current
    // on the constructing thread.
    explicit DesktopWindow(const Settings& settings) {
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // Input makes touches of the mouse, and only there
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0");  // else some pads' A is their right button
        if (SDL_InitSubSystem(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER) != 0) Fail("SDL_InitSubSystem");
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 2);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
        const SDL_Rect place = Fitting({settings.Width, settings.Height});
        _window = SDL_CreateWindow(settings.Title.c_str(), place.x, place.y, place.w, place.h,
                                   SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        if (!_window) Fail("SDL_CreateWindow");
        _context = SDL_GL_CreateContext(_window);
        if (!_context) Fail("the graphics driver must know OpenGL ES 3.2");
        // Acts on the current context, so it has to follow SDL_GL_CreateContext. It also matches
        // the 0 that _frameLimit starts with, so the first Poll changes nothing unless a limit is
        // set.
        SetVSync(true);
        // SDL starts with text input on at a desktop; GuideMouseAndKeyboard turns it on again once
        // something is being written.
        SDL_StopTextInput();
        MeasureDisplay();
    }

    ~DesktopWindow() override {
        SDL_GL_DeleteContext(_context);
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER);
    }

    void MakeCurrent() override {
        if (SDL_GL_MakeCurrent(_window, _context) != 0) Fail("SDL_GL_MakeCurrent");
    }
    // A context can be current on one thread only, so this one must let go before another calls
    // MakeCurrent.
    void Release() override { SDL_GL_MakeCurrent(_window, nullptr); }
    void Swap() override { SDL_GL_SwapWindow(_window); }

    void Poll() override {
        // Sync is touched only when the limit has changed. Going from 0 to 30 turns it off and
        // leaves the pacing to FrameRate::Wait; going back to 0 turns it on again.
        if (std::exchange(_frameLimit, FrameRate::Limit) != FrameRate::Limit) SetVSync(FrameRate::Limit == 0);
        // Must run before _hasLostPad is cleared: a pad lost in the last Poll makes IsInForeground
        // false here, and so the mouse is let go.
        GuideMouseAndKeyboard();
        _hasLostPad = false;
        SDL_Event event;
        while (SDL_PollEvent(&event)) Take(event);
    }
    bool WantsToClose() const override { return _wantsToClose; }
    bool IsInForeground() const override {
        return !_hasLostPad && SDL_GetWindowFlags(_window) & SDL_WINDOW_INPUT_FOCUS;
    }
    bool IsMinimized() const override { return SDL_GetWindowFlags(_window) & SDL_WINDOW_MINIMIZED; }
    void Hide() override { SDL_HideWindow(_window); }

    int Width() const override { return PixelSize().x; }
    int Height() const override { return PixelSize().y; }
    void Resize(int width, int height) override { SDL_SetWindowSize(_window, width, height); }
    // Also true for SDL_WINDOW_FULLSCREEN_DESKTOP, which contains this bit.
    bool IsFullScreen() const override { return SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN; }
    void SetFullScreen(bool on) override {
        // Asking twice for full screen must not get past here, or _wasMaximized would be
        // overwritten with the state of the window that already fills the screen.
        if (on == IsFullScreen()) return;
        if (on) _wasMaximized = SDL_GetWindowFlags(_window) & SDL_WINDOW_MAXIMIZED;
        SDL_SetWindowFullscreen(_window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
        if (!on && _wasMaximized) SDL_MaximizeWindow(_window);  // SDL only remembers the size before that
    }
    void SetVSync(bool on) override {
        // -1 asks for adaptive sync, which not every driver offers; when it is refused, the plain
        // interval of 1 below takes over.
        if (on && SDL_GL_SetSwapInterval(-1) == 0) return;  // a late frame shows at once
        SDL_GL_SetSwapInterval(on ? 1 : 0);
    }
    bool IsHeadless() const override { return false; }

private:
    // Differs from SDL_GetWindowSize on dense screens, because the window is opened with
    // SDL_WINDOW_ALLOW_HIGHDPI.
    Int2 PixelSize() const {
        Int2 size;
        SDL_GL_GetDrawableSize(_window, &size.x, &size.y);
        return size;
    }

    // Runs at the start and whenever the window changes size, place or display, since each of
    // these can bring another density or refresh rate.
    void MeasureDisplay() {
        Display::SetSize(PixelSize());
        float density = 0;
        const int screen = SDL_GetWindowDisplayIndex(_window);
        Display::Density = SDL_GetDisplayDPI(screen, nullptr, &density, nullptr) == 0 ? density : 0;
        SDL_DisplayMode mode;
        const bool isKnown = SDL_GetCurrentDisplayMode(screen, &mode) == 0 && mode.refresh_rate > 0;
        // Never 0, because FrameRate::Wait divides by it when there is no limit.
        FrameRate::OfDisplay = isKnown ? mode.refresh_rate : 60;
    }

    /// Looking around holds the mouse; menus and other programs get it back.
    void GuideMouseAndKeyboard() {
        const bool captured = Input::IsInPlay() && !Input::ByTouch() && IsInForeground();
        if (captured != bool(SDL_GetRelativeMouseMode())) SDL_SetRelativeMouseMode(SDL_bool(captured));
        // Past this line the wanted state and SDL's differ, so one of the two calls below is due;
        // SDL is not bothered in every frame.
        if (Input::IsWriting() == bool(SDL_IsTextInputActive())) return;
        if (Input::IsWriting())
            SDL_StartTextInput();
        else
            SDL_StopTextInput();
    }

    /// From the desktop's units, from the top, to pixels from the bottom.
    Vec2 ToPixels(float x, float y) const {
        Int2 size;
        SDL_GetWindowSize(_window, &size.x, &size.y);
        const Vec2 pixels(PixelSize());
        // In a window of 1000x500 units with 2000x1000 pixels, the mouse at (250, 100) gives
        // (0.25, 0.8) and so the pixel (500, 800).
        return Vec2(x / float(size.x), 1 - y / float(size.y)) * pixels;
    }
    // SDL tells fingers as parts of the window from 0 to 1, so the window's size in units is not
    // needed here.
    Vec2 FingerPosition(const SDL_TouchFingerEvent& finger) const {
        return Vec2(finger.x, 1 - finger.y) * Vec2(PixelSize());
    }

    void Take(const SDL_Event& event) {
        switch (event.type) {
            case SDL_QUIT: _wantsToClose = true; break;
            case SDL_WINDOWEVENT: TakeWindowEvent(event.window.event); break;
            case SDL_KEYDOWN:
            case SDL_KEYUP: TakeKey(event.key); break;
            case SDL_TEXTINPUT: InputFeed::Write(event.text.text); break;
            case SDL_MOUSEMOTION: {
                // In play the motion keeps the mouse's own units, so turning is equally fast on
                // dense screens. Elsewhere it has to keep up with the pointer: with 2000 pixels
                // across 1000 units, a motion of 10 becomes 20.
                const float scale = Input::IsInPlay() ? 1 : float(PixelSize().x) / float(std::max(1, WindowWidth()));
                InputFeed::MoveMouse(ToPixels(float(event.motion.x), float(event.motion.y)),
                                     Vec2(event.motion.xrel, -event.motion.yrel) * scale);
                break;
            }
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP: TakeMouseButton(event.button); break;
            case SDL_MOUSEWHEEL: InputFeed::TurnWheel(event.wheel.preciseY); break;
            case SDL_FINGERDOWN:
                InputFeed::TouchDown(FingerNumber(event.tfinger), FingerPosition(event.tfinger));
                break;
            case SDL_FINGERMOTION:
                InputFeed::TouchMove(FingerNumber(event.tfinger), FingerPosition(event.tfinger));
                break;
            case SDL_FINGERUP: InputFeed::TouchUp(FingerNumber(event.tfinger)); break;
            // Here `which` is a device index, while in the other pad events it is the instance id.
            // Without opening the pad, SDL would send none of its buttons and axes.
            case SDL_CONTROLLERDEVICEADDED: SDL_GameControllerOpen(event.cdevice.which); break;
            case SDL_CONTROLLERDEVICEREMOVED: LosePad(event.cdevice.which); break;
            case SDL_CONTROLLERBUTTONDOWN:
            case SDL_CONTROLLERBUTTONUP: TakePadButton(event.cbutton); break;
            case SDL_CONTROLLERAXISMOTION: TakePadAxis(event.caxis); break;
            default: break;
        }
    }

    int WindowWidth() const {
        int width = 0;
        SDL_GetWindowSize(_window, &width, nullptr);
        return width;
    }

    void TakeWindowEvent(uint8_t event) {
        // The key releases that follow go to another program, so whatever is held now would stay
        // held.
        if (event == SDL_WINDOWEVENT_FOCUS_LOST) {
            InputFeed::ReleaseAll();
        } else if (event == SDL_WINDOWEVENT_SIZE_CHANGED || event == SDL_WINDOWEVENT_MOVED ||
                   event == SDL_WINDOWEVENT_DISPLAY_CHANGED) {
            MeasureDisplay();
        }
    }

    void TakeKey(const SDL_KeyboardEvent& event) {
        const bool down = event.type == SDL_KEYDOWN;
        const SDL_Scancode code = event.keysym.scancode;
        const bool fullScreen =
            code == SDL_SCANCODE_F11 || (code == SDL_SCANCODE_RETURN && event.keysym.mod & KMOD_ALT);
        // Neither press nor release of the shortcut reaches the game, and repeats are swallowed,
        // so that holding the keys doesn't switch back and forth.
        if (fullScreen) {
            if (!down || event.repeat) return;
            SetFullScreen(!IsFullScreen());
            // Asks the window again instead of storing the wish, since SDL may have refused the
            // switch.
            Preferences::Set(FullScreenKey, int(IsFullScreen()));
            Preferences::Flush();
            return;
        }
        const Control key = Control(code);  // both count as the USB standard does
        if (!IsKey(key)) return;
        if (event.repeat)
            InputFeed::Repeat(key);
        else
            InputFeed::Set(key, down);
    }

    static void TakeMouseButton(const SDL_MouseButtonEvent& event) {
        // Indexed by SDL's button number, which starts at 1: 3 is MouseRight. Numbers above 5 are
        // dropped by the check below.
        constexpr Control Buttons[] = {Control::None,       Control::MouseLeft, Control::MouseMiddle,
                                       Control::MouseRight, Control::MouseBack, Control::MouseForward};
        if (event.button < std::size(Buttons)) InputFeed::Set(Buttons[event.button], event.state == SDL_PRESSED);
    }

    /// One that has long lain on the table switches itself off, and he who plays without it doesn't notice.
    void LosePad(SDL_JoystickID which) {
        SDL_GameControllerClose(SDL_GameControllerFromInstanceID(which));
        _tilts.erase(which);
        // With its tilts erased, each axis falls back to what the remaining pads tell, or to 0.
        // Otherwise a stick that was pushed as the pad went would stay pushed.
        for (size_t axis = 0; axis < SDL_CONTROLLER_AXIS_MAX; ++axis) FeedAxis(axis);
        // Losing a spare pad, or any pad while another device was used last, disturbs nobody.
        if (which != _padInHand || Input::LastDevice() != Device::Pad) return;
        InputFeed::ReleaseAll();
        _hasLostPad = true;
    }

    void TakeInHand(SDL_JoystickID pad) {
        // SDL gives a pad a new instance id whenever it is plugged in, so one that returns counts
        // as another pad and its labels are looked up again.
        if (std::exchange(_padInHand, pad) != pad) InputFeed::TakePad(LabelsOn(pad));
    }

    void TakePadButton(const SDL_ControllerButtonEvent& event) {
        if (event.state == SDL_PRESSED) TakeInHand(event.which);
        // In the order of SDL_GameControllerButton, where number 5 is the guide button. The first
        // four mean places and not letters, which holds because the constructor turned button
        // labels off. Later numbers, such as paddles, are dropped.
        constexpr Control Buttons[] = {
            Control::PadSouth, Control::PadEast, Control::PadWest,      Control::PadNorth,      Control::PadMap,
            Control::None,     Control::PadMenu, Control::PadLeftStick, Control::PadRightStick, Control::PadL,
            Control::PadR,     Control::PadUp,   Control::PadDown,      Control::PadLeft,       Control::PadRight};
        if (event.button < std::size(Buttons)) InputFeed::Set(Buttons[event.button], event.state == SDL_PRESSED);
    }

    void TakePadAxis(const SDL_ControllerAxisEvent& event) {
        constexpr int Moved = 10'000;  // of 32767
        // As a pad goes, SDL centres its axes, and a trigger's centre is half way down.
        if (!SDL_GameControllerGetAttached(SDL_GameControllerFromInstanceID(event.which))) return;
        // A tilt of up to about 30 percent (10'000 / 32767) still reaches the game, but it doesn't
        // change whose pad is in hand, so a drifting stick cannot claim that.
        if (std::abs(event.value) > Moved) TakeInHand(event.which);
        // The first event of a pad creates its entry with all axes at 0.
        _tilts[event.which][event.axis] = event.value;
        FeedAxis(event.axis);
    }

    /// As far as any pad's is pushed: the sticks of a second one on the table never rest quite still, and they must not
    /// stop him who plays.
    void FeedAxis(size_t axis) {
        // In the order of SDL_GameControllerAxis. SDL's vertical axes grow downwards, hence the
        // -1.
        constexpr struct {
            Control Which;
            float Sign;
        } Axes[] = {{Control::PadLeftX, 1},   {Control::PadLeftY, -1}, {Control::PadRightX, 1},
                    {Control::PadRightY, -1}, {Control::PadLT, 1},     {Control::PadRT, 1}};
        // Compared by distance from the centre but kept with its sign: of -12000 and 3000, -12000
        // wins.
        int farthest = 0;
        for (const auto& [pad, tilts] : _tilts)
            if (std::abs(tilts[axis]) > std::abs(farthest)) farthest = tilts[axis];
        // SDL's range reaches -32768, which would come out slightly below -1; the clamp comes
        // before the sign, so a flipped axis ends at exactly 1.
        InputFeed::Set(Axes[axis].Which, Axes[axis].Sign * std::max(-1.0f, float(farthest) / 32767));
    }

    /// Small numbers of our own, since the system's may be anything; 0 is the mouse.
    int FingerNumber(const SDL_TouchFingerEvent& event) {
        // A known finger keeps its number and a new one takes the first free place. When finger 1
        // of two lifts, its place is freed but the event still carries 1; the next finger down is
        // then 1 again. With all ten places taken, any further finger gets 11.
        auto place = std::ranges::find(_fingers, event.fingerId);
        if (place == _fingers.end()) place = std::ranges::find(_fingers, NoFinger);
        if (place == _fingers.end()) return int(_fingers.size()) + 1;
        *place = event.type == SDL_FINGERUP ? NoFinger : event.fingerId;
        return int(place - _fingers.begin()) + 1;
    }

    static constexpr SDL_FingerID NoFinger = -1;
    std::array<SDL_FingerID, 10> _fingers{NoFinger, NoFinger, NoFinger, NoFinger, NoFinger,
                                          NoFinger, NoFinger, NoFinger, NoFinger, NoFinger};
    // Once set, _wantsToClose stays set.
    bool _wantsToClose = false, _wasMaximized = false;
    std::map<SDL_JoystickID, std::array<int, SDL_CONTROLLER_AXIS_MAX>> _tilts;  // what the axes of each pad have told
    // -1 is no pad's id, so the first one used always counts as a change.
    SDL_JoystickID _padInHand = -1;
    bool _hasLostPad = false;  // in this frame: the player looks for its cable and not at the window
    int _frameLimit = 0;       // for which vertical sync was set
    SDL_Window* _window = nullptr;
    SDL_GLContext _context = nullptr;
};

}  // namespace

bool Window::HasDisplay() {
    // Where neither variable is set there is no display server to ask, and SDL need not be
    // started.
    if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) return false;
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    // Has to be asked before the subsystem is given back. SDL counts its users, so a window that
    // is already open keeps its video.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return driver == "x11" || driver == "wayland";  // SDL also offers drivers that show nothing
}

std::unique_ptr<Window> OpenOnDesktop(const Window::Settings& settings) {
    return std::make_unique<DesktopWindow>(settings);
}

}  // namespace engine
