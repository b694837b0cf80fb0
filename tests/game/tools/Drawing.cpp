// What developers draw into the world, and the data that tells a panel how to show settings.
#include "engine/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/render/MeshRenderer.h"
#include "game/tools/authoring/AnimFixerData.h"
#include "game/tools/authoring/FieldAttributes.h"
#include "game/tools/drawing/DebugLines.h"
#include "game/tools/drawing/GizmoUtility.h"
#include "game/tools/drawing/PathGizmos.h"

#include "tests/Near.h"

using namespace game;

static void Frame(double seconds = 1 / 60.) { engine::FrameLoop::Run(seconds); }

TEST(DebugLines, ShowInTheirFrameOrForTheirTime) {
    // A frame at the start lets lines without a duration from an earlier test expire.
    Frame();
    DebugLines::Draw(Vec3(0), Up);
    DebugLines::Draw(Vec3(0), Right, White, 0.1f);
    EXPECT_EQ(DebugLines::Shown().size(), 2);
    Frame();
    EXPECT_EQ(DebugLines::Shown().size(), 1);
    // Nine frames have then passed, 0.15 s, which is more than the 0.1 s of the second line.
    for (int i = 0; i < 8; ++i) Frame();
    EXPECT_TRUE(DebugLines::Shown().empty());
}

TEST(GizmoUtility, AnArrowBeginsAtItsPointAndEndsAtItsTip) {
    Frame();
    GizmoUtility::DrawWireArrowPoint(Vec3(0), Forward, 1.f);
    // Starts inside out, so that the first end sets both corners.
    Vec3 low(1e9f), high(-1e9f);
    for (const DebugLines::Segment& line : DebugLines::Shown())
        for (const Vec3 end : {line.From, line.To}) low = glm::min(low, end), high = glm::max(high, end);
    EXPECT_EQ(DebugLines::Shown().size(), 8);
    ExpectNear(low, {0, -1, 0});
    // The whole arrow lies in the plane x = 0, and its tip is 4 away for a size of 1.
    ExpectNear(high, {0, 1, 4});
    // Drawing may change the shared matrix but has to leave it as the identity.
    EXPECT_EQ(Gizmos::Matrix, Mat4(1));
}

TEST(GizmoUtility, AnUprightCylinderIsRound) {
    Frame();
    // Eight sides make 24 lines: two rings of 8 and 8 between them. An axis along Up is the
    // delicate one, because its cross product with Up is zero and gives no radius.
    GizmoUtility::DrawWireCylinder(Vec3(0), Up * 2.f, 0.5f, White, 8);
    EXPECT_EQ(DebugLines::Shown().size(), 24);
    for (const DebugLines::Segment& line : DebugLines::Shown())
        EXPECT_NEAR(glm::length(Vec2(line.From.x, line.From.z)), 0.5f, 1e-4f);
}

TEST(DebugText, OneWithoutDurationIsSeenAndGoes) {
    GizmoUtility::DebugText::DrawText(Up, "here");
    const Ref<GizmoUtility::DebugText> texts = GizmoUtility::DebugText::instance();
    EXPECT_EQ(texts->Strings.size(), 1);
    Frame();
    EXPECT_EQ(texts->Strings.size(), 1);
    // The text outlives its first frame but is gone after another quarter of a second.
    for (int i = 0; i < 15; ++i) Frame();
    EXPECT_TRUE(texts->Strings.empty());
    DestroyNow(texts->Object());
}

TEST(MeshPathExtractor, ABoxStandsOnFourEdgesAndADiagonal) {
    MeshData box;  // each face has corners of its own
    for (int axis = 0; axis < 3; ++axis)
        for (const float side : {-1.f, 1.f}) {
            const auto first = uint32_t(box.VertexCount());
            // The second and fourth corners swap with the side, so that opposite faces wind in
            // opposite directions and both look outward.
            for (const Vec2 corner : {Vec2(-1), Vec2(-side, side), Vec2(1), Vec2(side, -side)}) {
                Vec3 place(side);
                place[(axis + 1) % 3] = corner.x;
                place[(axis + 2) % 3] = corner.y;
                box.Positions.push_back(place);
            }
            box.AddTriangle(first, first + 1, first + 2);
            box.AddTriangle(first, first + 2, first + 3);
        }
    const Ref<SceneObject> object = NewObject("box");
    object->Add<MeshRenderer>()->Mesh = Mesh::Create(box);
    const Ref<MeshPathExtractor> path = object->Add<MeshPathExtractor>();
    Frame();
    // Equal places have to be joined although each face has its own vertices. One face then gives
    // its four edges and the diagonal that its two triangles share, 5 in all.
    EXPECT_EQ(path->extractedPathSegments.size(), 5);
    DestroyNow(object);
}

TEST(Authoring, DataKeepsToItsLimits) {
    // Steps below 1 are raised to 1.
    for (const int step : {0, -3, 1}) EXPECT_EQ(IntStepperAttribute(0, 10, step).step, 1);
    EXPECT_EQ(IntStepperAttribute(0, 10, 5).step, 5);
    for (const size_t joints : {21, 22, 23}) {
        AnimFixerData data(std::vector<Vec3>(joints, Up));
        std::vector<Vec3> copy = data.CloneAdditives();
        // Exactly 22 joints are accepted. Any other number is replaced by 22 zeros, not cut or
        // filled up.
        EXPECT_EQ(copy, std::vector<Vec3>(22, joints == 22 ? Up : Vec3(0)));
        // The clone is a copy: changing it must not reach the data.
        copy[0] = Right;
        EXPECT_NE(data.Additives()[0], Right);
    }
}
