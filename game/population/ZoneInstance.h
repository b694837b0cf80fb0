#pragma once
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

/// A round zone that moves and grows: the one in which the police look for the hero.
class ZoneInstance : public Component {
public:
    enum class ZoneType { HeatZone, NonPedestrian, NonVehicle, NonNPC };

    ZoneType zoneType = ZoneType::HeatZone;  ///< For the reader; nothing depends on it.
    float Radius = 100;                      ///< Metres.
    bool _2DMode = false;                    ///< At any height.

    bool Contains(Vec3 position) const { return IsWithin(position, Object()->Position(), Radius, _2DMode); }
    std::vector<Ref<Collider>> GetCollidersInZone(LayerMask layerMask) const;

    /// The edge is inside.
    static bool IsWithin(Vec3 position, Vec3 center, float radius, bool atAnyHeight) {
        Vec3 way = position - center;
        if (atAnyHeight) way.y = 0;
        return SquaredLength(way) <= radius * radius;
    }
};

}  // namespace game
