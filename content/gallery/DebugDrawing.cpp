// Lines and texts for those who build the game: each shape of `GizmoUtility` once, with its name.
#include "content/gallery/Backdrop.h"
#include "content/gallery/Gallery.h"
#include "content/gallery/Toys.h"
#include "content/interface/Palette.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/render/Light.h"
#include "game/tools/drawing/DebugLines.h"
#include "game/tools/drawing/GizmoUtility.h"
#include "game/tools/drawing/PathGizmos.h"

namespace content {

using namespace engine;
using game::GizmoUtility, game::Gizmos;

namespace {

constexpr Color Green = Color::Hex(0x6CE08A), Blue = Color::Hex(0x6FB7FF);

// Name is both the label and the name of the function shown. Draw is a plain function pointer, so
// the lambdas in the table must not capture anything; all they get is the point on the ground
// where their shape belongs.
struct Shape {
    const char* Name;
    void (*Draw)(Vec3 foot);
};
// The order here is the order on the ground, filled row by row. A new entry needs no other change,
// as the table is walked by its size.
constexpr Shape Shapes[] =
    {
        {"DrawParabolaLerp", [](Vec3 p) { GizmoUtility::DrawParabolaLerp(p - Right, p + Right, 1.6f, Gold); }},
        {"DrawWireArrow",
         [](Vec3 p) {
    // This call is given no colour, so the shared Gizmos::Color is set before it. The other
    // entries pass theirs along.
    Gizmos::Color = Magenta;
    GizmoUtility::DrawWireArrow(p + Up, LookRotation({1, 0.3f, -0.5f}), 0.45f, true);
         }},
        {"DrawWireArrowDebugPoint", [](Vec3 p) { GizmoUtility::DrawWireArrowDebugPoint(p, Up, 0.4f, true, Green); }},
        {"DrawWireDisc", [](Vec3 p) { GizmoUtility::DrawWireDisc(p + Up * 0.1f, Up, 0.8f, Gold, 24); }},
        {"DrawWireCapsule",
         [](Vec3 p) { GizmoUtility::DrawWireCapsule(p + Up * 0.4f, p + Up * 1.4f, 0.4f, Green, 12); }},
        {"DrawCapsuleCast",
         [](Vec3 p) {
    // Starts 0.6 m left of the foot and sweeps 1.2 m to the right, so that the cast as a whole is
    // centred over its label.
    GizmoUtility::DrawCapsuleCast(p + Vec3(-0.6f, 0.3f, 0), p + Vec3(-0.6f, 1, 0), Vec3(1.2f, 0, 0), 0.3f, Blue, 8);
         }},
                {"DrawWireCylinder", [](Vec3 p) { GizmoUtility::DrawWireCylinder(p, p + Up * 1.5f, 0.5f, Magenta); }},
                {"DrawWireSphere", [](Vec3 p) { GizmoUtility::DrawWireSphere(p + Up * 0.7f, 0.7f, Gold); }},
                {"DrawBoxCast",
                 [](Vec3 p) {
    GizmoUtility::DrawBoxCast(p + Vec3(-0.6f, 0.4f, 0), Vec3(0.3f), Vec3(1, 0.5f, 0), AngleAxis(30, Up), 1.3f, Blue);
                 }},
    {"DrawLineWithSphere",
     [](Vec3 p) { GizmoUtility::DrawLineWithSphere(p - Right, p + Vec3(0.6f, 1, 0), 0.3f, Green); }},
    };

class ShapeTable : public Component {
    // The shapes are drawn again each frame; nothing is kept between frames.
    void OnLateFrame() override {
        constexpr int Columns = 5;
        constexpr Vec2 Apart{5, 5};  // metres
        for (int i = 0; i < int(std::size(Shapes)); ++i) {
            // Columns run from -2 to 2 about the middle, and the division by Columns is of whole
            // numbers, which gives the row. Entry 7 is in column 2 of row 1, so its foot is at x =
            // 0, z = 1 + 5 = 6.
            const Vec3 foot(float(i % Columns - Columns / 2) * Apart.x, 0, 1 + float(i / Columns) * Apart.y);
            Shapes[i].Draw(foot);
            GizmoUtility::DebugText::DrawText(foot - Up * 0.3f, Shapes[i].Name);
        }
    }
};

/// What code may want to know of something that moves: where it has its feet, where it goes, a number.
class Runner : public Component {
    void OnFrame() override {
        // 40 degrees a second, so a round of the circle takes 9 s.
        const float turn = float(Time::Now()) * 40;
        // The circle has a radius of 1 m about (0, 0.5, -3). The extra 90 degrees turn the runner
        // along the circle instead of away from its centre: at turn 0 he is at the far side and
        // faces +x, which is where he moves next.
        Object()->SetPose({Vec3(0, 0.5f, -3) + AngleAxis(turn, Up) * Vec3(0, 0, 1), AngleAxis(turn + 90, Up)});
    }
    // Drawn after OnFrame has moved the runner, so that arrow and number belong to the pose of
    // this frame and do not trail behind it.
    void OnLateFrame() override {
        GizmoUtility::DrawWireArrowDebugPoint(Object()->Position(), Object()->Forward(), 0.5f, true, Gold);
        GizmoUtility::DebugText::DrawText(Object()->Position() + Up * 1.2f,
                                          Concat("heading ", RoundToInt(Object()->EulerAngles().y)), Ink, Gold);
    }
};

Routine Build() {
    const Ref<Light> sun = NewObject("sun")->Add<Light>();
    sun->Object()->SetEulerAngles({50, -30, 0});
    const Ref<Camera> camera = PutCamera("camera", {0, 7, -9}, 0, 33);
    camera->IsMain = true;
    camera->Clear = Camera::Ground::Color;
    camera->Background = Slate;
    NewObject("shapes")->Add<ShapeTable>();

    const Ref<SceneObject> runner = NewObject("runner");
    Show(runner, BoxMesh(Vec3(1)), Color::Hex(0x8f9196));
    runner->Add<Runner>();
    runner->Add<game::MeshPathExtractor>();
    // The points are joined in the order given, from left to right. The way bends towards the
    // camera to pass in front of the runner's circle, which reaches to z = -4.
    NewObject("way")->Add<game::NavMeshPathContainer>()->pathPoints = {{-6, 0, -1},   {-4, 0, -2}, {-3, 0, -4},
                                                                       {2, 0, -4.5f}, {3, 0, -2},  {6, 0, -1.5f}};
    // Makes this a coroutine although nothing in it waits.
    co_return;
}

const GalleryScene Added{"DebugDrawing", Build};

}  // namespace
}  // namespace content
