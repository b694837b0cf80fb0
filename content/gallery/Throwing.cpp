// A drone circles over the square, and somebody throws stones after it. A marker follows it to the edge of the screen,
// and a list of the throws grows, fades and comes back.
#include "content/city/CityScene.h"
#include "content/gallery/Gallery.h"
#include "content/interface/Panel.h"
#include "content/modelling/Masonry.h"
#include "content/sky/Sky.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/motion/Drone.h"
#include "game/foundation/motion/RoutineUtils.h"

namespace content {

using namespace engine;

namespace {

// Round circles the drone around this point and Build stands the camera five units above it, so
// the throws pass overhead.
constexpr Vec3 Square{75, 0, -75};
constexpr float EdgeMargin = 70;  ///< Pixels.

// Gives the new object a mesh and a material of its own. The form is only read, so one form can
// serve for many objects, as it does in Throw.
Ref<SceneObject> Thing(const char* name, const Masonry& form, Ref<SceneObject> parent = nullptr) {
    const Ref<SceneObject> thing = NewObject(name, parent);
    const auto renderer = thing->Add<MeshRenderer>();
    renderer->Mesh = Mesh::Create(form.Mesh, name);
    renderer->Materials = {Material::Create("Thing")};
    return thing;
}

/// Stays over its target, or at the edge of the screen where the way to it leaves the window.
class Pointer : public Component {
public:
    Ref<Transform> Target;
    Ref<SceneObject> Arrow;

private:
    // Works in the late frame because Round moves the drone and turns the camera in OnFrame; any
    // earlier, the marker could trail a frame behind.
    void OnLateFrame() override {
        const Ref<Camera> camera = Camera::Main();
        const Vec3 center(camera->PixelSize() / 2.f, 0);
        // Aims one unit above the drone's origin.
        const Vec3 seen = camera->WorldToScreen(Target->Position() + Up);
        const bool isInside = game::GameUtils::IsInsideCamera(seen, EdgeMargin);
        Arrow->SetActive(!isInside);
        // The z of the screen point is dropped, since the marker has to stay in the plane of the
        // canvas.
        if (isInside) return Object()->SetPosition({seen.x, seen.y, 0});

        // The last argument is half the window less the margin: with 1920 by 1080 pixels the
        // center is 960, 540 and the marker keeps within 890, 470 of it.
        const auto arrow = game::GameUtils::GetArrowIndicatorPositionAndAngle(seen, center, Vec2(center) - EdgeMargin);
        Object()->SetPosition(arrow.Position);
        // Turning the arrow's group alone leaves the icon in the middle of the marker upright.
        Arrow->SetLocalEulerAngles({0, 0, Degrees(arrow.Angle)});
    }
};

class Thrower : public Component {
public:
    Ref<Transform> Hand, Target;
    Ref<RectTransform> List;
    Ref<CanvasGroup> Shown;

private:
    // The two routines run side by side, so throws go on and lines are added even while the list
    // is faded out.
    void OnStarted() override {
        StartRoutine(Throw());
        StartRoutine(ShowAndHide());
    }

    Routine Throw() {
        Masonry form;
        form.Ball(Vec3(0), Vec3(0.5f), {.Color = Color::Hex(0xF2B238)}, 3);
        for (int count = 1;; ++count) {
            // The wait comes first, so nothing flies at once. With a throw every 0.8 seconds and
            // two seconds of life, up to three stones exist together.
            co_await Seconds(0.8);
            const Ref<SceneObject> stone = Thing("stone", form);
            const Vec3 from = Hand->Position();
            // The target goes in as an object and its getter, not as a fixed position, so that the
            // arc can ask again where the circling drone is.
            StartRoutine(
                game::RoutineUtils::ThrowInArc(stone, from, {Target.Raw(), &Transform::Position}, 1.5f, 22, true));
            Destroy(stone, 2);
            Report(count, Distance(from, Target->Position()));
        }
    }

    // Adds a line for the throw, with the distance rounded to whole meters, and drops the oldest
    // line once there are too many.
    void Report(int count, float distance) {
        constexpr size_t MostLines = 6;
        Panel(List->Object())
            .Text("Throw", {C, 0, 0, Fit, 40}, Concat("Throw ", count, ": ", RoundToInt(distance), " m"), type::Body);
        // The seventh line pushes out the first. It must go at once: a delayed removal would leave
        // it among the children when the layouts are refreshed below.
        if (const auto lines = List->Object()->Children(); lines.size() > MostLines) DestroyNow(lines.front());
        game::GameUtils::RefreshAllLayouts(List);
    }

