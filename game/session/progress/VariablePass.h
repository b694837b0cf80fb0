#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

/// What the menu tells the game scene and hears from it: which mode to play, what went wrong last time. It lives as
/// long as the program, and so do the offers and rewards that run by the clock on the wall.
class VariablePass : public Component, public OnlyOne<VariablePass> {
public:
    static Ref<VariablePass> Current();  ///< Made by the first who asks.

    bool _freeMode = false;
    bool _storyModePlus = false;  ///< In the story: play the one that begins after its end.
    bool isFailedonQTE = false;   ///< He missed a prompt and failed; the next game scene explains prompts.
    int _replayChapter = 0;       ///< 0: no replay.

    // ---- modes ----

    static constexpr int STORY_CHAPTER_COUNT = 7;
    static constexpr int STORY_COMPLETE_CHAPTER = 7, STORY_COMPLETE_STEP = 2;
    static constexpr int FREEMODE_SLOT = 0, FREEMODE_CHAPTER = 2, FREEMODE_STEP = 1;
    static constexpr int STORYMODE_PLUS_SLOT = 0, STORYMODE_PLUS_CHAPTER = 7,
                         STORYMODE_PLUS_STEP = 2;       ///< Where it opens.
    static constexpr int STORYMODE_PLUS_SAVE_SLOT = 1;  ///< Where it is played and kept.

    static bool FREEMODE_UNLOCKED();
    static bool STORYMODE_PLUS();
    static bool STORYMODE_PLUS_COMPLETED();

    static bool FREEMODE_INCIDENTS() { return _freeModeIncidents; }  ///< Side quests begin by themselves in free mode.
    static void SetFREEMODE_INCIDENTS(bool on);
    static void LoadFreeModeIncidents();

    // ---- rewards for a while, in seconds of real time ----

    static constexpr float UNLIMITED_ENERGY_DURATION = 300, SUIT_TRIAL_DURATION = 300;

    static float UnlimitedEnergyDuration() { return UNLIMITED_ENERGY_DURATION; }
    static float UnlimitedEnergyRemaining();
    static bool UNLIMITED_ENERGY() { return UnlimitedEnergyRemaining() > 0; }
    /// Adds to what is left, but never beyond the full duration.
    static void GrantUnlimitedEnergy(float seconds = UNLIMITED_ENERGY_DURATION);
    static void ClearUnlimitedEnergy() { _unlimitedEnergyEnd = 0; }

    static float SuitTrialDuration() { return SUIT_TRIAL_DURATION; }
    static float SuitTrialRemaining();
    static bool SUIT_TRIAL() { return SuitTrialRemaining() > 0; }
    static void GrantSuitTrial(float seconds = SUIT_TRIAL_DURATION);  ///< Takes the place of one that runs.
    static void ClearSuitTrial() { _suitTrialEnd = 0; }

    // ---- offers ----

    static inline bool UNLIMITED_ENERGY_OFFERED = false;  ///< In this run.
    static void ResetUnlimitedEnergyOffered() { UNLIMITED_ENERGY_OFFERED = false; }
    static inline bool OTHER_PROMOTION_SHOWN = false;  ///< In this run.
    static void ResetPromotionShown() { OTHER_PROMOTION_SHOWN = false; }

    /// What was promoted since all of it had its turn.
    static std::vector<std::string> PromotionCycle();
    static void SetPromotionCycle(const std::vector<std::string>& ids);
    /// `poolSize` is how many there are: once as many were shown, a new cycle begins.
    static void MarkPromotionShown(std::string_view id, int poolSize);
    static void ClearPromotionCycle() { SetPromotionCycle({}); }

private:
    static inline bool _freeModeIncidents = true;
    static inline double _unlimitedEnergyEnd = 0, _suitTrialEnd = 0;  // as `Time::RealNow` counts; 0: none
};

}  // namespace game
