/*
 * Turns what happens in the game into analytics events; design and progress events bear the mode
 * of the last session that began. Everything is sent through `Service`, which gives null until
 * analytics are initialised, so earlier events are dropped and not queued. Kills are the exception
 * to sending at once: they are summed in memory by gender, and `FlushKills` sends one event for
 * each sum that isn't 0. The runner calls it by timer, on going to the background and on quitting.
 */
#include "game/session/progress/VyrnAnalytics.h"

#include "engine/core/Enum.h"
#include "engine/core/Maths.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/platform/services/Analytics.h"
#include "engine/scene/Application.h"
#include "engine/scene/SceneObject.h"

#include <array>

namespace game {

namespace {

constexpr size_t LongestId = 64;
constexpr const char* Nameless = "unknown";

std::string CurrentMode = VyrnAnalytics::ModeMenus;
// Must have room for each value of `NPCGender`, because `FlushKills` uses them as indices without
// a check.
std::array<int, 5> KillsByGender{};  // by `NPCGender`, since the last flush
bool AnyKills = false;

/// None before analytics have begun.
Analytics* Service() {
    Analytics& service = Analytics::Get();
    return service.IsInitialised() ? &service : nullptr;
}

/// Letters, digits and a few signs; everything else becomes a line.
std::string Sanitised(std::string_view id) {
    std::string result;
    for (const char c : id) {
        // In UTF-8 these bytes look like 10xxxxxx. Skipping them makes a two-byte letter such as é
        // one line instead of two.
        if ((c & 0xC0) == 0x80) continue;  // the rest of a letter that has begun
        if (result.size() == LongestId) break;
        const bool isPlain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
        // A colon is replaced too, so an id like "a:b" becomes "a_b" and can't add a part to an
        // event name that is joined by colons.
        result += isPlain || std::string_view(" _-.").find(c) != std::string_view::npos ? c : '_';
    }
    return result.empty() ? Nameless : result;
}

void Design(const std::string& name, std::optional<float> value = {}) {
    if (Analytics* const service = Service()) service->AddDesignEvent(name, value);
}

void Progress(Analytics::Progress what, std::string_view chapterId, std::optional<int> score = {}) {
    if (Analytics* const service = Service()) service->AddProgressEvent(what, CurrentMode, Sanitised(chapterId), score);
}

void Flow(Analytics::Flow flow, int amount, std::string_view itemType, std::string_view itemId) {
    // Amounts of 0 or less are not reported; the direction is told by `flow`, not by a sign.
    if (Analytics* const service = Service(); service && amount > 0)
        service->AddResourceEvent(flow, VyrnAnalytics::CurrencyCredits, amount, Sanitised(itemType), Sanitised(itemId));
}

}  // namespace

void VyrnAnalytics::Bootstrap() {
    // Once the service is initialised, a further call ends here and adds no second runner.
    if (Service()) return;
    const Ref<SceneObject> object = NewObject("Analytics");
    object->KeepAcrossScenes();
    object->Add<VyrnAnalyticsRunner>();
    Analytics::Get().Initialise();
}

const std::string& VyrnAnalytics::Mode() { return CurrentMode; }

// ---- sessions and chapters ----

void VyrnAnalytics::SessionStarted(bool freeMode, bool storyModePlus, int chapterIndex) {
    // Free mode wins when both flags are set. The mode is set first because the dimension and the
    // event below carry it.
    CurrentMode = freeMode ? ModeFreeMode : storyModePlus ? ModeStoryPlus : ModeStory;
    if (Analytics* const service = Service()) service->SetDimension(1, CurrentMode);
    Design(Concat("Session:", CurrentMode), freeMode ? 0.f : float(chapterIndex));
}

void VyrnAnalytics::StoryCompleted() { Design(Concat("StoryCompleted:", CurrentMode)); }

void VyrnAnalytics::ChapterStarted(std::string_view chapterId) { Progress(Analytics::Progress::Start, chapterId); }
void VyrnAnalytics::ChapterCompleted(std::string_view chapterId, float seconds) {
    // The score of a completed chapter is its time in whole seconds; that of a failed one is the
    // step.
    Progress(Analytics::Progress::Complete, chapterId, RoundToInt(seconds));
}
void VyrnAnalytics::ChapterFailed(std::string_view chapterId, int step) {
    Progress(Analytics::Progress::Fail, chapterId, step);
}
void VyrnAnalytics::ChapterStep(std::string_view chapterId, int step, float secondsInChapter) {
    Design(Concat("Step:", CurrentMode, ':', Sanitised(chapterId), ':', step), float(RoundToInt(secondsInChapter)));
}

// ---- side quests ----

void VyrnAnalytics::SideQuestEnded(SideQuestType quest, bool success, float seconds) {
    Design(Concat("SideQuest:", CurrentMode, ':', EnumName(quest), ':', success ? "Won" : "Lost"),
           float(RoundToInt(seconds)));
}

void VyrnAnalytics::SideQuestRescues(SideQuestType quest, int rescued, int lost) {
    // A count of 0 is still sent; only negative ones are left out, each independently of the
    // other.
    if (rescued >= 0) Design(Concat("Rescued:", CurrentMode, ':', EnumName(quest)), float(rescued));
    if (lost >= 0) Design(Concat("NotRescued:", CurrentMode, ':', EnumName(quest)), float(lost));
}

// ---- credits ----

void VyrnAnalytics::CreditsEarned(int amount, std::string_view itemType, std::string_view itemId) {
    Flow(Analytics::Flow::Source, amount, itemType, itemId);
}
void VyrnAnalytics::CreditsSpent(int amount, std::string_view itemType, std::string_view itemId) {
    Flow(Analytics::Flow::Sink, amount, itemType, itemId);
}

// ---- kills ----

void VyrnAnalytics::RecordKill(NPCGender gender) {
    // As size_t a negative value becomes huge, so one comparison guards both ends of the array.
    if (size_t(gender) >= KillsByGender.size()) return;
    ++KillsByGender[size_t(gender)];
    AnyKills = true;
}

void VyrnAnalytics::FlushKills() {
    // The flag and the counts are reset as they are read, so flushes may follow each other closely
    // without sending a kill twice.
    if (!std::exchange(AnyKills, false)) return;
    for (const NPCGender gender : EnumValues<NPCGender>())
        if (const int count = std::exchange(KillsByGender[size_t(gender)], 0))
            Design(Concat("Kills:", CurrentMode, ':', EnumName(gender)), float(count));
}

void VyrnAnalyticsRunner::OnCreated() {
    Application::OnBackground.Add(this, &VyrnAnalyticsRunner::OnBackground);
    // A static function, so unlike the handler above it needs no instance.
    Application::OnQuit.Add(&VyrnAnalytics::FlushKills);
}

void VyrnAnalyticsRunner::OnFrame() {
    // Unscaled time keeps the interval in real seconds, even when the game runs slower or stands
    // still.
    _timer += Time::UnscaledDelta();
    if (_timer < VyrnAnalytics::KillFlushInterval) return;
    _timer = 0;
    VyrnAnalytics::FlushKills();
}

void VyrnAnalyticsRunner::OnBackground(bool inBackground) {
    // Sent now because a program in the background may be ended without a regular quit.
    if (inBackground) VyrnAnalytics::FlushKills();
}

}  // namespace game
