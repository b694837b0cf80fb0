#pragma once
#include "engine/scene/SceneObject.h"

namespace game {
class ChaseQuest;
class ScreenMarker;
}  // namespace game

namespace content {

/// Flies the doctor's helicopter, and would rather not be asked. Whoever catches up with it knocks, and whoever only
/// stays behind it gets on his nerves, too, but later. Then he shoots ahead and throws out what lies behind his seat;
/// at the last fright he gives up, wherever he is.
class Pilot : public engine::Component {
public:
    static constexpr int Frights = 3;

    engine::Ref<game::ChaseQuest> Quest;
    engine::Ref<engine::SceneObject> Copter;  ///< What one sees of it. It rocks.

    void ThrowsOut();

private:
    void OnStarted() override;
    void OnFrame() override;
    void ShowWhereToKnock(float away) const;
    void HearKnock();
    void LoseNerve();
    void Rock();
    engine::Routine Flee();
    engine::Routine Throw();

    engine::Ref<game::ScreenMarker> _door;
    engine::Vec3 _was{0}, _velocity{0};
    int _frights = 0;
    bool _flees = false;
    float _flownFor = 0, _followedFor = 0, _sinceKnock = 100;  // seconds
};

}  // namespace content
