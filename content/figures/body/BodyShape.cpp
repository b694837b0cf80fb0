/*
 * Turns the three sliders of a build into a signed distance field in millimetres, and offers
 * searches that find the skin in it. The constructor first sets joints and three smoothed radius
 * tables, then adds soft bumps whose heights depend on the build. A query measures the point
 * against the rings of trunk and limbs, melts these distances into one and takes the bumps off at
 * the end. Arms and legs exist for the right side alone, so points are mirrored before they are
 * measured there. `Way`, `Settle` and `Normal` take the wanted field as a member pointer and work
 * by sampling it.
 */
#include "content/figures/body/BodyShape.h"

#include <algorithm>

#include <cmath>
#include "content/figures/Shaping.h"

namespace content {
namespace {

/// The smaller of two distances, melted together where they differ by less than `width`.
float Melt(float a, float b, float width) {
    // Runs from 1 where both distances are equal down to 0 where they differ by `width` or more.
    // At equality the result lies `width` / 6 below the minimum, so the seam of arm and trunk is
    // filled by 45 / 6 = 7.5 mm; beyond `width` it is the plain minimum.
    const float near = std::max(width - std::abs(a - b), 0.f) / width;
    return std::min(a, b) - near * near * near * width / 6;
}
constexpr float MeltArm = 45, MeltLeg = 50;

// Millimetres throughout, with the height measured from the ground. Rows must stay in rising
// order, since the interpolation searches them from the bottom and divides by the gaps between
// them.
struct TrunkRow {
    float Height;
    Vec3 Man, Woman;   // half width, front, back
    Vec3 Fat, Muscle;  // what they add
};
// clang-format off
const TrunkRow TrunkTable[] = {
    {840,  {120, 70, 85},   {118, 66, 88},   {20, 10, 10},  {0, 0, 0}},
    {900,  {150, 86, 102},  {160, 84, 112},  {35, 30, 25},  {-2, 0, 4}},
    {960,  {156, 93, 108},  {172, 92, 122},  {45, 70, 30},  {-4, 0, 4}},
    {1030, {147, 95, 90},   {158, 90, 94},   {60, 105, 30}, {-5, 0, 0}},
    {1100, {141, 96, 74},   {124, 84, 66},   {70, 110, 30}, {-2, 2, 2}},
    {1180, {148, 102, 80},  {122, 86, 68},   {62, 85, 28},  {12, 6, 8}},
    {1270, {166, 112, 98},  {138, 96, 84},   {45, 50, 28},  {26, 14, 14}},
    {1350, {176, 108, 112}, {146, 94, 94},   {30, 28, 22},  {34, 14, 18}},
    {1415, {168, 84, 108},  {140, 70, 90},   {15, 12, 16},  {30, 8, 18}},
    {1462, {150, 56, 94},   {120, 46, 82},   {12, 10, 16},  {26, 4, 14}},
    {1500, {99, 44, 83},    {72, 34, 70},    {14, 12, 16},  {14, 4, 10}},
    {1540, {63, 46, 69},    {50, 36, 58},    {14, 14, 12},  {10, 6, 8}},
    {1590, {56, 52, 62},    {47, 43, 54},    {12, 16, 10},  {8, 4, 4}},
    {1660, {50, 58, 50},    {44, 52, 46},    {0, 0, 0},     {0, 0, 0}},
};
// clang-format on

// Share of the limb's length, then outer, inner, front and back radius.
const std::vector<Profile::Row> ArmTable = {
    {-0.005f, {33, 44, 42, 44}}, {0.04f, {43, 54, 49, 52}}, {0.12f, {53, 54, 53, 56}}, {0.28f, {47, 50, 49, 51}},
    {0.42f, {42, 44, 45, 46}},   {0.53f, {41, 38, 37, 41}}, {0.62f, {43, 41, 40, 40}}, {0.75f, {37, 36, 37, 36}},
    {0.90f, {27, 26, 29, 29}},   {1.00f, {23, 23, 29, 29}}, {1.10f, {22, 22, 30, 30}},
};
// clang-format off
const std::vector<Profile::Row> LegTable = {
    {-0.05f, {80, 70, 80, 90}},  {0.00f, {82, 76, 84, 92}},  {0.12f, {80, 80, 86, 88}}, {0.28f, {74, 70, 80, 78}},
    {0.42f, {60, 56, 66, 64}},   {0.505f, {52, 52, 56, 54}}, {0.56f, {50, 50, 50, 56}}, {0.66f, {53, 50, 46, 68}},
    {0.78f, {44, 41, 40, 56}},   {0.90f, {34, 32, 34, 40}},  {1.00f, {34, 34, 36, 40}},
};
// clang-format on

Profile TrunkOf(const Build& b) {
    // The exponent makes the trunk boxier than an ellipse: 2.4 for a man and 2.2 for a woman, less
    // 0.3 above 1440 mm, where shoulders pass into the neck.
    const float exponent = 2.4f - 0.2f * b.Female;
    std::vector<Profile::Row> rows;
    for (const TrunkRow& r : TrunkTable) {
        // Additions are linear: at 1100 mm a man with Fat 0.5 and Muscle 0.3 gets a half width of
        // 141 + 35 - 0.6 = 175.4.
        const Vec3 v = r.Man + (r.Woman - r.Man) * b.Female + r.Fat * b.Fat + r.Muscle * b.Muscle;
        rows.push_back({r.Height, {v.x, v.y, v.z, exponent - (r.Height > 1440 ? 0.3f : 0)}});
    }
    return Profile(std::move(rows));
}

// Scales a copy of the table, so the constant stays untouched for the next body.
Profile ArmOf(const Build& b) {
    std::vector<Profile::Row> rows = ArmTable;
    for (Profile::Row& r : rows) {
        // 0 over the upper half of the arm, 1 from 0.9 on. Full fat therefore widens the upper arm
        // by 34 % but the wrist by 10 %, and muscle fades from 26 % to 14 %.
        const float wrist = std::clamp((r.At - 0.5f) / 0.4f, 0.f, 1.f);
        // The first row lies inside the shoulder; it takes less than half of the fat, so that the
        // round end of the limb does not bulge out of the trunk.
        const float fat = b.Fat * (0.34f - 0.24f * wrist) * (r.At < 0.02f ? 0.4f : 1.f);
        const float muscle = b.Muscle * (0.26f - 0.12f * wrist) * (r.At < 0.02f ? 0.5f : 1.f);
        for (float& radius : r.Radii) radius *= (1 - 0.2f * b.Female) * (1 + fat + muscle);
    }
    return Profile(std::move(rows));
}

Profile LegOf(const Build& b) {
    std::vector<Profile::Row> rows = LegTable;
    for (Profile::Row& r : rows) {
        const float shin = std::clamp((r.At - 0.45f) / 0.2f, 0.f, 1.f);
        // A woman's thigh shrinks to 0.97 of the table, her shin to 0.97 * 0.94 = 0.91.
        const float slim = (1 - 0.03f * b.Female) * (1 - 0.06f * shin * b.Female);
        const float fat = b.Fat * (0.28f - 0.12f * shin);
        // The two terms are centred on 0.2 and 0.68 of the length, so muscle thickens thigh and
        // calf more than knee and ankle.
        const float thighAndCalf = 0.11f * Bell((r.At - 0.2f) / 0.15f) + 0.08f * Bell((r.At - 0.68f) / 0.1f);
        for (float& radius : r.Radii) radius *= slim * (1 + fat + b.Muscle * (0.04f + thighAndCalf));
    }
    return Profile(std::move(rows));
}

/// Distance from a ring with the given radii and roundness (2 is an ellipse); exact on the ring, close enough near it.
float FromRing(float x, float z, float rx, float rz, float exponent) {
    // `size` is the point's distance from the centre as a multiple of the ring's radius in that
    // direction. With both radii 50 and x = 60 it is 1.2, and the result is 60 * (1 - 1 / 1.2) =
    // 10.
    const float u = std::abs(x) / rx, v = std::abs(z) / rz;
    const float size = exponent == 2 ? std::sqrt(u * u + v * v)
                                     : std::pow(std::pow(u, exponent) + std::pow(v, exponent), 1 / exponent);
    // At the centre `size` goes to 0 and the division would fail, so the smaller radius stands in
    // as the depth.
    return size < 1e-4f ? -std::min(rx, rz) : std::sqrt(x * x + z * z) * (1 - 1 / size);
}

/// A limb round the line from `start` along `axis`, with round ends. `outer` says which way its first radius looks.
float FromLimb(const Profile& profile, Vec3 p, Vec3 start, Vec3 axis, float length, Vec3 outer) {
    // `axis` must have unit length and must not point straight forward, or `front` would have no
    // length to normalise.
    const Vec3 from = p - start;
    const float along = glm::dot(from, axis) / length;
    const Profile::Row r = profile.Sample(along);
    const Vec3 front = glm::normalize(engine::Forward - axis * axis.z);
    outer = glm::normalize(outer - axis * glm::dot(outer, axis));
    const float side = glm::dot(from, outer), ahead = glm::dot(from, front);

    // Positive past either end of the table, not of the limb: the arm's table runs to 1.10, so its
    // round end starts 54 mm past the wrist. There `Sample` holds the last radii and their mean
    // serves as the radius of a ball.
    const float beyond = std::max(along - profile.To(), profile.From() - along) * length;
    if (beyond > 0) {
        const float radius = (r.Radii[0] + r.Radii[1] + r.Radii[2] + r.Radii[3]) / 4;
        return std::sqrt(side * side + ahead * ahead + beyond * beyond) - radius;
    }
    // Each quarter of the ring takes its own pair of radii, chosen by the signs of `side` and
    // `ahead`. Neighbouring quarters share a radius, so the outline closes without a step.
    return FromRing(side, ahead, r.Radii[side > 0 ? 0 : 1], r.Radii[ahead > 0 ? 2 : 3], 2);
}

Vec3 OnRightSide(Vec3 p) { return {std::abs(p.x), p.y, p.z}; }

}  // namespace

// Hip, knee and ankle share one x, which keeps the leg upright and 850 mm long. Muscle widens the
// shoulders in proportion to how male the build is: 172 becomes 208 at Muscle 1 and Female 0.
Joints::Joints(const Build& b) {
    const float legs = 87 + 3 * b.Female + 13 * b.Fat;
    Shoulder = {172 + 36 * b.Muscle * (1 - b.Female) - 16 * b.Female + 12 * b.Fat, 1416 - 20 * b.Fat, -12};
    Hip = {legs, 935, 0};
    Knee = {legs, 505, 0};
    Ankle = {legs, 85, 0};
    const float angle = glm::radians(ArmsOut);
    ArmAxis = {std::sin(angle), -std::cos(angle), 0};
}

Profile::Profile(std::vector<Row> rows) : _rows(std::move(rows)) { Refine(); }

// Needs at least two rows with distinct, rising places. Without this call after a change of the
// rows, `Sample` would go on reading the old table.
void Profile::Refine() {
    constexpr int Count = 200;
    _steps = Count / (To() - From());
    _fine.clear();
    for (int i = 0; i <= Count; i++) _fine.push_back(Between(From() + i / _steps));
}

// Places outside the table get the radii of the nearest end, while the returned `At` keeps the
// place asked for.
Profile::Row Profile::Sample(float at) const {
    const float place = std::clamp((at - From()) * _steps, 0.f, float(_fine.size() - 1));
    // At the very end `place` is 200; holding `i` at 199 keeps `i + 1` within the 201 entries, and
    // the full share of 1 then yields the last one.
    const size_t i = std::min(size_t(place), _fine.size() - 2);
    Row row{at, {}};
    for (int k = 0; k < 4; k++) row.Radii[k] = std::lerp(_fine[i].Radii[k], _fine[i + 1].Radii[k], place - i);
    return row;
}

// Cubic Hermite curve through the rows. The slope at a row comes from its two neighbours, so
// adjoining pieces meet without a kink; at the first and last row the missing neighbour is
// replaced by the row itself.
Profile::Row Profile::Between(float at) const {
    const int last = int(_rows.size()) - 1;
    int i = 0;
    while (i < last - 1 && _rows[i + 1].At < at) i++;
    const Row &before = _rows[std::max(i - 1, 0)], &a = _rows[i], &b = _rows[i + 1],
              &after = _rows[std::min(i + 2, last)];
    const float span = b.At - a.At, u = std::clamp((at - a.At) / span, 0.f, 1.f), u2 = u * u, u3 = u2 * u;
    Row row{at, {}};
    for (int k = 0; k < 4; k++) {
        // Multiplied by `span` because the curve runs over `u` from 0 to 1 and not over the
        // table's own unit.
        const float leave = (b.Radii[k] - before.Radii[k]) / (b.At - before.At) * span;
        const float arrive = (after.Radii[k] - a.Radii[k]) / (after.At - a.At) * span;
        row.Radii[k] = a.Radii[k] * (2 * u3 - 3 * u2 + 1) + leave * (u3 - 2 * u2 + u) + b.Radii[k] * (3 * u2 - 2 * u3) +
                       arrive * (u3 - u2);
    }
    return row;
}

BodyShape::BodyShape(const Build& b)
    : Kind(b), Joints(b), TrunkProfile(TrunkOf(b)), ArmProfile(ArmOf(b)), LegProfile(LegOf(b)) {
    // Definition shows on muscular, lean, male builds: at Muscle 0.3 without fat `lean` is 0.3 and
    // the chest rises by 6 + 4.8 = 10.8 mm. Negative heights below carve hollows.
    const float man = 1 - b.Female, lean = b.Muscle * (1 - b.Fat) * man;
    Swell({75, 1335, 115}, {75, 55, 60}, 6 + 16 * lean);                     // chest muscles
    Swell({72, 1290, 110}, {52, 50, 60}, 34 * b.Female + 15 * b.Fat * man);  // breasts
    Swell({78, 915, -110}, {65, 70, 60}, 14 + 14 * b.Female + 12 * b.Fat);   // buttocks
    Swell({60, 1450, -60}, {55, 40, 50}, 4 + 16 * lean);                     // between neck and shoulder
    Swell({130, 1270, -75}, {50, 90, 50}, 10 * lean);                        // flanks
    Swell({0, 1300, -125}, {22, 170, 40}, -8 - 6 * b.Muscle * (1 - b.Fat));  // hollow of the spine
    Swell({0, 1330, 125}, {16, 60, 40}, -6 * lean);                          // between the chest muscles
}

void BodyShape::Swell(Vec3 centre, Vec3 radii, float height) {
    if (height != 0) _bumps.push_back({centre, radii, height});
}

float BodyShape::Muscles(Vec3 p) const {
    float sum = 0;
    for (const Bump& b : _bumps)
        for (const float side : {1.f, -1.f}) {
            const Vec3 away = (p - b.Centre * Vec3(side, 1, 1)) / b.Radii;
            const float squared = glm::dot(away, away);
            // Past three radii a bump is worth less than 0.013 % of its height, so the exponential
            // is spared.
            if (squared < 9) sum += b.Height * std::exp(-squared);
            // A bump on the middle line is its own mirror image and would otherwise count twice.
            if (b.Centre.x == 0) break;
        }
    return sum;
}

float BodyShape::PlainTrunk(Vec3 p) const {
    const Profile::Row r = TrunkProfile.Sample(p.y);
    const auto [halfWidth, front, back, exponent] = r.Radii;
    // Unequal front and back become one ring with a shifted centre: 96 and 74 give a half depth of
    // 85 round z = 11, reaching from -74 to 96.
    const float aside = FromRing(p.x, p.z - (front - back) / 2, halfWidth, (front + back) / 2, exponent);
    const float beyond = std::max(p.y - TrunkProfile.To(), TrunkProfile.From() - p.y);
    return beyond > 0 ? std::hypot(std::max(aside, 0.f), beyond) : aside;
}

float BodyShape::Arm(Vec3 p) const {
    const float length = Joints::UpperArm + Joints::Forearm;
    // `FromLimb` squares the given direction to the arm, so the first radius looks up and away
    // from the trunk.
    return FromLimb(ArmProfile, OnRightSide(p), Joints.Shoulder, Joints.ArmAxis, length, {1, 1, 0});
}

float BodyShape::Leg(Vec3 p) const {
    const Vec3 axis = Joints.Ankle - Joints.Hip;
    const float length = glm::length(axis);
    return FromLimb(LegProfile, OnRightSide(p), Joints.Hip, axis / length, length, {1, 0, 0});
}

// Bumps are subtracted after the melting, since a lower value moves the skin outwards; they thus
// also run on over the joints.
float BodyShape::Trunk(Vec3 p) const { return PlainTrunk(p) - Muscles(p); }
float BodyShape::TrunkWithArm(Vec3 p) const { return Melt(PlainTrunk(p), Arm(p), MeltArm) - Muscles(p); }
float BodyShape::TrunkWithLeg(Vec3 p) const { return Melt(PlainTrunk(p), Leg(p), MeltLeg) - Muscles(p); }
float BodyShape::Whole(Vec3 p) const {
    return Melt(Melt(PlainTrunk(p), Leg(p), MeltLeg), Arm(p), MeltArm) - Muscles(p);
}

// `direction` must have unit length for the result to be a distance. Where nothing is crossed the
// answer is `Furthest`, which a caller cannot tell from a true hit there.
float BodyShape::Way(Field field, Vec3 from, Vec3 direction, float thickness) const {
    constexpr float Furthest = 600, Shortest = 1.5f;
    const auto outside = [&](float way) { return (this->*field)(from + direction * way) - thickness; };
    float before = 0, valueBefore = outside(0);
    const bool within = valueBefore < 0;
    while (before <
           Furthest) {  // the field never promises more room than there is: walk by it until the skin is crossed
        // Near the skin the field's own steps would shrink towards nothing; the least step of 1.5
        // mm carries the walk across and bounds it to about 400 steps.
        const float now = before + std::max(std::abs(valueBefore) * 0.9f, Shortest), value = outside(now);
        if ((value < 0) != within) {
            // Two rounds of linear interpolation between the last two samples: the first guess
            // halves the question, and its sign tells which part holds the crossing.
            const float guess = std::lerp(before, now, valueBefore / (valueBefore - value)), there = outside(guess);
            if ((there < 0) == within) return std::lerp(guess, now, there / (there - value));
            return std::lerp(before, guess, valueBefore / (valueBefore - there));
        }
        before = now;
        valueBefore = value;
    }
    return Furthest;
}

Vec3 BodyShape::Settle(Field field, Vec3 p, float thickness) const {
    // Where the field rises by one per millimetre, each round leaves a tenth of the error; the
    // damping avoids overshooting where it is steeper.
    for (int i = 0; i < 6; i++) p -= Normal(field, p) * (((this->*field)(p)-thickness) * 0.9f);
    return p;
}

Vec3 BodyShape::Normal(Field field, Vec3 p) const {
    constexpr float Near = 3;
    Vec3 rise(0);
    // Four samples do instead of six. The corners add up to zero, so the field's value cancels and
    // its slope remains: a rise of 1 along y gives (0, 12, 0) before normalising.
    for (const Vec3& corner : {Vec3(1, 1, 1), Vec3(1, -1, -1), Vec3(-1, 1, -1), Vec3(-1, -1, 1)})  // a tetrahedron
        rise += corner * (this->*field)(p + corner * Near);
    return engine::Normalised(rise);
}

}  // namespace content
