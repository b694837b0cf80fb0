#pragma once
#include "content/figures/FigureModel.h"
#include "content/figures/body/HeadShape.h"

namespace content {

/// A vertex of a face, as the expressions see it.
struct FacePoint {
    enum Role { Skin, UpperLip, LowerLip, UpperLid, LowerLid, Lashes, Brow, UpperTeeth, LowerTeeth, Rigid };

    Vec3 At;                    ///< In the head, right side.
    int Slice = 0, Column = 0;  ///< Of the grid; where it hangs if it is not part of it.
    Role Is = Skin;
    float Along = 0;  ///< Lids and brows: share from the nose outward.
};

/// Where a point goes in each shape that the face can take. Millimetres.
FigureModel::Moves MovesOf(const HeadShape& head, const FacePoint& point);

}  // namespace content
