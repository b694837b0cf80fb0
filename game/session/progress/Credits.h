#pragma once
// How the player's credits are guarded, in memory and in his preferences. Only who keeps his progress includes this.
#include "game/Game.h"

#include <cstdint>
#include <optional>

namespace game {

/// A balance that nobody finds in memory by searching for the number on the screen, and that notices who writes over
/// it.
class MaskedCredits {
public:
    explicit MaskedCredits(int balance = 0) { EncodeCredits(balance); }
    void EncodeCredits(int balance);           ///< A debt becomes 0.
    std::optional<int> DecodeCredits() const;  ///< None when somebody has changed it.

private:
    uint32_t maskedCredits, creditsMask, creditsCheck;
};

/// The balance in the preferences, sealed with the key in `settings/credits.key`: whoever changes it by hand loses it.
struct StoredCredits {
    static constexpr int StartingBalance = 100;
    static int Load();
    static void Save(int balance);
};

}  // namespace game
