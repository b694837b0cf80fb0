#pragma once
#include "engine/core/Event.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace engine {
class Director;
}

namespace game {

/// The hero stays with somebody who flees along a timeline. How near he is decides how fast it plays. He has lost when
/// he stays too far away for too long, and has done it when the timeline is over.
class ChaseQuest : public DispatchedBehaviour {
public:
    enum class Result { Success, Failed, Aborted };

    Ref<Transform> Root;     ///< Who flees,
    Ref<Director> Timeline;  ///< and what moves him.
    /// Speed of the timeline while the hero is near, and while he is far. Who shall keep his distance is faster when he
    /// is near.
    Vec2 MinMaxSpeed{0.5f, 1.5f};
    Vec2 MinMaxDistance{10, 60};  ///< Metres that are near, and far.
    float cutsceneSpeed = 0.1f;   ///< While a sequence has the hero.
    bool failOnRootDestroy = true;
    float TimeOutTimer = 5;       ///< Seconds that he may stay
    float TimeOutDistance = 100;  ///< farther away than so many metres.

    Vec3 markerOffset{0, 2, 0};  ///< Where one looks at him, in metres from his middle.
    float LeadsView = 40;        ///< Degrees a second by which the view follows him while the player leaves it alone.
    float LiftsView = 0.7f;      ///< Metres that the camera rises, so that the hero doesn't hide him.

    float RemainingDistance = 0;
    float OutOfRange = 0;  ///< Seconds.
    Event<Result> OnQuestEnd;

    void StartQuest();

private:
    void OnStarted() override { StartQuest(); }
    void OnDisabled() override { LiftView(false); }
    void UpdateMe() override;
    void LeadView() const;
    void LiftView(bool lifted);
    void End(Result result);

    bool _isRunning = false;
    float _lifted = 0;
};

}  // namespace game
