/*
 * Builds the burning remains for each vehicle design and sets them flying when one takes a
 * vehicle's place. MakeTemplate gives each part of the wrecked model its own mesh, box and body;
 * the first part is the shell. MakeNext adds one template per call to a shared list, and
 * MakeWrecks makes those still lacking. In a new wreck OnCreated sets the speeds of the burst and
 * ComeFrom adds the vehicle's own on top, so OnCreated has to run first. The table at the end
 * holds the crash sounds that the shell loads.
 */
#include "content/traffic/Wrecks.h"

#include "content/Offered.h"
#include "content/effects/Effects.h"
#include "content/modelling/Assembly.h"
#include "engine/core/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/props/PropFadeout.h"
#include "game/foundation/assets/CollideSFXData.h"
#include "game/foundation/helpers/GameUtils.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/sound/CollideSFX.h"
#include "game/foundation/tables/GameConstants.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/traffic/GenericVehicleVisual.h"

namespace content {

using namespace engine;

Ref<SceneObject> Wreck::MakeTemplate(const VehicleDesign& design, int chunks, float mass) {
    constexpr float PieceMass = 25, Thinnest = 0.08f;
    static const modelling::Surfaces burnt("wreck");
    const Ref<SceneObject> object = NewTemplate(design.Name);
    const auto wreck = object->Add<Wreck>();
    const modelling::Model form = WreckOf(design, chunks);
    std::vector<MeshData> meshes = form.MeshesOfParts();
    for (size_t i = 0; i < meshes.size(); ++i) {
        // The index has to stay in step with `form.Parts`, so an empty part is skipped here and
        // not removed beforehand. The first part must have corners: `Shell` is set from it, and
        // OnCreated uses it without a check.
        if (meshes[i].Corners.empty()) continue;
        const bool isShell = i == 0;
        const Ref<SceneObject> piece = NewObject(form.Parts[i].Name, object);
        piece->SetLocalPosition(form.Parts[i].Pivot);
        piece->SetLayer(isShell ? int(game::Layers::Default) : int(game::Layers::DestroyedProp));
        const auto renderer = piece->Add<MeshRenderer>();
        renderer->Mesh = Mesh::Create(std::move(meshes[i]), design.Name);
        renderer->Materials = {burnt.Full};
        const Bounds bounds = renderer->Mesh->Bounds();
        const auto box = piece->Add<BoxCollider>();
        box->SetCenter(bounds.Center);
        // A lid 0.05 m thick would get a box of 0.045 m; the lower bound makes that 0.08 m and
        // leaves the other two axes alone.
        box->SetSize(glm::max(bounds.Size() * 0.9f, Vec3(Thinnest)));
        const auto body = piece->Add<RigidBody>();
        // Of 1200 kg the shell gets 840. A piece weighs 25 kg however many there are, so the sum
        // need not be `mass`.
        body->Mass = isShell ? mass * 0.7f : PieceMass;
        body->IsInterpolated = true;
        if (!isShell) continue;
        wreck->Shell = piece;
        piece->SetTag(game::GameConstants::BIGSPLASH_TAG);
        piece->Add<game::CollideSFX>()->Data = Resources::Load<game::CollideSFXData>("tables/impacts/vehicle");
    }
    const auto fadeout = object->Add<game::PropFadeout>();
    fadeout->LifeDuration = 25;
    fadeout->FadeDistance = chunks > 1 ? 600 : 180;  // aircraft fall from high up
    return object;
}

void Wreck::OnCreated() {
    constexpr float Lift = 3, FlashLasts = 6;  // m/s, seconds
    constexpr double Passed = 1;               // seconds
    const Vec3 middle = Object()->ToWorld({0, 0.6f, 0});
    Destroy(Instantiate(Effect("explosion"), {middle, NoRotation}), FlashLasts);
    // As a child of the shell the fire travels with it, while the flash stays where the vehicle
    // burst.
    Instantiate(Effect("burning"), {Shell->Position() + Up * 0.5f, NoRotation}, Shell);
    game::AudioPlayer::PlayAudio(game::AudioSelector("destruction", "explosion"), middle, 1, Random::Range(0.9f, 1.1f),
                                 12, 400);

    MeetHero(false);
    After(Passed, {this, &Wreck::StandInHisWay});
    for (SceneObject* piece : Object()->Children()) {
        const auto body = piece->Get<RigidBody>();
        const bool isShell = Shell == piece;
        // The half metre tilts the direction upward. A piece 1 m to the side at the height of
        // `middle` flies along (0.89, 0.45); at 5 m/s, with the 4 m/s below, it leaves with 4.5
        // outward and 6.2 up.
        const Vec3 out = Normalised(piece->Position() - middle + Up * 0.5f) * Random::Range(5.f, 9.f);
        body->SetVelocity(isShell ? Up * Lift : out + Up * 4.f);
        body->SetAngularVelocity(Random::Direction() * (isShell ? 1.f : 7.f));
    }
}

/// Whoever flew right through it is gone before it is in his way.
void Wreck::MeetHero(bool meets) {
    // The flag handed over says whether to ignore, hence the negation. Without a hero nothing
    // happens.
    if (const auto hero = game::VyrnController::Instance())
        game::GameUtils::SetIgnoreColliders(Object(), hero->CapsuleController, !meets, true);
}

void Wreck::ComeFrom(const SceneObject& whole) {
    constexpr float Keeps = 0.85f;                                 // of its speed
    const auto vehicle = whole.Get<game::GenericVehicleVisual>();  // a trailer is none
    const auto body = whole.Get<RigidBody>();
    if (!body) return;
    const Vec3 speed = vehicle ? vehicle->VelocityInBlow() : body->Velocity();
    for (SceneObject* piece : Object()->Children()) {
        const auto part = piece->Get<RigidBody>();
        // At 20 m/s each piece gains 17 and they spread around a moving middle. Setting the speed
        // instead of adding it would wipe out the burst.
        part->SetVelocity(part->Velocity() + speed * Keeps);
    }
    const auto shell = Shell->Get<RigidBody>();
    shell->SetAngularVelocity(shell->AngularVelocity() + body->AngularVelocity());
}

// Made at the first call, so it is there whichever static object asks for it first. Its length is
// also the index of the next design: nothing but MakeNext may add to it.
static std::vector<game::PrefabHolder::Container>& Wrecks() {
    static std::vector<game::PrefabHolder::Container> wrecks;
    return wrecks;
}

bool Wreck::MakeNext() {
    constexpr float Car = 2.8f, CarMass = 1200, LargeMass = 6000;  // metres from the middle to the nose; kg
    if (Wrecks().size() == VehicleDesigns().size()) return false;
    const VehicleDesign& design = VehicleDesigns()[Wrecks().size()];
    // A nose 2.5 m from the middle makes a car: one chunk, 1200 kg. One at 6 m gives four chunks
    // and 6000 kg, and through the chunks also the longer fade distance.
    const bool isCar = design.Mesh(modelling::DetailLevel::Middle)->Bounds().Max().z < Car;
    const Ref<SceneObject> wreck = MakeTemplate(design, isCar ? 1 : 4, isCar ? CarMass : LargeMass);
    Wrecks().push_back({design.Name, {wreck}});
    return true;
}

// Designs that earlier calls of MakeNext have done are not made again. The caller gets a copy of
// the list.
static std::vector<game::PrefabHolder::Container> MakeWrecks() {
    while (Wreck::MakeNext()) {}
    return Wrecks();
}
static const Category<game::PrefabHolder> Added{"wrecks", MakeWrecks};

// MakeTemplate loads the table by this same path; change both together.
static const Offered Crashes{"tables/impacts/vehicle",
                             [] {
    const auto data = std::make_shared<game::CollideSFXData>();
    // The speeds go in squared: 1.5, 6 and 14 become 2.25, 36 and 196.
    for (const auto& [name, speed] : {std::pair("crash-soft", 1.5f), {"crash-middle", 6.f}, {"crash-hard", 14.f}})
        data->Impacts.push_back({{"traffic", name}, {0, speed * speed}});
    data->SpacialDistance = {5, 160};
    return data;
                             }};

}  // namespace content
