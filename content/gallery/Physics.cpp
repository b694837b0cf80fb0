// A yard full of things that fall, roll, hang, drive and walk. The camera looks at one after the other.
#include "engine/physics/Physics.h"
#include "content/gallery/Gallery.h"
#include "content/gallery/Toys.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/CharacterCapsule.h"
#include "engine/physics/Joint.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"

#include <cmath>

namespace content {

using namespace engine;

namespace {

// Builds one outdoor scene of physics exhibits and registers it under the name "Physics". Build
// lays the ground, then places every exhibit at a fixed origin, and Tour uses the same origins to
// aim the camera, so moving one moves both exhibit and aim but not the camera's own position.
// Fixed scenery is made by Block, a collider and a mesh without a body; what should move gets a
// RigidBody, a CharacterCapsule or a NavAgent on top. Bucket and RayCar act in the physics step,
// while Stroller, Wanderer and Tour act once per frame.
constexpr Color Concrete = Color::Hex(0x8f9196),
                Paint[] = {Color::Hex(0xd8572a), Color::Hex(0xf0a202), Color::Hex(0x2f6690),
                           Color::Hex(0x81b29a), Color::Hex(0xe9e4d8), Color::Hex(0x6d4c7d)};

// The size is the full extent, not half of it, and serves both collider and mesh so the two agree.
// Without a RigidBody the block is scenery; callers who want it to fall add one to the returned
// object.
Ref<SceneObject> Block(Vec3 center, Vec3 size, Color color, Quat rotation = NoRotation) {
    const Ref<SceneObject> block = NewObject("block");
    block->SetPose({center, rotation});
    block->Add<BoxCollider>()->SetSize(size);
    Show(block, BoxMesh(size), color);
    return block;
}

// This relies on the integer Range leaving out its upper bound, because std::size(Paint) is one
// past the last colour.
Color AnyPaint() { return Paint[Random::Range(0, int(std::size(Paint)))]; }

// ---- what moves ----

/// Takes the thing that has lain longest back to the top.
class Bucket final : public Component {
public:
    // Must hold at least one thing before the first physics step, since its size is used as a
    // divisor. The order of the list is the order of recycling.
    std::vector<Ref<RigidBody>> Things;
    Vec3 Top{0};

private:
    void OnPhysicsStep() override {
        constexpr int Pause = 12;  // steps
        // With one thing moved every 12 steps, a heap of 110 takes 1320 steps to go round once.
        if (Time::StepNumber() % Pause) return;
        // The counter just keeps growing and the remainder picks the thing, so after the last one
        // it starts again with the first, which by then has waited longest.
        RigidBody& thing = *Things[_next++ % Things.size()];
        thing.Object()->SetPosition(Top + Vec3(Random::Range(-3.f, 3.f), 0, Random::Range(-1.f, 1.f)));
        // Without this the thing would start its new fall with the speed it had at the bottom.
        thing.SetVelocity(Vec3(0));
    }

