#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

#include <memory>

namespace engine {

class Material;
class Painter;

/// Something that shows in its rectangle. What hangs below its object lies over it.
class Graphic : public Component {
public:
    engine::Color Color = White;  ///< Multiplies what it shows.
    engine::Color Tint = White;  ///< Multiplies that again: a button tells its state so, whatever colour the game sets.
    std::shared_ptr<engine::Material> Material;  ///< None: drawn together with everything of its kind.
    bool StopsPointers = false;                  ///< They don't reach what lies behind it.

    /// Adds its shapes to what is drawn in this frame; called in every frame in which it shows.
    virtual void Paint(Painter& painter, Vec2 size) = 0;
};

}  // namespace engine
