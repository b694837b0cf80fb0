#pragma once
#include "game/city/TavroWaypoint.h"
#include "game/quests/QuestBar.h"
#include "game/quests/QuestInstance.h"

namespace game {

class AirWheeler;
class Onlookers;
class RuntimeManualSpawner;
class ScreenMarker;
class SequenceInstance;
class VyrnController;

/// A plane burns in the sky. When the hero comes near it breaks up and somebody falls out of it, whom he catches and
/// carries to the hospital. If he is late it goes down.
class PlaneFallQuest : public QuestInstance {
public:
    enum class State { CatchToPlane, Cutscene, Falling, ToHospital };

    State currentState = State::CatchToPlane;
    Ref<TavroWaypoint> airWaypoint;    ///< Goes round above the city. The plane begins at its first corner.
    Ref<SequenceInstance> cutscene;    ///< How it breaks up. By its end `Victim` must have made somebody.
    Ref<RuntimeManualSpawner> Victim;  ///< Who falls.
    Ref<ScreenMarker> fallScreenMarker, medicScreenMarker;
    PrefabSelector questBarPrefab;
    float initialTimer = 100;            ///< Seconds to reach the plane.
    float catchDistanceThreshold = 300;  ///< Metres from it that count as reached.
    float Sinks = 95;                    ///< Metres that it loses until its time is over.
    PrefabSelector Trail, PastTrail, PassengerTrail;
    Ref<Onlookers> Medics;

    Ref<AirWheeler> biPlane;
    Ref<GenericPedestrian> FallingNPC;
    float RemainingDistance = 0;  ///< Metres to the ground, then to the hospital.
    float catchTimer = 0;         ///< What is left of the time to reach the plane.

private:
    void OnCreated() override;
    void OnQuestResult(QuestResult result) override { GrantRewards(result); }
    void ApplyDifficulty(const SideQuestDifficultyData& difficulty) override;
    void BeginQuest() override;
    void TickQuest() override;
    void CleanupQuest(QuestResult result) override;
    bool CanMeetHim() const override;

    void LaunchPlane();
    void DrawPast();
    bool IsHeBusy() const;
    void OnPlaneReached();
    Routine PlayCutscene();
    void OnCutsceneStart();
    void OnCutsceneEnd();
    void ThrowOut();
    void TurnHeroToFall();
    void ShowWhoFalls();
    Routine ExplodePlane();

    void Approach();
    void Fall();
    void Carry();
    void OnVictimCaught();
    void KeepVictimSpawned();
    void LetWait(bool waits);
    void OnBrought();
    void UpdateBar();
    void GoDown();
    Ref<GenericPedestrian> InHisArms() const;
    static void SetActiveSafe(const Ref<ScreenMarker>& marker, bool active);

    QuestBar _bar;
    Ref<VyrnController> hero;
    Ref<Transform> hospitalPoint;
    float catchTimerTotal = 0;
    float _whole = 0;          // of the distance that the bar shows, in metres
    bool _isExpected = false;  // by the medics
    bool _isSetDown = false;   // she, after he has caught her
};

}  // namespace game
