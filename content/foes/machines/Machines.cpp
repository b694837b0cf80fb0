#include "content/foes/machines/Machines.h"

#include "content/Offered.h"
#include "content/effects/Effects.h"
#include "content/effects/Projectiles.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/MeshRenderer.h"
#include "game/destruction/props/PropFadeout.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/projectiles/ProjectileBase.h"

namespace content::foes {

using namespace engine;

namespace {

class Steers : public Component {
    void OnStarted() override { _missile = Object()->Get<game::MissileTrail>(); }
    void OnFrame() override {
        constexpr float Climbs = 0.3f, Turns = 240;    // seconds, degrees a second
        constexpr float GivesUp = 7, Aimed = 0.9995f;  // metres, a cosine
        _flies += Time::Delta();
        if (!_missile->Target) return;
        const Vec3 way = _missile->Target->Position() - Object()->Position();
        _isSure |= glm::length(way) < GivesUp && glm::dot(Normalised(way), Object()->Forward()) > Aimed;
        _missile->AngularSpeed = _flies < Climbs || _isSure ? 0 : Turns;
    }
    Ref<game::MissileTrail> _missile;
    float _flies = 0;
    bool _isSure = false;
};

/// A large explosion would hide what comes next.
Ref<SceneObject> MakeMissileHit() {
    const Ref<SceneObject> hit = NewTemplate("missile hits");
    Instantiate(Effect("ember hit"), hit)->SetLocalScale(2);
    Instantiate(Effect("smoke puff"), hit)->SetLocalScale(1.5f);
    return hit;
}

std::vector<game::PrefabHolder::Container> MakeAll() {
    std::vector<game::PrefabHolder::Container> all{{"missile", {MakeHomingMissile()}},
                                                   {"missile hits", {MakeMissileHit()}}};
    for (const auto make : {MakeDrones, MakeMechs, MakeTurrets, MakeCarriers})
        for (game::PrefabHolder::Container& container : make()) all.push_back(std::move(container));
    return all;
}
const Category<game::PrefabHolder> Added{"machines", MakeAll};

}  // namespace

Ref<SceneObject> MakeHomingMissile() {
    const auto missile = MakeMissile();
    missile->Speed = 26;
    missile->destroyParticle = {"machines", "missile hits", 0};
    missile->Object()->Add<Steers>();
    return missile->Object();
}

void FlyApart(SceneObject& figure, Vec3 from, float speed) {
    constexpr float KilogramsPerCubicMetre = 300, Spins = 6;
    for (const Ref<Glow>& light : figure.InChildren<Glow>(true)) DestroyNow(Ref<SceneObject>(light->Object()));
    for (const Ref<MeshRenderer>& part : figure.InChildren<MeshRenderer>()) {
        SceneObject& object = *part->Object();
        const Bounds& form = part->Mesh->Bounds();
        object.SetLayer(game::Layers::DestroyedProp);
        const auto box = object.GetOrAdd<BoxCollider>();
        box->SetCenter(form.Center);
        box->SetSize(form.Size() * 0.85f);
        box->SetEnabled(true);
        const auto body = object.Add<RigidBody>();
        body->Mass = form.Size().x * form.Size().y * form.Size().z * KilogramsPerCubicMetre + 5;
        body->IsInterpolated = true;
        const Vec3 out = Normalised(object.ToWorld(form.Center) - from + Up * 0.6f + 0.4f * Random::Direction());
        body->SetVelocity(out * speed * Random::Range(0.5f, 1.2f));
        body->SetAngularVelocity(Random::Direction() * Spins);
    }
    const auto fades = figure.Add<game::PropFadeout>();
    fades->LifeDuration = 12;
    fades->FadeDistance = 250;
}

}  // namespace content::foes
