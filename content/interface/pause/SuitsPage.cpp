// Suits at the left, the hero in one of them, and at the right what it is and how one gets it.
#include "content/Offered.h"
#include "content/interface/Arrives.h"
#include "content/interface/HeroStage.h"
#include "content/interface/Pieces.h"
#include "content/interface/pause/PauseMenu.h"
#include "content/texts/Texts.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Painter.h"
#include "game/hero/suits/SuitCustomRenderer.h"
#include "game/hero/suits/SuitData.h"
#include "game/hero/suits/SuitEquip.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/GenericUIComponent.h"
#include "game/pause/OutfitMenuManager.h"
#include "game/session/catalogue/VyrnResource.h"

#include <algorithm>

namespace content {

using namespace engine;

namespace {

/// Head and shoulders in the suit, and in the corner whether it is worn, for sale, or a reward.
class SuitTile : public Component {
public:
    Ref<CutPicture> Portrait;
    Ref<SceneObject> Worn, ForSale, Locked;

private:
    void OnStarted() override {
        _menu = Object()->InParents<game::OutfitMenuManager>();
        const auto& tiles = _menu->SuitButtons();
        _portraits = Object()->InParents<SuitPortraits>();
        // The tile knows its suit by its place in the menu's list, so it must be in SuitButtons()
        // before it starts. A tile that isn't found gets the length of the list as its index.
        _index = int(std::ranges::find(tiles, Ref<SceneObject>(Object())) - tiles.begin());
        Object()->Get<LooksAt>()->OnChosenAgain = {this, &SuitTile::Act};
    }
    void OnLateFrame() override {
        const auto suits = game::SuitEquip::AllSuits();
        // Suits and buttons are matched by number alone. With fewer suits than tiles, the rest
        // stop here and leave their picture and marks as they are.
        if (size_t(_index) >= suits.size()) return;
        const game::SuitData& suit = *suits[size_t(_index)];
        Portrait->Texture = _portraits->Of(_index);
        const bool isOwned = suit.isUnlocked();
        // The first mark goes by the menu, the other two by the suit itself. An owned suit that
        // isn't worn therefore has all three off.
        Worn->SetActive(_index == _menu->WornIndex());
        ForSale->SetActive(!isOwned && suit.IsPurchasable());
        Locked->SetActive(!isOwned && suit.CustomUnlock);
    }
    // Goes by the menu's selected suit and not by _index, so this tile must be the selected one by
    // the time it is called. It clicks the menu's own buttons and so leaves wearing and buying to
    // them. A reward comes before any price. If the suit is too dear and a trial is within reach,
    // the selection just moves to that button, and starting the trial takes another press. Too
    // dear without a trial still clicks UnlockButton.
    void Act() {
        const std::shared_ptr<game::SuitData> suit = _menu->SelectedSuit();
        if (!suit) return;
        if (suit->isUnlocked())
            _menu->EquipButton->Click();
        else if (suit->CustomUnlock)
            _menu->LockedButton->Click();
        else if (!suit->CanAfford() && _menu->TryNowButton->IsReachable())
            EventSystem::Select(_menu->TryNowButton->Object());
        else
            _menu->UnlockButton->Click();
    }

