#pragma once
#include "engine/animation/Skeleton.h"
#include "engine/core/Curve.h"
#include "engine/scene/SceneObject.h"
#include "game/Game.h"

#include <vector>

namespace engine {
class Animator;
struct BodyGoals;
}  // namespace engine

namespace game {

/// Shows how a clip looks with its hands and feet held to things, before one writes that into the clip. Stands beside
/// the Animator that plays it.
class IKBakerPreview : public Component {
public:
    struct SingleAdditive {
        HumanBone Bone = HumanBone::Hips;
        Vec3 Additive{0};  ///< Degrees: how the bone stands to its parent, whatever the clip says.
        bool ForceNonLocal = false;
    };
    std::vector<SingleAdditive> AdditiveBones;

    // Where each of them is held, how firmly (0..1), and whether the place is taken from the clip at the start.
    Ref<Transform> L_Hand;
    float L_Hand_Weight = 1, L_Hand_RotationWeight = 1;
    bool Auto_L_Hand = false;
    Ref<Transform> R_Hand;
    float R_Hand_Weight = 1, R_Hand_RotationWeight = 1;
    bool Auto_R_Hand = false;
    Ref<Transform> L_Foot;
    float L_Foot_Weight = 1, L_Foot_RotationWeight = 1;
    bool Auto_L_Foot = false;
    Ref<Transform> R_Foot;
    float R_Foot_Weight = 1, R_Foot_RotationWeight = 1;
    bool Auto_R_Foot = false;

    float timer = 0;     ///< Seconds since the clip began.
    bool reset = false;  ///< Holds the figure; once it is off and the Animator on again, places are taken anew.
    float length = 0;    ///< Seconds; anything above 0 becomes the clip's own length. 0: held at full strength.
    Curve curve;         ///< How firmly all are held, over the clip from 0 to 1.

private:
    void OnStarted() override;
    void OnPhysicsStep() override;
    void OnFrame() override;
    void Hold(BodyGoals& goals);

    Ref<Animator> _animator;
    bool _arePlaced = false, _hasStepped = false;
};

}  // namespace game
