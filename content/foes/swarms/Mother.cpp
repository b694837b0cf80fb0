/*
 * Moves a mother of larvae through her fight and builds her from her parts. PutMother puts her
 * together while she is inactive, and waking her starts Live, which swims and turns beside the
 * hero until MayShoot agrees and then waits for Shoot to finish. Shoot warns, fixes its direction
 * and rushes through him. Two things are shared: _aims, by which the mothers take turns, and
 * _velocity, which carries over from the rush into Swim. Her death leads to Burst, which tells the
 * listeners of OnBurst before she is destroyed.
 */
#include "content/foes/swarms/Mother.h"

#include "content/foes/Fights.h"
#include "content/foes/Foes.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/lines/Ribbon.h"
#include "engine/scene/Scene.h"
#include "game/enemies/EnemyManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/fight/VyrnLaserTarget.h"
#include "game/view/CameraFeel.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace content {

using namespace engine;

static constexpr float HeardFrom = 30, HeardTo = 600;  // metres

static Vec3 Hero() { return game::VyrnController::Instance()->Object()->Position(); }

// Target must be set by now. The factor before the distances falls as she grows: 1.2 for a size of
// 6 and 0.75 for 15.
void Mother::OnStarted() {
    Target->OnHit.Add(this, &Mother::TakeHit);
    Target->OnDead.Add(this, &Mother::Burst);
    game::AudioPlayer::PlayAudio({"foe", "roar"}, Ref<Transform>(Object()), 0.9f, 1.5f - 0.05f * Size, HeardFrom,
                                 HeardTo);
    StartRoutine(Live());
}

void Mother::OnFrame() {
    constexpr float Calms = 3, Swells = 0.12f;  // a second; share of her size
    _flinches = std::max(_flinches - Calms * Time::Delta(), 0.f);
    // A hit sets _flinches to 0.7, and at 3 a second it is used up in about 0.23 seconds. The sway
    // stays below 0.12 * 0.7, some 8 percent, and ends at exactly Size, since the sine is zero
    // with it.
    Body->SetLocalScale(Size * (1 + Swells * _flinches * std::sin(40 * _flinches)));
}

// The larger value is kept, not the sum, so a quick run of hits holds her at 0.7 and doesn't blow
// her up.
void Mother::TakeHit(float) { _flinches = std::max(_flinches, 0.7f); }

// ---- what she does ----

/// She comes into his sight first, and one after the other: between two who shoot at once nobody finds a way out.
bool Mother::MayShoot(float waited) const {
    constexpr float Patience = 5;  // seconds
    const auto aims = [](const Ref<Mother>& one) { return one->_aims; };
    // Patience makes up for not being seen, and for nothing else: held fire or another mother's
    // aim still stops her, however long she has waited. Her own _aims is false here, as Live
    // doesn't ask while she shoots.
    return (IsSeen() || waited > Patience) && !game::EnemyManager::HoldsFire() &&
           std::ranges::none_of(Scene::All<Mother>(), aims);
}

Routine Mother::Live() {
    constexpr float Turns = 55;  // degrees a second
    while (true) {
        const float waits = Random::Range(Waits);
        // MayShoot is asked once the wait is over, so it gets the time beyond it. With a wait of 5
        // seconds she may shoot at 5 if she is seen, and unseen only after 10.
        for (float since = 0; since < waits || !MayShoot(since - waits); since += Time::Delta()) {
            // Post is an offset in the world. It doesn't turn with the hero, so he can look away
            // from her without dragging her along.
            Swim(Hero() + Post);
            TurnTo(Hero() - Object()->Position(), Turns);
            co_await NextFrame();
        }
        co_await Shoot();
    }
}

