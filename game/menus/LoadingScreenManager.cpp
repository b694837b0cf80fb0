/*
 * Leads from the menu into a game scene behind a screen with covers, tips and a bar. LoadRoutine
 * sets the order: the menu fades, black hides the switch to the loading screen, the scene loads
 * while WarmupRoutine prepares its materials, and the scene is let in once black covers everything
 * again. The two share _warming and _warmProgress, which the bar reads in each frame. Covers and
 * tips change in loops of their own until the end.
 */
#include "game/menus/LoadingScreenManager.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/loading/MaterialWarmup.h"
#include "game/foundation/loading/SceneMaterialSet.h"
#include "game/language/LocalizedText.h"
#include "game/menus/MainMenuManager.h"

#include <algorithm>

namespace game {

constexpr float BuiltAt = 0.9f;  // progress of a scene that only waits for leave to begin
// A smoothed bar only creeps up on 1, so this counts as full.
constexpr float FullFrom = 0.999f;
// Keep the loops from changing pictures or tips in every frame when content sets tiny intervals.
constexpr float LeastCoverSwap = 0.1f, LeastTipTime = 0.5f;

void LoadingScreenManager::OnCreated() {
    _coverDeck.Initialize(Covers);
    _tipDeck.Initialize(Tips);
}

void LoadingScreenManager::OnStarted() {
    if (!MainMenu) MainMenu = MainMenuManager::Instance();
    if (BlackFader) SetVisibleX(*BlackFader, false);
    if (ProgressBar) ProgressBar->FillAmount = 0;
    if (NextTipButton) NextTipButton->OnClick.Add(this, &LoadingScreenManager::NextTip);
    if (LoadingCanvas) StartRoutine(PrewarmCanvasRoutine());
}

/// Its letters and layout are ready before anybody waits for them.
Routine LoadingScreenManager::PrewarmCanvasRoutine() {
    // Invisible but active, so that it is laid out without being seen. If loading began during the
    // two frames, the canvas is in use and must stay active.
    SetVisibleX(*LoadingCanvas, false);
    LoadingCanvas->Object()->SetActive(true);
    Canvas::UpdateAll();
    co_await EndOfFrame();
    co_await EndOfFrame();
    if (!_isLoading) LoadingCanvas->Object()->SetActive(false);
}

// ---- the way into the game ----

void LoadingScreenManager::StartLoading(std::string sceneName) {
    // A second call while loading does nothing. The flag is set before the routine starts, because
    // the prewarming and the menu's Back both look at it.
    if (_isLoading) return;
    if (sceneName.empty()) return Log::Error(*Object(), " has no scene to load");
    SceneToLoad = std::move(sceneName);
    _isLoading = true;
    StartRoutine(LoadRoutine());
}

Routine LoadingScreenManager::LoadRoutine() {
    if (MainMenu) {
        MainMenu->FadeOutAllScreens();
        MainMenu->PlayCameraClip(StartCameraAnimation);
    }
    if (LoadingStartSFX) LoadingStartSFX->Play();
    if (DelayBeforeLoadingScreen > 0) co_await RealSeconds(DelayBeforeLoadingScreen);
    co_await ShowLoadingRoutine();
    // Taken only now, so that the least time counts from when the player sees the screen and not
    // from his click.
    const double start = Time::RealNow();

    co_await LoadMaterialSetRoutine();
    SceneLoad load = Scene::LoadInSlices(SceneToLoad);
    if (!load.Exists()) {
        Log::Error("there is no scene ", SceneToLoad);
        // Lets StartLoading be called again.
        _isLoading = false;
        co_return;
    }
    // Holds the finished scene back until the picture is black.
    load.AllowActivation(false);
    _warmProgress = 0;
    // Set before the routine starts: without a material set it can be done at once, and setting
    // the flag afterwards would keep the loop below waiting forever.
    _warming = true;
    StartRoutine(WarmupRoutine());
    // Goes on until the scene is built, its materials are warm and the least time is over.
    // Progress stops at 0.9 while activation is held back, so it is divided by that: 0.45 shows as
    // half.
    while (load.Progress() < BuiltAt || _warming || Time::RealNow() - start < MinimumLoadingTime) {
        UpdateLoadingBar(Clamp01(load.Progress() / BuiltAt), _warmProgress, start);
        co_await NextFrame();
    }
    // Lets the bar run full before the fade. With a smoothing of 4 at 60 frames a second it makes
    // about a fifteenth of the remaining way in each frame, so from empty this takes some 100
    // frames.
    for (_progress = 1; _shownProgress < FullFrom; co_await NextFrame()) SetBar(1);

    co_await FadeOutRoutine();
    _coverRoutine.Stop();
    _tipRoutine.Stop();
    load.AllowActivation(true);
}

// The switch happens under full black, and the new screen gets a frame to be drawn before the
// black lifts.
Routine LoadingScreenManager::ShowLoadingRoutine() {
    co_await FadeBlack(true, RevealFadeDuration);
    ShowLoadingScreen();
    co_await EndOfFrame();
    co_await FadeBlack(false, RevealFadeDuration);
}

void LoadingScreenManager::ShowLoadingScreen() {
    if (MainMenu && MainMenu->IsScreenRegistered(MenuScreen::LoadingScreen))
        MainMenu->SetScreen(MenuScreen::LoadingScreen, true);
    if (LoadingCanvas) {
        LoadingCanvas->Object()->SetActive(true);
        SetVisibleX(*LoadingCanvas, true);
    }
    _progress = _shownProgress = 0;
    if (ProgressBar) ProgressBar->FillAmount = 0;
    ShowNextCover(true);
    NextTip();
    // The handles keep a further attempt from starting a second loop beside one that still runs. A
    // single cover or tip needs no loop.
    if (!_coverRoutine && Covers.size() > 1) StartRoutine(_coverRoutine, CoverLoop());
    if (!_tipRoutine && TipInterval > 0 && Tips.size() > 1) StartRoutine(_tipRoutine, TipLoop());
}

Routine LoadingScreenManager::LoadMaterialSetRoutine() {
    _materialSet = nullptr;
    // Leaves the set empty, which WarmupRoutine takes as nothing to do.
    if (MaterialWarmup::IsWarm(SceneToLoad)) co_return;
    const auto request = Resources::LoadLater<SceneMaterialSet>(MaterialWarmup::PathOf(SceneToLoad));
    co_await Done(request);
    _materialSet = request.Asset();
    if (!_materialSet) Log::Warning("there is no list of materials for the scene ", SceneToLoad);
}

Routine LoadingScreenManager::WarmupRoutine() {
    if (_materialSet)
        co_await MaterialWarmup::WarmSet(
            _materialSet, [this](float share) { _warmProgress = share; }, WarmupBudgetMs);
    _warming = false;
    // Also set when there was nothing to warm, so that this part of the bar counts as full.
    _warmProgress = 1;
}

Routine LoadingScreenManager::FadeOutRoutine() {
    if (FadeMusicWithBlack && MainMenu) MainMenu->FadeOutMainMenuMusic(FadeToBlackDuration);
    co_await FadeBlack(true, FadeToBlackDuration);
    if (BlackHoldDuration > 0) co_await RealSeconds(BlackHoldDuration);
}

// The fader wants a speed, not a time: 0.4 seconds become 2.5 a second. With 0 seconds it switches
// at once, which also avoids dividing by zero.
Routine LoadingScreenManager::FadeBlack(bool black, float seconds) {
    if (!BlackFader) co_return;
    BlackFader->Object()->SetActive(true);
    if (seconds > 0)
        co_await GameUtils::CanvasFaderCoroutine(BlackFader, !black, 1 / seconds);
    else
        SetVisibleX(*BlackFader, black);
}

// ---- the bar ----

/// It never runs ahead of the time that loading takes at least, and never back.
void LoadingScreenManager::UpdateLoadingBar(float load, float warm, double start) {
    // With a share of 0.5, a scene at 1 and materials at 0.4 give 0.7. After 1.5 of at least 3
    // seconds the next line caps that at 0.5.
    float share = LerpUnclamped(load, warm, Clamp01(WarmupShareOfBar));
    if (MinimumLoadingTime > 0) share = std::min(share, Clamp01(float(Time::RealNow() - start) / MinimumLoadingTime));
    _progress = std::max(_progress, share);
    SetBar(_progress);
}

void LoadingScreenManager::SetBar(float value) {
    if (BarSmoothing > 0)
        _shownProgress = std::max(_shownProgress, Lerp(_shownProgress, value, BarSmoothing * Time::UnscaledDelta()));
    else
        _shownProgress = value;
    if (ProgressBar) ProgressBar->FillAmount = _shownProgress;
}

// ---- pictures and tips ----

void LoadingScreenManager::ShowNextCover(bool opaque) {
    if (!CoverImage || !_coverDeck.isInitialized()) return;
    CoverImage->Sprite = _coverDeck.GetNext();
    if (opaque) CoverImage->Color.a = 1;
}

Routine LoadingScreenManager::CoverLoop() {
    for (;;) {
        co_await RealSeconds(std::max(LeastCoverSwap, CoverSwapInterval));
        co_await SwapCoverRoutine();
    }
}

// Half of the time goes to fading out and half to fading in, with the picture changed between them
// while it is invisible.
Routine LoadingScreenManager::SwapCoverRoutine() {
    const bool fades = CoverImage && CoverFadeDuration > 0;
    if (fades) co_await FadeImageAlpha(1, 0, CoverFadeDuration / 2);
    ShowNextCover(false);
    if (fades) co_await FadeImageAlpha(0, 1, CoverFadeDuration / 2);
}

Routine LoadingScreenManager::FadeImageAlpha(float from, float to, float seconds) {
    for (float left = seconds; left > 0; co_await NextFrame()) {
        left -= Time::UnscaledDelta();
        // The share runs from 1 down to 0, hence the swapped ends. The line after the loop sets
        // the exact end value, also when seconds is 0.
        CoverImage->Color.a = Lerp(to, from, left / seconds);
    }
    CoverImage->Color.a = to;
}

void LoadingScreenManager::NextTip() {
    if (TipText && _tipDeck.isInitialized()) TipText->SetSentence(_tipDeck.GetNext());
}

Routine LoadingScreenManager::TipLoop() {
    for (;;) {
        // A tip that the player asks for doesn't restart this wait.
        co_await RealSeconds(std::max(LeastTipTime, TipInterval));
        NextTip();
    }
}

}  // namespace game
