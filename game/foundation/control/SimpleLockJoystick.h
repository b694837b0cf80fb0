#pragma once
#include "engine/core/Fresh.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "game/foundation/Controls.h"

#include <string>

namespace game {

class JoysticBaseShader;

/// The stick under the left thumb. Dragged far up and let go, it stays there, and the hero runs or flies on by himself
/// until it is touched again; keys and pads have a button for that. It lies on a rectangle that takes the touches. Who
/// plays without touches doesn't see it (`Hide`), but it must stay enabled. Distances are canvas units.
class SimpleLockJoystick : public Component, public PressHandler, public DragHandler {
public:
    enum class MoveAxis { Horizontal = 1, Vertical = 2, Both = 3 };

    float MovementRange = 50;  ///< How far it is pushed over.
    std::string HorizontalAxisName = Controls::MoveX, VerticalAxisName = Controls::MoveY;
    std::string AutoRunButtonName = Controls::Boost;  ///< Held while it is locked.
    bool HideOnRelease = false;
    bool MoveBase = true;       ///< The base follows a finger that goes too far.
    bool SnapsToFinger = true;  ///< The whole stick comes to where the finger is put down.
    MoveAxis JoystickMoveAxis = MoveAxis::Both;
    Ref<Image> JoystickBase, Stick;  ///< Below the same parent.
    Ref<JoysticBaseShader> JoystickBaseShader;

    float LockDistance = 150;     ///< From where the touch began.
    Ref<RectTransform> LockIcon;  ///< Shows during a touch.
    Color LockHoverColor{1, 0.5f, 0};
    bool lockEnabled = true;

    bool LockEnabled() const { return lockEnabled; }
    void SetLockEnabled(bool enabled);
    void ForceUnlock();
    static void ForceUnlockAll();  ///< All that are enabled.
    void Hide(bool isHidden);
    void ResetJoystickPosition();

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

    // ---- what it is doing ----

    Fresh<bool> released{true};  ///< Nobody touches it.
    Fresh<bool> isLocked{false}, HighlightLock{false};
    Fresh<std::shared_ptr<ScreenInput>> HorizintalAxis, VerticalAxis, AutoRunButton;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void FollowKeys();

    bool IsInLockZone() const;
    void Lock();
    void BeginAnew();
    void HideLockIcon();

    Vec2 _initialStickPosition{0}, _initialBasePosition{0};  // at rest
    Vec2 _intermediateStickPosition{0};                      // the middle of the drag
    Vec2 _touchStartBasePosition{0};
    Vec2 _currentPointerPosition{0};
    Color _originalLockColor;
};

}  // namespace game
