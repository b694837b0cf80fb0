// Across the street lies a house where somebody always has something for him. A light goes from window to window, and
// where it stays, they throw it over.
#include "content/figures/Person.h"
#include "content/figures/clips/Standing.h"
#include "content/hero/Hero.h"
#include "content/hero/HeroLooks.h"
#include "content/interface/Arrives.h"
#include "content/modelling/Inks.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/scenes/menu/gifts/CreditsBox.h"
#include "content/scenes/menu/gifts/Ledge.h"
#include "content/scenes/menu/gifts/LitHouse.h"
#include "content/scenes/menu/gifts/Parcel.h"
#include "content/scenes/menu/gifts/Purse.h"
#include "content/scenes/menu/gifts/SeenWith.h"
#include "content/scenes/menu/gifts/StandsAt.h"
#include "content/scenes/menu/gifts/SuitPrize.h"
#include "content/texts/Texts.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/render/Camera.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/menus/MainMenuManager.h"
#include "game/online/ads/TavroAdUnit.h"
#include "game/rewards/LucyDraw.h"
#include "game/rewards/LucyDrawTabs.h"

#include <algorithm>

namespace content {

using namespace engine;
using game::LucyDraw;

namespace {

// From the camera, in metres.
constexpr Vec3 House{2.35f, 0.42f, 10.6f}, Edge{0, -0.6f, 2.25f}, Lands{0.12f, 0, -0.05f};
// PutDraw also derives from this where the credits box stands, so the box follows when the parcel
// changes its size.
constexpr Vec3 Size{0.34f, 0.26f, 0.34f};

/// By window. 0 is the suit.
constexpr int Prizes[LitHouse::Windows] = {0, 100, 250, 100, 500, 100, 250, 100, 250, 100, 500, 100, 250, 100};
// A weight belongs to one window, so amounts that hang in several windows add up: seven times 86
// is 602 for 100 credits, four times 75 is 300 for 250, two times 45 is 90 for 500. With 10 for
// the suit that makes 1002. An amount not named here weighs 86.
int WeightOf(int credits) { return credits == 0 ? 10 : credits == 500 ? 45 : credits == 250 ? 75 : 86; }

// Their values 0, 1 and 2 go to PlayAudio as numbers, so the order matters.
enum DrawSound { Switch, Note, Stays };

/// What the page does while the light is on its way, and when something comes over.
class DrawPage : public Component {
public:
    Ref<LitHouse> House;
    Ref<content::Parcel> Parcel;
    Ref<content::Purse> Purse;
    std::vector<Ref<RectTransform>> Signs;  ///< By window.
    Ref<SceneObject> Question, Again, Film;
    std::vector<Ref<SceneObject>> OfSuit, InsteadOfSuit;  ///< What is said while he hasn't won it, and afterwards.
    Ref<CanvasGroup> Buttons;
    Ref<SceneObject> Prompts;
    Ref<Button> Enough;
    Ref<AudioSource> Music;  ///< It holds its breath with him.

private:
    // `OnWon` has one handler, which gives back a routine; the other events take listeners.
    // ShowAnswers runs here too, because OnEnabled leaves early when there is no draw yet.
    void OnStarted() override {
        const Ref<LucyDraw> draw = LucyDraw::Instance();
        draw->OnHop.Add(this, &DrawPage::Hop);
        draw->OnLanded.Add(this, &DrawPage::Land);
        draw->OnWon = {this, &DrawPage::Win};
        draw->OnPopupClosed.Add(this, [this] { House->Light(-1); });
        Parcel->Object()->SetActive(false);
        ShowAnswers();
    }
    // Notes the full loudness before anything is hushed; OnLateFrame and OnDisabled both reckon
    // from it. Whether the suit has been won is looked up on opening, so the signs and chances
    // don't change while the page is open.
    void OnEnabled() override {
        _loud = Music->Volume;
        const Ref<LucyDraw> draw = LucyDraw::Instance();
        if (!draw) return;  // the scene is still being built
        draw->RefreshBoard();
        for (const Ref<SceneObject>& words : OfSuit) words->SetActive(!draw->GrandPrizeClaimed());
        for (const Ref<SceneObject>& words : InsteadOfSuit) words->SetActive(draw->GrandPrizeClaimed());
        ShowAnswers();
    }
    // Leaves nothing behind if the page goes in the middle of a draw. The volume has to be put
    // back here: otherwise the next OnEnabled would take the hushed one for the full one, and the
    // music would get quieter from visit to visit.
    void OnDisabled() override {
        if (Buttons) Hold(false);
        CapeFocus::HoldAt(nullptr);
        Music->Volume = _loud;
    }
    // The volume moves in a straight line, not by shares of the rest. From 0.7 it sinks to 0.175,
    // which takes about 0.66 seconds at 0.8 a second, and it rises again at the same rate once the
    // draw is over.
    void OnLateFrame() override {
        constexpr float Hushed = 0.25f, Rate = 0.8f;  // of its volume; a second
        const float goal = LucyDraw::Instance()->IsDrawing() ? _loud * Hushed : _loud;
        Music->Volume = MoveTowards(Music->Volume, goal, Rate * Time::UnscaledDelta());
    }
    /// From the first window on until he has seen what he got, nothing else can be had here.
    void Hold(bool on) {
        // Hop sets the hold at the first window. After credits LetGo lifts it; after a suit it
        // lasts until OnDisabled.
        Buttons->Interactable = !on;
        Prompts->SetActive(!on);
        game::MainMenuManager::Stay(on, this);
    }
    // The question and the answers shut each other out. The film lies inside `Again`, so it is
    // seen when there is no free draw left and an ad is ready as well.
    void ShowAnswers() {
        const bool isFree = LucyDraw::Instance()->HasFreeDraw();
        Question->SetActive(isFree);
        Again->SetActive(!isFree);
        Film->SetActive(game::RewardedAdProvider::IsReady());
    }

