#pragma once
#include "engine/core/Event.h"
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"
#include "game/foundation/helpers/VectorExtensions.h"

namespace game {

/// A zone that tells when the hero comes and goes. It looks twice a second.
class VyrnInsideCheck : public DispatchedBehaviour {
public:
    bool BoxShape = false;           ///< Else it is a sphere.
    Vec2 Radius{0};                  ///< Metres, and their square; see `SetRadius`.
    Vec3 BoxSize{1};                 ///< In its object's own space.
    bool PursuitPrevention = false;  ///< He counts as inside only when he has shaken off the police, and is told so.

    Event<bool> OnInsideStateChanged;
    bool IsInside = false;

    void SetRadius(float radius) { Radius = Within(radius); }

private:
    void OnStarted() override { FindHero(); }
    void UpdateMe() override;
    void FindHero();
    bool Holds(Vec3 point) const;
    void Check();

    Ref<Transform> _hero;
    float _checkTimer = 0;
    double _tellsAt = 0;  // game time
};

}  // namespace game
