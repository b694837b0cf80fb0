#pragma once
#include "game/hero/VyrnState.h"

namespace game {

/// The hero's hands: he lifts people and cars, carries them, lets them go or throws them, and hugs or does worse.
class Vyrn_Lift : public Part {
public:
    Ref<RigidBody> CurrentLiftingVehicle;
    Ref<GenericPedestrian> CurrentLiftingPed;

    void Initialize(Ref<VyrnController> controller) {}
    void Cleanup() {}
    void UpdateState(VyrnState::State state) {}
    void SetCutsceneMode(bool on) {}

    enum Action : int { LiftPedestrian = 0, LiftVehicle = 1, FlyGrab = 2, Release = -1, Attack = -2 };
    void OnLiftAction(int action) {}
    void BlastCurrentLifting(bool head) {}                   ///< Ends what he holds.
    void ForceGrabNPC(Ref<GenericPedestrian> pedestrian) {}  ///< Catches somebody who falls on him.
    void InteractWithPed(Ref<SceneObject> npc) {}
};

}  // namespace game
