// The menu of a race: a button for each level, over the paused game.
#include "engine/core/Text.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/hero/VyrnController.h"
#include "game/hud/GameplayHUD.h"
#include "game/language/LocalizedGlyvex.h"
#include "game/pause/PauseMenuManager.h"
#include "game/races/TraversalBadge.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/progress/ProgressStore.h"
#include "game/view/CameraFeel.h"

#include <algorithm>

namespace game {

namespace {

constexpr Color Selected = White, Other{0.7f, 0.7f, 0.7f};

void SetIfNew(Text& text, const std::string& words) {
    if (text.Get() != words) text.Set(words);
}

}  // namespace

bool TraversalChallengeManager::isMenuActive() {
    const Ref<TraversalChallengeManager> races = Instance();
    return races && races->TraversalMenu && races->TraversalMenu->IsSwitchedOn();
}

// Brings the gameplay UI back but leaves pause and blur as they are; OpenTraversalMenu(false) is
// what ends those.
void TraversalChallengeManager::HideTraversalMenu() {
    if (!isMenuActive()) return;
    Instance()->TraversalMenu->SetActive(false);
    GameplayHUD::HideGameplayUI(false, Instance());
}

void TraversalChallengeManager::OnStarted() {
    ProgressStore::LoadData();
    // A lambda, since StartChallenge has two overloads and its bare name wouldn't tell which is
    // meant.
    if (StartButton) StartButton->OnClick.Add(this, [this] { StartChallenge(); });
    if (BackButton) BackButton->OnClick.Add(this, &TraversalChallengeManager::CloseTraversalMenu);
    RefreshEnterPoints();
    if (TraversalMenu) TraversalMenu->SetActive(false);
}

void TraversalChallengeManager::OnEnterPointReached(Ref<TraversalChallenge> challenge) {
    const Ref<VyrnController> hero = VyrnController::Instance();
    if (hero && hero->Lifting.CurrentLiftingPed) return;  // somebody is on his way to the hospital, maybe
    // Asked again here because an enter point on the race's own object isn't switched off by
    // SetEnterPointActive and may still be flown into.
    if (!isInChallenge && !isStarting && !isMenuActive() && CanStartRace()) OpenChallenge(challenge);
}

void TraversalChallengeManager::OpenChallenge(Ref<TraversalChallenge> challenge) {
    if (!challenge || !challenge->HasLevels()) return;
    ActiveChallenge = challenge;
    CurrentlySelectedLevelInstance = 0;
    OpenTraversalMenu(true);
}

// Switches all that goes with the menu. Opening needs an ActiveChallenge, closing doesn't, so a
// race can call this at its start whether or not the menu is open.
void TraversalChallengeManager::OpenTraversalMenu(bool open) {
    if (open && !ActiveChallenge) return;
    const Ref<PauseMenuManager> pause = PauseMenuManager::Instance();
    if (pause && pause->Pause != open) pause->SetPause(open, true);
    if (TraversalMenu) TraversalMenu->SetActive(open);
    // Comes after SetPause, so that the pause menu stays out of sight if pausing brought it up.
    if (pause && pause->PauseMenu) pause->PauseMenu->SetActive(false);
    if (open) {
        BuildLevelList(false);
        SelectLevel(CurrentlySelectedLevelInstance);
    }
    if (ActiveChallenge) ActiveChallenge->HighlightMarker(false);
    CameraFeel::SetBlur(open);
    GameplayHUD::HideGameplayUI(open, this);
}

// ---- levels ----

void TraversalChallengeManager::BuildLevelList(bool force) {
    if (!ActiveChallenge || !ScrollContainer) return;
    const size_t count = ActiveChallenge->Levels.size();
    // The buttons are kept for the same race while their number fits; SelectLevel then brings
    // locks and times up to date through ResetInterface. A button that failed to spawn makes the
    // number too small, so the next opening builds the list anew.
    if (!force && _listedChallenge == ActiveChallenge && _levelButtons.size() == count) return;
    _listedChallenge = ActiveChallenge;
    for (const Ref<SceneObject>& old : _levelButtons) DestroyNow(old);
    _levelButtons.clear();
    // Sized before the loop, as AddLevelButton writes by index. Where a button failed a null
    // stays, and ResetInterface skips it.
    InstancedLevelInterface.assign(count, nullptr);
    for (int i = 0; i < int(count); ++i) AddLevelButton(i);
    ResetInterface();
}

void TraversalChallengeManager::AddLevelButton(int index) {
    const Ref<SceneObject> made = SelectorSpawner::SpawnChildSelector(ScrollContainer->Object(), LevelTemplate);
    if (!made) return;
    made->SetLocalScale(1);
    // The children of LevelTemplate must keep their order: lock at 0, name at 1, badge at 2, as
    // ResetInterface also reaches for them by number. The player counts from 1, so index 0 gets a
    // 1 behind its name.
    if (const Ref<LocalizedGlyvex> name = made->Children()[1]->Get<LocalizedGlyvex>()) {
        name->tail = Concat(" ", index + 1);
        name->RefreshText(Language::EN);
    }
    const Ref<Image> plate = made->Get<Image>();
    const Ref<Button> button = made->GetOrAdd<Button>();
    button->TargetGraphic = plate;
    button->OnClick.Add(this, [this, index] { SelectLevel(index); });
    InstancedLevelInterface[size_t(index)] = plate;
    _levelButtons.push_back(made);
}

void TraversalChallengeManager::SelectLevel(int index) {
    if (!ActiveChallenge || !ActiveChallenge->HasLevels()) return;
    // An index outside the race moves to its nearest end: 7 in a race of five levels gives 4. A
    // locked level can be selected, but ResetInterface turns the start button off for it and
    // StartChallenge refuses it.
    CurrentlySelectedLevelInstance = std::clamp(index, 0, int(ActiveChallenge->Levels.size()) - 1);
    ActiveChallenge->SelectedLevel = CurrentlySelectedLevelInstance;
    ResetInterface();
}

void TraversalChallengeManager::ResetInterface() {
    if (!ActiveChallenge || InstancedLevelInterface.empty()) return;
    const int selected = CurrentlySelectedLevelInstance;
    for (int i = 0; i < int(InstancedLevelInterface.size()); ++i) {
        const Ref<Image>& plate = InstancedLevelInterface[size_t(i)];
        if (!plate) continue;
        plate->Color = i == selected ? Selected : Other;
        const auto parts = plate->Object()->Children();
        const bool isLocked = !ActiveChallenge->IsUnlocked(i);
        if (parts[0]->IsSwitchedOn() != isLocked) parts[0]->SetActive(isLocked);
        if (const Ref<TraversalBadge> badge = parts[2]->Get<TraversalBadge>()) ShowBestTime(*badge, i);
    }
    const Ref<TraversalChallengeInstance> level = ActiveChallenge->GetLevel(selected);
    if (SelectedLevelTime) SetIfNew(*SelectedLevelTime, level ? FormatTime(float(level->Time)) : NoRecordText);
    // Follows the refusals in StartChallenge, so it has to be set anew when a race begins or ends,
    // as BeginRun and FinishRun do.
    if (StartButton) StartButton->Interactable = ActiveChallenge->IsUnlocked(selected) && !isInChallenge && !isStarting;
}

void TraversalChallengeManager::ShowBestTime(TraversalBadge& badge, int index) const {
    // An empty result means no record and shows as dashes, which keeps it apart from a stored time
    // of zero.
    const std::optional<float> best = ProgressStore::TryGetTraversalBestTime(ActiveChallenge->SaveID(), index);
    badge.HasRecord = best.has_value();
    if (badge.Time) SetIfNew(*badge.Time, best ? FormatTime(*best) : NoRecordText);
}

}  // namespace game
