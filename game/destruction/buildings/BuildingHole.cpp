/*
 * Lays out one pierced way through a building and then reacts to what happens in it. Its cells are
 * filled with rooms drawn from a shared shuffled supply, and only the struck room opens at once.
 * From there each report of a destroyed room moves an index on, until no room is left and the far
 * wall breaks, which hurts the building. Meanwhile the trigger keeps telling the hero's state
 * which building and which line he is in. On leaving, it works out the side he came out on. The
 * record has to be set before the first room is reported, since the tunnel's id and the shader's
 * hole are reached through it.
 */
#include "game/destruction/buildings/BuildingHole.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/destruction/BillboardDestruction.h"
#include "game/destruction/BuildingRoom.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hero/body/Vyrn_Visuals.h"
#include "game/session/GameManager.h"
#include "game/settings/GO_GraphicsSettings.h"
#include "game/view/CameraFeel.h"

#include <algorithm>

namespace game {

static void Flash() { CameraFeel::BrightnessModifier(0.5f, 0.5f, "building hole"); }

void BuildingHole::OnCreated() { INTERIOR_NPC = GO_GraphicsSettings::Get_InteriorPopulationEnabled(); }

// ---- making it ----

void BuildingHole::CreateHole(const Ref<SingleBuilding>& building, const std::vector<Vec3>& cells, Vec3 start,
                              Vec3 end) {
    constexpr float Narrower = 0.9f, Lower = 0.25f;
    _building = building;
    // The far cell comes first and the struck one last, so this points along the blow, into the
    // building. The two must differ, or there is no direction to normalise.
    const Vec3 way = Normalised(cells.front() - cells.back());
    // Three cells give 2 * 4 * 3 = 24 m. The child is then scaled to 4, 4 and 12, half of the
    // tunnel's measures, while the trigger is 7.2 m wide and high and 24 m long.
    const float length = 2 * BASESIZE * float(cells.size());
    Object()->SetPose({(cells.front() + cells.back()) / 2.f, LookRotation(way)});
    if (!Object()->Children().empty()) Object()->Children().front()->SetLocalScale({BASESIZE, BASESIZE, length / 2});
    const float width = 2 * BASESIZE * Narrower;
    Object()->Get<BoxCollider>()->SetSize({width, width, length});
    // Both points are moved 4 m out of the building: A onward from the far wall, B back from the
    // struck one. They lie a quarter of a metre below the line of the walls' points.
    pointA = start + way * BASESIZE - Up * Lower;
    pointB = end - way * BASESIZE - Up * Lower;

    FillWithRooms(cells);
    // What follows takes the first and the last room, so it can't run without one. AddHole still
    // keeps the record of such a hole.
    if (_rooms.empty()) return Log::Error("no room fits into the building that was pierced");
    // Agrees with `roomIndex`, which starts at 0: this room is open already, and the next report
    // moves on to the second.
    _rooms.front()->EnteranceHole(false);
    _rooms.back()->isLastRoom = true;
    CameraShake(false, _rooms.front()->Object()->Position());
    if (const Ref<SceneObject> edge = BuildingHoleManager::Instance()->CreateWallEndHoleCover(
            end, Object()->Rotation(), true, _rooms.front()->DoubleSized, true))
        edge->SetParent(Object());
    Flash();
}

/// The next one of the shuffled rooms that fits into so many cells, but not the last one again. Where none is as it
/// should be, any that fits will do.
Ref<BuildingRoom> BuildingHole::DrawRoom(size_t cells, bool isShop) const {
    Ref<BuildingRoom> fits;
    // Twice the number of templates bounds the search, so it ends even if no room is of the wanted
    // kind.
    for (size_t i = 0; i < 2 * BuildingHoleManager::Instance()->RoomInstance.size(); ++i) {
        const Ref<BuildingRoom> room = BuildingHoleManager::Rooms.GetNext();
        if (!room || (room->DoubleSized && cells < 2)) continue;
        // Kept before the kind is checked, so if the tries run out, the last one that fitted is
        // used, even if it is the one drawn before.
        fits = room;
        const bool isAsItShould = isShop ? room->IsShop : !room->IsShop;
        if (isAsItShould && room != _drawn) break;
    }
    // Also remembers a null when nothing fitted; then the next draw has no room to avoid.
    return _drawn = fits;
}

void BuildingHole::FillWithRooms(const std::vector<Vec3>& cells) {
    const float foot = _building->Object()->ToWorld(_building->localBounds.Min()).y;
    // Middles of the lowest row lie 4 m above the foot and those of the second 12 m, so a limit of
    // 8 m tells them apart.
    const bool hasShops = _building->HasShops && cells.front().y < foot + 2 * BASESIZE;
    for (size_t i = 0; i < cells.size(); ++i) {
        const size_t left = cells.size() - i;  // the last one was struck, the first one lies at the other street
        const bool isShop = hasShops && (left == 1 || i == 0);
        // With shops, a double room that starts two cells before the end would swallow the struck
        // cell, which needs a shop of its own. Claiming that only one cell is left rules it out.
        // Of three cells, a double one may still take the first two.
        const Ref<BuildingRoom> design = DrawRoom(hasShops && left == 2 ? 1 : left, isShop);
        if (!design) continue;
        Vec3 place = cells[i];
        // A double room stands midway between two cells and uses up the second one. DrawRoom gives
        // none when fewer than two are left, so the index stays in range.
        if (design->DoubleSized) place = (place + cells[++i]) / 2.f;
        const Ref<BuildingRoom> room = Instantiate(design, Pose{place, Object()->Rotation()}, Object());
        room->ownerHole = this;
        room->Object()->SetActive(false);
        _rooms.push_back(room);
    }
    // Filled from the far side, but `roomIndex` counts from the struck one.
    std::ranges::reverse(_rooms);
}

// ---- rooms ----

void BuildingHole::RoomDestroyed(bool isLastRoom) {
    if (isLastRoom && _record && _building) _building->OpenTunnelEnd(_record->id);
    // With two rooms, the first report makes this 1 and opens the second room; the next makes it
    // 2, and the far wall breaks.
    if (++roomIndex < int(_rooms.size()))
        _rooms[size_t(roomIndex)]->EnteranceHole(true);
    else
        BreakThrough();
}

void BuildingHole::BreakThrough() {
    constexpr int Damage = 25;
    const BuildingRoom& last = *_rooms.back();
    CameraShake(false, last.Object()->Position());
    Flash();
    const Vec3 wall = last.GetPoint(false);
    // Turned by half a turn, because this wall faces the opposite way to the struck one.
    if (const Ref<SceneObject> edge = BuildingHoleManager::Instance()->CreateWallEndHoleCover(
            wall, Object()->Rotation() * AngleAxis(180, Up), false, false, false))
        edge->SetParent(Object());
    PierceBillboardBehind(wall);
    // Before the damage: ApplyBuildingMPB copies the vectors, so the far hole shows only if its
    // size is set by the time they are next copied.
    if (_record) _record->MakeHoleOnAnotherSide();
    if (const Ref<Vyrn_Visuals> hero = GameManager::Instance()->VyrnVisuals) hero->Create_FlightImpactSmokeTail();
    if (_building) _building->TakeDamage(Damage, _record && _record->byVyrn);  // and its walls show both
}

void BuildingHole::PierceBillboardBehind(Vec3 wall) const {
    constexpr float Before = 0.5f, Reach = 2;
    const Vec3 way = Object()->Forward();
    // Starts half a metre inside the wall's point, so it reaches 1.5 m beyond it.
    const Hit hit = Physics::CastRay(wall - way * Before, way, Reach);
    if (const auto billboard = hit ? hit.Object->Get<BillboardDestruction>() : nullptr)
        billboard->CreateHole(hit.Point, hit.Normal, true);
}

bool BuildingHole::CanSpawnNPC_Inside() {
    constexpr int Most = 3;
    // The limit is checked before chance, which lets about half of the remaining requests through.
    // A granted place is never given back, and INTERIOR_NPC isn't consulted here.
    if (!WorldFlags::SPAWN_NPC_INSIDE_BUILDING || interiorCount >= Most || Random::Value() <= 0.5f) return false;
    ++interiorCount;
    return true;
}

void BuildingHole::CameraShake(bool room, Vec3 from) {
    using Shakes = GlobalAssets::CameraShakes;
    CameraFeel::CameraShake((room ? Shakes::BuildingRoomHole : Shakes::BuildingHole).Asset(), from,
                            Shakes::BuildingHoleRadius);
}

// ---- the hero inside ----

void BuildingHole::OnTriggerStayed(const Ref<Collider>& other) {
    if (!other || other->Object()->Tag() != GameConstants::PLAYER_TAG) return;
    VyrnState& hero = *VyrnState::Instance();
    hero.SetInsideBuilding(true);
    // IsHeroIn in the manager compares this with a building. It isn't cleared on leaving; only the
    // flag is.
    hero.InsideBuildingOf = _building;
    hero.BuildingHoleDirection = Object()->Forward();
    hero.BuildingHoleA = pointA;
    hero.BuildingHoleB = pointB;
}

void BuildingHole::OnTriggerLeft(const Ref<Collider>& other) {
    if (!other || other->Object()->Tag() != GameConstants::PLAYER_TAG) return;
    VyrnState& hero = *VyrnState::Instance();
    hero.SetInsideBuilding(false);
    const Vec3 way = Object()->Forward();
    // Measured from the tunnel's middle: out at the far end of 24 m gives about 12, back out at
    // the struck end about -12.
    const bool isThrough = glm::dot(other->Object()->Position() - Object()->Position(), way) > 0;
    hero.RegisterBuildingHoleExit(isThrough ? way : -way);
    if (!isThrough) return;
    // Having flown through, he takes down the rooms that are left as well. The loop runs over a
    // copy, so it doesn't depend on the member while rooms are being destroyed.
    for (const Ref<BuildingRoom>& room : std::vector(_rooms)) room->DestroyRoom(0);
}

}  // namespace game
