#pragma once
// How the services inside the program behave. A player never needs this; tests and gallery scenes choose what happens
// next. With `Network::Pretend = false` none of them can be reached.
#include "engine/platform/services/Ads.h"
#include "engine/platform/services/Notifications.h"

#include <deque>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>

namespace engine::StandIns {

inline double Delay = 0.2;  ///< Seconds of real time until an answer arrives.

/// Where accounts and cloud keep what they know; empty: beside the player's own things. Two machines that share it are
/// in the same cloud.
inline std::filesystem::path CloudFolder;

/// Which of the accounts on this machine the browser signs in to.
inline int Account = 0;

// Ads. An error happens once.
inline std::optional<AdError> NextAdStartError, NextAdLoadError, NextAdDisplayError;
inline bool GivesReward = true;  ///< False: the player closes the ad early.
inline AdReward Reward{"Reward", 1};
inline std::string CappedPlacement;
/// Shows the player something in place of an ad, and says when he has seen it to its end, or has left it. None: it is
/// over at once.
inline std::function<void(Ads::Kind, const std::string& placement, std::function<void(bool seen)> done)> ShowFilm;

// Consent.
inline bool NeedsConsentForm = false, AgreesToPersonalisedAds = false;

// Notifications. They also stand in notifications.json among the player's things.
struct Waiting {
    std::string Channel;
    Notification What;
    bool IsShown = false;
};
inline std::map<int, Waiting> ScheduledNotifications;
inline std::map<std::string, NotificationChannel> NotificationChannels;
inline bool PermitsNotifications = true;

// Analytics: the latest events, "Session:FreeMode = 0".
inline std::deque<std::string> AnalyticsEvents;

// The file picker gives files to this folder and takes the newest one from it.
std::filesystem::path SharedFolder();
inline bool CancelsFilePicker = false;

}  // namespace engine::StandIns
