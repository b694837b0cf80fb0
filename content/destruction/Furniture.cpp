// Each kind of room, from its shell to what lies on the shelves.
#include "content/destruction/Furniture.h"

namespace content::furniture {

// Furnisher keeps one mesh and a list of where each thing begins, so whatever is built after a
// Thing() belongs to it until the next one. Shell must come first, since First counts on it. With
// Half at Short the walls stand at x = ±3.9 and z = ±3.5, and what hangs on the far wall is placed
// just before z = 3.5.
void Office(Furnisher& r) {
    r.Shell(0xF3E7D3, Rows(0x5D8A92, 0.97f, 0.97f, 1.3f, 1.3f), 0xF7F3EA, 0x2F6F78);
    // 5.6 m is more than the longest tube of 3.3 m, so each row becomes two tubes of 2.8 m less
    // the gap, with their middles at z = -1.4 and 1.4. The cords hang at ±2.24 and are things of
    // their own, listed in Fixed.
    for (const float x : {-2.1f, 2.1f}) r.LampRow(x, 5.6f);
    for (const float z : {-2.1f, 0.3f, 2.5f})
        for (const float side : {-1.f, 1.f}) {
            const float x = side * 2.5f;
            r.Thing();
            r.Box({x, F + 0.72f, z}, {2.2f, 0.07f, 1.1f}, Plain(0xFBF7EF));
            // No Thing() here: the legs fly together with the top, whose underside they meet at F
            // + 0.72.
            for (const float end : {-0.95f, 0.95f}) r.Box({x + end, F, z}, {0.08f, 0.72f, 1}, Plain(0xD8D2C6));
            r.Thing();
            r.Box({x, F + 0.95f, z + 0.25f}, {0.85f, 0.52f, 0.06f}, Plain(0x22303A));
            // The housing reaches from z + 0.22 to z + 0.28 and the glowing face from z + 0.20 to
            // z + 0.22, so the face lies on the front of it and isn't hidden inside.
            r.Box({x, F + 0.99f, z + 0.21f}, {0.77f, 0.44f, 0.02f}, Plain(0x8FE8F2, 0.55f));
            r.Box({x, F + 0.79f, z + 0.25f}, {0.1f, 0.16f, 0.1f}, Plain(0x22303A));
            // Chair begins a thing itself. With -1 its back goes to z - 0.97, on the side away
            // from the desk. The Thing() that follows is needed, or the white box would fly with
            // the chair.
            r.Chair(x + 0.1f, z - 0.75f, side > 0 ? 0xF08A3C : 0xE4572E, -1);
            r.Thing();
            r.Box({x - 0.7f, F + 0.79f, z - 0.1f}, {0.3f, 0.09f, 0.4f}, Plain(0xFFFFFF));
        }
    r.Thing();
    r.Box({0, F + 2.6f, 3.42f}, {3.4f, 1.9f, 0.08f}, Plain(0xFFFFFF));
    // The board's front is at 3.42 - 0.04 = 3.38 and these reach back to 3.375. That sliver of
    // space keeps the faces from flickering through each other.
    r.Box({-0.8f, F + 3.2f, 3.36f}, {1.1f, 0.7f, 0.03f}, Plain(0xF2B238));
    r.Box({0.7f, F + 3, 3.36f}, {0.9f, 1.1f, 0.03f}, Plain(0x21858F));
    r.Plant(-3.3f, 3.1f, 1.5f);
    r.Plant(3.3f, -3, 1.3f);
    // The second number of each pair is z, not a height. At x = ±3.6 a depth of 0.5 ends at 3.85,
    // just before the skirting, which stands 0.04 in from the wall at 3.9.
    for (const Vec2& at : {Vec2(-3.6f, -0.9f), Vec2(3.6f, 1.4f)}) {
        r.Thing();
        r.Box({at.x, F, at.y}, {0.5f, 2.3f, 1.6f}, Rows(0xD9C7A8, 0.9f, 0.72f, 0.16f, 0.46f));
    }
}

void Loft(Furnisher& r) {
    r.Shell(0xE9866A, Rows(0xC98B55, 0.99f, 0.94f, 2.6f, 0.24f), 0xFDF4E6, 0xF7EAD6);
    // The third number is the height of the shade's lower rim, measured from who flies through and
    // not from the floor. At 1.3 the cord begins at 1.64 and is 1.66 long up to the ceiling at
    // 3.3.
    r.Pendant(-1.6f, 0.4f, 1.3f, 0x21858F);
    r.Pendant(1.9f, 1.8f, 1, 0xF2B238);
    r.Pendant(2.2f, -1.8f, 1.5f, 0xF2B238);
    r.Thing();
    // A foot no higher than F + 0.05 counts as standing on the floor, so this box is built with
    // Masonry::Upper and not with All.
    r.Box({-2.2f, F + 0.01f, 0.2f}, {3, 0.05f, 3.6f}, Plain(0x2A7F86));
    r.Thing();
    r.Box({-3.1f, F, 0.2f}, {1.1f, 0.5f, 3}, Plain(0xF2B238));
    r.Box({-3.5f, F + 0.5f, 0.2f}, {0.35f, 0.55f, 3}, Plain(0xE8A428));
    r.Thing();
    r.Box({-1.6f, F + 0.35f, 0.2f}, {1, 0.09f, 1.5f}, Plain(0xFBF7EF));
    r.Box({-1.6f, F, 0.2f}, {0.5f, 0.35f, 0.6f}, Plain(0x6B4630));
    r.Thing();
    r.Box({2.9f, F, 1.7f}, {1.9f, 0.95f, 3.4f}, Plain(0xFAF6EE));
    r.Box({2.9f, F + 0.95f, 1.7f}, {2, 0.08f, 3.5f}, Plain(0x3C4650));
    for (const float z : {0.6f, 1.7f, 2.8f}) {
        // Begun within the loop, so that each seat flies with its own leg and not with the counter
        // or its neighbours.
        r.Thing();
        r.Box({1.55f, F + 0.72f, z}, {0.42f, 0.08f, 0.42f}, Plain(0xE4572E));
        r.Box({1.55f, F, z}, {0.07f, 0.72f, 0.07f}, Plain(0x333840));
    }
    r.Thing();
    r.Box({0, F + 2.4f, 3.42f}, {2.8f, 2.3f, 0.08f}, Plain(0xFFFAF0));
    // The two panels overlap between x = -0.25 and 0.05. They are stepped in depth for that: this
    // one fills z = 3.33 to 3.37, the next one 3.29 to 3.33, and the board behind begins at 3.38.
    r.Box({-0.5f, F + 2.8f, 3.35f}, {1.1f, 1.5f, 0.04f}, Plain(0x21858F));
    r.Box({0.4f, F + 3.1f, 3.31f}, {1.3f, 1.3f, 0.04f}, Plain(0xF2B238));
    r.Thing();
    r.Box({2.6f, F + 3, -1.9f}, {2.5f, 0.18f, 2.9f}, Plain(0xA86C40));
    // A thing apart from the platform below it, so the two can part when the room breaks. The
    // cover that follows stays with this one: it begins 0.02 below its top and is 0.05 wider, so
    // no faces coincide.
    r.Thing();
    r.Box({2.8f, F + 3.2f, -1.9f}, {1.7f, 0.42f, 2.3f}, Plain(0xF7F3EA));
    r.Box({2.8f, F + 3.6f, -2.2f}, {1.75f, 0.12f, 1.5f}, Plain(0x385C8F));
    r.Plant(-3.2f, 2.9f, 1.7f);
    r.Plant(-3.2f, -2.8f, 1.3f);
    r.Thing();
    r.Box({-3.7f, F + 1.9f, 2}, {0.3f, 1.6f, 1.5f}, Rows(0xFAF0DD, 0.92f, 0.74f, 0.13f, 0.4f));
}

void Library(Furnisher& r) {
    r.Shell(0x2F5D50, Rows(0x9C4238, 0.97f, 0.97f, 2, 2), 0xF3E2C2, 0x6B4630);
    for (const float x : {-1.9f, 1.9f})
        for (const float z : {-1.8f, 1.8f}) r.Pendant(x, z, 1.5f, 0x3F8F5C);
    // The rows go on the sides only. The tops get plain wood through the Box that takes two
    // facings.
    const Facing books = Rows(0x8A5A38, 0.94f, 0.76f, 0.11f, 0.42f), wood = Plain(0x8A5A38);
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 4; ++i) {
            r.Thing();
            // Middles at z = -2.6, -0.88, 0.84 and 2.56: 1.6 long in steps of 1.72 leaves 0.12
            // between them, and the last one ends at 3.36, before the wall at 3.5.
            r.Box({side * 3.55f, F, -2.6f + float(i) * 1.72f}, {0.6f, 5.2f, 1.6f}, books, wood);
        }
    for (const float x : {-3.f, -1.5f, 1.5f, 3.f}) {
        r.Thing();
        // The square ignores the sign: ±3 gives 9 and the tall size of 5.2, ±1.5 gives 2.25 and
        // 3.4. So the outer two are tall and the inner two low.
        r.Box({x, F, 3.15f}, {1.4f, x * x > 4 ? 5.2f : 3.4f, 0.55f}, books, wood);
    }
    for (const float z : {-1.2f, 1.3f}) {
        r.Thing();
        r.Box({0, F + 0.72f, z}, {3, 0.09f, 1.1f}, Plain(0xB98050));
        for (const float end : {-1.3f, 1.3f}) r.Box({end, F, z}, {0.12f, 0.72f, 0.9f}, Plain(0x7A4C2E));
        for (const float x : {-0.9f, 0.9f}) {
            r.Chair(x, z - 0.9f, 0xB23A3A, -1);
            // Chair has just begun a thing of its own, so a new one is needed for what lies on the
            // table. Both boxes start at F + 0.82, a centimetre above the table's top at F + 0.81.
            r.Thing();
            r.Box({x, F + 0.82f, z}, {0.36f, 0.07f, 0.26f}, Plain(x > 0 ? 0xF2B238 : 0x385C8F));
            r.Box({x + 0.5f, F + 0.82f, z}, {0.12f, 0.34f, 0.2f}, Plain(0x7FE0A0, 0.7f));
        }
    }
}

