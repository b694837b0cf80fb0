#pragma once
#include "engine/scene/SceneObject.h"
#include "game/hud/BossHealthBar.h"

namespace content {

/// How much is left of a helicopter that somebody brings down: beside its `PropDestruction`. A bar tells it, and it
/// smokes, then burns and reels, and loses what it carries.
class Wears : public engine::Component {
public:
    engine::Ref<engine::SceneObject> Copter;  ///< What one sees of it.

private:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override { _bar.Destroy(); }
    void Show(const char* effect, engine::Vec3 at, float size);

    game::BossHealthBar _bar;
    engine::Vec3 _was{0}, _velocity{0};
    float _left = 1;  // share
    int _wounds = 0;
};

}  // namespace content
