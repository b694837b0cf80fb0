#pragma once
// Doctor Olm needs the hero's arms: he falls out of what has just broken up, or lies in the sea. Each waits switched
// off and begins as soon as its object goes on, right where that is then.
//
//     chapter.DoctorFall = OlmFalls();
//     ...
//     DoctorFall->Object()->SetPosition(wreck);
//     DoctorFall->OnFallResolved.Add(this, &Chapter2Space::OnCatch);
//     DoctorFall->Object()->SetActive(true);
//
// `2 call Olm falls` and `2 call Olm swims` in a script try them near the hero; how it ends stands in the log as "olm".
#include "engine/scene/SceneObject.h"

namespace game {
class FallingNPCQuest;
class SwimNPCQuest;
}  // namespace game

namespace content {

engine::Ref<game::FallingNPCQuest> OlmFalls();
engine::Ref<game::SwimNPCQuest> OlmSwims(engine::Vec3 place);

}  // namespace content