void Diner(Furnisher& r) {
    r.Shell(0xF4CF9C, Rows(0xF7F3EA, 0.5f, 0.5f, 1.1f, 1.1f), 0xFDF4E6, 0xB3312C);
    for (const float z : {-2.2f, 0.f, 2.2f})
        for (const float x : {-2.5f, 2.5f}) r.Pendant(x, z, 0.2f, 0xB3312C);
    for (const float z : {-2.2f, 0.1f, 2.4f}) {
        r.Thing();
        r.Box({-2.7f, F + 0.74f, z}, {1.7f, 0.08f, 0.9f}, Plain(0xFDFAF2));
        r.Box({-2.6f, F, z}, {0.14f, 0.74f, 0.14f}, Plain(0x9AA4AA));
        for (const float end : {-0.8f, 0.8f}) {
            r.Thing();
            r.Box({-2.8f, F, z + end}, {1.6f, 0.5f, 0.5f}, Plain(0xD23C32));
            // Multiplied, not added, so that the back moves outwards at either end: for ±0.8 it
            // stands at z ± 1, while the seat's middle stays at z ± 0.8.
            r.Box({-2.8f, F + 0.5f, z + end * 1.25f}, {1.6f, 0.7f, 0.14f}, Plain(0xD23C32));
        }
    }
    r.Thing();
    r.Box({2.3f, F, 0.3f}, {0.8f, 1.1f, 5}, Plain(0x2A9D8F));
    r.Box({2.25f, F + 1.1f, 0.3f}, {1.1f, 0.08f, 5.2f}, Plain(0xFDFAF2));
    r.Thing();
    r.Box({3.7f, F + 1.2f, 0.3f}, {0.35f, 2.4f, 5}, Rows(0x7A4C2E, 0.55f, 0.62f, 0.2f, 0.6f, 0.12f), Plain(0x7A4C2E));
    for (int i = 0; i < 5; ++i) {
        r.Thing();
        // From -1.8 to 2.4 in steps of 1.05. The middle one is at 0.3, which is also the middle of
        // the counter.
        const float z = -1.8f + float(i) * 1.05f;
        // Building on Model directly is fine after Thing(): a thing is only the vertex count at
        // which it begins, so the drum and the leg below it go into the same group.
        r.Model.Drum({1.35f, F + 0.68f, z}, 0.24f, 0.24f, 0.12f, 6, Plain(0xD23C32));
        r.Box({1.35f, F, z}, {0.08f, 0.68f, 0.08f}, Plain(0xB8C0C4));
    }
    r.Thing();
    r.Box({0, F + 3.4f, 3.4f}, {3.2f, 1.1f, 0.1f}, Plain(0xFF8A3C, 0.8f));
}

