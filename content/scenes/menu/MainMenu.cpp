/*
 * Builds the main menu page and ties its buttons to the menu manager, along with small components
 * that keep the shade, the gold points and the keys in step with it. PutMainMenu lays down the
 * shade, the cape and the page in that order, then the bars, the small buttons and the big lines.
 * The canvas groups made here go into the manager's fields, and the components read them late in
 * the frame, so they follow whatever fades the page. The line for playing is returned, so that the
 * keys can begin there.
 */
#include "content/interface/LanguageList.h"
#include "content/scenes/menu/MenuScene.h"
#include "content/texts/Texts.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/Application.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/Controls.h"
#include "game/menus/MainMenuManager.h"
#include "game/online/notices/TAVRO_Notice.h"
#include "game/pause/CreditsText.h"
#include "game/rewards/DailyLoginReward.h"
#include "game/rewards/LucyDraw.h"
#include "game/session/message/MessageBoxInstance.h"

namespace content {

using namespace engine;

namespace {

/// Comes and goes with a page that lies above something else.
class ShadeOfPage : public Component {
public:
    Ref<CanvasGroup> Page;

private:
    // The shade isn't below the page, so the page's fading doesn't reach it and it copies the
    // alpha itself: at half a page it has 0.44. Page must be set before the first late frame.
    void OnLateFrame() override { Object()->Get<Plate>()->Color.a = 0.88f * Page->Alpha; }
};

void PutCredits(const Panel& bar) {
    const Panel row = bar.Row("Credits", {TR, 64, 50, Fit, 60}, {.Padding = {26, 30}, .Spacing = 14});
    row.Add<Plate>()->Color = Glass;
    row.Icon("Coin", {C, 0, 0, 38, 38}, "credit", Gold);
    row.Text("Amount", {C, 0, 0, Fit, 44}, "", type::Label)->Object()->Add<game::CreditsText>();
}

/// The cape goes to the lines first: nothing else can be chosen before them, but by whoever presses it. Who left from
/// here finds his place again.
class WaitsForLines : public Component {
public:
    Ref<CanvasGroup> Lines;

private:
    void OnLateFrame() override {
        const Ref<CanvasGroup> group = Object()->Get<CanvasGroup>();
        const Ref<SceneObject> pressed = Pressed();
        // The exchange hands back the old state, so waited is true just in the frame in which the
        // row opens again. A pressed button keeps the row open even while the lines take no
        // pointers; otherwise its own press would shut it.
        const bool waited = !std::exchange(group->Interactable, pressed || Lines->BlocksPointers);
        if (!group->Interactable) return;
        if (pressed) _place = pressed;
        // The old place is selected before the selection is read below. The other way round,
        // _place would be overwritten by whatever was selected meanwhile, and the return would be
        // lost. While the row is shut the early return above leaves _place as it was.
        if (waited && _place) EventSystem::Select(_place);
        const Ref<SceneObject> selected = EventSystem::Selected();
        // A selection outside this row clears the place, so the row doesn't pull the keys back
        // when it opens the next time.
        _place = selected && selected->IsBelow(*Object()) ? selected : nullptr;
    }
    Ref<SceneObject> Pressed() const {
        for (const Ref<Button>& one : Object()->InChildren<Button>())
            if (one->IsPressed()) return one->Object();
        return nullptr;
    }
    Ref<SceneObject> _place;
};

void AskToQuit() {
    // Storing comes before the question, so that the box can tell how it went: without a problem
    // it is made with 0, otherwise with 1 and the problem's text.
    Preferences::StoreNow();
    const std::string problem = Preferences::Problem();  // then nothing is safe
    const auto box = game::MessageBoxInstance::CreateMessageBox("storage", "quit", problem.empty() ? 0 : 1, problem);
    // Without a box nobody could press okay, so the game quits at once.
    if (box)
        box->OnOkayClick = &Application::Quit;
    else
        Application::Quit();
}

/// A gold point where something waits for him.
class NewsPoint : public Component {
public:
    bool (*Waits)() = nullptr;

private:
    // Asked anew in each late frame, so the point goes out without being told. It changes its
    // alpha and stays active, or it would stop asking.
    void OnLateFrame() override { Object()->Get<Ring>()->Color.a = Waits() ? 1 : 0; }
};
bool GiftWaits() { return game::DailyLoginReward::Instance()->HasPendingReward(); }
bool DrawWaits() { return game::LucyDraw::Instance()->HasFreeDraw(); }
bool NewsWait() { return game::TAVRO_Notice::Instance()->IsNews(); }

/// What one looks into now and then. Without words only its sign stands there.
Ref<Button> PutSmall(const Panel& row, std::string_view icon, const Words& words, bool (*waits)()) {
    const Panel plate = row.Row(std::string(icon), {C, 0, 0, Fit, 68}, {.Padding = {26, 26}, .Spacing = 14});
    const auto back = plate.Add<Plate>();
    back->Color = Glass;
    back->Opens = true;
    const Ref<Image> sign = plate.Icon("Icon", {C, 0, 0, 36, 36}, icon);
    // The icon's own object serves as a panel, so the point hangs at the upper right corner of the
    // sign and not of the whole button.
    const Panel corner(Ref<SceneObject>(sign->Object()));
    if (waits) corner.Ring("News", {TR, -9, -6, 20, 20}, Ring::Disc, Gold)->Object()->Add<NewsPoint>()->Waits = waits;
    if (words.Sentence) plate.Text("Words", {C, 0, 0, Fit, 68}, words, type::Small);
    return MakeButton(plate);
}

}  // namespace

Ref<Button> PutMainMenu(const Panel& screen, game::MainMenuManager& menu) {
    // Above the shade and below all pages: the cape flies while they come and go.
    const auto shade = screen.Plate("Shade", {L, -120, 0, 1150, All}, {.Color = Ink, .Fade = {1, 0, 1, 1}})
                           ->Object()
                           ->Add<ShadeOfPage>();
    PutCape(screen);
    const auto [page, group] = PutMenuPage(screen, "Main menu");
    // The shade was made before the page so as to lie below it, and learns of its group only here.
    menu.MainMenuCanvas = shade->Page = group;

    const Panel top = page.Group("Top", {T, 0, 0, All, 140});
    menu.MainMenuTopBar = top.Rect();
    top.Text("Name", {TL, 64, 40, 500, 64}, "Vantrel", type::Heading);
    PutCredits(top);

    const Panel bottom = page.Group("Bottom", {B, 0, 0, All, 112});
    menu.MainMenuBottomBar = bottom.Rect();
    PutPrompts(bottom, std::array{Prompt{game::Controls::Confirm, Say("ui/choose")}});

    const Panel small = bottom.Row("More", {}, {.Spacing = 14});
    // The width is the parent's less 138 and 416: in a bar of 1920 the row is 1366 wide and ends
    // at 1504.
    small.Rect()->SetPlace({{0, 0}, {1, 0}, {0, 0}, {138, 22}, {-138 - 416, 68}});  // beside the prompts
    PutSmall(small, "gift", Say("menu/gifts"), GiftWaits)
        ->OnClick.Wire(&menu, &game::MainMenuManager::OpenDailyRewards);
    PutSmall(small, "home", Say("menu/draw"), DrawWaits)->OnClick.Wire(&menu, &game::MainMenuManager::OpenLuckyDraw);
    PutSmall(small, "pen", Say("menu/code"), nullptr)->OnClick.Wire(&menu, &game::MainMenuManager::OpenRedeem);
    PutSmall(small, "news", IsNarrow() ? Words("") : Say("menu/news"), NewsWait)
        ->OnClick.Wire(&menu, &game::MainMenuManager::OpenNotice);
    PutSmall(small, "cloud", IsNarrow() ? Words("") : Say("cloud/title"), nullptr)
        ->OnClick.Wire(&menu, &game::MainMenuManager::OpenLoginPage);
    PutSmall(small, "about", "", nullptr)->OnClick.Wire(&menu, &game::MainMenuManager::OpenAboutUs);

    const Panel middle = page.Group("Middle", {L, 150, -20, 900, 500});
    menu.MainMenuCenterButtons = middle.Add<CanvasGroup>();
    menu.TapToStartHandoverDelay = menu.CenterButtonsDelay = 0.05f;
    menu.CenterButtonsFadeSpeed = 10;
    // WaitsForLines takes this group from its own object, so both must sit on the row.
    small.Add<CanvasGroup>();
    small.Add<WaitsForLines>()->Lines = menu.MainMenuCenterButtons;
    const Panel lines = Menu(middle, {TL, 0, 0, 900, 500});
    const auto play = MenuLine(lines, "Play", Say("menu/play"), type::Title);
    play->OnClick.Wire(&menu, &game::MainMenuManager::OpenPlayScreen);
    MenuLine(lines, "Options", Say("tab/options"))->OnClick.Wire(&menu, &game::MainMenuManager::OpenOptions);
    MenuLine(lines, "Language", Say("option/TEXT_LANGUAGE"))->OnClick.Wire([] { OpenLanguageList(); });
    const auto quit = MenuLine(lines, "Quit", Say("menu/quit"));
    quit->OnClick.Wire(&AskToQuit);
    // Each line is its own right neighbour, so the right key stays on it.
    for (const Ref<Button>& line : lines.Object()->InChildren<Button>(true)) line->NextRight = line;
    // The small row closes the ring between the last line and the first: up from it leads to
    // quitting, down to playing, and up from playing leads to its first button.
    for (const Ref<Button>& one : small.Object()->InChildren<Button>(true)) {
        one->NextUp = quit;
        one->NextDown = play;
    }
    play->NextUp = small.Object()->FirstInChildren<Button>(true);
    return play;
}

}  // namespace content
