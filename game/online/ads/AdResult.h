#pragma once

namespace game {

/// How asking for an ad ended. The player can tell the number when he asks for help.
enum class AdResult {
    None = 0,
    NotInitialized = 101,
    MissingUnitId = 102,
    AlreadyBusy = 103,  ///< With another ad of the same unit.
    PlacementCapped = 201,
    Paced = 202,  ///< Too soon after the start or the last one.
    AdsRemoved = 203,
    NoFill = 301,
    LoadFailed = 302,
    LoadTimeout = 303,
    DisplayFailed = 401,
    Offline = 501,
};

/// Tells the player why he sees no film.
class AdResultMessages {
public:
    static constexpr const char *CATEGORY = "General", *ID = "Ads";
    enum Box { BOX_UNAVAILABLE, BOX_LIMIT_REACHED, BOX_OFFLINE };  ///< Places in the holder of messages.

    static bool IsSilent(AdResult result);  ///< What he needn't know.
    static void Show(AdResult result, int networkError = 0);
};

}  // namespace game
