// What is left of the golem: what held his stones together is gone.
#include "content/effects/Effects.h"
#include "content/foes/Acts.h"
#include "content/foes/GolemLooks.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/tables/Layers.h"

namespace content::foes {

using namespace engine;

namespace {

constexpr Vec3 Middle{0.37f, 0.82f, -3.62f};  // where the game puts this, seen from his feet

/// Throws all bodies below it apart. After a while they sink into the ground.
class FliesApart : public Component {
    void OnStarted() override { StartRoutine(Fly()); }

    Routine Fly() {
        constexpr float Speed = 9, Radius = 14, Lift = 2;     // m/s, metres
        constexpr float Stays = 14, Sinks = 4, Depth = 2.5f;  // seconds, metres
        const auto bodies = Object()->InChildren<RigidBody>();
        for (const Ref<RigidBody>& body : bodies) {
            // Both pushes change the velocity directly, so mass plays no part: a heavy block flies
            // off as fast as a small one at the same distance.
            body->AddExplosion(Speed, Object()->Position(), Radius, Lift, Push::VelocityChange);
            body->AddTorque(Normalised(Random::InSphere()) * 3.f, Push::VelocityChange);
        }
        co_await Seconds(Stays);
        // First out of the hands of physics: else gravity and the ground would work against the
        // sinking.
        for (const Ref<RigidBody>& body : bodies) body->IsKinematic = true;
        for (float t = 0; t < Sinks; t += Time::Delta()) {
            // 2.5 m in 4 s makes 0.625 m/s, whatever the frame rate.
            for (const Ref<RigidBody>& body : bodies) body->Object()->Translate(-Up * (Depth / Sinks * Time::Delta()));
            co_await NextFrame();
        }
        Destroy(Ref<SceneObject>(Object()));
    }
};

}  // namespace

// Builds the golem, freezes him in a late pose of his death and only then makes each stone a body
// of its own, so the pieces start where his dying figure has them.
Ref<SceneObject> MakeGolemRemains() {
    constexpr float TonsPerCubicMetre = 2;
    static const modelling::Surfaces surfaces("foe");
    const Ref<SceneObject> remains = NewTemplate("golem remains"), figure = NewObject("figure", remains);
    figure->SetLocalPosition(-Middle);
    const modelling::Model model = FoeDesign{"golem", Golem}.Make(modelling::DetailLevel::Near);
    modelling::Assemble(model, surfaces, figure.Raw());
    // Static like the surfaces: made from the first model and used again by later calls. Puppet
    // keeps a reference to it.
    static const Joints joints(model);
    Puppet puppet(joints);
    golem::Breathe(puppet, 0);
    // Added on top of the breath, and read 12 frames, or 0.4 s, after Falls.
    golem::Dies().Play(puppet, golem::Falls + 12);
    const Ref<Rig> rig = modelling::AddRig(*figure);
    rig->Write(puppet.Pose());
    for (const Ref<MeshRenderer>& part : figure->InChildren<MeshRenderer>(true)) {
        SceneObject& object = *part->Object();
        object.SetLayer(game::Layers::DestroyedProp);
        const Vec3 size = part->Mesh->Bounds().Size();
        const auto box = object.Add<BoxCollider>();
        box->SetCenter(part->Mesh->Bounds().Center);
        box->SetSize(size * 0.9f);
        // From the full bounds, not the smaller box: 1 by 2 by 1 m is 2 cubic metres, so 4 tons or
        // 4000 kg.
        object.Add<RigidBody>()->Mass = size.x * size.y * size.z * TonsPerCubicMetre * 1000;
    }
    for (const char* effect : {"nullite burst", "giant slam", "landing"}) Instantiate(Effect(effect), remains);
    remains->Add<FliesApart>();
    return remains;
}

}  // namespace content::foes
