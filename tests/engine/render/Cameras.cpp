/*
 * Checks the camera's conversions between world, screen and viewport, and the planes of its view,
 * against numbers that can be worked out by hand. The conversions are run there and back, so an
 * error in one direction cannot hide in the other.
 */
#include "Studio.h"
#include "engine/render/Quality.h"
#include "tests/Near.h"

namespace engine {
namespace {

TEST_F(Studio, CountsScreenPointsInPixelsWhateverTheRenderScale) {
    Camera->Target.reset();  // the window of 64 by 64
    // With 90 degrees the view is as wide to each side as it is deep. At depth 10 a point at 5
    // lies halfway out, so 32 + 32 * 5 / 10 = 48.
    Camera->FieldOfView = 90;
    Quality::Current.RenderScale = 0.5f;
    struct {
        Vec3 World, Screen;
    } cases[] = {
        {{0, 0, 10}, {32, 32, 10}},
        {{5, 5, 10}, {48, 48, 10}},
        {{5, 5, -10}, {16, 16, -10}},  // behind: mirrored, and told by its depth
    };
    for (const auto& c : cases) {
        ExpectNear(Camera->WorldToScreen(c.World), c.Screen);
        ExpectNear(Camera->ScreenToWorld(c.Screen), c.World);
    }
    Quality::Current.RenderScale = 1;

    Camera->Object()->SetPose({{3, 4, 5}, FromEuler(20, 130, 0)});
    const Ray ray = Camera->ScreenRay({10, 50});
    ExpectNear(Camera->WorldToScreen(ray.Origin + ray.Direction * 7.f) * Vec3(1, 1, 0), {10, 50, 0}, 1e-3f);
    Camera->Orthographic = true;
    Camera->OrthographicSize = 8;
    ExpectNear(Camera->ScreenToWorld(Camera->WorldToScreen({1, 2, 3})), {1, 2, 3});
    EXPECT_EQ(Camera->ScreenRay({10, 50}).Direction, Camera->Object()->Forward());
    // The orthographic size is half the height, so the middle of the upper edge lies 8 above the
    // camera.
    ExpectNear(Camera->ViewportToWorld({0.5f, 1, 0}) - Camera->Object()->Position(), Camera->Object()->Up() * 8.f);
}

TEST_F(Studio, MeasuresDistancesInsideItsPlanes) {
    Camera->FieldOfView = 90;
    Camera->Near = 1;
    Camera->Far = 100;
    Camera->Object()->SetPose({{10, 0, 0}, AngleAxis(90, Up)});  // looks along x
    const auto planes = Camera->Planes();
    const Vec4 point(31, 0, 0, 1);
    // The point is 21 ahead: 21 * sin 45 = 14.85 to each side plane, 21 - 1 = 20 to the near one
    // and 100 - 21 = 79 to the far one.
    const float wanted[] = {14.85f, 14.85f, 14.85f, 14.85f, 20, 79};
    for (size_t i = 0; i < 6; ++i) EXPECT_NEAR(glm::dot(planes[i], point), wanted[i], 0.01f) << i;
}

}  // namespace
}  // namespace engine
