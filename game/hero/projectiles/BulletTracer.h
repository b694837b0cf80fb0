#pragma once
#include "game/Game.h"

namespace engine {
class Line;
}

namespace game {

/// The whole way of a shot, drawn at once, on an object with an `engine::Line`: it dissolves, and the object switches
/// itself off. `BulletTrail` is for shots that hit somebody.
class BulletTracer : public DispatchedBehaviour {
public:
    float dissolveDuration = 0.5f;  ///< Seconds.
    Vec2 dissolveRange{0.5f, 1};    ///< How far it is gone at first and in the end.

    void InitializeTracer(Vec3 start, Vec3 end);

    void UpdateMe() override;

private:
    void OnCreated() override;

    Ref<Line> _line;
    float _elapsed = 0;  // seconds
    bool _isActive = false;
};

}  // namespace game
