#pragma once
#include "game/foundation/assets/Holders.h"
#include "game/quests/QuestBar.h"
#include "game/quests/QuestInstance.h"

namespace engine {
class Director;
}

namespace game {

class ScreenMarker;
class SubtitleData;

/// The hero stays with somebody who flees along a timeline. How near he is decides how fast it plays. He has lost when
/// he stays too far away for too long, and has done it when the timeline is over. A chapter switches its object on.
class ChaseQuest : public QuestInstance {
public:
    ChaseQuest() { AutoStart = true; }

    Ref<Transform> Root;     ///< Who flees; none: where the quest was asked for.
    Ref<Director> Timeline;  ///< Moves him.
    /// Speed of the timeline while the hero is near, and while he is far. Who shall keep his distance is faster when he
    /// is near.
    Vec2 MinMaxSpeed{0.5f, 1.5f};
    Vec2 MinMaxDistance{10, 60};  ///< Metres that are near, and far.
    float cutsceneSpeed = 0.1f;   ///< While a sequence has the hero.
    bool failOnRootDestroy = true;
    float TimeOutTimer = 5;       ///< Seconds that he may stay
    float TimeOutDistance = 100;  ///< farther away than so many metres.
    /// Of the distance on the bar meanwhile, in radians a second: at first, and at last.
    Vec2 MinMaxPulseSpeed{6, 20};
    PrefabSelector questBarPrefab;
    bool giveRewards = true;

    Vec3 markerOffset{0, 2, 0};  ///< Where one looks at him, in metres from his middle.
    float LeadsView = 40;        ///< Degrees a second by which the view follows him while the player leaves it alone.
    float LiftsView = 0.7f;      ///< Metres that the camera rises, so that the hero doesn't hide him.

    float RemainingDistance = 0;

    void RollRewards(const SideQuestDifficultyData& difficulty) override;
    void PlaySubtitle(std::shared_ptr<SubtitleData> line);  ///< For signals on the timeline.

private:
    void ApplyDifficulty(const SideQuestDifficultyData& difficulty) override;
    void BeginQuest() override;
    void TickQuest() override;
    void OnQuestResult(QuestResult result) override;
    void CleanupQuest(QuestResult) override { PutAway(); }
    void OnDisabled() override { PutAway(); }

    void ShowMarkers(bool visible);
    bool IsTimelineOver();
    bool HasLostHim();
    void LeadView() const;
    void LiftView(bool lifted);
    void PutAway();

    QuestBar _bar;
    Ref<ScreenMarker> _marker;
    float _outOfRange = 0;  // seconds
    bool _hasPlayed = false;
    float _lifted = 0;
};

}  // namespace game
