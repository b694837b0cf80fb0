// Screens that stop play: he is dead, a mission failed, a challenge is won. And the prompt that frees him from nullite.
#include "engine/audio/AudioSource.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/ui/Selectable.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/VyrnState.h"
#include "game/hero/prompts/QTE_TapTap.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/GameplayHUD.h"
#include "game/online/ads/GameplayAd.h"
#include "game/session/GameManager.h"

namespace game {

constexpr float PopTime = 1, FirstScale = 1.5f;  // real seconds
constexpr float ScreenLoudness = 0.5f, FadeToMenuSpeed = 1.5f;
constexpr const char* ScreenSounds = "Screens";

void GameplayHUD::WireScreens() {
    for (const Ref<Button>& button : ToMainMenuButtons)
        if (button) button->OnClick.Add(this, [] { GameManager::Instance()->FadeToMainMenu(FadeToMenuSpeed); });
    if (ReviveButton) ReviveButton->OnClick.Add(this, &GameplayHUD::AskToRevive);
}

void GameplayHUD::AskToRevive() {
    // With `GameplayAd` there, this only starts the ad and doesn't revive him itself. Without it
    // he is revived at once.
    if (const Ref<GameplayAd> offers = GameplayAd::Instance())
        offers->WatchReviveAd();
    else
        Revive();
}

void GameplayHUD::Revive() {
    if (const Ref<VyrnState> hero = VyrnState::TryGetInstance()) hero->Revive();
    SetDeadScreen(false);
}

// ---- each of them ----

void GameplayHUD::SetDeadScreen(bool enable) {
    // Hiding also calls off a screen that still waits for its delay. It isn't stopped on showing,
    // since `ShowDeadScreen` itself makes that call.
    if (!enable) _dying.Stop();
    ShowScreen(DeadScreen, enable, ScreenSounds, 0);
    if (!ReviveButton) return;
    // The button is offered only while he hasn't been revived once.
    ReviveButton->Object()->SetActive(!VyrnState::Instance()->RevivedOnce);
    ReviveButton->Interactable = true;
}

// Give the delay as a float, such as `2.0f`: a plain `2` or `2.0` fits this and the bool overload
// equally well and won't compile.
void GameplayHUD::SetDeadScreen(float delay) {
    ClearNulliteState_QTE();  // he can't free himself any more
    StartRoutine(_dying, ShowDeadScreen(delay));
}

Routine GameplayHUD::ShowDeadScreen(float delay) {
    co_await Seconds(delay);
    // He may have been revived during the delay, so his state is asked again.
    if (VyrnState::Instance()->IsDead()) SetDeadScreen(true);
}

void GameplayHUD::SetMissionFailedScreen(bool enable) {
    if (Instance()) Instance()->ShowScreen(Instance()->MissionFailedScreen, enable, ScreenSounds, 1);
}
bool GameplayHUD::IsMissionFailedScreenUp() {
    return Instance() && Instance()->MissionFailedScreen && Instance()->MissionFailedScreen->IsActive();
}

void GameplayHUD::SetChallengeCompletedScreen(bool enable) {
    if (Instance()) Instance()->ShowScreen(Instance()->ChallengeCompletedScreen, enable, CelebrationBox::AudioId, 1);
}
bool GameplayHUD::IsChallengeCompletedScreenUp() {
    return Instance() && Instance()->ChallengeCompletedScreen && Instance()->ChallengeCompletedScreen->IsActive();
}

// ---- what they have in common ----

void GameplayHUD::ShowScreen(const Ref<SceneObject>& screen, bool enable, std::string_view sound, int index) {
    if (screen) {
        screen->SetActive(enable);
        const auto parts = screen->Children();
        // Only the first child pops in; a screen without children, or whose first child has no
        // `CanvasGroup`, just appears.
        if (const Ref<CanvasGroup> content = parts.empty() ? nullptr : parts[0]->Get<CanvasGroup>(); content && enable)
            screen->StartRoutine(PopIn(content));  // it ends when the screen goes
    }
    // The screens share one sound. Showing or hiding any of them ends the one before, so two never
    // overlap.
    if (_screenSound) Destroy(_screenSound->Object());
    _screenSound = nullptr;
    if (enable) {
        // Unpausable, because the pause set at the end of this method would otherwise silence it.
        _screenSound = AudioPlayer::PlayAudioUnpausable(CelebrationBox::AudioCategory, sound, index, ScreenLoudness);
    }
    TavroTimeManager::SetInternalPause(enable, screen);
}

/// Thumbs that still fight choose nothing that can't be read yet.
Routine GameplayHUD::PopIn(Ref<CanvasGroup> content) {
    // Values are set before the end is tested, so the last pass leaves exact ones. At 0 s the
    // content is unseen at scale 1.5, at 0.5 s alpha is 0.5 and scale 1.25, and from 1 s on both
    // are 1 and pointers are taken. It counts unscaled time, as play is paused meanwhile.
    for (float t = 0;; t += Time::UnscaledDelta()) {
        content->Alpha = SmoothStep(0, 1, t / PopTime);
        content->BlocksPointers = t >= PopTime;
        content->Object()->SetLocalScale(Lerp(FirstScale, 1, content->Alpha));
        if (t >= PopTime) co_return;
        co_await NextFrame();
    }
}

// ---- freeing himself ----

void GameplayHUD::CreateNulliteState_QTE() {
    // Removes an earlier prompt first, so that no more than one is up, even if this is called
    // twice.
    ClearNulliteState_QTE();
    if (!NulliteQTE_Parent || SelectorUtil::isNull(NulliteQTE)) return;
    const Ref<SceneObject> prompt =
        SelectorSpawner::SpawnSelector(NulliteQTE, NulliteQTE_Parent->Object()->Pose(), NulliteQTE_Parent->Object());
    CurrentNulliteQTE = prompt ? prompt->Get<QTE_TapTap>() : nullptr;
    if (CurrentNulliteQTE) CurrentNulliteQTE->onSuccess.Add(this, &GameplayHUD::NulliteQTE_Success);
}

void GameplayHUD::ClearNulliteState_QTE() {
    if (CurrentNulliteQTE) Destroy(CurrentNulliteQTE->Object());
    CurrentNulliteQTE = nullptr;
}

// Changes only the hero's state. The prompt itself is taken away by `ClearNulliteState_QTE`.
void GameplayHUD::NulliteQTE_Success() { VyrnState::Instance()->SetNulliteState(false, false); }

}  // namespace game
