#pragma once
#include "engine/core/Bounds.h"
#include "engine/core/Event.h"
#include "engine/physics/Collider.h"
#include "engine/render/Material.h"
#include "game/Game.h"

#include <optional>
#include <vector>

namespace game {

class SingleChunk;

/// A straight way through a building, one cell wide.
struct BuildingTunnel {
    int id = 0;  ///< The same as its hole's.
    Bounds bounds;
    int throughAxis = 0;           ///< 0, 1, 2: the building's own x, y, z.
    int directionSign = 1;         ///< To which side of that axis the struck face looks.
    Ref<BoxCollider> endCollider;  ///< Closes the far end until the last room has broken.
};

/// A building of the city that can be broken. Its box is divided into cells of 8 m; blows cut tunnels through them, and
/// its colliders leave these free. Sits beside the building's mesh and a collider around the whole of it; the object
/// isn't scaled. Needs a `BuildingHoleManager` in the scene.
class SingleBuilding : public Component {
public:
    int widthCount = 5, heightCount = 3, depthCount = 4;  ///< Cells along its own x, y and z.
    Bounds localBounds{Vec3(0), {2.5f, 1.5f, 2}};         ///< All cells, in its own space.
    Bounds propCheckBounds{Vec3(0), {2.5f, 1.5f, 2}};     ///< What stands in here falls with it.
    Ref<BoxCollider> boxCollider;                         ///< By default the one beside it.
    Ref<MeshCollider> Crown;  ///< What stands out of its cells, in its own space. Open where a tunnel ends.
    int Health = 100;
    bool HasShops = false;                   ///< In its lowest storey.
    std::shared_ptr<Material> PiercedWalls;  ///< Worn while it has holes. None: its usual ones show them.

    // Middles of the first and the last cell of the tunnel that was cut last.
    static inline Vec3 LAST_HOLE_BLOCK_START{0}, LAST_HOLE_BLOCK_END{0};

    // ---- holes ----
    // `from` is the point that was hit, `normal` points out of the wall. Roofs and floors never open.

    /// Whose wall something meets on its `way`, if it does. A hit on what stands before a wall is taken on to the wall.
    static Ref<SingleBuilding> MetBy(Vec3 way, const Ref<Collider>& met, Vec3& point, Vec3& normal);

    bool MakeHole(Vec3 from, Vec3 normal, bool byVyrn);
    bool MakeHole(Vec3 from, Vec3 normal, int& holeId, bool byVyrn);
    /// Heats the cell that was hit; at 100 it opens. `speed`: so much a second. `centerThreshold`: the share of the way
    /// from its middle to its edge within which a hit counts. `center` is where the beam should point.
    bool MakeHole_Gradually(Vec3 from, Vec3 normal, float speed, Vec3& center, float centerThreshold, bool byVyrn);
    bool RemoveHole(int holeId);

    bool RemoveTunnel(int id);   ///< Without its hole.
    bool OpenTunnelEnd(int id);  ///< One can fly out.
    const std::vector<BuildingTunnel>& Tunnels() const { return *tunnels; }
    /// Whether such a blow meets the edge of a tunnel that is there; `entry`: the middle of its cell on that side.
    bool FindTunnel(Vec3 from, Vec3 normal, Vec3& entry) const;
    /// Whether such a blow could open it: there are cells behind that wall.
    bool Opens(Vec3 from, Vec3 normal) const;
    /// Takes a blow against its crown to the wall behind it. `way`: of the blow. False where there is none.
    bool FindWallBehind(Vec3 way, Vec3& point, Vec3& normal) const;
    /// Takes one against a pier's side, say, to the wall out of which it stands. False for what is higher than its
    /// walls.
    bool FindWallBeside(Vec3 point, Vec3& normal) const;
    /// Takes one against its last storey, which stands on its cells, down to their topmost row. False for others.
    bool FindRowBelow(Vec3 way, Vec3& point, Vec3& normal) const;

    /// The middles of the cells along a ray through the building, from where it enters. True when there are several.
    bool GetGridCellsAlongRay(Vec3 rayOriginWS, Vec3 rayDirWS, std::vector<Vec3>& result) const;
    /// Metres to both ends of its way through the box; the first one is negative behind the origin.
    bool RayBoxIntersection(Vec3 rayOriginWS, Vec3 rayDirWS, float& enterDist, float& exitDist) const;
    float GetDistanceThroughBox(Vec3 rayOriginWS, Vec3 rayDirWS) const;

    // ---- coming down ----

    void TakeDamage(int damage, bool byVyrn);
    float Strain() const;                                 ///< 0: sound; 1: it falls.
    static inline Event<Ref<SingleBuilding>> OnStrained;  ///< It was hurt, and still stands.
    /// It collapses, once. `_pushOut`: the hero doesn't stay inside.
    void DestroyBuilding(bool _pushOut, bool byVyrn = false);
    bool isDestroyed() const { return destroyed; }
    bool IsFelledByVyrn() const { return _byVyrn; }  ///< Who dies below it is his victim.
    void ResetDestruction();                         ///< It stands again. Its tunnels stay.

    void DestroyAllRooftopProps();
    bool CheckInsideRooftop(Vec3 worldPosition) const;
    Ref<SingleChunk> FetchRelativeChunk() const;
    /// Beside that wall of its own that is nearest to a place and has room before it. None: the place isn't inside.
    std::optional<Vec3> WayOut(Vec3 from) const;
    void SetMPB(const PropertyBlock* materialPropertyBlock);  ///< What its walls know of their holes; none: whole.

private:
    /// A cell under the beam.
    struct GradualGridKey {
        Ref<const SingleBuilding> building;
        Int3 gridIndex{0};
        int throughAxis = 0;
        bool operator==(const GradualGridKey&) const = default;
    };
    struct GradualDamage {
        GradualGridKey Cell;
        float Damage = 0;
    };

    void OnCreated() override;
    void RememberInitialHealth();

    Int3 CellCounts() const { return {widthCount, heightCount, depthCount}; }
    Vec3 CellSize() const { return localBounds.Size() / Vec3(CellCounts()); }
    Int3 CellAt(Vec3 local) const;
    Vec3 MiddleOf(Int3 cell) const { return localBounds.Min() + CellSize() * (Vec3(cell) + 0.5f); }
    int ThroughAxis(Vec3 worldNormal) const;
    Vec3 StraightOut(Vec3 worldNormal) const;  // along the axis that it follows most
    bool FindGradualCell(Vec3 from, Vec3 normal, float threshold, GradualGridKey& key, Vec3& center) const;
    static GradualDamage& DamageOf(const GradualGridKey& cell);

    bool CreateTunnel(Vec3 from, Vec3 normal, int& holeId);
    void CreateEndCollider(BuildingTunnel& tunnel);
    void RebuildColliders();
    Bounds GetTunnelCutBounds(const BuildingTunnel& tunnel) const;
    void CutCrown();

    Fresh<std::vector<BuildingTunnel>> tunnels;
    Fresh<std::vector<Ref<BoxCollider>>> splitColliders;
    Fresh<int> nextHoleId{1}, initialHealth{-1};
    Fresh<bool> destroyed{false}, _byVyrn{false};
    std::vector<std::shared_ptr<Material>> _wholeWalls;
    std::shared_ptr<const MeshData> _wholeCrown;

    static inline std::vector<Vec3> rayCells;
    static inline std::vector<GradualDamage> gradualDamage;  // the oldest first
};

}  // namespace game
