#pragma once
#include "game/city/grid/ChunkLOD.h"

namespace engine {
class Camera;
}

namespace game {

/// What a camera sees, for jobs. A point lies inside a plane when `dot(xyz, point) + w` is not below 0.
struct FrustumCameraData {
    Vec3 position{0};
    Vec4 left{0}, right{0}, up{0}, down{0}, far{0};
};
struct CheapFrustumCameraData {
    Vec3 position{0};
    Vec4 left{0}, right{0}, near{0};
};

struct FrustumMath {
    static void Extract(FrustumCameraData& frustum, const Camera& cam);
    static void ExtractCheap(CheapFrustumCameraData& frustum, const Camera& cam);
    /// Some of the box may be in sight.
    static bool InsideFrustum(const LODInstance& box, const FrustumCameraData& cam);
    static bool PlaneTest(Vec4 plane, const LODInstance& box);
};

/// Which level of detail a chunk gets.
struct ChunkLODMath {
    static constexpr float SafeDistance = 150 * 150;  ///< Square metres; within it everything is there.

    struct Distances {
        float lod0DistSq = 0, lod1DistSq = 0, cullDistSq = 0;  ///< Square metres to the middle of the chunk.
    };
    /// `forceKeepDistSq`: up to there chunks stay although they are out of sight.
    static ChunkLODLevel LevelOf(const LODInstance& box, const FrustumCameraData& camera, const Distances& distances,
                                 float forceKeepDistSq);
    static bool IsFarCulled(const LODInstance& box, const FrustumCameraData& camera, float forceKeepDistSq);
};

}  // namespace game
