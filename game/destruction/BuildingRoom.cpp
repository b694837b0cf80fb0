/*
 * Takes the hero through a building one room at a time. EnteranceHole makes the room visible,
 * opens its near end and may put somebody inside. DestroyRoom, set off by touch or by lasting
 * damage, breaks it, tells the owning hole and opens the far end through ExitHole. Both openings
 * are kept in roomHoleVectors, which Show hands to the renderer along with the light. ownerHole
 * has to be set before a room breaks, as it is used there without a test.
 */
#include "game/destruction/BuildingRoom.h"

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "game/destruction/buildings/BuildingHole.h"
#include "game/destruction/buildings/InteriorLightBlocks.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnState.h"
#include "game/people/GenericPedestrian.h"
#include "game/people/NPCRagdoll.h"
#include "game/people/NPCUtils.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"
#include "game/sky/CityLights.h"

namespace game {

// The object stands midway between the two ends, with the entrance behind it and the exit ahead.
// If BASESIZE were 3, the ends would lie 6 apart, or 12 when DoubleSized.
Vec3 BuildingRoom::GetPoint(bool enterence) const {
    const float half = BuildingHole::BASESIZE * (DoubleSized ? 2.f : 1.f);
    return Object()->Position() + Object()->Forward() * (enterence ? -half : half);
}

// ---- opening ----

void BuildingRoom::EnteranceHole(bool createHoleCover) {
    constexpr float BeforeWall = 0.05f;
    Object()->SetActive(true);
    if (!SelectorUtil::isNull(Material)) RoomRenderer->Materials = {Material.Asset()};
    const Vec3 entrance = GetPoint(true);
    roomHoleVectors[0] = Vec4(entrance, BuildingHoleManager::SHADER_HOLE_SIZE);
    if (createHoleCover)
        if (const Ref<SceneObject> edge = BuildingHoleManager::Instance()->CreateWallHoleCover(
                entrance - Object()->Forward() * BeforeWall, Object()->Rotation(), DoubleSized))
            edge->SetParent(Object());
    Show(1, CityLights::LIGHT_STATUS() ? 2 : 0);
    PutOccupant(entrance);
}

void BuildingRoom::ExitHole() {
    roomHoleVectors[1] = Vec4(GetPoint(false), BuildingHoleManager::SHADER_HOLE_SIZE);
    Show(2, 1);
}

void BuildingRoom::Show(int openEnds, int bakedLight) {
    const bool isNight = CityLights::LIGHT_STATUS();
    // Begins with the block that the renderer already has, so that values set elsewhere are kept.
    PropertyBlock block = RoomRenderer->Block();
    block.Set(GameManager::HoleShaderIds::HOLE_CENTER, std::span<const Vec4>(roomHoleVectors));
    block.Set(GameManager::HoleShaderIds::HOLE_COUNT, openEnds);
    block.Set(InteriorLightBlocks::_BakedDiffuseChannel, bakedLight);
    block.Set(InteriorLightBlocks::_DirectionalColorInfluence, isNight ? 0 : 1);
    block.Set(ShaderIds::_Color, isNight ? 0.4f : 0.2f);
    RoomRenderer->SetBlock(block);
}

void BuildingRoom::PutOccupant(Vec3 entrance) {
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    if (!city || !NavMesh || !ownerHole->INTERIOR_NPC || VyrnState::Instance()->isFlightBoostAbs ||
        !ownerHole->CanSpawnNPC_Inside())
        return;
    NavMesh->SetActive(true);
    const Vec3 place = NavMesh->Children().front()->Position();
    // He is turned against the room's forward, and so looks at the wall that has just opened.
    occupant = city->ManualSpawnPedestrian(place, LookRotation(-Object()->Forward()), true, -1, false, true);
    if (!occupant) return;
    occupant->DoBumpReaction(entrance, false);
    occupant->Scare();
}

/// The wall is whole again, or the house falls: who is still in here goes with the room.
void BuildingRoom::OnDestroyed() {
    if (!occupant || Scene::Leaving() || VyrnState::Instance()->CurrentLiftingPedestrian() == occupant) return;
    // The length from entrance to exit is twice the way from the centre to either end. An occupant
    // farther off than that has got out, and stays alive.
    const float length = Distance(GetPoint(true), GetPoint(false));
    if (Distance(occupant->Object()->Position(), Object()->Position()) < length) Destroy(occupant->Object());
}

// ---- breaking ----

void BuildingRoom::OnTriggerEntered(const Ref<Collider>& other) {
    if (other && other->Object()->Tag() == GameConstants::PLAYER_TAG) DestroyRoom(0);
}

void BuildingRoom::DestroyRoom(float damage) {
    if (broken) return;
    // Health starts at 100, so a steady damage of 50 breaks the room after two seconds. With 0 the
    // test is skipped and it breaks at once.
    if (damage > 0 && (roomHealth -= Time::Delta() * damage) > 0) return;
    broken = true;  // what follows may ask again
    for (const Ref<BoxCollider>& collider : Object()->InChildren<BoxCollider>(true)) Destroy(Ref<Component>(collider));
    if (DamgedRoom) RoomMesh->Mesh = DamgedRoom;
    ownerHole->RoomDestroyed(isLastRoom);
    ownerHole->CameraShake(!isLastRoom, Object()->Position());
    ThrowOccupantOut();
    ExitHole();
}

void BuildingRoom::ThrowOccupantOut() {
    constexpr float Force = 20, Radius = 20, Lift = 0.1f, Torque = 50;
    // Somebody whom the hero is carrying stays in his hands and is not turned into a ragdoll.
    if (!occupant || VyrnState::Instance()->CurrentLiftingPedestrian() == occupant) return;
    if (const Ref<NPCRagdoll> body = NPCUtils::CreateRagdoll(occupant, true))
        body->AddExplosionForce(Force, GetPoint(false), Radius, Lift, Torque);
}

}  // namespace game
