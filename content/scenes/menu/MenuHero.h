#pragma once
#include "engine/animation/Animator.h"
#include "engine/core/RoutineHandle.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/ui/Selectable.h"

namespace game {
class SuitEquip;
}

namespace content {

using engine::Ref;

/// The hero behind the menu. He looks at the evening sun until somebody comes; then he turns round, and his cape flies
/// ahead to the first line. When the game begins he is the first to take off.
class MenuHero : public engine::Component {
public:
    Ref<engine::Animator> Body;
    Ref<game::SuitEquip> Suits;
    Ref<engine::Button> FirstLine;  ///< Of the menu.

private:
    void OnStarted() override;
    void OnFrame() override;
    void Look(engine::BodyGoals& goals);
    void SendCape();
    engine::Routine HoldCape();
    void Blink();
    engine::Routine TakeOff();

    float _yaw = 0, _turned = 0;  // degrees at first; 0..1 towards the player
    bool _greets = false, _hasSentCape = false, _leaves = false;
};

}  // namespace content
