/*
 * Makes vehicle solids out of a few profile lines, and holds the helpers for lamps, numbers,
 * wheels, beams, wakes and riders. On reads a profile at any z, and Body, AddSideGlass and
 * AddScreen all measure through it, so the glass follows the same lines as the shell. Functions
 * taking a Solid extend that solid, while those taking a Model add to its open part or begin new
 * ones, which makes the order of calls matter. Body and AddWheels leave out arches and separate
 * wheels when the detail is not near.
 */
#include "content/vehicles/Coachwork.h"

#include "content/modelling/Inks.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace content::vehicles {

using namespace ink;

// The line must not be empty and must run from large z to small. Beyond either end the end value
// holds. For the sedan's Top at z 0.58, halfway between 0.98 and 0.18, the result is 1.15.
float On(const Line& line, float z) {
    if (z >= line.front().x) return line.front().y;
    // On reaching point i, z is known to be less than the z of point i - 1. The divisor is
    // therefore positive whenever the test succeeds, even if two points share a z.
    for (size_t i = 1; i < line.size(); ++i)
        if (z >= line[i].x)
            return engine::Lerp(line[i].y, line[i - 1].y, (z - line[i].x) / (line[i - 1].x - line[i].x));
    return line.back().y;
}

Solid Coachwork::Body(Ink ink) const {
    const bool near = Detail() == DetailLevel::Near;
    struct Knot {
        float Z;
        bool IsArch;
    };
    std::vector<Knot> knots;
    // Only Top and Plan set stations of their own; Edge and Belt are merely sampled there, so a
    // bend in them between stations is not seen.
    for (const Line* line : {&Top, &Plan})
        for (const Vec2& p : *line) knots.push_back({p.x, false});
    // Each arch needs four stations: the outer two, at 1.32 radii, where the sill begins to rise,
    // and the inner two, at 0.66 radii, where it is fully raised.
    if (near)
        for (const Vec2& wheel : Wheels)
            for (const float at : {1.32f, 0.66f, -0.66f, -1.32f}) knots.push_back({wheel.x + at * wheel.y, true});
    std::ranges::sort(knots, std::greater{}, &Knot::Z);

    std::vector<Station> stations;
    for (const auto& [z, isArch] : knots) {
        // Drops stations too close to the last one kept, which also removes duplicates such as
        // 2.30 in both Top and Plan of the sedan. Arch stations may stand closer, since the shape
        // of the opening depends on them.
        if (!stations.empty() && stations.back().Z - z < (isArch ? 0.03f : 0.07f)) continue;
        // Keeps the heights in order where the nose gets low. At the sedan's front the top is 0.66
        // and the belt 0.62, so the waist drops from 0.73 to 0.59.
        const float width = On(Plan, z), top = On(Top, z), belt = std::min(On(Belt, z), top - 0.035f),
                    waist = std::min(Waist, belt - 0.03f);
        float sill = Sill;
        if (near)
            for (const Vec2& wheel : Wheels) {
                // This is 1 up to 0.66 radii from the axle and falls to 0 at 1.32; at 0.99 radii
                // it is 0.5. The sill rises by that share towards 2.16 radii, but stays 0.02 below
                // the waist. The sedan would reach 0.734 and is held at 0.71.
                const float arch = std::clamp((1.32f - std::abs(z - wheel.x) / wheel.y) / 0.66f, 0.f, 1.f);
                sill = std::max(sill, engine::Lerp(Sill, std::min(waist - 0.02f, wheel.y * 2.16f), arch));
            }
        stations.push_back({z,
                            {{width * Tuck, sill},
                             {width, waist},
                             {width * (Tuck + 0.015f), belt},
                             {std::min(On(Edge, z), width * 0.97f), top}}});
    }
    // Faces spanning the body from side to side have their middle at x 0. Of these, the height
    // test leaves out the roof, and the normals leave out upward faces and the flat ends of nose
    // and tail.
    return Skin(stations, ink).Dye(Dark, [&](Vec3 normal, Vec3 middle) {  // underside and arches
        return std::abs(middle.x) < 0.01f && middle.y < Waist && normal.y < 0.3f && std::abs(normal.z) < 0.99f;
    });
}

// The outline climbs the front edge, follows the roof points backwards and comes down the rear
// edge. The lower edge is one straight line between the two belt heights.
void Coachwork::AddSideGlass(Solid& body, float front, float back, float low, float high) const {
    std::vector<Vec2> outline{{front, On(Belt, front) + low}};
    // Where the bonnet line is low, roof less margin could fall below the belt; the pane then
    // keeps a height of at least 0.01 here.
    outline.push_back({front, std::max(On(Top, front) - high, outline[0].y + 0.01f)});
    for (const Vec2& p : Top)
        if (p.x < front - 0.05f && p.x > back + 0.05f) outline.push_back({p.x, p.y - high});
    outline.push_back({back, std::max(On(Top, back) - high, On(Belt, back) + low + 0.01f)});
    outline.push_back({back, On(Belt, back) + low});
    body.Decal(Side::Sides, outline, Pane);
}