void Shop(Furnisher& r) {
    r.Shell(0x2FA39A, Rows(0xF7F3EA, 0.96f, 0.96f, 1, 1), 0xFDF8EE, 0xF2B238);
    for (const float x : {-2.2f, 2.2f}) r.LampRow(x, 6);
    const std::array<uint32_t, 4> colors{0xE4572E, 0xF2B238, 0xFBF7EF, 0x385C8F};
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 3; ++i) {
            r.Thing();
            r.Box({side * 3.5f, F, -2.4f + float(i) * 2.1f}, {0.6f, 2.6f, 1.9f},
                  Rows(0xFBF7EF, 0.8f, 0.62f, 0.24f, 0.52f), Plain(0xE8E0D0));
            r.Thing();
            r.Box({side * 1.9f, F, -2 + float(i) * 1.9f}, {0.9f, 1, 1.2f}, Plain(0xC98B55));
            // i runs to 2 and the comparison adds 0 or 1, so the index stays within the four
            // colours. The right side is one colour ahead of the left, and facing tables differ.
            r.Box({side * 1.9f, F + 1, -2 + float(i) * 1.9f}, {0.8f, 0.3f, 1.1f},
                  Plain(colors[size_t(i + (side > 0))]));
        }
    for (int i = 0; i < 5; ++i) {  // coats on a rail
        r.Thing();
        // Five pieces and four colours: the remainder brings the fifth back to the first colour.
        r.Box({-1.1f + float(i) * 0.55f, F + 1.1f, 3.1f}, {0.34f, 1.2f, 0.3f}, Plain(colors[size_t(i % 4)]));
    }
    r.Thing();
    r.Box({0, F + 3.3f, 3.4f}, {4.2f, 1.2f, 0.1f}, Plain(0xFF8A3C, 0.7f));
    r.Plant(-3.2f, 3, 1.2f);
}

