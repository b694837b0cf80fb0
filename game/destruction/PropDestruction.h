#pragma once
#include "engine/core/Event.h"
#include "engine/core/Fresh.h"
#include "engine/physics/Touch.h"
#include "engine/render/ShaderValues.h"
#include "engine/scene/SceneObject.h"
#include "game/foundation/assets/Holders.h"
#include "game/foundation/tables/StaticRendererType.h"
#include "game/hero/laser/LaserType.h"

namespace game {

class VyrnLaserTarget;

/// What can be broken and is no building. It stands for its own object, or for all props of one kind: these have no
/// objects, so each is known by its place.
class PropDestruction : public Component, public TriggerListener {
public:
    static constexpr size_t StaticHealthCapacity = 5;  ///< Damaged props of the city that are remembered.
    static constexpr float PositionKeyScale = 100;     ///< A prop is known by its place in centimetres.

    Event<Vec3, Quat> onDestroy;  ///< Where it stood.
    bool GenericMode = true;      ///< It is its own object; else any prop of the kind below.
    /// If it is an `IPropDestroyListener`, that one decides what happens.
    Ref<Component> DestructionLinkSource;
    StaticRendererType staticEntityType{};
    bool AutoRegisterLaserTarget = true, AutoRegisterCombatTarget = false;  ///< What can hit it.
    PrefabSelector DestructionPrefab;                                       ///< What one sees of its end.
    ShakeSelector CameraShake;
    float CameraShakeRadius = 0;     ///< Metres; 0: felt everywhere.
    bool TouchDestruction = false;   ///< The hero breaks it by running into it.
    bool useDestroyNearby = false;   ///< It explodes.
    float DestroyNearbyRadius = 12;  ///< Metres.
    float Health = 1;
    float HitDamage = 1;  ///< Of one blow, whatever strikes.
    bool UseHitCooldown = true;
    float HitCooldown = 0.1f;  ///< Seconds.
    // What comes in its place is drawn with its own values, and may know where it was.
    bool ApplyInternalMPB = false, ApplyInstancePositionProperty = false;
    std::shared_ptr<Material> DestructionMaterial;  ///< All of it wears this, if there is one.

    void SetInternalBlock(const PropertyBlock& block) { propertyBlock = std::make_shared<PropertyBlock>(block); }
    void DamageProp(Vec3 from, float damage, bool useCooldown);
    void DestroyProp(Vec3 from, bool useCooldown) { DamageProp(from, Health, useCooldown); }
    void DestroyPropInstant(Vec3 from);  ///< But not within the cooldown.
    void TouchDamage(Vec3 from);         ///< Only what breaks at a touch.
    void DestroyGeneric();               ///< Whatever its health.
    void ResetHealth();
    float HealthLeft() const { return currentHealth; }  ///< Of its own object.
    void TellOfEnd(Vec3 position, Quat rotation);       ///< A prop of its kind has gone from there.

    /// Hits the prop that stands there. Negative damage breaks it at once. True when it broke.
    bool DamageStaticRenderer(Vec3 position, Quat rotation, float damage);
    static void ClearStaticHealth();  ///< All damage is forgotten.

private:
    struct StaticHealthKey {
        StaticRendererType Type{};
        Int3 Position{0};
        bool operator==(const StaticHealthKey&) const = default;
    };
    struct StaticHealth {
        StaticHealthKey Key;
        float Health;
    };
    StaticHealth& HealthAt(Vec3 position) const;

    void OnCreated() override { ResetHealth(); }
    void OnStarted() override;
    void OnDestroyed() override;
    void OnTriggerEntered(const Ref<Collider>& other) override;
    void TakeBeam(Vec3 point, Vec3 direction, LaserType type);
    void TakeBlow(float damage);

    void SpawnDestruction(const Pose& at);
    void ApplyBlock(SceneObject& spawned) const;
    void ShakeAndExplode(Vec3 at) const;

    Fresh<std::shared_ptr<PropertyBlock>> propertyBlock;
    Fresh<double> nextHitTime{0.0};
    Fresh<float> currentHealth{0.f};
    Ref<VyrnLaserTarget> laserTarget;

    static inline std::vector<StaticHealth> staticHealth;  // those that were hit last stand last
};

}  // namespace game
