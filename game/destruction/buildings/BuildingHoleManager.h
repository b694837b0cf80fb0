#pragma once
#include "engine/core/RefSet.h"
#include "engine/render/ShaderValues.h"
#include "engine/scene/OnlyOne.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/chance/ShuffleBag.h"

#include <array>

namespace game {

class BuildingHole;
class BuildingRoom;

/// What is known of a hole: which cells it leads through, and where the walls are open.
struct HoleRecord {
    int id = 0;  ///< Of its tunnel.
    Ref<SingleBuilding> building;
    std::vector<Vec3> cells;  ///< Middles, from the far side to the one that was struck.
    Ref<BuildingHole> visual;
    // Points on the walls at the far and the struck end, and how far they are open: 0, or `SHADER_HOLE_SIZE`.
    Vec4 from{0}, to{0};
    bool byVyrn = false;

    void MakeHoleOnAnotherSide();
};

/// Everything that one sees of tunnels through buildings. The world has five at most; the oldest goes first, but
/// not round the hero.
class BuildingHoleManager : public Component, public OnlyOne<BuildingHoleManager> {
public:
    static constexpr int MAX_HOLES = 5;
    static constexpr float SHADER_HOLE_SIZE = 2;
    /// Made into the walls that are nearest to him first.
    static inline ShuffleBag<Ref<BuildingRoom>> Rooms;

    Ref<BuildingHole> hole;                                       ///< Each hole is a copy.
    PrefabSelector wallHoleCover;                                 ///< The broken edge of a wall.
    PrefabSelector OutsideHoleParticle;                           ///< What bursts out of it,
    PrefabSelector SmallRoomHoleParticle, LargeRoomHoleParticle;  ///< and into the room behind it.
    std::vector<Ref<BuildingRoom>> RoomInstance;                  ///< Templates. One of them fills a single cell.

    using Record = std::shared_ptr<HoleRecord>;

    /// `cells` as in the record, at least two.
    void AddHole(const Ref<SingleBuilding>& building, const std::vector<Vec3>& cells, int holeId, bool byVyrn);
    void RemoveHole(const Record& hole);
    void RemoveHole(const Ref<SingleBuilding>& building);  ///< All of its own.
    bool RemoveHole(const Ref<SingleBuilding>& building, int holeId);
    void ClearAllHoles();
    /// A hole there would take the place of the rooms in which the hero is.
    bool WouldCloseRoundHero(const Ref<SingleBuilding>& building, const std::vector<Vec3>& cells) const;
    const std::vector<Record>* HolesInTheBuilding(const Ref<SingleBuilding>& building) const;
    const std::vector<Record>& AllHoles() const { return holes; }
    void ApplyBuildingMPB(const Ref<SingleBuilding>& building);
    /// What its walls are drawn with; none while they are whole.
    const PropertyBlock* BlockOf(const Ref<SingleBuilding>& building) const;

    /// The edge between two rooms, with what bursts from it.
    Ref<SceneObject> CreateWallHoleCover(Vec3 position, Quat rotation, bool DoubleSized);
    /// The edge in a front. `alsoInside`: something bursts into the room, too.
    Ref<SceneObject> CreateWallEndHoleCover(Vec3 position, Quat rotation, bool alsoInside, bool DoubleSized,
                                            bool flipParticle);

private:
    /// What the walls of one building are drawn with.
    struct PiercedBuilding {
        std::vector<Record> Holes;  // in the order in which they were made
        PropertyBlock Block;
        std::array<Vec4, 10> HoleVectors{};
    };

    void OnCreated() override;
    const Record& OldestToClose() const;
    void FindOverlappingHoles(const Ref<SingleBuilding>& building, const std::vector<Vec3>& cells);
    bool IsDuplicateHole(const Ref<SingleBuilding>& building, const std::vector<Vec3>& cells) const;
    Ref<SceneObject> SpawnCover(const PropertyBlock& light, const Pose& at);
    void AddRoomParticle(const Ref<SceneObject>& cover, const Pose& at, bool DoubleSized);

    std::vector<Record> holes;  // the oldest first
    RefMap<SingleBuilding, PiercedBuilding> _buildings;
};

}  // namespace game
