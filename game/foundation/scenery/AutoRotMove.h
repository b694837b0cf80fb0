#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

/// Spins, drifts, swings, bobs or pulses a prop. Whatever is zero stands still.
///
/// Swinging, bobbing and pulsing go to and fro: x of their length is the seconds for each unit of the way, y is the
/// way.
class AutoRotMove : public Component {
public:
    enum class Axes { World, Self };

    bool unscaledTime = false;  ///< Also while the game is paused.
    bool randomStart = false;   ///< So that equal things don't move alike.

    Vec3 Degree{0};            ///< Turn per second about its own axes.
    Vec3 Translate{0};         ///< Metres per second
    Axes Space = Axes::World;  ///< along these.

    Vec3 axis{0};          ///< Degrees to each side for each unit of the way,
    Vec2 rotateLength{0};  ///< half of which lies on either side of how it stood.
    Vec3 move{0};          ///< From where it stood to the other end.
    Vec2 moveLength{0};
    Vec3 scale{0};  ///< What is added to its size at the other end.
    Vec2 scaleLength{0};

private:
    void OnStarted() override;
    void OnFrame() override;
    float Way(Vec2 length) const;  // from 0 to length.y and back

    Vec3 _position{0}, _angles{0}, _size{1};  // at the start
    float _offset = 0;                        // seconds
};

}  // namespace game
