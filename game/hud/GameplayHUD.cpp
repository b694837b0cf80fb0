/*
 * Keeps the bars, police stars, minimap signal, arrows and letterbox in step with the game.
 * OnStarted takes the hero and gives everything its first look; then LateUpdateMe runs each part
 * in turn. Energy and health are compared with the values last shown, and their bars are written
 * only on a difference. While the routine in _healing runs, that comparison leaves the health bar
 * to it. The static methods here go through Instance() and do nothing without one.
 */
#include "game/hud/GameplayHUD.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Material.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"
#include "game/hero/VyrnState.h"
#include "game/hud/MinimapRenderer.h"
#include "game/session/GameManager.h"

#include <cmath>

namespace game {

namespace {

const PropertyId BarColor = "Tint", MinimapNoise = "_Noise";
const KeywordId MinimapNoiseOn = "_NOISE_ON";

constexpr float FlashTime = 0.65f, ShakeSpeed = 25, ShakeDegrees = 5;
constexpr float TrappedOpacity = 0.75f;  // of the nullite over the picture
constexpr float LetterboxHeight = 80, LetterboxSpeed = 8;
constexpr float HealedEnough = 0.01f;  // the bar jumps the rest of the way
constexpr Color StarOff{0, 0, 0, 0.3f};

}  // namespace

// ---- its life ----

void GameplayHUD::OnCreated() {
    // A surplus HUD leaves before it touches any control.
    if (IsSurplus()) return Destroy(Ref<Component>(this));
    ShowControls();
    ShowControlSize();
}

void GameplayHUD::OnStarted() {
    _hero = VyrnState::Instance();
    if (BarContainer && BarContainer->Material) {
        // The bar gets a copy of its own, so that the red of FlashBars doesn't reach others that
        // wear the same material. _barColor is the colour it returns to.
        _barMaterial = BarContainer->Material = BarContainer->Material->Copy();
        _barColor = _barMaterial->Has(BarColor) ? _barMaterial->GetColor(BarColor) : White;
    }
    // Matches neither 0 nor 1, so the first ShowAttackOrTurbo sets both buttons.
    CurrentATButtonState = -1;
    SetHeatUI(0);
    ForceHideQuestInstruction();
    HideProgress();
    WireScreens();
    // Forced, because the unforced call in LateUpdateMe returns early when the five answers are
    // the same as last time.
    InputManager::Input()->OnInputAvailabilityChanged.Add(this, [this] { ShowAvailableInputs(true); });
    ShowAvailableInputs(true);
    WearButtonMaterials();
    ShowControls();
    ShowControlSize();
    ShowHudSize();
}

void GameplayHUD::LateUpdateMe() {
    FollowHero();
    if (_areControlsHidden != HidesControls()) ShowControls();  // who hid them is gone
    FadeBottomControls();
    FlashBars();
    SlideObjective();
    ShowAvailableInputs(false);
    for (const auto& indicator : _indicators) indicator->UpdateUI();
    ShowAttackOrTurbo();
    MoveLetterboxes();
}

// ---- bars ----

void GameplayHUD::FollowHero() {
    if (NulliteEffect && !NulliteEffectCurve.IsEmpty())
        NulliteEffect->Alpha =
            _hero->isNulliteState ? TrappedOpacity : Clamp01(NulliteEffectCurve.At(_hero->NulliteStateInfluence));
    // Both shown values begin at -1, which no real share or energy comes near, so the first frame
    // fills the bars.
    if (!Approximately(_hero->Energy, _shownEnergy)) SetEnergyBar(_shownEnergy = _hero->Energy);
    if (!_healing && !Approximately(_hero->Health01(), _shownHealth)) SetHealthBar(_shownHealth = _hero->Health01());
}

void GameplayHUD::SetEnergyBar(float energy) {
    if (EnergyBar) EnergyBar->FillAmount = Clamp01(energy / VyrnState::MaxEnergy);
}

void GameplayHUD::SetHealthBar(float share) {
    if (HealthFill) HealthFill->FillAmount = Clamp01(share);
}

// Starts the full time again rather than adding to what is left.
void GameplayHUD::PlayEnergyDrainedFeedback() { _flash = FlashTime; }

void GameplayHUD::FlashBars() {
    if (!_barMaterial || _flash <= 0 || !BarContainer) return;
    _flash = std::max(0.f, _flash - Time::UnscaledDelta());
    // left falls from 1 to 0, and noise is turned from 0..1 into -1..1. With half the time left
    // and noise at 0.8 the bar leans 0.5 * 0.6 * 5 = 1.5 degrees. The last pass has _flash at
    // exactly 0, which puts angle and colour back to rest without a separate reset.
    const float left = _flash / FlashTime, noise = PerlinNoise(float(Time::UnscaledNow()) * ShakeSpeed);
    BarContainer->Object()->SetLocalEulerAngles({0, 0, left * (2 * noise - 1) * ShakeDegrees});
    _barMaterial->Set(BarColor, Lerp(_barColor, Color(1, 0, 0, _barColor.a), left));
}

// ---- healing ----

void GameplayHUD::HealthRestoreUpTo(float health, float speed) {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    const bool mayHeal =
        hero && !hero->IsDead();  // else he would lie there with a full bar, and nobody would help him up
    if (Instance() && mayHeal && health > hero->Health) Instance()->HealthRestore(health, speed);
}

void GameplayHUD::HealthRestore(float health, float speed) {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    if (!HealthFill || !hero) return;
    // The hero has his health at once; only the bar lags behind. It is set before Health01 is
    // read, since that share is the bar's goal.
    hero->Health = std::clamp(health, 0.f, VyrnState::MaxHealth);
    StartRoutine(_healing, FillHealthUpTo(hero->Health01(), speed));
}

Routine GameplayHUD::FillHealthUpTo(float share, float speed) {
    // Without speed, or with a goal at or below the bar, the loop is skipped and the bar jumps.
    const bool climbs = speed > 0 && share > HealthFill->FillAmount;
    if (HealthFakeFill) {
        HealthFakeFill->FillAmount = share;
        HealthFakeFill->Object()->SetActive(climbs);
    }
    while (climbs && share - HealthFill->FillAmount > HealedEnough) {
        // The exponent makes the climb independent of the frame rate. It would never quite arrive,
        // hence HealedEnough: from 0.5 to 1 at speed 2 the gap shrinks to 0.01 after about 2
        // seconds.
        HealthFill->FillAmount = Lerp(HealthFill->FillAmount, share, 1 - std::exp(-speed * Time::Delta()));
        co_await NextFrame();
    }
    // Noting the share as shown lets FollowHero take over. If his health changed during the climb,
    // it sees the difference and corrects the bar.
    SetHealthBar(_shownHealth = share);
    if (HealthFakeFill) HealthFakeFill->Object()->SetActive(false);
}

// ---- police and map ----

void GameplayHUD::SetHeatUI(int level) {
    for (int i = 0; i < int(HeatStars.size()); ++i) {
        const Ref<Image>& star = HeatStars[size_t(i)];
        if (!star) continue;
        // At level 2 of three stars the first two glow and the third is dim. At level 0 none is
        // shown.
        const bool isLit = i < level;
        star->Object()->SetActive(level > 0);
        star->Color = isLit ? White : StarOff;
        star->Material = isLit ? HeatGlowMat : nullptr;
    }
}

void GameplayHUD::SetMinimapVisible(bool visible) {
    if (!Instance()) return;
    // A hidden map also loses its signal, which stops it from taking touches.
    Instance()->SetMinimapNoise(!visible);
    if (Instance()->MinimapHud) SetVisibleX(*Instance()->MinimapHud, visible);
}

void GameplayHUD::SetMinimapNoise(bool on) {
    if (MinimapNoiseMaterial) {
        MinimapNoiseMaterial->SetKeyword(MinimapNoiseOn, on);
        MinimapNoiseMaterial->Set(MinimapNoise, on ? 1 : 0);
    }
    // Only the colour changes; the picture keeps the alpha it has.
    if (GameplayMinimap) GameplayMinimap->Color = (on ? Black : White).WithAlpha(GameplayMinimap->Color.a);
    if (const Ref<MinimapRenderer> map = MinimapRenderer::Instance()) map->Interactable = !on;
    for (const Ref<SceneObject>& sign : MinimapHud_NoSignal)
        if (sign) sign->SetActive(on);
}

// ---- places of the world ----

std::shared_ptr<ScreenTargetIndicator> GameplayHUD::CreateAeroIndicator(bool clampOffScreen, bool rotateWhenOffScreen) {
    const Ref<RectTransform> arrow = Instantiate(SmallAeroIndicator, Ref<SceneObject>(IndicatorPanel->Object()));
    arrow->Object()->SetLocalScale(1);
    const auto indicator =
        std::make_shared<ScreenTargetIndicator>(GameManager::Instance()->MainCamera, arrow, GameplayCanvas);
    indicator->ClampOffScreen = clampOffScreen;
    indicator->RotateWhenOffScreen = rotateWhenOffScreen;
    // The HUD holds a share of its own, so the arrow goes on being updated even if the caller lets
    // go of the pointer.
    _indicators.push_back(indicator);
    return indicator;
}

// ---- letterbox ----

void GameplayHUD::SetLetterbox(bool on, const Held::Holder& holder) {
    if (Instance()) Instance()->Letterbox.Set(on, holder);
}

void GameplayHUD::MoveLetterboxes() {
    for (size_t i = 0; i < Letterboxes.size(); ++i) {
        // The first bar hides below its place and any other above.
        const Vec2 outside(0, i == 0 ? -LetterboxHeight : LetterboxHeight), place = Letterboxes[i]->AnchoredPosition();
        const Vec2 goal = Letterbox ? Vec2(0) : outside;
        // Covers a part of the remaining way in each frame, so it slows towards the end. At 60
        // frames a second that is about 0.13, which takes the lower bar from -80 to about -69
        // first. Real time keeps it moving while the game is paused.
        if (place != goal)
            Letterboxes[i]->SetAnchoredPosition(Lerp(place, goal, Time::UnscaledDelta() * LetterboxSpeed));
    }
}

}  // namespace game
