#pragma once
#include "engine/core/Event.h"
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"
#include "game/city/TavroWaypoint.h"
#include "game/people/InteractableTarget.h"
#include "game/people/VoiceKind.h"

namespace engine {
class Animator;
}

namespace game {

/// One of the city's people, whatever drives him.
class GenericPedestrian : public DispatchedBehaviour, public IScreenTrackable {
public:
    Ref<engine::Animator> Animator;
    Ref<SceneObject> ActiveProp;  ///< What he holds.
    bool TempProp = false;        ///< It belongs to what he does at the moment.
    Event<> OnVyrnLift, OnUnregisterDestroy;

    Ref<Transform> GetHeadBone() { return Object(); }  ///< Or himself.
    bool HasNoLegs() const { return false; }
    Vec3 UI_Point() const override { return Object()->Position() + 0.5f * Up; }
    float CameraDistance() const override { return 0; }

    bool CanCrowdScream() const { return false; }

    virtual void Scare() {}
    virtual void FleeScare() {}
    virtual void DoBumpReaction(Vec3 from, bool small) {}
    virtual void FallState(bool enable) {}
    virtual void PlayVoice(VoiceKind kind, bool overlap) {}  ///< Without overlap he ends what he says first.
    virtual void SetLift(bool lift) {}                       ///< The hero picks him up, or lets him down.

    /// He walks along it from that point on, `reversed` against its direction.
    void SetWaypoint(const Ref<TavroWaypoint>& path, int index, bool reversed) {}
    virtual void RandomizeOutfit(int outfit) {}  ///< −1: one of the place where he is.
    void ToggleNavmesh(bool enabled) {}
    void EnableRootCollider(bool enabled) {}
    void PlayInOverrideLayer(Name clip, float transition, float offset) {}  ///< Seconds; a share of the clip.
    void DetatchProp(Vec3 force = Vec3(0), Vec3 torque = Vec3(0)) {}
    void Add_BackBlood(float step) {}
    void UnRegisterDestroy() {}  ///< He leaves the city for good.
};

}  // namespace game
