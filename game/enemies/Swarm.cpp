/*
 * Runs a swarm each frame once it has a target: the killed and lost are removed, at most one new
 * member comes, all who live are steered and may act, and one may be heard. The deriving class
 * supplies prefabs, sounds and radius through `What`, and decides places, deaths and actions. A
 * kill only marks a member; its entry stays until `RemoveDead` runs in a later frame, unless a
 * listener clears the swarm. Shots are counted in a record that all swarms of a kind share, so
 * their limits hold for them together.
 */
#include "game/enemies/Swarm.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Camera.h"
#include "game/enemies/EnemyManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/hero/VyrnController.h"
#include "game/hero/fight/VyrnCombatTarget.h"
#include "game/hero/projectiles/ProjectileBase.h"
#include "game/session/GameManager.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game {

static constexpr int MostMembers = 1023;
static constexpr float Shortest = 0.01f;              // metres: no way, or seconds: no pause
static constexpr float HeardFrom = 1, HeardTo = 150;  // metres

// One who was killed still counts until its proxy is removed.
bool Swarm::IsNear(Vec3 place, float radius) const {
    return std::ranges::any_of(
        *_members, [&](const Member& one) { return one.Proxy && Distance(one.Proxy->Position(), place) < radius; });
}

void Swarm::Gather(Vec3 place) {
    for (Member& member : *_members) {
        if (!member.Proxy || member.IsKilled) continue;
        member.Proxy->SetPosition(place + member.RingOffset + Up * member.HeightOffset);
        // `Steer` changes a velocity only bit by bit, so the old one would carry them away from
        // the new place.
        member.Velocity = Vec3(0);
    }
}

// A `MaxCount` of 0 or less still gives one member.
int Swarm::WantedCount() const { return std::clamp(MaxCount, 1, MostMembers); }

void Swarm::BeginSpawning() { _nextSpawnTime = Time::Now(); }

// Leaves the counts as they are: a swarm that had spawned its `TargetCount` stays empty until
// `ResetCounts`.
void Swarm::Clear() {
    for (const Member& member : *_members)
        if (member.Proxy) Destroy(member.Proxy);
    _members->clear();
}

void Swarm::ResetCounts() {
    _totalSpawned = _killedCount = 0;
    _deadRaised = false;
}

bool Swarm::FindTarget() {
    if (!Target)
        if (const Ref<GameManager> game = GameManager::Instance(); game && game->VyrnController)
            Target = game->VyrnController->Object();
    return bool(Target);
}

// The order matters: removal makes room that `SpawnNext` can fill at once, and `Move` sizes its
// per-member lists after both, so that their indices match.
void Swarm::OnFrame() {
    if (!FindTarget()) return;
    RemoveDead();
    SpawnNext();
    Move();
    PlayIdleSound();
}

// ---- they come and go ----

void Swarm::RemoveDead() {
    // Backwards, so that erasing one doesn't shift those still to be looked at.
    for (size_t i = _members->size(); i-- > 0;) {
        if (const Member& one = (*_members)[i]; one.Proxy && !one.IsKilled) continue;
        const Member member = (*_members)[i];
        if (member.IsKilled)
            ShowDeath(member);
        else
            _totalSpawned -= 1;  // lost, not killed: another one comes, else the fight would never end
        // Only after `ShowDeath`, which may still need the proxy's place.
        if (member.Proxy) Destroy(member.Proxy);
        _members->erase(_members->begin() + int(i));
    }
}

/// The first one from a random place on, round to the start, that `isFit`.
template <class List, class Test>
static auto AnyOf(const List& list, Test isFit) {
    // With four entries and a start at 3 the order is 3, 0, 1, 2. The result points into the list,
    // so it holds only until the list changes; it is null if none fits.
    const size_t first = list.empty() ? 0 : size_t(Random::Range(0, int(list.size())));
    for (size_t i = 0; i < list.size(); ++i)
        if (const auto& one = list[(first + i) % list.size()]; isFit(one)) return &one;
    return decltype(&list[0]){};
}

