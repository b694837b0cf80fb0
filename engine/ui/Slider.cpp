/*
 * Turns drags, clicks and keys into a value between two ends and shows it by a fill and a handle.
 * They all end in SetValue, which sets it silently first and raises the event if the outcome
 * differs.
 */
#include "engine/ui/Slider.h"

namespace engine {

void Slider::OnStarted() {
    Selectable::OnStarted();
    Show();
}

void Slider::SetValueSilently(float value) {
    // The ends may be given the wrong way round, such as 10 to 0, while clamp needs them sorted.
    value = std::clamp(value, std::min(_min, _max), std::max(_min, _max));
    _value = _whole ? float(Round(value)) : value;
    Show();
}

void Slider::SetValue(float value) {
    const float before = _value;
    SetValueSilently(value);
    if (_value != before) OnChanged(_value);
}

void Slider::SetRange(float min, float max, bool wholeNumbers) {
    _min = min;
    _max = max;
    _whole = wholeNumbers;
    // The old value is fitted into the new range, which raises the event if it has to move.
    SetValue(_value);
}

void Slider::Show() {
    if (Fill) Fill->FillAmount = Share();
    if (Handle) Handle->SetAnchors({Share(), Handle->AnchorMin().y}, {Share(), Handle->AnchorMax().y});
}

bool Slider::OnNavigate(Vec2 direction) {
    if (direction.x == 0) return false;
    // From 0 to 1 in 20 steps a key moves it by 0.05.
    SetValue(_value + direction.x * (_whole ? 1 : (_max - _min) / KeySteps));
    return true;
}

/// A finger may be about to scroll the list in which the slider stands: it counts when it moves sideways or is lifted.
void Slider::OnPointerDown(const PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (event.IsMouse()) Follow(event.Position);
}

void Slider::Follow(Vec2 screenPoint) {
    if (!IsInteractable()) return;
    const Ref<RectTransform> rect = Object()->Get<RectTransform>();
    const Rect area = rect->Area();
    SetValue(LerpUnclamped(_min, _max, InverseLerp(area.Min.x, area.Max.x, rect->FromScreen(screenPoint).x)));
}

}  // namespace engine
