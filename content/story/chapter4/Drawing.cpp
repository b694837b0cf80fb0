/*
 * Draws chalk figures onto solids and puts them, with a blanket, into the world. The figures share
 * one coordinate frame, in metres from the foot of the stone, so that hands meet across the
 * separate draw functions. PutStone draws straight onto a rock; OnWall and PutOnGrave go through
 * OnlyChalk, which draws on a temporary box and keeps nothing but the marks. Strokes pass through
 * Chalked, which mirrors x and scales the width, while filled shapes go to the solid directly and
 * must be mirrored by hand.
 */
#include "content/story/chapter4/Drawing.h"

#include "content/foes/Kit.h"
#include "content/places/Places.h"
#include "content/story/cast/Cast.h"

namespace content::drawing {

using namespace modelling;

// Turns Forward by the compass degrees about the vertical, so `metres` is measured level and `up`
// is added apart from it.
Vec3 Beside(Vec3 place, float compass, float metres, float up) {
    return place + engine::FromEuler(0, compass, 0) * engine::Forward * metres + engine::Up * up;
}

namespace {

constexpr Ink Chalk{0xF2EFE6}, Flower{0xF1B81E}, Petal{0xD81B72, modelling::Finish::Coat}, Rock{0x8F8676};

using Line = std::vector<Vec2>;

/// A child's hand: never quite round, and it doesn't meet its beginning.
Line Round(Vec2 middle, float radius) {
    Line line;
    for (int i = 0; i <= 13; ++i) {
        // Each step is 1/12.6 of a turn, so the 13 steps make about 371 degrees and run past the
        // beginning. The radius varies by up to 7 percent, and the last point lies nearly 7
        // percent further in than the first, which leaves the ends apart.
        const float angle = float(i) * FullTurn / 12.6f + 0.6f, wobbles = 1 + 0.07f * std::sin(float(i) * 2.3f);
        line.push_back(middle + Vec2(std::cos(angle), std::sin(angle)) * radius * wobbles);
    }
    return line;
}

/// As one sees it from before the stone: x counts to the right.
struct Chalked {
    Solid& On;
    float Bold = 1;
    void operator()(Line line, float width = 0.013f, Ink ink = Chalk) const {
        // The front face looks along +z, where the viewer's right is -x. The line is a copy, so
        // the caller's points stay as they were.
        for (Vec2& point : line) point.x *= -1;
        foes::AddCrack(On, Side::Front, line, width * Bold, ink, 0.004f);
    }
};

/// Long, with a pony tail, rubbed yellow.
void DrawHer(Solid& on, float bold = 1) {
    const Chalked draw{on, bold};
    for (int i = 0; i < 9; ++i) {
        // The strokes climb from 0.23 to 0.42 while their half width shrinks from 0.085 to 0.037,
        // which makes a dress. At 0.030 they are wider than the step of 0.024, so neighbours
        // overlap; every third is darker.
        const float y = 0.23f + 0.024f * float(i), half = 0.085f - 0.006f * float(i);
        draw({{-0.30f - half, y}, {-0.30f + half, y + 0.028f}}, 0.030f, i % 3 ? Flower : Flower.Shade(0.85f));
    }
    draw(Round({-0.30f, 0.515f}, 0.048f));
    draw({{-0.34f, 0.54f}, {-0.40f, 0.52f}, {-0.42f, 0.44f}});
    draw({{-0.33f, 0.22f}, {-0.335f, 0.10f}, {-0.36f, 0.10f}}),
        draw({{-0.27f, 0.22f}, {-0.265f, 0.10f}, {-0.24f, 0.10f}});
    draw({{-0.36f, 0.42f}, {-0.44f, 0.31f}}), draw({{-0.24f, 0.42f}, {-0.10f, 0.27f}, {-0.02f, 0.235f}});
    draw({{-0.315f, 0.52f}, {-0.312f, 0.51f}}, 0.014f), draw({{-0.285f, 0.52f}, {-0.288f, 0.51f}}, 0.014f);
    draw({{-0.32f, 0.495f}, {-0.30f, 0.487f}, {-0.28f, 0.497f}}, 0.008f);
}

/// At her hand.
void DrawHim(Solid& on, float bold = 1) {
    const Chalked draw{on, bold};
    draw(Round({0.02f, 0.245f}, 0.036f), 0.011f);
    draw({{0.01f, 0.205f}, {0.005f, 0.14f}, {-0.005f, 0.10f}}),
        draw({{0.03f, 0.205f}, {0.035f, 0.14f}, {0.045f, 0.10f}});
    // His hands must fit the other figures: one ends at (-0.02, 0.225), just under hers at (-0.02,
    // 0.235), the other at (0.075, 0.17), beside the one that DrawVyrn puts at (0.085, 0.185).
    draw({{0, 0.18f}, {-0.02f, 0.225f}}, 0.010f), draw({{0.035f, 0.18f}, {0.075f, 0.17f}}, 0.010f);
    draw({{0.008f, 0.25f}, {0.008f, 0.243f}}, 0.012f), draw({{0.034f, 0.25f}, {0.034f, 0.243f}}, 0.012f);
}

/// Above both. His cape is a petal.
void DrawGiant(Solid& on, float bold = 1) {
    const Chalked draw{on, bold};
    Line petal;
    for (int i = 0; i < 14; ++i) {
        const float angle = float(i) * FullTurn / 14, down = std::sin(angle),
                    wide = std::cos(angle) * (0.07f - 0.02f * down);
        // Goes to Decal and not through Chalked, so x is already mirrored: -0.36 is seen at 0.36,
        // on the same side as the giant's body at 0.28.
        petal.push_back({-0.36f - wide + 0.045f * down, 0.565f + 0.165f * down});
    }
    on.Decal(Side::Front, petal, Petal, 0.003f);
    draw(Round({0.27f, 0.90f}, 0.135f), 0.017f);
    for (const float x : {0.21f, 0.33f}) draw(Round({x, 0.945f}, 0.022f), 0.010f);
    draw({{0.17f, 1.00f}, {0.235f, 0.975f}}), draw({{0.37f, 1.00f}, {0.305f, 0.975f}});
    Line teeth{{0.165f, 0.885f}};
    // Eight teeth as one zigzag: down to about 0.81, up to 0.882 half a step further on. The
    // remainder by 3 makes their lengths uneven.
    for (int i = 0; i < 8; ++i) {
        const float x = 0.175f + 0.025f * float(i);
        teeth.push_back({x, 0.81f + 0.006f * float(i % 3)}), teeth.push_back({x + 0.0125f, 0.882f});
    }
    draw(teeth, 0.011f), draw({{0.16f, 0.888f}, {0.27f, 0.893f}, {0.38f, 0.887f}}, 0.011f);
    draw({{0.27f, 0.765f}, {0.30f, 0.60f}, {0.28f, 0.47f}}, 0.018f);
    draw({{0.28f, 0.70f}, {0.10f, 0.74f}, {0.04f, 0.84f}}, 0.017f),
        draw({{0.29f, 0.70f}, {0.50f, 0.78f}, {0.56f, 0.90f}}, 0.017f);
    // The same points at which the two arms above end; move them together, or the fingers come
    // off.
    for (const Vec2& hand : {Vec2(0.04f, 0.84f), Vec2(0.56f, 0.90f)})
        for (const float side : {-1.f, 0.f, 1.f}) draw({hand, hand + Vec2(0.035f * side, 0.05f)}, 0.011f);
    draw({{0.28f, 0.48f}, {0.20f, 0.35f}, {0.16f, 0.35f}}, 0.017f),
        draw({{0.28f, 0.48f}, {0.37f, 0.36f}, {0.42f, 0.365f}}, 0.017f);
}

/// As one draws somebody who has lain down: no larger than her, and he has brought something.
void DrawVyrn(Solid& on, float bold) {
    const Chalked draw{on, bold};
    // Mirrored by hand like the petal in DrawGiant: it is seen from 0.30 to 0.46, behind his
    // shoulder.
    on.Decal(Side::Front, {{-0.36f, 0.52f}, {-0.30f, 0.53f}, {-0.35f, 0.24f}, {-0.46f, 0.20f}}, Petal, 0.003f);
    draw(Round({0.27f, 0.595f}, 0.058f));
    draw({{0.250f, 0.61f}, {0.252f, 0.60f}}, 0.014f), draw({{0.288f, 0.61f}, {0.290f, 0.60f}}, 0.014f);
    draw({{0.240f, 0.578f}, {0.256f, 0.566f}, {0.284f, 0.566f}, {0.302f, 0.580f}}, 0.009f);
    draw({{0.27f, 0.535f}, {0.275f, 0.42f}, {0.27f, 0.31f}}, 0.015f);
    draw({{0.27f, 0.49f}, {0.17f, 0.35f}, {0.085f, 0.185f}}), draw({{0.27f, 0.49f}, {0.37f, 0.43f}, {0.41f, 0.50f}});
    draw({{0.27f, 0.31f}, {0.235f, 0.10f}, {0.20f, 0.10f}}), draw({{0.27f, 0.31f}, {0.31f, 0.10f}, {0.345f, 0.10f}});
    draw({{0.385f, 0.565f}, {0.41f, 0.485f}, {0.435f, 0.565f}}, 0.009f), draw(Round({0.41f, 0.59f}, 0.026f), 0.014f);
}

}  // namespace

Ref<SceneObject> PutStone(const Ref<SceneObject>& parent) {
    // The first six points share z = 0.30, which gives the flat front that the drawing needs. The
    // base lies 0.1 below the origin, which is set on the ground point Stone.
    Solid slab = Hull({{-0.78f, -0.1f, 0.30f},
                       {0.84f, -0.1f, 0.30f},
                       {-0.72f, 0.70f, 0.30f},
                       {-0.38f, 1.12f, 0.30f},
                       {0.62f, 1.20f, 0.30f},
                       {0.82f, 0.94f, 0.30f},
                       {-0.86f, -0.1f, -0.3f},
                       {0.92f, -0.1f, -0.34f},
                       {-0.66f, 0.86f, -0.26f},
                       {0.52f, 1.08f, -0.28f}},
                      Rock);
    DrawHer(slab), DrawHim(slab), DrawGiant(slab);
    Model stone;
    stone += slab;
    const Ref<SceneObject> object = cast::Put("drawing", stone, parent);
    object->SetPose({Stone, engine::FromEuler(0, Looks, 0)});
    return object;
}

/// A piece of wall on which one draws, and then it is taken away.
template <class Draw>
static Solid OnlyChalk(Draw draw) {
    // Its front lies at z = 0, so the chalk that remains does too, and callers place it by the
    // surface of their wall. It must be large enough for the whole drawing: the giant's head
    // reaches about 1.04 of the 1.2 metres.
    Solid chalk = Box({-0.9f, 0, -0.1f}, {0.9f, 1.2f, 0}, Rock);
    draw(chalk);
    // Whatever `draw` adds must be marked as a decal, or it goes away with the box.
    std::erase_if(chalk.Faces, [](const Solid::Face& face) { return !face.IsDecal; });
    return chalk;
}

Solid OnWall() {
    constexpr float Bold = 1.7f;  // one sees it from the other side of a room
    return OnlyChalk([](Solid& wall) { DrawHer(wall, Bold), DrawHim(wall, Bold), DrawGiant(wall, Bold); });
}

Ref<SceneObject> PutOnGrave(const Ref<SceneObject>& parent) {
    // The two stand on both sides of his sign, the small one below it. The stone is `Face` thick, from its middle.
    constexpr float Size = 1.55f, Low = 0.12f, Middle = 0.02f, Face = 0.175f, Bold = 1.5f;
    Solid chalk = OnlyChalk([](Solid& stone) { DrawHer(stone, Bold), DrawHim(stone, Bold), DrawVyrn(stone, Bold); });
    Model drawing;
    drawing += chalk.At(Middle, 0, 0).Scale(Size);
    const Ref<SceneObject> object = cast::Put("three people", drawing, parent);
    // The gravestone's middle is at -3.3, so the chalk comes to -3.475, on its face; half a turn
    // makes it look out from there. The place "graveyard" must exist, as the result is used
    // unchecked.
    const Vec3 foot = FindPlace("graveyard")->At + Vec3(0, 4.5f + Low, -3.3f - Face);
    object->SetPose({foot, engine::FromEuler(0, 180, 0)});
    return object;
}

Ref<SceneObject> PutBlanket(const Ref<SceneObject>& parent) {
    constexpr Ink Wool{0x7FB8B0}, Stripe{0xF0E9DA}, Inside{0x5E918B}, Waffle{0xC98A45};
    constexpr int Columns = 22, Rows = 16;
    constexpr float Wide = 1.15f, Long = 0.85f;
    // Gives a corner of the cloth from its column and row. Neighbouring faces ask for the same
    // corners and get the same points, so the cloth has no gaps.
    const auto at = [](int column, int row) {
        const float x = float(column) / Columns - 0.5f, z = float(row) / Rows - 0.5f;
        // The two waves reach 0.04 down and the offset is only 0.03, so without the lower limit of
        // 0.006 below some folds would dip under the ground. `drawn` shortens the cloth by up to
        // 16 percent, unevenly along its width.
        const float folds = 0.022f * std::sin(x * 19 + z * 7) + 0.018f * std::sin(z * 23 - x * 5) + 0.03f,
                    drawn = 1 - 0.16f * std::abs(std::sin(x * 5 + 1));
        // A dent 0.03 deep in the middle that fades fast: at 0.3 from it, in shares of the cloth,
        // a tenth is left.
        const float sat = std::exp(-(x * x + z * z) * 26) * 0.03f;  // somebody sat here
        return Vec3(x * Wide, std::max(folds - sat, 0.006f), z * Long * drawn);
    };
    Solid cloth;
    for (int row = 0; row < Rows; ++row)
        for (int column = 0; column < Columns; ++column)
            cloth.Faces.push_back({{at(column, row), at(column, row + 1), at(column + 1, row + 1), at(column + 1, row)},
                                   column % 5 == 2 ? Stripe : Wool,
                                   70});
    // All faces are wound the same way, so the first one tells whether the whole cloth looks down.
    // This comes before Lined, which builds on these faces.
    if (cloth.Faces[0].Normal().y < 0) cloth.Flip();
    Model things;
    things += cloth.Lined(Inside);
    // The outline climbs the outside to 0.055 and comes back down inside to 0.012, so the cone is
    // hollow. At 78 degrees it lies almost flat.
    things += Lathe({{0.003f, 0}, {0.016f, 0.055f}, {0.012f, 0.052f}, {0.002f, 0.012f}}, 14, Waffle)
                  .Turn(78, 0, 0)
                  .At(-0.10f, 0.062f, -0.08f);
    things += Drum(0.011f, 0.042f, 12, Chalk).Turn(90, 35, 0).At(0.16f, 0.066f, -0.14f);
    const Ref<SceneObject> object = cast::Put("blanket", things, parent);
    object->SetPose({Blanket, engine::FromEuler(0, Looks + 24, 0)});
    return object;
}

}  // namespace content::drawing
