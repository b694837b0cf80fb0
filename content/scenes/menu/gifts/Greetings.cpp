// Who greets him when he comes back: what lies on the wall, else a letter from across the street. One is enough, and
// the story comes first.
#include "content/scenes/menu/MenuScene.h"
#include "content/scenes/menu/gifts/PaperPlane.h"
#include "content/texts/Texts.h"
#include "engine/input/Script.h"
#include "game/menus/CrossPromotion.h"
#include "game/menus/MainMenuManager.h"
#include "game/menus/MenuPopupQueue.h"
#include "game/online/cloud/AuthManager.h"
#include "game/rewards/DailyLoginReward.h"
#include "game/rewards/LucyDraw.h"
#include "game/session/progress/ProgressStore.h"

namespace content {

using namespace engine;
using game::DailyLoginReward, game::LucyDraw, game::MainMenuManager, game::MenuPopupQueue, game::MenuScreen;

namespace {

/// Whoever hasn't finished its first chapter has come for the story.
bool KnowsTheStory() {
    constexpr int Second = 2;
    return game::ProgressStore::GetMainQuest(0).CurrentChapter >= Second;
}

class Greetings : public Component {
public:
    Ref<PaperPlane> Plane;
    bool HasGreeted() const { return _greeted; }

private:
    void OnStarted() override {
        Script::Offer("letter", {this, &Greetings::SendLetter});
        if (!KnowsTheStory()) return;
        MenuPopupQueue::Enqueue(
            {.Id = "gifts",
             .Priority = DailyLoginReward::Instance()->AutoOpenPriority,
             .CanShow =
                 [] {
            const Ref<DailyLoginReward> gifts = DailyLoginReward::Instance();
            return gifts->HasPendingReward() && gifts->OpensByItself();
             },
             .Show = [this] { ShowGifts(); },
             .IsBusy = [] { return MainMenuManager::Instance()->CurrentScreen() == MenuScreen::DailyRewards; }});
        MenuPopupQueue::Enqueue({.Id = "draw",
                                 .Priority = 50,
                                 .CanShow = [this] { return !_greeted && LucyDraw::Instance()->HasFreeDraw(); },
                                 .Show = [this] { SendLetter(); },
                                 .IsBusy = [this] { return Plane->IsHere(); }});
    }
    void ShowGifts() {
        _greeted = true;
        MainMenuManager::Instance()->OpenDailyRewards();
    }
    void SendLetter() {
        _greeted = true;
        Plane->Send({.From = Say("letter/draw/from"),
                     .Words = Say("letter/draw"),
                     .Yes = Say("letter/draw/yes"),
                     .OnYes = {MainMenuManager::Instance(), &MainMenuManager::OpenLuckyDraw}});
    }

    bool _greeted = false;
};

}  // namespace

/// Who plays on one machine only hears of the cloud.
static void PutPromotions(const Ref<PaperPlane>& plane, const Ref<Greetings>& greetings) {
    const auto tellOfCloud = [plane] {
        plane->Send({.From = Say("cloud/title"),
                     .Words = Say("letter/cloud"),
                     .Yes = Say("cloud/sign_in"),
                     .OnYes = {MainMenuManager::Instance(), &MainMenuManager::OpenLoginPage}});
    };
    NewObject("Promotions")->Add<game::CrossPromotion>()->OtherPromotions = {
        {.Id = "cloud",
         .CanShow =
             [greetings] {
        return KnowsTheStory() && !greetings->HasGreeted() && !game::AuthManager::Instance()->LoggedIn();
         },
         .Show = tellOfCloud,
         .IsBusy = [plane] { return plane && plane->IsHere(); }}};
}

void PutGreetings() {
    const Ref<PaperPlane> plane = PaperPlane::Put();
    const auto greetings = NewObject("Greetings")->Add<Greetings>();
    greetings->Plane = plane;
    PutPromotions(plane, greetings);
}

}  // namespace content
