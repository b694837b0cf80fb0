/*
 * Builds street furniture out of simple solids, in metres, with the ground at y = 0. Each function
 * asks the model how far away it is seen and chooses parts for that distance: most detail near,
 * and fewer parts or fewer sides farther off. The variants of one thing stand for each other, so a
 * height or width changed in one branch has to be changed in the others as well. Parts mostly meet
 * or overlap by a few centimetres, so moving one can open a gap at its neighbour.
 */
#include "content/modelling/Inks.h"
#include "content/props/Props.h"

namespace content::props {

using namespace modelling;
using namespace modelling::ink;

void Pole(Model& t) {
    const int sides = t.IsNear() ? 6 : t.IsFar() ? 3 : 4;
    if (t.IsNear())
        t.Piece("stays foot", Lathe({{0.24f, 0}, {0.24f, 0.12f}, {0.15f, 0.32f}, {0.12f, 0.9f}}, sides, Iron));
    // Near, the shaft starts at 0.9 because the foot ends there; without a foot it has to reach
    // the ground itself.
    t.Piece("shaft", Tube({{0, t.IsNear() ? 0.9f : 0, 0}, {0, 6.2f, 0}, {0.35f, 6.95f, 0}, {1.1f, 7.2f, 0}},
                          {0.11f, 0.08f, 0.07f, 0.06f}, sides, Iron));
    // Only the flat underside at y = 7.12 faces straight down, so the test on the normal makes
    // just that face glow and leaves the sloping ones iron.
    t.Piece("lamp", Hull({{0.95f, 7.12f, -0.20f},
                          {0.95f, 7.12f, 0.20f},
                          {2.35f, 7.12f, -0.13f},
                          {2.35f, 7.12f, 0.13f},
                          {1.1f, 7.32f, -0.1f},
                          {1.1f, 7.32f, 0.1f},
                          {2.1f, 7.24f, 0}},
                         Iron)
                        .Dye(Lamp, [](Vec3 normal, Vec3) { return normal.y < -0.9f; }));
    if (t.IsNear())
        t.Piece("banner",
                Sheet({{0.14f, 5.6f, 0}, {0.86f, 5.6f, 0}, {0.86f, 4, 0}, {0.50f, 3.75f, 0}, {0.14f, 4, 0}}, Teal) +
                    Bar({0, 5.62f, 0}, {0.9f, 5.62f, 0}, 0.025f, Iron));
    t.Begin("beam", {1.6f, 7.1f, 0});
    t += Lathe({{3.6f, 0.05f}, {0.30f, 7.1f}}, t.IsFar() ? 5 : 8, Beam).At(1.6f, 0, 0);
}

void Bench(Model& t) {
    if (t.IsFar()) {
        t += Box({-0.9f, 0.2f, -0.25f}, {0.9f, 0.48f, 0.25f}, Timber);
        return;
    }
    const bool near = t.IsNear();
    const int seats = near ? 4 : 1, backs = near ? 3 : 1;
    // Near, slats 0.10 deep at steps of 0.125 leave gaps of 2.5 cm and together cover about the
    // 0.48 of the single board. They rest on the legs at 0.44.
    for (int i = 0; i < seats; ++i)
        t.Piece("seat", Box({1.8f, 0.05f, near ? 0.10f : 0.48f}, Timber.Shade(i % 2 ? 0.93f : 1))
                            .At(0, 0.44f, near ? -0.19f + 0.125f * i : 0));
    // Each slat sits 0.135 higher and 0.03 farther back than the last, a lean of about 12 degrees,
    // which is also the turn of each slat. Change one and the other has to follow. The turn comes
    // before the move, so a slat tilts about its own place.
    for (int i = 0; i < backs; ++i)
        t.Piece("back", Box({1.8f, near ? 0.10f : 0.36f, 0.045f}, Timber.Shade(i % 2 ? 0.93f : 1))
                            .Turn(-12, 0, 0)
                            .At(0, 0.56f + 0.135f * i, -0.27f - 0.03f * i));
    // The side view as depth and height: front leg, rear leg and the support of the back in one
    // outline.
    const std::vector<Vec2> leg{{0.22f, 0},      {0.25f, 0.44f},  {-0.20f, 0.44f}, {-0.34f, 0.94f},
                                {-0.40f, 0.92f}, {-0.27f, 0.36f}, {-0.30f, 0},     {-0.22f, 0},
                                {-0.17f, 0.33f}, {0.17f, 0.33f},  {0.14f, 0}};
    for (const float x : {-0.72f, 0.72f}) t.Piece("leg", SidePlate(leg, 0.06f, Iron).At(x, 0, 0));
}

void FireHydrant(Model& t) {
    if (t.IsFar()) {
        t += Drum(0.16f, 0.8f, 4, Enamel);
        return;
    }
    const int sides = t.Sides(8);
    if (t.IsNear())
        t.Piece("stays flange", Lathe({{0.22f, 0}, {0.22f, 0.07f}, {0.13f, 0.09f}, {0.13f, 0.2f}}, sides, Iron));
    t.Piece("barrel",
            Lathe({{0.135f, 0.1f}, {0.135f, 0.58f}, {0.18f, 0.60f}, {0.18f, 0.66f}, {0.13f, 0.70f}, {0.09f, 0.82f}},
                  sides, Enamel));
    t.Piece("cap", Drum(0.045f, 0.10f, 5, Brass).At(0, 0.81f, 0));
    // A drum stands upright, so it is turned by 90 degrees against the sign of its side to point
    // outward. It starts at 0.12, inside the barrel's radius of 0.135, which hides its end.
    for (const float side : {-1.f, 1.f})
        t.Piece("nozzle", Drum(0.065f, 0.12f, 6, Brass).Turn(0, 0, -90 * side).At(side * 0.12f, 0.46f, 0));
    if (t.IsNear()) t.Piece("nozzle", Drum(0.085f, 0.13f, 6, Brass).Turn(90, 0, 0).At(0, 0.42f, 0.12f));
}

void MailBox(Model& t) {
    constexpr Ink blue(0x2E6FB0, Finish::Coat);
    // The near outline ends at 0.22, on top of the feet. The simple one reaches down to 0.1 and
    // hides most of them.
    const std::vector<Vec2> outline =
        t.IsNear() ? std::vector<Vec2>{{-0.27f, 0.22f}, {-0.27f, 1.05f}, {-0.19f, 1.22f}, {0, 1.29f},
                                       {0.19f, 1.22f},  {0.27f, 1.05f},  {0.27f, 0.22f}}
                   : std::vector<Vec2>{{-0.27f, 0.1f}, {-0.27f, 1.1f}, {0, 1.28f}, {0.27f, 1.1f}, {0.27f, 0.1f}};
    Solid box = Prism(outline, -0.25f, 0.25f, blue);
    box.Decal(Side::Front, {-0.19f, 0.92f}, {0.19f, 1}, Dark);
    if (t.IsNear()) {  // a letter
        box.Decal(Side::Front, {-0.15f, 0.56f}, {0.15f, 0.78f}, White);
        box.Decal(Side::Front, {{-0.15f, 0.78f}, {0, 0.64f}, {0.15f, 0.78f}}, blue.Shade(0.8f), 0.010f);
    }
    t.Piece("box", box, 3, blue.Shade(0.5f));
    if (t.IsFar()) return;
    for (const float x : {-0.2f, 0.2f})
        for (const float z : {-0.18f, 0.18f})
            t.Piece("stays foot", Box({x - 0.035f, 0, z - 0.035f}, {x + 0.035f, 0.22f, z + 0.035f}, Iron));
}

void TrashBin(Model& t) {
    const int sides = t.Sides(8);
    t.Piece("bin", Lathe({{0.24f, 0.06f}, {0.29f, 0.86f}}, sides, Ink(0x3F7D5C, Finish::Coat)));
    if (!t.IsFar()) t.Piece("lid", Lathe({{0.32f, 0.86f}, {0.32f, 0.93f}, {0.16f, 1.06f}}, sides, Iron));
    if (!t.IsNear()) return;
    t.Piece("stays foot", Drum(0.2f, 0.07f, sides, Iron));
    // The band has to stay outside the widening bin: at height 0.64 the bin's radius is about
    // 0.276 and the band's 0.285.
    t.Piece("band", Lathe({{0.285f, 0.64f}, {0.293f, 0.72f}}, sides, Cream));
}

void Fence(Model& t) {
    if (t.IsFar()) {
        t += Box({-1.25f, 0.1f, -0.02f}, {1.25f, 1, 0.02f}, Cream);
        return;
    }
    for (const float y : {0.32f, 0.82f}) t.Piece("rail", Box({-1.25f, y, -0.05f}, {1.25f, y + 0.09f, -0.01f}, Cream));
    // Fewer pickets are wider ones, so that the fence stays equally dense: 9 of 0.17 cover 1.53 m
    // of the 2.5, and 6 of 0.24 cover 1.44.
    const int pickets = t.IsNear() ? 9 : 6;
    const float half = t.IsNear() ? 0.085f : 0.12f;
    const std::vector<Vec2> picket{{-half, 0.08f}, {-half, 1}, {0, 1.13f}, {half, 1}, {half, 0.08f}};
    for (int i = 0; i < pickets; ++i)
        t.Piece("picket",
                Prism(picket, -0.01f, 0.03f, Cream).At(-1.25f + 2.5f * (float(i) + 0.5f) / float(pickets), 0, 0));
    // A post at the left end only: in a row, the next section brings the one between them.
    t.Piece("stays post", Box({-1.31f, 0, -0.09f}, {-1.17f, 1.22f, 0.05f}, Cream));
}

}  // namespace content::props
