/*
 * Puts ads, notifications and presence into a scene: the first two only where there is none yet,
 * so that repeated calls don't double them, the presence with every call.
 */
#include "content/scenes/Services.h"

#include "engine/scene/SceneObject.h"
#include "game/online/ads/AdsManager.h"
#include "game/online/notifications/MobileNotificationManager.h"
#include "game/online/presence/DiscordPresenceManager.h"

namespace content {

using engine::NewObject;

void AddServices() {
    if (!game::AdsManager::Instance()) NewObject("Ads")->Add<game::AdsManager>()->AppKey = "vantrel";
    if (!game::MobileNotificationManager::Instance())
        NewObject("Notifications")->Add<game::MobileNotificationManager>();
    NewObject("Presence")->Add<game::DiscordPresenceManager>();
}

}  // namespace content
