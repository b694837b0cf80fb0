#include "game/online/cloud/CloudSaveManager.h"

#include "engine/core/Log.h"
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

// ---- up ----

bool CloudSaveManager::AlreadySaved() { return Preferences::Text(LAST_DATA_KEY) == CloudData::Write(); }

Task<bool> CloudSaveManager::SaveData(bool silentMode) {
    if (!Authentication::Get().IsSignedIn()) {
        Log::Info("nobody is signed in, so nothing goes to the cloud");
        co_return false;
    }
    const std::string record = CloudData::Write();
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
        co_return {true, (*record)["data"]};
    } catch (const std::exception& error) {
        Log::Warning("nothing came from the cloud: ", error.what());
        Show("load failed");
        co_return {};
    }
}

void CloudSaveManager::TakeOver(const Download& download) {
    if (!download.Data) return;
    CloudData::Import(*download.Data);
    Preferences::Set(LAST_DATA_KEY, CloudData::Write());
    Preferences::Flush();
}

void CloudSaveManager::DELETE_SAVE_DATA() {
    CloudData::Clear();
    Preferences::Delete(LAST_DATA_KEY);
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
