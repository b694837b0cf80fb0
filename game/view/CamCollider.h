#pragma once
#include "engine/physics/Physics.h"
#include "game/Game.h"

#include <array>

namespace engine {
class Camera;
}

namespace game {

/// Keeps the camera out of walls and above the sea. It stays where the way from the hero's head leads to it without
/// meeting anything.
class CamCollider {
public:
    LayerMask mask = 0;           ///< What stops it. Not the hero, nothing thin, nothing that moves.
    LayerMask Ignored = 0;        ///< What doesn't stop it for now.
    LayerMask Closed = 0;         ///< Whose triggers stop it for now as well.
    float skinWidth = 0.06f;      ///< Metres around the near plane that stay free.
    int depenetrationPasses = 3;  ///< How often it may be pushed out of what it touches.
    bool stopAtWaterLevel = true;
    float waterLevelOffset = 1;  ///< Metres above the sea.

    bool Colliding = false;  ///< The last check moved it.

    /// Where the camera may stand on its way between two points.
    Vec3 CheckCollisionFast(const Camera& camera, Vec3 from, Vec3 to);
    /// How near it gets to a place from one where it may stand, sliding along walls and round corners.
    Vec3 Slide(const Camera& camera, Vec3 from, Vec3 to) const;
    /// How far it gets from `from` on the way to `to`, in metres.
    float Room(const Camera& camera, Vec3 from, Vec3 to) const;
    /// Whether nothing stands between the head and a place.
    bool IsSeen(Vec3 head, Vec3 place) const { return !Between(head, place, ~Ignored); }
    /// The first thing of these layers on the way that can stop it.
    Hit Between(Vec3 from, Vec3 to, LayerMask layers) const;
    /// `position`, or the lowest one above it, unless he is in the water himself.
    Vec3 AboveWater(Vec3 head, Vec3 position) const;
    /// By thin rays to the middle, the corners and the edges of its near plane.
    Vec3 CheckCollision(const Camera& camera, Vec3 from, Vec3 to);

private:
    float FreeWay(Vec3 from, Vec3 way, float length, float radius) const;
    float Radius(const Camera& camera) const;
    LayerMask Solid() const { return mask & ~Ignored; }
    Hit CastSphere(Vec3 center, float radius, Vec3 way, float length) const;
    Vec3 PushOut(Vec3 position, float radius) const;

    std::array<Vec3, 4> _corners{};  // of the near plane, in the camera's own space
};

}  // namespace game
