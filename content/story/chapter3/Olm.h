#pragma once
// What the doctor has with him at sea, and whom the hero has with him afterwards.
#include "content/story/cast/Cast.h"

namespace content::olm {

using engine::Ref, engine::SceneObject, engine::Vec3;
using staging::Point, staging::Role, staging::Screenplay;

/// Hardly longer than he is. Its bow looks ahead, the sea reaches up to its origin.
Ref<SceneObject> RowingBoat(Screenplay& s);
/// From his ears to a place that he listens to. He holds it `CordHeld` metres above that.
constexpr float CordHeld = 0.5f;
void GiveStethoscope(Screenplay& s, const Role& who, Point listensTo);
/// Of water, a metre long; it falls from its origin.
Ref<SceneObject> Trickle(Screenplay& s);
/// Folded, with something violet in it.
Ref<SceneObject> Handkerchief(Screenplay& s);
/// Its bill in its feathers; it sits on its origin.
Ref<SceneObject> SleepingGull(Screenplay& s);

}  // namespace content::olm
