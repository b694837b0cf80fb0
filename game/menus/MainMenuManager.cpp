/*
 * Runs the main menu: which screen shows, how one gives way to the next, its camera, its music and
 * the keys. SetScreen chooses the current screen and does what entering it needs; OnFrame then
 * moves the weights until the old screens are gone and the new one is full. A weight drives a
 * canvas's alpha, input and motions together. A screen asked for during a change waits in _pending
 * until everything has settled. Screens have to be registered before the first SetScreen, which
 * OnStarted makes without a fade.
 */
#include "game/menus/MainMenuManager.h"

#include "engine/animation/SimpleAnimation.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Selectable.h"
#include "game/foundation/Controls.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/menus/InitialSetupManager.h"
#include "game/menus/LoadingScreenManager.h"
#include "game/menus/play/PlayScreenAds.h"
#include "game/rewards/LucyDraw.h"
#include "game/rewards/Redeemer.h"
#include "game/session/progress/ProgressStore.h"
#include "game/session/progress/VariablePass.h"
#include "game/settings/GO_AudioSettings.h"
#include "game/settings/GameOptionsManager.h"

#include <algorithm>

namespace game {

constexpr float Snap = 0.02f;  // of a weight: nobody sees the rest of the way
// A screen can be used before it has fully appeared.
constexpr float TakesInputAbove = 0.4f;

// ---- its life ----

void MainMenuManager::OnCreated() {
    TavroTimeManager::ForceResume();
    AudioListener::Volume.Master = GO_AudioSettings::SavedMasterVolume();
    const Ref<VariablePass> chosen = VariablePass::Current();
    // A replay or special mode from an earlier run must not carry over into what is chosen next.
    chosen->_storyModePlus = false;
    chosen->_replayChapter = 0;
    ProgressStore::EndReplay();

    // Fades write to Volume, so the volumes from content are kept here, before any fade, to be put
    // back later.
    if (TouchToStartMusic) _touchMusicVolume = TouchToStartMusic->Volume;
    if (MainMenuMusic) _menuMusicVolume = MainMenuMusic->Volume;
    if (!InitialSetup) InitialSetup = Scene::First<InitialSetupManager>(true);
    RegisterScreens();
    // Needs the screens registered above: without a canvas for it, the setup can't open the menu.
    _bootSetup = InitialSetup && InitialSetup->ShouldShowOnStart() && IsScreenRegistered(MenuScreen::InitialSetup);
    if (_bootSetup) InitialSetupManager::MarkShownOnBoot();
}

void MainMenuManager::OnStarted() {
    if (OptionsBackButton) OptionsBackButton->OnClick.Add(this, &MainMenuManager::Back);
    // All start hidden and inactive, whatever state the scene was saved in. _started is set only
    // after the first SetScreen, so that this one goes through even for the screen that is already
    // current, and shows no ad.
    for (ScreenEntry& entry : _screens) ApplyScreenWeights(entry, 0, 0, true);
    SetScreen(_bootSetup ? MenuScreen::InitialSetup : StartScreen, true);
    _started = true;
}

void MainMenuManager::OnFrame() {
    // Transitions come before input, so that a tap is judged by this frame's state.
    UpdateTransitions();
    UpdateMusic();
    UpdateMenuInput();
}

// ---- the screens that there are ----

MainMenuManager::ScreenEntry* MainMenuManager::Find(MenuScreen screen) {
    const auto found = std::ranges::find(_screens, screen, &ScreenEntry::Screen);
    return found == _screens.end() ? nullptr : &*found;
}

// Returns null without a canvas or for a second screen of the same name. AddMotion accepts that
// null, so callers needn't check.
MainMenuManager::ScreenEntry* MainMenuManager::Register(MenuScreen screen, std::string clip, Ref<CanvasGroup> canvas,
                                                        float speed) {
    if (!canvas) return nullptr;
    if (Find(screen)) {
        Log::Warning("two screens of the menu are called ", EnumName(screen), "; the first one counts");
        return nullptr;
    }
    return &_screens.emplace_back(
        ScreenEntry{.Screen = screen, .CameraAnimation = std::move(clip), .Canvas = canvas, .Speed = speed});
}

void MainMenuManager::AddMotion(ScreenEntry* entry, const Ref<RectTransform>& target, MotionKind motion, float offset,
                                bool late) {
    if (!entry || !target) return;
    // The present position and scale are taken as those at rest, so this must run before anything
    // has moved the target.
    entry->Motions.push_back(
        {target, motion, offset, target->AnchoredPosition(), target->Object()->LocalScale(), late});
}

void MainMenuManager::RegisterScreens() {
    const auto rectOf = [](const auto& component) {
        return component ? component->Object()->template Get<RectTransform>() : Ref<RectTransform>();
    };
    _screens.clear();
    ScreenEntry* entry =
        Register(MenuScreen::TouchToStart, TapToStartCameraAnimation, TouchToStartPanel, TransitionSpeed);
    AddMotion(entry, rectOf(TouchToStartPanel), MotionKind::Scale, PopInScale);

    entry = Register(MenuScreen::MainMenu, MainMenuCameraAnimation, MainMenuCanvas, TransitionSpeed);
    AddMotion(entry, MainMenuBottomBar, MotionKind::AnchoredY, BottomBarOffset);
    AddMotion(entry, MainMenuTopBar, MotionKind::AnchoredY, TopBarOffset);
    if (entry && MainMenuCenterButtons) {
        // These buttons appear only after the rest of the screen is there and LateDelay has
        // passed.
        entry->Late = MainMenuCenterButtons;
        entry->LateDelay = std::max(0.f, CenterButtonsDelay);
        AddMotion(entry, rectOf(MainMenuCenterButtons), MotionKind::Scale, CenterButtonsPopInScale, true);
    }

    entry = Register(MenuScreen::Options, OptionsCameraAnimation, OptionsCanvas, TransitionSpeed);
    AddMotion(entry, rectOf(OptionsCanvas), MotionKind::Scale, PopInScale);
    // Registered before the setup, so an extra screen with the setup's name would win over
    // InitialSetupCanvas.
    for (const SimpleScreen& extra : ExtraScreens) {
        entry = Register(extra.Screen, extra.CameraAnimation, extra.Canvas, extra.TransitionSpeed);
        AddMotion(entry, extra.Content, MotionKind::Scale, PopInScale);
    }
    entry = Register(MenuScreen::InitialSetup, InitialSetupCameraAnimation, InitialSetupCanvas, TransitionSpeed);
    AddMotion(entry, rectOf(InitialSetupCanvas), MotionKind::Scale, PopInScale);
}

bool MainMenuManager::AllScreensClear() const {
    return std::ranges::none_of(_screens, [](const ScreenEntry& entry) { return entry.Weight > 0; });
}

// ---- from one screen to the next ----

void MainMenuManager::SetScreen(MenuScreen screen, bool instant) {
    // Asking for the screen that is already at rest only drops what was waiting. During a change
    // or a fade of all screens it goes on, so the current screen can be brought back.
    if (_started && screen == _current && !_transitioning && !_fadingOutAll) {
        _pending.reset();
        return;
    }
    ScreenEntry* const entry = Find(screen);
    if (!entry) {
        Log::Warning("the menu has no screen ", EnumName(screen), "; ", EnumName(_current), " stays");
        return;
    }
    // Only the last wish is kept: with C and then D asked for on the way to B, D follows B.
    // Instant calls and screens without a speed don't wait.
    if (_started && _transitioning && !instant && entry->Speed > 0) {
        _pending = screen;
        return;
    }
    _pending.reset();
    _fadingOutAll = false;
    const bool leavesTitle = _current == MenuScreen::TouchToStart && screen == MenuScreen::MainMenu;
    _handoverDelay = leavesTitle && !instant ? std::max(0.f, TapToStartHandoverDelay) : 0;
    // Done before EnterScreen, which passes _previous to the setup as the screen to return to.
    if (screen != _current) _previous = std::exchange(_current, screen);
    _transitioning = !instant;
    EnterScreen(screen);
    CrossFadeCameraClip(entry->CameraAnimation, instant);
    // The canvas is active from now on, but still at its old weight until OnFrame moves it.
    entry->Live = true;
    entry->Canvas->Object()->SetActive(true);
    if (!instant) return;
    // Sets every weight at once, so no old screen is left half visible.
    for (ScreenEntry& other : _screens) {
        const float weight = &other == entry ? 1 : 0;
        ApplyScreenWeights(other, weight, weight, true);
    }
}

void MainMenuManager::EnterScreen(MenuScreen screen) {
    if (screen == MenuScreen::TouchToStart) {
        // Keeps a press that led here from starting the menu again at once.
        _tapCooldown = std::max(0.f, TapToStartCooldown);
        StartTouchMusic();
    } else if (screen == MenuScreen::InitialSetup && InitialSetup) {
        InitialSetup->OnScreenOpened(_started ? _previous : MenuScreen::TouchToStart);
    } else if (screen == MenuScreen::MainMenu) {
        if (GameOptions && GameOptions->isTabOpened()) GameOptions->CloseTab(true);
        GameOptionsManager::StopVideo();
    } else if (screen == MenuScreen::PlayScreen && _started) {
        // Not when the menu itself starts on this screen.
        if (const Ref<PlayScreenAds> ads = PlayScreenAds::Instance()) ads->MaybeShowPlayScreenAd();
    } else if (screen == MenuScreen::Options && GameOptions) {
        GameOptions->Object()->SetActive(true);
        GameOptions->InitiateUIPanels();
    }
}

void MainMenuManager::OpenInitialSetup() {
    // Goes through the setup's own Open, so that it notes the screen it came from.
    if (InitialSetup)
        InitialSetup->Open();
    else
        SetScreen(MenuScreen::InitialSetup);
}

void MainMenuManager::ToggleDailyRewards() {
    SetScreen(_current == MenuScreen::DailyRewards ? MenuScreen::MainMenu : MenuScreen::DailyRewards);
}

// Drops the waiting screen too, or it would come up once the fade is over. _current stays as it
// is, and the next SetScreen that goes through ends this state.
void MainMenuManager::FadeOutAllScreens() {
    _pending.reset();
    _fadingOutAll = true;
    _handoverDelay = 0;
}

// Shows an entry at the given weights. With activation it also switches the canvas on or off and
// resets the late wait; fades pass false, since MoveScreen and LateWeightFor see to those
// themselves.
void MainMenuManager::ApplyScreenWeights(ScreenEntry& entry, float weight, float lateWeight, bool activation) {
    entry.Weight = weight;
    entry.LateWeight = lateWeight;
    // A screen that is leaving stops taking input at once, however visible it still is.
    const bool takesInput = IsCurrent(entry) && weight > TakesInputAbove;
    SetAlphaX(*entry.Canvas, weight, weight > 0, takesInput);
    if (activation) {
        entry.Live = weight > 0;
        entry.Canvas->Object()->SetActive(entry.Live);
    }
    if (entry.Late) {
        SetAlphaX(*entry.Late, lateWeight, lateWeight > 0, takesInput && lateWeight > TakesInputAbove);
        if (activation) entry.LateWait = lateWeight >= 1 ? 0 : entry.LateDelay;
    }
    for (const MotionEntry& motion : entry.Motions) {
        if (!motion.Target) continue;
        const float share = Clamp01(motion.Late ? lateWeight : weight);
        // What is left of the way: with an offset of 200 and a share of 0.25, the target stands
        // 150 from its rest.
        const float way = motion.Offset * (1 - share);
        switch (motion.Motion) {
            case MotionKind::AnchoredX: motion.Target->SetAnchoredPosition(motion.RestPosition + Vec2(way, 0)); break;
            case MotionKind::AnchoredY: motion.Target->SetAnchoredPosition(motion.RestPosition + Vec2(0, way)); break;
            case MotionKind::Scale:
                // Here the offset is a factor: from 0.9, half of the way gives 0.95 of the scale
                // at rest.
                motion.Target->Object()->SetLocalScale(motion.RestScale * LerpUnclamped(motion.Offset, 1, share));
        }
    }
}

void MainMenuManager::UpdateTransitions() {
    // Asked once a frame and not for each screen, because it counts the handover delay down.
    const float gate = OpenGate();
    bool moving = false;
    for (ScreenEntry& entry : _screens)
        if (entry.Live || IsCurrent(entry)) moving |= MoveScreen(entry, gate);
    _transitioning = moving || !AllSettled();
    // _transitioning is already false here, so the waiting screen starts now instead of being put
    // back into _pending.
    if (!_transitioning && _pending) SetScreen(*std::exchange(_pending, std::nullopt));
}

/// The new screen may come once the old ones are gone: 1 then, else 0.
float MainMenuManager::OpenGate() {
    if (std::ranges::any_of(_screens, [&](const ScreenEntry& e) { return !IsCurrent(e) && e.Weight > 0; })) return 0;
    if (_handoverDelay <= 0) return 1;
    _handoverDelay -= Time::UnscaledDelta();
    return 0;
}

/// True while it is on its way.
bool MainMenuManager::MoveScreen(ScreenEntry& entry, float gate) {
    const bool fades = entry.Speed > 0, current = IsCurrent(entry);
    // Leaving screens go to 0. A current one that fades waits for the gate; one without speed
    // jumps to 1 as soon as the handover delay is over, even if old screens are still fading.
    const float target = !current ? 0 : fades ? gate : _handoverDelay <= 0 ? 1 : 0;
    float weight = Lerp(entry.Weight, target, fades ? entry.Speed * Time::UnscaledDelta() : 1);
    // Each frame covers only a part of what is left, so a weight would not reach its target by
    // itself. Without the snap an old screen might never get to 0 and the gate would stay shut. At
    // 0.985 on the way to 1 it becomes 1.
    const bool arrived = std::abs(target - weight) < Snap;
    if (arrived) weight = target;
    ApplyScreenWeights(entry, weight, LateWeightFor(entry, weight), false);
    if (!current && weight <= 0) {
        entry.Live = false;
        entry.Canvas->Object()->SetActive(false);
    }
    return !arrived;
}

float MainMenuManager::LateWeightFor(ScreenEntry& entry, float weight) {
    if (!entry.Late) return entry.LateWeight;
    const float delta = Time::UnscaledDelta();
    // While the screen isn't full or is leaving, the late part fades out and its wait starts over.
    // Only at a full weight does the wait run down, and then the part fades in at its own speed.
    if (weight < 1 || !IsCurrent(entry)) {
        entry.LateWait = entry.LateDelay;
        const float late = Lerp(entry.LateWeight, 0, TransitionSpeed * delta);
        return late < Snap ? 0 : late;
    }
    if (entry.LateWait > 0) {
        entry.LateWait -= delta;
        return entry.LateWeight;
    }
    const float late = Lerp(entry.LateWeight, 1, CenterButtonsFadeSpeed * delta);
    return late > 1 - Snap ? 1 : late;
}

// Needed beside the result of MoveScreen: behind a closed gate the current screen rests at 0 and
// counts as arrived, though it has yet to come.
bool MainMenuManager::AllSettled() const {
    return std::ranges::all_of(
        _screens, [&](const ScreenEntry& entry) { return Approximately(entry.Weight, IsCurrent(entry) ? 1 : 0); });
}

void MainMenuManager::CrossFadeCameraClip(std::string_view clip, bool instant) {
    if (!Camera || clip.empty()) return;
    if (Camera->Find(clip))
        Camera->CrossFade(clip, instant ? 0 : std::max(0.f, CameraBlendTime));
    else
        Log::Warning("the camera of the menu has no clip ", clip);
}

// ---- music ----

float MainMenuManager::MusicFade::Step() {
    // Returns the share of the fade that is left and ends it at 0. With a length of 2 and 0.5
    // seconds left it gives 0.25; fading in uses 1 minus that.
    Left -= Time::UnscaledDelta();
    const float share = Length > 0 ? Clamp01(Left / Length) : 0;
    Active = share > 0;
    return share;
}

// The full volume is put back after stopping, so that the next start doesn't inherit the end of a
// fade.
static void StopMusic(AudioSource& music, float volume) {
    music.Stop();
    music.Volume = volume;
}

void MainMenuManager::StartTouchMusic() {
    if (MainMenuMusic) {
        StopMusic(*MainMenuMusic, _menuMusicVolume);
        // A fade still running would overwrite the volume just restored.
        _menuFadeIn.Active = _menuFadeOut.Active = false;
    }
    if (!TouchToStartMusic) return;
    _touchFadeOut.Active = false;
    TouchToStartMusic->Loop = true;
    TouchToStartMusic->Volume = _touchMusicVolume;
    // Music that is already playing goes on from where it is.
    if (!TouchToStartMusic->IsPlaying()) TouchToStartMusic->Play();
}

void MainMenuManager::FadeOutTouchMusic() {
    if (!TouchToStartMusic || !TouchToStartMusic->IsPlaying()) return;
    if (TouchToStartMusicFadeOut > 0)
        _touchFadeOut.Begin(_touchMusicVolume, TouchToStartMusicFadeOut);
    else
        StopMusic(*TouchToStartMusic, _touchMusicVolume);
}

void MainMenuManager::StartMenuMusic() {
    if (!MainMenuMusic || !MainMenuMusic->Clip()) return;
    constexpr float LeastRest = 0.05f;
    // The start must leave a little of the clip to play: in a clip of 10 seconds, a start at 12
    // becomes 9.95.
    const float latest = std::max(0.f, MainMenuMusic->Clip()->Length() - LeastRest);
    MainMenuMusic->SetClipTime(std::clamp(MainMenuMusicStartTime, 0.f, latest));
    _menuFadeOut.Active = false;
    const bool fades = MainMenuMusicFadeIn > 0;
    if (fades) _menuFadeIn.Begin(0, MainMenuMusicFadeIn);
    MainMenuMusic->Volume = fades ? 0 : _menuMusicVolume;
    MainMenuMusic->Play();
}

void MainMenuManager::FadeOutMainMenuMusic(float seconds) {
    if (!MainMenuMusic || !MainMenuMusic->IsPlaying()) return;
    _menuFadeIn.Active = false;
    if (seconds > 0)
        _menuFadeOut.Begin(MainMenuMusic->Volume, seconds);
    else
        StopMusic(*MainMenuMusic, _menuMusicVolume);
}

void MainMenuManager::UpdateMusic() {
    if (_touchFadeOut.Active) {
        TouchToStartMusic->Volume = _touchFadeOut.Step() * _touchMusicVolume;
        // Step clears Active on its last call, which is the sign to stop the music and restore its
        // volume.
        if (!_touchFadeOut.Active) StopMusic(*TouchToStartMusic, _touchMusicVolume);
    }
    if (_menuFadeIn.Active) MainMenuMusic->Volume = (1 - _menuFadeIn.Step()) * _menuMusicVolume;
    if (_menuFadeOut.Active) {
        MainMenuMusic->Volume = _menuFadeOut.Step() * _menuFadeOut.From;
        if (!_menuFadeOut.Active) StopMusic(*MainMenuMusic, _menuMusicVolume);
    }
}

// ---- keys ----

void MainMenuManager::UpdateMenuInput() {
    if (_current != MenuScreen::TouchToStart) {
        // A button that uses the same key as its shortcut goes first, so one press doesn't do two
        // things.
        if (Input::WasPressed(Controls::Back) && !Button::WasTakenByShortcut(Controls::Back)) Back();
        return;
    }
    if (_tapCooldown > 0) _tapCooldown -= Time::UnscaledDelta();
    // A tap counts only when the title has fully appeared and its cooldown is over.
    if (TapAnywhereToStart && !_transitioning && _tapCooldown <= 0 && Controls::AnythingPressed()) StartFromTouch();
}

void MainMenuManager::StartFromTouch() {
    FadeOutTouchMusic();
    StartMenuMusic();
    SetScreen(MenuScreen::MainMenu);
}

void MainMenuManager::Stay(bool on, const engine::Held::Holder& holder) {
    if (Instance()) Instance()->_stays.Set(on, holder);
}

void MainMenuManager::Back() {
    const Ref<LoadingScreenManager> loading = LoadingScreenManager::Instance();
    // Relies on the order of MenuScreen: from MainMenu and whatever stands before it there is no
    // way back. Holders set through Stay, a running load, a draw and a code being submitted also
    // keep the player where he is.
    if (_current <= MenuScreen::MainMenu || _stays || (loading && loading->IsLoading())) return;
    if (const Ref<LucyDraw> draw = LucyDraw::Instance(); draw && draw->IsDrawing()) return;
    if (const Ref<Redeemer> codes = Redeemer::Instance(); codes && codes->IsSubmitting()) return;
    if (_current == MenuScreen::Options && GameOptions) {
        // The first Back closes the open tab, and the next one saves the options and leaves.
        if (GameOptions->isTabOpened()) return GameOptions->CloseTab(true);
        GameOptions->SaveAll();
    }
    SetScreen(MenuScreen::MainMenu);
}

}  // namespace game
