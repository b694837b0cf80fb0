#pragma once
#include "engine/core/Maths.h"

namespace engine {

/// Lines and faces for those who build the game. They are drawn at once, into the picture of the camera whose
/// `Camera::OnAfterRender` is being heard: what stands in front covers them.
class Sketch {
public:
    static void Line(Vec3 from, Vec3 to, Color color = White);
    static void Triangle(Vec3 a, Vec3 b, Vec3 c, Color color = White);
    static void Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Color color = White);  ///< Corners in turn.
};

}  // namespace engine
