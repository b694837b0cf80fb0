/*
 * Keeps a list of the cameras that are on and converts points between the world, the viewport and
 * the screen. The screen functions scale those of the viewport by PixelSize, and the viewport
 * functions build on View and Projection, so a change to the projection has to be matched in
 * ViewportToWorld. Points carry their distance ahead as z, not the depth that is drawn, which is
 * what lets a conversion be undone.
 */
#include "engine/render/Camera.h"

#include "engine/render/Rendering.h"
#include "engine/render/frame/CameraPictures.h"

#include <algorithm>
#include <cmath>

namespace engine {

Event<Camera&> Camera::OnBeforeRender, Camera::OnAfterRender;

namespace {

// Borrowed pointers: a camera is in here from OnEnabled to OnDisabled.
std::vector<Camera*> On;
constexpr float Smallest = 1e-6f;

}  // namespace

void Camera::OnEnabled() { On.push_back(this); }
void Camera::OnDisabled() { std::erase(On, this); }

Ref<Camera> Camera::Main() {
    const auto main = std::ranges::find_if(On, &Camera::IsMain);
    return main == On.end() ? nullptr : *main;
}

std::span<Camera* const> Camera::All() {
    // Sorts the shared list itself, and stably, so cameras of equal order keep their places. The
    // span looks into that list and doesn't survive a camera going on or off.
    std::ranges::stable_sort(On, {}, &Camera::DrawOrder);
    return On;
}

Vec2 Camera::PixelSize() const { return Target ? Target->Size() : Vec2(Rendering::WindowSize()); }

Mat4 Camera::View() const { return ToMatrix(Inverse(Object()->Pose())); }

Mat4 Camera::Projection() const {
    const Vec2 size = PixelSize();
    const float aspect = Aspect > 0 ? Aspect : size.x / size.y;
    Mat4 projection(0);
    if (Orthographic) {
        projection[0][0] = 1 / (OrthographicSize * aspect);
        projection[1][1] = 1 / OrthographicSize;
        // Together with the next line this turns depth around: z = Near gives (Far - Near) / (Far
        // - Near) = 1, and z = Far gives 0.
        projection[2][2] = -1 / (Far - Near);
        projection[3][2] = Far / (Far - Near);
        projection[3][3] = 1;
    } else {
        const float scale = 1 / std::tan(Radians(FieldOfView) / 2);
        projection[0][0] = scale / aspect;
        projection[1][1] = scale;
        // The first index is the column, so this copies z into w. Division by w then makes the
        // depth Near / z: with Near 0.3 it is 1 at 0.3 metres and 0.1 at 3. Far plays no part.
        projection[2][3] = 1;
        projection[3][2] = Near;
    }
    return projection;
}

std::array<Vec4, 6> Camera::Planes() const {
    // Transposed because glm indexes columns and the planes are sums of rows: a point is inside
    // the left edge if w + x >= 0, inside the right one if w - x >= 0.
    const Mat4 rows = glm::transpose(Projection() * View());
    std::array<Vec4, 6> planes{rows[3] + rows[0], rows[3] - rows[0], rows[3] + rows[1], rows[3] - rows[1]};
    for (Vec4& plane : planes)
        if (const float length = glm::length(Vec3(plane)); length > 0) plane /= length;
    const Vec3 ahead = Object()->Forward();
    const float eye = glm::dot(ahead, Object()->Position());
    // Near and far come from the pose, as the perspective projection has no far plane to take them
    // from.
    planes[4] = Vec4(ahead, -eye - Near);
    planes[5] = Vec4(-ahead, eye + Far);
    return planes;
}

Vec3 Camera::WorldToViewport(Vec3 point) const {
    const Vec4 seen = View() * Vec4(point, 1);
    const Vec4 clip = Projection() * seen;
    // Keeps the division from meeting zero for points level with the camera. The sign is kept, so
    // points behind it stay mirrored.
    const float w = std::fabs(clip.w) < Smallest ? std::copysign(Smallest, clip.w) : clip.w;
    return {clip.x / w * 0.5f + 0.5f, clip.y / w * 0.5f + 0.5f, seen.z};
}

Vec3 Camera::ViewportToWorld(Vec3 point) const {
    const Mat4 projection = Projection();
    Vec3 seen((point.x * 2 - 1) / projection[0][0], (point.y * 2 - 1) / projection[1][1], point.z);
    // Undoes the perspective division: the higher the distance, the wider the view. At 60 degrees
    // and aspect 1, the right edge at z = 10 lies 10 / 1.732 = 5.77 metres to the side.
    if (!Orthographic) seen *= Vec3(point.z, point.z, 1);
    return Object()->Pose().ToWorld(seen);
}

Vec3 Camera::WorldToScreen(Vec3 point) const { return WorldToViewport(point) * Vec3(PixelSize(), 1); }
Vec3 Camera::ScreenToWorld(Vec3 point) const { return ViewportToWorld(point / Vec3(PixelSize(), 1)); }

Ray Camera::ViewportRay(Vec2 point) const {
    const Vec3 near = ViewportToWorld(Vec3(point, Near));
    // Perspective rays spread from the camera's position through the near plane; orthographic ones
    // are all parallel.
    return {near, Orthographic ? Object()->Forward() : Normalised(near - Object()->Position())};
}
Ray Camera::ScreenRay(Vec2 point) const { return ViewportRay(point / PixelSize()); }

void Camera::Render(std::shared_ptr<RenderTarget> into) {
    const std::shared_ptr<RenderTarget> own = Target;
    // Target is swapped and not passed on, because PixelSize and the aspect in Projection read it.
    // The camera's own one is put back afterwards.
    if (into) Target = std::move(into);
    detail::CameraPictures::DrawNow(*this);
    Target = own;
}

}  // namespace engine
