#pragma once
#include "engine/core/Curve.h"
#include "game/foundation/motion/ValuePulseModifier.h"
#include "game/hero/HeroAbility.h"

#include <array>
#include <optional>

namespace engine {
class Collider;
struct Sprite;
}  // namespace engine

namespace game {

class CityAliveManager;
class GenericVehicleVisual;
class GroundCheck;
class HumanoidBoneAnchor;
class HumanoidBoneAnchorPreset;
class ScreenMarker;
class VyrnInteractionData;
struct LookPriority;

/// The hero's hands: he lifts people and cars, carries them, lets them go or throws them, and hugs or does worse.
///
/// Whatever he holds may vanish at any time. Each step of what he does looks for it, and `ReleaseAll` is the one way
/// back to empty hands.
class Vyrn_Lift : public HeroAbility {
public:
    // ---- set in content ----

    Vec2 Lift_Radius{8, 36};                ///< Metres around him that are searched; his reach, squared.
    Vec2 Interaction_Radius{6, 16};         ///< Likewise: beyond 0.35 of the first the other one comes to him.
    Ref<ScreenMarker> LiftAeroIndicator;    ///< Over what he could lift.
    Ref<ScreenMarker> InterationIndicator;  ///< Over whom he could hug.
    Ref<ScreenMarker> KillIndicator;        ///< Beside whom the next blow would kill in his arms.
    Curve V_Lift_Curve = Curve::EaseInOut(0, 0, 1, 1);  ///< How high a car is, by the share of the time.
    std::shared_ptr<HumanoidBoneAnchorPreset> p_Carry, p_NeckGrab, p_FlyGrab;

    // ---- in his hands ----

    Ref<RigidBody> CurrentLiftingVehicle;
    Ref<GenericPedestrian> CurrentLiftingPed;
    bool HoldsSomething() const;  ///< Also what has just vanished: his arms are still round it.

    void Cleanup();
    void UpdateState(VyrnState::State state);
    void SetCutsceneMode(bool on) override;

    enum Action : int { LiftPedestrian = 0, LiftVehicle = 1, FlyGrab = 2, Release = -1, Attack = -2 };
    void OnLiftAction(int action);
    void BlastCurrentLifting(bool head);                   ///< Ends what he holds; a person loses head or spine.
    void ForceGrabNPC(Ref<GenericPedestrian> pedestrian);  ///< Catches somebody who falls on him.
    bool CanCatch() const;                                 ///< His hands are free for that.
    bool ReachesOut() const;                               ///< The player has just asked for it.
    void InteractWithPed(Ref<SceneObject> npc);
    bool MayKill() const;                                                  ///< Whom he holds: not whom a mission needs.
    bool MayLetGo() const;                                                 ///< Whom a mission needs: only onto ground.
    bool HoldsGently() const { return _gentleHold && CurrentLiftingPed; }  ///< He takes care of somebody.

private:
    void Prepare() override;
    // ---- whom he could lift, and what happens while he carries ----
    bool ReleaseIfLost();
    void DropInNullite();
    void LetGoInDeath();
    void UpdateTargeting();
    enum LiftableKind : uint8_t { Somebody, Vehicle, Post };
    struct Liftable {
        Ref<SceneObject> Thing;
        LiftableKind Kind = Somebody;
        float Effort = 0;
    };
    Liftable FindNearest(const Ref<SceneObject>& marked, bool isPressed);
    std::optional<float> EffortFor(const SceneObject& thing) const;
    void OfferLift(const Liftable& nearest, bool isPressed);
    Vec3 MarkOn(const SceneObject& thing, LiftableKind kind) const;
    Vec3 BesideHisBack(Vec3 mark) const;
    bool CanLift() const;
    void AimInFlight();
    bool CanFlyGrab() const;
    void UpdateCarrying(bool isPressed);
    void WarnOfBlow();
    void HideMarkers();

    // ---- lifting and letting go ----
    void Act(Routine deed);
    Routine Acting(Routine deed);
    Routine LiftPedestrianRoutine(bool goodMode);
    Routine LiftVehicleRoutine();
    void GrabPedestrian(bool carry);
    std::optional<Vec3> FindRoomBeside() const;
    std::optional<Pose> FindRoomFor(const GenericVehicleVisual& vehicle) const;
    Routine SetDown(Ref<GenericPedestrian> pedestrian, Vec3 ground);
    Routine ReleasePedestrianRoutine(bool kill);
    Routine ReleaseVehicleRoutine(bool attack);
    void FinishPedestrian(Ref<GenericPedestrian> pedestrian, bool gentle, bool kill);
    void CrushVehicleIndoors();
    void DiscardLifted();
    void ReleaseAll(float fade);
    void ForgetVehicle();
    void ClearHeroLayers(float fade);
    void DestroyDragTrail();
    void HandleSpaceStateChanged(bool inSpace);
    void HandleInteractionIconChanged(std::shared_ptr<const Sprite> icon);

    // ---- with people: Interactions.cpp ----
    void OfferInteraction();
    void ShowDeed();
    Routine MeetPedestrian(std::shared_ptr<VyrnInteractionData> data, bool good);
    Routine GoodInteractionRoutine(std::shared_ptr<VyrnInteractionData> data);
    Routine EvilInteractionRoutine(std::shared_ptr<VyrnInteractionData> data);
    void EndInteraction();
    void UpdateGroundSmash();
    void DragAlongGround();
    void LayOnGround(const GroundCheck& ground);
    void SetGroundSmash(bool on);
    Routine GroundSmash();

    Ref<Transform> _camera;
    Ref<VyrnState> _state;
    Ref<CityAliveManager> _population;
    Ref<Transform> _liftMarkerAnchor, _interactionMarkerAnchor;  // what the markers follow
    std::shared_ptr<ValuePulseModifier::PulseEvent> _cameraDistancePulse;
    std::shared_ptr<ValuePulseModifier::PulseEvent> _rootOffsetPulse;  // lowers his body to the ground
    std::shared_ptr<LookPriority> _lookTarget;

    Ref<SceneObject> _marked;                     // what the player sees that he could lift
    std::array<Ref<SceneObject>, 2> _candidates;  // a person, a vehicle
    std::vector<Ref<engine::Collider>> _found;
    Ref<SceneObject> _aim;  // whom he flies at
    double _aimsSince = 0;  // game time
    bool _gentleHold = false, _threatens = false, _isDeedButton = false;
    double _flyGrabCarryTime = 0;  // game time from which on a snatched person is carried
    bool _wasLifting = false, _nulliteDropDone = false;
    double _reachesOutUntil = 0;    // game time
    double _leavesPeopleUntil = 0;  // game time; he has just set somebody down

    RoutineHandle _deed;  // what his hands do: they lift, let go, hug

    enum SmashPhase : int { Armed, Dragging, Finished };
    int _smashPhase = Armed;
    RoutineHandle _smashRoutine;
    Ref<SceneObject> _dragTrail;
};

}  // namespace game
