/*
 * Turns the stored progress into JSON and back, compares two such sets, and resets the progress to
 * a new player's. All of it walks the list in ProgressStore::CloudEntries, so a key that isn't
 * listed is neither sent, compared, imported nor cleared. Read and Store are counterparts and must
 * treat an entry's type alike. Import and Clear end in TellEverybody, because other code holds
 * values in memory.
 */
#include "game/online/cloud/CloudData.h"

#include "engine/core/Log.h"
#include "engine/core/TextSlices.h"
#include "engine/platform/Preferences.h"
#include "game/hero/skills/SkillData.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/progress/Credits.h"
#include "game/session/progress/ProgressStore.h"

#include <algorithm>
#include <set>

namespace game {

namespace {

using Entry = ProgressStore::CloudEntry;

// Credits go through ProgressStore instead of straight to Preferences, so reading, storing,
// comparing and clearing each set them apart.
bool IsCredits(const Entry& entry) { return entry.Key == ProgressStore::CLOUD_CREDITS_KEY; }

Json Read(const Entry& entry) {
    if (IsCredits(entry)) return ProgressStore::Credits();
    if (entry.Type == CloudValueType::String) return Preferences::Text(entry.Key);
    return Preferences::Int(entry.Key, entry.Missing);
}

/// Also of "12" and 12.0.
std::optional<int> ToWhole(const Json& value) {
    const std::string* const text = value.Text();
    if (text) return ToWholeNumber(Trimmed(*text));
    const std::optional<int64_t> whole = value.Whole();
    // Narrowing and comparing rejects what doesn't fit an int: 3000000000 comes back as another
    // number, so the result is none.
    return whole && *whole == int(*whole) ? std::optional(int(*whole)) : std::nullopt;
}

/// A new player's.
Json OnTheFirstDay(const Entry& entry) { return entry.Type == CloudValueType::String ? Json("") : Json(entry.Missing); }

void Store(const Entry& entry, const Json& value) {
    if (entry.Type == CloudValueType::String) {
        const std::string* const text = value.Text();
        // A value that isn't text is kept in its JSON spelling, so the number 12 becomes "12".
        return Preferences::Set(entry.Key, std::string_view(text ? *text : value.Write()));
    }
    const std::optional<int> number = ToWhole(value);
    // What is here stays as it was; one bad value doesn't stop the rest of the import.
    if (!number) return Log::Warning("the cloud has no whole number under ", entry.Key, " but ", value.Write());
    if (IsCredits(entry))
        ProgressStore::SetCredits(*number);
    else
        Preferences::Set(entry.Key, *number);
}

/// Who keeps some of it in memory reads it anew.
void TellEverybody() {
    // Reloading comes first, so that the events below announce the new values.
    ProgressStore::ReloadData();
    if (const Ref<VyrnResource> catalogue = VyrnResource::Data())
        for (const auto& group : catalogue->AllSkillGroups)
            for (int i = 0; group && i < group->Count(); ++i)
                if (const auto skill = (*group)[i]) skill->ClearRuntimeCache();
    ProgressStore::CreditsChanged(ProgressStore::Credits());
    ProgressStore::onReputationChange(ProgressStore::Reputation());
    ProgressStore::TrackersChanged();
    Preferences::Flush();
}

}  // namespace

Json CloudData::Gather() {
    ProgressStore::ReloadData();
    Json::Members data;
    std::set<std::string> written;
    // If a key is listed twice, the first entry counts, since a JSON object should hold a key
    // once. Entries without a key are passed over.
    for (const Entry& entry : ProgressStore::CloudEntries())
        if (!entry.Key.empty() && written.insert(entry.Key).second) data.emplace_back(entry.Key, Read(entry));
    return data;
}

std::string CloudData::Write() {
    return Json(Json::Members{{"version", Version}, {"count", Preferences::Int(COUNT_KEY)}, {"data", Gather()}})
        .Write();
}

bool CloudData::AreAlikeButForCredits(const Json& data, const Json& other) {
    const auto valueIn = [](const Json& from, const Entry& entry) {
        // A missing key equals a new player's value: if Missing is 0, a record without the key
        // matches one that holds 0. The written forms are compared, so the number 12 and the text
        // "12" differ.
        const Json& value = from[entry.Key];
        return (value.IsNull() ? OnTheFirstDay(entry) : value).Write();
    };
    return std::ranges::all_of(ProgressStore::CloudEntries(), [&](const Entry& entry) {
        return IsCredits(entry) || valueIn(data, entry) == valueIn(other, entry);
    });
}

int CloudData::CreditsIn(const Json& data) {
    // Missing or unreadable credits count as the starting balance, not as 0; otherwise an empty
    // record would seem poorer than a new player.
    return ToWhole(data[ProgressStore::CLOUD_CREDITS_KEY]).value_or(StoredCredits::StartingBalance);
}

void CloudData::Import(const Json& data) {
    for (const Entry& entry : ProgressStore::CloudEntries())
        if (const Json& value = data[entry.Key]; !value.IsNull()) Store(entry, value);
    TellEverybody();
}

void CloudData::Clear() {
    for (const Entry& entry : ProgressStore::CloudEntries())
        if (!IsCredits(entry)) Preferences::Delete(entry.Key);
    // The balance is set rather than deleted. These steps precede TellEverybody, which passes on
    // the state they leave.
    ProgressStore::SetCredits(StoredCredits::StartingBalance);
    ProgressStore::MainQuest_SaveData.clear();
    ProgressStore::TraversalChallenge_SaveData.clear();
    TellEverybody();
    VyrnProjectile::UnlockDefaults();
}

}  // namespace game
