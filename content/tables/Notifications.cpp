// What the city writes to a player who isn't there. It has the senders of his gifts.
#include "content/tables/Notifications.h"

#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "game/online/notifications/VyrnNotificationText.h"

namespace content {

// The sender is a whole key, as the same names sign gifts and letters, while messages are keys
// below "notify/": "hero/2" becomes "notify/hero/2". A key without a text is logged by `Say` and
// shows as the key itself.
static game::NotificationLines From(std::string_view sender, std::initializer_list<const char*> messages) {
    game::NotificationLines lines;
    lines.Title = Say(sender);
    for (const char* message : messages) lines.Messages.push_back(Say(engine::Concat("notify/", message)));
    return lines;
}

std::shared_ptr<game::VyrnNotificationText> MakeNotifications() {
    const auto texts = std::make_shared<game::VyrnNotificationText>();
    texts->Comeback = From("gifts/from/2", {"comeback"});
    texts->DailyReward = From("gifts/title", {"gift"});
    texts->LuckyDraw = From("letter/draw/from", {"draw"});
    // These two are the same for each length of absence; only the first set of lines changes with
    // it.
    const game::NotificationLines hero = From("gifts/from/6", {"hero", "hero/2", "hero/3"}),
                                  villain = From("notice/paper", {"villain", "villain/2", "villain/3"});
    // The three are told apart by place alone: the lines for this absence, then the hero's, then
    // the villain's.
    texts->EarlyAbsence = {From("gifts/from/3", {"early", "early/2", "early/3"}), hero, villain};
    texts->MidAbsence = {From("gifts/from/4", {"mid", "mid/2"}), hero, villain};
    texts->LateAbsence = {From("gifts/from/1", {"late"}), hero, villain};
    texts->LongAbsence = {From("gifts/given", {"long"}), hero, villain};
    return texts;
}

}  // namespace content
