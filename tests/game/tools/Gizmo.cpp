/*
 * Drags the handles of a transform gizmo with a simulated finger and checks how the target moves,
 * turns and scales, and which events are told. The fixture projects points in the world onto the
 * screen and feeds them as touches, one frame each, so the gizmo goes through its usual input. The
 * journal collects the events in their order. The geometry behind it, rays against planes and
 * segments, is tested by itself.
 */
#include "game/tools/gizmo/GizmoGeometry.h"
#include "game/tools/gizmo/Tavro_Transform_Gizmo.h"

#include "engine/input/Input.h"
#include "tests/Journal.h"
#include "tests/Near.h"

using namespace game;

namespace {

/// A camera looks along z at a thing 10 m away; one finger takes hold of the handles.
class Gizmo : public testing::Test {
protected:
    static constexpr Vec3 Start{1, 2, 10};

    void SetUp() override {
        // Touches and keys are shared by all tests, so a finger or a Control key left down would
        // reach the next one.
        InputFeed::Reset();
        const Ref<Camera> camera = NewObject("camera")->Add<Camera>();
        camera->Object()->SetPosition({1, 2, 0});
        Tool = camera->Object()->Add<Tavro_Transform_Gizmo>();
        Tool->target = Thing = NewObject("thing");
        Thing->SetPosition(Start);
        Tool->onTransformGizmoBegin.Add(Tool.Raw(), [] { Note("begin"); });
        Tool->onTransformGizmoEnd.Add(Tool.Raw(), [] { Note("end"); });
        Tool->onTransformGizmoEndValid.Add(Tool.Raw(), [] { Note("changed"); });
        RunFrames(1);
    }
    void TearDown() override { InputFeed::Reset(); }

    /// Metres from where the thing began, in the plane that faces the camera.
    void Press(Vec3 at) { Touch(InputFeed::TouchDown, at); }
    void Pull(Vec3 to) { Touch(InputFeed::TouchMove, to); }
    void Release() {
        InputFeed::TouchUp(0);
        RunFrames(2);
    }
    // Points count from Start and not from where the thing is now, so after a move a test has to
    // add the way already gone to hit a handle.
    void Touch(void (*feed)(int, Vec2), Vec3 at) {
        feed(0, Vec2(Tool->myCamera()->WorldToScreen(Start + at)));
        RunFrames(1);
    }

    Ref<Tavro_Transform_Gizmo> Tool;
    Ref<SceneObject> Thing;
};

constexpr Vec3 OnX{1.8f, 0, 0}, OnY{0, 1.8f, 0};  // on the lines of 2.5 m, off their tips

}  // namespace

TEST(GizmoMaths, MeetsPlanesAndLines) {
    const Vec3 from(0, 0, -2);
    // Neither the length of the normal nor the side it faces matters. Where there is no hit, the
    // result is zero, which a caller can't tell from a hit at the origin.
    ExpectNear(GizmoGeometry::LinePlaneIntersect(from, Forward, {5, 5, 3}, Forward * -7.f), {0, 0, 3});
    ExpectNear(GizmoGeometry::LinePlaneIntersect(from, Forward, {5, 5, -3}, Forward), Vec3(0));  // behind
    ExpectNear(GizmoGeometry::LinePlaneIntersect(from, Forward, {5, 5, 3}, Up), Vec3(0));        // along it

    const struct {
        Vec3 A, B, First, Second;
    } cases[] = {
        {{-1, 1, 0}, {3, 1, 0}, {0, 1, 0}, {0, 0, 0}},
        {{2, 1, 4}, {5, 1, 4}, {2, 1, 4}, {0, 0, 4}},     // the near end
        {{-5, 1, 4}, {-2, 1, 4}, {-2, 1, 4}, {0, 0, 4}},  // the far end
        {{1, 0, 4}, {1, 0, 9}, {1, 0, 4}, {0, 0, 4}},     // side by side
    };
    for (const auto& c : cases) {
        // The segment has ends, the line has none and its direction needn't have length 1. For a
        // segment from x = 2 to 5 the nearest place would be x = 0, so it stops at 2. If both are
        // parallel, the segment's first point is taken.
        const auto [first, second] = GizmoGeometry::ClosestPointsOnSegmentToLine(c.A, c.B, from, Forward * 3.f);
        ExpectNear(first, c.First);
        ExpectNear(second, c.Second);
    }
}

