/*
 * Throws seeded random operations at a scene and passes when the run neither crashes nor leaves a
 * rigid body at a position that isn't finite. The test loop calls DoAnything, which picks objects
 * and changes, destroys, queries or copies them. Some of the objects it makes carry Trouble, whose
 * callbacks call DoAnything again while the engine is still busy with the step or call that raised
 * them. All choices come from one shared generator, so adding or removing a single draw changes
 * everything that follows it for a given seed.
 */
#include "engine/physics/Joint.h"
#include "engine/physics/Touch.h"
#include "tests/engine/physics/Stage.h"

#include <random>

using namespace engine;

using PhysicsChaos = Stage;

namespace {

std::mt19937 randomness;
// The end must be above zero, since a remainder by zero is undefined. Results run from 0 to end -
// 1, so Pick(3) as a condition holds two times in three, and Pick(3) == 0 once in three.
int Pick(int end) { return int(randomness() % unsigned(end)); }
// Gives points on a grid of 0.1, with x and z from -10 to 9.9 and y from -1 to 8.9, which stays
// within the 40 wide ground of the test.
Vec3 Anywhere() { return Vec3(float(Pick(200)), float(Pick(100)), float(Pick(200))) * 0.1f - Vec3(10, 1, 10); }

Ref<SceneObject> AnyObject() {
    const std::span<SceneObject* const> roots = Scene::Roots();
    if (roots.empty()) return {};
    Ref<SceneObject> object = roots[size_t(Pick(int(roots.size())))];
    // Each level down costs another toss, so a root that has children is still the answer half the
    // time. An empty scene gives an empty reference, which is why the cases below check the object
    // first.
    while (!object->Children().empty() && Pick(2))
        object = object->Children()[size_t(Pick(int(object->Children().size())))];
    return object;
}

// Declared early because Trouble calls it. The default argument stands here and may not be
// repeated at the definition.
void DoAnything(int depth = 0);

/// Answers whatever happens to it with something else.
class Trouble : public Component, public TriggerListener, public ContactListener, public CapsuleListener {
    void OnEnabled() override { Stir(); }
    void OnDisabled() override { Stir(); }
    void OnPhysicsStep() override { Stir(); }
    void OnTriggerEntered(const Ref<Collider>&) override { Stir(); }
    void OnTriggerStayed(const Ref<Collider>&) override { Stir(); }
    void OnTriggerLeft(const Ref<Collider>&) override { Stir(); }
    void OnContactBegan(const Contact&) override { Stir(); }
    void OnContactEnded(const Contact&) override { Stir(); }
    void OnCapsuleTouched(const CapsuleTouch&) override { Stir(); }
    static void Stir() {
        // One callback in ten acts. The depth of 1 keeps it away from the branch that builds new
        // objects.
        if (Pick(10) == 0) DoAnything(1);
    }
};

void DoAnything(int depth) {
    static int nesting = 0;
    // Callbacks may start further callbacks, so the shared count stops the recursion at four calls
    // deep. Leave the switch with break: a return would skip the decrement, and after four of
    // those nothing would happen any more.
    if (nesting > 3) return;
    ++nesting;
    const Ref<SceneObject> object = AnyObject(), other = AnyObject();
    std::vector<Ref<Collider>> found;
    // The test itself draws from 24 values, of which 20 to 23 build something new, one call in
    // six. Nested calls draw from 20 and never get there.
    switch (Pick(depth ? 20 : 24)) {
        case 0:
            if (object) object->SetActive(!object->IsSwitchedOn());
            break;
        case 1:
            if (object) object->SetPosition(Anywhere());
            break;
        case 2:
            if (object) object->SetRotation(FromEuler(Anywhere() * 30.f));
            break;
        case 3:
            if (object) object->SetLocalScale(float(Pick(4)) * 0.5f);
            break;
        case 4:
            // The other object may be the same one or its own descendant, so impossible parents
            // are asked for too.
            if (object) object->SetParent(Pick(2) ? other : nullptr, Pick(2));
            break;
        case 5:
            if (object) Destroy(object);
            break;
        case 6:
            if (object && Pick(3) == 0) DestroyNow(object);
            break;
        case 7:
            if (object) object->SetLayer(Pick(4));
            break;
        case 8:
            if (object)
                for (const auto& c : object->GetAll<Collider>()) c->SetTrigger(Pick(3) == 0);
            break;
        case 9:
            if (object)
                for (const auto& c : object->GetAll<Collider>()) c->SetEnabled(Pick(3));
            break;
        case 10:
            if (object)
                for (const auto& b : object->GetAll<RigidBody>()) b->IsKinematic = Pick(2);
            break;
        case 11:
            if (object)
                for (const auto& b : object->GetAll<RigidBody>())
                    b->AddForceAt(Anywhere() * 5.f, Anywhere(), Push(Pick(4)));
            break;
        case 12:
            if (object)
                for (const auto& b : object->GetAll<RigidBody>()) b->MoveTo(Anywhere());
            break;
        case 13:
            if (object)
                for (const auto& b : object->GetAll<RigidBody>())
                    b->AddExplosion(30, Anywhere(), 20, 1, Push::VelocityChange);
            break;
        case 14:
            if (object)
                for (const auto& c : object->GetAll<CharacterCapsule>()) c->Move(Anywhere() * 0.3f);
            break;
        case 15:
            if (object && other) Physics::IgnorePair(object->Get<Collider>(), other->Get<Collider>(), Pick(2));
            break;
        case 16: Physics::OverlapSphere(found, Anywhere(), 3); break;
        case 17: Physics::CastBox(Anywhere(), Vec3(1, 2, 0.1f), FromEuler(Anywhere()), Anywhere(), 20); break;
        case 18:
            if (object)
                if (const auto body = object->Get<RigidBody>()) Destroy(Ref<Component>(body));
            break;
        case 19:
            // The limit on roots keeps copies of copies from flooding the scene. Nested calls can
            // add objects through this case alone.
            if (object && Scene::Roots().size() < 150) Instantiate(object, Pose{Anywhere()});
            break;
        default: {
            const Ref<SceneObject> made = NewObject("thing", Pick(3) ? Ref<SceneObject>() : object);
            made->SetPosition(Anywhere());
            const int kind = Pick(6);
            if (kind < 3) made->Add<BoxCollider>()->SetSize(Vec3(0.2f + float(Pick(20)) * 0.1f, 1, 0.5f));
            if (kind == 3) made->Add<SphereCollider>();
            if (kind == 4) made->Add<CapsuleCollider>()->SetMaterial({0.1f, 0.9f});
            if (kind == 5) made->Add<CharacterCapsule>();
            // Kind 5, the character capsule, never gets a rigid body here.
            if (Pick(2) && kind < 5) {
                const Ref<RigidBody> body = made->Add<RigidBody>();
                body->IsInterpolated = Pick(2);
                body->IsFast = Pick(2);
                if (Pick(2) && other) made->Add<Joint>()->Connected = other->Get<RigidBody>();
            }
            if (Pick(3) == 0) made->Add<Trouble>();
        }
    }
    --nesting;
}

}  // namespace

TEST_F(PhysicsChaos, HurtsNobody) {
    for (unsigned seed = 0; seed < 8; ++seed) {
        randomness.seed(seed);
        Block({0, -1, 0}, {40, 1, 40});
        for (int i = 0; i < 1500; ++i) {
            DoAnything();
            if (Pick(4) == 0) FrameLoop::Run(Pick(3) ? 0.02 : 0.007);
        }
        for (const Ref<RigidBody>& body : Scene::All<RigidBody>()) EXPECT_TRUE(IsFinite(body->Object()->Position()));
        // Clears up between seeds. The test framework calls it once more after the last one, so it
        // has to bear two calls in a row.
        TearDown();
    }
}
