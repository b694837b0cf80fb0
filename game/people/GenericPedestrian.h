#pragma once
#include "engine/core/Event.h"
#include "engine/core/Name.h"
#include "engine/core/RoutineHandle.h"
#include "engine/render/ShaderValues.h"
#include "game/city/TavroWaypoint.h"
#include "game/people/GenericAgent.h"
#include "game/people/InteractableTarget.h"
#include "game/people/VoiceKind.h"

namespace engine {
class Animator;
class SkinnedMeshRenderer;
}  // namespace engine

namespace game {

class LODComponent;
class MouthSync;
class PropAttatchment;
class ShapeKeyAnimatorMediator;

/// One of the city's people, whatever drives him: walks along a path, holds things, may wear a shield, can be lifted,
/// calls the police. His looks are a figure below his object, see `RandomizeOutfit`.
class GenericPedestrian : public GenericAgent, public IScreenTrackable {
public:
    static constexpr float NextPointAhead = 1.8f;  ///< Metres before a point of his path at which he takes the next.

    Ref<engine::Animator> Animator;  ///< Of his figure.
    Ref<game::MouthSync> MouthSync;  ///< Only in sequences, like the next.
    Ref<ShapeKeyAnimatorMediator> ShapeKeyMediator;
    PropertyBlock MPB;  ///< Of all meshes of his figure.

    bool isPathProcessing = false;  ///< Somebody else leads him for the moment.
    bool isShooter = false;         ///< He has a gun and uses it.
    int HasShield = 0;              ///< Hits that his shield still takes.
    bool AlwaysHighestLOD = false;
    bool SeenFromAfar = false;  ///< However far he is, one sees him move: he fires, falls, or a mission needs him.

    Ref<SceneObject> ActiveProp;  ///< What he holds.
    bool TempProp = false;        ///< It belongs to what he does at the moment.
    bool HoldsByHabit = false;    ///< He puts it away when he needs his hands.

    // ---- his way ----
    bool FollowWaypoint = true;
    Ref<TavroWaypoint> waypoint;
    bool reversed = false;
    int currentPath = 0;  ///< The point that he walks to.
    float Lane = 0;       ///< Metres to his right of the path: people who meet pass each other.

    Event<> OnVyrnLift, OnUnregisterDestroy, OnPropDetatch;

    /// He walks along it from that point on, `reversed` against its direction.
    void SetWaypoint(const Ref<TavroWaypoint>& path, int index, bool isReversed);

    Ref<Transform> GetHeadBone() const { return _head ? _head : Ref<Transform>(Object()); }  ///< Or himself.
    bool HasNoLegs() const { return _hasNoLegs; }
    bool isCurrentlyLifting() const;  ///< The hero holds him.
    Vec3 UI_Point() const override { return GetHeadBone()->Position() + 0.5f * Up; }
    float CameraDistance() const override { return 0; }

    // ---- what kinds of people do differently ----
    virtual bool CanCrowdScream() const { return false; }
    virtual bool CanCallSWAT() const { return true; }
    virtual void RandomizeOutfit(int FORCE_OUTFIT_INDEX) = 0;  ///< Below 0: one of the place where he is.
    virtual void Scare() = 0;                                  ///< Startles him.
    virtual void FleeScare() = 0;                              ///< From now on he runs.
    virtual void DoBumpReaction(Vec3 from, bool small) = 0;
    virtual bool WalksInto(Vec3 thing) = 0;   ///< And goes back the way he came. False if he falls on it.
    virtual void FallState(bool enable) = 0;  ///< Falls from high up, until he lands or is caught.
    virtual void PlayVoice(VoiceKind type, bool overlap) = 0;  ///< Without overlap he ends what he says first.
    virtual void SetLift(bool lift);                           ///< The hero picks him up, or lets him down.

    // ---- body ----
    void SequenceMode(bool enable);  ///< A sequence leads him.
    void ToggleNavmesh(bool enable);
    void ToggleAnimatorCull(bool always);  ///< `always`: he also moves while nobody sees him.
    void InitiateForTimeline();
    void EnableRootCollider(bool enable);
    void PlayInOverrideLayer(Name clip, float transition, float offset);  ///< Seconds; a share of the clip.
    void FetchRenderers();
    void ApplyMPB();
    void RefreshFadeDistance();
    void ShowFromAfar(bool on);
    void ComeIntoView();  ///< Grows out of the air of the street instead of standing there at once.
    void Add_BackBlood(float speed);

    // ---- shield ----
    void SetShield(int count);
    bool ShieldCheck(Vec3 from);  ///< True: it took the hit. (0, 0, 0): the hero's.
    void UpdateNulliteProtectionEffect();

    // ---- what he holds ----
    void AttachProp(const std::shared_ptr<PropAttatchment>& prop);
    /// It falls. Without numbers: a little up, tumbling.
    void DetatchProp(Vec3 force = Vec3(0), Vec3 torque = Vec3(0));
    void DestroyProp();
    void ClearHoldLayer();
    Routine ThrowPropAtVyrn(float height, float speed);

    // ---- police ----
    void CallSWAT();
    bool IsCallingSWAT() const { return bool(_callSign); }
    void CallSWAT_Interrupted() { EndSwatCall(true); }

    void UnRegisterDestroy();  ///< He leaves the city for good.

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override = 0;  ///< Also runs from `UnRegisterDestroy`.

    bool FollowWaypointStep();  ///< Whether he walks.
    void TurnBack();
    Vec3 GetFleePosition() const;
    Vec3 GetWatchPosition() const;  ///< From where he sees the hero.
    bool AnimatesAlways() const { return _animatesAlways; }
    bool IsOnStage() const { return _isOnStage; }  ///< A sequence leads him.

    Ref<LODComponent> _lod;
    Ref<Transform> _head;
    bool _hasNoLegs = false;

private:
    Vec3 PointOnLane(int index) const;
    Vec3 SampleFleePoint(Vec3 direction, float distance) const;
    Routine SwatCallRoutine();
    Routine GrowVisible();
    void EndSwatCall(bool counted);
    void HangUp();

    std::vector<Ref<SkinnedMeshRenderer>> _renderers;
    bool _isCallingSwat = false, _animatesAlways = false, _hasShieldBurst = false, _isUnregistered = false,
         _isOnStage = false;
    float _backBlood = 0;
    Ref<SceneObject> _callSign;  // over him, while he telephones
};

}  // namespace game
