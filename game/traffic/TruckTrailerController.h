#pragma once
#include "engine/core/Maths.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

#include <vector>

namespace engine {
class Collider;
class RigidBody;
}  // namespace engine

namespace game {

class FourWheeler;

/// The trailer of a lorry: a body of its own, held by a joint, on one spring. It stands below the lorry in the template
/// and leaves it when the two begin to drive.
class TruckTrailerController : public DispatchedBehaviour {
public:
    Ref<RigidBody> joint;                ///< Its own body.
    Vec3 WheelPoint{0};                  ///< Where its spring begins.
    Ref<game::FourWheeler> fourWheeler;  ///< The lorry; both have the same springs.
    float wheelOffset = 0;               ///< Metres that its wheels stand higher.

    void SetCollider(bool enable);
    void ApplyBrake(float strength);

private:
    void OnCreated() override;
    void OnStarted() override;
    void FixedUpdateMe() override;
    void UpdateMe() override;

    Ref<Transform> trailerWheel, sourceTyre;
    Vec3 trailerWheelRest{0};
    float trailerWheelHeight = 0;
    std::vector<Ref<Collider>> trailerColliders;
};

}  // namespace game
