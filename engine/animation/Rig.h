#pragma once
#include "engine/animation/BodyPose.h"
#include "engine/scene/Component.h"
#include "engine/scene/Roster.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// The scene objects that are the bones of a figure; each may be missing. Stands on the animated object, beside its
/// Animator, but works without one: a ragdoll or a dummy has bones too.
class Rig : public Component {
public:
    float LegLength = 1;  ///< Metres by which a pose of one leg length moves the hips.

    /// Makes the bones of a person below `body`, named "Bone_Hips" and so on.
    static Ref<Rig> Build(Ref<SceneObject> body, const Skeleton& skeleton);
    /// Where `object` is now below its parent is its place of rest; its axes are parallel to the figure's.
    void Set(HumanBone bone, Ref<SceneObject> object);

    /// None if it is missing. `LastBone` is the animated object itself.
    Ref<SceneObject> Bone(HumanBone bone) const;

    /// As the bones are now, whatever has moved them.
    BodyPose Read() const;
    /// Writes all bones anew. Their scale is left alone: what the game has scaled to nothing stays so.
    void Write(const BodyPose& pose);

    /// Gives all helper bones their share of the turn beside them. After everything that moves bones.
    static void SettleAll();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void SettleHelpers();

    std::array<Ref<SceneObject>, BoneCount> _bones;
    std::array<Vec3, PosedBoneCount> _rest{};
    static inline Roster<Rig> All;
};

}  // namespace engine
