#pragma once
#include "engine/core/Fresh.h"
#include "engine/physics/Physics.h"
#include "engine/render/InstancedBatch.h"
#include "game/view/flares/TavroFlarePreset.h"

namespace game {

/// The flare of a lamp: shines in the lens while nothing stands between the lamp and the camera. Costs a ray and a
/// draw.
class TavroFlare : public DispatchedBehaviour {
public:
    std::shared_ptr<TavroFlarePreset> flare;
    float intensity = 0;
    LayerMask occlusionMask = 0;  ///< What hides it.
    float maxDistance = 100;      ///< Metres.
    std::shared_ptr<Material> flareMat;

private:
    void LateUpdateMe() override;

    Fresh<std::vector<Mat4>> _places;
    PropertyBlock _block;
};

/// Marks what flares belong to.
class TavroFlareFeature : public Component {};

}  // namespace game
