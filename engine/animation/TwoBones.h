#pragma once
#include "engine/core/Maths.h"

namespace engine {

/// A limb whose two bones hang along -y and bend about their x axis.
struct TwoBones {
    Quat Upper{1, 0, 0, 0};  ///< In the space in which root and target are given.
    float Bend = 0;          ///< Degrees between the bones.

    enum Joint { Knee, Elbow };
    /// The limb that ends at `target`, or as near as it can. A knee points towards `front`, an elbow away from it.
    static TwoBones Reach(Joint joint, Vec3 root, Vec3 target, float upper, float lower, Vec3 front);

    Quat Lower() const { return AngleAxis(Bend, {1, 0, 0}); }  ///< Of the lower bone against the upper one.
};

}  // namespace engine
