/*
 * Makes the two forms of a lamp post that has left its place: one to be held and thrown, and one
 * that remains after the blow. Both come from Lay, which builds a lying, unlit post with a body
 * and a collider. The held one carries what lets it be gripped and broken; the bent one carries
 * this component and fades out. ComeFrom then passes part of the thrown post's speed on to the
 * remains.
 */
#include "content/destruction/BentPost.h"

#include "content/effects/Effects.h"
#include "content/props/Props.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/PropDestruction.h"
#include "game/destruction/props/PropFadeout.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/traffic/GenericVehicleVisual.h"

namespace content {

using namespace engine;

/// Without its light: torn out, it has no current.
static MeshData UnlitForm(const PropDesign& design) {
    using modelling::Finish;
    // The first detail byte of a vertex holds its finish. A triangle is judged by its first corner
    // alone, so its three corners must share one finish. Beams lose their triangles, while the
    // lamp keeps its shape and merely turns plain.
    MeshData form = design.Make(DetailLevel::Near).Mesh();
    std::vector<uint32_t> solid;
    for (size_t i = 0; i + 2 < form.Corners.size(); i += 3)
        if (Finish(form.Details[form.Corners[i]][0]) != Finish::Beam)
            solid.insert(solid.end(), &form.Corners[i], &form.Corners[i] + 3);
    form.Corners = std::move(solid);
    for (auto& detail : form.Details)
        if (Finish(detail[0]) == Finish::HeadLamp) detail[0] = uint8_t(Finish::Plain);
    // The submeshes were ranges in the old, longer list of corners and would no longer fit.
    form.Submeshes.clear();
    return form;
}

static constexpr StaticRendererType kind = StaticRendererType::Pole;

// Counts from the foot, which is at height 0 in the design.
static float Length() { return DesignOf(kind).Mesh(DetailLevel::Near)->Bounds().Max().y; }

// Undoes what Lay does to the form. A post of 6 m lies from -3 to 3 along z; turned back by 90
// degrees and raised by 3 it reaches from 0 to 6.
Pose BentPost::Standing() { return {Up * (Length() / 2), AngleAxis(-90, Right)}; }

/// It lies along its own z, with its middle where its object is.
static Ref<SceneObject> Lay(const char* name) {
    constexpr float Thick = 0.3f, Mass = 160;  // metres, kg
    MeshData form = UnlitForm(DesignOf(kind));
    const float length = Length();
    // Turns the upright post onto z, then shifts it back by half its length, so that the body
    // spins about the middle and the centred box collider fits.
    form.Transform(ToMatrix({Forward * (-length / 2), AngleAxis(90, Right)}));
    const Ref<SceneObject> object = NewTemplate(name);
    const auto renderer = object->Add<MeshRenderer>();
    renderer->Mesh = Mesh::Create(std::move(form), name);
    // A copy, because the change below would otherwise reach the posts still standing in the
    // street.
    const std::shared_ptr<Material> look = PropMaterial(kind)->Copy();
    look->Set("Hiding", Vec4(0));  // it no longer stands before anybody
    renderer->Materials = {look};
    object->Add<BoxCollider>()->SetSize({Thick, Thick, length});
    const auto body = object->Add<RigidBody>();
    body->Mass = Mass;
    body->IsInterpolated = true;
    return object;
}

// The order counts: the held post is number 0 and the bent one number 1, matching the numbers in
// the "torn out" keys here and where the standing post is set up.
std::vector<Ref<SceneObject>> BentPost::Templates() {
    const Ref<SceneObject> held = Lay("torn post"), bent = Lay("bent post");
    held->SetTag(game::GameConstants::VEHICLE_TAG);
    const auto handle = held->Add<game::GenericVehicleVisual>();
    handle->LiftOffset = 0.5f;
    handle->LiftCameraDistance = 1.5f;
    // Needs the renderer that Lay has already added.
    handle->VehicleBodyForFire = held->Get<MeshRenderer>();
    const auto breaks = held->Add<game::PropDestruction>();
    breaks->AutoRegisterLaserTarget = false;
    breaks->DestructionPrefab = {"torn out", "post", 1};
    breaks->CameraShake = {"impact", "punch", 0};
    breaks->CameraShakeRadius = 40;
    breaks->useDestroyNearby = true;  // whatever stands there feels it
    breaks->DestroyNearbyRadius = 3;

    bent->SetLayer(game::Layers::DestroyedProp);
    bent->Add<BentPost>();
    bent->Add<game::PropFadeout>();
    return {held, bent};
}

void BentPost::ComeFrom(const SceneObject& whole) {
    constexpr float Keeps = 0.12f, Jumps = 4, Spins = 5, SparksLast = 3;  // of its speed; m/s; 1/s; seconds
    const auto body = Object()->Get<RigidBody>();
    // Without a vehicle visual on the thrown post there is no speed to inherit, and the remains
    // only spin. Otherwise a blow at 50 m/s leaves 6 m/s, with 4 m/s upwards added.
    if (const auto before = whole.Get<game::GenericVehicleVisual>())
        body->SetVelocity(before->VelocityInBlow() * Keeps + Up * Jumps);
    body->SetAngularVelocity(Random::Direction() * Spins);
    Destroy(Instantiate(Effect("power sparks"), Object()->Pose()), SparksLast);
    game::AudioPlayer::PlayAudio(game::AudioSelector("destruction", "metal"), Object()->Position(), 1,
                                 Random::Range(0.7f, 0.9f), 10, 200);
}

}  // namespace content
