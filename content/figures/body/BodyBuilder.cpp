/*
 * Builds the right half of a dressed body as a mesh with bone weights and mirrors it to the left.
 * Most rings of vertices are placed by measuring from an axis to the surface of a BodyShape field,
 * with the cloth's thickness added, and neighbouring rings are joined by faces. Arm and leg come
 * first because they leave the armhole, the armpit and the leg's opening in members; the trunk
 * takes over those very vertices, so the parts share their border. Lengths are in millimetres,
 * with x to the right, y up and z ahead.
 */
#include "content/figures/body/BodyBuilder.h"

#include <algorithm>

#include "content/figures/Shaping.h"

namespace content {
namespace {

using enum HumanBone;
using engine::Forward, engine::Right, engine::Up;

// The number is built into more than the loops: the angles of 30 degrees, LowOf, the lists of
// armhole vertices and the foot's outline count on twelve.
constexpr int Round = 12;           // vertices in a ring of a limb, 30 degrees apart
constexpr float BetweenThighs = 4;  // from the middle: they never cross
constexpr int TrunkColumns = 9;     // of the right half: 0 the front, 4 the side, 8 the back

/// Which bones carry a limb, by share of its length; between two rows they mix.
struct Carried {
    float At;
    BoneWeights By;
};
// The rows stand where BuildArm cuts its regular rings, so those take a row unmixed. The first
// equals the last row of the shoulder and armpit tables, 0.35 and 0.65, so that weights do not
// jump where the parts meet.
const std::vector<Carried> ArmBones = {
    {0.170f, {{RightUpperArm, 0.65f}, {RightShoulderHelper, 0.35f}}},
    {0.280f, RightUpperArm},
    {0.400f, RightUpperArm},
    {0.470f, {{RightUpperArm, 0.72f}, {RightElbowHelper, 0.28f}}},
    {0.528f, RightElbowHelper},
    {0.585f, {{RightLowerArm, 0.72f}, {RightElbowHelper, 0.28f}}},
    {0.660f, RightLowerArm},
    {0.760f, {{RightLowerArm, 0.5f}, {RightWristHelper, 0.5f}}},
    {0.880f, RightWristHelper},
    {1.000f, {{RightWristHelper, 0.4f}, {RightHand, 0.6f}}},
};
/// From the armhole to the arm's first own ring. What lies on top is carried by the shoulder, or it would rise when the
/// arm hangs; what lies in the armpit goes with the chest.
const std::vector<Carried> ShoulderBones = {
    {0.00f, {{RightShoulderHelper, 0.06f}, {RightShoulder, 0.76f}, {UpperChest, 0.18f}}},
    {0.25f, {{RightShoulderHelper, 0.30f}, {RightShoulder, 0.62f}, {UpperChest, 0.08f}}},
    {0.50f, {{RightShoulderHelper, 0.60f}, {RightShoulder, 0.36f}, {RightUpperArm, 0.04f}}},
    {0.75f, {{RightShoulderHelper, 0.60f}, {RightUpperArm, 0.32f}, {RightShoulder, 0.08f}}},
    {1.00f, {{RightShoulderHelper, 0.35f}, {RightUpperArm, 0.65f}}},
};
const std::vector<Carried> ArmpitBones = {
    {0.00f, {{RightShoulderHelper, 0.28f}, {RightShoulder, 0.18f}, {UpperChest, 0.54f}}},
    {0.25f, {{RightShoulderHelper, 0.60f}, {RightShoulder, 0.18f}, {UpperChest, 0.22f}}},
    {0.50f, {{RightShoulderHelper, 0.72f}, {RightShoulder, 0.08f}, {RightUpperArm, 0.20f}}},
    {0.75f, {{RightShoulderHelper, 0.54f}, {RightUpperArm, 0.46f}}},
    {1.00f, {{RightShoulderHelper, 0.35f}, {RightUpperArm, 0.65f}}},
};
/// From the leg's opening to its first own ring.
const std::vector<Carried> HipBones = {
    {0.00f, {{Hips, 0.62f}, {RightHipHelper, 0.38f}}},
    {0.33f, {{RightHipHelper, 0.62f}, {Hips, 0.25f}, {RightUpperLeg, 0.13f}}},
    {0.66f, {{RightUpperLeg, 0.47f}, {RightHipHelper, 0.45f}, {Hips, 0.08f}}},
    {1.00f, {{RightUpperLeg, 0.85f}, {RightHipHelper, 0.15f}}},
};
// Begins with the last row of HipBones, again to avoid a jump.
const std::vector<Carried> LegBones = {
    {0.190f, {{RightUpperLeg, 0.85f}, {RightHipHelper, 0.15f}}},
    {0.300f, RightUpperLeg},
    {0.400f, RightUpperLeg},
    {0.460f, {{RightUpperLeg, 0.7f}, {RightKneeHelper, 0.3f}}},
    {0.506f, RightKneeHelper},
    {0.552f, {{RightLowerLeg, 0.7f}, {RightKneeHelper, 0.3f}}},
    {0.620f, RightLowerLeg},
    {0.900f, RightLowerLeg},
    {0.975f, {{RightLowerLeg, 0.6f}, {RightFoot, 0.4f}}},
};

// If both inputs add up to 1, so does the mixture.
BoneWeights Mix(const BoneWeights& a, const BoneWeights& b, float share) {
    BoneWeights mixed;
    mixed.Add(a, 1 - share);
    mixed.Add(b, share);
    return mixed;
}

// Mixes the two rows around a place; the table needs at least two, ascending in At. On the arm
// 0.435 lies halfway between 0.400 and 0.470, which gives 0.86 upper arm and 0.14 elbow helper.
// Outside the table the outermost pair is used.
BoneWeights WeightsAt(const std::vector<Carried>& bones, float at) {
    size_t next = 1;
    while (next + 1 < bones.size() && bones[next].At < at) next++;
    const Carried &a = bones[next - 1], &b = bones[next];
    return Mix(a.By, b.By, engine::InverseLerp(a.At, b.At, at));
}

/// Of an arm's ring: 0 on top, 1 in the armpit.
float LowOf(int vertex) { return 0.5f - 0.5f * std::cos(engine::Radians(30.f * vertex)); }

/// The trunk bends softly: each joint is spread over 11 cm.
BoneWeights SpineAt(float height) {
    struct Joint {
        HumanBone Above;
        float Height;
    };
    // Has to ascend: the shares below are differences between one joint and the next, and another
    // order could make them negative.
    static constexpr Joint Spine[] = {
        {HumanBone::Spine, 1075}, {Chest, 1200}, {UpperChest, 1335}, {Neck, 1495}, {Head, 1595}};
    BoneWeights weights;
    HumanBone below = Hips;
    float share = 1;
    for (const Joint& joint : Spine) {
        // A bone gets what its lower joint lets through less what the next one passes on, so the
        // shares add up to 1. At 1075 Hips and Spine get half each, and the higher joints still
        // give 0.
        const float above = Rising(-55, 55, height - joint.Height);
        weights.Add(below, share - above);
        below = joint.Above;
        share = above;
    }
    weights.Add(below, share);
    return weights;
}

}  // namespace

// Mirror is given the counts from before, to tell this half from what the model held already.
void BodyBuilder::Build() {
    const size_t vertices = _model.Vertices.size(), faces = _model.Faces.size();
    BuildArm();
    BuildLeg();
    BuildTrunk();
    _model.Mirror(vertices, faces);
}

// A regular ring closer than 0.028 to a hem is dropped, as the hem brings its own pair. A hem at
// 0.45 on the arm drops 0.47, keeps 0.40 and adds rings at 0.4495 and 0.4505. Their thickness is
// read a little further out, at 0.449 and 0.451, clearly on either side of the edge.
std::vector<BodyBuilder::Cut> BodyBuilder::Cuts(std::initializer_list<float> regular, const Layers& layers) {
    constexpr float Beside = 0.0005f, TooNear = 0.028f;
    const std::vector<float> hems = layers.Hems(0.1f, 0.99f);
    std::vector<Cut> cuts;
    for (const float at : regular) {
        const bool free =
            std::none_of(hems.begin(), hems.end(), [&](float hem) { return std::abs(hem - at) < TooNear; });
        if (free) cuts.push_back({at, layers.Top(at).Thickness});
    }
    for (const float hem : hems)  // two rings at one place, with both thicknesses: the edge of the cloth
        for (const float side : {-Beside, Beside}) cuts.push_back({hem + side, layers.Top(hem + 2 * side).Thickness});
    std::sort(cuts.begin(), cuts.end(), [](const Cut& a, const Cut& b) { return a.At < b.At; });
    return cuts;
}

// Expects one cut for each ring, in order along the limb. The surface is read halfway between two
// rings, so the strip between a hem's pair is judged at the hem itself. The openings have a
// negative place, hence the limit at 0.
void BodyBuilder::JoinLimb(const std::vector<Ring>& rings, const std::vector<Cut>& cuts, const Layers& layers) {
    for (size_t i = 0; i + 1 < rings.size(); i++)
        _model.Join(rings[i], rings[i + 1], layers.Top(std::max(0.f, (cuts[i].At + cuts[i + 1].At) / 2)).Surface);
}

// ---- arm: ring vertex 0 lies on top, 3 at the back, 6 in the armpit, 9 in front ----

BodyBuilder::Ring BodyBuilder::Armhole() {
    constexpr float BelowJoint = 98, InsideJoint = 34;
    const float thickness = _worn.Arms.Top(0).Thickness;
    // Starts in the middle plane, with x at 0, and goes right to the side of the chest. TrunkRows
    // later fits its rows to this height.
    _armpit = {0, _joints.Shoulder.y - BelowJoint, -12};
    _armpit.x = _shape.Way(&BodyShape::Trunk, _armpit, Right);
    Vec3 top(_joints.Shoulder.x - InsideJoint, 1620, -16);
    top.y -= _shape.Way(&BodyShape::TrunkWithArm, top, -Up);

    const Vec3 middle = (_armpit + top) / 2.f, up = engine::Normalised(Vec3(top.x - _armpit.x, top.y - _armpit.y, 0));
    const float height = engine::Distance(_armpit, top) / 2 + thickness;
    const float ahead = _shape.Way(&BodyShape::TrunkWithArm, middle, Forward, thickness);
    const float behind = _shape.Way(&BodyShape::TrunkWithArm, middle, -Forward, thickness);

    Ring ring;
    for (int i = 0; i < Round; i++) {
        const float angle = engine::Radians(30.f * i), back = std::sin(angle), low = LowOf(i);
        // A squarish oval as a first guess, which Settle then puts on the surface. Vertices 0 to
        // 2, 10 and 11 use the trunk with the arm, 5 to 7 the trunk alone, so that the armpit lies
        // on the chest; 3, 4, 8 and 9 lie in between.
        const Vec3 around = middle + up * (height * Boxy(std::cos(angle), 0.85f)) -
                            Forward * (Boxy(back, 0.85f) * (back > 0 ? behind : ahead));
        const Vec3 onArm = _shape.Settle(&BodyShape::TrunkWithArm, around, thickness);
        const Vec3 onTrunk = _shape.Settle(&BodyShape::Trunk, around, thickness);
        const Vec3 place = engine::Lerp(onArm, onTrunk, Rising(0.4f, 0.8f, low));
        const BoneWeights weights = Mix(ShoulderBones.front().By, ArmpitBones.front().By, low);
        ring.push_back(_model.Add(place, weights, _shape.Normal(&BodyShape::TrunkWithArm, place)));
    }
    return ring;
}

BodyBuilder::Ring BodyBuilder::ArmRing(const Cut& cut) {
    const Vec3 axis = _joints.ArmAxis, outer(-axis.y, axis.x, 0);
    const Vec3 centre = _joints.Shoulder + axis * (cut.At * (Joints::UpperArm + Joints::Forearm));
    Ring ring;
    for (int i = 0; i < Round; i++) {
        const float angle = engine::Radians(30.f * i);
        const Vec3 direction = outer * std::cos(angle) - Forward * std::sin(angle);
        // Near the armpit a ray through the combined shape could run on into the trunk. The arm's
        // own radius, plus 6 percent and 3 mm, is the limit: 50 mm alone allow 56.
        const float alone = _shape.Way(&BodyShape::Arm, centre, direction, cut.Thickness) * 1.06f + 3;
        const float way = std::min(_shape.Way(&BodyShape::TrunkWithArm, centre, direction, cut.Thickness), alone);
        const Vec3 place = centre + direction * way;
        ring.push_back(_model.Add(place, WeightsAt(ArmBones, cut.At), _shape.Normal(&BodyShape::TrunkWithArm, place)));
    }
    return ring;
}

/// Between the armhole and the arm's first own ring: a mean, put back on the body where it is not hidden in the armpit.
BodyBuilder::Ring BodyBuilder::ShoulderRing(const Ring& arm, float share, float thickness) {
    // Needs the arm's first ring already built and numbered like the armhole, since vertices are
    // paired by index.
    Ring ring;
    for (int i = 0; i < Round; i++) {
        Vec3 place = engine::Lerp(_model.Vertices[_armhole[i]].Place, _model.Vertices[arm[i]].Place, share), normal(0);
        // Vertices 4 to 8 face the armpit: they keep the plain mean and a zero normal.
        if (i < 4 || i > 8) {
            place = _shape.Settle(&BodyShape::TrunkWithArm, place, thickness);
            normal = _shape.Normal(&BodyShape::TrunkWithArm, place);
        }
        const BoneWeights weights = Mix(WeightsAt(ShoulderBones, share), WeightsAt(ArmpitBones, share), LowOf(i));
        ring.push_back(_model.Add(place, weights, normal));
    }
    return ring;
}

void BodyBuilder::BuildArm() {
    // Has to equal the first row of ArmBones; the shares below match the inner rows of
    // ShoulderBones and ArmpitBones.
    constexpr float FirstRing = 0.17f;
    _armhole = Armhole();
    const std::vector<Cut> onArm =
        Cuts({FirstRing, 0.28f, 0.40f, 0.47f, 0.528f, 0.585f, 0.66f, 0.76f, 0.88f, 1}, _worn.Arms);
    std::vector<Ring> arm;
    for (const Cut& cut : onArm) arm.push_back(ArmRing(cut));

    std::vector<Ring> rings = {_armhole};
    // Stands for the armhole, slightly before the limb's beginning, so that rings and cuts stay
    // paired.
    std::vector<Cut> cuts = {{-0.05f, 0}};
    for (const float share : {0.25f, 0.5f, 0.75f}) {
        const float at = FirstRing * share, thickness = _worn.Arms.Top(at).Thickness;
        rings.push_back(ShoulderRing(arm.front(), share, thickness));
        cuts.push_back({at, thickness});
    }
    rings.insert(rings.end(), arm.begin(), arm.end());
    cuts.insert(cuts.end(), onArm.begin(), onArm.end());
    JoinLimb(rings, cuts, _worn.Arms);
    BuildHand(rings.back());
}

// Goes on from the wrist with vertex 0 on the back of the hand and 3 behind, as on the arm, so the
// faces do not twist. The size is 0.92 for a woman and 1.04 for a man, plus 6 percent at a Muscle
// of 1.
void BodyBuilder::BuildHand(const Ring& wrist) {
    const Vec3 along = _joints.ArmAxis, back(-along.y, along.x, 0);  // arms hang, the back of the hand looks outward
    const Vec3 start = _joints.Shoulder + along * (Joints::UpperArm + Joints::Forearm);
    const float size = (1.04f - 0.12f * _shape.Kind.Female) * (1 + 0.06f * _shape.Kind.Muscle);
    const auto place = [&](float far, float outward, float ahead) {
        return start + (along * far + back * outward + Forward * ahead) * size;
    };

    struct PalmCut {
        float Along, HalfThickness, HalfWidth, Ahead;
    };
    static constexpr PalmCut Palm[] = {
        {22, 16.5f, 30, 2}, {50, 16.5f, 39, 4}, {78, 14.5f, 42.5f, 3}, {94, 11.5f, 40.5f, 1}};
    // From afar, palm and fingers are one tapering shape carried by RightHand; the method returns
    // once it is closed.
    static constexpr PalmCut Mitten[] = {{30, 16.5f, 33, 2}, {88, 13, 42, 3}, {164, 7, 24, 1}};
    const bool far = Detail == Detail::Far;
    Ring last = wrist;
    for (const PalmCut& cut : far ? std::span<const PalmCut>(Mitten) : Palm) {
        Ring ring;
        for (int i = 0; i < Round; i++) {
            const float angle = engine::Radians(30.f * i);
            ring.push_back(_model.Add(place(cut.Along, cut.HalfThickness * Boxy(std::cos(angle), 0.75f),
                                            cut.Ahead - cut.HalfWidth * Boxy(std::sin(angle), 0.75f)),
                                      RightHand));
        }
        _model.Join(last, ring, _worn.Hands);
        last = ring;
    }
    _model.Close(last, place(far ? 168 : 99, 0, 0), _worn.Hands);
    if (far) return;

    struct FingerRow {
        float Along, Ahead, Length, Radius, Spread;
    };
    // From the index finger in front to the last one behind. The roots lie short of the palm's end
    // at 99, so the open first rings are hidden inside the hand. The index finger has bones of its
    // own, the other three share a pair.
    static constexpr FingerRow Fingers[] = {
        {86, 31, 74, 10, 0.06f}, {90, 10.5f, 82, 10, 0.01f}, {86, -10, 76, 10, -0.04f}, {80, -29.5f, 60, 8.8f, -0.09f}};
    for (const FingerRow& f : Fingers) {
        const bool index = &f == Fingers;
        BuildFinger(place(f.Along, 0, f.Ahead), engine::Normalised(along + Forward * f.Spread), back, f.Length * size,
                    f.Radius * size * (1 + 0.22f * _shape.Kind.Muscle), 0.35f, index ? RightIndex : RightFingers,
                    index ? RightIndexTip : RightFingersTip);
    }
    BuildFinger(place(18, -6, 22), engine::Normalised(along * 0.86f + Forward * 0.46f - back * 0.2f), back, 86 * size,
                12.5f * size, 0.25f, RightThumb, RightThumbTip);
}

// Grows a tube with six sides along a curved line. It has one joint: cuts up to 0.34 follow the
// first bone, 0.46 is shared half and half, and the rest follows the tip.
void BodyBuilder::BuildFinger(Vec3 root, Vec3 direction, Vec3 back, float length, float radius, float bend,
                              HumanBone bone, HumanBone tip) {
    struct FingerCut {
        float At, Thickness;
    };
    static constexpr FingerCut Cuts[] = {{0, 1}, {0.34f, 1}, {0.46f, 0.98f}, {0.58f, 0.95f}, {0.86f, 0.86f}, {1, 0.5f}};
    constexpr int Sides = 6;
    // The thumb is not at right angles to back, so up is derived by two cross products that make
    // it so.
    const Vec3 aside = engine::Normalised(glm::cross(direction, back)),
               up = engine::Normalised(glm::cross(aside, direction));
    // Turns from the root's direction towards the palm and reaches the whole bend, in radians, at
    // the tip: 0.35 is about 20 degrees.
    const auto heading = [&](float at) { return direction * std::cos(bend * at) - up * std::sin(bend * at); };

    Vec3 centre = root;
    float before = 0;
    Ring last;
    for (const FingerCut& cut : Cuts) {
        centre += heading(cut.At) * (length * (cut.At - before));
        before = cut.At;
        const float tipShare = cut.At < 0.4f ? 0 : cut.At < 0.5f ? 0.5f : 1;
        Ring ring;
        for (int i = 0; i < Sides; i++) {
            // Half a step round puts a flat side, not an edge, on the back of the finger.
            const float angle = engine::Radians(60 * (i + 0.5f));
            const Vec3 out = up * (std::cos(angle) * 0.95f) + aside * std::sin(angle);
            ring.push_back(
                _model.Add(centre + out * (radius * cut.Thickness), {{bone, 1 - tipShare}, {tip, tipShare}}));
        }
        if (!last.empty()) _model.Join(last, ring, _worn.Hands);
        last = ring;
    }
    _model.Close(last, centre + heading(1) * (radius * 0.35f), _worn.Hands);
}

// ---- leg: ring vertices 0 to 8 lie below the trunk's columns, front to back; 9 to 11 pass through the crotch ----

BodyBuilder::Ring BodyBuilder::LegOpening() {
    const Vec3 centre(88, 918, 0), axis = engine::Normalised(Vec3(0.5f, -0.87f, 0));  // rises 30 degrees outward
    const Vec3 outward = engine::Normalised(Right - axis * axis.x);
    const float thickness = _worn.Legs.Top(0).Thickness;

    // The line between the legs, which both share: seen from a point inside, from the back to the front.
    const Vec3 inside(0, 955, 0);
    // Heights and depths from that point, with x at 0. Vertices 8 to 11 take entries 0 to 3 and
    // vertex 0 the last one, so the ring closes in front.
    static constexpr Vec2 Between[] = {{-55, -90}, {-90, -50}, {-1, 0}, {-90, 50}, {-60, 90}};

    Ring ring;
    for (int i = 0; i < Round; i++) {
        if (i == 0 || i >= 8) {
            const Vec2 to = Between[i == 0 ? 4 : i - 8];
            const Vec3 direction = engine::Normalised(Vec3(0, to.x, to.y));
            const Vec3 place = inside + direction * _shape.Way(&BodyShape::Whole, inside, direction, thickness);
            // Both hip helpers get equal shares, since these vertices lie in the middle and may
            // favour neither leg.
            ring.push_back(_model.Add(place, {{Hips, 0.8f}, {RightHipHelper, 0.1f}, {LeftHipHelper, 0.1f}},
                                      _shape.Normal(&BodyShape::Whole, place)));
            continue;
        }
        const float angle = engine::Radians(30.f * (i - 4));
        const Vec3 direction = outward * std::cos(angle) - Forward * std::sin(angle);
        const Vec3 place = centre + direction * _shape.Way(&BodyShape::TrunkWithLeg, centre, direction, thickness);
        ring.push_back(_model.Add(place, HipBones.front().By, _shape.Normal(&BodyShape::TrunkWithLeg, place)));
    }
    return ring;
}

BodyBuilder::Ring BodyBuilder::LegRing(const Cut& cut) {
    const Vec3 leg = _joints.Ankle - _joints.Hip, axis = engine::Normalised(leg), centre = _joints.Hip + leg * cut.At;
    const Vec3 outward = engine::Normalised(Right - axis * axis.x), ahead = engine::Normalised(Forward - axis * axis.z);
    Ring ring;
    for (int i = 0; i < Round; i++) {
        // Counted from vertex 4, which points outward; 1 is the front and 7 the back, as in the
        // opening.
        const float angle = engine::Radians(30.f * (i - 4));
        const Vec3 direction = outward * std::cos(angle) - ahead * std::sin(angle);
        Vec3 place = centre + direction * _shape.Way(&BodyShape::TrunkWithLeg, centre, direction, cut.Thickness);
        // Slides back along its own ray until x is 4, so the vertex keeps its angle round the leg.
        // With x at 1 and direction.x at -0.5 that is 6 mm.
        if (place.x < BetweenThighs) place -= direction * ((place.x - BetweenThighs) / direction.x);
        ring.push_back(_model.Add(place, WeightsAt(LegBones, cut.At), _shape.Normal(&BodyShape::TrunkWithLeg, place)));
    }
    return ring;
}

BodyBuilder::Ring BodyBuilder::HipRing(const Ring& leg, float share, float thickness) {
    Ring ring;
    for (int i = 0; i < Round; i++) {
        const Vec3 mean = engine::Lerp(_model.Vertices[_legOpening[i]].Place, _model.Vertices[leg[i]].Place, share);
        Vec3 place = _shape.Settle(&BodyShape::TrunkWithLeg, mean, thickness);
        // Settle may carry a vertex across the middle, so the limit comes after it.
        place.x = std::max(place.x, BetweenThighs);
        ring.push_back(_model.Add(place, WeightsAt(HipBones, share), _shape.Normal(&BodyShape::TrunkWithLeg, place)));
    }
    return ring;
}

void BodyBuilder::BuildLeg() {
    // Has to equal the first row of LegBones, as 0.33 and 0.66 below match the rows of HipBones.
    constexpr float FirstRing = 0.19f;
    _legOpening = LegOpening();
    const std::vector<Cut> onLeg =
        Cuts({FirstRing, 0.30f, 0.40f, 0.46f, 0.506f, 0.552f, 0.62f, 0.70f, 0.80f, 0.90f, 0.975f}, _worn.Legs);
    std::vector<Ring> leg;
    for (const Cut& cut : onLeg) leg.push_back(LegRing(cut));

    std::vector<Ring> rings = {_legOpening};
    std::vector<Cut> cuts = {{-0.02f, 0}};
    for (const float share : {0.33f, 0.66f}) {
        const float at = FirstRing * share, thickness = _worn.Legs.Top(at).Thickness;
        rings.push_back(HipRing(leg.front(), share, thickness));
        cuts.push_back({at, thickness});
    }
    rings.insert(rings.end(), leg.begin(), leg.end());
    cuts.insert(cuts.end(), onLeg.begin(), onLeg.end());
    JoinLimb(rings, cuts, _worn.Legs);
    BuildFoot(rings.back());
}

// Goes down from the ankle by outlines whose heights count from the ground, not from the joint.
// Around numbers its points like the leg's rings, 1 at the tip, 4 outside and 7 at the heel;
// another start would twist the faces.
void BodyBuilder::BuildFoot(const Ring& ankle) {
    struct Outline {
        float Height, HalfWidth, Toe, Heel;
        bool Sole;
    };
    static constexpr Outline Outlines[] = {{82, 42, 62, 56, false},  {60, 44, 105, 64, false}, {40, 47, 150, 68, false},
                                           {22, 50, 172, 70, false}, {20, 52, 176, 73, true},  {2, 51, 174, 72, true}};
    // Round the foot from inside the big toe; z 1 is the tip, -1 the heel.
    static constexpr Vec2 Around[Round] = {{-0.55f, 0.90f},  {-0.06f, 1},      {0.62f, 0.86f},  {1, 0.46f},
                                           {0.86f, 0},       {0.72f, -0.50f},  {0.50f, -0.90f}, {0, -1},
                                           {-0.48f, -0.90f}, {-0.66f, -0.50f}, {-0.74f, 0},     {-0.90f, 0.50f}};
    const float size = 1 - 0.08f * _shape.Kind.Female;
    Ring last = ankle;
    for (const Outline& line : Outlines) {
        Ring ring;
        for (const Vec2& at : Around) {
            const float ahead = at.y * (at.y > 0 ? line.Toe : line.Heel) * size;
            // Concerns the three lowest outlines and the three foremost points: the sole at 2 has
            // its tip at 8.
            const float lifted = line.Height < 30 && at.y > 0.7f ? 6 : 0;  // the tip of the shoe
            const Vec3 place(_joints.Ankle.x + 4 + at.x * line.HalfWidth * size + std::max(at.y, 0.f) * 10,
                             line.Height + lifted, _joints.Ankle.z + ahead);
            // Between 85 and 145 mm ahead of the ankle the weight passes to the toes; at 115 it is
            // half and half.
            const float toes = Rising(85, 145, ahead);
            ring.push_back(_model.Add(place, {{RightFoot, 1 - toes}, {RightToes, toes}}));
        }
        _model.Join(last, ring, line.Sole ? _worn.Soles : _worn.Feet);
        last = ring;
    }
    _model.Close(last, {_joints.Ankle.x + 6, 2, _joints.Ankle.z + 50}, _worn.Soles);
}

// ---- trunk ----

/// Heights of a row in front, at the side and behind. Three rows run into the armhole.
struct BodyBuilder::TrunkRow {
    // Armpit ends at the lower vertices of the armhole, BesideArm touches its front and back,
    // AboveArm goes on from its upper ones.
    enum Kind { Plain, Armpit, BesideArm, AboveArm };

