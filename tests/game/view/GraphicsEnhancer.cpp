/*
 * Pins down how TAVROGraphicsEnhancer joins its profile with the values set from outside, and when
 * it hands its colors on again. The first test works on numbers alone; the second draws in the
 * Studio fixture and counts the pushes.
 */
#include "engine/scene/SceneObject.h"
#include "game/view/effects/TAVROGraphicsEnhancer.h"
#include "tests/engine/render/Studio.h"

namespace game {
namespace {

TEST(GraphicsEnhancer, KeepsWhatOptionsAddApartFromItsProfile) {
    const Ref<SceneObject> camera = NewObject("camera");
    const auto enhancer = camera->Add<TAVROGraphicsEnhancer>();
    EXPECT_TRUE(enhancer->IsIdle());
    enhancer->profile = std::make_shared<GraphicsEnhancerProfile>();
    enhancer->SetContrast(1.2f);
    enhancer->SetInternalContrast(1.5f);
    // Held to 1, though 1.5 was set. With the 1.2 it would make 2.2, but the sum stops at 2.
    EXPECT_EQ(enhancer->InternalContrast(), 1);
    EXPECT_EQ(enhancer->FinalContrast(), 2);
    enhancer->SetBrightnessPulse(0.5f);
    EXPECT_EQ(enhancer->FinalBrightness(), 1.5f);

    enhancer->profile->settings.Contrast = 0.5f;
    EXPECT_EQ(enhancer->Current().Contrast, 1.2f) << "nobody told it yet";
    enhancer->profile->MarkDirty();
    EXPECT_EQ(enhancer->Current().Contrast, 0.5f);
    // The new 0.5 plus the internal 1, which the change in the profile left alone.
    EXPECT_EQ(enhancer->FinalContrast(), 1.5f);
    DestroyNow(camera);
}

using EnhancerInStudio = engine::Studio;

TEST_F(EnhancerInStudio, TellsItsColorsAnewAfterARest) {
    const Ref<SceneObject> camera = NewObject("camera");
    const auto enhancer = camera->Add<TAVROGraphicsEnhancer>();
    enhancer->profile = std::make_shared<GraphicsEnhancerProfile>();
    const std::shared_ptr<RenderTarget> from = RenderTarget::Create(4, 4), to = RenderTarget::Create(4, 4);
    enhancer->Draw(from, to);
    enhancer->Draw(from, to);
    // The second draw had the same colors, so it pushed nothing.
    EXPECT_EQ(enhancer->PushedCount(), 1);
    enhancer->SetEnabled(false);
    enhancer->SetEnabled(true);
    enhancer->Draw(from, to);
    EXPECT_EQ(enhancer->PushedCount(), 2);
    DestroyNow(camera);
}

}  // namespace
}  // namespace game
