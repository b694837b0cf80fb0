/*
 * Feeds raw control changes into InputFeed, runs whole frames and checks what Input then reports
 * under the names of one shared binding table. Device changes wait in the feed until a frame takes
 * them, so a test feeds, runs a frame and then asks; on-screen inputs and SetInPlay show their
 * effect without a frame between. Input and its feed are static state, which the fixture resets
 * before and after a test. Where more arrives than frames can show, the tests settle what is
 * spread over later frames and what is dropped.
 */
#include "engine/input/Input.h"

#include "engine/FrameLoop.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Only a source that is a speed depends on this: the right stick at full tilt turns 10 × 0.02 =
// 0.2 in a frame.
constexpr float FrameTime = 0.02f;

// The number beside a control scales it: A counts as -1, so A and D together give 0, and 50 of
// mouse travel turns 5. PadSouth stands under both Hover and Confirm because the menu tests need
// one button with two meanings.
const Binding Table[] = {
    {"MoveX", {{Control::A, -1}, Control::D, Control::PadLeftX}},
    {"LookX", {{Control::MouseX, 0.1f}, Source::Speed(Control::PadRightX, 10, 2)}},
    {"Attack", {Control::MouseLeft, Control::PadWest}},
    {"Hover", {Control::Space, Control::PadSouth}, true},
    {"Confirm", {Control::Enter, Control::PadSouth}},
};

class Inputs : public testing::Test {
protected:
    void SetUp() override {
        InputFeed::Reset();
        Input::Bind(Table);
        Input::SetInPlay(true);
        // A frame passes with nothing pressed, so whatever a test feeds is a change against a
        // settled state.
        Frame();
    }
    void TearDown() override { InputFeed::Reset(); }
    static void Frame() { FrameLoop::Run(FrameTime); }
};

// Both changes arrive before the first frame, which would see no click at all if it took just the
// last value. The press takes the first frame and the release waits for the second.
TEST_F(Inputs, AClickWithinOneFrameIsAPressAndThenARelease) {
    InputFeed::Set(Control::MouseLeft, 1);
    InputFeed::Set(Control::MouseLeft, 0);
    Frame();
    EXPECT_TRUE(Input::WasPressed("Attack") && Input::IsHeld("Attack") && !Input::WasReleased("Attack"));
    Frame();
    EXPECT_TRUE(!Input::WasPressed("Attack") && !Input::IsHeld("Attack") && Input::WasReleased("Attack"));
    Frame();
    EXPECT_FALSE(Input::WasReleased("Attack"));
}

// Twenty frames bring 40 clicks, or 80 changes, far more than one change a frame can work off. Six
// frames later D, which was fed behind them, must have its full effect and nothing may still be
// held, so old taps have to be dropped instead of queued without limit.
TEST_F(Inputs, WhoTapsFasterThanFramesComeIsObeyedSoonAfterwards) {
    for (int frame = 0; frame < 20; ++frame) {
        for (const float value : {1, 0, 1, 0}) InputFeed::Set(Control::MouseLeft, value);
        Frame();
    }
    InputFeed::Set(Control::D, 1);
    int presses = 0;
    for (int frame = 0; frame < 6; ++frame) {
        Frame();
        presses += Input::WasPressed("Attack");
    }
    EXPECT_EQ(Input::Axis("MoveX"), 1);
    EXPECT_FALSE(Input::IsHeld("Attack"));
    EXPECT_GT(presses, 0) << "the last taps count";
}

// Unlike clicks in play, keystrokes may not be dropped. Ten changes come before the first frame,
// and the sum over ten frames leaves open how they are spread; the releases among them count for
// nothing.
TEST_F(Inputs, WhileHeWritesEveryKeyCounts) {
    Input::SetWriting(true);
    for (int tap = 0; tap < 5; ++tap)
        for (const float value : {1, 0}) InputFeed::Set(Control::Backspace, value);
    size_t keys = 0;
    for (int frame = 0; frame < 10; ++frame) {
        Frame();
        keys += Input::Keystrokes().size();
    }
    EXPECT_EQ(keys, 5u);
}

TEST_F(Inputs, OneNameIsFedByEveryDevice) {
    InputFeed::Set(Control::A, 1);
    Frame();
    EXPECT_EQ(Input::Axis("MoveX"), -1);
    InputFeed::Set(Control::D, 1);
    Frame();
    EXPECT_EQ(Input::Axis("MoveX"), 0);
    InputFeed::ReleaseAll();
    // A deflection this small must read as exactly 0, while a full tilt still reaches 1.
    InputFeed::Set(Control::PadLeftX, 0.1f);  // a worn stick at rest
    Frame();
    EXPECT_EQ(Input::Axis("MoveX"), 0);
    InputFeed::Set(Control::PadLeftX, 1);
    Frame();
    EXPECT_FLOAT_EQ(Input::Axis("MoveX"), 1);

    // A screen input is read directly, so its value counts without a frame. The sum of 1 and 0.5
    // is cut to 1, and ReleaseAll lets go of the devices but leaves the screen input at 0.5.
    const auto stick = std::make_shared<ScreenInput>("MoveX");
    Input::Register(stick);
    stick->Value = 0.5f;
    EXPECT_FLOAT_EQ(Input::Axis("MoveX"), 1);  // together still a full tilt
    InputFeed::ReleaseAll();
    Frame();
    EXPECT_FLOAT_EQ(Input::Axis("MoveX"), 0.5f);
}

