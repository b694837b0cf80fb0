/*
 * Offers the player three rewards for watching an ad: unlimited energy, a suit to try and a
 * revival. Each request checks its conditions, raises its own pending flag and hands a callback to
 * its ad unit; the callback lowers the flag and gives the reward if it was granted. OnFrame drives
 * the energy offer: it counts drains and calm seconds, opens the panel once both suffice, and then
 * fades it. While the offer holds the game, `_pausedByOffer` records that the pause is its own, so
 * that it is released only once.
 */
#include "game/online/ads/GameplayAd.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "game/hero/VyrnState.h"
#include "game/hud/BossHealthBar.h"
#include "game/hud/GameplayHUD.h"
#include "game/online/ads/TavroAdUnit.h"
#include "game/pause/OutfitMenuManager.h"
#include "game/pause/PauseMenuManager.h"
#include "game/population/CityAliveManager.h"
#include "game/quests/QuestBar.h"
#include "game/quests/QuestInstance.h"
#include "game/quests/SideQuestManager.h"
#include "game/session/progress/VariablePass.h"
#include "game/settings/GameOptionsManager.h"
#include "game/story/MainQuestProgress.h"
#include "game/tutorial/InstructionPanelManager.h"

#include <algorithm>
#include <cmath>

namespace game {

constexpr float Snap = 0.001f;         // of an alpha: nobody sees the rest of the way
constexpr float Calm = 3;              // seconds without anything to do, before he is offered something
constexpr float TakesPointers = 0.9f;  // from this alpha on nothing behind it can be touched, and its film runs

static bool IsGamePaused() {
    const Ref<PauseMenuManager> pause = PauseMenuManager::Instance();
    return pause && pause->Pause;
}

/// An offer would tear him out of it. It can wait.
static bool IsBusy(const VyrnState* hero) {
    // A missing hero doesn't count as busy; the checks below still decide.
    if (hero && (hero->state != VyrnState::State::Locomotion || hero->cutsceneMode)) return true;
    if (InstructionPanelManager::IsShowing()) return true;
    const Ref<MainQuestProgress>& chapter = MainQuestProgress::ActiveChapter;
    if (chapter && chapter->IsRunning() && !chapter->IsProgressionRunning) return true;
    const Ref<SideQuestManager> calls = SideQuestManager::Instance();
    // An active quest that awaits him leaves him free for an offer.
    if (calls && calls->isActiveQuest() && !calls->CurrentActiveQuest->AwaitsHim()) return true;
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    return (city && city->inHeat()) || !BossHealthBar::ActiveBossName().empty();
}

static bool HasAd(const Ref<TavroRewardedAd>& unit) { return unit && unit->IsReady(); }

void GameplayAd::OnCreated() {
    // Starts from the menu's shared flag, so the first refresh acts only if the availability
    // really differs.
    _trialAdAvailable = OutfitMenuManager::isAdsAvaialble;
    // The two fields may stand in either order. The + 1 lets the larger one come up too: 1 and 3
    // give 1, 2 or 3 drains.
    const auto [least, most] = std::minmax(UE_AutoOpenMinDrains, UE_AutoOpenMaxDrains);
    _drainsToOpen = Random::Range(least, most + 1);
    if (!UE_Panel) return;
    // Must be read before HidePanel, because ApplyAlpha overwrites the panel's scale with a
    // multiple of this one.
    _baseScale = UE_Panel->Object()->LocalScale();
    HidePanel();
}

void GameplayAd::OnEnabled() {
    if (UE_WatchAd) UE_WatchAd->OnClick.Add(this, &GameplayAd::WatchUnlimitedEnergyAd);
    if (UE_Back) UE_Back->OnClick.Add(this, &GameplayAd::CloseUnlimitedEnergy);
    if (ST_OutfitMenu) ST_OutfitMenu->OnTryNowRequested.Add(this, &GameplayAd::WatchSuitTrialAd);
}

void GameplayAd::OnDisabled() {
    if (UE_WatchAd) UE_WatchAd->OnClick.Remove(this, &GameplayAd::WatchUnlimitedEnergyAd);
    if (UE_Back) UE_Back->OnClick.Remove(this, &GameplayAd::CloseUnlimitedEnergy);
    if (ST_OutfitMenu) ST_OutfitMenu->OnTryNowRequested.Remove(this, &GameplayAd::WatchSuitTrialAd);
    StopFilm();
}

void GameplayAd::OnFrame() {
    ShowTimeLeft();
    CountDrains();
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    // One busy frame sets the count back to zero, so the calm has to be unbroken.
    _calmFor = IsBusy(hero.Raw()) ? 0 : _calmFor + Time::Delta();
    if (ShouldOpenByItself()) {
        // Marked before the panel opens, so the following frames don't offer it again. Opening it
        // by hand stays possible.
        VariablePass::UNLIMITED_ENERGY_OFFERED = true;
        OpenUnlimitedEnergy();
    }
    if (UE_Panel) StepPanel();
    RefreshSuitTrial(false);
}

// ---- energy ----

void GameplayAd::ShowTimeLeft() {
    const float left = VariablePass::UnlimitedEnergyRemaining();
    if (UE_TimerPanel && UE_TimerPanel->IsSwitchedOn() != left > 0) UE_TimerPanel->SetActive(left > 0);
    // Rounded up, so 0.4 seconds still show as 1. When the time is over, -1 is kept, and the next
    // grant writes its text even if it starts with the same number.
    const int seconds = left > 0 ? int(std::ceil(left)) : -1;
    if (std::exchange(_shownSeconds, seconds) == seconds || seconds < 0 || !UE_Timer) return;
    UE_Timer->Set(QuestBar::MinutesAndSeconds(seconds));
}

void GameplayAd::CountDrains() {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    if (!hero) return;
    const bool isDrained = hero->isEnergyDrained();
    // Only the change to drained counts; staying drained for many frames is one drain.
    if (isDrained && !_wasDrained) ++_drains;
    _wasDrained = isDrained;
}

bool GameplayAd::ShouldOpenByItself() const {
    if (VariablePass::UNLIMITED_ENERGY_OFFERED || _drains < _drainsToOpen || VariablePass::UNLIMITED_ENERGY())
        return false;
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    // Without a pause manager the offer couldn't hold the game, so it doesn't open by itself.
    if ((hero && hero->IsDead()) || !PauseMenuManager::Instance() || IsGamePaused()) return false;
    return !_energyAdPending && HasAd(UE_RewardedAd) && _calmFor > Calm;
}

void GameplayAd::OpenUnlimitedEnergy() {
    if (!UE_Panel) return;
    if (const Ref<PauseMenuManager> pause = PauseMenuManager::Instance()) {
        pause->SetPause(true, true);
        // The pause is wanted but not its menu: the offer takes the menu's place.
        if (pause->PauseMenu) pause->PauseMenu->SetActive(false);
        _pausedByOffer = true;
    }
    // Only the goal is set here; StepPanel moves the alpha towards it frame by frame.
    _targetAlpha = 1;
    UE_Panel->Object()->SetActive(true);
    RefreshWatchButton();
}

void GameplayAd::CloseUnlimitedEnergy() {
    _targetAlpha = 0;
    StopFilm();
    // The game goes on at once, while the panel is still fading out.
    ReleasePause();
}

void GameplayAd::ToggleUnlimitedEnergy() {
    if (IsUnlimitedEnergyOpen())
        CloseUnlimitedEnergy();
    else
        OpenUnlimitedEnergy();
}

void GameplayAd::ReleasePause() {
    // Does nothing unless the offer holds the pause, so closing and the end of the fade may both
    // call it.
    if (!std::exchange(_pausedByOffer, false)) return;
    if (const Ref<PauseMenuManager> pause = PauseMenuManager::Instance()) pause->SetPause(false, false);
}

void GameplayAd::StepPanel() {
    if (_pausedByOffer && !IsGamePaused()) {  // somebody else has let the game go on
        _pausedByOffer = false;
        _targetAlpha = 0;
        return HidePanel();
    }
    // Taken before the alpha moves, so the film starts at the earliest one frame after the panel
    // has reached 0.9.
    const bool wasShown = _alpha >= TakesPointers;  // so its picture has a size by now
    if (_alpha != _targetAlpha) {
        // Unscaled time keeps the fade going while the game is paused. At 60 frames a second and a
        // speed of 8, each frame covers 8/60 of the remaining way: 0 becomes 0.133, then 0.249.
        // The clamp keeps a long frame from overshooting.
        const float next = Lerp(_alpha, _targetAlpha, Clamp01(TransitionSpeed * Time::UnscaledDelta()));
        // Such steps only come near the goal. The snap makes them arrive, and the test for 0 below
        // needs that to switch the panel off.
        ApplyAlpha(std::abs(next - _targetAlpha) < Snap ? _targetAlpha : next);
        if (_alpha <= 0) {
            HidePanel();
            ReleasePause();
        }
    }
    if (_targetAlpha <= 0) return;
    if (!_videoPlaying && UE_Clip && UE_Preview && wasShown) {
        _videoPlaying = true;
        GameOptionsManager::PlayVideo(UE_Clip, UE_Preview, true);
    }
    // Repeated while the panel is open, because an ad may become ready in the meantime.
    RefreshWatchButton();
}

void GameplayAd::ApplyAlpha(float alpha) {
    _alpha = alpha;
    UE_Panel->Alpha = alpha;
    UE_Panel->Interactable = alpha > 0;
    // A closing panel lets touches through at its next step, however visible it still is.
    UE_Panel->BlocksPointers = _targetAlpha > 0 && alpha > TakesPointers;
    // With a PopInScale of 1.1 the panel starts 10% larger, is at 1.05 halfway and ends at its own
    // size.
    UE_Panel->Object()->SetLocalScale(_baseScale * Lerp(PopInScale, 1, Clamp01(alpha)));
}

void GameplayAd::HidePanel() {
    ApplyAlpha(0);
    UE_Panel->Object()->SetActive(false);
    StopFilm();
}

void GameplayAd::StopFilm() {
    // StopVideo doesn't say which video it means, so it is called only if the film here was
    // started.
    if (std::exchange(_videoPlaying, false)) GameOptionsManager::StopVideo();
}

void GameplayAd::RefreshWatchButton() {
    if (!UE_WatchAd) return;
    const bool isRunning = VariablePass::UNLIMITED_ENERGY();
    if (UE_WatchAd->Object()->IsSwitchedOn() == isRunning) UE_WatchAd->Object()->SetActive(!isRunning);
    UE_WatchAd->Interactable = !isRunning && !_energyAdPending && HasAd(UE_RewardedAd);
}

void GameplayAd::WatchUnlimitedEnergyAd() {
    if (!UE_RewardedAd) return Log::Warning("no film for energy: UE_RewardedAd is missing");
    if (_energyAdPending || UE_RewardedAd->IsShowing() || VariablePass::UNLIMITED_ENERGY()) return;
    // Raised before the call, because the unit answers at once when it can't show an ad. Raised
    // afterwards, the flag would stay up and block further requests.
    _energyAdPending = true;
    RefreshWatchButton();
    UE_RewardedAd->ShowRewardedAd(UE_Placement, {this, &GameplayAd::OnEnergyAdOver});
}

void GameplayAd::OnEnergyAdOver(bool granted) {
    _energyAdPending = false;
    if (granted) VariablePass::GrantUnlimitedEnergy();
    RefreshWatchButton();
}

// ---- a suit to try ----

void GameplayAd::RefreshSuitTrial(bool force) {
    // Unless forced, this works only in a pause, and below only when the availability has changed,
    // so the menu isn't rebuilt each frame.
    if (!ST_OutfitMenu || (!force && !IsGamePaused())) return;
    const bool available = !_trialAdPending && HasAd(ST_RewardedAd);
    if (!force && available == _trialAdAvailable) return;
    _trialAdAvailable = OutfitMenuManager::isAdsAvaialble = available;
    if (ST_OutfitMenu->IsActiveAndEnabled()) ST_OutfitMenu->RefreshInterface();
}

void GameplayAd::WatchSuitTrialAd() {
    if (!ST_OutfitMenu || !ST_RewardedAd)
        return Log::Warning("no film for a suit: ST_OutfitMenu or ST_RewardedAd is missing");
    if (_trialAdPending || ST_RewardedAd->IsShowing()) return;
    _trialAdPending = true;
    ST_RewardedAd->ShowRewardedAd(ST_Placement, {this, &GameplayAd::OnTrialAdOver});
}

void GameplayAd::OnTrialAdOver(bool granted) {
    _trialAdPending = false;
    // A refusal forces the refresh, since the game may no longer be paused or the availability may
    // be unchanged.
    if (granted)
        ST_OutfitMenu->CompleteTryNow();
    else
        RefreshSuitTrial(true);
}

// ---- a second life ----

void GameplayAd::WatchReviveAd() {
    if (!Revive_RewardedAd) return Log::Warning("no film for a second life: Revive_RewardedAd is missing");
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    // The hero must still be dead and not yet revived; a second request during the ad is ignored
    // as well.
    if (_reviveAdPending || Revive_RewardedAd->IsShowing() || !hero || !hero->IsDead() || hero->RevivedOnce) return;
    _reviveAdPending = true;
    if (const Ref<GameplayHUD> hud = GameplayHUD::Instance(); hud && hud->ReviveButton)
        hud->ReviveButton->Interactable = false;
    Revive_RewardedAd->ShowRewardedAd(RV_Placement, {this, &GameplayAd::OnReviveAdOver});
}

// The HUD is looked up again, as it may have gone during the ad. The button comes back only after
// a refusal, so he can try once more.
void GameplayAd::OnReviveAdOver(bool granted) {
    _reviveAdPending = false;
    const Ref<GameplayHUD> hud = GameplayHUD::Instance();
    if (!hud) return;
    if (granted)
        hud->Revive();
    else if (hud->ReviveButton)
        hud->ReviveButton->Interactable = true;
}

}  // namespace game
