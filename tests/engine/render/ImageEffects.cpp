// The effects that the engine brings, on a grey card before a darker ground.
#include "Studio.h"
#include "engine/render/effects/AntiAliasing.h"
#include "engine/render/effects/Bloom.h"
#include "engine/render/effects/DepthOfField.h"
#include "engine/render/effects/MotionBlur.h"
#include "engine/render/effects/Sharpen.h"
#include "engine/render/effects/Upscaler.h"

namespace engine {
namespace {

using Pixels = std::vector<Vec4>;

float Difference(const Vec4& a, const Vec4& b) { return glm::distance(Vec3(a), Vec3(b)); }
// Both pictures must be of one size, because the loop runs over the first and reads the second at
// the same places.
float LargestDifference(const Pixels& a, const Pixels& b) {
    float largest = 0;
    for (size_t i = 0; i < a.size(); ++i) largest = std::max(largest, Difference(a[i], b[i]));
    return largest;
}

class ImageEffects : public Studio {
protected:
    ImageEffects() {
        // The turn by 10 degrees gives the card slanted edges, which show steps that anti-aliasing
        // can smooth.
        Card({0, 0, 3}, Color(0.5f, 0.5f, 0.5f))->Object()->SetRotation(AngleAxis(10, Forward));
        Camera->Background = Color(0.2f, 0.2f, 0.2f);
    }

    /// After a step to the side, in which motion blurs.
    Pixels Shoot() {
        // Each shot draws the same two frames, from 0 and then from 0.4 to the right, and reads
        // the second. So two shots differ only by what was changed between them, even for effects
        // that use the frame before.
        Camera->Object()->SetPosition({0, 0, 0});
        Look();
        Camera->Object()->SetPosition({0.4f, 0, 0});
        Look();
        const std::vector<std::byte> bytes = Drawing::ReadNow(*Target);
        // The target holds four floats for each pixel, so its bytes can be copied into Vec4 as
        // they are.
        Pixels pixels(bytes.size() / sizeof(Vec4));
        std::memcpy(pixels.data(), bytes.data(), bytes.size());
        return pixels;
    }

    /// It works on edges, leaves the card's even middle alone, and at rest changes nothing.
    template <class T>
    void Check(const char* name, void (*use)(T&), void (*rest)(T&)) {
        SCOPED_TRACE(name);
        const Pixels plain = Shoot();
        // Rows lie one after another: the middle row, and in it two pixels left of the centre,
        // well within the card.
        const size_t middle = size_t(Side / 2 * Side + Side / 2 - 2);
        const Ref<T> effect = Camera->Object()->Add<T>();
        use(*effect);
        const Pixels changed = Shoot();
        EXPECT_GT(LargestDifference(plain, changed), 0.02f);
        EXPECT_LT(Difference(plain[middle], changed[middle]), 0.01f);
        rest(*effect);
        EXPECT_TRUE(effect->IsIdle());
        // Exact equality is meant: an effect at rest must not even cost the rounding of one more
        // copy.
        EXPECT_EQ(LargestDifference(plain, Shoot()), 0);
        // Otherwise the next check would take its plain picture with this effect still on the
        // camera.
        DestroyNow(effect);
    }
};

TEST_F(ImageEffects, WorkAndRest) {
    using Method = AntiAliasing::Method;
    const auto without = [](AntiAliasing& effect) { effect.Kind = Method::None; };
    Check<AntiAliasing>(
        "Fxaa", [](AntiAliasing& effect) { effect.Kind = Method::Fxaa; }, without);
    Check<AntiAliasing>(
        "Smaa", [](AntiAliasing& effect) { effect.Kind = Method::Smaa; }, without);
    Check<AntiAliasing>(
        "Taa", [](AntiAliasing& effect) { effect.Kind = Method::Taa; }, without);
    Check<DepthOfField>(
        "depth of field",
        [](DepthOfField& effect) {
        // The card stands at 3, so a focus at 1 blurs its edges.
        effect.FocusDistance = 1;
        effect.Aperture = 1.2f;
        },
        [](DepthOfField& effect) { effect.FocalLength = 1; });
    Check<MotionBlur>(
        "motion blur", [](MotionBlur&) {}, [](MotionBlur& effect) { effect.ShutterAngle = 0; });
    Check<Sharpen>(
        "sharpening", [](Sharpen& effect) { effect.Strength = 1; }, [](Sharpen& effect) { effect.Strength = 0; });
    Check<Upscaler>(
        "upscaler", [](Upscaler& effect) { effect.SetQuality(1); }, [](Upscaler& effect) { effect.SetQuality(0); });
}

TEST_F(ImageEffects, BloomShinesBeyondEdges) {
    const Pixels plain = Shoot();
    const auto bloom = Camera->Object()->Add<Bloom>();
    EXPECT_EQ(LargestDifference(plain, Shoot()), 0) << "nothing is that bright";
    // 0.3 lies between the ground's 0.2 and the card's 0.5, so the card shines and the ground does
    // not.
    bloom->Threshold = 0.3f;
    const Pixels shining = Shoot();
    // The index is column 0 of the middle row, at the picture's left border, where only light
    // spread from the card can make the ground brighter.
    EXPECT_GT(shining[size_t(Side / 2 * Side)].r, plain[size_t(Side / 2 * Side)].r + 0.001f) << "beside the card";
    bloom->Intensity = 0;
    EXPECT_EQ(LargestDifference(plain, Shoot()), 0);
}

}  // namespace
}  // namespace engine
