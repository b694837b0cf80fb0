// How a player puts out a fire, and saves who falls out of a plane.
#include "content/players/Rescuer.h"
#include "engine/scene/Scene.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/Controls.h"
#include "game/hero/VyrnController.h"
#include "game/people/GenericPedestrian.h"
#include "game/quests/BuidlingFireInstance.h"
#include "game/quests/BuildingFireQuest.h"
#include "game/quests/PlaneFallQuest.h"
#include "game/traffic/AirWheeler.h"

#include <algorithm>
#include <cmath>

namespace content {
namespace {

using namespace engine;
using game::SideQuestType;
namespace Controls = game::Controls;

// ---- fires ----

/// The next corner of a way round the house, if he is on its other side.
Vec3 GoRound(const game::SingleBuilding& house, Vec3 wanted) {
    constexpr float Aside = 24, Turn = 50, Far = 140;  // metres, degrees, metres
    const Vec3 middle = house.Object()->Position(), here = Rescuer::Here() - middle, there = wanted - middle;
    const float from = Degrees(std::atan2(here.x, here.z)), to = Degrees(std::atan2(there.x, there.z));
    const float next = MoveTowardsAngle(from, to, Turn);
    if (std::abs(std::remainder(to - from, 360.f)) <= Turn || std::hypot(here.x, here.z) > Far) return wanted;
    const Vec3 half = house.localBounds.Extents, out(std::sin(Radians(next)), 0, std::cos(Radians(next)));
    return Vec3(middle.x, wanted.y, middle.z) + out * (std::hypot(half.x, half.z) + Aside);
}

void PutOut(Rescuer& player, game::QuestInstance& quest) {
    constexpr float Before = 19, Near = 15, Level = 9;  // metres
    Ref<game::BuidlingFireInstance> next;
    const auto away = [](const game::BuidlingFireInstance& fire) {
        return Distance(fire.Object()->Position(), Rescuer::Here());
    };
    for (const auto& fire : Scene::All<game::BuidlingFireInstance>())
        if (!fire->IsOut() && (!next || away(*fire) < away(*next))) next = fire;
    const Ref<game::SingleBuilding> house = quest.Object()->Get<game::BuildingFireQuest>()->Building;
    if (!next || !house) return player.Hands.Rest();

    const Vec3 place = next->Object()->Position() + next->Object()->Forward();
    const Vec3 wanted = place + next->Object()->Forward() * Before;
    const bool isLevel = std::abs(place.y - Rescuer::Here().y) < Level, breathes = player.Hands.Holds(Controls::Laser);
    const float near = !isLevel ? Level : breathes ? 1.5f * Near : Near;
    const bool isThere = player.FlyTo(GoRound(*house, wanted), near) && Distance(wanted, Rescuer::Here()) < 1.5f * Near;
    if (isThere) player.LookAt(place);
    player.Hands.Hold(Controls::Laser, isThere && Rescuer::Hero().state->Energy > (breathes ? 2 : 30));
}
const Rescue Fires{SideQuestType::BuildingFire, PutOut};

// ---- who falls ----

void Catch(Rescuer& player, const game::GenericPedestrian& person) {
    constexpr float Speed = 62, Falls = 12, Longest = 6, Slow = 220;  // m/s, m/s, seconds, metres
    const Vec3 body = person.Object()->Position() + Up;
    const float away = Distance(body, Rescuer::Here());
    player.FlyTo(body - Up * (Falls * std::min(away / Speed, Longest)), 0.5f);
    if (away < Slow) player.Hands.Hold(Controls::Turbo, false);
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

}  // namespace
}  // namespace content
