/*
 * Runs a small sky scene frame by frame and checks its clock, the border to space, rain,
 * lightning, fog and clouds. The fixture puts a camera, a sky and a rain emitter under one root,
 * and tests change the sky or the camera's height and then let frames pass, since most effects
 * show only after an update. Some of the state is static, such as whether we are in space and
 * which fog zones are active, so tests also check that it is cleared when its objects go.
 */
#include "engine/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "game/sky/CloudSpawner.h"
#include "game/sky/TavroSkyControl.h"
#include "game/sky/fog/TAVROFog.h"
#include "game/sky/fog/TAVROFogZone.h"
#include "game/sky/weather/GPURainEmitter.h"

#include <gtest/gtest.h>

namespace game {
namespace {

/// A sky with what its rules need, and a camera below it.
class Skies : public testing::Test {
protected:
    Skies() {
        Camera = NewObject("camera", Root)->Add<engine::Camera>();
        Camera->IsMain = true;
        Sky = NewObject("sky", Root)->Add<TavroSkyControl>();
        Sky->preset = std::make_shared<TavroSkyPreset>();
        Sky->skyMaterial = std::make_shared<Material>(nullptr);
        Sky->RainEmitter = NewObject("rain", Root)->Add<GPURainEmitter>();
        Sky->RainParticleMultiplier = Curve::Linear(0, 0, 1, 1);
        Sky->SpaceCullZone = 1000;
    }
    ~Skies() override { DestroyNow(Root); }

    // Runs in frames of 0.1 s, so Run(1) makes ten. The small margin keeps a rounded sum that ends
    // just under the goal from adding one more frame.
    static void Run(float seconds) {
        for (float t = 0; t < seconds - 1e-3f; t += 0.1f) FrameLoop::Run(0.1);
    }
    void Rise(float height) {
        Camera->Object()->SetPosition({0, height, 0});
        FrameLoop::Run(0.1);
    }

