#pragma once
#include "engine/core/RoutineHandle.h"
#include "engine/scene/Component.h"
#include "game/destruction/ICustomCull.h"
#include "game/destruction/props/IPropDestroyListener.h"
#include "game/foundation/assets/Holders.h"

namespace game {

/// A bridge that breaks in sections. It is one thing until the first of them is hit; then each stands for itself.
class BridgeDestruction : public Component, public IPropDestroyListener, public ICustomCull {
public:
    struct Part {
        Ref<game::PropDestruction> PartDestruction;  ///< What can be hit; linked to the bridge.
        Ref<SceneObject> PartSwap;                   ///< The section by itself.
        Ref<SceneObject> Destruction;                ///< Template of its pieces; may be none.
        bool Destroyed = false;
    };

    Ref<SceneObject> FullBridge;
    std::vector<Part> Parts;
    ShakeSelector CollapseShake;
    float DefaultCollapseDuration = 20;  ///< Seconds, where no pieces say how long they fall.

    static void ResetAll();   ///< Every bridge is whole again.
    void ResetDestruction();  ///< This one.
    void Cull(bool cull);     ///< With the city.
    void Swap(Ref<PropDestruction> from);

private:
    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;

    static void SlamHero(const SceneObject& section);
    float BreakOff(Part& section);  // seconds that it falls
    Routine Collapse(Vec3 place, float duration);

    std::vector<Ref<SceneObject>> _falling;  // sections
    std::vector<RoutineHandle> _collapses;

    static inline std::vector<Ref<BridgeDestruction>> liveBridges;
};

}  // namespace game