TEST_F(Gizmo, MovesAlongTheAxisThatIsHeld) {
    Press(OnX);
    EXPECT_EQ(Tool->translatingAxis(), Axis::X);
    // The 0.4 upward is dropped, because only the part along the held axis counts.
    Pull(OnX + Vec3(0.7f, 0.4f, 0));
    ExpectNear(Thing->Position(), Start + Vec3(0.7f, 0, 0), 1e-3f);
    Release();
    EXPECT_EQ(TakeJournal(), "begin, end, changed");

    Press(OnX + Vec3(0.7f, 0, 0));  // the handles came along
    Release();
    // Without a movement the drag still begins and ends, but "changed" isn't told.
    EXPECT_EQ(TakeJournal(), "begin, end");
    ExpectNear(Thing->Position(), Start + Vec3(0.7f, 0, 0), 1e-3f);
}

TEST_F(Gizmo, LeavesAxesAloneThatAreNotAllowed) {
    Tool->AllowX = false;
    Press(OnX);
    Pull(OnX + Right);
    Release();
    // A forbidden axis can't even be taken hold of, so no drag begins.
    EXPECT_EQ(TakeJournal(), "");
    ExpectNear(Thing->Position(), Start);
}

TEST_F(Gizmo, GoesInStepsWhileControlIsHeld) {
    InputFeed::Set(Control::LeftControl, 1);
    Press(OnY);
    // The way from the start of the drag is cut toward zero to steps of 0.25. So 0.2 stays at 0,
    // where rounding would give 0.25, and -0.3 gives -0.25, where rounding down would give -0.5.
    for (const auto& [way, moved] :
         {std::pair(0.1f, 0.f), {0.2f, 0.f}, {0.3f, 0.25f}, {0.45f, 0.25f}, {-0.3f, -0.25f}}) {
        Pull(OnY + Up * way);
        ExpectNear(Thing->Position(), Start + Up * moved, 1e-3f);
    }
}

TEST_F(Gizmo, EndsADragThatIsSwitchedOff) {
    Press(OnX);
    Pull(OnX + Right);
    // Switching off ends the drag at once with the usual events and keeps the place reached. The
    // finger is still down, but further pulls do nothing.
    Tool->SetEnabled(false);
    EXPECT_EQ(TakeJournal(), "begin, end, changed");
    EXPECT_FALSE(Tool->isTransforming());
    Pull(OnX + Right * 2.f);
    ExpectNear(Thing->Position(), Start + Right, 1e-3f);
    Release();

    Tool->SetEnabled(true);
    RunFrames(1);
    Press(OnX + Right);
    EXPECT_TRUE(Tool->isTransforming());
    DestroyNow(Thing);  // what is held may go, too
    RunFrames(1);
    EXPECT_FALSE(Tool->isTransforming());
}

TEST_F(Gizmo, TurnsAndScalesAsItIsPulled) {
    Tool->ChangeTransformType(TransformType::Scale);
    Thing->SetLocalScale({1, 2, 3});
    RunFrames(1);
    Press(Vec3(0));  // the box in the middle
    // The middle box adds the same amount to each axis: 0.5 m to the right turns {1, 2, 3} into
    // {1.5, 2.5, 3.5}. It doesn't multiply, which would give 3 for y.
    Pull(Right * 0.5f);
    ExpectNear(Thing->LocalScale(), {1.5f, 2.5f, 3.5f}, 1e-3f);
    Release();

    Tool->ChangeTransformType(TransformType::Rotate);
    RunFrames(1);
    Press(OnX);  // before it lies the circle round y, seen from its side
    EXPECT_EQ(Tool->translatingAxis(), Axis::Y);
    // One metre of pull turns the thing by 10 degrees.
    Pull(OnX + Right);
    EXPECT_NEAR(Angle(Thing->Rotation(), NoRotation), 10, 0.1f);
    // -Forward is the side that faces the camera, and after a pull to the right it must point to
    // the right.
    EXPECT_GT((Thing->Rotation() * -Forward).x, 0);  // its near side follows the finger
}
