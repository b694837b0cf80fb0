#pragma once
#include "engine/core/Routine.h"
#include "engine/platform/Json.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <optional>
#include <string>

namespace game {

/// Brings the player's progress up to the cloud and down again. It asks for whoever is signed in, and knows whether
/// another machine has been there meanwhile.
class CloudSaveManager : public Component {
public:
    static constexpr const char *CLOUD_KEY = "VANTREL_SAVE", *LAST_DATA_KEY = "CLOUD_SAVE_LAST_DATA",
                                *KNOWN_KEY = "CLOUD_SAVE_KNOWN";

    static bool AlreadySaved();  ///< Nothing new here since the last time, up or down; before that, since ever.
    Task<bool> SaveData(bool silentMode);

    struct Download {
        bool Succeeded = false;
        std::string Record;
        std::optional<Json> Data;  ///< None: nothing lies there.
    };
    Task<Download> Fetch();  ///< Changes nothing here.

    /// He closes the game: whatever hasn't gone up goes now, else his other machine would begin where this evening did.
    static void SendLast();

    /// Where he has played since both were the same.
    enum class News { None, Here, There, Both };
    static News Compare(const Download& download);

    static void TakeOver(const Download& download);  ///< In place of what is here, as far as it goes.
    static void NoteThatBothAreAlike(const Download& download);
    static void Disregard(const Download& download);  ///< He wants what is here instead.
    static void DELETE_SAVE_DATA();                   ///< All that the cloud would keep.

    /// A copy for the game's own server.
    Task<bool> SavePlayerDataAsync(std::string playerId, std::string playerName);

    static void Show(const char* message);  ///< Of the category "cloud".
};

}  // namespace game
