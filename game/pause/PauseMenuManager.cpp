/*
 * Stops the game behind a first screen and a bar of pages, and lets it go on again. SetPause sets
 * `Pause`, the time, the sound and the HUD, and returns to the first screen with no tab current;
 * OpenSection then swaps that screen for a page, so the shortcuts to a page call SetPause before
 * it. UpdateMe reads the keys first and then moves the opening on, so both follow the same `Pause`
 * within a frame. A tab's number is also its index into the lists of tabs, groups, headers and
 * views, which must agree in order.
 */
#include "game/pause/PauseMenuManager.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/Application.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "game/cinematics/SequenceManager.h"
#include "game/foundation/Controls.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/VyrnState.h"
#include "game/hero/suits/SuitCustomRenderer.h"
#include "game/hero/suits/SuitEquip.h"
#include "game/hud/GameplayHUD.h"
#include "game/hud/MinimapRenderer.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/pause/OutfitMenuManager.h"
#include "game/pause/PageParts.h"
#include "game/pause/SkillMenuManager.h"
#include "game/pause/VyrnMenuManager.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/message/MessageBoxInstance.h"
#include "game/session/progress/ProgressStore.h"
#include "game/settings/GameOptionsManager.h"
#include "game/tutorial/TutorialMenuManager.h"
#include "game/view/CameraFeel.h"