    size_t _next = 0;
};

/// Boxes, balls and posts that pour down a ramp, again and again.
void PourHeap(Vec3 place) {
    Block(place + Vec3(0, 2, -5), {8, 0.3f, 8}, Concrete, AngleAxis(25, Right));
    // The side walls stand with their inner faces at 4.05, just outside the ramp's half width of
    // 4, so nothing slips through between them.
    for (const float side : {-1.f, 1.f}) Block(place + Vec3(side * 4.2f, 1.5f, 0), {0.3f, 3, 14}, Concrete);
    Block(place + Vec3(0, 0.5f, 7), {8.6f, 1, 0.3f}, Concrete);
    const Ref<Bucket> bucket = NewObject("bucket")->Add<Bucket>();
    bucket->Top = place + Vec3(0, 9, -7);
    for (int i = 0; i < 110; ++i) {
        // Starting heights climb from 6 to 33.25, so the heap arrives as a stream and not as one
        // overlapping lump.
        const Vec3 at = place + Vec3(Random::Range(-3.f, 3.f), 6 + float(i) * 0.25f, Random::Range(-7.f, -4.f));
        Ref<SceneObject> thing;
        // The remainder deals out the shapes in turn: 37 balls, 37 posts and 36 boxes. Bucket
        // follows the same order, so the mix at the top stays even.
        if (i % 3 == 0) {
            thing = NewObject("ball");
            thing->SetPosition(at);
            thing->Add<SphereCollider>()->SetRadius(0.35f);
            Show(thing, BallMesh(0.35f, 0.7f), AnyPaint());
        } else if (i % 3 == 1) {
            thing = NewObject("post");
            thing->SetPosition(at);
            const Ref<CapsuleCollider> capsule = thing->Add<CapsuleCollider>();
            capsule->SetRadius(0.18f);
            capsule->SetHeight(1.3f);
            Show(thing, BallMesh(0.18f, 1.3f), AnyPaint());
        } else {
            thing =
                Block(at, {Random::Range(0.4f, 1.f), Random::Range(0.4f, 1.f), Random::Range(0.4f, 1.f)}, AnyPaint());
        }
        bucket->Things.push_back(thing->Add<RigidBody>());
        bucket->Things.back()->IsInterpolated = true;
    }
}

/// Rides on four springy rays, each with a wheel at its end, and turns circles.
class RayCar final : public Component {
public:
    // The turn rate the car settles towards. At the driving speed of 9 a rate of 0.45 gives a
    // circle of radius 9 / 0.45 = 20.
    float Steering = 0.45f;  ///< Radians per second.
    // Must be direct children of the car, because their local x and z are read as points in the
    // car's space.
    std::vector<Ref<SceneObject>> Wheels;

private:
    // Reach is the length of the ray and so the longest stretch of the spring; WheelRadius lifts
    // the drawn wheel so that it rests on the ground and does not sink in to its hub.
    static constexpr float Reach = 0.95f, WheelRadius = 0.35f;

