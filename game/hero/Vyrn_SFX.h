#pragma once
#include "game/Game.h"
#include "engine/scene/Component.h"

namespace game {

class AudioPool;

/// All sounds of the hero.
class Vyrn_SFX : public Component {
public:
    static AudioPool* Footsteps() { return nullptr; }   ///< Of everybody else; none without the hero.
};

}  // namespace game
