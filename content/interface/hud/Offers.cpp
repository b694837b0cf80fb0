// What a short film is worth in play: breath without end, a suit for a while, a second life.
#include "content/interface/Pieces.h"
#include "content/interface/Screens.h"
#include "content/interface/hud/Hud.h"
#include "content/previews/Previews.h"
#include "content/texts/Texts.h"
#include "engine/input/Script.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/foundation/Controls.h"
#include "game/hud/GameplayHUD.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/online/ads/GameplayAd.h"
#include "game/online/ads/TavroAdUnit.h"
#include "game/pause/PauseMenuManager.h"
#include "game/session/progress/VariablePass.h"

namespace content {

using namespace engine;
using game::GameplayAd;

static Ref<game::TavroRewardedAd> PutUnit(SceneObject& offers, const char* id) {
    const auto unit = NewObject(id, Ref<SceneObject>(&offers))->Add<game::TavroRewardedAd>();
    unit->AdUnitId = id;
    return unit;
}

namespace {

/// The offer, until he has taken it.
class EnergyWords : public Component {
public:
    Ref<game::LocalizedGlyvex> Title, Words, Leave;

private:
    void OnFrame() override {
        const int given = game::VariablePass::UNLIMITED_ENERGY();
        if (std::exchange(_given, given) == given) return;
        Title->SetSentence(Say(given ? "offer/given" : "offer/energy"));
        Words->SetSentence(Say(given ? "offer/given/text" : "offer/energy/text"));
        Leave->SetSentence(Say(given ? "offer/go" : "offer/no"));
    }

    int _given = -1;
};

}  // namespace

static void PutEnergyOffer(const Panel& screen, GameplayAd& offers) {
    const Panel panel = screen.Group("Energy", {});
    offers.UE_Panel = panel.Add<CanvasGroup>();
    offers.UE_AutoOpenMinDrains = 6, offers.UE_AutoOpenMaxDrains = 10;  // it stops play, so it is for who flies much
    panel.Veil(0.5f);
    const Panel card = panel.Group("Card", {C, 0, 0, 1180, 560});
    card.Plate("Back", {}, Solid);
    PutCape(card);
    offers.UE_Preview = card.Picture("Film", {TL, 84, 56, 480, 270}, nullptr);
    offers.UE_Clip = Preview("turbo");
    const Panel words = card.Column("Words", {TL, 610, 50, 500, 290}, {.Spacing = 16, .Stretches = true});
    const auto says = card.Add<EnergyWords>();
    says->Title = Localized(words.Text("Title", {C, 0, 0, Fit, Fit}, "", type::Heading, {.Lines = 2}));
    says->Words = Localized(
        words.Text("Words", {C, 0, 0, Fit, Fit}, "", type::Body, {.Color = Glove.WithAlpha(0.85f), .Lines = 3}));
    const Panel buttons = card.Row("Buttons", {B, 0, 56, Fit, 84}, {.Spacing = 20});
    offers.UE_Back = PutButton(buttons, "No", {C, 0, 0, 480, 84}, Say("offer/no"));
    offers.UE_Back->Shortcut = game::Controls::Back;
    says->Leave = offers.UE_Back->Object()->FirstInChildren<game::LocalizedGlyvex>(true);
    offers.UE_WatchAd = PutButton(buttons, "Film", {C, 0, 0, 480, 84}, Say("offer/yes"), "play");
}

/// Below the hero's bars, and gone with them.
static void PutTimeLeft(const game::GameplayHUD& hud, GameplayAd& offers) {
    const Panel bars(hud.QuestTopBar->Parent());
    const Panel row = bars.Row("Energy left", {TL, 34, 142, Fit, 52}, {.Padding = {20, 22}, .Spacing = 8});
    row.Add<Plate>()->Color = Glass;
    row.Icon("Icon", {C, 0, 0, 30, 30}, "bolt", Gold);
    offers.UE_Timer = row.Text("Left", {C, 0, 0, Fit, 52}, "", type::Label);
    offers.UE_TimerPanel = row.Object();
    row.Object()->SetActive(false);
}

void PutOffers(game::GameplayHUD& hud, game::PauseMenuManager& pause) {
    const Ref<SceneObject> root = NewObject("Offers");
    const Panel screen = Panel::Screen("Screen", int(Order::HeroPowers), root);
    const auto offers = root->Add<GameplayAd>();
    PutEnergyOffer(screen, *offers);
    PutTimeLeft(hud, *offers);
    offers->UE_RewardedAd = PutUnit(*root, "energy");
    offers->ST_RewardedAd = PutUnit(*root, "suit");
    offers->Revive_RewardedAd = PutUnit(*root, "revive");
    offers->ST_OutfitMenu = pause.outfitMenu;
    Script::Offer("energy offer", {offers, &GameplayAd::OpenUnlimitedEnergy});
}

}  // namespace content