    Ref<game::OutfitMenuManager> _menu;
    Ref<SuitPortraits> _portraits;
    int _index = 0;
};

Ref<SceneObject> MakeSuitTile() {
    const Panel tile(NewTemplate("Suit"));
    // As large as a cell of the grid in PutSuitsPage; change both together.
    tile.Add<RectTransform>()->SetPlace(Spot{TL, 0, 0, 208, 212}.ToPlace());
    tile.Add<Tile>();
    tile.Group("Frame", {}).Add<Signal>();
    tile.Group("Icon", {}).Add<Signal>();
    const Ref<SuitTile> look = tile.Add<SuitTile>();
    look->Portrait = tile.Picture("Portrait", {C, 0, 0, All, All}, nullptr);
    look->Portrait->Material = Painter::MaterialOf("CutFigure");
    const Panel worn = tile.Group("Worn", {TL, 26, 14, 46, 46});
    worn.Ring("Disc", {}, Ring::Disc);
    worn.Icon("Check", {C, 0, 0, 26, 26}, "check", Ink);
    look->Worn = worn.Object();
    look->ForSale = tile.Icon("Coin", {TL, 30, 16, 38, 38}, "credit", Gold)->Object();
    look->Locked = tile.Icon("Lock", {TL, 30, 16, 40, 40}, "lock")->Object();
    MakeButton(tile);
    tile.Object()->Get<game::GenericUIComponent>()->PlaySfx = false;  // it is only looked at
    // SuitTile fetches this in OnStarted and uses it without a check, so the template can't do
    // without it.
    tile.Add<LooksAt>();
    return tile.Object();
}

/// Keys begin at the suit that he wears.
class BeginsAtWorn : public Component {
    // Selecting waits for a late frame, since the page can be enabled before the menu has any
    // buttons. The flag stays set until there are some, then falls, so that the player's later
    // choices are left alone until the page is enabled again.
    void OnEnabled() override { _isDue = true; }
    void OnLateFrame() override {
        const Ref<game::OutfitMenuManager> menu = Object()->Get<game::OutfitMenuManager>();
        if (!_isDue || menu->SuitButtons().empty()) return;
        _isDue = false;
        // An index below zero becomes the first tile: -1 gives 0. Nothing bounds it from above, so
        // it must be less than the number of buttons.
        EventSystem::Select(menu->SuitButtons()[size_t(std::max(0, menu->SelectedSuitIndex))]);
    }
    bool _isDue = false;
};

/// Only what is for sale has a price.
class PriceOfSuit : public Component {
public:
    Ref<game::OutfitMenuManager> Menu;

private:
    void OnLateFrame() override {
        const std::shared_ptr<game::SuitData> suit = Menu->SelectedSuit();
        // Switches the child and not its own object, so that this component stays active and can
        // bring the price back. The group needs a child by then; PutPrice makes it.
        Object()->Children()[0]->SetActive(suit && !suit->isUnlocked() && suit->IsPurchasable());
    }
};

// Both names must agree with OutfitUI_Template in PutSuitsPage, which asks for the tile by them.
const Category<game::PrefabHolder> AddedSuits{"suits page",
                                              [] {
    return std::vector<game::PrefabHolder::Container>{{"tile", {MakeSuitTile()}}};
                                              }};

}  // namespace

Ref<game::OutfitMenuManager> PutSuitsPage(const Panel& page, const Ref<game::SuitCustomRenderer>& stage) {
    // Tiles look for the portraits and the menu among their parents, so both sit on the page,
    // above the grid. BeginsAtWorn needs the menu on its very own object.
    page.Add<SuitPortraits>();
    const Ref<game::OutfitMenuManager> menu = page.Add<game::OutfitMenuManager>();
    page.Add<BeginsAtWorn>();
    menu->PreviewSuit = stage;
    menu->OutfitUI_Template = {"suits page", "tile", 0};
    menu->EquipAudio = {"Interface", "Suit", 0};
    menu->PurchaseAudio = {"Interface", "Purchase", 0};
    menu->TrialReplaceMessage = {"pause", "replace trial"};
    menu->TrialEndsSoon = Say("toast/suit_trial");
    menu->TrialEndedMessage = {"pause", "trial ended"};

    const Panel grid = Arrives::Put(page, "Suits", {L, 92, 50, 560, 668}).Group("Grid", {});
    // Two columns take 2 × 208 + 16 = 432 of the panel's 560. Three rows take 3 × 212 + 2 × 16 =
    // 668, which is exactly its height.
    grid.Add<GridLayout>()->Set({.Cell = {208, 212}, .Spacing = {16, 16}, .Columns = 2, .Lean = Slope});
    menu->OutfitContainer = grid.Rect();

    const Panel about = Arrives::Put(page, "About", {R, 64, 40, 500, 640}, 0.08f);
    TextStyle name = type::Title;
    name.Size *= 0.82f;  // "Tagesanbruch" is one word
    // The box ends at 220 and the text sits at its bottom, so a name of one line or two keeps the
    // same distance to the words at 236.
    menu->SuitName =
        Localized(about.Text("Name", {TL, 0, 0, 500, 220}, "", name, {.Lines = 2, .Height = VerticalAlign::Bottom}));
    menu->SuitDescription =
        Localized(about.Text("Words", {TL, 0, 236, 480, 140}, "", type::Body,
                             {.Color = Glove.WithAlpha(0.85f), .Lines = 3, .Height = VerticalAlign::Top}));
    const Panel price = about.Group("Price", {TL, 0, 388, 480, 64});
    menu->CreditsLabel = PutPrice(price, {L, 0, 0, Fit, 64});
    price.Add<PriceOfSuit>()->Menu = menu;
    // Buy, Wear and Reward share this one spot, so no two of them should show at once. Try has a
    // place of its own, 12 below: 472 + 78 + 12 = 562.
    menu->UnlockButton = PutButton(about, "Buy", {TL, 0, 472, 480, 78}, Say("ui/buy"));
    menu->TryNowButton = PutButton(about, "Try", {TL, -15, 562, 480, 78}, Say("suit/try"));
    menu->TryNowLabel = menu->TryNowButton->Object()->FirstInChildren<game::LocalizedGlyvex>(true);
    menu->EquipButton = PutButton(about, "Wear", {TL, 0, 472, 480, 78}, Say("suit/wear"));
    menu->LockedButton = PutButton(about, "Reward", {TL, 0, 472, 480, 78}, Say("suit/reward"), "lock");
    return menu;
}

}  // namespace content
