#pragma once
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Gives the `MeshRenderer` beside it an upright black sheet that fades out upward.
class AlphaGradientQuad : public Component {
public:
    int resolution = 10;          ///< Rows of vertices, at least two.
    float width = 1, height = 1;  ///< Metres.

    void GenerateQuad();

private:
    void OnStarted() override { GenerateQuad(); }
};

}  // namespace game
