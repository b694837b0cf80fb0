#pragma once

namespace engine::detail {

/// How long the graphics card works on a frame. Asks for an answer only once it is there, some frames later.
///
/// A query counts all the time between its two ends, also while the card waits for the game or for the display. So it
/// is asked about each part of the frame that it gets in one go.
class GpuTimer {
public:
    static void Begin();  ///< Nothing happens when a part has begun already.
    static void End();
    static void EndOfFrame();     ///< Right after it was shown: questions then wait for no driver's thread.
    static float Milliseconds();  ///< See `FrameLoad`; 0 where the driver cannot tell, and for software renderers.
};

}  // namespace engine::detail
