// What the hero earns, what he says, and the hour that is given to him.
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "game/foundation/assets/ValueHolder.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_SFX.h"
#include "game/hud/CelebrationBox.h"
#include "game/session/GameManager.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VyrnAnalytics.h"
#include "game/sky/TavroSkyControl.h"

namespace game {

/// "+250". The mark before it, which nobody sees, keeps the sign in front in Arabic and Hebrew.
static std::string Signed(int value) {
    // Only the plus has to be added, as to_string writes the minus itself: 250 gives "+250", -40
    // gives "-40", and 0 stays without a sign.
    constexpr const char* LeftToRight = "\u200E";
    return LeftToRight + std::string(value > 0 ? "+" : "") + std::to_string(value);
}

// A missing table and an entry of 0 look the same to the caller: both give 0 and are logged.
static int Lookup(const std::shared_ptr<ValueHolder>& table, std::string_view key) {
    const int value = table ? table->GetInt(key) : 0;
    if (value == 0) Log::Error("nothing is earned or paid for ", key);
    return value;
}

void GameManager::ReputationLookup(std::string_view key, bool showMessage) {
    ReputationLookup(Lookup(VyrnResource::Data()->ReputationLookup, key), showMessage);
}

void GameManager::ReputationLookup(int value, bool showMessage) {
    ProgressStore::ReputationAdd(value);
    if (showMessage) CelebrationBox::AddReputation(Signed(value), value < 0);
}

void GameManager::CreditsLookup(std::string_view key, bool showMessage) {
    const int value = Lookup(VyrnResource::Data()->CreditsLookup, key);
    // Analytics hear of it only once the credits have really moved, so refused payments and
    // replays aren't reported.
    if (!CreditsLookup(value, showMessage)) return;
    if (value > 0)
        VyrnAnalytics::CreditsEarned(value, VyrnAnalytics::ItemStory, key);
    else
        VyrnAnalytics::CreditsSpent(-value, VyrnAnalytics::ItemStory, key);
}

// The sign chooses the way: -250 calls SpendCredits(250), 250 calls AddCredits(250). The message
// follows only if that succeeded. This form reports nothing to analytics; callers who use it
// directly do so themselves, as HealthRestorePoint does.
bool GameManager::CreditsLookup(int value, bool showMessage) {
    if (value == 0 || ProgressStore::IsReplaying()) return false;
    if (!(value < 0 ? ProgressStore::SpendCredits(-value) : ProgressStore::AddCredits(value))) return false;
    if (showMessage) CelebrationBox::AddCredits(Signed(value));
    return true;
}

// ---- his voice ----

void GameManager::Vyrn_PlayVoice(std::shared_ptr<SubtitleData> voice) {
    const Ref<GameManager> game = Instance();
    if (game && game->VyrnController && game->VyrnController->SFX)
        game->VyrnController->SFX->PlayVoice(std::move(voice));
}

// Takes the voice by value, because the routine runs on after its caller has returned. The hero is
// looked up only when the delay is over, so the line is dropped if he is missing by then.
static Routine PlayVoiceLater(std::shared_ptr<SubtitleData> voice, float delay) {
    co_await Seconds(delay);
    GameManager::Vyrn_PlayVoice(std::move(voice));
}

// A delay of zero or less plays at once, without a routine.
void GameManager::Vyrn_PlayVoice(std::shared_ptr<SubtitleData> voice, float delay) {
    if (delay > 0)
        Instance()->StartRoutine(PlayVoiceLater(std::move(voice), delay));
    else
        Vyrn_PlayVoice(std::move(voice));
}

void GameManager::SetTimeOfDayAuto(bool advances) {
    if (TavroSkyControl::Instance()) TavroSkyControl::Instance()->automatic = advances;
}

}  // namespace game
