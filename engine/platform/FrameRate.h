#pragma once

namespace engine {

/// Holds frames back, so that a machine stays cool: the player chooses 30, 45, 60 or none. Game time doesn't care.
class FrameRate {
public:
    static inline int Limit = 0;  ///< Frames a second; 0: as fast as they come.
    static void Wait();           ///< Until the next frame may begin.
    /// Milliseconds that the last frame took, without the waiting. 0 where nobody waits for the next one.
    static inline float LastWork = 0;
};

}  // namespace engine