void Swarm::SpawnNext() {
    // With a `TargetCount` of 100 and a `MaxCount` of 60, others follow as members die, until 100
    // have come. A lost one lowers the total to 99, so one more comes.
    const bool isComplete = TargetCount >= 1 && _totalSpawned >= TargetCount;
    if (isComplete || CurrentCount() >= WantedCount() || Time::Now() < _nextSpawnTime) return;
    // Set before the attempt, so that a failed one also waits for the interval.
    _nextSpawnTime = Time::Now() + std::max(SpawnInterval, Shortest);
    const PrefabSelector& design = What().Proxy;
    if (SelectorUtil::isNull(design)) {
        Log::Error(Object()->Name, ": nothing says what this swarm consists of");
        SetEnabled(false);
        return;
    }
    const Ref<Transform>* point = AnyOf(SpawnPoints, [](const Ref<Transform>& one) { return bool(one); });
    const Vec3 here = point ? (*point)->Position() : Object()->Position(), way = Target->Position() - here;
    // Right at the target there is no direction to look in, so the swarm's own is taken.
    const Vec3 ahead = glm::length(way) > Shortest ? way : Object()->Forward();
    const Ref<SceneObject> proxy = SelectorSpawner::SpawnSelector(design, {here, LookRotation(ahead)}, Object());
    if (!proxy) return;

    Member member;
    member.Proxy = proxy;
    member.CombatTarget = proxy->FirstInChildren<VyrnCombatTarget>();
    if (!member.CombatTarget) {
        Log::Error(proxy->Name, ": nobody can strike it, so it can't belong to a swarm");
        Destroy(proxy);
        SetEnabled(false);
        return;
    }
    for (const Ref<Renderer>& shown : proxy->InChildren<Renderer>(true)) shown->SetEnabled(false);
    if (ForceKinematicProxies)
        for (const Ref<RigidBody>& body : proxy->InChildren<RigidBody>(true)) {
            // `Steer` sets the pose itself; gravity and forces would work against it.
            body->IsKinematic = true;
            body->UsesGravity = false;
        }
    TakePlace(member);
    member.SpawnY = here.y;
    member.MoveSpeedMultiplier = std::max(Random::Range(MoveSpeedMultiplier), 0.f);
    member.NextProjectileTime = Time::Now() + std::max(Random::Range(ProjectileCooldown), Shortest);
    // Holds the proxy and not the member, since entries move in memory when the vector grows or
    // one is erased.
    member.CombatTarget->OnDead.Add(this, [this, proxy] { Kill(proxy); });
    Equip(member);
    // Last, so that the list gets what `Equip` changed, and attempts that failed above are not
    // counted.
    _members->push_back(member);
    _totalSpawned += 1;
}

void Swarm::TakePlace(Member& member) const {
    const float angle = Random::Range(0.f, 2 * Pi), away = Random::Range(InnerRadius, OuterRadius);
    // Level: an angle of 0 and a distance of 20 give (20, 0, 0). The height is kept apart.
    member.RingOffset = Vec3(std::cos(angle), 0, std::sin(angle)) * away;
    member.HeightOffset = Random::Range(VerticalOffsetRange);
}

void Swarm::Kill(const Ref<SceneObject>& proxy) {
    if (!proxy) return;
    const auto member = std::ranges::find(*_members, proxy, &Member::Proxy);
    if (member == _members->end() || member->IsKilled) return;  // each further blow tells it again
    // Marked before `Scatter`, which thereby passes over the dead one itself.
    member->IsKilled = true;
    _killedCount += 1;
    Scatter(proxy->Position());
    // After this call `member` may no longer exist, so only the counts are read below; after a
    // reset they are 0 and `OnDead` is not raised.
    HasKilled(*member);  // who listens may reset the swarm
    if (_deadRaised || TargetCount < 1 || _killedCount < TargetCount) return;
    // Before the event: a listener who calls `ResetCounts` would otherwise have its reset
    // overwritten.
    _deadRaised = true;
    OnDead();
}

void Swarm::Scatter(Vec3 from) {
    if (ScatterRadius <= 0) return;
    for (Member& member : *_members) {
        if (!member.Proxy || member.IsKilled) continue;
        const Vec3 way = Counted(member.Proxy->Position() - from);
        // From 1 at the dead one to 0 at the radius: with a radius of 10 and a speed of 18, one
        // 2.5 metres away gains 13.5 m/s. `Steer` then wears that off.
        const float near = 1 - glm::length(way) / ScatterRadius;
        if (near > 0) member.Velocity += Normalised(way) * (ScatterSpeed * near);
    }
}

