#pragma once
#include "engine/core/Curve.h"
#include "engine/scene/Resources.h"
#include "game/Game.h"

namespace game {

/// A way of the camera around the hero: his death, a hug. Curves run over 0..1 of its duration.
class CameraAnimationData : public DataAsset {
public:
    float duration = 5;                            ///< Seconds.
    Curve yawCurve = Curve::Linear(0, 0, 1, 180);  ///< Degrees off the way he looks.
    Curve pitchCurve = Curve::Constant(15);        ///< Degrees; looks down when positive.
    Curve distanceCurve = Curve::Constant(5);      ///< Metres, like the next two.
    Curve xOffsetCurve = Curve::Constant(0), yOffsetCurve = Curve::Constant(0);
    Curve fovCurve = Curve::Constant(60);  ///< Degrees.
};

}  // namespace game
