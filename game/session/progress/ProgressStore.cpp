/*
 * Keeps the player's progress in the preferences: credits, reputation, choices, story slots,
 * counters and race times. Story, races and credits are held in memory and loaded by LoadData,
 * which the methods that need them call first; counters are read from the preferences each time.
 * Changes of credits, reputation and counters are also announced to listeners. A replayed chapter
 * lives in memory alone, under a slot number of its own, so it does not touch the saved story.
 * CloudEntries gathers the keys that the cloud shall carry.
 */
#include "game/session/progress/ProgressStore.h"

#include "engine/core/Log.h"
#include "engine/core/TextSlices.h"
#include "game/foundation/helpers/PrefsBool.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/hero/skills/SkillData.h"
#include "game/hero/suits/SuitData.h"
#include "game/session/GameLoadManager.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/progress/Credits.h"
#include "game/session/progress/VariablePass.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game {

namespace {

/// A key of the preferences. Whatever is kept under one follows the player to another machine.
class CloudKey {
public:
    // Making a key also enters it in the list for the cloud. Only the pointer is kept, so the name
    // must live as long as the program, as a literal does.
    CloudKey(const char* name, CloudValueType type = CloudValueType::Int, int missing = 0) : _name(name) {
        Declared.push_back({name, type, missing});
    }
    operator std::string_view() const { return _name; }