    // A `way` of exactly 0 marks the first window of a draw: the page is held, the parcel of the
    // last draw is hidden and closed again, and the notes start from the beginning.
    void Hop(int window, float way) {
        if (way == 0) {
            Hold(true);
            ShowAnswers();
            Parcel->Object()->SetActive(false);
            Parcel->ShowOpened(false);
            _steps = 0;
        }
        House->Light(window);
        game::AudioPlayer::PlayAudio("Interface", "Draw", Switch, 0.8f, 0.9f + 0.02f * float(window));
        // The slower it goes, the nearer its notes come to the one that is missing.
        constexpr int Way[] = {-5, -3, 0, 2, 4, 7, 9, 11, 11};
        // Notes set in from 0.6 of the way. Each hop takes the next entry of `Way`, in semitones,
        // and stays on the last one when they run out: -5 gives a pitch of about 0.75, 11 one of
        // about 1.89.
        if (way < 0.6f) return;
        const int step = Way[std::min(_steps++, int(std::size(Way)) - 1)];
        game::AudioPlayer::PlayAudio("Interface", "Draw", Note, 0.5f + 0.4f * way, std::exp2(float(step) / 12));
    }
    // The cape stays with the sign of this window until LetGo or OnDisabled gives it nullptr.
    void Land(int window) {
        House->Light(window);
        CapeFocus::HoldAt(Signs[size_t(window)]);
        game::AudioPlayer::PlayAudio("Interface", "Draw", Stays);
    }
    // The purse hears of the credits before the throw begins, though they fly much later, at the
    // end of Throw. The handle lets the caller wait for the parcel.
    RoutineHandle Win(int window, game::Prize prize) {
        Purse->Expect(prize.Credits);
        return StartRoutine(Throw(window, prize));
    }

