/*
 * Builds small models of street furniture, plants, cars and people out of a few simple solids.
 * PropModel picks a builder from a table, and the builder adds its parts to a fresh Masonry whose
 * mesh is then handed out. Each builder makes a detailed shape for near and a cheaper one of about
 * the same outline for everything else, so a change to one usually needs the same in the other.
 */
#include "content/city/PropModels.h"

#include "content/city/Palette.h"

namespace content {

namespace {

constexpr Facing Plain(Color color) { return {color}; }
// Painted goes on leaves, car bodies and upper clothes, and is marked as Paint::Wall on white. The
// others bring their own fixed colour.
const Facing Painted{engine::White, Paint::Wall},
    Trunk = Plain(palette::Trunk), Iron = Plain(palette::Iron), Glass = Plain(Color::Hex(0x212B38)),
    Tyre = Plain(Color::Hex(0x141417)), Timber = Plain(Color::Hex(0x9E6B45)), Trousers = Plain(Color::Hex(0x424D66)),
    Skin = Plain(Color::Hex(0xD6A380)), Hair = Plain(Color::Hex(0x38261F)),
    Lamp = Plain(Color::Hex(0xFFF2D9)).Glowing(1), HeadLamp = Plain(Color::Hex(0xFFF2CC)).Glowing(1),
    TailLamp = Plain(Color::Hex(0xE61A14)).Glowing(0.45f);

/// A frustum between two rectangles: limbs, cabins.
void Taper(Masonry& m, Vec3 lower, Vec2 lowerHalf, Vec3 upper, Vec2 upperHalf, const Facing& facing,
           bool closed = true) {
    constexpr Vec2 Corners[] = {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}};
    Vec3 low[4], high[4];
    for (int i = 0; i < 4; ++i) {
        low[i] = lower + Vec3(Corners[i].x * lowerHalf.x, 0, Corners[i].y * lowerHalf.y);
        high[i] = upper + Vec3(Corners[i].x * upperHalf.x, 0, Corners[i].y * upperHalf.y);
    }
    for (int i = 0; i < 4; ++i) m.Quad(low[(i + 1) % 4], high[(i + 1) % 4], high[i], low[i], facing);
    // Only the top is ever closed, never the bottom. Where another part covers the top, callers
    // pass false and save the face.
    if (closed) m.Quad(high[0], high[1], high[2], high[3], facing);
}

void Tree(Masonry& m, bool near) {
    // The single ball spans heights 1.5 to 6.7 and has no trunk; the near crown ends at 6.65, so
    // the tree hardly changes its height between levels.
    if (!near) return m.Ball({0, 4.1f, 0}, {2.3f, 2.6f, 2.3f}, Painted, 5, 0.1f, true);
    m.Drum({0, 0, 0}, 0.28f, 0.18f, 2.6f, 4, Trunk, false);
    m.Ball({0, 5, 0}, {1.75f, 1.65f, 1.75f}, Painted, 5, 0.12f);
    m.Ball({1.15f, 3.9f, 0.5f}, {1.45f, 1.25f, 1.45f}, Painted, 9, 0.12f);
    m.Ball({-0.9f, 3.8f, 0.9f}, {1.5f, 1.3f, 1.5f}, Painted, 13, 0.12f);
    m.Ball({-0.2f, 3.9f, -1.15f}, {1.5f, 1.3f, 1.5f}, Painted, 17, 0.12f);
}

void Fir(Masonry& m, bool near) {
    if (!near) return m.Drum({0, 1.3f, 0}, 2, 0, 5.6f, 4, Painted);
    m.Drum({0, 0, 0}, 0.22f, 0.16f, 2, 4, Trunk, false);
    m.Drum({0, 1.6f, 0}, 2, 0.9f, 2.6f, 6, Painted);
    // Starts at 3.6, below the top of the lower cone at 4.2, so that no gap shows between them.
    m.Drum({0, 3.6f, 0}, 1.5f, 0, 3.6f, 6, Painted, true, 23);
}

void StreetLamp(Masonry& m, bool near) {
    if (near)
        m.Drum({0, 0, 0}, 0.14f, 0.09f, 6.6f, 4, Iron, false);
    else
        m.Block({-0.1f, 0, -0.1f}, {0.1f, 6.5f, 0.1f}, Iron, Masonry::Sides);
    if (near) m.Block({-0.09f, 6.5f, -0.1f}, {2.3f, 6.65f, 0.1f}, Iron, Masonry::All);
    m.Block({1.5f, 6.3f, -0.22f}, {2.6f, 6.5f, 0.22f}, Lamp, Masonry::All);
}

void Car(Masonry& m, bool near) {
    constexpr Vec2 Side(0.9f, 2.1f);
    m.Block({-Side.x, 0.35f, -Side.y}, {Side.x, 0.95f, Side.y}, Painted);
    Taper(m, {0, 0.95f, -0.3f}, {0.82f, 1.2f}, {0, 1.5f, -0.38f}, {0.68f, 0.62f}, Glass, false);
    // The roof of the cabin, painted because the glass below is left open. It must match the upper
    // rectangle of the Taper: z from -0.38 - 0.62 = -1 to -0.38 + 0.62 = 0.24.
    m.Quad({-0.68f, 1.5f, -1}, {-0.68f, 1.5f, 0.24f}, {0.68f, 1.5f, 0.24f}, {0.68f, 1.5f, -1}, Painted);
    if (!near) return;
    for (const float x : {-0.85f, 0.85f})
        for (const float z : {-1.4f, 1.3f}) m.Box({x, 0, z}, {0.2f, 0.66f, 0.66f}, Tyre);
    // Head lamps are at +z, so a car faces that way.
    for (const float x : {-0.6f, 0.6f}) {
        m.Box({x, 0.6f, Side.y}, {0.4f, 0.2f, 0.08f}, HeadLamp, Masonry::Sides);
        m.Box({x, 0.65f, -Side.y}, {0.4f, 0.2f, 0.08f}, TailLamp, Masonry::Sides);
    }
}

void Bench(Masonry& m, bool near) {
    m.Block({-0.9f, 0.4f, -0.25f}, {0.9f, 0.5f, 0.25f}, Timber);
    if (!near) return;
    m.Block({-0.9f, 0.5f, 0.2f}, {0.9f, 1, 0.26f}, Timber);
    for (const float x : {-0.75f, 0.75f}) m.Box({x, 0, 0}, {0.1f, 0.4f, 0.4f}, Iron, Masonry::Sides);
}

void Person(Masonry& m, bool near) {
    if (!near) {
        Taper(m, {0, 0, 0}, {0.14f, 0.14f}, {0, 0.88f, 0}, {0.17f, 0.11f}, Trousers, false);
        Taper(m, {0, 0.88f, 0}, {0.24f, 0.13f}, {0, 1.46f, 0}, {0.24f, 0.12f}, Painted);
        return Taper(m, {0, 1.48f, 0}, {0.10f, 0.11f}, {0, 1.74f, 0}, {0.10f, 0.11f}, Hair);
    }
    // The leg's foot is moved by -side in z and the hand by +side, so arm and leg of one side
    // swing against each other.
    for (const float side : {-1.f, 1.f}) {  // in mid-stride
        Taper(m, {side * 0.10f, 0, -side * 0.16f}, {0.07f, 0.09f}, {side * 0.09f, 0.88f, 0}, {0.09f, 0.10f}, Trousers,
              false);
        Taper(m, {side * 0.30f, 0.82f, side * 0.12f}, {0.045f, 0.05f}, {side * 0.25f, 1.44f, 0}, {0.06f, 0.07f},
              Painted);
    }
    Taper(m, {0, 0.86f, 0}, {0.17f, 0.11f}, {0, 1.46f, 0}, {0.22f, 0.12f}, Painted);
    Taper(m, {0, 1.48f, 0.01f}, {0.085f, 0.09f}, {0, 1.68f, 0.01f}, {0.10f, 0.11f}, Skin);
    Taper(m, {0, 1.64f, -0.02f}, {0.11f, 0.12f}, {0, 1.76f, -0.02f}, {0.09f, 0.10f}, Hair);
}

}  // namespace

MeshData PropModel(Prop prop, Level level) {
    // Indexed by the value of Prop, so the order must be that of its enumerators, and a new prop
    // needs its builder at the same place.
    constexpr void (*Models[])(Masonry&, bool) = {Tree, Fir, StreetLamp, Car, Bench, Person};
    Masonry masonry;
    Models[size_t(prop)](masonry, level == Level::Near);
    return std::move(masonry.Mesh);
}

}  // namespace content
