/*
 * Builds a box with two clips and follows its lid and its panel's Alpha through playing, fading,
 * looping, sampling and copying. Box makes the objects and the clips, and the steps of the test
 * run on one box, so later steps start from where earlier ones left it. A frame lasts 0.1 s here:
 * four frames of "open" lift the lid to 0.4.
 */
#include "engine/animation/SimpleAnimation.h"

#include "tests/Journal.h"
#include "tests/Near.h"

using namespace engine;

namespace {

struct Panel : Component {
    float Alpha = 0.5f;
};

/// A box whose lid opens while its panel lights up, and which can be carried off.
Ref<SimpleAnimation> Box() {
    const Ref<SceneObject> box = NewObject("box"), lid = NewObject("lid", box);
    const Ref<Panel> panel = box->Add<Panel>();
    const Ref<SimpleAnimation> animation = box->Add<SimpleAnimation>();
    const auto rise = [](float by) { return [by](float t) { return Pose{{0, by * t, 0}}; }; };
    animation->Clips = {
        {"open", 1, {Change(panel, &Panel::Alpha, Curve::Linear(0, 0, 1, 1)), Moves(lid, rise(1))}},
        {"away", 2, {Moves(lid, rise(-10))}, true},
    };
    return animation;
}

}  // namespace

TEST(SimpleClips, PlayFadeSampleAndRewind) {
    const Ref<SimpleAnimation> box = Box();
    const auto lid = [&] { return box->Object()->Children()[0]->LocalPosition().y; };
    const auto alpha = [&] { return box->Object()->Get<Panel>()->Alpha; };
    box->Play("open");
    EXPECT_EQ(alpha(), 0) << "its first moment shows at once";
    RunFrames(4);
    EXPECT_NEAR(lid(), 0.4f, 1e-4f);
    box->CrossFade("away", 0.4f);
    EXPECT_NEAR(lid(), 0.4f, 1e-4f);
    RunFrames(2);
    // By now "open" is at 0.6 s and "away" at 0.2 s, where it puts the lid at -2. The fade is half
    // done, so the lid is at their mean, -0.7. Alpha is not halved, because "away" does not change
    // it.
    EXPECT_NEAR(lid(), (0.6f - 2) / 2, 1e-4f) << "both move on while they fade";
    EXPECT_NEAR(alpha(), 0.6f, 1e-4f);
    RunFrames(20);
    EXPECT_NEAR(lid(), -2, 1e-3f) << "it loops";

    box->Play();
    RunFrames(12);
    EXPECT_FALSE(box->IsPlaying());
    EXPECT_EQ(lid(), 1) << "it stays at its end";
    box->SetEnabled(false);
    box->Sample("open", 0.25f);
    EXPECT_EQ(alpha(), 0.25f);
    box->Play("missing");
    EXPECT_FALSE(box->IsPlaying());

    const Ref<SceneObject> copy = Instantiate(box->Object());
    copy->Get<SimpleAnimation>()->Sample("open", 1);
    EXPECT_EQ(copy->Get<Panel>()->Alpha, 1) << "a copy changes its own things";
    EXPECT_EQ(alpha(), 0.25f);
    DestroyNow(copy);
    DestroyNow(box->Object());
}
