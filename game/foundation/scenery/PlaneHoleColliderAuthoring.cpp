/*
 * Turns a plane with rectangular holes into box colliders on a child object. Holes are clamped to
 * the plane, their x edges cut it into strips, and each strip is walked once along z, with a box
 * for each gap. The child is replaced on each call, so nothing else should be kept on it.
 */
#include "game/foundation/scenery/PlaneHoleColliderAuthoring.h"

#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"

#include <algorithm>

namespace game {

void PlaneHoleColliderAuthoring::FitPlaneSizeToMesh() {
    const Ref<MeshRenderer> renderer = Object()->Get<MeshRenderer>();
    if (!renderer || !renderer->Mesh) return;
    const Vec3 size = renderer->Mesh->Bounds().Size();
    planeSize = glm::max(Vec2(size.x, size.z), Vec2(0.01f));
}

/// Cuts the plane into strips along z wherever a hole begins or ends, and each strip into what lies between its holes.
void PlaneHoleColliderAuthoring::GenerateColliders() {
    if (generatedColliders) Destroy(generatedColliders);
    generatedColliders = NewObject("colliders", Object());
    generatedColliders->SetLayer(Object()->Layer());
    generatedColliders->SetTag(Object()->Tag());

    const Vec2 edge = PlaneSize() / 2.f;
    std::vector<Rect> open;
    for (const Hole& hole : holes)
        if (std::min(hole.size.x, hole.size.y) >= minimumHoleSize)
            open.push_back({glm::clamp(hole.center - hole.size / 2.f, -edge, edge),
                            glm::clamp(hole.center + hole.size / 2.f, -edge, edge)});
    // The walk covers everything up to the next hole, so a hole out of order would be built over.
    std::ranges::sort(open, {}, [](const Rect& hole) { return hole.Min.y; });
    std::vector<float> cuts{-edge.x, edge.x};
    for (const Rect& hole : open) cuts.insert(cuts.end(), {hole.Min.x, hole.Max.x});
    std::ranges::sort(cuts);

    const auto cover = [&](Vec2 from, Vec2 to) {
        // Repeated cuts, overlapping holes and holes at the edge lead to empty spans.
        if (to.x <= from.x || to.y <= from.y) return;
        const Ref<BoxCollider> box = generatedColliders->Add<BoxCollider>();
        box->SetCenter({(from.x + to.x) / 2, colliderYOffset, (from.y + to.y) / 2});
        box->SetSize({to.x - from.x, colliderYSize, to.y - from.y});
    };
    for (size_t i = 0; i + 1 < cuts.size(); ++i) {
        const float left = cuts[i], right = cuts[i + 1];
        float from = -edge.y;
        for (const Rect& hole : open) {
            // The edges of all open holes are cuts, so a hole spans a strip wholly or misses it.
            if (hole.Min.x >= right || hole.Max.x <= left) continue;
            cover({left, from}, {right, hole.Min.y});
            // A hole within a longer one must not pull the start back: after one from 0 to 4, one
            // from 1 to 2 leaves it at 4.
            from = std::max(from, hole.Max.y);
        }
        cover({left, from}, {right, edge.y});
    }
}

}  // namespace game