    // Stands before the constants that fill it, since their constructors need it to exist already.
    static inline std::vector<ProgressStore::CloudEntry> Declared;

private:
    const char* _name;
};

// The missing value `true` of AlignmentKey becomes 1, the same default that GOOD_EVIL uses.
const CloudKey ReputationKey = "Reputation_Value_v1", AlignmentKey{"GOODEVIL", CloudValueType::Int, true},
               SuitKey = "[SELECTED] SUIT", SlotKey = "[SELECTED] MAINQUEST SLOT",
               RacesKey{"TraversalChallenge_SaveData", CloudValueType::String},
               StoryKey{ProgressStore::CLOUD_STORY_KEY, CloudValueType::String};
// Nothing here reads this array: it exists so that its constructors enter the keys, which
// VyrnResource reads and writes itself. The missing value of the two interactions is the default
// that SelectedInteraction uses.
const CloudKey ChosenPowers[] = {
    GameConstants::SELECTED_PROJECTILE,
    {GameConstants::SELECTED_GOOD_INTERACTION, CloudValueType::Int, GameConstants::RANDOM_INTERACTION},
    {GameConstants::SELECTED_EVIL_INTERACTION, CloudValueType::Int, GameConstants::RANDOM_INTERACTION}};
constexpr const char *Kills = "Kills_v1", *SideQuestSuccess = "SideQuestSuccess_v1",
                     *SideQuestFailed = "SideQuestFailed_v1", *MissionFailed = "MissionFailed_v1";
// Reputation runs from -1000 to 1000, and credits and counters end at the largest int.
constexpr int MostReputation = 1000, Largest = std::numeric_limits<int>::max();

/// A set of counters: so many under one prefix.
struct CounterFamily {
    const char* Prefix;
    int Count;
};
// Has a name of its own so that ClearKills can pass it alone.
constexpr CounterFamily KillCounters{Kills, int(ProgressStore::AllGenders.size())};
constexpr CounterFamily AllCounters[] = {KillCounters,
                                         {SideQuestSuccess, int(ProgressStore::AllSideQuests.size())},
                                         {SideQuestFailed, int(ProgressStore::AllSideQuests.size())},
                                         {MissionFailed, 1}};

// Covers races, story slots and credits. Reputation has its own cache, which is read when first
// asked for.
bool DataLoaded = false;
std::optional<MaskedCredits> Balance;
std::optional<int> CachedReputation;
std::optional<MainQuestSlot> ReplayRecord;

// ---- tables as texts ----

/// "0:3,2,1|1:7,0,0": in slot 0 chapter 3, step 2, one goal reached.
std::map<int, MainQuestSlot> ReadMainQuests(std::string_view text) {
    std::map<int, MainQuestSlot> slots;
    for (const std::string_view part : Split(text, '|')) {
        const size_t colon = part.find(':');
        const std::optional<int> slot = ToWholeNumber(part.substr(0, colon));
        // Must come before substr(colon), which throws for npos.
        if (colon == part.npos || !slot) continue;
        std::vector<int> fields;
        // Begins at the colon: from "0:3,2,1" it is ":3,2,1". Each round drops one separator and
        // reads up to the next comma, so ":3,,1" gives 3, 0, 1.
        std::string_view rest = part.substr(colon);
        while (!rest.empty()) {  // an empty field counts, too
            rest.remove_prefix(1);
            const size_t end = std::min(rest.find(','), rest.size());
            fields.push_back(ToWholeNumber(rest.substr(0, end)).value_or(0));
            rest.remove_prefix(end);
        }
        // Fewer than three fields drop the slot, and further ones are ignored. If a slot comes
        // twice, the later one wins.
        if (fields.size() >= 3) slots[*slot] = {fields[0], fields[1], fields[2]};
    }
    return slots;
}

void SaveMainQuests() {
    std::string text;
    for (const auto& [slot, record] : ProgressStore::MainQuest_SaveData)
        text += Concat(text.empty() ? "" : "|", slot, ':', record.CurrentChapter, ',', record.SubSteps, ',',
                       record.ProgressionSteps);
    Preferences::Set(StoryKey, text);
    Preferences::Flush();
}

/// "harbour_0:81.25|harbour_1:64.5"
void LoadTraversalTimes() {
    ProgressStore::TraversalChallenge_SaveData.clear();
    const std::string text = Preferences::Text(RacesKey);
    for (const std::string_view part : Split(text, '|')) {
        // The last colon parts name and time; an entry without a name or without a readable number
        // is left out.
        const size_t colon = part.rfind(':');
        if (colon == part.npos || colon == 0) continue;
        if (const std::optional<double> time = ToNumber(part.substr(colon + 1)))
            ProgressStore::TraversalChallenge_SaveData[std::string(part.substr(0, colon))] = float(*time);
    }
}

void SaveTraversalTimes() {
    std::string text;
    for (const auto& [race, time] : ProgressStore::TraversalChallenge_SaveData)
        text += Concat(text.empty() ? "" : "|", race, ':', time);
    Preferences::Set(RacesKey, text);
    Preferences::Flush();
}

std::string TraversalKey(std::string_view challengeID, int level) {
    std::string id(challengeID.empty() ? "race" : challengeID);
    // Colon and bar part the entries of the saved text, so a name must not contain them: "a:b" at
    // level 2 becomes "a_b_2".
    std::ranges::replace_if(
        id, [](char c) { return c == ':' || c == '|'; }, '_');
    return Concat(id, '_', level);
}

// ---- credits ----

void SaveCredits(int balance) {
    Balance.emplace(balance);
    StoredCredits::Save(balance);
}

void ChangeCredits(int balance) {
    // Stored before it is announced, so a listener that asks for Credits() gets the new balance.
    SaveCredits(balance);
    ProgressStore::CreditsChanged(balance);
}

// ---- counters ----

/// Of two counts; it ends at the largest number.
int Sum(int a, int b) { return a > Largest - b ? Largest : a + b; }

// "Kills_v1" with category 2 and index 1 gives "Kills_v1_2_1". CloudEntries builds its keys here
// too, so both name the same counters.
std::string CounterKey(std::string_view prefix, int category, int index) {
    return Concat(prefix, '_', category, '_', index);
}

void AddCounter(std::string_view prefix, int category, int index, int amount = 1) {
    if (!ProgressStore::IsValidCategory(category) || amount < 1) return;
    const std::string key = CounterKey(prefix, category, index);
    // A negative number in the preferences counts as 0, and a counter that has reached the largest
    // int stays there.
    Preferences::Set(key, Sum(std::max(Preferences::Int(key), 0), amount));
    Preferences::Flush();
    ProgressStore::TrackersChanged();
}

int ReadCounter(std::string_view prefix, int category, int index) {
    if (!ProgressStore::IsValidCategory(category)) return 0;
    return std::max(Preferences::Int(CounterKey(prefix, category, index)), 0);
}

int SumCounters(std::string_view prefix, int category, size_t count) {
    int sum = 0;
    for (int index = 0; index < int(count); ++index) sum = Sum(sum, ReadCounter(prefix, category, index));
    return sum;
}

template <class F>
int SumOverCategories(F total) {
    int sum = 0;
    for (int category = 0; category < ProgressStore::CategoryCount; ++category) sum = Sum(sum, total(category));
    return sum;
}

void ClearCounters(std::span<const CounterFamily> families, int category) {
    if (!ProgressStore::IsValidCategory(category)) return;
    for (const auto& [prefix, count] : families)
        for (int index = 0; index < count; ++index) Preferences::Delete(CounterKey(prefix, category, index));
    // Written and announced once after all the deletions, not for each key.
    Preferences::Flush();
    ProgressStore::TrackersChanged();
}

}  // namespace