void Stairwell(Furnisher& r) {
    r.Shell(0xF2B83D, Rows(0xB9B2A6, 0.98f, 0.98f, 1.6f, 1.6f), 0xE8E2D6, 0x2F6F78);
    r.LampRow(0, 5);
    for (const float side : {-1.f, 1.f}) {  // one flight goes up, the other one down to the floor
        for (int i = 0; i < 10; ++i) {
            r.Thing();
            // The right flight climbs from F to F + 3.06 while z goes from -2.9 to 2.68. The left
            // one begins at F + 3.4 near z = 2.9, about where the right one ends, and climbs the
            // other way, because z is multiplied by side as well.
            const float y = side > 0 ? F + 0.34f * float(i) : F + 3.4f + 0.33f * float(i);
            // The last step of the upper flight would lie at 2.97. The limit of 3.3 - 0.35 = 2.95
            // holds it there, so that with its 0.26 it still ends below the ceiling. Steps are
            // 0.66 deep but 0.62 apart, so they overlap a little.
            r.Box({side * 2.7f, std::min(y, Ceiling - 0.35f), side * (-2.9f + 0.62f * float(i))}, {2, 0.26f, 0.66f},
                  Plain(i % 2 ? 0xD4C9BA : 0xC7BCAE));
        }
        r.Thing();
        r.Box({side * 1.6f, F + 3.2f, 0}, {0.08f, 0.12f, 6.4f}, Plain(0xE4572E));
        // The posts begin at F + 2.2 and are 1 high, so they end where the rail begins, and they
        // fly with it.
        for (const float z : {-2.6f, 0.f, 2.6f}) r.Box({side * 1.6f, F + 2.2f, z}, {0.06f, 1, 0.06f}, Plain(0x333840));
    }
    r.Thing();
    r.Box({0, F + 1.2f, 3.42f}, {1.6f, 2.4f, 0.08f}, Plain(0x2F6F78));
    r.Thing();
    r.Box({-3.6f, F + 1.1f, -2.9f}, {0.3f, 0.7f, 0.4f}, Plain(0xD23C32));
    r.Plant(0, -3, 1.1f);
}

/// Two cells long. What hangs in the middle was a whale.
void Museum(Furnisher& r) {
    // Needs Half to be Long before the call: the walls are then at z = ±7.5. With Short they would
    // be at ±3.5, and most of what is placed here would stand outside.
    r.Shell(0x8C3B4A, Rows(0xC98B55, 0.99f, 0.94f, 2.6f, 0.3f), 0xF7F1E4, 0xF2E6CC);
    for (const float x : {-2.6f, 2.6f}) r.LampRow(x, 13);
    const Facing bone = Plain(0xFBF3DF);
    for (int i = 0; i < 15; ++i) {
        // Half a sine wave widens the ribs towards the middle: 1.13 at i = 2 and again at i = 11,
        // 1.54 at 6 and 7. The 0.25 is added so that they never shrink to nothing.
        const float z = -6 + float(i) * 0.8f, wide = 1.3f * std::sin((float(i) + 2) / 17 * engine::Pi) + 0.25f;
        r.Thing();
        r.Model.Ball({0, 2.1f, z}, {0.2f, 0.22f, 0.34f}, bone, i, 0.1f, true);
        // The first two and the last three are bare spine. Ribs are built for 2 to 11, and as no
        // new thing begins, they fly with their piece of the spine.
        if (i < 2 || i > 11) continue;
        for (const float side : {-1.f, 1.f}) {
            r.Box({side * wide, 0.95f, z}, {0.1f, 1.15f, 0.12f}, bone);
            // Its middle is at half the width and it is as long as the width, so it reaches from
            // the spine to the upright rib on its side.
            r.Box({side * wide / 2, 2.02f, z}, {wide, 0.1f, 0.12f}, bone);
        }
    }
    r.Thing();
    r.Model.Ball({0, 1.9f, 6.6f}, {0.75f, 0.5f, 1.1f}, bone, 3, 0.15f, true);
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 5; ++i) {
            const float z = -6 + float(i) * 3;
            r.Thing();
            r.Box({side * 3.1f, F, z}, {0.9f, 1.1f, 0.9f}, Plain(0xF2E6CC));
            // Separate from the plinth, so that the vessel flies off on its own.
            r.Thing();
            r.Model.Drum({side * 3.1f, F + 1.1f, z}, 0.16f, 0.32f, 0.7f, 6, Plain(i % 2 ? 0x2A7F86 : 0xF2B238));
            r.Thing();
            r.Box({side * 3.84f, F + 2.3f, z + 1.5f}, {0.08f, 1.5f, 1.9f}, Plain(i % 2 ? 0x385C8F : 0xE9866A));
        }
    for (const float z : {-3.f, 3.f}) {
        r.Thing();
        r.Box({0, F, z}, {0.8f, 0.45f, 2.6f}, Plain(0x6B4630));
    }
}

