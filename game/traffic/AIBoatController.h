#pragma once
#include "engine/physics/Hit.h"
#include "game/city/TavroWaypoint.h"
#include "game/foundation/assets/LayerDatabase.h"

namespace engine {
class AudioSource;
class RigidBody;
}  // namespace engine

namespace game {

class WaterWheeler;

/// Steers a boat along a path of the water, beside the body that it moves, and lets it ride the waves.
class AIBoatController : public DispatchedBehaviour {
public:
    Vec3 COM{0};  ///< Its centre of mass.
    Ref<TavroWaypoint> path;
    float arrivalDistance = 10;     ///< Metres, level, at which a point counts as reached.
    float smoothCornerRadius = 30;  ///< Metres before a point at which it begins to turn to the next one.
    float forwardForce = 15;        ///< m/s²
    float maxSpeed = 20;            ///< m/s
    float turnSpeed = 10;

    // ---- what is in its way ----
    LayerSelector obstacleLayers;
    Vec3 boxSize{4, 2, 4};
    float boxHeight = 1, detectionDistance = 25;  ///< Metres.
    float evasionTime = 2.5f;                     ///< Seconds.
    bool obstacleDetected = false;

    // ---- what one hears; from standing to its top speed ----
    Ref<AudioSource> EngineSource;
    Vec2 EnginePitchLimit{0.8f, 1}, EngineVolumeLimit{0.6f, 1};

    // ---- how it rides ----
    float yOffset = 0;                                                  ///< Metres above the sea.
    float waveHeight = 0.5f, waveFrequency = 1.5f;                      ///< Metres, rad/s.
    float floatStrength = 15;                                           ///< 1/s²
    float swayPitchAngle = 5, swayRollAngle = 8, swayFrequency = 1.2f;  ///< Degrees, rad/s.
    float uprightForce = 15, angularDamping = 6;

    /// `currentIndex`: the point to head for.
    void SetWaypoint(const Ref<TavroWaypoint>& _waypoint, int _currentIndex);

private:
    void OnStarted() override;
    void FixedUpdateMe() override;

    void UpdateEngine();
    void Drive();
    float Evade(Vec3 forward, Vec3 right, Vec3& way);
    bool Probe(Vec3 way);
    void Brake();
    void Float();

    Ref<RigidBody> body;
    Ref<WaterWheeler> boatBody;
    int currentIndex = 0;
    Hit lastHit;
    bool evading = false, evadeRight = false;
    float evadeTimer = 0;  // seconds
};

}  // namespace game
