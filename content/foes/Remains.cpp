/*
 * Makes a template of a foe that has fallen to pieces. The model is assembled under a child object
 * and posed, and its parts get a box, a mass and a layer of their own. A component on the root
 * then does the rest by itself: it blasts the bodies apart, lets them lie, sinks them and destroys
 * the root with everything below it.
 */
#include "content/foes/Remains.h"

#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"

namespace content::foes {

using namespace engine;

namespace {

/// Throws all bodies below it apart.
class FliesApart : public Component {
public:
    float Speed = 0;  ///< m/s

private:
    void OnStarted() override { StartRoutine(Fly()); }

    Routine Fly() {
        constexpr float Radius = 14, Lift = 2;                // metres
        constexpr float Stays = 14, Sinks = 4, Depth = 2.5f;  // seconds, metres
        // Gathered once and kept through the waits. A body may be gone by then, so the later loops
        // test the references again.
        const auto bodies = Object()->InChildren<RigidBody>();
        for (const Ref<RigidBody>& body : bodies) {
            // The blast starts at the root, not at the feet: the offset moves the figure alone.
            body->AddExplosion(Speed, Object()->Position(), Radius, Lift, Push::VelocityChange);
            body->AddTorque(Normalised(Random::InSphere()) * 3.f, Push::VelocityChange);
        }
        co_await Seconds(Stays);
        for (const Ref<RigidBody>& body : bodies) {
            if (!body) continue;
            // From here the routine moves the bodies itself. Left to physics, they would be held
            // up by the floor instead of sinking through it.
            body->IsKinematic = true;
            body->Object()->SetTag(game::GameConstants::NO_WATER_SPLASH_TAG);  // the sea lies below the floor
        }
        // The pace is 2.5 m / 4 s = 0.625 m/s, scaled by the length of the frame, so the depth
        // hardly depends on the frame rate.
        for (float t = 0; t < Sinks; t += Time::Delta()) {
            for (const Ref<RigidBody>& body : bodies)
                if (body) body->Object()->Translate(-Up * (Depth / Sinks * Time::Delta()));
            co_await NextFrame();
        }
        Destroy(Object());
    }
};

}  // namespace

Ref<SceneObject> MakeRemains(const char* name, const modelling::Model& model, const BodyPose& pose, Vec3 feet,
                             std::span<const modelling::BoneOfPart> bones, float speed) {
    constexpr float Density = 2000;  // kg/m³
    static const modelling::Surfaces surfaces("foe");
    const Ref<SceneObject> remains = NewTemplate(name), figure = NewObject("figure", remains);
    figure->SetLocalPosition(feet);
    modelling::Assemble(model, surfaces, figure.Raw());
    modelling::AddRig(*figure, bones)->Write(pose);
    for (const Ref<MeshRenderer>& part : figure->InChildren<MeshRenderer>(true)) {
        SceneObject& object = *part->Object();
        object.SetLayer(game::Layers::DestroyedProp);
        const Vec3 size = part->Mesh->Bounds().Size();
        const auto box = object.Add<BoxCollider>();
        box->SetCenter(part->Mesh->Bounds().Center);
        // A tenth smaller than the part, which leaves some room between neighbours. The mass below
        // still uses the full size: 1 × 0.5 × 0.2 m gives 200 kg.
        box->SetSize(size * 0.9f);
        object.Add<RigidBody>()->Mass = size.x * size.y * size.z * Density;
    }
    remains->Add<FliesApart>()->Speed = speed;
    return remains;
}

}  // namespace content::foes
