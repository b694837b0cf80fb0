#pragma once
#include "content/figures/FigureModel.h"
#include "content/figures/body/HeadShape.h"

namespace content {

/// A tapering strand laid over the hair, from one place to another: angle from the front (right is positive), height.
struct Lock {
    Vec2 From, To;
    float Width = 12;
    float Lift = 5;  ///< In its middle, over the hair below.
    float Sag = 0;   ///< How far it bows upward on its way.
};

/// How somebody wears his hair. Millimetres.
struct HairStyle {
    float Sides = 6, Top = 14;  ///< How thick it lies.
    float Front = 8;            ///< How far it stands forward over the forehead.
    float Length = 0;           ///< Below the eyes; hair that hangs covers the ears.
    float Parting = 0;          ///< -1..1: combed to the left or the right.
    float Fringe = 0;           ///< 0..1: falls into the forehead.
    float Clumps = 2;
    std::vector<Lock> Locks;
    bool Bun = false, Tail = false, Bald = false;

    bool CoversEars() const { return Length > 0; }
    /// Whether the skin at this place of the head lies well below it.
    bool Covers(Vec3 inHead) const;

    static HairStyle Hero(), Cropped(), Tousled(), Combed(), Curly(), Bob(), Long(), PonyTail(), Knot(), None();
};

class HairBuilder {
public:
    HairBuilder(FigureModel& model, const HeadShape& head, const HairStyle& style)
        : _model(model), _head(head), _style(style) {}

    content::Detail Detail = content::Detail::Near;

    void Build();

private:
    using Ring = FigureModel::Ring;

    void BuildShell();
    void BuildLock(const Lock& lock);
    void BuildBun();
    void BuildTail();
    int Add(Vec3 inHead);

    /// A place on the skull and the way out of it; negative angles are the left side.
    struct Root {
        Vec3 Place, Out;
    };
    Root RootAt(float angle, float height) const;
    float Thickness(float angle, float height, float fromEdge, float clump) const;
    Vec3 Combed(Vec3 place, float angle, float fromEdge) const;

    FigureModel& _model;
    const HeadShape& _head;
    const HairStyle& _style;
};

}  // namespace content
