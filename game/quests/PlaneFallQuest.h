#pragma once
#include "game/city/TavroWaypoint.h"
#include "game/quests/QuestBar.h"
#include "game/quests/QuestInstance.h"

namespace game {

class AirWheeler;
class Onlookers;
class ScreenMarker;

/// A plane burns in the sky. When the hero comes near it breaks up and somebody falls out of it, whom he catches and
/// carries to the hospital. If he is late it goes down.
class PlaneFallQuest : public QuestInstance {
public:
    enum class State { CatchToPlane, Cutscene, Falling, ToHospital };

    State currentState = State::CatchToPlane;
    Ref<TavroWaypoint> airWaypoint;  ///< Goes round above the city.
    std::string CutsceneKey;         ///< How it breaks up. Empty: one sees it from where one is.
    PrefabSelector Trail, PastTrail, PassengerTrail, BurstEffect, BarPreset;
    Ref<ScreenMarker> planeScreenMarker, fallScreenMarker, medicScreenMarker;
    Ref<Onlookers> Medics;
    float Sinks = 95;                    ///< Metres that it loses until then: who comes late has less time to catch.
    float initialTimer = 100;            ///< Seconds to reach the plane.
    float catchDistanceThreshold = 300;  ///< Metres from it that count as reached.

    float catchTimer = 0;  ///< What is left of them.
    Ref<AirWheeler> biPlane;
    Ref<GenericPedestrian> FallingNPC;
    float RemainingDistance = 0;  ///< Metres to the ground, then to the hospital.

protected:
    void OnQuestResult(QuestResult result) override { GrantRewards(result); }
    void ApplyDifficulty(const SideQuestDifficultyData& difficulty) override;
    void BeginQuest() override;
    void TickQuest() override;
    void CleanupQuest(QuestResult result) override;

private:
    void LaunchPlane();
    void DrawPast();
    void OnPlaneReached();
    Routine BreakUp();
    void ThrowOut();
    void OnCutsceneEnd();
    void OnVictimCaught();
    void ExpectHim();
    void OnDelivered();
    void GoDown();
    void ShowDistance();
    static Vec3 HospitalDeck();

    QuestBar _bar;
    bool _isExpected = false;                // by the medics
    float _fallsFrom = 0, _carriedFrom = 0;  // metres
};

}  // namespace game
