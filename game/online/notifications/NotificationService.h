#pragma once
#include "engine/platform/services/Notifications.h"
#include "game/Game.h"

#include <string>

namespace game {

/// Notifications by names instead of numbers. One that is planned again takes the place of the earlier one.
class NotificationService {
public:
    struct Channel {
        std::string Id, Name, Description;
    };
    static void Schedule(const std::string& id, const Channel& channel, Notification notification);
    static void CancelSpecific(const std::string& id);
    static void CancelAllScheduled();
    static void ClearDelivered();

    static int NumberOf(const std::string& id);  ///< The same in every run.
};

}  // namespace game
