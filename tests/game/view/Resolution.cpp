/*
 * Feeds frame times to DynamicResolution and checks the scale it answers with, which also shows in
 * Quality::Current.LoadScale and in the size of the picture. The scale and the target are static,
 * so each test destroys its object at the end: that puts LoadScale back to 1 for the next one. Two
 * tests send their times through a FrameLoad first.
 */
#include "engine/platform/FrameLoad.h"
#include "engine/render/Quality.h"
#include "engine/render/Rendering.h"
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

    for (int i = 0; i < 120; ++i) resolution->Follow(8);  // time to spare: only after two seconds
    EXPECT_NEAR(DynamicResolution::ScaleFactor(), 0.8f, 1e-4f);
    // The way up is slow: 0.035 in these twelve frames, where one long frame took 0.2.
    for (int i = 0; i < 12; ++i) resolution->Follow(8);
    EXPECT_NEAR(DynamicResolution::ScaleFactor(), 0.835f, 1e-4f);

    DynamicResolution::SetTargetFramerate(30);
    // A new target starts again from the full size.
    EXPECT_EQ(DynamicResolution::ScaleFactor(), 1);
    DynamicResolution::SetTargetFramerate(60);
    DestroyNow(object);
    EXPECT_EQ(Quality::Current.LoadScale, 1);
}

/// The times of a card come late. Who forgets that takes the same pixels away again and again.
TEST(DynamicResolution, ALittleTooMuchTakesAFewPixels) {
    const Ref<SceneObject> object = NewObject("resolution");
    const auto resolution = object->Add<DynamicResolution>();
    DynamicResolution::SetTargetFramerate(60);
    FrameLoad load;
    std::array<float, 3> onTheirWay{};
    for (size_t frame = 0; frame < 120; ++frame) {
        // Each slot is read here and filled again below, so a time arrives three frames after its
        // picture. The first three are 0.
        load.Add(onTheirWay[frame % onTheirWay.size()]);
        resolution->Follow(load.Milliseconds());
        const float pixels = Quality::Current.LoadScale * Quality::Current.LoadScale;
        // A model of the cost: 2 ms fixed and 12 ms for all pixels. That is 14 ms at full size,
        // which fits into 16.7; from frame 60 on it is 18.9. A scale near 0.93 would be enough, so
        // one below 0.75 has reacted to old times too often.
        onTheirWay[frame % onTheirWay.size()] = (2 + 12 * pixels) * (frame < 60 ? 1 : 1.35f);
    }
    EXPECT_LT(DynamicResolution::ScaleFactor(), 1);
    EXPECT_GT(DynamicResolution::ScaleFactor(), 0.75f);
    DestroyNow(object);
}

TEST(DynamicResolution, LargeScreensCanGetAsSmallAsOthers) {
    const Ref<SceneObject> object = NewObject("resolution");
    const Int2 window = Rendering::WindowSize();
    Rendering::Resize(3840, 2160);
    object->Add<DynamicResolution>()->Follow(1000);
    EXPECT_EQ(Rendering::PictureSize(), Int2(960, 540));
    Rendering::Resize(window.x, window.y);
    DestroyNow(object);
}

TEST(DynamicResolution, OneSlowFrameIsNoLoad) {
    struct Case {
        const char* What;
        std::vector<float> Times;  // again and again
        bool IsLoad;
    };
    // A plain mean would fail here: the hitch averages 17.6 ms and the two in a row 22.3, yet
    // neither is a load, while 9 and 21 in turn average 15 and are one.
    const Case cases[] = {
        {"a light picture", {5, 6}, false},
        {"a hitch now and then", {8, 9, 8, 90, 9, 8, 9, 8, 9}, false},
        {"two in a row", {8, 8, 8, 8, 60, 70, 8, 8}, false},
        {"shadows and maps in turn", {9, 21}, true},
        {"each frame a little too long", {17.5f, 18}, true},
    };
    for (const Case& each : cases) {
        const Ref<SceneObject> object = NewObject("resolution");
        const auto resolution = object->Add<DynamicResolution>();
        DynamicResolution::SetTargetFramerate(60);
        FrameLoad load;
        for (size_t frame = 0; frame < 30; ++frame) {
            load.Add(each.Times[frame % each.Times.size()]);
            resolution->Follow(load.Milliseconds());
        }
        EXPECT_EQ(DynamicResolution::ScaleFactor() < 1, each.IsLoad) << each.What;
        DestroyNow(object);
    }
}
