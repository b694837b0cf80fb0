// What blows do to the city, and how things in it are marked.
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/movement/VyrnInsideCheck.h"
#include "game/hud/MapMarker.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/NPCRagdoll.h"
#include "game/people/NPCUtils.h"
#include "game/population/Terror.h"
#include "game/session/GameManager.h"
#include "game/traffic/GenericVehicleVisual.h"

#include <algorithm>

namespace game {

// ---- the ground ----

void GameManager::CrackGround(Vec3 from) {
    // The ray starts 0.3 m above the point, so ground is still found when the point has sunk
    // slightly into it. Of its 1 m length, 0.7 m remain below.
    constexpr float Above = 0.3f, Length = 1;
    if (const Hit ground = Physics::CastRay(from + Above * Up, -Up, Length, Instance()->groundMask))
        CrackGround(ground, true);
}

void GameManager::CrackGround(const Hit& hit, bool crack) {
    constexpr float RingSpeed = 5, OffGround = 0.03f, Lifetime = 5.5f;
    ShockWave(hit.Point, RingSpeed, false);
    const Name tag = hit.Object->Tag();
    // Picks the entry of GroundCrack: 1 for terrain, 2 for beach, 0 for whatever else was hit. The
    // table has to keep this order.
    const size_t surface = tag == GameConstants::TERRAIN_TAG ? 1 : tag == GameConstants::BEACH_TAG ? 2 : 0;
    // The effect is turned along the normal of the surface, then tipped a quarter turn about its
    // right axis, so it follows slopes. The 3 cm keep it clear of the surface.
    const Pose pose{hit.Point + OffGround * hit.Normal, LookRotation(hit.Normal) * AngleAxis(90, Right)};
    const Ref<SceneObject> effect = SelectorSpawner::SpawnSelector(GlobalAssets::GroundCrack[surface], pose, Lifetime);
    // Relies on the crack being the first child of the effect. Whoever rearranges the prefab must
    // keep it there, or something else is hidden.
    if (!crack && effect && !effect->Children().empty()) effect->Children().front()->SetActive(false);
}

bool GameManager::isBuildingOrGround(const Ref<SceneObject>& gameObject) {
    return gameObject->Tag() == GameConstants::BUILDING_TAG ||
           gameObject->Tag() == GameConstants::SPECIAL_BUILDING_TAG || gameObject->Layer() == Layers::Ground;
}

// ---- explosions ----

static float DistanceTo(const SingleBuilding& building, Vec3 from) {
    // Measures to the nearest point of the building's box, not to its centre, so a wide building
    // is reached at its edge. The point is taken into local space first, because the box is kept
    // there and turns with the building.
    const SceneObject& object = *building.Object();
    return Distance(from, object.ToWorld(building.localBounds.ClosestPoint(object.ToLocal(from))));
}

void GameManager::DestroyBuildingRadius(Vec3 from, float radius) {
    if (radius <= 0) return;
    // Rounds up so that the rings cover the whole radius: 2.5 cells give 3 rings. At least one
    // ring is searched, and a value that isn't finite also gives 1, as it can't become an int.
    // Chunks only narrow the search; DistanceTo decides for each building.
    const float cells = std::ceil(radius / TavroChunksGlobal::CELLSIZE);
    const int rings = std::isfinite(cells) ? std::max(1, ToInt(cells)) : 1;
    for (const Int2& index : TavroChunksGlobal::GetChunksInRing(from, 1, rings, true)) {
        const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(index);
        if (!chunk || !chunk->BuildingsAvailable()) continue;
        const std::vector<Ref<SingleBuilding>> buildings = chunk->BuildingsData;  // a collapse may change the list
        for (const Ref<SingleBuilding>& building : buildings)
            if (building && !building->isDestroyed() && DistanceTo(*building, from) <= radius)
                building->DestroyBuilding(true, false);
    }
}

namespace {

constexpr float Force = 30, Lift = 0.35f, Torque = 500;

void BlowAway(const Ref<GenericPedestrian>& person, Vec3 from, float radius, bool byVyrn) {
    // Only people with an AIPedestrianController are counted, and only if the hero caused the
    // blast.
    if (const auto citizen = byVyrn ? person->Object()->Get<AIPedestrianController>() : nullptr)
        citizen->CountVyrnKill();
    // The person is turned into a ragdoll first, since the push acts on that body. If none is
    // made, nothing is pushed.
    if (const Ref<NPCRagdoll> body = NPCUtils::CreateRagdoll(person, false))
        body->AddExplosionForce(Force, from, radius, Lift, Torque);
}

}  // namespace

// Each collider found takes the first branch that fits: vehicle, person, prop, then limb. A kind
// that is switched off falls through to the next. Limbs of ragdolls are pushed whatever the flags
// say. The list is filled before anything is hit, so ragdolls made during the loop aren't in it;
// they get their push from BlowAway.
void GameManager::ExplodeRadius(Vec3 from, float radius, bool vehicle, bool npc, bool prop, bool byVyrn) {
    Terror::Blast(from);
    std::vector<Ref<Collider>> found;
    Physics::OverlapSphere(found, from, radius, EveryLayer);
    for (const Ref<Collider>& collider : found) {
        if (!collider) continue;  // gone with one before it
        const SceneObject& object = *collider->Object();
        if (const auto car = vehicle ? object.Get<GenericVehicleVisual>() : nullptr)
            car->ExplosionDamage(from, radius, false);
        else if (const auto person = npc ? object.Get<GenericPedestrian>() : nullptr)
            BlowAway(person, from, radius, byVyrn);
        else if (const auto thing = prop ? object.Get<PropDestruction>() : nullptr)
            thing->DestroyProp(from, true);
        else if (const auto limb = object.Tag() == GameConstants::RAGDOLL_TAG ? object.Get<RigidBody>() : nullptr)
            limb->AddExplosion(Force, from, radius, Lift, Push::VelocityChange);
    }
}

// ---- what marks a place ----

Ref<VyrnInsideCheck> GameManager::CreateVyrnCheckRadius(Ref<Transform> parent, float radius, Vec3 position) {
    const Ref<VyrnInsideCheck> check = NewObject("Hero near", parent)->Add<VyrnInsideCheck>();
    // The position is in world space although the object hangs below `parent`. Values very close
    // to zero also count as "at the parent", so the origin of the world itself can't be asked for.
    check->Object()->SetPosition(Approximately(position, Vec3(0)) ? parent->Position() : position);
    check->SetRadius(radius);
    return check;
}

// A marker may carry both kinds; each one present gets the same target and offset.
void GameManager::SetMarkerTarget(const Ref<SceneObject>& marker, Ref<Transform> target, Vec3 offset) {
    if (const auto onMap = marker->Get<MapMarker>()) onMap->SetTarget(target, offset);
    if (const auto onScreen = marker->Get<ScreenMarker>()) onScreen->SetTarget(target, offset);
}

}  // namespace game
