#pragma once
#include "engine/core/Maths.h"
#include "engine/render/Texture.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

/// What a flare is made of.
class TavroFlarePreset : public DataAsset {
public:
    struct Element {
        std::shared_ptr<const Texture> sprite;  ///< Carried along, like the colour; the flare's material paints it.
        float position = 0;  ///< On the way from the light (0) to the middle of the picture (1) and beyond.
        float scale = 1;     ///< Metres across, by a hundredth, a third of a metre from the eye: about 0.002.
        float rotation = 0;  ///< Degrees.
        bool rotateWithCamera = false;  ///< It also turns with that way.
        Color color = White;
    };
    std::vector<Element> elements;
};

}  // namespace game
