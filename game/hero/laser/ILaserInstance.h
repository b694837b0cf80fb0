#pragma once
#include "engine/physics/Hit.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"
#include "game/hero/laser/LaserType.h"

namespace game {

/// What one sees and hears of the hero's beam or breath. It sits on his head; `Vyrn_Laser` leads it.
class ILaserInstance : public Component {
public:
    game::LaserType LaserType = game::LaserType::Normal;
    float Distance = 200;        ///< Metres that it reaches.
    bool EyeVeinEffect = false;  ///< His veins show.
    bool BlurEffect = false;     ///< The picture blurs when it begins.
    float BlurIntensity = 0, BlurDuration = 0;
    bool BrightEffect = false;  ///< And flashes.
    float BrightIntensity = 0, BrightDuration = 0;

    virtual void AddTrail(Vec3 point, Vec3 normal, Ref<SceneObject> hitObject) {}  ///< It burns there.
    virtual void ReleaseTrail(bool destroy) {}
    virtual void SetTarget(Vec3 point) {}
    virtual void ReleaseImpactEffect() {}
    virtual void ReleaseEffect() {}
    virtual void HandleImpactEffects(const Hit& hit) {}
    virtual void ManualUpdate() {}  ///< Once his head is where it will be seen.

protected:
    void PlayStartPulses();  ///< The picture blurs and flashes, if it should.
};

}  // namespace game