    // Moves the carrier, not the parcel, whose own pose stays free for landing and opening.
    // `SillOf` gives a point in the world, so it is first brought into the space of the ledge,
    // where `Lands` is measured. The prize comes by value because the routine outlives the call.
    Routine Throw(int window, game::Prize prize) {
        const Ref<SceneObject> carrier = Parcel->Object()->Parent();
        const Vec3 from = carrier->Parent()->ToLocal(House->SillOf(window));
        Parcel->Object()->SetActive(true);
        constexpr float FlightTime = 0.85f, Height = 1.6f;
        // A straight line plus a parabola that is 0 at both ends and 1.6 metres at t = 0.5. The
        // turns also run out at t = 1: one whole somersault and two angles that shrink to 0.
        for (float t = 0; t < 1; t += Time::UnscaledDelta() / FlightTime) {
            carrier->SetLocalPosition(Lerp(from, Lands, t) + Vec3(0, 4 * Height * t * (1 - t), 0));
            carrier->SetLocalEulerAngles({-360 * t, 200 * (1 - t), 40 * (1 - t)});
            co_await NextFrame();
        }
        // The last frame of the loop has t below 1, so the end is set exactly, or he would get a
        // parcel that hovers a little askew.
        carrier->SetLocalPose({Lands, FromEuler(0, 0, 0)});
        Parcel->Land();
        game::AudioPlayer::PlayAudio("Interface", "Gift", 0);
        co_await RealSeconds(0.7);
        co_await Parcel->Open();
        // With a suit the routine ends after GoUp: no credits fly and LetGo isn't started.
        if (prize.Suit) {
            co_await SuitPrize::Instance()->GoUp(prize.Suit);
            co_return;
        }
        ShowAnswers();
        Purse->Fly(prize.Credits, Vec2(Camera::Main()->WorldToScreen(Parcel->Mouth())));
        // Not awaited: whoever waits for Throw goes on at once, while the buttons stay held for
        // another 1.2 seconds.
        StartRoutine(LetGo());
    }
    Routine LetGo() {
        co_await RealSeconds(1.2);
        CapeFocus::HoldAt(nullptr);
        Hold(false);
        EventSystem::Select(Enough->Object());
    }

