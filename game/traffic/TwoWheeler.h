#pragma once
#include "game/traffic/SprungVehicle.h"

namespace game {

/// The body of motorbikes and bicycles: it keeps itself upright, whatever the ground, and leans into bends.
/// It burns without burning down, and stays on its wheels without a driver.
class TwoWheeler : public SprungVehicle {
public:
    Ref<MeshRenderer> wheelReference;  ///< Its height is that of a wheel.
    Ref<Transform> frontWheel, rearWheel, handlebar;
    float steerSpeed = 10;

protected:
    void OnStarted() override;
    void FixedUpdateMe() override;
    void UpdateMe() override;

private:
    bool SuspensionRay(Vec3 point, float length);
    void UpdateWheelVisuals(float deltaTime);

    float computedWheelRadius = 0.4f, targetHeight = 0;
    float wheelSpin = 0, steerAngle = 0;  // degrees
};

}  // namespace game
