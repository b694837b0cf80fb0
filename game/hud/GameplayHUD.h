#pragma once
#include "engine/core/Curve.h"
#include "engine/core/Event.h"
#include "engine/core/Held.h"
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/foundation/assets/Holders.h"
#include "game/hud/ButtonMaterials.h"
#include "game/hud/ScreenTargetIndicator.h"

#include <optional>

namespace engine {
class AudioSource;
class Button;
class ParticleSystem;
class Slider;
class Text;
}  // namespace engine

namespace game {

class QTE_TapTap;
class SimpleLockJoystick;
class VyrnProjectile;
class VyrnState;

/// What the player sees over the game: health, energy, police stars, the map, the buttons, and the screens of defeat.
/// It follows the hero's condition by itself. What is static does nothing while there is none.
class GameplayHUD : public DispatchedBehaviour, public OnlyOne<GameplayHUD> {
public:
    // ---- set in content; whatever is missing is left out ----

    Ref<Canvas> GameplayCanvas;
    Ref<RectTransform> IndicatorPanel;      ///< Markers of places and enemies lie on it.
    Ref<RectTransform> SmallAeroIndicator;  ///< The template of an arrow on it.
    Ref<Transform> QuestTopBar;             ///< Quests and bosses put their bars below it.

    Ref<CanvasGroup> HealthBarCanvas;  ///< Makes way for the objective; none: there is room for both.
    Ref<Image> HealthFill, EnergyBar;
    Ref<Image> HealthFakeFill;  ///< Shows where health is going while he heals.
    Ref<Image> BarContainer;    ///< Shakes and flashes when energy runs out.

    Ref<RectTransform> QuestInstructionUI;      ///< The objective, see `QuestInstructionHUD`.
    Vec2 QuestInstruction_X_Position{-500, 8};  ///< Where it is hidden, and where shown.

    std::vector<Ref<Image>> HeatStars;      ///< One for each level of the police.
    std::shared_ptr<Material> HeatGlowMat;  ///< Of stars that are lit.

    Ref<CanvasGroup> MinimapHud;
    std::vector<Ref<SceneObject>> MinimapHud_NoSignal;  ///< Shown while the map has no signal.
    Ref<RawImage> GameplayMinimap, MapMenu;  ///< The same picture: in play, and on the map's page of the pause menu.
    std::shared_ptr<Material> MinimapNoiseMaterial;

    Ref<CanvasGroup> GameplayGroup;  ///< Everything that the player's fingers need.
    Ref<SimpleLockJoystick> Joystick;
    Ref<CanvasGroup> LaserButton, TelekinisisButton, VyrnButton;
    Ref<SceneObject> AttackButton, TurboButton;      ///< The second takes the place of the first in flight.
    int CurrentATButtonState = -1;                   ///< 0: punch, 1: turbo; −1: not known yet.
    Ref<SceneObject> ProjectileButton;               ///< Its first child shows the beam in use.
    std::vector<Ref<Transform>> SizeControlButtons;  ///< Follow the player's option for their size.
    std::vector<Ref<CanvasGroup>> BottomControls;    ///< Fade while he is trapped.
    float BottomControlsFadeTime = 0.25f;            ///< Seconds.

    Ref<SceneObject> DeadScreen, MissionFailedScreen, ChallengeCompletedScreen;  ///< The first child pops in.
    Ref<Button> ReviveButton;
    std::vector<Ref<Button>> ToMainMenuButtons;
    Ref<RectTransform> NulliteQTE_Parent;
    PrefabSelector NulliteQTE;  ///< The prompt that frees him.
    Ref<QTE_TapTap> CurrentNulliteQTE;

    Ref<RectTransform> ProgressionRect;    ///< How far the chapter has come.
    Vec2 Progression_Y_Position{-500, 0};  ///< Where it is hidden, and where shown.
    Ref<Slider> ProgressionSlider;
    Ref<Text> ProgressionPercentText;
    Ref<Image> ProgressionIcon;
    std::shared_ptr<const Sprite> ProgressionIconUnrevealed, ProgressionIconRevealed;
    Ref<ParticleSystem> ProgressionIncreasingEffect, ProgressionFullEffect;

    std::vector<Ref<RectTransform>> Letterboxes;  ///< The lower bar and the upper one.
    Held Letterbox;                               ///< The bars are wanted.
    Ref<CanvasGroup> NulliteEffect;               ///< Lies over everything near nullite.
    Curve NulliteEffectCurve;                     ///< Its opacity by how much the stones weaken him.

    // ---- bars ----

    void SetEnergyBar(float energy);  ///< 0..100.
    void SetHealthBar(float share);   ///< 0..1.
    void PlayEnergyDrainedFeedback();
    /// The hero has that much health now; the bar climbs to it at `speed`, and falls at once.
    void HealthRestore(float health, float speed);
    /// Health goes up to that, never down.
    static void HealthRestoreUpTo(float health, float speed);
    void SetHeatUI(int level);  ///< Stars, 0..3.

    // ---- map ----

    void SetMinimapNoise(bool on);  ///< The map has no signal.
    static void SetMinimapVisible(bool visible);

