/*
 * Answers which modes are open by comparing the stored story progress with fixed thresholds, and
 * holds timed rewards as end times on the real clock. The rewards are in static memory only, so
 * they end with the program, while the incidents switch and the promotion cycle are written to the
 * preferences at once. The switch is read from memory, so a stored choice counts only after
 * `LoadFreeModeIncidents`.
 */
#include "game/session/progress/VariablePass.h"

#include "engine/core/TextSlices.h"
#include "engine/core/Time.h"
#include "game/foundation/helpers/KeptAcrossScenes.h"
#include "game/foundation/helpers/PrefsBool.h"
#include "game/session/progress/ProgressStore.h"

#include <algorithm>

namespace game {

namespace {

constexpr const char *IncidentsKey = "_Internal_FreeMode_Incidents", *PromotionsKey = "_Internal_Promotion_Cycle";
constexpr char Separator = '|';

// The chapter decides first, the step only within the same chapter: for chapter 2, step 1, a story
// at 2/0 fails while 2/1 and 3/0 pass. An empty slot reads as 0/0 and fails.
bool HasReached(int slot, int chapter, int step) {
    const MainQuestSlot story = ProgressStore::GetMainQuest(slot);
    return story.CurrentChapter > chapter || (story.CurrentChapter == chapter && story.SubSteps >= step);
}

// Subtracted as double and narrowed afterwards, so a large clock value costs no precision. An end
// that has passed gives 0.
float RemainingUntil(double end) { return end > 0 ? float(std::max(end - Time::RealNow(), 0.0)) : 0; }

}  // namespace

Ref<VariablePass> VariablePass::Current() { return KeptAcrossScenes<VariablePass>("Session"); }

// ---- modes ----

bool VariablePass::FREEMODE_UNLOCKED() { return HasReached(FREEMODE_SLOT, FREEMODE_CHAPTER, FREEMODE_STEP); }
bool VariablePass::STORYMODE_PLUS() {
    return HasReached(STORYMODE_PLUS_SLOT, STORYMODE_PLUS_CHAPTER, STORYMODE_PLUS_STEP);
}
bool VariablePass::STORYMODE_PLUS_COMPLETED() {
    return HasReached(STORYMODE_PLUS_SAVE_SLOT, STORY_COMPLETE_CHAPTER, STORY_COMPLETE_STEP);
}

void VariablePass::SetFREEMODE_INCIDENTS(bool on) {
    _freeModeIncidents = on;
    PrefsBool::Set(IncidentsKey, on);
    Preferences::Flush();
}
void VariablePass::LoadFreeModeIncidents() { _freeModeIncidents = PrefsBool::Get(IncidentsKey, true); }

// ---- rewards for a while ----

float VariablePass::UnlimitedEnergyRemaining() { return RemainingUntil(_unlimitedEnergyEnd); }
void VariablePass::GrantUnlimitedEnergy(float seconds) {
    // With 200 s left, a grant of 300 makes 500 and is cut to 300.
    if (seconds > 0)
        _unlimitedEnergyEnd =
            Time::RealNow() + std::min(UnlimitedEnergyRemaining() + seconds, UNLIMITED_ENERGY_DURATION);
}

float VariablePass::SuitTrialRemaining() { return RemainingUntil(_suitTrialEnd); }
void VariablePass::GrantSuitTrial(float seconds) {
    if (seconds > 0) _suitTrialEnd = Time::RealNow() + seconds;
}

// ---- offers ----

std::vector<std::string> VariablePass::PromotionCycle() {
    std::vector<std::string> ids;
    const std::string text = Preferences::Text(PromotionsKey);
    for (const std::string_view id : Split(text, Separator)) ids.emplace_back(id);
    return ids;
}

void VariablePass::SetPromotionCycle(const std::vector<std::string>& ids) {
    std::string text;
    // An id must not contain the separator, or it would come back as two.
    for (const std::string& id : ids) text += (text.empty() ? "" : std::string(1, Separator)) + id;
    Preferences::Set(PromotionsKey, text);
    Preferences::Flush();
}

void VariablePass::MarkPromotionShown(std::string_view id, int poolSize) {
    if (id.empty()) return;
    std::vector<std::string> ids = PromotionCycle();
    if (!std::ranges::count(ids, id)) ids.emplace_back(id);
    // With a pool of 3 and two ids stored, a third new one empties the list, itself included. A
    // pool of 0 or less never ends the cycle.
    if (poolSize > 0 && int(ids.size()) >= poolSize) ids.clear();
    SetPromotionCycle(ids);
}

}  // namespace game
