#pragma once
#include "engine/scene/SceneObject.h"

namespace content::laboratory::west {

/// Hollow shapes with nobody in them. When he moves they turn to him, come nearer and lift their arms, as whoever wants
/// to be picked up; when he stands still so do they. They harm nobody. Where one is broken, somebody is afraid of it.
void PutShell(const engine::Ref<engine::SceneObject>& wing, engine::Vec3 at, float turn);

}  // namespace content::laboratory::west
