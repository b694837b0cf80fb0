#include "game/online/cloud/CloudSaveManager.h"

#include "engine/core/Log.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Http.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/services/Accounts.h"
#include "engine/platform/services/CloudSave.h"
#include "game/online/Backend.h"
#include "game/online/BackendApi.h"
#include "game/online/cloud/CloudData.h"
#include "game/session/message/MessageBoxInstance.h"

namespace game {

constexpr double BackendSeconds = 15;

void CloudSaveManager::Show(const char* message) { MessageBoxInstance::CreateMessageBox("cloud", message, 0); }

// ---- what this machine knows ----

namespace {

/// Of each record that it has sent or taken something is kept to know it again. Whatever else lies in the cloud comes
/// from another machine. The last one is not enough: a slow server may have taken what it never answered to.
constexpr size_t MostKnown = 16, TraceLength = 24;

std::string TraceOf(std::string_view record) {
    return engine::Crypto::ToBase64(engine::Crypto::HmacSha256("trace", record)).substr(0, TraceLength);
}

bool Knows(std::string_view record) {
    return Preferences::Text(CloudSaveManager::KNOWN_KEY).find(TraceOf(record)) != std::string::npos;
}

void Remember(std::string_view record) {
    const std::string trace = TraceOf(record);
    std::string known = Preferences::Text(CloudSaveManager::KNOWN_KEY);
    if (const size_t before = known.find(trace); before != known.npos) known.erase(before, TraceLength);
    Preferences::Set(CloudSaveManager::KNOWN_KEY, (trace + known).substr(0, MostKnown * TraceLength));
}

Json DataIn(std::string_view record) {
    const std::optional<Json> read = Json::Parse(record);
    return read ? (*read)["data"] : Json();
}

}  // namespace

bool CloudSaveManager::AlreadySaved() {
    return CloudData::AreAlike(DataIn(Preferences::Text(LAST_DATA_KEY)), CloudData::Gather());
}

CloudSaveManager::News CloudSaveManager::Compare(const Download& download) {
    const bool wasThere = Preferences::Has(LAST_DATA_KEY);
    if (!download.Data) return wasThere ? News::Both : News::Here;  // who knows what has become of it
    if (CloudData::AreAlike(*download.Data, CloudData::Gather())) return News::None;
    const bool isWorthNothing = CloudData::AreAlike(*download.Data, {});
    if (isWorthNothing || Knows(download.Record)) return News::Here;
    return AlreadySaved() ? News::There : News::Both;
}

// ---- up ----

Task<bool> CloudSaveManager::SaveData(bool silentMode) {
    if (!Authentication::Get().IsSignedIn()) {
        Log::Info("nobody is signed in, so nothing goes to the cloud");
        co_return false;
    }
    const std::string record = CloudData::Write();
    Remember(record);
    Preferences::StoreNow();  // whatever happens from here on, it may arrive
    try {
        co_await CloudSave::Get().Save({{CLOUD_KEY, record}});
    } catch (const std::exception& error) {
        Log::Warning("the cloud didn't take the progress: ", error.what());
        if (const auto* refusal = dynamic_cast<const CloudSave::ValidationError*>(&error))
            for (const auto& [key, messages] : refusal->Details)
                for (const std::string& message : messages) Log::Warning("  ", key, ": ", message);
        Show("save failed");
        co_return false;
    }
    Preferences::Set(LAST_DATA_KEY, record);
    Preferences::Flush();
    Log::Info("the progress is in the cloud");
    if (!silentMode) Show("saved");
    co_return true;
}

// ---- down ----

Task<CloudSaveManager::Download> CloudSaveManager::Fetch() {
    try {
        const CloudSave::Values values = co_await CloudSave::Get().Load({CLOUD_KEY});
        const auto found = values.find(CLOUD_KEY);
        if (found == values.end()) co_return {.Succeeded = true};
        std::string problem = "it has no data";
        const std::optional<Json> record = Json::Parse(found->second, &problem);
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
    CloudData::Import(*download.Data);
    NoteThatBothAreAlike(download);
}

void CloudSaveManager::NoteThatBothAreAlike(const Download& download) {
    Remember(download.Record);
    Preferences::Set(LAST_DATA_KEY, CloudData::Write());
    Preferences::Flush();
}

void CloudSaveManager::Disregard(const Download& download) {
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
    Preferences::Flush();
}

// ---- the game's own server ----

Task<bool> CloudSaveManager::SavePlayerDataAsync(std::string playerId, std::string playerName) {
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
    co_return request.Body().find(Backend::SavedWord) != std::string::npos;
}

}  // namespace game
