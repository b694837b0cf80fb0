/*
 * Moves a train of kinematic bodies along a line of waypoints. The head's place is a segment and a
 * fraction of it; each fixed step changes the speed, carries that place forward and derives the
 * poses from it, with the cars at set track distances behind. Since the cars' places are worked
 * out afresh from the head's, they can't drift apart. Where a segment is destroyed, the bodies
 * above it are released to physics with the train's speed, and placing the train on the rails
 * again takes them back. Without a valid railway it stands still.
 */
#include "game/traffic/AIRailController.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "game/foundation/tables/ShaderIds.h"
#include "game/hero/VyrnController.h"
#include "game/traffic/RailwayManager.h"

#include <cmath>

namespace game {

static constexpr float Empty = 1e-4f;  // metres: a segment without a way; square metres: one without a direction

// ---- the track ----

int AIRailController::WaypointCount() const {
    // Zero means that there is no usable railway. The helpers below take remainders by this count,
    // so it must be checked before they are called.
    return railwayManager && railwayManager->IsValid() ? railwayManager->Count() : 0;
}
Vec3 AIRailController::SegmentStart(int segment) const { return railwayManager->GetWorldPosition(segment); }
// The way wraps round: of five waypoints, segment 4 leads from the last one back to the first.
Vec3 AIRailController::SegmentWay(int segment) const {
    return railwayManager->GetWorldPosition((segment + 1) % WaypointCount()) - SegmentStart(segment);
}

// `along` is in metres, while the result also holds it as a fraction. A segment without length
// would divide by zero, so it gives its start and the engine's own direction.
AIRailController::TrackPoint AIRailController::PointOn(int segment, float along) const {
    const Vec3 way = SegmentWay(segment);
    const float length = glm::length(way);
    if (length < Empty) return {SegmentStart(segment), Object()->Forward(), segment, 0};
    return {SegmentStart(segment) + way * (along / length), way / length, segment, along / length};
}

/// It ends at the first waypoint, unless the line is a ring.
AIRailController::TrackPoint AIRailController::WalkBack(int segment, float fraction, float distance) const {
    float along = Clamp01(fraction) * glm::length(SegmentWay(segment));
    // From 3 m into a segment, 5.25 m back uses up those 3 and leaves 2.25, which ends at 7.75 m
    // of a 10 m segment before it. The bound on steps ends the walk on a ring that is too short or
    // has no length.
    for (int steps = 2 * WaypointCount(); distance > along && steps > 0; --steps) {
        if (segment == 0 && !railwayManager->IsRing()) return PointOn(0, 0);
        distance -= along;
        segment = (segment + WaypointCount() - 1) % WaypointCount();
        along = glm::length(SegmentWay(segment));
    }
    return PointOn(segment, std::max(along - distance, 0.f));
}

AIRailController::TrackPoint AIRailController::WalkForward(int segment, float fraction, float distance) const {
    float length = glm::length(SegmentWay(segment)), along = Clamp01(fraction) * length;
    for (int steps = 2 * WaypointCount(); along + distance > length && steps > 0; --steps) {
        // What is left of this segment is taken off first, with the old length and place; only
        // then do both change to the next one.
        distance -= length - along;
        segment = (segment + 1) % WaypointCount();
        length = glm::length(SegmentWay(segment));
        along = 0;
    }
    return PointOn(segment, std::min(along + distance, length));
}

/// Between two anchors that are as far apart in a bend as on a straight.
AIRailController::RailPose AIRailController::GetRailPose(int segment, float fraction) const {
    constexpr float Good = 0.01f;
    const float wanted = std::max(railAnchorDistance, 0.05f);
    Vec3 back{0}, front{0};
    float reach = wanted;
    // Reach is measured along the track, but the anchors must be 4.5 m apart in a straight line.
    // If a bend leaves 4.3 m, the second pass walks 2.25 * 4.5 / 4.3 = 2.35 m each way. Its own
    // correction is no longer used.
    for (int pass = 0; pass < 2; ++pass) {
        back = WalkBack(segment, fraction, reach).Place;
        front = WalkForward(segment, fraction, reach).Place;
        const float apart = Distance(back, front);
        if (apart < Empty || std::abs(apart - 2 * wanted) < Good) break;
        reach *= 2 * wanted / apart;
    }
    Vec3 heading = front - back;
    // Anchors that fall together give no direction, so the segment's serves, and if that has no
    // length either, the engine's own.
    if (SquaredLength(heading) <= Empty) heading = SegmentWay(segment);
    if (SquaredLength(heading) <= Empty) heading = Object()->Forward();
    return {(back + front) / 2.f, Normalised(heading)};
}

Quat AIRailController::LookRotationSafe(Vec3 heading, Quat current) const {
    constexpr float Upright = 0.999f;
    if (SquaredLength(heading) < Empty) return current;
    heading = Normalised(heading);
    // A heading within about 2.6 degrees of the vertical is nearly parallel to the world's up,
    // which leaves the roll undefined; the body's present up takes its place.
    return LookRotation(heading, std::abs(heading.y) > Upright ? current * engine::Up : engine::Up);
}

// Projects the position onto each segment and keeps the nearest result. For a way of 10 m and a
// position 4 m along it, the share is 40 / 100 = 0.4, and beyond the ends it is clamped. On a tie
// the earlier segment stays; without waypoints the outputs are left as they were.
void AIRailController::FindNearestSegment(Vec3 position, int& segment, float& fraction) const {
    float least = INFINITY;
    for (int i = 0; i < WaypointCount(); ++i) {
        const Vec3 from = SegmentStart(i), way = SegmentWay(i);
        const float share =
            SquaredLength(way) > Empty ? Clamp01(glm::dot(position - from, way) / SquaredLength(way)) : 0;
        const float distance = Distance(from + way * share, position);
        if (distance < least) least = distance, segment = i, fraction = share;
    }
}

// ---- its bodies ----

void AIRailController::OnCreated() {
    body = Object()->Get<RigidBody>();
    engineCar = Object()->Get<RailWheeler>();
}

void AIRailController::OnStarted() {
    SetUpCar(*engineCar);
    ConfigureBody(*Object(), *body);
    // Both lists keep the indices of `rearSegments`. An empty slot, or one that names the engine
    // itself, keeps a null body, which the loops over the bodies pass over.
    rearBodies.assign(rearSegments.size(), nullptr);
    rearDerailed.assign(rearSegments.size(), 0);
    for (size_t i = 0; i < rearSegments.size(); ++i) {
        const Ref<RailWheeler>& car = rearSegments[i];
        if (!car || car == engineCar) continue;
        SetUpCar(*car);
        if (railwayManager) car->Object()->SetParent(railwayManager->Object());
        rearBodies[i] = car->Object()->GetOrAdd<RigidBody>();
        ConfigureBody(*car->Object(), *rearBodies[i]);
        // A car may carry this behaviour too. It is switched off, or two controllers would move
        // the same body.
        if (const auto other = car->Object()->Get<AIRailController>()) other->SetEnabled(false);
    }
    if (WaypointCount() == 0) return;
    int segment = 0;
    float fraction = 0;
    // The nearest place on the track replaces the index that `SetRailway` may have set before.
    FindNearestSegment(Object()->Position(), segment, fraction);
    PlaceOnRail(segment, fraction, positionRearSegmentsOnStart, false);
}

void AIRailController::SetUpCar(RailWheeler& car) const {
    car.SetMaterialProperty();
    car.MPB().Set(ShaderIds::_BodyColor, engineCar->MPB().GetColor(ShaderIds::_BodyColor));  // all in one colour
    car.StartFade(true);
    car.StartLoopTrack();
}

void AIRailController::ConfigureBody(SceneObject& object, RigidBody& rigid) const {
    rigid.IsKinematic = true;
    rigid.UsesGravity = false;
    rigid.IsInterpolated = true;
    if (!configurePlatformCollider) return;
    const auto box = object.GetOrAdd<BoxCollider>();
    box->SetTrigger(false);
    box->SetSize(platformSize);
    box->SetCenter(platformCenter);
}

void AIRailController::SetRailway(const Ref<RailwayManager>& manager, int pointIndex) {
    // The manager must be set first, because the count on the next line is asked of it.
    railwayManager = manager;
    segmentIndex = WaypointCount() > 0 ? std::clamp(pointIndex, 0, WaypointCount() - 1) : 0;
}

void AIRailController::TeleportToWaypoint(int waypointIndex) {
    const int count = WaypointCount();
    if (count == 0) return;
    // The double remainder also brings negative indices into range: with 10 waypoints, -1 becomes
    // 9 and 12 becomes 2.
    PlaceOnRail((waypointIndex % count + count) % count, 0, true, true);
    engineCar->FadeLoopTrack(true);
    for (const Ref<RailWheeler>& car : rearSegments)
        if (car) car->FadeLoopTrack(true);
}

// Sets the pose of the scene object at once, for a jump to another place. Making the body
// kinematic again also takes back one that had been released.
void AIRailController::PutBody(RigidBody& rigid, const RailPose& at) const {
    rigid.IsKinematic = true;
    rigid.UsesGravity = false;
    SceneObject& object = *rigid.Object();
    object.SetPose({at.Center + engine::Up * hoverHeight, LookRotationSafe(at.Heading, object.Rotation())});
}
// The running train goes by the rigid body instead, towards a target for place and turn, and not
// by setting the object's pose.
void AIRailController::MoveBody(RigidBody& rigid, const RailPose& at) const {
    rigid.IsKinematic = true;
    rigid.UsesGravity = false;
    rigid.MoveTo(at.Center + engine::Up * hoverHeight);
    rigid.TurnTo(LookRotationSafe(at.Heading, rigid.Object()->Rotation()));
}

// Needs at least one waypoint, as the clamp has no valid range otherwise. It also clears the stop
// and the derailment, so the train runs again from the next step. Without `placeCars` the cars and
// their derailed marks stay as they are.
void AIRailController::PlaceOnRail(int segment, float fraction, bool placeCars, bool keepSpeed) {
    segmentIndex = std::clamp(segment, 0, WaypointCount() - 1);
    segmentFraction = Clamp01(fraction);
    if (!keepSpeed) speed = 0;
    PutBody(*body, GetRailPose(segmentIndex, segmentFraction));
    stopped = IsDerailed = false;
    if (!placeCars) return;
    for (size_t i = 0; i < rearBodies.size(); ++i) {
        if (!rearBodies[i]) continue;
        // The cars lie 5.25, 10.5 and 15.75 m behind the head, and so on. An empty slot still
        // takes up its length, so the others don't close up.
        const TrackPoint at = WalkBack(segmentIndex, segmentFraction, float(i + 1) * rearSegmentSpacing);
        PutBody(*rearBodies[i], GetRailPose(at.Segment, at.Fraction));
        rearDerailed[i] = 0;
    }
}

// ---- driving ----

void AIRailController::FixedUpdateMe() {
    if (stopped || !body || WaypointCount() == 0) return;
    // The track under the head may have gone since the last step, and `Advance` may enter a
    // segment that is gone, hence a check on both sides of it. The second comes before the move,
    // so the engine falls from its last pose on whole track.
    if (railwayManager->IsDestroyed(segmentIndex)) return DerailTrain();
    // From rest it reaches 18 m/s after 1.5 seconds at 12 m/s², and it brakes at the same rate.
    speed = MoveTowards(speed, engineCar->ManualBreak ? 0 : cruiseSpeed, driveAcceleration * Time::Step);
    Advance(speed * Time::Step);
    if (railwayManager->IsDestroyed(segmentIndex)) return DerailTrain();
    MoveBody(*body, GetRailPose(segmentIndex, segmentFraction));
    UpdateRearCars();
    StrikeHero();
}

/// Whoever stands before it is thrown off the rails, to the side on which he stands.
void AIRailController::StrikeHero() {
    constexpr float Harmless = 5, Before = 0.8f, Behind = 1.5f, Body = 0.4f;  // m/s, metres from its nose, metres
    constexpr float Throws = 14;                                              // metres
    constexpr double Pause = 1;                                               // seconds
    const Ref<VyrnState> hero = VyrnState::TryGetInstance();
    // The pause keeps one encounter from striking again at every step while he is still within
    // reach.
    if (!hero || !hero->vyrn || speed < Harmless || Time::Now() < _strikesFrom) return;
    const Vec3 off = Object()->ToLocal(hero->vyrn->Object()->Position()) - platformCenter, half = platformSize / 2.f;
    if (std::abs(off.x) > half.x + Body || std::abs(off.y) > half.y + Body) return;
    // Measured from the middle of the platform, whose half length is 2.5 m, this covers 1 to 3.3 m
    // ahead: the nose and a little before it.
    if (off.z < half.z - Behind || off.z > half.z + Before) return;
    _strikesFrom = Time::Now() + Pause;
    const Vec3 aside = Object()->Right() * (off.x < 0 ? -1.f : 1.f);
    hero->vyrn->BigHitReaction(Object()->Position(), (Object()->Forward() + aside) * Throws, true, false,
                               "struck by a train");
}

void AIRailController::Advance(float distance) {
    for (int pass = WaypointCount(); pass > 0 && distance > 0; --pass) {
        // With 1 m left of a 10 m segment and 1.5 m to go, it enters the next one with 0.5 m over,
        // which is a fraction of 0.05 if that is 10 m long too. Segments without length are passed
        // at no cost, and the count of passes keeps the loop finite.
        const float length = glm::length(SegmentWay(segmentIndex)), left = length * (1 - segmentFraction);
        if (length >= Empty && distance < left) {
            segmentFraction += distance / length;
            return;
        }
        if (!NextSegment()) return;
        if (length >= Empty) distance -= left;
    }
}

/// From the end it begins again: on a ring it just goes on.
bool AIRailController::NextSegment() {
    if (segmentIndex < railwayManager->LastSegmentIndex()) {
        ++segmentIndex;
    } else if (railwayManager->IsRing()) {
        segmentIndex = 0;
    } else {
        // False makes `Advance` drop the rest of the distance, which was meant for the old place.
        railwayManager->TeleportTrainToStart();
        return false;
    }
    segmentFraction = 0;
    return true;
}

void AIRailController::UpdateRearCars() {
    for (size_t i = 0; i < rearBodies.size(); ++i) {
        // Each car is judged by its own segment, so one can fall while the head runs on. The mark
        // must hold until the train is placed anew, since `MoveBody` would make the fallen car
        // kinematic again.
        if (!rearBodies[i] || rearDerailed[i]) continue;
        const TrackPoint at = WalkBack(segmentIndex, segmentFraction, float(i + 1) * rearSegmentSpacing);
        if (railwayManager->IsDestroyed(at.Segment)) {
            rearDerailed[i] = 1;
            ReleaseBody(*rearBodies[i]);
            if (rearSegments[i]) rearSegments[i]->StartFall();
        } else {
            MoveBody(*rearBodies[i], GetRailPose(at.Segment, at.Fraction));
        }
    }
}

// ---- off the rails ----

void AIRailController::ReleaseBody(RigidBody& rigid) const {
    // Each body keeps the train's speed but along its own direction, so in a bend the cars fly off
    // on different lines.
    const Vec3 forward = rigid.Object()->Forward();
    rigid.IsKinematic = false;
    rigid.UsesGravity = true;
    rigid.IsFast = true;
    rigid.SetVelocity(forward * speed);
    rigid.WakeUp();
}

void AIRailController::DerailTrain() {
    // Only the first call acts, until `PlaceOnRail` clears the mark. `stopped` then keeps the
    // fixed step from pulling the bodies back onto the line.
    if (std::exchange(IsDerailed, true)) return;
    stopped = true;
    ReleaseBody(*body);
    railwayManager->CheckIfOnLand(engineCar);
    engineCar->StartFall();
    float spin = -1;  // rad/s; they fall to both sides
    for (size_t i = 0; i < rearBodies.size(); ++i) {
        if (!rearBodies[i]) continue;
        rearDerailed[i] = 1;
        ReleaseBody(*rearBodies[i]);
        railwayManager->CheckIfOnLand(rearSegments[i]);
        if (rearSegments[i]) rearSegments[i]->StartFall();
        rearBodies[i]->AddTorque(rearBodies[i]->Object()->Forward() * spin, Push::VelocityChange);
        spin = -spin;
    }
}

bool AIRailController::ContainsTrainCollider(const Ref<Collider>& collider) const {
    if (!collider) return false;
    const SceneObject& object = *collider->Object();
    // The cars are asked one by one, as `OnStarted` hangs them below the railway and not below the
    // engine.
    return object.IsBelow(*Object()) || std::ranges::any_of(rearSegments, [&](const Ref<RailWheeler>& car) {
               return car && object.IsBelow(*car->Object());
           });
}

void AIRailController::IgnoreCollisionWith(const Ref<Collider>& blocker, bool ignore) {
    if (!blocker) return;
    const auto set = [&](const SceneObject& object) {
        // The blocker may itself be part of the train, and a collider makes no pair with itself.
        // Calling this again with false restores the pairs.
        for (const Ref<Collider>& collider : object.InChildren<Collider>(true))
            if (collider != blocker) Physics::IgnorePair(collider, blocker, ignore);
    };
    set(*Object());
    for (const Ref<RailWheeler>& car : rearSegments)
        if (car) set(*car->Object());
}

}  // namespace game
