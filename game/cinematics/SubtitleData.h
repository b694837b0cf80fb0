#pragma once
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace engine {
class Sound;
}

namespace game {

/// Something that is said, and the lines to read with it.
class SubtitleData : public DataAsset {
public:
    std::shared_ptr<Sound> audioClip;
};

}  // namespace game
