/*
 * Runs a flying vehicle with a propeller: its looks, its fall and its crash. At the start it hooks
 * into the LOD switch and may pick a livery. Lasers and contacts go by the same two flags,
 * `ManualBreak` and `ConfirmCrash`: either one means that it is falling.
 */
#include "game/traffic/AirWheeler.h"

#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/city/levels/LODComponent.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/tables/GameConstants.h"

namespace game {

static constexpr float Deadly = 1000;  // damage

void AirWheeler::OnStarted() {
    if (const auto levels = Object()->Get<LODComponent>()) levels->Tell({this, &AirWheeler::ManageLOD});
    if (UseRandomMaterial) ApplyRandomMaterial();
    if (AutoSetupMaterialProperty) SetMaterialProperty();
}

void AirWheeler::ManageLOD(int lod) {
    // Levels 1 and 2 share a model; from 3 on both are hidden.
    if (LOD0) LOD0->SetActive(lod == 0);
    if (LOD1) LOD1->SetActive(lod == 1 || lod == 2);
}

void AirWheeler::ApplyRandomMaterial() {
    if (RandomMaterials.empty()) return;
    const auto& livery = RandomMaterials[size_t(Random::Range(0, int(RandomMaterials.size())))];
    if (!livery) return;
    for (const Ref<MeshRenderer>& part : Object()->InChildren<MeshRenderer>(true))
        std::ranges::fill(part->Materials, livery);
    // The wreck gets the same livery, or it would change its look on breaking.
    if (const auto wreck = Object()->Get<PropDestruction>()) wreck->DestructionMaterial = livery;
}

void AirWheeler::UpdateMe() {
    TickDamageEffects(Time::Delta());
    // Multiplied on the right, the step turns about the propeller's own axes, at a rate per
    // second.
    if (Propeller)
        Propeller->SetLocalRotation(Propeller->LocalRotation() * FromEuler(PropellerRotation * Time::Delta()));
}

void AirWheeler::LaserDamage(Vec3 from, Vec3 fwd, LaserType type) {
    GenericVehicleVisual::LaserDamage(from, fwd, type);
    if (!_rigidbody()) return;
    // Read after the base has handled the hit, so that a flag set there counts at once.
    const bool falls = ManualBreak || ConfirmCrash;
    _rigidbody()->UsesGravity = falls;
    _rigidbody()->Damping = falls ? 0.01f : 1;
}

void AirWheeler::OnContactBegan(const Contact& contact) {
    const SceneObject& other = *contact.Other->Object();
    const Ref<SingleBuilding> building = other.InParents<SingleBuilding>();
    const bool falls = ManualBreak || ConfirmCrash;
    if (other.Tag() == GameConstants::BUILDING_TAG || other.Tag() == GameConstants::SPECIAL_BUILDING_TAG) {
        if (building && !contact.Points.empty())
            building->MakeHole(contact.Points[0].Position, contact.Points[0].Normal, false);
    } else {
        GenericVehicleVisual::OnContactBegan(contact);
        // Other things are deadly only in a fall, and the player not even then; a tagged building
        // always is.
        if (other.Tag() == GameConstants::PLAYER_TAG || !falls) return;
    }
    if (falls && CrashBuildingOnCollide && building) building->DestroyBuilding(true, false);
    TakeDamage(Deadly, Vec3(0), 0, true);
}

}  // namespace game