    // ---- controls ----

    /// Without buttons on the screen their keys do nothing either. While a sequence leads the hero they stay hidden.
    static void HideGameplayUI(bool hide, const Held::Holder& holder);
    static void ApplyControlsOpacity();  ///< The player has changed the option, here and below.
    static void ApplyControlSize();
    static void ApplyHudSize();
    static void SetProjectileButtonIcon(std::shared_ptr<VyrnProjectile> projectile);
    static void SetLetterbox(bool on, const Held::Holder& holder = {});

    // ---- objective ----

    static void ShowQuestInstruction();  ///< It comes for four seconds; the bars make way.
    static void HideQuestInstruction();
    static void ForceHideQuestInstruction();  ///< At once.

    // ---- the chapter's progress, in percent ----

    static void ShowProgression(float percent, std::shared_ptr<const Sprite> unrevealed = {},
                                std::shared_ptr<const Sprite> revealed = {});
    static void ShowMainQuestProgression();
    static void SetProgression(float percent);  ///< Without showing it.
    static void ResetProgression() { SetProgression(0); }
    static void ForceHideProgression();
    static bool IsProgressionBusy();                             ///< It shows; messages wait.
    static void WhenProgressionHidden(Delegate<void()> action);  ///< Now, or when it has gone.

    // ---- screens that stop play ----

    void SetDeadScreen(bool enable);
    void SetDeadScreen(float delay);  ///< Seconds of game time.
    template <class T>
    void SetDeadScreen(T) = delete;  // neither of the two
    void Revive();                   ///< He gets up, and the screen goes.
    static void SetMissionFailedScreen(bool enable);
    static void ShowMissionFailedScreen() { SetMissionFailedScreen(true); }
    static void HideMissionFailedScreen() { SetMissionFailedScreen(false); }
    static bool IsMissionFailedScreenUp();
    static void SetChallengeCompletedScreen(bool enable);
    static bool IsChallengeCompletedScreenUp();

    void CreateNulliteState_QTE();  ///< He is trapped, and has to tap himself free.
    void ClearNulliteState_QTE();
    void NulliteQTE_Success();

    /// An arrow over a place of the world, for as long as the HUD is there.
    std::shared_ptr<ScreenTargetIndicator> CreateAeroIndicator(bool clampOffScreen, bool rotateWhenOffScreen);

    void LateUpdateMe() override;

private:
    void OnCreated() override;
    void OnStarted() override;

    void FollowHero();
    void FadeBottomControls();
    void FlashBars();
    void MoveLetterboxes();
    void SlideObjective();
    void PlaceObjective(float way);
    Routine FillHealthUpTo(float share, float speed);

    void WireScreens();
    void AskToRevive();
    void ShowScreen(const Ref<SceneObject>& screen, bool enable, std::string_view sound, int index);
    static Routine PopIn(Ref<CanvasGroup> content);
    Routine ShowDeadScreen(float delay);

    Routine RunProgression();
    Routine ClimbProgress();
    Routine SlideProgress(bool in);
    void PlaceProgress(float way);
    void ShowProgress();
    void StopClimbing();
    void HideProgress();

    bool HidesControls() const;
    void ShowControls();
    void ShowControlSize();
    void ShowHudSize();
    void ShowAvailableInputs(bool forced);
    void ShowAttackOrTurbo();
    void WearButtonMaterials();
    void WearButtonMaterial(Graphic& graphic, const std::shared_ptr<Material>& material);
    bool IsBottomControl(const Graphic& graphic) const;

    Ref<VyrnState> _hero;

    float _shownEnergy = -1, _shownHealth = -1;
    RoutineHandle _healing;  // while it runs the bar is its own
    std::shared_ptr<Material> _barMaterial;
    Color _barColor;
    float _flash = 0;  // real seconds that it still lasts

    enum class SlideState { Hidden, In, Hold, Out };
    SlideState _objectiveSlide = SlideState::Hidden;
    float _objectiveWay = 0, _objectiveTime = 0;  // 0..1; real seconds that it stays

    Ref<AudioSource> _screenSound;
    RoutineHandle _dying;  // until his end is shown
    std::vector<std::shared_ptr<ScreenTargetIndicator>> _indicators;

    float _progress = 0, _wantedProgress = 0;
    bool _isProgressFull = false, _isProgressBusy = false;
    RoutineHandle _progressing;
    Ref<AudioSource> _progressLoop;
    std::vector<Delegate<void()>> _afterProgression;

    struct AvailableInputs {
        bool Stick, Laser, Lift, Vyrn, Turbo;
        bool operator==(const AvailableInputs&) const = default;
    };
    std::optional<AvailableInputs> _shownInputs;
    Held _hidesControls;
    bool _areControlsHidden = false;  // as they were last shown
    float _bottomOpacity = 1;
    ButtonMaterials _materials, _bottomMaterials;
    std::vector<std::pair<Ref<Transform>, Vec3>> _buttonScales;  // as content made them
    Vec2 _canvasSize{0};                                         // the same of the canvas
};

}  // namespace game
