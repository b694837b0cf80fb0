/*
 * Picks a chunk's level from its squared distance to the camera and a test of its box against the
 * camera's planes. The tests read only what they are handed, so jobs can run them on a copied
 * `FrustumCameraData`.
 */
#include "game/city/levels/FrustumMath.h"

#include "engine/render/Camera.h"

namespace game {

void FrustumMath::Extract(FrustumCameraData& frustum, const Camera& cam) {
    // The camera gives lower before upper and the struct wants upper first, so the two change
    // places below.
    const auto [left, right, lower, upper, near, far] = cam.Planes();
    frustum = {cam.Object()->Position(), left, right, upper, lower, far};
}

void FrustumMath::ExtractCheap(CheapFrustumCameraData& frustum, const Camera& cam) {
    const auto planes = cam.Planes();
    frustum = {cam.Object()->Position(), planes[0], planes[1], planes[4]};
}

bool FrustumMath::PlaneTest(Vec4 plane, const LODInstance& box) {
    const Vec3 normal(plane);
    // The last product is how far the box reaches along the normal, so its innermost corner
    // decides. Normal (1, 0, 0), w -10, middle at 5 and half width 6 give 1: partly inside.
    return glm::dot(normal, box.Center) + plane.w + glm::dot(glm::abs(normal), box.Extents) >= 0;
}

bool FrustumMath::InsideFrustum(const LODInstance& box, const FrustumCameraData& cam) {
    return PlaneTest(cam.far, box) && PlaneTest(cam.left, box) && PlaneTest(cam.right, box) && PlaneTest(cam.up, box) &&
           PlaneTest(cam.down, box);
}

ChunkLODLevel ChunkLODMath::LevelOf(const LODInstance& box, const FrustumCameraData& camera, const Distances& distances,
                                    float forceKeepDistSq) {
    const float distance = SquaredDistance(camera.position, box.Center);
    if (distance < SafeDistance) return ChunkLODLevel::High;
    // A kept chunk skips both the cull distance and the test of sight, but still gets its level by
    // distance.
    const bool isKept = forceKeepDistSq > 0 && distance <= forceKeepDistSq;
    if (!isKept && !(distance <= distances.cullDistSq && FrustumMath::InsideFrustum(box, camera)))
        return ChunkLODLevel::Cull;
    // With limits of 600 and 1200 m, a chunk at 700 m gets `Medium`.
    return distance <= distances.lod0DistSq   ? ChunkLODLevel::High
           : distance <= distances.lod1DistSq ? ChunkLODLevel::Medium
                                              : ChunkLODLevel::Low;
}

bool ChunkLODMath::IsFarCulled(const LODInstance& box, const FrustumCameraData& camera, float forceKeepDistSq) {
    if (forceKeepDistSq > 0 && SquaredDistance(camera.position, box.Center) <= forceKeepDistSq) return false;
    return !FrustumMath::InsideFrustum(box, camera);
}

}  // namespace game
