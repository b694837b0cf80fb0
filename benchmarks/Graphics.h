#pragma once
#include "content/Scenes.h"
#include "engine/platform/Window.h"
#include "engine/render/Rendering.h"

#include <time.h>

/// The calling thread's time and an eighth of all others': stable also on a busy machine.
inline double CpuSeconds() {
    const auto read = [](clockid_t clock) {
        timespec time;
        clock_gettime(clock, &time);
        return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
    };
    const double own = read(CLOCK_THREAD_CPUTIME_ID);
    return own + (read(CLOCK_PROCESS_CPUTIME_ID) - own) / 8;
}

/// One for the whole run: what is on the graphics card lives as long as it.
struct Graphics {
    static void Open() { static const Graphics graphics; }

private:
    std::unique_ptr<engine::Window> _picture = engine::Window::Open({.Headless = true});
    Graphics() {
        engine::Rendering::Start(_picture->Width(), _picture->Height());
        content::RegisterScenes();
    }
    ~Graphics() { engine::Rendering::End(); }
};
