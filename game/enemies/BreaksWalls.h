#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// Walls in its way open: it flies through houses. Not while somebody holds it.
class BreaksWalls : public Component {
public:
    /// Opens the wall of a house that lies there.
    static void Break(Vec3 from, Vec3 way, float length);

private:
    void OnFrame() override;
    Vec3 _was{0};
};

}  // namespace game