// ---- all of it ----

void ProgressStore::LoadData() {
    // The flag is set before anything is read, so a call that comes back here meanwhile returns at
    // once.
    if (std::exchange(DataLoaded, true)) return;
    LoadTraversalTimes();
    MainQuest_SaveData = ReadMainQuests(Preferences::Text(StoryKey));
    // Credits() relies on Balance being filled after this. Saving right away also puts the
    // starting balance, or the 0 of a rejected record, into the preferences.
    if (!Balance) SaveCredits(StoredCredits::Load());
}

void ProgressStore::SaveData() {
    // Without this, a save before the first load would overwrite the stored story and races with
    // empty tables.
    LoadData();
    SaveTraversalTimes();
    SaveMainQuests();
    SaveCredits(Credits());
}

void ProgressStore::ReloadData() {
    DataLoaded = false;
    // LoadData reads the credits only while there is no balance, so resetting the flag alone would
    // keep the old ones.
    Balance.reset();
    CachedReputation.reset();
    LoadData();
}

// ---- credits ----

int ProgressStore::Credits() {
    LoadData();
    if (const std::optional<int> balance = Balance->DecodeCredits()) return *balance;
    Log::Warning("the credits were changed in memory; they are 0 now");
    // Replaces the broken words with a fresh 0, so the next call decodes again and the warning is
    // not repeated.
    SaveCredits(0);
    return 0;
}

void ProgressStore::SetCredits(int value) {
    // From 100, a value of 250 adds 150 and one of 40 spends 60. A negative value counts as 0. If
    // nothing changes, SpendCredits(0) refuses, so nothing is written or announced.
    const int change = std::max(value, 0) - Credits();
    if (change > 0)
        AddCredits(change);
    else
        SpendCredits(-change);
}

bool ProgressStore::CanSpend(int amount) { return amount >= 0 && Credits() >= amount; }

bool ProgressStore::AddCredits(int amount) {
    const int balance = Credits();
    // Compared by subtraction, since the sum itself could overflow. An amount that does not fit is
    // refused as a whole, not cut down.
    if (amount <= 0 || Largest - balance < amount) return false;
    ChangeCredits(balance + amount);
    return true;
}

bool ProgressStore::SpendCredits(int amount) {
    const int balance = Credits();
    if (amount <= 0 || balance < amount) return false;
    ChangeCredits(balance - amount);
    return true;
}

// ---- reputation ----

int ProgressStore::Reputation() {
    if (!CachedReputation)
        CachedReputation = std::clamp(Preferences::Int(ReputationKey), -MostReputation, MostReputation);
    return *CachedReputation;
}

void ProgressStore::ReputationOverrideValue(int value) {
    // Cache and preferences get the same clamped number, and listeners hear it after both are set:
    // 1200 is kept and announced as 1000.
    CachedReputation = std::clamp(value, -MostReputation, MostReputation);
    Preferences::Set(ReputationKey, *CachedReputation);
    Preferences::Flush();
    onReputationChange(*CachedReputation);
}

void ProgressStore::ReputationAdd(int delta) {
    // The smallest int has no positive counterpart, so a delta is raised to -Largest before its
    // sign is turned. A delta of 0 goes to ReputationDown, which ignores it.
    if (delta > 0)
        ReputationUp(delta);
    else
        ReputationDown(-std::max(delta, -Largest));
}

void ProgressStore::ReputationUp(int amount) {
    // 2000 is the whole way from -1000 to 1000, so a larger amount would change nothing, and the
    // cap keeps the sum from overflowing.
    if (amount > 0) ReputationOverrideValue(Reputation() + std::min(amount, 2 * MostReputation));
}

