/*
 * Fills a street with people and runs them frame by frame. OnFrame fills the crowd once, lets
 * Notice and Meet give people a mood towards the hero, then sends the calm through Live and the
 * others through React; these set wishes on a person's Stride, and Advance carries them out.
 * Walkers get their next point from Way and their velocity from Choose. Alarm comes from outside
 * this loop and overrides moods. People refer to one another by index into _people, so its order
 * must not change once Settle has run. Until, Glance, Leg and Seat change their meaning with the
 * state.
 */
#include "content/people/Crowd.h"

#include "content/people/Bustle.h"
#include "content/people/Dog.h"
#include "content/people/Limp.h"
#include "engine/animation/Animator.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/platform/Watch.h"
#include "engine/render/Camera.h"

#include <cmath>

namespace content {

using engine::Lerp, engine::RandomSource;

namespace {

constexpr float Body = 0.27f;  // metres from the middle of a body to its sides
constexpr float Sees = 4.5f;   // seconds ahead that people avoid each other

Vec2 Flat(Vec3 v) { return {v.x, v.z}; }
float YawOf(Vec2 way) { return engine::Degrees(std::atan2(way.x, way.y)); }
// Degrees count as in YawOf, from +z towards +x, so Turned({0, 1}, yaw) is the way that somebody
// with that yaw faces: 90 turns (0, 1) into (1, 0).
Vec2 Turned(Vec2 way, float degrees) {
    const float c = std::cos(engine::Radians(degrees)), s = std::sin(engine::Radians(degrees));
    return {way.x * c + way.y * s, way.y * c - way.x * s};  // to the right
}

/// Seconds until two rounds touch; far off: they don't.
float Meets(Vec2 apart, Vec2 nears, float radius) {
    // Solves |apart - nears * t| = radius for the earlier t. At 5 m apart, closing at 1 m/s with a
    // radius of 1, c is 24, b is 5 and root is 1, so they touch after 4 s.
    const float c = glm::dot(apart, apart) - radius * radius;
    // They overlap already; Choose tests for exactly this 0.
    if (c < 0) return 0;
    const float a = glm::dot(nears, nears), b = glm::dot(apart, nears);
    // They draw apart, or hardly move against each other: no meeting, and no division by a speed
    // near zero.
    if (b <= 0 || a < 1e-5f) return 1e3f;
    const float root = b * b - a * c;
    return root < 0 ? 1e3f : (b - std::sqrt(root)) / a;
}

}  // namespace

// Counts which down on those who match, so 0 is the first of them. With too few matches the first
// person of the crowd stands in; an empty crowd gives null.
Ref<SceneObject> StreetCrowd::Find(Doing doing, int which) const {
    for (const Person& p : _people)
        if (p.Does == doing && p.Feels == Mood::Calm && which-- == 0) return p.Body.Object;
    return _people.empty() ? nullptr : _people.front().Body.Object;
}
Ref<SceneObject> StreetCrowd::Find(Mood mood, int which) const {
    for (const Person& p : _people)
        if (p.Feels == mood && which-- == 0) return p.Body.Object;
    return _people.empty() ? nullptr : _people.front().Body.Object;
}

void StreetCrowd::Fill() {
    const Bustle bustle = Bustle::At(Hour, Rain);
    // A Count set beforehand wins over the table, and Settle scales the activities to it.
    if (Count == 0) Count = int(std::lround(bustle.People));
    for (int i = 0; i < Count; i++) {
        Person& p = _people.emplace_back();
        // Seeded by the index, so the same person draws the same row of numbers in another run.
        p.Chance = RandomSource(uint64_t(i) * 31 + 9);
        p.Body = MakeTownsman(uint64_t(i * 7 + i / BodyCount * 5));  // neighbours never share a body
        p.Body.Object->SetParent(Object(), false);
        const auto agent = p.Body.Object->Add<engine::NavAgent>();  // keeps him on the ground and out of walls, no more
        agent->TurnsItself = agent->AvoidsOthers = false;
        agent->Radius = Body;
        // Age takes from the nerve: a draw of 0.8 gives 0.82 at Age 0 and 0.57 at Age 1. React
        // reads it for who films, who marvels and how fast he runs.
        p.Nerve = engine::Clamp01(p.Chance.Value() * 0.9f + 0.1f - 0.25f * p.Body.Age);
        p.Pace = p.Body.Stride->Bearing.Pace * bustle.Hurry;
    }
    Settle(0);
}

/// Who does what.
void StreetCrowd::Settle(float now) {
    const auto nearest = [&](Vec2 at) { return glm::distance(at, Focus); };
    // The sorting must come before seats are given out, since a sitter keeps the index of his
    // seat.
    std::ranges::stable_sort(Crossing->Corners, {}, [&](const Crossing::Spot& s) { return nearest(s.At); });
    std::ranges::stable_sort(Crossing->Windows, {}, [&](const Crossing::Spot& s) { return nearest(s.At); });
    // Seats are sorted by bands of 6 m, not by exact distance: 7 m and 11 m count as equal, and
    // the stable sort leaves them in the order of the plan. Chairs of one table in the same band
    // thus stay neighbours, which the test for company below needs.
    std::ranges::stable_sort(Crossing->Seats, {},
                             [&](const Crossing::Seat& s) { return std::floor(nearest(Flat(s.At)) / 6); });
    size_t i = 0;
    // One counter runs through the loops below: talkers come first in _people, then sitters, those
    // at windows and standers, and who is left walks or jogs. Null means that nobody is left.
    const auto next = [&]() -> Person* { return i < _people.size() ? &_people[i++] : nullptr; };
    const Bustle bustle = Bustle::At(Hour, Rain);
    // A crowd of 70 at an hour for 35 has a share of 2, so 3 groups become 6. The floor of 1
    // guards the division.
    const float share = float(_people.size()) / std::max(bustle.People, 1.f);
    const auto many = [&](float usual) { return int(std::lround(usual * share)); };

    for (int group = 0, groups = many(bustle.Groups); group < groups; group++) {  // two who talk, sometimes three
        Crossing::Spot* spot = nullptr;
        // Looks for a spot more than 5 m from Focus with no taken one within 10 m; the list is
        // sorted, so the first hit is the nearest.
        for (Crossing::Spot& s : Crossing->Corners) {
            const bool isFree = std::ranges::none_of(Crossing->Corners, [&](const Crossing::Spot& other) {
                return other.Taken && glm::distance(other.At, s.At) < 10;
            });
            if (isFree && nearest(s.At) > 5 && !spot) spot = &s;
        }
        // Groups without a place are dropped, and their people go to the loops below.
        if (!spot) break;
        spot->Taken = true;
        Crossing->Things.push_back({spot->At, 0.75f});  // nobody walks through a conversation
        const int size = group % 3 == 2 ? 3 : 2;
        const int first = int(i);
        const float turned = _people[i].Chance.Range(0.f, 360.f), apart = size == 2 ? 0.43f : 0.58f;
        for (int k = 0; k < size; k++)
            if (Person* p = next()) {
                // They stand evenly on a small ring and face its middle at angle + 180, give or
                // take the few degrees added.
                const float angle = turned + 360.f / size * k;
                const Vec2 at = spot->At + Turned({0, apart}, angle);
                p->Does = Doing::Talks;
                p->Partner = first;
                // For talkers Seat holds the size of the group and Partner the index of its first
                // member; Talk relies on the members being neighbours in _people. For sitters Seat
                // is an index into Seats.
                p->Seat = size;
                p->Body.Stride->Put({at.x, 0, at.y}, angle + 180 + (size == 2 ? 14.f : 4.f));
                // The first keeps None. Of the others 40% cross their arms, 30% use their pockets
                // and 30% do neither, as the second draw halves the 0.6 left over.
                p->Rests = k == 0                   ? Habit::None
                           : p->Chance.Chance(0.4f) ? Habit::ArmsCrossed
                           : p->Chance.Chance(0.5f) ? Habit::Pockets
                                                    : Habit::None;
            }
    }
    int table = -1;
    for (int k = 0, seats = many(bustle.Sit); k < int(Crossing->Seats.size()) && seats > 0; k++) {
        Crossing::Seat& seat = Crossing->Seats[size_t(k)];
        if (nearest(Flat(seat.At)) > 32) break;  // who sits farther off is missing here
        const bool company = seat.Table >= 0 && seat.Table == table;
        // Leaves gaps between strangers, but not at a table where somebody already sits: with
        // chairs 0 and 1 at one table, chair 1 is filled although 1 % 3 is 1.
        if (!company && k % 3 == 1) continue;
        if (Person* p = next()) {
            p->Does = Doing::Sits;
            p->Seat = k;
            seat.Taken = true;
            table = seat.Table;
            seats--;
            p->Body.Stride->Sits = seat.At.y;
            const Vec2 at = Flat(seat.At);
            p->Body.Stride->Put({at.x, 0, at.y}, seat.Yaw);
            p->Rests = company                  ? Habit::Explain
                       : p->Chance.Chance(0.5f) ? Habit::Telephone
                       : seat.Table >= 0        ? Habit::Cup
                                                : Habit::None;
        }
    }
    for (int k = 0, all = many(bustle.Window); k < all; k++)
        if (Person* p = next()) {
            // Steps of 3, and of 4 for the standers below, spread people over the list instead of
            // filling it from the front; the remainder wraps round a short one.
            Crossing::Spot& spot = Crossing->Windows[size_t(k * 3 + 1) % Crossing->Windows.size()];
            p->Does = Doing::Window;
            p->Body.Stride->Put({spot.At.x, 0, spot.At.y}, spot.Yaw);
            p->Goal = spot.At;
            p->Until = now + p->Chance.Range(5.f, 14.f);
        }
    for (int k = 0, all = many(bustle.Stand); k < all; k++)
        if (Person* p = next()) {
            Crossing::Spot& spot = Crossing->Windows[size_t(k * 4 + 2) % Crossing->Windows.size()];
            p->Does = Doing::Stands;
            p->Body.Stride->Put({spot.At.x, 0, spot.At.y}, spot.Yaw + 180 + p->Chance.Range(-30.f, 30.f));
            p->Rests = k % 2 ? Habit::Call : Habit::Telephone;
            p->Until = now + p->Chance.Range(9.f, 30.f);
        }
    int joggers = many(bustle.Jog), dogs = many(bustle.Dogs), last = -1;
    while (Person* p = next()) {
        const int me = int(p - _people.data());
        // Only sporty bodies use up the number of joggers, since && stops before joggers-- for the
        // rest. The pace drawn here replaces the one from Fill.
        if (p->Body.IsSporty && joggers-- > 0) p->Does = Doing::Jogs, p->Pace = p->Chance.Range(2.6f, 3.1f);
        SetOut(*p, now, true);
        if (p->Does == Doing::Jogs) continue;
        // last is a lone walker who may still get company. It is cleared once he has some or leads
        // a dog, so nobody gets two companions, and a leader is not himself beside somebody. The
        // leader has the lower index, so OnFrame moves him before his companion.
        if (last >= 0 && p->Chance.Chance(0.45f)) {  // two who go together
            const Person& first = _people[size_t(last)];
            p->Beside = last;
            p->Side = p->Chance.Chance(0.5f) ? 1 : -1;
            const Vec2 at = first.Body.Stride->Place() + Turned({p->Side * 0.7f, 0}, first.Body.Stride->Yaw());
            p->Body.Stride->Put({at.x, 0, at.y}, first.Body.Stride->Yaw());
            last = -1;
        } else {
            last = me;
            if (dogs > 0 && p->Chance.Chance(0.4f))
                dogs--, p->Carries = Habit::Lead, AddDog(p->Body, p->Chance), last = -1;
        }
    }
    for (Person& p : _people) {  // what they carry
        // One draw is cut into slices: below 0.20 a shopping bag, then 0.10 for a briefcase and
        // 0.12 each for cup, telephone and pockets; from 0.66 on he carries nothing.
        const float c = p.Chance.Value();
        const bool walks = p.Does == Doing::Walks && p.Carries == Habit::None;
        // clang-format off
        if (p.Rests == Habit::Telephone || p.Rests == Habit::Call) p.Held = Give(p.Body, Thing::Phone, p.Chance);
        else if (p.Rests == Habit::Cup) p.Held = Give(p.Body, Thing::Cup, p.Chance);
        else if (Rain > 0 && walks && p.Chance.Chance(0.62f)) p.Carries = Habit::Umbrella, p.Held = Give(p.Body, Thing::Umbrella, p.Chance);
        else if (walks && c < 0.20f) p.Carries = Habit::Bag, p.Held = Give(p.Body, Thing::ShoppingBag, p.Chance);
        else if (walks && c < 0.30f) p.Carries = Habit::Bag, p.Held = Give(p.Body, Thing::Briefcase, p.Chance);
        else if (walks && c < 0.42f) p.Carries = Habit::Cup, p.Held = Give(p.Body, Thing::Cup, p.Chance);
        else if (walks && c < 0.54f) p.Carries = Habit::Telephone, p.Held = Give(p.Body, Thing::Phone, p.Chance), p.Pace *= 0.86f;
        else if (walks && c < 0.66f) p.Carries = Habit::Pockets;
        // clang-format on
    }
}

/// A new way: along a pavement to the corner, perhaps over the road, and on. Who goes towards the corner keeps to the
/// walls on its right-hand side, who comes from it to the kerb, so that most never meet.
void StreetCrowd::SetOut(Person& p, float now, bool anywhere) {
    static constexpr Vec2 Corners[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
    // With anywhere set he is also put somewhere new, as when the crowd is laid out; without it he
    // turns round where he is and heads for his corner.
    if (anywhere) {
        // Two of three are in the player's own street, on both sides of it: spread evenly, 35 people look like a
        // Sunday.
        const Vec2 player = glm::sign(Focus - Crossing->Middle);
        // 45% start at the player's own corner, 21% opposite in the same street, and 34% at one of
        // the four corners by chance.
        const float where = p.Chance.Value();
        p.Corner = where < 0.45f ? player : where < 0.66f ? Vec2(-player.x, player.y) : Corners[p.Chance.Range(0, 4)];
        // Two in five start on their way out, the others on their way to the corner.
        p.Leg = p.Chance.Range(0, 5) < 2 ? 2 : 0;
        const bool alongX = where >= 0.66f && p.Chance.Chance(0.6f);
        p.OutTo = alongX ? Vec2(p.Corner.x, 0) : Vec2(0, p.Corner.y);
        // Lies between the kerb at 8.35 and the wall at 12.75, and stays with him on later ways.
        p.Lane = p.Chance.Range(10.2f, 12.1f);
        const float along = p.Chance.Range(15.f, where < 0.66f ? 44.f : 30.f);
        const Vec2 at = Crossing->Middle + (alongX ? Vec2(p.Corner.x * along, p.Corner.y * p.Lane)
                                                   : Vec2(p.Corner.x * p.Lane, p.Corner.y * along));
        const bool isTaken =
            std::ranges::any_of(Crossing->Things,
                                [&](const Crossing::Round& t) { return glm::distance(t.At, at) < t.Radius + 0.5f; }) ||
            std::ranges::any_of(
                _people, [&](const Person& o) { return &o != &p && glm::distance(o.Body.Stride->Place(), at) < 1.6f; });
        // Draws everything afresh while the place is occupied; after 20 tries he takes it as it
        // is, so the recursion ends.
        if (isTaken && p.Tries++ < 20) return SetOut(p, now, true);
        p.Body.Stride->Put({at.x, 0, at.y}, YawOf(p.Leg == 2 ? p.OutTo : -p.OutTo));
    } else
        p.Leg = 0;
}

/// The next point that he walks to.
Vec2 StreetCrowd::Way(const Person& p) const {
    const Vec2 corner = Crossing->Middle + p.Corner * p.Lane;
    if (p.Leg == 0) return corner;
    if (p.Leg == 1) {  // to the kerb, over the road, to the same place of the other side
        // Maps lanes 10.2 to 12.1 onto 10.38 to 12.09, inside the strip from 10.3 to 13.7 that
        // Outside opens to those who cross.
        const float beside = 11.1f + 0.9f * (p.Lane - 11);
        // One formula serves both kerbs, because Walk flips a sign of Corner when he sets off:
        // with Lane 11, (9.1, 11.1) becomes (-9.1, 11.1).
        return Crossing->Middle + (p.Crosses == 0 ? Vec2(p.Corner.x * 9.1f, p.Corner.y * beside)
                                                  : Vec2(p.Corner.x * beside, p.Corner.y * 9.1f));
    }
    // Ends 6 m inside Reach, since no obstacles were gathered beyond it.
    const float end = std::min(Crossing->Reach - 6, 48.f);
    return Crossing->Middle +
           (p.OutTo.x != 0 ? Vec2(p.Corner.x * end, p.Corner.y * p.Lane) : Vec2(p.Corner.x * p.Lane, p.Corner.y * end));
}

/// Tries some ways and paces for the next moments, and takes the one that brings him on with the least trouble. Early
/// and small turns cost little, so he makes room long before he has to.
void StreetCrowd::Choose(Person& p, Vec2 towards, float pace, float now, bool flees) {
    // pace must be above 0, as the costs below are divided by it.
    const Vec2 at = p.Body.Stride->Place(), wanted = engine::Normalised(towards) * pace;
    struct Near {
        Vec2 Apart, Moves;
        float Radius;
    };
    // Kept between calls to spare allocations and shared by the whole crowd: its content belongs
    // to one person and lasts until the next call.
    static std::vector<Near> near;
    near.clear();
    // A walker at 1.4 m/s heeds what is within 6.7 m. As Stuck climbs from 0.6 to 2, room falls
    // from 0.2 to -0.14, and the distance kept from another person from 0.74 m to 0.40 m.
    const float reach = 2.5f + pace * 3;
    // Politeness alone ends in a jam: who is held up for long makes himself thin, and the next one steps off the kerb.
    const float squeezes = engine::Clamp01((p.Stuck - 0.6f) / 1.4f),
                room = flees ? 0.03f : Lerp(0.2f, -0.14f, squeezes);
    for (const Person& other : _people) {
        // The leader of a pair ignores his companion, who does the fitting in; the companion still
        // sees the leader.
        if (&other == &p || (other.Beside >= 0 && &_people[size_t(other.Beside)] == &p)) continue;
        const Vec2 apart = other.Body.Stride->Place() - at;
        if (glm::dot(apart, apart) < reach * reach)
            near.push_back({apart, other.Body.Stride->Velocity(), 2 * Body + room});
    }
    if (Hero && Hero->Position().y < 3) {  // they keep a respectful distance from him
        const Vec2 apart = Flat(Hero->Position()) - at;
        if (glm::dot(apart, apart) < reach * reach) near.push_back({apart, Flat(_heroMoves), Body + 0.75f});
        // Nor do they get between him and the player.
        for (const float share : {0.3f, 0.65f, 1.f})
            if (const Vec2 between = Lerp(Flat(Hero->Position()), _eye, share) - at;
                glm::dot(between, between) < reach * reach)
                near.push_back({between, Flat(_heroMoves), Body + 0.35f});
    }
    // Things give way to the same squeeze, but get at most 0.1 m of extra room.
    for (const Crossing::Round& thing : Crossing->Things)
        if (const Vec2 apart = thing.At - at; glm::dot(apart, apart) < reach * reach)
            near.push_back({apart, {0, 0}, thing.Radius + Body + std::min(0.1f, room)});

    // Thirteen turns at three paces make 39 candidates; the lowest cost wins, and the earlier of
    // equals.
    static constexpr float Turns[] = {0, 7, -7, 15, -15, 26, -26, 42, -42, 65, -65, 95, -95};
    static constexpr float Paces[] = {1, 0.62f, 0.15f};
    float best = 1e9f;
    Vec2 chosen(0);
    for (const float slower : Paces)
        for (const float turn : Turns) {
            const Vec2 way = Turned(wanted, turn) * slower;
            // Differences count as shares of pace. A turn of 7 degrees costs 0.12, slowing to 0.62
            // straight on costs 0.38 and a turn of 26 degrees 0.45, so small turns are tried
            // before braking. The part with p.Wish holds him to his last choice, or he would waver
            // between two good ways.
            float cost = glm::length(way - wanted) / pace +
                         Lerp(0.3f, 0.1f, squeezes) * glm::length(way - p.Wish) / pace -
                         (turn > 0 ? 0.03f : 0);  // to the right, if all is equal
            for (const Near& n : near) {
                const float meets = Meets(n.Apart, way - n.Moves, n.Radius);
                // Rises steeply as the meeting comes nearer and reaches 0 at Sees, so the cost has
                // no jump there: 1.18 at 0.75 s, 5.7 when they touch.
                if (meets < Sees) cost += 1.5f * (1 / (meets + 0.25f) - 1 / (Sees + 0.25f));
                // Inside a round Meets gives 0 for whatever way he tries, so this tells them
                // apart: deeper in costs 6, out of it earns 0.5.
                if (meets == 0) cost += glm::dot(way, n.Apart) > 0 ? 6 : -0.5f;
            }
            // Looks at where he would be after 0.5 and 1.3 s. A metre or more off the permitted
            // ground costs 3 for each of the two, but 1 when he is fully squeezed.
            for (const float ahead : {0.5f, 1.3f})
                cost +=
                    Lerp(3, 1, squeezes) * std::min(1.f, Crossing->Outside(at + way * ahead, p.Crosses >= 0 || flees));
            if (cost < best) best = cost, chosen = way;
        }
    p.Wish = chosen;
    // Grows while he makes less than 45% of his pace and falls nearly twice as fast. From 0 it
    // takes 13 choices, about two seconds, to pass 2.
    p.Stuck = std::max(0.f, p.Stuck + (glm::length(p.Body.Stride->Velocity()) < 0.45f * pace ? 0.16f : -0.3f));
    // The random gap spreads the choices of the crowd over different frames.
    p.Think = now + p.Chance.Range(0.12f, 0.2f);
}

// Leg goes from 0, to the corner, either over the road (1) or straight to 2, outwards, and then
// back to 0. On leg 1 Until tells the side: 0 before the road, the time of setting off after it.
void StreetCrowd::Walk(Person& p, float now) {
    Stride& stride = *p.Body.Stride;
    const Vec2 at = stride.Place(), target = Way(p);
    const bool waits = p.Does == Doing::Waits;
    // Somebody who waits stands at his target already, so his arrival must not count again.
    if (!waits && glm::distance(at, target) < (p.Leg == 1 ? 0.75f : 1.6f)) {
        if (p.Leg == 0) {
            if (p.Chance.Chance(0.62f))
                p.Leg = 1, p.Crosses = p.Chance.Range(0, 2), p.Until = 0;
            else
                p.Leg = 2, p.OutTo = p.OutTo.x != 0 ? Vec2(0, p.Corner.y) : Vec2(p.Corner.x, 0);
        } else if (p.Leg == 1) {
            if (p.Until == 0) {  // at the kerb
                if (!Crossing->IsGreen(p.Crosses, now, 6)) {
                    p.Does = Doing::Waits;
                    stride.Way = {};
                    p.Wish = {};
                    return;
                }
                p.Until = now;
                (p.Crosses == 0 ? p.Corner.x : p.Corner.y) *= -1;
            } else {
                // Crosses at -1 closes the zebra to him again, so Choose holds him to the
                // pavement.
                p.Leg = 2, p.Crosses = -1, p.Until = 0;
                p.OutTo = p.Chance.Chance(0.5f) ? Vec2(p.Corner.x, 0) : Vec2(0, p.Corner.y);
            }
        } else
            SetOut(p, now, false);
    }
    if (p.Does == Doing::Waits) {
        const Vec2 over = p.Crosses == 0 ? Vec2(-p.Corner.x, 0) : Vec2(0, -p.Corner.y);
        stride.Way = {};
        stride.Facing = YawOf(over);
        if (p.Glance < now) {  // left and right, and at the light
            const float side = p.Chance.Chance(0.3f) ? 0 : p.Chance.Chance(0.5f) ? 62 : -62;
            const Vec2 way = Turned(over, side) * 12.f;
            stride.LooksAt = Vec3(at.x + way.x, 1.5f, at.y + way.y);
            p.Glance = now + p.Chance.Range(0.8f, 2.6f);
        }
        stride.Hands = p.Rests;
        // Asked again each frame, so his delay must also end within the first 8 seconds of the
        // round; who arrives without waiting may go up to second 9.
        if (Crossing->IsGreen(p.Crosses, now, 7)) {
            if (p.React == 0) p.React = now + p.Chance.Range(0.15f, 1.1f);  // not all at once
            if (now > p.React) {
                p.React = 0;
                p.Does = Doing::Walks;
                stride.Facing = {};
                stride.LooksAt = {};
                // The same two steps as for somebody who arrives at green: he counts as on the
                // road, and his target moves to the far kerb.
                p.Until = now;
                (p.Crosses == 0 ? p.Corner.x : p.Corner.y) *= -1;
            }
        }
        return;
    }
    // He goes 12% faster on the road itself. Between two choices p.Wish stays as it is.
    if (now >= p.Think) Choose(p, target - at, p.Pace * (p.Crosses >= 0 && p.Until > 0 ? 1.12f : 1), now, false);
    stride.Way = p.Wish;
    if (p.Glance < now) {  // a look at something now and then
        // Looks of up to 1.6 s alternate with pauses of up to 6 s; who carries a telephone starts
        // none.
        if (stride.LooksAt || p.Carries == Habit::Telephone)
            stride.LooksAt = {};
        else {
            const Vec2 way = Turned(engine::Normalised(p.Wish), p.Chance.Range(-70.f, 70.f)) * 8.f;
            stride.LooksAt = Vec3(at.x + way.x, p.Chance.Range(1.f, 3.5f), at.y + way.y);
        }
        p.Glance = now + (stride.LooksAt ? p.Chance.Range(0.6f, 1.6f) : p.Chance.Range(1.5f, 6.f));
    }
}

/// Goes beside somebody, a little behind his shoulder when it gets narrow; they look at each other now and then.
void StreetCrowd::Accompany(Person& p, float now) {
    const Person& other = _people[size_t(p.Beside)];
    Stride &stride = *p.Body.Stride, &his = *other.Body.Stride;
    const Vec2 at = stride.Place(), moves = his.Velocity();
    // The zebra is open to him when the leader crosses, when he is himself off the pavement, or
    // when they are over 4 m apart. Without the second he would be held back in mid-road once the
    // leader has arrived.
    const bool follows = other.Crosses >= 0 || Crossing->Outside(at, false) > 0 || glm::distance(at, his.Place()) > 4;
    p.Crosses = follows ? std::max(other.Crosses, 0) : -1;  // else he stays behind at the kerb
    // Tests a point 0.8 m to his side of the leader; if that is no ground to walk on, he drops
    // 0.75 m behind.
    const bool narrow = Crossing->Outside(his.Place() + Turned({p.Side * 0.8f, 0}, his.Yaw()), true) > 0;
    const Vec2 place =
        his.Place() + Turned(narrow ? Vec2(p.Side * 0.35f, -0.75f) : Vec2(p.Side * 0.68f, -0.05f), his.Yaw());
    // The leader's velocity plus a pull towards the place: 0.5 m behind a leader at 1.4 m/s this
    // gives 2.05 m/s, under the cap of 2.3.
    Vec2 way = moves + (place - at) * 1.3f;
    // Keeps him from shuffling round a place that he has all but reached.
    if (glm::length(moves) < 0.2f && glm::distance(place, at) < 0.3f) way = {};
    // The floor of 0.01 is there for the division by pace in Choose.
    if (now >= p.Think) Choose(p, way, std::clamp(glm::length(way), 0.01f, 2.3f), now, false);
    stride.Way = glm::length(way) < 0.12f ? Vec2(0) : p.Wish;
    stride.Facing = {};
    if (glm::length(moves) < 0.2f) stride.Facing = his.Yaw() - p.Side * 25;
    // He speaks and is silent for about 10 s in turn; Nerve shifts the moment, so pairs differ.
    const bool speaks = std::sin(now / 3.1f + p.Nerve * 7) > 0;
    stride.Hands = speaks && p.Carries == Habit::None ? Habit::Explain : Habit::None;
    if (p.Glance > now) return;
    const bool looks = !stride.LooksAt;
    stride.LooksAt =
        looks ? std::optional(Vec3(his.Place().x, 1.55f, his.Place().y) + Vec3(moves.x, 0, moves.y)) : std::nullopt;
    p.Glance = now + (looks ? p.Chance.Range(0.7f, 2.f) : p.Chance.Range(0.8f, 2.5f));
}

/// One speaks, the others look at him; he looks at them in turn, and away to think.
void StreetCrowd::Talk(Person& p, float now) {
    // The first member keeps the state of the whole group: his Leg is the place of the speaker
    // within it, his Until the end of that turn.
    const int first = p.Partner, size = p.Seat, me = int(&p - _people.data()) - first;
    Person& leads = _people[size_t(first)];
    if (leads.Until < now) {
        leads.Until = now + leads.Chance.Range(2.2f, 6.5f);
        // The upper end of Range is left out, so 1 to size - 1 is added and the word passes to
        // somebody else: in a group of 3, Leg 2 plus 2 gives 1.
        leads.Leg = (leads.Leg + leads.Chance.Range(1, size)) % size;
    }
    Stride& stride = *p.Body.Stride;
    const bool speaks = leads.Leg == me;
    stride.Way = {};
    stride.Hands = speaks ? Habit::Explain : p.Rests == Habit::None ? Habit::Listen : p.Rests;
    if (speaks)
        p.Body.Face->SetBlendWeight(int(FaceShape::A), 45 * std::max(0.f, std::sin(now * 17) * std::sin(now * 5.3f)));
    if (p.Glance > now) return;
    p.Glance = now + p.Chance.Range(0.9f, 2.8f);
    const int other = speaks ? (me + p.Chance.Range(1, size)) % size : leads.Leg;
    const Vec2 at = _people[size_t(first + other)].Body.Stride->Place();
    stride.LooksAt = Vec3(at.x, 1.55f, at.y);
    // Replaces the look just set with one several metres off to the side.
    if (p.Chance.Chance(speaks ? 0.3f : 0.15f)) {
        const Vec2 aside = stride.Place() + Turned(at - stride.Place(), p.Chance.Range(-75.f, 75.f)) * 6.f;
        stride.LooksAt = Vec3(aside.x, 1.2f, aside.y);
    }
}

void StreetCrowd::Live(Person& p, float now, float) {
    Stride& stride = *p.Body.Stride;
    // Reset each frame, so what a mood left behind ends as soon as Live runs again. React also
    // calls this first for some moods and then overrides single values.
    stride.Haste = 0;
    stride.Crouch = 0;
    stride.Carries = p.Carries;
    stride.Hands = Habit::None;
    switch (p.Does) {
        case Doing::Walks:
        case Doing::Waits:
        case Doing::Jogs: return p.Beside >= 0 ? Accompany(p, now) : Walk(p, now);
        case Doing::Talks: return Talk(p, now);
        case Doing::Sits:
            // In company he explains and listens in turn, on a sine of about 23 s.
            stride.Hands =
                p.Rests == Habit::Explain && std::sin(now / 3.7f + p.Nerve * 9) < 0 ? Habit::Listen : p.Rests;
            if (p.Glance < now) {
                p.Glance = now + p.Chance.Range(1.5f, 5.f);
                const Vec2 way =
                    stride.Place() +
                    Turned({0, 5}, stride.Yaw() + (p.Rests == Habit::Explain ? 0.f : p.Chance.Range(-60.f, 60.f)));
                if (p.Rests == Habit::Telephone && p.Chance.Chance(0.7f))
                    stride.LooksAt = {};
                else
                    stride.LooksAt = Vec3(way.x, 1.25f, way.y);
            }
            return;
        case Doing::Window:
            stride.Way = {};
            if (p.Glance < now) {
                p.Glance = now + p.Chance.Range(1.2f, 3.5f);
                const Vec2 way = Turned({0, 2}, stride.Yaw() + p.Chance.Range(-35.f, 35.f));
                stride.LooksAt = Vec3(stride.Place().x + way.x, p.Chance.Range(0.7f, 1.7f), stride.Place().y + way.y);
                stride.Hands = Habit::None;
            }
            // He joins the walkers in the quadrant where he stands, on leg 0 towards its corner.
            if (now > p.Until)
                p.Does = Doing::Walks, stride.LooksAt = {}, p.Corner = glm::sign(stride.Place() - Crossing->Middle),
                p.Leg = 0;
            return;
        case Doing::Stands:
            stride.Way = {};
            stride.Hands = p.Rests;
            if (now > p.Until && p.Rests != Habit::None) {
                // The habit moves from Rests to Carries, so he walks on with the telephone in use.
                p.Does = Doing::Walks, p.Carries = p.Rests == Habit::Telephone ? Habit::Telephone : Habit::Call;
                p.Corner = glm::sign(stride.Place() - Crossing->Middle), p.Leg = 0;
            }
            return;
    }
}

// ---- what the hero does to them ----

/// Who sees him fly over looks up, each after a moment of his own; the bold stop and marvel.
void StreetCrowd::Notice(float now) {
    if (!Hero) return;
    const Vec3 hero = Hero->Position();
    // Speed and way are tracked in each call, before the limit of four checks a second below,
    // because Choose needs _heroMoves fresh.
    const float dt = std::max(engine::Time::Delta(), 1e-3f);
    _heroSpeed = Lerp(_heroSpeed, engine::Distance(hero, _heroWas) / dt, 0.2f);
    _heroMoves = engine::ClampLength((hero - _heroWas) / dt, 8);
    _heroWas = hero;
    if (now - _noticed < 0.25f) return;
    _noticed = now;
    if (hero.y < 5) return Meet(now);
    for (Person& p : _people) {
        if (p.Feels != Mood::Calm || p.Does == Doing::Jogs) continue;
        const float away = engine::Distance(hero, p.Body.Object->Position());
        // With a fast hero 35 m away the chance is 0.55 * 0.7, about 0.39 per check; at 70 m it is
        // 0.11.
        if (away > 70 || !p.Chance.Chance((_heroSpeed > 10 ? 0.55f : 0.3f) * (1.2f - away / 70))) continue;
        p.Feels = Mood::LooksUp;
        // He carries on as before until this time: at 35 m 0.4 s, plus up to 0.7.
        p.React = now + 0.15f + away / 140 + p.Chance.Range(0.f, 0.7f);
        p.Until = p.React + p.Chance.Range(1.2f, 3.5f);
    }
}

/// He walks among them: who sees him come looks, a few wave, film or stop.
void StreetCrowd::Meet(float now) {
    const Vec3 hero = Hero->Position();
    for (Person& p : _people) {
        // Knows keeps somebody who has just looked from starting again for 6 to 20 s after it
        // ends.
        if (p.Feels != Mood::Calm || now < p.Knows) continue;
        const Vec2 way = Flat(hero) - p.Body.Stride->Place();
        const float away = glm::length(way), aside = std::abs(engine::DeltaAngle(p.Body.Stride->Yaw(), YawOf(way)));
        // The hero must be within 11 m and 85 degrees of where he faces, so nobody notices him
        // behind his back.
        if (away > 11 || aside > 85 || !p.Chance.Chance(0.35f)) continue;
        p.Feels = Mood::Stares;
        p.React = now + p.Chance.Range(0.1f, 0.5f);
        p.Until = p.React + p.Chance.Range(1.3f, 3.5f);
        p.Knows = p.Until + p.Chance.Range(6.f, 20.f);
        const float c = p.Chance.Value();
        // 1 waves, 2 takes a picture and 0 just looks, as joggers and sitters do.
        p.Greets = p.Does == Doing::Jogs || p.Does == Doing::Sits ? 0 : c < 0.12f ? 1 : c < 0.30f ? 2 : 0;
        if (p.Greets == 2) p.Until += 3;
    }
}

void StreetCrowd::Alarm(Vec3 from, float radius) {
    const float now = float(engine::Time::Now());
    for (Person& p : _people) {
        const float away = engine::Distance(from, p.Body.Object->Position());
        if (away > radius || p.Feels == Mood::Limp) continue;
        // For a radius of 30 this is within 3.9 m; at 3 m the push is 5.7 outwards and 3.3 up.
        if (away < radius * 0.13f) {  // thrown
            const Vec3 off = p.Body.Object->Position() - from, way = engine::Normalised(Vec3(off.x, 0, off.z));
            const Vec2 moves = p.Body.Stride->Velocity();
            if (p.Held) Destroy(p.Held);
            // The agent holds him to the ground, so it has to be off before he is thrown.
            p.Body.Object->Get<engine::NavAgent>()->SetEnabled(false);
            GoLimp(p.Body, {moves.x, 0, moves.y}, way * (7.5f - 0.6f * away) + Vec3(0, 4.2f - 0.3f * away, 0));
            // Final: OnFrame and Alarm pass over the limp, and no mood leads out of it.
            p.Feels = Mood::Limp;
            continue;
        }
        // Replaces whatever mood he was in, so somebody in flight flinches again at a second
        // alarm.
        p.Feels = Mood::Flinches;
        p.Beside = -1;
        p.Feared = from;
        // Fright spreads outwards: 45 m add half a second.
        p.React = now + away / 90 + p.Chance.Range(0.05f, 0.35f);
        p.Until = p.React + p.Chance.Range(0.25f, 0.7f);
    }
}

void StreetCrowd::React(Person& p, float now, float) {
    Stride& stride = *p.Body.Stride;
    engine::Animator& animator = *p.Body.Animator;
    const Vec2 at = stride.Place();
    if (now < p.React) return Live(p, now, 0);
    // Moods that use this do not run Live, so Haste, Crouch, Hands and Facing keep their last
    // values unless the case sets them.
    const auto stop = [&] { stride.Way = {}, stride.Carries = p.Carries, p.Wish = {}; };
    switch (p.Feels) {
        case Mood::Stares:
            Live(p, now, 0);
            stride.LooksAt = Hero->Position() + Vec3(0, 0.75f, 0);
            if (p.Greets == 2) {  // a picture of him
                stride.Way = {};
                p.Wish = {};
                stride.Carries = Habit::None;
                stride.Hands = Habit::Photograph;
                const Vec2 way = Flat(Hero->Position()) - at;
                stride.Facing = YawOf(way);
                if (!p.Held) p.Held = Give(p.Body, Thing::Phone, p.Chance);
            }
            // 3 marks that the wave is under way: it starts once, and gets its Null at the end.
            if (p.Greets == 1) animator.CrossFade("Wave", 0.35f, 1), p.Greets = 3;
            if (now < p.Until) return;
            if (p.Greets == 3) animator.CrossFade("Null", 0.35f, 1);
            p.Feels = Mood::Calm;
            stride.LooksAt = {};
            // Somebody at the kerb keeps his face to the road.
            if (p.Does != Doing::Waits) stride.Facing = {};
            return;
        case Mood::LooksUp:
            Live(p, now, 0);
            stride.LooksAt = Hero->Position();
            // Live sets Way afresh each frame, so the slowing does not pile up.
            if (p.Does == Doing::Walks) stride.Way *= 0.8f;
            if (now < p.Until) return;
            // With a Nerve of 0.5, half of those who do not sit go on to marvel.
            if (p.Chance.Chance(0.25f + 0.5f * p.Nerve) && p.Does != Doing::Sits) {
                p.Feels = Mood::Marvels;
                p.Until = now + p.Chance.Range(3.f, 8.f);
                const float c = p.Chance.Value();
                // One draw again: 34% take a picture, 18% shield their eyes, 18% point and 10% put
                // their hands to their mouth. The last 20% get an animation instead.
                p.Rests = c < 0.34f   ? Habit::Photograph
                          : c < 0.52f ? Habit::ShieldEyes
                          : c < 0.70f ? Habit::Point
                          : c < 0.8f  ? Habit::HandsToMouth
                                      : Habit::None;
                if (p.Rests == Habit::Photograph && !p.Held) p.Held = Give(p.Body, Thing::Phone, p.Chance);
                if (p.Rests == Habit::None) {
                    const int which = p.Chance.Range(0, 4);
                    if (which == 3)
                        animator.CrossFade("Jump", 0.25f, 2);
                    else
                        animator.CrossFade(which == 0 ? "Pump" : which == 1 ? "Clap" : "Wave", 0.3f, 1);
                }
                p.Body.Face->SetBlendWeight(int(FaceShape::Smile), 90);
                p.Body.Face->SetBlendWeight(int(FaceShape::BrowsUp), 80);
            } else
                p.Feels = Mood::Calm, stride.LooksAt = {};
            return;
        case Mood::Marvels:
            stop();
            stride.Hands = p.Rests;
            stride.LooksAt = Hero->Position();
            if (now < p.Until) return;
            animator.CrossFade("Null", 0.3f, 1);
            // Jump runs on layer 2 and the others on layer 1, so it needs an end of its own.
            if (animator.Current(2).Name == engine::Name("Jump")) animator.CrossFade("Null", 0.3f, 2);
            p.Rests = Habit::None;
            p.Feels = Mood::Calm;
            stride.LooksAt = {};
            return;
        case Mood::Flinches:
            stop();
            stride.Haste = 1;
            stride.Sits = 0;
            stride.Crouch = 0.35f;
            stride.Facing = {};
            stride.Hands = Habit::Cover;
            stride.LooksAt = p.Feared;
            p.Body.Face->SetBlendWeight(int(FaceShape::BrowsUp), 100);
            p.Body.Face->SetBlendWeight(int(FaceShape::O), 70);
            p.Body.Face->SetBlendWeight(int(FaceShape::Sad), 80);
            p.Body.Face->SetBlendWeight(int(FaceShape::Smile), 0);
            if (now < p.Until) return;
            if (p.Held && p.Carries != Habit::Umbrella) Destroy(p.Held);
            p.Carries = Habit::None;
            p.Rests = Habit::None;
            // The boldest film for 12 s. Of the rest 22% cower first and 78% flee at once. For
            // those who flee, Glance is the moment when they may fall.
            if (p.Nerve > 0.82f)
                p.Feels = Mood::Films, p.Until = now + 12;
            else if (p.Chance.Chance(0.22f))
                p.Feels = Mood::Cowers, p.Until = now + p.Chance.Range(4.f, 9.f);
            else
                p.Feels = Mood::Flees, p.Until = now + p.Chance.Range(7.f, 12.f),
                p.Glance = now + p.Chance.Range(1.f, 2.f);
            return;
        case Mood::Films:
            stop();
            // Takes back the 0.35 of the flinch, as Live does not run here.
            stride.Crouch = 0;
            stride.LooksAt = p.Feared;
            stride.Hands = p.Chance.Chance(1) ? Habit::Photograph : Habit::None;
            if (now > p.Until) p.Feels = Mood::Calm, stride.LooksAt = {};
            return;
        case Mood::Cowers:
            stop();
            stride.Crouch = 1;
            stride.Hands = Habit::Cover;
            stride.LooksAt = {};
            if (now > p.Until) p.Feels = Mood::Flees, p.Until = now + 6, p.Glance = now + 3;
            return;
        case Mood::Flees: {
            const Vec2 away = at - Flat(p.Feared);
            stride.Haste = 1;
            stride.Crouch = now < p.Glance ? 0.15f : 0;
            stride.Hands = now < p.Glance - 0.6f && p.Nerve < 0.3f ? Habit::Cover : Habit::None;
            // With a Nerve of 0.5 that is 4.45 m/s at Age 0 and 2.45 at Age 1.
            const float speed = (3.9f + 1.1f * p.Nerve) * (1 - 0.45f * p.Body.Age);
            if (now >= p.Think) {
                Vec2 to = engine::Normalised(away);
                // At (30, 12) from the middle, a flight towards (0.3, 0.95) would end 3 m inside
                // the houses, so he runs along x instead, as (1, 0): the sign of his own direction
                // is kept.
                if (Crossing->Outside(at + to * 4.f, true) > 0.5f) {  // along the street, not into a wall
                    const Vec2 from = at - Crossing->Middle;
                    const bool alongX = std::abs(from.x) > std::abs(from.y);
                    const float keep = alongX ? to.x : to.y;
                    to = alongX ? Vec2(std::copysign(1.f, keep), 0) : Vec2(0, std::copysign(1.f, keep));
                }
                Choose(p, to, speed, now, true);
            }
            stride.Way = p.Wish;
            // Half a second out of 2.6, shifted by Nerve so that they do not look round together.
            stride.LooksAt = std::fmod(now + p.Nerve * 5, 2.6f) < 0.5f ? std::optional(p.Feared)
                                                                       : std::nullopt;  // over the shoulder
            if (now > p.Glance && p.Glance > 0) {
                // Stays at -1 through a fall, so he does not fall again when he runs on.
                p.Glance = -1;
                if (p.Chance.Chance(0.22f)) {
                    p.Feels = Mood::Falls;
                    // For a fall Seat is the stage: 0 stumbles, 1 goes down, 2 gets up.
                    p.Seat = p.Chance.Chance(0.5f);
                    animator.CrossFade(p.Seat ? "FallAhead" : "Stumble", 0.12f, 2);
                    p.Until = now + (p.Seat ? 1.7f + p.Chance.Range(0.f, 1.f) : 0.9f);
                    return;
                }
            }
            if (now > p.Until) {
                p.Feels = Mood::Calm;
                p.Does = Doing::Walks;
                p.Corner = glm::sign(at - Crossing->Middle);
                // He goes on outwards along the street that he has reached, and keeps the pace of
                // 1.9 set below from then on.
                p.Leg = 2;
                p.OutTo = std::abs((at - Crossing->Middle).x) > std::abs((at - Crossing->Middle).y)
                              ? Vec2(p.Corner.x, 0)
                              : Vec2(0, p.Corner.y);
                p.Crosses = -1;
                p.Glance = 0;
                p.Pace = 1.9f;
                stride.LooksAt = {};
            }
            return;
        }
        case Mood::Falls:
            // The slowing depends on time, not on the number of frames: after half a second about
            // 14% is left.
            stride.Way = stride.Way * std::exp(-4 * engine::Time::Delta());
            stride.LooksAt = {};
            if (now < p.Until) return;
            if (p.Seat == 1) {
                p.Seat = 2;
                p.Until = now + 2.2f;
                animator.CrossFade("RiseAhead", 0.1f, 2);
                return;
            }
            p.Feels = Mood::Flees;
            p.Until = now + 6;
            return;
        default: return Live(p, now, 0);
    }
}

void StreetCrowd::OnStarted() {
    // How many do what, and how many are held up: a street that jams shows here first.
    engine::Watch::Add("people", this, [this] {
        // Indexed by Doing, whose first two values are printed as walk and wait, so the order of
        // that enum matters here.
        std::array<int, 8> does{};
        int heldUp = 0;
        for (const Person& p : _people) {
            does[size_t(p.Does)]++;
            // Somebody starting from 0 passes 1.5 after ten choices in a row without getting on.
            heldUp += p.Does == Doing::Walks && p.Feels == Mood::Calm && p.Stuck > 1.5f;
        }
        return "walk " + std::to_string(does[0]) + ", wait " + std::to_string(does[1]) + ", held up " +
               std::to_string(heldUp);
    });
}

void StreetCrowd::OnFrame() {
    const float now = float(engine::Time::Now()), dt = engine::Time::Delta();
    if (_people.empty()) Fill();
    if (dt <= 0) return;
    // Must run before the people do, as must the line that sets _eye, since Choose reads what both
    // leave behind.
    Notice(now);
    const Ref<engine::Camera> camera = engine::Camera::Main();
    const Vec3 eye = camera ? camera->Object()->Position() : Vec3(0);
    _eye = Flat(eye);
    for (Person& p : _people) {
        if (p.Feels == Mood::Limp) continue;
        p.Feels == Mood::Calm ? Live(p, now, dt) : React(p, now, dt);
        p.Body.Stride->Advance(dt);
        // Measured to a point of the body at the height of the eye, up to 1.8 m above his feet;
        // measured to the feet, a camera right before a face would seem too far off for the 1.5 m
        // below.
        const float away = engine::Distance(eye, p.Body.Object->Position() + Vec3(0, std::clamp(eye.y, 0.f, 1.8f), 0));
        p.Body.ShowFrom(away);
        if (p.Held && p.Held->IsSwitchedOn() != (away > 1.5f)) p.Held->SetActive(away > 1.5f);
    }
}

}  // namespace content
