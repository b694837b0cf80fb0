// Two ways to play, as two pictures cut by the slope.
#include "content/interface/Pictures.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/texts/Texts.h"
#include "engine/core/Text.h"
#include "engine/render/Material.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/Controls.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/menus/MainMenuManager.h"
#include "game/menus/play/PlayScreenAds.h"
#include "game/menus/play/PlayScreenSide.h"
#include "game/menus/play/PlayScreenSides.h"
#include "game/menus/play/PlayScreenTimeline.h"
#include "game/online/ads/TavroAdUnit.h"
#include "game/session/message/MessageBoxData.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VariablePass.h"

namespace content {

using namespace engine;
using game::PlayScreenSide, game::PlayScreenSides, game::PlaySideMode;

namespace {

constexpr float Overhang = 100;  // so far the outer cards go on beyond the window: their sides lean, too

// At least 1, so a game that hasn't begun still names its first chapter.
int NextChapter(int slot = 0) { return std::max(1, game::ProgressStore::GetMainQuest(slot).CurrentChapter); }
// Told means that the next chapter lies beyond the last one; to stand in the last isn't enough.
bool IsStoryTold(int slot = 0) { return NextChapter(slot) > game::VariablePass::STORY_CHAPTER_COUNT; }
bool IsToldAgain() {
    constexpr int Plus = game::VariablePass::STORYMODE_PLUS_SAVE_SLOT;
    // The first story is over and the second has begun but isn't over. Whether there is a second
    // must be asked by itself, since NextChapter gives at least 1 and can't show an empty slot.
    return IsStoryTold() && game::ProgressStore::HasMainQuest(Plus) && !IsStoryTold(Plus);
}

/// What the keys choose first. Once the story is told, nobody calls for help in its city any more.
Ref<Button> FirstOf(const PlayScreenSide& side) {
    // Both buttons must be set before this is called for the story.
    return side.Mode == PlaySideMode::Story && IsToldAgain() ? side.ExtraButton : side.SelectButton;
}

/// The keys go to the card that opens, as soon as its words have come in. The cape slides in with them.
class OpenCardTakesKeys : public Component {
    // Finds the sides on its own object, so the two components belong on the same row.
    void OnStarted() override {
        _sides = Object()->Get<PlayScreenSides>();
        _sides->SelectionChanged.Add(this, &OpenCardTakesKeys::Follow);
    }
    // Drops the card that was awaited and lets the cape go, so that a closed screen holds neither.
    void OnDisabled() override { Follow(-1); }
    void OnFrame() override {
        // The bar slides, so within 1 of its goal counts as there. The button is selected first
        // and the hold is dropped afterwards, so the cape has somewhere to go. With no card left
        // to await, the frames after that do nothing until another card is chosen.
        if (!_opens || std::abs(_opens->BottomBar->AnchoredPosition().x - _sides->SelectedBarX) > 1) return;
        EventSystem::Select(FirstOf(*_opens)->Object());
        Follow(-1);
    }
    void Follow(int index) {
        // A negative index means no card. Otherwise the cape is held at the button that will be
        // selected, and moves along with it while the bar comes in.
        _opens = index < 0 ? nullptr : _sides->Sides[size_t(index)];
        CapeFocus::HoldAt(_opens ? FirstOf(*_opens)->Object()->Get<RectTransform>() : nullptr);
    }

