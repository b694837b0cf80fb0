/*
 * Gives all kinds of pedestrians their common behaviour: following a path, choosing where to flee
 * or watch, and the state of body and shield. Derived kinds decide when to call it, and supply
 * reactions such as `DoBumpReaction`, which the shield calls back. What his meshes show goes
 * through one shared block, `MPB`: fade distance, blood and glow are written there and reach the
 * meshes with `ApplyMPB`. That needs the list from `FetchRenderers` first, as with an empty list
 * nothing is drawn differently.
 */
#include "game/people/GenericPedestrian.h"

#include "engine/animation/Animator.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "game/cinematics/face/MouthSync.h"
#include "game/cinematics/face/ShapeKeyAnimatorMediator.h"
#include "game/city/levels/TavroLODManager.h"
#include "game/enemies/EnemyManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/scenery/MovablePlatform.h"
#include "game/foundation/tables/AnimHashes.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnController.h"
#include "game/population/CityAliveManager.h"
#include "game/view/CameraFeel.h"

namespace game {

using Layer = PedestrianAnimHashes::PedestrianAnimLayers;

void GenericPedestrian::OnCreated() {
    GenericAgent::OnCreated();
    _lod = Object()->Get<LODComponent>();
}
void GenericPedestrian::OnEnabled() {
    TavroLODManager::OnLODRecalculate.Add(this, &GenericPedestrian::RefreshFadeDistance);
}
void GenericPedestrian::OnDisabled() {
    GenericAgent::OnDisabled();
    // The event is static and outlives him, so each time he is switched off he must leave it.
    TavroLODManager::OnLODRecalculate.Remove(this, &GenericPedestrian::RefreshFadeDistance);
}

void GenericPedestrian::UnRegisterDestroy() {
    if (_isUnregistered) return;
    // Raised before anything else, so that a listener of `OnUnregisterDestroy` who calls this
    // again returns at once. His object is destroyed last, since all the steps before still use
    // it.
    _isUnregistered = true;
    EndSwatCall(true);
    OnUnregisterDestroy();
    OnDestroyed();
    if (const Ref<CityAliveManager> city = CityAliveManager::Instance()) city->PedestrianSpawner.Remove(Object());
    Destroy(Object());
}

bool GenericPedestrian::isCurrentlyLifting() const {
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    return hero && hero->CurrentLiftingPedestrian().Raw() == this;
}

// ---- his way ----

void GenericPedestrian::SetWaypoint(const Ref<TavroWaypoint>& path, int index, bool isReversed) {
    waypoint = path;
    currentPath = index;
    reversed = isReversed;
    FollowWaypoint = true;
}

Vec3 GenericPedestrian::PointOnLane(int index) const {
    const auto at = [&](int i) {
        // Wraps at both ends, for the neighbours of the first and last point: of 10 points, −1 is
        // 9 and 10 is 0. The path must not be empty.
        const int count = waypoint->TotalWaypoints(), point = (i + count) % count;
        return reversed ? waypoint->GetReversedPath(point) : waypoint->GetPath(point);
    };
    const Vec3 point = at(index);
    if (Lane == 0) return point;
    // The way from the point before to the point after, so the lane bends evenly at corners. Its
    // right is (z, 0, −x): who walks along +z is shifted towards +x.
    const Vec3 way = at(index + 1) - at(index - 1);
    return point + Normalised(Vec3(way.z, 0, -way.x)) * Lane;
}

/// He never stops at a point: the next one is his before he begins to brake.
bool GenericPedestrian::FollowWaypointStep() {
    if (!FollowWaypoint || !waypoint || waypoint->TotalWaypoints() == 0 || !CanWalk()) return false;
    // With a larger stopping distance the agent would halt before 1.8 metres, and the point would
    // never count as reached.
    const float near = std::max(NextPointAhead, Agent->StoppingDistance);
    if (!isStopped() && Agent->RemainingDistance() > near) return true;
    // Whoever leads him sets his goals, so he gets no new one here. A walk that is under way has
    // already returned true above.
    if (isPathProcessing) return false;
    Vec3 point = PointOnLane(currentPath);
    // Only who is really at his point gets the next. After a flight or a new path he may have
    // arrived somewhere else, and then walks to the current one first.
    if (Distance(Object()->Position(), point) < near) {
        currentPath = (currentPath + 1) % waypoint->TotalWaypoints();
        point = PointOnLane(currentPath);
    }
    Agent->SetDestination(point);
    return true;
}

void GenericPedestrian::TurnBack() {
    const int count = waypoint ? waypoint->TotalWaypoints() : 0;
    if (count == 0) return;
    // With 10 points 3 becomes 7; the outer remainder keeps 0 at 0 instead of 10.
    currentPath = (count - currentPath) % count;  // the point that he comes from, counted the other way
    reversed = !reversed;
}

/// Away from the hero; where that ends at a wall, another way.
Vec3 GenericPedestrian::GetFleePosition() const {
    constexpr float Far = 30, GoodEnough = 25;  // metres, square metres
    constexpr float OtherWays[] = {180, -145, 75};
    const Vec3 here = Object()->Position();
    const auto flat = [](Vec3 way) { return Vec3(way.x, 0, way.z); };
    const auto gain = [&](Vec3 place) { return SquaredLength(flat(place - here)); };
    // A ruin nearby goes before the hero as the thing to run from.
    const Vec3* const ruin = Terror::RuinNear(here);
    const Vec3 off = ruin ? flat(here - *ruin) : Vyrn ? flat(here - Vyrn->Object()->Position()) : Vec3(0);
    // Closer than a centimetre there is no usable direction, so he runs the way he faces.
    const Vec3 away = SquaredLength(off) < 1e-4f ? Object()->Forward() : Normalised(off);
    Vec3 best = SampleFleePoint(away, Far);
    // `gain` is in square metres: a first try that brings him a metre or more is taken. Otherwise
    // the other ways are tried in turn, the best is kept, and 25, which is 5 metres, ends the
    // search.
    if (gain(best) >= 1) return best;
    for (const float turned : OtherWays) {
        const Vec3 other = SampleFleePoint(AngleAxis(turned, Up) * away, Far);
        if (gain(other) > gain(best)) best = other;
        if (gain(best) >= GoodEnough) break;
    }
    return best;
}

Vec3 GenericPedestrian::SampleFleePoint(Vec3 direction, float distance) const {
    constexpr float Spread = 25, Slack = 5, FromWall = 0.5f;  // degrees, metres
    const Vec3 here = Object()->Position();
    const Vec3 way = AngleAxis(Random::Range(-Spread, Spread), Up) * direction;
    const std::optional<Vec3> ground = Navigation::NearestPoint(here + way * distance, distance + Slack);
    // No ground within reach: a point 5 metres off in a random direction, which need not lie on
    // the mesh.
    if (!ground) {
        const Vec2 off = Normalised(Random::InDisc());
        return here + Vec3(off.x, 0, off.y) * Slack;
    }
    // The ground found may lie behind a wall, so the straight way there is tested as well.
    const std::optional<NavHit> hit = Navigation::CastRay(here, *ground);
    if (!hit || !hit->IsObstacle) return *ground;
    const Vec3 run(hit->Point.x - here.x, 0, hit->Point.z - here.z);
    // Stops half a metre before the wall: one at 8 metres gives 7.5. A wall closer than a metre is
    // returned as it is, and `GetFleePosition` then finds the gain too small.
    return glm::length(run) > 1 ? here + run - Normalised(run) * FromWall : hit->Point;
}

Vec3 GenericPedestrian::GetWatchPosition() const {
    constexpr float TooFar = 100, Closer = 30, Eyes = 1.5f;
    if (!Vyrn) return Object()->Position();
    const Vec3 here = Object()->Position(), hero = Vyrn->Object()->Position(), way = hero - here;
    const float distance = glm::length(way);
    // The ray runs at eye height, parallel to the line between their positions. If he is too far
    // or the ground hides the hero, he goes up to 30 metres closer, a little to the side.
    const bool seesHim =
        distance <= TooFar && !Physics::CastRay(here + Up * Eyes, way, distance, GlobalAssets::GroundMask);
    return seesHim ? here : SampleFleePoint(Normalised(way), Closer);
}

// ---- his body ----

void GenericPedestrian::SequenceMode(bool enable) {
    _isOnStage = enable;
    ToggleNavmesh(!enable);
    AlwaysHighestLOD = enable;
    ToggleAnimatorCull(enable);
    // Must come before the two lines below, since it finds the face and mouth that they switch on.
    // At the end of the sequence the same two are switched off.
    if (enable) InitiateForTimeline();
    if (MouthSync) MouthSync->SetEnabled(enable);
    if (ShapeKeyMediator) ShapeKeyMediator->SetEnabled(enable);
}

void GenericPedestrian::ToggleNavmesh(bool enable) {
    if (Agent) Agent->SetEnabled(enable);
}
void GenericPedestrian::ToggleAnimatorCull(bool always) {
    // Remembered even without a figure, for `AnimatesAlways`.
    _animatesAlways = always;
    if (!Animator) return;
    Animator->RestUnseen = !always;
    if (always) Animator->SetEnabled(true);
}

void GenericPedestrian::InitiateForTimeline() {
    if (!Animator) {
        Log::Error(Object()->Name, " has no figure for a sequence");
        return;
    }
    const SceneObject& figure = *Animator->Object();
    // Without a face or mouth the sequence goes on; only the log tells of it.
    if (const auto face = figure.Get<ShapeKeyAnimatorMediator>())
        ShapeKeyMediator = face;
    else
        Log::Error(figure.Name, " has no ShapeKeyAnimatorMediator for a sequence");
    if (const auto mouth = figure.Get<game::MouthSync>())
        MouthSync = mouth;
    else
        Log::Error(figure.Name, " has no MouthSync for a sequence");
}

void GenericPedestrian::EnableRootCollider(bool enable) {
    if (const auto collider = Object()->Get<Collider>()) collider->SetEnabled(enable);
}

void GenericPedestrian::PlayInOverrideLayer(Name clip, float transition, float offset) {
    if (!Animator) return;
    Animator->SetLayerWeight(Layer::Override, 1);
    Animator->CrossFade(clip, std::max(transition, 0.f), Layer::Override, {.Lengths = offset});
}

void GenericPedestrian::FetchRenderers() { _renderers = Object()->InChildren<SkinnedMeshRenderer>(true); }
static void DrawWith(std::span<const Ref<SkinnedMeshRenderer>> renderers, const PropertyBlock& block) {
    for (const Ref<SkinnedMeshRenderer>& renderer : renderers)
        if (renderer) renderer->SetBlock(block);
}
void GenericPedestrian::ApplyMPB() { DrawWith(_renderers, MPB); }
void GenericPedestrian::RefreshFadeDistance() {
    if (!_lod || !_lod->lodProfile) return;
    constexpr float Everywhere = 10;  // times as far
    const float far = AlwaysHighestLOD || SeenFromAfar ? Everywhere : 1;
    MPB.Set(ShaderIds::_FadeDistance, _lod->lodProfile->SHADER_FADE_DISTANCE() * far);
    ApplyMPB();
}
void GenericPedestrian::ShowFromAfar(bool on) {
    // Stores the new state and compares the old one, so a repeated call costs nothing. Without
    // `_lod` the flag is still kept.
    if (std::exchange(SeenFromAfar, on) == on || !_lod) return;
    RefreshFadeDistance();
    if (*_lod->CurrentLOD >= 0) _lod->SetLOD(*_lod->CurrentLOD);
}
void GenericPedestrian::ComeIntoView() { StartRoutine(GrowVisible()); }
/// `MPB` knows nothing of it: a limp body takes that over, and shall be there at once.
Routine GenericPedestrian::GrowVisible() {
    constexpr float Takes = 0.9f, Least = 0.01f;  // seconds; of its size
    static const PropertyId shown("Shown");
    Ref<SceneObject> held;  // grows with him: it would float there before he does
    // Also runs if the routine is dropped halfway, so that neither his meshes nor the prop stay
    // half grown.
    const Finally whole([&] {
        ApplyMPB();
        if (held) held->SetLocalScale(1);
    });
    PropertyBlock growing;
    for (float share = 0; share < 1; share += Time::Delta() / Takes) {
        // Copied afresh each frame, so blood or glow that changes meanwhile shows at once.
        growing = MPB;
        growing.Set(shown, share);
        DrawWith(_renderers, growing);
        // The prop may come after he has begun to grow. If he loses it, `held` still knows it, and
        // it gets its full size back.
        if (ActiveProp) held = ActiveProp;
        if (held) held->SetLocalScale(held == ActiveProp ? std::max(share, Least) : 1);
        co_await NextFrame();
    }
}
void GenericPedestrian::Add_BackBlood(float speed) {
    if (_backBlood >= 1) return;
    _backBlood = Clamp01(_backBlood + speed);
    MPB.Set(ShaderIds::_BackBlood, _backBlood);
    ApplyMPB();
}

void GenericPedestrian::SetLift(bool lift) {
    if (!lift) {
        ToggleNavmesh(true);
        EnableRootCollider(true);
        PlayInOverrideLayer(AnimHashes::Null, 0.1f, 0);
        return;
    }
    // Agent and collider are off as long as he is held, and come back when he is let down. The
    // call and the prop don't: those are ended for good.
    ToggleNavmesh(false);
    FallState(false);
    EnableRootCollider(false);
    EndSwatCall(true);
    OnVyrnLift();
    if (Object()->InParents<MovablePlatform>()) Object()->SetParent(nullptr);  // it goes on without him
    DetatchProp();
}

// ---- his shield ----

void GenericPedestrian::SetShield(int count) {
    // A new shield can burst again.
    _hasShieldBurst = false;
    HasShield = count;
    UpdateNulliteProtectionEffect();
}

void GenericPedestrian::UpdateNulliteProtectionEffect() {
    constexpr float Strong = 5, Weak = 0.5f;
    // Five hits left glow strongly until the burst; after it even four glow weakly, and none not
    // at all.
    const float glow = HasShield >= 3 && !_hasShieldBurst ? Strong : HasShield >= 1 ? Weak : 0;
    MPB.Set(ShaderIds::_BlinkFresnelOpacity, glow);
    ApplyMPB();
}

// Takes one hit off the shield and tells whether it held. A charged blow breaks it whole, whatever
// is left, and returns false, so that the hit goes on to him. With a shield the hero must be
// there, as his position is read.
bool GenericPedestrian::ShieldCheck(Vec3 from) {
    constexpr Vec3 Middle{0, 1, -0.35f};
    constexpr float BlastReach = 3, BlastTime = 4, Size = 2, WaveSpeed = 5;  // metres, seconds
    if (HasShield <= 0) return false;
    const bool isCharged = VyrnState::isChargeAttackSuccess();
    const Vec3 here = Object()->Position(), hero = Vyrn->Object()->Position();
    if (from == Vec3(0)) from = hero;
    EnemyManager::ShieldEffect(Object(), Middle, from, Size);
    // Only a shield of three or more bursts, at its first hit and once per `SetShield`. A hero
    // within 3 metres is thrown back, unless his blow was charged.
    if (HasShield > 2 && !_hasShieldBurst) {
        _hasShieldBurst = true;
        SelectorSpawner::SpawnSelector(GlobalAssets::NulliteExplosion, Object()->Pose(), BlastTime);
        if (!isCharged && Distance(hero, here) <= BlastReach)
            Vyrn->BigHitReaction(here, Vec3(0), false, false, "shield burst");
    }
    DoBumpReaction(from, true);
    CameraFeel::ShockWave(here, WaveSpeed, true);
    HasShield = isCharged ? 0 : HasShield - 1;
    // After the count and the burst flag have changed, since the glow is made from both.
    UpdateNulliteProtectionEffect();
    return !isCharged;
}

}  // namespace game
