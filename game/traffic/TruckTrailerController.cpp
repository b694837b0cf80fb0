/*
 * Lets a trailer follow a lorry as a separate body that borrows the lorry's suspension, side
 * friction and tyre. It registers with the lorry on creation; on start it moves beside the lorry
 * in the scene and copies a tyre. Physics steps then hold it up, and frames place the copied
 * wheel.
 */
#include "game/traffic/TruckTrailerController.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/traffic/FourWheeler.h"

namespace game {

void TruckTrailerController::OnCreated() { fourWheeler->trailer = this; }

void TruckTrailerController::OnStarted() {
    SceneObject& own = *joint->Object();
    own.SetParent(fourWheeler->Object()->Parent());
    trailerColliders = own.InChildren<Collider>(true);
    // Without a second tyre, sourceTyre stays empty and UpdateMe shows no wheel, but the spring
    // still works.
    if (fourWheeler->TyreMeshes.size() < 2) return;
    sourceTyre = fourWheeler->TyreMeshes[1]->Object();
    Vec3 place = own.ToWorld(WheelPoint);
    // Level with the lorry's tyre, whatever the height of WheelPoint.
    place.y = sourceTyre->Position().y;
    trailerWheel = Instantiate(sourceTyre, {place, own.Rotation()}, joint->Object());
    trailerWheelRest = trailerWheel->LocalPosition();
    trailerWheelHeight = trailerWheelRest.y;
}

void TruckTrailerController::SetCollider(bool enable) {
    for (const Ref<Collider>& collider : trailerColliders) collider->SetEnabled(enable);
}

void TruckTrailerController::ApplyBrake(float strength) {
    // Fades with the speed: strength 2 at 10 m/s slows by 20 m/s².
    joint->AddForce(joint->Velocity() * -strength, Push::Acceleration);
}

void TruckTrailerController::FixedUpdateMe() {
    if (!fourWheeler) return;
    const Vec3 point = Object()->ToWorld(WheelPoint);
    if (!fourWheeler->SuspensionRay(*joint, point, fourWheeler->TargetHeight(), trailerWheelHeight, nullptr)) return;
    fourWheeler->ApplySideFriction(*joint, fourWheeler->frictionForce, WheelPoint.z);
}

void TruckTrailerController::UpdateMe() {
    if (!sourceTyre) return;
    const Vec3 at(trailerWheelRest.x, trailerWheelHeight + wheelOffset, trailerWheelRest.z);
    trailerWheel->SetLocalPose({at, sourceTyre->LocalRotation()});
}

}  // namespace game
