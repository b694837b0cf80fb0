#pragma once
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <string>

namespace game {

enum class ChapterState { Idle, Running, Completed };

/// A chapter of the story, on an object of its own in the game scene. `GameLoadManager` tells when its turn comes.
class MainQuestProgress : public DispatchedBehaviour {
public:
    static inline Ref<MainQuestProgress> ActiveChapter;  ///< The one that runs.
    /// Chapter, step and goals reached: whenever one of them keeps where the player is.
    static inline Event<int, int, int> OnSlotWritten;

    std::string ChapterName;  ///< For the player.
    int ChapterIndex = 1;     ///< 1..7
    bool AutoStart = true;    ///< In its first frame, if the player's story is there.

    Event<> OnChapterStart, OnChapterComplete;

    ChapterState State = ChapterState::Idle;
    float Progress01 = 0;

    virtual void StartChapter() {}
    /// Whether a sequence opens the session before it.
    virtual bool StartUpIntroAnimation() { return false; }
};

}  // namespace game
