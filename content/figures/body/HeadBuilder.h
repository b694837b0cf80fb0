#pragma once
#include "content/figures/body/FaceMoves.h"
#include "content/figures/body/Hair.h"

namespace content {

enum class Beard : uint8_t { None, Full, Goatee, Moustache };

/// Makes a head with eyes, mouth and all shapes of the face. Eyes and mouth are slits in one grid of skin, so lids and
/// lips move as skin does.
class HeadBuilder {
public:
    HeadBuilder(FigureModel& model, const HeadShape& shape, const HairStyle& hair)
        : _model(model), _shape(shape), _hair(hair) {}

    Beard Beard = Beard::None;
    content::Detail Detail = content::Detail::Near;

    void Build();

private:
    using Ring = FigureModel::Ring;

    Vec3 InFigure(Vec3 inHead) const { return _shape.InFigure(inHead); }
    int Add(const FacePoint& point, const BoneWeights& weights = HumanBone::Head);

    void BuildSkin();
    void PlaceSkin(int slice, int column);
    void PlaceLids(int column, float x);
    Vec3 ComplexionAt(Vec3 inHead) const;
    int SurfaceOf(int slice, int column) const;
    void BuildLashes();
    void BuildEyeball();
    void BuildGlints();
    void BuildBrow();
    void BuildEar();
    void BuildMouth();

    FigureModel& _model;
    const HeadShape& _shape;
    const HairStyle& _hair;  // what it covers needs not be there
    // The vertices of the grid; along the slits of eye and mouth each exists twice.
    int _above[HeadShape::Slices][HeadShape::Columns]{}, _below[HeadShape::Slices][HeadShape::Columns]{};
    std::vector<Vec3> _inHead;  // of each vertex
};

}  // namespace content