    Routine ShowAndHide() {
        while (true) {
            co_await RealSeconds(4);
            // Each fade is awaited before the next begins, so the two never pull at the same
            // canvas group together.
            co_await game::GameUtils::CanvasFaderCoroutine(Shown, true, 2);
            co_await game::GameUtils::CanvasFaderCoroutine(Shown, false, 2);
        }
    }
};

/// Carries the drone around the square and looks about.
class Round : public Component {
public:
    Ref<Transform> Drone, Eye;

private:
    void OnFrame() override {
        const float time = float(Time::Now());
        // At 40 degrees a second a round takes nine seconds, 24 units out and 14 up. The heading
        // runs 90 degrees ahead of the place on the circle, so the drone faces along its path.
        Drone->SetPose({Square + FromEuler(0, time * 40, 0) * Vec3(0, 14, 24), FromEuler(0, time * 40 + 90, 0)});
        // Pitch swings between -10 and 2 degrees while the view turns against the drone's round,
        // so the drone keeps leaving the picture and the arrow gets its turn.
        Eye->SetEulerAngles({-4 + 6 * std::sin(time * 0.5f), time * -14, 0});
    }
};

Ref<SceneObject> MakeDrone() {
    const Ref<SceneObject> place = NewObject("drone");
    const Facing hull{.Color = Color::Hex(0x385C8F)}, light{.Color = Color::Hex(0xEDCCA8)};
    Masonry form;
    form.Ball(Vec3(0), {1.1f, 0.5f, 1.3f}, hull, 1, 0);
    for (const float x : {-1.0f, 1.0f})
        for (const float z : {-1.0f, 1.0f}) form.Drum({x * 1.4f, 0.1f, z * 1.4f}, 0.7f, 0.7f, 0.12f, 10, light);
    // The body is a child of the place: Round sets the pose of the place every frame and would
    // overwrite the hover if both worked on one object.
    const Ref<SceneObject> body = Thing("body", form, place);
    body->StartRoutine(game::Drone::TweenHover(body, 0.5f, 2));
    return place;
}

Routine Build() {
    AddSky(15);
    co_await AddCity();
    const Ref<Camera> camera = NewObject("camera")->Add<Camera>();
    // Pointer asks for the main camera in each late frame without a check for null, so there must
    // be one.
    camera->IsMain = true;
    camera->Object()->SetPosition(Square + Vec3(0, 5, 0));

    const Ref<Round> round = NewObject("round")->Add<Round>();
    round->Drone = MakeDrone();
    round->Eye = camera->Object();

    const Panel screen = Panel::Screen("Screen", 0);
    const Panel list =
        screen.Column("Throws", {TL, 60, 60, Fit, Fit}, {.Padding = {36, 36, 20, 20}, .Spacing = 4, .Across = 0});
    list.Add<Plate>()->Color = Glass;
    const Ref<Thrower> thrower = NewObject("thrower")->Add<Thrower>();
    // As a child of the camera the hand turns with the view, and stones start low on its right
    // wherever it looks.
    thrower->Hand = NewObject("hand", camera->Object());
    thrower->Hand->SetLocalPosition({1.5f, -1.5f, 5});
    thrower->Target = round->Drone;
    thrower->List = list.Rect();
    thrower->Shown = list.Add<CanvasGroup>();

    const Panel marker = screen.Group("Marker", {C, 0, 0, 56, 56});
    // This group has no size and sits in the marker's middle, with the arrow 44 off its center, so
    // turning the group swings the arrow around the marker.
    const Panel direction = marker.Group("Direction", {C, 0, 0, 0, 0});
    direction.Icon("Arrow", {C, 0, -44, 26, 26}, "arrow", Gold, 3);
    marker.Plate("Back", {C, 0, 0, 52, 52}, Gold);
    marker.Icon("Icon", {C, 0, 0, 36, 36}, "target", Ink);
    const Ref<Pointer> pointer = marker.Add<Pointer>();
    pointer->Target = round->Drone;
    pointer->Arrow = direction.Object();
    co_return;
}

const GalleryScene Added{"Throwing", Build};

}  // namespace
}  // namespace content
