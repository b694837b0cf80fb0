/*
 * Builds the templates of what enemies fire. Make puts together what fireballs and missiles have
 * in common: a model, a tail as a child, a looping sound and the game's component, which the
 * callers then tune. The missile for the list also passes through Announce, which gives it a
 * collider, a laser target, a plume, a screen marker and Nears, the component that sounds more
 * often the closer the shot is to the hero. The tracer has a trail of light in place of a model.
 */
#include "content/effects/Projectiles.h"

#include "content/effects/Effects.h"
#include "content/effects/Emitter.h"
#include "content/foes/Foes.h"
#include "content/interface/Palette.h"
#include "content/interface/hud/Markers.h"
#include "content/modelling/Assembly.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/lines/Ribbon.h"
#include "engine/scene/Resources.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/hero/projectiles/BulletTrail.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/hud/ScreenMarker.h"

namespace content {

using namespace engine;

namespace {

// One flag sets both looping and playing when enabled, so a sound that does not loop has to be
// started by something else.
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
    // Held once for each T, so the large and the small fireball share one set.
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
    // Scaling the root shrinks the tail along with the model, since it hangs below the same
    // object.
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

/// One hears from everywhere how near it is.
class Nears : public Component {
    // Expects a ProjectileBase on the same object; Make has added it before Announce adds this
    // component.
    void OnStarted() override { _shot = Object()->Get<game::ProjectileBase>(); }
    void OnFrame() override {
        constexpr float Far = 260, Longest = 0.7f, Shortest = 0.07f;  // metres, seconds
        const Ref<game::VyrnController> hero = game::VyrnController::Instance();
        if (!hero || _shot->Target != Ref<Transform>(hero->Object())) return;
        // Runs down only while the hero is the target, because the line above returns first.
        if ((_pause -= Time::Delta()) > 0) return;
        const float away = Distance(hero->Object()->Position(), Object()->Position()) / Far;
        // The pause has run out here and is not renewed, so beyond 260 m this is tested every
        // frame, and the first sound comes as soon as the missile is in range.
        if (away > 1) return;
        // At 130 m `away` is 0.5: the next sound follows after 0.385 s, and the last two arguments
        // below are 0.5 and 1.125. Close to the hero they tend to 0.07 s, 0.75 and 1.25.
        _pause = std::lerp(Shortest, Longest, away);
        game::AudioPlayer::PlayAudio("foe", "missile-near", 0, 0.75f - 0.5f * away, 1.25f - 0.25f * away);
    }

    Ref<game::ProjectileBase> _shot;
    float _pause = 0;  // seconds until the next sound
};

/// What hangs in the air behind it for some seconds leads the eye to who fired it.
const Emitter Plume{.Name = "plume",
                    .Count = 42,
                    .Streams = true,
                    .Radius = 0.1f,
                    .Speed = {0, 0.5f},
                    .Life = {2.2f, 3},
                    .Size = {0.34f, 0.5f},
                    .Drag = 2,
                    .Growth = Curve{{0, 0.6f}, {1, 2.2f}},
                    .Wear = Curve{{0, 0.05f}, {0.4f, 0.3f}, {1, 0.98f}},
                    .From = Color::Hex(0xE8E2DA),
                    .To = Color::Hex(0xF4F0EA)};

/// One sees and hears it come, and the hero's beam bursts it.
void Announce(const Ref<game::MissileTrail>& flies) {
    constexpr float Width = 0.9f;  // metres: easy to hit
    const Ref<SceneObject> missile = flies->Object();
    missile->SetLayer(game::Layers::Npc);
    // Used as the radius, so the sphere is 1.8 m across.
    missile->Add<SphereCollider>()->SetRadius(Width);
    missile->Add<game::VyrnLaserTarget>()->OnProjectileHit.Wire(
        flies.Raw(), [flies](Vec3, Vec3, game::LaserType) { flies->OnLaserHit(0); });
    missile->Add<Nears>();
    Add(Plume, NewObject(Plume.Name, missile));
    const auto mark = missile->Add<game::ScreenMarker>();
    mark->Settings = MarkerWith("missile", Magenta);
    mark->SetTarget(missile);
}

/// It turns too slowly for somebody who gets out of its way late.
Ref<game::MissileTrail> MakeMissile() {
    // DamageLookup stays unset and nothing from Announce is added here; both are left to the
    // caller.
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
    Announce(missile);
    // The place in this list is what counts, not the order of building. The missile is made
    // earlier because it needs two more steps.
    return {MakeFireball(false), missile->Object(), MakeFireball(true), MakeTracer()};
}

}  // namespace content