Routine Mother::Shoot() {
    constexpr float Tells = 1.9f, Aims = 1.25f, Turns = 160;  // seconds; degrees a second
    constexpr float Fast = 80, Beyond = 34;                   // m/s; metres behind him
    game::AudioPlayer::PlayAudio({"foe", "blast-charge"}, Ref<Transform>(Object()), 1, 0.8f, HeardFrom, HeardTo);
    // Set before the first wait, so that another mother who asks later in the same frame already
    // finds the turn taken.
    _aims = true;
    for (float age = 0; age < Tells; age += Time::Delta()) {
        // The share reaches 1 at 1.25 seconds, just when she stops turning. For the remaining 0.65
        // the wide light stands still, and this is his time to get out of it.
        Shine(age / Aims);
        // Her own place as the goal means a wanted speed of zero, so she brakes; from 26 m/s that
        // takes about 0.6 seconds.
        Swim(Object()->Position());
        if (age < Aims) TurnTo(Hero() - Object()->Position(), Turns);
        co_await NextFrame();
    }
    game::AudioPlayer::PlayAudio({"foe", "roar"}, Ref<Transform>(Object()), 1, 1.7f - 0.05f * Size, HeardFrom, HeardTo);
    const Vec3 way = Object()->Forward();
    bool hasBitten = false;
    // The length is fixed at the start and doesn't follow him. If he is 46 metres away she goes 46
    // + 34 = 80 metres, which takes one second.
    for (float left = Distance(Hero(), Object()->Position()) + Beyond; left > 0; left -= Fast * Time::Delta()) {
        // Stored as well as used, so that Swim afterwards has to slow her from this speed and she
        // doesn't stop dead.
        _velocity = way * Fast;
        Object()->Translate(_velocity * Time::Delta());
        // She is over him for many frames: 19.2 metres of bite at size 6 last about a quarter of a
        // second. The flag makes it one bite.
        if (!hasBitten && Bites()) {
            hasBitten = true;
            game::VyrnController::Instance()->BigHitReaction(Object()->Position(), way * 30.f, false, false, "bitten");
        }
        co_await NextFrame();
    }
    _aims = false;
    Shine(0);
    // Keeps her distance and changes the side.
    Post = way * glm::length(Post);  // where she is now; she needn't go round him
}

/// A thread that finds him, and widens when she no longer turns.
void Mother::Shine(float share) {
    constexpr float Thin = 0.12f, Wide = 0.25f, Reach = 110;  // metres; the second for each of her size
    Mouth->Size = 0.3f * Size * std::min(share, 1.f);
    Way->SetEnabled(share > 0);
    // At size 6 the light jumps from 0.12 to 1.5 metres once the share is 1.
    Way->StartWidth = share < 1 ? Thin : Wide * Size;
    Way->EndWidth = Way->StartWidth;
    // The points are in her own space, so the light turns with her. Reach stays in metres because
    // her object isn't scaled, only Body is.
    Way->Points = {Mouth->Object()->LocalPosition(), Mouth->Object()->LocalPosition() + Forward * Reach};
}

// Tests her middle, not her outline. Without z > 0 a place behind the camera could also fall
// between 0 and 1.
bool Mother::IsSeen() const {
    const Vec3 at = Camera::Main()->WorldToViewport(Object()->Position());
    return at.z > 0 && at.x > 0 && at.x < 1 && at.y > 0 && at.y < 1;
}

// A tube ahead of her as wide as her size, without an end. At size 6 its radius is 6 metres where
// Bites has 4.5, which leaves 1.5 to spare.
bool Mother::IsAbout(Vec3 place) const {
    const Vec3 there = Object()->Pose().ToLocal(place);
    return _aims && there.z > 0 && glm::length(Vec2(there)) < Size;
}

bool Mother::Bites() const {
    constexpr float Wide = 0.75f, Long = 1.6f;  // of her size
    const Vec3 there = Object()->Pose().ToLocal(Hero());
    return std::abs(there.z) < Long * Size && glm::length(Vec2(there)) < Wide * Size;
}

void Mother::Swim(Vec3 to) {
    constexpr float Fastest = 26, Eager = 0.9f, Agile = 45;  // m/s; a second; m/s²
    // The speed follows the distance: 10 metres away she wants 9 m/s, and from about 29 metres on
    // she is held at 26.
    const Vec3 wanted = ClampLength((to - Object()->Position()) * Eager, Fastest);
    _velocity = MoveTowards(_velocity, wanted, Agile * Time::Delta());
    Object()->Translate(_velocity * Time::Delta());
}

void Mother::TurnTo(Vec3 way, float degreesPerSecond) {
    // No direction, no rotation: this happens if she is exactly where the hero is.
    if (way == Vec3(0)) return;
    Object()->SetRotation(RotateTowards(Object()->Rotation(), LookRotation(way), degreesPerSecond * Time::Delta()));
}

