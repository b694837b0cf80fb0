#pragma once
#include "content/figures/FigureModel.h"
#include "content/figures/body/BodyShape.h"
#include "engine/animation/BodyPlaces.h"

namespace content {

/// How a body differs from the common one, part by part; 1 is as modelled.
struct Proportions {
    float Legs = 1, Arms = 1, Trunk = 1, Neck = 1;  ///< Lengths.
    float Shoulders = 1, Hips = 1, Limbs = 1;       ///< Widths.
    float Head = 1, Hands = 1, Feet = 1;            ///< Sizes.
};

/// Makes bodies of all sizes from the modelled one: each bone stretches the skin that it carries, the joints follow.
class Stature {
public:
    Stature(const Joints& joints, const Proportions& proportions, float height);

    const engine::Skeleton& Body() const { return _body; }
    /// Where the bones stand in the pose in which figures are modelled.
    const engine::BodyPlaces& Modelled() const { return _grown; }

    /// From the modeller's millimetres to the metres of this body.
    void Apply(FigureModel& model) const;

    static engine::BodyPose ModellingPose();

private:
    engine::Skeleton _body;
    engine::BodyPlaces _model, _grown;
    std::array<Vec3, engine::BoneCount> _stretch;
};

}  // namespace content
