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
#include "game/hud/ScreenMarker.h"
#include "game/quests/BuidlingFireInstance.h"
#include "game/quests/Onlookers.h"
#include "game/session/GameManager.h"
#include "game/session/catalogue/VyrnProjectile.h"
#include "game/session/catalogue/VyrnResource.h"

#include <algorithm>

namespace game {

using LaserType = VyrnState::LaserType;

void BuildingFireQuest::ApplyDifficulty(const SideQuestDifficultyData& difficulty) {
    TotalTime = std::max(1.f, RangeRoll::Roll(difficulty.BuildingFire.TotalTime));
    SpawnCount = std::max(1, RangeRoll::Roll(difficulty.BuildingFire.SpawnCount));
}

void BuildingFireQuest::BeginQuest() {
    constexpr float Near = 150, Burns = 24;  // metres; seconds before anybody called
    if (Reference) Building = Reference->InParents<SingleBuilding>();
    if (!Building) Building = PickRandomBuilding();
    if (Building) PlaceFires(FreePoints());
    if (_fires.empty()) {
        Log::Warning("no house near the hero can burn");
        return AbortQuest();
    }
    SpawnCount = int(_fires.size() + _hidden.size());
    RemainingTime = TotalTime;
    _health = Building->Health;
    const Vec3 roof = Building->Object()->ToWorld(Building->localBounds.Center + Up * Building->localBounds.Extents.y);
    Object()->SetPosition(roof);
    Column->Object()->SetPosition(roof);
    Column->Simulate(Burns);
    Column->Play();
    screenMarker->SetTarget(Object(), Up * 4.f);
    screenMarker->Blink();
    _bar.Create(BarPreset);
    ShowCount();
    ArmStartRadius(Near, {this, &BuildingFireQuest::OnHeroArrived}, Object());
}

// ---- which house, and where it burns ----

/// One that is worth a flight: tall enough to be seen, low enough to be seen whole.
Ref<SingleBuilding> BuildingFireQuest::PickRandomBuilding() const {
    constexpr int Attempts = 200, Choosy = 160;
    constexpr Vec2 Tall{30, 100}, Away{160, 520};  // metres
    constexpr float Smoke = 60;                    // metres above its roof that he sees from where he is
    const auto within = [](Vec2 range, float value) { return value >= range.x && value <= range.y; };
    const Vec3 hero = GameManager::Instance()->VyrnPosition();
    const std::vector<Int2> cells =
        TavroChunksGlobal::GetChunksInRing(hero, 0, std::max(RandomBuildingChunkRange, 1), true);
    for (int attempt = 0; attempt < Attempts && !cells.empty(); ++attempt) {
        const Ref<SingleChunk> chunk =
            TavroChunksGlobal::GetChunkAt(cells[size_t(Random::Range(0, int(cells.size())))]);
        if (!chunk || !chunk->BuildingsAvailable()) continue;
        const Ref<SingleBuilding> house =
            chunk->BuildingsData[size_t(Random::Range(0, int(chunk->BuildingsData.size())))];
        if (!house || house->isDestroyed()) continue;
        const float height = house->localBounds.Size().y;
        const Vec3 way = house->Object()->Position() + Up * (height + Smoke) - hero;
        const bool fits = within(Tall, height) && within(Away, glm::length(way)) &&
                          !Physics::CastRay(hero + Up, way, glm::length(way), GlobalAssets::GroundMask);
        if (fits || attempt > Choosy) return house;
    }
    return nullptr;
}

/// Whether he can hover before a wall there. Asks the plan of the houses: far ones have no colliders yet.
static bool IsInTheOpen(Vec3 wall, Vec3 out, std::span<const Ref<SingleBuilding>> houses) {
    constexpr float Steps[] = {3, 10, 17};  // metres
    const auto stands = [&](const Ref<SingleBuilding>& house, float step) {
        return house->localBounds.Contains(house->Object()->ToLocal(wall + out * step));
    };
    for (const float step : Steps)
        for (const Ref<SingleBuilding>& house : houses)
            if (stands(house, step)) return false;
    return true;
}

static std::vector<Ref<SingleBuilding>> HousesAround(Vec3 place) {
    constexpr float Near = 100;  // metres
    std::vector<Ref<SingleBuilding>> houses;
    for (const Int2& cell : TavroChunksGlobal::GetChunksInRing(place, 0, 1, false))
        if (const Ref<SingleChunk> chunk = TavroChunksGlobal::GetChunkAt(cell))
            for (const Ref<SingleBuilding>& house : chunk->BuildingsData)
                if (house && !house->isDestroyed() && Distance(house->Object()->Position(), place) < Near)
                    houses.push_back(house);
    return houses;
}

/// The middle of each cell of its outer walls before which there is air, but for the ground floor.
std::vector<BuildingFireQuest::SurfacePoint> BuildingFireQuest::FreePoints() const {
    const Bounds& box = Building->localBounds;
    const Int3 cells{Building->widthCount, Building->heightCount, Building->depthCount};
    const Vec3 size = box.Size() / Vec3(cells);
    const std::vector<Ref<SingleBuilding>> houses = HousesAround(Building->Object()->Position());
    std::vector<SurfacePoint> free;
    for (const int axis : {0, 2})
        for (const float side : {-1.f, 1.f})
            for (int across = 0; across < cells[2 - axis]; ++across)
                for (int storey = 1; storey < cells.y; ++storey) {
                    Vec3 local = box.Center, normal(0);
                    normal[axis] = side;
                    local[axis] += side * box.Extents[axis];
                    local[2 - axis] = box.Min()[2 - axis] + size[2 - axis] * (float(across) + 0.5f);
                    local.y = box.Min().y + size.y * (float(storey) + 0.4f);
                    const SurfacePoint point{Building->Object()->ToWorld(local),
                                             Building->Object()->DirectionToWorld(normal)};
                    if (IsInTheOpen(point.Place, point.Normal, houses)) free.push_back(point);
                }
    return free;
}

void BuildingFireQuest::PlaceFires(std::vector<SurfacePoint> free) {
    if (free.empty()) return;
    const Vec3 toHero = Normalised(GameManager::Instance()->VyrnPosition() - Building->Object()->Position());
    const auto burnsRound = [&](Vec3 seat, int count, std::vector<Ref<BuidlingFireInstance>>& fires) {
        std::ranges::sort(free, {}, [seat](const SurfacePoint& point) { return Distance(point.Place, seat); });
        const size_t placed = std::min(size_t(count), free.size());
        for (size_t i = 0; i < placed; ++i) fires.push_back(PlaceFire(free[i]));
        free.erase(free.begin(), free.begin() + ptrdiff_t(placed));
    };
    const auto seen = [&](const SurfacePoint& point) {
        return glm::dot(point.Normal, toHero) + Random::Value() * 0.6f;
    };
    const Vec3 seat = std::ranges::max_element(free, {}, seen)->Place;
    const int later = int(std::round(float(SpawnCount) * SecondSeat));
    burnsRound(seat, SpawnCount - later, _fires);
    if (free.empty()) return;
    const auto away = [seat](const SurfacePoint& point) { return Distance(point.Place, seat); };
    burnsRound(std::ranges::max_element(free, {}, away)->Place, later, _hidden);
    for (const Ref<BuidlingFireInstance>& fire : _hidden) fire->Object()->SetActive(false);
}

Ref<BuidlingFireInstance> BuildingFireQuest::PlaceFire(const SurfacePoint& point) {
    constexpr float Before = 0.1f;
    const Pose pose{point.Place + point.Normal * Before, LookRotation(point.Normal)};
    const auto fire = SelectorSpawner::SpawnSelector(FirePrefab, pose)->Get<BuidlingFireInstance>();
    fire->Wall = Building->Object();
    fire->OnFinish.Add(this, &BuildingFireQuest::OnFinishOneInstance);
    return fire;
}

// ---- while it burns ----

void BuildingFireQuest::OnHeroArrived() {
    LendBreath();
    const Vec3 size = Building->localBounds.Extents;
    Onlookers->Gather(Building->Object()->Position(), std::max(size.x, size.z));
}

/// Who has only heat has the wrong thing in his hands: until it is over he breathes.
void BuildingFireQuest::LendBreath() {
    Vyrn_Laser& laser = VyrnController::Instance()->Laser;
    const auto blows = [](const std::shared_ptr<VyrnProjectile>& projectile) {
        const Ref<ILaserInstance> look = projectile ? projectile->ProjectilePrefab : nullptr;
        return look && (look->LaserType == LaserType::Air || look->LaserType == LaserType::Freeze);
    };
    if (blows(laser.ActiveProjectile)) return;
    const auto& all = VyrnResource::Data()->Projectiles;
    const auto breath = std::ranges::find_if(all, blows);
    if (breath == all.end()) return;
    laser.LoadProjectile(*breath, true);
    _hasLent = true;
}

void BuildingFireQuest::TickQuest() {
    RemainingTime = std::max(0.f, RemainingTime - Time::Delta());
    _bar.ShowTime(RemainingTime, TotalTime);
    if (!Building || Building->isDestroyed() || RemainingTime <= 0) return FailQuest();
    StrainWalls();
}

/// One sees and hears that it won't stand much longer.
void BuildingFireQuest::StrainWalls() {
    constexpr float At[] = {0.5f, 0.3f, 0.15f};  // of its time
    if (_strains >= int(std::size(At)) || RemainingTime > At[_strains] * TotalTime) return;
    ++_strains;
    Building->TakeDamage(std::max(1, _health / 5), false);
    AudioPlayer::PlayAudio("destruction", "groan", 0, Building->Object()->Position(), 1, 1, 60, 400);
}

void BuildingFireQuest::OnFinishOneInstance() {
    constexpr int FewLeft = 1;
    if (IsFinished()) return;
    std::erase_if(_fires, [](const Ref<BuidlingFireInstance>& fire) { return !fire || fire->IsOut(); });
    SpawnCount = int(_fires.size() + _hidden.size());
    ShowCount();
    Onlookers->Cheer(2);
    if (SpawnCount == 0) {
        TavroTimeManager::AddSlomo("last fire", 0.35f, 0.7f);
        return SucceedQuest();
    }
    if (int(_fires.size()) <= FewLeft && !_hidden.empty()) BreakOut();
    MarkWhatIsLeft();
}

void BuildingFireQuest::BreakOut() {
    constexpr float Lasts = 5;  // seconds
    for (const Ref<BuidlingFireInstance>& fire : std::exchange(_hidden, {})) {
        fire->Object()->SetActive(true);
        SelectorSpawner::SpawnSelector(OutbreakEffect, fire->Object()->Pose(), Lasts);
        _fires.push_back(fire);
    }
    const Vec3 place = _fires.back()->Object()->Position();
    AudioPlayer::PlayAudio("destruction", "explosion", 0, place, 1, 0.9f, 80, 600);
    AudioPlayer::PlayAudio("people", "crowd-scream", 0, Building->Object()->Position(), 0.8f, 1, 60, 300);
    GameManager::CameraShake("impact", "flash", 0);
}

void BuildingFireQuest::MarkWhatIsLeft() {
    constexpr size_t Few = 5;
    if (_fires.size() > Few) return;
    const Vec3 hero = GameManager::Instance()->VyrnPosition();
    const Ref<BuidlingFireInstance> nearest = *std::ranges::min_element(
        _fires, {},
        [hero](const Ref<BuidlingFireInstance>& fire) { return Distance(fire->Object()->Position(), hero); });
    screenMarker->Offset = Up * 3.f;
    screenMarker->SetTarget(nearest->Object());
}

void BuildingFireQuest::ShowCount() { _bar.ShowDone(SpawnCount); }

// ---- the end ----

void BuildingFireQuest::CleanupQuest(QuestResult result) {
    constexpr float Clears = 26, SteamsFor = 5;  // seconds
    _bar.Destroy();
    const Ref<VyrnController> hero = VyrnController::Instance();
    if (_hasLent && hero) hero->Laser.ForceLoadSavedProjectile();
    for (const auto* fires : {&_fires, &_hidden})
        for (const Ref<BuidlingFireInstance>& fire : *fires)
            if (fire) Destroy(Ref<SceneObject>(fire->Object()), result == QuestResult::Failed ? 1.5f : 0);

    Column->Object()->SetParent(nullptr);
    Destroy(Ref<SceneObject>(Column->Object()), Clears);
    if (result == QuestResult::Success) {  // white, then nothing
        Column->Tints = {White};
        Column->Loops = false;
        Column->Duration = SteamsFor;
        Building->Health = _health;
        if (const auto holes = BuildingHoleManager::Instance()) holes->ApplyBuildingMPB(Building);
        Onlookers->Celebrate(hero->Object()->Position());
    } else {
        Column->Stop();
        Onlookers->Flee();
        if (result == QuestResult::Failed && Building) Building->DestroyBuilding(true, false);
    }
    Onlookers->Leave();
}

}  // namespace game
