/*
 * Runs a melee enemy as a small state machine: OnFrame counts the seconds in the current act, and
 * Begin changes the act and restarts that count. All of them share one static turn, which Come
 * must get before it may draw back and strike; Strike, TakeHit and OnDisabled give it back. Hits
 * arrive through the target's event between frames and only set speeds, a pause and the falling
 * flag. OnFrame then works these off in a fixed order: the pause first, then the fall, then the
 * sliding, then the act.
 */
#include "game/enemies/Orderly.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/RigidBody.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/view/CamControl.h"

#include <algorithm>
#include <cmath>

namespace game {

static constexpr double BetweenTurns = 0.7;  // seconds from one's blow to another's
static constexpr float Lunges = 0.16f;       // seconds
static constexpr float Near = 2.2f;          // metres at which it draws back

void Orderly::OnStarted() {
    _hero = VyrnController::Instance();
    _side = Random::Chance(0.5f) ? 1.f : -1.f;
    Target->OnHit.Add(this, &Orderly::TakeHit);
    // The field alone doesn't spare the target; SetKept passes it on.
    if (IsKept) SetKept(true);
}

void Orderly::SetKept(bool kept) { Spare(IsKept = kept); }

void Orderly::Hold(bool held) {
    Spare(IsHeld = held);
    // Held, its clock stands at 0 because OnFrame returns early. Let go, it starts from 0 again,
    // so the hero sees the whole draw before the blow.
    Begin(Act::Draws);
}

void Orderly::Spare(bool spared) {
    Target->DontSnap = spared;
    // One with a shield keeps its multiplier: TakeHit decides what gets through to it.
    if (!Shield) Target->IncomingDamageMultiplier = spared ? 0.f : 1.f;
}

void Orderly::Begin(Act act) {
    _act = act;
    _since = 0;
}

// ---- one after the other ----

bool Orderly::TakeTurn() {
    if (_turn == this) return true;
    // The first to ask once the pause is over gets the turn. Given back at 10.0 s, it is free
    // again at 10.7 s.
    if (_turn || Time::Now() < _nextTurn) return false;
    _turn = this;
    return true;
}

void Orderly::GiveTurn() {
    // Callers needn't know whether they hold the turn. Without this test, hitting one that waits
    // would take the turn from the one that fights.
    if (_turn != this) return;
    _turn = nullptr;
    _nextTurn = Time::Now() + BetweenTurns;
}

// ---- what it does ----

void Orderly::OnFrame() {
    if (IsHeld) return;
    const float dt = Time::Delta();
    // Fades alike at any frame rate; about 5% is left after one second.
    _struck *= std::exp(-3 * dt);
    // Comes before the fall, so a last blow is held for its moment before the wreck flies.
    if ((_standsStill -= dt) > 0) return;
    if (_falls) return Fall();
    constexpr float ComesOut = 0.55f;  // seconds
    _since += dt;
    // Counts from when it leaves Sleeps. Until SetKept(false) it takes no damage if it has no
    // shield, and TakeHit ignores blows.
    if (IsKept && _act != Act::Sleeps && (_awake += dt) > ComesOut) SetKept(false);
    if (!_hero || !Walker->IsOnMesh()) return;
    Slide(dt);
    const Vec3 toHero = X0Z(_hero->Object()->Position() - Object()->Position());
    switch (_act) {
        case Act::Sleeps:
            if (_since > WakesAfter && glm::length(toHero) < WakesWithin) Begin(Act::Comes);
            return;
        case Act::Comes: return Come(toHero);
        case Act::Draws:
            // With Draws at 0.62 it follows him for 0.37 s; for the last 0.25 s its direction is
            // fixed.
            if (_since < Draws * 0.6f) Object()->SetRotation(LookRotation(toHero));  // then one can step aside
            if (_since > Draws) Begin(Act::Strikes);
            return;
        case Act::Strikes: return Strike(toHero);
        case Act::Recovers:
            if (_since > Recovers) Begin(Act::Comes);
            return;
        case Act::Reels:
            if (_since > 0.55f) Begin(Act::Comes);
            return;
    }
}

/// Nobody is struck by what he can't see.
bool Orderly::IsSeen() const {
    constexpr float InPicture = 0.72f;  // a cosine
    const Transform& view = *CamControl::Instance()->Object();
    // The point is a metre above its position, and must lie within about 44 degrees of the middle
    // of the view. Walls in between are not considered.
    return glm::dot(Normalised(Object()->Position() + Up - view.Position()), view.Forward()) > InPicture;
}

/// Straight to him when it is its turn, before his eyes if need be; else round him.
void Orderly::Come(Vec3 toHero) {
    constexpr float Turns = 6, Aside = 40;  // a second; degrees
    const float away = glm::length(toHero);
    // The distance is tested first, so one that is far off doesn't take the turn and keep the
    // others waiting.
    const bool isItsTurn = away < Waits + 2.5f && TakeTurn(), isSeen = IsSeen();
    const Vec3 hero = _hero->Object()->Position();
    const Vec3 ahead = X0Z_Normalize(CamControl::Instance()->Object()->Forward());
    const Vec3 round = AngleAxis(_side * Aside, Up) * -Normalised(toHero) * Waits;
    // Without the turn it heads for him from beyond 7 m; closer, for a point 5 m from him and 40
    // degrees round from where it is now, so it circles to its side. With the turn but out of
    // view, it goes to a spot 2.2 m ahead of him as the camera looks.
    const Vec3 place = !isItsTurn ? (away > Waits + 2 ? hero : hero + round) : isSeen ? hero : hero + ahead * Near;
    Walker->SetDestination(place);
    // 1.76 m lies inside Near, so the walker doesn't stop before the blow can begin.
    Walker->StoppingDistance = isItsTurn && isSeen ? Near * 0.8f : 0.4f;
    Object()->SetRotation(Slerp(Object()->Rotation(), LookRotation(toHero), Clamp01(Turns * Time::Delta())));
    if (!isItsTurn || !isSeen || away > Near) return;
    Walker->DropPath();
    _hasHit = false;
    Begin(Act::Draws);
    AudioPlayer::PlayAudio({"foe", "machine-aims"}, Object()->Position(), 0.6f, 1.5f, 6, 60);
}

void Orderly::Strike(Vec3 toHero) {
    constexpr float Leaps = 9, Pushes = 5, Wide = 0.35f;  // m/s, m/s, a cosine
    if (_since < Lunges) Walker->Move(Object()->Forward() * (Leaps * Time::Delta()));
    const bool meets = glm::length(toHero) < Reach && glm::dot(Normalised(toHero), Object()->Forward()) > Wide;
    // One blow lands at most once, though this is tested every frame. The lunge covers about 1.4
    // m, and he must be within about 70 degrees of straight ahead.
    if (!_hasHit && meets && !_hero->state->isMovingToTarget) {
        _hasHit = true;
        _hero->SmallHitReaction(0, "orderly");
        _hero->AddForce(Object()->Forward() * Pushes);
    }
    if (_since < Lunges) return;
    // Given back before it recovers, so the next one can come while this one can still be struck.
    GiveTurn();
    Begin(Act::Recovers);
}

/// Thrown back it stops at a wall, and that hurts.
void Orderly::Slide(float seconds) {
    constexpr float Wears = 5, Hard = 7, Bump = 20;  // a second; m/s; damage
    if (SquaredLength(_slides) < 0.04f) return;
    const Vec3 before = Object()->Position(), way = _slides * seconds;
    Walker->Move(way);
    // Less than 0.3 of the intended way means that something stopped it. With Weight 1 a charged
    // blow starts it at 16 m/s and "Punch4" at 9, both above Hard; other blows give 5.5 and can't
    // hurt it this way.
    const bool isHeld = Distance(before, Object()->Position()) < 0.3f * glm::length(way);
    if (isHeld && glm::length(_slides) > Hard) {
        SelectorSpawner::SpawnSelector({"effects", "power sparks", 0}, {before + Up, LookRotation(-_slides)}, 3);
        _slides = Vec3(0);
        Target->TakeDamage(Bump, true);
    }
    // The way adds up to roughly speed / Wears: 16 m/s carries it about 3.2 m.
    _slides *= std::exp(-Wears * seconds);
}

// ---- what it takes ----

void Orderly::TakeHit(float) {
    const Vyrn_Combat::Blow& blow = _hero->Combat.LastBlow();
    const bool isBeam = VyrnState::Instance()->isLaserBlasting;
    if (_falls || IsKept || IsHeld) return;
    // A beam doesn't pass the shield even when the blow counts as charged.
    if (Shield && !(blow.Charged && !isBeam)) return TakeShieldHit();
    const float force = blow.Charged ? 16.f : blow.Row == Name("Punch4") ? 9.f : 5.5f;
    _struck = blow.Ahead * force;
    _slides = isBeam ? Vec3(0) : _struck / Weight;
    _standsStill = isBeam ? 0 : blow.StandsStill;
    GiveTurn();
    Begin(Act::Reels);
    // A charged blow that gets past a shield ends it whatever its health. Fall itself waits for
    // OnFrame.
    _falls = Target->Health <= 0 || Shield;
}

/// It only rings, and he feels it in his arm.
void Orderly::TakeShieldHit() {
    constexpr float Back = 9;  // m/s
    const Vec3 ahead = Object()->Forward();
    OnShieldRings();
    // Act and turn stay as they are, so a blow on the shield doesn't interrupt its attack.
    _struck = -ahead * 2.f;
    SelectorSpawner::SpawnSelector({"effects", "ward", 0}, {Shield->Position() + ahead * 0.2f, LookRotation(ahead)}, 2);
    AudioPlayer::PlayAudio({"destruction", "metal"}, Object()->Position(), 1, 1.5f, 4, 60);
    _hero->AddForce(ahead * Back);
}

/// What is left of it flies as the blow went.
void Orderly::Fall() {
    const Vyrn_Combat::Blow& blow = _hero->Combat.LastBlow();
    const bool isBeam = VyrnState::Instance()->isLaserBlasting;
    const Vec3 way = isBeam ? Vec3(0, 2, 0) : blow.Ahead * (blow.Charged ? 30.f : 15.f) + Up * 3.6f;
    const auto wreck = Instantiate(Wreck, Object()->Pose())->Get<RigidBody>();
    wreck->SetVelocity(way);
    // Tumbles along its way. After a beam the way is straight up, the cross product is zero and
    // the random part alone spins it.
    wreck->SetAngularVelocity(glm::cross(Up, way) * 0.35f + Random::InSphere() * 2.f);
    if (Shield) OnShieldBreaks();
    if (Shield && LostShield) {
        constexpr float Lies = 20;  // seconds
        const auto plate = Instantiate(LostShield, Shield->Pose())->Get<RigidBody>();
        plate->SetVelocity(way * 0.6f + Up * 3.f);
        plate->SetAngularVelocity(glm::cross(Up, way) * 0.25f);
        Destroy(plate->Object(), Lies);
    }
    Destroy(Object());
    // Keeps OnFrame from calling Fall again and leaving a second wreck.
    _standsStill = 1e3f;  // it goes at the end of the frame
}

}  // namespace game
