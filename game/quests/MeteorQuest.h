#pragma once
#include "game/quests/QuestBar.h"
#include "game/quests/QuestInstance.h"

#include <vector>

namespace game {

class Onlookers;
class SequenceInstance;
class TAVROFogZone;

/// Stones rain on a part of the city. When the hero comes there it begins in earnest: one after the other leaves a
/// plane in the sky, and he breaks as many as he can before they strike. It can't be lost, only be worse or better.
class MeteorQuest : public QuestInstance {
public:
    static constexpr const char* PlayedCutscenesKey = "MeteorQuest_PlayedCutscenes";

    PrefabSelector MeteorPrefab;  ///< With a `MeteorInstance`.
    /// They leave from within its unit square, and go where it looks.
    Ref<Transform> MeteorLaunchPosition;
    float Radius = 480;                            ///< Metres from there at which the hero has arrived.
    std::vector<Ref<SequenceInstance>> Cutscenes;  ///< One of them then; each once before any comes again.
    Vec2 Cooldown{3.5f, 5.5f};                     ///< Seconds between two stones.
    int MaxCount = 10;
    Ref<TAVROFogZone> fogZone;
    PrefabSelector MeteorBar;
    Ref<game::Onlookers> Onlookers;

    void OnMeteorInstanceDestroy(bool pass);  ///< One is gone; `pass`: by the hero.
    Vec3 GetRandomPositionInPlane() const;    ///< In the world.
    bool IsRaining() const { return isRaining; }
    bool HasHelped() const override { return destroyedCount > 0; }

private:
    void OnQuestResult(QuestResult result) override { GrantRewards(result); }
    void ApplyDifficulty(const SideQuestDifficultyData& difficulty) override;
    void BeginQuest() override;
    void FixedTickQuest() override;
    void CleanupQuest(QuestResult result) override;

    void HideMarker();
    Routine OnHeroArrived();
    Ref<SequenceInstance> PickCutscene() const;
    std::vector<int> UnplayedCutscenes(int count, int mask) const;
    void BeginRain();
    void LeadNear();
    void LookUp() const;
    void CreateBar();
    void Launch();

    QuestBar _bar;
    double nextSpawnTime = 0;
    int spawnedCount = 0, destroyedCount = 0, impactCount = 0;
    bool isRaining = false;
};

}  // namespace game
