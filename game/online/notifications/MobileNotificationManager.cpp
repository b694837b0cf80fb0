/*
 * Plans the local notifications that call the player back. Each time the game starts or comes to
 * the foreground, everything planned is dropped and a new series of retention and reward reminders
 * is made from the present moment; when it goes to the background or quits, one more is added for
 * the near future. These all go through Plan, which picks the language and hands them to
 * NotificationService. Without texts in the catalogue nothing is planned.
 */
#include "game/online/notifications/MobileNotificationManager.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/TextSlices.h"
#include "engine/core/Time.h"
#include "engine/scene/Application.h"
#include "engine/scene/SceneObject.h"
#include "game/language/LanguageManager.h"
#include "game/online/notifications/NotificationService.h"
#include "game/online/notifications/VyrnNotificationText.h"
#include "game/rewards/DailyLoginReward.h"
#include "game/session/catalogue/VyrnResource.h"
#include "game/session/progress/ProgressStore.h"

#include <algorithm>

namespace game {

namespace {

constexpr double Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;
constexpr float PermissionPatience = 10;  // seconds

std::shared_ptr<VyrnNotificationText> Texts() {
    const Ref<VyrnResource> catalogue = VyrnResource::Data();
    return catalogue ? catalogue->Notifications : nullptr;
}

/// The longer he is away, the rarer they come.
int HoursToNext(int day) {
    if (day <= 1) return Random::Range(4, 7);
    if (day <= 3) return Random::Range(8, 12);
    return day <= 5 ? Random::Range(12, 18) : Random::Range(20, 24);
}

}  // namespace

// ---- when ----

void MobileNotificationManager::OnCreated() {
    // A second manager removes itself; the first one lives on through changes of scene. OnStarted
    // checks again, since a surplus one that subscribed would plan everything a second time.
    if (IsSurplus()) return Destroy(Object());
    Object()->KeepAcrossScenes();
}

void MobileNotificationManager::OnStarted() {
    if (Instance() != this) return;
    Application::OnBackground.Add(this, &MobileNotificationManager::OnBackground);
    Application::OnQuit.Add(this, &MobileNotificationManager::ScheduleComeback);
    StartRoutine(AskAndPlan());
}

// It waits at most 10 seconds for the player's answer and then plans in either case.
Routine MobileNotificationManager::AskAndPlan() {
    Notifications& system = Notifications::Get();
    if (RequestPermissionOnStart && !system.IsPermitted()) {
        system.RequestPermission();
        for (float waited = 0; !system.IsPermitted() && waited < PermissionPatience; waited += Time::UnscaledDelta())
            co_await NextFrame();
    }
    ResetAllNotifications();
}

void MobileNotificationManager::OnBackground(bool inBackground) {
    if (inBackground)
        ScheduleComeback();
    else
        ResetAllNotifications();
}

// Moves a moment outside the permitted hours to the next morning and keeps its minutes. With hours
// 9 to 21 and MorningHour 10, 23:40 becomes 10:40 on the following day and 05:15 becomes 10:15 on
// the same one; 21:59 stays, as the last hour counts in full.
Moment MobileNotificationManager::InDaytime(Moment moment) const {
    Date date = moment.In(Zone::Local);
    // Hours in the wrong order switch the rule off. That also protects the clamp below, which
    // needs its lower bound to be no greater than the upper.
    if (EarliestHour > LatestHour || (date.Hour >= EarliestHour && date.Hour <= LatestHour)) return moment;
    if (date.Hour > LatestHour) ++date.Day;
    date.Hour = std::clamp(MorningHour, EarliestHour, LatestHour);
    date.Second = 0;
    return Moment::Of(date, Zone::Local);
}

// ---- what ----

void MobileNotificationManager::ResetAllNotifications() {
    // Clearing comes first, since it would take the new ones along. It also removes the comeback
    // that was planned when the player left.
    NotificationService::ClearDelivered();
    NotificationService::CancelAllScheduled();
    ScheduleRetention();
    ScheduleRewardReminders();
}

void MobileNotificationManager::ScheduleRetention() {
    const std::shared_ptr<VyrnNotificationText> texts = Texts();
    if (!texts) return;
    const Moment now = Clock::Now(), end = now + RetentionDays * Day;
    // `now` stays fixed while `at` moves on, so `day` is the number of full days away: 100 hours
    // give 4, and the next one follows 12 to 18 hours later.
    Moment at = InDaytime(now + Random::Range(3, 5) * Hour);
    for (int i = 0; i < MaxRetentionNotifications && at <= end; ++i) {
        const int day = int((at - now) / Day);
        Plan(Concat("retention_", i), texts->Absence(day).Resolve(ProgressStore::Reputation(), ReputationThreshold),
             at);
        // The gap counts from the adjusted time, so one that was moved to the morning pushes the
        // later ones back as well.
        at = InDaytime(at + HoursToNext(day) * Hour);
    }
}

void MobileNotificationManager::ScheduleRewardReminders() {
    const std::shared_ptr<VyrnNotificationText> texts = Texts();
    if (!texts) return;
    // The draw is mentioned only to who has seen one of its boards. Then it gets the even days and
    // the daily reward the odd ones; otherwise the reward gets them all.
    const bool knowsDraw = std::ranges::any_of(LuckyDrawBoardKeys, LucyDraw::BoardSeen);
    for (int day = 1; day <= RewardReminderDays; ++day)
        Plan(Concat("daily_reward_", day), day % 2 == 0 && knowsDraw ? texts->LuckyDraw : texts->DailyReward,
             InDaytime(Clock::Now() + day * Day));
}

void MobileNotificationManager::ScheduleComeback() {
    const std::shared_ptr<VyrnNotificationText> texts = Texts();
    if (!texts) return;
    const bool drawWaits = std::ranges::any_of(LuckyDrawBoardKeys, [](const std::string& board) {
        return LucyDraw::BoardSeen(board) && LucyDraw::HasFreeDrawFor(board);
    });
    // A waiting reward goes before a free draw, and that before the general text. Lines that
    // aren't valid are passed over, so the next choice gets its turn.
    NotificationLines& lines = DailyLoginReward::RewardWaitingToday() && texts->DailyReward.IsValid()
                                   ? texts->DailyReward
                               : drawWaits && texts->LuckyDraw.IsValid() ? texts->LuckyDraw
                                                                         : texts->Comeback;
    // InDaytime is left out here: this one follows soon after the player was still there.
    Plan("come_back", lines, Clock::Now() + double(ComebackMinutes) * Minute);
}

// Lines that aren't valid, or have a blank title or message in this language, are dropped without
// a word. The title and message are taken once, so the log shows the very text that was scheduled.
void MobileNotificationManager::Plan(const std::string& id, NotificationLines& lines, Moment at) const {
    if (!lines.IsValid()) return;
    const Language language = LanguageManager::LoadLanguage();
    const std::string title = lines.GetTitle(language), message = lines.GetMessage(language);
    if (Trimmed(title).empty() || Trimmed(message).empty()) return;
    const auto name = [language](const std::shared_ptr<Sentence>& sentence, const char* otherwise) {
        const std::string text = sentence ? sentence->GetSentence(language) : std::string();
        return Trimmed(text).empty() ? std::string(otherwise) : text;
    };
    // Not checked for null, because the callers return early when there are no texts; a new caller
    // has to do the same.
    const std::shared_ptr<VyrnNotificationText> texts = Texts();
    NotificationService::Schedule(
        id, {"vantrel_main", name(texts->ChannelName, "Vantrel"), name(texts->ChannelDescription, "Vantrel")},
        {.Title = title, .Text = message, .FireTime = at, .SmallIcon = "small", .LargeIcon = "large"});
    if (DebugLog) Log::Info("notification ", id, " at ", at.Write(), ": ", message);
}

}  // namespace game
