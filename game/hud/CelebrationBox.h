#pragma once
#include "engine/core/Held.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/language/Sentence.h"

#include <deque>

namespace engine {
class CanvasGroup;
}

namespace game {

/// Short messages on the HUD, one after another: what was won, what went wrong, what to do. They wait while a film or
/// the chapter's progress shows, make way for a film that begins, and stand still while the game is paused. What is
/// static does nothing while there is none.
class CelebrationBox : public Component, public OnlyOne<CelebrationBox> {
public:
    Ref<CanvasGroup> CelebrationBoxPreset;  ///< The template of a message. Its first child is the text.
    Ref<Transform> ParentPanel;
    // Seconds of game time.
    float fadeInDuration = 0.5f, displayDuration = 2, fadeOutDuration = 0.5f, timeInBetween = 0.5f;

    std::shared_ptr<Sentence> s_Completed, s_Failed, s_Credits, s_Reputation, s_PursuitEnded, s_EscapePursuitToProceed,
        S_MapUnlocked, S_UseForceBlow, S_TraversalUnlock, S_ChapterCompleted;

    Held Waits;  ///< Somebody else writes in the middle of the picture.

    static void AddCompleted();
    static void AddFailed(const std::shared_ptr<Sentence>& why = nullptr);  ///< None: only that it is lost.
    static void AddCredits(std::string_view prefix);                        ///< The amount, before the word.
    static void AddReputation(std::string_view prefix, bool isLost = false);
    static void PursuitEnded();
    static void MapUnlocked();
    static void TraversalUnlocked();
    static void ChapterCompleted();
    static void UseForceBlow();  ///< At most every 3 seconds.
    /// Clears the others. At most every 1.5 seconds, unless `skipCooldown`.
    static void EscapePursuitToProceed(bool skipCooldown);
    /// 0 seconds: as usual.
    static void AddDirectString(std::string_view text, float displayTime);
    static void ClearAll();
    static bool IsBusy();  ///< One shows or waits.
    static bool IsHeldBack() { return Instance() && Instance()->Waits; }

    static constexpr std::string_view AudioCategory = "Interface", AudioId = "CelebrationBox";
    /// `sentence` between two texts. Time in seconds, 0: as usual; messages that follow at once stay as long as the
    /// first. `audioIndex` −1: no sound.
    void CreateBox(std::shared_ptr<Sentence> sentence, std::string_view pre, std::string_view tail, float displayTime,
                   int audioIndex, std::string_view audioCategory = AudioCategory, std::string_view audioId = AudioId);
    void ClearAllBoxes();

private:
    struct QueuedBox {
        Ref<CanvasGroup> box;
        std::string audioCategory, audioId;
        int audioIndex = 0;
        bool HasAudio() const { return !audioCategory.empty(); }
    };

    void OnDisabled() override { ClearAllBoxes(); }

    static void Say(std::shared_ptr<Sentence> CelebrationBox::*sentence, int audioIndex, float displayTime = 0,
                    std::string_view pre = {});
    Ref<CanvasGroup> NewBox() const;
    void Enqueue(QueuedBox box, float displayTime);
    Routine ShowQueue(float displayTime);
    Routine FadeIn(Ref<CanvasGroup> box);
    Routine FadeOut(Ref<CanvasGroup> box);

    static inline double _nextForceBlow = 0;  // game time, like the next
    double _nextEscape = 0;
    std::deque<QueuedBox> _queue;
    Ref<CanvasGroup> _shown;
    RoutineHandle _showing;
};

}  // namespace game
