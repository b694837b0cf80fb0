#pragma once

namespace engine {
class SceneObject;
}

namespace content {

/// Lays the ground that people, police and foes walk on into the scene that is being built: streets, pavements, lawns,
/// beaches, islands, piers and bridges, without what stands on them. It is made of what is solid in land and places,
/// once for each version of the city; `engine::Navigation` answers from `OnStarted` on.
void AddWalkableGround(const engine::SceneObject& land, const engine::SceneObject& places);

}  // namespace content
