/*
 * Turns sideways navigation and clicks on the left quarter into steps, and passes other clicks on
 * to `Click`.
 */
#include "game/settings/ChoiceButton.h"

namespace game {

bool ChoiceButton::OnNavigate(Vec2 direction) {
    if (direction.x == 0 || !OnStep.HasListeners()) return false;
    // A disabled button takes no step but still uses up the direction.
    if (IsInteractable()) OnStep(direction.x > 0 ? 1 : -1);
    return true;
}

void ChoiceButton::OnPointerClick(const PointerEvent& event) {
    constexpr float LessShare = 0.25f;  // of its width
    const Ref<RectTransform> rect = Object()->Get<RectTransform>();
    const Rect area = rect->Area();
    // If it is 200 wide, the first 50 count as less.
    const bool isLess = rect->FromScreen(event.Position).x < Lerp(area.Min.x, area.Max.x, LessShare);
    if (isLess && OnStep.HasListeners() && IsInteractable())
        OnStep(-1);
    else
        Click();
}

}  // namespace game