    Ref<PlayScreenSides> _sides;
    Ref<PlayScreenSide> _opens;
};

/// A closed card has room for its name only, and what it offers waits.
class ClosedName : public Component {
public:
    Ref<PlayScreenSides> Sides;
    Ref<PlayScreenSide> Side;
    Ref<Button> Open;
    Ref<CanvasGroup> Offers;

private:
    void OnEnabled() override { Open->Interactable = !Side->Locked(); }
    void OnFrame() override {
        const auto group = Object()->Get<CanvasGroup>();
        const float width = Side->Object()->Get<LayoutElement>()->GetSettings().Flexible.x;
        // The share of the width tells how far the card is open. With widths of 1 and 3, a card at
        // 1.5 is a quarter open and its closed name has an alpha of 0.75.
        group->Alpha = 1 - InverseLerp(Sides->UnselectedWidth, Sides->SelectedWidth, width);
        group->Interactable = group->BlocksPointers = group->Alpha > 0.5f;
        // The opposite of the line above, so that exactly one of the two takes input. At an alpha
        // of just 0.5 it is already the offers.
        Offers->Interactable = Offers->BlocksPointers = !group->Interactable;
    }
};

/// "Chapter 3": where the story goes on. After its end he flies over the city that it has left.
class NamesNextChapter : public Component {
    void OnEnabled() override {
        const auto words = Object()->Get<game::LocalizedGlyvex>();
        // Read at each opening, as the story may have gone on since. In chapter 3 the tail is a
        // space and the number; after the end it is empty, for the sentence is then another one.
        // It is set first, so that the new sentence doesn't come with an old number.
        words->tail = IsStoryTold() ? "" : Concat(" ", NextChapter());
        words->SetSentence(Say(IsStoryTold() ? "play/fly" : "play/chapter"));
    }
};

/// What the story promises; after its end, what people say then.
class StoryInShort : public Component {
    void OnEnabled() override {
        const char* const words = IsStoryTold() ? "subtitle/people/after-7/5" : "play/story/text";
        Object()->Get<game::LocalizedGlyvex>()->SetSentence(Say(words));
    }
};

// What PutCard leaves open: the side still needs its buttons, and they go into this row.
struct Card {
    Ref<PlayScreenSide> Side;
    Panel Buttons{nullptr};
};

Card PutCard(const Panel& row, const Ref<PlayScreenSides>& sides, PlaySideMode mode, const std::string& key,
             float left) {
    const Panel card = row.Group(key, {});
    // The mask cuts the card along the slope. The picture and the shade inside have no lean of
    // their own, or they would be slanted twice.
    card.Add<Mask>()->Lean = Slope;
    // With no least or preferred width, the cards share the row by their flexible parts alone: 1
    // and 3 give a quarter and three quarters. ClosedName reads the same number to see how far the
    // card is open.
    card.Add<LayoutElement>()->Set({.Least = {0, 0}, .Preferred = {0, 0}, .Flexible = {1, 1}});
    const auto cover = card.Picture("Cover", {C, -90, 0, All, All}, Pictures::Get(key));
    cover->Lean = 0;
    cover->StopsPointers = true;
    card.Plate("Shade", {B, -200, 0, All, 560}, {.Color = Ink.WithAlpha(0.9f), .Lean = 0, .Fade = {1, 1, 1, 0}});
    PutCape(card);

    const auto side = card.Add<PlayScreenSide>();
    side->Mode = mode;
    // As wide as the closed card within the window.
    const Panel closed = card.Group("Closed", {});
    const bool isLast = mode == PlaySideMode::FreeMode;
    const float begin = left - 40, end = isLast ? Overhang + 20 : 160;
    // Taken off the card's width are 210 and 160 for the story, 60 and 120 for free play. The last
    // card's end counts the 100 that lie beyond the window. A story card 600 wide thus leaves 230
    // for its name.
    closed.Rect()->SetPlace({{0, 0}, {1, 0}, {0, 0}, {begin, 120}, {-begin - end, 240}});
    // ClosedName fades this group, so it must sit on the same object.
    closed.Add<CanvasGroup>();
    const auto name = closed.Add<ClosedName>();
    name->Sides = sides;
    name->Side = side;
    const Panel line = Menu(closed, {B, 0, 0, All, 76});
    TextStyle small = type::Heading;
    small.Size = 42;  // the closed card of a narrow window has room for little
    const auto open = MenuLine(line, "Open", Say("play/" + key), small);
    name->Open = open;
    const auto seat = open->Object()->Get<CapeSeat>();
    seat->FromWindowEdge = false;
    seat->Left = 44;
    open->OnClick.Wire(side.Raw(), [side] {
        // Asked again at the press, because Interactable was set when the panel was enabled. The
        // owner, too, is read only now, so the card can be built before it has one.
        if (!side->Locked()) side->Owner->Select(side);
    });
    const Panel locked = closed.Group("Locked", {});
    locked.Icon("Lock", {BL, 4, 168, 60, 60}, "lock");
    locked.Text("Words", {B, 0, 84, All, 76}, Say("play/free/locked"), type::Small,
                {.Lines = 2, .Height = VerticalAlign::Bottom});
    side->LockedPanel = locked.Object();

    // The outer group holds the card's own distance from the left, and only the inner bar slides.
    // So both cards can use the same two bar positions, though their words begin at 250 and at
    // 100.
    const Panel bar = card.Group("Place", {BL, left, 104, 980, 330}).Group("Bar", {BL, 0, 0, 980, 330});
    side->BottomBar = bar.Rect();
    name->Offers = bar.Add<CanvasGroup>();
    bar.Text("Name", {TL, 0, 0, Fit, 116}, Say("play/" + key), type::Title);
    const Ref<Text> words = bar.Text("Words", {TL, 4, 128, 780, 90}, Say("play/" + key + "/text"), type::Body,
                                     {.Color = Glove.WithAlpha(0.85f), .Lines = 2, .Height = VerticalAlign::Top});
    if (mode == PlaySideMode::Story) words->Object()->Add<StoryInShort>();
    return {side, bar.Row("Buttons", {TL, 0, 256, Fit, 74}, {.Spacing = 18})};
}

/// As wide as its words.
Ref<Button> PutAction(const Panel& row, std::string name, const Words& words, std::string_view icon = {}) {
    const Panel plate = row.Row(std::move(name), {C, 0, 0, Fit, 74}, {.Padding = {34, 34}, .Spacing = 12});
    const auto back = plate.Add<Plate>();
    back->Color = Quiet.Color;
    back->Opens = true;
    if (!icon.empty()) plate.Icon("Icon", {C, 0, 0, 34, 34}, icon);
    plate.Text("Words", {C, 0, 0, Fit, 74}, words, type::Label);
    return MakeButton(plate);
}

void PutStoryActions(const Card& card) {
    card.Side->SelectButton = PutAction(card.Buttons, "Go on", Say("play/chapter"), "play");
    // Sits on the text itself and not on the button, since it looks for the localized words on its
    // own object.
    card.Side->SelectButton->Object()->FirstInChildren<Text>(true)->Object()->Add<NamesNextChapter>();
    card.Side->ExtraButton = PutAction(card.Buttons, "Story plus", Say("play/plus"));
    // Comes after both buttons, since FirstOf may choose either. This choice is made once, while
    // the menu is built; OpenCardTakesKeys asks anew at each change.
    FirstOf(*card.Side)->Object()->Add<TakesKeys>();
    card.Side->TimelineButton = PutAction(card.Buttons, "Chapters", Say("play/chapters"));
    const auto message = std::make_shared<game::MessageBoxData>();
    message->Title = Say("play/restart");
    message->Content = Say("play/restart/text");
    card.Side->ResetStoryModePlusMessage = message;
}

void PutFreeActions(const Card& card) {
    card.Side->SelectButton = PutAction(card.Buttons, "Fly", Say("play/fly"), "play");
    card.Side->SelectButton->Object()->Add<TakesKeys>();
    card.Side->ExtraButton = PutAction(card.Buttons, "Incidents", Say("play/incidents_on"));
    // The label starts with the words for on. The side gets it together with both sentences, so
    // that it can change the words without knowing their keys.
    card.Side->IncidentsLabel = card.Side->ExtraButton->Object()->FirstInChildren<game::LocalizedText>(true);
    card.Side->IncidentsOnSentence = Say("play/incidents_on");
    card.Side->IncidentsOffSentence = Say("play/incidents_off");
}

Ref<game::PlayScreenTimeline> PutChapters(const Panel& page) {
    const Panel list = page.Group("Chapters", {});
    const auto chapters = list.Add<game::PlayScreenTimeline>();
    chapters->Panel = list.Add<CanvasGroup>();
    chapters->Panel->Alpha = 0;
    list.Veil(0.95f);
    PutCape(list);
    const Panel words = list.Group("Words", {L, 150, -10, 1300, 790});
    words.Text("Title", {TL, 0, 0, Fit, 120}, Say("play/chapters"), type::Title);
    const Panel lines = Menu(words, {TL, 0, 150, 1300, 640});
    // A pattern for the lines of the list. The chapter's name is added to it below, so that a copy
    // of the line brings both texts along; the words in them now merely hold the place.
    chapters->ChapterTemplate = MenuLine(lines, "Chapter", Say("play/chapter"));
    chapters->ChapterSentence = Say("play/chapter");
    const Panel line(chapters->ChapterTemplate->Object());
    line.Text("Name", {C, 0, 0, Fit, 76}, Say("chapter/1"), type::Body, {.Color = Glove.WithAlpha(0.85f)});
    // Chapters count from 1 and the list from 0: the name of chapter 3 is at index 2.
    for (int chapter = 1; chapter <= game::VariablePass::STORY_CHAPTER_COUNT; ++chapter)
        chapters->ChapterNames.push_back(Say(Concat("chapter/", chapter)));
    chapters->CloseButton = PutBackPrompt(list);
    chapters->CloseButton->Shortcut = game::Controls::Back;
    // Switched off only after its parts are in place. Its alpha is 0 as well, so it doesn't flash
    // up when it is switched on to fade in.
    list.Object()->SetActive(false);
    return chapters;
}

}  // namespace

static void PutFilmsOnTheWay() {
    const Ref<SceneObject> object = NewObject("Films on the way");
    const auto films = object->Add<game::PlayScreenAds>();
    films->PlayScreenInterstitialAd = object->Add<game::TavroInterstitialAd>();
    films->PlayScreenInterstitialAd->AdUnitId = "play short";
    films->PlayScreenRewardedAd = object->Add<game::TavroRewardedAd>();
    films->PlayScreenRewardedAd->AdUnitId = "play long";
    films->PlayScreenRewardedAd->QuietMode = true;  // he hasn't asked for it
}

void PutPlayScreen(const Panel& screen, game::MainMenuManager& menu) {
    PutFilmsOnTheWay();
    const auto [page, group] = PutMenuPage(screen, "Play");
    menu.ExtraScreens.push_back({.Screen = game::MenuScreen::PlayScreen, .CameraAnimation = "Menu", .Canvas = group});
    page.Veil(1);

    // The negative padding makes the row wider than the window by 100 on either side: 2120 in a
    // window of 1920.
    const Panel row = page.Row("Cards", {}, {.Padding = {-Overhang, -Overhang}, .Stretches = true});
    const auto sides = row.Add<PlayScreenSides>();
    row.Add<OpenCardTakesKeys>();
    // The first 100 of this card lie outside the window, so its words begin 150 inside it, in line
    // with the other pages.
    const Card story = PutCard(row, sides, PlaySideMode::Story, "story", 150 + Overhang);
    PutStoryActions(story);
    PutFreeActions(PutCard(row, sides, PlaySideMode::FreeMode, "free", 100));
    // The cards count in the order in which they were put. Free play opens first only when the
    // story is told and no second one is under way.
    sides->DefaultSelected = IsStoryTold() && !IsToldAgain() ? 1 : 0;
    sides->GrayscaleMaterial = Material::Create("CutPicture");
    sides->UnselectedColor = Color(0.6f, 0.6f, 0.6f);
    // The story's bar begins at 250 and is 980 wide, so its right end comes to lie at -170.
    sides->UnselectedBarX = -1400;  // out of the window with all its width

    // Put after the cards, so that it lies over the cut between them.
    sides->CenterLine = page.Plate("Line", {C, 0, 0, 10, All}, Ink)->Object()->Get<RectTransform>();
    const Panel question = page.Row("Question", {T, 0, 0, Fit, 72}, {.Padding = {55, 55}});
    question.Add<Plate>()->Color = Glass;
    question.Text("Words", {C, 0, 0, Fit, 72}, Say("play/question"), type::Heading);
    sides->ChooseMode = question.Rect();
    sides->ChooseModeUnselectedY = -32;
    // The question is 72 high, so its lower edge stops 28 above the window.
    sides->ChooseModeSelectedY = 100;  // above the window, with all that hangs from its letters

    PutBackPrompt(page)->OnClick.Wire(&menu, &game::MainMenuManager::Back);
    // Put last, so that the list covers the cards and everything else on this page. Only the story
    // has chapters to show.
    story.Side->Timeline = PutChapters(page);
}

}  // namespace content