// ---- they move ----

void Swarm::Move() {
    const Kind kind = What();
    std::erase_if(kind.Fired.Live, [](const Ref<SceneObject>& shot) { return !shot; });
    _projectileCount = int(kind.Fired.Live.size());
    // Before anyone moves, so that all pushes come from the same moment.
    KeepApart();
    const Vec3 target = Target->Position();
    for (size_t i = 0; i < _members->size(); ++i) {
        Member& member = (*_members)[i];
        if (!member.Proxy || member.IsKilled) continue;
        const Crowd& crowd = (*_crowd)[i];
        // The average, so that many neighbours push no harder than one.
        Steer(member, crowd.Count ? crowd.Pushes / float(crowd.Count) : Vec3(0), target);
        Act(member);
    }
}

/// Who is too near pushes: fully at no distance, not at all at twice its radius. All who push one count alike.
void Swarm::KeepApart() {
    constexpr float SameSpot = 0.0001f;       // squared metres
    constexpr float GoldenAngle = 2.399963f;  // so that those in one spot part in all directions
    // Keeps the indices equal to those of `_members`, though the dead take no part.
    constexpr Vec3 Nowhere(std::numeric_limits<float>::quiet_NaN());
    std::vector<Vec3>& places = *_places;
    places.clear();
    for (const Member& member : *_members)
        places.push_back(member.Proxy && !member.IsKilled ? Counted(member.Proxy->Position()) : Nowhere);
    _crowd->assign(places.size(), {});

    const float reach = 2 * What().Radius;
    for (size_t i = 0; i < places.size(); ++i) {
        // Each pair is met once and pushes both ways; 60 members make 1770 pairs.
        for (size_t j = i + 1; j < places.size(); ++j) {
            Vec3 way = places[i] - places[j];
            float away = SquaredLength(way);
            // Every comparison with NaN is false, so this form skips such pairs, while `away >=
            // reach * reach` would let them through.
            if (!(away < reach * reach)) continue;  // also with those who are nowhere
            if (away < SameSpot) {
                const float angle = float(i) * GoldenAngle + float(j);
                way = Vec3(std::cos(angle), 0, std::sin(angle)) * std::sqrt(SameSpot);
                away = SameSpot;
            }
            away = std::sqrt(away);
            // With a radius of 1 the reach is 2, and two who are 0.5 metres apart push with 0.75.
            const Vec3 push = way / away * (1 - away / reach);
            (*_crowd)[i].Pushes += push, ++(*_crowd)[i].Count;
            (*_crowd)[j].Pushes -= push, ++(*_crowd)[j].Count;
        }
    }
}

/// Where to go first, so that the way to a place leads past the target.
Vec3 Swarm::RoundTarget(Vec3 here, Vec3 place, Vec3 target) const {
    const Vec3 way = place - here;
    if (GoesRound <= 0 || way == Vec3(0)) return place;
    // The point of the way that is nearest to the target, clamped so that what lies beyond either
    // end doesn't count.
    const Vec3 nearest = here + way * Clamp01(glm::dot(target - here, way) / SquaredLength(way));
    const Vec3 gap = Counted(nearest - target);
    const float length = glm::length(gap);
    if (length >= GoesRound) return place;
    // Moves that point out to the rim: if the way passes 2 metres from the target and `GoesRound`
    // is 5, it shifts by 3. A way straight through the target gives no side, so one square to it
    // is taken.
    return nearest + Normalised(length > Shortest ? gap : glm::cross(Up, way)) * (GoesRound - length);
}

