// The player's controls on the screen.
#include "game/hud/GameplayHUD.h"

#include "engine/core/Time.h"
#include "game/foundation/control/InputManager.h"
#include "game/foundation/control/SimpleLockJoystick.h"
#include "game/foundation/helpers/CanvasGroupExtensions.h"
#include "game/hero/VyrnState.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/settings/GO_ControlSettings.h"

#include <algorithm>

namespace game {

// ---- how strongly they show ----

void GameplayHUD::HideGameplayUI(bool hide, const Held::Holder& holder) {
    if (!Instance()) return;
    Instance()->_hidesControls.Set(hide, holder);
    Instance()->ShowControls();
}

// ShowControls already runs in OnCreated, before OnStarted sets _hero, so he may be null here.
// LateUpdateMe compares the answer with _areControlsHidden and so catches a change of
// cutsceneMode.
bool GameplayHUD::HidesControls() const { return _hidesControls || (_hero && _hero->cutsceneMode); }

void GameplayHUD::ApplyControlsOpacity() {
    if (Instance()) Instance()->ShowControls();
}

void GameplayHUD::ShowControls() {
    _areControlsHidden = HidesControls();
    // Hiding wins over the player's option, which is asked for again each time and so needs no
    // copy here.
    const float opacity = _areControlsHidden ? 0 : Clamp01(GO_ControlSettings::Get_ControlsOpacityValue());
    if (GameplayGroup) SetAlphaX(*GameplayGroup, opacity, !_areControlsHidden, !_areControlsHidden);
    _materials.SetOpacity(opacity);
    // These fade by both causes: an option of 0.8 with the controls half faded gives 0.4.
    _bottomMaterials.SetOpacity(opacity * _bottomOpacity);
    // They take touches until they have faded completely.
    const bool isTouchable = _bottomOpacity > 0;
    for (const Ref<CanvasGroup>& group : BottomControls)
        if (group) SetAlphaX(*group, _bottomOpacity, isTouchable, isTouchable);
}

void GameplayHUD::FadeBottomControls() {
    // Being trapped isn't enough: without a prompt they stay, or come back.
    const float goal = _hero->isNulliteState && CurrentNulliteQTE ? 0 : 1;  // they make way for the prompt
    if (_bottomOpacity == goal) return;
    // With 0.25 seconds and 60 frames a second a step is about 0.067, so the fade takes 15 frames.
    // A time of 0 or less does it in one. MoveTowards ends exactly on the goal, which is why the
    // comparison above can be exact.
    const float step = BottomControlsFadeTime > 0 ? Time::UnscaledDelta() / BottomControlsFadeTime : 1;
    _bottomOpacity = MoveTowards(_bottomOpacity, goal, step);
    ShowControls();
}

void GameplayHUD::WearButtonMaterials() {
    if (!GameplayGroup) return;
    for (const Ref<Graphic>& graphic : GameplayGroup->Object()->InChildren<Graphic>(true))
        WearButtonMaterial(*graphic, graphic->Material);
}

void GameplayHUD::WearButtonMaterial(Graphic& graphic, const std::shared_ptr<Material>& material) {
    // The material may already be a copy from either set. Going back to its source first keeps
    // copies from being made of copies when a button is dressed again.
    const std::shared_ptr<Material> source = _materials.SourceOf(_bottomMaterials.SourceOf(material));
    // The set decides which opacity the button follows in ShowControls.
    graphic.Material = (IsBottomControl(graphic) ? _bottomMaterials : _materials).CopyOf(source);
}

bool GameplayHUD::IsBottomControl(const Graphic& graphic) const {
    return std::ranges::any_of(BottomControls, [&](const Ref<CanvasGroup>& group) {
        return group && graphic.Object()->IsBelow(*group->Object());
    });
}

// ---- their size ----

void GameplayHUD::ApplyControlSize() {
    if (Instance()) Instance()->ShowControlSize();
}

void GameplayHUD::ShowControlSize() {
    const float size = GO_ControlSettings::Get_ControlSizeValue();
    for (const Ref<Transform>& button : SizeControlButtons) {
        if (!button) continue;
        // The scale is noted when a button is first seen, and the size always multiplies that one.
        // A button of 1.2 at size 0.5 becomes 0.6, and at size 1 it is 1.2 again; multiplying the
        // current scale would leave it at 0.6. This method runs several times, so the error would
        // add up.
        auto known = std::ranges::find(_buttonScales, button, &std::pair<Ref<Transform>, Vec3>::first);
        if (known == _buttonScales.end()) known = _buttonScales.insert(known, {button, button->LocalScale()});
        button->SetLocalScale(known->second * size);
    }
}

void GameplayHUD::ApplyHudSize() {
    if (const Ref<GameplayHUD> hud = Instance()) hud->ShowHudSize();
}

/// A canvas that shows more units in the same window draws everything smaller.
void GameplayHUD::ShowHudSize() {
    if (!GameplayCanvas) return;
    // Zero means not yet noted. Later sizes divide the first value, not the last result: 1000 by
    // 500 at size 1.25 gives 800 by 400, and everything looks larger.
    if (_canvasSize == Vec2(0)) _canvasSize = GameplayCanvas->LeastSize;
    GameplayCanvas->LeastSize = _canvasSize / GO_ControlSettings::Get_HudSizeValue();
}

// ---- which of them there are ----

void GameplayHUD::ShowAvailableInputs(bool forced) {
    const Ref<InputManager> input = InputManager::Input();
    const AvailableInputs now{input->LStickAvailable(), input->LaserAvailable(), input->LiftAvailable(),
                              input->VyrnAvailable(), input->TurboAvailable()};
    // While _shownInputs is empty it equals no answer, so the first call goes through even
    // unforced.
    if (!forced && now == _shownInputs) return;
    _shownInputs = now;
    if (Joystick) {
        Joystick->SetLockEnabled(now.Turbo);
        // A locked stick is released before its object is switched off, so it doesn't come back
        // still locked.
        if (!now.Stick) Joystick->ForceUnlock();
        Joystick->Object()->SetActive(now.Stick);
    }
    if (LaserButton) SetVisibleX(*LaserButton, now.Laser);
    if (TelekinisisButton) SetVisibleX(*TelekinisisButton, now.Lift);
    if (VyrnButton) SetVisibleX(*VyrnButton, now.Vyrn);
}

void GameplayHUD::ShowAttackOrTurbo() {
    // Both must hold; in any other case the punch button is shown.
    const bool isFlying = _hero->isFlightClipAbs && _hero->state == VyrnState::State::Flight;
    if (CurrentATButtonState == int(isFlying)) return;
    CurrentATButtonState = isFlying;
    if (AttackButton) AttackButton->SetActive(!isFlying);
    if (TurboButton) TurboButton->SetActive(isFlying);
}

/// Asked for when the hero starts, perhaps before the HUD did.
void GameplayHUD::SetProjectileButtonIcon(std::shared_ptr<VyrnProjectile> projectile) {
    if (!Instance() || !projectile || !Instance()->ProjectileButton) return;
    const auto parts = Instance()->ProjectileButton->Children();
    const Ref<Image> icon = parts.empty() ? nullptr : parts[0]->Get<Image>();
    if (!icon) return;
    // Without an icon the former picture stays, while the material is changed in either case.
    if (projectile->ButtonIcon) icon->Sprite = projectile->ButtonIcon;
    // Goes through the sets, so that the new material follows the opacity of the controls like
    // those dressed at the start.
    Instance()->WearButtonMaterial(*icon, projectile->ButtonMaterial);
}

}  // namespace game
