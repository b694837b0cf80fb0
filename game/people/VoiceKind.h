#pragma once
#include "game/Game.h"

namespace game {

/// What people in the street have to say.
enum class VoiceKind { BumpReaction, Struggle, WhileDriving, Praise, Curse, Panic, Grunt, Alarm, Relief };

}  // namespace game
