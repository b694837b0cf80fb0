#include "content/scenes/menu/gifts/SuitPrize.h"

#include "content/interface/Arrives.h"
#include "content/interface/Confetti.h"
#include "content/scenes/menu/MenuHero.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/texts/Texts.h"
#include "game/foundation/Controls.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/suits/SuitData.h"
#include "game/hero/suits/SuitEquip.h"
#include "game/menus/MainMenuManager.h"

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
        if (Hero && Hero->EquippedSuit != SuitEquip::SavedSuit()) Hero->EquipSaved();
    }
};

}  // namespace

void SuitPrize::Show(const std::shared_ptr<game::SuitData>& suit, const std::shared_ptr<game::Sentence>& from) {
    _suit = suit;
    From->SetSentence(from);
    Name->SetSentence(suit->Name);
    About->SetSentence(suit->Description);
    Hero->Equip(suit);
    game::AudioPlayer::PlayAudio("Interface", "Gift", 3);
    MainMenuManager::Instance()->SetScreen(MenuScreen::Prize);
}

void SuitPrize::Wear() {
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
    const Panel words = Arrives::Put(page, "Words", {L, 150, -20, 900, 640}, 0.1f);
    prize->From = Localized(words.Text("From", {TL, 4, 0, 860, 48}, "", type::Label, {.Color = Gold}));
    prize->Name = Localized(words.Text("Name", {TL, 0, 50, 860, 124}, "", type::Title));
    prize->About = Localized(
        words.Text("About", {TL, 4, 186, 760, 96}, "", type::Body, {.Lines = 2, .Height = VerticalAlign::Top}));
    const Panel lines = Menu(words, {TL, 0, 330, 900, 200});
    MenuLine(lines, "Wear", Say("suit/wear"))->OnClick.Wire(prize.Raw(), &SuitPrize::Wear);
    MenuLine(lines, "Keep", Say("prize/keep"))->OnClick.Wire(prize.Raw(), &SuitPrize::KeepOld);
    PutConfetti(page, "Confetti", {R, 520, 40, 10, 10})->PlaysWhenEnabled = true;
    PutPrompts(page, std::array{Prompt{game::Controls::Confirm, Say("ui/choose")}});
}

}  // namespace content