void Coachwork::AddScreen(Solid& body, Side side, float lower, float upper, float in) const {
    // The pane leaves a tenth of the height free below and 6 percent above. The sedan's
    // windscreen, between 0.92 and 1.38, has glass from 0.966 to about 1.352.
    const float y0 = On(Top, lower), y1 = On(Top, upper), gap = (y1 - y0) * 0.10f;
    const float x0 = On(Edge, lower) - in, x1 = On(Edge, upper) - in * 0.8f;
    body.Decal(side, {{-x0, y0 + gap}, {-x1, y1 - gap * 0.6f}, {x1, y1 - gap * 0.6f}, {x0, y0 + gap}}, Pane);
}

void Coachwork::AddWheels(Model& t, float track, float width) const {
    for (size_t i = 0; i < Wheels.size(); ++i) {
        const float z = Wheels[i].x, radius = Wheels[i].y;
        if (!t.IsNear()) {
            // From afar one roller per axle stands for both wheels. It is lifted by its radius to
            // rest on the road, and no part is begun, so it joins the open one.
            t += Lathe({{radius, -track - width * 0.4f}, {radius, track + width * 0.4f}}, 8, Rubber, 0.5f)
                     .Turn(0, 0, 90)
                     .At(0, radius, z);
            continue;
        }
        for (const float side : {-1.f, 1.f}) {
            const Vec3 at(side * track, radius, z);
            // The first entry of Wheels has to be the front axle. Each of its wheels gets a part
            // turning about its own centre, while the rear part is begun once, on the left, and
            // takes in the right wheel as well.
            if (i == 0) t.Begin(side < 0 ? "wheel front left" : "wheel front right", at);
            if (i == 1 && side < 0) t.Begin("wheels rear", {0, radius, z});
            t += Wheel(radius, width, side).At(at);
        }
    }
}

std::vector<Vec2> RectangleAt(Vec2 low, Vec2 high) { return {low, {low.x, high.y}, high, {high.x, low.y}}; }

std::vector<Vec2> CircleAt(Vec2 middle, float radius, int sides) {
    std::vector<Vec2> outline;
    for (int i = 0; i < sides; ++i) {
        // The half step gives eight sides a flat top and bottom instead of a corner there.
        const float angle = (float(i) + 0.5f) * FullTurn / float(sides);
        outline.push_back(middle + Vec2(std::cos(angle), std::sin(angle)) * radius);
    }
    return outline;
}

// The outline is taken by value because it is flipped in place for the second decal.
void AddPair(Solid& body, Side side, std::vector<Vec2> outline, Ink ink, float lift) {
    body.Decal(side, outline, ink, lift);
    for (Vec2& p : outline) p.x = -p.x;
    body.Decal(side, outline, ink, lift);
}

// Each digit has seven flags, matched by index to the bars below: top, upper left, upper right,
// middle, lower left, lower right, bottom. Only the characters 0 to 9 are valid, as they index the
// table directly.
void AddNumber(Solid& body, Side side, std::string_view digits, Vec2 at, float height, Ink ink, float way) {
    constexpr const char* Strokes[] = {"1110111", "0010010", "1011101", "1011011", "0111010",
                                       "1101011", "1101111", "1010010", "1111111", "1111011"};
    const float width = height / 2, thick = height * 0.17f, middle = height / 2;
    const Vec2 bars[][2] = {{{0, height - thick}, {width, height}},
                            {{0, middle}, {thick, height}},
                            {{width - thick, middle}, {width, height}},
                            {{0, middle - thick / 2}, {width, middle + thick / 2}},
                            {{0, 0}, {thick, middle}},
                            {{width - thick, 0}, {width, middle}},
                            {{0, 0}, {width, thick}}};
    for (const char digit : digits) {
        for (size_t i = 0; i < std::size(bars); ++i)
            if (Strokes[digit - '0'][i] == '1')
                body.Decal(side, at + bars[i][0] * Vec2(way, 1), at + bars[i][1] * Vec2(way, 1), ink, 0.016f);
        // A digit is half its height wide, so this step leaves a gap of 0.18 heights. A negative
        // way flips bars and step alike.
        at.x += way * height * 0.68f;
    }
}

Solid Wheel(float radius, float width, float side) {
    // The steps below rely on Lathe putting its two end faces last, the inner one before the outer
    // one. The outer one becomes the hub.
    Solid wheel = Lathe({{radius, -width / 2}, {radius, width / 2}, {radius * 0.62f, width / 2}}, 10, Rubber);
    wheel.Faces.back().Ink = Steel;
    wheel.Faces.erase(wheel.Faces.end() - 2);  // nobody sees its inner face
    return wheel.Turn(0, 0, -90 * side);
}

