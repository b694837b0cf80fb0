// What a short film is worth in play: breath without end, a suit for a while, a second life.
#include "content/advertising/ShortFilm.h"
#include "content/interface/Pieces.h"
#include "content/interface/Screens.h"
#include "content/interface/hud/Hud.h"
#include "content/previews/Previews.h"
#include "content/texts/Texts.h"
#include "engine/input/Script.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/foundation/Controls.h"
#include "game/online/ads/GameplayAd.h"
#include "game/online/ads/TavroAdUnit.h"
#include "game/pause/PauseMenuManager.h"

namespace content {

using namespace engine;
using game::GameplayAd;

static Ref<game::TavroRewardedAd> PutUnit(SceneObject& offers, const char* id) {
    const auto unit = NewObject(id, Ref<SceneObject>(&offers))->Add<game::TavroRewardedAd>();
    unit->AdUnitId = id;
    return unit;
}

static void PutEnergyOffer(const Panel& screen, GameplayAd& offers) {
    const Panel panel = screen.Group("Energy", {});
    offers.UE_Panel = panel.Add<CanvasGroup>();
    panel.Veil(0.5f);
    const Panel card = panel.Group("Card", {C, 0, 0, 1180, 560});
    card.Plate("Back", {}, Solid);
    PutCape(card);
    offers.UE_Preview = card.Picture("Film", {TL, 84, 56, 480, 270}, nullptr);
    offers.UE_Clip = Preview("turbo");
    const Panel words = card.Group("Words", {TL, 610, 50, 500, 290});
    words.Text("Title", {TL, 0, 0, 500, 120}, Say("offer/energy"), type::Heading,
               {.Lines = 2, .Height = VerticalAlign::Top});
    words.Text("Words", {TL, 0, 130, 500, 150}, Say("offer/energy/text"), type::Body,
               {.Color = Glove.WithAlpha(0.85f), .Lines = 3, .Height = VerticalAlign::Top});
    const Panel buttons = card.Row("Buttons", {B, 0, 56, Fit, 84}, {.Spacing = 20});
    offers.UE_Back = PutButton(buttons, "No", {C, 0, 0, 480, 84}, Say("offer/no"));
    offers.UE_Back->Shortcut = game::Controls::Back;
    offers.UE_WatchAd = PutButton(buttons, "Film", {C, 0, 0, 480, 84}, Say("offer/yes"), "play");
}

static void PutTimeLeft(const Ref<SceneObject>& root, GameplayAd& offers) {
    const Panel screen = Panel::Screen("Energy left", int(Order::Bars), root);
    const Panel row = screen.Row("Time", {TL, 560, 78, Fit, 52}, {.Padding = {20, 22}, .Spacing = 8});
    row.Add<Plate>()->Color = Glass;
    row.Icon("Icon", {C, 0, 0, 30, 30}, "bolt", Gold);
    offers.UE_Timer = row.Text("Left", {C, 0, 0, Fit, 52}, "", type::Label);
    offers.UE_TimerPanel = row.Object();
    row.Object()->SetActive(false);
}

void PutOffers(game::PauseMenuManager& pause) {
    AddAds();
    const Ref<SceneObject> root = NewObject("Offers");
    const Panel screen = Panel::Screen("Screen", int(Order::HeroPowers), root);
    const auto offers = root->Add<GameplayAd>();
    PutEnergyOffer(screen, *offers);
    PutTimeLeft(root, *offers);
    offers->UE_RewardedAd = PutUnit(*root, "energy");
    offers->ST_RewardedAd = PutUnit(*root, "suit");
    offers->Revive_RewardedAd = PutUnit(*root, "revive");
    offers->ST_OutfitMenu = pause.outfitMenu;
    Script::Offer("energy offer", {offers, &GameplayAd::OpenUnlimitedEnergy});
}

}  // namespace content
