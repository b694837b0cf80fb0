#pragma once
#include "engine/scene/Component.h"
#include "game/foundation/motion/ValuePulseModifier.h"

namespace game {

/// Blurs the whole picture: behind menus for as long as they are open, and for moments.
class MobileBlurEffects : public Component {
public:
    bool FadeBlur = true;         ///< The blur goes away; false: it comes.
    ValuePulseModifier Modifier;  ///< Pulses of 0..1.
};

}  // namespace game