    void OnPhysicsStep() override {
        RigidBody& body = *Object()->Get<RigidBody>();
        const Vec3 up = Object()->Up(), forward = Object()->Forward(), right = Object()->Right();
        bool isGrounded = false;
        for (const Ref<SceneObject>& wheel : Wheels) {
            // Only x and z come from the wheel. Its height is rewritten below in every step, so
            // the ray starts at a fixed 0.2 instead; otherwise the suspension would feed on its
            // own result.
            const Vec3 inCar = wheel->LocalPosition(), at = Object()->ToWorld({inCar.x, 0.2f, inCar.z});
            const Hit ground = Physics::CastRay(at, -up, Reach);
            const float drop = ground ? ground.Distance : Reach;
            // The hub sits one radius above the hit: a distance of 0.6 puts it at 0.2 - 0.6 + 0.35
            // = -0.05. With no ground the full reach counts and the wheel hangs at -0.4, which is
            // why this comes before the ray's miss is skipped.
            wheel->SetLocalPosition({inCar.x, 0.2f - drop + WheelRadius, inCar.z});
            if (!ground) continue;
            isGrounded = true;
            // A spring with a damper: 50 for each unit of compression, less 3 for each unit of
            // speed along the car's up. A distance of 0.75 at rest gives 0.2 * 50 = 10. Pushing at
            // the ray's start, not at the centre, is what levels the car when one corner is
            // pressed deeper.
            body.AddForceAt(up * ((Reach - ground.Distance) * 50 - 3 * glm::dot(body.VelocityAt(at), up)), at,
                            Push::Acceleration);
        }
        // Drive, grip and steering need at least one wheel on the ground; in the air the car just
        // keeps its motion.
        if (!isGrounded) return;
        // Forward speed is drawn towards 9, so at 6 the push is 3 and above 9 it brakes. Sideways
        // speed is countered five times as strongly, which stands in for the grip of tyres that
        // the rays do not have.
        body.AddForce(
            forward * (9 - glm::dot(body.Velocity(), forward)) - right * (5 * glm::dot(body.Velocity(), right)),
            Push::Acceleration);
        body.AddTorque(up * (Steering - glm::dot(body.AngularVelocity(), up)) * 5.f, Push::Acceleration);
    }
};

void ParkCars(Vec3 place) {
    for (int i = 0; i < 6; ++i) {
        // Six cars, 60 degrees apart on a ring of radius 20, each turned a further 90 degrees to
        // point along the ring. That radius fits the circle their speed and steering produce.
        // Paint has exactly six colours, so more cars would need another way to choose one.
        const float around = float(i) * 60;
        const Ref<SceneObject> car = Block(place + AngleAxis(around, Up) * Vec3(0, 1, -20), {1.8f, 0.5f, 4.2f},
                                           Paint[i], AngleAxis(around + 90, Up));
        const Ref<SceneObject> cabin = NewObject("cabin", car);
        cabin->SetLocalPosition({0, 0.5f, -0.2f});
        cabin->Add<BoxCollider>()->SetSize({1.5f, 0.5f, 2.2f});
        Show(cabin, BoxMesh({1.5f, 0.5f, 2.2f}), Color::Hex(0x26303a));
        const Ref<RayCar> driver = car->Add<RayCar>();
        driver->Steering = -0.45f;
        for (int corner = 0; corner < 4; ++corner) {
            driver->Wheels.push_back(NewObject("wheel", car));
            // The lowest bit of the corner picks the side and the next one the end: corner 3 lands
            // at 0.85, 1.35. The height of 0 lasts only until RayCar places the wheel.
            driver->Wheels.back()->SetLocalPosition({corner % 2 ? 0.85f : -0.85f, 0, corner / 2 ? 1.35f : -1.35f});
            // The ball mesh has a radius of 0.5, so 0.7 makes it 0.35, the same as
            // RayCar::WheelRadius. Change them together.
            driver->Wheels.back()->SetLocalScale({0.25f, 0.7f, 0.7f});
            Show(driver->Wheels.back(), BallMesh(0.5f, 1), Color::Hex(0x1c1e22));
        }
        const Ref<RigidBody> body = car->Add<RigidBody>();
        // RayCar pushes with accelerations, so the mass does not alter how the car rides, only how
        // hard it meets other bodies.
        body->Mass = 1200;
        body->AngularDamping = 1;
        // Placed below the middle of the box so that the car does not tip over easily in its
        // constant turn.
        body->CenterOfMass = Vec3(0, -0.3f, 0);
        body->IsInterpolated = true;
    }
    Block(place + Vec3(0, 0.25f, 20), {6, 0.3f, 7}, Concrete, AngleAxis(-8, Forward));  // a bump on their way
}

/// Goes from mark to mark, up the stairs and down the slope.
class Stroller final : public Component {
public:
    std::vector<Vec3> Marks;

private:
    void OnFrame() override {
        // Height is dropped from the way, so a mark at ground level also counts as reached from
        // the landing above it.
        const Vec3 way = Marks[_next] - Object()->Position(), level = Vec3(way.x, 0, way.z);
        if (glm::length(level) < 0.3f) _next = (_next + 1) % Marks.size();
        // The steady downward part presses him onto the steps and the slope as he descends. It
        // does not build up as a real fall would.
        Object()->Get<CharacterCapsule>()->Move((Normalised(level) * 2.5f - Up * 8.f) * Time::Delta());
    }

