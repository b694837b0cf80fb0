#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// A patch that hides gore from those who don't want to see it. All are switched together.
class MossaicBlur : public Component {
public:
    static bool GlobalEnabled() { return _globalEnabled; }
    static void EnableAll() { SetAllEnabled(true); }
    static void DisableAll() { SetAllEnabled(false); }
    static void SetAllEnabled(bool enabled);

private:
    void OnEnabled() override { Show(); }
    void Show();

    static inline bool _globalEnabled = true;
};

}  // namespace game
