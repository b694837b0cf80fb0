/*
 * Keeps the list of agent kinds, lays meshes into the world and answers queries about them. An
 * enabled surface with a mesh owns one `Ground`, and replacing the mesh replaces that too. Queries
 * are turned into a ground's own space and their results back into the world's.
 */
#include "engine/navigation/Ground.h"

#include <algorithm>

namespace engine {

using navigation::Ground;
using navigation::Place;

static std::vector<NavAgentKind>& Kinds() {
    static std::vector<NavAgentKind> kinds(1);
    return kinds;
}
int Navigation::AddAgentKind(const NavAgentKind& kind) {
    Kinds().push_back(kind);
    return int(Kinds().size()) - 1;
}
std::span<const NavAgentKind> Navigation::AgentKinds() { return Kinds(); }

void NavSurface::OnEnabled() {
    if (_mesh) _ground = new Ground(*this, _mesh);
}
void NavSurface::OnDisabled() {
    delete *_ground;
    _ground = nullptr;
}
void NavSurface::SetMesh(std::shared_ptr<const NavMesh> mesh) {
    OnDisabled();
    _mesh = std::move(mesh);
    if (IsActiveAndEnabled()) OnEnabled();
}

std::optional<Vec3> Navigation::NearestPoint(Vec3 to, float radius, NavAreas areas, int agentKind) {
    std::optional<Vec3> nearest;
    for (const Ground* ground : Ground::All) {
        if (ground->Mesh().AgentKind != agentKind) continue;
        const Place place = ground->Nearest(ground->ToMesh(to), radius, areas);
        if (!place) continue;
        nearest = ground->ToWorld(place.Point);
        // Shrinks the search, so that a later ground only counts if it is nearer: after a find at
        // 1.5 m, the next is searched within 1.5 m.
        radius = Distance(*nearest, to);
    }
    return nearest;
}

std::optional<NavHit> Navigation::CastRay(Vec3 from, Vec3 to, NavAreas areas, int agentKind) {
    Ground* under = nullptr;
    const Place start = Ground::Under(from, areas, agentKind, under);
    return start ? under->CastRay(start, under->ToMesh(to), areas) : std::nullopt;
}

}  // namespace engine