void Greengrocer(Furnisher& r) {
    r.Shell(0xF6E7C6, Rows(0xB9714A, 0.96f, 0.96f, 0.8f, 0.8f), 0xFDF8EE, 0x4F8A4A);
    for (const float x : {-1.9f, 1.9f}) r.LampRow(x, 6, 0xFFF0C8);
    constexpr uint32_t Fruit[] = {0xE4572E, 0xF2B238, 0x7DB046, 0xC23B4E, 0xF08A3C, 0x8E5AA8};
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 4; ++i) {
            const float x = side * 2.7f, z = -2.5f + 1.55f * float(i);
            r.Thing();
            r.Box({x, F, z}, {1.7f, 0.7f, 1.3f}, Plain(0xC08A55), Plain(0x8A5A38));
            r.Box({x + side * 0.55f, F + 0.7f, z}, {0.6f, 0.35f, 1.3f}, Plain(0xC08A55), Plain(0x8A5A38));
            for (int k = 0; k < 6; ++k) {
                // k % 3 is the place along x and k / 3, divided as whole numbers, the row along z.
                // k = 4 gives 1 and 1, which is x and z + 0.3. No Thing() in this loop: the fruit
                // flies with its crate.
                const Vec3 at(x - 0.5f + 0.5f * float(k % 3), F + 0.85f, z - 0.3f + 0.6f * float(k / 3));
                // The left side takes colours 0 to 3 and the right one 3, 4, 5 and 0. The
                // remainder is needed for the last crate on the right, where 3 + 3 would be past
                // the end.
                r.Model.Ball(at, Vec3(0.25f), Plain(Fruit[size_t(i + (side > 0 ? 3 : 0)) % 6]), k, 0.05f, true);
            }
        }
    r.Thing();
    r.Box({0, F, 2.7f}, {2.2f, 1, 0.8f}, Plain(0x4F8A4A), Plain(0xFBF7EF));
    r.Thing();
    r.Box({0.5f, F + 1, 2.7f}, {0.5f, 0.35f, 0.4f}, Plain(0x9AA4AA));
    for (int i = 0; i < 5; ++i) {  // bananas, in bunches
        r.Thing();
        r.Model.Ball({-1.6f + 0.8f * float(i), 1.1f, 3}, {0.22f, 0.4f, 0.22f}, Plain(0xF5CF45), i, 0.25f, true);
    }
}

