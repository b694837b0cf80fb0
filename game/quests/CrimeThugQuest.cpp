/*
 * Runs a fight against thugs at a place that the hero has to reach first. His arrival starts a
 * routine that may show a film and then calls `BeginFight`, which frees the victims and brings
 * thugs, shields and stones. Events of thugs and stones report each loss at once, and `TickQuest`
 * checks once a second for those that vanished without one. The quest is won when `ThugCount` is 0
 * and no active stone is left, and lost when the hero stays too long outside `Radius` around the
 * middle of what remains.
 */
#include "game/quests/CrimeThugQuest.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/scene/Scene.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/cinematics/SequenceManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/hero/VyrnController.h"
#include "game/hero/nullite/NulliteStone.h"
#include "game/hud/MapMarker.h"
#include "game/hud/ScreenMarker.h"
#include "game/people/AIPedestrianController.h"
#include "game/people/CityAmbience.h"
#include "game/population/CityAliveManager.h"
#include "game/population/RuntimeManualSpawner.h"
#include "game/population/Terror.h"
#include "game/quests/Onlookers.h"
#include "game/quests/Rescue.h"
#include "game/session/GameManager.h"
#include "game/view/CamControl.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace game {

/// Half to even: with four or six of them a share doesn't always favour the same side.
static int ShareOf(float share, int whole) {
    // Half of 5 is 2.5 and gives 2, half of 7 is 3.5 and gives 4.
    return std::clamp(int(std::nearbyint(Clamp01(share) * float(whole))), 0, whole);
}

static std::vector<int> ShuffledIndices(size_t count) {
    std::vector<int> indices(count);
    std::iota(indices.begin(), indices.end(), 0);
    Random::Shuffle(indices);
    return indices;
}

void CrimeThugQuest::ApplyDifficulty(const SideQuestDifficultyData& difficulty) {
    const SideQuestDifficultyData::CrimeSettings& crime = difficulty.Crime;
    Preset.SpawnCount = std::max(0, RangeRoll::Roll(crime.SpawnCount));
    Preset.NulliteCount = std::max(0, RangeRoll::Roll(crime.RandomNulliteStoneCount));
    Preset.ShieldRatio = RangeRoll::Roll(crime.ShieldRatio, 0.f, 1.f);
    Preset.BlastShieldRadio = RangeRoll::Roll(crime.BlastShieldRatio, 0.f, 1.f);
    OutsideDuration = std::max(0.f, RangeRoll::Roll(crime.OutsideDuration));
}

void CrimeThugQuest::BeginQuest() {
    _hero = GameManager::Instance()->VyrnController;
    // The callback is a plain call, so it only starts the routine, which can then wait for the
    // film.
    ArmStartRadius(Radius, {this, [this] { StartRoutine(OnHeroArrived()); }});
    if (QuestMarker) QuestMarker->Object()->SetActive(true);
    LeadTo(Object(), Up * 3.f);
}

// ---- he comes ----

Routine CrimeThugQuest::OnHeroArrived() {
    if (QuestMarker) QuestMarker->Object()->SetActive(false);
    if (IntroSequence && SequenceManager::Instance()) {
        co_await PlaySequence(IntroSequence);
        LookThere();
    }
    if (IntroSequence) IntroSequence->Object()->SetActive(false);
    BeginFight();
}

/// Whoever rushed past when the film began would have them behind him.
void CrimeThugQuest::LookThere() const {
    constexpr float Down = 5;  // degrees
    const Ref<CamControl> view = CamControl::Instance();
    if (view) view->LookTowards(Object()->Position(), Down, false);
}

// The order matters: shields are dealt out among the thugs that really came. Stones alone make no
// fight, so without a thug the quest is aborted.
void CrimeThugQuest::BeginFight() {
    _thugs.clear();
    ThugCount = 0;
    _outsideSince = -1;
    FreeVictims();
    SpawnThugs();
    AssignShields();
    ActivateStones();
    if (ThugCount == 0) {
        Log::Warning("no thug came to ", Object()->Name);
        return AbortQuest();
    }
    SetActionMusic(true);
}

void CrimeThugQuest::FreeVictims() {
    for (const Ref<RuntimeManualSpawner>& place : Victims) {
        const Ref<SceneObject> made = place ? place->SpawnedObject() : nullptr;
        const Ref<GenericPedestrian> victim = made ? made->Get<GenericPedestrian>() : nullptr;
        if (!victim) continue;
        CityAliveManager::Instance()->ManualToAutoPedestrian(victim);
        victim->FleeScare();
        if (Onlookers) Onlookers->Join(victim);
    }
    // `OnDestroyed` removes everybody who is still listed here. Whoever was freed must be off the
    // list, or he would vanish from the street with the quest.
    Victims.clear();
}