void ProgressStore::ReputationDown(int amount) {
    if (amount > 0) ReputationOverrideValue(Reputation() - std::min(amount, 2 * MostReputation));
}

// ---- choices ----

bool ProgressStore::GOOD_EVIL() { return PrefsBool::Get(AlignmentKey, true); }
void ProgressStore::SetGOOD_EVIL(bool good) { PrefsBool::Set(AlignmentKey, good); }

bool ProgressStore::HasSelectedSuit() { return Preferences::Has(SuitKey); }
int ProgressStore::SelectedSuit() { return Preferences::Int(SuitKey); }
void ProgressStore::SetSelectedSuit(int index) {
    Preferences::Set(SuitKey, index);
    Preferences::Flush();
}

// ---- the story ----

int ProgressStore::SelectedMainQuestSlot() { return IsReplaying() ? ReplaySlot : Preferences::Int(SlotKey); }
void ProgressStore::SetSelectedMainQuestSlot(int slot) {
    Preferences::Set(SlotKey, slot);
    Preferences::Flush();
}

bool ProgressStore::IsReplaying() { return ReplayRecord.has_value(); }
void ProgressStore::BeginReplay(int chapter) { ReplayRecord = MainQuestSlot{.CurrentChapter = std::max(1, chapter)}; }
void ProgressStore::EndReplay() { ReplayRecord.reset(); }

bool ProgressStore::HasMainQuest(int slot) {
    if (slot == ReplaySlot) return IsReplaying();
    LoadData();
    return MainQuest_SaveData.contains(slot);
}

MainQuestSlot ProgressStore::GetMainQuest(int slot) {
    // Must come first: it loads the data, makes sure that there is a replay record to read, and
    // keeps operator[] from adding an empty record for an unknown slot.
    if (!HasMainQuest(slot)) return {};
    return slot == ReplaySlot ? *ReplayRecord : MainQuest_SaveData[slot];
}

void ProgressStore::SetMainQuest(int slot, int chapter, int subStep, int progression) {
    const MainQuestSlot record{chapter, subStep, progression};
    if (slot == ReplaySlot) {
        // Progress that arrives after the replay has ended is dropped, and does not become a saved
        // slot.
        if (ReplayRecord) ReplayRecord = record;
        return;
    }
    LoadData();
    MainQuest_SaveData[slot] = record;
    SaveMainQuests();
}

void ProgressStore::ClearMainQuest(int slot) {
    if (slot == ReplaySlot) return EndReplay();
    LoadData();
    // The slot's counters go even when it has no record, while the story is written again only if
    // a record was erased.
    ClearTrackers(StoryCategory(slot));
    if (MainQuest_SaveData.erase(slot)) SaveMainQuests();
}

// ---- counters ----

int ProgressStore::StoryCategory(int slot) { return slot == ReplaySlot ? -1 : std::clamp(slot, 0, 2) + 1; }

int ProgressStore::CurrentCategory() {
    const Ref<GameLoadManager> session = GameLoadManager::Instance();
    // Without a session, free mode is assumed.
    return !session || session->FreeMode ? FreeModeCategory : StoryCategory(SelectedMainQuestSlot());
}

std::string ProgressStore::CategoryName(int category) {
    return category == FreeModeCategory ? "Free mode" : Concat("Story ", category);
}

void ProgressStore::RecordKill(int category, NPCGender gender) { AddCounter(Kills, category, int(gender)); }
int ProgressStore::GetKills(int category, NPCGender gender) { return ReadCounter(Kills, category, int(gender)); }
// Sums the indexes from 0 up to the size of AllGenders, so the genders must be numbered from 0
// without gaps, or some kills would be left out.
int ProgressStore::GetTotalKills(int category) { return SumCounters(Kills, category, AllGenders.size()); }
int ProgressStore::GetTotalKills() {
    return SumOverCategories([](int category) { return GetTotalKills(category); });
}
// A span of one element that points at the constant itself.
void ProgressStore::ClearKills(int category) { ClearCounters({&KillCounters, 1}, category); }

