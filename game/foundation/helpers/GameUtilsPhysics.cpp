/*
 * Switches colliders below a transform, finds surface normals by casting rays and builds a matrix
 * that fits a unit cube to a mesh. `GetSurfaceNormal` works out a ray and leaves the cast and its
 * warning to `RaycastNormal`.
 */
#include "game/foundation/helpers/GameUtils.h"

#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace game::GameUtils {

void SetCollidersEnabled(const Ref<Transform>& parent, bool enabled, bool includeInactive) {
    if (!parent) return;
    for (const Ref<Collider>& collider : parent->InChildren<Collider>(includeInactive)) collider->SetEnabled(enabled);
}

void SetIgnoreColliders(const Ref<Transform>& parent, const Ref<Collider>& collider, bool ignore,
                        bool includeInactive) {
    for (const Ref<Collider>& other : parent->InChildren<Collider>(includeInactive))
        Physics::IgnorePair(other, collider, ignore);
}

Vec3 RaycastNormal(Vec3 from, Vec3 direction, float length, LayerMask layers) {
    const Hit hit = Physics::CastRay(from, direction, length, layers);
    if (!hit) Log::Warning("no surface where one was hit before");
    return hit.Normal;
}

Vec3 GetSurfaceNormal(LayerMask layers, Vec3 castOrigin, Vec3 direction, float magnitude, Vec3 hitPoint,
                      float rayMargin) {
    const Vec3 way = hitPoint - castOrigin;
    return RaycastNormal(PointAlongRay(castOrigin, direction, magnitude), way, glm::length(way) + rayMargin, layers);
}

Vec3 ConvertToSurfaceNormal(Hit& hit, Vec3 castDirection) {
    constexpr float HeadOn = -0.98f, Skin = 0.01f;
    // Within about 11 degrees of head on the dot product is below −0.98; other hits keep their
    // normal. `castDirection` must have a length of 1 for this to hold.
    if (glm::dot(castDirection, hit.Normal) > HeadOn) return hit.Normal;
    const Vec3 middle = hit.Collider->WorldBounds().Center, way = hit.Point - middle;
    // The extra `Skin` lets the ray reach just past the hit point. The new normal is also written
    // into the caller's `hit`; if nothing is met, the old one stays.
    if (const Hit inside = hit.Collider->CastRay(middle, way, glm::length(way) + Skin)) hit.Normal = inside.Normal;
    return hit.Normal;
}

Mat4 GetInstanceMatrixFromRenderer(const Ref<MeshRenderer>& renderer) {
    if (!renderer) return Mat4(1);
    const SceneObject& object = *renderer->Object();
    const Bounds& bounds = renderer->Mesh->Bounds();
    const Vec3 scale = object.WorldScale();
    // The mesh's bounds are in its own space, so their centre is scaled first and then rotated: a
    // centre 1 up at a scale of 2 lies 2 along the object's up.
    const Vec3 center = object.Position() + object.Rotation() * (bounds.Center * scale);
    return ToMatrix({center, object.Rotation()}, bounds.Size() * scale);
}

}  // namespace game::GameUtils
