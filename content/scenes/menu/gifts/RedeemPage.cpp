// A code is an address: he writes it on a parcel, and if it is right, the parcel opens.
#include "content/hero/HeroLooks.h"
#include "content/interface/Arrives.h"
#include "content/modelling/Inks.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/scenes/menu/gifts/CreditsBox.h"
#include "content/scenes/menu/gifts/Ledge.h"
#include "content/scenes/menu/gifts/Parcel.h"
#include "content/scenes/menu/gifts/Purse.h"
#include "content/scenes/menu/gifts/SeenWith.h"
#include "content/scenes/menu/gifts/StandsAt.h"
#include "content/scenes/menu/gifts/SuitPrize.h"
#include "content/tables/News.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/input/Script.h"
#include "engine/render/Camera.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/TextField.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/MainMenuManager.h"
#include "game/rewards/Redeemer.h"

namespace content {

using namespace engine;
using game::Redeemer;

namespace {

// The parcel lies to the right of the ledge's middle and a little towards the viewer, as its front
// is at negative z.
constexpr Vec3 Edge{0, -0.52f, 1.75f}, Lies{0.36f, 0, -0.04f};  // metres, from the camera and on the wall
constexpr Vec3 Size{0.62f, 0.34f, 0.36f};

// Lets the player write a code and plays what comes of it. The Redeemer calls Open with the prize;
// Open settles at once what must not wait, and Burst then opens the parcel and sends the coins or
// leads on to the suit.
class RedeemPage : public Component {
public:
    // The types need their namespace here, because the members take the same names.
    Ref<content::Parcel> Parcel;
    Ref<content::Purse> Purse;
    Ref<TextField> Address;
    Ref<game::LocalizedGlyvex> Hint;

private:
    // The Redeemer is made after this component in PutRedeem, so it is first asked for here.
    void OnStarted() override { Redeemer::Instance()->OnRedeemed = {this, &RedeemPage::Open}; }
    void OnEnabled() override {
        // The page is used again and again: the lid goes back on, the paper returns empty, and
        // OnLateFrame may select it once more.
        Parcel->ShowOpened(false);
        Address->Object()->SetActive(true);
        Address->Set("");
        _writes = false;
    }
    // Takes back the Stay(true) that Open gives for a suit, under the same owner.
    void OnDisabled() override { game::MainMenuManager::Stay(false, this); }
    /// A pad has no letters.
    void AskForKeyboard() {
        const bool isPad = Input::LastDevice() == Device::Pad;
        // The sentence changes only with the kind of device. _isPad starts as false, which fits
        // the hint that PutAddress writes.
        if (std::exchange(_isPad, isPad) == isPad) return;
        Hint->SetSentence(Say(isPad ? "code/keyboard" : "code/hint"));
    }
    /// He can write at once.
    void OnLateFrame() override {
        AskForKeyboard();
        // Waits until the field can be used, then selects it once per visit. Without _writes it
        // would take the selection back from the button on every frame.
        if (_writes || !Address->IsInteractable()) return;
        _writes = true;
        EventSystem::Select(Address->Object());
        Address->Edit();
    }

    RoutineHandle Open(game::Prize prize) {
        // Held back before the purse shows its next amount, or the number would jump ahead of the
        // coins.
        Purse->Expect(prize.Credits);
        game::MainMenuManager::Stay(bool(prize.Suit), this);
        return StartRoutine(Burst(prize));
    }
    Routine Burst(game::Prize prize) {
        // The paper doesn't move with the parcel, so it goes before the lid does.
        Address->Object()->SetActive(false);
        co_await Parcel->Open();
        // A suit leads on to its own page; only a prize without one sends coins. They start where
        // the camera sees the parcel's mouth at that moment, with the lid already in the air.
        if (prize.Suit)
            co_await SuitPrize::Instance()->GoUp(prize.Suit);
        else
            Purse->Fly(prize.Credits, Vec2(Camera::Main()->WorldToScreen(Parcel->Mouth())));
    }

