#include "game/FrameOrder.h"

#include "engine/scene/CallOrder.h"
#include "game/cinematics/attachments/HumanoidBoneAnchor.h"
#include "game/cinematics/attachments/SpringBone.h"
#include "game/cinematics/attachments/TransformBoneAnchor.h"
#include "game/cinematics/face/MouthSync.h"
#include "game/cinematics/face/ShapeKeyAnimatorMediator.h"
#include "game/cinematics/face/ShapekeyOverride.h"
#include "game/cinematics/flow/SequenceFlowController.h"
#include "game/hero/VyrnController.h"
#include "game/hero/VyrnState.h"
#include "game/hero/body/VyrnLerpPose.h"
#include "game/hero/body/Vyrn_Animator.h"
#include "game/hero/movement/Vyrn_Boundary.h"
#include "game/hud/MinimapRenderer.h"
#include "game/people/PedestrianFace.h"
#include "game/session/GameManager.h"
#include "game/sky/TavroSkyControl.h"
#include "game/sky/clouds/TavroCloudControl.h"
#include "game/view/CamControl.h"
#include "game/view/flares/TavroFlare.h"
#include "game/view/shake/ShakeTransform.h"

namespace game {

void SetFrameOrder() {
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
                Order::Of<CamControl>(),       // tells that the camera has moved
                Order::Of<TavroSkyControl>(),  // a film may have cut to another hour
                Order::Of<TavroCloudControl, TavroFlare>(),
                Order::Others(),
                Order::Of<MinimapRenderer>(),
            },
    });
}

}  // namespace game
