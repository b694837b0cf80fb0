#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"

namespace engine {

/// A value between two ends that pointers drag and keys move. Its rectangle is the way of the handle.
class Slider : public Selectable, public DragHandler {
public:
    Ref<Image> Fill;                    ///< Filled by the value's share.
    Ref<RectTransform> Handle;          ///< Its anchors move along.
    Event<float> OnChanged;             ///< By the player or by code.
    float KeySteps = 20;                ///< From end to end by keys; whole numbers go one by one.

    float Value() const { return _value; }
    float Share() const;                ///< 0..1.
    void SetValue(float value);         ///< Kept between the ends. Raises the event when it changes.
    void SetValueSilently(float value);
    float Min() const { return _min; }
    float Max() const { return _max; }
    void SetRange(float min, float max, bool wholeNumbers = false);

    bool TakesDrag(Vec2 way) const override;
    bool OnNavigate(Vec2 direction) override;

private:
    void OnCreated() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void Follow(Vec2 screenPoint);
    void Show();

    float _value = 0, _min = 0, _max = 1;
    bool _whole = false;
};

}  // namespace engine
