#pragma once
#include "engine/core/Delegate.h"
#include "engine/scene/OnlyOne.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <vector>

namespace engine {
class Camera;
}

namespace game {

/// Clears away what the player no longer needs to see: limp bodies, wreckage. A thing goes when its time is over, when
/// it is too far from the camera, or when it has been behind it for a while. Hundreds cost little: each frame looks at
/// a few.
class CleanupManager : public DispatchedBehaviour, public OnlyOne<CleanupManager> {
public:
    static Ref<CleanupManager> Instance();  ///< Made by the first who asks; it stays across scenes.

    int maxChecksPerFrame = 10;

    /// `distance` in metres, `maxLifetime` in seconds of game time. With `onCleanup` the object is left to that call.
    static void REGISTER_TARGET(Ref<SceneObject> obj, float distance, float maxLifetime,
                                Delegate<void()> onCleanup = {}) {
        Instance()->RegisterTarget(obj, distance, maxLifetime, onCleanup);
    }
    void RegisterTarget(Ref<SceneObject> obj, float distance, float maxLifetime, Delegate<void()> onCleanup = {});
    void UpdateMe() override;

private:
    struct CleanupTarget {
        Ref<SceneObject> gameObject;
        float sqrMaxDistance;
        Delegate<void()> onCleanup;
        double expirationTime;
        double offscreenStartTime = -1;  ///< Since when it has been behind the camera; −1: it is not.
    };

    bool IsDue(CleanupTarget& target) const;
    static void CleanUp(const CleanupTarget& target);

    Ref<Camera> _camera;
    std::vector<CleanupTarget> _targets;  // in the order of registering
    size_t _cursor = 0;                   // the next one to look at
};

}  // namespace game
