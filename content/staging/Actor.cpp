/*
 * Turns a script of timed moves into a moving person. Script calls only store glances, ways,
 * steps, arm moves, postures and clips; `Show` and `Hands` work out the pose for a moment from
 * them. `Show` places the body by `BodyAt`, layers stance, posture, breath, gestures and gaze in
 * one set of controls, solves these into a pose, blends clips over it and sets the face. `Hands`
 * must follow, once other bodies stand too, as it pulls wrists to their holds and then aims the
 * eyes from the finished head.
 */
#include "content/staging/Actor.h"

#include "content/figures/clips/Mishaps.h"
#include "content/figures/clips/Posing.h"
#include "content/figures/clips/Standing.h"
#include "engine/animation/BodyGoals.h"
#include "game/hero/VyrnController.h"

#include <algorithm>

namespace content::staging {

using engine::Controls;
using enum engine::BodyControl;
using enum engine::SideControl;

namespace {

constexpr float StepTakes = 0.53f, StepLength = 0.62f;  // seconds, metres

/// Evenly, but for a soft start and end.
float Paced(float t, float takes, float softly) {
    // Speed rises over `soft`, holds, and falls over `soft`; the two slopes together cost one
    // `soft`, so the steady speed is 1 / `whole`. With takes 2 and softly 0.5 the first slope ends
    // at 0.25 / 1 / 1.5 = 0.167, just where the straight part goes on. The cap at half the time
    // keeps the slopes from overlapping.
    const float soft = std::min(softly, takes / 2), whole = takes - soft;
    t = std::clamp(t, 0.f, takes);
    if (t < soft) return t * t / (2 * soft) / whole;
    if (t > takes - soft) return 1 - (takes - t) * (takes - t) / (2 * soft) / whole;
    return (t - soft / 2) / whole;
}

Controls::Limbs Mix(const Controls::Limbs& a, const Controls::Limbs& b, float t) {
    Controls::Limbs mixed;
    for (int i = 0; i < engine::SideControlCount; ++i) {
        const auto control = engine::SideControl(i);
        mixed[control] = a[control] + (b[control] - a[control]) * t;
    }
    return mixed;
}

/// The weight on the other leg.
Controls Mirrored(const Controls& c) {
    Controls m = c;
    std::swap(m.Right, m.Left);
    // Limb controls count outward on their own side, so swapping is enough for them; these count
    // toward one side of the body and must change sign.
    for (const auto control : {MoveX, HipsY, HipsZ, TrunkY, TrunkZ, NeckY, NeckZ}) m[control] = -c[control];
    return m;
}

Controls Mix(const Controls& a, const Controls& b, float t) {
    Controls mixed;
    for (int i = 0; i < engine::BodyControlCount; ++i) {
        const auto control = engine::BodyControl(i);
        mixed[control] = a[control] + (b[control] - a[control]) * t;
    }
    mixed.Right = Mix(a.Right, b.Right, t), mixed.Left = Mix(a.Left, b.Left, t);
    return mixed;
}

float Blinked(float t) {  // 0.07 s down, 0.15 s up
    if (t < 0 || t > 0.25f) return 0;
    return t < 0.07f ? t / 0.07f : t < 0.1f ? 1 : 1 - Eased((t - 0.1f) / 0.15f);
}

}  // namespace

Mien Face(std::initializer_list<std::pair<FaceShape, float>> shapes) {
    // Shapes that aren't listed stay at 0; one that is listed twice keeps its last weight.
    Mien mien{};
    for (const auto& [shape, weight] : shapes) mien[size_t(shape)] = weight;
    return mien;
}

Actor::Actor(engine::Ref<engine::SceneObject> object, const content::Look& look, Vec3 place, float facing, int seed)
    : _person(content::Embody(object, look)),
      _animator(_person.Animator),
      _manner{look.Build.Female, look.Build.Fat, 0.4f * look.Face.Age},
      _leg(_person.Object->Get<engine::Rig>()->LegLength),
      _seed(seed),
      _place(place),
      _facing(facing) {
    // Measured on the body as it stands once made; eyes at 1.52 m give a size of 0.9.
    _eyeHeight = Bone(HumanBone::LeftEye)->Position().y - _person.Object->Position().y;
    _size = _eyeHeight / 1.69f;
    // Needs `_size`, so it comes last. These prints count as landed before time 0, so that
    // `StandOn` finds a step for each foot from the start.
    for (int foot : {0, 1}) _steps[size_t(foot)] = {Print({place, engine::FromEuler(0, facing, 0)}, foot)};
}

void Actor::MoveInto(engine::Ref<engine::Animator> body) {
    if (!body) body = _person.Animator;
    if (body == _animator) return;
    // The face he leaves must be let go before `_hisFace` changes, or the override would stay on
    // it.
    if (_hisFace) _hisFace->ClearTimelineOverride();
    _animator = body;
    const engine::Ref<game::VyrnController> hero = game::VyrnController::Instance();
    _hisFace = hero && hero->AnimatedBody == body ? hero->ShapeKeyMediator : nullptr;
}

// ---- the script ----

void Actor::Look(float at, Point where, float head, float body) {
    Insert(_glances, Glance{at, std::move(where), head, body});
}

// An arm move carries a pose or a hold. `Gesture` reads the pose, and an empty one lets the arm
// hang; `Hands` reads the hold, and an empty one lets go.
void Actor::Arm(float at, float takes, Side side, ArmPose pose) {
    Insert(_arms[size_t(side)], ArmMove{at, takes, std::move(pose), {}});
}
void Actor::Grasp(float at, float takes, Side side, Hold hold) {
    Insert(_arms[size_t(side)], ArmMove{at, takes, {}, std::move(hold)});
}

float Actor::GoingTakes(float at, Vec3 to, float pace) const {
    const float way = engine::Distance(BodyAt(at + 100).Position, to);
    // The soft start and end cost 0.5 s together, which is added so that the middle runs at full
    // pace: 3 m at size 1 and pace 1 take 2.56 + 0.5 = 3.06 s. `pace` must be above 0.
    return std::max(0.9f, way / (StepLength * _size / StepTakes * pace) + 0.5f);
}

/// Feet first: each comes down where the body will be when it carries it.
void Actor::Go(float at, Vec3 to, float facing, float pace, bool slides) {
    // By then earlier ways are taken to be over, so this is where they end. A way should begin
    // only after the last one has ended, else the body jumps to that end. Read it before the new
    // way is added.
    const Pose from = BodyAt(at + 100);
    const float takes = GoingTakes(at, to, pace), way = engine::Distance(from.Position, to);
    const float before = _ways.empty() ? _facing : _ways.back().Faces;
    // The new facing is counted on from the old one by the shorter turn: from 350 to 10 gives 370,
    // not a turn back through 180.
    _ways.push_back({at, takes, from.Position, to, before, before + engine::DeltaAngle(before, facing), 0.5f});
    // At least two, so that both feet reach the goal; 3.06 s at pace 1 give 5.8, so 6 steps.
    const int steps = std::max(2, int(std::round(takes * pace / StepTakes * (slides ? 1.7f : 1))));
    const float each = takes / float(steps);
    ForgetSteps(at);
    const Vec3 aside = engine::Inverse(from.Rotation) * (to - from.Position);
    int foot = way > 0.2f ? aside.x < 0 : engine::DeltaAngle(before, facing) < 0;  // the near one begins
    for (int i = 0; i < steps; ++i, foot = 1 - foot) {
        // Within its slot a foot lifts at 0.05 and lands at 0.85, so the two never swing at once
        // and both rest for a fifth of a slot.
        const float lands = at + each * (float(i) + 0.85f);
        // The last two steps go to the final stance. The others aim at where the body is half a
        // slot after landing, so the foot comes down ahead and he passes over it.
        const Pose body = BodyAt(i + 2 >= steps ? at + takes : lands + each * 0.5f);
        Step step = Print(body, foot);
        step.Lifts = lands - each * 0.8f, step.Lands = lands, step.Lift = slides ? 0.f : 1.f;
        _steps[size_t(foot)].push_back(step);
    }
}

void Actor::Move(float at, float takes, Vec3 to, float facing, bool backs) {
    const float before = _ways.empty() ? _facing : _ways.back().Faces;
    _ways.push_back({at, takes, BodyAt(at + 100).Position, to, before, before + engine::DeltaAngle(before, facing),
                     0.12f, backs, true});
    ForgetSteps(at);
    for (int foot : {0, 1}) {
        Step step = Print({to, engine::FromEuler(0, facing, 0)}, foot);
        // While he rides, the feet are taken from the body. This step at the very end leaves them
        // standing at the goal, or they would go back to their old prints.
        step.Lifts = std::max(at, at + takes - 0.02f), step.Lands = at + takes;
        _steps[size_t(foot)].push_back(step);
    }
}

void Actor::Take(float at, float takes, const Posture* posture) { Insert(_bearings, Bearing{at, takes, posture}); }

void Actor::Play(float at, float fade, std::shared_ptr<const engine::Clip> clip) {
    Insert(_stunts, Stunt{at, fade, std::move(clip)});
}

// Where a foot rests under a given body: 0 is right, 1 left, with the left one a little ahead and
// turned out more. The times mark it as long landed; whoever plans a step overwrites them.
Actor::Step Actor::Print(const Pose& body, int foot) const {
    const float side = foot ? -1.f : 1.f, yaw = engine::ToEuler(body.Rotation).y;
    return {-2, -1, body.ToWorld(Vec3(side * 0.105f, 0, foot ? 0.035f : -0.02f) * _size),
            yaw + side * (foot ? 14.f : 8.f)};
}

bool Actor::Rides(float t) const {
    // The last way begun decides, so a `Go` that follows a `Move` ends the ride at once.
    const Way* now = nullptr;
    for (const Way& way : _ways)
        if (way.At <= t) now = &way;
    return now && now->Rides && t < now->At + now->Takes;
}

/// He has changed his mind.
void Actor::ForgetSteps(float from) {
    // A step already in the air is finished. The first prints lift at -2 and stay for any later
    // `from`, which keeps both lists from running empty.
    for (std::vector<Step>& foot : _steps) std::erase_if(foot, [from](const Step& step) { return step.Lifts >= from; });
}

std::vector<float> Actor::Steps(float from) const {
    // The right foot's landings come first, then the left's, so the list isn't sorted by time.
    std::vector<float> times;
    for (const std::vector<Step>& foot : _steps)
        for (const Step& step : foot)
            if (step.Lands > from) times.push_back(step.Lands);
    return times;
}

// ---- where he is ----

Pose Actor::BodyAt(float t) const {
    Vec3 place = _place;
    float facing = _facing;
    // Each way that has begun replaces the result of the one before. Ways are appended and the
    // loop stops at the first still to come, so they must be added in order of time.
    for (const Way& way : _ways) {
        if (t < way.At) break;
        place = Mix(way.From, way.To, Paced(t - way.At, way.Takes, way.Soft));
        const float length = std::hypot(way.To.x - way.From.x, way.To.z - way.From.z);  // who rises, turns nowhere
        const bool isWay = length > 1.2f && way.Takes > 0.01f && !way.Backs;            // who jumps at a cut has turned
        float goes = way.Faces;  // on longer ways one looks where one goes
        if (isWay) {
            const Vec3 ahead = way.To - way.From;
            goes = way.Facing + engine::DeltaAngle(way.Facing, engine::Degrees(std::atan2(ahead.x, ahead.z)));
        }
        // On a long way he turns to the path in 0.6 s and to his final facing in the last 0.9 s;
        // otherwise one turn fills the whole time. From 0, walking toward +x and ending at 180, he
        // turns to 90 and later by 90 more.
        const float turns = isWay ? 0.6f : way.Takes;
        facing = Mix(way.Facing, goes, Eased((t - way.At) / turns));
        if (isWay) facing += engine::DeltaAngle(goes, way.Faces) * Eased((t - way.At - way.Takes + 0.9f) / 0.9f);
    }
    return {place, engine::FromEuler(0, facing, 0)};
}

Vec3 Actor::EyesInBody(float t) const {
    // At size 1 a lean of 10 degrees brings the eyes 11 cm forward and 3 cm down.
    const Vec3 standing = Vec3(0, _eyeHeight, 0) + Vec3(0, -0.003f * Lean(t), 0.07f + 0.011f * Lean(t)) * _size;
    Vec3 eyes = standing;
    for (const Bearing& bearing : _bearings)
        if (t > bearing.At)
            eyes = Mix(eyes, bearing.Is ? bearing.Is->Eyes * _leg : standing, Eased((t - bearing.At) / bearing.Takes));
    return eyes;
}
Point Actor::Eyes() const {
    // The function keeps a pointer to this actor, who must outlive it and stay at his address. It
    // reads the ways when called, so moves added later count too.
    return [this](float t) { return BodyAt(t).ToWorld(EyesInBody(t)); };
}
Point Actor::Chest() const {
    return [this](float t) { return BodyAt(t).ToWorld({0, _eyeHeight * 0.8f, 0.1f * _size}); };
}

// ---- the body ----

void Actor::Show(float t, float alive) {
    // Only the inner clock stops here; `t` runs on, and script moves within the pause still play.
    for (const Pause& hang : _hangs)
        if (t >= hang.From && t < hang.To) alive = hang.From;
    _alive = alive;
    const Pose body = BodyAt(t);
    _animator->Object()->SetPosition(body.Position);
    _animator->Object()->SetRotation(body.Rotation);

    // The seed shifts the clock, so that people side by side don't sway in step.
    const float own = alive + 2.3f * float(_seed);
    Controls c = clips::Standing(own, _manner.Female, 0.25f);
    c[NeckY] = c[NeckX] = 0;
    c[TrunkX] += 10 * _manner.Old;
    c = Mix(c, Mirrored(c), Weight(t));
    StandOn(c, t, body);
    // Kept with the feet already placed: a bearing without a posture mixes back to it.
    const Controls stands = c;
    float lies = 0;
    for (const Bearing& bearing : _bearings) {
        if (t <= bearing.At) continue;
        const float share = Eased((t - bearing.At) / bearing.Takes);
        c = Mix(c, bearing.Is ? bearing.Is->Body : stands, share);
        lies = Mix(lies, bearing.Is ? 1 : 0, share);
    }
    // The order counts. `Gesture` takes arms that already have the breath in them as its rest, and
    // `Turn` needs the final bend of trunk and hips, as the neck makes up for it.
    Breathe(c, t);
    Gesture(c, t);
    Turn(c, t);
    if (lies > 0) clips::RestOnGround(c);
    const engine::BodyPose acted = engine::Solve(c);
    // `acted` stays untouched, so that a stunt without a clip can blend back to it.
    engine::BodyPose pose = acted;
    for (const Stunt& stunt : _stunts)
        if (t > stunt.At)
            engine::Blend(pose, stunt.Clip ? stunt.Clip->Sample(t - stunt.At, *_animator) : acted,
                          stunt.Fade > 0 ? Eased((t - stunt.At) / stunt.Fade) : 1);
    _animator->Impose(pose, 1);
    MoveFace(t);
}

void Actor::StandOn(Controls& c, float t, const Pose& body) const {
    const engine::Skeleton& common = engine::Skeleton::Standard();
    const bool rides = Rides(t);
    float widest = 0, ahead[2];
    for (const int side : {0, 1}) {
        const float sign = side ? -1.f : 1.f;
        const std::vector<Step>& steps = _steps[size_t(side)];
        // Finds the last step that has lifted, which needs rising lift times. The very first has
        // none before it and is mixed with itself.
        size_t last = 0;
        while (last + 1 < steps.size() && steps[last + 1].Lifts <= t) ++last;
        const Step &now = steps[last], &before = steps[last ? last - 1 : 0];
        const float share = engine::Clamp01((t - now.Lifts) / (now.Lands - now.Lifts)), gone = Eased(share);
        const Step rests = Print(body, side);
        // Prints are fixed in the world and brought into the body's space anew each time, so a
        // planted foot stays put while the body moves on.
        const Vec3 place = body.ToLocal(rides ? rests.To : Mix(before.To, now.To, gone));
        const float yaw = rides ? rests.Yaw : before.Yaw + engine::DeltaAngle(before.Yaw, now.Yaw) * gone;
        const Vec3 rest = common[side ? HumanBone::LeftFoot : HumanBone::RightFoot] / common.LegLength();

        Controls::Limbs& limb = c.Side(side);
        // In a walk a foot passes two step lengths, 1.24 m at size 1, which counts as 1; moving it
        // 0.62 m gives 0.5 and half the roll.
        const float stride = std::min(1.f, engine::Distance(before.To, now.To) / (2 * StepLength * _size)) * now.Lift;
        ahead[side] = place.z / _leg - rest.z;
        limb[StepX] = sign * (place.x / _leg - rest.x);
        limb[StepYaw] = sign * engine::DeltaAngle(engine::ToEuler(body.Rotation).y, yaw);
        limb[Planted] = 1;
        const bool swings = share > 0 && share < 1;
        // Starts once the foot is 0.14 leg lengths behind: at 0.24 the heel is up by 19 degrees,
        // and 40 is the limit.
        const float behind = now.Lift * std::clamp((-ahead[side] - 0.14f) * 190, 0.f, 40.f);  // the heel comes up
        const float pitch = swings ? Mix(42, -16, std::min(1.f, share * 1.3f)) * stride : behind;
        engine::Plant(limb, ahead[side], pitch);
        if (swings) limb[StepY] += (0.015f + 0.045f * stride) * now.Lift * std::sin(engine::Pi * share);
        if (!swings || ahead[side] > 0) widest = std::max(widest, std::abs(ahead[side]) * (swings ? 0.6f : 1));
    }
    const float stride = ahead[0] - ahead[1] - 0.055f;
    const float walks = engine::Clamp01((std::abs(stride) - 0.05f) * 5);
    // Legs keep their length, so the hips must sink when feet are far apart: a foot 0.4 away
    // leaves a height of 0.917, and 0.85 of the missing 0.083 is taken off. The cap of 0.4 on the
    // square keeps the root well above 0.
    c[MoveY] -= 0.85f * (1 - std::sqrt(1 - std::min(widest * widest, 0.4f)));
    c[MoveX] *= 1 - 0.8f * walks, c[HipsZ] *= 1 - walks, c[TrunkZ] *= 1 - walks;
    c[HipsY] -= 9 * stride, c[TrunkY] += 16 * stride;
    c.Right[ArmX] += 30 * stride, c.Left[ArmX] -= 30 * stride;
}

/// The breath before the line, fear that lifts the shoulders, a start.
void Actor::Breathe(Controls& c, float t) const {
    float in = 0;
    for (const Speech& line : _lines) {
        const float since = t - line.At;
        // The breath fills from 0.55 to 0.05 s before the line and runs out over its length. The
        // largest counts, so that close lines don't add up.
        if (since > -0.55f && since < line.Length)
            in = std::max(in, since < 0 ? Eased((since + 0.55f) / 0.5f) : 1 - Eased(since / line.Length));
    }
    const float tense = Tension(t), quick = tense * std::sin(_alive * 5.2f + float(_seed));
    float shock = 0;
    for (const Shock& flinch : _flinches) {
        const float since = t - flinch.At;
        // Up in 0.11 s, then fading to a fifth within another half second. Several flinches add
        // up.
        if (since > 0) shock += flinch.Size * Eased(since / 0.11f) * std::exp(-std::max(0.f, since - 0.11f) * 3.2f);
    }
    const std::array<float, 6> mouth = MouthAt(t - 0.05f);
    // The lean is shared out: 10 degrees bend the trunk by 4.5 and the hips by 4, and the neck
    // takes 3 back.
    c[TrunkX] += Lean(t) * 0.45f - 3.2f * in - 1.3f * quick - 5 * shock;
    c[HipsX] += Lean(t) * 0.4f;
    c[MoveZ] -= Lean(t) * 0.0022f;
    c[MoveY] -= 0.035f * shock;
    c[NeckX] += 2 * in + 3.5f * mouth[5] + 7 * shock - Lean(t) * 0.3f;
    c[NeckZ] += 2.5f * std::sin(_alive * 1.1f + float(_seed) * 3) * (0.3f + mouth[5]);
    for (const int side : {0, 1}) {
        Controls::Limbs& limb = c.Side(side);
        limb[ShoulderUp] += 4.5f * in + 7 * tense + 1.5f * quick + 16 * shock;
        limb[ArmZ] += 6 * shock - 2 * tense;
        limb[Elbow] += 26 * shock + 6 * tense;
        limb[ArmX] -= 10 * shock;
        for (const auto finger : {Fingers, Index}) limb[finger] += 0.2f * tense;
    }
}

/// Where head or chest have got to: they follow the eyes, later and slower. Degrees right and down, before the body.
Vec3 Actor::Aim(float t, float late, float takes, float Glance::*share) const {
    const Pose body = BodyAt(t);
    const Vec3 eyes = Eyes()(t);
    Vec3 aim(0);
    for (const Glance& glance : _glances) {
        if (t <= glance.At + late) continue;
        // Asked for this very moment, so head and chest follow a goal that moves, and a body that
        // turns toward it leaves less for them to do.
        const Vec3 way = engine::Inverse(body.Rotation) * (glance.Where(t) - eyes);
        const Vec3 to = Vec3(engine::Degrees(std::atan2(way.x, way.z)),
                             -engine::Degrees(std::atan2(way.y, std::hypot(way.x, way.z))), 0) *
                        (glance.*share);
        // Wider turns take longer: 45 degrees give 0.7 + 0.5 = 1.2 times `takes`, and 1.3 is the
        // most.
        const float far = 0.7f + std::min(0.6f, engine::Distance(aim, to) / 90);
        aim = Mix(aim, to, Eased((t - glance.At - late) / (takes * far)));
    }
    return aim;
}

void Actor::Turn(Controls& c, float t) const {
    const Vec3 head = Aim(t, 0.07f, 0.5f, &Glance::Head), chest = Aim(t, 0.16f, 0.9f, &Glance::Body);
    const float trunk = std::clamp(chest.x, -38.f, 38.f);
    // The neck adds only what trunk and hips haven't turned yet. For a goal 90 to the right with
    // shares 1 and 0.3, the chest takes 27 and the neck 63. `TrunkY` must be read before `trunk`
    // is added to it.
    const float neck = std::clamp(head.x - trunk - c[TrunkY] * 0.6f - c[HipsY], -68.f, 68.f);
    c[TrunkY] += trunk;
    c[NeckY] += neck;
    c[NeckX] += std::clamp(head.y, -35.f, 42.f) - c[TrunkX] * 0.7f - c[HipsX] * 0.7f;
    c[NeckZ] -= neck * 0.05f;
}

void Actor::Gesture(Controls& c, float t) const {
    for (const int side : {0, 1}) {
        const Controls::Limbs hangs = c.Side(side);
        Controls::Limbs& limb = c.Side(side);
        for (const ArmMove& move : _arms[size_t(side)]) {
            if (t <= move.At) continue;
            // Each move starts from the hanging arm, so controls that its pose doesn't name go
            // back to rest instead of keeping the last pose.
            Controls::Limbs to = hangs;
            for (const auto& [control, value] : move.Pose) to[control] = value;
            limb = Mix(limb, to, Eased((t - move.At) / move.Takes));
        }
    }
}

void Actor::Hands(float t, bool again) {
    if (again) _animator->Impose(engine::BodyPose(_animator->Pose()), 1);
    engine::BodyGoals goals;
    const Pose body = BodyAt(t);
    for (const int side : {0, 1}) {
        const float sign = side ? -1.f : 1.f;
        engine::BodyGoals::Limb& limb = side ? goals.LeftHand : goals.RightHand;
        float curl = 0, index = 0;
        for (const ArmMove& move : _arms[size_t(side)]) {
            if (t <= move.At) continue;
            const float share = Eased((t - move.At) / move.Takes);
            if (!move.Hold) {
                limb.Weight *= 1 - share;
                continue;
            }
            // Asked now and not when the script was written, as the hold may lie on something that
            // moves. The palm's direction must not run along the fingers, or nothing is left of it
            // after the projection.
            const Grip grip = move.Hold(t);
            const Vec3 fingers = engine::Normalised(grip.Fingers),
                       palm = engine::Normalised(engine::ProjectOnPlane(grip.Palm, fingers));
            const Vec3 x = palm * -sign, y = -fingers;
            const Quat turn = glm::quat_cast(engine::Mat3(x, y, glm::cross(x, y)));
            // The hand comes from its own side and closes at the end.
            const Vec3 wrist =
                grip.Place -
                (fingers * 0.085f + palm * (0.028f + 0.1f * (1 - Eased((t - move.At) / move.Takes * 0.95f)))) * _size;
            // A first hold has no earlier goal to come from, so it takes the wrist as it is and
            // only its weight grows; a later one glides over from the last.
            const float was = limb.Weight;
            limb.Position = was > 0.001f ? Mix(limb.Position, wrist, share) : wrist;
            limb.Rotation = was > 0.001f ? engine::Slerp(limb.Rotation, turn, share) : turn;
            limb.Weight = Mix(was, 1, share);
            // Fingers begin to close after three quarters of the reach: for 0.8 s, from 0.6 to
            // 0.82 s.
            const float closes = Eased((t - move.At - move.Takes * 0.75f) / 0.22f);
            curl = Mix(curl, grip.Curl, closes), index = Mix(index, grip.Points ? 0 : grip.Curl, closes);
        }
        limb.RotationWeight = limb.Weight;
        // Elbows point outward, down and a little back.
        limb.Bend = body.Rotation * Vec3(sign * 0.55f, -1, -0.35f);
        if (limb.Weight <= 0) continue;
        const auto bend = [&](HumanBone bone, float degrees) {
            const HumanBone of = side ? engine::MirrorOf(bone) : bone;
            goals.Turn(of,
                       engine::Slerp(Bone(of)->LocalRotation(), engine::FromEuler(0, 0, -sign * degrees), limb.Weight));
        };
        bend(HumanBone::RightFingers, 80 * curl), bend(HumanBone::RightFingersTip, 95 * curl);
        bend(HumanBone::RightIndex, 74 * index), bend(HumanBone::RightIndexTip, 88 * index);
    }
    goals.ApplyTo(*_animator->Object()->Get<engine::Rig>());
    // Comes last, since the eyes are aimed from where the head is after the goals have been
    // applied.
    MoveEyes(t);
}

// ---- the face ----

std::array<float, 6> Actor::MouthAt(float t) const {
    for (const Speech& line : _lines) {
        // Between two samples it mixes: 0.11 s into a line is 5.5, the mean of samples 5 and 6.
        // The last sample only serves as an end to mix toward; outside all lines the mouth is at
        // 0.
        const float at = (t - line.At) * 50;
        if (at < 0 || at + 1 >= float(line.Mouth.size())) continue;
        std::array<float, 6> mouth;
        for (size_t i = 0; i < mouth.size(); ++i)
            mouth[i] = Mix(line.Mouth[size_t(at)][i], line.Mouth[size_t(at) + 1][i], at - std::floor(at));
        return mouth;
    }
    return {};
}

void Actor::MoveFace(float t) {
    Mien mien = Mood(t);
    const std::array<float, 6> mouth = MouthAt(t + 0.03f);  // lips are ready before the sound
    // Relies on the five vowel shapes following one another in `FaceShape` in the order of the
    // samples.
    for (size_t i = 0; i < 5; ++i) mien[size_t(FaceShape::A) + i] += 72 * mouth[i];
    mien[size_t(FaceShape::BrowsUp)] += 26 * std::max(0.f, mouth[5] - 0.35f);
    for (const Speech& line : _lines)  // and open for the breath
        mien[size_t(FaceShape::Jaw)] +=
            22 * Eased((t - line.At + 0.42f) / 0.25f) * (1 - Eased((t - line.At + 0.08f) / 0.12f));

    float shut = 0;
    for (const Glance& glance : _glances) shut = std::max(shut, Blinked(t - glance.At - 0.03f) * 0.9f);
    for (const Shock& flinch : _flinches) shut = std::max(shut, Blinked(t - flinch.At - 0.03f));
    const int turn = int(_alive / 3.4f);  // about every three seconds, never evenly
    // One blink in each 3.4 s, beginning 0.51 to 2.89 s into it, so it is over before the next
    // turn. `Chance` has to give the same for the same turn and seed, or the lid would flicker.
    shut = std::max(shut, Blinked(_alive - 3.4f * (float(turn) + 0.15f + 0.7f * Chance(turn, _seed))));
    mien[size_t(FaceShape::Blink)] = std::max(mien[size_t(FaceShape::Blink)], std::max(100 * shut, Lids(t)));
    for (float& shape : mien) shape = std::clamp(shape, 0.f, 100.f);
    // Stored before the division below, so that `Shape` reports plain percent whichever face is
    // used.
    _mien = mien;
    if (!_hisFace) {
        for (int i = 0; i < FaceShapeCount; ++i) _person.Face->SetBlendWeight(i, mien[size_t(i)]);
        return;
    }
    for (float& shape : mien) shape /= _hisFace->weightMultiplier;
    _hisFace->SetTimelineOverride(mien, 1);
}

/// Eyes jump: 0.05 s, before anything else moves. And they are never quite still.
void Actor::MoveEyes(float t) {
    if (_glances.empty()) return;
    // Without a glance begun he looks 3 m straight ahead. Glances mix points in space, not angles,
    // each from where the last has brought the gaze.
    Vec3 at = Eyes()(t) + BodyAt(t).Rotation * engine::Forward * 3.f;
    for (const Glance& glance : _glances)
        if (t > glance.At) at = Mix(at, glance.Where(t), Eased((t - glance.At) / 0.06f));
    const int jump = int(_alive * 1.3f + Chance(_seed));
    // A new offset about 1.3 times a second, up to 1.2 degrees up or down and 1.6 to the sides.
    const Vec3 restless(2.4f * (Chance(jump, _seed) - 0.5f), 3.2f * (Chance(jump, _seed + 9) - 0.5f), 0);
    const Quat head = Bone(HumanBone::Head)->Rotation();
    for (const HumanBone eye : {HumanBone::LeftEye, HumanBone::RightEye}) {
        const Vec3 way = engine::Inverse(head) * (at - Bone(eye)->Position());
        const float right = std::clamp(engine::Degrees(std::atan2(way.x, way.z)), -30.f, 30.f);
        const float down = std::clamp(-engine::Degrees(std::atan2(way.y, std::hypot(way.x, way.z))), -18.f, 20.f);
        Bone(eye)->SetLocalRotation(engine::FromEuler(Vec3(down, right, 0) + restless));
    }
}

}  // namespace content::staging
