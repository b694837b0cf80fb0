#include "engine/render/Quality.h"
#include "engine/scene/SceneObject.h"
#include "game/view/effects/DynamicResolution.h"

#include <gtest/gtest.h>

using namespace game;

TEST(DynamicResolution, FollowsTheLoad) {
    const Ref<SceneObject> object = NewObject("resolution");
    const auto resolution = object->Add<DynamicResolution>();
    DynamicResolution::SetTargetFramerate(60);
    resolution->Follow(20);  // 3.3 ms too long: at once
    EXPECT_NEAR(DynamicResolution::ScaleFactor(), 0.8f, 1e-4f);
    EXPECT_LT(Quality::Current.LoadScale, 1);

    for (int i = 0; i < 110; ++i) resolution->Follow(8);  // time to spare: only after two seconds
    EXPECT_NEAR(DynamicResolution::ScaleFactor(), 0.8f, 1e-4f);
    for (int i = 0; i < 12; ++i) resolution->Follow(8);
    EXPECT_NEAR(DynamicResolution::ScaleFactor(), 0.835f, 1e-4f);

    for (const float frame : {9.f, 8.f, 9.f, 8.f, 9.f, 90.f})
        EXPECT_LT(resolution->ShortestOfLast(frame), 10) << "a hitch";

    DynamicResolution::SetTargetFramerate(30);
    EXPECT_EQ(DynamicResolution::ScaleFactor(), 1);
    DynamicResolution::SetTargetFramerate(60);
    DestroyNow(object);
    EXPECT_EQ(Quality::Current.LoadScale, 1);
}
