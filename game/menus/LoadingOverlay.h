#pragma once
#include "game/Game.h"

namespace game {

/// Lies over everything while somebody waits for a service. Each `Show` wants a `Hide`; it goes with the last one.
class LoadingOverlay {
public:
    static bool IsShowing();
    static void Show();
    static void Hide();
    static void Clear();  ///< Whoever else still waits.
};

/// Shows it as long as this lives, however the routine that has it ends.
class CoveredScreen {
public:
    CoveredScreen() { LoadingOverlay::Show(); }
    CoveredScreen(const CoveredScreen&) = delete;
    ~CoveredScreen() { LoadingOverlay::Hide(); }
};

}  // namespace game
