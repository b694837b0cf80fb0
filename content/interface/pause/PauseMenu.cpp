/*
 * Builds the pause menu as two screens, a held picture of the game and the menu over it, and hands
 * their parts to the PauseMenuManager. PutPauseMenu makes the manager first, because the first
 * screen, the pages and the powers menu are all written into it. After that HoldsGame follows the
 * manager's state in each late frame: it holds or releases the picture, fades the veil and clears
 * the selection when the pause ends. LooksAt serves buttons that show a page when merely selected;
 * they share one record of the last one shown, by which a click on it is told from a first look.
 */
#include "content/interface/pause/PauseMenu.h"

#include "content/interface/CapeFocus.h"
#include "content/interface/HeldPicture.h"
#include "content/interface/HeroStage.h"
#include "content/interface/Screens.h"
#include "content/interface/hud/Hud.h"
#include "content/interface/pause/TabBar.h"
#include "content/texts/Texts.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/platform/Preferences.h"
#include "game/foundation/Controls.h"
#include "game/hero/suits/SuitCustomRenderer.h"
#include "game/hud/GameplayHUD.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/pause/CreditsText.h"
#include "game/pause/OutfitMenuManager.h"
#include "game/pause/PauseMenuManager.h"
#include "game/pause/SkillMenuManager.h"
#include "game/pause/TrackerText.h"
#include "game/pause/VyrnMenuManager.h"
#include "game/session/GameManager.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/tutorial/TutorialMenuManager.h"

