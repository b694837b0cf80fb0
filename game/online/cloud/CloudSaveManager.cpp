/*
 * Carries the progress to the cloud and back, and judges which side has something new. Three
 * preferences support that judgement: LAST_DATA_KEY holds the last state both sides agreed on,
 * KNOWN_KEY the traces of records sent or taken, and COUNT_KEY how many came before. A caller
 * fetches, lets Compare decide, and then uploads, takes over or disregards. Both ways of sending
 * to the cloud, SaveData and SendLast, build their record with NextRecord, so it is known before
 * it leaves.
 */
#include "game/online/cloud/CloudSaveManager.h"

#include "engine/core/Log.h"
#include "engine/platform/Clock.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Http.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/services/AccountServer.h"
#include "engine/platform/services/Accounts.h"
#include "engine/platform/services/CloudSave.h"
#include "game/online/Backend.h"
#include "game/online/BackendApi.h"
#include "game/online/cloud/AuthManager.h"
#include "game/online/cloud/CloudData.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/session/progress/ProgressStore.h"

#include <algorithm>
#include <chrono>
#include <thread>

namespace game {

constexpr double BackendSeconds = 15;

void CloudSaveManager::Show(const char* message) { MessageBoxInstance::CreateMessageBox("cloud", message, 0); }

// ---- what this machine knows ----

namespace {

/// Of each record that it has sent or taken something is kept to know it again. Whatever else lies in the cloud comes
/// from another machine. The last one is not enough: a slow server may have taken what it never answered to.
constexpr size_t MostKnown = 16, TraceLength = 24;

std::string TraceOf(std::string_view record) {
    // The 32 bytes of the hash make 44 characters of Base64, of which 24 are kept. The length must
    // stay fixed, because Remember cuts the list by it.
    return engine::Crypto::ToBase64(engine::Crypto::HmacSha256("trace", record)).substr(0, TraceLength);
}

bool Knows(std::string_view record) {
    return Preferences::Text(CloudSaveManager::KNOWN_KEY).find(TraceOf(record)) != std::string::npos;
}

void Remember(std::string_view record) {
    const std::string trace = TraceOf(record);
    std::string known = Preferences::Text(CloudSaveManager::KNOWN_KEY);
    // A trace already in the list moves to the front instead of taking two places. With 16 known,
    // a new one makes 408 characters; the cut to 384 drops the oldest.
    if (const size_t before = known.find(trace); before != known.npos) known.erase(before, TraceLength);
    Preferences::Set(CloudSaveManager::KNOWN_KEY, (trace + known).substr(0, MostKnown * TraceLength));
}

Json DataIn(std::string_view record) {
    // An unreadable record or one without data gives null, which the comparisons treat as a new
    // player's progress.
    const std::optional<Json> read = Json::Parse(record);
    return read ? (*read)["data"] : Json();
}

/// Each record counts one more than those that its machine has seen. What counts less is older than what lies here: a
/// server that has lost some days mustn't take them from the player, too.
int CountIn(std::string_view record) {
    const std::optional<Json> read = Json::Parse(record);
    return read ? int((*read)["count"].Whole().value_or(0)) : 0;
}

void CatchUpWith(std::string_view record) {
    // Never goes down: with 7 here, a record of 9 makes it 9 and the next upload 10, while a
    // record of 5 leaves it at 7.
    Preferences::Set(CloudData::COUNT_KEY, std::max(Preferences::Int(CloudData::COUNT_KEY), CountIn(record)));
}

/// What goes up now. It is known from here on, whatever happens: it may arrive.
std::string NextRecord() {
    // Raised before CloudData::Write, which puts the count into the record. A failed upload uses
    // up its number, which does no harm, as counts are only compared for being older.
    Preferences::Set(CloudData::COUNT_KEY, Preferences::Int(CloudData::COUNT_KEY) + 1);
    const std::string record = CloudData::Write();
    Remember(record);
    // Stored before the caller sends. If the game ended in between without this, its own record
    // would later look like another machine's.
    Preferences::StoreNow();
    return record;
}

/// A gift, a code, a draw: credits and nothing else have changed here. Those fit to any progress, so they are no reason
/// to ask him which one counts.
std::optional<int> OnlyCredits() {
    const Json last = DataIn(Preferences::Text(CloudSaveManager::LAST_DATA_KEY)), here = CloudData::Gather();
    if (!CloudData::AreAlikeButForCredits(last, here)) return std::nullopt;
    // May be negative after spending: 100 then and 70 now give -30. A result of 0 still means that
    // no other progress has changed; only none means that it has.
    return CloudData::CreditsIn(here) - CloudData::CreditsIn(last);
}

}  // namespace

bool CloudSaveManager::AlreadySaved() {
    return CloudData::AreAlike(DataIn(Preferences::Text(LAST_DATA_KEY)), CloudData::Gather());
}

CloudSaveManager::News CloudSaveManager::Compare(const Download& download) {
    // Having agreed on something before, an empty cloud is suspicious and leads to a question; on
    // a device that never did, it is simply the first upload.
    const bool wasThere = Preferences::Has(LAST_DATA_KEY);
    if (!download.Data) return wasThere ? News::Both : News::Here;  // who knows what has become of it
    if (CloudData::AreAlike(*download.Data, CloudData::Gather())) return News::None;
    const bool isWorthNothing = CloudData::AreAlike(*download.Data, {});
    // A known record holds nothing new for this machine, so the difference must have arisen here.
    if (isWorthNothing || Knows(download.Record)) return News::Here;
    const bool isOlder = CountIn(download.Record) < Preferences::Int(CloudData::COUNT_KEY);
    // Tests whether OnlyCredits has a value, not whether it is 0. A record counting 5 against 7
    // here is older, so he is asked even if he has played nothing since.
    return OnlyCredits() && !isOlder ? News::There : News::Both;
}

// ---- up ----

Task<bool> CloudSaveManager::SaveData(bool silentMode) {
    if (!Authentication::Get().IsSignedIn()) {
        Log::Info("nobody is signed in, so nothing goes to the cloud");
        co_return false;
    }
    // Outside the try and before sending. If the answer gets lost but the record arrived, its
    // trace lets Compare recognise it next time.
    const std::string record = NextRecord();
    try {
        co_await CloudSave::Get().Save({{CLOUD_KEY, record}});
    } catch (const std::exception& error) {
        Log::Warning("the cloud didn't take the progress: ", error.what());
        if (const auto* refusal = dynamic_cast<const CloudSave::ValidationError*>(&error))
            for (const auto& [key, messages] : refusal->Details)
                for (const std::string& message : messages) Log::Warning("  ", key, ": ", message);
        // Shown in silent mode too; silence covers only success.
        Show("save failed");
        co_return false;
    }
    Preferences::Set(LAST_DATA_KEY, record);
    Preferences::Flush();
    Log::Info("the progress is in the cloud");
    if (!silentMode) Show("saved");
    co_return true;
}

/// There are no more frames, and the window is hidden already: it may wait, though not for long.
void CloudSaveManager::SendLast() {
    using engine::AccountServer, std::chrono::steady_clock;
    Authentication& player = Authentication::Get();
    if (Backend::IsInside() || !player.IsSignedIn() || AlreadySaved()) return;
    // A device not linked to this account sends nothing here, since the question of whose it is
    // must be answered in the menu.
    if (Preferences::Text(AuthManager::LINKED_ID_KEY) != player.PlayerInfoId().value_or(player.PlayerId())) return;
    // One limit for both requests: if loading takes 1100 ms, 400 are left for saving. The steady
    // clock isn't moved when the system time is set.
    const auto end = steady_clock::now() + std::chrono::milliseconds(1500);
    const auto ask = [&](const char* path, const FormFields& form) -> std::optional<Json> {
        const HttpRequest request =
            HttpRequest::Post(AccountServer::Address + path, form, {.Token = player.SessionToken()});
        while (!request.IsDone() && steady_clock::now() < end)
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        return request.Outcome() == HttpRequest::Success ? Json::Parse(request.Body()) : std::nullopt;
    };
    const std::optional<Json> there = ask(AccountServer::LoadPath, {{"key", CLOUD_KEY}});
    const std::string* const known = there ? (*there)[CLOUD_KEY].Text() : nullptr;
    const Json data = known ? DataIn(*known) : Json();
    // Nobody can be asked any more, so it sends only when the news is plainly here. An empty cloud
    // also ends it, as that can't be told from a failed request at this point.
    if (data.IsNull() || Compare({true, *known, data}) != News::Here) return;  // the menu sees to it next time
    const std::string record = NextRecord();
    // Without a confirmed success LAST_DATA_KEY keeps the older state, though the trace is already
    // remembered.
    if (!ask(AccountServer::SavePath, {{CLOUD_KEY, record}})) return;
    Preferences::Set(LAST_DATA_KEY, record);
    // Counts as an automatic save, so the next one waits out its cooldown from here.
    Preferences::Set(AuthManager::AUTO_SAVE_TIME_KEY, std::string_view(engine::Clock::Now().Write()));
    Log::Info("the end of the evening is in the cloud");
}

// ---- down ----

Task<CloudSaveManager::Download> CloudSaveManager::Fetch() {
    try {
        const CloudSave::Values values = co_await CloudSave::Get().Load({CLOUD_KEY});
        const auto found = values.find(CLOUD_KEY);
        // An empty cloud is a success without Data, which callers must tell from a failure: the
        // first allows an upload, the second does not.
        if (found == values.end()) co_return {.Succeeded = true};
        // Stands for the case that the record parses but has no data; a parsing error can put its
        // own words here.
        std::string problem = "it has no data";
        const std::optional<Json> record = Json::Parse(found->second, &problem);
        // Caught just below, so a damaged record counts as a failed download. Taken for an empty
        // cloud, it could be overwritten.
        if (!record || (*record)["data"].IsNull()) throw RequestFailure("its record can't be read: " + problem);
        if (const int64_t version = (*record)["version"].Whole().value_or(0); version > CloudData::Version)
            Log::Warning("the progress in the cloud was written by a newer game, in version ", version);
        co_return {true, found->second, (*record)["data"]};
    } catch (const std::exception& error) {
        Log::Warning("nothing came from the cloud: ", error.what());
        co_return {};
    }
}

void CloudSaveManager::TakeOver(const Download& download) {
    if (!download.Data) return;
    // Worked out before Import replaces the credits it depends on. With 100 last agreed, 150 here
    // and 400 in the cloud, the gift is 50 and he ends with 450. If other progress has changed as
    // well, nothing is added.
    const int gift = OnlyCredits().value_or(0);
    CloudData::Import(*download.Data);
    NoteThatBothAreAlike(download);
    // Added after the note, so the agreed state says 400 and the 50 remain a difference. The
    // record is known by then, so the next Compare answers Here and they go up.
    ProgressStore::AddCredits(gift);
}

void CloudSaveManager::NoteThatBothAreAlike(const Download& download) {
    Remember(download.Record);
    CatchUpWith(download.Record);
    // Writes what is here now, after catching up, so the agreed state carries the raised count.
    Preferences::Set(LAST_DATA_KEY, CloudData::Write());
    Preferences::Flush();
}

void CloudSaveManager::Disregard(const Download& download) {
    // The next upload must count more than the record it replaces, or machines that have seen that
    // record would take it for an older one.
    CatchUpWith(download.Record);
    if (download.Data)
        Remember(download.Record);
    else
        Preferences::Delete(LAST_DATA_KEY);
    Preferences::Flush();
}

void CloudSaveManager::DELETE_SAVE_DATA() {
    CloudData::Clear();
    Preferences::Delete(LAST_DATA_KEY);
    Preferences::Delete(KNOWN_KEY);
    // Traces and count go with the progress. A count of 40 left from the former player would make
    // the new one's record of 3 look outdated.
    Preferences::Delete(CloudData::COUNT_KEY);
    Preferences::Flush();
}

// ---- the game's own server ----

Task<bool> CloudSaveManager::SavePlayerDataAsync(std::string playerId, std::string playerName) {
    // Id and name come by value, since the caller starts this without waiting and they must
    // outlast its call.
    if (playerId.empty()) co_return false;
    const FormFields form{{std::string(Backend::PlayerIdField), playerId},
                          {std::string(Backend::PlayerNameField), playerName.empty() ? "Citizen" : playerName},
                          {std::string(Backend::SaveField), CloudData::Write()}};
    const HttpRequest request =
        HttpRequest::Post(BackendApi::ApiUri(Backend::Host() + std::string(Backend::SavePath)), form,
                          {.Seconds = BackendSeconds, .Token = Authentication::Get().SessionToken()});
    while (!request.IsDone()) co_await NextFrame();
    if (request.Outcome() != HttpRequest::Success) {
        Log::Warning("the backend didn't take a copy of the progress: ", request.Error());
        co_return false;
    }
    Log::Info("the backend about a copy of the progress: ", request.Body());
    // A completed request isn't enough: only the agreed word in the answer says that the copy was
    // kept.
    co_return request.Body().find(Backend::SavedWord) != std::string::npos;
}

}  // namespace game