namespace game {

using PageParts::Show;

namespace {

constexpr float OpeningRate = 6;  // of the remaining way, a second
constexpr float RisesBy = 100, GrowsBy = 0.2f;
constexpr float Loudness = 0.4f;
constexpr float MostReputation = 1000;
constexpr Color Dark{0, 0, 0, 0.9f};  // of a tab that is closed, and of the icon of the open one

}  // namespace

// ---- its life ----

void PauseMenuManager::OnCreated() {
    ProgressStore::onReputationChange.Add(this, &PauseMenuManager::RefreshReputation);
    Application::OnBackground.Add(this, &PauseMenuManager::OnBackground);
}

/// Whoever looks at another window isn't beaten meanwhile.
void PauseMenuManager::OnBackground(bool inBackground) {
    // A game that already stands still, through this menu or through frozen time, is left as it
    // is.
    if (inBackground && !Pause && !TavroTimeManager::isTimeFrozen()) SetPause(true, true);
}

void PauseMenuManager::OnStarted() {
    // While `Pause` is still false nothing counts as changed, so no sound plays, yet time, HUD,
    // blur and panels are all put into the state of a running game.
    SetPause(false, true);
    Wire();
}

void PauseMenuManager::Wire() {
    const Ref<GameplayHUD> hud = GameplayHUD::Instance();
    const Ref<Button> minimap = hud && hud->GameplayMinimap ? hud->GameplayMinimap->Object()->Get<Button>() : nullptr;
    if (minimap) minimap->OnClick.Add(this, &PauseMenuManager::OnMinimapClick);
    if (GeneralMenuHeader) {
        _headerGroup = GeneralMenuHeader->Object()->Get<CanvasGroup>();
        _headerRect = GeneralMenuHeader->Object()->Get<RectTransform>();
    }
    // `i` is captured by value: each button keeps its own place in the list, and that place is the
    // TabNumber it opens.
    for (size_t i = 0; i < Tabs.size(); ++i) Tabs[i]->OnClick.Add(this, [this, i] { OpenSection(int(i)); });
    CurrentTab = None;
    Show(PauseMenu, false);
    Show(GeneralMenu, false);

    const auto resume = [this] { SetPause(false, false); };
    if (BackButton) BackButton->OnClick.Add(this, resume);
    if (PauseScreenButton.size() > 0) PauseScreenButton[0]->OnClick.Add(this, resume);
    if (PauseScreenButton.size() > 1) PauseScreenButton[1]->OnClick.Add(this, &PauseMenuManager::OnOptionsClick);
    Show(CharacterPanel, false);
    if (suitCustomRenderer) suitCustomRenderer->SetEnable(false);
    WireTimeOfDay();
    RefreshReputation(0);
}

// ---- stopping and going on ----

void PauseMenuManager::SetPause(bool pause, bool instant) {
    // This comes before anything is touched: on the early return `Pause`, the time and CurrentTab
    // stay as they were, and going on takes a second request.
    if (!pause && CurrentTab == Options && gameOptions && gameOptions->isTabOpened()) {
        Log::Info("a page of options was open; the game still waits");
        return gameOptions->CloseTab(true);
    }
    // The sound depends on a real change. The shortcuts call SetPause(true, true) from a paused
    // game too, and that must not sound like a new opening.
    const bool hasChanged = std::exchange(Pause, pause) != pause;
    TavroTimeManager::SetPause(pause);
    if (hasChanged) AudioPlayer::PlayAudioUnpausable(pause ? OpenAudio : CloseAudio, Loudness);

    Show(GeneralMenu, false);
    Show(PauseMenu, pause);
    LeaveOtherMenus();
    SetTimeOfDayPanel(false, true);
    MinimapRenderer::SwitchMiniMode(!pause);
    if (PauseMenuGroup) SetVisibleX(*PauseMenuGroup, pause);
    // OpenSection ignores the tab that is already current. Without this reset, a page left by
    // closing the menu could not be opened again the next time.
    CurrentTab = None;
    if (pause) {
        if (PauseMenuGroup) PauseMenuGroup->Alpha = instant ? 1 : 0;
        // Places the contents by the new alpha at once instead of waiting for the next UpdateMe.
        // After an instant opening alpha is 1, so they stand at their end straight away.
        StepOpening();
        RefreshReputation(0);
        RefreshQuest();
    }
    CameraFeel::SetBlur(pause);
    GameplayHUD::HideGameplayUI(pause, this);
    RefreshTimeOfDaySection();
}

/// Whatever may be open above the game.
void PauseMenuManager::LeaveOtherMenus() {
    GameOptionsManager::StopVideo();
    if (vyrnMenuManager && vyrnMenuManager->isActive()) vyrnMenuManager->CloseFromPauseMenu();
    if (traversalChallengeManager && TraversalChallengeManager::isMenuActive())
        TraversalChallengeManager::HideTraversalMenu();
    if (gameOptions && gameOptions->isTabOpened()) gameOptions->CloseTab(true);
}

void PauseMenuManager::RefreshQuest() {
    if (QuestInstruction && QuestInstruction->Object()->IsActive()) GameUtils::RefreshAllLayouts(QuestInstruction);
}

void PauseMenuManager::StepOpening() {
    // Unscaled, because the menu has to move while the game's time stands. At 60 frames a second
    // the share is 6 / 60 = 0.1 of what remains, so the steps grow smaller towards the end. A
    // frame of half a second would give 3, and the clamp makes that 1, so nothing overshoots.
    const float share = Clamp01(OpeningRate * Time::UnscaledDelta());
    if (PauseMenuGroup) {
        LerpTo(*PauseMenuGroup, 1, share);
        const float open = Clamp01(PauseMenuGroup->Alpha);
        // Both movements follow alpha. At 0 the lower content has y = -100 and the centre is 1.2
        // times its size; at 0.5 it is -50 and 1.1; at 1 they rest at 0 and 1.
        if (LowerContent) LowerContent->SetAnchoredPosition({0, RisesBy * open - RisesBy});
        if (CenterContent) CenterContent->Object()->SetLocalScale(1 + GrowsBy - GrowsBy * open);
    }
    if (!_headerGroup) return;
    LerpTo(*_headerGroup, 1, share);
    // The offset holds two values of x, not a point. With -60 and 0, an alpha of 0.5 puts the
    // header at x = -30; its y is kept.
    const auto [from, to] = std::pair(GeneralMenuHeaderOffset.x, GeneralMenuHeaderOffset.y);
    _headerRect->SetAnchoredPosition({Lerp(from, to, Clamp01(_headerGroup->Alpha)), _headerRect->AnchoredPosition().y});
}

// ---- pages ----

void PauseMenuManager::OpenSection(int tab) {
    if (tab == CurrentTab) return;
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    if (tab == Suits && hero && hero->cutsceneMode) {
        // SetPause goes back to the first screen, so the refused page leaves nothing half open,
        // and the message comes after it.
        SetPause(true, true);
        MessageBoxInstance::CreateMessageBox(CutsceneTabMessage);
        return;
    }
    CurrentTab = tab;
    Show(GeneralMenu, true);
    Show(PauseMenu, false);
    if (skillMenu) skillMenu->ResetSelectionAndScroll();
    if (tutorialMenu) tutorialMenu->ResetSelectionAndScroll();
    LeaveOtherMenus();
    ShowTab(tab);
    RefreshTimeOfDaySection();

    // The tab is an index here and below, so it must be a real page, never None, and both lists
    // need an entry for it.
    if (GeneralMenuHeader) GeneralMenuHeader->SetSentence(TabHeaders[size_t(tab)]);
    // Starts the header's slide anew; StepOpening brings it back in over the next frames.
    if (_headerGroup) _headerGroup->Alpha = 0;
    Show(CreditsPanel, tab == Suits || tab == Skills);
    // A negative view hides the panel and switches its renderer off, and SwitchView is then not
    // called.
    const int view = TabCharacterSenario[size_t(tab)];
    Show(CharacterPanel, view >= 0);
    if (suitCustomRenderer) {
        suitCustomRenderer->SetEnable(view >= 0);
        if (view >= 0) suitCustomRenderer->SwitchView(view);
    }
    if (outfitMenu) outfitMenu->SelectSuit(SuitEquip::EquippedIndex(), true);
}

void PauseMenuManager::ShowTab(int tab) {
    for (size_t i = 0; i < Tabs.size(); ++i) {
        const bool isOpen = int(i) == tab;
        if (const Ref<Image> plate = Tabs[i]->Object()->Get<Image>()) plate->Color = isOpen ? White : Dark;
        if (const Ref<Image> icon = PageParts::ImageOf(*Tabs[i]->Object(), 0)) icon->Color = isOpen ? Dark : White;
        // TabGroups needs an entry for each tab; the entry itself may be null, which Show passes
        // over.
        Show(TabGroups[i], isOpen);
    }
}

void PauseMenuManager::OnMinimapClick() {
    // The order matters: SetPause hides the pages and clears CurrentTab, so after OpenSection it
    // would close the page again.
    SetPause(true, true);
    OpenSection(Map);
}

void PauseMenuManager::OnOptionsClick() {
    // The game is already paused when this is clicked on the first screen, so SetPause stays
    // silent and the sound has to come from here.
    AudioPlayer::PlayAudioUnpausable(OpenAudio, Loudness);
    SetPause(true, true);
    OpenSection(Options);
}

void PauseMenuManager::OpenOutfitSection() {
    SetPause(true, true);
    OpenSection(Suits);
}

void PauseMenuManager::OpenSkillSection(std::string_view selectedSkillID) {
    SetPause(true, true);
    OpenSection(Skills);
    // OpenSection resets the selection of the skill page, so the wanted skill can be chosen only
    // after it.
    if (skillMenu) skillMenu->SelectAndScrollTo(selectedSkillID);
}

// ---- every frame ----

void PauseMenuManager::UpdateMe() {
    FollowKeys();
    if (Pause) StepOpening();
    StepTimeOfDay();
    if (outfitMenu) outfitMenu->TickSuitTrial();
}

void PauseMenuManager::FollowKeys() {
    // Cards, prompts and screens that stop play have keys of their own, and a box that a key has closed has used it up.
    if (TavroTimeManager::isInternalPaused() || MessageBoxInstance::IsAsking() ||
        Button::WasTakenByShortcut(Controls::Back))
        return;
    const Ref<SequenceManager> films = SequenceManager::Instance();
    if (!Pause && films && films->IsOneComing()) return;  // the menu would show what the black hides
    const Ref<InputManager> input = InputManager::Input();
    const bool goesBack = Pause && Input::WasPressed(Controls::Back);
    if (goesBack && vyrnMenuManager && vyrnMenuManager->VyrnMenuSelected) {
        vyrnMenuManager->ToggleVyrnMenuOptions(vyrnMenuManager->OpenList());  // back from its list first
    } else if (Input::WasPressed(Controls::Pause) || goesBack) {
        // `goesBack` implies `Pause`, so while the menu is open both keys mean going on, subject
        // to SetPause's check for an open page of options. From play only the Pause key leads
        // here.
        SetPause(!Pause, false);
    } else if (vyrnMenuManager &&
               (vyrnMenuManager->isActive() ? Input::WasPressed(Controls::HeroMenu) : input->VyrnMenu())) {
        vyrnMenuManager->ToggleVyrnMenu();
    } else if (Input::WasPressed(Controls::Map)) {
        // On the map its key returns to the game; from play or from another page it opens the map.
        isInMapView() ? SetPause(false, false) : OnMinimapClick();
    } else if (CurrentTab != None) {
        const int count = int(Tabs.size());
        const int step = Input::WasPressed(Controls::TabRight) - Input::WasPressed(Controls::TabLeft);
        // Adding `count` keeps the remainder from going negative. With five tabs, left from 0
        // gives (0 - 1 + 5) % 5 = 4, and right from 4 gives (4 + 1 + 5) % 5 = 0. Both keys at once
        // cancel out. Click takes the same way as the mouse, through the handler set in Wire.
        if (step) Tabs[size_t((CurrentTab + step + count) % count)]->Click();
    }
}

// ---- what the city thinks of him ----

void PauseMenuManager::RefreshReputation(int) {
    // The value is read from the store and the argument ignored, so a caller without a change to
    // report can pass 0.
    const int reputation = ProgressStore::Reputation();
    if (ReputationFill) {
        // The direction carries the sign and the amount the size: -250 fills 250 / 1000 = 0.25
        // with Filling::Left. Zero counts as good here, as it does for the people below.
        ReputationFill->Fill = reputation >= 0 ? Image::Filling::Right : Image::Filling::Left;
        ReputationFill->FillAmount = float(std::abs(reputation)) / MostReputation;
    }
    if (ReputationText) {
        constexpr const char* LeftToRight = "\u200E";  // keeps the sign in front in Arabic and Hebrew
        // A minus comes with the number itself, so only a plus has to be added; zero stands
        // without a sign.
        ReputationText->tail = Concat("  ", LeftToRight, reputation > 0 ? "+" : "", reputation);
        ReputationText->RefreshText(Language::EN);
    }
    if (ReputationPeople) ReputationPeople->Sprite = reputation < 0 ? PeopleAngry : PeopleCheer;
}

}  // namespace game
