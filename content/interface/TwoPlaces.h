#pragma once
#include "content/interface/Panel.h"

namespace content {

/// An element that stands elsewhere when the game is played by touch. It glides there when the player changes the
/// device; in between the game may move it.
class TwoPlaces : public engine::Component {
public:
    Spot ForKeys, ForTouch;

private:
    void OnStarted() override;
    void OnLateFrame() override;

    engine::RectTransform::Place _from;
    float _way = 1;  // 0..1 from there
    bool _byTouch = false;
};

}  // namespace content
