/*
 * Keeps notifications under names while the platform gets numbers. Schedule sees to the channel
 * first, then hands the notification over under the number NumberOf makes of its name;
 * CancelSpecific makes the same number again, so the name is all a caller needs to withdraw it.
 */
#include "game/online/notifications/NotificationService.h"

#include "engine/core/Log.h"

#include <set>

namespace game {

/// Two sums that take the letters in turn. Ids are plain ASCII.
int NotificationService::NumberOf(const std::string& id) {
    uint32_t lanes[2]{5381, 5381};
    // Letters at even places go into the first sum, those at odd places into the second: "ab"
    // leaves 177604 and 177607. Unsigned sums wrap, so long names are no trouble.
    for (size_t i = 0; i < id.size() && id[i]; ++i) lanes[i % 2] = (lanes[i % 2] * 33) ^ uint8_t(id[i]);
    return int(lanes[0] + lanes[1] * 1'566'083'941u);
}

void NotificationService::Schedule(const std::string& id, const Channel& channel, Notification notification) {
    static std::set<std::string> registered;
    // insert says whether the id is new, so a channel is registered once per run; a different name
    // under the same id changes nothing afterwards.
    if (registered.insert(channel.Id).second)
        Notifications::Get().RegisterChannel({.Id = channel.Id,
                                              .Name = channel.Name,
                                              .Description = channel.Description,
                                              .Importance = NotificationImportance::High,
                                              .ShowsBadge = false,
                                              .HasLights = false,
                                              .Vibrates = false,
                                              .IsPrivate = true});
    notification.Group = channel.Id;
    notification.IsGroupSummary = notification.ClosesWhenTapped = true;
    Notifications::Get().Schedule(channel.Id, NumberOf(id), notification);
}

void NotificationService::CancelSpecific(const std::string& id) { Notifications::Get().Cancel(NumberOf(id)); }
void NotificationService::CancelAllScheduled() { Notifications::Get().CancelAllScheduled(); }
void NotificationService::ClearDelivered() { Notifications::Get().ClearDelivered(); }

}  // namespace game
