/*
 * Runs a rescue of people under stones from a waiting phase to the end. Beginning picks random
 * places and puts a blinking marker over their centre; when the hero reaches the area, the clock
 * starts and people are spawned at the places. From then on freed people are counted by event and
 * dead ones by the frame, and the quest ends when both counts cover everybody or the time is up.
 * _trapped and _markers share their indices and must change together.
 */
#include "game/quests/StuckBetweenQuest.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/Terror.h"
#include "game/quests/Onlookers.h"
#include "game/quests/Rescue.h"
#include "game/quests/StuckBetweenInstance.h"
#include "game/session/GameManager.h"

#include <algorithm>

namespace game {

static constexpr Vec3 OverThem{0, 2, 0};  // metres: where markers are

void StuckBetweenQuest::ApplyDifficulty(const SideQuestDifficultyData& difficulty) {
    spawnCount = difficulty.StuckBetween.SpawnCount;
    questTimer = std::max(1.f, RangeRoll::Roll(difficulty.StuckBetween.QuestTimer));
}

// ---- before he comes ----

void StuckBetweenQuest::BeginQuest() {
    _remainingTime = questTimer;
    ChoosePoints();
    if (_chosenPoints.empty()) {
        Log::Warning("there is no place for ", Object()->Name);
        return AbortQuest();
    }
    const Vec3 centre = PointsCentre();
    ArmStartRadius(startAreaRadius, {this, &StuckBetweenQuest::OnAreaReached}, Object(), centre);
    // The marker follows the quest's own object, so the centre is turned into an offset local to
    // it.
    _startMarker = Rescue::CopyMarker(stuckScreenMarker, Object(), Object(), Object()->ToLocal(centre) + OverThem);
    if (_startMarker) _startMarker->Blink();
}

void StuckBetweenQuest::ChoosePoints() {
    _chosenPoints.clear();
    const Ref<Transform> group = Reference ? Reference : SpawnGroups;
    if (!group) return;
    for (SceneObject* place : group->Children()) _chosenPoints.push_back(place);
    if (_chosenPoints.empty()) return Log::Error(group->Name, " has no places");
    // Shuffled before the cut, so chance decides which places are used: of 6 places and a roll of
    // 3, any 3 may remain. A roll above the number of places takes them all, and 0 makes
    // BeginQuest give up.
    Random::Shuffle(_chosenPoints);
    const int count = std::max(0, RangeRoll::Roll(spawnCount));
    _chosenPoints.resize(std::min(size_t(count), _chosenPoints.size()));
}

Vec3 StuckBetweenQuest::PointsCentre() const {
    Vec3 sum(0);
    for (const Ref<Transform>& place : _chosenPoints) sum += place->Position();
    // Needs at least one place; BeginQuest gives up before this when there is none.
    return sum / float(_chosenPoints.size());
}

// ---- he comes ----

void StuckBetweenQuest::OnAreaReached() {
    _timerRunning = true;
    _remainingTime = questTimer;
    Rescue::DestroyMarker(_startMarker);
    _bar.Create(QuestBar);
    SpawnTrapped();
    if (_spawnedCount == 0) {
        Log::Warning("nobody lies under the stones of ", Object()->Name);
        return AbortQuest();
    }
    if (Onlookers) {
        const Vec3 centre = PointsCentre();
        float size = 0;  // metres from the middle in which nobody stands
        // The farthest place decides: at 3, 5 and 9 metres from the centre, size is 9.
        for (const Ref<Transform>& place : _chosenPoints) size = std::max(size, Distance(place->Position(), centre));
        Onlookers->Gather(centre, size);
    }
    UpdateBar();
}

void StuckBetweenQuest::SpawnTrapped() {
    const Ref<SceneObject> model =
        SelectorUtil::isNull(StuckPrefab)
            ? nullptr
            : SelectorSpawner::GetPrefab(StuckPrefab.category, StuckPrefab.id, StuckPrefab.index);
    if (!model || !model->Get<StuckBetweenInstance>())
        return Log::Error(Object()->Name, " doesn't know who lies under stones");
    for (const Ref<Transform>& place : _chosenPoints) {
        if (!place) continue;
        const auto person = Instantiate(model, place->Pose(), place)->Get<StuckBetweenInstance>();
        // Listens before the person's first frame, which may already free him when his stones are
        // gone.
        person->OnFinish.Add(this, [this, person] { OnPersonFreed(person); });
        _trapped.push_back(person);
        // Pushed even when there is no marker to copy, so that both lists keep the same indices.
        _markers.push_back(Rescue::CopyMarker(stuckScreenMarker, Object(), person->Object(), OverThem));
    }
    _spawnedCount = int(_trapped.size());
}

void StuckBetweenQuest::OnPersonFreed(const Ref<StuckBetweenInstance>& person) {
    constexpr int Some = 4;  // people who are glad
    const auto found = std::ranges::find(_trapped, person);
    if (IsFinished() || found == _trapped.end()) return;
    ++_rescuedCount;
    Rescue::RestFists();
    // Off the list now, before his object goes, or TickQuest would count him as lost as well.
    Forget(size_t(found - _trapped.begin()));
    if (!Onlookers) return;
    Onlookers->Cheer(Some);
    Onlookers->Join(person->SpawnedNPC);
}

void StuckBetweenQuest::Forget(size_t index) {
    Rescue::DestroyMarker(_markers[index]);
    _markers.erase(_markers.begin() + ptrdiff_t(index));
    _trapped.erase(_trapped.begin() + ptrdiff_t(index));
}

std::vector<Ref<GenericPedestrian>> StuckBetweenQuest::Trapped() const {
    std::vector<Ref<GenericPedestrian>> people;
    for (const Ref<StuckBetweenInstance>& one : _trapped)
        if (one && one->SpawnedNPC) people.push_back(one->SpawnedNPC);
    return people;
}

// ---- the frame ----

void StuckBetweenQuest::TickQuest() {
    if (!_timerRunning) return;
    UpdateBar();
    _remainingTime -= Time::Delta();
    // Time is checked before the counts, so it decides when both are due in the same frame.
    if (_remainingTime <= 0) return FailQuest();
    // Backwards, because Forget moves later entries down.
    for (size_t i = _trapped.size(); i-- > 0;) {
        if (_trapped[i]) continue;
        ++_lostCount;
        Forget(i);
    }
    // Of 4 people, 3 freed and 1 lost end it, but the flag is true only with all 4 freed.
    if (_rescuedCount + _lostCount >= _spawnedCount) EndWithSuccess(_rescuedCount >= _spawnedCount);
}

void StuckBetweenQuest::UpdateBar() {
    _bar.ShowDone(std::max(_spawnedCount - _rescuedCount - _lostCount, 0));
    _bar.ShowTime(std::max(_remainingTime, 0.f), questTimer);
}

// ---- the end ----

void StuckBetweenQuest::CleanupQuest(QuestResult result) {
    Rescue::DestroyMarker(_startMarker);
    for (Ref<ScreenMarker>& marker : _markers) Rescue::DestroyMarker(marker);
    _markers.clear();
    const bool othersHelp = result == QuestResult::Failed && Onlookers;
    std::vector<Vec3> places;
    // The list is emptied first. With onlookers a failed quest leaves the stones to them, and
    // those instances go on after it; otherwise whoever is left is let go at once. Positions are
    // read before the call, since Abort destroys the object.
    for (const Ref<StuckBetweenInstance>& person : std::exchange(_trapped, {})) {
        if (!person) continue;
        places.push_back(person->Object()->Position());
        othersHelp ? person->LeaveToOthers() : person->Abort();
    }
    if (othersHelp) Onlookers->HelpAt(places);
    _bar.Destroy();
    if (!Onlookers) return;
    if (result == QuestResult::Success) {
        Terror::Relieve();
        Onlookers->Celebrate(GameManager::Instance()->VyrnPosition());
    }
    Onlookers->Leave();
}

}  // namespace game
