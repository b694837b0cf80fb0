/*
 * Runs a boat's visible side: its driver, its levels of detail and its wake. Start seats a spawned
 * pedestrian, and two of his events lead to the same release, which leaves the boat without a
 * controller. Each frame lays the wake on the water and scales it by speed. On destruction a
 * wrecked boat throws its driver out as a ragdoll, and the wake is left to fade by itself.
 */
#include "game/traffic/WaterWheeler.h"

#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/particles/ParticleSystem.h"
#include "engine/scene/Scene.h"
#include "game/city/WaterManager.h"
#include "game/city/levels/LODComponent.h"
#include "game/people/GenericPedestrian.h"
#include "game/people/NPCRagdoll.h"
#include "game/people/NPCUtils.h"
#include "game/population/CityAliveManager.h"

namespace game {

void WaterWheeler::OnStarted() {
    if (const auto levels = Object()->Get<LODComponent>()) levels->Tell({this, &WaterWheeler::ManageLOD});
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!PedPoint || !city) return;
    driver = city->ManualSpawnPedestrian(PedPoint->Position(), PedPoint->Rotation(), false, -1, false, true);
    if (!driver) return;
    driver->DestroyProp();
    driver->Object()->SetParent(Object());
    driver->PlayInOverrideLayer(Name(PedPoint->Name), 0.01f, 0);
    driver->OnVyrnLift.Add(this, &WaterWheeler::OnNPCLift);
    driver->OnUnregisterDestroy.Add(this, &WaterWheeler::OnNPCLift);
}

void WaterWheeler::OnNPCLift() {
    // Either event may come first; the emptied driver makes a later one do nothing.
    if (!driver) return;
    // The city takes him over before the boat forgets him.
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance()) city->ManualToAutoPedestrian(driver);
    driver = nullptr;
    NoController = true;
}

void WaterWheeler::ManageLOD(int lod) {
    if (LOD0) LOD0->SetActive(lod == 0);
    // Any level above 2 shows neither model.
    if (LOD1) LOD1->SetActive(lod == 1 || lod == 2);
}

void WaterWheeler::UpdateMe() {
    constexpr float Full = 4;  // m/s from which its wake is as long as it gets
    TickDamageEffects(Time::Delta());
    if (!WaterWake) return;
    Vec3 at = WaterWake->Position();
    at.y = WaterManager::WATER_LEVEL;
    WaterWake->SetPose({at, FromEuler(90, Object()->EulerAngles().y, 0)});
    const Vec3 velocity = _rigidbody()->Velocity();
    // Height does not count, so bobbing leaves the wake alone; 2 m/s gives half its size.
    WaterWake->SetLocalScale(Clamp01(glm::length(Vec2(velocity.x, velocity.z)) / Full));
}

void WaterWheeler::OnDestroyed() {
    constexpr float Throw = 80;  // m/s
    GenericVehicleVisual::OnDestroyed();
    // When the whole scene goes, neither a ragdoll nor a wake may be left behind.
    if (Scene::Leaving()) return;
    if (driver && Health <= 0) {  // who only goes out of sight takes his driver with him
        const Ref<NPCRagdoll> limp = NPCUtils::CreateRagdoll(driver, false);
        if (limp && limp->Hips) limp->Hips->AddForce(Up * Throw, Push::VelocityChange);
    }
    const auto wake = WaterWake ? WaterWake->Get<ParticleSystem>() : nullptr;
    if (!wake) return;
    for (const Ref<MeshRenderer>& bow : WaterWake->InChildren<MeshRenderer>()) bow->SetEnabled(false);  // goes with it
    // Detached, or it would vanish with the boat; no new particles come, and those already out get
    // Life.y to fade.
    WaterWake->SetParent(nullptr);
    wake->Stop();
    engine::Destroy(WaterWake, wake->Life.y);
}

}  // namespace game
