#pragma once
#include "game/traffic/SprungVehicle.h"

#include <array>

namespace engine {
class Material;
}

namespace game {

/// The body of cars, vans and trucks: its wheels turn, steer and follow the ground. Without a driver it lies on its
/// tyres like any other thing.
class FourWheeler : public SprungVehicle {
public:
    std::vector<Ref<MeshRenderer>>
        TyreMeshes;  ///< The first: all in one, shown without a driver. Then those that turn.
    std::vector<std::shared_ptr<Material>> TyreMaterials;  ///< One of them for all tyres.
    Ref<SceneObject> LOD0, LOD1;                           ///< Its shell from close by and from afar.
    Ref<SceneObject> BrakeLamps, LeftLamps, RightLamps;    ///< Shine when it brakes, blink when it turns. May be none.

    // ---- metres in its own space ----
    float distance = 0;  ///< How far below the springs' begin its wheels hang in the air.
    float wheelRadius = 0;
    Vec2 suspensionLimit{0};  ///< Lowest and highest place of a wheel's middle.
    Ref<Transform> frontLeftWheel, frontRightWheel, rearWheelsMesh;

    float TargetHeight() const { return wheelRadius + suspensionTravel / 2; }  ///< Of the springs.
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
    void UpdateWheelVisuals(float deltaTime);

    std::array<Vec3, 3> wheelRestPositions{};
    float frontWheelHeight = 0, rearWheelHeight = 0;
    float wheelSpin = 0;  // degrees
    int _lod = 0;
    Fresh<bool> crashed{false};
};

}  // namespace game
