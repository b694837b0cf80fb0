#pragma once
#include "engine/core/Event.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <vector>

namespace game {

/// What the player wants the hero to do, whatever he plays with. Gameplay asks once a frame; missions and films take
/// single controls away. `Controls.h` says what feeds them.
class InputManager : public Component {
public:
    static Ref<InputManager> Input();     ///< Made by the first who asks; lives as long as the program.
    static Ref<InputManager> Existing();  ///< None if nobody has asked.

    // ---- taking controls away ----

    Event<> OnInputAvailabilityChanged;

    bool DisableInputs() const { return disableInputs; }  ///< Everything.
    bool DisableLStick() const { return disableLStick; }
    bool DisableLift() const { return disableLift; }
    bool DisableLaser() const { return disableLaser; }
    bool DisableVyrn() const { return disableVyrn; }  ///< The menu of powers.
    bool DisableTurbo() const { return disableTurbo; }
    bool DisableBoost() const { return disableBoost; }
    void SetDisableInputs(bool disable);
    void SetDisableLStick(bool disable) { SetFlag(disableLStick, disable, true); }
    void SetDisableLift(bool disable) { SetFlag(disableLift, disable); }
    void SetDisableLaser(bool disable) { SetFlag(disableLaser, disable); }
    void SetDisableVyrn(bool disable) { SetFlag(disableVyrn, disable); }
    void SetDisableTurbo(bool disable) { SetFlag(disableTurbo, disable, true); }
    void SetDisableBoost(bool disable) { SetFlag(disableBoost, disable, true); }
    void EnableAllInputs();  ///< Each control by itself; `DisableInputs` stays as it is.

    bool LStickAvailable() const { return !disableInputs && !disableLStick; }
    bool LiftAvailable() const { return !disableInputs && !disableLift; }
    bool LaserAvailable() const { return !disableInputs && !disableLaser; }
    bool VyrnAvailable() const { return !disableInputs && !disableVyrn; }
    bool TurboAvailable() const { return !disableInputs && !disableTurbo; }
    bool BoostAvailable() const { return !disableInputs && !disableBoost; }

    static void ForceUnlockInputs();  ///< Nobody runs on by himself any more.

    // ---- who has the mouse and the keys ----

    /// While `hero` is there the mouse looks around and keys move him, but for pauses and menus.
    void PlayFor(Ref<Component> hero);
    /// Whenever `menu` is enabled, now or later, the mouse points, and keys choose.
    void PointFor(Ref<Component> menu);

    // ---- what the player does ----

    Vec2 LStick() const;  ///< Right and ahead, −1..1.
    Vec2 RStick() const;  ///< How far to look around in this frame, in units of 5 degrees; y is down.

    bool Laser() const;  ///< As long as it is held, like the next two.
    bool Boost() const;
    bool Turbo() const;
    bool Lift() const;  ///< In the frame of the press, like the next three.
    bool Interaction() const;
    bool Hover() const;
    bool VyrnMenu() const;

    enum AttackCode : int { None, HoldStarted, Holding, ReleasedHold, ReleasedTap, Pressed };
    /// A press, then a tap or a hold: 5-4, or 5-0…0-1-2…2-3. It counts the time between: ask exactly once a frame.
    int Attack();

    // With two fingers, or the mouse. In inches; of the wheel in notches.
    Vec3 GetPanAmount() const;
    float GetZoomAmount() const;

    // ---- how fast he looks around ----

    static constexpr float MIN_SENSITIVITY = 0.5f, MAX_SENSITIVITY = 4;
    static float LookSensitivity();
    static void SetLookSensitivity(float sensitivity);

private:
    void OnFrame() override { GiveMouse(); }
    void OnDestroyed() override;
    void GiveMouse();
    void SetFlag(bool& flag, bool value, bool unlocks = false);

    static constexpr float AttackHoldThreshold = 0.3f;  // seconds of game time

    bool disableInputs = false, disableLStick = false, disableLift = false, disableLaser = false;
    bool disableVyrn = false, disableTurbo = false, disableBoost = false;
    float attackHoldTime = 0;
    bool attackHoldStarted = false;
    bool _isAttackDown = false;  // as of the last `Attack`

    Ref<Component> _hero;
    std::vector<Ref<Component>> _menus;
    bool _isInPlay = false;
};

}  // namespace game
