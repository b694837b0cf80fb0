#pragma once
// Where one can walk. Ground is made walkable once (`NavMesh::Build`), laid into the world by a `NavSurface`, asked
// through `Navigation` and walked by `NavAgent`s.
#include "engine/core/Fresh.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

namespace navigation {
class Ground;
struct Walkable;
}  // namespace navigation

/// One bit per area kind (0..15), which content numbers: road, pavement, …
using NavAreas = uint32_t;
inline constexpr NavAreas EveryNavArea = ~0u;

/// Whom a mesh is made for. Kind 0 exists from the start.
struct NavAgentKind {
    std::string Name = "Humanoid";
    float Radius = 0.4f;  ///< Free space kept to walls.
    float Height = 1.8f;
    float Climb = 0.4f;  ///< Steps up to this are no border.
    float Slope = 45;    ///< Degrees.
};

/// What a mesh is made from, in the space of its `NavSurface`.
struct NavPlan {
    struct Ground {
        /// Three a triangle, clockwise as seen from its front. What is too steep or looks down is in the way.
        std::vector<Vec3> Corners;
        int Area = 0;
    };
    /// A region of the ground, from `Bottom` to `Top`.
    struct Region {
        std::vector<Vec2> Outline;  ///< x and z; convex.
        float Bottom = -1, Top = 3;
        int Area = 1;  ///< Only for markings.
    };
    std::vector<Ground> Grounds;
    std::vector<Region> Obstacles;  ///< Buildings. Cut out, with room for the agent's radius. Leave lamp posts out.
    std::vector<Region> Markings;   ///< Pavements. Ground inside gets their area kind; later ones win.
    /// What nobody can walk to from one of these is left out: roofs, tops of walls, rooms without a door. Empty: all
    /// stays.
    std::vector<Vec3> Starts;
    float CellSize = 0.5f;  ///< Detail of outlines in metres; rooms need 0.1.
};

/// Finished walkable ground; shared by all surfaces that show the same.
class NavMesh {
public:
    /// Works on all cores: half a second for a city of 2.4 km, a millisecond for a room.
    static std::shared_ptr<const NavMesh> Build(const NavPlan& plan, int agentKind = 0);

    /// For a file on this machine.
    std::string ToBytes() const;
    static std::shared_ptr<const NavMesh> FromBytes(std::string_view bytes);  ///< None when they are damaged.

    explicit NavMesh(std::unique_ptr<navigation::Walkable> walkable);
    ~NavMesh();

private:
    friend class navigation::Ground;
    std::unique_ptr<navigation::Walkable> _walkable;
};

/// Lays a mesh into the world at its object's pose: the city's ground, or the floor of a room in a building.
class NavSurface final : public Component {
public:
    const std::shared_ptr<const NavMesh>& Mesh() const { return _mesh; }
    void SetMesh(std::shared_ptr<const NavMesh> mesh);

private:
    void OnEnabled() override;
    void OnDisabled() override;

    std::shared_ptr<const NavMesh> _mesh;
    Fresh<navigation::Ground*> _ground{nullptr};
};

/// Where a straight way along the ground ended.
struct NavHit {
    Vec3 Point{0};
    Vec3 Normal{0};  ///< Out of the obstacle, level.
    float Distance = 0;
    bool IsObstacle = false;  ///< False: it arrived.
};

class Navigation {
public:
    static int AddAgentKind(const NavAgentKind& kind);
    static std::span<const NavAgentKind> AgentKinds();  ///< By their id.

    /// The point within the radius that is nearest in space, on areas of these kinds.
    static std::optional<Vec3> NearestPoint(Vec3 to, float radius, NavAreas areas = EveryNavArea, int agentKind = 0);
    /// Straight along the ground. None when `from` is not on it.
    static std::optional<NavHit> CastRay(Vec3 from, Vec3 to, NavAreas areas = EveryNavArea, int agentKind = 0);

private:
    friend class FrameLoop;
    static void MoveAgents(float seconds);
};

}  // namespace engine
