#pragma once
#include "engine/scene/Roster.h"
#include "engine/scene/SceneObject.h"

#include <vector>

namespace engine {

/// A wind that capes feel.
struct Wind {
    float Main = 0;             ///< Strength; 10 is a breeze of 2 m/s.
    float Turbulence = 0;       ///< 0 steady, 1 gusty.
    float DirectionAngleX = 0;  ///< Degrees away from straight ahead: 90 blows down,
    float DirectionAngleY = 0;  ///< 90 to the right.

    /// Metres a second, if `rotation` is what "ahead" means.
    Vec3 Velocity(Quat rotation) const {
        return rotation * FromEuler(DirectionAngleX, DirectionAngleY, 0) * Forward * (0.2f * Main);
    }
};

/// Blows on all capes without a wind of their own, along the way that its object looks, while that is active.
class WindZone : public Component {
public:
    Wind Wind;

    /// All zones that blow now, together.
    static Vec3 Velocity(float& turbulence);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    static inline Roster<WindZone> All;
};

}  // namespace engine
