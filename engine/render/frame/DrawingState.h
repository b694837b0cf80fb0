#pragma once
#include "engine/render/frame/FrameBlock.h"

namespace engine::detail {

/// What immediate draws take over from the cameras' pictures.
struct DrawingState {
    static inline FrameBlock Block;  ///< Of the picture that is being drawn.
    static inline int Turn = 0;
    static int NextTurn() { return ++Turn; }  ///< Global values may have changed since the last one.

    static void HandOutReadings();  ///< Pictures that have come back since.
};

}  // namespace engine::detail
