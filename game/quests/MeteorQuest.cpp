/*
 * Runs the rain of stones from the hero's arrival to the count of hits and misses. Arrival starts
 * a routine that gathers onlookers, plays a film if there is one, and only then sets `isRaining`,
 * which `FixedTickQuest` waits for. From there stones are launched one by one, and each reports
 * its end through `OnMeteorInstanceDestroy`. When `MaxCount` have been launched and as many have
 * reported, the quest succeeds, whatever the share of hits. `CleanupQuest` gives back what the
 * rain took and sends the onlookers off.
 */
#include "game/quests/MeteorQuest.h"

#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "engine/platform/Preferences.h"
#include "game/cinematics/SequenceInstance.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/helpers/RandomExtensions.h"
#include "game/hero/VyrnController.h"
#include "game/hud/MapMarker.h"
#include "game/quests/MeteorInstance.h"
#include "game/quests/Onlookers.h"
#include "game/session/GameManager.h"
#include "game/sky/fog/TAVROFogZone.h"
#include "game/view/CamControl.h"

#include <cmath>

namespace game {

static constexpr float HalfWay = 270;  // metres from where they leave to the middle of their fall

void MeteorQuest::ApplyDifficulty(const SideQuestDifficultyData& difficulty) {
    Cooldown = difficulty.Meteor.Cooldown;
    // At least one stone: with 0 the sums in `FixedTickQuest` would match at once and the quest
    // would succeed without any rain.
    MaxCount = std::max(1, RangeRoll::Roll(difficulty.Meteor.MaxCount));
}

void MeteorQuest::BeginQuest() {
    if (!MeteorLaunchPosition) {
        Log::Error(Object()->Name, " has no place in the sky from which stones could fall");
        return AbortQuest();
    }
    LeadTo(MeteorLaunchPosition);
    ArmStartRadius(Radius, {this, [this] { StartRoutine(OnHeroArrived()); }}, MeteorLaunchPosition);
}

void MeteorQuest::HideMarker() {
    if (!QuestMarker) return;
    QuestMarker->Highlight(false);
    QuestMarker->Visible = false;
}

// ---- how it begins ----

Routine MeteorQuest::OnHeroArrived() {
    constexpr float Square = 30;  // metres
    HideMarker();
    if (Onlookers) Onlookers->Gather(Object()->Position(), Square);
    if (const Ref<SequenceInstance> chosenCutscene = PickCutscene()) co_await PlaySequence(chosenCutscene);
    BeginRain();
}

std::vector<int> MeteorQuest::UnplayedCutscenes(int count, int mask) const {
    std::vector<int> unplayed;
    for (int i = 0; i < count; ++i)
        if (Cutscenes[size_t(i)] && !(mask & 1 << i)) unplayed.push_back(i);
    return unplayed;
}

Ref<SequenceInstance> MeteorQuest::PickCutscene() const {
    // The highest bit used is then 1 << 30, which leaves the sign of the int alone. Films beyond
    // the 31st are not chosen.
    constexpr size_t Most = 31;  // bits of the number in which it is kept
    const int count = int(std::min(Cutscenes.size(), Most));
    int mask = Preferences::Int(PlayedCutscenesKey);
    std::vector<int> candidates = UnplayedCutscenes(count, mask);
    // All have been seen, so a new round begins. `mask` itself is cleared here, since it is saved
    // below: with three films and mask 111, choosing the second saves 010, while mask 101 leaves
    // only the second and saves 111.
    if (candidates.empty()) candidates = UnplayedCutscenes(count, mask = 0);
    if (candidates.empty()) return nullptr;
    const int chosen = RandomExtensions::GetRandom(candidates);
    // Saved before the film plays, so one that is broken off counts as seen too.
    Preferences::Set(PlayedCutscenesKey, mask | 1 << chosen);
    Preferences::Flush();
    return Cutscenes[size_t(chosen)];
}

void MeteorQuest::BeginRain() {
    LookUp();
    if (const Ref<VyrnController> hero = VyrnController::Instance()) hero->Laser.TakeBeam();
    LeadTo(MeteorLaunchPosition, Forward * HalfWay);
    CreateBar();
    // Set last: no stone leaves while the film runs, and `CleanupQuest` reads it as the sign that
    // the beam was taken.
    isRaining = true;
}

/// From where the film leaves him the beam may not reach them.
void MeteorQuest::LeadNear() {
    constexpr float Reach = 170;  // metres
    const Vec3 there = MeteorLaunchPosition->ToWorld(Forward * HalfWay);
    // Decided anew in every step of the rain, so the marker comes back when he strays and goes
    // when he is near enough.
    if (QuestMarker) QuestMarker->Visible = Distance(GameManager::Instance()->VyrnPosition(), there) > Reach;
}

/// The film may have ended with the stones behind him.
void MeteorQuest::LookUp() const {
    constexpr float Rises = 20;  // degrees
    const Ref<CamControl> view = CamControl::Instance();
    if (view) view->LookTowards(MeteorLaunchPosition->Position(), -Rises, true);
}

void MeteorQuest::CreateBar() {
    _bar.Create(MeteorBar);
    _bar.ShowDone(destroyedCount);
    _bar.ShowLost(impactCount);
}

// ---- the rain ----

void MeteorQuest::FixedTickQuest() {
    if (!isRaining) return;
    LeadNear();
    if (spawnedCount < MaxCount) {
        // `nextSpawnTime` starts at 0, so the first stone doesn't wait for a cooldown.
        if (Time::Now() > nextSpawnTime) Launch();
    } else if (destroyedCount + impactCount == MaxCount) {
        // With ten stones, seven broken and three struck end it just as ten broken would.
        SucceedQuest();
    }
}

void MeteorQuest::Launch() {
    // With the default cooldown, ten stones have nine gaps, so the last leaves some 31 to 50
    // seconds after the first.
    nextSpawnTime = Time::Now() + double(RangeRoll::Roll(Cooldown));
    ++spawnedCount;
    const Pose pose{GetRandomPositionInPlane(), MeteorLaunchPosition->Rotation()};
    const Ref<SceneObject> stone = SelectorSpawner::SpawnSelector(MeteorPrefab, pose, Object());
    const auto meteor = stone ? stone->Get<MeteorInstance>() : nullptr;
    if (!meteor) return Log::Error("there is no MeteorInstance on ", MeteorPrefab.category, " / ", MeteorPrefab.id);
    // The stone reports its end through this link; without it neither count would rise.
    meteor->meteorQuest = this;
}

Vec3 MeteorQuest::GetRandomPositionInPlane() const {
    if (!MeteorLaunchPosition) {
        Log::Warning(Object()->Name, " has no place in the sky");
        return Vec3(0);
    }
    // In the frame of the launch place, so the square turns with it; all stones start at the same
    // depth.
    return MeteorLaunchPosition->ToWorld({Random::Range(-0.5f, 0.5f), Random::Range(-0.5f, 0.5f), 0});
}

void MeteorQuest::OnMeteorInstanceDestroy(bool pass) {
    // Stones still in the air when the quest ends burst later, and must no longer change the
    // counts or the bar.
    if (IsFinished()) return;
    ++(pass ? destroyedCount : impactCount);
    _bar.ShowDone(destroyedCount);
    _bar.ShowLost(impactCount);
    if (!Onlookers) return;
    if (pass)
        Onlookers->Cheer(3);
    else
        Onlookers->Flee();
}

// ---- the end ----

void MeteorQuest::CleanupQuest(QuestResult result) {
    HideMarker();
    // Only if the rain began was his projectile exchanged for the beam; a quest that ends earlier
    // has nothing to give back.
    if (const Ref<VyrnController> hero = VyrnController::Instance(); hero && isRaining)
        hero->Laser.ForceLoadSavedProjectile();
    if (fogZone) {
        // Loose from this object, the fog can fade in its own time, whatever becomes of the quest.
        fogZone->Object()->SetParent(nullptr);
        fogZone->FadeAndDestroy = true;
    }
    if (Onlookers) {
        // More than half must be broken: 6 of 10 bring a celebration, 5 of 10 don't, though the
        // quest succeeds either way.
        const bool hasHelped = result == QuestResult::Success && destroyedCount > impactCount;
        if (hasHelped) Onlookers->Celebrate(GameManager::Instance()->VyrnPosition());
        // After `Celebrate`, as this empties the list of people.
        Onlookers->Leave();
    }
    _bar.Destroy();
}

}  // namespace game
