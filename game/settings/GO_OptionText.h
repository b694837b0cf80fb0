#pragma once
#include "game/language/Sentence.h"

namespace engine {
struct Sprite;
}

namespace game {

/// How an option presents itself.
class GO_OptionText : public DataAsset {
public:
    std::shared_ptr<Sentence> Label;
    std::shared_ptr<Sentence> Description;  ///< May be missing, like the picture.
    std::shared_ptr<const Sprite> Preview;
    bool Skip = false;  ///< It is kept like the others, but the player doesn't see it.
};

}  // namespace game
