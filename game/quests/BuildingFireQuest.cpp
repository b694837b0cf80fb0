/*
 * Sets a house on fire and runs the race against its time. `BeginQuest` takes the given house or
 * searches for one, spreads fires over free places on its walls and raises smoke above it. From
 * then on two paths lead to the end: each fire that goes out reports to `OnFinishOneInstance`,
 * which counts `SpawnCount` down to success, while `TickQuest` counts the time down to failure and
 * weakens the walls on the way. `CleanupQuest` then either brings the house down or gives back
 * what the fire took from it.
 */
#include "game/quests/BuildingFireQuest.h"

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/render/particles/ParticleSystem.h"
#include "game/city/grid/TavroChunksGlobal.h"
#include "game/destruction/SingleBuilding.h"
#include "game/destruction/buildings/BuildingHoleManager.h"
#include "game/foundation/assets/SelectorSpawner.h"
#include "game/foundation/sound/AudioPlayer.h"
#include "game/foundation/tables/GlobalAssets.h"
#include "game/foundation/time/TavroTimeManager.h"
#include "game/hero/VyrnController.h"
#include "game/hero/laser/ILaserInstance.h"
#include "game/hud/CelebrationBox.h"
#include "game/hud/ScreenMarker.h"
#include "game/quests/BuidlingFireInstance.h"
#include "game/quests/HousesAround.h"
#include "game/quests/Onlookers.h"
#include "game/session/GameManager.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/sky/fog/TAVROFogZone.h"
#include "game/view/CameraFeel.h"

#include <algorithm>

