#pragma once
#include "engine/core/Bounds.h"
#include "engine/physics/Collider.h"
#include "game/Game.h"

namespace game {

/// A building of the city that can be broken. Its box is divided into cells of 8 m. Sits beside the building's mesh and
/// a collider around the whole of it; the object isn't scaled.
class SingleBuilding : public Component {
public:
    int widthCount = 5, heightCount = 3, depthCount = 4;  ///< Cells along its own x, y and z.
    Bounds localBounds{Vec3(0), {2.5f, 1.5f, 2}};         ///< All cells, in its own space.
    Bounds propCheckBounds{Vec3(0), {2.5f, 1.5f, 2}};     ///< What stands in here falls with it.
    Ref<BoxCollider> boxCollider;                         ///< By default the one beside it.
    int Health = 100;

    static inline Vec3 LAST_HOLE_BLOCK_START{0}, LAST_HOLE_BLOCK_END{0};
    bool MakeHole(Vec3 from, Vec3 normal, bool byVyrn) { return false; }
    bool MakeHole_Gradually(Vec3 from, Vec3 normal, float speed, Vec3& center, float centerThreshold, bool byVyrn) {
        center = Vec3(0);
        return false;
    }

    bool isDestroyed() const { return _destroyed; }
    /// It collapses, once. `_pushOut`: nobody stays inside.
    void DestroyBuilding(bool _pushOut, bool byVyrn = false) {}
    void ResetDestruction() { _destroyed = false; }

private:
    Fresh<bool> _destroyed{false};
};

}  // namespace game
