#include "engine/animation/Cape.h"

#include "engine/animation/Rig.h"
#include "engine/physics/Physics.h"

namespace engine {
namespace {

using enum HumanBone;

constexpr int Columns = Cape::Columns, Rows = Cape::Rows, Pinned = Cape::PinnedRows;
constexpr int At(int row, int column) { return row * Columns + column; }

constexpr float UsualLeg = 0.985f;     // metres: lengths below are those of such a body
constexpr float StepTime = 1 / 120.f;  // seconds
constexpr int MostSteps = 12;          // in a frame
constexpr int Rounds = 4;              // of tightening the cloth in a step
constexpr float Teleport = 60;         // metres a second: nobody speeds up by that in a frame
constexpr float Cut = 50;              // degrees: nobody turns by that in a frame

// What he feels of the way he moves.
constexpr float Carried = 0.72f;         // of each turn on his heels: the rest swings out
constexpr float CarriedTilting = 0.35f;  // of each bow: the cloth hangs where it hung
constexpr float MostWind = 22;           // metres a second: faster flight looks no different
constexpr float WindRises = 0.28f;       // seconds: a run that starts at once does not throw his cape up
constexpr float WindDrops = 0.13f;
constexpr float Drag = 1.0f;                     // metres a second² of push for each metre a second of wind
constexpr float BearingWind = 12, Borne = 0.6f;  // metres a second, which bear that share of its weight
constexpr float Inertia = 0.22f, MostInertia = 6;
constexpr float PullTurns = 0.10f;  // seconds
// Where it may be pulled, as shares of the pull: never over his head, never into his back, never all to one side.
constexpr float LeastDown = 0.25f, LeastBack = 0.08f, MostAside = 0.75f;
constexpr float Damping = 2.2f;  // a second

constexpr float Hanging = 0.62f, Streaming = 0.62f, Billowing = 0.9f;  // of the cloth's width: the rest is in folds

/// What the cloth cannot enter; the left side mirrors the right one.
struct BodyPart {
    HumanBone From;
    Vec3 FromPlace;
    HumanBone To;
    Vec3 ToPlace;
    float Radius;
    bool NearsShoulder = false;
};
// clang-format off
const BodyPart Body[] = {
    {Hips,          {0.06f, -0.05f, -0.015f},   Spine,          {0.05f, 0.05f, 0},          0.128f},
    {Chest,         {0.07f, 0, 0},              UpperChest,     {0.085f, 0.05f, 0},         0.130f},
    {RightUpperLeg, {0, 0, 0},                  RightLowerLeg,  {0, 0, 0},                  0.098f},
    {RightLowerLeg, {0, 0, 0},                  RightFoot,      {0, -0.03f, 0},             0.084f},
    {RightFoot,     {0, -0.05f, -0.03f},        RightToes,      {0, 0, 0.03f},              0.060f},
    {RightUpperArm, {0, 0, 0},                  RightLowerArm,  {0, 0, 0},                  0.086f, true},
    {RightLowerArm, {0, 0, 0},                  RightHand,      {0, -0.13f, 0},             0.080f},
};
// clang-format on

Vec3 Unit(Vec3 v) { return v * (1 / std::sqrt(glm::dot(v, v) + 1e-12f)); }
/// The share of a way of `seconds` that is gone after `delta`.
float Follows(float delta, float seconds) { return 1 - std::exp(-delta / seconds); }

// ---- the mesh ----

constexpr int Across = 4, Along = 2;  // finer than the particles
constexpr int FineColumns = Across * (Columns - 1) + 1, FineRows = Along * (Rows - 1) + 1;
constexpr int FineCount = FineRows * FineColumns;
constexpr float HalfThickness = 0.0025f;
constexpr float Hollow = 24;  // how much darker a metre of depth makes a fold
constexpr float MostHollow = 0.72f;
constexpr float DrawnNearer = 0.25f;  // metres

/// Small folds that spring from the collar join into fewer and larger ones: 0 in a valley, 1 on a ridge.
const std::array<float, FineCount>& Folds() {
    static const auto folds = [] {
        std::array<float, FineCount> made{};
        for (int row = 0; row < FineRows; ++row)
            for (int column = 0; column < FineColumns; ++column) {
                const float down = float(row) / (FineRows - 1), x = float(column) / (FineColumns - 1) - 0.5f;
                const float small = std::cos(2 * Pi * (7.5f * x + 0.10f * std::sin(5 * down + 9 * x)));
                const float large = std::cos(2 * Pi * (4.6f * x + 0.12f * std::sin(4 * down + 5 * x) + 0.07f));
                const float joined = Clamp01(1.4f * down - 0.1f);
                const float height = 0.5f + 0.5f * LerpUnclamped(small, 0.8f * large + 0.2f * small, joined);
                const float uneven = 0.8f + 0.2f * std::sin(19 * x + 2.5f * down + 1);
                made[size_t(row * FineColumns + column)] = height * uneven;
            }
        return made;
    }();
    return folds;
}

using FineCloth = std::array<Vec3, FineCount>;
using FoldDepths = std::array<float, Rows * FineColumns>;  // metres

/// A smooth curve through the particles of a row. The narrower it hangs, the deeper its folds are.
void RefineRow(const std::array<Vec3, Columns * Rows>& now, int row, float flat, FineCloth& fine, FoldDepths& depths) {
    // Catmull-Rom at each quarter.
    constexpr float Weights[4][4] = {{0, 1, 0, 0},
                                     {-0.0703125f, 0.8671875f, 0.2265625f, -0.0234375f},
                                     {-0.0625f, 0.5625f, 0.5625f, -0.0625f},
                                     {-0.0234375f, 0.2265625f, 0.8671875f, -0.0703125f}};
    std::array<float, Columns> slack;
    for (int column = 0; column < Columns; ++column) {
        const int left = std::max(column - 1, 0), right = std::min(column + 1, Columns - 1);
        const float wide = Distance(now[size_t(At(row, left))], now[size_t(At(row, right))]);
        slack[size_t(column)] = std::sqrt(std::clamp(1 - wide / (flat * float(right - left)), 0.02f, 0.32f));
    }
    // A wave of this length that takes up the slack is so deep; small ones would fold over at that.
    const float begins = Clamp01(float(row - Pinned + 1.5f) / 3.5f), down = float(row) / (Rows - 1);
    const float deep = begins * 2 * flat * (Columns - 1) / 5.5f / Pi * LerpUnclamped(0.5f, 1.05f, down);
    for (int column = 0; column < FineColumns; ++column) {
        const int c = column / Across, part = column % Across;
        const float* const w = Weights[part];
        const auto at = [&](int k) { return now[size_t(At(row, std::clamp(k, 0, Columns - 1)))]; };
        fine[size_t(Along * row * FineColumns + column)] =
            part ? at(c - 1) * w[0] + at(c) * w[1] + at(c + 1) * w[2] + at(c + 2) * w[3] : at(c);
        const float next = slack[size_t(std::min(c + 1, Columns - 1))];
        depths[size_t(row * FineColumns + column)] = deep * LerpUnclamped(slack[size_t(c)], next, float(part) / Across);
    }
}

/// The rows between those of the particles.
void RefineColumns(FineCloth& fine) {
    for (int row = 0; row + 1 < Rows; ++row)
        for (int column = 0; column < FineColumns; ++column) {
            const auto at = [&](int r) {
                return fine[size_t(Along * std::clamp(r, 0, Rows - 1) * FineColumns + column)];
            };
            fine[size_t((Along * row + 1) * FineColumns + column)] =
                (at(row) + at(row + 1)) * 0.5625f - (at(row - 1) + at(row + 2)) * 0.0625f;
        }
}

/// Away from the wearer.
Vec3 OutOf(const FineCloth& sheet, int row, int column) {
    const int up = std::max(row - 1, 0), down = std::min(row + 1, FineRows - 1);
    const int left = std::max(column - 1, 0), right = std::min(column + 1, FineColumns - 1);
    return Unit(glm::cross(sheet[size_t(row * FineColumns + right)] - sheet[size_t(row * FineColumns + left)],
                           sheet[size_t(down * FineColumns + column)] - sheet[size_t(up * FineColumns + column)]));
}

void Fold(const FineCloth& fine, const FoldDepths& depths, FineCloth& folded) {
    const std::array<float, FineCount>& folds = Folds();
    for (int row = 0; row < FineRows; ++row)
        for (int column = 0; column < FineColumns; ++column) {
            const size_t i = size_t(row * FineColumns + column);
            const size_t above = size_t(row / Along * FineColumns + column),
                         below = size_t((row + 1) / Along * FineColumns + column);
            folded[i] = fine[i] + OutOf(fine, row, column) * (folds[i] * 0.5f * (depths[above] + depths[below]));
        }
}

/// The corners of a sheet with a front and a back, which lie apart by a few millimetres.
MeshData Sheet(Color outside, Color inside) {
    MeshData sheet;
    for (const bool back : {false, true}) {
        const uint32_t first = uint32_t(sheet.Positions.size());
        for (int row = 0; row < FineRows; ++row)
            for (int column = 0; column < FineColumns; ++column) {
                sheet.Uvs.push_back({float(column) / (FineColumns - 1), 1 - float(row) / (FineRows - 1)});
                sheet.Colors.push_back(back ? inside : outside);
                sheet.Positions.push_back(Vec3(0));
                if (row + 1 == FineRows || column + 1 == FineColumns) continue;
                const uint32_t a = first + uint32_t(row * FineColumns + column), b = a + 1;
                const uint32_t c = a + FineColumns, d = c + 1;
                if (back)
                    sheet.AddTriangle(a, c, b), sheet.AddTriangle(b, c, d);
                else
                    sheet.AddTriangle(a, b, c), sheet.AddTriangle(b, d, c);
            }
    }
    sheet.Normals.assign(sheet.Positions.size(), Up);
    return sheet;
}

}  // namespace

void Cape::OnCreated() {
    Ref<MeshRenderer> renderer = Object()->Get<MeshRenderer>();
    if (!renderer) renderer = Object()->Add<MeshRenderer>();
    renderer->Mesh = nullptr;  // that of the original, if it is a copy
}
void Cape::OnEnabled() {
    Reset();
    All.Add(*this);
}
void Cape::OnDisabled() { All.Remove(*this); }

void Cape::Pin(const MeshData& collar, std::vector<Ref<Transform>> bones) {
    _bones = std::move(bones);
    _points.clear();
    for (size_t i = 0; i < collar.VertexCount(); ++i) {
        const SkinWeights& weights = collar.Weights[i];
        Point& point = _points.emplace_back(Point{weights.Bones, {}, weights.Shares});
        for (int k = 0; k < 4; ++k)
            point.Places[k] = TransformPoint(collar.BindPoses[weights.Bones[k]], collar.Positions[i]);
    }
    Reset();
}

void Cape::ReplaceBones(const std::function<Ref<Transform>(const std::string& name)>& find) {
    for (Ref<Transform>& bone : _bones)
        if (bone)
            if (const Ref<Transform> other = find(bone->Name)) bone = other;
    Reset();
}

void Cape::AdvanceAll(float delta, float unscaledDelta) {
    All.ForEach("hanging", [=](Cape& cape) { cape.Advance(cape.UnscaledTime ? unscaledDelta : delta); });
}

void Cape::Advance(float delta) {
    if (_points.size() != size_t(Columns * Pinned) || _bones.empty()) return;
    const Wearer wearer = Look(delta);
    Motion& motion = **_motion;
    if (!std::exchange(motion.Hangs, true)) HangDown(wearer);

    // Steps go on until they are past this frame; what is drawn lies between the last two.
    const int steps = std::min(int(std::ceil((delta - motion.Ahead) / StepTime - 1e-3f)), MostSteps);
    for (int step = 0; step < steps; ++step) {
        if (step + 1 == steps) motion.Last = motion.Now;
        Step(wearer, 1 / float(steps - step));
    }
    motion.Ahead = std::clamp(motion.Ahead + float(std::max(steps, 0)) * StepTime - delta, 0.f, StepTime);
    WriteMesh(wearer);
}

Cape::Wearer Cape::Look(float delta) {
    const Ref<Rig> rig = _bones.front()->InParents<Rig>();
    if (!rig) detail::ThrowMissing("the rig of a cape");
    const Ref<Transform> chest = rig->Bone(UpperChest), hips = rig->Bone(Hips);

    Wearer wearer{.Origin = chest->Position()};
    wearer.Back = -Normalised(chest->Forward() + (hips ? hips->Forward() : chest->Forward()));
    wearer.Side = Normalised(glm::cross(chest->Up(), -wearer.Back));
    wearer.Head = glm::cross(-wearer.Back, wearer.Side);
    wearer.Scale = rig->LegLength / UsualLeg * rig->Object()->WorldScale().y;
    const Hit ground = Physics::CastRay(wearer.Origin, -Up, 1.6f * wearer.Scale, DefaultLayers, Triggers::Ignored);
    wearer.Floor = ground ? ground.Point.y - wearer.Origin.y + 0.015f : -1e9f;

    Vec3 wind;
    wearer.Turbulence = Wind.Turbulence;
    if (!IndependentWind)
        wind = WindZone::Velocity(wearer.Turbulence);
    else
        wind = Wind.Velocity(WindRelativeTransform ? WindRelativeTransform->Rotation() : Object()->Rotation());

    if (!*_motion) _motion = std::make_unique<Motion>();
    Motion& motion = **_motion;
    if (motion.Hangs)
        Carry(chest->Rotation() * Inverse(motion.Rotation));
    else
        motion.Origin = wearer.Origin;
    motion.Rotation = chest->Rotation();
    Feel(wearer, wind, delta);
    motion.Origin = wearer.Origin;

    for (size_t i = 0; i < _points.size(); ++i) {
        const Point& point = _points[i];
        Vec3 place(0);
        for (int k = 0; k < 4; ++k)
            if (point.Shares[k] > 0)
                place += (_bones[point.Bones[k]]->ToWorld(point.Places[k]) - wearer.Origin) * point.Shares[k];
        _pins[i] = place;
    }
    FindBody(*rig, wearer);
    Measure(wearer);
    return wearer;
}

/// Most of a turn takes the cloth along at once; a cut takes all of it.
void Cape::Carry(Quat rotation) {
    Motion& motion = **_motion;
    const float angle = Degrees(2 * std::acos(std::min(1.f, std::abs(rotation.w))));
    if (angle < 0.01f) return;
    const Quat upright = Normalised(Quat(rotation.w, 0, rotation.y, 0));
    const Quat carried =
        Slerp(NoRotation, upright, Carried) * Slerp(NoRotation, Inverse(upright) * rotation, CarriedTilting);
    const glm::mat3 turn = glm::mat3_cast(angle > Cut ? rotation : carried);
    for (Cloth* const cloth : {&motion.Now, &motion.Before, &motion.Last})
        for (Vec3& place : *cloth) place = turn * place;
    motion.Pull = turn * motion.Pull;
}

/// Where weight, air and his own movement pull the cloth. It settles along that way: kept within limits, so does it.
void Cape::Feel(Wearer& wearer, Vec3 wind, float delta) {
    Motion& motion = **_motion;
    Vec3 inertia(0);
    if (delta > 0) {
        const Vec3 velocity = (wearer.Origin - motion.Origin) / delta;
        const bool jumped = glm::length(velocity - motion.Velocity) > Teleport;
        const Vec3 wanted = ClampLength(jumped ? motion.Felt : velocity, MostWind);
        const bool drops = glm::dot(wanted, wanted) < glm::dot(motion.Felt, motion.Felt);
        const Vec3 change = (wanted - motion.Felt) * Follows(delta, drops ? WindDrops : WindRises);
        motion.Felt += change;
        motion.Velocity = velocity;  // if he goes on like that, it was no jump
        inertia = ClampLength(change * (-Inertia / delta), MostInertia);
    }
    const Vec3 air = ClampLength(wind - motion.Felt * MotionWeight, MostWind);
    wearer.Speed = glm::length(air);
    wearer.Turbulence = std::max({wearer.Turbulence, 0.03f * wearer.Speed, 0.3f});

    // The player sees him from behind: at a run it lifts off his legs.
    const Vec3 weight = Physics::Gravity * (1 - Borne * Clamp01(wearer.Speed / BearingWind));
    const Vec3 pull = weight + air * Drag + inertia * MotionWeight;
    float head = glm::dot(pull, wearer.Head), back = glm::dot(pull, wearer.Back), side = glm::dot(pull, wearer.Side);
    const float least = -(3 + LeastDown * std::hypot(back, side));
    if (head > least) {  // what comes from below flows out behind him, and lifts the cape half-way
        const float over = std::min(head - least, 14.f);
        back += 0.5f * over;
        head = least - 0.45f * over;
    }
    // It may rest on a bent back; the air of a fast flight, or an upright one, keeps it off.
    const float off = std::max(Clamp01(wearer.Speed / 8 - 0.5f), Clamp01(5 * wearer.Head.y - 3.6f));
    back = std::max(back, LerpUnclamped(Physics::Gravity.y, -LeastBack * head, off));
    side = std::clamp(side, MostAside * head, -MostAside * head);

    // Gusts, even when all is calm: he breathes, it sways.
    motion.Calm += delta;
    const float t = motion.Calm, gust = std::max(0.f, std::sin(0.53f * t) + 0.6f * std::sin(0.91f * t + 1));
    back += gust * gust * 1.2f;
    side += 0.9f * std::sin(0.37f * t + 2) * (0.4f + 1.5f * gust);
    const Vec3 goal = wearer.Head * head + wearer.Back * back + wearer.Side * side;
    motion.Pull = motion.Hangs ? motion.Pull + (goal - motion.Pull) * Follows(delta, PullTurns) : goal;
    motion.Phase += delta * (1.9f + 0.72f * wearer.Speed);
}

void Cape::FindBody(const Rig& rig, const Wearer& wearer) {
    _body.clear();
    const float offsets = rig.LegLength / UsualLeg;
    const auto fromBehind = [&](Vec3 p) {
        p -= wearer.Origin;
        return Vec3(glm::dot(p, wearer.Side), glm::dot(p, wearer.Head), glm::dot(p, wearer.Back));
    };
    for (const BodyPart& part : Body)
        for (const float side : {1.f, -1.f}) {
            const auto bone = [&](HumanBone of) { return rig.Bone(side < 0 ? MirrorOf(of) : of); };
            const Ref<SceneObject> from = bone(part.From), to = bone(part.To);
            if (!from || !to) continue;
            const Vec3 mirrored = Vec3(side, 1, 1) * offsets;
            Vec3 a = fromBehind(from->ToWorld(part.FromPlace * mirrored)),
                 b = fromBehind(to->ToWorld(part.ToPlace * mirrored));
            if (a.z > b.z) std::swap(a, b);  // it ends where it is farther back
            const Vec3 way = b - a;
            _body.push_back(
                {a, way, 1 / (way.x * way.x + way.y * way.y + 1e-6f), part.Radius * wearer.Scale, part.NearsShoulder});
        }
}

/// How far apart the particles of each row are when the cloth lies flat.
void Cape::Measure(const Wearer& wearer) {
    const Vec3* const last = &_pins[size_t(At(Pinned - 1, 0))];
    float collar = 0;
    for (int column = 0; column + 1 < Columns; ++column) collar += Distance(last[column], last[column + 1]);
    _rowHeight = Length * wearer.Scale / (Rows - Pinned);
    for (int row = 0; row < Rows; ++row) {
        const float down = std::max(0.f, float(row - Pinned + 1) / (Rows - Pinned));
        const float gathered = LerpUnclamped(collar * (1 + 0.35f * Clamp01(4 * down)), Width * wearer.Scale, down);
        _columnWidths[size_t(row)] = gathered / (Columns - 1);
    }
}

void Cape::HangDown(const Wearer& wearer) {
    Motion& motion = **_motion;
    const Vec3 way = Normalised(motion.Pull);
    for (int row = 0; row < Rows; ++row)
        for (int column = 0; column < Columns; ++column)
            motion.Now[size_t(At(row, column))] = _pins[size_t(At(std::min(row, Pinned - 1), column))] +
                                                  way * (_rowHeight * float(std::max(0, row - Pinned + 1)));
    KeepOut(wearer, motion.Now, nullptr);
    motion.Before = motion.Last = motion.Now;
    motion.Ahead = 0;
}

/// What is fixed goes its share of the way to where the body has it; all else falls, and waves run down the cloth.
void Cape::Step(const Wearer& wearer, float shareOfPins) {
    Motion& motion = **_motion;
    Cloth &now = motion.Now, &before = motion.Before;
    for (int i = 0; i < At(Pinned, 0); ++i) {
        now[size_t(i)] += (_pins[size_t(i)] - now[size_t(i)]) * shareOfPins;
        before[size_t(i)] = now[size_t(i)];
    }
    const Vec3 down = Normalised(motion.Pull);
    const Vec3 out = Normalised(wearer.Back * -glm::dot(down, wearer.Head) + wearer.Head * glm::dot(down, wearer.Back));
    const float strength = wearer.Turbulence * (0.8f + 1.1f * Clamp01(wearer.Speed / 12) * glm::length(motion.Pull));
    const float phase = motion.Phase;
    const float length = 3.2f + 0.16f * wearer.Speed;  // of the waves: more and shorter ones in a strong wind
    const float kept = 1 - Damping * StepTime;
    for (int row = Pinned; row < Rows; ++row) {
        const float d = float(row - Pinned + 1) / (Rows - Pinned), loose = strength * (0.25f + 0.95f * d);
        const float wave = std::sin(phase - length * d), roll = std::sin(0.63f * phase - 0.7f * length * d + 2);
        for (int column = 0; column < Columns; ++column) {
            const int i = At(row, column);
            const float c = float(column) * 2 / (Columns - 1) - 1;
            const float ripple = std::sin(1.57f * phase - 1.5f * length * d + 2.6f * c);
            const Vec3 push = motion.Pull + out * (loose * (0.75f * wave + 0.5f * ripple + 0.55f * c * roll)) +
                              wearer.Side * (0.25f * loose * roll);
            Vec3& place = now[size_t(i)];
            const Vec3 moved = ClampLength(place - before[size_t(i)], 0.12f);
            before[size_t(i)] = place;
            place += moved * kept + push * (StepTime * StepTime);
        }
    }
    for (int round = 0; round < Rounds; ++round) {
        Tighten(wearer);
        if (round % 2) KeepOut(wearer, now, &before);
    }
}

void Cape::Tighten(const Wearer& wearer) {
    Motion& motion = **_motion;
    Vec3* const now = motion.Now.data();
    const auto hold = [now](int a, int b, float length, float stiffness, float shareOfA = 0.5f) {
        const Vec3 way = now[b] - now[a];
        const float wanted = length * length, is = glm::dot(way, way);
        const Vec3 correction = way * (stiffness * (is - wanted) / (is + wanted));  // as good as a root near the length
        if (a < At(Pinned, 0)) {  // `b` always hangs below or beside `a`
            now[b] -= correction;
            return;
        }
        now[a] += correction * shareOfA;
        now[b] -= correction * (1 - shareOfA);
    };
    const float streams = Clamp01((wearer.Speed - 8) / 12), down = -glm::dot(Normalised(motion.Pull), wearer.Head);
    const float spread = Lerp(Lerp(Hanging, Streaming, streams), Billowing, streams * Clamp01(1.6f - 2 * down));
    for (int row = Pinned - 1; row < Rows; ++row) {
        const float flat = _columnWidths[size_t(row)], width = flat * spread;
        const float diagonal = std::sqrt(_rowHeight * _rowHeight + width * width);
        const float shareOfA = row + 2 == Rows ? 0.65f : 0.5f;  // the hem is heavier
        for (int column = 0; column < Columns; ++column) {
            const int i = At(row, column);
            const bool hasRight = column + 1 < Columns, isFree = row >= Pinned;
            if (row + 1 < Rows) hold(i, i + Columns, _rowHeight, 1, shareOfA);
            if (isFree && hasRight) {
                hold(i, i + 1, width, 0.7f);
                // Neighbours never change places: it cannot roll up.
                const float apart = glm::dot(now[i + 1] - now[i], wearer.Side), least = 0.62f * width;
                if (apart < least) {
                    const Vec3 push = wearer.Side * (0.5f * (least - apart));
                    now[i + 1] += push;
                    now[i] -= push;
                }
            }
            if (row + 1 < Rows && hasRight) {
                hold(i, i + Columns + 1, diagonal, 0.15f);
                hold(i + 1, i + Columns, diagonal, 0.15f);
            }
            if (row + 2 < Rows) hold(i, i + 2 * Columns, 2 * _rowHeight, 0.12f);  // against sharp folds
        }
    }
    // No thread is further from the shoulder than it is long.
    for (int row = Pinned + 1; row < Rows; ++row)
        for (int column = 0; column < Columns; ++column) {
            const Vec3 top = now[At(Pinned - 1, column)], way = now[At(row, column)] - top;
            const float most = 1.02f * _rowHeight * float(row - Pinned + 1), squared = glm::dot(way, way);
            if (squared > most * most) now[At(row, column)] = top + way * (most / std::sqrt(squared));
        }
}

/// Behind every limb, below the shoulders, off the floor. Seen from behind the body is a landscape on which the cloth
/// lies: it may rise from it and slide on it, never go through.
void Cape::KeepOut(const Wearer& wearer, Cloth& cloth, Cloth* before) const {
    const Vec3 side = wearer.Side, head = wearer.Head, back = wearer.Back;
    const float scale = wearer.Scale,
                droop = 0.28f + 1.6f * Clamp01(0.85f - wearer.Head.y) * (1 - Clamp01(wearer.Speed / 8 - 0.5f));
    const float mayRise = 3 * Clamp01(0.85f - wearer.Head.y) - 0.2f;  // metres for each metre below the shoulder
    for (int row = Pinned; row < Rows; ++row) {
        const float below = _rowHeight * float(row - Pinned + 1), slack = Clamp01(float(row - Pinned + 1) / 3);
        for (int column = 0; column < Columns; ++column) {
            const size_t i = size_t(At(row, column));
            const Vec3 shoulder = _pins[size_t(At(Pinned - 1, column))];
            Vec3& place = cloth[i];
            const float x = glm::dot(place, side), y = glm::dot(place, head), z = glm::dot(place, back);

            float ground = -0.05f * scale - droop * below;
            for (const Limb& limb : _body) {
                const float dx = x - limb.From.x, dy = y - limb.From.y;
                const float reach = limb.Radius * 1.45f;
                const auto cover = [&](float along) {
                    const float ax = dx - limb.Way.x * along, ay = dy - limb.Way.y * along, squared = ax * ax + ay * ay;
                    if (squared > reach * reach) return;
                    const float far = squared / (limb.Radius * limb.Radius);
                    const float height =
                        limb.From.z + limb.Way.z * along + limb.Radius * (1 - 0.5f * far - 0.5f * far * far);
                    ground = std::max(ground,
                                      limb.NearsShoulder ? LerpUnclamped(z, height, std::max(slack, along)) : height);
                };
                cover(Clamp01((dx * limb.Way.x + dy * limb.Way.y) * limb.PerLength));
                if (limb.Way.z > limb.Radius) cover(1);
            }
            Vec3 push(0);
            if (z < ground) push = back * (ground - z);
            const float highest = glm::dot(shoulder, head) + 0.01f - 0.12f * below;
            if (y > highest) push -= head * (y - highest);
            push.y -= std::max(0.f, place.y + push.y - (shoulder.y + mayRise * below));
            place += push;
            if (before) (*before)[i] += push * 0.92f + (push == Vec3(0) ? push : (place - (*before)[i]) * 0.04f);
            if (place.y < wearer.Floor) {
                place.y = wearer.Floor;
                if (before) (*before)[i] += (place - (*before)[i]) * 0.3f;
            }
        }
    }
}

/// A limb that comes up below the cloth lifts what is round it as well, as far as the cloth reaches.
void Cape::Tent(const Wearer& wearer, Cloth& cloth) const {
    std::array<float, Count> height;
    for (size_t i = 0; i < cloth.size(); ++i) height[i] = glm::dot(cloth[i], wearer.Back);
    const std::array<float, Count> flat = height;
    const auto lift = [&](int i, int by, float apart) {
        height[size_t(i)] = std::max(height[size_t(i)], height[size_t(by)] - apart);
    };
    for (int row = Pinned; row < Rows; ++row) {
        const float apart = _columnWidths[size_t(row)];
        for (int column = 1; column < Columns; ++column) lift(At(row, column), At(row, column - 1), apart);
        for (int column = Columns - 2; column >= 0; --column) lift(At(row, column), At(row, column + 1), apart);
    }
    for (int i = At(Pinned + 1, 0); i < Count; ++i) lift(i, i - Columns, _rowHeight);
    for (int i = At(Rows - 1, 0) - 1; i >= At(Pinned, 0); --i) lift(i, i + Columns, 1.02f * _rowHeight);
    for (size_t i = 0; i < cloth.size(); ++i) cloth[i] += wearer.Back * (height[i] - flat[i]);
}

/// Finer than the particles, and with folds for which the particles are too few.
void Cape::WriteMesh(const Wearer& wearer) {
    Motion& motion = **_motion;
    Cloth now;
    const float share = 1 - motion.Ahead / StepTime;
    for (size_t i = 0; i < now.size(); ++i)
        now[i] = i < _pins.size() ? _pins[i] : motion.Last[i] + (motion.Now[i] - motion.Last[i]) * share;
    KeepOut(wearer, now, nullptr);
    Tent(wearer, now);
    static thread_local FineCloth fine, folded;
    static thread_local FoldDepths depths;
    for (int row = 0; row < Rows; ++row) RefineRow(now, row, _columnWidths[size_t(row)], fine, depths);
    RefineColumns(fine);
    Fold(fine, depths, folded);

    const Mat4 toObject = glm::inverse(Object()->ToWorldMatrix()) * glm::translate(Mat4(1), wearer.Origin);
    _vertices.resize(2 * FineCount);
    _normals.resize(2 * FineCount);
    _openness.resize(2 * FineCount);
    for (int row = 0; row < FineRows; ++row)
        for (int column = 0; column < FineColumns; ++column) {
            const size_t i = size_t(row * FineColumns + column), other = i + FineCount;
            const Vec3 out = OutOf(folded, row, column);
            const int reach = std::min({2, column, FineColumns - 1 - column});
            const float hollow =
                Hollow * glm::dot((folded[i - size_t(reach)] + folded[i + size_t(reach)]) * 0.5f - folded[i], out);
            const Vec3 normal = Unit(TransformVector(toObject, out));
            _vertices[i] = TransformPoint(toObject, folded[i] + out * HalfThickness);
            _vertices[other] = TransformPoint(toObject, folded[i] - out * HalfThickness);
            _normals[i] = normal;
            _normals[other] = -normal;
            _openness[i] = 1 - std::clamp(hollow, 0.f, MostHollow);
            _openness[other] = 0.6f * (1 - std::clamp(-hollow, 0.f, MostHollow));
        }
    const Ref<MeshRenderer> renderer = Object()->Get<MeshRenderer>();
    if (!renderer->Mesh) renderer->Mesh = Mesh::Create(Sheet(Outside, Inside), "cape");
    renderer->Mesh->SetVertices(_vertices, _normals, _openness);

    static const PropertyId capeBack = "CapeBack";
    PropertyBlock block = renderer->Block();
    block.Set(capeBack, Vec4(wearer.Back, DrawnNearer * wearer.Scale));
    renderer->SetBlock(block);
}

}  // namespace engine