void CrimeThugQuest::SpawnThugs() {
    if (ThugsSpawnPoint.empty()) return;
    for (int i = 0; i < Preset.SpawnCount; ++i) {
        // The places are taken in turn: five thugs at three places go to 0, 1, 2, 0, 1. An empty
        // entry costs the thug whose turn it was.
        const Ref<Transform>& place = ThugsSpawnPoint[size_t(i) % ThugsSpawnPoint.size()];
        if (!place) continue;
        const Ref<GenericPedestrian> thug =
            CityAliveManager::Instance()->SpawnThug(place->Position(), place->Rotation(), false, true);
        if (!thug) continue;
        thug->OnUnregisterDestroy.Add(this, &CrimeThugQuest::OnThugGone);
        _thugs.push_back(thug);
        ++ThugCount;
    }
}

void CrimeThugQuest::AssignShields() {
    constexpr int Bursting = 3;  // hits that such a shield takes
    // Of 6 thugs with both shares at 0.5, 3 get a shield, and 2 of these (1.5 rounded to even) get
    // the one that bursts. The shuffled order decides who they are.
    const int shielded = ShareOf(Preset.ShieldRatio, int(_thugs.size()));
    const int bursting = ShareOf(Preset.BlastShieldRadio, shielded);
    const std::vector<int> order = ShuffledIndices(_thugs.size());
    for (int i = 0; i < shielded; ++i)
        _thugs[size_t(order[size_t(i)])]->SetShield(i < bursting ? Bursting : Random::Range(1, Bursting));
}

void CrimeThugQuest::ActivateStones() {
    // Stones of an earlier round must lose their listener first, or one stone would report its end
    // twice.
    ReleaseStones();
    for (const auto& stone : NulliteStone)
        if (stone) stone->Object()->SetActive(false);
    for (const int index : ShuffledIndices(NulliteStone.size())) {
        // Empty entries don't count, so the wanted number is reached as long as there are enough
        // stones.
        if (int(_activeStones.size()) >= Preset.NulliteCount) break;
        const auto& stone = NulliteStone[size_t(index)];
        if (!stone) continue;
        stone->Object()->SetActive(true);
        stone->OnStoneDestroyed.Add(this, &CrimeThugQuest::OnStoneLost);
        _activeStones.push_back(stone);
    }
}

void CrimeThugQuest::ReleaseStones() {
    for (const auto& stone : _activeStones)
        if (stone) stone->OnStoneDestroyed.Remove(this, &CrimeThugQuest::OnStoneLost);
    _activeStones.clear();
}

void CrimeThugQuest::SetActionMusic(bool on) {
    // Requests and releases have to match. The flag lets only a change through, so both
    // `CleanupQuest` and `OnDestroyed` may switch the music off.
    if (std::exchange(_holdsActionMusic, on) == on) return;
    if (on)
        CityAmbience::RequestActionMusic();
    else
        CityAmbience::ReleaseActionMusic();
}

// ---- the fight ----

void CrimeThugQuest::TickQuest() {
    constexpr double Pause = 1;  // seconds
    if (!_hero || Time::Now() < _nextCheckTime) return;
    _nextCheckTime = Time::Now() + Pause;
    CountThugs();
    // Until the fight begins the list is empty and `ThugCount` is 0, which `CheckVictory` would
    // take for a victory.
    if (!_thugs.empty()) CheckVictory();
    if (IsFinished()) return;
    if (Vec3 centre; TryGetFightCentre(centre))
        WatchArea(centre);
    else if (Marker)
        Marker->SetActive(false);
}

/// Who was taken away without a word is gone, too.
void CrimeThugQuest::CountThugs() {
    const auto lives = [](const Ref<GenericPedestrian>& thug) { return bool(thug); };
    // The number can only fall here. A thug who has reported his end may still be a valid
    // reference: with 5 references and a count of 4 it stays 4, and when only 3 references are
    // left it becomes 3.
    ThugCount = std::min(ThugCount, int(std::ranges::count_if(_thugs, lives)));
}

bool CrimeThugQuest::TryGetFightCentre(Vec3& centre) const {
    int count = 0;
    centre = Vec3(0);
    const auto add = [&](const auto& one) {
        if (!one) return;
        centre += one->Object()->Position();
        ++count;
    };
    for (const Ref<GenericPedestrian>& thug : _thugs) add(thug);
    for (const auto& stone : _activeStones) add(stone);
    // The middle is the mean of all who are left, thugs and active stones alike, so the area moves
    // with the fight. With nobody left there is none, and the caller hides the marker.
    if (count > 0) centre /= float(count);
    return count > 0;
}