void AddBeams(Model& t, float nose, float half) {
    constexpr int Corners = 16;
    const Vec3 middle(0, 0.07f, nose + 2.2f);
    // Two half ellipses share the middle, reaching 12 forward and 3.2 back. For a nose at 2.30 the
    // light runs from z 1.3 to 16.5. Corner 16 meets corner 0, which closes the fan.
    const auto rim = [&](int corner) {
        const Vec3 way = Polar(1, FullTurn * float(corner) / Corners);
        return middle + way * Vec3(half + 2.4f, 0, way.z > 0 ? 12.f : 3.2f);
    };
    t.Begin("beam", middle, "");  // it stays on the road when the body leans
    for (int i = 0; i < Corners; ++i) t += Flat({middle, rim(i), rim(i + 1)}, Ink(0xFFE2AE, Finish::Beam));
}

void AddWake(Model& t, float stern, float half, float length) {
    constexpr Ink foam(0xE9F4F2);
    t.Begin("wake", {0, 0, stern});
    // Each side gets two streaks; the second starts 0.45 lengths further back and further out, so
    // the wake widens behind the stern.
    for (const float side : {-1.f, 1.f})
        for (const float way : {0.f, 0.45f}) {
            const float inner = side * half * (0.75f + 1.1f * way);
            t += Sheet({{inner, 0.03f, stern + half * 0.9f - way * length},
                        {inner + side * half * 0.3f, 0.03f, stern + half * 0.6f - way * length},
                        {side * half * (1.05f + 1.1f * (way + 0.4f)), 0.03f, stern - (way + 0.4f) * length}},
                       foam);
        }
    // Lies 0.01 above the side streaks, so that overlapping foam does not share one plane.
    t += Sheet({{-half * 0.45f, 0.04f, stern + 0.1f},
                {half * 0.45f, 0.04f, stern + 0.1f},
                {half * 0.25f, 0.04f, stern - length * 0.30f},
                {-half * 0.08f, 0.04f, stern - length * 0.42f},
                {-half * 0.30f, 0.04f, stern - length * 0.24f}},
               foam);
}

// A positive lean, in radians, tips the trunk forward. Grip and peg are those of the side with
// positive x.
Solid Rider(Vec3 hip, Vec3 grip, Vec3 peg, float lean, Ink coat, Ink legs, Ink helmet) {
    const Vec3 up(0, std::cos(lean), std::sin(lean)), ahead(0, -up.z, up.y), shoulder = hip + up * 0.46f;
    const Vec3 head = shoulder + up * 0.21f + Vec3(0, 0.04f, 0.01f),
               elbow = (shoulder + grip) / 2.f + Vec3(0.24f, -0.10f, -0.04f),
               knee = (hip + peg) / 2.f + Vec3(0.10f, 0.13f, 0.23f);
    Solid rider = Tube({shoulder - up * 0.05f + Vec3(0.19f, 0, 0), elbow, grip}, {0.075f, 0.055f, 0.05f}, 5, coat);
    rider += Tube({hip + Vec3(0.09f, 0.02f, 0), knee, peg}, {0.10f, 0.075f, 0.055f}, 5, legs);
    rider += Box({0.11f, 0.10f, 0.27f}, Dark).At(peg + Vec3(0, -0.06f, 0.05f));
    // Has to come before trunk and head are added, as these already cover both sides and would be
    // doubled.
    rider.Mirror();
    const auto ring = [&](Vec3 middle, float half, float back, float front) {
        const Vec3 side(half, 0, 0);
        return Ring{middle - side - ahead * back * 0.6f,  middle - side * 0.5f - ahead * back,
                    middle + side * 0.5f - ahead * back,  middle + side - ahead * back * 0.6f,
                    middle + side * 0.8f + ahead * front, middle - side * 0.8f + ahead * front};
    };
    rider += Loft({ring(hip - up * 0.08f, 0.15f, 0.13f, 0.12f), ring(hip + up * 0.16f, 0.15f, 0.14f, 0.11f),
                   ring(shoulder - up * 0.04f, 0.23f, 0.16f, 0.11f), ring(shoulder + up * 0.07f, 0.10f, 0.09f, 0.08f)},
                  coat);
    Solid cap =
        Spindle({{-0.15f, 0.06f, 0.07f}, {-0.09f, 0.125f, 0.13f}, {0.05f, 0.13f, 0.14f}, {0.14f, 0.09f, 0.10f, -0.02f}},
                8, helmet, 0)
            .At(head);
    // The visor is placed in the rider's coordinates, hence after the cap has been moved to the
    // head, and before joining, so that it can only land on the cap.
    cap.Decal(Side::Front, {head.x - 0.11f, head.y - 0.05f}, {head.x + 0.11f, head.y + 0.06f}, Pane, 0.008f);
    return rider + cap;
}

}  // namespace content::vehicles
