#pragma once
#include "engine/core/Bounds.h"
#include "game/quests/QuestBar.h"
#include "game/quests/QuestInstance.h"

namespace engine {
class ParticleSystem;
}

namespace game {

class BuidlingFireInstance;
class Onlookers;
class ScreenMarker;
class SingleBuilding;

/// A house burns. The hero blows the fires out before its time is over, or it comes down.
///
/// It burns round a seat, on the walls that he sees as he comes. When that is nearly out, fire breaks through on the
/// other side: the calm was none. The last ones are marked, so that nobody has to search.
class BuildingFireQuest : public QuestInstance {
public:
    Ref<SingleBuilding> Building;  ///< None: one near the hero.
    PrefabSelector FirePrefab, OutbreakEffect, BarPreset;
    Ref<ParticleSystem> Column;  ///< Smoke above its roof, which one sees from everywhere.
    Ref<ScreenMarker> screenMarker;
    Ref<game::Onlookers> Onlookers;
    float TotalTime = 150, RemainingTime = 0;  ///< Seconds.
    int SpawnCount = 10;                       ///< Fires; then those that still burn or will.
    float SecondSeat = 0.36f;                  ///< Share of them that breaks out later.
    int RandomBuildingChunkRange = 4;          ///< Chunks around the hero that are searched.

protected:
    void OnQuestResult(QuestResult result) override { GrantRewards(result); }
    void ApplyDifficulty(const SideQuestDifficultyData& difficulty) override;
    void BeginQuest() override;
    void TickQuest() override;
    void CleanupQuest(QuestResult result) override;

private:
    struct SurfacePoint {
        Vec3 Place, Normal;  ///< In the world.
    };
    Ref<SingleBuilding> PickRandomBuilding() const;
    std::vector<SurfacePoint> FreePoints() const;
    void PlaceFires(std::vector<SurfacePoint> free);
    Ref<BuidlingFireInstance> PlaceFire(const SurfacePoint& point);
    void OnHeroArrived();
    void OnFinishOneInstance();
    void BreakOut();
    void MarkWhatIsLeft();
    void StrainWalls();
    void LendBreath();
    void ShowCount();

    QuestBar _bar;
    std::vector<Ref<BuidlingFireInstance>> _fires, _hidden;
    int _health = 0, _strains = 0;  // of the house, before it burnt; how often it gave way a little
    bool _hasLent = false;
};

}  // namespace game
