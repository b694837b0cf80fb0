// People leave things on a wall below him, one for each day. The camera goes down to them.
#include "content/hero/HeroLooks.h"
#include "content/interface/Arrives.h"
#include "content/modelling/Inks.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/scenes/menu/gifts/GreetsOrNot.h"
#include "content/scenes/menu/gifts/Ledge.h"
#include "content/scenes/menu/gifts/Parcel.h"
#include "content/scenes/menu/gifts/Purse.h"
#include "content/scenes/menu/gifts/SeenWith.h"
#include "content/scenes/menu/gifts/StandsAt.h"
#include "content/scenes/menu/gifts/SuitPrize.h"
#include "content/texts/Texts.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/input/Script.h"
#include "engine/render/Camera.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/ParticleImage.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/GenericUIComponent.h"
#include "game/menus/MainMenuManager.h"
#include "game/pause/CreditsText.h"
#include "game/rewards/DailyLoginReward.h"

namespace content {

using namespace engine;
using game::DailyLoginReward, game::RewardDayState;

namespace {

// With seven gifts and day 3 in the middle, they stand from -1.275 to 1.275 metres.
constexpr float Apart = 0.425f;        // metres between gifts
constexpr Vec3 Wall{0, -0.86f, 3.1f};  // the middle of its upper edge, from the camera

namespace paper {
constexpr modelling::Ink Kraft{0xC9AD84}, Cream{0xF2E8D5}, Sky{0x74BDE8}, Coral{0xE0674A}, Teal{0x21858F},
    Sun{0xF2B238}, Chalk{0xF4F1EA}, Leaf{0x5C8F70}, Timber{0x86603F}, Rope{0xE6D3A8};
}  // namespace paper

using enum Wrapping::Form;
// The number of rows in `Gifts` decides how many parcels and labels there are. It has to fit the
// week in PutCalendar: six days of credits and one suit.
struct Gift {
    Wrapping Look;
    float Turn;  ///< Degrees.
};
/// By day of a page.
const Gift Gifts[] = {
    {{Box, {0.27f, 0.20f, 0.27f}, paper::Cream, paper::Coral}, 12},
    {{Box, {0.20f, 0.31f, 0.20f}, paper::Sky, paper::Chalk}, -9},
    {{HatBox, {0.31f, 0.21f, 0.31f}, paper::Coral, paper::Cream}, 0},
    {{Box, {0.30f, 0.27f, 0.30f}, paper::Kraft, paper::Sun}, 8},
    {{Box, {0.23f, 0.34f, 0.23f}, paper::Teal, paper::Sun}, -14},
    {{Box, {0.33f, 0.23f, 0.28f}, paper::Chalk, paper::Leaf}, 6},
    {{Crate, {0.36f, 0.37f, 0.32f}, paper::Timber, paper::Rope}, -7},
};

/// The first week ends with a suit; the ones after it with a great deal of credits.
constexpr int FirstWeek[] = {200, 250, 300, 350, 400, 500};

/// What one sees of a day below its gift, wherever the camera is.
class GiftLabel : public Component {
public:
    // Counts from 0 within the page of the calendar.
    int Day = 0;
    Ref<content::Parcel> Parcel;
    Ref<game::LocalizedGlyvex> Name;
    // `Amount` holds the coin, the suit and the number. It gives way to `Taken` on a collected day
    // and to `Given` on a missed one.
    Ref<SceneObject> Amount, Coin, Suit, Taken, Given, News, Gleam;
    Ref<Text> Credits;

private:
    // `LookedAt` still has the answer of the last frame when it is compared, so the sound comes
    // once, as the choice arrives, and not in each frame. It rises from 0.9 for the first day to
    // 1.2 for the seventh.
    void OnLateFrame() override {
        const bool isChosen = EventSystem::Selected() == Ref<SceneObject>(Object());
        if (isChosen && !Parcel->LookedAt)
            game::AudioPlayer::PlayAudio("Interface", "Gift", 0, 0.6f, 0.9f + 0.05f * float(Day));
        Parcel->LookedAt = isChosen;
    }
    // A refresh may bring other rewards, so everything is shown anew. After collecting, Show alone
    // runs: it doesn't touch whether the parcel is open, which is left to the opening in
    // BurstLater.
    void OnStarted() override {
        DailyLoginReward::Instance()->OnRefreshed.Add(this, &GiftLabel::ShowDay);
        DailyLoginReward::Instance()->OnCollected.Add(this, &GiftLabel::Show);
        ShowDay();
    }
    void ShowDay() {
        const Ref<DailyLoginReward> calendar = DailyLoginReward::Instance();
        // A page may have fewer days than there are labels; those left over keep what they show.
        if (Day >= calendar->Page().Length()) return;
        Parcel->ShowOpened(calendar->StateOf(Day) == RewardDayState::Collected);
        const game::DailyReward& reward = calendar->Page().Rewards[size_t(Day)];
        const bool isSuit = reward.Type == game::DailyRewardType::Suit;
        Suit->SetActive(isSuit);
        Coin->SetActive(!isSuit);
        Coin->SetLocalScale(reward.Coins >= calendar->BigCoinThreshold ? 1.25f : 1);
        Credits->Set(isSuit ? "" : game::WithThousands(reward.Coins));
        Show();
    }
    // The part that changes when something is collected. With today at 3, day 3 reads as today and
    // day 2 as yesterday; the others, also those to come, get the general word and their number.
    void Show() {
        const Ref<DailyLoginReward> calendar = DailyLoginReward::Instance();
        const int ago = calendar->LocalDay() - Day;
        Name->tail = ago == 0 || ago == 1 ? "" : Concat(" ", calendar->NumberOf(Day));
        Name->SetSentence(Say(ago == 0 ? "gifts/today" : ago == 1 ? "gifts/yesterday" : "gifts/day"));
        const RewardDayState state = calendar->StateOf(Day);
        Parcel->Waits = state == RewardDayState::Available;
        // A glow is for what is still closed, waiting or locked. An opened parcel loses it even if
        // its reward asks for one.
        const bool isClosed = state == RewardDayState::Locked || state == RewardDayState::Available;
        Parcel->Glows = isClosed && calendar->Page().Rewards[size_t(Day)].ShowGlow;
        Gleam->SetActive(Parcel->Glows);
        const bool isGone = state == RewardDayState::Missed;
        Parcel->Object()->SetActive(!isGone);
        Given->SetActive(isGone);
        Amount->SetActive(!isGone && state != RewardDayState::Collected);
        Taken->SetActive(state == RewardDayState::Collected);
        News->SetActive(Parcel->Waits);
    }
};

/// Who has left the chosen gift, and what for. Opens what waits.
class GiftsPage : public Component {
public:
    // Parcels and labels are both indexed by day, so they must be filled in the same order.
    std::vector<Ref<content::Parcel>> Parcels;
    std::vector<Ref<Button>> Labels;
    Ref<game::LocalizedGlyvex> From, Words;
    Ref<content::Purse> Purse;
    Ref<CanvasGroup> Days;

private:
    void OnStarted() override {
        DailyLoginReward::Instance()->OnDayCollected = {this, &GiftsPage::Burst};
        // The day is captured by value, as the loop variable is gone by the time somebody clicks.
        for (size_t day = 0; day < Labels.size(); ++day)
            Labels[day]->OnClick.Add(this, [this, day] { OpenAll(int(day)); });
    }
    // The labels can't be used until the camera has come down, so the countdown starts from its
    // blend time. Asking for a new day on each opening covers a game that was left running past
    // midnight.
    void OnEnabled() override {
        _arrives = game::MainMenuManager::Instance()->CameraBlendTime;
        if (const Ref<DailyLoginReward> calendar = DailyLoginReward::Instance()) calendar->RefreshIfNewDay();
        Days->Interactable = false;
        EventSystem::OnSelected.Add(this, &GiftsPage::Tell);
    }
    // Also lifts the hold that Burst sets for a suit; nothing else in this class does.
    void OnDisabled() override {
        EventSystem::OnSelected.Remove(this, &GiftsPage::Tell);
        game::MainMenuManager::Stay(false, this);
    }
    void OnLateFrame() override {
        // The time runs down while the labels are locked. Once they are free the first test is
        // true and the rest is skipped, so today's gift is chosen once per visit and doesn't take
        // the choice away later.
        if (Days->Interactable || (_arrives -= Time::UnscaledDelta()) > 0) return;
        Days->Interactable = true;
        EventSystem::Select(Labels[size_t(DailyLoginReward::Instance()->LocalDay())]->Object());
    }
    // If something other than a label is selected, no day matches and the last words stay. Days
    // count from 0 but the texts from 1, so day 0 reads "gifts/from/1".
    void Tell() {
        for (size_t day = 0; day < Labels.size(); ++day) {
            if (EventSystem::Selected() != Ref<SceneObject>(Labels[day]->Object())) continue;
            const bool isGone = DailyLoginReward::Instance()->StateOf(int(day)) == RewardDayState::Missed;
            From->SetSentence(isGone ? Say("gifts/given") : Say(Concat("gifts/from/", day + 1)));
            Words->SetSentence(isGone ? Say("gifts/given/words") : WordsOf(day));
        }
    }
    /// The crane drivers have only one suit.
    static std::shared_ptr<game::Sentence> WordsOf(size_t day) {
        const auto& rewards = DailyLoginReward::Instance()->Page().Rewards;
        // The seventh gift has other words when it holds credits instead of a suit. A day beyond
        // the rewards counts as one without a suit.
        const bool isLast = day + 1 == std::size(Gifts);
        const bool isSuit = day < rewards.size() && rewards[day].Type == game::DailyRewardType::Suit;
        return Say(isLast && !isSuit ? "gifts/from/7/later" : Concat("gifts/from/", day + 1, "/words"));
    }
    /// Together with one from the day before, if that waits, too. Whoever presses today's again goes on.
    void OpenAll(int chosen) {
        constexpr double Looks = 1.5;  // seconds
        const Ref<DailyLoginReward> calendar = DailyLoginReward::Instance();
        const RewardDayState state = calendar->StateOf(chosen);
        // For 1.5 seconds after opening, another press on today's gift does nothing, so a double
        // click doesn't leave the page before one has seen what was inside.
        const bool hasLooked = Time::UnscaledNow() > _opened + Looks;
        if (state == RewardDayState::Collected && chosen == calendar->LocalDay() && hasLooked)
            return game::MainMenuManager::Instance()->Back();
        if (state != RewardDayState::Available) return;
        // Set before Collect, because Burst counts `_opens` up for the days that it collects.
        _opens = 0;
        _opened = Time::UnscaledNow();
        calendar->Collect();
    }
    // Several days open one after another: the first at once, the second after 0.55 seconds. The
    // purse is told right away, not when the credits fly. For a suit he is kept here, since GoUp
    // follows.
    RoutineHandle Burst(int day, game::Prize prize) {
        Purse->Expect(prize.Credits);
        if (prize.Suit) game::MainMenuManager::Stay(true, this);
        return StartRoutine(BurstLater(day, prize, 0.55 * _opens++));
    }
    // Day and prize come by value, since the routine goes on after Burst has returned.
    // Neighbouring days pass different values to Open, 1 for odd and 0.94 for even ones, so two in
    // a row aren't quite alike.
    Routine BurstLater(int day, game::Prize prize, double after) {
        co_await RealSeconds(after);
        const Ref<content::Parcel> parcel = Parcels[size_t(day)];
        co_await parcel->Open(day % 2 ? 1 : 0.94f);
        if (prize.Suit)
            co_await SuitPrize::Instance()->GoUp(prize.Suit);
        else
            Purse->Fly(prize.Credits, Vec2(Camera::Main()->WorldToScreen(parcel->Mouth())));
    }

