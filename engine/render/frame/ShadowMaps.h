#pragma once
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/render/frame/DrawList.h"
#include "engine/render/frame/FrameBlock.h"

namespace engine::detail {

/// The sun's shadows in three squares on the ground, side by side in one texture: around the camera, drawn every frame;
/// the quarter ahead, every fourth; the whole city, only when the sun, a building or the camera has gone far enough.
/// Its next map grows strip by strip in a fourth square.
///
/// Everything is slid along the sun's rays onto the ground, so streets and roofs lie parallel to the texels: straight
/// edges, and height as depth.
class ShadowMaps {
public:
    /// Chooses what is due and gathers its draws.
    static void Prepare(const Camera& camera, Vec3 toSun, float distance, int turn);
    static void Issue();
    /// Draws into the one that is bound the way shadow maps are drawn.
    static void Draw(const DrawList& list, const FrameMemory::Room& frame);
    static void Describe(FrameBlock& block);
    static GLuint Texture();  ///< With a comparison; a plain one that is all light when there is none.
    static void RenewAll();   ///< Something large has moved.
    static void End();
};

}  // namespace engine::detail
