#pragma once
#include "engine/core/Event.h"
#include "engine/core/Held.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/Game.h"

#include <array>
#include <vector>

namespace game {

/// What the player wants the hero to do, whatever he plays with. Gameplay asks once a frame; missions and films take
/// single controls away. `Controls.h` says what feeds them.
class InputManager : public Component, public OnlyOne<InputManager> {
public:
    static Ref<InputManager> Input();     ///< Made by the first who asks; lives as long as the program.
    static Ref<InputManager> Existing();  ///< None if nobody has asked.

    // ---- taking controls away ----
    // Who names himself takes it for himself: it comes back when the last one has given it back or is gone.

    Event<> OnInputAvailabilityChanged;

    bool DisableInputs() const { return bool(disableInputs); }  ///< Everything.
    bool DisableLStick() const { return bool(disableLStick); }
    bool DisableLift() const { return bool(disableLift); }
    bool DisableLaser() const { return bool(disableLaser); }
    bool DisableVyrn() const { return bool(disableVyrn); }  ///< The menu of powers.
    bool DisableTurbo() const { return bool(disableTurbo); }
    bool DisableBoost() const { return bool(disableBoost); }
    bool DisableAttack() const { return bool(disableAttack); }
    void SetDisableInputs(bool disable, const Held::Holder& holder = {});
    void SetDisableLStick(bool disable, const Held::Holder& holder = {}) {
        SetFlag(disableLStick, disable, holder, true);
    }
    void SetDisableLift(bool disable, const Held::Holder& holder = {}) { SetFlag(disableLift, disable, holder); }
    void SetDisableLaser(bool disable, const Held::Holder& holder = {}) { SetFlag(disableLaser, disable, holder); }
    void SetDisableVyrn(bool disable, const Held::Holder& holder = {}) { SetFlag(disableVyrn, disable, holder); }
    void SetDisableTurbo(bool disable, const Held::Holder& holder = {}) {
        SetFlag(disableTurbo, disable, holder, true);
    }
    void SetDisableBoost(bool disable, const Held::Holder& holder = {}) {
        SetFlag(disableBoost, disable, holder, true);
    }
    void SetDisableAttack(bool disable, const Held::Holder& holder = {});
    /// Each control by itself; `DisableInputs` stays as it is, and so does what others hold.
    void EnableAllInputs();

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
    Vec2 RStick() const;  ///< How far to look around in this frame; y is down. The camera says how far a unit is.

    bool Laser() const;  ///< As long as it is held, like the next two.
    bool Boost() const;
    bool Turbo() const;
    bool Lift() const;  ///< In the frame of the press, like the next three.
    bool Interaction() const;
    bool Hover() const;
    bool VyrnMenu() const;

    enum AttackCode : int { None, HoldStarted, Holding, ReleasedHold, ReleasedTap, Pressed };
    /// A press, then a tap or a hold: 5-4, or 5-0…0-1-2…2-3. It counts the time between: ask in every frame.
    int Attack();
    bool IsAttackDown() const { return _isAttackDown; }  ///< As of that call.

    // With two fingers, or the mouse. In inches; of the wheel in notches.
    Vec3 GetPanAmount() const;
    float GetZoomAmount() const;

    // ---- how fast he looks around ----

    static constexpr float MIN_SENSITIVITY = 0.5f, MAX_SENSITIVITY = 4;
    static float LookSensitivity();
    static void SetLookSensitivity(float sensitivity);

private:
    void OnFrame() override;
    void OnDestroyed() override;
    void GiveMouse();
    void SetFlag(Held& flag, bool value, const Held::Holder& holder, bool unlocks = false);
    std::array<bool, 8> Taken() const;
    void ForgetAttack();
    AttackCode ReadAttack();

    static constexpr float AttackHoldThreshold = 0.3f;  // seconds of game time

    Held disableInputs, disableLStick, disableLift, disableLaser, disableVyrn, disableTurbo, disableBoost,
        disableAttack;
    std::array<bool, 8> _told{};  // what was taken away when listeners last heard of it
    float attackHoldTime = 0;
    bool attackHoldStarted = false;
    bool _isAttackDown = false;   // as of the last `Attack`
    bool _isAttackSpent = false;  // the press that is still held was meant for something else
    AttackCode _attack = None;    // in the frame that follows
    int64_t _attackFrame = -1;

    Ref<Component> _hero;
    std::vector<Ref<Component>> _menus;
    bool _isInPlay = false;
};

}  // namespace game
