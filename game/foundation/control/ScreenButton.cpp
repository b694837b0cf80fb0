/*
 * Feeds touches on a button into a named input and tells whether that input may be used at
 * present. Buttons stay listed from creation to destruction, even while disabled, so `Allows` can
 * tell a button that is away from an input that has none.
 */
#include "game/foundation/control/ScreenButton.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

#include <vector>

namespace game {

static std::vector<ScreenButton*> Buttons;

bool ScreenButton::Allows(Name input) {
    bool isOnScreen = false;
    for (const ScreenButton* button : Buttons) {
        if (button->Input != input) continue;
        if (button->IsTouchable()) return true;
        isOnScreen = true;
    }
    return !isOnScreen;
}

bool ScreenButton::IsTouchable() const {
    if (!IsActiveAndEnabled()) return false;
    // One group that isn't interactable, on the button or on any parent, is enough to block it.
    for (const SceneObject* object = Object(); object; object = object->Parent())
        if (const Ref<CanvasGroup> group = object->Get<CanvasGroup>(); group && !group->Interactable) return false;
    return true;
}

void ScreenButton::OnCreated() { Buttons.push_back(this); }
void ScreenButton::OnDestroyed() { std::erase(Buttons, this); }

void ScreenButton::OnDisabled() {
    // Without this a button disabled under a finger would leave its input pressed.
    if (!*_press) return;
    _press->Release();
    engine::Input::Unregister(_press);
}

void ScreenButton::OnPointerDown(const PointerEvent&) {
    if (!IsTouchable()) return;
    if (!*_press) _press = std::make_shared<ScreenInput>(Input);
    engine::Input::Register(_press);
    _press->Press();
}

void ScreenButton::OnPointerUp(const PointerEvent&) {
    if (*_press) _press->Release();
}

}  // namespace game
