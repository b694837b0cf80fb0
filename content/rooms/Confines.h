#pragma once
#include "content/rooms/Walls.h"
#include "engine/scene/SceneObject.h"

#include <optional>
#include <vector>

namespace game {
class SpawnRoomQuest;
}

namespace content::laboratory {

/// Keeps him where he can be seen. A giant's fist may throw him through a wall: then he stands before it again.
class Confines : public engine::Component {
public:
    std::vector<Room> Rooms;                     ///< In a line, with doors between them,
    float Hall = 0;                              ///< and a round one in the middle: its radius.
    engine::Ref<game::SpawnRoomQuest> LastRoom;  ///< Once it is cleared he may rise as high as he likes in there.

private:
    void OnFrame() override;
    void KeepBelowBeams(engine::Vec3 place) const;
    /// `beyond`: so many metres behind their walls.
    bool Holds(engine::Vec3 place, float beyond) const;

    std::optional<engine::Vec3> _last;  // where he stood in a room
};

}  // namespace content::laboratory