    bool _writes = false, _isPad = false;
};

/// White paper on the front of the parcel.
Ref<TextField> PutAddress(const Panel& page, const Ref<Parcel>& parcel) {
    const Panel paper(page.Plate("Address", {BL, 0, 0, 480, 84}, PlateLook{.Color = Glove, .Lean = 0.02f})->Object());
    // StandsAt places the pivot, so this puts the middle of the paper on its spot.
    paper.Rect()->SetPivot(Vec2(0.5f));
    const Ref<StandsAt> stands = paper.Add<StandsAt>();
    // On the front, 0.156 m above the parcel's foot and 0.18 m before its middle. It is worked out
    // once, so the parcel must already be in its place.
    stands->Place = parcel->Object()->ToWorld({0, Size.y * 0.46f, -Size.z / 2});
    const Ref<TextField> field = paper.Add<TextField>();
    field->MostLetters = 14;
    field->Label = paper.Text("Label", {C, 22, 0, All, 72}, "", type::Heading, {.Color = Ink});
    field->Placeholder =
        paper.Text("Hint", {C, 24, 0, All, 60}, Say("code/hint"), type::Label, {.Color = Ink.WithAlpha(0.45f)});
    // The caret is a child of the label, which therefore comes first.
    field->Caret =
        Panel(Ref<SceneObject>(field->Label->Object())).Plate("Caret", {C, 0, 0, 4, 56}, PlateLook{.Color = Magenta});
    return field;
}

}  // namespace

// Builds the page on the canvas and the ledge with the parcel in the world, then joins them to the
// Redeemer. The parcel has to be there before the credits box and the address, as both take their
// places from it.
void PutRedeem(const Panel& screen, game::MainMenuManager& menu) {
    const auto [page, group] = PutMenuPage(screen, "Code");
    menu.ExtraScreens.push_back({.Screen = game::MenuScreen::Redeem, .CameraAnimation = "Gifts", .Canvas = group});
    page.Plate("Sky", {T, -60, 0, All, 520}, {.Color = Ink.WithAlpha(0.62f), .Lean = 0, .Fade = {1, 1, 0, 1}});
    page.Plate("Wall", {B, -60, 0, All, 300}, {.Color = Ink.WithAlpha(0.86f), .Lean = 0, .Fade = {1, 1, 1, 0}});
    PutCape(page);
    const Ref<RedeemPage> redeems = page.Add<RedeemPage>();
    redeems->Purse = Purse::Put(page);
    const Ref<SceneObject> ledge = PutLedge("Gifts", Edge);
    // The ledge is no child of the page, so it wouldn't vanish with it by itself. The parcel
    // stands on the ledge and goes with it.
    SeenWith::Put(ledge, page.Object());
    redeems->Parcel =
        Parcel::Put({.Size = Size, .Paper = modelling::Ink{0xC9AD84}, .Ribbon = modelling::ink::Teal}, *ledge, Lies, 0);

    const Panel words = Arrives::Put(page, "Words", {TL, 150, 64, 1000, 300});
    words.Text("Title", {TL, 0, 0, 764, 116}, Say("code/title"), type::Title);
    words.Text("About", {TL, 4, 130, 760, 130}, Say("code/about"), type::Body,
               {.Lines = 3, .Height = VerticalAlign::Top});

    // On an object of its own, so it doesn't depend on the page being open.
    const auto codes = NewObject("Codes")->Add<Redeemer>();
    codes->CustomRewards = {{.Id = LostSuit, .Suit = SuitCalled("daybreak")}};
    codes->RedeemedSentence = Say("notice/lost");
    codes->CreditsSentence = Say("draw/credits");
    // At the middle of the parcel's left side: 0.31 m from its centre and 0.17 m up.
    codes->RewardPopup = PutCreditsBox(page, redeems->Parcel->Object()->ToWorld({-Size.x / 2, Size.y / 2, 0}), 1);
    codes->CodeInput = PutAddress(page, redeems->Parcel);
    redeems->Address = codes->CodeInput;
    // The same hint that PutAddress made; AskForKeyboard changes its sentence later.
    redeems->Hint = redeems->Address->Placeholder->Object()->Get<game::LocalizedGlyvex>();
    codes->SubmitButton = PutButton(page, "Send", {BL, 136, 34, 440, 76}, Say("code/send"));
    Script::Offer("code", {&menu, &game::MainMenuManager::OpenRedeem});
    PutBackPrompt(page)->OnClick.Wire(&menu, &game::MainMenuManager::Back);
}

}  // namespace content
