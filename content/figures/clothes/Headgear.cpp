/*
 * Builds glasses, hats and a face cloth out of rings of vertices that are joined into strips of
 * faces. Build adds a surface for the colour, picks the routine for the kind and hands it the
 * index of that surface. The routines take points from the head's shape, move them outward and
 * pass them through Add, which places them in the figure and binds them to the head bone. Detail
 * has to be set before Build, though only the glasses ask for it.
 */
#include "content/figures/clothes/Headgear.h"

#include <algorithm>

#include "content/figures/Shaping.h"

namespace content {

void HeadgearBuilder::Build(const Headgear& gear) {
    const bool hard = gear.Is == Headgear::Glasses || gear.Is == Headgear::Helmet;
    const int surface = _model.AddSurface({gear.Colour, hard ? Finish::Leather : Finish::Cloth});
    switch (gear.Is) {
        case Headgear::Glasses: return BuildGlasses(surface);
        // The peak starts 3 above and below height 50, so it straddles the front edge of the bowl
        // at 52.
        case Headgear::Cap: BuildBowl({52, 40, 14, 11, 16}, surface); return BuildPeak(surface);
        case Headgear::Beanie: return BuildBowl({44, 22, -18, 12, 22}, surface);
        case Headgear::Helmet: return BuildBowl({44, -8, -34, 22, 26}, surface);
        case Headgear::Bandana: return BuildBandana(surface);
    }
}

void HeadgearBuilder::BuildGlasses(int surface) {
    if (Detail == Detail::Far) return;
    constexpr int Sides = 12;
    const float nose = _head.Front(20, 4) + 9;
    // Mirror copies what was added after these two counts, so they must be taken before the first
    // vertex of the right half.
    const size_t vertices = _model.Vertices.size(), faces = _model.Faces.size();
    struct Loop {
        float Size, Ahead;
    };
    // Front edge, wider outer edge, back edge: a rim with a three-sided section. Its inner side is
    // closed by joining the last loop to the first.
    static constexpr Loop Rim[] = {{1, 1.5f}, {1.12f, 0}, {1, -2}};
    Ring first, last;
    for (const Loop& loop : Rim) {
        Ring ring;
        for (int i = 0; i < Sides; i++) {
            const float angle = engine::Radians(360.f * i / Sides);
            const float x = 33 + 22 * Boxy(std::cos(angle), 0.7f) * loop.Size,
                        y = -1 + 17 * Boxy(std::sin(angle), 0.7f) * loop.Size;
            // Beyond x = 20 the rim bends back with the face, by the square of the distance: 2.25
            // at x = 39, 9 at x = 58.
            const float around = std::max(0.f, x - 20) / 38;
            ring.push_back(Add({x, y, nose + loop.Ahead - 9 * around * around}));
        }
        if (last.empty())
            first = ring;
        else
            _model.Join(last, ring, surface);
        last = ring;
    }
    _model.Join(last, first, surface);
    // This is half of the bridge; it ends at x = 0, where its mirror image meets it. The second
    // bar runs from the outer rim back along the side of the head.
    BuildBar({0, 4, nose + 1}, {12, 4, nose}, 1.6f, surface);
    BuildBar({56, 5, nose - 8}, {77, 3, -8}, 1.5f, surface);
    _model.Mirror(vertices, faces);
}

void HeadgearBuilder::BuildBar(Vec3 from, Vec3 to, float thickness, int surface) {
    Ring a, b;
    // The section lies in the plane of y and z, so a bar needs some extent along x or it would be
    // flat. Its ends stay open.
    for (const Vec3& out : {Vec3(0, 1, 0), Vec3(0, 0, 1), Vec3(0, -1, 0), Vec3(0, 0, -1)}) {
        a.push_back(Add(from + out * thickness));
        b.push_back(Add(to + out * thickness));
    }
    _model.Join(a, b, surface);
}

void HeadgearBuilder::BuildBowl(const Bowl& bowl, int surface) {
    constexpr int Columns = 24, Rows = 6;
    constexpr float Crown = 98;
    Ring last;
    for (int row = -1; row < Rows; row++) {  // the first row is the inner edge
        Ring ring;
        for (int i = 0; i < Columns; i++) {
            // 0 is in front and ±180 behind; `ahead` runs from 1 to -1 accordingly.
            const float angle = 360.f * i / Columns - 180, ahead = std::cos(engine::Radians(angle));
            // Squaring makes the edge pass smoothly through Side at ±90 degrees. For the cap, 45
            // degrees gives halfway between 40 and 52, which is 46.
            const float edge = std::lerp(bowl.Side, ahead > 0 ? bowl.Front : bowl.Back, ahead * ahead);
            // The inner edge shares its height with row 0. The sine sets the rows closer together
            // near the crown, and the last one stays short of it (share 5/6 gives 0.97 of the
            // way), so Close has a ring left to fill.
            const float share = std::max(row, 0) / float(Rows),
                        height = edge + (Crown - edge) * std::sin(share * 0.5f * engine::Pi);
            Vec3 skull = _head.Skull(angle, height);
            // Negative angles are the left side, so x is turned over there.
            if (angle < 0) skull.x = -skull.x;
            // The normal of an ellipsoid around (0, 15, -6) with half axes 75, 90 and 92. The
            // limit of -10 keeps low edges, such as the helmet's at -34, from being pushed
            // downward instead of outward.
            const Vec3 out = engine::Normalised(
                Vec3(skull.x / (75 * 75.f), std::max(height - 15, -10.f) / (90 * 90.f), (skull.z + 6) / (92 * 92.f)));
            ring.push_back(Add(skull + out * (row < 0 ? 1.f : std::lerp(bowl.Thickness, bowl.Top, share))));
        }
        if (!last.empty()) _model.Join(last, ring, surface);
        last = ring;
    }
    _model.Close(last, _head.InFigure({0, Crown + bowl.Top, -5}), surface);
}

void HeadgearBuilder::BuildPeak(int surface) {
    constexpr int Points = 8;
    Ring inner, upper, lower;
    for (int i = 0; i <= Points; i++) {
        const float angle = std::lerp(-58.f, 58.f, float(i) / Points), across = engine::Radians(angle);
        Vec3 skull = _head.Skull(angle, 50);
        if (angle < 0) skull.x = -skull.x;
        const Vec3 edge = skull + Vec3(std::sin(across), 0, std::cos(across)) * 9.f;
        // The peak juts out 62 in the middle and only about 3 at 58 degrees, where the cosine is
        // taken of 87, so it runs out into the cap at both sides.
        const Vec3 tip = edge + Vec3(0, -9, 62 * std::cos(across * 1.5f));
        inner.push_back(Add(edge + Vec3(0, 3, 0)));
        upper.push_back(Add(tip));
        lower.push_back(Add(edge - Vec3(0, 3, 0)));
    }
    // An open strip: the peak must not be joined across the head from its last point to its first.
    _model.Join(inner, upper, surface, false);
    _model.Join(upper, lower, surface, false);
}

void HeadgearBuilder::BuildBandana(int surface) {
    constexpr int Columns = 16;
    struct Row {
        float Height, Lift;
    };
    // The first two rows lie almost at one height with lifts 2 and 5, which gives the upper edge
    // its thickness. The last row draws in again below the chin.
    static constexpr Row Rows[] = {{-24, 2}, {-26, 5}, {-52, 9}, {-84, 8}, {-112, 3}};
    Ring last;
    for (const Row& row : Rows) {
        Ring ring;
        for (int i = 0; i <= Columns; i++) {
            const float angle = std::lerp(-115.f, 115.f, float(i) / Columns), across = engine::Radians(angle);
            Vec3 skull = _head.Skull(angle, row.Height);
            if (angle < 0) skull.x = -skull.x;
            // Extra room for the nose, centred on the middle of the face at height -36 and fading
            // to the sides, above and below.
            const float nose = 16 * Bell(angle / 16) * Bell((row.Height + 36) / 22);
            ring.push_back(Add(skull + Vec3(std::sin(across), 0, std::cos(across)) * (row.Lift + nose)));
        }
        if (!last.empty()) _model.Join(last, ring, surface, false);
        last = ring;
    }
}

}  // namespace content
