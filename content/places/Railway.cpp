/*
 * Builds a station of two mirrored halves, and the row of pillars for its line. Station runs once
 * for side -1 and once for side 1, adding platform, vault, ribs, edge light and stairs; the sign
 * comes last and is shared. OnVault is the one formula for the arch, so plates, ribs and light
 * follow it together when it changes. Viaduct stands apart and takes its line from
 * CityMap::RailSide.
 */
#include "content/city/CityMap.h"
#include "content/modelling/Inks.h"
#include "content/places/Places.h"

#include <algorithm>
#include <cmath>

namespace content::places {

using namespace modelling;
using namespace modelling::ink;

namespace {

constexpr float Half = 46, Platform = 9.9f;

/// A quarter of an arch over the platform; the vault swells in its middle.
Vec3 OnVault(float side, float way, float z) {
    // Way runs from 0 at the foot to 1 at the slot. There the angle is 1.32, short of a quarter
    // turn, so x is still 11 * 0.248 = 2.7 and the two halves leave about 5.5 m open.
    const float angle = way * 1.32f, swell = 1 - 0.20f * (z / Half) * (z / Half);
    return {side * 11 * std::cos(angle), 9.5f + 13.5f * std::sin(angle) * swell, z};
}

Solid Vault(float side, int ribs, int steps) {
    constexpr Ink shell(0xEBE7DD, Finish::Flood), inside(0xF3EDE0, Finish::Flood);
    Solid vault;
    for (int rib = 0; rib < ribs; ++rib)
        for (int i = 0; i < steps; ++i) {
            const float low = float(i) / float(steps), high = float(i + 1) / float(steps);
            const float from = -Half + 2 * Half * float(rib) / float(ribs), to = from + 2 * Half / float(ribs);
            // The row at the slot is a stripe on every rib, and odd ribs are striped from the
            // third row up; row 0 stays glass whatever this says.
            const bool isStripe = i == steps - 1 || (rib % 2 && i > 1);
            Solid plate;
            plate.Faces.push_back(
                {{OnVault(side, low, from), OnVault(side, high, from), OnVault(side, high, to), OnVault(side, low, to)},
                 i == 0     ? Pane
                 : isStripe ? Trim
                            : shell});
            // The corners are listed alike for both sides, so on one of them the plate faces
            // inwards until it is flipped.
            if (glm::dot(plate.Faces[0].Normal(), Vec3(side, 0.6f, 0)) < 0) plate.Flip();
            vault += plate;
            vault += plate.Flip().Dye(inside).At(-side * 0.25f, -0.25f, 0);  // apart, or each darkens the other
        }
    return vault;
}

Solid Ribs(float side, int ribs) {
    // Pulls the ribs further in than the inner skin, which lies only 0.25 inside the shell.
    const Vec3 inward(side * 0.45f, 0.4f, 0);
    Solid all;
    for (int rib = 0; rib < ribs; ++rib) {
        const float z = -Half + 2 * Half * float(rib) / float(ribs);
        const auto at = [&](float way) { return OnVault(side, way, z) - inward; };
        all += Tube({{side * 9.5f, 0, z}, at(0), at(0.35f), at(0.7f), at(1)}, {0.42f, 0.38f, 0.32f, 0.28f, 0.24f}, 4,
                    Chalk);
    }
    return all;
}

/// Down to the pavement.
Solid Flight(float side, int steps) {
    const float inner = std::min(side * 8.3f, side * 9.9f), outer = std::max(side * 8.3f, side * 9.9f);
    Solid flight;
    for (int i = 0; i < steps; ++i) {
        // With 33 steps each one falls 9.9 / 33 = 0.3 m, and the last tread lies 0.3 m above the
        // ground. The extra 0.3 in z tucks each step under the one before.
        const float down = float(i) / float(steps), y = Platform * (1 - down), z = -Half - 17 * down;
        flight += Box({inner, y - 1.1f, z - 17.f / steps}, {outer, y, z + 0.3f}, Granite);
    }
    // Both ends lie 1.1 m above the line of the stairs, so the rails run parallel to it.
    for (const float x : {8.3f, 9.9f}) flight += Bar({side * x, 11, -Half}, {side * x, 1.1f, -63}, 0.07f, Trim, 3);
    return flight;
}

}  // namespace

/// A striped vault from pavement to pavement: the road runs below, a slot over the track stays open to the sky.
void Station(Model& t) {
    const int ribs = t.Count(8, 4), steps = t.Count(6, 3);
    for (const float side : {-1.f, 1.f}) {
        constexpr float Wall = 10.7f;  // the stairs arrive beside it
        t += Box({std::min(side * 2, side * Wall), 8.7f, -Half}, {std::max(side * 2, side * Wall), Platform, Half},
                 Ink(0xD6CDBD))
                 .Dye(Ink(0xB8AF9F, Finish::Flood), [](Vec3 normal, Vec3) { return normal.y > 0.9f; });
        t += Rectangle({std::min(side * 2, side * 2.5f), -Half}, {std::max(side * 2, side * 2.5f), Half},
                       Platform + 0.04f, Ink(0xF5C242));
        t += Vault(side, ribs, steps);
        if (t.IsNear()) t += Ribs(side, ribs);
        t += Bar(OnVault(side, 1, -Half), OnVault(side, 1, Half), 0.35f, WhiteLight);
        t += Flight(side, t.Count(33, 3));
    }
    Solid sign = Box({-6, 20.6f, -47}, {6, 24, -46.2f}, Trim);
    for (int i = 0; i < 5; ++i)
        sign.Decal(Side::Back, {-4.6f + 2 * i, 21.5f}, {-3.4f + 2 * i, 23.1f}, WhiteLight, 0.05f);
    t += sign;
}

void Viaduct(Model& t) {
    constexpr Ink concrete(0xC9C1B2);
    constexpr float Side = CityMap::RailSide, Apart = 30;
    // Takes half widths at two heights and mirrors them into eight corners; different widths below
    // and above give a taper.
    const auto block = [&](Vec3 low, Vec3 high) {
        std::vector<Vec3> corners;
        for (const Vec3& p : {low, high})
            for (const float x : {-1.f, 1.f})
                for (const float z : {-1.f, 1.f}) corners.push_back({x * p.x, p.y, z * p.z});
        return Hull(corners, concrete);
    };
    const Solid pillar = block({1, 0, 0.9f}, {0.9f, 5, 0.8f}) + block({0.9f, 4.9f, 0.8f}, {1, 8, 2.3f});
    // The remainder is the signed distance to the nearest multiple of 150, so a pillar just short
    // of a crossing is left out like one just past it.
    for (float x = -Side + Apart; x <= Side - Apart; x += Apart)
        if (std::abs(std::remainder(x, 150.f)) > 1) t += Solid(pillar).At(x, 0, Side);  // crossings stay free
}

}  // namespace content::places
