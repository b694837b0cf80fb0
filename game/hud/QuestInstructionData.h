#pragma once
#include "game/language/Sentence.h"

namespace engine {
struct Sprite;
}

namespace game {

/// What the story wants of the player now.
class QuestInstructionData : public DataAsset {
public:
    std::shared_ptr<Sentence> Title, Description;
    std::shared_ptr<Sentence> Lost;      ///< How it ends when it fails. None: in no special way.
    std::shared_ptr<const Sprite> Icon;  ///< None: it shows none.
    bool HasIcon() const { return Icon != nullptr; }
};

}  // namespace game