    // Initialised before the constructor's body runs, which hangs the other objects under it.
    // Destroying it takes them all along.
    Ref<SceneObject> Root = NewObject("test");
    Ref<engine::Camera> Camera;
    Ref<TavroSkyControl> Sky;
};

TEST_F(Skies, KnowTheHour) {
    Sky->automatic = false;
    // Hours wrap at 24 in both directions: -1 becomes 23, and 48 becomes 0.
    for (const auto& [asked, hour] : {std::pair(-1.f, 23.f), {24.f, 0.f}, {48.f, 0.f}, {13.5f, 13.5f}}) {
        TavroSkyControl::SetTimeOfDay(asked);
        EXPECT_EQ(Sky->timeline, hour) << "asked for " << asked;
    }
    Run(1);
    EXPECT_EQ(Sky->timeline, 13.5f);
    EXPECT_TRUE(Sky->IsDaytime());

    Sky->automatic = true;
    // 60 s are a sixth of the day, so 4 hours are added to 13.5. The 15 s below add one more.
    Run(60);  // a day lasts 360 s
    EXPECT_NEAR(Sky->timeline, 17.5f, 0.01f);
    Sky->staticPreset = std::make_shared<TavroSkyStaticPreset>();
    Run(15);
    EXPECT_NEAR(Sky->timeline, 18.5f, 0.01f) << "the hour goes on behind a sky that stands still";
    EXPECT_FALSE(Sky->IsDaytime());
}

TEST_F(Skies, EnterSpaceOnceAndLeaveItWhenTheyEnd) {
    std::vector<bool> heard;
    TavroSkyControl::OnSpaceStateChanged.Add(&*Sky, [&heard](bool inSpace) { heard.push_back(inSpace); });
    // The border at 1000 has a margin of 50 on both sides, and its ends don't count. Space begins
    // at 1051, not at 1050, and ends at 949, not at 950, so the 1000 in between changes nothing
    // either way. That leaves three events for seven heights.
    for (const float height : {1050.f, 1051.f, 1000.f, 950.f, 949.f, 1000.f, 1100.f}) Rise(height);
    EXPECT_EQ(heard, (std::vector{true, false, true}));
    // The last height was 1100, so the sky ends while in space and has to take the static flag
    // back itself.
    DestroyNow(Sky->Object());
    EXPECT_FALSE(TavroSkyControl::InSpace());
}

TEST_F(Skies, RainAtOnceOrSlowly) {
    Sky->RainEmitter->rainMaterial = std::make_shared<Material>(nullptr);
    Sky->Rain = true;
    Run(1);
    // Ordinary rain grows by 0.3 in the first second. The curve is linear, so the emitter gets
    // about 0.3 of its 20000 particles, which is 6000.
    EXPECT_NEAR(Sky->RainWeight, 0.3f, 0.01f);
    EXPECT_NEAR(Sky->RainEmitter->particleCount, 6000, 600);

    const auto storm = std::make_shared<TavroSkyStaticPreset>();
    storm->Rain = true;
    TavroSkyControl::SetStaticPreset(storm);
    // A static preset doesn't fade: one frame brings the weight to 1. The emitter's wind and count
    // are read after a second frame.
    FrameLoop::Run(0.1);
    EXPECT_EQ(Sky->RainWeight, 1);
    FrameLoop::Run(0.1);
    EXPECT_EQ(Sky->RainEmitter->CurrentWind(), storm->RainVelocity);
    EXPECT_EQ(Sky->RainEmitter->DrawnCount(), 20000);
    // Taking the preset away is just as sudden, and the emitter's own windVelocity counts again.
    TavroSkyControl::SetStaticPreset(nullptr);
    FrameLoop::Run(0.1);
    EXPECT_EQ(Sky->RainWeight, 0);
    EXPECT_EQ(Sky->RainEmitter->CurrentWind(), Sky->RainEmitter->windVelocity);
}

TEST_F(Skies, FlashOnlyBelowTheClouds) {
    int flashes = 0;
    // Adding the bool counts only the moments when the light goes on, not when it goes off.
    Sky->OnLightining.Add(&*Sky, [&flashes](bool on) { flashes += on; });
    Sky->TriggerLightining();
    Run(2);
    EXPECT_GE(flashes, 1);
    EXPECT_LE(flashes, 3);
    flashes = 0;
    Rise(300);
    Sky->TriggerLightining();
    Run(1);
    EXPECT_EQ(flashes, 0);
}

TEST(FogPreset, BlendsSwitchesInTheMiddleAndTheSkySoftly) {
    FOGPreset clear, thick;
    thick.enableDirectionalFog = thick.enableSkyboxFog = true;
    thick.skyboxFogHeight = 0.7f;
    thick.fogDistanceEnd = 100;
    // Switches change only past the middle, so exactly 0.5 still keeps the first preset's value.
    EXPECT_FALSE(TavroFogPreset::Lerp(clear, thick, 0.5f).enableDirectionalFog);
    EXPECT_TRUE(TavroFogPreset::Lerp(clear, thick, 0.51f).enableDirectionalFog);
    EXPECT_FALSE(TavroFogPreset::Lerp(clear, thick, 0.0005f).enableSkyboxFog);
    // The sky's fog comes on long before the middle but keeps its full height of 0.7. The blend
    // goes into SkyFogWeight instead, so it fades in rather than growing from below.
    const FOGPreset some = TavroFogPreset::Lerp(clear, thick, 0.25f);
    EXPECT_TRUE(some.enableSkyboxFog);
    EXPECT_EQ(some.skyboxFogHeight, 0.7f);
    EXPECT_EQ(some.SkyFogWeight(), 0.25f);
}

TEST_F(Skies, MixTheFogOfZones) {
    const auto fog = Sky->Object()->Add<TAVROFog>();
    fog->preset = std::make_shared<TavroFogPreset>();
    const auto zone = NewObject("zone", Root)->Add<TAVROFogZone>();
    zone->preset = std::make_shared<TavroFogPreset>();
    zone->preset->data.fogDistanceEnd = 50;
    zone->Object()->SetLocalScale(10);
    zone->blendDistance = 4;
    // Fast enough for the zone to count fully after a single frame.
    zone->lerpSpeed = 1000;
    FrameLoop::Run(0.1);
    EXPECT_EQ(fog->ComputeEffectivePreset({0, 0, 0}).fogDistanceEnd, 50);
    // A scale of 10 puts the sides 5 from the centre. A point at 7 is 2 outside, half of
    // blendDistance, which gives 0.5; at 9 the whole distance is used up.
    EXPECT_FLOAT_EQ(zone->GetWeight({7, 0, 0}), 0.5f);
    EXPECT_FLOAT_EQ(zone->GetWeight({0, 9, 0}), 0);
    zone->FadeAndDestroy = true;
    Run(0.3f);
    EXPECT_FALSE(zone);
    EXPECT_TRUE(TAVROFog::activeZones.empty());
}

TEST_F(Skies, ScatterTheSameCloudsAgain) {
    const auto field = NewObject("clouds", Root)->Add<CloudSpawner>();
    field->presets = {{"one", Mesh::Create({}), std::make_shared<Material>(nullptr)}};
    field->areaSize = {1000, 0, 1000};
    Rise(800);
    // Copies the distances, because the spawner's own list is emptied when it is disabled.
    const auto seen = [&] {
        std::vector<float> distances;
        for (const CloudSpawner::CloudInstanceData& cloud : field->Clouds()) distances.push_back(cloud.DistanceSq);
        return distances;
    };
    const std::vector<float> before = seen();
    ASSERT_EQ(before.size(), 500u);
    // The farthest come first. Clouds behind the camera stay in the list with -1, which puts them
    // at its end.
    EXPECT_TRUE(std::ranges::is_sorted(before, std::greater{}));
    EXPECT_EQ(before.back(), -1) << "some are behind the camera";
    field->SetEnabled(false);
    EXPECT_TRUE(field->Clouds().empty());
    field->SetEnabled(true);
    FrameLoop::Run(0.1);
    EXPECT_EQ(seen(), before);
}

}  // namespace
}  // namespace game
