#pragma once
#include "engine/platform/Json.h"
#include "game/Game.h"

#include <string>

namespace game {

/// The player's progress as it travels to another machine: whole numbers and texts under the keys of
/// `ProgressStore::CloudEntries`. Credits travel as a plain number.
class CloudData {
public:
    static constexpr int Version = 1;
    static constexpr const char* COUNT_KEY = "CLOUD_SAVE_COUNT";  ///< How many records came before, here and elsewhere.

    static Json Gather();
    static std::string Write();  ///< {"version":1,"count":7,"data":{…}}

    /// Whether he would miss nothing of one if he had the other. What isn't there is as on his first day.
    static bool AreAlike(const Json& data, const Json& other) {
        return CreditsIn(data) == CreditsIn(other) && AreAlikeButForCredits(data, other);
    }
    static bool AreAlikeButForCredits(const Json& data, const Json& other);
    static int CreditsIn(const Json& data);

    /// Takes over what is there; the rest stays. Whoever reads numbers from elsewhere keeps them within their bounds.
    static void Import(const Json& data);
    static void Clear();  ///< As if he had never played.
};

}  // namespace game
