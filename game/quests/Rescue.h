#pragma once
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

namespace game {

class GenericPedestrian;
class ScreenMarker;

/// What all have in common who wait for the hero: a marker, and that they leave everything to a mission.
namespace Rescue {

/// A copy of a mission's marker, below that mission, for something else.
Ref<ScreenMarker> CopyMarker(const Ref<ScreenMarker>& marker, const Ref<SceneObject>& mission,
                             const Ref<Transform>& target, Vec3 offset);
void ShowMarker(const Ref<ScreenMarker>& marker, bool shown);  ///< On the screen and on the map.
void DestroyMarker(Ref<ScreenMarker>& marker);

void SetScriptedState(const Ref<GenericPedestrian>& person, bool on);
/// He lives his own life again.
void LetGo(const Ref<GenericPedestrian>& person);

/// For a moment the hero strikes nobody: who breaks the last stone would hit whom he has freed, or the house behind.
void RestFists();

}  // namespace Rescue

}  // namespace game
