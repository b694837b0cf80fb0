#pragma once
#include "engine/physics/Touch.h"
#include "engine/scene/Component.h"
#include "engine/scene/OnlyOne.h"
#include "game/foundation/assets/Holders.h"

namespace game {

class VyrnState;

/// The sea: what falls into it splashes and sinks. Sits on the trigger that fills it, whose object lies on the surface.
class WaterManager : public Component, public TriggerListener, public OnlyOne<WaterManager> {
public:
    static inline float WATER_LEVEL = 0;  ///< Metres; good while there is an `Instance`.

    PrefabSelector WaterSplash, WaterSplashBig;
    float WarmUpTime = 5;  ///< Seconds in which the scene settles without a splash.

    static float SurfaceBelow(Vec3 from);  ///< Of a lake that is near, else of the sea.
    /// On the surface above or below a place.
    static void CreateWaterSplash(Vec3 from, bool big);

    void OnTriggerEntered(const Ref<Collider>& other) override;

private:
    void OnCreated() override;
    void OnStarted() override;
    bool IsQuiet() const;  // nothing splashes yet, or in a sequence
    Ref<SceneObject> Splash(Vec3 from, bool big, float loudness = 1) const;

    Ref<VyrnState> _heroState;
    double _warmUpEnd = INFINITY;  // game time
};

}  // namespace game
