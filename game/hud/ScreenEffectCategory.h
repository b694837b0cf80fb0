#pragma once
#include "engine/core/Maths.h"
#include "game/foundation/assets/Holders.h"

namespace game {

/// One look of an effect on the screen.
struct ScreenEffectConfig {
    Ref<SceneObject> Template;  ///< An image on its root, with a material of its own.
    bool Frames = false;        ///< The material shows one picture of a sheet:
    Int2 StartEndFrames{0};     ///< the first and the last of them,
    bool Animate = false;       ///< in turn; else any of them, the whole time.
    bool Dissolve = false;      ///< It dissolves at the end.
};

/// What splashes on the screen for one reason, in several looks.
class ScreenEffectCategory : public DataAsset {
public:
    std::string categoryID;
    std::vector<ScreenEffectConfig> configs;
    AudioSelector sfx;
    float effectLifetime = 4, dissolveDuration = 1;  ///< Seconds.
};

}  // namespace game
