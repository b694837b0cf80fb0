#pragma once
#include "engine/core/Event.h"

namespace engine {

/// What happens to the program as a whole.
class Application {
public:
    static inline Event<> BeforeFirstScene;  ///< Once; nothing has been built yet.
    static inline Event<> AfterFirstScene;   ///< Once; its objects are enabled but have not started.
    static inline Event<bool> OnBackground;  ///< True when the game leaves the foreground, false when it is back.
    static inline Event<> OnQuit;            ///< Before anything is destroyed and the preferences are written.

    static void Quit() { _quitting = true; }  ///< After this frame.
    static bool IsQuitting() { return _quitting; }
    static bool IsInBackground() { return _inBackground; }
    static void Begin() { _quitting = false; }  ///< Tests run the program several times.
    /// Told by the window.
    static void SetInBackground(bool inBackground) {
        if (std::exchange(_inBackground, inBackground) != inBackground) OnBackground(inBackground);
    }

private:
    static inline bool _quitting = false, _inBackground = false;
};

}  // namespace engine
