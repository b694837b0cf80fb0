#pragma once
#include "engine/physics/Hit.h"
#include "engine/physics/RigidBody.h"
#include "game/foundation/assets/LayerDatabase.h"
#include "game/traffic/GenericVehicleVisual.h"

namespace game {

/// What all bodies on wheels share: they hang on two springs, one above each axle, grip sideways, and their shell dips
/// and leans when the speed changes.
class SprungVehicle : public GenericVehicleVisual {
public:
    // ---- how it stands; metres in its own space, forces as accelerations ----
    Vec3 com{0};                 ///< Its centre of mass.
    Vec3 Front{0}, Back{0};      ///< Where the springs begin.
    LayerSelector layerMask;     ///< What it drives on.
    float AntiFlipWeight = 100;  ///< How strongly it keeps upright.
    float suspensionTravel = 0.5f, hoverForce = 400, hoverDamp = 20;
    float frictionForce = 10;  ///< Against sliding sideways.

    // ---- what one sees ----
    Ref<Transform> VehicleBody;                                            ///< The shell that is shown.
    float pitchAmount = 5, pitchSpeed = 5, rollAmount = 5, rollSpeed = 5;  ///< Degrees at most; how fast.
    float maxSteerAngle = 30;                                              ///< Degrees.

    Vec2 Axles() const override { return {Front.z, Back.z}; }

protected:
    void OnStarted() override;

    /// What lies below a spring of that length, or a little farther: a wheel that hangs down still rolls on it.
    Hit GroundBelow(const RigidBody& body, Vec3 point, float length) const;
    void Spring(RigidBody& body, Vec3 point, float compression) const;
    /// `axle`: whose speed counts, in metres before the middle.
    static void Grip(RigidBody& body, float force, float axle);
    void KeepUpright(Vec3 up, float strength, float damping, Push push);

    void UpdateBodyTilt(float rollsOut);  ///< 1: out of a bend, −1: into it.
    void ShowTilt(float deltaTime);
    static float Rolled(float angle, float way, float radius);  ///< Degrees of a wheel, after so many metres.

private:
    float currentPitch = 0, currentRoll = 0;  // degrees
    Vec3 lastVelocity{0}, _acceleration{0};
    Vec2 tiltTarget{0};  // pitch and roll, degrees
};

}  // namespace game
