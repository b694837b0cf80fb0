#pragma once
#include "game/quests/QuestInstance.h"

#include <vector>

namespace game {

class NulliteStone;
class Onlookers;
class RuntimeManualSpawner;
class SequenceInstance;
class VyrnController;

/// A crime in the street. When the hero comes, thugs turn on him, among stones that weaken him; he wins when all of
/// them are beaten and all stones broken. Who stays away too long lets them get away.
class CrimeThugQuest : public QuestInstance {
public:
    struct DifficultyPreset {
        int SpawnCount = 6;             ///< Thugs.
        int NulliteCount = 2;           ///< Stones that come out of the ground.
        float ShieldRatio = 0.35f;      ///< Share of thugs that wear a shield,
        float BlastShieldRadio = 0.2f;  ///< and share of these whose shield throws him back.
    };

    Ref<SequenceInstance> IntroSequence;  ///< Below this object; shows him what happens here. May be none.
    std::vector<Ref<RuntimeManualSpawner>> Victims;
    std::vector<Ref<Transform>> ThugsSpawnPoint;        ///< Used in turn.
    std::vector<Ref<game::NulliteStone>> NulliteStone;  ///< Some of them are switched on.
    int ThugCount = 0;                                  ///< Thugs who are still there.
    float Radius = 45;                                  ///< Metres from here that count as being here.
    float OutsideDuration = 10;                         ///< Seconds that he may be farther away.
    Ref<SceneObject> Marker;                            ///< Shows him the way back.
    DifficultyPreset Preset;
    Ref<game::Onlookers> Onlookers;  ///< Come to thank him, the freed among them; may be none.

protected:
    void ApplyDifficulty(const SideQuestDifficultyData& difficulty) override;
    void BeginQuest() override;
    void TickQuest() override;
    void OnQuestResult(QuestResult result) override { GrantRewards(result); }
    void CleanupQuest(QuestResult result) override;
    void OnDestroyed() override;

private:
    // ---- he comes ----
    Routine OnHeroArrived();
    void LookThere() const;
    void BeginFight();
    void FreeVictims();
    void SpawnThugs();
    void AssignShields();
    void ActivateStones();
    void ReleaseStones();
    void SetActionMusic(bool on);

    // ---- the fight ----
    void CountThugs();
    bool TryGetFightCentre(Vec3& centre) const;
    void WatchArea(Vec3 centre);
    void CallBack(bool isOutside) const;
    void CheckVictory();
    void MarkStones() const;
    void OnThugGone();
    void OnStoneLost(Ref<game::NulliteStone> stone);

    Ref<VyrnController> _hero;
    std::vector<Ref<GenericPedestrian>> _thugs;  // also those who are gone
    std::vector<Ref<game::NulliteStone>> _activeStones;
    double _nextCheckTime = 0, _outsideSince = -1;  // game time; negative: he is here
    bool _holdsActionMusic = false, _areStonesMarked = false;
};

}  // namespace game
