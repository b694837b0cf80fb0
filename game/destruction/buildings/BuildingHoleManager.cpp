/*
 * Keeps the register of holes in buildings and passes it on to their walls' shader. A new hole
 * replaces those whose cells it shares, gets its visual and its record, and may push out an old
 * one when there are too many. Records are held twice, in one list by age and in one per building,
 * and the RemoveHole that takes a record is where both are cleared together with the visual and
 * the tunnel. After a change the building's property block is filled again. The rest spawns the
 * broken edges and particles around openings.
 */
#include "game/destruction/buildings/BuildingHoleManager.h"

#include "engine/platform/Watch.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/buildings/BuildingHole.h"
#include "game/destruction/buildings/InteriorLightBlocks.h"
#include "game/destruction/fracture/FractureCellVATPlayer.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hero/VyrnState.h"
#include "game/session/GameManager.h"
#include "game/sky/CityLights.h"

#include <algorithm>

namespace game {

// Compared with squared distances, so middles less than 0.1 m apart count as the same cell.
static constexpr float SameCell = 0.01f;  // square metres

// AddHole starts the far end with a size of 0, so only the struck wall shows a hole until this is
// called. The block has to be applied again before it is seen.
void HoleRecord::MakeHoleOnAnotherSide() { from.w = BuildingHoleManager::SHADER_HOLE_SIZE; }

void BuildingHoleManager::OnCreated() {
    Rooms.Initialize(RoomInstance);
    InteriorLightBlocks::InitializeMPB();
    Watch::Add("holes", this, [this] { return holes.size(); });
}

// ---- holes ----

static bool Knows(const std::vector<Vec3>& cells, Vec3 cell) {
    return std::ranges::any_of(cells, [&](Vec3 other) { return SquaredDistance(other, cell) < SameCell; });
}

// Equal counts and every known cell found among the new ones: the order doesn't matter, so the
// same way struck from the opposite side is a duplicate too.
bool BuildingHoleManager::IsDuplicateHole(const Ref<SingleBuilding>& building, const std::vector<Vec3>& cells) const {
    const std::vector<Record>* known = HolesInTheBuilding(building);
    return known && std::ranges::any_of(*known, [&](const Record& hole) {
               return hole->cells.size() == cells.size() &&
                      std::ranges::all_of(hole->cells, [&](Vec3 cell) { return Knows(cells, cell); });
           });
}

static bool Overlap(const BuildingHoleManager::Record& hole, const std::vector<Vec3>& cells) {
    return std::ranges::any_of(hole->cells, [&](Vec3 cell) { return Knows(cells, cell); });
}

void BuildingHoleManager::FindOverlappingHoles(const Ref<SingleBuilding>& building, const std::vector<Vec3>& cells) {
    const std::vector<Record>* known = HolesInTheBuilding(building);
    if (!known) return;
    // Goes over a copy, because RemoveHole erases from this very list and drops the whole entry
    // with its last hole.
    for (const Record& hole : std::vector(*known))
        if (Overlap(hole, cells)) RemoveHole(hole);
}

static bool IsHeroIn(const Ref<SingleBuilding>& building) {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    // The flag is needed as well: the building he was last in stays noted after he has left.
    return hero && hero->isInsideBuilding() && hero->InsideBuildingOf == building;
}

// True for an overlap with any hole of the building he is in, not just the one around him. AddHole
// doesn't ask this itself, so it has to be asked before.
bool BuildingHoleManager::WouldCloseRoundHero(const Ref<SingleBuilding>& building,
                                              const std::vector<Vec3>& cells) const {
    const std::vector<Record>* known = IsHeroIn(building) ? HolesInTheBuilding(building) : nullptr;
    return known && std::ranges::any_of(*known, [&](const Record& hole) { return Overlap(hole, cells); });
}

const BuildingHoleManager::Record& BuildingHoleManager::OldestToClose() const {
    // Needs at least one hole in the list. New ones are added at the end and erasing keeps the
    // order, so the last is the newest.
    const std::span older(holes.begin(), holes.end() - 1);  // none closes as it opens
    const auto found = std::ranges::find_if(older, [](const Record& hole) { return !IsHeroIn(hole->building); });
    // If the hero's building has all the older ones, the very oldest goes nevertheless, so that
    // the limit holds.
    return found == older.end() ? holes.front() : *found;
}

void BuildingHoleManager::AddHole(const Ref<SingleBuilding>& building, const std::vector<Vec3>& cells, int holeId,
                                  bool byVyrn) {
    // Half a cell is 4 m; the other 3 cm keep the point off the wall's surface. A struck cell
    // whose middle is at x = 20, with its wall towards +x, gives 24.03.
    constexpr float ToWall = 4.03f;  // from the middle of a cell to just outside of its front
    if (IsDuplicateHole(building, cells)) {
        building->RemoveTunnel(holeId);  // or one could walk into a wall that looks whole
        return;
    }
    // Only after the check for duplicates, since an equal hole overlaps as well and would be torn
    // down and built anew.
    FindOverlappingHoles(building, cells);

    const Vec3 out = Normalised(cells.back() - cells.front());
    // The fourth component is the size of the hole in the shader; 0 leaves the far wall closed for
    // now.
    const Vec4 far(cells.front() - out * ToWall, 0), struck(cells.back() + out * ToWall, SHADER_HOLE_SIZE);
    const Ref<BuildingHole> visual = Instantiate(hole);
    const auto record = std::make_shared<HoleRecord>(HoleRecord{holeId, building, cells, visual, far, struck, byVyrn});
    // The visual reaches the tunnel's id and the far hole through this record, so it gets it
    // before its rooms are made.
    visual->SetHoleBuilding(record);
    visual->CreateHole(building, cells, Vec3(far), Vec3(struck));
    holes.push_back(record);
    // Creates the entry if this is the building's first hole. It is filled at once, so an entry
    // never stays empty.
    _buildings[building].Holes.push_back(record);
    while (holes.size() > MAX_HOLES) RemoveHole(Record(OldestToClose()));
    // Last, so that the walls get the holes that are left after the oldest have been closed.
    ApplyBuildingMPB(building);
}

// Does nothing for a null record. The others that remove holes all end up here, which keeps both
// lists in step.
void BuildingHoleManager::RemoveHole(const Record& hole) {
    if (!hole) return;
    // Erasing from the list would otherwise destroy or overwrite the record that the reference
    // names, while it is still needed below.
    const Record kept = hole;  // the caller may have it from a list
    std::erase(holes, kept);
    if (kept->visual) Destroy(kept->visual->Object());
    if (kept->building) kept->building->RemoveTunnel(kept->id);
    const auto pierced = _buildings.find(kept->building);
    if (pierced == _buildings.end()) return;
    std::erase(pierced->second.Holes, kept);
    if (!pierced->second.Holes.empty()) return ApplyBuildingMPB(kept->building);
    // An entry exists only while it has holes. The loop that clears a building relies on it: it
    // stops at a null list and takes the last element without checking.
    _buildings.erase(pierced);
    if (kept->building) kept->building->SetMPB(nullptr);
}

void BuildingHoleManager::RemoveHole(const Ref<SingleBuilding>& building) {
    while (const std::vector<Record>* own = HolesInTheBuilding(building)) RemoveHole(own->back());
}

// False if the building has no holes or none with this id; then nothing changes.
bool BuildingHoleManager::RemoveHole(const Ref<SingleBuilding>& building, int holeId) {
    const std::vector<Record>* own = HolesInTheBuilding(building);
    if (!own) return false;
    const auto found = std::ranges::find_if(*own, [&](const Record& hole) { return hole->id == holeId; });
    if (found == own->end()) return false;
    RemoveHole(*found);
    return true;
}

void BuildingHoleManager::ClearAllHoles() {
    while (!holes.empty()) RemoveHole(holes.back());
}

const std::vector<BuildingHoleManager::Record>* BuildingHoleManager::HolesInTheBuilding(
    const Ref<SingleBuilding>& building) const {
    const auto found = _buildings.find(building);
    return found == _buildings.end() ? nullptr : &found->second.Holes;
}

void BuildingHoleManager::ApplyBuildingMPB(const Ref<SingleBuilding>& building) {
    const auto found = _buildings.find(building);
    if (found == _buildings.end() || !building) return;
    PiercedBuilding& pierced = found->second;
    // Two vectors belong to a hole, so room for n vectors shows n / 2 holes; later ones stay
    // registered but aren't drawn.
    const size_t count = std::min(pierced.Holes.size(), pierced.HoleVectors.size() / 2);
    for (size_t i = 0; i < count; ++i) {
        pierced.HoleVectors[2 * i] = pierced.Holes[i]->from;
        pierced.HoleVectors[2 * i + 1] = pierced.Holes[i]->to;
    }
    using Ids = GameManager::HoleShaderIds;
    // The whole array is passed, including what earlier holes left behind. The count, in vectors
    // and not in holes, limits what is valid: three holes fill 0 to 5 and give 6.
    pierced.Block.Set(Ids::HOLE_CENTER, std::span<const Vec4>(pierced.HoleVectors));
    pierced.Block.Set(Ids::HOLE_COUNT, int(2 * count));
    pierced.Block.Set(Ids::STRAIN, building->Strain());
    building->SetMPB(&pierced.Block);
}

// Points into the building's entry, so it must not be kept beyond the removal of its last hole.
const PropertyBlock* BuildingHoleManager::BlockOf(const Ref<SingleBuilding>& building) const {
    const auto found = _buildings.find(building);
    return found == _buildings.end() ? nullptr : &found->second.Block;
}

// ---- broken edges ----

static void Light(const Ref<SceneObject>& particle, float multiply, float influence) {
    const Ref<FractureCellVATPlayer> pieces = particle ? particle->Get<FractureCellVATPlayer>() : nullptr;
    if (!pieces) return;
    pieces->SetMaterialFloat(InteriorLightBlocks::_ColorMultiplyUVXBelow1, multiply);
    pieces->SetMaterialFloat(InteriorLightBlocks::_LightingInfluenceUVXBelow1, influence);
}

static Ref<SceneObject> Spawn(const PrefabSelector& selector, const Pose& at, const Ref<SceneObject>& parent) {
    // An empty selector gives null, which Light and SpawnCover both accept, so an effect that
    // isn't set is simply left out.
    return SelectorUtil::isNull(selector) ? nullptr : SelectorSpawner::SpawnSelector(selector, at, parent);
}

Ref<SceneObject> BuildingHoleManager::SpawnCover(const PropertyBlock& light, const Pose& at) {
    const Ref<SceneObject> cover = Spawn(wallHoleCover, at, nullptr);
    if (const Ref<MeshRenderer> edge = cover ? cover->Get<MeshRenderer>() : nullptr) edge->SetBlock(light);
    return cover;
}

void BuildingHoleManager::AddRoomParticle(const Ref<SceneObject>& cover, const Pose& at, bool DoubleSized) {
    const PrefabSelector& particle = DoubleSized ? LargeRoomHoleParticle : SmallRoomHoleParticle;
    // The particle hangs under the cover; without a cover it is spawned with no parent.
    Light(Spawn(particle, at, cover), 0.5f, CityLights::LIGHT_STATUS() ? 0 : 1);
}

Ref<SceneObject> BuildingHoleManager::CreateWallHoleCover(Vec3 position, Quat rotation, bool DoubleSized) {
    const Ref<SceneObject> cover = SpawnCover(InteriorLightBlocks::_INSIDE(), {position, rotation});
    AddRoomParticle(cover, {position, rotation}, DoubleSized);
    return cover;
}

Ref<SceneObject> BuildingHoleManager::CreateWallEndHoleCover(Vec3 position, Quat rotation, bool alsoInside,
                                                             bool DoubleSized, bool flipParticle) {
    const Ref<SceneObject> cover = SpawnCover(InteriorLightBlocks::_OUTSIDE(), {position, rotation});
    // The caller's rotation looks into the building and the outer particle away from it.
    // BreakThrough passes one that is already turned, so this second half turn leads back to the
    // flight's direction, out at the far side.
    const Quat back = rotation * AngleAxis(180, Up);
    Light(Spawn(OutsideHoleParticle, {position, back}, cover), 0.8f, 1);
    // CreateHole flips this one, so it looks along the blow into the struck room while the outer
    // one looks back to the street.
    if (alsoInside) AddRoomParticle(cover, {position, flipParticle ? rotation : back}, DoubleSized);
    return cover;
}

}  // namespace game
