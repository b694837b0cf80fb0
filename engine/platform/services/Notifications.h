#pragma once
#include "engine/platform/Clock.h"
#include "engine/platform/services/Service.h"

#include <string>

namespace engine {

enum class NotificationImportance { Low, Default, High };

struct NotificationChannel {
    std::string Id, Name, Description;
    NotificationImportance Importance = NotificationImportance::Default;
    bool ShowsBadge = true, HasLights = true, Vibrates = true;
    bool IsPrivate = false;  ///< Its texts don't show on a locked screen.
};

struct Notification {
    std::string Title, Text;
    Moment FireTime;
    std::string Group;
    bool IsGroupSummary = false, ClosesWhenTapped = false;
    std::string SmallIcon, LargeIcon;  ///< Names of pictures of the program; may be empty.
};

/// Messages that the system shows at a later time, also when the game does not run.
class Notifications : public Service<Notifications> {
public:
    virtual bool IsPermitted() const = 0;
    virtual void RequestPermission() = 0;  ///< Look at `IsPermitted` in later frames.

    virtual void RegisterChannel(const NotificationChannel& channel) = 0;
    /// Takes the place of one with the same number.
    virtual void Schedule(const std::string& channel, int id, const Notification& notification) = 0;
    virtual void Cancel(int id) = 0;
    virtual void CancelAllScheduled() = 0;
    virtual void ClearDelivered() = 0;

    virtual void ShowDue() {}  ///< Called by the driver all the time, also while the game rests.

    static std::unique_ptr<Notifications> MakeStandIn();
};

}  // namespace engine
