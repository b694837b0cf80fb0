/*
 * Builds the props that stand on roofs, each as pieces added to the model it is given. The level
 * of detail decides how much is added: near has the stripes, bars and fittings, the middle form
 * keeps the main shapes, and far is cut to a plain body. Heights count from the foot at 0, and
 * parts that touch share or overlap their heights, so a change to one has to be carried to its
 * neighbours.
 */
#include "content/modelling/Inks.h"
#include "content/props/Props.h"

namespace content::props {

using namespace modelling;
using namespace modelling::ink;

void RoofVent(Model& t) {
    const int sides = t.Sides(10);
    if (t.IsFar()) {
        t += Drum(0.45f, 1.4f, 5, Steel);
        return;
    }
    t.Piece("stays pipe", Lathe({{0.34f, 0}, {0.30f, 0.8f}}, sides, Steel));
    Solid turbine = Lathe({{0.30f, 0.78f}, {0.52f, 0.98f}, {0.56f, 1.22f}, {0.34f, 1.46f}}, sides, Steel.Shade(1.05f));
    // Darkens every other face, 1 to 29 at most; the check of the size holds it in range when
    // `sides` makes fewer.
    if (t.IsNear())
        for (size_t i = 1; i < turbine.Faces.size() && i < 30; i += 2) turbine.Faces[i].Ink = Steel.Shade(0.62f);
    t.Piece("turbine", turbine);
}

void RooftopAccess(Model& t) {
    Solid walls = SidePlate({{2.1f, 0}, {2.1f, 2.9f}, {1.2f, 3.1f}, {-2.1f, 1.5f}, {-2.1f, 0}}, 2.8f, Cream);
    walls.Decal(Side::Front, {-0.55f, 0.05f}, {0.55f, 2.2f}, Enamel, 0.02f);
    if (t.IsNear()) {
        // Brass and pane lie 0.04 out, in front of the door's 0.02, so they don't sink into it.
        walls.Decal(Side::Front, {0.32f, 1}, {0.42f, 1.16f}, Brass, 0.04f);
        walls.Decal(Side::Front, {-0.35f, 1.45f}, {0.35f, 1.95f}, Pane, 0.04f);
        walls.Decal(Side::Sides, {1.6f, 1.5f}, {0.7f, 2.1f}, Pane, 0.02f);
    }
    t.Piece("walls", walls, 7, Concrete);
    if (t.IsFar()) return;
    t.Piece("roof",
            SidePlate({{2.4f, 2.93f}, {2.4f, 3.08f}, {1.2f, 3.34f}, {-2.3f, 1.62f}, {-2.3f, 1.46f}, {1.2f, 3.16f}},
                      3.1f, Iron.Shade(1.5f)),
            3);
    t.Piece("lamp", Box({0.34f, 0.16f, 0.2f}, Lamp).At(0, 2.4f, 2.2f));
}

void WaterTank(Model& t) {
    constexpr float floor = 2.4f;
    const int sides = t.Sides(10);
    if (!t.IsFar()) {
        for (const float x : {-1.15f, 1.15f})
            for (const float z : {-1.15f, 1.15f})
                t.Piece("leg", Box({x - 0.11f, 0, z - 0.11f}, {x + 0.11f, floor, z + 0.11f}, Iron));
        t.Piece("stays frame", Box({-1.5f, floor - 0.25f, -1.5f}, {1.5f, floor, 1.5f}, Iron));
    }
    if (t.IsNear())
        for (const float x : {-1.15f, 1.15f})
            t.Piece("brace", Bar({x, 0.2f, -1.1f}, {x, floor - 0.3f, 1.1f}, 0.05f, Iron));
    Solid barrel = Lathe({{1.75f, floor}, {1.65f, floor + 3.3f}}, sides, Timber);
    // Written as a sum, so that a size below 2 can't wrap round. The last two faces are left
    // alone: of twelve, 0, 2, 4, 6 and 8 are darkened.
    if (t.IsNear())
        for (size_t i = 0; i + 2 < barrel.Faces.size(); i += 2) barrel.Faces[i].Ink = Timber.Shade(0.90f);
    t.Piece("barrel", barrel, 8, Timber.Shade(0.6f));
    // The barrel loses 0.1 in radius over 3.3 m, about 0.03 a metre, and the hoops follow: at 1.65
    // up the wood is at 1.70 and the hoop at 1.73.
    if (t.IsNear())
        for (const float up : {0.55f, 1.65f, 2.75f})
            t.Piece("hoop",
                    Lathe({{1.78f - up * 0.03f, floor + up}, {1.77f - up * 0.03f, floor + up + 0.10f}}, sides, Iron));
    t.Piece("roof", Lathe({{1.98f, floor + 3.25f}, {0.05f, floor + 4.75f}}, sides, Iron.Shade(1.4f)));
}

void SkyLight(Model& t) {
    if (!t.IsFar()) t.Piece("stays frame", Box({-1.6f, 0, -2.2f}, {1.6f, 0.35f, 2.2f}, White));
    t.Piece("glass",
            Hull({{-1.45f, 0.35f, -2.05f},
                  {1.45f, 0.35f, -2.05f},
                  {-1.45f, 0.35f, 2.05f},
                  {1.45f, 0.35f, 2.05f},
                  {0, 1.35f, -1.2f},
                  {0, 1.35f, 1.2f}},
                 Pane),
            8, Pane);
    if (!t.IsNear()) return;
    // Bars and ridge run 0.02 to 0.03 above the glass, or they would share its surface.
    for (const float z : {-1.2f, 0.f, 1.2f})
        for (const float side : {-1.f, 1.f})
            t.Piece("bar", Bar({0, 1.37f, z}, {side * 1.45f, 0.38f, z}, 0.045f, White));
    t.Piece("ridge", Bar({0, 1.38f, -1.2f}, {0, 1.38f, 1.2f}, 0.06f, White));
}

void Antenna(Model& t) {
    if (t.IsFar()) {
        t += Box({-0.1f, 0, -0.1f}, {0.1f, 7, 0.1f}, Steel);
        return;
    }
    const auto mast = [&](float from, float to, float lower, float upper, Ink ink) {
        return Tube({{0, from, 0}, {0, to, 0}}, {lower, upper}, t.IsNear() ? 4 : 3, ink);
    };
    t.Piece("stays foot", Box({0.7f, 0.25f, 0.7f}, Concrete));
    // Each part starts with the height and radius at which the one below ends, the lowest at the
    // top of the foot, 0.25.
    t.Piece("mast low", mast(0.25f, 2.6f, 0.10f, 0.09f, White));
    t.Piece("mast middle", mast(2.6f, 4.9f, 0.09f, 0.07f, Enamel));
    t.Piece("mast top", mast(4.9f, 7.2f, 0.07f, 0.03f, White));
    t.Piece("beacon", Box({0.18f, 0.2f, 0.18f}, Beacon).At(0, 7.15f, 0));
    if (!t.IsNear()) return;
    // Rods shorten upwards: 1.5, 1.25, 1 and 0.75 m, at heights from 5.3 to 6.38.
    for (int i = 0; i < 4; ++i)
        t.Piece("rod", Box({1.5f - 0.25f * i, 0.035f, 0.035f}, Steel).At(0, 5.3f + 0.36f * i, 0));
    t.Piece("dish",
            Lathe({{0.05f, 0}, {0.42f, 0.12f}, {0.62f, 0.32f}}, 9, White).Turn(68, 25, 0).At(0.1f, 3.3f, 0.28f));
}

}  // namespace content::props
