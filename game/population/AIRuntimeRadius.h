#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

class AISpawner;

/// Kinds of city life, to be combined.
struct SpawnBlockFlags {
    enum Flag : uint32_t {
        None = 0,
        Pedestrians = 1,
        LandVehicle = 2,
        AirVehicle = 4,
        WaterVehicle = 8,
        Birds = 16,
        SpaceVehicle = 32
    };
};

/// Keeps city life of some kinds away from a place while it is enabled.
class AIRuntimeRadius : public Component {
public:
    bool Global = false;  ///< From everywhere.
    float Radius = 25;    ///< Metres.
    uint32_t BlockedTypes = SpawnBlockFlags::Pedestrians | SpawnBlockFlags::LandVehicle;
    bool _2DMode = false;           ///< At any height.
    float GizmoColumnHeight = 100;  ///< For tools that show it.
    bool ClearOnStart = true;       ///< Who is there already goes.

    bool Has(uint32_t type) const { return (BlockedTypes & type) != 0; }
    bool Contains(Vec3 position) const;

private:
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;
    void RegisterWithSpawners();
    void UnregisterFromSpawners();

    std::vector<Ref<AISpawner>> _spawners;  // those that know it
    bool _registered = false, _started = false;
};

}  // namespace game
