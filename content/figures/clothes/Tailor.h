#pragma once
#include "content/figures/clothes/Outfit.h"

namespace content {

/// Adds what does not follow the body like a skin: cloth that hangs from the waist, pieces that are sewn on. It needs
/// the finished body, whose weights it takes over.
class Tailor {
public:
    Tailor(FigureModel& model, const BodyShape& shape, const Worn& worn);

    void Add(const Outfit& outfit);
    /// The points on which a cape hangs: three rows from the left shoulder over the back to the right one.
    FigureModel Collar() const;

private:
    void Hang(const Drape& drape, int surface, float thickness);
    BoneWeights HangingWeights(Vec3 place) const;
    void LayOn(const Patch& patch);

    FigureModel& _model;
    const BodyShape& _shape;
    const Worn& _worn;
    std::vector<int> _trunk;  // vertices to which cloth clings; arms would tear it along
};

}  // namespace content
