#pragma once
#include "engine/core/Maths.h"

namespace engine::detail {

/// What every shader may read; see engine/render/shaders/Frame.glsl, which has the same fields.
struct FrameBlock {
    Mat4 ToClip{1}, FromClip{1};
    Vec4 Eye{0};                    ///< Place of the camera; seconds of game time.
    Vec4 Ahead{0};                  ///< Where it looks; its near plane.
    Vec4 TargetSize{1};             ///< Pixels, and one pixel as a share.
    Vec4 SunDirection{0, 1, 0, 1};  ///< To the sun; pixels that count as one for painted patterns.
    Vec4 SunColor{0};
    Vec4 AmbientSky{0}, AmbientEquator{0}, AmbientGround{0};
    struct Cascade {
        Vec4 Square;  ///< Centre on the ground, 1 / side; the rest is in Light.glsl.
        Vec4 Slant;   ///< How the sun's rays lean in x and z for each metre of height; height to depth.
    } Shadows[3];
    Vec4 FogAir{0};                ///< See Fog.glsl.
    Vec4 Watched{0};               ///< The way to whom the camera watches; metres to him, 0: nobody.
    Vec4 WatchedEdge{2, 3, 0, 0};  ///< Cosines off that way where the view begins to open, and is free; height from
                                   ///< which on something can hide him; metres along it that are open.
};

}  // namespace engine::detail