void ProgressStore::RecordSideQuest(int category, SideQuestType quest, bool success) {
    AddCounter(success ? SideQuestSuccess : SideQuestFailed, category, int(quest));
}
int ProgressStore::GetSideQuests(int category, SideQuestType quest, bool success) {
    return ReadCounter(success ? SideQuestSuccess : SideQuestFailed, category, int(quest));
}
int ProgressStore::GetTotalSideQuests(int category, bool success) {
    return SumCounters(success ? SideQuestSuccess : SideQuestFailed, category, AllSideQuests.size());
}
int ProgressStore::GetTotalSideQuests(bool success) {
    return SumOverCategories([=](int category) { return GetTotalSideQuests(category, success); });
}

// There is one such counter in a category, so the index is 0, as the count of 1 in AllCounters
// says.
void ProgressStore::RecordMissionFailed(int category) { AddCounter(MissionFailed, category, 0); }
int ProgressStore::GetMissionFailed(int category) { return ReadCounter(MissionFailed, category, 0); }
int ProgressStore::GetTotalMissionFailed() { return SumOverCategories(GetMissionFailed); }

void ProgressStore::ClearTrackers(int category) { ClearCounters(AllCounters, category); }

// ---- races ----

bool ProgressStore::HasTraversalRecord(std::string_view challengeID, int level) {
    return TryGetTraversalBestTime(challengeID, level).has_value();
}

std::optional<float> ProgressStore::TryGetTraversalBestTime(std::string_view challengeID, int level) {
    LoadData();
    const auto found = TraversalChallenge_SaveData.find(TraversalKey(challengeID, level));
    if (found == TraversalChallenge_SaveData.end()) return {};
    return found->second;
}

bool ProgressStore::SetTraversalBestTime(std::string_view challengeID, int level, float time) {
    const std::optional<float> best = TryGetTraversalBestTime(challengeID, level);
    // Infinite times and those that are not a number are refused, and an equal time is no record:
    // with a best of 64.5, another 64.5 returns false, and 64.25 is saved.
    if (!std::isfinite(time) || (best && time >= *best)) return false;
    TraversalChallenge_SaveData[TraversalKey(challengeID, level)] = time;
    SaveData();
    return true;
}

// ---- the cloud ----

int ProgressStore::ChapterIn(std::string_view story) {
    // Reads the text that it is given and leaves the loaded story alone. Only slot 0 counts:
    // without it the answer is chapter 1, a chapter of 0 becomes 1, and one beyond the last
    // becomes the last.
    const auto slots = ReadMainQuests(story);
    const auto first = slots.find(0);
    return first == slots.end() ? 1 : std::clamp(first->second.CurrentChapter, 1, VariablePass::STORY_CHAPTER_COUNT);
}

std::vector<ProgressStore::CloudEntry> ProgressStore::CloudEntries() {
    // Credits have no CloudKey above, so their entry is put in by hand.
    std::vector<CloudEntry> entries{{CLOUD_CREDITS_KEY}};
    entries.insert(entries.end(), CloudKey::Declared.begin(), CloudKey::Declared.end());
    for (const auto& [prefix, count] : AllCounters)
        for (int category = 0; category < CategoryCount; ++category)
            for (int index = 0; index < count; ++index) entries.push_back({CounterKey(prefix, category, index)});

    const Ref<VyrnResource> resource = VyrnResource::Data();
    // The entries gathered so far are still returned, so story, choices and counters do not depend
    // on the catalogue.
    if (!resource) {
        Log::Warning("without ", VyrnResource::Path, " the cloud gets neither suits nor skills");
        return entries;
    }
    for (const auto& suit : resource->AllSuits)
        if (suit) entries.push_back({suit->SaveKey()});
    // UnlockDefaults gives these skills to each player, so where the value is missing it counts as
    // 1 and not as 0.
    const auto isGiven = [&](const SkillData& skill) {
        return std::ranges::any_of(resource->Projectiles, [&](const auto& projectile) {
            return projectile && projectile->UnlockByDefault && projectile->SkillID == skill.unique_id;
        });
    };
    for (const auto& group : resource->AllSkillGroups)
        for (int i = 0; group && i < group->Count(); ++i)
            if (const auto skill = (*group)[i])
                entries.push_back({skill->SaveKey(), CloudValueType::Int, isGiven(*skill)});
    return entries;
}

}  // namespace game
