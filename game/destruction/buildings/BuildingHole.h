#pragma once
#include "engine/physics/Collider.h"
#include "engine/physics/Touch.h"
#include "game/destruction/buildings/BuildingHoleManager.h"

namespace game {

class BuildingRoom;

/// A way through a building with rooms along it, which open one after another from the side that was struck. Tells the
/// hero that he is inside. Its object has a trigger, and the walls of the tunnel as its first child.
class BuildingHole : public Component, public TriggerListener {
public:
    static constexpr float BASESIZE = 4;  ///< Half a cell, in metres.

    bool INTERIOR_NPC = false;  ///< People may stand in the rooms; an option.

    /// `start` and `end` lie on the walls at the far and the struck side.
    void CreateHole(const Ref<SingleBuilding>& building, const std::vector<Vec3>& cells, Vec3 start, Vec3 end);
    void SetHoleBuilding(BuildingHoleManager::Record data) { _record = std::move(data); }
    const Ref<SingleBuilding>& Building() const { return _building; }
    const std::vector<Ref<BuildingRoom>>& Rooms() const { return _rooms; }  ///< The one that was struck comes first.

    void RoomDestroyed(bool isLastRoom);  ///< The next one opens, or the wall at the far side.
    void CameraShake(bool room, Vec3 from);
    bool CanSpawnNPC_Inside();  ///< For one more of them. Three at most.

private:
    void OnCreated() override;
    void OnTriggerStayed(const Ref<Collider>& other) override;
    void OnTriggerLeft(const Ref<Collider>& other) override;

    void FillWithRooms(const std::vector<Vec3>& cells);
    Ref<BuildingRoom> DrawRoom(size_t cells, bool isShop) const;
    void BreakThrough();
    void PierceBillboardBehind(Vec3 wall) const;

    static inline Ref<BuildingRoom> _drawn;  // the last template, in whichever building
    std::vector<Ref<BuildingRoom>> _rooms;
    Ref<SingleBuilding> _building;
    BuildingHoleManager::Record _record;
    Vec3 pointA{0}, pointB{0};  // the hero's line: from beyond the far wall to before the struck one
    int roomIndex = 0, interiorCount = 0;
};

}  // namespace game
