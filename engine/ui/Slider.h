#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"

namespace engine {

/// A value between two ends that pointers drag and keys move. Its rectangle is the way of the handle.
class Slider : public Selectable, public ClickHandler, public DragHandler {
public:
    Ref<Image> Fill;            ///< Filled by the value's share.
    Ref<RectTransform> Handle;  ///< Hangs below the slider; its anchors go along with the value.
    Event<float> OnChanged;     ///< By the player or by code.
    float KeySteps = 20;        ///< From end to end by keys; whole numbers go one by one.

    float Value() const { return _value; }
    void SetValue(float value);  ///< Kept between the ends. Raises the event if it changes.
    void SetValueSilently(float value);
    float Share() const { return InverseLerp(_min, _max, _value); }
    float Min() const { return _min; }
    float Max() const { return _max; }
    void SetRange(float min, float max, bool wholeNumbers = false);

    bool TakesDrag(Vec2 way) const override { return std::fabs(way.x) > std::fabs(way.y); }
    bool OnNavigate(Vec2 direction) override;

private:
    void OnStarted() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override { Follow(event.Position); }
    void OnDrag(const PointerEvent& event) override { Follow(event.Position); }
    void Follow(Vec2 screenPoint);
    void Show();

    float _value = 0, _min = 0, _max = 1;
    bool _whole = false;
};

}  // namespace engine
