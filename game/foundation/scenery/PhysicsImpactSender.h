#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/Name.h"
#include "engine/physics/Touch.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace game {

enum class ImpactMode { MagnitudeOnly, FullDetails };

/// Tells somebody how hard its body hits something.
class PhysicsImpactSender : public Component, public ContactListener {
public:
    Name IgnoreTag;  ///< Things with it are no impact.
    ImpactMode Mode = ImpactMode::MagnitudeOnly;
    float Threshold = 2;  ///< m/s
    Delegate<void(float speed)> OnImpactMagnitude;
    Delegate<void(Vec3 point, Vec3 normal, float speed)> OnImpactFull;

private:
    void OnContactBegan(const Contact& contact) override;
};

}  // namespace game