void Laundry(Furnisher& r) {
    r.Shell(0x8FC7D6, Rows(0xF7F3EA, 0.5f, 0.5f, 1, 1), 0xFDF8EE, 0xFBF7EF);
    for (const float x : {-2, 2}) r.LampRow(x, 6.4f);
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 4; ++i)
            for (int up = 0; up < 2; ++up) {
                // The upper machine starts 1.25 up while each is 1.2 high, which leaves a gap of
                // 0.05 between the two.
                const Vec3 foot(side * 3.4f, F + 1.25f * float(up), -2.55f + 1.5f * float(i));
                r.Thing();
                r.Box(foot, {0.9f, 1.2f, 1.3f}, Plain(0xFBFAF5));
                // -side points into the room from either wall. The machine's front is 0.45 from
                // its middle and the frame reaches from 0.43 to 0.49. The pane after it goes to
                // 0.51, so each layer shows before the one behind.
                const Vec3 door = foot + Vec3(-side * 0.46f, 0.25f, 0);
                r.Box(door, {0.06f, 0.7f, 0.7f}, Plain(0x5E6A74));
                r.Box(door + Vec3(-side * 0.03f, 0.1f, 0), {0.04f, 0.5f, 0.5f},
                      Plain(i % 2 ? 0x2FA39A : 0xE9866A, 0.2f));
            }
    for (const float z : {-1.4f, 1.2f}) {
        r.Thing();
        r.Box({0, F + 0.4f, z}, {1.1f, 0.1f, 1.9f}, Plain(0xF2B238));
        for (const float end : {-0.8f, 0.8f}) r.Box({0, F, z + end}, {0.9f, 0.4f, 0.1f}, Plain(0x40444C));
        r.Thing();
        r.Box({0, F + 0.5f, z + 0.3f}, {0.6f, 0.4f, 0.5f}, Plain(0xFBF7EF), Plain(0x385C8F));
    }
    for (int i = 0; i < 6; ++i) {  // shirts on a line
        r.Thing();
        // Multiples of three come first: 0 and 3 are 0x385C8F. Of the others the odd ones, 1 and
        // 5, are 0xE4572E, and 2 and 4 are 0xFBF7EF.
        r.Box({-2 + 0.8f * float(i), 1, 2.9f}, {0.6f, 0.8f, 0.06f},
              Plain(i % 3 ? i % 2 ? 0xE4572E : 0xFBF7EF : 0x385C8F));
    }
}

void Playroom(Furnisher& r) {
    r.Shell(0xF7D774, Rows(0x7DB6A4, 0.97f, 0.97f, 1, 1), 0xFDF8EE, 0xE4572E);
    r.Pendant(-1.7f, 0, 1.2f, 0xE4572E);
    r.Pendant(1.7f, 0, 1.2f, 0x2FA39A);
    constexpr uint32_t Bricks[] = {0xE4572E, 0x2FA39A, 0xF7F3EA, 0x385C8F, 0x7DB046};
    for (int i = 0; i < 14; ++i) {  // two castles of bricks
        const float side = i % 2 ? 1.f : -1.f;
        // Even and odd i build the two castles in turn, and stone counts 0 to 6 within each. stone
        // % 3 is the column and stone / 3 the layer, so there are three, three and one brick. The
        // last, stone 6, lies on column 0 in layer 2.
        const int stone = i / 2;
        r.Thing();
        r.Box({side * (2.2f + 0.62f * float(stone % 3)), F + 0.62f * float(stone / 3), 1.6f}, Vec3(0.6f),
              Plain(Bricks[size_t(i * 3 + stone) % 5]));
    }
    r.Thing();  // a bear as large as a child
    // Body, head and ears are one thing and fly together. The ears lie apart along z, so it looks
    // across the room and not along it.
    r.Model.Ball({-2.9f, F + 0.75f, -1.6f}, {0.6f, 0.75f, 0.55f}, Plain(0xA86C40), 1, 0.06f);
    r.Model.Ball({-2.9f, F + 1.8f, -1.6f}, Vec3(0.45f), Plain(0xA86C40), 2, 0.06f);
    for (const float ear : {-0.33f, 0.33f})
        r.Model.Ball({-2.9f, F + 2.15f, -1.6f + ear}, Vec3(0.16f), Plain(0x8A5A38), 3, 0, true);
    r.Thing();
    r.Box({2.8f, F, -1.7f}, {1.5f, 0.5f, 2.6f}, Plain(0xFBF7EF));
    r.Box({2.8f, F + 0.5f, -1.7f}, {1.4f, 0.25f, 2.5f}, Plain(0x2FA39A));
    r.Thing();
    r.Box({2.8f, F + 0.75f, -2.6f}, {1, 0.2f, 0.5f}, Plain(0xF7F3EA));
    for (int i = 0; i < 3; ++i) {  // drawings
        r.Thing();
        r.Box({-1.9f + 1.9f * float(i), F + 2.3f, 3.42f}, {1.3f, 1.6f, 0.06f}, Plain(0xFFFFFF));
        r.Box({-1.9f + 1.9f * float(i), F + 2.6f, 3.37f}, {0.7f, 0.8f, 0.04f}, Plain(Bricks[size_t(i)]));
    }
    r.Thing();
    r.Model.Ball({0.2f, F + 0.4f, -0.3f}, Vec3(0.4f), Plain(0xE4572E), 4, 0);
}

