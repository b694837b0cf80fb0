/*
 * Builds two flock templates, one of pigeons and one of gulls, and hands out the one asked for.
 * FlockOf makes both on its first call and keeps them. MakeFlock puts a sound source and the flock
 * behaviour on one object and gives it a single bird from MakeBird as the prefab to repeat. Both
 * kinds go through the same steps and differ in names, model, number, radius and feather colour.
 */
#include "content/people/Birds.h"

#include "content/foes/Foes.h"
#include "content/modelling/Model.h"
#include "engine/audio/AudioSource.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Resources.h"
#include "game/destruction/PropDestruction.h"
#include "game/foundation/tables/Layers.h"
#include "game/people/BirdsFlock.h"

namespace content {

using engine::Material, engine::Ref, engine::SceneObject;

/// Wings lie on its back, or beat.
static std::shared_ptr<Material> Plumage(bool flies) {
    const auto material = Material::Create("Model");
    material->SetKeyword("WINGS", true);
    material->SetKeyword("MATTE", true);
    material->Set("Flies", flies ? 1.f : 0.f);
    return material;
}

static Ref<SceneObject> MakeBird(Bird kind) {
    const Ref<SceneObject> bird = engine::NewTemplate(kind == Bird::Gull ? "gull" : "pigeon");
    modelling::Model model;
    kind == Bird::Gull ? foes::Gull(model) : foes::Pigeon(model);
    bird->Add<engine::MeshRenderer>()->Mesh = engine::Mesh::Create(model.Mesh(), bird->Name);
    bird->SetLayer(game::Layers::Prop);
    const auto body = bird->Add<engine::SphereCollider>();
    body->SetRadius(0.25f);
    body->SetTrigger(true);  // it stops nobody
    bird->Add<game::PropDestruction>();
    return bird;
}

static Ref<SceneObject> MakeFlock(Bird kind) {
    // Both kinds share this one pair of materials, since the statics outlive the first call: a
    // value set later on either shows on pigeons and gulls alike.
    static const auto rests = Plumage(false), flies = Plumage(true);
    const Ref<SceneObject> object = engine::NewTemplate(kind == Bird::Gull ? "gulls" : "pigeons");
    const auto wings = object->Add<engine::AudioSource>();
    wings->Resource = engine::Resources::Load<engine::Sound>("sounds/people/wings");
    wings->Positional = true;
    wings->MaxDistance = 60;
    const auto flock = object->Add<game::BirdsFlock>();
    flock->CreateOnStart = false;  // whoever makes it says of what kind it is
    flock->InstancePrefab = MakeBird(kind);
    flock->RandomInstance = kind == Bird::Gull ? engine::Int2(3, 6) : engine::Int2(4, 9);
    flock->Radius = kind == Bird::Gull ? 6 : 3.5f;
    flock->PerInstanceRadius = 0.35f;
    flock->GroundOffset = 0.21f;
    flock->IdleMaterial = rests;
    flock->FlyMaterial = flies;
    flock->Feathers = {"effects", "feathers"};
    flock->FeatherColor = engine::Color::Hex(kind == Bird::Gull ? 0xF4F4F0 : 0xA9B4C4);
    return object;
}

Ref<SceneObject> FlockOf(Bird kind) {
    // Asking for one kind builds the other too; later calls build nothing.
    static const Ref<SceneObject> pigeons = MakeFlock(Bird::Pigeon), gulls = MakeFlock(Bird::Gull);
    return kind == Bird::Gull ? gulls : pigeons;
}

}  // namespace content
