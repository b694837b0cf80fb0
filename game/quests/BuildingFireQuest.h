#pragma once
#include "game/quests/QuestBar.h"
#include "game/quests/QuestInstance.h"

#include <vector>

namespace engine {
class BoxCollider;
class ParticleSystem;
}  // namespace engine

namespace game {

class BuidlingFireInstance;
class Onlookers;
class ScreenMarker;
class SingleBuilding;
class TAVROFogZone;

/// A house near the hero burns. He blows the fires out before its time is over, or it comes down. The last ones are
/// marked, so that nobody has to search.
class BuildingFireQuest : public QuestInstance {
public:
    Ref<SingleBuilding> Building;  ///< None: one near the hero.
    PrefabSelector FirePrefab;
    Ref<TAVROFogZone> fogZone;
    Ref<game::ScreenMarker> screenMarker;
    float TotalTime = 150, RemainingTime = 0;  ///< Seconds.
    PrefabSelector QuestBar;
    int SpawnCount = 10;               ///< Fires; then those that still burn.
    int RandomBuildingChunkRange = 6;  ///< Chunks around the hero that are searched.
    Ref<ParticleSystem> Column;        ///< Smoke above its roof, which one sees from everywhere.
    PrefabSelector OutbreakEffect;     ///< At every fire that is left when the windows burst.
    float OutbreakAt = 0.4f;           ///< Share of them that is left then.
    Ref<game::Onlookers> Onlookers;

    /// In the space of a house's box.
    struct SurfacePoint {
        SurfacePoint(Vec3 position, Vec3 normal) : localPosition(position), localNormal(normal) {}
        Vec3 localPosition, localNormal;
    };
    /// Puts up to so many fires on the walls of a house, and says how many have found a place. They stand two
    /// `objectRadius` apart, and before each there is room for one of `fireRadius`; both in metres.
    int SpawnFireInstances(const Ref<BoxCollider>& box, int count, float objectRadius, float fireRadius);

private:
    void OnQuestResult(QuestResult result) override { GrantRewards(result); }
    void ApplyDifficulty(const SideQuestDifficultyData& difficulty) override;
    void BeginQuest() override;
    void TickQuest() override;
    void CleanupQuest(QuestResult result) override;

    Ref<SingleBuilding> PickRandomBuilding(Vec3 centre) const;
    void PlaceFire(const Ref<SceneObject>& house, Vec3 point, Vec3 normal);
    void PlaceSmoke(const BoxCollider& box);
    void OnHeroArrived();
    bool TriesInVain() const;
    void OnFinishOneInstance();
    void BreakOut();
    void MarkNearestFire();
    void StrainWalls();
    void UpdateBar();
    void LetColumnGo(QuestResult result);
    void HealWalls();

    game::QuestBar _bar;
    std::vector<Ref<BuidlingFireInstance>> fires;
    int _placed = 0;
    int _soundHealth = 0, _burnt = 0;  // of the house: before it burnt, and what that has cost it
    int _strains = 0;                  // how often it gave way a little
};

}  // namespace game