void CrimeThugQuest::WatchArea(Vec3 centre) {
    const bool isOutside = Distance(_hero->Object()->Position(), centre) > Radius;
    if (Marker) {
        Marker->SetPosition(centre);
        Marker->SetActive(isOutside);
        CallBack(isOutside);
    }
    if (!isOutside) {
        _outsideSince = -1;
        return;
    }
    // -1 means that he is inside. The time runs from the first check that finds him outside, and
    // coming back clears it, so shorter absences don't add up. With a duration of 0 that first
    // check already fails the quest.
    if (_outsideSince < 0) _outsideSince = Time::Now();
    if (Time::Now() - _outsideSince >= double(std::max(OutsideDuration, 0.f))) FailQuest();
}

/// Time runs: one sign blinks, and those of the thugs don't lie over it.
void CrimeThugQuest::CallBack(bool isOutside) const {
    const Ref<ScreenMarker> back = Marker->Get<ScreenMarker>();
    if (back && isOutside) back->Blink();
    const auto showSign = [isOutside](const auto& one) {
        // `template` is needed because the type of `one` is only known when the lambda is used,
        // for thugs as well as for stones.
        if (const Ref<ScreenMarker> sign = one ? one->Object()->template FirstInChildren<ScreenMarker>(true) : nullptr)
            sign->Visible = !isOutside;
    };
    std::ranges::for_each(_thugs, showSign);
    std::ranges::for_each(_activeStones, showSign);
}

void CrimeThugQuest::CheckVictory() {
    if (ThugCount > 0) return;
    // A stone that vanished without its event would otherwise stand in the way of the victory.
    std::erase(_activeStones, nullptr);
    if (_activeStones.empty()) return SucceedQuest();
    // This is reached again every second while stones are left, but the signs are made once.
    if (!std::exchange(_areStonesMarked, true)) MarkStones();
}

/// With nobody left to beat, he would think that it is over.
void CrimeThugQuest::MarkStones() const {
    constexpr float Above = 4.8f;  // metres
    for (const auto& stone : _activeStones) {
        const Ref<SceneObject> place = stone->Object();
        const Ref<SceneObject> sign =
            SelectorSpawner::SpawnSelector(GlobalAssets::GenericEnemyMarker, place->Pose(), place);
        if (!sign) return;
        GameManager::SetMarkerTarget(sign, place, Up * Above);
        sign->Get<ScreenMarker>()->Blink();
    }
}

void CrimeThugQuest::OnThugGone() {
    // Thugs may still disappear after the end, and must not decide the quest a second time.
    if (IsFinished()) return;
    ThugCount = std::max(ThugCount - 1, 0);
    CheckVictory();
}

void CrimeThugQuest::OnStoneLost(Ref<game::NulliteStone> stone) {
    if (stone) stone->OnStoneDestroyed.Remove(this, &CrimeThugQuest::OnStoneLost);
    // The stone leaves the list before the check, so the last one wins the quest right away if no
    // thug is left.
    std::erase(_activeStones, stone);
    if (!IsFinished()) CheckVictory();
}

// ---- the end ----

void CrimeThugQuest::CleanupQuest(QuestResult result) {
    SetActionMusic(false);
    if (result == QuestResult::Success) Rescue::RestFists();
    if (Onlookers && result == QuestResult::Success && _hero) {
        const Vec3 hero = _hero->Object()->Position();
        Terror::Relieve();
        // They have to be gathered round him before they celebrate, and `Leave` comes after both.
        Onlookers->Gather(hero, 0);  // they have watched from doors and corners
        Onlookers->Celebrate(hero);
    }
    if (Onlookers) Onlookers->Leave();
    if (QuestMarker) QuestMarker->Highlight(false);
    if (Marker) Marker->SetActive(false);
}

/// Nobody stays behind whom it has brought. The victims who were freed belong to the city again.
void CrimeThugQuest::OnDestroyed() {
    QuestInstance::OnDestroyed();
    SetActionMusic(false);
    ReleaseStones();
    // When the whole scene goes, its people go with it and need no removal one by one.
    if (Scene::Leaving()) return;
    const auto remove = [this](const Ref<GenericPedestrian>& person) {
        if (!person) return;
        // The listener goes first, or removing him would call back into `OnThugGone` of a quest
        // that is being destroyed.
        person->OnUnregisterDestroy.Remove(this, &CrimeThugQuest::OnThugGone);
        person->UnRegisterDestroy();
    };
    for (const Ref<GenericPedestrian>& thug : _thugs) remove(thug);
    // Only a quest that never came to its fight still has entries here.
    for (const Ref<RuntimeManualSpawner>& place : Victims)
        if (const Ref<SceneObject> made = place ? place->SpawnedObject() : nullptr)
            remove(made->Get<GenericPedestrian>());
}

}  // namespace game
