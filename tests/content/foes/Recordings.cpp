/*
 * Records a dying golem frame by frame and compares each recorded frame with a twin that is given
 * the same pose. It also checks that time runs at the recording's pace meanwhile and goes back
 * afterwards.
 */
#include "content/foes/Acts.h"
#include "content/foes/RecordedAct.h"
#include "engine/Driver.h"
#include "engine/core/Time.h"
#include "engine/platform/FrameRate.h"

#include <gtest/gtest.h>

using namespace content;
using namespace engine;

/// Where the vertices of all parts are in the world.
static std::vector<Vec3> VerticesOf(const SceneObject& figure) {
    std::vector<Vec3> all;
    for (const Ref<MeshRenderer>& part : figure.InChildren<MeshRenderer>())
        for (const Vec3 p : part->Mesh->Data().Positions) all.push_back(part->Object()->ToWorld(p));
    return all;
}

TEST(Recordings, ShowTheGolemAsHisPosesHadHim) {
    Driver driver({.Headless = true, .FramesPerSecond = 60, .Size = {8, 8}});
    const foes::RecordedAct act(foes::GolemBody(), foes::golem::Dies()),
        twin(foes::GolemBody(), foes::golem::Dies());  // who only takes his poses
    // Switched off so that the twin does not move by himself and holds only the pose written to
    // him below.
    twin.Figure->SetEnabled(false);
    // Away from the origin and turned, so that a mix-up of local and world space shows.
    for (const foes::RecordedAct* each : {&act, &twin})
        each->Figure->Object()->SetPose({{30, 2, -7}, FromEuler(0, 70, 0)});
    ASSERT_EQ(act.Recorder->StartRecording(), "");
    const size_t wanted = size_t(act.Recorder->maxFrames);
    size_t seen = 0;
    float off = 0;
    // The recorder ends the loop by itself once it has its frames; seen is compared with that
    // number afterwards.
    while (act.Recorder->IsRecording() && driver.Step()) {
        const auto frames = act.Recorder->Frames();
        ASSERT_EQ(frames.size(), ++seen);  // each that was drawn
        EXPECT_NEAR(Time::Delta(), 1 / 30.f, 1e-6f);
        twin.Figure->Object()->Get<Rig>()->Write(act.Figure->Pose());
        const std::vector<Vec3> posed = VerticesOf(*twin.Figure->Object());
        ASSERT_EQ(frames.back().positions.size(), posed.size());
        for (size_t i = 0; i < posed.size(); ++i)
            off = std::max(off, Distance(act.Figure->Object()->ToWorld(frames.back().positions[i]), posed[i]));
    }
    EXPECT_EQ(seen, wanted);
    EXPECT_LT(off, 1e-3f);  // metres
    // Frames are one more than the steps between them: 31 frames last one second.
    EXPECT_NEAR(act.Recorder->RecordedDuration(), float(wanted - 1) / 30, 1e-3f);
    const auto frames = act.Recorder->Frames();
    float way = 0;
    for (size_t i = 0; i < frames[0].positions.size(); ++i)
        way = std::max(way, Distance(frames[0].positions[i], frames.back().positions[i]));
    EXPECT_GT(way, 4);  // he fell
    driver.Step();
    EXPECT_NEAR(Time::Delta(), 1 / 60.f, 1e-6f);
}
