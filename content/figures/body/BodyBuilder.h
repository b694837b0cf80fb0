#pragma once
#include "content/figures/clothes/Outfit.h"

namespace content {

/// Makes the skin and the tight clothes of a body: rings of vertices round trunk and limbs, shot from the axis onto the
/// field of the shape. So the net of faces is the same for everybody, with loops at joints and hems, and bends well.
class BodyBuilder {
public:
    BodyBuilder(FigureModel& model, const BodyShape& shape, const Worn& worn)
        : _model(model), _shape(shape), _joints(shape.Joints), _worn(worn) {}

    content::Detail Detail = content::Detail::Near;

    void Build();

private:
    using Ring = FigureModel::Ring;

    /// A cut through a limb where a ring of vertices shall lie.
    struct Cut {
        float At;         ///< Share of the limb's length.
        float Thickness;  ///< Of the cloth there.
    };
    static std::vector<Cut> Cuts(std::initializer_list<float> regular, const Layers& layers);
    void JoinLimb(const std::vector<Ring>& rings, const std::vector<Cut>& cuts, const Layers& layers);

    Ring Armhole();
    Ring ArmRing(const Cut& cut);
    Ring ShoulderRing(const Ring& arm, float share, float thickness);
    void BuildArm();
    void BuildHand(const Ring& wrist);
    void BuildFinger(Vec3 root, Vec3 direction, Vec3 back, float length, float radius, float bend, HumanBone bone,
                     HumanBone tip);

    Ring LegOpening();
    Ring LegRing(const Cut& cut);
    Ring HipRing(const Ring& leg, float share, float thickness);
    void BuildLeg();
    void BuildFoot(const Ring& ankle);

    struct TrunkRow;
    std::vector<TrunkRow> TrunkRows() const;
    Ring BuildTrunkRow(const TrunkRow& row);
    void BuildTrunk();

    FigureModel& _model;
    const BodyShape& _shape;
    const Joints& _joints;
    const Worn& _worn;
    Ring _armhole, _legOpening;  // twelve vertices each
    Vec3 _armpit{0};
};

}  // namespace content
