// Who greets him when he comes back, one after the other: what lies on the wall, a letter from across the street, the
// news. The story comes first.
#include "content/scenes/menu/MenuScene.h"
#include "content/scenes/menu/gifts/PaperPlane.h"
#include "content/texts/Texts.h"
#include "engine/input/Script.h"
#include "game/menus/CrossPromotion.h"
#include "game/menus/MainMenuManager.h"
#include "game/menus/MenuPopupQueue.h"
#include "game/online/Backend.h"
#include "game/online/cloud/AuthManager.h"
#include "game/rewards/CalendarDay.h"
#include "game/rewards/DailyLoginReward.h"
#include "game/rewards/LucyDraw.h"
#include "game/session/progress/ProgressStore.h"

namespace content {

using namespace engine;
using game::CalendarDay, game::DailyLoginReward, game::LucyDraw, game::MainMenuManager, game::MenuPopupQueue,
    game::MenuScreen;

namespace {

/// Whoever hasn't finished its first chapter has come for the story.
bool KnowsTheStory() {
    // Chapters 0 and 1 of quest 0 answer no, 2 and later ones yes.
    constexpr int Second = 2;
    return game::ProgressStore::GetMainQuest(0).CurrentChapter >= Second;
}

class Greetings : public Component {
public:
    // PutGreetings sets it after Add has returned, so OnStarted itself doesn't touch it; the
    // lambdas there reach it through this when they are called.
    Ref<PaperPlane> Plane;

private:
    void OnStarted() override {
        // Called by this name, the letter goes out without the conditions of the queue entry below
        // and without marking the day.
        Script::Offer("letter", {this, &Greetings::SendLetter});
        MenuPopupQueue::Enqueue(
            {.Id = "gifts",
             .Priority = DailyLoginReward::Instance()->AutoOpenPriority,
             .CanShow =
                 [] {
            const Ref<DailyLoginReward> gifts = DailyLoginReward::Instance();
            // A waiting reward isn't enough: whoever has turned the greeting off with the button
            // of GreetsOrNot isn't led there.
            return gifts->HasPendingReward() && gifts->OpensByItself();
             },
             .Show = [] { MainMenuManager::Instance()->OpenDailyRewards(); },
             .IsBusy = [] { return MainMenuManager::Instance()->CurrentScreen() == MenuScreen::DailyRewards; }});
        MenuPopupQueue::Enqueue({.Id = "draw",
                                 .Priority = 50,
                                 .CanShow =
                                     [] {
            const Ref<LucyDraw> draw = LucyDraw::Instance();  // who has its suit knows the way
            // Today's date under WroteKey means that the letter has already been sent today;
            // tomorrow it may come again, as long as there is a free draw and the grand prize is
            // unclaimed.
            return draw->HasFreeDraw() && !draw->GrandPrizeClaimed() &&
                   CalendarDay::Stored(WroteKey) != CalendarDay::Today();
                                 },
                                 .Show =
                                     [this] {
            // Stored before the plane sets off, so a letter that he puts off, or leaves behind in
            // mid-flight, counts for today as well.
            CalendarDay::Store(WroteKey, CalendarDay::Today());
            SendLetter();
                                 },
                                .IsBusy = [this] { return Plane->IsHere(); }});
    }
    void OnFrame() override {
        if (KnowsTheStory()) return;
        // Repeated each frame until the chapter is reached, since an entry may join the queue
        // after this component has started.
        for (const char* other : {"gifts", "draw", "notice", "promotion"}) MenuPopupQueue::Cancel(other);
    }
    void SendLetter() {
        Plane->Send({.From = Say("letter/draw/from"),
                     .Words = Say("letter/draw"),
                     .Yes = Say("letter/draw/yes"),
                     .OnYes = {MainMenuManager::Instance(), &MainMenuManager::OpenLuckyDraw}});
    }

    static constexpr const char* WroteKey = "_LetterFromAcross";  // one a day is enough
};

}  // namespace

/// Who plays on one machine only hears of the cloud, if there is one.
static void PutPromotions(const Ref<PaperPlane>& plane) {
    // Captures the plane by value: the lambdas are kept in OtherPromotions and outlive the
    // reference that this function was given.
    const auto tellOfCloud = [plane] {
        plane->Send({.From = Say("cloud/title"),
                     .Words = Say("letter/cloud"),
                     .Yes = Say("cloud/sign_in"),
                     .OnYes = {MainMenuManager::Instance(), &MainMenuManager::OpenLoginPage}});
    };
    NewObject("Promotions")->Add<game::CrossPromotion>()->OtherPromotions = {
        {.Id = "cloud",
         .CanShow = [] { return !game::Backend::IsInside() && !game::AuthManager::Instance()->LoggedIn(); },
         .Show = tellOfCloud,
         .IsBusy = [plane] { return plane && plane->IsHere(); }}};
}

void PutGreetings() {
    // One plane carries both the letter about the draw and the one about the cloud, so IsHere
    // tells either entry that the other's letter is still flying or open.
    const Ref<PaperPlane> plane = PaperPlane::Put();
    NewObject("Greetings")->Add<Greetings>()->Plane = plane;
    PutPromotions(plane);
}

}  // namespace content