// A press begins at 0.51 but does not end at 0.49, only somewhere further down, by 0.3 at the
// latest. The trembling must not queue up as presses and releases either, or the stick that is fed
// behind it would have to wait for later frames.
TEST_F(Inputs, AFingerHalfWayDownPressesOnceAndHoldsNothingUp) {
    InputFeed::Set(Control::PadWest, 0.51f);
    Frame();
    ASSERT_TRUE(Input::WasPressed("Attack"));
    for (const float trembles : {0.49f, 0.51f, 0.49f}) InputFeed::Set(Control::PadWest, trembles);
    InputFeed::Set(Control::PadLeftX, 1);
    Frame();
    EXPECT_TRUE(Input::IsHeld("Attack") && !Input::WasPressed("Attack") && !Input::WasReleased("Attack"));
    EXPECT_FLOAT_EQ(Input::Axis("MoveX"), 1);
    InputFeed::Set(Control::PadWest, 0.3f);
    Frame();
    EXPECT_TRUE(Input::WasReleased("Attack"));
}

TEST_F(Inputs, ATriggerIsPulledTwiceHoweverManyStepsItTakes) {
    int presses = 0;
    for (int frame = 0; frame < 8; ++frame) {
        // Two frames bring 21 values each, rising from 0 to 1 and falling back to 0. The six
        // frames after them feed nothing and give waiting changes time to play out.
        for (int step = -10; frame < 2 && step <= 10; ++step)
            InputFeed::Set(Control::PadWest, 1 - std::abs(float(step)) / 10);
        Frame();
        presses += Input::WasPressed("Attack");
    }
    EXPECT_EQ(presses, 2);
    EXPECT_FALSE(Input::IsHeld("Attack"));
}

TEST_F(Inputs, AnOnScreenButtonThatIsFreedWhilePressedLetsGo) {
    auto button = std::make_shared<ScreenInput>("Attack");
    Input::Register(button);
    button->Press();
    EXPECT_TRUE(Input::WasPressed("Attack") && Input::IsHeld("Attack"));
    // The hold has to end together with the button, at once, or the action would stay held with
    // nothing left to let go of it.
    button.reset();
    EXPECT_FALSE(Input::IsHeld("Attack"));
}

// Mouse travel within one frame adds up, (30 + 20) × 0.1 = 5, is used once and takes no account of
// the frame's length. The stick is a speed, so its share is multiplied by the frame time.
TEST_F(Inputs, LookingDependsOnTheHandNotOnTheFrameRate) {
    InputFeed::MoveMouse({}, {30, 0});
    InputFeed::MoveMouse({}, {20, 0});
    Frame();
    EXPECT_FLOAT_EQ(Input::Axis("LookX"), 5);
    Frame();
    EXPECT_EQ(Input::Axis("LookX"), 0);
    InputFeed::Set(Control::PadRightX, 1);
    Frame();
    EXPECT_FLOAT_EQ(Input::Axis("LookX"), 10 * FrameTime);
}

TEST_F(Inputs, TheButtonThatClosesAMenuDoesNothingElse) {
    Input::SetInPlay(false);
    InputFeed::Set(Control::PadSouth, 1);
    Frame();
    ASSERT_TRUE(Input::WasPressed("Confirm"));
    Input::SetInPlay(true);
    // Asked before the next frame and again after it: the press belonged to the menu, so Hover
    // stays silent while the button is down. It takes a release and a new press to wake it.
    EXPECT_FALSE(Input::WasPressed("Hover") || Input::IsHeld("Hover"));
    Frame();
    EXPECT_FALSE(Input::WasPressed("Hover") || Input::IsHeld("Hover"));
    InputFeed::Set(Control::PadSouth, 0);
    Frame();
    InputFeed::Set(Control::PadSouth, 1);
    Frame();
    EXPECT_TRUE(Input::WasPressed("Hover"));
}

TEST_F(Inputs, AKeyThatServesAMenuLeavesTheHeroAlone) {
    Input::SetInPlay(false);
    InputFeed::Set(Control::PadSouth, 1);
    Frame();
    EXPECT_TRUE(Input::WasPressed("Confirm") && !Input::IsHeld("Hover"));
    // This extra frame in the menu is the difference from the test before: the button now counts
    // as held once play resumes, but still not as pressed.
    Frame();
    Input::SetInPlay(true);  // a while later, with the button still down
    EXPECT_TRUE(Input::IsHeld("Hover") && !Input::WasPressed("Hover"));
}

