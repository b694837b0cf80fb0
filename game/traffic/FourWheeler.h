#pragma once
#include "game/foundation/assets/LayerDatabase.h"
#include "game/traffic/GenericVehicleVisual.h"

#include <array>

namespace engine {
class Material;
}

namespace game {

/// The body of cars, vans and trucks: it hangs on two springs, one above each axle, and grips sideways. Its shell dips
/// and leans, its wheels turn, steer and follow the ground. Without a driver it lies on its tyres like any other thing.
class FourWheeler : public GenericVehicleVisual {
public:
    std::vector<Ref<MeshRenderer>>
        TyreMeshes;  ///< The first: all in one, shown without a driver. Then those that turn.
    std::vector<std::shared_ptr<Material>> TyreMaterials;  ///< One of them for all tyres.
    Ref<SceneObject> LOD0, LOD1;                           ///< Its shell from close by and from afar.
    Ref<SceneObject> BrakeLamps, LeftLamps, RightLamps;    ///< Shine when it brakes, blink when it turns. May be none.

    // ---- how it stands; metres in its own space, forces as accelerations ----
    Vec3 com{0};                 ///< Its centre of mass.
    Vec3 Front{0}, Back{0};      ///< Where the springs begin.
    LayerSelector layerMask;     ///< What it drives on.
    float distance = 0;          ///< How far below the springs' begin its wheels hang in the air.
    float AntiFlipWeight = 100;  ///< How strongly it keeps upright.
    float wheelRadius = 0;
    Vec2 suspensionLimit{0};  ///< Lowest and highest place of a wheel's middle.
    float suspensionTravel = 0.5f, hoverForce = 400, hoverDamp = 20;
    float frictionForce = 10;  ///< Against sliding sideways.

    // ---- what one sees ----
    Ref<Transform> frontLeftWheel, frontRightWheel, rearWheelsMesh;
    Ref<Transform> VehicleBody;                                            ///< The shell that is shown.
    float pitchAmount = 5, pitchSpeed = 5, rollAmount = 5, rollSpeed = 5;  ///< Degrees at most; how fast.
    float maxSteerAngle = 30;                                              ///< Degrees.

    float TargetHeight() const { return wheelRadius + suspensionTravel / 2; }  ///< Of the springs.
    Vec2 Axles() const override { return {Front.z, Back.z}; }
    void ManageLOD(int lod);
    void ShowSignals(bool brakes, int turn);  ///< −1: it is about to turn left, 1: right.

    /// One spring. It pushes the body up, lets the wheel follow the ground, and tells the ground's normal.
    bool SuspensionRay(RigidBody& body, Vec3 point, float length, float& wheelHeight, Vec3* normal) const;
    /// `axle`: whose speed counts, in metres before the middle.
    static void ApplySideFriction(RigidBody& body, float force, float axle);

protected:
    void OnStarted() override;
    void FixedUpdateMe() override;
    void UpdateMe() override;
    void RandomizeAppearance() override;
    void LoseControl() override;

private:
    float WheelHeight(const SceneObject& object, Vec3 point) const;
    void UpdateBodyTilt();
    void ApplyAntiFlip(float weight, Vec3 normal);
    void UpdateWheelVisuals(float deltaTime);

    std::array<Vec3, 3> wheelRestPositions{};
    float frontWheelHeight = 0, rearWheelHeight = 0;
    float wheelSpin = 0, currentPitch = 0, currentRoll = 0;  // degrees
    Vec3 lastVelocity{0}, _acceleration{0};
    Vec2 tiltTarget{0};  // pitch and roll, degrees
    int _lod = 0;
    Fresh<bool> crashed{false};
};

}  // namespace game
