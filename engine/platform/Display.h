#pragma once
#include "engine/core/Bounds.h"

#include <vector>

namespace engine {

enum class Orientation : uint8_t { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight };

/// What the game draws on. The window keeps it true; a test puts anything here and has it till the next change.
class Display {
public:
    static inline Int2 Size{1280, 720};                ///< Of the picture, in pixels.
    static inline float Density = 96;                  ///< Pixels per inch; 0 when the screen doesn't tell.
    static inline Rect SafeArea{{0, 0}, {1280, 720}};  ///< Without rounded corners and cutouts.
    static inline std::vector<Rect> Cutouts;           ///< Cameras and notches, in pixels from the lower left.
    static inline engine::Orientation Orientation = engine::Orientation::LandscapeLeft;

    /// A plain screen without cutouts.
    static void SetSize(Int2 pixels);
};

}  // namespace engine