    int _opens = 0;
    // Far enough back that a first press on a gift collected earlier goes on at once, even right
    // after the start.
    double _opened = -100;  // real time
    float _arrives = 0;     // seconds until the camera is there
};

/// Golden motes around a parcel above its label.
Ref<SceneObject> PutGleam(const Panel& label) {
    const Panel place = label.Group("Gleam", {T, 14, -140, 10, 10});
    place.Add<ParticleImage>();
    const Ref<ParticleSystem> motes = place.Add<ParticleSystem>();
    motes->UnscaledTime = motes->Loops = true;
    // At 16 a second and 1.2 seconds of life on average, about 19 are there at a time.
    motes->Rate = 16;
    // Motes move along with the label, which follows the parcel across the screen while the camera
    // travels.
    motes->In = ParticleSystem::Space::Object;
    motes->Shape.Kind = ParticleShape::Form::Box;
    motes->Shape.Size = {260, 200, 0};  // canvas units, as all lengths here
    motes->Shape.Axis = Up;
    motes->Shape.Spread = 20;
    motes->Speed = {20, 60};
    motes->Life = {0.8f, 1.6f};
    motes->Size = {8, 18};
    // Grows from nothing to full size in the first 30 % of its life and shrinks back to nothing,
    // so that no mote pops in or out.
    motes->Growth = Curve{{0, 0}, {0.3f, 1}, {1, 0}};
    motes->Tints = {Gold, Color::Hex(0xFFE7A8)};
    return place.Object();
}

Ref<Button> PutLabel(const Panel& page, int day, const Ref<Parcel>& parcel) {
    const Panel label(
        page.Plate(Concat("Day ", day + 1), {BL, 0, 0, 168, 100}, PlateLook{.Color = Glass, .Opens = true})->Object());
    label.Rect()->SetPivot({0.5f, 1});
    const Ref<GiftLabel> shows = label.Add<GiftLabel>();
    shows->Day = day;
    shows->Parcel = parcel;
    const Ref<StandsAt> stands = label.Add<StandsAt>();
    // Read once, so the parcel must already stand in its place when the label is made.
    stands->Place = parcel->Object()->Position();
    stands->Beside = {0, -46};
    const WordsLook middle{.Color = Glove.WithAlpha(0.85f), .Align = TextAlign::Center};
    shows->Name = Localized(label.Text("Name", {T, 6, 10, 156, 36}, "", type::Small, middle));
    const Panel amount = label.Row("Amount", {B, -6, 10, Fit, 44}, {.Spacing = 8});
    shows->Coin = amount.Icon("Coin", {C, 0, 0, 30, 30}, "credit", Gold)->Object();
    shows->Suit = amount.Icon("Suit", {C, 0, 0, 44, 44}, "suit", Gold)->Object();
    shows->Credits = amount.Text("Words", {C, 0, 0, Fit, 44}, "", type::Label);
    shows->Amount = amount.Object();
    shows->Taken = label.Icon("Taken", {B, -6, 16, 32, 32}, "check")->Object();
    shows->Given = label.Icon("Given", {B, -6, 14, 36, 36}, "cheer")->Object();
    shows->News = label.Ring("News", {TR, -10, -10, 24, 24}, Ring::Disc, Gold)->Object();
    shows->Gleam = PutGleam(label);
    const Ref<Button> button = MakeButton(label);
    // GiftLabel plays a sound of its own when it is chosen, so the usual one of a button is turned
    // off. This has to come after MakeButton, as the component is looked up here.
    label.Object()->Get<game::GenericUIComponent>()->PlaySfx = false;
    return button;
}

void PutCalendar() {
    const auto week = std::make_shared<game::DailyRewardPreset>();
    for (const int credits : FirstWeek) week->Rewards.push_back({.Coins = credits});
    week->Rewards.push_back({.Type = game::DailyRewardType::Suit, .Suit = SuitCalled("harbour"), .ShowGlow = true});
    const Ref<DailyLoginReward> calendar = NewObject("Calendar")->Add<DailyLoginReward>();
    calendar->Presets = {week};
    // The suit is the seventh and last entry, so its number is taken from the length, after
    // everything has been added: "gifts/from/7".
    calendar->SuitWonSentence = Say(Concat("gifts/from/", week->Length()));
}

}  // namespace

// The calendar is made before the page, whose components look it up when they start.
void PutGifts(const Panel& screen, game::MainMenuManager& menu) {
    PutCalendar();
    const auto [page, group] = PutMenuPage(screen, "Gifts");
    menu.ExtraScreens.push_back(
        {.Screen = game::MenuScreen::DailyRewards, .CameraAnimation = "Gifts", .Canvas = group});
    page.Plate("Sky", {T, -60, 0, All, 420}, {.Color = Ink.WithAlpha(0.62f), .Lean = 0, .Fade = {1, 1, 0, 1}});
    page.Plate("Wall", {B, -60, 0, All, 300}, {.Color = Ink.WithAlpha(0.86f), .Lean = 0, .Fade = {1, 1, 1, 0}});
    PutCape(page);
    const Ref<GiftsPage> gifts = page.Add<GiftsPage>();
    gifts->Purse = Purse::Put(page);

    page.Text("Title", {TL, 150, 64, Fit, 116}, Say("gifts/title"), type::Title);
    const Panel words = Arrives::Put(page, "Words", {BL, 150, 34, 1060, 100});
    gifts->From = Localized(words.Text("From", {TL, 4, 0, Fit, 46}, "", type::Label, {.Color = Gold}));
    gifts->Words = Localized(words.Text("Words", {TL, 0, 46, Fit, 50}, "", type::Body));

    const Panel days = page.Group("Days", {});
    // One group for the labels and what PutGreetsOrNot adds, so a single flag locks them while the
    // camera is on its way. The back prompt hangs on the page itself and isn't locked with them.
    gifts->Days = days.Add<CanvasGroup>();
    const Ref<SceneObject> wall = PutLedge("Gifts", Wall);
    SeenWith::Put(wall, page.Object());
    // The parcel comes first, since PutLabel needs it for its place.
    for (int day = 0; day < int(std::size(Gifts)); ++day) {
        const Gift& gift = Gifts[day];
        gifts->Parcels.push_back(Parcel::Put(gift.Look, *wall, {Apart * float(day - 3), 0, -0.04f}, gift.Turn));
        gifts->Labels.push_back(PutLabel(days, day, gifts->Parcels.back()));
    }
    PutGreetsOrNot(days);
    Script::Offer("gifts", {&menu, &game::MainMenuManager::OpenDailyRewards});
    PutBackPrompt(page)->OnClick.Wire(&menu, &game::MainMenuManager::Back);
}

}  // namespace content
