/*
 * Decides what a boss does from frame to frame: turn and crawl towards the hero within his
 * territory, strike, rage or blow. `OnFrame` moves the hands first, then sees to plates, houses
 * and hero, and lets `Play` choose only when no attack runs; `Begin` starts the chosen state and
 * sets the rest that follows it. Events of `InfantBoss` and its plates break in with `Flinch`,
 * `Scream` and `Die`. The rest relies on `_home`, `_boss` and `_figure`, which `OnStarted` sets.
 */
#include "game/enemies/InfantMind.h"

#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "game/enemies/InfantBoss.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/foundation/tables/Layers.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/view/CameraFeel.h"

#include <algorithm>
#include <cmath>

namespace game {

void InfantMind::OnStarted() {
    _home = Object()->Position();
    _boss = Object()->Get<InfantBoss>();
    _figure = Object()->FirstInChildren<Animator>();
    _figure->OnGoals.Add(this, &InfantMind::Lead);
    _boss->OnBeaten.Add(this, &InfantMind::Die);
    for (const InfantBoss::Part& part : _boss->Parts) {
        part.combatTarget->OnHit.Add(this, &InfantMind::Flinch);
        part.combatTarget->OnDead.Add(this, &InfantMind::Scream);
    }
}

float InfantMind::Armour() const { return _boss->OverallHealth() / 100; }

bool InfantMind::IsBusy() const {
    // A cross-fade that has just begun counts too, though `Current` may still name the old state.
    return _figure->Next(AttackLayer).Name || _figure->Current(AttackLayer).Name != AnimHashes::Null;
}

void InfantMind::Begin(Name state) {
    constexpr float Wilder = 0.35f;  // faster, with nothing left
    // With half his armour left he is 1.175 times as fast; dead he falls at plain speed, where 0
    // armour would make it 1.35.
    _figure->Speed = _boss->IsDead() ? 1 : 1 + Wilder * (1 - Armour());
    _figure->CrossFade(state, 0.25f, AttackLayer);
    // More armour, longer rests: 1.3 times `Rest` when whole, little more than 0.3 times near the
    // end.
    _rests = Rest * (0.3f + Armour());
}

void InfantMind::OnFrame() {
    // Before the return below, so that given-up hands still sink back when he is dead.
    MoveHands();
    if (_boss->IsDead() || !VyrnController::Instance()) return;
    PointAtLivingPart();
    BreakHouses();
    KeepHeroOut();
    if (IsBusy()) return _figure->Set(Crawls, false);
    _rests -= Time::Delta();
    Play();
}

// ---- what he does next ----

static constexpr float Ahead = 50;  // degrees to both sides

void InfantMind::Play() {
    constexpr float Under = 32, Patience = 3;  // metres from his middle; seconds that one may hide
    constexpr float Stretches = 20;            // metres: at the end of his territory he tries it with his fingertips
    constexpr float Calm = 0.7f, Furious = 0.35f;  // of his armour
    const Vec3 place = VyrnController::Instance()->Object()->Position(), hero = Object()->ToLocal(place);
    const float away = glm::length(X0Z(hero)), side = Degrees(std::atan2(hero.x, hero.z));
    const bool left = hero.x < 0, isTooFar = !MayGoOn() && !CanReach(left, place, 0);
    // Out of reach from the edge of his territory, under him, or within 64 m and more than 100
    // degrees aside. One frame without this sets `_hides` back to 0.
    const bool hides = isTooFar || away < Under || (away < 2 * Under && std::abs(side) > 2 * Ahead);
    _hides = hides ? _hides + Time::Delta() : 0;
    const bool reaches = std::abs(side) < Ahead && CanReach(left, place, MayGoOn() ? 0 : Stretches);
    if (_rests > 0) return CrawlTo(hero, reaches);
    if (_hides > Patience) {
        _hides = 0;
        return Begin(Blows);
    }
    if (!reaches) return CrawlTo(hero, false);
    // Below 0.7 of his armour he rages after two strikes, below 0.35 after one, and only with the
    // hero within reach.
    if (Armour() < Calm && _since >= (Armour() < Furious ? 1 : 2)) {
        _since = 0;
        return Begin(Rages);
    }
    ++_since;
    Begin(left ? Left : Right);
}

// Asks for the point a metre ahead, so at the edge he can go on again as soon as he has turned
// inwards.
bool InfantMind::MayGoOn() const { return Distance(_home, Object()->Position() + Object()->Forward()) < Territory; }

/// `hero`: in his own space. He turns first, and goes no nearer than he must.
void InfantMind::CrawlTo(Vec3 hero, bool reaches) {
    constexpr float Near = 38;  // metres
    const float side = Degrees(std::atan2(hero.x, hero.z)), step = Time::Delta() * _figure->Speed;
    const bool goes = MayGoOn() && !reaches && glm::length(X0Z(hero)) > Near && std::abs(side) < Ahead;
    // The crawl clip also runs while he only turns: at 70 degrees he turns on the spot, at 30 he
    // may do both.
    _figure->Set(Crawls, goes || std::abs(side) > Ahead / 2);
    if (std::abs(side) > 1) Object()->Rotate(Vec3(0, std::clamp(side, -TurnSpeed * step, TurnSpeed * step), 0));
    if (goes) Object()->Translate(Object()->Forward() * (CrawlSpeed * step));
}

/// There is always one that pulses, and that one gives way most easily.
void InfantMind::PointAtLivingPart() {
    constexpr float Fast = 0.4f;  // damage to those that still sit tight
    const auto lives = [](const InfantBoss::Part& part) { return part.combatTarget->Health > 0; };
    if (!lives(_boss->Parts[size_t(_boss->CurrentActivePart)])) {
        const auto first = std::ranges::find_if(_boss->Parts, lives);
        if (first != _boss->Parts.end()) _boss->CurrentActivePart = int(first - _boss->Parts.begin());
    }
    // Written in every frame, so the full damage moves with the active plate; a blow of 100 does
    // 40 to the others.
    for (size_t i = 0; i < _boss->Parts.size(); ++i)
        _boss->Parts[i].combatTarget->IncomingDamageMultiplier = int(i) == _boss->CurrentActivePart ? 1 : Fast;
}

/// What he leans on gives way.
void InfantMind::BreakHouses() {
    constexpr float Radius = 24, Every = 0.4f;  // metres, seconds
    if ((_looks -= Time::Delta()) > 0) return;
    _looks = Every;
    std::vector<Ref<Collider>> touched;
    for (const HumanBone bone : {HumanBone::Chest, HumanBone::Hips}) {
        Physics::OverlapSphere(touched, _figure->Bone(bone)->Position(), Radius, 1u << Layers::Building,
                               Triggers::Ignored);
        for (const Ref<Collider>& house : touched)
            if (house) _boss->DestroySpecificBuilding(house);
    }
}

/// Between his ribs and in his skull one would see nothing but walls.
void InfantMind::KeepHeroOut() {
    constexpr float Speed = 60;  // m/s
    struct Hollow {
        HumanBone Bone;
        Vec3 Middle, Half;  // metres
    };
    constexpr Hollow hollows[] = {{HumanBone::Chest, {0, -4, 4}, {24, 20, 30}},
                                  {HumanBone::Head, {0, 17, 17}, {25, 24, 25}}};
    const Ref<VyrnController> hero = VyrnController::Instance();
    for (const auto& [bone, middle, half] : hollows) {
        const SceneObject& around = *_figure->Bone(bone);
        const Vec3 place = (around.ToLocal(hero->Object()->Position()) - middle) / half;
        if (glm::length(place) >= 1) continue;
        // Divided by `half` a second time, the vector is the normal of the ellipsoid and leads
        // straight out. The bit of `Up` gives a direction in the very middle.
        const Vec3 out = Normalised(around.Rotation() * (place / half) + Up * 1e-3f);
        hero->Move(out * Speed * Time::Delta());
    }
}

void InfantMind::Blow() {
    const Ref<VyrnController> hero = VyrnController::Instance();
    const Vec3 mouth = _figure->Bone(HumanBone::Jaw)->Position(), here = Object()->Position();
    const Vec3 way = hero->Object()->Position() - here;
    CameraFeel::ShockWave(mouth, 4, false);
    CameraFeel::CameraShake("hero", "wall", 0);
    if (glm::length(way) > BlowRadius) return;
    // The added metre forward settles the direction when the hero is right above him.
    const Vec3 out = Normalised(X0Z(way) + Object()->Forward());
    hero->BigHitReaction(here, (out + Up * 0.2f) * BlowForce, true, false, BlowDamage);
}

// ---- what it does to him ----

void InfantMind::Flinch(float) {
    constexpr float Pause = 0.5f;  // seconds: the beam strikes in every frame
    if (Time::Now() < _flinched + Pause) return;
    _flinched = Time::Now();
    // On a layer other than that of the attacks, so `IsBusy` doesn't see it and an attack goes on.
    _figure->Play(Flinches, HurtLayer);
}

void InfantMind::Scream() {
    if (_boss->IsDead()) return;
    GiveUpSlaps();
    Begin(Screams);
}

void InfantMind::Die() {
    GiveUpSlaps();
    Begin(Dies);
}

}  // namespace game
