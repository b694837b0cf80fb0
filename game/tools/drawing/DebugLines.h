#pragma once
#include "engine/core/Maths.h"
#include "game/Game.h"

#include <span>

namespace engine {
class Camera;
}

namespace game {

/// Lines in the world for those who build the game. What stands in front covers them. Nothing runs while there are
/// none. Shapes made of them are in `GizmoUtility`.
class DebugLines {
public:
    struct Segment {
        Vec3 From, To;
        engine::Color Color;
        double Until;  ///< Game time.
        uint32_t Frame;
    };

    /// With 0 seconds it shows in this frame.
    static void Draw(Vec3 from, Vec3 to, Color color = White, float seconds = 0);
    static std::span<const Segment> Shown();

private:
    static void ShowTo(Camera& camera);
    static void DropOld();
};

/// The same for one frame, with a colour and a place that hold for all lines that follow.
struct Gizmos {
    static inline engine::Color Color = White;
    static inline Mat4 Matrix{1};

    static void DrawLine(Vec3 from, Vec3 to);
};

}  // namespace game
