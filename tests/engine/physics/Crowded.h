/*
 * Builds the two crowds that the cost tests measure: a static city of boxes and a field of moving
 * bodies. The city hands out its groups so that a caller can switch them. The traffic needs solid
 * ground supplied by the caller, and its cars steer themselves at each physics step while the
 * loose bodies need KeepAwake after steps to stay in motion.
 */
#pragma once
// Scenes as full as the game's, for measuring.
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// 400 blocks of houses, each switched as a whole, with 50 box colliders on ten objects.
struct BoxCity {
    std::vector<Ref<SceneObject>> Groups;

    BoxCity() {
        for (int i = 0; i < 400; ++i) {
            const Ref<SceneObject> group = NewObject("block");
            // Lays the groups on a grid of 20 by 20, 120 apart, where the integer division gives
            // the row. Group 0 is at -1200, -1200 and group 399 at 1080, 1080, so with houses up
            // to 120 further on the city fits on the ground of 2600.
            group->SetPosition({float(i % 20) * 120 - 1200, 0, float(i / 20) * 120 - 1200});
            for (int k = 0; k < 10; ++k) {
                const Ref<SceneObject> house = NewObject("house", group);
                house->SetLocalPosition({Random::Range(0.f, 120.f), 0, Random::Range(0.f, 120.f)});
                // Houses 0 and 5 of each group are turned, so two in ten have boxes that don't
                // line up with the axes.
                if (k % 5 == 0) house->SetLocalRotation(AngleAxis(Random::Range(0.f, 90.f), Up));
                for (int part = 0; part < 5; ++part) {
                    const Ref<BoxCollider> box = house->Add<BoxCollider>();
                    const Vec3 size(Random::Range(2.f, 16.f), Random::Range(2.f, 40.f), Random::Range(2.f, 16.f));
                    box->SetSize(size);
                    // Half the height as centre puts the bottom of the box on the ground.
                    box->SetCenter({Random::Range(-8.f, 8.f), size.y / 2, Random::Range(-8.f, 8.f)});
                }
            }
            Groups.push_back(group);
        }
        const Ref<SceneObject> ground = NewObject("ground");
        ground->SetPosition({0, -0.5f, 0});
        ground->Add<BoxCollider>()->SetSize({2600, 1, 2600});
    }
};

/// A car on four rays that drives in circles.
class RayCar final : public Component {
    void OnPhysicsStep() override {
        RigidBody& body = *Object()->Get<RigidBody>();
        const Vec3 up = Object()->Up();
        constexpr Vec3 Wheels[] = {{-0.8f, 0, 1.4f}, {0.8f, 0, 1.4f}, {-0.8f, 0, -1.4f}, {0.8f, 0, -1.4f}};
        for (const Vec3& wheel : Wheels) {
            const Vec3 at = Object()->ToWorld(wheel);
            // The ray starts inside the car's own box, which works because casts pass over a
            // collider that holds their start. Without a hit the wheel is in the air and adds
            // nothing.
            const Hit ground = Physics::CastRay(at, -up, 0.9f, DefaultLayers, Triggers::Ignored);
            if (ground)
                body.AddForceAt(up * ((0.9f - ground.Distance) * 60 - 3 * glm::dot(body.VelocityAt(at), up)), at,
                                Push::Acceleration);
        }
        const Vec3 forward = Object()->Forward(), right = Object()->Right();
        // Pulls the forward speed towards 10 and the sideways speed towards 0. At a forward speed
        // of 4 the push is 6.
        body.AddForce(
            forward * (10 - glm::dot(body.Velocity(), forward)) - right * (4 * glm::dot(body.Velocity(), right)),
            Push::Acceleration);
        // Steers towards a turning rate of 0.5; at 0.1 the push is 0.4 * 4 = 1.6.
        body.AddTorque(up * (0.5f - body.AngularVelocity().y) * 4.f, Push::Acceleration);
    }
};

/// 100 loose things tumbling about and 30 cars.
struct Traffic {
    std::vector<Ref<RigidBody>> Loose;

    explicit Traffic(Vec3 center) {
        for (int i = 0; i < 100; ++i) {
            const Ref<SceneObject> thing = NewObject("thing");
            thing->SetPosition(center +
                               Vec3(Random::Range(-6.f, 6.f), Random::Range(1.f, 12.f), Random::Range(-6.f, 6.f)));
            thing->Add<BoxCollider>()->SetSize(
                {Random::Range(0.3f, 1.2f), Random::Range(0.3f, 1.2f), Random::Range(0.3f, 1.2f)});
            Loose.push_back(thing->Add<RigidBody>());
        }
        for (int i = 0; i < 30; ++i) {
            const Ref<SceneObject> car = NewObject("car");
            // Six columns and five rows, 40 apart, starting at z = 30 from the centre and so clear
            // of the loose things, which begin within 6 of it.
            car->SetPosition(center + Vec3(float(i % 6) * 40 - 100, 1, float(i / 6) * 40 + 30));
            car->Add<BoxCollider>()->SetSize({1.8f, 0.8f, 4.4f});
            car->Add<RigidBody>()->AngularDamping = 1;
            car->Add<RayCar>();
        }
    }
    void KeepAwake() {
        // A small hop upwards wakes a sleeping body. The cars aren't in the list, since they push
        // themselves at each step.
        for (const Ref<RigidBody>& body : Loose)
            if (body->IsAsleep()) body->SetVelocity({0, 2, 0});
    }
};

}  // namespace engine
