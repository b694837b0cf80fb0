#pragma once
// A walkable mesh that lies in the world, with the agents on it. Internal to navigation; only its own .cpp files know
// the library behind it.
#include "engine/navigation/NavAgent.h"
#include "engine/scene/SceneObject.h"

#include <recastnavigation/DetourCrowd.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshQuery.h>

namespace engine::navigation {

struct Walkable {
    struct Free {
        void operator()(dtNavMesh* mesh) const { dtFreeNavMesh(mesh); }
    };
    std::unique_ptr<dtNavMesh, Free> Mesh;
    int AgentKind = 0;
    float Lift = 0;  ///< The mesh lies this far above the ground.
    Vec3 Min{0}, Max{0};
};

struct Place {
    dtPolyRef Polygon = 0;
    Vec3 Point{0};  ///< In the mesh.
    explicit operator bool() const { return Polygon != 0; }
};

inline Vec3 FromMesh(const float* v) { return {v[0], v[1], v[2]}; }

class Ground {
public:
    Ground(const NavSurface& surface, std::shared_ptr<const NavMesh> mesh);
    ~Ground();

    static std::vector<Ground*> All;

    const Walkable& Mesh() const { return *_mesh->_walkable; }
    Vec3 ToMesh(Vec3 world) const;
    Vec3 ToWorld(Vec3 inMesh) const;
    Quat Turn() const { return _surface.Object()->Rotation(); }

    Place Nearest(Vec3 inMesh, float radius, NavAreas areas) const;
    /// Where somebody stands whose feet are there, and on which ground: none when they are farther off than a metre.
    static Place Under(Vec3 feet, NavAreas areas, int agentKind, Ground*& ground);
    std::optional<NavHit> CastRay(const Place& from, Vec3 to, NavAreas areas) const;

    // ---- its agents, by their number ----

    int Add(const NavAgent& agent, const Place& place);  ///< -1: it is full.
    void Remove(int agent);
    dtCrowdAgent& At(int agent) { return *_crowd->getEditableAgent(agent); }
    void Tune(int agent, const NavAgent& like, float maxSpeed);
    bool SendTo(int agent, const Place& place);
    void DropPath(int agent);
    void Shift(int agent, Vec3 to);  ///< Along the mesh.
    float WayLeft(int agent) const;
    void Advance(float seconds);

private:
    int FilterFor(NavAreas areas);

    const NavSurface& _surface;
    std::shared_ptr<const NavMesh> _mesh;
    dtNavMeshQuery _query;
    std::unique_ptr<dtCrowd> _crowd;  // once somebody walks here
    int _agentCount = 0;
    std::vector<NavAreas> _filters;  // of the crowd, by number
};

}  // namespace engine::navigation
