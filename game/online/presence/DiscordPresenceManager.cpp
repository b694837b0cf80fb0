/*
 * Works out what the player is doing and keeps the latest answer in memory. Providers stand in one
 * static list; a routine, and each change to that list, makes Rebuild ask them in turn until one
 * answers. The game's own provider reads the session, the boss bar, the city and the side quests.
 * The answer replaces the kept one only when its texts differ, and its start time is carried over
 * while the main line stays the same.
 */
#include "game/online/presence/DiscordPresenceManager.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/TextSlices.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Watch.h"
#include "engine/scene/SceneObject.h"
#include "game/hud/BossHealthBar.h"
#include "game/population/CityAliveManager.h"
#include "game/quests/SideQuestManager.h"
#include "game/session/GameLoadManager.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VariablePass.h"
#include "game/story/MainQuestProgress.h"

#include <algorithm>

namespace game {

constexpr double PollInterval = 2;  // seconds

// ---- what he is doing ----

static std::string Chapter(const GameLoadManager& session) {
    const Ref<MainQuestProgress> chapter = session.ActiveChapter;
    // Without an active chapter the saved number counts, raised to at least 1: a saved 0 reads
    // "Chapter 1".
    const int number = chapter ? chapter->ChapterIndex : std::max(ProgressStore::GetMainQuest().CurrentChapter, 1);
    const bool isNamed = chapter && !Trimmed(chapter->ChapterName).empty();
    return isNamed ? Concat("Chapter ", number, ": ", chapter->ChapterName) : Concat("Chapter ", number);
}

static std::string Activity(const GameLoadManager& session) {
    // The first match wins: a boss hides the police, and the police hide quests and chapters.
    if (const std::string boss = BossHealthBar::ActiveBossName(); !boss.empty()) return "In Combat with " + boss;
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (city && city->inHeat()) return "Police in Pursuit";
    const Ref<SideQuestManager> quests = SideQuestManager::Instance();
    if (session.FreeMode) return quests && quests->isActiveQuest() ? "Rescuing People" : "Free Roaming";
    return session.State == SessionState::StoryComplete ? "Story Complete" : Chapter(session);
}

bool GamePresenceProvider::TryBuild(DiscordActivity& activity) {
    // Overwrites the whole activity, so nothing a provider asked earlier has written into it
    // remains.
    activity = {.Details = "In the Menus", .LargeImageKey = "vantrel", .LargeImageText = "Vantrel"};
    const Ref<GameLoadManager> session = GameLoadManager::Instance();
    if (!session || session->State == SessionState::Idle) return true;
    const bool isPlus = VariablePass::Current()->_storyModePlus;
    activity.Details = session->FreeMode ? "Free Mode" : isPlus ? "Story Mode +" : "Story Mode";
    activity.State = Activity(*session);
    return true;
}

// ---- keeping it in mind ----

bool DiscordPresenceManager::Enabled() { return Preferences::Int(ENABLED_KEY, 1) != 0; }

void DiscordPresenceManager::SetEnabled(bool enabled) {
    if (enabled == Enabled()) return;
    Preferences::Set(ENABLED_KEY, int(enabled));
    Preferences::Flush();
    // Rebuild does nothing while this is off, so the last answer would stay visible if it weren't
    // emptied here. After switching on, the next poll fills it again.
    if (!enabled && Instance()) Instance()->_lastBuilt = {};
}

void DiscordPresenceManager::Register(std::shared_ptr<PresenceProvider> provider) {
    // Compares pointers, not types: two providers of the same class both get in.
    if (!provider || std::ranges::find(_providers, provider) != _providers.end()) return;
    _providers.push_back(std::move(provider));
    // Stable, so among equal priorities the one registered first is asked first.
    std::ranges::stable_sort(_providers, std::greater(), &PresenceProvider::Priority);
    Refresh();
}

void DiscordPresenceManager::Unregister(const std::shared_ptr<PresenceProvider>& provider) {
    if (std::erase(_providers, provider)) Refresh();
}

void DiscordPresenceManager::Refresh() {
    // The list can change before a manager exists; then there is nothing to rebuild, and the first
    // poll catches up.
    if (Instance()) Instance()->Rebuild();
}

void DiscordPresenceManager::OnCreated() {
    if (IsSurplus()) return Destroy(Object());
    // The list outlives the manager. A later one finds it filled and doesn't add a second provider
    // of the game.
    if (_providers.empty()) Register(std::make_shared<GamePresenceProvider>());
    Watch::Add("doing", this, &DiscordPresenceManager::Describe);
}

void DiscordPresenceManager::OnEnabled() { StartRoutine(Poll()); }

Routine DiscordPresenceManager::Poll() {
    // Rebuilds at once and waits afterwards, so the first answer doesn't take two seconds.
    for (;; co_await RealSeconds(PollInterval)) Rebuild();
}

void DiscordPresenceManager::Rebuild() {
    if (!Enabled()) return;
    DiscordActivity built;
    // One that throws is logged and the next is asked, so a single failure doesn't end the
    // polling. When nobody answers, the activity is compared and kept as it stands.
    for (const std::shared_ptr<PresenceProvider>& provider : _providers) try {
            if (provider->TryBuild(built)) break;
        } catch (const std::exception& error) { Log::Error("somebody failed to tell what he does: ", error.what()); }
    if (built.IsSame(_lastBuilt)) return;
    // From "Free Roaming" to "Police in Pursuit" the main line stays "Free Mode" and the time runs
    // on; a change to "Story Mode" starts it anew.
    const bool goesOn = built.Details == _lastBuilt.Details && _lastBuilt.StartTimestamp > 0;
    built.StartTimestamp = goesOn ? _lastBuilt.StartTimestamp : DiscordActivity::Now();
    _lastBuilt = std::move(built);
}

std::string DiscordPresenceManager::Describe() const {
    return _lastBuilt.State.empty() ? _lastBuilt.Details : Concat(_lastBuilt.Details, " · ", _lastBuilt.State);
}

}  // namespace game
