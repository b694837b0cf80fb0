#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <vector>

namespace engine {
class Collider;
}

namespace game {

class GenericPedestrian;
class PropDestruction;

/// Somebody who lies under stones. Once the last of them is broken or taken away he gets up, cheers and goes his way.
class StuckBetweenInstance : public Component {
public:
    Ref<GenericPedestrian> SpawnedNPC;
    std::vector<Ref<PropDestruction>> Stones;
    Event<> OnFinish;  ///< Once, when he is free.

    void LeaveToOthers();  ///< They come running, and free him without the hero.
    void Abort();          ///< He is let go as he is, and this goes.

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void OnStoneBroken(size_t index);
    void UnwatchStone(size_t index);
    void Free();
    void StandUp();
    void LetGo();
    Routine StandUpAndLeave();
    Routine OthersFreeHim();

    Ref<Collider> _npcCollider;
    Fresh<std::vector<Delegate<void(Vec3, Quat)>>> _stoneHandlers;  // one for each stone; none: it is gone
    Fresh<int> _stonesLeft{0};
    Fresh<bool> _isDone{false};
};

}  // namespace game