void Swarm::Steer(Member& member, Vec3 away, Vec3 target) const {
    const float step = Time::Delta(), fastest = MoveSpeed * member.MoveSpeedMultiplier;
    const Vec3 here = member.Proxy->Position(), way = RoundTarget(here, PlaceOf(member, target), target) - here;
    // One who has arrived still yields to neighbours.
    const Vec3 wanted =
        (glm::length(way) > ArrivalDistance ? Normalised(way) * fastest : Vec3(0)) + away * AvoidanceStrength;
    // The push can't make it want more than its top speed. At an acceleration of 30 and a factor
    // of 1, a frame of 0.02 seconds changes the velocity by at most 0.6 m/s.
    member.Velocity =
        MoveTowards(member.Velocity, ClampLength(wanted, fastest), Acceleration * member.MoveSpeedMultiplier * step);
    const Vec3 place = Kept(here + member.Velocity * step), look = Counted(target - place);
    Quat turn = member.Proxy->Rotation();
    if (glm::length(look) > Shortest) turn = RotateTowards(turn, LookRotation(look), TurnSpeed * step);
    member.Proxy->SetPose({place, turn});
}

Mat4 Swarm::Shown(const Member& member) const {
    const SceneObject& proxy = *member.Proxy;
    return ToMatrix({proxy.ToWorld(VisualOffset), proxy.Rotation() * FromEuler(VisualEulerOffset)}, VisualScale);
}

// ---- they fire ----

bool Swarm::IsSeen(const Member& member) const {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return true;
    const Vec3 at = camera->WorldToViewport(member.Proxy->Position());
    // Depth is tested too, since a point behind the camera can also fall within 0 to 1. Only the
    // proxy's position counts, not its size.
    return at.z > 0 && at.x >= 0 && at.x <= 1 && at.y >= 0 && at.y <= 1;
}

// More than a question: a yes also starts the pauses of this member and of the whole kind, so ask
// only when the shot will follow.
bool Swarm::MayFire(Member& member) {
    const Kind kind = What();
    const double now = Time::Now();
    if (SelectorUtil::isNull(kind.Projectile) || now < member.NextProjectileTime || now < kind.Fired.NextTime ||
        EnemyManager::HoldsFire() ||
        SquaredDistance(member.Proxy->Position(), Target->Position()) > ProjectileRange * ProjectileRange ||
        !(FireUnseen || IsSeen(member)))
        return false;
    if (int(kind.Fired.Live.size()) >= MaxProjectileCount) {
        // Only this member waits; the pause of the kind is left alone.
        member.NextProjectileTime = now + std::max(ProjectileLimitRetryDelay, Shortest);
        return false;
    }
    member.NextProjectileTime = now + std::max(Random::Range(ProjectileCooldown), Shortest);
    kind.Fired.NextTime = now + Random::Range(GlobalProjectileCooldown);
    return true;
}

// Checks neither pauses nor limits; that is the part of `MayFire`.
void Swarm::Fire(const Member& member) {
    const Kind kind = What();
    const Vec3 here = member.Proxy->Position(), way = Target->Position() - here;
    const Vec3 ahead = glm::length(way) > Shortest ? Normalised(way) : member.Proxy->Forward();
    const Pose start{here + Up * ProjectileSpawnHeight + ahead * ProjectileForwardOffset, LookRotation(ahead)};
    const Ref<SceneObject> shot = SelectorSpawner::SpawnSelector(kind.Projectile, start);
    if (!shot) return;
    if (!SelectorUtil::isNull(kind.ShotSound))
        AudioPlayer::PlayAudio(kind.ShotSound, start.Position, 1, 1, HeardFrom, HeardTo);
    if (const auto aimed = shot->FirstInChildren<ProjectileBase>()) aimed->Target = Target;
    kind.Fired.Live.push_back(shot);
    _projectileCount = int(kind.Fired.Live.size());
}

void Swarm::PlayIdleSound() {
    const Kind kind = What();
    if (SelectorUtil::isNull(kind.IdleSound) || Time::Now() < _nextIdleSoundTime) return;
    // Renewed before the search, so that a swarm with nobody alive doesn't search in every frame.
    _nextIdleSoundTime = Time::Now() + Random::Range(kind.IdleCooldown);
    const Member* one = AnyOf(*_members, [](const Member& member) { return member.Proxy && !member.IsKilled; });
    if (one)
        AudioPlayer::PlayAudio(kind.IdleSound, one->Proxy->Position(), 1, Random::Range(kind.IdlePitch), HeardFrom,
                               HeardTo);
}

}  // namespace game