    size_t _next = 0;
};

void BuildStairs(Vec3 place) {
    // Each step is a full block from the ground up, 0.3 higher than the one before. The last top
    // is at 2.4 and its far edge at 3.75, exactly where the landing begins.
    for (int i = 0; i < 8; ++i)
        Block(place + Vec3(0, 0.15f * float(i + 1), float(i) * 0.5f), {4, 0.3f * float(i + 1), 0.5f}, Concrete);
    Block(place + Vec3(0, 1.2f, 5.75f), {4, 2.4f, 4}, Concrete);
    // Tilted so that its upper face meets the landing's edge at about 2.4 and runs into the ground
    // near x = 8, leaving no step at either end.
    Block(place + Vec3(5.1f, 0.99f, 5.75f), {7.2f, 0.3f, 4}, Concrete, AngleAxis(-21.5f, Forward));
    for (int i = 0; i < 3; ++i) {
        const Ref<SceneObject> person = NewObject("stroller");
        person->SetPosition(place + Vec3(float(i) - 1, 0, -3 - float(i) * 2));
        person->Add<CharacterCapsule>()->SetCenter({0, 0.92f, 0});
        const Ref<SceneObject> look = NewObject("look", person);
        look->SetLocalPosition({0, 0.9f, 0});
        Show(look, BallMesh(0.35f, 1.8f), Paint[i]);
        // Round trip: foot of the stairs, landing, beyond the foot of the slope, and back over
        // level ground. The three start in a staggered line before the first mark.
        person->Add<Stroller>()->Marks = {place + Vec3(0, 0, -3), place + Vec3(0, 0, 5.7f), place + Vec3(10, 0, 5.7f),
                                          place + Vec3(10, 0, -3)};
    }
}

/// A limp figure of eleven parts, hung up by nothing.
void DropFigure(Vec3 place, Color color) {
    struct Limb {
        const char* Name;
        // Index of an earlier row, or -1 for the root. A parent must stand before its children,
        // because its body is looked up while the table is still being worked through.
        int Parent;
        Vec3 Center, Size, Joint;  ///< From the ground below the figure.
        Vec3 Lower, Upper;         ///< Degrees: forward, about its own length, sideways.
    };
    // Joints lie where two parts meet: the left arm reaches from -0.22 to -0.54, and the hand is
    // hinged at -0.54. Limits of left and right limbs mirror each other, and knees and elbows bend
    // one way only.
    static const Limb Limbs[] = {
        {"hips", -1, {0, 1, 0}, {0.34f, 0.22f, 0.2f}, {}, {}, {}},
        {"chest", 0, {0, 1.32f, 0}, {0.4f, 0.4f, 0.22f}, {0, 1.12f, 0}, {-30, -20, -20}, {40, 20, 20}},
        {"head", 1, {0, 1.68f, 0}, {0.2f, 0.26f, 0.22f}, {0, 1.54f, 0}, {-40, -40, -25}, {35, 40, 25}},
        {"left arm", 1, {-0.38f, 1.42f, 0}, {0.32f, 0.1f, 0.1f}, {-0.22f, 1.45f, 0}, {-60, -60, -80}, {60, 60, 80}},
        {"left hand", 3, {-0.68f, 1.42f, 0}, {0.28f, 0.09f, 0.09f}, {-0.54f, 1.42f, 0}, {0, -90, 0}, {0, 5, 0}},
        {"right arm", 1, {0.38f, 1.42f, 0}, {0.32f, 0.1f, 0.1f}, {0.22f, 1.45f, 0}, {-60, -60, -80}, {60, 60, 80}},
        {"right hand", 5, {0.68f, 1.42f, 0}, {0.28f, 0.09f, 0.09f}, {0.54f, 1.42f, 0}, {0, -5, 0}, {0, 90, 0}},
        {"left thigh", 0, {-0.1f, 0.68f, 0}, {0.15f, 0.42f, 0.15f}, {-0.1f, 0.9f, 0}, {-80, -20, -15}, {30, 20, 40}},
        {"left shin", 7, {-0.1f, 0.24f, 0}, {0.12f, 0.44f, 0.12f}, {-0.1f, 0.46f, 0}, {0, 0, 0}, {120, 0, 0}},
        {"right thigh", 0, {0.1f, 0.68f, 0}, {0.15f, 0.42f, 0.15f}, {0.1f, 0.9f, 0}, {-80, -20, -40}, {30, 20, 15}},
        {"right shin", 9, {0.1f, 0.24f, 0}, {0.12f, 0.44f, 0.12f}, {0.1f, 0.46f, 0}, {0, 0, 0}, {120, 0, 0}},
    };
    std::vector<Ref<RigidBody>> bodies;
    for (const Limb& limb : Limbs) {
        const Ref<SceneObject> object = Block(place + limb.Center, limb.Size, color);
        object->Name = limb.Name;
        // The limb already stands at its world position, so attaching it must leave that position
        // as it is.
        if (limb.Parent >= 0) object->SetParent(bodies[size_t(limb.Parent)]->Object());  // as the bones of a figure
        const Ref<RigidBody> body = object->Add<RigidBody>();
        // Mass follows volume at a density of 800: the chest weighs about 28 and a hand about 1.8.
        body->Mass = 800 * limb.Size.x * limb.Size.y * limb.Size.z;
        body->Damping = 0.2f;
        body->AngularDamping = 0.8f;
        body->IsInterpolated = true;
        bodies.push_back(body);
        if (limb.Parent < 0) continue;
        const Ref<Joint> joint = object->Add<Joint>();
        joint->Connected = bodies[size_t(limb.Parent)];
        // Both points are measured from the ground below the figure, so their difference is the
        // anchor in the limb's own space. This holds because the limbs start unrotated.
        joint->Anchor = limb.Joint - limb.Center;
        joint->LowerAngles = limb.Lower;
        joint->UpperAngles = limb.Upper;
    }
    // Only the hips get a spin; the joints pass it on, so no two figures fall alike.
    bodies[0]->SetAngularVelocity({Random::Range(-3.f, 3.f), Random::Range(-3.f, 3.f), Random::Range(-3.f, 3.f)});
}

void HangChain(Vec3 place) {
    Block(place + Vec3(0, 0.3f, 0), {0.4f, 0.4f, 5}, Concrete);
    // Still null for the first link, whose joint is therefore tied to no other body.
    Ref<RigidBody> above;
    for (int i = 0; i < 12; ++i) {
        // The links start in a level row, 0.5 apart and 0.46 long, and swing down from there. The
        // 0.04 between them keeps neighbours from touching at the start.
        const Ref<SceneObject> link =
            Block(place + Vec3(0.25f + float(i) * 0.5f, 0, 0), {0.46f, 0.12f, 0.12f}, Paint[i % 2]);
        const Ref<RigidBody> body = link->Add<RigidBody>();
        body->AngularDamping = 0.8f;
        body->IsInterpolated = true;
        const Ref<Joint> joint = link->Add<Joint>();
        joint->Connected = above;
        // Half the spacing, so the joint lies in the middle of the gap before the link; for the
        // first link that is right under the bar.
        joint->Anchor = {-0.25f, 0, 0};
        above = body;
    }
}

/// Wanders about in the square.
class Wanderer final : public Component {
public:
    Vec3 Center{0};
    float Range = 18;

private:
    void OnFrame() override {
        NavAgent& agent = *Object()->Get<NavAgent>();
        // The new goal is picked at a distance of 1, before the agent's stopping distance of 0.5,
        // so people walk on without a halt.
        if (agent.HasPath() && agent.RemainingDistance() > 1) return;
        agent.SetDestination(Center + Vec3(Random::Range(-Range, Range), 0, Random::Range(-Range, Range)));
    }
};

void FillSquare(Vec3 place) {
    constexpr float Half = 20;
    NavPlan plan;
    plan.CellSize = 0.2f;
    // Two triangles sharing a diagonal. Ground and obstacles are given around the square's own
    // centre, while the visible blocks are offset by place; the position of the square object
    // brings the two together.
    plan.Grounds.push_back(
        {{{-Half, 0, -Half}, {-Half, 0, Half}, {Half, 0, Half}, {-Half, 0, -Half}, {Half, 0, Half}, {Half, 0, -Half}}});
    for (int i = 0; i < 9; ++i) {
        // The second component of these vectors is the world's z. Block 5, for example, gives (1,
        // 0) * 12, the middle of the right-hand column.
        const Vec2 at = Vec2(float(i % 3) - 1, float(i / 3) - 1) * 12.f, half = Vec2(1.5f, 2.5f);
        Block(place + Vec3(at.x, 0.75f, at.y), {half.x * 2, 1.5f, half.y * 2}, Concrete);
        plan.Obstacles.push_back(
            {.Outline = {at - half, {at.x - half.x, at.y + half.y}, at + half, {at.x + half.x, at.y - half.y}}});
    }
    const Ref<SceneObject> square = NewObject("square");
    square->SetPosition(place);
    square->Add<NavSurface>()->SetMesh(NavMesh::Build(plan));
    for (int i = 0; i < 60; ++i) {
        const Ref<SceneObject> person = NewObject("person");
        person->SetPosition(place + Vec3(float(i % 4) * 12 - 18, 0, Random::Range(-18.f, 18.f)));  // between the blocks
        const Ref<SceneObject> look = NewObject("look", person);
        look->SetLocalPosition({0, 0.85f, 0});
        Show(look, BallMesh(0.25f, 1.7f), AnyPaint());
        const Ref<SceneObject> nose = NewObject("nose", look);
        nose->SetLocalPosition({0, 0.55f, 0.26f});
        Show(nose, BoxMesh(Vec3(0.08f)), Color::Hex(0x26303a));
        const Ref<NavAgent> agent = person->Add<NavAgent>();
        agent->Speed = Random::Range(1.2f, 2.f);
        agent->Radius = 0.3f;
        agent->StoppingDistance = 0.5f;
        agent->TurnSpeed = 240;
        person->Add<Wanderer>()->Center = place;
    }
}

// ---- the tour ----

constexpr Vec3 Heap{-30, 0, 0}, Cars{10, 0, 45}, Stairs{-8, 0, 0}, Figures{14, 0, 0}, Square{45, 0, 0};

class Tour final : public Component {
    void OnFrame() override {
        struct View {
            Vec3 From, At;
        };
        // From is a fixed world position, while At is an offset from an exhibit's origin.
        constexpr View Views[] = {{{-21, 9, 13}, Heap + Vec3(0, 1, 0)},
                                  {{-1, 5, -9}, Stairs + Vec3(3, 1, 3)},
                                  {{11, 3, -3}, Figures + Vec3(-1, 1.5f, 4)},
                                  {{-6, 11, 21}, Cars + Vec3(-3, 0, -5)},
                                  {{30, 9, -18}, Square + Vec3(-2, 0, -4)}};
        constexpr double Stay = 5;
        // The view follows from the clock alone: at 12 seconds 12 / 5 gives 2, the figures, and a
        // round takes 25 seconds.
        const View& view = Views[size_t(Time::Now() / Stay) % std::size(Views)];
        Object()->SetPose({view.From, LookRotation(view.At - view.From)});
    }
};

Routine Build() {
    const Ref<SceneObject> sun = NewObject("sun");
    sun->SetRotation(FromEuler(48, 35, 0));
    sun->Add<Light>()->Intensity = 2.2f;
    const Ref<SceneObject> camera = NewObject("camera");
    camera->Add<Camera>()->IsMain = true;
    camera->Get<Camera>()->Clear = Camera::Ground::Color;
    camera->Get<Camera>()->Background = Color::Hex(0xa9c4d6);
    camera->Add<Tour>();

    // One unit thick and centred at -0.5, so its upper face is at height 0, which all exhibits
    // take as ground.
    Block({10, -0.5f, 20}, {140, 1, 120}, Color::Hex(0x6f7a63));
    PourHeap(Heap);
    ParkCars(Cars);
    BuildStairs(Stairs);
    // Heights from 3 to 7 let the figures land one after the other on the steps built below them.
    for (int i = 0; i < 5; ++i) DropFigure(Figures + Vec3(float(i) * 1.3f - 2.6f, 3 + float(i), 7.5f), Paint[i]);
    for (int i = 0; i < 6; ++i)
        Block(Figures + Vec3(0, 0.2f * float(i + 1), 6 + float(i) * 0.6f), {8, 0.4f * float(i + 1), 0.6f}, Concrete);
    HangChain(Figures + Vec3(-6, 6, 4));
    FillSquare(Square);
    co_return;
}

const GalleryScene Added{"Physics", Build};

}  // namespace
}  // namespace content