TEST_F(Inputs, WhoWalksOnThroughAMenuKeepsWalking) {
    InputFeed::Set(Control::D, 1);
    Frame();
    Frame();
    Input::SetInPlay(false);
    // No frame runs between leaving play and coming back, so the axis must be right again at once
    // from the key that is still down.
    Input::SetInPlay(true);
    EXPECT_EQ(Input::Axis("MoveX"), 1);
}

TEST_F(Inputs, InMenusTheMouseOnlyPoints) {
    Input::SetInPlay(false);
    // In a menu the left button becomes a touch at the pointer. The move is fed after the button,
    // yet the touch begins at (5, 5).
    InputFeed::Set(Control::MouseLeft, 1);
    InputFeed::MoveMouse({5, 5}, {50, 0});
    Frame();
    EXPECT_FALSE(Input::IsHeld("Attack"));
    EXPECT_EQ(Input::Axis("LookX"), 0);
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].Position, Vec2(5, 5));
    EXPECT_EQ(Input::Touches()[0].Phase, TouchPhase::Began);
}

TEST_F(Inputs, WhileWritingTheKeyboardFeedsNothingElse) {
    Input::SetWriting(true);
    InputFeed::Set(Control::Space, 1);
    InputFeed::Write(" ");
    // The first stroke and its repetition make two keystrokes, while the text comes from Write
    // alone.
    InputFeed::Repeat(Control::Space);
    Frame();
    EXPECT_FALSE(Input::IsHeld("Hover"));
    EXPECT_EQ(Input::Typed(), " ");
    EXPECT_EQ(Input::Keystrokes().size(), 2u);
}

TEST_F(Inputs, TouchesKeepTheirOrderAndEndVisibly) {
    InputFeed::TouchDown(7, {100, 100});
    InputFeed::TouchDown(3, {200, 100});
    Frame();
    // Moves within one frame add up to one Delta, 10 + 20 = 30. A finger that was lifted stays in
    // the list for one more frame as Ended, so the other one keeps index 1 until then.
    InputFeed::TouchMove(3, {200, 110});
    InputFeed::TouchMove(3, {200, 130});
    InputFeed::TouchUp(7);
    Frame();
    ASSERT_EQ(Input::Touches().size(), 2u);
    EXPECT_EQ(Input::Touches()[0].Finger, 7);
    EXPECT_EQ(Input::Touches()[0].Phase, TouchPhase::Ended);
    EXPECT_EQ(Input::Touches()[1].Delta, Vec2(0, 30));
    EXPECT_TRUE(Input::ByTouch());
    Frame();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].Finger, 3);
    // The key takes over although finger 3 is still down.
    InputFeed::Set(Control::W, 1);
    Frame();
    EXPECT_FALSE(Input::ByTouch());
}

// Eight taps arrive before a single frame has run, and their x tells them apart. Only the first
// and the last come through; the six between were aimed at a picture that had not changed. The
// finger that rests elsewhere must survive the dropping.
TEST_F(Inputs, WhoTapsAPictureThatStandsStillTapsNoneOfTheNextOnes) {
    InputFeed::TouchDown(1, {40, 40});  // his other thumb
    for (int tap = 0; tap < 8; ++tap) {
        InputFeed::TouchDown(2, {float(tap), 0});
        InputFeed::TouchMove(2, {float(tap), 1});
        InputFeed::TouchUp(2);
    }
    std::vector<float> taps;
    for (int frame = 0; frame < 10; ++frame) {
        Frame();
        for (const Touch& touch : Input::Touches())
            if (touch.Finger == 2 && touch.Phase == TouchPhase::Ended) taps.push_back(touch.Position.x);
    }
    EXPECT_EQ(taps, (std::vector<float>{0, 7}));
    EXPECT_EQ(Input::Touches().size(), 1u);
}

TEST_F(Inputs, TheWheelIsAPinchOfTwoThatAddsUp) {
    Input::SetInPlay(false);
    InputFeed::MoveMouse({400, 300}, {});
    // A notch is worth 60 pixels between the two fingers, so the turns give 60 and -180. The
    // summed deltas must agree with the change in position, because a menu may follow either. The
    // touches have to be gone within 20 frames, before the next turn begins.
    for (const float notches : {1.0f, -3.0f}) {
        InputFeed::TurnWheel(notches);
        float byDelta = 0, first = 0, last = 0;
        for (int i = 0; i < 20; ++i) {
            Frame();
            const std::span<const Touch> touches = Input::Touches();
            if (touches.empty()) continue;
            ASSERT_EQ(touches.size(), 2u);
            last = touches[1].Position.x - touches[0].Position.x;
            if (touches[0].Phase == TouchPhase::Began) first = last;
            byDelta += touches[1].Delta.x - touches[0].Delta.x;
        }
        EXPECT_TRUE(Input::Touches().empty());
        EXPECT_FLOAT_EQ(byDelta, notches * 60);
        EXPECT_FLOAT_EQ(last - first, notches * 60);
    }
}

}  // namespace
