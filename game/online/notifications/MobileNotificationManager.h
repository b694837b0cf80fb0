#pragma once
#include "engine/platform/Clock.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"
#include "game/rewards/LucyDraw.h"

#include <string>
#include <vector>

namespace game {

struct NotificationLines;

/// Plans what the player hears of the city while he is away, and never at night: a word soon after he has left, some
/// over the next days, and that a gift waits. Whenever he is there, all of it is planned anew. The first one stays for
/// the whole run.
class MobileNotificationManager : public Component, public OnlyOne<MobileNotificationManager> {
public:
    bool DebugLog = false;
    bool RequestPermissionOnStart = true;
    float ComebackMinutes = 4;
    int RetentionDays = 7, MaxRetentionNotifications = 20;
    int RewardReminderDays = 3;
    std::vector<std::string> LuckyDrawBoardKeys{LucyDraw::DefaultBoardKey};
    int ReputationThreshold = 250;                            ///< From here on he is a hero, or the opposite below 0.
    int EarliestHour = 9, LatestHour = 21, MorningHour = 10;  ///< Outside of them it waits for the morning.

    void ResetAllNotifications();
    void ScheduleComeback();
    Moment InDaytime(Moment moment) const;

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnBackground(bool inBackground);

    Routine AskAndPlan();
    void ScheduleRetention();
    void ScheduleRewardReminders();
    void Plan(const std::string& id, NotificationLines& lines, Moment at) const;
};

}  // namespace game
