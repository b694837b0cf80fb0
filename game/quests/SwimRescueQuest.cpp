/*
 * Runs a rescue in which swimmers are carried to the hospital. They are spawned at the start, but
 * the clock and the bars wait for the hero to come near. Then the frame switches between two
 * states: while nobody is carried it looks for lost or lifted swimmers, and while he carries one
 * it waits until he puts her down. _swimmers and _markers share their indices; _held has whoever
 * is still under scripted control and must be given back at the end.
 */
#include "game/quests/SwimRescueQuest.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "game/city/WaterManager.h"
#include "game/city/WorldManager.h"
#include "game/foundation/helpers/VectorExtensions.h"
#include "game/foundation/tables/PedestrianAnimHashes.h"
#include "game/hero/VyrnController.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/GenericPedestrian.h"
#include "game/population/CityAliveManager.h"
#include "game/quests/Onlookers.h"
#include "game/quests/Rescue.h"
#include "game/session/GameManager.h"

#include <algorithm>

namespace game {

static constexpr Vec3 OverHim{0, 2, 0};  // metres

void SwimRescueQuest::ApplyDifficulty(const SideQuestDifficultyData& difficulty) {
    const SideQuestDifficultyData::SwimRescueSettings& settings = difficulty.SwimRescue;
    questTimer = std::max(1.f, RangeRoll::Roll(settings.QuestTimer));
    targetToSave = RangeRoll::Roll(settings.TargetToSave, 1, MaxTargetToSave);
    // The number of swimmers sets the lower limit of the time, and a shorter timer is raised to it
    // below.
    const float least = float(targetToSave) * SecondsPerTarget;
    if (questTimer >= least) return;
    Log::Warning("the difficulty \"", difficulty.DifficultyName, "\" gives ", questTimer, " s for ", targetToSave,
                 " swimmers; takes ", least, " s, which is ", SecondsPerTarget, " for each of at most ",
                 MaxTargetToSave);
    questTimer = least;
}

// ---- before he comes ----

void SwimRescueQuest::BeginQuest() {
    _hero = GameManager::Instance()->VyrnController;
    _remainingTime = questTimer;
    if (medicScreenMarker) {
        medicScreenMarker->Object()->SetActive(true);
        GameManager::SetMarkerTarget(medicScreenMarker->Object(), WorldManager::HospitalPoint(), Vec3(0));
    }
    // The object stays active; until somebody is carried the marker is hidden through its Visible
    // flag.
    ShowWayToHospital(false);
    SpawnSwimmers();
    if (_madeCount == 0) {
        Log::Warning("nobody swims at ", Object()->Name);
        return AbortQuest();
    }
    _areaMarker = Rescue::CopyMarker(rescueScreenMarker, Object(), Object(), Vec3(0));
    if (_areaMarker) _areaMarker->Blink();
}

void SwimRescueQuest::SpawnSwimmers() {
    const Ref<CityAliveManager> city = CityAliveManager::Instance();
    // A failed spawn is not tried again, so there can be fewer swimmers than targetToSave;
    // _madeCount holds the real number, by which the end is measured.
    for (int i = 0; i < targetToSave && city; ++i) {
        const Vec3 aside = Random::InSphere() * spawnRadius;
        const Vec3 place = SetY(Object()->Position() + aside, WaterManager::WATER_LEVEL);
        const Ref<GenericPedestrian> swimmer = city->ManualSpawnPedestrian(place, NoRotation, false, -1, false, true);
        if (!swimmer) continue;
        swimmer->DestroyProp();
        swimmer->PlayInOverrideLayer(PedestrianAnimHashes::StruggleSwim, 0.1f, 0);
        Rescue::SetScriptedState(swimmer, true);
        _swimmers.push_back(swimmer);
        _held.push_back(swimmer);
        _markers.push_back(Rescue::CopyMarker(rescueScreenMarker, Object(), swimmer->Object(), OverHim));
        Rescue::ShowMarker(_markers.back(), false);
    }
    _madeCount = int(_swimmers.size());
}

// ---- the frame ----

void SwimRescueQuest::TickQuest() {
    // No time passes before he is there, and the frame of his arrival goes on below as a normal
    // one.
    if (!_heroArrived) {
        if (!HeroInArea()) return;
        OnHeroArrived();
    }
    UpdateBar();
    _remainingTime -= Time::Delta();
    if (_remainingTime <= 0) return FailQuest();
    // Of 3 swimmers, 2 saved and 1 lost end it with true; 3 lost give false. The last delivery is
    // noticed here one frame later, after the clock, which can still run out first.
    if (_rescuedCount + _lostCount >= _madeCount) return EndWithSuccess(_rescuedCount > 0);
    // While somebody is carried, losses among the others wait to be counted until that is over.
    if (currentState == State::PickedUp)
        WatchDelivery();
    else
        WatchSwimmers();
}

bool SwimRescueQuest::HeroInArea() const {
    return _hero && Distance(_hero->Object()->Position(), Object()->Position()) <= vyrnCheckRadius;
}

void SwimRescueQuest::OnHeroArrived() {
    _heroArrived = true;
    _remainingTime = questTimer;
    Rescue::DestroyMarker(_areaMarker);
    for (const Ref<ScreenMarker>& marker : _markers) Rescue::ShowMarker(marker, true);
    CreateBars();
}

void SwimRescueQuest::WatchSwimmers() {
    for (size_t i = _swimmers.size(); i-- > 0;) {
        if (!_swimmers[i]) {
            ++_lostCount;
            Forget(i);
            std::erase(_held, nullptr);
        } else if (_hero && _hero->Lifting.CurrentLiftingPed == _swimmers[i]) {
            _carried = _swimmers[i];
            currentState = State::PickedUp;
            ShowWayToHospital(true);
            // The slot stays, empty, so that the indices still match; Deliver fills or removes it.
            Rescue::DestroyMarker(_markers[i]);
            return;
        }
    }
}

void SwimRescueQuest::WatchDelivery() {
    constexpr float Near = 160;  // metres
    // If she is gone, _carried is empty and nothing is delivered; WatchSwimmers counts the loss
    // afterwards.
    if (_carried && _hero->Lifting.CurrentLiftingPed) {
        const Ref<Transform> hospital = WorldManager::HospitalPoint();
        const Vec3 here = _hero->Object()->Position();
        // Asked again while the answer is false, until the medics expect her.
        if (Medics && !_isExpected && hospital && Distance(here, hospital->Position()) < Near)
            _isExpected = Medics->ExpectAtHospital(here);
        return;
    }
    if (_carried) Deliver();
    ShowWayToHospital(false);
    currentState = State::Struggling;
}

/// What counts is where the hero is when his arms are empty. On some beach or roof she waits for him, as long as there
/// is time.
void SwimRescueQuest::Deliver() {
    constexpr float GladAfter = 0.35f, Beside = 1;  // seconds, metres
    const Ref<GenericPedestrian> person = std::exchange(_carried, nullptr);
    // She is still in the list, because entries are not removed while somebody is carried.
    const auto index = size_t(std::ranges::find(_swimmers, person) - _swimmers.begin());
    if (!WorldManager::CheckInsideHospital(_hero->Object()->Position())) {
        // Outside the hospital she stays a swimmer to be saved, with a new marker in the slot
        // emptied at pick-up, and can be lifted again.
        _markers[index] = Rescue::CopyMarker(medicScreenMarker, Object(), person->Object(), OverHim);
        Regret = Fault;
        return;
    }
    ++_rescuedCount;
    Forget(index);
    ReleaseSwimmer(person);
    MakeCheer(person, GladAfter);
    if (Medics) Medics->ComeTo(person->Object()->Position(), Beside);
}

void SwimRescueQuest::ShowWayToHospital(bool shown) {
    WorldManager::SetHospitalMarker(shown);
    Rescue::ShowMarker(medicScreenMarker, shown);
    _rescueBar.ShowStage(shown ? 1 : 0);
}

void SwimRescueQuest::Forget(size_t index) {
    Rescue::DestroyMarker(_markers[index]);
    _markers.erase(_markers.begin() + ptrdiff_t(index));
    _swimmers.erase(_swimmers.begin() + ptrdiff_t(index));
}

void SwimRescueQuest::ReleaseSwimmer(const Ref<GenericPedestrian>& swimmer) {
    if (!swimmer) return;
    std::erase(_held, swimmer);
    Rescue::LetGo(swimmer);
}

// ---- bars ----

void SwimRescueQuest::CreateBars() {
    _timerBar.Create(TimerBar);
    _rescueBar.Create(SwimRescueBar);
    _rescueBar.ShowAll(_madeCount);
    UpdateBar();
}

void SwimRescueQuest::UpdateBar() {
    _rescueBar.ShowDone(_rescuedCount);
    _rescueBar.ShowLost(_lostCount);
    _timerBar.ShowTime(std::max(_remainingTime, 0.f), questTimer);
}

// ---- the end ----

void SwimRescueQuest::CleanupQuest(QuestResult) {
    // Comes before the bars are destroyed, as it sets the stage of one of them.
    ShowWayToHospital(false);
    Rescue::DestroyMarker(_areaMarker);
    for (Ref<ScreenMarker>& marker : _markers) Rescue::DestroyMarker(marker);
    _markers.clear();
    // Covers swimmers still in the water, carried or put down elsewhere; delivered ones have left
    // _held already.
    for (const Ref<GenericPedestrian>& person : std::exchange(_held, {})) Rescue::LetGo(person);
    _swimmers.clear();
    _carried = nullptr;
    _timerBar.Destroy();
    _rescueBar.Destroy();
    if (Medics) Medics->Leave();
}

}  // namespace game
