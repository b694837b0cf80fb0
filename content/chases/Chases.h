#pragma once
#include "content/chases/EscapeWay.h"
#include "engine/scene/SceneObject.h"
#include "engine/timeline/Track.h"
#include "game/quests/ChaseQuest.h"

#include <functional>

namespace game {
class PropDestruction;
}

namespace content {

/// Somebody to pursue: it begins when its object is switched on. The hero should stand at `Start` by then.
struct Chase {
    const char* Name;
    engine::Pose Start;
    const EscapeWay* Way;
    engine::Vec3 Low, High;  ///< All that must not touch a wall, as seen from who flees.
    engine::Ref<game::ChaseQuest> Quest;
};

/// The doctor's helicopter threads the city: below the bridge, through the sundial, under a giraffe, into the sun.
Chase AddHelicopterChase();
engine::Ref<engine::SceneObject> DoctorsHelicopter();  ///< A template. Its rotors turn.
/// The one that flies itself. It takes the same way until somebody breaks it: `body` tells that.
Chase AddSecondHelicopter(engine::Ref<game::PropDestruction>& body);
engine::Pose WhereSecondHelicopterStarts();
/// Mira's boat; now and then the sea stands still behind it.
Chase AddBoatChase();
engine::Pose WhereMiraStarts();  ///< Her boat, before its first second.
/// From before the lighthouse, slowly, until the world is reset. One can follow her lamp for two minutes.
void LetMiraGoHome();
const EscapeWay& MirasWayHome();

void HearMotor(engine::SceneObject& vehicle, const char* sound);  ///< From afar.

/// Who flees, heard from afar, shown on the map and by an arrow at the edge of the picture; and the timeline that leads
/// him. What he does on his way are its markers.
engine::Ref<game::ChaseQuest> PutChase(const engine::Ref<engine::SceneObject>& fugitive, const char* sound,
                                       double seconds, std::function<engine::Pose(float)> way,
                                       std::vector<engine::Marker> moments);

}  // namespace content
