#pragma once
#include "engine/platform/FrameLoad.h"

namespace engine {

/// Holds frames back, so that a machine stays cool. Game time doesn't care, unless it is told to.
class FrameRate {
public:
    /// Frames a second; 0: as many as the display shows. Only then they wait for the display, too: both together would
    /// give an uneven motion.
    static inline int Limit = 0;
    /// Above 0 all clocks move on by this part of a second in each frame, however long it takes: for recordings.
    static inline int Fixed = 0;
    /// What the display shows a second; the window keeps it true. Many a display lets nobody wait for it: software
    /// renderers, virtual screens, hidden windows. There the clock holds back what nobody would see.
    static inline int OfDisplay = 60;
    static void Wait();  ///< Until the next frame may begin.
    /// What the last frames took, without the waiting. 0 where nobody waits for the next one.
    static inline FrameLoad Work;
};

}  // namespace engine
