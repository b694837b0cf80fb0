#pragma once
#include "engine/ui/Graphic.h"

namespace engine {

struct Sprite;

/// Shows the particles of the system on its object in the canvas: confetti, a burst of stars around a coin.
///
/// All lengths of that system are canvas units, so things fall nicely with a gravity of some hundred. Give it no
/// material of its own, or cameras try to see it too.
class ParticleImage : public Graphic {
public:
    std::shared_ptr<const engine::Sprite> Sprite;  ///< Of each particle. None: small plates.
    float Aspect = 1;                              ///< Width for each unit of height.
    bool Flutters = false;                         ///< They turn over while they fall, like paper.

    void Paint(Painter& painter, Vec2 size) override;
};

}  // namespace engine