/// Somebody paints here.
void Studio(Furnisher& r) {
    r.Shell(0xF3EFE6, Rows(0xC98B55, 0.99f, 0.94f, 2.6f, 0.24f), 0xFDF8EE, 0xD8CCB8);
    for (const float x : {-2.3f, 2.3f}) r.LampRow(x, 5);
    constexpr uint32_t Paint[] = {0x2A7F86, 0xE9866A, 0xF2B238, 0x8C3B4A, 0x385C8F, 0x7DB046};
    for (int i = 0; i < 6; ++i) {
        // The remainder picks the side and the whole division the row: 0 and 1 stand at z = -2.3,
        // 2 and 3 at -0.2, 4 and 5 at 1.9.
        const float side = i % 2 ? 1.f : -1.f, z = -2.3f + 2.1f * float(i / 2);
        r.Thing();  // an easel with a picture
        for (const float leg : {-0.5f, 0.5f}) r.Box({side * 2.4f, F, z + leg}, {0.08f, 2.7f, 0.08f}, Plain(0x8A5A38));
        r.Box({side * 2.3f, F + 0.9f, z}, {0.08f, 1.5f, 1.3f}, Plain(0xFFFDF6));
        r.Box({side * 2.25f, F + 1.1f, z - 0.2f}, {0.06f, 0.9f, 0.6f}, Plain(Paint[i]));
        // Two colours further on, wrapped round so that 4 and 5 take 0 and 1. A picture's two
        // colours are therefore never the same.
        r.Box({side * 2.25f, F + 1.4f, z + 0.3f}, {0.05f, 0.5f, 0.4f}, Plain(Paint[(i + 2) % 6]));
    }
    r.Thing();
    r.Box({0, F, 2.2f}, {1.8f, 0.9f, 0.9f}, Plain(0xB98050), Plain(0xFBF7EF));
    for (int i = 0; i < 5; ++i) {
        r.Thing();
        r.Model.Drum({-0.7f + 0.35f * float(i), F + 0.9f, 2.2f}, 0.12f, 0.14f, 0.3f, 6, Plain(Paint[i]));
    }
    for (int i = 0; i < 4; ++i) {  // leaning against the wall
        r.Thing();
        // Each is 0.08 thick and the next stands 0.12 nearer to the middle, so they don't touch. 5
        // - i takes the colours from the end and stops at 2.
        r.Box({3.7f - 0.12f * float(i), F, 3 - 0.5f * float(i)}, {0.08f, 1.9f, 1.5f}, Plain(Paint[5 - i]));
    }
    r.Plant(-3.3f, 3, 1.4f);
}

/// Two lanes, and what stands at their end until he comes.
void Bowling(Furnisher& r) {
    r.Shell(0x5C66C0, Rows(0xC98B55, 0.99f, 0.94f, 4, 0.2f), 0x4A54A0, 0xF2B238);
    for (const float x : {-3.4f, 3.4f}) r.LampRow(x, 14, 0xFF8AC8);
    for (const float x : {-2, 2}) {
        r.Thing();
        // Reaches from z = -6 to 7, so this room too needs Half to be Long.
        r.Box({x, F + 0.02f, 0.5f}, {1.7f, 0.05f, 13}, Plain(0xF0CF98));
        for (const float side : {-1.f, 1.f}) {
            r.Thing();
            r.Box({x + side * 1.05f, F, 0.5f}, {0.25f, 0.12f, 13}, Plain(0x1F2348));
        }
        for (int row = 0; row < 4; ++row)
            for (int i = 0; i <= row; ++i) {
                r.Thing();
                // Half the row's number centres it, and it must be divided as float: row 3 lies at
                // -0.63, -0.21, 0.21 and 0.63. The foot is at F + 0.07, the lane's top, 0.02 +
                // 0.05.
                const Vec3 foot(x + 0.42f * (float(i) - float(row) / 2), F + 0.07f, 5.2f + 0.4f * float(row));
                r.Model.Drum(foot, 0.13f, 0.07f, 0.62f, 6, Plain(0xFFFDF6));
                r.Model.Ball(foot + Up * 0.72f, Vec3(0.11f), Plain(0xE4572E), i, 0, true);
            }
        r.Thing();
        r.Model.Ball({x + 0.2f, F + 0.35f, -2.5f}, Vec3(0.3f), Plain(x < 0 ? 0x2FA39A : 0xE4572E), 2, 0);
    }
    for (int i = 0; i < 6; ++i) {
        r.Thing();
        r.Model.Ball({-0.55f + 0.22f * float(i), F + 0.95f, -6.2f}, Vec3(0.24f), Plain(i % 2 ? 0xF2B238 : 0x8E5AA8), i,
                     0, true);
    }
    r.Thing();
    r.Box({0, F, -6.2f}, {1.7f, 0.75f, 0.6f}, Plain(0xFBF7EF));
    r.Thing();
    r.Box({0, F + 3.2f, 7.4f}, {6.8f, 1.7f, 0.1f}, Plain(0xFF5FA8, 0.8f));
}

