/*
 * Records a small mesh with one or more recorders under a headless driver and checks which frames
 * are kept and what becomes of the frame clock. Every case gets its recorders from one helper,
 * starts them, steps the driver by hand and then reads the frames. The fixed frame rate is shared
 * by all recorders, so a recording has to hand it back when it ends, in whatever way that happens.
 * The last case needs no driver, as it only numbers points.
 */
#include "game/tools/recorder/RuntimeVertexVATRecorder.h"

#include "engine/Driver.h"
#include "engine/core/Log.h"
#include "engine/platform/FrameRate.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

class Recorders : public testing::Test {
protected:
    Ref<RuntimeVertexVATRecorder> Add() {
        const auto recorder = NewObject("recorder")->Add<RuntimeVertexVATRecorder>();
        recorder->meshSource = NewObject("source")->Add<MeshRenderer>();
        MeshData card;
        card.Positions = {{0, 0, 0}, {0, 1, 0}, {1, 1, 0}};
        // U grows along x, so the tangent of the card is its x axis; the expected tangent further
        // down rests on this.
        card.Uvs = {{0, 0}, {0, 1}, {1, 1}};
        card.Corners = {0, 1, 2};
        recorder->meshSource->Mesh = Mesh::Create(card);
        // Without this the first steps would pass as warm-up and the frame counts below would be
        // smaller.
        recorder->warmupSeconds = 0;
        return recorder;
    }
    void Run(int frames) {
        while (frames-- > 0) _driver.Step();
    }

private:
    Driver _driver{{.Headless = true, .FramesPerSecond = 60, .Size = {8, 8}}};
};

TEST_F(Recorders, GiveTheClocksBackHoweverTheyEnd) {
    const auto first = Add(), second = Add();
    // A recorder without a source refuses with a message and must leave the clock alone; an empty
    // string means that it started.
    EXPECT_NE(NewObject("empty")->Add<RuntimeVertexVATRecorder>()->StartRecording(), "");
    EXPECT_EQ(FrameRate::Fixed, 0);
    EXPECT_EQ(first->StartRecording(), "");
    EXPECT_NE(first->StartRecording(), "");
    second->captureFps = 20;
    second->maxFrames = 1;
    EXPECT_EQ(second->StartRecording(), "");
    // The recording that started last sets the rate, even while another one is running.
    EXPECT_EQ(FrameRate::Fixed, 20);
    Run(5);
    EXPECT_EQ(second->Frames().size(), 2u);  // fewer are no animation
    EXPECT_TRUE(first->IsRecording());
    // Switching the object off ends the recording just as stopping it does, and as it was the last
    // one, the fixed rate returns to 0.
    first->Object()->SetActive(false);
    EXPECT_FALSE(first->IsRecording());
    EXPECT_EQ(first->Frames().size(), 5u);  // they stay
    EXPECT_EQ(FrameRate::Fixed, 0);
}

TEST_F(Recorders, TakeTheFramesThatAreAskedFor) {
    struct Case {
        bool EveryFrame, Deterministic;
        float Warmup;
        size_t Frames;  // of thirty at 60 a second
    };
    // Thirty steps at 60 a second are half a second. Without the deterministic clock only every
    // second step is taken, which gives 15; with it each step is a frame, which gives 30. A
    // warm-up of 0.25 s uses up 15 steps and leaves 15.
    for (const Case& c :
         {Case{false, true, 0, 30}, {false, false, 0, 15}, {true, true, 0, 30}, {true, true, 0.25f, 15}}) {
        const auto recorder = Add();
        recorder->captureEveryFrame = c.EveryFrame;
        recorder->deterministicCapture = c.Deterministic;
        recorder->warmupSeconds = c.Warmup;
        recorder->StartRecording();
        Run(30);
        EXPECT_EQ(recorder->Frames().size(), c.Frames) << c.EveryFrame << c.Deterministic << c.Warmup;
        recorder->StopRecording();
    }
}

TEST_F(Recorders, CountFromTheirSpaceAndStopWhenTheMeshIsAnother) {
    const auto recorder = Add();
    recorder->recalculateNormals = true;
    recorder->captureSpace = NewObject("space");
    recorder->captureSpace->SetPose({{0, 0, 5}, FromEuler(0, 90, 0)});
    recorder->meshSource->Object()->SetLocalScale({2, 1, 1});
    recorder->StartRecording();
    Run(1);
    const VertexAnimationFrame& frame = recorder->Frames()[0];
    // The corner (1, 1, 0) is scaled to (2, 1, 0). Less the origin of the space that is (2, 1,
    // -5), and turned back by 90 degrees it is (5, 1, 2). The normal (0, 0, -1) and the tangent
    // (1, 0, 0) are turned in the same way but not moved.
    EXPECT_LT(Distance(frame.positions[2], {5, 1, 2}), 1e-4f);
    EXPECT_LT(Distance(frame.normals[2], {1, 0, 0}), 1e-4f);
    EXPECT_LT(Distance(Vec3(frame.tangents[2]), {0, 0, 1}), 1e-4f);

    MeshData other = recorder->SourceMesh()->Data();
    // Appending the mesh to itself doubles its vertices from 3 to 6, so a further frame would not
    // match the first one.
    other.Append(other);
    recorder->meshSource->Mesh = Mesh::Create(other);
    Run(1);
    EXPECT_FALSE(recorder->IsRecording());
    EXPECT_EQ(recorder->Frames().size(), 1u);
}

TEST(RecordedPlaces, AreTheSameWithinATenthOfAMillimetre) {
    const std::vector<Vec3> places{{0, 0, 0}, {0, 1, 0}, {0.00004f, 0, 0}, {0.00006f, 0, 0}, {0, 1, 0}};
    // Numbers are given in the order in which places first appear. The third point is 0.04 mm from
    // the first and shares its 0; the fourth is 0.06 mm away and gets a new number.
    EXPECT_EQ(RuntimeVertexVATRecorder::NumberPlaces(places), (std::vector{0, 1, 0, 2, 1}));
}

}  // namespace
