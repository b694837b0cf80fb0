#pragma once
#include <cstdint>
#include <string>

namespace game {

/// What the player is doing, as a chat service shows it to his friends.
struct DiscordActivity {
    std::string Details, State;  ///< The main line and the second one.
    std::string LargeImageKey, LargeImageText, SmallImageKey, SmallImageText;
    int64_t StartTimestamp = 0;  ///< Seconds since 1970; 0: it shows no time.

    bool IsEmpty() const { return Details.empty() && State.empty(); }
    bool IsSame(const DiscordActivity& other) const;  ///< But for its time.
    static int64_t Now();

    /// The service's own command for it.
    std::string ToPayload(int processId, const std::string& nonce) const;
};

}  // namespace game
