// Races through the city, in free mode.
#include "content/interface/pause/PauseMenu.h"
#include "content/races/Again.h"
#include "content/races/Courses.h"
#include "content/races/Gates.h"
#include "content/scenes/game/GameScene.h"
#include "content/texts/Texts.h"
#include "game/arena/BatSwarmChallenge.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hud/CelebrationBox.h"
#include "game/population/CityAliveManager.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/GameLoadManager.h"
#include "game/session/GameManager.h"
#include "game/session/PhysicsTriggerEvent.h"

#include <algorithm>

namespace content {

using namespace engine;

namespace {

// Builds one level under the race from the poses of its course, in their order. The first pose
// becomes the start and the others stay as checkpoints: poses A, B, C give InitialPosition A and
// Checkpoints B, C. A level needs at least one pose, as front() and erase() take it for granted.
Ref<game::TraversalChallengeInstance> AddLevel(const Ref<SceneObject>& race, const RaceCourse& course, size_t index) {
    const auto made = NewObject("Level", race)->Add<game::TraversalChallengeInstance>();
    for (const Pose& pose : course.Levels[index].Poses()) {
        const Ref<SceneObject> place = NewObject("Checkpoint", made->Object());
        place->SetPose(pose);
        made->Checkpoints.push_back(place);
    }
    made->InitialPosition = made->Checkpoints.front();
    // Only after the start has been taken from the front: the other way round B would become the
    // start and A would be lost.
    made->Checkpoints.erase(made->Checkpoints.begin());
    made->Time = course.TimeLimit(index);
    // Only the first level is open at the beginning.
    made->isLocked = index > 0;
    return made;
}

void AddRace(const RaceCourse& course, const Ref<SceneObject>& parent) {
    const Ref<SceneObject> object = NewObject(course.Name, parent);
    object->SetActive(false);  // until all is known
    const auto race = object->Add<game::TraversalChallenge>();
    race->ID = course.Name;
    // Kept in the order of the course, so that a place in Levels is also the index by which
    // AddLevel chose time limit and lock.
    for (size_t i = 0; i < course.Levels.size(); ++i) race->Levels.push_back(AddLevel(object, course, i));
    const Ref<SceneObject> entrance = Instantiate(game::SelectorSpawner::GetPrefab("races", "entrance"), object);
    entrance->SetPose({course.Entrance, FromEuler(0, course.Turn, 0)});
    // IsAtEntrance measures the hero's distance to this object.
    race->EnterPoint = entrance->Get<game::PhysicsTriggerEvent>();
    PutClosedRing(entrance);
    object->SetActive(true);
}

/// The police close the rings in which something begins. Whoever flies to one hears why it isn't there.
class SaysWhyClosed : public Component {
    // Speaks only in the frame in which the refusal begins. Whoever stays at the ring hears it
    // once; he hears it again after he has left, or after the heat has ended and come back.
    void OnFrame() override {
        const Ref<game::CityAliveManager> city = game::CityAliveManager::Instance();
        const bool isRefused = city && city->inHeat() && IsAtEntrance();
        if (isRefused && !_wasRefused) game::CelebrationBox::EscapePursuitToProceed(true);
        _wasRefused = isRefused;
    }
    static bool IsAtEntrance() {
        constexpr float Near = 14;  // metres
        const Vec3 hero = game::GameManager::Instance()->VyrnPosition();
        // Takes the swarm challenge as well as a race, since both have an EnterPoint. One that is
        // null or has no entrance counts as not here.
        const auto isHere = [hero](const auto& way) {
            return way && way->EnterPoint && Distance(way->EnterPoint->Object()->Position(), hero) < Near;
        };
        return isHere(game::BatSwarmChallenge::Instance()) ||
               std::ranges::any_of(game::TraversalChallengeManager::Instance()->AllChallenges(), isHere);
    }

    bool _wasRefused = false;
};

}  // namespace

// Returns the root still switched off. The menu and the offer to race again come last because they
// are handed the manager, by then with its looks and words set.
Ref<SceneObject> AddRaces(game::GameLoadManager& session, game::PauseMenuManager& pause) {
    const Ref<SceneObject> root = NewObject("Races");
    root->SetActive(false);  // the session switches them on
    for (const RaceCourse& course : RaceCourses()) AddRace(course, root);
    const auto races = root->Add<game::TraversalChallengeManager>();
    races->Checkpoint = {"races", "gate", 0};
    races->CheckpointReached = {"races", "gate passed", 0};
    races->TraveralBar = {"races", "bar", 0};
    races->LevelTemplate = {"race menu", "level", 0};
    races->Countdown = {"menu", "countdown", 0};
    races->CountdownEnd = {"menu", "countdown-end", 0};
    races->StartWords = Say("race/go");
    session.TraversalChallenge = races;
    root->Add<SaysWhyClosed>();
    PutRaceAgain(races);
    PutRaceMenu(pause, *races);
    return root;
}

}  // namespace content
