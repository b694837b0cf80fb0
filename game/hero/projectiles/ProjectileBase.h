#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/physics/Hit.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/assets/LayerDatabase.h"

namespace game {

/// Something that enemies fire and that turns after its target. It ends at the first thing that it meets.
class ProjectileBase : public DispatchedBehaviour {
public:
    Ref<Transform> Target;                    ///< None: it flies straight on.
    LayerSelector m_LayerMask{"EnemyShoot"};  ///< What it hits.
    float Speed = 40;                         ///< m/s
    float AngularSpeed = 10;                  ///< Degrees a second.
    float Timeout = 10;                       ///< Seconds.
    std::string DamageLookup;                 ///< Key of the damage that it does.
    Vec3 Offset{0};                           ///< Of its tip, in its own space,
    float Distance = 2;                       ///< which feels so many metres ahead.
    PrefabSelector destroyParticle;

    Event<const engine::Hit&> OnHit;  ///< Before it goes.
    Event<int> OnLaserHitAction;

    virtual void ExecuteDestruction();    ///< With what one sees of it.
    virtual void OnLaserHit(int damage);  ///< His beam meets it.
    void Destroy();                       ///< Without.
    std::string_view DamageLookupValue() const;

protected:
    void OnStarted() override;

private:
    void UpdateMe() override;
    void FixedUpdateMe() override;

    RoutineHandle _timeout;
    Fresh<bool> _destroyed{false};
};

/// A ball of fire that knocks the hero back, or only stings.
class FireballTrail : public ProjectileBase {
public:
    bool SmallReaction = false;

private:
    void OnStarted() override;
    void Strike(const Hit& hit);
};

/// A missile: it always knocks him back.
class MissileTrail : public ProjectileBase {
    void OnStarted() override;
    void Strike(const Hit& hit);
};

}  // namespace game
