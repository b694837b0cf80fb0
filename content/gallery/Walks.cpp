// One person after another goes, turns, stops, runs and stands about on a floor with lines: to judge gaits by.
#include "content/figures/People.h"
#include "content/figures/Person.h"
#include "content/figures/clips/Standing.h"
#include "content/gallery/Gallery.h"
#include "content/people/Stride.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"

namespace content {
namespace {

using engine::NewObject;

// One graph serves all three walkers. Its only state ignores the clip's time and asks the Stride
// on the animator's own object for the pose, so an object with this graph must carry a Stride.
std::shared_ptr<const engine::StateGraph> LiveBody() {
    static const auto graph = std::make_shared<engine::StateGraph>(engine::StateGraph{
        .Layers = {{.Name = "Body", .States = {{"Live", engine::Clip(1, [](float, const engine::Animator& figure) {
                                                    return figure.Object()->Get<Stride>()->Pose();
                                                })}}}}});
    return graph;
}

// What is wished from a moment on, until the next act takes over. Way is a velocity for somebody
// of pace 1.32 and is scaled for others.
struct Act {
    float From;
    Vec2 Way;
    Habit Hands = Habit::None;
    float Haste = 0;
};
// Must stay sorted by From, since the last act that has begun wins. The first begins at 0, so
// there is always one in force, and after 21 s they stand for good.
constexpr Act Acts[] = {{0, {0, 0}},
                        {0.5f, {1.4f, 0}},
                        {4, {0, 0}},
                        {5.5f, {0, -1.3f}},
                        {7.5f, {0, 1.3f}},
                        {10, {0, 0}},
                        {11, {4.2f, 0}, Habit::None, 1},
                        {14, {0, 0}, Habit::None, 1},
                        {16, {-2.9f, 0}},
                        {21, {0, 0}}};

class Walker : public engine::Component {
public:
    Ref<engine::Camera> Camera;
    bool Follows = false;

private:
    void OnStarted() override {
        _feet[0] = Object()->Get<engine::Animator>()->Bone(engine::HumanBone::RightToes);
        _feet[1] = Object()->Get<engine::Animator>()->Bone(engine::HumanBone::LeftToes);
        // Reading the value also resets it, so each reading gives the worst slide since the one
        // before.
        if (Follows) engine::Watch::Add("slides", this, [this] { return std::exchange(_slid, 0.f); });
    }
    void OnFrame() override {
        Stride& stride = *Object()->Get<Stride>();
        const float now = float(engine::Time::Now());
        // Runs through without a break and lets later acts overwrite earlier ones: at 6 s the
        // first four have begun, and the one from 5.5 s remains. A walker of pace 1.65 turns a way
        // of 1.4 into 1.75, because 1.65 / 1.32 is 1.25.
        for (const Act& act : Acts)
            if (now >= act.From)
                stride.Way = act.Way * (stride.Bearing.Pace / 1.32f), stride.Hands = act.Hands,
                stride.Haste = act.Haste;
        // Comes after the wishes are set, so a new act takes effect in the same frame.
        stride.Advance(engine::Time::Delta());
    }
    void OnLateFrame() override {
        for (const int side : {0, 1}) {  // a toe joint near the ground that moves is a foot that slides
            const Vec3 at = _feet[side]->Position();
            // Both the last and the present height must be below this, so a foot just landing or
            // lifting is not counted. Only the level movement is measured, in metres per frame and
            // not per second.
            const float low = 0.032f;
            if (at.y < low && _were[side].y < low)
                _slid = std::max(_slid, glm::length(Vec2(at.x - _were[side].x, at.z - _were[side].z)));
            // Remembered for raised feet as well, or the next landing would be measured from an
            // old place.
            _were[side] = at;
        }
        // Each walker measures its feet, but the three share one camera, so only one of them may
        // move it.
        if (!Follows) return;
        const Vec3 at = Object()->Position();
        Camera->Object()->SetPosition(at + Vec3(0, 1.25f, -6));
        Camera->Object()->LookAt(at + Vec3(0, 0.88f, 0));
    }

    Ref<SceneObject> _feet[2];
    Vec3 _were[2]{};
    float _slid = 0;
};

engine::Routine Build() {
    const Ref<engine::Light> sun = NewObject("sun")->Add<engine::Light>();
    sun->Color = {1.9f, 1.76f, 1.55f};
    sun->Object()->SetRotation(engine::LookRotation({-0.55f, -0.85f, 0.62f}));

    const auto show = NewObject("camera")->Add<engine::Camera>();
    show->IsMain = true;
    show->FieldOfView = 24;
    show->Clear = engine::Camera::Ground::Color;
    show->Background = Color::Hex(0xa8c6e8);

    // Only the upper face is made, at the height of high; the lower corner counts just for its x
    // and z.
    const auto slab = [](Vec3 low, Vec3 high, uint32_t colour) {
        engine::MeshData mesh;
        mesh.Positions = {
            {low.x, high.y, low.z}, {low.x, high.y, high.z}, {high.x, high.y, high.z}, {high.x, high.y, low.z}};
        mesh.Corners = {0, 1, 2, 0, 2, 3};
        const auto floor = NewObject("floor")->Add<engine::MeshRenderer>();
        floor->Mesh = engine::Mesh::Create(mesh);
        floor->Materials = {engine::Material::Create("Surface")};
        floor->Materials[0]->Set("Tint", Color::Hex(colour));
    };
    slab({-40, 0, -40}, {60, 0, 40}, 0xc8c4bc);
    // Lines a metre apart and 6 cm wide, raised 2 mm so that they do not flicker against the
    // floor.
    for (int i = -20; i < 40; i++) slab({i - 0.03f, 0, -40}, {i + 0.03f, 0.002f, 40}, 0x9a9690);
    for (int i = -20; i < 20; i++) slab({-40, 0, i - 0.03f}, {60, 0.002f, i + 0.03f}, 0x9a9690);

    const std::vector<Look> town = Townspeople();
    // A fixed seed gives the same three bearings on each run, so gaits can be compared before and
    // after a change.
    engine::RandomSource random(7);
    for (int i = 0; i < 3; i++) {
        // Takes the looks 0, 1 and 4, so the town must have at least five.
        const Look& look = town[i == 0 ? 0 : i == 1 ? 1 : 4];
        const Person person = Embody(NewObject("walker"), look);
        // The Stride goes on before the graph and the Walker, which both fetch it from this
        // object.
        const auto stride = person.Object->Add<Stride>();
        stride->Bearing = Bearing::Random(random, look.Build.Female, look.Build.Fat, look.Face.Age);
        stride->Put({0, 0, i * 1.6f}, 90);
        person.Animator->Graph = LiveBody();
        const auto walker = person.Object->Add<Walker>();
        walker->Camera = show;
        walker->Follows = i == 0;
    }
    co_return;
}

const GalleryScene Added{"Walks", Build};

}  // namespace
}  // namespace content