namespace content {

using namespace engine;
namespace Controls = game::Controls;
using game::PauseMenuManager;

// ---- what pages have in common ----

Ref<Text> PutPrice(const Panel& panel, const Spot& spot) {
    // Callers may take the row as the parent of the text returned, as PutPages does for
    // CreditsPanel, so the text must stay its direct child.
    const Panel row = panel.Row("Price", spot, {.Spacing = 16});
    row.Icon("Coin", {C, 0, 0, 44, 44}, "credit", Gold);
    return row.Text("Credits", {C, 0, 0, Fit, 64}, "", type::Heading);
}

// It listens only while enabled, so that a button on a hidden page doesn't answer to a selection.
void LooksAt::OnEnabled() { EventSystem::OnSelected.Add(this, &LooksAt::Follow); }
void LooksAt::OnDisabled() { EventSystem::OnSelected.Remove(this, &LooksAt::Follow); }
void LooksAt::OnStarted() { Object()->Get<Button>()->OnClick.Add(this, &LooksAt::Confirm); }

// One for all LooksAt together: the last button that was looked at or clicked. Confirm compares
// itself with it.
static Ref<LooksAt> Shown;

void LooksAt::Follow() {
    if (EventSystem::Selected() != Ref<SceneObject>(Object())) return;
    // A mouse that moves across the button may select it too, and must not open a page on its way.
    // With the mouse at rest over it, keys still do.
    const bool passesOver = !Input::ByTouch() && Input::MouseDelta() != Vec2(0) &&
                            Object()->Get<RectTransform>()->Contains(Input::MousePosition());
    if (passesOver) return;  // on its way to a button, maybe
    _selectedAt = Time::RealNow();
    // _looks is up for this one click, so that Confirm, which the click calls, doesn't take it for
    // a second choice. If OnStarted hasn't yet joined Confirm to the button, Shown is set by the
    // last line alone.
    _looks = true;
    Object()->Get<Button>()->OnClick();
    _looks = false;
    Shown = this;  // also on a page that opens with it chosen
}

/// A finger selects with the touch that clicks: that one only looks.
void LooksAt::Confirm() {
    constexpr double SecondsOfTap = 0.5;
    // This asks and sets in one: with B shown, the first click on A gives false and notes A, and
    // the next one gives true.
    const bool isShown = std::exchange(Shown, Ref<LooksAt>(this)) == Ref<LooksAt>(this);
    // Say the touch selects at 10.0 seconds and Follow shows the page. The click at 10.2 finds it
    // shown already, but within half a second it counts as the same tap. A tap at 11.0 goes on.
    const bool isFirstTap = Input::ByTouch() && Time::RealNow() - _selectedAt < SecondsOfTap;
    if (isShown && !_looks && !isFirstTap && OnChosenAgain) OnChosenAgain();
}

namespace {

/// Holds the game's picture while the menu is open, but for the moment in which the player sets the hour: then the city
/// shows as it is.
class HoldsGame : public Component {
public:
    Ref<PauseMenuManager> Menu;
    Ref<HeldPicture> Picture;
    Ref<Plate> Veil;  ///< Over the picture, behind pages.

private:
    void OnLateFrame() override {
        constexpr float Dusk = 0.62f, Rate = 4;  // a second
        const bool holds = Menu->Pause && !Menu->isTimeOfDayOpen();
        // Hold and Release are called once at a change, not in each frame.
        if (std::exchange(_holds, holds) != holds) holds ? Picture->Hold() : Picture->Release();
        // From clear to dusk takes 0.62 / 4, about 0.16 seconds, in unscaled time, which runs on
        // while the game stands still.
        Veil->Color.a = MoveTowards(Veil->Color.a, holds ? Dusk : 0, Rate * Time::UnscaledDelta());
        // True for the one frame in which the pause ends. The selection goes, so that keys in play
        // don't press a button of the closed menu.
        if (std::exchange(_paused, Menu->Pause) && !Menu->Pause) {
            EventSystem::Select(nullptr);
            CapeFocus::Forget();
        }
    }
    bool _holds = false, _paused = false;
};

/// Three bands of light behind the hero.
void PutLight(const Panel& page) {
    // The bands touch without overlapping: the middle one goes from -130 to 130, and the outer
    // ones begin there and end at 310 on either side.
    for (const auto& [x, width, alpha] : {std::tuple(-220.f, 180.f, 0.08f), {0.f, 260.f, 0.17f}, {220.f, 180.f, 0.08f}})
        page.Plate("Light", {C, x, 0, width, All}, {.Color = Glove.WithAlpha(alpha), .Fade = {1, 1, 1, 0.5f}});
}

// ---- the first screen ----

void AskForMenu() {
    const auto leave = [] { game::GameManager::Instance()->FadeToMainMenu(1.5f); };
    // Stored before the question is built, because Problem is asked right after and should tell
    // how this storing went.
    Preferences::StoreNow();
    const std::string problem = Preferences::Problem();  // then nothing is safe
    // Message 1 is used when there is a problem to tell, message 0 when there is none. If no box
    // comes, he leaves at once, so that the button still does its work.
    const auto box = game::MessageBoxInstance::CreateMessageBox("pause", "leave", problem.empty() ? 0 : 1, problem);
    if (box)
        box->OnOkayClick = leave;
    else
        leave();
}

/// What the story wants, and what the city thinks of him.
void PutState(const Panel& place, PauseMenuManager& menu) {
    const Panel lower = place.Group("Lower", {BR, 0, 0, 600, 400});
    menu.LowerContent = lower.Rect();
    // It grows upwards from 160, and the plate below is 140 high, so 20 units stay between them
    // however long the text is.
    const Panel task = lower.Column("Objective", {BR, 0, 160, 560, Fit},
                                    {.Spacing = 4, .Across = 0, .Stretches = true, .Lean = Slope});
    FillObjective(task, 36);
    menu.QuestInstruction = task.Rect();

    const Panel liked = lower.Group("Reputation", {BR, 0, 0, 560, 140});
    liked.Plate("Back", {}, Glass);
    menu.ReputationPeople = liked.Icon("People", {L, 46, 0, 64, 64}, "cheer");
    menu.PeopleCheer = Icons::Get("cheer");
    menu.PeopleAngry = Icons::Get("angry");
    const Ref<Text> reputation = liked.Text("Points", {TL, 138, 26, 380, 48}, Say("pause/reputation"), type::Label);
    menu.ReputationText = reputation->Object()->Get<game::LocalizedGlyvex>();
    menu.ReputationFill = liked.Bar("Liked", {BL, 126, 38, 380, 12});
}

/// How many calls he has answered, and how that went.
void PutRecord(const Panel& row) {
    const auto count = [&](const char* key, game::TrackedValue value) {
        const Ref<Text> words = row.Text(key, {C, 0, 0, Fit, 44}, Say(key), type::Label, Secondary);
        words->Object()->Add<game::TrackerText>()->Value = value;
    };
    count("pause/saved", game::TrackedValue::SideQuestsCleared);
    count("pause/too_late", game::TrackedValue::SideQuestsFailed);
    count("pause/your_fault", game::TrackedValue::Kills);
}

void PutFirstScreen(const Panel& all, PauseMenuManager& menu) {
    const Panel screen = all.Group("Pause", {});
    menu.PauseMenu = screen.Object();
    screen.Plate("Shade", {L, -160, 0, 1150, All}, {.Color = Ink.WithAlpha(0.92f), .Fade = {1, 0, 1, 1}});
    PutCape(screen);
    const Panel middle = screen.Group("Center", {L, 150, -10, 900, 620});
    menu.CenterContent = middle.Rect();
    middle.Text("Words", {TL, 4, 0, Fit, 44}, Say("pause/waits"), type::Label, Secondary);
    const Panel lines = Menu(middle, {TL, 0, 62, 900, 560});
    const Ref<Button> resume = MenuLine(lines, "Resume", Say("pause/resume"));
    // The key is both the name of the line and its text. The action is optional: "tab/options"
    // gets none here, and like Resume it goes to the manager in PauseScreenButton.
    const auto line = [&](const char* key, auto... action) {
        const Ref<Button> button = MenuLine(lines, key, Say(key));
        if constexpr (sizeof...(action) > 0) button->OnClick.Wire(&menu, action...);
        return button;
    };
    line("tab/map", &PauseMenuManager::OnMinimapClick);
    line("tab/suits", &PauseMenuManager::OpenOutfitSection);
    line("tab/skills", [&menu] { menu.OpenSkillSection({}); });
    menu.PauseScreenButton = {resume, line("tab/options")};
    const Ref<Button> leave = line("ui/to_menu", [] { AskForMenu(); });
    resume->NextUp = leave;
    leave->NextDown = resume;
    PutRecord(screen.Row("Record", {BL, 154, 92, Fit, 44}, {.Spacing = 44}));
    PutState(screen.Group("Place", {BR, 64, 120, 600, 400}), menu);
}

// ---- the pages ----

struct TabOfMenu {
    const char *Name, *Icon, *Header;
    int View;  ///< The hero's; −1: he isn't there.
};
// In the order of PauseMenuManager's pages, since PutPages picks pages[PauseMenuManager::Map] and
// the others by number. The groups, headers and views given to the manager run in the same order.
constexpr TabOfMenu Tabs[] = {{"map", "map", "tab/map", -1},
                              {"suits", "suit", "tab/suits", game::SuitCustomRenderer::Suits},
                              {"skills", "skills", "tab/skills", game::SuitCustomRenderer::Skills},
                              {"options", "options", "tab/options", -1},
                              {"tutorials", "book", "tab/tutorials", -1}};

Ref<Plate> PutPages(const Panel& all, game::GameplayHUD& hud, PauseMenuManager& menu) {
    const Panel general = all.Group("General", {});
    menu.GeneralMenu = general.Object();
    const Ref<Plate> veil = general.Plate("Veil", {}, PlateLook{.Color = Ink.WithAlpha(0.62f), .Lean = 0});
    const Panel hero = general.Group("Hero", {}), place = hero.Group("Place", {C, -30, 0, 860, All});
    menu.CharacterPanel = hero.Object();
    PutLight(place);
    // The suits and the skills pages share this one stage, so it is made before them.
    const Ref<game::SuitCustomRenderer> stage = PutHeroStage(hero, place);
    menu.suitCustomRenderer = stage;
    PutCape(general);

    std::vector<Panel> pages;
    for (const TabOfMenu& tab : Tabs) {
        pages.push_back(general.Group(tab.Name, {}));
        menu.TabGroups.push_back(pages.back().Object());
        menu.TabHeaders.push_back(Say(tab.Header));
        menu.TabCharacterSenario.push_back(tab.View);
    }
    const Ref<TabBar> bar = TabBar::Put(general);
    for (const TabOfMenu& tab : Tabs) bar->Add(tab.Name, tab.Icon);
    // Taken after the last Add, so that all five tabs are in it.
    menu.Tabs = bar->Tabs;
    menu.GeneralMenuHeader = Localized(bar->Header);
    const Ref<Text> credits = PutPrice(general, {TR, 64, 22, Fit, 64});
    credits->Object()->Add<game::CreditsText>()->Credits = credits;
    menu.CreditsPanel = credits->Object()->Parent();

    PutMapPage(pages[PauseMenuManager::Map], hud, menu);
    menu.outfitMenu = PutSuitsPage(pages[PauseMenuManager::Suits], stage);
    menu.skillMenu = PutSkillsPage(pages[PauseMenuManager::Skills], stage);
    menu.gameOptions =
        PutOptionsPage(pages[PauseMenuManager::Options], {&menu, [&menu] { menu.SetPause(false, false); }});
    menu.tutorialMenu = PutLessonsPage(pages[PauseMenuManager::Tutorials]);
    return veil;
}

}  // namespace

Ref<PauseMenuManager> PutPauseMenu(game::GameplayHUD& hud) {
    const Panel held = Panel::Screen("Held game", int(Order::StopsPlay));
    const Panel all = Panel::Screen("Pause menu", int(Order::Pause));
    const Ref<PauseMenuManager> menu = NewObject("Pause")->Add<PauseMenuManager>();
    menu->PauseMenuGroup = all.Add<CanvasGroup>();
    menu->PauseMenuGroup->Alpha = 0;
    menu->OpenAudio = {"Interface", "Pause", 0};
    menu->CloseAudio = {"Interface", "Pause", 1};
    menu->CutsceneTabMessage = {"pause", "no suits now"};

    PutFirstScreen(all, *menu);
    // Its three references are set in the lines below, and OnLateFrame uses them untested, so none
    // may be missing when the first late frame comes. It sits on the manager's object, not on the
    // screen it fades.
    const Ref<HoldsGame> holds = menu->Object()->Add<HoldsGame>();
    holds->Menu = menu;
    holds->Picture = held.Group("Picture", {}).Add<HeldPicture>();
    holds->Veil = PutPages(all, hud, *menu);
    menu->vyrnMenuManager = PutPowersMenu(all);

    // Put last, so that the prompt lies over the pages and the powers.
    const Panel hints = all.Group("Hints", {});
    PutCape(hints);
    menu->BackButton = PutBackPrompt(hints);
    return menu;
}

}  // namespace content
