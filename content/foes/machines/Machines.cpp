/*
 * Gathers the prefabs of all machines into one category and holds the helpers that their makers
 * share: surface, targets, visibility and the thread of light that warns of a shot. Prefabs refer
 * to each other by category and name, so a missile finds its explosion without holding it. The
 * thread takes two steps: AddThread creates it hidden, and ShowThread is then called again and
 * again with the progress of the aim.
 */
#include "content/foes/machines/Machines.h"

#include "content/Offered.h"
#include "content/effects/Effects.h"
#include "content/effects/Homing.h"
#include "content/effects/Projectiles.h"
#include "engine/render/lines/Ribbon.h"
#include "game/city/levels/LODComponent.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/population/CityAliveManager.h"
#include "game/session/GameManager.h"

namespace content::foes {

using namespace engine;

namespace {

// Does its work once, as soon as a copy of the explosion starts: it wrecks what is within 3.5,
// frightens within 45 and makes the noise.
class Bursts : public Component {
    void OnStarted() override {
        constexpr float Radius = 3.5f, Fear = 45;
        Wreck(Object()->Position(), Radius);
        game::Terror::Frighten(Object()->Position(), Fear);
        game::AudioPlayer::PlayAudio({"destruction", "explosion"}, Object()->Position(), 0.7f, 1.3f, 12, 250);
    }
};

/// A large explosion would hide what comes next.
Ref<SceneObject> MakeMissileHit() {
    const Ref<SceneObject> hit = NewTemplate("missile hits");
    Instantiate(Effect("ember hit"), hit)->SetLocalScale(2);
    Instantiate(Effect("smoke puff"), hit)->SetLocalScale(1.5f);
    hit->Add<Bursts>();
    return hit;
}

std::vector<game::PrefabHolder::Container> MakeAll() {
    std::vector<game::PrefabHolder::Container> all{{"missile", {MakeHomingMissile()}},
                                                   {"missile hits", {MakeMissileHit()}}};
    // Each maker returns a whole list, since one machine can bring several prefabs; the drones
    // bring three. The returned list lives until the inner loop ends, so its entries can be moved
    // out instead of copied.
    for (const auto make : {MakeDrones, MakeMechs, MakeTurrets, MakeCarriers, MakeOrderlies})
        for (game::PrefabHolder::Container& container : make()) all.push_back(std::move(container));
    return all;
}
// This name is the first word in references such as {"machines", "missile hits", 0}; renaming it
// breaks them.
const Category<game::PrefabHolder> Added{"machines", MakeAll};

}  // namespace

Ref<SceneObject> MakeHomingMissile() {
    const auto missile = MakeMissile();
    missile->Speed = 26;
    // Must match the name given in MakeAll.
    missile->destroyParticle = {"machines", "missile hits", 0};
    const auto homing = missile->Object()->Add<Homing>();
    homing->Straight = 0.3f;
    homing->Turns = 240;
    homing->GivesUp = 7;
    homing->Aimed = 0.9995f;
    return missile->Object();
}

// The surfaces are made at the first call and shared from then on; the reference stays valid as
// long as the program runs.
const modelling::Surfaces& Coat() {
    static const modelling::Surfaces surfaces("machine");
    return surfaces;
}

// Makes an object vulnerable to both blows and breath. Child colliders count for both, so the
// collider may sit deeper down. The blow target is returned so that the caller can refine it, as
// the drone does with its priority.
Ref<game::VyrnCombatTarget> AddTarget(SceneObject& object, float health, float burnsEvery) {
    object.SetLayer(game::Layers::Npc);
    const auto target = object.Add<game::VyrnCombatTarget>();
    target->Health = health;
    target->IncludeChildColliders = true;
    target->HitImpact = {"destruction", "metal"};
    const auto beam = object.Add<game::VyrnLaserTarget>();
    beam->IncludeChildColliders = beam->SyncWithVyrnCombat = true;
    beam->CooldownInterval = burnsEvery;
    beam->DamageTable[game::LaserType::Air] = 40;  // else a drone, which no fist reaches, would mind no breath
    beam->DamageTable[game::LaserType::Fire] = 60;
    return target;
}

// Each call makes a profile of its own, so one machine's distance can change without touching the
// others.
void AddDetail(SceneObject& object, float seenFrom) {
    const auto profile = std::make_shared<game::LODProfile>();
    profile->MaxDistance = seenFrom;
    object.Add<game::LODComponent>()->lodProfile = profile;
}

Ref<Line> AddThread(const Ref<SceneObject>& on) {
    const auto thread = NewObject("thread of light", on)->Add<Line>();
    // ShowThread writes positions in the world, so the line must not take them as relative to its
    // parent, which moves.
    thread->InWorld = true;
    thread->StartColor = thread->EndColor = Color::Hex(0xE6FF7A);
    thread->SetEnabled(false);
    return thread;
}

// Expects aimed to run from 0 to 1; from 1 on the thread is hidden, which is also how a caller
// turns it off. With Grips at 2.5 it is halfway to the hero at 0.2 and reaches him at 0.4. Its
// width grows with the square, from 0.03 to 0.0425 at half time and almost 0.08 at the end, so it
// swells mostly just before the shot.
void ShowThread(Line& thread, Vec3 gun, float aimed) {
    constexpr float Grips = 2.5f;  // sooner than the shot comes
    thread.SetEnabled(aimed < 1);
    if (aimed >= 1) return;
    thread.Points = {gun, Lerp(gun, game::GameManager::Instance()->VyrnPosition(), aimed * Grips)};
    thread.StartWidth = thread.EndWidth = 0.03f + 0.05f * aimed * aimed;
}

void Wreck(Vec3 place, float radius) { game::GameManager::ExplodeRadius(place, radius, true, false, true); }

}  // namespace content::foes
