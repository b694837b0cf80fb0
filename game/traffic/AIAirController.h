#pragma once
#include "game/city/TavroWaypoint.h"

namespace engine {
class RigidBody;
}

namespace game {

class AirWheeler;

/// Flies a plane, helicopter or airship along a path of the air, beside the body that it moves. It cuts corners, leans
/// into bends and keeps away from all others.
class AIAirController : public DispatchedBehaviour {
public:
    Vec3 COM{0};  ///< Its centre of mass.
    Ref<TavroWaypoint> path;
    float arrivalDistance = 10;     ///< Metres, level, at which a point counts as reached.
    float smoothCornerRadius = 30;  ///< Metres before a point at which it begins to turn to the next one.
    float forwardForce = 20;        ///< m/s²
    float maxSpeed = 30;            ///< m/s
    float turnSpeed = 15;

    // ---- others in the air ----
    float avoidanceDetectionRadius = 50, minimumSeparation = 15;  ///< Metres.
    float avoidanceLookAhead = 3;                                 ///< Seconds.
    float avoidanceStrength = 1.5f;
    float followingThrustMultiplier = 0.25f;  ///< Close behind another one.

    float maxBankAngle = 60;  ///< Degrees.
    float uprightForce = 15, angularDamping = 6;

    static inline std::vector<Ref<AIAirController>> AllAirControllers;  ///< That are switched on.

    /// `currentIndex`: the point to head for.
    void SetWaypoint(const Ref<TavroWaypoint>& _waypoint, int _currentIndex);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStarted() override;
    void FixedUpdateMe() override;

    void Steer();
    Vec3 ComputeAvoidance(float& thrustScale);

    Ref<RigidBody> _body;
    Ref<AirWheeler> airWheeler;
    int currentIndex = 0;
};

}  // namespace game
