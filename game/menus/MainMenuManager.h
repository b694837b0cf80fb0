#pragma once
#include "engine/core/Held.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "engine/ui/RectTransform.h"
#include "game/Game.h"
#include "game/menus/MenuScreen.h"

namespace engine {
class AudioSource;
class Button;
class CanvasGroup;
class SimpleAnimation;
}  // namespace engine

namespace game {

class GameOptionsManager;
class InitialSetupManager;

/// The main menu: one screen at a time before the living city, and a camera that goes to another place for each. The
/// old screen fades out before the new one comes. Screens that content doesn't give can't be opened.
class MainMenuManager : public Component, public OnlyOne<MainMenuManager> {
public:
    enum class MotionKind { Scale, AnchoredY, AnchoredX };

    /// Something that moves into its place while its screen appears.
    struct MotionEntry {
        Ref<RectTransform> Target;
        MotionKind Motion = MotionKind::Scale;
        float Offset = 0;  ///< Where it comes from: canvas units, or its size.
        Vec2 RestPosition{0};
        Vec3 RestScale{1};
        bool Late = false;  ///< It follows the late group instead of the screen.
    };

    struct SimpleScreen {
        MenuScreen Screen{};
        std::string CameraAnimation;
        Ref<CanvasGroup> Canvas;
        Ref<RectTransform> Content;  ///< It shrinks into its place.
        float TransitionSpeed = 8;   ///< 0: it is there at once.
    };

    Ref<SimpleAnimation> Camera;  ///< Its clips are the places of the camera.
    std::string TapToStartCameraAnimation;
    Ref<CanvasGroup> TouchToStartPanel;
    std::string InitialSetupCameraAnimation;
    Ref<CanvasGroup> InitialSetupCanvas;
    Ref<InitialSetupManager> InitialSetup;  ///< That of the scene when it isn't set.
    std::string MainMenuCameraAnimation;
    Ref<CanvasGroup> MainMenuCanvas;
    Ref<RectTransform> MainMenuBottomBar, MainMenuTopBar;
    Ref<CanvasGroup> MainMenuCenterButtons;  ///< They come a moment after the rest.
    std::string OptionsCameraAnimation;
    Ref<GameOptionsManager> GameOptions;
    Ref<CanvasGroup> OptionsCanvas;
    Ref<Button> OptionsBackButton;
    Ref<AudioSource> TouchToStartMusic;
    float TouchToStartMusicFadeOut = 1.5f;  ///< Seconds, as the next two.
    Ref<AudioSource> MainMenuMusic;
    float MainMenuMusicStartTime = 0;
    float MainMenuMusicFadeIn = 1.5f;
    std::vector<SimpleScreen> ExtraScreens;
    float TransitionSpeed = 8;      ///< The share of the remaining way that is made in a second.
    float CameraBlendTime = 0.35f;  ///< Seconds.
    float PopInScale = 1.1f;
    float BottomBarOffset = -200, TopBarOffset = 200;  ///< Canvas units.
    float CenterButtonsPopInScale = 0.9f;
    float CenterButtonsFadeSpeed = 2;
    float CenterButtonsDelay = 0.15f;  ///< Seconds after the rest is there.
    MenuScreen StartScreen = MenuScreen::TouchToStart;
    bool TapAnywhereToStart = true;
    float TapToStartHandoverDelay = 0.75f;  ///< Seconds between title and menu.
    float TapToStartCooldown = 0.5f;        ///< Seconds in which the title takes no key.

    /// Something is on its way to the player: nothing leads back from this screen until he has seen it.
    static void Stay(bool on, const engine::Held::Holder& holder);

    MenuScreen CurrentScreen() const { return _current; }
    MenuScreen PreviousScreen() const { return _previous; }
    bool IsTransitioning() const { return _transitioning; }
    bool AllScreensClear() const;
    bool IsScreenRegistered(MenuScreen screen) const { return Find(screen) != nullptr; }

    /// While another one is on its way, a screen waits for its turn; only the last that was asked for gets one.
    void SetScreen(MenuScreen screen, bool instant = false);
    void OpenMainMenu() { SetScreen(MenuScreen::MainMenu); }
    void OpenPlayScreen() { SetScreen(MenuScreen::PlayScreen); }
    void OpenOptions() { SetScreen(MenuScreen::Options); }
    void OpenAboutUs() { SetScreen(MenuScreen::AboutUs); }
    void OpenJoinUs() { SetScreen(MenuScreen::JoinUs); }
    void OpenLuckyDraw() { SetScreen(MenuScreen::LuckyDraw); }
    void OpenDailyRewards() { SetScreen(MenuScreen::DailyRewards); }
    void OpenLoginPage() { SetScreen(MenuScreen::LoginPage); }
    void OpenRedeem() { SetScreen(MenuScreen::Redeem); }
    void OpenNotice() { SetScreen(MenuScreen::Notice); }
    void OpenInitialSetup();
    void ToggleDailyRewards();
    void Back();

    void FadeOutAllScreens();  ///< Until the next `SetScreen`.
    void PlayCameraClip(std::string_view clip) { CrossFadeCameraClip(clip, false); }
    void FadeOutMainMenuMusic(float seconds);

private:
    struct ScreenEntry {
        MenuScreen Screen{};
        std::string CameraAnimation;
        Ref<CanvasGroup> Canvas;
        std::vector<MotionEntry> Motions;
        float Speed = 8;
        float Weight = 0;   // how much of it is to be seen
        bool Live = false;  // its objects are switched on
        Ref<CanvasGroup> Late;
        float LateWeight = 0, LateDelay = 0, LateWait = 0;
    };
    /// Piece of music that comes and goes.
    struct MusicFade {
        float From = 0, Length = 0, Left = 0;
        bool Active = false;

        void Begin(float from, float seconds) { *this = {from, seconds, seconds, true}; }
        float Step();  // the share that is left
    };

    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    ScreenEntry* Find(MenuScreen screen);
    const ScreenEntry* Find(MenuScreen screen) const { return const_cast<MainMenuManager*>(this)->Find(screen); }
    ScreenEntry* Register(MenuScreen screen, std::string clip, Ref<CanvasGroup> canvas, float speed);
    void RegisterScreens();
    static void AddMotion(ScreenEntry* entry, const Ref<RectTransform>& target, MotionKind motion, float offset,
                          bool late = false);

    bool IsCurrent(const ScreenEntry& entry) const { return !_fadingOutAll && entry.Screen == _current; }
    void EnterScreen(MenuScreen screen);
    void ApplyScreenWeights(ScreenEntry& entry, float weight, float lateWeight, bool activation);
    void UpdateTransitions();
    float OpenGate();
    bool MoveScreen(ScreenEntry& entry, float gate);
    float LateWeightFor(ScreenEntry& entry, float weight);
    bool AllSettled() const;
    void CrossFadeCameraClip(std::string_view clip, bool instant);

    void StartTouchMusic();
    void FadeOutTouchMusic();
    void StartMenuMusic();
    void UpdateMusic();
    void UpdateMenuInput();
    void StartFromTouch();

    std::vector<ScreenEntry> _screens;
    engine::Held _stays;
    MenuScreen _current = MenuScreen::TouchToStart, _previous = MenuScreen::MainMenu;
    bool _transitioning = false, _started = false, _fadingOutAll = false, _bootSetup = false;
    std::optional<MenuScreen> _pending;
    float _tapCooldown = 0, _handoverDelay = 0;
    float _touchMusicVolume = 1, _menuMusicVolume = 1;
    MusicFade _touchFadeOut, _menuFadeIn, _menuFadeOut;
};

}  // namespace game