namespace game {

static constexpr int BuildingPickAttempts = 200;
static constexpr float Apart = 5;  // metres round each fire

// Null when the house has no box at all; `PickRandomBuilding` passes such houses over.
static Ref<BoxCollider> BoxOf(const SingleBuilding& house) {
    return house.boxCollider ? house.boxCollider : house.Object()->Get<BoxCollider>();
}

void BuildingFireQuest::ApplyDifficulty(const SideQuestDifficultyData& difficulty) {
    // `StrainWalls` and the bar work with shares of the total time, and a quest without a fire
    // could never be won, hence the lower limits of 1.
    TotalTime = std::max(1.f, RangeRoll::Roll(difficulty.BuildingFire.TotalTime));
    SpawnCount = std::max(1, RangeRoll::Roll(difficulty.BuildingFire.SpawnCount));
}

void BuildingFireQuest::BeginQuest() {
    constexpr float Room = 3, Near = 150;  // metres
    if (Reference) Building = Reference->InParents<SingleBuilding>();
    const Ref<GameManager> game = GameManager::Instance();
    // The search compares `SpawnCount` with the places on a house, so the difficulty has to be
    // applied before.
    if (!Building) Building = PickRandomBuilding(game->VyrnController ? game->VyrnPosition() : Object()->Position());
    if (!Building) Building = PickRandomBuilding(Vec3(0));  // he is on an island where nothing burns
    if (!Building) {
        Log::Warning("no house that could burn in ", BuildingPickAttempts, " tries");
        return AbortQuest();
    }
    Object()->SetPosition(Building->Object()->Position());
    RemainingTime = TotalTime;
    _bar.Create(QuestBar);
    const Ref<BoxCollider> box = BoxOf(*Building);
    // From here on `SpawnCount` means fires that still burn, and `_placed` keeps how many there
    // were at the start, which `OnFinishOneInstance` needs for the outbreak.
    _placed = SpawnCount = SpawnFireInstances(box, SpawnCount, Apart, Room);
    if (SpawnCount == 0) {
        Log::Warning("there is no room for a fire on ", Building->Object()->Name);
        return AbortQuest();
    }
    // Taken before the first strain, so that every strain costs the same fifth of the sound house.
    _soundHealth = Building->Health;
    PlaceSmoke(*box);
    screenMarker->SetTarget(Building->Object(), Up * (box->Size().y / 2));
    screenMarker->Blink();
    UpdateBar();
    ArmStartRadius(Near, {this, &BuildingFireQuest::OnHeroArrived}, Building->Object());
}

// ---- which house, and where it burns ----

/// From `-half + margin` to `half - margin`.
static std::vector<float> Steps(float half, float step, float margin) {
    // With half 10, step 10 and margin 5 the places are -5 and 5. The last one lies exactly on the
    // limit, and without this tolerance the error of repeated adding could drop it. With half 4
    // the start, 1, is already past the end, -1, and there are no places.
    constexpr float Rounding = 0.001f;  // of a step
    std::vector<float> places;
    for (float place = margin - half; place <= half - margin + Rounding * step; place += step) places.push_back(place);
    return places;
}

/// Places on the four side faces of a box, `step` apart.
static std::vector<BuildingFireQuest::SurfacePoint> PointsOnWalls(Vec3 half, Vec3 step) {
    std::vector<BuildingFireQuest::SurfacePoint> points;
    for (const float y : Steps(half.y, step.y, step.y / 2))
        for (const float z : Steps(half.z, step.z, step.z / 2))
            for (const float side : {1.f, -1.f}) points.push_back({{side * half.x, y, z}, {side, 0, 0}});
    // Here the margin in x is one and a half steps. With half a step on both faces, places on
    // either side of a corner would be only 0.7 steps apart; this way it is about 1.6. A box of 20
    // by 40 by 20 metres with steps of 10 thus has 16 places, all on its two x sides, since the z
    // sides would have to be 30 wide for a first column.
    for (const float x : Steps(half.x, step.x, step.x * 1.5f))
        for (const float y : Steps(half.y, step.y, step.y * 1.5f))
            for (const float side : {1.f, -1.f}) points.push_back({{x, y, side * half.z}, {0, 0, side}});
    return points;
}

static std::vector<BuildingFireQuest::SurfacePoint> PointsOnWalls(const BoxCollider& box, float radius) {
    // The places are in the space of the box, so metres are divided by its scale: 10 metres are 5
    // units on a house scaled by 2. A mirrored house has a negative scale, for which steps would
    // run backwards, and the lower limit avoids a division by 0.
    const Vec3 scale = glm::max(glm::abs(box.Object()->WorldScale()), Vec3(1e-3f));
    return PointsOnWalls(box.Size() / 2.f, 2 * radius / scale);
}

/// Whether one can hover before each of its walls.
static bool StandsFree(const SingleBuilding& house) {
    // Axes 0 and 2 are the horizontal ones. Each of the four places lies at half the height of the
    // house, and the house itself is left out of the search.
    constexpr float Before = 12, Room = 5;  // metres
    const Bounds& box = house.localBounds;
    for (const int axis : {0, 2})
        for (const float side : {1.f, -1.f}) {
            Vec3 place = box.Center;
            place[axis] += side * (box.Extents[axis] + Before);
            if (HousesAround::At(house.Object()->ToWorld(place), Room, house.Object())) return false;
        }
    return true;
}

/// Rather one that is worth a flight: tall enough to be seen, low enough to be seen whole, with its smoke in sight.
static bool IsWorthAFlight(const SingleBuilding& house, Vec3 hero) {
    constexpr Vec2 Tall{30, 100}, Away{160, 520};  // metres
    constexpr float Smoke = 60;                    // metres above its roof
    const auto within = [](Vec2 range, float value) { return value >= range.x && value <= range.y; };
    // All distances are taken to a point in the smoke, not to the door: for a house 40 metres tall
    // that is 100 above its position. The ray comes last, after the cheaper tests have sorted out
    // most houses.
    const float height = house.localBounds.Size().y;
    const Vec3 way = house.Object()->Position() + Up * (height + Smoke) - hero;
    return within(Tall, height) && within(Away, glm::length(way)) && StandsFree(house) &&
           !Physics::CastRay(hero + Up, way, glm::length(way), GlobalAssets::GroundMask);
}

Ref<SingleBuilding> BuildingFireQuest::PickRandomBuilding(Vec3 centre) const {
    // Attempts 0 to 160 take only a house that is worth the flight, the remaining 39 any that has
    // enough places. An empty cell or an unsuitable house uses up an attempt too, so the search
    // ends even where there is nothing to find.
    constexpr int Choosy = 160;  // attempts
    const std::vector<Int2> cells =
        TavroChunksGlobal::GetChunksInRing(centre, 0, std::max(RandomBuildingChunkRange, 1), true);
    for (int attempt = 0; attempt < BuildingPickAttempts && !cells.empty(); ++attempt) {
        const Ref<SingleChunk> chunk =
            TavroChunksGlobal::GetChunkAt(cells[size_t(Random::Range(0, int(cells.size())))]);
        if (!chunk || !chunk->BuildingsAvailable()) continue;
        const Ref<SingleBuilding> house =
            chunk->BuildingsData[size_t(Random::Range(0, int(chunk->BuildingsData.size())))];
        if (!house || house->isDestroyed() || !BoxOf(*house)) continue;
        // This counts places only; whether something stands before them shows in
        // `SpawnFireInstances`, which may therefore still place fewer.
        if (int(PointsOnWalls(*BoxOf(*house), Apart).size()) < SpawnCount) continue;  // a cabin has no room for them
        if (attempt > Choosy || IsWorthAFlight(*house, centre)) return house;
    }
    return nullptr;
}

int BuildingFireQuest::SpawnFireInstances(const Ref<BoxCollider>& box, int count, float objectRadius,
                                          float fireRadius) {
    constexpr float Room = 0.9f;  // of a fire's radius
    if (!box || SelectorUtil::isNull(FirePrefab)) {
        Log::Error("fires need a template and the box of a house");
        return 0;
    }
    const SceneObject& house = *box->Object();
    // On a mirrored house the face at local +x lies on the other side. The sign turns its normal
    // {1, 0, 0} into {-1, 0, 0}, so that the fire looks out of the wall and not into it.
    const Vec3 side = glm::sign(house.WorldScale());
    std::vector<SurfacePoint> points = PointsOnWalls(*box, objectRadius);
    if (int(points.size()) < count) {
        Log::Warning("only ", points.size(), " places for ", count, " fires on ", house.Name);
        count = int(points.size());
    }
    // The places are tried in random order until enough of them were free, which also spreads the
    // fires over all sides.
    engine::Random::Shuffle(points);
    int placed = 0;
    for (const SurfacePoint& point : points) {
        if (placed == count) break;
        const Vec3 place = house.ToWorld(point.localPosition + box->Center());
        // The room that is tested is a ball whose middle lies one fire radius before the wall. At
        // 0.9 of that radius it keeps clear of the wall itself: with 3 metres it has 2.7 and
        // leaves a gap of 0.3.
        const Vec3 normal = house.DirectionToWorld(side * point.localNormal), before = place + normal * fireRadius;
        if (!Physics::IsFree(before, Room * fireRadius, DefaultLayers, Triggers::Ignored)) continue;
        if (HousesAround::At(before, Room * fireRadius, &house)) continue;
        PlaceFire(box->Object(), place, normal);
        ++placed;
    }
    if (placed < count) Log::Info(placed, " of ", count, " fires have room on ", house.Name);
    return placed;
}

/// Not below the house's object: that is switched off while the hero is far.
void BuildingFireQuest::PlaceFire(const Ref<SceneObject>& house, Vec3 point, Vec3 normal) {
    constexpr float Before = 0.1f;  // metres
    const Pose pose{point + normal * Before, LookRotation(normal)};
    const Ref<SceneObject> object = SelectorSpawner::SpawnSelector(FirePrefab, pose, Object());
    const auto fire = object->Get<BuidlingFireInstance>();
    // The stain is hung on this later, so it vanishes with the house although the fire belongs to
    // the quest.
    fire->Wall = house;
    fire->OnFinish.Add(this, &BuildingFireQuest::OnFinishOneInstance);
    fires.push_back(fire);
}

/// It has burnt for a while when somebody calls.
void BuildingFireQuest::PlaceSmoke(const BoxCollider& box) {
    constexpr float Burns = 24;  // seconds
    const SceneObject& house = *box.Object();
    Column->Object()->SetPosition(house.ToWorld(box.Center() + Up * (box.Size().y / 2)));
    // Without this the column would only begin to rise now, over a house that is said to have been
    // burning.
    Column->Simulate(Burns);
    Column->Play();
}

// ---- while it burns ----

/// Heat only feeds a fire.
static bool BreathesCold() {
    const std::shared_ptr<VyrnProjectile>& power = VyrnController::Instance()->Laser.ActiveProjectile;
    // Without a power or its prefab the beam counts as a normal one, which is hot.
    const auto type = power && power->ProjectilePrefab ? power->ProjectilePrefab->LaserType : LaserType::Normal;
    return type == LaserType::Air || type == LaserType::Freeze;
}

void BuildingFireQuest::OnHeroArrived() {
    const Vec3 size = Building->localBounds.Extents;
    Onlookers->Gather(Building->Object()->Position(), std::max(size.x, size.z));
    if (!BreathesCold()) CelebrationBox::UseForceBlow();
    MarkNearestFire();
}

/// Only flames that a hot beam hits answer by themselves: not those that he strikes at, nor those that it misses.
bool BuildingFireQuest::TriesInVain() const {
    constexpr float Near = 60;  // metres
    const VyrnState& state = *VyrnState::Instance();
    // Striking is in vain with every power, a beam only with a hot one.
    if (!state.isAttacking && (!state.isLaserBlasting || BreathesCold())) return false;
    const Vec3 hero = GameManager::Instance()->VyrnPosition();
    return std::ranges::any_of(fires, [hero](const Ref<BuidlingFireInstance>& fire) {
        return fire && Distance(fire->Object()->Position(), hero) < Near;
    });
}

void BuildingFireQuest::TickQuest() {
    RemainingTime = std::clamp(RemainingTime - Time::Delta(), 0.f, TotalTime);
    UpdateBar();
    if (TriesInVain()) CelebrationBox::UseForceBlow();
    if (Building && Building->isDestroyed()) Regret = Fault;
    // `StrainWalls` uses the house without asking, so it has to stay behind this check.
    if (RemainingTime <= 0 || !Building || Building->isDestroyed()) return FailQuest();
    StrainWalls();
}

void BuildingFireQuest::UpdateBar() {
    _bar.ShowDone(SpawnCount);
    _bar.ShowTime(RemainingTime, TotalTime);
}

/// One sees and hears that it won't stand much longer.
void BuildingFireQuest::StrainWalls() {
    // With 150 seconds the walls give way when 75, 45 and 22.5 are left. `_strains` is the index
    // of the next mark, so each one counts once.
    constexpr float At[] = {0.5f, 0.3f, 0.15f};  // of its time
    if (_strains >= int(std::size(At)) || RemainingTime > At[_strains] * TotalTime) return;
    ++_strains;
    // Three strains take three fifths, so a house that was sound keeps two fifths and doesn't fall
    // from them alone. Below 5 points of health the division gives 0, and one only hears the
    // groan.
    const int damage = _soundHealth / 5;
    _burnt += damage;
    if (damage > 0) Building->TakeDamage(damage, false);
    AudioPlayer::PlayAudio("destruction", "groan", 0, Building->Object()->Position(), 1, 1, 60, 400);
}

void BuildingFireQuest::OnFinishOneInstance() {
    // A fire may still go out when the quest is already over.
    if (IsFinished()) return;
    const bool wasLast = SpawnCount <= 1;
    SpawnCount = std::max(SpawnCount - 1, 0);
    UpdateBar();
    Onlookers->Cheer(2);
    if (wasLast) {
        TavroTimeManager::AddSlomo("last fire", 0.35f, 0.7f);
        return SucceedQuest();
    }
    // The fire that reports is still there for its last seconds, so a test for null wouldn't find
    // it; it has set `IsOut` before it calls.
    std::erase_if(fires, [](const Ref<BuidlingFireInstance>& fire) { return !fire || fire->IsOut(); });
    // Of 10 fires with a share of 0.4 it happens when 4 are left. The count falls by one each time
    // and meets the number only once.
    if (SpawnCount == std::max(1, RoundToInt(OutbreakAt * float(_placed)))) BreakOut();
    MarkNearestFire();
}

/// The calm was none: it bursts out of the windows once more.
void BuildingFireQuest::BreakOut() {
    constexpr float Lasts = 5;  // seconds
    for (const Ref<BuidlingFireInstance>& fire : fires)
        SelectorSpawner::SpawnSelector(OutbreakEffect, fire->Object()->Pose(), Lasts);
    // This needs at least one fire in the list. The caller has just removed those that are out,
    // and returns before this when the last one was blown out.
    const Vec3 place = fires.back()->Object()->Position();
    AudioPlayer::PlayAudio("destruction", "explosion", 0, place, 1, 0.9f, 80, 600);
    AudioPlayer::PlayAudio("people", "crowd-scream", 0, Building->Object()->Position(), 0.8f, 1, 60, 300);
    CameraFeel::CameraShake("impact", "flash", 0);
}

/// Beside the column over the roof one wouldn't look for small flames at the walls.
void BuildingFireQuest::MarkNearestFire() {
    if (fires.empty()) return;
    const Vec3 hero = GameManager::Instance()->VyrnPosition();
    const auto away = [hero](const Ref<BuidlingFireInstance>& fire) {
        const Vec3 way = fire->Object()->Position() - hero;
        // A fire looks out of its wall, so a positive product means that the hero is behind it.
        // One 50 metres away that looks straight away from him counts as 150, and one at 100
        // metres that faces him is marked instead.
        const float behind = std::max(0.f, glm::dot(way, fire->Object()->Forward()));  // its wall: he has to go round
        return glm::length(way) + 2 * behind;
    };
    screenMarker->Offset = Up * 3.f;
    screenMarker->SetTarget((*std::ranges::min_element(fires, {}, away))->Object());
}

// ---- the end ----

void BuildingFireQuest::CleanupQuest(QuestResult result) {
    if (result == QuestResult::Failed) {
        Onlookers->Flee();
        if (Building) Building->DestroyBuilding(true, false);
    } else {
        // A house that stays standing gets its health back, also when the quest was aborted.
        HealWalls();
    }
    for (const Ref<BuidlingFireInstance>& fire : fires)
        if (fire) Destroy(fire->Object());
    _bar.Destroy();
    // Freed from the quest's object, the fog can fade out after that is gone.
    fogZone->Object()->SetParent(nullptr);
    fogZone->FadeAndDestroy = true;
    LetColumnGo(result);
    if (result == QuestResult::Success) Onlookers->Celebrate(GameManager::Instance()->VyrnPosition());
    Onlookers->Leave();
}

void BuildingFireQuest::LetColumnGo(QuestResult result) {
    constexpr float Clears = 26, SteamsFor = 5;  // seconds
    // The column outlives the quest as well. Its end is set for every result: after a success it
    // turns white and runs out after 5 seconds, otherwise it just stops giving off smoke.
    Column->Object()->SetParent(nullptr);
    Destroy(Column->Object(), Clears);
    if (result != QuestResult::Success) return Column->Stop();
    Column->Tints = {White};  // steam, then nothing
    Column->Loops = false;
    Column->Duration = SteamsFor;
}

/// What the fire did to them.
void BuildingFireQuest::HealWalls() {
    if (!Building || _burnt == 0) return;
    // Only what the strains took is given back, not the old value. If two strains took 40 of 100
    // and the hero broke another 10, the house goes from 50 to 90. The exchange makes a second
    // call do nothing.
    Building->Health += std::exchange(_burnt, 0);
    if (const auto holes = BuildingHoleManager::Instance()) holes->ApplyBuildingMPB(Building);
}

}  // namespace game
