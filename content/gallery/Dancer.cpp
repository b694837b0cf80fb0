// A tube of cloth that dances: it bends with a chain of bones and swells by a blend shape. A second camera films it
// from above for the screen beside it; a ball mirrors both, and lamps go round.
#include "content/gallery/Gallery.h"
#include "content/gallery/Toys.h"
#include "content/modelling/Masonry.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/SkinnedMeshRenderer.h"

#include <cmath>

namespace content {

namespace {

using namespace engine;

// The 33 rings bound 32 bands of cloth, and the 8 joints leave 7 gaps of about 0.86 m. The mesh,
// its bind poses and the bones in Build all rest on these numbers and on Height, so they must
// change together.
constexpr int Joints = 8, Rings = 33, Sides = 20;
constexpr float Height = 6, Radius = 0.55f;
constexpr Color Stripes[] = {Color::Hex(0xE05C42), Color::Hex(0xF2B238), Color::Hex(0x21858F), Color::Hex(0xF5F0E0)};

// Builds the cloth ring by ring from the foot up. Positions, Colors, Weights and the moves of the
// blend shape are pushed once per vertex in the same order, since they belong together by index.
MeshData Tube() {
    MeshData tube;
    BlendShape belly{"belly", {}, {}};
    for (int ring = 0; ring < Rings; ++ring)
        for (int side = 0; side < Sides; ++side) {
            const float up = float(ring) / (Rings - 1), angle = 2 * Pi * float(side) / Sides;
            const Vec3 out(std::cos(angle), 0, std::sin(angle));
            // The top ring is drawn in to 0.7 of the radius, about 0.39 m. Both ends stay open.
            tube.Positions.push_back(out * Radius * (up < 1 ? 1.f : 0.7f) + Up * (up * Height));
            // Four rings share a colour, and with four colours the pattern starts again at ring
            // 16.
            tube.Colors.push_back(Stripes[ring / 4 % 4]);
            // Each vertex hangs between the joint below it and the one above. Ring 10 has up =
            // 0.3125 and joint = 2.1875, so bone 2 gets 0.8125 and bone 3 gets 0.1875; the two
            // shares add up to 1.
            const float joint = up * (Joints - 1), share = joint - std::floor(joint);
            // At the top ring joint is exactly 7 and there is no bone 8, so the upper index is
            // held at 7, with a share of 0.
            const auto below = uint16_t(joint), above = uint16_t(std::min(int(joint) + 1, Joints - 1));
            tube.Weights.push_back({{below, above}, {1 - share, share}});
            // Pushes outwards along a bell curve that is widest, 0.7 m, at 45% of the height. At
            // both ends it has fallen below a millimetre, so foot and rim keep their shape.
            belly.Moves.push_back(out * (0.7f * std::exp(-std::pow((up - 0.45f) * 6, 2.f))));
        }
    for (int ring = 0; ring + 1 < Rings; ++ring)
        for (int side = 0; side < Sides; ++side) {
            // The remainder joins the last side to the first: side 19 takes side 20 as its
            // neighbour, which is 0 again. No seam of doubled vertices is needed.
            const auto at = [&](int r, int s) { return uint32_t(r * Sides + s % Sides); };
            tube.AddTriangle(at(ring, side), at(ring + 1, side), at(ring + 1, side + 1));
            tube.AddTriangle(at(ring, side), at(ring + 1, side + 1), at(ring, side + 1));
        }
    tube.BlendShapes = {belly};
    // A bind pose undoes the rest pose of its joint, hence the minus: joint 3 rests about 2.57 m
    // up and its matrix moves down by as much. Build stacks the bones at the same spacing, so the
    // unbent tube comes out as modelled.
    for (int joint = 0; joint < Joints; ++joint)
        tube.BindPoses.push_back(ToMatrix({{0, -Height * float(joint) / (Joints - 1), 0}, NoRotation}));
    return tube;
}

/// Shows what the probe beside it sees.
class Mirror : public Component {
    // Needs a renderer with a material and a probe on the same object. The texture is handed over
    // anew each frame, so the material follows whichever one the probe gives out.
    void OnLateFrame() override {
        Object()->Get<MeshRenderer>()->Materials[0]->Set("Reflection", Object()->Get<ReflectionProbe>()->Texture());
    }
};

class Dance : public Component {
public:
    Ref<SkinnedMeshRenderer> Tube;
    std::vector<Ref<SceneObject>> Lamps;

private:
    void OnFrame() override {
        const float t = float(Time::Now());
        // Starts at 1, so the lowest bone keeps still and the tube stays on its foot. The turns
        // are local and each bone hangs on the one below, so the bends add up towards the top.
        for (size_t i = 1; i < Tube->Bones.size(); ++i) {
            // Each bone is 0.8 behind the one below, which makes the bend run upwards as a wave,
            // at 3 / 0.8 = 3.75 bones a second.
            const float phase = t * 3 - float(i) * 0.8f;
            Tube->Bones[i]->SetLocalRotation(FromEuler(14 * std::sin(phase), 0, 11 * std::sin(phase * 0.7f + 1)));
        }
        // Swings between 0 and 120 and does not go below 0, so the belly swells but is not drawn
        // inwards.
        Tube->SetBlendWeight(0, 60 + 60 * std::sin(t * 2));
        for (size_t i = 0; i < Lamps.size(); ++i) {
            // Spreads the lamps evenly, 120 degrees apart for three of them; a round takes about
            // 7.9 s.
            const float angle = t * 0.8f + float(i) * 2 * Pi / float(Lamps.size());
            Lamps[i]->SetPosition({std::cos(angle) * 3, 1.2f, std::sin(angle) * 3});
        }
    }
};

// The material is shared, not copied: whoever wants to change it for one object passes a Copy, as
// Build does for the mirror and the screen.
Ref<MeshRenderer> Add(std::string name, MeshData data, std::shared_ptr<Material> material, Vec3 place = Vec3(0)) {
    const auto renderer = NewObject(std::move(name))->Add<MeshRenderer>();
    renderer->Object()->SetPosition(place);
    renderer->Mesh = Mesh::Create(std::move(data));
    renderer->Materials = {std::move(material)};
    return renderer;
}

// The place is set before LookAt, because the direction depends on where the camera stands. The
// caller decides which camera is the main one.
Ref<Camera> AddCamera(std::string name, Vec3 place, Vec3 target) {
    const auto camera = NewObject(std::move(name))->Add<Camera>();
    camera->Object()->SetPosition(place);
    camera->Object()->LookAt(target);
    camera->Background = Color(0.03f, 0.06f, 0.14f);
    return camera;
}

Routine Build() {
    AddSky(17.1f);
    const auto surface = Material::Create("Surface");

    Masonry floor;
    floor.Block({-14, -0.5f, -14}, {14, 0, 14}, {Color::Hex(0xCCC4B8)});
    Add("floor", std::move(floor.Mesh), surface);

    const auto dance = NewObject("dancer")->Add<Dance>();
    dance->Tube = dance->Object()->Add<SkinnedMeshRenderer>();
    dance->Tube->Mesh = Mesh::Create(Tube(), "tube");
    // A copy, so that TwoSided does not reach the floor, which uses the surface itself. Through
    // the open ends one sees the inside of the cloth, which needs both sides drawn.
    dance->Tube->Materials = {surface->Copy()};
    dance->Tube->Materials[0]->TwoSided = true;
    // The parent of the next bone. Each pass hangs a bone on the one before, with joint 0 at the
    // dancer's own place, and the order in Bones is the one the weights count by.
    Ref<SceneObject> below = dance->Object();
    for (int joint = 0; joint < Joints; ++joint) {
        const Ref<SceneObject> bone = NewObject("joint " + std::to_string(joint), below);
        if (joint > 0) bone->SetLocalPosition({0, Height / (Joints - 1), 0});
        dance->Tube->Bones.push_back(bone);
        below = bone;
    }
    for (const Color color : {Color(1.6f, 0.5f, 0.1f), Color(0.2f, 0.7f, 1.6f), Color(0.5f, 1.4f, 0.3f)}) {
        const auto lamp = NewObject("lamp")->Add<Light>();
        lamp->Kind = Light::Shape::Point;
        lamp->Color = color;
        lamp->Range = 4;
        dance->Lamps.push_back(lamp->Object());
    }

    const auto chrome = surface->Copy();
    chrome->SetKeyword("SHINY", true);
    chrome->Set("Shine", 0.75f);
    const auto mirror = Add("mirror", BallMesh(1.1f), chrome, {-3.4f, 1.1f, 1});
    const auto probe = mirror->Object()->Add<ReflectionProbe>();
    probe->Interval = 0.1f;
    // The ball is alone on layer 5 here and the probe sees every layer but that one. Otherwise the
    // probe, which sits on the ball, would have the ball itself in its view.
    mirror->Object()->SetLayer(5);
    probe->Layers = ~(1u << 5);
    mirror->Object()->Add<Mirror>();

    const auto film = AddCamera("film camera", {0.5f, 11, -2}, {0, 2, 0});
    // The picture is 16 to 9 like the screen of 6.4 by 3.6 m, so it is not stretched.
    film->Target = RenderTarget::Create(480, 270);
    film->DrawOrder = -1;
    MeshData screen;
    // The origin lies in the middle of the lower edge, so the place given below sets how high the
    // screen hangs and its turn goes about its middle.
    screen.Positions = {{-3.2f, 0, 0}, {-3.2f, 3.6f, 0}, {3.2f, 3.6f, 0}, {3.2f, 0, 0}};
    screen.Uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    screen.Corners = {0, 1, 2, 0, 2, 3};
    const auto picture = surface->Copy();
    picture->Set("Picture", film->Target);
    picture->Set("Glow", 1.f);
    Add("screen", std::move(screen), picture, {5.2f, 1, 3})->Object()->SetEulerAngles({0, 25, 0});

    AddCamera("camera", {-0.6f, 3.2f, -10}, {1, 2.9f, 0})->IsMain = true;
    // Nothing here waits, but a function without any co_ word would not be a coroutine and would
    // have to return a Routine itself.
    co_return;
}

const GalleryScene Added{"Dancer", Build};

}  // namespace
}  // namespace content