void Mother::Burst() {
    // A second call must not scatter the pieces or tell the listeners again.
    if (std::exchange(_isBurst, true)) return;
    const Vec3 here = Object()->Position();
    for (const float along : {-1.f, 0.f, 0.7f})
        foes::ShowEffect("cold hit", Object()->ToWorld({0, 0, along * Size}), 0.8f * Size);
    for (int i = 0; i < 6; ++i) {  // pieces as large as her children
        // Each piece is turned 60 degrees further and set 0.4 of her size out, 2.4 metres at size
        // 6.
        const Quat aside = FromEuler(0, 0, 60.f * float(i)) * Object()->Rotation();
        game::SelectorSpawner::SpawnSelector({"swarm", "dead larva", 0}, {here + aside * Up * (0.4f * Size), aside})
            ->SetLocalScale(0.3f * Size);
    }
    game::AudioPlayer::PlayAudio({"foe", "part-off"}, here, 1, 0.7f, HeardFrom, HeardTo);
    game::CameraFeel::ShockWave(here, 2, false);
    game::CameraFeel::CameraShake("impact", "flash", 3);
    // Before Destroy, because the listeners still read her: Onslaught takes her place and size
    // from it.
    OnBurst();
    Destroy(Object());
}

// ---- what she is made of ----

static Ref<SceneObject> Look(const Ref<SceneObject>& parent) {
    // Mesh and material are made once and shared by all mothers, so a change to this material for
    // one would show on each. What sets them apart is the scale of Body.
    static const auto mesh = [] {
        const modelling::DetailScope scope(modelling::DetailLevel::Middle);
        modelling::Model mother;
        foes::BroodMother(mother);
        return Mesh::Create(mother.Mesh(), "mother of larvae");
    }();
    static const auto material = [] {
        const std::shared_ptr<Material> made = Material::Create("Model");
        made->SetKeyword("WRIGGLES", true);
        return made;
    }();
    const auto shown = NewObject("body", parent)->Add<MeshRenderer>();
    shown->Mesh = mesh;
    shown->Materials = {material};
    return shown->Object();
}

// Here from is a place in the world, while post is counted from the hero. She must not start
// exactly where he is, or she has no direction to look in.
Ref<Mother> PutMother(const Ref<SceneObject>& brood, Vec3 from, Vec3 post, float size, float health) {
    const Ref<SceneObject> object = NewObject("mother", brood);
    object->SetActive(false);  // until all is set
    object->SetPose({from, LookRotation(Hero() - from)});
    object->SetLayer(game::Layers::Npc);
    // Three spheres that overlap along her body: at size 6 their middles are at -6, -0.6 and 4.2
    // with a radius of 4.5, so they reach from -10.5 to 8.7.
    for (const float along : {-1.f, -0.1f, 0.7f}) {
        const auto flesh = object->Add<SphereCollider>();
        flesh->SetCenter({0, 0.2f * size, along * size});
        flesh->SetRadius(0.75f * size);
        // She passes through things instead of pushing them; whether she touches the hero is
        // worked out in Bites.
        flesh->SetTrigger(true);
    }
    const auto target = object->Add<game::VyrnCombatTarget>();
    target->Health = health;
    target->Priority = 1;
    // Onslaught also tells her from her children by this: its fire leaves out targets that have it
    // set. Without it she could burn with them.
    target->SnapClosestPoint = true;
    const auto burns = object->Add<game::VyrnLaserTarget>();
    burns->SyncWithVyrnCombat = true;
    burns->VyrnCombatHitSFX = false;

    const auto mother = object->Add<Mother>();
    mother->Size = size;
    mother->Post = post;
    mother->Target = target;
    mother->Body = Look(object);
    mother->Body->SetLocalScale(size);
    mother->Mouth = foes::AddEmber(object, {0, 0.36f * size, 1.3f * size}, foes::ColdLight, 8 * size, 0.2f);
    const auto way = NewObject("way", object)->Add<Line>();
    way->Material = Material::Create("Beam");
    way->StartColor = way->EndColor = foes::ColdLight;
    way->SetEnabled(false);
    mother->Way = way;
    MarkFoe(object, Up * size, mother->OnBurst);
    // Comes last, since OnStarted and OnFrame use Target and Body without asking whether they are
    // there.
    object->SetActive(true);
    return mother;
}

}  // namespace content
