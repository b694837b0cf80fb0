#pragma once
#include "game/Game.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string_view>

namespace game {

class Sentence;

/// Short messages on the HUD, one after another. What is static does nothing while there is none.
class CelebrationBox : public Component {
public:
    static Ref<CelebrationBox> Instance() { return nullptr; }   ///< None outside the game scene.

    float fadeInDuration = 0.5f, fadeOutDuration = 0.5f;        ///< Seconds.

    static void AddCompleted() {}
    static void AddFailed() {}
    static void AddCredits(std::string_view prefix) {}          ///< The amount, before the word.
    static void AddReputation(std::string_view prefix) {}
    static void PursuitEnded() {}
    static void MapUnlocked() {}
    static void TraversalUnlocked() {}
    static void ChapterCompleted() {}
    static void UseForceBlow() {}
    static void EscapePursuitToProceed(bool skipCooldown) {}    ///< Clears the others.
    static void AddDirectString(std::string_view text, float displayTime) {}
    static void ClearAll() {}

    /// `sentence` between two texts. Time in seconds, 0: as usual; `audioIndex` −1: any.
    void CreateBox(std::shared_ptr<Sentence> sentence, std::string_view pre, std::string_view tail, float displayTime,
                   int audioIndex, std::string_view audioCategory, std::string_view audioId) {}
};

}  // namespace game
