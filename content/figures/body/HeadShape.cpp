/*
 * Describes the surface of a head as numbers that the builders sample. Smooth gives a plain skull
 * from a table of slices, and Relief adds the hills and hollows of the face. Point combines the
 * two for the vertices of the skin grid, then bends lips and eyelids into place. Front gives the
 * depth of the face at a free spot, while Skull gives the outline without relief, for hair.
 * Results are in the head's own space until InFigure moves them into the figure. The traits in Has
 * shift widths, heights and hills throughout, so calls agree only while those stay unchanged.
 */
#include "content/figures/body/HeadShape.h"

#include <algorithm>

#include "content/figures/Shaping.h"

namespace content {
namespace {

struct Slice {
    // A slice is not flat: its height runs from Front over Side to Back, and Ahead and Behind are
    // its foremost and rearmost depth.
    float Front, Side, Back;  // heights
    float HalfWidth, Ahead, Behind;
    float Roundness;  // 2 is an ellipse
};
// From below upward, and other code relies on the row numbers: ColumnX, LipHeight and
// HeadBuilder::SurfaceOf name rows directly. The first rows run under the chin, so their front
// heights fall to -112 before they rise.
constexpr Slice Table[HeadShape::Slices] = {
    {-94, -84, -70, 46, 34, -54, 2.0f},       {-108, -88, -62, 50, 60, -64, 2.0f},
    {-112, -83, -52, 57, 77, -75, 1.95f},     {-101, -73, -41, 62, 85, -84, 2.0f},
    {-88, -63, -30, 65, 86, -90, 2.05f},      {-79, -55, -22, 67, 87, -93, 2.1f},
    {-73, -48, -15, 68.5f, 87.5f, -95, 2.1f}, {-67, -41, -9, 69.5f, 87.5f, -96, 2.15f},
    {-62, -35, -4, 70.5f, 87.5f, -97, 2.15f}, {-57, -29, 1, 71, 87.5f, -97.5f, 2.2f},
    {-47, -22, 6, 72, 87, -98, 2.25f},        {-37, -15, 11, 73, 86.5f, -98, 2.3f},
    {-25, -8, 16, 73.5f, 86, -98, 2.35f},     {-13, -2, 21, 74, 86, -98, 2.4f},
    {0, 4, 26, 74.5f, 87, -97.5f, 2.4f},      {12, 10, 31, 75, 88.5f, -97, 2.4f},
    {20, 18, 37, 75.5f, 89.5f, -95, 2.4f},    {30, 27, 44, 75, 89, -92, 2.35f},
    {46, 44, 56, 71.5f, 84, -86, 2.3f},       {63, 61, 68, 64, 74, -77, 2.2f},
    {79, 78, 80, 51, 56, -62, 2.1f},          {91, 91, 91, 32, 33, -41, 2.0f},
};
// Hair.cpp repeats this axis as a plain 6 in its angles and normals, so both have to change
// together.
constexpr float Middle = -6;  // of the slices, forward
constexpr float Crown = 99;
// The eye spans 14.8 to 53, which are also entries in the Eyes row of ColumnX; moving one without
// the other parts the lids from their corners.
constexpr float EyeFrom = 14.8f, EyeLength = 38.2f;

/// A soft hill or hollow in the face: middle, radii, height.
struct Feature {
    Vec2 At, Radii;
    float Height;
};

}  // namespace

float HeadShape::ColumnX(int slice, int column) {
    // The columns run through the corners of the eyes, the wings of the nose and the mouth.
    static constexpr float Eyes[] = {0, 6.2f, 11, 14.8f, 19.6f, 26.6f, 34, 41.6f, 48.2f, 53};
    static constexpr float Nose[] = {0, 4.2f, 8.6f, 13.6f, 20, 27, 34, 41, 47, 52};
    static constexpr float Mouth[] = {0, 5, 10, 15, 20.5f, 26, 33, 40, 47, 53};
    static constexpr float Elsewhere[] = {0, 7, 13.5f, 19.5f, 25, 31, 37, 43, 49, 55};
    // Columns further round have no entry of their own. Smooth replaces the x of the side columns
    // anyway, so the cap merely keeps the index in range.
    const int c = std::min(column, 9);
    if (slice <= 3) return Elsewhere[c] * 0.92f;
    if (slice <= 9) return Mouth[c];
    if (slice <= 12) return Nose[c];
    if (slice <= 16) return Eyes[c];
    return Elsewhere[c] * Table[slice].HalfWidth / 75;
}

// A factor on the half width that acts most strongly towards the chin: Fat at 1 adds 3 percent
// high up and 20 at the bottom.
float HeadShape::WidthAt(float y) const {
    const float low = Rising(-20, -95, y);
    return 1 - Has.Female * (0.025f + 0.085f * low) + Has.Fat * (0.03f + 0.17f * low) + Has.Jaw * 0.07f * low;
}

float HeadShape::Relief(float x, float y) const {
    const float f = Has.Female;
    const Feature features[] = {
        {{32, 1}, {16, 11}, -7.5f},                            // eye sockets
        {{27, 20}, {19, 7}, 3.6f - 3 * f + 1.5f * Has.Brows},  // brow ridge
        {{0, 18}, {10, 9}, 1.5f - 1.2f * f},
        {{44, -22}, {15, 12}, 3.2f + 1.5f * Has.Cheekbones + f},           // cheekbones
        {{46, -50}, {14, 16}, -2.2f + 7.2f * Has.Fat},                     // cheeks
        {{0, -68}, {25, 17}, 4.5f},                                        // muzzle
        {{0, -103}, {15, 10}, 5.5f - 1.5f * f + 1.5f * Has.Jaw},           // chin
        {{0, -87}, {15, 5}, -3},                                           // below the lip
        {{0, -53}, {4.5f, 6}, -1.6f},                                      // groove under the nose
        {{11 - 1.2f * f + 1.2f * Has.Nose, -41}, {4.8f, 5.2f}, 8.5f - f},  // nostrils
        {{0, -62}, {17, 3.6f}, 2.6f + 1.2f * f + 1.5f * Has.Lips},
        {{0, -73}, {15, 4.2f}, 3.6f + 1.2f * f + 1.5f * Has.Lips},
        {{0, -67.2f}, {22, 1.6f}, -1.6f},       // where the lips meet
        {{34, -14}, {12, 5}, 1.8f * Has.Age},   // bags under the eyes
        {{34, -58}, {7, 16}, -2.2f * Has.Age},  // folds beside the mouth
        {{40, -86}, {13, 12}, 3 * Has.Age},     // jowls
    };
    // Makes both halves equal, and is needed below too: a negative base with the exponent 2.6 has
    // no real result.
    x = std::abs(x);
    float height = 0;
    for (const Feature& a : features)
        height += a.Height * Bell((x - a.At.x) / a.Radii.x) * Bell((y - a.At.y) / a.Radii.y);

    // The bridge of the nose grows downward and ends above the lip.
    const float down = std::clamp((12 - y) / 48, 0.f, 1.25f);
    // Rises to 23 at the tip, where both branches meet, and then drops to nothing above the lip.
    // At y = -12, down is 0.5 and the bridge stands 11.4 mm.
    float bridge = down < 1 ? 3 + 20 * std::pow(down, 1.25f) : 23 * std::max(0.f, 1 - (down - 1) / 0.215f);
    bridge *= Rising(13, 2, y) * (1 - 0.1f * f);
    if (down < 1.02f) bridge += 4 * Has.Nose * Rising(0.3f, 1, down);
    const float width = 5.4f + 3.4f * down * down - 0.7f * f + 0.8f * Has.Nose;
    return height + bridge * std::exp(-std::pow(x / width, 2.6f));
}

Vec3 HeadShape::Smooth(int slice, int column, float x) const {
    const Slice& s = Table[slice];
    const float halfWidth = s.HalfWidth * WidthAt((s.Side + s.Front) / 2);
    // Behind the side, columns follow a quarter ellipse in steps of 30 degrees. It begins at depth
    // Middle, where the curve of the front ends, so the two join.
    if (column > Side) {
        const float angle = engine::Radians(30.f * (column - Side)), back = (column - Side) / 3.f;
        return {halfWidth * std::cos(angle), s.Side + (s.Back - s.Side) * back * back * (3 - 2 * back),
                Middle - (Middle - s.Behind) * std::sin(angle)};
    }
    // The limits of 0.84, 0.92 and 1 keep the columns in order on narrow heads, where a fixed x
    // could overtake the side.
    const float across = column == Side       ? halfWidth
                         : column == Side - 1 ? halfWidth * 0.92f
                                              : std::min(x, halfWidth * 0.84f);
    const float share = across / halfWidth, roundness = s.Roundness + 0.25f * Has.Fat;
    // A superellipse: with roundness 2 and a share of 0.6, the depth is 0.8 of the full one.
    // Larger values make the face flatter in front and squarer at the sides.
    return {across, s.Front + (s.Side - s.Front) * Rising(0.37f, 1, share),
            Middle + (s.Ahead - Middle) * std::pow(std::max(0.f, 1 - std::pow(share, roundness)), 1 / roundness)};
}

float HeadShape::LipHeight(int slice, int column, float smooth) const {
    // One entry for each column up to the corner of the mouth. The upper lip dips at the middle,
    // 0.8 against 1 beside it, which makes its bow.
    static constexpr float Upper[] = {0.8f, 1, 0.93f, 0.76f, 0.55f, 0.32f},
                           Lower[] = {1, 0.98f, 0.9f, 0.75f, 0.52f, 0.24f};
    if (column > MouthColumns + 2) return smooth;
    // Takes the height at the corner and blends it away over two columns; the call goes just one
    // level deep.
    if (column > MouthColumns)  // the lips fade into the cheek
        return std::lerp(LipHeight(slice, MouthColumns, smooth), smooth, column == MouthColumns + 1 ? 0.5f : 0.85f);
    const float full = 1 + 0.22f * Has.Lips + 0.12f * Has.Female;
    switch (slice) {
        case 9: return MouthHeight + 8.2f * Upper[column] * full;  // edge of the upper lip
        case 8: return MouthHeight + 4.4f * Upper[column] * full;  // its crest
        case 6: return MouthHeight - 5.4f * Lower[column] * full;
        case 5: return MouthHeight - 10.2f * Lower[column] * full;
        case 4: return MouthHeight - 10.2f * Lower[column] * full - 8.5f;
        default: return smooth;
    }
}

Vec3 HeadShape::Point(int slice, int column) const {
    Vec3 p = Smooth(slice, column, ColumnX(slice, column));
    p.y = LipHeight(slice, column, p.y);
    // Relief has to come after LipHeight, because it is looked up at the final height of the
    // vertex.
    if (column < Side) p.z += Relief(p.x, p.y);

    const bool beforeEye =
        column >= InnerCorner && column <= OuterCorner && slice >= EyeSlice - 1 && slice <= EyeSlice + 2;
    // The eye slice itself is left alone: PlaceLids takes just the x from here and sets height and
    // depth itself.
    if (!beforeEye || slice == EyeSlice) return p;
    const float share = AlongEye(p.x);  // the skin round the eye lies half on the ball
    struct Fold {
        float Height, Follows, Over;
    };
    const Fold fold = slice == EyeSlice - 1   ? Fold{LowerLid(share) - 6, 0.55f, 1}
                      : slice == EyeSlice + 1 ? Fold{UpperLid(share) + 4.6f - 2 * std::abs(share - 0.5f), 0.75f, 2.4f}
                                              : Fold{std::max(p.y, UpperLid(share) + 9.5f), 0.25f, 1};
    p.y = fold.Height;
    // The height has changed, so the depth must be taken anew from the face at that spot.
    p.z = Front(p.x, p.y);
    const float onBall = OnEyeball(p.x, p.y, fold.Over),
                follows = fold.Follows * (0.4f + 0.6f * Rising(0, 0.16f, share));
    // OnEyeball returns the depth of the centre beside the ball, so this test leaves such points
    // alone. Elsewhere the skin leans towards the ball: from 90 to 86.7 if the ball is at 84 and
    // follows is 0.55. The maximum keeps it at least 0.7 mm outside.
    if (onBall > EyeCentre.z + 2) p.z = std::max(std::lerp(p.z, onBall, follows), OnEyeball(p.x, p.y, 0.7f));
    return p;
}

float HeadShape::Front(float x, float y) const {
    // For heights above -108 the search passes the slices under the chin: -100 ends between rows 3
    // and 4, at -101 and -88. The bound leaves a row above for the blend.
    int below = 0;
    while (below < Slices - 2 && Table[below + 1].Front < y) below++;
    const float share = engine::InverseLerp(Table[below].Front, Table[below + 1].Front, y);
    // Any column before the side ones will do, since Smooth then uses the x it is given.
    constexpr int AnyFrontColumn = 5;
    x = std::abs(x);
    return std::lerp(Smooth(below, AnyFrontColumn, x).z, Smooth(below + 1, AnyFrontColumn, x).z, share) + Relief(x, y);
}

Vec3 HeadShape::Skull(float angle, float y) const {
    const float aside = std::abs(std::sin(engine::Radians(angle))), ahead = std::cos(engine::Radians(angle));
    Vec3 below(0);
    for (int i = 0; i < Slices; i++) {
        const Slice& s = Table[i];
        const float halfWidth = s.HalfWidth * WidthAt((s.Side + s.Front) / 2);
        const float depth = ahead > 0 ? s.Ahead - Middle : Middle - s.Behind, roundness = ahead > 0 ? s.Roundness : 2;
        // The distance from the axis to the outline in this direction, solved from the
        // superellipse. Straight ahead it is simply the depth: 93 for the slice at height 0, which
        // ends at z = 87.
        const float way = std::pow(
            std::pow(aside / halfWidth, roundness) + std::pow(std::abs(ahead) / depth, roundness), -1 / roundness);
        const float back = (std::abs(angle) - 90) / 90;
        const float height = ahead >= 0 ? s.Front + (s.Side - s.Front) * Rising(0.37f, 1, aside * way / halfWidth)
                                        : s.Side + (s.Back - s.Side) * back * back * (3 - 2 * back);
        const Vec3 p(aside * way, height, Middle + ahead * way);
        if (i == Slices - 1 && y > height) {  // the dome above the last slice
            // Rounds off the top above the last slice: at height 97 the outline is half as wide as
            // at 91. Above the crown it shrinks to a point.
            const float narrower = std::sqrt(std::max(0.f, (Crown - y) / (Crown - height)));
            return {p.x * narrower, y, Middle + (p.z - Middle) * narrower};
        }
        if (height >= y) {
            // Below the lowest slice its outline is kept. Where slices nearly touch or fall,
            // blending would divide by almost nothing, so this slice is used as it is.
            if (i == 0 || height <= below.y + 0.01f) return {p.x, y, p.z};
            return engine::Lerp(below, p, (y - below.y) / (height - below.y));
        }
        below = p;
    }
    return below;
}

Vec3 HeadShape::InFigure(Vec3 p) const {
    constexpr float Nose = -15;  // what lies below is shorter in young faces
    // Shortens the lower face without a step at the nose: with Length 0, a height of -115 becomes
    // -107. A point must pass through here just once.
    if (p.y < Nose) p.y = Nose + (p.y - Nose) * (0.92f + 0.07f * Has.Length);
    return p + Vec3(0, 1686, 12);
}

float HeadShape::AlongEye(float x) { return (x - EyeFrom) / EyeLength; }

float HeadShape::UpperLid(float share) const {
    // Keeps the sine above zero; at a share of 1 rounding could make it negative, and the power
    // would then be undefined.
    share = std::clamp(share, 0.0001f, 0.9999f);
    const float open = 9.8f + 1.2f * Has.Eyes + 1.5f * Has.Female;
    // The exponent moves the highest point towards the nose, to a share of 0.45, whereas the lower
    // lid is deepest at 0.54. The outer corner lies 3.5 mm above the inner one.
    return -1.5f + 3.5f * share + open * std::pow(std::sin(engine::Pi * std::pow(share, 0.88f)), 0.75f);
}

float HeadShape::LowerLid(float share) const {
    share = std::clamp(share, 0.0001f, 0.9999f);
    const float open = 7.6f + 0.8f * Has.Eyes + 0.4f * Has.Female;
    return -1.5f + 3.5f * share - open * std::pow(std::sin(engine::Pi * std::pow(share, 1.12f)), 0.8f);
}

float HeadShape::OnEyeball(float x, float y, float over) const {
    const float aside = std::abs(x) - EyeCentre.x, up = y - EyeCentre.y, radius = EyeRadius + 0.8f + over;
    // The front of a sphere, with x taken as positive so that it holds for both eyes. Beside the
    // ball the root is cut to 0 and the depth of the centre comes back.
    return EyeCentre.z + std::sqrt(std::max(radius * radius - aside * aside - up * up, 0.f));
}

}  // namespace content
