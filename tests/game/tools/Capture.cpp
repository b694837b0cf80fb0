// Pictures without a ground, and previews of corrected poses.
#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "game/tools/capture/AdditiveAnimPreviewer.h"
#include "game/tools/capture/IKBakerPreview.h"
#include "game/tools/capture/TransparentCapture.h"
#include "tests/engine/render/Studio.h"

#include <algorithm>

using namespace game;

namespace {

/// Each pixel tells its column and its row.
Picture Chart(int width, int height) {
    Picture chart{width, height, {}};
    // Divided by 10 because a byte ends at 255, while columns here go up to 2399.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            for (const int value : {x / 10, y / 10, 0, 255}) chart.Pixels.push_back(uint8_t(value));
    return chart;
}

TEST(Captures, FillAnyShapeFromTheMiddle) {
    struct Case {
        Int2 From, To, UpperLeft, LowerRight;  // corners of what is kept
    };
    // The largest middle part with the target's shape is kept. From 2400 x 1080 a square of 1080
    // remains, so (2400 - 1080) / 2 = 660 columns are lost on each side. From 1080 x 2400 a height
    // of 1920 remains, with 240 rows lost above and below.
    for (const Case& c : {Case{{2400, 1080}, {1024, 1024}, {660, 0}, {1739, 1079}},
                          Case{{1080, 2400}, {1080, 1920}, {0, 240}, {1079, 2159}}}) {
        const Picture filled = TransparentCapture::Fill(Chart(c.From.x, c.From.y), c.To);
        ASSERT_EQ(filled.Pixels.size(), size_t(c.To.x) * size_t(c.To.y) * 4);
        const uint8_t *first = filled.At(0, 0), *last = filled.At(c.To.x - 1, c.To.y - 1);
        EXPECT_EQ(Int2(first[0], first[1]), c.UpperLeft / 10);
        EXPECT_EQ(Int2(last[0], last[1]), c.LowerRight / 10);
        EXPECT_EQ(last[3], 255);
    }
}

using CaptureStudio = engine::Studio;

TEST_F(CaptureStudio, LeavesTheGroundOutAndOverwritesNothing) {
    Camera->IsMain = true;
    // An opaque blue ground, so that the empty corner can only be transparent if the capture
    // replaces it for its picture.
    Camera->Clear = engine::Camera::Ground::Color;
    Camera->Background = engine::Color{0, 0, 1};
    Card({0, 0, 5}, {1, 0, 0});
    const auto capture = NewObject("capture")->Add<TransparentCapture>();
    const std::filesystem::path folder = TransparentCapture::Folder();
    const auto save = [&] {
        // The same seed before each save makes the second picture want the name of the first. It
        // has to find another, which is why two files are expected.
        Random::Seed(7);  // the same name again
        capture->StartRoutine(capture->Save());
        for (int i = 0; i < 3; ++i) FrameLoop::Run(0.02);
    };
    std::filesystem::remove_all(folder);
    save();
    // Without the folder nothing is written, and the folder isn't created either.
    EXPECT_FALSE(std::filesystem::exists(folder));
    std::filesystem::create_directories(folder);
    save();
    save();
    const std::filesystem::directory_iterator files(folder);
    const std::vector<std::filesystem::path> taken(begin(files), end(files));
    ASSERT_EQ(taken.size(), 2u);
    const Picture picture = Picture::Load(taken[0]).value();
    const uint8_t *card = picture.At(picture.Width / 2, picture.Height / 2), *corner = picture.At(0, 0);
    EXPECT_GT(card[0], 200);
    EXPECT_EQ(card[3], 255);
    EXPECT_EQ(corner[3], 0);
    // The capture changes how the camera clears and has to put it back.
    EXPECT_EQ(Camera->Clear, engine::Camera::Ground::Color);
}

TEST_F(CaptureStudio, HoldsTheTimeAndLetsOneFramePass) {
    NewObject("capture")->Add<TransparentCapture>();
    FrameLoop::Run(0.02);
    // The key is down for exactly one frame. Its release is seen in the next frame that runs, so a
    // second press of the same key counts as new.
    const auto press = [](Control key) {
        InputFeed::Set(key, 1);
        FrameLoop::Run(0.02);
        InputFeed::Set(key, 0);
    };
    press(Control::Digit1);
    const double held = Time::Now();
    FrameLoop::Run(0.02);
    EXPECT_EQ(Time::Now(), held);
    press(Control::Digit2);
    // Five frames run from the press of Digit2 on, but the clock moves by just one of them, 0.02
    // s.
    for (int i = 0; i < 4; ++i) FrameLoop::Run(0.02);
    EXPECT_NEAR(Time::Now(), held + 0.02, 1e-6);
    press(Control::Digit1);
    EXPECT_EQ(Time::Scale, 1);
}

/// Somebody who stands still for two seconds, again and again.
Ref<Animator> Stander() {
    const Ref<SceneObject> body = NewObject("body");
    Rig::Build(body, Skeleton::Standard());
    const auto animator = body->Add<Animator>();
    // The length of 2 s is what the preview has to find out for itself below.
    const Clip still(2, [](float) { return BodyPose(); });
    animator->Graph =
        std::make_shared<StateGraph>(StateGraph{.Layers = {{.Name = "Base", .States = {{"Still", still}}}}});
    return animator;
}

TEST_F(CaptureStudio, HoldsHandsAsFirmlyAsItsCurveSays) {
    const Ref<Animator> body = Stander();
    FrameLoop::Run(0.02);
    // Taken before the preview is added, as the place from which the hand's way is measured.
    const Vec3 rests = body->Bone(HumanBone::RightHand)->Position();
    const auto preview = body->Object()->Add<IKBakerPreview>();
    preview->length = 1;  // it finds out how long it is
    preview->curve = Curve::Linear(0, 0, 1, 1);
    preview->R_Hand = NewObject("held");
    preview->R_Hand->SetPosition(rests + Vec3(0, 0.2f, 0.1f));
    preview->L_Foot = NewObject("taken");
    // With Auto the object follows the foot instead of pulling it, so "taken" ends up where the
    // foot is.
    preview->Auto_L_Foot = true;
    preview->AdditiveBones = {{HumanBone::Head, {0, 30, 0}}};
    // 25 frames of 0.02 s bring the timer to 0.5 s, a quarter of the 2 s. The linear curve gives
    // 0.25 there, so the hand goes a quarter of the 0.2 m upward, 0.05 m.
    for (int i = 0; i < 25; ++i) FrameLoop::Run(0.02);
    EXPECT_FLOAT_EQ(preview->length, 2);
    EXPECT_NEAR(preview->timer, 0.5f, 1e-4f);
    const Vec3 way = body->Bone(HumanBone::RightHand)->Position() - rests;
    EXPECT_NEAR(way.y, 0.2f * 0.25f, 2e-3f);
    EXPECT_LT(Distance(preview->L_Foot->Position(), body->Bone(HumanBone::LeftFoot)->Position()), 0.01f);
    EXPECT_NEAR(body->Bone(HumanBone::Head)->LocalEulerAngles().y, 30, 0.1f);
}

TEST_F(CaptureStudio, TurnsBonesFartherThanTheirClip) {
    const Ref<Animator> body = Stander();
    const auto preview = body->Object()->Add<AdditiveAnimPreviewer>();
    // The hips have to be set before the next frame, after which the list of bones is expected to
    // be filled.
    preview->_hips = body->Bone(HumanBone::Hips);
    FrameLoop::Run(0.02);
    const auto head = std::ranges::find(preview->_bones, body->Bone(HumanBone::Head));
    ASSERT_NE(head, preview->_bones.end());
    // Both lists share their index, so the head's place among the bones is also that of its extra
    // turn.
    preview->_additive_rot[size_t(head - preview->_bones.begin())] = {0, 20, 0};
    // Three frames still give 20 degrees, not 60: the turn is added to the clip's pose, not to the
    // last result.
    for (int i = 0; i < 3; ++i) FrameLoop::Run(0.02);
    EXPECT_NEAR((*head)->LocalEulerAngles().y, 20, 0.1f);  // the clip writes it anew in each frame
}

}  // namespace
