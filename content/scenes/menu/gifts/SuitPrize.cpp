/*
 * Presents a suit the player has won. GoUp dresses the hero in it, turns the menu to the prize
 * page and waits until that can be seen; Wear and KeepOld are the two answers and both lead back
 * to the main menu. PutPrize builds the page and wires them. The suit is only tried on at first,
 * so a component on the page puts the saved one back if he leaves in another way.
 */
#include "content/scenes/menu/gifts/SuitPrize.h"

#include "content/interface/Confetti.h"
#include "content/scenes/menu/MenuHero.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/texts/Texts.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Routine.h"
#include "game/foundation/Controls.h"
#include "game/hero/suits/SuitData.h"
#include "game/hero/suits/SuitEquip.h"
#include "game/menus/MainMenuManager.h"
#include "game/rewards/DailyLoginReward.h"
#include "game/rewards/LucyDraw.h"
#include "game/rewards/Redeemer.h"
#include "game/rewards/RewardBox.h"

#include <algorithm>

namespace content {

using namespace engine;
using game::MainMenuManager, game::MenuScreen, game::SuitEquip;

namespace {

/// However he leaves the page, also by Esc: he wears what he has chosen, as in the city.
class BackInHisOwn : public Component {
public:
    Ref<SuitEquip> Hero;

private:
    void OnDisabled() override {
        // A suit that is only tried on differs from the saved one. Where the two agree, nothing is
        // put on again.
        if (Hero && Hero->EquippedSuit != SuitEquip::SavedSuit()) Hero->EquipSaved();
    }
};

}  // namespace

void SuitPrize::OnStarted() {
    // Three givers share one box, so all of them must exist when this starts.
    game::DailyLoginReward::Instance()->RewardPopup = Box;
    game::LucyDraw::Instance()->SuitPopup = game::Redeemer::Instance()->SuitPopup = Box;
}

Routine SuitPrize::GoUp(std::shared_ptr<game::SuitData> suit) {
    co_await RealSeconds(0.7);  // he looks into the parcel
    // Kept for Wear, which is called later by a button and gets no suit.
    _suit = suit;
    About->SetSentence(suit->Description);
    // Before the screen changes, so that he already wears it when the page appears.
    Hero->Equip(suit);
    MainMenuManager::Instance()->SetScreen(MenuScreen::Prize);
    // The routine holds the page itself and ends once it has begun to fade in, so whoever awaits
    // GoUp goes on only then.
    co_await Until([page = Page] { return page->Alpha > 0; });
}

void SuitPrize::Wear() {
    // The place in the list is the index. The suit must be the very object from AllSuits, as
    // pointers are compared; one that isn't there would give an index past the end.
    Hero->EquipByIndex(int(std::ranges::find(SuitEquip::AllSuits(), _suit) - SuitEquip::AllSuits().begin()));
    MainMenuManager::Instance()->OpenMainMenu();
}

void SuitPrize::KeepOld() {
    Hero->EquipSaved();
    MainMenuManager::Instance()->OpenMainMenu();
}

void PutPrize(const Panel& screen, MainMenuManager& menu, MenuHero& hero) {
    const Ref<SuitPrize> prize = NewObject("Prize")->Add<SuitPrize>();
    prize->Hero = hero.Suits;
    const auto [page, group] = PutMenuPage(screen, "Prize");
    menu.ExtraScreens.push_back({.Screen = MenuScreen::Prize, .CameraAnimation = "Menu", .Canvas = group});
    page.Add<BackInHisOwn>()->Hero = hero.Suits;
    page.Plate("Shade", {L, -120, 0, 1150, All}, {.Color = Ink.WithAlpha(0.88f), .Fade = {1, 0, 1, 1}});
    PutCape(page);
    prize->Page = group;

    const Panel words = page.Group("Words", {L, 150, -20, 900, 640});
    // Hidden from the start, while the page around it is shown by the menu. The texts are empty
    // too and get their sentences with each prize.
    words.Object()->SetActive(false);
    prize->Box = words.Object();
    const Ref<game::RewardBox> box = words.Add<game::RewardBox>();
    box->Headline = Localized(words.Text("From", {TL, 4, 0, 860, 48}, "", type::Label, {.Color = Gold}));
    box->Reward = Localized(words.Text("Name", {TL, 0, 50, 860, 124}, "", type::Title));
    prize->About = Localized(
        words.Text("About", {TL, 4, 186, 760, 96}, "", type::Body, {.Lines = 2, .Height = VerticalAlign::Top}));
    const Panel lines = Menu(words, {TL, 0, 330, 900, 200});
    const Ref<Button> wear = MenuLine(lines, "Wear", Say("suit/wear"));
    wear->OnClick.Wire(prize.Raw(), &SuitPrize::Wear);
    // The other line is handed to the box as its CloseButton; this one isn't, so it has to close
    // the box itself.
    wear->OnClick.Wire(box.Raw(), &game::RewardBox::Close);
    box->CloseButton = MenuLine(lines, "Keep", Say("prize/keep"));
    box->CloseButton->OnClick.Wire(prize.Raw(), &SuitPrize::KeepOld);
    box->Confetti = PutConfetti(page, "Confetti", {R, 520, 40, 10, 10});
    box->Sound = words.Add<AudioSource>();
    box->Sound->Resource = Resources::Load<Sound>("sounds/menu/win");
    PutPrompts(page, std::array{Prompt{game::Controls::Confirm, Say("ui/choose")}});
}

}  // namespace content
