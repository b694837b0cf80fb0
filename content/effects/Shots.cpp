/*
 * Builds two templates of shots, a tracer and a missile, each drawing a tapering trail of light.
 * The tracer also carries the game's BulletTrail with the effects for its impacts. The missile is
 * no more than a model and its trail, so whoever uses it must add what makes it fly.
 */
#include "content/effects/Shots.h"

#include "content/effects/Effects.h"
#include "content/foes/Foes.h"
#include "content/modelling/Assembly.h"
#include "engine/render/lines/Ribbon.h"
#include "game/hero/projectiles/BulletTrail.h"

namespace content {

using namespace engine;

static void AddTrail(SceneObject& object, float width, float seconds, const Color& color) {
    const Ref<Trail> trail = object.Add<Trail>();
    trail->Material = Material::Create("Beam");
    trail->StartWidth = width;
    trail->EndWidth = 0;
    trail->Lifetime = seconds;
    // Fades to the same colour without alpha, so the tail does not change its hue on the way out.
    trail->Colors = Gradient({{0, color}, {1, color.WithAlpha(0)}});
}

Ref<SceneObject> MakeTracer() {
    const Ref<SceneObject> tracer = NewTemplate("tracer");
    AddTrail(*tracer, 0.07f, 0.09f, Color::Hex(0xFFD27A));
    const Ref<game::BulletTrail> bullet = tracer->Add<game::BulletTrail>();
    bullet->ImpactSpark = {"effects", "blow"};
    bullet->ImpactGround = {"effects", "bullet"};
    return tracer;
}

Ref<SceneObject> MakeMissile() {
    // Kept between calls, so further missiles use the same surfaces.
    static const modelling::Surfaces surfaces("missile");
    const Ref<SceneObject> missile = NewTemplate("missile");
    modelling::Model model;
    foes::Missile(model);
    modelling::Assemble(model, surfaces, missile.Raw());
    AddTrail(*missile, 0.5f, 0.6f, Color::Hex(0xFFA040));
    return missile;
}

}  // namespace content
