/*
 * Declares what builds the notification texts; their type stays incomplete here.
 */
#pragma once
#include <memory>

namespace game {
class VyrnNotificationText;
}

namespace content {

std::shared_ptr<game::VyrnNotificationText> MakeNotifications();

}  // namespace content
