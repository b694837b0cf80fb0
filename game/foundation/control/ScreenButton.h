#pragma once
#include "engine/core/Fresh.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "game/Game.h"

namespace game {

/// A button on the screen that fingers press for a named input. Keys and pads mean the same button: while it is away or
/// can't be touched, they do nothing either. It lies on a graphic that stops pointers.
class ScreenButton : public Component, public PressHandler {
public:
    Name Input;

    /// No if there are buttons for this input and none of them can be pressed now.
    static bool Allows(Name input);

private:
    void OnCreated() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    bool IsTouchable() const;

    Fresh<std::shared_ptr<ScreenInput>> _press;  // since the first touch
};

}  // namespace game
