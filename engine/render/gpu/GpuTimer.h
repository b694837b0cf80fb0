#pragma once

namespace engine::detail {

/// How long the graphics card works on a frame. Asks for an answer only once it is there, some frames later.
class GpuTimer {
public:
    static void Begin();
    static void EndOfFrame();
    static float Milliseconds();  ///< Of the last answer; 0 where the driver cannot tell, and for software renderers.
};

}  // namespace engine::detail