    float Front, Side, Back;
    float Thickness = 0;
    Kind Meets = Plain;
};

std::vector<BodyBuilder::TrunkRow> BodyBuilder::TrunkRows() const {
    constexpr float Beside = 0.4f, TooNear = 22;
    const float armpit = _armpit.y;
    std::vector<TrunkRow> rows = {
        {955, 1000, 965},
        {1030, 1045, 1035},
        {1105, 1105, 1105},
        {1185, 1185, 1185},
        {(armpit + 1185) / 2 - 5, (armpit + 1185) / 2 - 5, (armpit + 1185) / 2 - 5},
        {armpit + 10, armpit, armpit, 0, TrunkRow::Armpit},
        {(armpit + 1437) / 2, (armpit + 1447) / 2, (armpit + 1458) / 2, 0, TrunkRow::BesideArm},
        {1437, 1450, 1458, 0, TrunkRow::AboveArm},
        {1457, 1480, 1484},
        {1478, 1507, 1510},
        {1512, 1535, 1540},
        {1575, 1575, 1575},
        {1640, 1640, 1640},
    };
    for (TrunkRow& row : rows) row.Thickness = _worn.Trunk.Top(row.Side).Thickness;

    for (const float hem : _worn.Trunk.Hems(1005, 1600)) {  // two rows at one height, as on the limbs
        if (hem > 1250 && hem < 1460) continue;             // between the arms a seam is only a change of colour
        const auto nearest = std::min_element(rows.begin(), rows.end(), [&](const TrunkRow& a, const TrunkRow& b) {
            return std::abs(a.Side - hem) < std::abs(b.Side - hem);
        });
        // A copy, because erase and insert invalidate the iterator.
        const TrunkRow like = *nearest;
        // Rows that meet the armhole stay even next to a hem; without them the trunk could not
        // join the arm.
        if (std::abs(like.Side - hem) <= TooNear && like.Meets == TrunkRow::Plain) rows.erase(nearest);
        // Both rows keep the slant of the nearest one. A hem at 1020 replaces the row 955, 1000,
        // 965, and the lower new row lies at 974.6 in front, 1019.6 at the side and 984.6 behind.
        for (const float side : {-Beside, Beside}) {
            const float height = hem + side;
            const TrunkRow row{height + like.Front - like.Side, height, height + like.Back - like.Side,
                               _worn.Trunk.Top(height).Thickness};
            rows.insert(std::find_if(rows.begin(), rows.end(), [&](const TrunkRow& r) { return r.Side > height; }),
                        row);
        }
    }
    return rows;
}

BodyBuilder::Ring BodyBuilder::BuildTrunkRow(const TrunkRow& row) {
    // Columns 2 to 6 lie in the armhole: these are its vertices.
    static constexpr int Above[] = {10, 11, 0, 1, 2}, Below[] = {8, 7, 6, 5, 4};
    // Between 1080 and the armpit the arm is left out, so that rays end on the trunk and not on an
    // arm hanging beside it. The limit lies 1 below the armpit, which puts the armpit's own row
    // above it.
    const BodyShape::Field field = row.Side < 1080            ? &BodyShape::Whole
                                   : row.Side < _armpit.y - 1 ? &BodyShape::Trunk
                                                              : &BodyShape::TrunkWithArm;
    const float neckLeans = row.Side > 1550 ? 0 : row.Side > 1470 ? -15 : 0;
    Ring ring;
    for (int column = 0; column < TrunkColumns; column++) {
        const int inHole = column >= 2 && column <= 6 ? column - 2 : -1;
        if (inHole >= 0 && row.Meets != TrunkRow::Plain) {
            if (row.Meets == TrunkRow::AboveArm) ring.push_back(_armhole[Above[inHole]]);
            if (row.Meets == TrunkRow::Armpit) ring.push_back(_armhole[Below[inHole]]);
            // The hole's front and back alone belong to this row. The -1 in columns 3 to 5 never
            // reaches a face, because BuildTrunk skips those columns here and in the next row.
            if (row.Meets == TrunkRow::BesideArm)
                ring.push_back(inHole == 0 ? _armhole[9] : inHole == 4 ? _armhole[3] : -1);
            continue;
        }
        const float angle = engine::Radians(22.5f * column);
        const bool middle = column == 0 || column == TrunkColumns - 1;
        // In floating point the sine of 180 degrees is not exactly 0; x is set to 0 so that the
        // halves meet in the middle.
        const Vec3 direction(middle ? 0 : std::sin(angle), 0, std::cos(angle));
        const float sideways = direction.x * direction.x;
        // Passes smoothly from the front or back height to the side's. Column 2 of the lowest row,
        // at 45 degrees, lies halfway between 955 and 1000, at 977.5.
        const float height = row.Side * sideways + (direction.z > 0 ? row.Front : row.Back) * (1 - sideways);
        const Vec3 axis(0, height, neckLeans);
        const Vec3 place = axis + direction * _shape.Way(field, axis, direction, row.Thickness);

        BoneWeights weights = SpineAt(height);
        if (row.Side > _armpit.y - 1 && row.Side < 1520) {
            const float shoulder = 0.45f * Rising(30, 130, place.x);
            // Makes room first, so that the sum stays 1 once the shoulder is added. Its share
            // grows from 0 at 30 mm from the middle to 0.45 at 130.
            weights.Scale(1 - shoulder);
            weights.Add(RightShoulder, shoulder);
        }
        ring.push_back(_model.Add(place, weights, _shape.Normal(field, place)));
    }
    return ring;
}

void BodyBuilder::BuildTrunk() {
    const std::vector<TrunkRow> rows = TrunkRows();
    // The opening's vertices 0 to 8 serve as the trunk's lowest row, column by column.
    Ring below(_legOpening.begin(), _legOpening.begin() + TrunkColumns);
    // One height for the slanting opening, used just to look up the surface of the first strip.
    float heightBelow = 930;
    for (const TrunkRow& row : rows) {
        const Ring ring = BuildTrunkRow(row);
        const int surface = _worn.Trunk.Top((heightBelow + row.Side) / 2).Surface;
        const bool besideHole = row.Meets == TrunkRow::BesideArm || row.Meets == TrunkRow::AboveArm;
        for (int column = 0; column + 1 < TrunkColumns; column++) {
            // Leaves the hole open between columns 2 and 6, where the arm's own faces begin.
            if (besideHole && column >= 2 && column <= 5) continue;
            _model.AddFace(below[column], below[column + 1], ring[column + 1], ring[column], surface);
        }
        below = ring;
        heightBelow = row.Side;
    }
}

}  // namespace content
