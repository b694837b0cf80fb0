/*
 * Reads from the plan of the city what lies round one crossing, and answers where and when people
 * may walk there. The constructor gathers obstacles and seats first, then lays a fixed pattern of
 * spots before the houses and drops those that the obstacles block. Outside and IsGreen change
 * nothing: they work from fixed measures of the street and from the time passed in.
 */
#include "content/people/Crossing.h"

#include <cmath>

namespace content {

using enum game::StaticRendererType;

namespace {

// Measured from the middle line of a road; the pavement between the two is 4.4 m wide.
constexpr float Kerb = 8.35f, Wall = 12.75f;
constexpr float Round12 = 24;  // seconds of both signals

Vec2 Flat(Vec3 v) { return {v.x, v.z}; }

/// Degrees that somebody faces who looks from the houses onto the street, and the way there.
float ToStreet(Vec2 fromMiddle) {
    const bool alongZ = std::abs(fromMiddle.x) < std::abs(fromMiddle.y);
    return alongZ ? (fromMiddle.x > 0 ? 270.f : 90.f) : (fromMiddle.y > 0 ? 180.f : 0.f);
}

}  // namespace

Crossing::Crossing(const CityPlan& plan, Vec2 middle, float reach) : Middle(middle), Reach(reach) {
    const auto isNear = [&](Vec3 place) { return place.y < 1 && glm::distance(Flat(place), middle) < reach; };
    for (const CityPlan::Prop& prop : plan.Props) {
        if (!isNear(prop.Place)) continue;
        // A bench gets no round of its own: its 0 skips the push here, and its three seats below
        // bring one each.
        const float radius = prop.Kind == Tree || prop.Kind == Pole                                      ? 0.25f
                             : prop.Kind == FireHydrant || prop.Kind == MailBox || prop.Kind == TrashBin ? 0.35f
                             : prop.Kind == Umbrella                                                     ? 0.1f
                             : prop.Kind == Bench                                                        ? 0.f
                                                                                                         : 0.8f;
        if (radius > 0) Things.push_back({Flat(prop.Place), radius});
        if (prop.Kind != Bench) continue;
        for (const float along : {-0.55f, 0.1f, 0.6f}) {
            const Vec3 place = prop.Pose().ToWorld({along, 0, 0.02f});
            Things.push_back({Flat(place), 0.45f});
            Seats.push_back({{place.x, 0.49f, place.z}, prop.Turn});
        }
    }
    int table = 0;
    for (const CityPlan::Furnishing& thing : plan.Furniture) {
        if (!isNear(thing.Place)) continue;
        const float radius = thing.Kind == Furniture::Kiosk       ? 1.7f
                             : thing.Kind == Furniture::Planter   ? 1.25f
                             : thing.Kind == Furniture::FlowerBox ? 0.8f
                                                                  : 0.2f;
        if (thing.Kind != Furniture::CafeTable && thing.Kind != Furniture::FlowerBox)
            Things.push_back({Flat(thing.Place), radius});
        if (thing.Kind == Furniture::FlowerBox)
            for (const float x : {-0.75f, 0.f, 0.75f}) Things.push_back({Flat(thing.Pose().ToWorld({x, 0, 0})), 0.45f});
        if (thing.Kind != Furniture::CafeTable) continue;
        for (const float side : {-1.f, 1.f}) {
            const Vec3 seat = thing.Pose().ToWorld({side * 0.93f, 0, 0.35f});
            Things.push_back({Flat(seat), 0.42f});
            // Both seats of a table carry the same number, by which StreetCrowd::Settle knows
            // company; seats on benches keep -1.
            Seats.push_back({{seat.x, 0.52f, seat.z}, thing.Turn - side * 90, false, table});
        }
        Things.push_back({Flat(thing.Pose().ToWorld({0, 0, 0.35f})), 0.55f});
        table++;
    }
    for (const float x : {-1.f, 1.f})
        for (const float z : {-1.f, 1.f}) {
            for (const float along : {17.f, 24.f, 31.f, 38.f, 46.f})
                for (const bool alongX : {false, true}) {
                    const Vec2 away = alongX ? Vec2(x * along, z * 12.15f) : Vec2(x * 12.15f, z * along);
                    // ToStreet looks away from the houses, so 180 more turns him to the window:
                    // for (12.15, 17) it gives 270, and 450 is the same as 90, towards +x.
                    Windows.push_back({middle + away, ToStreet(away) + 180});
                }
            Corners.push_back({middle + Vec2(x * 12.0f, z * 12.2f), 0});
            for (const float along : {15.5f, 17.f, 24.5f, 28.f, 31.f, 35.f}) {
                Corners.push_back({middle + Vec2(x * 12.2f, z * along), 0});
                Corners.push_back({middle + Vec2(x * along, z * 12.2f), 0});
            }
        }
    // The things must be complete by now, as the spots are weighed against them here.
    const auto blocked = [&](const Spot& spot) {
        return std::ranges::any_of(
            Things, [&](const Round& thing) { return glm::distance(thing.At, spot.At) < thing.Radius + 0.6f; });
    };
    std::erase_if(Windows, blocked);
    std::erase_if(Corners, [&](const Spot& spot) {  // others must get past them
        return std::ranges::any_of(
            Things, [&](const Round& thing) { return glm::distance(thing.At, spot.At) < thing.Radius + 3.1f; });
    });
}

float Crossing::Outside(Vec2 place, bool crosses) const {
    const Vec2 away = glm::abs(place - Middle);
    // The smaller distance is to the nearer middle line, the larger runs along that road. A place
    // (3, 20) from the middle is on the road: 5.35 m from the kerb, or, if crosses is set, 6.3 m
    // from the zebra, which spans 10.3 to 13.7.
    const float toStreet = std::min(away.x, away.y), along = std::max(away.x, away.y);
    if (toStreet > Wall) return toStreet - Wall;
    if (toStreet >= Kerb) return 0;
    if (crosses) return std::max({10.3f - along, along - 13.7f, 0.f});
    return Kerb - toStreet;
}

bool Crossing::IsGreen(int road, double now, float need) const {
    // The two roads are half a round apart. With a need of 5 the first 10 of 24 seconds count as
    // green, with 6 the first 9: who needs longer is refused sooner.
    const float t = float(std::fmod(now + (road ? Round12 / 2 : 0), Round12));
    return t < Round12 / 2 - need + 3;
}

}  // namespace content
