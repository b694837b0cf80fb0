/*
 * Puts up to two pedestrians on the roof edge of the quest's burning building and lets them go
 * again. OnFrame looks every half second, until somebody stands there, whether the hero is within
 * 150 metres; Come then tries several spots along the edge and gives each person a Stranded
 * component. That component is also the mark of who still waits: Waiting filters by it, and
 * Stranded::Free takes it off, either after the hero has put the person down or when the quest
 * ends.
 */
#include "content/incidents/PeopleOnRoof.h"

#include "content/people/Townsman.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "game/destruction/SingleBuilding.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/CityAliveManager.h"
#include "game/quests/BuildingFireQuest.h"
#include "game/quests/Rescue.h"
#include "game/session/GameManager.h"

#include <cmath>

namespace content {

using namespace engine;
using game::GenericPedestrian;

namespace {

/// On the flat part of its roof, `aside` metres beside the middle of the edge that the hero sees. Nothing where
/// something else stands.
std::optional<Vec3> PlaceAtEdge(const game::SingleBuilding& house, Vec3 hero, float aside) {
    constexpr float FromEdge = 1.1f, Above = 30, Flat = 1.5f, Room = 0.35f;  // metres
    const SceneObject& object = *house.Object();
    const Bounds& box = house.localBounds;
    const Vec3 way = object.ToLocal(hero) - box.Center;
    // Picks the axis on which the hero is farther outside the box. With extents 10 and 6 and the
    // hero at x = 14, z = 12, he is 4 and 6 metres outside, so out is 2: z moves to 4.9, and aside
    // goes to x, as 2 - out is the other axis.
    const int out = std::abs(way.x) - box.Extents.x > std::abs(way.z) - box.Extents.z ? 0 : 2;
    Vec3 place = box.Center + Up * box.Extents.y;
    place[out] += std::copysign(box.Extents[out] - FromEdge, way[out]);
    place[2 - out] += aside;
    const Vec3 top = object.ToWorld(place);
    // The box says nothing about the real roof, so a ray looks for it from 30 metres above the top
    // down to 1.5 below. A hit more than 1.5 above the top, or a slope steeper than about 26
    // degrees, is refused.
    const Hit roof = Physics::CastRay(top + Up * Above, -Up, Above + Flat, game::GlobalAssets::GroundMask);
    if (!roof || roof.Point.y > top.y + Flat || roof.Normal.y < 0.9f) return {};
    if (!Physics::IsFree(roof.Point + Up, Room, DefaultLayers, Triggers::Ignored)) return {};
    return roof.Point;
}

/// Somebody up there waves until he need not wait any more, or somebody has carried him and put him down.
class Stranded : public Component {
public:
    void Free() {
        if (_body) _body->Signals = Habit::None;
        game::Rescue::LetGo(_person);
        Destroy(Ref<Component>(this));
    }

private:
    void OnStarted() override {
        _person = Object()->Get<GenericPedestrian>();
        _body = Object()->FirstInChildren<Townsman>();
        _person->DestroyProp();
        game::Rescue::SetScriptedState(_person, true);
    }
    void OnFrame() override {
        constexpr float GladAfter = 0.35f;  // seconds
        const bool isHeld = _person->isCurrentlyLifting();
        if (_body) _body->Signals = isHeld ? Habit::None : Habit::Wave;
        // Goes on just in the one frame in which he was held before and is not now; exchange
        // stores the new state on every path.
        if (!std::exchange(_wasHeld, isHeld) || isHeld) return;
        Free();
        game::QuestInstance::MakeCheer(_person, GladAfter);
    }

    Ref<GenericPedestrian> _person;
    Ref<Townsman> _body;
    bool _wasHeld = false;
};

}  // namespace

void PeopleOnRoof::OnStarted() { Object()->Get<game::QuestInstance>()->OnQuestEnd.Add(this, &PeopleOnRoof::OnOver); }

void PeopleOnRoof::OnFrame() {
    constexpr float Near = 150;    // metres
    constexpr double Pause = 0.5;  // seconds: as long as the house sleeps one can't stand on it
    // One person is enough to end the search for good; if none could be placed, it is tried again
    // after the pause.
    if (!_people.empty() || Time::Now() < _next) return;
    _next = Time::Now() + Pause;
    const Ref<game::SingleBuilding> house = Object()->Get<game::BuildingFireQuest>()->Building;
    const Vec3 hero = game::GameManager::Instance()->VyrnPosition();
    if (house && Distance(house->Object()->Position(), hero) < Near) Come(*house, hero);
}

PeopleOnRoof::People PeopleOnRoof::Waiting() const {
    People waiting;
    // A person may have been destroyed since, so the reference is tested before it is used.
    for (const Ref<GenericPedestrian>& person : _people)
        if (person && person->Object()->Get<Stranded>()) waiting.push_back(person);
    return waiting;
}

void PeopleOnRoof::Come(const game::SingleBuilding& house, Vec3 hero) {
    constexpr size_t Most = 2;
    // In order of preference: two close together near the middle, then spots farther off. If -0.9
    // is blocked, 0.8 and 3.6 are taken.
    for (const float aside : {-0.9f, 0.8f, 3.6f, -4.f}) {
        const std::optional<Vec3> place = PlaceAtEdge(house, hero, aside);
        if (!place || _people.size() == Most) continue;
        // The height is left out, or they would lean towards a hero far below.
        const Vec3 way(hero.x - place->x, 0, hero.z - place->z);
        const Ref<GenericPedestrian> person = game::CityAliveManager::Instance()->ManualSpawnPedestrian(
            *place, LookRotation(way), false, -1, false, false);
        if (!person) continue;
        person->Object()->Add<Stranded>();
        _people.push_back(person);
    }
}

void PeopleOnRoof::OnOver(game::QuestResult result) {
    for (const Ref<GenericPedestrian>& person : Waiting()) {
        // Whoever is in the hero's hands keeps his component, and its OnFrame frees him and makes
        // him cheer once he is put down.
        if (person->isCurrentlyLifting()) continue;
        person->Object()->Get<Stranded>()->Free();
        if (result == game::QuestResult::Success) game::QuestInstance::MakeCheer(person, 0.4f);
        if (result == game::QuestResult::Failed) person->FallState(true);
    }
}

}  // namespace content
