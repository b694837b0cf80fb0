#pragma once
#include "content/destruction/Fracture.h"

#include <span>

namespace content {

/// What lies behind a hole: 8 m each way, furnished. z leads into the building; whoever flies through enters at -4 and
/// leaves at 4, both at height 0. It bursts from its entrance to its end as he passes.
struct Room {
    static constexpr float Length = 8, Floor = -3.4f, Ceiling = 3.3f;

    const char* Name;
    engine::Color Lamps, Walls;
    Fracture Things;
    std::shared_ptr<engine::Mesh> Mesh;
    std::shared_ptr<engine::Texture> Motion;
};
std::span<const Room> Rooms();

}  // namespace content
