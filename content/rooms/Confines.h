#pragma once
#include "content/rooms/Walls.h"
#include "engine/scene/SceneObject.h"

#include <optional>
#include <vector>

namespace content::laboratory {

/// A giant's fist may throw him through a wall. Then he stands before it again.
class Confines : public engine::Component {
public:
    std::vector<Room> Rooms;  ///< In a line, with doors between them,
    float Hall = 0;           ///< and a round one in the middle: its radius.

private:
    void OnFrame() override;
    /// `beyond`: so many metres behind their walls.
    bool Holds(engine::Vec3 place, float beyond) const;

    std::optional<engine::Vec3> _last;  // where he stood in a room
};

}  // namespace content::laboratory
