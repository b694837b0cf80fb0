/*
 * Turns the movement of the object above into steps and a pose. `Advance` measures how far that
 * object went, smooths speed and turning, runs one cycle that both feet share half a turn apart,
 * and plans where each lifted foot lands. `Pose` changes nothing: it layers gait, posture, habits
 * and gaze, then fits the legs to the feet's places in the world and lowers the hips until the
 * standing legs reach. Lengths inside are mostly in leg lengths, while places and velocities in
 * the world are in metres.
 */
#include "content/people/Stride.h"

#include "content/figures/Shaping.h"
#include "content/figures/clips/Posing.h"
#include "content/figures/clips/Standing.h"
#include "content/people/Habits.h"
#include "engine/animation/Rig.h"

#include <cmath>

namespace content {

using engine::Controls, engine::DeltaAngle, engine::Lerp, engine::Radians, engine::Skeleton, engine::Through;
using enum engine::BodyControl;
using enum engine::SideControl;
using clips::Bend;

namespace {

// All in leg lengths. One stride is two steps.
constexpr float UsualSpeed = 1.28f, UsualStride = 1.344f, UsualCadence = UsualSpeed / UsualStride;
// Above one half, so for part of the cycle both feet are down.
constexpr float WalkOnGround = 0.62f;                                           // share of the cycle
constexpr float Runs = 1.95f, RunsWhole = 2.5f;                                 // a second
constexpr float Leg = 0.8615f, Hip = 0.949f, HipOut = 0.088f, Ankle = 0.0863f;  // stretched; where its joints are

// Yaw 0 looks along z and 90 along x; `YawOf` is the reverse, hence x before y in its arc tangent.
Vec2 Ahead(float yaw) { return {std::sin(Radians(yaw)), std::cos(Radians(yaw))}; }
Vec2 Aside(float yaw) { return {std::cos(Radians(yaw)), -std::sin(Radians(yaw))}; }
float YawOf(Vec2 way) { return engine::Degrees(std::atan2(way.x, way.y)); }
float Towards(float from, float to, float step) { return from + std::clamp(to - from, -step, step); }
float Fraction(float x) { return x - std::floor(x); }

/// Where the ankle of the standard body stands: right and ahead.
Vec2 AnkleAtRest() {
    const Skeleton& body = Skeleton::Standard();
    const Vec3 ankle = body[engine::HumanBone::RightFoot];
    return Vec2(ankle.x, ankle.z) / body.LegLength();
}

// A running foot stays down for at most 0.857 leg lengths of way: with a stride of 2.5 that is
// 0.34 of the cycle. Below one half, both feet are in the air in between.
float OnGround(float stride, float run) {
    return Lerp(WalkOnGround, std::min(WalkOnGround, 0.857f / std::max(stride, 0.1f)), run);
}

}  // namespace

// The traits are drawn in a fixed order from one source, so a draw put in between changes all the
// later ones for the same seed.
Bearing Bearing::Random(engine::RandomSource& random, float female, float fat, float age) {
    const auto around = [&](float spread) {
        // Three draws added up fall near the middle far more often than at the ends, so odd people
        // are rare.
        return (random.Value() + random.Value() + random.Value() - 1.5f) * spread;
    };
    Bearing b;
    b.Manner = {.Female = engine::Clamp01(female * (0.8f + around(0.5f))), .Heavy = fat, .Old = 0.6f * age};
    // Somebody with age and fat both 1 averages 1.32 - 0.42 - 0.12 = 0.78 m/s.
    b.Pace = 1.32f + around(0.34f) - 0.42f * age - 0.12f * fat;
    b.Cadence = 1 + around(0.1f) + 0.03f * female;
    b.ArmSwing = std::max(0.35f, 1 + around(0.8f));
    b.Bounce = std::max(0.3f, 1 + around(0.8f));
    b.Slouch = std::max(-2.f, around(9));
    b.TurnOut = 8 + around(12) + 5 * fat;
    b.Beat = random.Range(0.f, 60.f);
    return b;
}

float Stride::LegLength() const {
    // Read once, 0 meaning not yet; a later change of scale goes unnoticed. It needs a `Rig` on
    // the same object.
    if (_leg == 0) _leg = Object()->Get<engine::Rig>()->LegLength * Object()->LocalScale().x;
    return _leg;
}

/// Where a foot belongs when he stands there: never quite the same on both sides.
Vec2 Stride::Home(int side, Vec2 place, float yaw) const {
    // Side 0 is right, side 1 left, here and wherever a side is a number. `stands` is 1 at rest
    // and is gone once the amplitude reaches a third, so the uneven stance does not show in the
    // walk.
    const float sign = side ? -1.f : 1.f, stands = 1 - engine::Clamp01(_amplitude * 3);
    const float out = AnkleAtRest().x - 0.012f - 0.02f * Bearing.Manner.Female + 0.035f * Bearing.Manner.Heavy +
                      stands * (side ? 0.035f : 0.018f);
    // Who sits has his feet 0.42 leg lengths farther ahead, before the seat.
    const float ahead = AnkleAtRest().y + stands * (side ? 0.045f : -0.02f) + 0.42f * _sits;
    return place + (Aside(yaw) * (sign * out) + Ahead(yaw) * ahead) * LegLength();
}

// Starts afresh without steps: speed and spin are cleared, for a jump must not look like a sprint
// in the next frame.
void Stride::Put() {
    const SceneObject& body = *Object()->Parent();
    const Vec3 at = body.Position();
    _place = {at.x, at.z};
    _yaw = body.EulerAngles().y;
    _velocity = {};
    _spin = _amplitude = 0;
    for (const int side : {0, 1}) {
        Foot& foot = _feet[side];
        foot = {};
        foot.At = foot.To = Home(side, _place, _yaw);
        foot.Yaw = _yaw + (side ? -1 : 1) * Bearing.TurnOut;
    }
    _isPut = true;
}

/// The hips come down as far as a leg needs that stands far off, and rise again at leisure.
float Stride::Highest() const {
    float highest = 1;
    for (const int side : {0, 1}) {
        const Foot& foot = _feet[side];
        // A foot in the air holds nothing down. With both in the air the result stays 1, which is
        // no limit.
        if (foot.Swing >= 0) continue;
        const Vec2 away = (foot.At - _place) / LegLength() - Aside(_yaw) * (side ? -HipOut : HipOut);
        // Late in its stance the heel lifts and carries the ankle up, which gives the hips a
        // little more room.
        const float heel = foot.Stood > 0.6f ? 0.1f * std::min(_amplitude, 1.3f) * (foot.Stood - 0.6f) / 0.4f : 0;
        // Pythagoras with the stretched leg: an ankle 0.4 away from below its hip joint gives
        // 0.763 + 0.086 - 0.949, so the hips sink by 0.1. The floor of 0.16 keeps the root real
        // when a foot is out of reach.
        highest = std::min(highest, std::sqrt(std::max(Leg * Leg - glm::dot(away, away), 0.16f)) + Ankle + heel - Hip);
    }
    return highest;
}

// The order matters: `Follow` brings place, velocity and yaw up to date, `Step` plans the feet
// from them, `Look` measures against the new yaw, and the hips come last since they depend on the
// feet. No time passed means no work, as `Follow` divides by it.
void Stride::Advance(float dt) {
    _hasStepped = false;
    if (dt <= 0) return;
    _seconds += dt;
    // Starts at 1 because 0 is `None`. A habit takes about 0.38 s to come and 0.31 s to go, so an
    // old and a new one overlap.
    for (size_t i = 1; i < _habits.size(); i++) {
        const bool wanted = Habit(i) == Hands || (Habit(i) == Carries);
        _habits[i] = Towards(_habits[i], wanted, dt * (wanted ? 2.6f : 3.2f));
    }
    _crouch = Towards(_crouch, Crouch, dt * 3.5f);
    // Kept after `Sits` falls back to 0: he still needs the height of the seat while he rises from
    // it.
    if (Sits > 0) _seat = Sits;
    _sits = Towards(_sits, Sits > 0, dt * Lerp(1.1f, 3, Haste));
    Follow(dt);
    Step(dt);
    Look(dt);
    // Down at once, up by at most 0.9 leg lengths a second. The 0.03 is slack, since `Pose` works
    // out the exact limit from the finished posture.
    _highest = std::min(Highest() + 0.03f, _highest + 0.9f * dt);
    Object()->SetRotation(engine::AngleAxis(_yaw, engine::Up));
}

/// Whoever moves him moves his hips; the legs see to it that they get there. Who falls or is carried has no steps to
/// do.
void Stride::Follow(float dt) {
    constexpr float Jump = 1.2f, Settles = 14, Lifted = 1.5f;  // metres; a second; m/s
    const Vec3 at = Object()->Parent()->Position();
    const Vec2 moved = Vec2(at.x, at.z) - _place;
    // The old height is exchanged in the same expression, before anything returns, so that the
    // next call compares with this one even after a `Put`.
    const float rises = std::abs(at.y - std::exchange(_height, at.y)) / dt;
    if (!_isPut || glm::length(moved) > Jump || rises > Lifted) return Put();
    _place += moved;
    const Vec2 wasFast = _velocity;
    // Smoothed, since the object above may move in jerks; at 60 frames a second about 23 % of the
    // difference goes in each time. The cap at 1 prevents overshooting in a long frame.
    _velocity += (moved / dt - _velocity) * std::min(1.f, Settles * dt);
    Turn(dt);

    // Lean and bank follow acceleration, so they fade at an even pace. Walking 1.4 m/s while
    // turning 90 degrees a second makes 2.2 m/s² sideways, which is 7.5 degrees of bank. `Turn`
    // has to run before this, for the spin is read here.
    const Vec2 push = (_velocity - wasFast) / dt;
    const float along = glm::dot(push, Ahead(_yaw)), turning = glm::length(_velocity) * Radians(_spin);
    _lean += (std::clamp(along * 3.2f, -9.f, 11.f) - _lean) * std::min(1.f, 7 * dt);
    _bank += (std::clamp(turning * 3.4f, -13.f, 13.f) - _bank) * std::min(1.f, 7 * dt);
}

/// The body above turns at once; hips swing into a turn and out of it, and wait for feet that stand.
void Stride::Turn(float dt) {
    const float speed = glm::length(_velocity);
    float error = DeltaAngle(_yaw, Object()->Parent()->EulerAngles().y);
    if (speed < 0.2f && std::abs(error) < 9) error = 0;  // nobody stands like a compass needle
    const float fastest = Lerp(Lerp(210.f, 150.f, speed / 1.4f), 400.f, Haste);
    float twisted = 0;
    // How far the hips have already turned past a standing foot, counted in the direction they
    // still want to go. Turning back towards the feet comes out negative and is not held up.
    for (const Foot& foot : _feet)
        if (foot.Swing < 0) twisted = std::max(twisted, DeltaAngle(foot.Yaw, _yaw) * std::copysign(1.f, error));
    // Free up to 55 degrees of twist, then slower, down to 0.15 from 89 on. It does not reach 0,
    // so he cannot get stuck.
    const float follows = std::clamp((95 - twisted) / 40, 0.15f, 1.f);
    const float spin = std::clamp(error * Lerp(4.2f, 8.f, Haste), -fastest, fastest) * follows;
    const float before = _spin;
    _spin = Towards(_spin, spin, dt * Lerp(620.f, 2600.f, Haste));
    // The mean of the old and new spin, so the turn depends less on the frame rate.
    _yaw += (before + _spin) / 2 * dt;
}

void Stride::Step(float dt) {
    const float speed = glm::length(_velocity) / LegLength();
    const bool goes = speed > 0.12f;
    _run = Rising(Runs, RunsWhole, speed);
    // Pace grows with roughly the root of speed, and the stride takes up the rest. At the usual
    // speed this is 0.95 cycles a second; twice as fast gives 1.33, not 1.9.
    const float walks =
        std::max(Bearing.Cadence * UsualCadence * std::pow(std::max(speed, 0.02f) / UsualSpeed, 0.48f), 0.74f);
    const float cadence = Lerp(walks, 1.32f + 0.037f * speed, _run) * (1 + 0.12f * Haste);
    _stride = speed / cadence;

    const float rate = Rate(cadence, goes);
    _phase = Fraction(_phase + rate * dt);
    // The amplitude is 1 at the usual stride. While the cycle runs it aims at 0.12 or more, so
    // that a shuffle on the spot still shows.
    const float size = rate > 0 ? std::max(_stride / UsualStride, 0.12f) : 0;
    _amplitude = Towards(_amplitude, size, dt * (size > _amplitude ? 3.4f : 2.6f));
    for (const int side : {0, 1}) Tread(side, cadence, rate, goes);
}

/// Cycles a second; 0 while both feet stand well. Who begins to go lifts a foot.
float Stride::Rate(float cadence, bool goes) {
    // Sets the cycle just past the end of this foot's stance. With 0.62 on the ground, side 1
    // gives 0.12: that foot stands at 0.62 and lifts, while the other at 0.12 stays down.
    const auto lift = [&](int side) { _phase = Fraction(OnGround(_stride, _run) + 1e-4f - 0.5f * side); };
    const bool swings = _feet[0].Swing >= 0 || _feet[1].Swing >= 0;
    float rate = cadence;
    // A foot already in the air keeps the cycle running until it lands, even if he has stopped;
    // only with both feet down may it halt.
    if (!goes && !swings) {
        const std::optional<int> odd = OddFoot();
        if (!odd) return 0;
        lift(*odd);
    } else if (goes && !swings && _amplitude < 0.05f) {  // the first step: with the foot that is farther behind
        const Vec2 way = engine::Normalised(_velocity);
        const float behind = glm::dot(_feet[0].At - _feet[1].At, way);
        lift(behind < 0 ? 0 : 1);
    }
    if (!goes) rate = std::max(rate, 1.15f);
    for (const int side : {0, 1}) {  // a leg that is stretched too far steps sooner
        const Foot& foot = _feet[side];
        if (foot.Swing >= 0) continue;
        // Standing 1.2 times too far off makes the cycle 1.6 times as fast; from 1.4 on it stays
        // at 2.2.
        const float stretched = glm::distance(foot.At, Home(side, _place, _yaw)) / (0.56f * LegLength());
        if (stretched > 1) rate *= std::min(1 + 3 * (stretched - 1), 2.2f);
    }
    return rate;
}

/// Who stands puts down anew only a foot that got into an odd place.
std::optional<int> Stride::OddFoot() const {
    float worst = 1;
    std::optional<int> which;
    for (const int side : {0, 1}) {
        const Foot& foot = _feet[side];
        const float out = (side ? -1 : 1) * Bearing.TurnOut;
        // Distance and twist count together: 0.065 leg lengths and 17 degrees make just 1, which
        // is still borne. Only the worse foot is named, so he shifts one at a time.
        const float odd = glm::distance(foot.At, Home(side, _place, _yaw)) / (0.13f * LegLength()) +
                          std::abs(DeltaAngle(foot.Yaw, _yaw + out)) / 34;
        if (odd > worst) worst = odd, which = side;
    }
    return which;
}

/// A foot stands, or is on its way to where it will be needed when it lands.
void Stride::Tread(int side, float cadence, float rate, bool goes) {
    Foot& foot = _feet[side];
    const float phase = Fraction(_phase + 0.5f * side), onGround = OnGround(_stride, _run);
    // The cycle begins with the landing, so a phase that wraps to 0 brings the foot down.
    if (phase < onGround) {
        if (foot.Swing >= 0) {
            // Lands exactly on its target, however far the last frame had brought it. From here
            // `At` stays as it is until the next lift, which is what keeps the foot from sliding.
            foot.At = foot.To;
            foot.Yaw = foot.ToYaw;
            foot.Swing = -1;
            _hasStepped = _hasStepped || goes;
        }
        foot.Stood = phase / onGround;
        return;
    }
    // The start is noted once, in the first frame off the ground.
    if (foot.Swing < 0) {
        foot.From = foot.At;
        foot.FromYaw = foot.Yaw;
    }
    // The share on the ground changes with stride and run; the maximum keeps a foot from going
    // backwards in the air because of it.
    foot.Swing = std::max(foot.Swing, (phase - onGround) / (1 - onGround));
    const float until = (1 - phase) / std::max(rate, 0.3f), yaw = _yaw + _spin * until * 0.8f;
    const Vec2 velocity = goes ? _velocity : _velocity * 0.5f;
    // At the usual cadence 0.268 / 0.952 is 0.28 s, so he lands about 0.36 leg lengths ahead of
    // the hips, which then pass over the foot. The target is worked out anew in each frame of the
    // swing, so a change of speed or direction still gets in.
    const float reach = Lerp(0.268f, 0.375f * onGround, _run) / cadence;  // seconds of way ahead of the hips
    foot.To = Home(side, _place + velocity * (until + reach), yaw);
    foot.ToYaw = yaw + (side ? -1 : 1) * Lerp(Bearing.TurnOut, 3, _run);
    // Runs from 0 to 1 with a slope of 0.35 at the start and 0.15 at the end, so the foot leaves
    // and lands with some speed.
    const float t = foot.Swing, t2 = t * t, t3 = t2 * t,
                share = 3 * t2 - 2 * t3 + 0.35f * (t3 - 2 * t2 + t) + 0.15f * (t3 - t2);
    foot.At = foot.From + (foot.To - foot.From) * share;
    foot.Yaw = foot.FromYaw + DeltaAngle(foot.FromYaw, foot.ToYaw) * engine::SmoothStep(0, 1, t);
}

/// The head goes first, quickly, and rests; the trunk takes a share.
void Stride::Look(float dt) {
    float yaw = 0, pitch = 0;
    if (LooksAt) {
        const Vec3 way = *LooksAt - (Object()->Position() + Vec3(0, 1.62f * LegLength(), 0));
        // Against the yaw of the hips, within what neck and trunk can reach; somebody behind him
        // gets a look over the shoulder.
        yaw = std::clamp(DeltaAngle(_yaw, YawOf({way.x, way.z})), -82.f, 82.f);
        pitch = std::clamp(engine::Degrees(std::atan2(way.y, glm::length(Vec2(way.x, way.z)))), -40.f, 62.f);
    } else
        yaw = std::clamp(_spin * 0.22f, -34.f, 34.f);  // into the turn before the feet are
    const float quick = Lerp(5.5f, 10, Haste);
    const auto turn = [&](float& angle, float to) {
        angle += std::clamp((to - angle) * std::min(1.f, quick * dt), -260 * dt, 260 * dt);
    };
    turn(_headYaw, yaw);
    turn(_headPitch, pitch);
}

// ---- what one sees of it ----

Controls Stride::Pose() const {
    // The feet come after all that moves the body, for the last step compares them with where the
    // hips ended up.
    const clips::Manner& manner = Bearing.Manner;
    Controls c = Gait();
    Bend(c, {{TrunkX, Bearing.Slouch + 12 * manner.Old * (1 - std::min(_amplitude, 1.f))},
             {NeckX, -0.8f * Bearing.Slouch}});
    Bend(c, {{HipsX, 0.6f * _lean}, {TrunkX, 0.4f * _lean}, {NeckX, -0.7f * _lean}});
    Bend(c, {{HipsZ, -0.6f * _bank}, {TrunkZ, -0.4f * _bank}, {NeckZ, 0.8f * _bank}});
    for (size_t i = 1; i < _habits.size(); i++)
        if (_habits[i] > 0) {
            // Each habit is shown on a copy and mixed in by its weight, so one that is half faded
            // moves the hands halfway.
            Controls habit = c;
            Show(Habit(i), habit, _seconds + Bearing.Beat);
            Mix(c, habit, engine::SmoothStep(0, 1, _habits[i]));
        }
    if (_crouch > 0)
        Bend(c, {{MoveY, -0.36f * _crouch}, {HipsX, 22 * _crouch}, {TrunkX, 22 * _crouch}, {MoveZ, -0.06f * _crouch}});
    if (_sits > 0) SitDown(c);
    // Eyes on what matters: most of it in the neck, some in the trunk.
    Bend(c, {{NeckY, 0.72f * _headYaw},
             {TrunkY, 0.28f * _headYaw},
             {NeckX, -0.74f * _headPitch},
             {TrunkX, -0.2f * std::max(_headPitch, 0.f)}});

    float highest = _highest;
    for (const int side : {0, 1}) {
        PutFoot(c.Side(side), side);
        if (_feet[side].Swing < 0) highest = std::min(highest, HighestOver(c, side));
    }
    // The legs can only pull the hips down; a posture that is lower already, as in a crouch or on
    // a seat, stays.
    c[MoveY] = std::min(c[MoveY], highest);
    return c;
}

/// Standing, walking and running, by how fast he goes.
Controls Stride::Gait() const {
    Controls c = clips::Standing(_seconds + Bearing.Beat, Bearing.Manner.Female);
    if (_amplitude <= 0.01f) return c;
    Controls walk = clips::Walking(_phase, Bearing.Manner);
    for (const int side : {0, 1}) walk.Side(side)[ArmX] *= Bearing.ArmSwing;
    walk[MoveY] *= Bearing.Bounce;
    // May go above 1, so that long strides swing farther than the clip.
    Mix(c, walk, std::min(_amplitude, 1.3f));
    if (_run <= 0) return c;
    Controls run = clips::Running(_phase);
    // 0 up to a stride of 1.8 and 1 from 3.4 on.
    const float hurry = engine::Clamp01((_stride - 1.8f) / 1.6f);  // who jogs stays upright and high
    run[MoveY] = run[MoveY] * Lerp(0.45f, 1, hurry) + 0.012f * (1 - hurry);
    run[HipsX] *= Lerp(0.45f, 1, hurry);
    Mix(c, run, _run * std::min(1.f, _amplitude));
    return c;
}

void Stride::SitDown(Controls& c) const {
    // `bends` is 0 on his feet and on the seat and 1 halfway, so the trunk tips forward on the way
    // down and on the way up.
    const float share = engine::SmoothStep(0, 1, _sits), bends = std::sin(share * engine::Pi);
    Controls seat = c;
    seat[MoveX] = 0;
    // Counted from the standing height of the hips: a seat at 0.49 m and a leg of 0.9 m give 0.59
    // / 0.9 - 1 = -0.34.
    seat[MoveY] = (_seat + 0.10f) / LegLength() - 1;
    clips::Pose(seat, {{HipsX, -8}, {HipsY, 0}, {HipsZ, 0}, {TrunkX, 10 + c[TrunkX]}, {TrunkZ, 0}});
    Mix(c, seat, share);
    Bend(c, {{HipsX, 26 * bends}, {TrunkX, 10 * bends}, {NeckX, -20 * bends}});
}

// ---- a leg ----

void Stride::PutFoot(Controls::Limbs& limb, int side) const {
    // Turns the foot's place in the world into one beside the hips. As the body moves on, these
    // numbers run the other way, and the foot stays put on the ground.
    const Foot& foot = _feet[side];
    const float sign = side ? -1.f : 1.f, size = std::min(std::max(_amplitude, 0.f), 1.35f);
    const Vec2 away = foot.At - _place;
    const float right = glm::dot(away, Aside(_yaw)) / LegLength(), ahead = glm::dot(away, Ahead(_yaw)) / LegLength();
    const float yaw = DeltaAngle(_yaw, foot.Yaw), turned = Radians(yaw);
    const float along = foot.Swing < 0 ? Roll(limb, foot.Stood, size) : Swing(limb, foot.Swing, size);
    // The controls count from the foot's place at rest and outwards on both sides, hence the
    // subtraction and the sign for the left.
    limb[StepX] = sign * (right + along * std::sin(turned)) - AnkleAtRest().x;
    limb[StepZ] = ahead + along * std::cos(turned) - AnkleAtRest().y;
    limb[StepYaw] = sign * yaw;
    limb[Planted] = 1;
    limb[KneeOut] = 3 * Bearing.Manner.Heavy + 8 * _crouch;
}

/// From the heel to the toes. Returns how far that brings the ankle ahead.
float Stride::Roll(Controls::Limbs& limb, float stood, float size) const {
    // Negative angles stand on the heel, positive ones on the toes. The ends, -19 and 54, or -6
    // and 62 in a run, are also where `Swing` ends and begins; change them in both, or the foot
    // jerks at landing and lift.
    const float walk = Through({{0, -19}, {0.145f, 0}, {0.58f, 0}, {0.742f, 8}, {0.855f, 22}, {1, 54}}, stood) * size;
    const float run = Through({{0, -6}, {0.14f, 0}, {0.43f, 2}, {0.69f, 26}, {1, 62}}, stood);
    Controls::Limbs roll;
    engine::Plant(roll, 0, limb[StepPitch] = Lerp(walk, run, _run));
    limb[StepY] = roll[StepY];
    limb[Toes] = roll[Toes];
    return roll[StepZ];
}

/// Through the air, from the toes to the heel; in a run the foot comes up behind him. Returns the same.
float Stride::Swing(Controls::Limbs& limb, float s, float size) const {
    // Even the smallest step gets 0.45 of the height, so the foot clears the ground.
    const float high = std::max(size, 0.45f), hurry = std::min(1.f, _stride / 3.2f);
    Controls::Limbs leaves, lands;
    // The poses at lift and landing are worked out as if the foot stood, which gives the curves
    // below the heights they have to meet.
    engine::Plant(leaves, 0, Lerp(54 * size, 62, _run));
    engine::Plant(lands, 0, Lerp(-19 * size, -6, _run));
    const float walk = Through({{0, leaves[StepY]},
                                {0.16f, leaves[StepY] + 0.022f * high},
                                {0.55f, 0.052f * high},
                                {0.80f, 0.050f * high},
                                {1, lands[StepY]}},
                               s);
    const float run = Through({{0, leaves[StepY]},
                               {0.14f, leaves[StepY] + 0.14f},
                               {0.32f, 0.44f},
                               {0.52f, 0.34f},
                               {0.74f, 0.24f},
                               {0.90f, 0.10f},
                               {1, lands[StepY]}},
                              s);
    limb[StepY] = Lerp(walk, Lerp(walk, run, hurry), _run);
    limb[StepPitch] =
        Lerp(size * Through({{0, 54}, {0.18f, 54}, {0.55f, 8}, {0.82f, -20}, {1, -19}}, s),
             Through({{0, 62}, {0.15f, 84}, {0.34f, 92}, {0.55f, 50}, {0.78f, 6}, {0.92f, -10}, {1, -6}}, s) *
                 Lerp(0.7f, 1, hurry),
             _run);
    limb[Toes] = -54 * size * (1 - Rising(0, 0.4f, s));
    return Lerp(leaves[StepZ], lands[StepZ], engine::SmoothStep(0, 1, s));
}

/// The hips come down as far as a standing leg needs.
float Stride::HighestOver(const Controls& c, int side) const {
    const Controls::Limbs& limb = c.Side(side);
    // Like `Highest`, but with the finished posture: sideways and forward shifts of the hips
    // count, and so does the ankle's height from the roll.
    const float x = limb[StepX] + AnkleAtRest().x - HipOut - (side ? -1.f : 1.f) * c[MoveX],
                z = limb[StepZ] + AnkleAtRest().y - c[MoveZ];
    return std::sqrt(std::max(Leg * Leg - x * x - z * z, 0.2f)) + Ankle + limb[StepY] - Hip;
}

}  // namespace content