/// He flies over the water.
void Baths(Furnisher& r) {
    r.Shell(0xBFE3E6, Rows(0xF7F3EA, 0.96f, 0.96f, 0.8f, 0.8f), 0xFDF8EE, 0x2A7F86);
    for (const float x : {-2.8f, 2.8f}) r.LampRow(x, 13);
    r.Thing();
    // The top is at F + 0.09. What floats must rise above that to be seen, as the floats in the
    // ropes do.
    r.Box({0, F + 0.03f, 0}, {4.6f, 0.06f, 13}, Plain(0x27A6C4, 0.18f));
    for (const float x : {-0.8f, 0.8f})  // ropes with floats between the lanes
        for (int i = 0; i < 14; ++i) {
            r.Thing();
            r.Model.Ball({x, F + 0.14f, -6 + 0.92f * float(i)}, {0.1f, 0.1f, 0.3f}, Plain(i % 2 ? 0xE4572E : 0xFFFDF6),
                         i, 0, true);
        }
    for (int i = 0; i < 5; ++i)
        for (const float side : {-1.f, 1.f}) {
            // Five to a side, from z = -5.4 to 5, which again takes the long room.
            const float z = -5.4f + 2.6f * float(i);
            r.Thing();
            r.Box({side * 3.2f, F + 0.3f, z}, {0.8f, 0.12f, 1.9f}, Plain(i % 2 ? 0xF2B238 : 0xFBF7EF));
            r.Box({side * 3.2f, F + 0.4f, z + 0.7f}, {0.8f, 0.5f, 0.12f}, Plain(i % 2 ? 0xF2B238 : 0xFBF7EF));
            for (const float end : {-0.7f, 0.7f})
                r.Box({side * 3.2f, F, z + end}, {0.7f, 0.3f, 0.08f}, Plain(0x9AA4AA));
        }
    for (const float x : {-1.6f, 0.f, 1.6f}) {  // where they jump from
        r.Thing();
        r.Box({x, F, 6.9f}, {0.7f, 0.6f, 0.6f}, Plain(0xFBF7EF), Plain(0x2A7F86));
    }
    r.Thing();
    r.Model.Ball({1.4f, F + 0.35f, 1}, {0.55f, 0.3f, 0.55f}, Plain(0xF5CF45), 3, 0.1f,
                 true);  // a duck has lost its head
    r.Plant(-3.3f, 7, 1.6f);
    r.Plant(3.3f, 7, 1.6f);
}

/// Row after row looks at the wall through which he leaves.
void Cinema(Furnisher& r) {
    r.Shell(0x7A2E3C, Rows(0x5A2230, 0.97f, 0.97f, 2, 2), 0x4A2430, 0xF2B238);
    for (const float x : {-3.6f, 3.6f}) r.LampRow(x, 13, 0xFFC98A);
    for (int row = 0; row < 7; ++row)
        for (int i = 0; i < 6; ++i) {
            // The 0.45 to either side opens an aisle. Seats 2 and 3 lie at ±0.975 and are 0.85
            // wide, which leaves 1.1 between them, while neighbours in a block are only 0.2 apart.
            const float x = (float(i) - 2.5f) * 1.05f + (i < 3 ? -0.45f : 0.45f), z = -6 + 1.5f * float(row);
            r.Thing();
            r.Box({x, F + 0.35f, z}, {0.85f, 0.25f, 0.75f}, Plain(0xD23C4A));
            // The screen is at the far end of z, so the back of a seat goes to the lower z.
            r.Box({x, F + 0.5f, z - 0.4f}, {0.85f, 0.95f, 0.18f}, Plain(0xD23C4A));
            r.Box({x, F, z}, {0.7f, 0.35f, 0.5f}, Plain(0x2C1A20));
        }
    r.Thing();
    r.Box({0, F + 1.6f, 7.4f}, {6.6f, 3.6f, 0.08f}, Plain(0xFFF6E0, 0.75f));
    r.Thing();  // what is on: a sun over a sea
    r.Box({0, F + 1.6f, 7.34f}, {6.6f, 1.4f, 0.05f}, Plain(0x2A7F86, 0.6f));
    r.Thing();
    // Its lower edge, F + 3.7 - 0.7, is F + 3, where the sea's upper edge lies: the sun stands on
    // the horizon. It is a thing apart from the sea and the screen.
    r.Model.Ball({1.2f, F + 3.7f, 7.3f}, {0.7f, 0.7f, 0.06f}, Plain(0xFF8A3C, 0.9f), 1, 0);
    for (const float side : {-1.f, 1.f}) {
        r.Thing();
        r.Box({side * 3.55f, F, 7.1f}, {0.6f, 6, 0.5f}, Plain(0xB23A48));
    }
}

}  // namespace content::furniture
