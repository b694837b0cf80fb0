// Props with a life of their own: one spins, one bobs, one pulses, a sign swings. Crates burst apart over a floor with
// holes, each time with another barrel between them, and a mark stays on whatever is below it.
#include "content/gallery/Gallery.h"
#include "content/gallery/Toys.h"
#include "content/sky/Sky.h"
#include "engine/core/Routine.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/scenery/AlphaGradientQuad.h"
#include "game/foundation/scenery/AutoDestroy.h"
#include "game/foundation/scenery/AutoRotMove.h"
#include "game/foundation/scenery/ExplosionForceArray.h"
#include "game/foundation/scenery/PlaneHoleColliderAuthoring.h"
#include "game/foundation/scenery/RandomDestroy.h"
#include "game/foundation/scenery/RaySticker.h"

namespace content {

using namespace engine;
using namespace game;

namespace {

// Sets up a small stage for scenery components: a floor with holes, four movers, a hovering lamp
// with its mark, a haze, and a stack of crates that bursts over and over. The Put functions each
// build one exhibit and leave it to its components. The stack is different: MakeStack prepares a
// template, and Bursts makes a copy, sets it off and starts again with the next.
constexpr Color Floor = Color::Hex(0xB8BCC4), Wood = Color::Hex(0xC98B4B), Teal = Color::Hex(0x2E9C93),
                Brick = Color::Hex(0xD0573C), Sun = Color::Hex(0xFFC23D);

// The position is relative to the parent, or to the world if there is none. The box is only drawn;
// whoever needs a collider adds it.
Ref<SceneObject> Box(std::string name, Vec3 at, Vec3 size, Color color, Ref<SceneObject> parent = nullptr) {
    const Ref<SceneObject> box = NewObject(std::move(name), parent);
    box->SetLocalPosition(at);
    Show(box, BoxMesh(size), color);
    return box;
}

/// A floor that is drawn as its colliders are.
void PutFloor() {
    const Ref<PlaneHoleColliderAuthoring> floor = NewObject("floor")->Add<PlaneHoleColliderAuthoring>();
    floor->planeSize = {16, 12};
    floor->holes = {{{-4, 2}, {2.5f, 2.5f}}, {{4.5f, 0.5f}, {2, 4}}, {{0.5f, -3.5f}, {3, 1.5f}}};
    // Must come before the loop below, which reads the colliders made here.
    floor->GenerateColliders();
    MeshData mesh;
    // One box is added to the mesh for every collider, with the same size and centre, so the holes
    // seen are the holes things fall through.
    floor->generatedColliders->ForEach<BoxCollider>(
        [&](const Ref<BoxCollider>& box) { mesh.Append(BoxMesh(box->Size(), box->Center())); });
    Show(floor->Object(), std::move(mesh), Floor);
}

void PutMovers() {
    // Hands back the component and not the object, so that each mover can be set up right where it
    // is placed.
    const auto put = [](float x, Vec3 size, Color color) {
        return Box("mover", {x, 2.2f, 5.2f}, size, color)->Add<AutoRotMove>();
    };
    put(-6, {1.4f, 1.4f, 0.2f}, Sun)->Degree = {0, 90, 0};
    const Ref<AutoRotMove> bobbing = put(-2, Vec3(1), Teal), pulsing = put(2, Vec3(1), Brick),
                           swinging = put(6, {2, 1, 0.1f}, Sun);
    bobbing->move = {0, 1.5f, 0};
    bobbing->moveLength = {1, 1};
    pulsing->scale = Vec3(0.6f);
    pulsing->scaleLength = {0.5f, 1};
    swinging->axis = {0, 0, 30};
    swinging->rotateLength = {1, 2};
}

/// A stack that bursts, with one of three things in its middle.
Ref<SceneObject> MakeStack() {
    const Ref<SceneObject> stack = NewTemplate("stack");
    const Ref<ExplosionForceArray> blast = stack->Add<ExplosionForceArray>();
    blast->force = 7;
    // A change of velocity ignores mass, so the force of 7 acts as a speed.
    blast->forceMode = Push::VelocityChange;
    blast->addRandomTorque = true;
    blast->randomTorqueRange = {2, 6};
    // Three layers of four crates. Crate 7 stands at x = 0.8, z = 0.8 in the second layer, at
    // height 0.4 + 0.85 = 1.25. Crates are 0.8 wide and their centres 1.6 apart, which leaves a
    // shaft of 0.8 in the middle for the core of 0.6.
    for (int i = 0; i < 12; ++i) {
        const Ref<SceneObject> crate =
            Box("crate", Vec3(i % 2 ? 0.8f : -0.8f, 0.4f + 0.85f * float(i / 4), i / 2 % 2 ? 0.8f : -0.8f), Vec3(0.8f),
                Wood, stack);
        crate->Add<BoxCollider>()->SetSize(Vec3(0.8f));
        blast->rigidbodies.push_back(crate->Add<RigidBody>());
    }
    const Ref<RandomDestroy> core = stack->Add<RandomDestroy>();
    core->Key = "core of a stack";
    // All three cores stand in the same spot and carry the same weight of 1, as just one is meant
    // to remain in each copy.
    for (const Color color : {Sun, Teal, Brick})
        core->Options.push_back({Box("core", {0, 1.2f, 0}, {0.6f, 2.4f, 0.6f}, color, stack), 1});
    // As long as one round of Bursts, 1 second standing and 3 after the blast, so the old stack
    // goes as the next one comes.
    stack->Add<AutoDestroy>()->DestroyTime = 4;
    return stack;
}

class Bursts : public Component {
public:
    Ref<SceneObject> Stack;

private:
    void OnStarted() override { StartRoutine(Play()); }
    Routine Play() {
        while (true) {
            const Ref<SceneObject> stack = Instantiate(Stack);
            co_await Seconds(1);
            // Called on the copy; the template must stay whole for the rounds to come.
            stack->Get<ExplosionForceArray>()->Explode();
            co_await Seconds(3);
        }
    }
};

/// It hovers to and fro and its mark stays on the floor, or where the floor is open, where it was.
void PutMark() {
    const Ref<SceneObject> lamp = Box("hovering", {-7, 4, -2}, Vec3(0.4f), Brick);
    const Ref<AutoRotMove> flight = lamp->Add<AutoRotMove>();
    flight->move = {14, 0, 0};
    flight->moveLength = {4, 1};
    // Starts at floor height straight below the lamp, with the same x and z, and is a separate
    // object, not a child, so it can stay behind when the lamp moves on.
    const Ref<RaySticker> mark = Box("mark", {-7, 0, -2}, {0.9f, 0.02f, 0.9f}, Brick)->Add<RaySticker>();
    mark->rayOrigin = lamp;
    mark->UpdateInterval = 0;
}

Routine Build() {
    const Ref<Camera> camera = NewObject("camera")->Add<Camera>();
    camera->IsMain = true;
    camera->Object()->SetPose({{0, 8, -13}, FromEuler(30, 0, 0)});
    AddSky(10);
    PutFloor();
    PutMovers();
    PutMark();
    // Bursts needs its template before it starts, since its routine copies the stack at once.
    NewObject("bursts")->Add<Bursts>()->Stack = MakeStack();
    const Ref<SceneObject> haze = NewObject("haze");
    haze->SetPosition({0, 1.5f, 6.2f});
    haze->Add<MeshRenderer>()->Materials = {Material::Create("Glass")};
    haze->Add<AlphaGradientQuad>()->width = 16;
    haze->Get<AlphaGradientQuad>()->height = 3;
    co_return;
}

const GalleryScene Added{"Props", Build};

}  // namespace
}  // namespace content
