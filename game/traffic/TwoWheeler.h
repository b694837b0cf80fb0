#pragma once
#include "game/foundation/assets/LayerDatabase.h"
#include "game/traffic/GenericVehicleVisual.h"

namespace game {

/// The body of motorbikes and bicycles: on two springs like a car, but it keeps itself upright and leans into bends.
/// It burns without burning down, and stays on its wheels without a driver.
class TwoWheeler : public GenericVehicleVisual {
public:
    // ---- how it stands; metres in its own space, forces as accelerations ----
    Vec3 com{0};                       ///< Its centre of mass.
    Vec3 Front{0}, Back{0};            ///< Where the springs begin.
    LayerSelector layerMask;           ///< What it drives on.
    float AntiFlipWeight = 100;        ///< How strongly it keeps upright.
    Ref<MeshRenderer> wheelReference;  ///< Its height is that of a wheel.
    float suspensionTravel = 0.5f, hoverForce = 400, hoverDamp = 20;
    float frictionForce = 10;  ///< Against sliding sideways.

    // ---- what one sees ----
    Ref<Transform> frontWheel, rearWheel, handlebar, VehicleBody;
    float pitchAmount = 5, pitchSpeed = 5, rollAmount = 5, rollSpeed = 5;  ///< Degrees at most; how fast.
    float maxSteerAngle = 30;                                              ///< Degrees.
    float steerSpeed = 10;

    Vec2 Axles() const override { return {Front.z, Back.z}; }

protected:
    void OnStarted() override;
    void FixedUpdateMe() override;
    void UpdateMe() override;

private:
    bool SuspensionRay(Vec3 point, float length);
    void ApplySideFriction();
    void UpdateBodyTilt();
    void ApplyUpright(float weight);
    void UpdateWheelVisuals(float deltaTime);

    float computedWheelRadius = 0.4f, targetHeight = 0;
    float wheelSpin = 0, steerAngle = 0, currentPitch = 0, currentRoll = 0;  // degrees
    Vec3 lastVelocity{0}, _acceleration{0};
    Vec2 tiltTarget{0};  // pitch and roll, degrees
};

}  // namespace game
