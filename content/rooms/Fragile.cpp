/*
 * Makes templates of things that break. MakeFragile builds both models under one object, hides the
 * broken one and gives the object a box, a target for blows and a target for the beam. When the
 * combat target reports its death, Burst swaps the models, takes the colliders away, sends off
 * clouds and noise and dims the lamp. What it needs for that lies in the fields that MakeFragile
 * fills in beforehand.
 */
#include "content/rooms/Fragile.h"

#include "content/effects/Effects.h"
#include "content/effects/Upwards.h"
#include "content/modelling/Assembly.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/view/CameraFeel.h"

#include <utility>

namespace content::laboratory {

using namespace engine;

namespace {

class Fragile : public Component {
public:
    Ref<SceneObject> Whole, Broken;
    Ref<Light> Lamp;
    std::string Effect;

private:
    void OnStarted() override { Object()->Get<game::VyrnCombatTarget>()->OnDead.Add(this, &Fragile::Burst); }
    void Burst() {
        // A second report of death does nothing: without this the lamp would be dimmed again and
        // the clouds would fly twice.
        if (std::exchange(_isBurst, true)) return;
        const Vec3 middle = Object()->Position() + Up * 2.f;
        Whole->SetActive(false);
        Broken->SetActive(true);
        // The box that MakeFragile added goes too, so what is left no longer blocks the way as the
        // whole thing did.
        for (const auto& solid : Object()->GetAll<Collider>()) solid->SetEnabled(false);
        constexpr float Indoors = 0.55f;  // larger clouds would hide the fight
        for (const char* effect : {Effect.c_str(), "ice burst"}) {
            const Ref<SceneObject> design = content::Effect(effect);
            const Ref<SceneObject> flies = Instantiate(design, {middle, Upwards(design)});
            flies->SetLocalScale(Vec3(Indoors));
            Destroy(flies, 4);
        }
        game::AudioPlayer::PlayAudio({"destruction", "glass"}, middle, 1, Random::Range(0.85f, 1.1f), 8, 90);
        game::CameraFeel::CameraShake("impact", "punch", 0);
        // A thing that doesn't shine has no lamp. One of strength 2 goes on at 0.7.
        if (Lamp) Lamp->Intensity *= 0.35f;
    }
    bool _isBurst = false;
};

}  // namespace

Ref<SceneObject> MakeFragile(const FragileThing& thing) {
    // Made at the first call and shared by the things made afterwards.
    static const modelling::Surfaces surfaces("laboratory things", "PLACE");
    const auto build = [&](void (*form)(modelling::Model&), const Ref<SceneObject>& parent) {
        modelling::Model model;
        form(model);
        return modelling::Assemble(model, surfaces, parent.Raw());
    };
    const Ref<SceneObject> object = NewTemplate(thing.Name);
    object->SetLayer(game::Layers::Prop);
    const auto fragile = object->Add<Fragile>();
    fragile->Effect = thing.Effect;
    fragile->Whole = build(thing.Whole, object);
    fragile->Broken = build(thing.Broken, object);
    fragile->Broken->SetActive(false);
    const auto box = object->Add<BoxCollider>();
    // The box stands on the object's origin: 3 high, its middle is at 1.5 and it reaches from 0 to
    // 3.
    box->SetCenter({0, thing.Size.y / 2, 0});
    box->SetSize(thing.Size);
    const auto target = object->Add<game::VyrnCombatTarget>();
    target->Health = 15;
    target->DontSnap = true;
    const auto beam = object->Add<game::VyrnLaserTarget>();
    beam->SyncWithVyrnCombat = true;
    beam->CooldownInterval = 0.15f;
    if (thing.Shines <= 0) return object;
    fragile->Lamp = NewObject("light", object)->Add<Light>();
    fragile->Lamp->Object()->SetLocalPosition({0, 2.6f, 0});
    fragile->Lamp->Kind = Light::Shape::Point;
    fragile->Lamp->Color = thing.Light;
    fragile->Lamp->Range = 7;
    fragile->Lamp->Intensity = thing.Shines;
    return object;
}

}  // namespace content::laboratory
