#pragma once
#include "content/figures/FigureModel.h"
#include "content/figures/body/HeadShape.h"

namespace content {

/// Something worn on the head. Hats want short hair below them.
struct Headgear {
    enum Kind : uint8_t { Glasses, Cap, Beanie, Helmet, Bandana };  ///< The last one covers nose and mouth.

    Kind Is;
    Color Colour = Color::Hex(0x24242a);
};

class HeadgearBuilder {
public:
    HeadgearBuilder(FigureModel& model, const HeadShape& head) : _model(model), _head(head) {}

    content::Detail Detail = content::Detail::Near;

    void Build(const Headgear& gear);

private:
    using Ring = FigureModel::Ring;

    int Add(Vec3 inHead) { return _model.Add(_head.InFigure(inHead), HumanBone::Head); }
    void BuildGlasses(int surface);
    void BuildBar(Vec3 from, Vec3 to, float thickness, int surface);

    /// A shell over the skull, from its edge (in front, at the side, behind) to the crown.
    struct Bowl {
        float Front, Side, Back;
        float Thickness, Top;
    };
    void BuildBowl(const Bowl& bowl, int surface);
    void BuildPeak(int surface);
    void BuildBandana(int surface);

    FigureModel& _model;
    const HeadShape& _head;
};

}  // namespace content
