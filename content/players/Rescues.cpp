// How a player puts out a fire, saves who falls out of a plane, and breaks stones in the air.
#include "content/players/Rescuer.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/Controls.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/people/GenericPedestrian.h"
#include "game/quests/BuidlingFireInstance.h"
#include "game/quests/BuildingFireQuest.h"
#include "game/quests/MeteorInstance.h"
#include "game/quests/MeteorQuest.h"
#include "game/quests/PlaneFallQuest.h"
#include "game/traffic/AirWheeler.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace content {
namespace {

using namespace engine;
using game::SideQuestType;
namespace Controls = game::Controls;

// ---- fires ----

constexpr float Never = 1e6f;  // metres

/// A house from above, in its own space, with so many metres of air around it.
struct Outline {
    // In the house's own axes, so that a house turned in the world is still a plain rectangle
    // here.
    Vec2 Low, High;

    Outline(const game::SingleBuilding& house, float air)
        : Low(game::XZ(house.localBounds.Min()) - air), High(game::XZ(house.localBounds.Max()) + air) {}

    bool Contains(Vec2 place) const {
        return glm::all(glm::greaterThan(place, Low)) && glm::all(glm::lessThan(place, High));
    }
    // Cuts the line against both pairs of sides, as shares of the way from 0 to 1. For a square
    // from 0 to 10, going from (-10, 5) to (10, 5) enters at 0.5 and leaves at 1, so it is
    // crossed; stopping at (-5, 5) gives 2 and 1, so it is not. A line that starts inside counts
    // as crossed.
    bool IsCrossed(Vec2 from, Vec2 to) const {
        const Vec2 way = to - from;
        float enters = 0, leaves = 1;
        for (int axis = 0; axis < 2; ++axis) {
            if (std::abs(way[axis]) < 1e-3f) {
                if (from[axis] < Low[axis] || from[axis] > High[axis]) return false;
                continue;
            }
            const float a = (Low[axis] - from[axis]) / way[axis], b = (High[axis] - from[axis]) / way[axis];
            enters = std::max(enters, std::min(a, b));
            leaves = std::min(leaves, std::max(a, b));
        }
        return enters < leaves;
    }
    std::array<Vec2, 4> Corners() const { return {Low, High, Vec2(Low.x, High.y), Vec2(High.x, Low.y)}; }
    /// From corner to corner of `way`, as long as this is between.
    float LengthRound(Vec2 from, Vec2 to, const Outline& way, int corners = 2) const {
        // A free line ends the search with its plain length. Otherwise it tries the corners it can
        // reach and calls itself with one fewer to spend; with none left it returns Never, which
        // loses against a real length.
        if (!IsCrossed(from, to)) return glm::length(to - from);
        float least = Never;
        if (corners == 0) return least;
        for (const Vec2& corner : way.Corners())
            if (corner != from && !IsCrossed(from, corner))
                least = std::min(least, glm::length(corner - from) + LengthRound(corner, to, way, corners - 1));
        return least;
    }
};

/// Where to fly next on the way there: round the corners of the house, not through it.
Vec3 GoRound(const game::SingleBuilding& house, Vec3 wanted) {
    constexpr float Near = 5, Wide = 12, Reached = 8;  // metres: from its walls; from a corner
    const Vec3 here3 = house.Object()->ToLocal(Rescuer::Here()), there3 = house.Object()->ToLocal(wanted);
    // Above the roof he goes straight only when climbing; on the way down the line could cut
    // through the house.
    if (here3.y > house.localBounds.Max().y + Near && there3.y > here3.y) return wanted;
    const Vec2 here = game::XZ(here3), there = game::XZ(there3);
    const Outline walls(house, Near), way(house, Wide);
    // This has to come before the crossing tests: from inside the rectangle IsCrossed is true for
    // each line, so no corner could be chosen.
    if (walls.Contains(here)) {  // too close: straight out
        const Vec3 out = Rescuer::Here() - house.Object()->Position();
        return Rescuer::Here() + game::X0Z_Normalize(out) * Wide;
    }
    // Returned untouched, because PutOut compares the result with ==, and a trip through the
    // house's space and back could change the last digits.
    if (!walls.IsCrossed(here, there)) return wanted;
    Vec2 best = there;
    float least = Never;
    for (const Vec2& corner : way.Corners()) {
        const float metres = glm::length(corner - here) + walls.LengthRound(corner, there, way);
        // A corner within 8 m counts as reached. PutOut arrives within 5 or 7.5 m, which is less,
        // so the next corner comes up before he would rest at this one.
        if (glm::length(corner - here) > Reached && !walls.IsCrossed(here, corner) && metres < least)
            best = corner, least = metres;
    }
    return house.Object()->ToWorld({best.x, there3.y, best.y});
}

// Takes the fire whose standing point, 19 m before it, is nearest; measured from there, fires on
// the far side of the house come after those on his own side. Without a burning fire or a house
// the keys are released.
void PutOut(Rescuer& player, game::QuestInstance& quest) {
    constexpr float Before = 19, Air = 4, Near = 5, Far = 55, Level = 7;  // metres
    Ref<game::BuidlingFireInstance> next;
    const auto away = [](const game::BuidlingFireInstance& fire) {
        return Distance(fire.Object()->Position() + fire.Object()->Forward() * Before, Rescuer::Here());
    };
    for (const auto& fire : Scene::All<game::BuidlingFireInstance>())
        if (!fire->IsOut() && (!next || away(*fire) < away(*next))) next = fire;
    const Ref<game::SingleBuilding> house = quest.Object()->Get<game::BuildingFireQuest>()->Building;
    if (!next || !house) return player.Hands.Rest();
    player.Choose(Rescuer::Wind);

    const Vec3 out = next->Object()->Forward(), place = next->Object()->Position() + out;
    const Hit across = Physics::CastRay(place, out, Before + Air, game::GlobalAssets::GroundMask);
    // Something 15 m across leaves him standing at 11 m; with nothing within 23 m he takes the
    // full 19.
    Vec3 wanted = place + out * (across ? across.Distance - Air : Before);
    // At height 50 for a point at 30 he comes down to 37; at 33 he stays where he is.
    wanted.y = std::clamp(Rescuer::Here().y, wanted.y - Level, wanted.y + Level);  // breath goes up and down, too
    const Vec3 corner = GoRound(*house, wanted);
    const bool breathes = player.Hands.Holds(Controls::Laser), isFar = Distance(corner, Rescuer::Here()) > Far;
    // While he breathes the circle grows from 5 to 7.5 m, so a little drift doesn't break off the
    // breath. A corner on the way isn't the goal, hence the comparison with `wanted`.
    const bool isThere = (isFar ? player.FlyTo(corner, Near) : player.HoverTo(corner, breathes ? 1.5f * Near : Near)) &&
                         corner == wanted;
    if (isThere) player.LookAt(place);
    player.Hands.Hold(Controls::Laser, isThere && Rescuer::Hero().state->Energy > (breathes ? 8 : 30));
}
const Rescue Fires{SideQuestType::BuildingFire, PutOut};

// ---- who falls ----

void Catch(Rescuer& player, const game::GenericPedestrian& person) {
    // Aims below the falling person, at where they should be when he arrives: 310 m at 62 m/s
    // takes 5 s, so 60 m lower. From 372 m on the lead stays at 72 m.
    constexpr float Speed = 62, Falls = 12, Longest = 6, Slow = 220;  // m/s, m/s, seconds, metres
    constexpr float Near = 30, Past = 45;                             // metres, degrees
    const Vec3 body = person.Object()->Position() + Up;
    const float away = Distance(body, Rescuer::Here());
    player.FlyTo(body - Up * (Falls * std::min(away / Speed, Longest)), 0.5f);
    // Has to follow FlyTo, which sets both keys anew and may still want Turbo, since its goal lies
    // lower and can be farther away than the body.
    if (away < Slow) player.Hands.Hold(Controls::Turbo, false);
    const float off = Angle(Camera::Main()->Object()->Forward(), body - Rescuer::Here());
    if (away < Near && off > Past) player.Hands.Hold(Controls::Boost, false);  // else he would fly round him
}

void Save(Rescuer& player, game::QuestInstance& quest) {
    using State = game::PlaneFallQuest::State;
    const auto fall = quest.Object()->Get<game::PlaneFallQuest>();
    if (fall->currentState == State::CatchToPlane && fall->biPlane)
        player.FlyTo(fall->biPlane->Object()->Position(), 5);
    else if (fall->currentState == State::Falling && fall->FallingNPC)
        Catch(player, *fall->FallingNPC);
    else if (fall->currentState == State::ToHospital)
        player.BringToHospital();
}
const Rescue Planes{SideQuestType::PlaneFall, Save};

// ---- stones ----

/// Hovers below them and burns them, the lowest first. Who is close by flies into it.
void Break(Rescuer& player, game::QuestInstance& quest) {
    constexpr float High = 170, Near = 60, Reach = 195, Low = 15;  // metres; energy
    const Ref<game::MeteorQuest> rain = quest.Object()->Get<game::MeteorQuest>();
    player.Choose(Rescuer::Laser);
    Ref<game::MeteorInstance> next;
    for (const auto& stone : Scene::All<game::MeteorInstance>())
        if (stone->MeteorMesh && (!next || stone->Object()->Position().y < next->Object()->Position().y)) next = stone;
    const Vec3 post = rain->Object()->Position() + Up * High;
    const bool isThere = player.FlyTo(post, Near), aims = next && rain->IsRaining() && isThere;
    const float away = next ? Distance(next->Object()->Position(), Rescuer::Here()) : 0;
    // Aims one frame's flight ahead: at 60 m/s and 60 frames a second that is 1 m. FlyTo leaves
    // the view alone once he is there, so the two don't pull against each other.
    if (aims) player.LookAt(next->Object()->Position() + next->Object()->Forward() * (next->Speed * Time::Delta()));
    const bool burns = player.Hands.Holds(Controls::Laser);
    player.Hands.Hold(Controls::Laser, aims && away < Reach && Rescuer::Hero().state->Energy > (burns ? 8 : Low));
}
const Rescue Meteors{SideQuestType::Meteor, Break};

}  // namespace
}  // namespace content
