#pragma once
#include "engine/core/Maths.h"
#include "engine/core/Name.h"

#include <deque>
#include <vector>

namespace content {

/// The hands of a scripted player: the same mouse and the same keys as anybody's, and no better than his. Who has them
/// only decides where to look and what to press, and lets go (`Rest`) when he leaves.
class Hands {
public:
    engine::Vec2 TurnsAtMost{190, 105};  ///< Degrees a second, aside and up.
    float Calm = 7;                      ///< Share of what is missing that he turns in a second.
    float Late = 0;                      ///< Seconds until he answers what he sees.
    float Shakes = 0;                    ///< Degrees by which he misses.

    void Turn(engine::Vec3 wanted);  ///< The view, a little in each frame.
    void Walk(engine::Vec3 way);     ///< As fast as he can, seen from above; nowhere for a way without length.
    void Hold(engine::Name input, bool held = true);
    bool Holds(engine::Name input) const;
    void Tap(engine::Name input);  ///< Again and again, as long as it is called.
    void Rest();                   ///< Lets go of everything.

private:
    std::deque<std::pair<double, engine::Vec3>> _seen;  // when, and where he had to look
    std::vector<engine::Name> _held;
    float _turned = 0;  // degrees that were missing aside
    bool _walks = false;
};

}  // namespace content
