#pragma once
#include "engine/core/Curve.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <vector>

namespace engine {
class Graphic;
}

namespace game {

/// Lets the colour of images swing between two: a warning light, a prompt.
class ImageColorPingPong : public Component {
public:
    std::vector<Ref<Graphic>> targets;  ///< None: the one on its own object.
    Color colorA = White, colorB{1, 0, 0, 1};
    float speed = 1;                             ///< Swings to the second colour and back in a second.
    Curve curve = Curve::EaseInOut(0, 0, 1, 1);  ///< The share of the second colour, on the way there.
    bool useUnscaledTime = true;
    float startOffset = 0;  ///< Swings.
    bool resetOnEnable = true, restoreOnDisable = true;

    void ResetCycle();
    void SwapColors();

    float Blend() const { return _blend; }  ///< The share of the second colour now.
    void SetSpeed(float value) { speed = std::max(value, 0.f); }

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void Apply();

    std::vector<Color> _initialColors;
    float _phase = 0, _blend = 0;
};

}  // namespace game