    // Notes played in this draw; the index into `Way`.
    int _steps = 0;
    // The volume of the music when the page was opened.
    float _loud = 1;
};

// The rewards stand in the order of `Prizes`, so an index means the same for a reward, a window
// and a sign. The entry with 0 credits has to come first, as it gets the suit below and others
// read it as `Rewards[0]`.
Ref<LucyDraw> PutRules() {
    const auto draw = NewObject("Draw")->Add<LucyDraw>();
    for (const int credits : Prizes)
        draw->Rewards.push_back({.IsCredits = credits > 0, .Credits = credits, .Weight = WeightOf(credits)});
    draw->Rewards[0].Suit = SuitCalled("orbit");
    draw->CreditsWonSentence = draw->SuitWonSentence = Say("draw/won");
    draw->CreditsSentence = Say("draw/credits");
    const auto tabs = draw->Object()->Add<game::LucyDrawTabs>();
    tabs->Tabs = {{.Board = draw}};
    tabs->RewardedAd = draw->Object()->Add<game::TavroRewardedAd>();
    tabs->RewardedAd->AdUnitId = "draw";
    return draw;
}

/// What it is, and how often it comes: nothing is left to guess.
Ref<SceneObject> PutChance(const Panel& list, int credits, float chance) {
    const Panel row = list.Group("Chance", {C, 0, 0, 0, 52});
    row.Icon("Icon", {L, 0, 0, 34, 34}, credits ? "credit" : "suit", Gold);
    if (credits) row.Text("Amount", {L, 50, 0, 110, 52}, Concat(credits), type::Label);
    row.Bar("Share", {L, 170, 0, 220, 14})->FillAmount = chance;
    // Takes a share of 1 and shows whole percents: 0.299 reads 30 %, and anything under 0.005
    // reads 0 %.
    row.Text("Percent", {L, 410, 0, 110, 52}, Concat(int(std::round(chance * 100)), " %"), type::Small);
    return row.Object();
}

// The window of the suit gets both faces, the suit and the credits that take its place. DrawPage
// shows one of them, depending on whether the suit has been won. At the others coin and amount
// just stay.
Ref<RectTransform> PutSign(const Panel& page, const Ref<LitHouse>& house, int window, int credits, DrawPage& draw) {
    const Panel sign = page.Row("Sign", {BL, 0, 0, Fit, 42}, {.Padding = {16, 18}, .Spacing = 8});
    sign.Rect()->SetPivot({0.5f, 1});
    const Ref<Plate> plate = sign.Add<Plate>();
    plate->Color = Glass;
    plate->Opens = true;
    const Ref<StandsAt> stands = sign.Add<StandsAt>();
    stands->Place = house->SillOf(window);
    stands->Beside = {0, 12};
    const Spot icon{C, 0, 0, 26, 26};
    if (!Prizes[window]) draw.OfSuit.push_back(sign.Icon("Suit", icon, "suit", Gold)->Object());
    const Ref<SceneObject> coin = sign.Icon("Coin", icon, "credit", Gold)->Object();
    const Ref<SceneObject> amount = sign.Text("Amount", {C, 0, 0, Fit, 42}, Concat(credits), type::Small)->Object();
    if (!Prizes[window]) draw.InsteadOfSuit.insert(draw.InsteadOfSuit.end(), {coin, amount});
    return sign.Rect();
}

/// The grand prize stands in the shop, as large as life.
void DressDoll(const LitHouse& house) {
    const Ref<SceneObject> place = NewObject("doll", house.Object());
    place->SetLocalPose({house.ShopFloor(), FromEuler(0, 168, 0)});
    place->SetLocalScale(0.88f);
    // The doll wears the last of `Suits()`, while PutRules looks up the prize by name. Whoever
    // changes one has to look at the other, so that the shop shows what can be won.
    const Person doll = Embody(NewObject("body", place), HeroLook(Suits().back()));
    doll.Animator->Graph = std::make_shared<StateGraph>(
        StateGraph{.Layers = {{.Name = "Base", .States = {{"Only", clips::Stand({}, 1)}}}}});
}

}  // namespace

// The rules come first, since signs, chances and the name over the shop are read from them.
void PutDraw(const Panel& screen, game::MainMenuManager& menu) {
    const Ref<LucyDraw> rules = PutRules();
    const auto [page, group] = PutMenuPage(screen, "Draw");
    menu.ExtraScreens.push_back({.Screen = game::MenuScreen::LuckyDraw, .CameraAnimation = "Draw", .Canvas = group});
    page.Plate("Shade", {L, -160, 0, 1060, All}, {.Color = Ink.WithAlpha(0.86f), .Fade = {1, 0, 1, 1}});
    PutCape(page);
    const Ref<DrawPage> draw = page.Add<DrawPage>();
    draw->Purse = Purse::Put(page);
    draw->Music = menu.MainMenuMusic;

    // House and signs are placed from the fixed view of this page, not from where the camera
    // happens to be while the scene is built.
    const Pose view = MenuView("Draw");
    draw->House = LitHouse::Put({view.Position + view.Rotation * House, view.Rotation});
    for (int i = 0; i < LitHouse::Windows; ++i) {
        const game::LucyDraw::RewardInstance& prize = rules->Rewards[size_t(i)];
        const int credits = prize.IsCredits ? prize.Credits : prize.DuplicateCredits;
        draw->Signs.push_back(PutSign(page, draw->House, i, credits, *draw));
    }
    const Ref<SceneObject> ledge = PutLedge("Draw", Edge), carrier = NewObject("thrown", ledge);
    draw->Parcel = Parcel::Put({.Size = Size, .Paper = modelling::ink::Cream, .Ribbon = modelling::ink::Teal}, *carrier,
                               Vec3(0), 14);

    // The point lies at the right side of the landed parcel, at 0.7 of its height: 0.12 + 0.17 =
    // 0.29 across and 0.182 up, from the ledge. Side 0 lets the box grow to the right from there,
    // away from the parcel.
    rules->RewardPopup = PutCreditsBox(page, ledge->ToWorld(Lands + Vec3(Size.x / 2, Size.y * 0.7f, 0)), 0);

    const Panel words = Arrives::Put(page, "Words", {TL, 150, 64, 490, 860});
    words.Text("Title", {TL, 0, 0, 490, 220}, Say("draw/title"), type::Title,
               {.Lines = 2, .Height = VerticalAlign::Top});
    const Panel chances = words.Column("Chances", {TL, 0, 240, 490, 600}, {.Spacing = 4, .Stretches = true});
    chances.Text("About", {C, 0, 0, Fit, Fit}, Say("draw/about"), type::Body, {.Lines = 3});
    chances.Group("Gap", {C, 0, 0, 0, 20});
    // Looks for the first window with this amount, so the amount must occur in `Prizes`; otherwise
    // the index would be one past the last window. That holds for `DuplicateCredits`, too.
    const auto chanceOf = [&](int credits) {
        return rules->ChanceOf(int(std::ranges::find(Prizes, credits) - Prizes));
    };
    const int instead = rules->Rewards[0].DuplicateCredits;
    draw->OfSuit.push_back(PutChance(chances, 0, chanceOf(0)));
    draw->OfSuit.push_back(PutChance(chances, instead, chanceOf(instead)));
    // Once he has the suit, its window pays these credits, so both chances belong in one row: 0.09
    // and 0.01 read 10 %.
    draw->InsteadOfSuit.push_back(PutChance(chances, instead, chanceOf(instead) + chanceOf(0)));
    for (const int credits : {250, 100}) PutChance(chances, credits, chanceOf(credits));
    draw->OfSuit.push_back(chances
                               .Text("Rules", {C, 0, 0, Fit, Fit}, Say("draw/rules"), type::Small,
                                     {.Color = Glove.WithAlpha(0.85f), .Lines = 3})
                               ->Object());

    const Panel buttons = words.Group("Buttons", {TL, 0, 712, 460, 170});
    draw->Buttons = buttons.Add<CanvasGroup>();
    const Ref<Button> ring = PutButton(buttons, "Ring", {TL, 0, 0, 440, 76}, Say("draw/free"));
    ring->OnClick.Wire(rules.Raw(), &LucyDraw::Draw);
    draw->Question = ring->Object();
    const Panel again = buttons.Group("Again", {});  // whoever goes on pressing where he rang gets no film
    const Ref<Button> film = PutButton(again, "Film", {TL, -14, 86, 440, 76}, Say("draw/again"));
    // The same call as the ring: the page doesn't tell a free draw from one for a film.
    film->OnClick.Wire(rules.Raw(), &LucyDraw::Draw);
    draw->Film = film->Object();
    draw->Enough = PutButton(again, "Enough", {TL, 0, 0, 440, 76}, Say("draw/enough"));
    draw->Enough->OnClick.Wire(&menu, &game::MainMenuManager::Back);
    draw->Again = again.Object();

    const Panel sign = page.Row("Suit", {BL, 0, 0, Fit, 60}, {.Spacing = 16});
    sign.Rect()->SetPivot(Vec2(0.5f));
    sign.Add<StandsAt>()->Place = draw->House->Sign();
    sign.Text("Name", {C, 0, 0, Fit, 60}, rules->Rewards[0].Suit->Name, type::Label);
    draw->OfSuit.push_back(sign.Object());
    DressDoll(*draw->House);
    // House and ledge stand in the world, not under the page, so they have to be tied to it one by
    // one.
    SeenWith::Put(draw->House->Object(), page.Object());
    SeenWith::Put(ledge, page.Object());
    Script::Offer("draw", {&menu, &game::MainMenuManager::OpenLuckyDraw});
    const Ref<Button> back = PutBackPrompt(page);
    back->OnClick.Wire(&menu, &game::MainMenuManager::Back);
    // The whole row of prompts, so that Hold hides more than the back button itself.
    draw->Prompts = back->Object()->Parent();
}

}  // namespace content
