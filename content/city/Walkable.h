#pragma once

namespace content {

/// Lays the ground that people, police and foes walk on into the scene that is being built: streets, pavements, lawns
/// and beaches, without what houses stand on. Made once a run.
void AddWalkableGround();

}  // namespace content
