// What a player hears while he is away, and what others may see of him.
#include "engine/core/Text.h"
#include "engine/platform/Clock.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/services/StandIns.h"
#include "engine/scene/SceneObject.h"
#include "game/online/notifications/MobileNotificationManager.h"
#include "game/online/notifications/NotificationService.h"
#include "game/online/presence/DiscordPresenceManager.h"
#include "game/rewards/DailyLoginReward.h"
#include "game/session/GameLoadManager.h"
#include "tests/Journal.h"

#include <gtest/gtest.h>

#include <set>

using namespace game;

namespace {

// Sets the clock to a late evening, lets the notification manager make its plan, and reads from
// the platform's list what would be written to the player and when. A second test steers a game
// session by hand and checks the line that his friends see. The moments are local time, because
// the hours of day and night are those of the player. The plan is made as the manager starts, so
// the clock has to be set before the manager exists.
engine::Moment At(int day, int hour, int minute) {
    return engine::Moment::Of({2030, 5, day, hour, minute}, engine::Zone::Local);
}

class Away : public testing::Test {
protected:
    Away() {
        engine::Preferences::DeleteAll();
        // Eight minutes before midnight: the day is over, so whatever is planned for soon has to
        // move to the next morning.
        engine::Clock::Set(At(1, 23, 52));
        Manager = engine::NewObject("notifications")->Add<MobileNotificationManager>();
        RunFrames(5);
    }
    ~Away() override {
        DestroyNow(Manager->Object());
        // The list is static and does not go with the manager.
        StandIns::ScheduledNotifications.clear();
        engine::Clock::FollowSystem();
    }
    // Null when nothing is planned under that id. The pointer leads into the list itself, so it is
    // good only until that entry is taken out.
    static const engine::Notification* Find(const char* id) {
        const auto found = StandIns::ScheduledNotifications.find(NotificationService::NumberOf(id));
        return found == StandIns::ScheduledNotifications.end() ? nullptr : &found->second.What;
    }

    Ref<MobileNotificationManager> Manager;
};

}  // namespace

TEST_F(Away, TheCityWritesByDay) {
    // A reference, not a copy: the counts further down see what the later calls add or replace.
    const auto& planned = StandIns::ScheduledNotifications;
    ASSERT_GT(planned.size(), 10u);
    EXPECT_LE(planned.size(), 23u);
    for (const auto& [id, waiting] : planned) {
        const engine::Date time = waiting.What.FireTime.In(engine::Zone::Local);
        // From 9:00 to 21:59, in the player's own time.
        EXPECT_TRUE(time.Hour >= 9 && time.Hour <= 21) << waiting.What.FireTime.Write();
        EXPECT_LE(waiting.What.FireTime, At(9, 0, 0));
        EXPECT_FALSE(waiting.What.Title.empty() || waiting.What.Text.empty());
    }
    // This has to stop the test, because the next line follows the pointer without looking.
    ASSERT_TRUE(Find("retention_0") && Find("daily_reward_3"));
    EXPECT_EQ(Find("retention_0")->FireTime.In(engine::Zone::Local).Hour, 10);

    Manager->ScheduleComeback();
    const size_t count = planned.size();
    Manager->ScheduleComeback();
    EXPECT_EQ(planned.size(), count) << "it takes the place of the earlier one";
    // 240 s after 23:52 is 23:56, deep in the night, so this one is not moved into the day. Two
    // seconds are slack.
    EXPECT_NEAR(Find("come_back")->FireTime - At(1, 23, 52), 240, 2) << "also at night: he was just here";
    Manager->ResetAllNotifications();
    EXPECT_FALSE(Find("come_back"));

    // Too early goes to ten on the same day and too late to ten on the next, and the minutes stay:
    // 8:15 becomes 10:15, and 22:05 becomes 10:05. 21:59 is still day and is left alone.
    const std::pair<engine::Moment, engine::Moment> times[] = {
        {At(1, 8, 15), At(1, 10, 15)}, {At(1, 22, 5), At(2, 10, 5)}, {At(1, 21, 59), At(1, 21, 59)}};
    for (const auto& [time, moved] : times) EXPECT_EQ(Manager->InDaytime(time), moved) << time.Write();
}

TEST_F(Away, FriendsSeeWhatHeDoes) {
    const auto presence = engine::NewObject("presence")->Add<DiscordPresenceManager>();
    EXPECT_EQ(presence->Describe(), "In the Menus");
    const auto session = engine::NewObject("session")->Add<GameLoadManager>();
    session->SetEnabled(false);  // the test says how it goes
    session->FreeMode = true;
    session->State = SessionState::FreeRoam;
    // About two seconds, so that the presence has looked at the session again.
    RunFrames(21);
    EXPECT_EQ(presence->Describe(), "Free Mode · Free Roaming");
    const int64_t since = presence->LastBuilt().StartTimestamp;
    session->FreeMode = false;
    session->State = SessionState::Story;
    RunFrames(21);
    EXPECT_EQ(presence->Describe(), "Story Mode · Chapter 1");
    const int64_t begun = presence->LastBuilt().StartTimestamp;
    // Going from free mode to the story starts the shown time anew, while finishing the story
    // further down keeps it running.
    EXPECT_GT(begun, since);
    session->State = SessionState::StoryComplete;
    RunFrames(21);
    EXPECT_EQ(presence->Describe(), "Story Mode · Story Complete");
    EXPECT_EQ(presence->LastBuilt().StartTimestamp, begun);
    // Of the 200 letters 128 are left, quotes are escaped, and the é goes through unchanged.
    const DiscordActivity activity{.Details = std::string(200, 'x'), .State = "\"é\"", .StartTimestamp = 5};
    EXPECT_EQ(activity.ToPayload(7, "n"),
              engine::Concat(R"({"cmd":"SET_ACTIVITY","nonce":"n","args":{"pid":7,"activity":{"details":")",
                             std::string(128, 'x'), R"(","state":"\"é\"","timestamps":{"start":5}}}})"));
    DestroyNow(session->Object());
    DestroyNow(presence->Object());
}
