#pragma once
// The one place that says whose turn comes before others' in a frame. Add a row only where a wrong order can be seen.
#include "engine/scene/CallOrder.h"

namespace game {

class CamControl;
class GameManager;
class HumanoidBoneAnchor;
class MinimapRenderer;
class MouthSync;
class PedestrianFace;
class SequenceFlowController;
class ShakeTransform;
class ShapeKeyAnimatorMediator;
class ShapekeyOverride;
class SpringBone;
class TavroCloudControl;
class TavroFlare;
class TransformBoneAnchor;
class VyrnController;
class VyrnLerpPose;
class VyrnState;
class Vyrn_Animator;
class Vyrn_Boundary;

inline void SetFrameOrder() {
    using Order = engine::CallOrder;
    engine::SetCallOrder({
        .Calls =
            {
                Order::Of<GameManager, VyrnState>(),  // whom everybody asks when it is created
                Order::Of<VyrnController>(),          // moves the hero before anybody looks at him
                Order::Others(),
            },
        // After animation: from the bones outward, to the camera that looks at them, to what the camera shows.
        .LateCalls =
            {
                Order::Of<SequenceFlowController>(),         // may jump: the poses below are those of the new time
                Order::Of<VyrnController, Vyrn_Boundary>(),  // moving platforms, the edge of the play area
                Order::Of<VyrnLerpPose>(),
                Order::Of<HumanoidBoneAnchor, TransformBoneAnchor>(),
                Order::Of<ShapeKeyAnimatorMediator, ShapekeyOverride, Vyrn_Animator, PedestrianFace>(),
                Order::Of<MouthSync>(),  // adds to the face
                Order::Of<SpringBone>(),
                Order::Of<ShakeTransform>(),
                Order::Of<CamControl>(),  // tells that the camera has moved
                Order::Of<TavroCloudControl, TavroFlare>(),
                Order::Others(),
                Order::Of<MinimapRenderer>(),
            },
    });
}

}  // namespace game
