/*
 * Puts a button among the days that switches the automatic opening of the gifts on and off. The
 * choice itself is kept by DailyLoginReward: a click flips it there, and the label is then written
 * anew from what it answers, so the words follow the setting.
 */
#include "content/scenes/menu/gifts/GreetsOrNot.h"

#include "content/interface/Pieces.h"
#include "content/texts/Texts.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/rewards/DailyLoginReward.h"

namespace content {

using namespace engine;
using game::DailyLoginReward;

namespace {

class GreetsOrNot : public Component {
    void OnStarted() override {
        Object()->Get<Button>()->OnClick.Add(this, &GreetsOrNot::Turn);
        // The button is made with the words for "on", whatever the setting; this corrects them at
        // the start.
        Show();
    }
    void Turn() {
        const Ref<DailyLoginReward> gifts = DailyLoginReward::Instance();
        gifts->SetAutoOpen(!gifts->OpensByItself());
        Show();
    }
    void Show() {
        const bool greets = DailyLoginReward::Instance()->OpensByItself();
        Object()->FirstInChildren<game::LocalizedText>(true)->SetSentence(
            Say(greets ? "gifts/greet_on" : "gifts/greet_off"));
    }
};

}  // namespace

void PutGreetsOrNot(const Panel& days) {
    const float below = IsNarrow() ? 190 : 130;  // the purse; the title, too, where that is near
    PutButton(days, "Greets", {TR, 64, below, 420, 60}, Say("gifts/greet_on"))->Object()->Add<GreetsOrNot>();
}

}  // namespace content
