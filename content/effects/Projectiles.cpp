#include "content/effects/Projectiles.h"

#include "content/effects/Effects.h"
#include "content/foes/Foes.h"
#include "content/modelling/Assembly.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/lines/Ribbon.h"
#include "engine/scene/Resources.h"
#include "game/hero/projectiles/BulletTrail.h"
#include "game/hero/projectiles/ProjectileBase.h"

namespace content {

using namespace engine;

namespace {

void AddSound(const Ref<SceneObject>& object, const char* name, bool loops) {
    const auto source = object->Add<AudioSource>();
    source->Resource = Resources::Load<Sound>(name);
    source->Loop = source->PlayWhenEnabled = loops;
    source->Positional = true;
    source->MinDistance = 8;
    source->MaxDistance = 140;
}

template <class T>
Ref<T> Make(const char* name, void (*model)(modelling::Model&), const char* tail, const char* sound) {
    static const modelling::Surfaces surfaces("Model");
    const Ref<SceneObject> object = NewTemplate(name);
    modelling::Assemble(FoeDesign{name, model}.Make(modelling::DetailLevel::Near), surfaces, object.Raw());
    Instantiate(Effect(tail), object);
    AddSound(object, sound, true);
    return object->Add<T>();
}

Ref<SceneObject> MakeFireball(bool small) {
    const auto ball =
        Make<game::FireballTrail>("fireball", foes::Fireball, "ember trail", "sounds/destruction/fire-loop");
    ball->SmallReaction = small;
    ball->Speed = small ? 34 : 28;
    ball->AngularSpeed = small ? 6 : 16;
    ball->DamageLookup = "fireball";
    ball->destroyParticle = {"effects", small ? "ember hit" : "ember blast", 0};
    if (small) ball->Object()->SetLocalScale(0.5f);
    return ball->Object();
}

Ref<SceneObject> MakeTracer() {
    const Ref<SceneObject> object = NewTemplate("tracer");
    const auto light = object->Add<Trail>();
    light->Material = Material::Create("Beam");
    light->StartWidth = 0.1f;
    light->EndWidth = 0.02f;
    light->Lifetime = 0.08f;
    light->Colors = {{{0, Color::Hex(0xFFE7A0)}, {1, Color::Hex(0xFF9A30)}}};
    AddSound(object, "sounds/foe/ricochet-1", false);
    const auto bullet = object->Add<game::BulletTrail>();
    bullet->ImpactSpark = {"effects", "grazed", 0};
    bullet->ImpactGround = {"effects", "bullet", 0};
    bullet->BulletPassby = {"foe", "ricochet"};
    return object;
}

}  // namespace

/// It turns too slowly for somebody who gets out of its way late.
Ref<game::MissileTrail> MakeMissile() {
    const auto missile = Make<game::MissileTrail>("missile", foes::Missile, "ember trail", "sounds/foe/missile-loop");
    missile->Speed = 36;
    missile->AngularSpeed = 28;
    missile->Timeout = 8;
    missile->destroyParticle = {"effects", "explosion", 0};
    return missile;
}

std::vector<Ref<SceneObject>> MakeProjectileTemplates() {
    const Ref<game::MissileTrail> missile = MakeMissile();
    missile->DamageLookup = "police missile";
    return {MakeFireball(false), missile->Object(), MakeFireball(true), MakeTracer()};
}

}  // namespace content
