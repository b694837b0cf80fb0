#pragma once
#include "engine/core/Event.h"
#include "engine/physics/Hit.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/assets/LayerDatabase.h"

namespace game {

/// Something that enemies fire and that turns after its target.
class ProjectileBase : public DispatchedBehaviour {
public:
    Ref<Transform> Target;      ///< None: it flies straight on.
    LayerSelector m_LayerMask;  ///< What it hits.
    float Speed = 40;           ///< m/s
    float AngularSpeed = 10;    ///< Degrees a second.
    float Timeout = 10;         ///< Seconds.
    std::string DamageLookup;   ///< Key of the damage that it does.
    Vec3 Offset{0};             ///< Of its tip, in its own space,
    float Distance = 2;         ///< which feels so many metres ahead.
    PrefabSelector destroyParticle;

    Event<const engine::Hit&> OnHit;  ///< Before it goes.
    Event<int> OnLaserHitAction;

    virtual void OnLaserHit(int damage) { OnLaserHitAction(damage); }
    void Destroy() {}
};

}  // namespace game
