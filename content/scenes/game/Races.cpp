// Races through the city, in free mode.
#include "content/interface/pause/PauseMenu.h"
#include "content/races/Courses.h"
#include "content/races/Gates.h"
#include "content/scenes/game/GameScene.h"
#include "content/texts/Texts.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/races/TraversalChallengeManager.h"
#include "game/session/GameLoadManager.h"
#include "game/session/PhysicsTriggerEvent.h"

namespace content {

using namespace engine;

namespace {

Ref<game::TraversalChallengeInstance> AddLevel(const Ref<SceneObject>& race, const RaceCourse& course, size_t index) {
    const auto made = NewObject("Level", race)->Add<game::TraversalChallengeInstance>();
    for (const Pose& pose : course.Levels[index].Poses()) {
        const Ref<SceneObject> place = NewObject("Checkpoint", made->Object());
        place->SetPose(pose);
        made->Checkpoints.push_back(place);
    }
    made->InitialPosition = made->Checkpoints.front();
    made->Checkpoints.erase(made->Checkpoints.begin());
    made->Time = course.TimeLimit(index);
    made->isLocked = index > 0;
    return made;
}

void AddRace(const RaceCourse& course, const Ref<SceneObject>& parent) {
    const Ref<SceneObject> object = NewObject(course.Name, parent);
    object->SetActive(false);  // until all is known
    const auto race = object->Add<game::TraversalChallenge>();
    race->ID = course.Name;
    for (size_t i = 0; i < course.Levels.size(); ++i) race->Levels.push_back(AddLevel(object, course, i));
    const Ref<SceneObject> entrance = Instantiate(game::SelectorSpawner::GetPrefab("races", "entrance"), object);
    entrance->SetPose({course.Entrance, FromEuler(0, course.Turn, 0)});
    race->EnterPoint = entrance->Get<game::PhysicsTriggerEvent>();
    PutClosedRing(entrance);
    object->SetActive(true);
}

}  // namespace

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
    PutRaceMenu(pause, *races);
    return root;
}

}  // namespace content
